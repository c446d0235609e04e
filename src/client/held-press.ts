/**
 * What the player is pressing right now. The style `:active` doesn't tell: it never matches under a finger, and the
 * click of a tap comes only after the finger has gone.
 */

const CLICK_COMES_WITHIN = 300;
const RELEASED_SOON = 150;

let pressed: Element | null = null;
/** A clock would run on while the device is busy, and the click waits then too. */
let lifted: ReturnType<typeof setTimeout> | undefined;
/** What is to be done after a press, by what must not be pressed then. */
const waiting = new Map<string, ReturnType<typeof setTimeout>>();

export function watchPresses(): void {
  const listen = (kinds: readonly string[], hear: (event: Event) => void) => {
    for (const kind of kinds) addEventListener(kind, hear, { capture: true });
  };
  const forget = () => {
    pressed = null;
  };
  listen(['pointerdown'], (event) => {
    const { isPrimary, button, target } = event as PointerEvent;
    // A menu of the browser's may open for another button, and nobody hears of its release.
    if (!isPrimary || button) return;
    clearTimeout(lifted);
    pressed = target as Element;
  });
  listen(['pointerup'], (event) => {
    if ((event as PointerEvent).isPrimary) lifted = setTimeout(forget, CLICK_COMES_WITHIN);
  });
  // A finger that begins to scroll presses nothing any more.
  listen(['click', 'pointercancel'], forget);
}

/** Whether a press that began on such an element lasts, or has its click still to come. */
export function isPressed(selector: string): boolean {
  return pressed?.closest(selector) != null;
}

/** Nothing may turn into something else under a finger. Of several drawings that wait there, only the last is made. */
export function onceReleased(selector: string, draw: () => void): void {
  clearTimeout(waiting.get(selector));
  if (isPressed(selector)) waiting.set(selector, setTimeout(onceReleased, RELEASED_SOON, selector, draw));
  else draw();
}
