/** Moving and turning the map by hand: one finger or the left button drags it, two fingers or the right button turn it. */

import { UI } from '../../client/interface-state';
import { isShown } from '../../client/page-elements';
import { isGameOutOfReach } from '../../client/windows';
import { clamp, type Point } from '../../rules/state';
import { planePointAt } from '../galaxy-view';
import { _к3, карта3Dвключена } from '../gpu/map-gpu-state';
import { mapCanvas, mapWrap } from '../map-elements';
import { requestMapRender } from '../render-map';
import { mapScrollX, mapScrollY, scrollMapTo } from '../scroll-camera';
import { markGesture, unmarkGesture } from './gesture-mark';

type Hold =
  | { readonly kind: 'drag'; readonly start: Point; readonly grabbed: Point; moved: boolean }
  | { readonly kind: 'twist'; readonly angle: number; readonly yaw: number; readonly grabbed: Point | null }
  | { readonly kind: 'orbit'; readonly start: Point; readonly yaw: number; readonly tilt: number };

const DRAG_THRESHOLD = 5;
const YAW_PER_PIXEL = 0.008;
const TILT_PER_PIXEL = 0.005;
const STEEPEST = 0.15;
const FLATTEST = 1.2;
const KEY_TURN = 0.12;
/** The click or touch end of the same release must still see the mark. */
const MARK_LIFE = 60;
const RIGHT_BUTTON = 2;

/** By the letter that the key types, also on a Cyrillic keyboard. */
const TURN_KEYS: Readonly<Partial<Record<string, number>>> = {
  q: -KEY_TURN,
  й: -KEY_TURN,
  e: KEY_TURN,
  у: KEY_TURN,
};

/** In the order in which they came down: the first two turn the map, and a palm beside them takes no part. */
const пальцы = new Map<number, Point>();
let hold: Hold | null = null;

export function wireCameraDrag(): void {
  mapCanvas.addEventListener('pointerdown', grab);
  mapCanvas.addEventListener('pointermove', move);
  // A finger may be lifted over a window that opened under it.
  addEventListener('pointerup', release);
  addEventListener('pointercancel', release);
  mapCanvas.addEventListener('contextmenu', (event) => event.preventDefault());
  document.addEventListener('keydown', turnByKey);
}

function grab(event: PointerEvent): void {
  if (!карта3Dвключена()) return;
  const at = pointOf(event);
  пальцы.set(event.pointerId, at);
  if (event.pointerType === 'mouse' && event.button === RIGHT_BUTTON) {
    event.preventDefault();
    hold = { kind: 'orbit', start: at, yaw: _к3.рыскание, tilt: _к3.наклон };
  } else if (пальцы.size === 2) {
    hold = twistFromHere();
  } else if (пальцы.size === 1 && event.button === 0) {
    const grabbed = galaxyUnder(at);
    hold = grabbed && { kind: 'drag', start: at, grabbed, moved: false };
  } else {
    return;
  }
  capture(event.pointerId);
}

function move(event: PointerEvent): void {
  if (!пальцы.has(event.pointerId)) return;
  const at = pointOf(event);
  пальцы.set(event.pointerId, at);
  if (hold?.kind === 'orbit') orbit(hold, at);
  else if (hold?.kind === 'twist') twist(hold);
  else if (hold?.kind === 'drag') drag(hold, at);
}

function orbit({ start, yaw, tilt }: Hold & { kind: 'orbit' }, at: Point): void {
  _к3.рыскание = yaw + YAW_PER_PIXEL * (at.x - start.x);
  _к3.наклон = clamp(tilt + TILT_PER_PIXEL * (at.y - start.y), STEEPEST, FLATTEST);
  markGesture();
  requestMapRender();
}

function twistFromHere(): Hold {
  return { kind: 'twist', angle: fingerAngle(), yaw: _к3.рыскание, grabbed: galaxyUnder(fingerMiddle()) };
}

/** The same fingers zoom, and the place between them stays there all the while. */
function twist({ angle, yaw, grabbed }: Hold & { kind: 'twist' }): void {
  const turned = fingerAngle() - angle;
  _к3.рыскание = yaw - Math.atan2(Math.sin(turned), Math.cos(turned));
  if (grabbed) bringUnder(grabbed, fingerMiddle());
  requestMapRender();
}

function drag(held: Hold & { kind: 'drag' }, at: Point): void {
  held.moved ||= Math.hypot(at.x - held.start.x, at.y - held.start.y) >= DRAG_THRESHOLD;
  if (!held.moved) return;
  markGesture();
  bringUnder(held.grabbed, at);
  requestMapRender();
}

function release({ pointerId }: PointerEvent): void {
  if (!пальцы.delete(pointerId)) return;
  // The finger that stays after a turn drags nothing.
  if (hold?.kind === 'twist') hold = пальцы.size > 1 ? twistFromHere() : null;
  if (пальцы.size) return;
  if (hold?.kind === 'orbit' || (hold?.kind === 'drag' && hold.moved)) unmarkGesture(MARK_LIFE);
  hold = null;
}

function turnByKey({ key, target, ctrlKey, metaKey, altKey }: KeyboardEvent): void {
  const turn = TURN_KEYS[key.toLowerCase()];
  if (!turn || ctrlKey || metaKey || altKey || !карта3Dвключена()) return;
  if (!isShown('screen-game') || isGameOutOfReach()) return;
  if (target instanceof Element && target.matches('input, textarea')) return;
  _к3.рыскание += turn;
  requestMapRender();
}

/** Scrolls so that a place of the galaxy lies under a point of the window. */
function bringUnder(place: Point, at: Point): void {
  const now = galaxyUnder(at);
  if (!now) return;
  const { scale } = UI.camera;
  scrollMapTo(mapScrollX() + (place.x - now.x) * scale, mapScrollY() + (place.y - now.y) * scale);
}

function galaxyUnder({ x, y }: Point): Point | null {
  const area = mapWrap.getBoundingClientRect();
  return planePointAt(x - area.left, y - area.top);
}

/** So that the gesture goes on over the bars and windows around the map. */
function capture(pointerId: number): void {
  try {
    mapCanvas.setPointerCapture(pointerId);
  } catch {
    // The pointer may be gone already.
  }
}

function pointOf({ clientX, clientY }: PointerEvent): Point {
  return { x: clientX, y: clientY };
}

function fingerAngle(): number {
  const [a, b] = пальцы.values();
  return Math.atan2(b.y - a.y, b.x - a.x);
}

function fingerMiddle(): Point {
  const [a, b] = пальцы.values();
  return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 };
}
