/** Pictures that are newer than the build's, and the style sheet that shows them. */
import { pointStyleAt, startProgress, styleLink, кб, шаг } from './loading-line';
import { переписатьАдресаВСтиле } from './style-references';
import { cacheKey, fromCache, toCache, убратьЛишнее } from './update-cache';
import type { UpdateManifest, UpdateObject } from './update-object';
import { failureText, СРОК_ФАЙЛА, достать } from './update-requests';
import { addressOnServer } from './update-server';

/**
 * An SVG in a blob is not drawn as an image unless its type is given. An extension that is not
 * listed here gives a blob without a type.
 */
const PICTURE_TYPES: Readonly<Record<string, string>> = {
  jpg: 'image/jpeg',
  png: 'image/png',
  svg: 'image/svg+xml',
  webp: 'image/webp',
};

export async function докачатьКартинки(
  update: UpdateObject,
  cache: Cache,
  server: UpdateManifest,
  own: UpdateManifest | null,
): Promise<void> {
  const listed = Object.entries(server.картинки ?? {});
  // Compared with the build's own list, not with the cache: a picture fetched on an earlier start
  // still needs a new in-memory address on this one. Without the build's list, every listed
  // picture counts as fresh.
  const fresh = listed.filter(([path, entry]) => own?.картинки?.[path]?.отпечаток !== entry.отпечаток);
  const total = fresh.reduce((sum, [, entry]) => sum + entry.размер, 0);
  if (fresh.length) шаг(`Новые картинки: ${кб(total)}`);
  const arrived = startProgress('Новые картинки', total);
  try {
    for (const [path, { отпечаток, размер }] of fresh) {
      const key = cacheKey('zvd-image', path, отпечаток);
      let picture = await fromCache(cache, key);
      if (!picture) {
        picture = await достать(addressOnServer(path, `?о=${отпечаток}`), СРОК_ФАЙЛА);
        update.картинокСкачано++;
        arrived(размер);
        // A full device shows it this once.
        await toCache(cache, key, picture).catch(() => {});
      }
      const type = PICTURE_TYPES[path.split('.').pop() ?? ''];
      // Entered one at a time, so after a failure the pictures before it are still shown fresh and
      // the rest keep their own paths.
      update.картинки[path] = URL.createObjectURL(new Blob([picture], { type }));
    }
    // Reached only when the loop has finished. It keeps whatever the server lists, so copies under
    // older fingerprints go.
    void убратьЛишнее(
      cache,
      'zvd-image',
      listed.map(([path, entry]) => [path, entry.отпечаток]),
    );
  } catch (failure) {
    update.беда = `картинки: ${failureText(failure)}`;
  }
}

export function поставитьСтиль(text: string): void {
  pointStyleAt(URL.createObjectURL(new Blob([text], { type: 'text/css' })));
}

/** Shows fresh backgrounds also when the style sheet itself has not changed. */
export async function освежитьСтильСборки(update: UpdateObject): Promise<void> {
  // A blob address means `применить` has put in a downloaded sheet, already rewritten with these
  // pictures. Loading the build's sheet now would undo that.
  const downloadedStyle = styleLink()?.getAttribute('href')?.startsWith('blob:');
  if (downloadedStyle || !Object.keys(update.картинки).length) return;
  try {
    const response = await fetch(`${pageFolder()}style.css`);
    if (response.ok)
      поставитьСтиль(переписатьАдресаВСтиле(await response.text(), update.картинки, pageFolder()));
  } catch {
    // The build's own style sheet stays.
  }
}

/**
 * The query and fragment go first, since they may hold slashes: `/game/index.html?from=/x` becomes
 * `/game/`, while cutting only after the last slash would leave `/game/index.html?from=/`.
 */
export function pageFolder(): string {
  return location.href.replace(/[?#].*$/, '').replace(/[^/]*$/, '');
}
