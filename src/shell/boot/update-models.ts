/** Ship models travel and are kept compressed; each is unpacked when the model engine asks for it. */
import { startProgress, кб, шаг } from './loading-line';
import { cacheKey, openFileCache, toCache, убратьЛишнее } from './update-cache';
import type { ModelEntry, UpdateManifest, UpdateObject } from './update-object';
import { failureText, СРОК_ФАЙЛА, достать, отпечаток } from './update-requests';
import { addressOnServer } from './update-server';

/** Without the server's list, those that earlier starts have brought. */
export async function findKeptModels(update: UpdateObject, cache: Cache): Promise<void> {
  const models: Record<string, ModelEntry> = {};
  // Keys of the other families don't match the pattern, so their path is undefined and they are
  // skipped. The path was percent-encoded by `cacheKey` and is decoded here. The sizes are unknown
  // without a list; zeros do, since unpacking reads only the fingerprint.
  for (const { url } of await cache.keys()) {
    const [, path, fingerprint] = /^https:\/\/zvd-model\/(.+)\?(.+)$/.exec(url) ?? [];
    if (path) models[decodeURIComponent(path)] = { отпечаток: fingerprint, размер: 0, сжат: 0 };
  }
  update.модели = models;
}

export async function докачатьМодели(
  update: UpdateObject,
  cache: Cache,
  server: UpdateManifest,
): Promise<void> {
  if (!server.тяжёлые) return;
  // Set before anything is fetched, so models already in the cache can be unpacked even if a
  // download below fails.
  update.модели = server.тяжёлые;
  try {
    const listed = Object.entries(server.тяжёлые);
    const kept = new Set((await cache.keys()).map(({ url }) => url));
    // Only the key is compared, not the bytes. The fingerprint belongs to the unpacked file, so
    // the check waits until `unpackModel` has the contents.
    const missing = listed.filter(([path, entry]) => !kept.has(cacheKey('zvd-model', path, entry.отпечаток)));
    update.моделейНадо = missing.length;
    if (!missing.length) return;
    const total = missing.reduce((sum, [, entry]) => sum + entry.сжат, 0);
    шаг(`Скачиваю корабли: ${кб(total)}`);
    const arrived = startProgress('Корабли', total);
    for (const [path, entry] of missing) {
      const packed = await достать(addressOnServer(path, `.gz?о=${entry.отпечаток}`), СРОК_ФАЙЛА);
      update.моделейСкачано++;
      // Counted by the listed size, the same figure that makes up the total, so the line ends
      // exactly full.
      arrived(entry.сжат);
      // A refused write ends the loop through the catch below. Models stored before it keep their
      // keys and are not fetched again on the next start.
      await toCache(cache, cacheKey('zvd-model', path, entry.отпечаток), packed);
    }
    void убратьЛишнее(
      cache,
      'zvd-model',
      listed.map(([path, entry]) => [path, entry.отпечаток]),
    );
  } catch (failure) {
    // Not thrown on: the code is already in force by now, and a missing model must not stop the
    // start.
    update.беда = `модели: ${failureText(failure)}`;
  }
}

/** Every call unpacks anew: all models unpacked at once would exhaust a phone. */
export async function unpackModel(update: UpdateObject, path: string): Promise<string | null> {
  const entry = update.модели?.[path];
  if (!update.включено || !entry || !('DecompressionStream' in globalThis)) return null;
  try {
    const cache = await openFileCache();
    const key = cacheKey('zvd-model', path, entry.отпечаток);
    const packed = await cache.match(key);
    if (!packed?.body) return null;
    const unpacked = new Response(packed.body.pipeThrough(new DecompressionStream('gzip')));
    const bytes = await unpacked.arrayBuffer();
    // Checked after unpacking, because these bytes will be run as script. The caller owns the
    // address and has to release it.
    if ((await отпечаток(bytes)) === entry.отпечаток) {
      return URL.createObjectURL(new Blob([bytes], { type: 'text/javascript' }));
    }
    // Not the file of the list: the next start fetches it anew.
    await cache.delete(key);
    return null;
  } catch {
    return null;
  }
}
