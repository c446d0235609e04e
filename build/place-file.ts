/** Puts a file into the game's folder, where a running server may be reading the one that it replaces. */
import { randomUUID } from 'node:crypto';
import { mkdir, readdir, readFile, rename, rm, stat, utimes, writeFile } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';

/** Far longer than any file takes to be written. */
const ABANDONED_AFTER = 60_000;

/** Whoever reads meanwhile finds the old file or the new one, always whole. */
export async function placeFile(
  folder: string,
  path: string,
  content: string | Uint8Array,
  changedAt?: Date,
): Promise<void> {
  const target = join(folder, path);
  // What is there already needs no room on a disk that may have none.
  const there = await readFile(target).catch(() => null);
  if (there?.equals(Buffer.from(content))) {
    if (changedAt) await utimes(target, changedAt, changedAt);
    return;
  }
  // Beside the folder it is on the same disk, but nobody is served it, and no other build tidies it away.
  const aside = `${folder}.${randomUUID()}`;
  await mkdir(dirname(target), { recursive: true });
  try {
    await writeFile(aside, content);
    if (changedAt) await utimes(aside, changedAt, changedAt);
    await rename(aside, target);
  } catch (error) {
    await rm(aside, { force: true });
    throw error;
  }
}

/** Files that a build had put aside when it was killed. */
export async function removeAbandoned(folder: string): Promise<void> {
  const beside = dirname(folder);
  for (const name of await readdir(beside)) {
    if (!name.startsWith(`${basename(folder)}.`)) continue;
    const path = join(beside, name);
    const writtenAt = await stat(path).then(
      ({ ctimeMs }) => ctimeMs,
      () => Date.now(),
    );
    if (Date.now() - writtenAt > ABANDONED_AFTER) await rm(path, { force: true });
  }
}
