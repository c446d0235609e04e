/** The one way to have the map drawn: a whole frame at every call. */
import { _укрЗамер } from './decor-level';
import { renderMapInner } from './gpu/map-frame';
import { ФЛОТЫ_НА_КАРТЕ } from './hit-lists';
import { forgetMapRenderRequest } from './map-host';

export function renderMap(): void {
  _укрЗамер();
  forgetMapRenderRequest();
  ФЛОТЫ_НА_КАРТЕ.length = 0;
  try {
    renderMapInner();
  } catch (error) {
    console.warn('сбой отрисовки карты:', (error as Error).message);
  }
}
