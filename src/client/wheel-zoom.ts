/** Zooming by the wheel of a mouse, notch by notch, and by two fingers on a trackpad, which sends many small parts. */

/** The type lacks what every browser tells: 120 for each notch, and other figures for parts of one. */
type Wheel = WheelEvent & { readonly wheelDeltaY?: number };

/** No notch is as short, in pixels, but for those of a Mac. */
const SHORTEST_NOTCH = 40;
/** There each is a multiple of this, which no finger hits. */
const MAC_NOTCH = 4.000244140625;

export function isNotch({ deltaY, wheelDeltaY = 0 }: Wheel): boolean {
  if (Math.abs(deltaY) < SHORTEST_NOTCH) return deltaY !== 0 && deltaY % MAC_NOTCH === 0;
  return wheelDeltaY % 120 === 0;
}

/** By how much to zoom, where a notch does so by the factor `nearer` or `farther`. */
export function wheelZoom(event: WheelEvent, nearer: number, farther: number): number {
  const { deltaX, deltaY, ctrlKey } = event;
  if (Math.abs(deltaX) > Math.abs(deltaY)) return 1;
  const notch = deltaY < 0 ? nearer : farther;
  if (isNotch(event)) return notch;
  const notches = Math.abs(deltaY) / 100;
  // With this key browsers tell of a pinch: the scene then keeps to the fingers.
  return ctrlKey ? Math.exp(-deltaY / 100) : notch ** notches;
}
