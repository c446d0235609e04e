/** Dragging and tapping the map. A drag, a pinch or a touch that stops a gliding map must never open a star. */

import { byId } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import type { Point } from '../../rules/state';
import { isScrolledByHand } from '../scroll-camera';
import { isGesture, markGesture, unmarkGesture } from './gesture-mark';
import { handleMapTap, type MapHit, mapHitOf } from './taps';
import { setupPinchZoom } from './zoom-input';

interface TouchStart extends Point {
  readonly time: number;
  /** The touch stopped a map that was still gliding. */
  readonly остановка: boolean;
  /** The last of several fingers to lift is no tap either. */
  readonly alone: boolean;
}

const DRAG_THRESHOLD = 5;
const TAP_TRAVEL = 10;
const GLIDE = 120;
const EDGE_GLOW = 650;
const EDGES = ['l', 'r', 't', 'b'] as const;

/** When a finger or the glide after it last moved the map. The camera's own flights stop no tap. */
let _картаЕхала = Number.NEGATIVE_INFINITY;
let _касание: TouchStart | null = null;
/** What lay under the finger as it came down: a flying camera may have left it behind when the finger is lifted. */
let pressed: MapHit | undefined;

export function wireMapInput(): void {
  enableMouseDragPan();
  крайКарты();
  setupPinchZoom();
  wireTaps();
}

/** Where the map draws in 3D it pans by its own drag; touches pan a flat map by the browser's scrolling. */
function enableMouseDragPan(): void {
  const area = byId('map-wrap');
  const canvas = byId('map-canvas');
  if (!area || !canvas) return;
  let held: { x: number; y: number; left: number; top: number } | null = null;
  let moved = false;

  area.addEventListener('pointerdown', (event) => {
    if (event.pointerType === 'touch' || event.button !== 0 || neighbours.карта3Dвключена?.()) return;
    held = { x: event.clientX, y: event.clientY, left: area.scrollLeft, top: area.scrollTop };
    moved = false;
  });
  addEventListener('pointermove', (event) => {
    if (!held) return;
    const dx = event.clientX - held.x;
    const dy = event.clientY - held.y;
    if (!moved && Math.hypot(dx, dy) < DRAG_THRESHOLD) return;
    moved = true;
    area.scrollTo(held.left - dx, held.top - dy);
  });
  const release = () => {
    if (!held) return;
    held = null;
    if (!moved) return;
    markGesture();
    unmarkGesture();
  };
  addEventListener('pointerup', release);
  addEventListener('pointercancel', release);
}

/** A soft glow at the side where the map ends. */
function крайКарты(): void {
  const area = byId('map-wrap');
  const stage = byId('stage');
  if (!area || !stage) return;
  const glows = EDGES.map((side) => {
    const glow = document.createElement('div');
    glow.className = `map-edge map-edge-${side}`;
    stage.append(glow);
    return glow;
  });
  let fading: ReturnType<typeof setTimeout> | undefined;
  const light = (reached: readonly boolean[]) =>
    glows.forEach((glow, side) => {
      glow.classList.toggle('on', reached[side]);
    });
  area.addEventListener(
    'scroll',
    () => {
      const { scrollLeft, scrollTop, scrollWidth, scrollHeight, clientWidth, clientHeight } = area;
      light([
        scrollLeft <= 0,
        scrollLeft >= scrollWidth - clientWidth - 1,
        scrollTop <= 0,
        scrollTop >= scrollHeight - clientHeight - 1,
      ]);
      clearTimeout(fading);
      fading = setTimeout(light, EDGE_GLOW, [false, false, false, false]);
    },
    { passive: true },
  );
}

function wireTaps(): void {
  const area = byId('map-wrap');
  const canvas = byId('map-canvas');
  if (!area || !canvas) return;
  const notePress = (event: PointerEvent) => {
    pressed = event.target === canvas ? mapHitOf(event) : undefined;
  };
  addEventListener('pointerdown', notePress, { capture: true });
  canvas.addEventListener('click', (event) => {
    // What has closed under the finger leaves its click to the map.
    if (pressed && !isGesture()) handleMapTap(event, pressed);
  });
  area.addEventListener(
    'scroll',
    () => {
      if (isScrolledByHand()) _картаЕхала = performance.now();
    },
    { passive: true },
  );
  canvas.addEventListener(
    'touchstart',
    ({ touches }) => {
      const [{ clientX, clientY }] = touches;
      const time = performance.now();
      const остановка = time - _картаЕхала < GLIDE;
      _касание = { x: clientX, y: clientY, time, остановка, alone: touches.length === 1 };
    },
    { passive: true },
  );
  canvas.addEventListener(
    'touchend',
    (event) => {
      // No click shall follow: this is where taps of fingers are decided.
      if (event.cancelable) event.preventDefault();
      if (isGesture() || event.touches.length) return;
      const start = _касание;
      _касание = null;
      if (!start || isTap(start, event.changedTouches[0])) handleMapTap(event, pressed);
    },
    { passive: false },
  );
}

function isTap(start: TouchStart, end: Touch): boolean {
  return (
    start.alone &&
    !start.остановка &&
    _картаЕхала < start.time &&
    Math.hypot(end.clientX - start.x, end.clientY - start.y) <= TAP_TRAVEL
  );
}
