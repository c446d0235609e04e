/** Addresses under which markup can show what was drawn on a canvas. */
import { canReadDrawings, контекст2D } from '../render3d';

export const NOTHING_YET = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';
const STAND_IN = `${NOTHING_YET}#`;

/** By the address of the empty picture that holds the place of each. */
const drawings = new Map<string, HTMLCanvasElement>();

/** A short address: a long list would otherwise hold megabytes of the same few pictures as text. */
export function addressOfPicture(canvas: HTMLCanvasElement): string {
  if (!canReadDrawings()) return standIn(canvas);
  const [, data] = canvas.toDataURL('image/png').split(',');
  const bytes = Uint8Array.from(atob(data), (sign) => sign.charCodeAt(0));
  return URL.createObjectURL(new Blob([bytes], { type: 'image/png' }));
}

/** Where drawings can't be read, the page shows copies of the canvas itself: put in before it is next painted. */
function standIn(canvas: HTMLCanvasElement): string {
  if (!drawings.size) {
    const watched = { subtree: true, childList: true, attributeFilter: ['src'] };
    new MutationObserver(showDrawings).observe(document.body, watched);
  }
  const address = STAND_IN + drawings.size;
  drawings.set(address, canvas);
  return address;
}

function showDrawings(): void {
  for (const place of document.querySelectorAll<HTMLImageElement>(`img[src^="${STAND_IN}"]`)) {
    const drawing = drawings.get(place.src)!;
    const copy = document.createElement('canvas');
    copy.className = place.className;
    copy.style.cssText = place.style.cssText;
    const side = Math.min(drawing.width, Math.ceil(Number.parseFloat(place.style.width) * devicePixelRatio));
    copy.width = copy.height = side;
    const pen = контекст2D(copy);
    pen.imageSmoothingQuality = 'high';
    pen.drawImage(drawing, 0, 0, side, side);
    place.replaceWith(copy);
  }
}
