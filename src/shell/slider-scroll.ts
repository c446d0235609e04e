/** A thumb that scrolls past a slider leaves it as it was: the browser has moved it before it knows the gesture. */

export function keepSlidersWhileScrolling(): void {
  let touched: { slider: HTMLInputElement; value: string } | null = null;
  const restore = () => {
    const before = touched;
    touched = null;
    if (!before || before.slider.value === before.value) return;
    before.slider.value = before.value;
    for (const kind of ['input', 'change']) before.slider.dispatchEvent(new Event(kind, { bubbles: true }));
  };
  const remember = ({ target, pointerType }: PointerEvent) => {
    const isSlider = target instanceof HTMLInputElement && target.type === 'range';
    touched = isSlider && pointerType !== 'mouse' ? { slider: target, value: target.value } : null;
  };
  addEventListener('pointerdown', remember, true);
  addEventListener('pointercancel', restore, true);
}
