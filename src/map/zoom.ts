/** The zoom of the map: its limits, and its change about a point, at once for fingers and smoothly for everything else. */
import { UI } from '../client/interface-state';
import { clamp, G } from '../rules/state';
import { planePointAt } from './galaxy-view';
import { mapWrap } from './map-elements';
import { galaxyBounds, sizeMapCanvas } from './map-size';
import { requestMapRender } from './render-map';
import {
  clampMapScroll,
  mapScrollX,
  mapScrollY,
  scrollMapTo,
  мирПоПрокрутке,
  прокруткаПоМиру,
} from './scroll-camera';

/** Planets can be seen close up. */
const ZOOM_MAX = 4.0;

const ZOOM_MIN = 0.15;
const ZOOM_WITHOUT_PARTY = 0.25;
/** A border, so that the whole galaxy doesn't stick to the edges. */
const COVER_SHARE = 0.92;
const SMALLEST_CHANGE = 0.0005;
const SMALLEST_FLIGHT = 0.0008;
const USUAL_DURATION = 240;

let _зумШаги: number | null = null;
let _зумЦель: number | null = null;

/** As far out as the whole star field plus a border. */
export function zoomMinFor(): number {
  if (!G?.galaxy) return ZOOM_WITHOUT_PARTY;
  const { x1, y1 } = galaxyBounds();
  const width = Math.max(1, mapWrap.clientWidth);
  const height = Math.max(1, mapWrap.clientHeight);
  const cover = Math.max(width / Math.max(1, x1), height / Math.max(1, y1));
  return Math.max(ZOOM_MIN, cover * COVER_SHARE);
}

function ZOOM_MIN_NOW(): number {
  return zoomMinFor();
}

/** Zooms at once; what lies under the point of the window stays there. */
export function setZoomAt(новый: number, экранX: number, экранY: number): void {
  const zoom = clamp(новый, ZOOM_MIN_NOW(), ZOOM_MAX);
  if (Math.abs(zoom - UI.camera.scale) < SMALLEST_CHANGE) return;
  const area = mapWrap.getBoundingClientRect();
  const x = экранX - area.left;
  const y = экранY - area.top;
  const before = planePointAt(x, y);
  changeZoom(zoom);
  const after = before && planePointAt(x, y);
  if (after) {
    scrollMapTo(mapScrollX() + (before.x - after.x) * zoom, mapScrollY() + (before.y - after.y) * zoom);
  }
  requestMapRender();
}

/** The zoom moves by equal ratios, so that going in and coming out feel alike. */
export function плавныйЗум(цель: number, экранX: number, экранY: number, мс?: number): void {
  const target = clamp(цель, ZOOM_MIN_NOW(), ZOOM_MAX);
  const from = UI.camera.scale;
  if (Math.abs(target - from) < SMALLEST_FLIGHT) {
    _зумЦель = null;
    return;
  }
  if (_зумШаги !== null) cancelAnimationFrame(_зумШаги);
  _зумЦель = target;
  const started = performance.now();
  const step = (now: number) => {
    const share = clamp((now - started) / (мс || USUAL_DURATION), 0, 1);
    const eased = 0.5 - 0.5 * Math.cos(Math.PI * share);
    setZoomAt(from * (target / from) ** eased, экранX, экранY);
    if (share < 1) {
      _зумШаги = requestAnimationFrame(step);
      return;
    }
    _зумШаги = null;
    _зумЦель = null;
  };
  _зумШаги = requestAnimationFrame(step);
}

/** Where the zoom is heading. Steps multiply this, so that quick ones add up. */
export function цельЗума(): number {
  return _зумЦель ?? UI.camera.scale;
}

/** The middle of the view keeps its place. It is read with the old margin, which changes with the zoom. */
function changeZoom(zoom: number): void {
  const { clientWidth, clientHeight } = mapWrap;
  const x = мирПоПрокрутке(mapScrollX() + clientWidth / 2);
  const y = мирПоПрокрутке(mapScrollY() + clientHeight / 2);
  UI.camera.scale = zoom;
  sizeMapCanvas();
  scrollMapTo(прокруткаПоМиру(x) - clientWidth / 2, прокруткаПоМиру(y) - clientHeight / 2);
  clampMapScroll();
}
