/** Puts a file into the game's folder, where a running server may be reading the one that it replaces. */
import { randomUUID } from 'node:crypto';
import { mkdir, rename, utimes, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';

/** Whoever reads meanwhile finds the old file or the new one, always whole. */
export async function placeFile(
  folder: string,
  path: string,
  content: string | Uint8Array,
  changedAt = new Date(),
): Promise<void> {
  const target = join(folder, path);
  // Beside the folder it is on the same disk, but nobody is served it, and no other build tidies it away.
  const aside = `${folder}.${randomUUID()}`;
  await mkdir(dirname(target), { recursive: true });
  await writeFile(aside, content);
  await utimes(aside, changedAt, changedAt);
  await rename(aside, target);
}
