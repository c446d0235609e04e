/** How the controls of a panel's drawing come to life. All ends by the drawing's signal. */

/** A press on anything marked `data-…`; the handler gets the mark's value. */
export function onPress(
  root: HTMLElement,
  signal: AbortSignal,
  mark: string,
  handler: (value: string, control: HTMLElement) => void,
): void {
  root.addEventListener(
    'click',
    (event) => {
      const control = (event.target as Element).closest<HTMLElement>(`[data-${mark}]`);
      // A handler that draws the panel anew ends this drawing's other handlers, too.
      if (control && !signal.aborted) handler(control.getAttribute(`data-${mark}`)!, control);
    },
    { signal },
  );
}

/** A movement counts as sideways when it is this much longer than it is high. */
const SIDEWAYS = 1.5;

/** A swipe over the panel's body: 1 is towards the next page (to the left), −1 towards the one before. */
export function onSwipe(
  root: HTMLElement,
  signal: AbortSignal,
  least: number,
  handler: (step: 1 | -1) => void,
): void {
  let start: Touch | null = null;
  root.addEventListener(
    'touchstart',
    (event) => {
      // Whoever pulls a slider is not turning the page.
      start = (event.target as Element).closest('input') ? null : event.touches[0];
    },
    { signal, passive: true },
  );
  root.addEventListener(
    'touchend',
    (event) => {
      const end = event.changedTouches[0];
      if (!start || !end) return;
      const across = end.clientX - start.clientX;
      const down = end.clientY - start.clientY;
      start = null;
      if (Math.abs(across) < least || Math.abs(across) < SIDEWAYS * Math.abs(down)) return;
      handler(across < 0 ? 1 : -1);
    },
    { signal },
  );
}
