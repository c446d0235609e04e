/** Zooming by the wheel of a mouse, notch by notch, and by two fingers on a trackpad, which sends many small parts. */

/** No notch is as short, in pixels, but for those of a Mac. */
const SHORTEST_NOTCH = 40;
/** There each is a multiple of this in pixels of the screen, and a finger only comes near it. */
const MAC_NOTCH = 4.000244140625;
const NEAR = 1e-5;
/** The parts of one movement follow each other sooner. */
const BETWEEN_PARTS = 100;

/** A quick movement has long parts, too, but begins with short ones. */
let lastPart = Number.NEGATIVE_INFINITY;

export function isNotch({ deltaY, timeStamp }: WheelEvent): boolean {
  const isLong = Math.abs(deltaY) >= SHORTEST_NOTCH;
  if (isLong ? timeStamp - lastPart > BETWEEN_PARTS : isMacNotch(deltaY)) return true;
  lastPart = timeStamp;
  return false;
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

function isMacNotch(deltaY: number): boolean {
  const notches = (deltaY * devicePixelRatio) / MAC_NOTCH;
  return deltaY !== 0 && Math.abs(notches - Math.round(notches)) < NEAR;
}
