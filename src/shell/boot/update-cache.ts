/**
 * The cache of downloaded files. A key names the family, the path and the fingerprint, in Latin letters only,
 * so that it compares exactly however the cache writes its addresses.
 */
const ХРАНИЛИЩЕ = 'zvd-обновление';

export type FileFamily = 'zvd-update' | 'zvd-model' | 'zvd-image' | 'zvd-copy' | 'zvd-versions' | 'zvd-page';

/** Fails where the browser forbids storage. There some throw as soon as `caches` is read. */
export async function openFileCache(): Promise<Cache> {
  return caches.open(ХРАНИЛИЩЕ);
}

export async function deleteFileCache(): Promise<void> {
  await caches.delete(ХРАНИЛИЩЕ);
}

export function cacheKey(family: FileFamily, path: string, fingerprint: string): string {
  return `https://${family}/${encodeURIComponent(path)}?${fingerprint}`;
}

export async function fromCache(cache: Cache, key: string): Promise<ArrayBuffer | null> {
  const kept = await cache.match(key);
  return kept ? kept.arrayBuffer() : null;
}

export function toCache(cache: Cache, key: string, bytes: ArrayBuffer): Promise<void> {
  return cache.put(key, new Response(bytes));
}

/** Removes what no list names any more, in this family only. Runs on by itself: nobody waits for it. */
export async function убратьЛишнее(
  cache: Cache,
  family: FileFamily,
  kept: readonly (readonly [path: string, fingerprint: string])[],
): Promise<void> {
  try {
    const wanted = new Set(kept.map(([path, fingerprint]) => cacheKey(family, path, fingerprint)));
    for (const { url } of await cache.keys()) {
      if (url.startsWith(`https://${family}/`) && !wanted.has(url)) await cache.delete(url);
    }
  } catch {
    // The next update tidies up.
  }
}
