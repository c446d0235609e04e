/**
 * A button may be let go over another window, or under a menu of the browser's, and the page never hears of it. The next
 * movement without a button tells, and so does a hidden page: whatever was held is then broken off.
 */

const held = new Map<number, Element>();

export function watchLostReleases(): void {
  const listen = (
    kind: 'pointerdown' | 'pointermove' | 'pointerup' | 'pointercancel',
    hear: (event: PointerEvent) => void,
  ) => addEventListener(kind, hear, { capture: true, passive: true });
  listen('pointerdown', ({ pointerId, target }) => held.set(pointerId, target as Element));
  listen('pointerup', ({ pointerId }) => held.delete(pointerId));
  listen('pointercancel', ({ pointerId }) => held.delete(pointerId));
  listen('pointermove', ({ pointerId, pointerType, buttons }) => {
    // A finger that moves is down, whatever it says of buttons.
    if (!buttons && pointerType !== 'touch') breakOff(pointerId);
  });
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) for (const id of [...held.keys()]) breakOff(id);
  });
}

function breakOff(pointerId: number): void {
  const element = held.get(pointerId);
  if (!element) return;
  const area = element.isConnected ? element : document.documentElement;
  area.dispatchEvent(new PointerEvent('pointercancel', { pointerId, bubbles: true }));
}
