/**
 * What opens by itself can come over the very thing that the player is pressing. That press was not meant for it: until
 * he has seen it, it hears none.
 */

export const SEEN_AFTER = 600;

/** Tells from now on whether what has just come up has been seen. */
export function seenSoon(): (press: Event) => boolean {
  const since = performance.now();
  // A busy device hears a press long after it began.
  return ({ timeStamp }) => timeStamp - since >= SEEN_AFTER;
}

export function hearOnceSeen(element: HTMLElement): void {
  const isSeen = seenSoon();
  // A tap's click comes to what lies under the finger when it is lifted.
  let wasSeenWhenPressed = false;
  const listen = { capture: true };
  element.addEventListener('pointerdown', (event) => (wasSeenWhenPressed = isSeen(event)), listen);
  element.addEventListener(
    'click',
    (event) => {
      const isByPointer = event.detail > 0;
      if (isByPointer ? wasSeenWhenPressed : isSeen(event)) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    },
    listen,
  );
}
