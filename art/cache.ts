import { createHash } from 'node:crypto';
import { copyFile, mkdir, readdir, readFile, rename, rm, stat, utimes, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';

/** Finished assets, each under a key made of the whole text of the program that makes it. */
const ASSETS = '.cache/art/made';
/** The compiled art programs, each under a key made of its text. */
export const PROGRAMS = '.cache/art/programs';

const KEPT_FOR_DAYS = 3;
const DAY_MS = 24 * 3600 * 1000;

export function assetKey(programText: string, out: string): string {
  return createHash('sha256').update(programText).update('\0').update(out).digest('hex').slice(0, 40);
}

export function isCached(key: string): Promise<boolean> {
  return markUsed(cachedPath(key));
}

export function keepAsset(key: string, bytes: Uint8Array | string): Promise<void> {
  return writeWhole(cachedPath(key), bytes);
}

export function readAsset(key: string): Promise<Buffer> {
  return readFile(cachedPath(key));
}

/** Sets the date by which unused files are dropped; false when there is no such file. */
export function markUsed(path: string): Promise<boolean> {
  const now = new Date();
  return utimes(path, now, now).then(
    () => true,
    () => false,
  );
}

/** Written aside and renamed, so that nobody ever finds half a file, not even after a broken-off build. */
export async function writeWhole(path: string, bytes: Uint8Array | string): Promise<void> {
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

/** Drops older programs and their results once no build has used them for a while. */
export async function forgetUnused(): Promise<void> {
  const oldest = Date.now() - KEPT_FOR_DAYS * DAY_MS;
  for (const folder of [ASSETS, PROGRAMS]) {
    for (const name of await readdir(folder).catch(() => [])) {
      const path = join(folder, name);
      const about = await stat(path).catch(() => undefined);
      if (about && about.mtimeMs < oldest) await rm(path, { recursive: true, force: true });
    }
  }
}

function cachedPath(key: string): string {
  return join(ASSETS, key);
}
