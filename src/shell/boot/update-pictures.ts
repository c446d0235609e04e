/** Renewed pictures, and the references to pictures in a style sheet that no longer lies in the game's folder. */
import { pointStyleAt, startProgress, styleLink, кб, шаг } from './loading-line';
import { cacheKey, fromCache, toCache, убратьЛишнее } from './update-cache';
import type { UpdateManifest, UpdateObject } from './update-object';
import { failureText, СРОК_ФАЙЛА, достать } from './update-requests';
import { addressOnServer } from './update-server';

const PICTURE_TYPES: Readonly<Record<string, string>> = {
  jpg: 'image/jpeg',
  png: 'image/png',
  svg: 'image/svg+xml',
  webp: 'image/webp',
};

/** `url(…)` with its address in double quotes, in single quotes or bare. */
const STYLE_REFERENCE = /url\(\s*(?:"([^"]*)"|'([^']*)'|([^'")\s]+))\s*\)/g;

export async function докачатьКартинки(
  update: UpdateObject,
  cache: Cache,
  server: UpdateManifest,
  own: UpdateManifest | null,
): Promise<void> {
  const listed = Object.entries(server.картинки ?? {});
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
        await toCache(cache, key, picture);
      }
      const type = PICTURE_TYPES[path.split('.').pop() ?? ''];
      update.картинки[path] = URL.createObjectURL(new Blob([picture], { type }));
    }
    void убратьЛишнее(
      cache,
      'zvd-image',
      listed.map(([path, entry]) => [path, entry.отпечаток]),
    );
  } catch (failure) {
    update.беда = `картинки: ${failureText(failure)}`;
  }
}

/** A style sheet in memory has no folder: what it refers to gets its full address, or that of a fresh copy. */
export function переписатьАдресаВСтиле(
  style: string,
  fresh: Readonly<Record<string, string>>,
  folder = pageFolder(),
): string {
  return style.replace(STYLE_REFERENCE, (reference, double?: string, single?: string, bare?: string) => {
    const address = double ?? single ?? bare ?? '';
    if (!address || /^([a-z][a-z\d+.-]*:|[/#])/i.test(address)) return reference;
    const renewed = fresh[address.replace(/[?#].*$/, '')] ?? folder + address;
    return reference.replace(address, () => renewed);
  });
}

export function поставитьСтиль(text: string): void {
  pointStyleAt(URL.createObjectURL(new Blob([text], { type: 'text/css' })));
}

/** Shows fresh backgrounds also when the style sheet itself has not changed. */
export async function освежитьСтильСборки(update: UpdateObject): Promise<void> {
  const downloadedStyle = styleLink()?.getAttribute('href')?.startsWith('blob:');
  if (downloadedStyle || !Object.keys(update.картинки).length) return;
  try {
    const response = await fetch(`${pageFolder()}style.css`);
    if (response.ok) поставитьСтиль(переписатьАдресаВСтиле(await response.text(), update.картинки));
  } catch {
    // The build's own style sheet stays.
  }
}

function pageFolder(): string {
  return location.href.replace(/[?#].*$/, '').replace(/[^/]*$/, '');
}
