/** Downloads changed code files and puts them in the place of the build's: all of them or none. */
import { startProgress, кб, шаг } from './loading-line';
import { переписатьАдресаВСтиле } from './style-references';
import { cacheKey, fromCache, toCache } from './update-cache';
import type { UpdateManifest, UpdateObject } from './update-object';
import { pageFolder, поставитьСтиль } from './update-pictures';
import { type InstalledUpdate, keepInstalled } from './update-records';
import { BROKEN_FILE, failureText, СРОК_ФАЙЛА, достать, отпечаток } from './update-requests';
import { addressOnServer } from './update-server';

export function сводСостояния(server: UpdateManifest, own: UpdateManifest | null): InstalledUpdate {
  const files = Object.entries(server.файлы).map(([path, entry]) => [path, entry.отпечаток]);
  return { версия: server.версия, файлы: Object.fromEntries(files), сборка: own?.версия ?? null };
}

/** The code files that neither the build nor the update in force has. */
export function filesToDownload(
  server: UpdateManifest,
  own: UpdateManifest | null,
  installed: InstalledUpdate | null,
): string[] {
  return Object.entries(server.файлы)
    .filter(
      ([path, entry]) =>
        entry.отпечаток !== own?.файлы[path]?.отпечаток && entry.отпечаток !== installed?.файлы[path],
    )
    .map(([path]) => path);
}

/** What a full device has refused to store, for as long as the page lives. */
const unstored = new Map<string, ArrayBuffer>();

/**
 * Answers whether the device has stored all, and throws when a file can't be had. Files left by an attempt that was
 * broken off are not fetched again.
 */
export async function downloadFiles(
  update: UpdateObject,
  cache: Cache,
  server: UpdateManifest,
  paths: readonly string[],
): Promise<boolean> {
  const missing: string[] = [];
  for (const path of paths) {
    if (!(await intactFile(cache, path, server.файлы[path].отпечаток))) missing.push(path);
  }
  update.файлов = missing.length;
  const total = missing.reduce((sum, path) => sum + server.файлы[path].размер, 0);
  if (missing.length) шаг(`Обновление: ${кб(total)}`);
  const arrived = startProgress('Обновление', total);
  for (const path of missing) {
    const expected = server.файлы[path].отпечаток;
    const bytes = await достать(addressOnServer(path, `?о=${expected}`), СРОК_ФАЙЛА);
    if ((await отпечаток(bytes)) !== expected) throw new Error(`${BROKEN_FILE} ${path}`);
    update.скачано += bytes.byteLength;
    arrived(bytes.byteLength);
    const key = cacheKey('zvd-update', path, expected);
    await toCache(cache, key, bytes).catch(() => unstored.set(key, bytes));
  }
  return unstored.size === 0;
}

/** Answers whether the record is in force. When a file can't be read back, the build's own code runs. */
export async function применить(
  update: UpdateObject,
  cache: Cache,
  record: InstalledUpdate,
  own: UpdateManifest | null,
): Promise<boolean> {
  const changed = Object.entries(record.файлы).filter(
    ([path, fingerprint]) => fingerprint !== own?.файлы[path]?.отпечаток,
  );
  try {
    const addresses: Record<string, string> = {};
    let style: string | null = null;
    for (const [path, fingerprint] of changed) {
      const bytes = await intactFile(cache, path, fingerprint);
      if (!bytes) throw new Error(`нет скачанного файла: ${path}`);
      if (path.endsWith('.css')) {
        style = переписатьАдресаВСтиле(new TextDecoder().decode(bytes), update.картинки, pageFolder());
      } else {
        addresses[path] = URL.createObjectURL(new Blob([bytes], { type: 'text/javascript' }));
      }
    }
    update.адреса = addresses;
    update.версия = record.версия;
    if (style !== null) поставитьСтиль(style);
    return true;
  } catch (failure) {
    keepInstalled(null);
    update.беда = `скачанное не читается: ${failureText(failure)}`;
    return false;
  }
}

/** A cached file whose bytes have changed since counts as missing: it would be run as code. */
async function intactFile(cache: Cache, path: string, fingerprint: string): Promise<ArrayBuffer | null> {
  const key = cacheKey('zvd-update', path, fingerprint);
  const bytes = unstored.get(key) ?? (await fromCache(cache, key));
  return bytes && (await отпечаток(bytes)) === fingerprint ? bytes : null;
}
