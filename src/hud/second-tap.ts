/**
 * Who hears a press. Right after a list has moved it is heard by what stood there before. And the second tap of a double
 * tap is meant for what the first one hit: something else may lie under the finger by then, such as a window that has
 * opened, or what lay under one that has closed. Nobody hears such a tap.
 */
import { meantControl, type Press, subjectOf } from '../client/seen-places';

const QUICK = 300;
/** How far apart two taps of one finger may land, and two clicks of a mouse. */
const FINGER_REACH = 30;
const MOUSE_REACH = 4;
const CONTROL = 'button, a, input, label, select, canvas';
/** A control that asks whether the player is sure is another one than the first tap hit. */
const ASKS = '[data-sure]';
/** After a press such a control stands for the next thing, under the very same marks. */
const MOVES_ON = '[data-once]';
/** Drawn anew in its other position it is still the same one. */
const SWITCH = '[role="switch"]';
/** The others act by where on them the finger lies. */
const PRESSED_FROM_AFAR = 'button, a';
const HEARD = [
  'pointerdown',
  'pointerup',
  'touchstart',
  'touchend',
  'mousedown',
  'mouseup',
  'click',
  'dblclick',
] as const;

interface Hit {
  readonly control: Element;
  /** What the control stood for then; null once it has moved on. */
  subject: string | null;
}

interface Tap extends Press {
  readonly pointer: number;
  readonly isSecond: boolean;
  /** Nothing when nobody has heard it. */
  readonly hit: Hit | undefined;
}

/** The last one first. On a busy device a tap begins before the click of the one before it has come. */
let taps: readonly Tap[] = [];
/** The pointer whose tap nobody hears. A thumb that holds the tablet meanwhile is heard when it goes. */
let deafTo: number | null = null;
/** Of the events without a pointer's id, each follows one of its pointer's. */
let lastPointer: number | undefined;

export function wireSecondTaps(): void {
  for (const kind of HEARD) addEventListener(kind, hear, { capture: true });
}

function hear(event: Event): void {
  if (event.type === 'click') {
    click(event as PointerEvent);
    return;
  }
  if (event instanceof PointerEvent) lastPointer = event.pointerId;
  if (event.type === 'pointerdown') press(event as PointerEvent);
  if (lastPointer === deafTo) {
    event.stopImmediatePropagation();
    // A finger may still scroll.
    if (event.type === 'mousedown') event.preventDefault();
  }
}

/** The other fingers of a gesture are no taps. */
function press(event: PointerEvent): void {
  const { isPrimary, pointerType, pointerId: pointer, clientX: x, clientY: y, timeStamp } = event;
  if (deafTo === pointer) deafTo = null;
  if (!isPrimary) return;
  const [last] = taps;
  const reach = pointerType === 'mouse' ? MOUSE_REACH : FINGER_REACH;
  const isSecond =
    last !== undefined && timeStamp - last.time < QUICK && Math.hypot(x - last.x, y - last.y) <= reach;
  const before = isSecond ? last.hit : undefined;
  // Whoever presses on and on where nobody has heard him is heard after a moment.
  const time = isSecond && !before ? last.time : timeStamp;
  const tap = { x, y, time, pointer, isSecond, hit: before };
  const meant = aimOf(tap, event);
  if (meant !== controlOf(event)) deafTo = pointer;
  const hit = before ?? (meant ? { control: meant, subject: subjectOf(meant) } : undefined);
  taps = [{ ...tap, hit }, ...taps.slice(0, 1)];
}

function click(event: PointerEvent): void {
  const tap = taps.find(({ pointer }) => pointer === event.pointerId) ?? taps[0];
  // A key pressed on a control makes a click without any tap.
  if (!event.detail || !tap) return;
  const meant = aimOf(tap, event);
  if (meant?.matches(MOVES_ON) && tap.hit) tap.hit.subject = null;
  if (meant === controlOf(event)) return;
  event.stopImmediatePropagation();
  event.preventDefault();
  if (meant?.matches(PRESSED_FROM_AFAR)) (meant as HTMLElement).click();
}

/** What a tap is meant for, be it elsewhere by now; null for nothing. */
function aimOf(tap: Tap, event: MouseEvent): Element | null {
  const under = controlOf(event);
  const meant = meantControl(tap, under);
  // Whoever lets go elsewhere has thought better of it.
  if (meant !== meantControl({ ...tap, x: event.clientX, y: event.clientY }, under)) return null;
  if (!meant) return null;
  return (tap.isSecond ? isOther(meant, tap.hit) : hasClosedOver(meant, tap.hit)) ? null : meant;
}

function controlOf({ target }: Event): Element {
  return (target as Element).closest(CONTROL) ?? (target as Element);
}

/** A window that closes under a finger leaves its click to what lies below. */
function hasClosedOver(control: Element, hit: Hit | undefined): boolean {
  return hit !== undefined && !hit.control.getClientRects().length && subjectOf(control) !== hit.subject;
}

/** A new drawing may have put the same control in its place anew, or handed its element on to another thing. */
function isOther(control: Element, hit: Hit | undefined): boolean {
  if (!hit) return true;
  const isAlike = control === hit.control || control.isEqualNode(hit.control) || control.matches(SWITCH);
  return !isAlike || subjectOf(control) !== hit.subject || control.matches(ASKS);
}
