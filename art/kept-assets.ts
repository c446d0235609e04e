/**
 * The finished art, kept in the repository so that a build makes none: each file under its path in the game, ship
 * models compressed, and beside them a list that tells which text of its program made each.
 */
import { access, mkdir, readdir, readFile, rm, stat, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { promisify } from 'node:util';
import { gunzip, gzip } from 'node:zlib';
import { placeFile } from '../build/place-file';

const ASSETS = 'assets';
const KEYS = join(ASSETS, 'made-by.json');
const PACKED = '.gz';

const pack = promisify(gzip);
const unpack = promisify(gunzip);

/** Path in the game to the key of the program that made the file. */
export type AssetKeys = Readonly<Record<string, string>>;

export async function assetKeys(): Promise<AssetKeys> {
  const text = await readFile(KEYS, 'utf8').catch(() => '{}');
  return JSON.parse(text) as AssetKeys;
}

/** The kept file that the program of this key has made, as it was made; nothing when the program has changed since. */
export async function keptAsset(path: string, key: string): Promise<Buffer | null> {
  if ((await assetKeys())[path] !== key) return null;
  const kept = keptAs(path);
  const bytes = await readFile(kept).catch(() => null);
  return bytes && kept.endsWith(PACKED) ? unpack(bytes) : bytes;
}

/** Copies what differs in age from what lies in the game's folder, be it newer or older; answers the paths. */
export async function placeAssets(gameFolder: string): Promise<string[]> {
  const paths = Object.keys(await assetKeys());
  await Promise.all(
    paths.map(async (path) => {
      const kept = keptAs(path);
      const [from, to] = await Promise.all([stat(kept), stat(join(gameFolder, path)).catch(() => null)]);
      if (to && Math.abs(to.mtimeMs - from.mtimeMs) < 1) return;
      const bytes = await readFile(kept);
      const isPacked = kept.endsWith(PACKED);
      if (isPacked) await placeFile(gameFolder, path + PACKED, bytes, from.mtime);
      await placeFile(gameFolder, path, isPacked ? await unpack(bytes) : bytes, from.mtime);
    }),
  );
  return paths;
}

/** `read` gives a finished file by its path. Files that no program makes any more go. */
export async function keepAssets(keys: AssetKeys, read: (path: string) => Promise<Buffer>): Promise<void> {
  const before = await assetKeys();
  for (const [path, key] of Object.entries(keys)) {
    const kept = keptAs(path);
    if (before[path] === key && (await exists(kept))) continue;
    const bytes = await read(path);
    await mkdir(dirname(kept), { recursive: true });
    await writeFile(kept, kept.endsWith(PACKED) ? await pack(bytes, { level: 9 }) : bytes);
  }
  const wanted = new Set([...Object.keys(keys).map(keptAs), KEYS]);
  for (const entry of await readdir(ASSETS, { recursive: true, withFileTypes: true })) {
    const path = join(entry.parentPath, entry.name);
    if (entry.isFile() && !wanted.has(path)) await rm(path);
  }
  const sorted = Object.fromEntries(Object.entries(keys).sort(([a], [b]) => (a < b ? -1 : 1)));
  await writeFile(KEYS, `${JSON.stringify(sorted, null, 2)}\n`);
}

function keptAs(path: string): string {
  return join(ASSETS, path.startsWith('models/') ? path + PACKED : path);
}

function exists(path: string): Promise<boolean> {
  return access(path).then(
    () => true,
    () => false,
  );
}
