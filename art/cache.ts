import { createHash } from 'node:crypto';
import { copyFile, mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';

/** Finished assets, each under a key made of the whole text of the program that makes it. */
export const ART_CACHE = '.cache/art';

export function assetKey(programText: string, out: string): string {
  return createHash('sha256').update(programText).update('\0').update(out).digest('hex').slice(0, 40);
}

export async function isCached(key: string): Promise<boolean> {
  return (await stat(cachedPath(key)).catch(() => undefined)) !== undefined;
}

/** Written aside and renamed, so that a broken-off build never leaves half a picture behind. */
export async function keepAsset(key: string, bytes: Uint8Array | string): Promise<void> {
  const path = cachedPath(key);
  await mkdir(dirname(path), { recursive: true });
  const aside = `${path}.${process.pid}.part`;
  await writeFile(aside, bytes);
  await rename(aside, path);
}

/** Puts a cached asset in its place, leaving an identical file (and its date) alone. */
export async function placeAsset(key: string, target: string): Promise<void> {
  const [old, fresh] = await Promise.all([
    readFile(target).catch(() => undefined),
    readFile(cachedPath(key)),
  ]);
  if (old?.equals(fresh)) return;
  await mkdir(dirname(target), { recursive: true });
  await copyFile(cachedPath(key), target);
}

/** Drops results of older programs once nobody has needed them for a while. */
export async function forgetStaleAssets(keysInUse: ReadonlySet<string>): Promise<void> {
  const keptForDays = 3;
  const oldest = Date.now() - keptForDays * 24 * 3600 * 1000;
  const folder = join(ART_CACHE, 'made');
  for (const name of await readdir(folder).catch(() => [])) {
    if (keysInUse.has(name)) continue;
    const path = join(folder, name);
    const about = await stat(path).catch(() => undefined);
    if (about && about.mtimeMs < oldest) await rm(path, { force: true });
  }
}

function cachedPath(key: string): string {
  return join(ART_CACHE, 'made', key);
}
