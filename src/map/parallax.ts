/** Two pictures behind the map that move by different shares of its scroll, so that the background has depth. */
import { byId } from '../client/page-elements';
import { settings } from '../rules/state';
import { mapSpacer, mapWrap } from './map-elements';
import { mapScrollX, mapScrollY } from './scroll-camera';

interface BackgroundLayer {
  readonly id: string;
  readonly сила: number;
}

/** The nebula stands nearly still, the stars before it move the most. */
const СЛОИ_ФОНА: readonly BackgroundLayer[] = [
  { id: 'bgl1', сила: 0.05 },
  { id: 'bgl2', сила: 0.3 },
];

/** In layout pixels each way: the pictures don't tile, so their edges must stay out of sight. */
const РАЗМАХ_ФОНА = 90;

let слоиФонаЭл: { element: HTMLElement | null; сила: number }[] | null = null;

/** Moves the pictures inside their layers, never the layers, which keep the screen's size. */
export function двигатьФон(): void {
  if (settings.parallax === false || !mapWrap) return;
  слоиФонаЭл ??= СЛОИ_ФОНА.map(({ id, сила }) => ({ element: byId(id), сила }));
  const { clientWidth, clientHeight } = mapWrap;
  // Behind another screen the area has no size, and the pictures would be moved out of sight.
  if (!clientWidth) return;
  const across = share(mapScrollX(), mapSpacer.offsetWidth - clientWidth);
  const down = share(mapScrollY(), mapSpacer.offsetHeight - clientHeight);
  for (const { element, сила } of слоиФонаЭл) {
    if (!element) continue;
    const x = 50 - ((across * РАЗМАХ_ФОНА * сила * 2) / Math.max(1, clientWidth)) * 100;
    const y = 50 - ((down * РАЗМАХ_ФОНА * сила * 2) / Math.max(1, clientHeight)) * 100;
    element.style.backgroundPosition = `${x.toFixed(2)}% ${y.toFixed(2)}%`;
  }
}

/** From −0.5 at the start of the scroll to +0.5 at its end. */
function share(offset: number, limit: number): number {
  return offset / Math.max(1, limit) - 0.5;
}
