/** Fingers, mouse and wheel on the fleet. */
import { interfaceScale } from '../client/interface-scale';
import { byId } from '../client/page-elements';
import { type Pinch, pinchStep, readPinch } from '../client/pinch';
import { wheelZoom } from '../client/wheel-zoom';
import { clamp, type Point } from '../rules/state';
import { _фв3, orbitFleet, pinchFleetCamera, shiftFleetCamera } from './fleet-camera';
import { снятьФокусФлота, фокусФлота } from './fleet-focus';
import { показатьКарточкуФлота } from './fleet-list';
import { sceneScale } from './fleet-scene';
import { fleetView, корабльПоТочкеФлота } from './fleet-state';

const FARTHEST = 0.25;
const NEAREST = 3;
const WHEEL_OUT = 0.9;
const WHEEL_IN = 1.11;
const RIGHT_BUTTON = 2;
/** A press that has travelled farther is no tap on a ship. */
const TAP_TRAVELS = 8;
const SHIP_TURN_PER_PIXEL = 0.012;
const SHIP_TILT_PER_PIXEL = 0.009;

export function wireFleetInput(): void {
  const canvas = byId<HTMLCanvasElement>('fv-canvas');
  if (!canvas) return;
  /** In the order in which they went down. */
  const pointers = new Map<number, Point>();
  let drag: 'move' | 'orbit' | null = null;
  let pinch: Pinch | null = null;
  let isTap = false;
  let travelled = 0;

  canvas.addEventListener('contextmenu', (event) => event.preventDefault());
  canvas.addEventListener('pointerdown', (event) => {
    try {
      canvas.setPointerCapture(event.pointerId);
    } catch {
      // The finger has lifted already.
    }
    pointers.set(event.pointerId, pointOn(canvas, event));
    drag = event.button === RIGHT_BUTTON ? 'orbit' : 'move';
    isTap = pointers.size === 1 && drag === 'move';
    travelled = 0;
    pinch = pointers.size === 2 ? readPinch([...pointers.values()]) : null;
  });
  canvas.addEventListener('pointermove', (event) => {
    const before = pointers.get(event.pointerId);
    if (!before) return;
    const now = pointOn(canvas, event);
    pointers.set(event.pointerId, now);
    travelled += Math.hypot(now.x - before.x, now.y - before.y);
    if (travelled > TAP_TRAVELS) isTap = false;
    if (pinch) pinch = pinchFleet([...pointers.values()], pinch);
    else if (drag && pointers.size === 1) dragFleet(drag, { x: now.x - before.x, y: now.y - before.y });
  });
  canvas.addEventListener('pointerup', (event) => {
    if (!pointers.delete(event.pointerId)) return;
    if (isTap) tapFleet(pointOn(canvas, event));
    drag = pinch = null;
    isTap = false;
  });
  canvas.addEventListener('pointercancel', (event) => {
    pointers.delete(event.pointerId);
    drag = pinch = null;
    isTap = false;
  });
  canvas.addEventListener(
    'wheel',
    (event) => {
      event.preventDefault();
      const { x, y } = pointOn(canvas, event);
      const { clientWidth, clientHeight } = canvas;
      zoomFleet(wheelZoom(event, WHEEL_IN, WHEEL_OUT), { x: x - clientWidth / 2, y: y - clientHeight / 2 });
    },
    { passive: false },
  );
}

/** What lies under `about`, counted from the middle of the view, stays there. */
export function zoomFleet(factor: number, about: Point = { x: 0, y: 0 }): void {
  const before = fleetView.флотЗум;
  const now = clamp(before * factor, FARTHEST, NEAREST);
  fleetView.флотСдвигX += about.x * (1 / now - 1 / before);
  fleetView.флотСдвигY += about.y * (1 / now - 1 / before);
  fleetView.флотЗум = now;
}

/** In pixels of the canvas. */
function pointOn(canvas: HTMLCanvasElement, { clientX, clientY }: MouseEvent): Point {
  const { left, top } = canvas.getBoundingClientRect();
  const scale = interfaceScale();
  return { x: (clientX - left) / scale, y: (clientY - top) / scale };
}

function dragFleet(drag: 'move' | 'orbit', by: Point): void {
  const { флотФокус, флотЗум } = fleetView;
  if (_фв3.здесь) {
    if (drag === 'orbit' || флотФокус) orbitFleet(by);
    else shiftFleetCamera(by, sceneScale());
  } else if (drag === 'orbit') {
    // The flat formation has no camera to turn.
  } else if (флотФокус) {
    флотФокус.дПоворот += by.x * SHIP_TURN_PER_PIXEL;
    флотФокус.наклон += by.y * SHIP_TILT_PER_PIXEL;
  } else {
    fleetView.флотСдвигX += by.x / флотЗум;
    fleetView.флотСдвигY += by.y / флотЗум;
  }
}

function pinchFleet(fingers: readonly Point[], before: Pinch): Pinch {
  const now = readPinch(fingers);
  const { zoom, turn } = pinchStep(before, now);
  zoomFleet(zoom);
  if (_фв3.здесь) pinchFleetCamera(turn, now.y - before.y);
  return now;
}

/** The ship in focus and empty space lead back to the whole fleet. */
function tapFleet({ x, y }: Point): void {
  const ship = корабльПоТочкеФлота(x, y);
  if (ship < 0 || ship === fleetView.флотФокус?.номер) {
    снятьФокусФлота();
    return;
  }
  фокусФлота(ship);
  показатьКарточкуФлота(ship);
}
