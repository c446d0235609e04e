/**
 * The second tap of a double tap is meant for what the first one hit. Something else may lie under the finger by then:
 * a window that has opened, what lay under one that has closed, or the next thing of a list. Nobody hears such a tap.
 */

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

interface Tap {
  readonly x: number;
  readonly y: number;
  readonly time: number;
  readonly hit: Hit;
}

let last: Tap | undefined;
let isSecond = false;
let isDeaf = false;

export function wireSecondTaps(): void {
  for (const kind of HEARD) addEventListener(kind, hear, { capture: true });
}

function hear(event: Event): void {
  if (event.type === 'pointerdown') press(event as PointerEvent);
  // A key pressed on a control makes a click without any tap.
  const isTap = event.type === 'click' && (event as MouseEvent).detail > 0;
  // On a busy device the second tap begins before the first one has opened anything.
  if (isTap && isSecond) isDeaf = isOther(controlOf(event), last!.hit);
  if (isTap && !isDeaf && last?.hit.control.matches(MOVES_ON)) last.hit.subject = null;
  if (!isDeaf || (event.type === 'click' && !isTap)) return;
  event.stopImmediatePropagation();
  // Neither the focus nor what the browser itself does with a click; a finger may still scroll.
  if (event.type === 'mousedown' || isTap) event.preventDefault();
}

/** The other fingers of a gesture are no taps. */
function press(event: PointerEvent): void {
  const { isPrimary, pointerType, clientX: x, clientY: y, timeStamp: time } = event;
  if (!isPrimary) return;
  const control = controlOf(event);
  const reach = pointerType === 'mouse' ? MOUSE_REACH : FINGER_REACH;
  isSecond = last !== undefined && time - last.time < QUICK && Math.hypot(x - last.x, y - last.y) <= reach;
  isDeaf = isSecond && isOther(control, last!.hit);
  last = { x, y, time, hit: isDeaf ? last!.hit : { control, subject: subjectOf(control) } };
}

function controlOf({ target }: Event): Element {
  return (target as Element).closest(CONTROL) ?? (target as Element);
}

/** Told by its marks, never by its text or price. One that goes on with one deed under changing marks has an id. */
function subjectOf(control: Element): string {
  return control.id || JSON.stringify((control as HTMLElement).dataset);
}

/** A new drawing may have put the same control in its place anew, or handed its element on to another thing. */
function isOther(control: Element, hit: Hit): boolean {
  const isAlike = control === hit.control || control.isEqualNode(hit.control) || control.matches(SWITCH);
  return !isAlike || subjectOf(control) !== hit.subject || control.matches(ASKS);
}
