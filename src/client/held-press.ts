/**
 * What the player is pressing right now. The style `:active` doesn't tell: it never matches under a finger, and the
 * click of a tap comes only after the finger has gone.
 */

const CLICK_COMES_WITHIN = 300;

let pressed: Element | null = null;
let liftedAt: number | null = null;

export function watchPresses(): void {
  const listen = (kinds: readonly string[], hear: (event: Event) => void) => {
    for (const kind of kinds) addEventListener(kind, hear, { capture: true });
  };
  listen(['pointerdown'], (event) => {
    if (!(event as PointerEvent).isPrimary) return;
    pressed = event.target as Element;
    liftedAt = null;
  });
  listen(['pointerup'], (event) => {
    if ((event as PointerEvent).isPrimary) liftedAt = performance.now();
  });
  // A finger that begins to scroll presses nothing any more.
  listen(['click', 'pointercancel'], () => {
    pressed = null;
  });
}

/** Whether a press that began on such an element lasts, or has its click still to come. */
export function isPressed(selector: string): boolean {
  if (liftedAt !== null && performance.now() - liftedAt > CLICK_COMES_WITHIN) pressed = null;
  return pressed?.closest(selector) != null;
}
