/** How the controls of a panel's drawing come to life. All ends by the drawing's signal. */

/**
 * By mark: what stands under `build` answers for `data-build="7"` and gets the 7. That names the thing itself, never its
 * place in a list, by which a quick press would find another one there.
 */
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
