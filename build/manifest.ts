/** Writes «обновление.json», by which installed copies and pages find out what has changed. */
import { createHash } from 'node:crypto';
import { readFile, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { isDeepStrictEqual } from 'node:util';
import type { FileEntry, ModelEntry, UpdateManifest } from '../src/shell/boot/update-object';
import { placeFile } from './place-file';

export const MANIFEST_FILE = 'обновление.json';

const VERSION_DIGITS = 16;
const FINGERPRINT_DIGITS = 32;

export interface GameFiles {
  readonly code: readonly string[];
  /** All that the art programs made; models and pictures are told apart here. */
  readonly art: readonly string[];
}

/** The version follows from the contents alone. */
export async function describeGame(folder: string, { code, art }: GameFiles): Promise<UpdateManifest> {
  const файлы = await entries(folder, code);
  const картинки = await entries(folder, art.filter(isPicture));
  const plainModels = await entries(folder, art.filter(isModel));
  const тяжёлые: Record<string, ModelEntry> = {};
  for (const [path, entry] of Object.entries(plainModels)) {
    тяжёлые[path] = { ...entry, сжат: (await stat(join(folder, `${path}.gz`))).size };
  }
  return {
    версия: digest(JSON.stringify([файлы, картинки, тяжёлые]), VERSION_DIGITS),
    собрано: new Date().toISOString(),
    всего: sum(Object.values(файлы).map((entry) => entry.размер)),
    файлы,
    тяжёлые,
    тяжёлогоСжато: sum(Object.values(тяжёлые).map((entry) => entry.сжат)),
    картинки,
  };
}

/** `others` are files that an installed copy never has to fetch; the page among them names the version. */
export async function writeManifest(
  folder: string,
  game: UpdateManifest,
  others: readonly string[],
): Promise<void> {
  const manifest: UpdateManifest = { ...game, rest: await entries(folder, others) };
  const before = await readFile(join(folder, MANIFEST_FILE), 'utf8')
    .then(JSON.parse)
    .catch(() => null);
  // Where nothing else has changed, the one that is there stays, with its date.
  if (isDeepStrictEqual({ ...before, собрано: game.собрано }, manifest)) return;
  await placeFile(folder, MANIFEST_FILE, JSON.stringify(manifest, null, 1));
}

export function isPicture(path: string): boolean {
  return /\.(jpg|png|svg|webp)$/.test(path);
}

export function isModel(path: string): boolean {
  return path.startsWith('models/');
}

async function entries(folder: string, paths: readonly string[]): Promise<Record<string, FileEntry>> {
  const found = await Promise.all(
    paths.map(async (path) => {
      const bytes = await readFile(join(folder, path));
      return [path, { отпечаток: digest(bytes, FINGERPRINT_DIGITS), размер: bytes.length }] as const;
    }),
  );
  return Object.fromEntries(found);
}

function digest(content: string | Uint8Array, digits: number): string {
  return createHash('sha256').update(content).digest('hex').slice(0, digits);
}

function sum(sizes: readonly number[]): number {
  return sizes.reduce((total, size) => total + size, 0);
}
