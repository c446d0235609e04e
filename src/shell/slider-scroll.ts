/** A thumb that scrolls past a slider leaves it as it was: the browser has moved it before it knows the gesture. */

export function keepSlidersWhileScrolling(): void {
  let touched: { slider: HTMLInputElement; value: string; pointerId: number } | null = null;
  const restore = ({ pointerId }: PointerEvent) => {
    if (touched?.pointerId !== pointerId) return;
    const { slider, value } = touched;
    touched = null;
    if (slider.value === value) return;
    slider.value = value;
    for (const kind of ['input', 'change']) slider.dispatchEvent(new Event(kind, { bubbles: true }));
  };
  const remember = ({ target, pointerType, pointerId }: PointerEvent) => {
    const isSlider = target instanceof HTMLInputElement && target.type === 'range';
    if (isSlider && pointerType !== 'mouse') touched = { slider: target, value: target.value, pointerId };
  };
  // What it was set to then is the player's choice.
  const letGo = ({ pointerId }: PointerEvent) => {
    if (touched?.pointerId === pointerId) touched = null;
  };
  addEventListener('pointerdown', remember, true);
  addEventListener('pointerup', letGo, true);
  addEventListener('pointercancel', restore, true);
}
