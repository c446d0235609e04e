/** The one way to have the map drawn: a whole frame, at once or at the next frame of the screen. */
import { isShown } from '../client/page-elements';
import { G } from '../rules/state';
import { _укрЗамер } from './decor-level';
import { renderMapInner } from './gpu/map-frame';
import { ФЛОТЫ_НА_КАРТЕ } from './hit-lists';

/** A hand or a flight that has moved the map will hardly stop at once. */
const GOES_ON = 400;

let scrollRenderQueued = false;
let askedAt = Number.NEGATIVE_INFINITY;

export function renderMap(): void {
  _укрЗамер();
  // A request that still waits is answered by this frame.
  scrollRenderQueued = false;
  ФЛОТЫ_НА_КАРТЕ.length = 0;
  try {
    renderMapInner();
  } catch (error) {
    console.warn('сбой отрисовки карты:', (error as Error).message);
  }
}

/** One drawing at the next frame, however often it is asked for. */
export function requestMapRender(): void {
  askedAt = performance.now();
  if (scrollRenderQueued) return;
  scrollRenderQueued = true;
  requestAnimationFrame(() => {
    if (!scrollRenderQueued) return;
    scrollRenderQueued = false;
    if (G && isShown('screen-game')) renderMap();
  });
}

export function wasAskedLately(): boolean {
  return performance.now() - askedAt < GOES_ON;
}
