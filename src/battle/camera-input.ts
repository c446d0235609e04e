/** Wheel, drag, right button, Q and E, and two fingers move the player's view of the field. */
import { interfaceScale } from '../client/interface-scale';
import { isTyping } from '../client/keys';
import { type Pinch, pinchStep, readPinch } from '../client/pinch';
import { wheelZoom } from '../client/wheel-zoom';
import type { Battle } from './battle';
import { fieldFit, shiftView, turnView, приблизитьВид } from './camera';
import type { Point } from './records';

const TURN_PER_PIXEL = 0.008;
const TILT_PER_PIXEL = 0.005;
const SHIP_TURN_PER_PIXEL = 0.012;
const SHIP_TILT_PER_PIXEL = 0.009;
/** The same two keys on both layouts. */
const TURN_KEYS: Readonly<Record<string, number>> = { q: -0.12, й: -0.12, e: 0.12, у: 0.12 };
const RIGHT_BUTTON = 2;
/** A press that has moved farther is no tap on a ship. */
const TAP_TRAVELS = 8;

export function wireCameraInput(battle: Battle): void {
  const { field } = battle.page;
  const { life: signal } = battle;
  /** Fingers and buttons now down, in the order in which they went down. */
  const pointers = new Map<number, Point>();
  let drag: 'view' | 'turn' | null = null;
  let pinch: Pinch | null = null;
  let travelled = 0;

  field.addEventListener('contextmenu', (event) => event.preventDefault());
  field.addEventListener(
    'wheel',
    (event) => {
      event.preventDefault();
      battle.viewFlight = null;
      приблизитьВид(battle, battle.camera.зум * wheelZoom(event, 1.11, 0.9), placeOf(battle, event));
    },
    { passive: false },
  );
  field.addEventListener('pointerdown', (event) => {
    pointers.set(event.pointerId, placeOf(battle, event));
    battle.viewFlight = null;
    drag = event.button === RIGHT_BUTTON ? 'turn' : 'view';
  });
  // Before a button keeps its own press from the field.
  field.addEventListener('pointerdown', () => (travelled = 0), { capture: true });
  field.addEventListener(
    'click',
    (event) => {
      // The click of a key ends no drag.
      if (event.detail > 0 && travelled > TAP_TRAVELS) event.stopImmediatePropagation();
    },
    { capture: true },
  );
  field.addEventListener('pointermove', (event) => {
    const before = pointers.get(event.pointerId);
    if (!before) return;
    const now = placeOf(battle, event);
    pointers.set(event.pointerId, now);
    travelled += Math.hypot(now.x - before.x, now.y - before.y) * pixelsOfField(battle);
    if (pointers.size === 2) pinch = pinchView(battle, [...pointers.values()], pinch);
    else if (drag && pointers.size === 1) dragBy(battle, drag, { x: now.x - before.x, y: now.y - before.y });
  });
  // A finger lifted outside the field ends its drag all the same.
  const release = (event: PointerEvent) => {
    if (!pointers.delete(event.pointerId)) return;
    drag = null;
    pinch = null;
  };
  addEventListener('pointerup', release, { signal });
  addEventListener('pointercancel', release, { signal });
  addEventListener(
    'keydown',
    (event) => {
      const turn = isTyping(event) ? undefined : TURN_KEYS[event.key.toLowerCase()];
      if (turn) turnView(battle, turn);
    },
    { signal },
  );
}

/** In pixels of the field's opening. */
function placeOf(battle: Battle, { clientX, clientY }: MouseEvent): Point {
  const { field } = battle.page;
  const { left, top } = field.getBoundingClientRect();
  const scale = pixelsOfField(battle);
  return { x: (clientX - left) / scale, y: (clientY - top) / scale };
}

/** How many pixels of the screen one of the opening's takes. */
function pixelsOfField(battle: Battle): number {
  return interfaceScale() * fieldFit(battle).scale;
}

/** The view keeps to the finger; turns go by the finger's way on the screen, however large the field is shown. */
function dragBy(battle: Battle, drag: 'view' | 'turn', by: Point): void {
  const { focus } = battle;
  const scale = pixelsOfField(battle);
  const [x, y] = [by.x * scale, by.y * scale];
  if (drag === 'turn') {
    turnView(battle, x * TURN_PER_PIXEL, y * TILT_PER_PIXEL);
  } else if (focus) {
    focus.дПоворот += x * SHIP_TURN_PER_PIXEL;
    focus.наклон += y * SHIP_TILT_PER_PIXEL;
  } else {
    shiftView(battle, by);
  }
}

/** The first movement of two fingers only tells where they are. */
function pinchView(battle: Battle, fingers: readonly Point[], before: Pinch | null): Pinch {
  const now = readPinch(fingers);
  if (before?.distance) {
    const { turn, zoom } = pinchStep(before, now);
    turnView(battle, turn);
    приблизитьВид(battle, battle.camera.зум * zoom, now);
  }
  return now;
}
