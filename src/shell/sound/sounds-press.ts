/** What every button answers to a press, without wiring of its own: a click and a short vibration. */

import { естьВибрация } from '../../client/device';
import { settings } from '../../rules/state';
import { звук } from './sounds';

const BUTTON_LIKE = 'button:enabled, .clickable, [data-ctab], [data-fv]';
const CARDS = '.card-press, .opt-card, .victory-card, .race-cell, .save-open';
const VIBRATING = `.btn, .nav-btn, ${CARDS}`;
/** A finger that moves farther is scrolling. */
const SCROLL_FROM = 10;
const VIBRATION = 12;

interface Press {
  readonly button: Element;
  readonly x: number;
  readonly y: number;
}

/** Listens before the elements' own handlers, which may remove what was pressed. */
export function wireClickSounds(): void {
  let press: Press | null = null;
  const listen = (type: 'pointerdown' | 'pointerup' | 'pointercancel', handler: (e: PointerEvent) => void) =>
    document.addEventListener(type, handler, { capture: true, passive: true });

  listen('pointerdown', (event) => {
    const button = buttonAt(event);
    press = button && { button, x: event.clientX, y: event.clientY };
  });
  listen('pointerup', (event) => {
    const begun = press;
    press = null;
    if (!begun || begun.button !== buttonAt(event)) return;
    if (Math.hypot(event.clientX - begun.x, event.clientY - begun.y) <= SCROLL_FROM) звук('click');
  });
  listen('pointercancel', () => {
    press = null;
  });
}

export function wireVibration(): void {
  document.addEventListener('click', (event) => {
    if (!settings.vibration || !естьВибрация()) return;
    if (event.target instanceof Element && event.target.closest(VIBRATING)) navigator.vibrate(VIBRATION);
  });
}

/** A finger's release is reported where it went down, so the point is asked and not the event. */
function buttonAt({ clientX, clientY }: PointerEvent): Element | null {
  return document.elementFromPoint(clientX, clientY)?.closest(BUTTON_LIKE) ?? null;
}
