/** Whom a key press is meant for: the control that has the focus, or the game. */

const TEXT_FIELD = 'textarea, input:not([type="range"], [type="checkbox"], [type="radio"], [type="button"])';
/** They cover the game, and give the focus to one of their buttons as soon as they open. */
const VIEWERS = '#ship-viewer, #fleet-viewer';

/** The focus was last moved by the keyboard. */
let walksByKeys = false;

export function watchKeyWalks(): void {
  addEventListener('pointerdown', () => (walksByKeys = false), { capture: true });
  addEventListener('keydown', ({ code }) => (walksByKeys ||= code === 'Tab'), { capture: true });
}

/** A key that is held down repeats what it does in the game. But it presses a button, or confirms a text, only once. */
export function pressOncePerKey(): void {
  const hear = (event: KeyboardEvent) => {
    if (!event.repeat || event.key !== 'Enter') return;
    event.preventDefault();
    if (isTyping(event)) event.stopImmediatePropagation();
  };
  addEventListener('keydown', hear, { capture: true });
}

/** Without an event: whether the next key would be a letter. Some browsers leave the focus on a field that is gone. */
export function isTyping({ target }: Pick<Event, 'target'> = { target: document.activeElement }): boolean {
  return target instanceof Element && target.matches(TEXT_FIELD) && target.getClientRects().length > 0;
}

/**
 * Whoever goes from control to control by keys presses them by keys; after a mouse press the same key is the game's, as
 * long as it can be seen.
 */
export function pressesControl({ code, target }: KeyboardEvent): boolean {
  const isPress = code === 'Space' || code === 'Enter';
  if (!isPress || !(target instanceof Element) || !target.matches('button, a, select')) return false;
  return walksByKeys || target.closest(VIEWERS) !== null;
}
