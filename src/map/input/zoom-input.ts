/** Zooming the map by two fingers, the wheel, a double tap and the zoom keys. */
import { UI } from '../../client/interface-state';
import { byId } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { isNotch, wheelZoom } from '../../client/wheel-zoom';
import { clamp, type Point } from '../../rules/state';
import { isGesture, markGesture, unmarkGesture } from './gesture-mark';

/** Fingers that land nearer than this tell no scale. */
const PINCH_FROM = 10;
const WHEEL_STEP = 1.3;
const WHEEL_TIME = 150;
const DOUBLE_TAP_TIME = 300;
const DOUBLE_TAP_REACH = 30;
const DOUBLE_TAP_ZOOM = 2;
const DOUBLE_TAP_DURATION = 260;
/** The click or touch end of the same release must still see the mark. */
const MARK_LIFE = 60;

/** In the order in which they came down: the first two pinch, and a palm beside them takes no part. */
const fingers = new Map<number, Point>();
let pinch: { readonly distance: number; readonly zoom: number } | null = null;
let lastTap: (Point & { readonly time: number }) | null = null;

export function setupPinchZoom(): void {
  const canvas = byId('map-canvas');
  if (!canvas) return;
  canvas.addEventListener('pointerdown', startPinch, { capture: true });
  canvas.addEventListener('pointermove', movePinch);
  // A mouse may be released outside the map.
  addEventListener('pointerup', liftFinger, { capture: true });
  addEventListener('pointercancel', liftFinger, { capture: true });
  canvas.addEventListener('pointerup', (event) => {
    if (!fingers.size) countTap(event);
  });
  canvas.addEventListener('wheel', turnWheel, { passive: false });
  // Where the map pans by the browser's own scrolling, two fingers would scroll it too.
  canvas.addEventListener('touchmove', keepTwoFingers, { passive: false });
}

/** Quick presses add up, for each starts from where the last one is heading. */
export function приблизитьОтСередины(разы: number): void {
  const area = byId('map-wrap')?.getBoundingClientRect();
  if (!area) return;
  neighbours.плавныйЗум?.(zoomTarget() * разы, area.left + area.width / 2, area.top + area.height / 2);
}

function startPinch(event: PointerEvent): void {
  fingers.set(event.pointerId, { x: event.clientX, y: event.clientY });
  if (fingers.size !== 2) return;
  pinch = pinchFromHere();
  markGesture();
}

/** The fingers lead the zoom themselves; smoothing would only lag behind them. */
function movePinch(event: PointerEvent): void {
  if (!fingers.has(event.pointerId)) return;
  fingers.set(event.pointerId, { x: event.clientX, y: event.clientY });
  if (!pinch || pinch.distance <= PINCH_FROM) return;
  event.preventDefault();
  const [a, b] = fingers.values();
  const zoom = (pinch.zoom * fingerDistance()) / pinch.distance;
  neighbours.setZoomAt?.(zoom, (a.x + b.x) / 2, (a.y + b.y) / 2);
}

function liftFinger(event: PointerEvent): void {
  if (!fingers.delete(event.pointerId) || !pinch) return;
  pinch = fingers.size > 1 ? pinchFromHere() : null;
  if (!pinch) unmarkGesture(MARK_LIFE);
}

function pinchFromHere() {
  return { distance: fingerDistance(), zoom: UI.camera.scale };
}

function fingerDistance(): number {
  const [a, b] = fingers.values();
  return Math.hypot(a.x - b.x, a.y - b.y);
}

function keepTwoFingers(event: TouchEvent): void {
  if (event.touches.length > 1 && event.cancelable) event.preventDefault();
}

function turnWheel(event: WheelEvent): void {
  event.preventDefault();
  const { deltaY, clientX, clientY } = event;
  if (isNotch(event)) {
    const step = WHEEL_STEP ** clamp(Math.abs(deltaY) / 100, 0.6, 2.2);
    neighbours.плавныйЗум?.(zoomTarget() * wheelZoom(event, step, 1 / step), clientX, clientY, WHEEL_TIME);
    return;
  }
  // As in a pinch, the fingers lead the zoom themselves.
  neighbours.setZoomAt?.(UI.camera.scale * wheelZoom(event, WHEEL_STEP, 1 / WHEEL_STEP), clientX, clientY);
}

/** The second tap of a pair zooms in, or back to where the last pair came from, and opens nothing. */
function countTap(event: PointerEvent): void {
  // The end of a drag is no first tap: a star pressed right after it opens.
  if (isGesture()) {
    lastTap = null;
    return;
  }
  // When the finger lifted: a busy page hears of it later.
  const tap = { x: event.clientX, y: event.clientY, time: event.timeStamp };
  const isSecond =
    lastTap !== null &&
    tap.time - lastTap.time < DOUBLE_TAP_TIME &&
    Math.hypot(tap.x - lastTap.x, tap.y - lastTap.y) < DOUBLE_TAP_REACH;
  lastTap = isSecond ? null : tap;
  if (!isSecond) return;
  const target = UI.zoomBeforeDoubleTap ?? UI.camera.scale * DOUBLE_TAP_ZOOM;
  UI.zoomBeforeDoubleTap = UI.zoomBeforeDoubleTap === null ? UI.camera.scale : null;
  neighbours.плавныйЗум?.(target, tap.x, tap.y, DOUBLE_TAP_DURATION);
  markGesture();
  unmarkGesture(MARK_LIFE);
}

function zoomTarget(): number {
  return neighbours.цельЗума?.() ?? UI.camera.scale;
}
