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
  /** Nothing when nobody has heard it. */
  readonly hit: Hit | undefined;
}

let last: Tap | undefined;
let isSecond = false;
/** What the last tap is meant for, be it elsewhere by now; null for nothing. */
let meant: Element | null = null;
let isDeaf = false;

export function wireSecondTaps(): void {
  for (const kind of HEARD) addEventListener(kind, hear, { capture: true });
}

function hear(event: Event): void {
  if (event.type === 'pointerdown') press(event as PointerEvent);
  // A key pressed on a control makes a click without any tap.
  const isTap = event.type === 'click' && (event as MouseEvent).detail > 0;
  // On a busy device a tap begins before the one before it has changed anything.
  if (isTap && last) aim(last, controlOf(event));
  if (isTap && meant?.matches(MOVES_ON) && last?.hit) last.hit.subject = null;
  if (!isDeaf || (event.type === 'click' && !isTap)) return;
  event.stopImmediatePropagation();
  // Neither the focus nor what the browser itself does with a click; a finger may still scroll.
  if (event.type === 'mousedown' || isTap) event.preventDefault();
  if (isTap && meant?.matches(PRESSED_FROM_AFAR)) (meant as HTMLElement).click();
}

/** The other fingers of a gesture are no taps. */
function press(event: PointerEvent): void {
  const { isPrimary, pointerType, clientX: x, clientY: y, timeStamp: time } = event;
  if (!isPrimary) return;
  const reach = pointerType === 'mouse' ? MOUSE_REACH : FINGER_REACH;
  isSecond = last !== undefined && time - last.time < QUICK && Math.hypot(x - last.x, y - last.y) <= reach;
  aim({ x, y, time, hit: last?.hit }, controlOf(event));
  // Whoever presses on and on where nobody has heard him is heard after a moment.
  if (isSecond && !meant && !last?.hit) return;
  const before = isSecond ? last?.hit : undefined;
  last = { x, y, time, hit: meant ? { control: meant, subject: subjectOf(meant) } : before };
}

function aim(tap: Tap, under: Element): void {
  meant = meantControl(tap, under);
  if (isSecond && meant && isOther(meant, tap.hit)) meant = null;
  isDeaf = meant !== under;
}

function controlOf({ target }: Event): Element {
  return (target as Element).closest(CONTROL) ?? (target as Element);
}

/** A new drawing may have put the same control in its place anew, or handed its element on to another thing. */
function isOther(control: Element, hit: Hit | undefined): boolean {
  if (!hit) return true;
  const isAlike = control === hit.control || control.isEqualNode(hit.control) || control.matches(SWITCH);
  return !isAlike || subjectOf(control) !== hit.subject || control.matches(ASKS);
}
