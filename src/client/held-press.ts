/**
 * What the player is pressing right now. The style `:active` doesn't tell: it never matches under a finger, and the
 * click of a tap comes only after the finger has gone.
 */

const CLICK_COMES_WITHIN = 300;
const RELEASED_SOON = 150;

interface Press {
  readonly pointerId: number;
  readonly element: Element;
}

/** One for each finger. */
let presses: readonly Press[] = [];
/** What is to be done after a press, by what must not be pressed then. */
const waiting = new Map<string, ReturnType<typeof setTimeout>>();

export function watchPresses(): void {
  const listen = (kinds: readonly string[], hear: (event: PointerEvent) => void) => {
    for (const kind of kinds)
      addEventListener(kind, (event) => hear(event as PointerEvent), { capture: true });
  };
  const forget = (ended: readonly Press[]) => {
    presses = presses.filter((press) => !ended.includes(press));
  };
  const pressesOf = (id: number) => presses.filter(({ pointerId }) => pointerId === id);
  listen(['pointerdown'], ({ pointerId, isPrimary, button, target }) => {
    // A menu of the browser's may open for another button, and nobody hears of its release.
    if (button) return;
    // The first finger finds no other one down, whatever was heard of them.
    presses = [...(isPrimary ? [] : presses), { pointerId, element: target as Element }];
  });
  // A clock would run on while the device is busy, and the click waits then too.
  listen(['pointerup'], ({ pointerId }) => setTimeout(forget, CLICK_COMES_WITHIN, pressesOf(pointerId)));
  // A finger that begins to scroll presses nothing any more.
  listen(['click', 'pointercancel'], ({ pointerId }) => forget(pressesOf(pointerId)));
}

/** A press lasts, or has its click still to come. */
export function isPressing(): boolean {
  return presses.length > 0;
}

/** Nothing may turn into something else under a finger. Of several drawings that wait there, only the last is made. */
export function onceReleased(selector: string, draw: () => void): void {
  clearTimeout(waiting.get(selector));
  if (isPressed(selector)) waiting.set(selector, setTimeout(onceReleased, RELEASED_SOON, selector, draw));
  else draw();
}

/** Whether a press that began on such an element lasts, or has its click still to come. */
function isPressed(selector: string): boolean {
  return presses.some(({ element }) => element.closest(selector));
}
