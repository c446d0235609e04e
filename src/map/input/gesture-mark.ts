/**
 * The mark on the map surface that the pointer input now ending was a gesture and not a tap. Drag, pinch, turn and
 * double tap set it, and each takes it off after its own delay; whoever handles a tap looks at it first.
 */
import { byId } from '../../client/page-elements';

let unmarking: ReturnType<typeof setTimeout> | undefined;

export function markGesture(): void {
  // A gesture that follows at once must not lose its mark to the last one's delay.
  clearTimeout(unmarking);
  const canvas = byId('map-canvas');
  if (canvas) canvas.dataset.dragged = '1';
}

/** After the delay in milliseconds; without one, as soon as the event at hand is over. */
export function unmarkGesture(delay = 0): void {
  clearTimeout(unmarking);
  unmarking = setTimeout(() => {
    delete byId('map-canvas')?.dataset.dragged;
  }, delay);
}

export function isGesture(): boolean {
  return byId('map-canvas')?.dataset.dragged !== undefined;
}
