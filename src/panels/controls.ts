/** How the controls of a panel's drawing come to life. All ends by the drawing's signal. */

/** By mark: what stands under `build` answers for `data-build="7"` and gets the 7. */
export type Presses = Readonly<Record<string, (value: string, control: HTMLElement) => void>>;

/** Of controls that lie in one another, the innermost one answers alone. */
export function wirePresses(root: HTMLElement, signal: AbortSignal, presses: Presses): void {
  const marks = Object.keys(presses);
  const anyMark = marks.map((mark) => `[data-${mark}]`).join();
  root.addEventListener(
    'click',
    (event) => {
      const control = (event.target as Element).closest<HTMLElement>(anyMark);
      if (!control || control.matches(':disabled')) return;
      const mark = marks.find((each) => control.hasAttribute(`data-${each}`))!;
      presses[mark](control.getAttribute(`data-${mark}`)!, control);
    },
    { signal },
  );
}

/** A movement counts as sideways when it is this much longer than it is high. */
const SIDEWAYS = 1.5;
/** The finger on the panel. The drawing may change under it. */
let start: Touch | null = null;

/** A swipe over the panel's body: 1 is towards the next page (to the left), −1 towards the one before. */
export function onSwipe(
  root: HTMLElement,
  signal: AbortSignal,
  least: number,
  handler: (step: 1 | -1) => void,
): void {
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
