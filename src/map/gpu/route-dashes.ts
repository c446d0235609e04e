/** A dashed line between two points at heights of their own: the routes of fleets, convoys and refugees. */
import { lengthOf, type Point } from '../../rules/state';
import { _к3Толщина, addQuad, setCorner } from './flat-batch';
import type { Route } from './map-records';

export interface Dashes {
  /** A dash and its gap take two of these, in map units. */
  readonly step: number;
  /** The drawn share of a dash's step. */
  readonly fill: number;
  /** How many steps the dashes have marched on; standing dashes need none. */
  readonly run?: number;
  readonly alpha: number;
  /** Of the line on the screen; in map units it never gets below the least width. */
  readonly pixels: number;
  readonly leastWidth: number;
}

/** Filled anew by every call. */
const between: Route = { x1: 0, z1: 0, h1: 0, x2: 0, z2: 0, h2: 0 };

export function routeBetween(from: Point, h1: number, to: Point, h2: number): Readonly<Route> {
  between.x1 = from.x;
  between.z1 = from.y;
  between.h1 = h1;
  between.x2 = to.x;
  between.z2 = to.y;
  between.h2 = h2;
  return between;
}

export function addRouteDashes(
  { x1, z1, h1, x2, z2, h2 }: Readonly<Route>,
  { step, fill, run = 0, alpha, pixels, leastWidth }: Dashes,
  colour: Readonly<ArrayLike<number>>,
): void {
  const width = Math.max(leastWidth, _к3Толщина(pixels));
  const dx = x2 - x1;
  const dz = z2 - z1;
  const dh = h2 - h1;
  const length = lengthOf(dx, dz) || 1;
  const steps = Math.max(1, Math.floor(length / step));
  const nx = (-dz / length) * (width / 2);
  const nz = (dx / length) * (width / 2);
  for (let i = 0; i < steps; i += 2) {
    const a = Math.min(1, (i + run) / steps);
    const b = Math.min(1, (i + run + fill) / steps);
    setCorner(0, x1 + dx * a + nx, h1 + dh * a, z1 + dz * a + nz, alpha);
    setCorner(4, x1 + dx * a - nx, h1 + dh * a, z1 + dz * a - nz, alpha);
    setCorner(8, x1 + dx * b + nx, h1 + dh * b, z1 + dz * b + nz, alpha);
    setCorner(12, x1 + dx * b - nx, h1 + dh * b, z1 + dz * b - nz, alpha);
    addQuad(colour);
  }
}
