/**
 * Plain arithmetic on immutable triples, used for points, directions and colours alike; results
 * are returned, and arguments stay unchanged.
 */
export type V3 = readonly [number, number, number];

export const add = (a: V3, b: V3): V3 => [a[0] + b[0], a[1] + b[1], a[2] + b[2]];
export const sub = (a: V3, b: V3): V3 => [a[0] - b[0], a[1] - b[1], a[2] - b[2]];
export const scale = (a: V3, by: number): V3 => [a[0] * by, a[1] * by, a[2] * by];
export const dot = (a: V3, b: V3): number => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
export const length = (a: V3): number => Math.hypot(a[0], a[1], a[2]);

export function cross(a: V3, b: V3): V3 {
  return [a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]];
}

export function unit(a: V3): V3 {
  const size = length(a);
  // A length near zero, as from a collapsed polygon, gives straight up instead of a division by
  // zero.
  return size > 1e-12 ? scale(a, 1 / size) : [0, 1, 0];
}

/**
 * `share` isn't clamped: 0 gives `a`, 1 gives `b`, and values outside extrapolate.
 */
export function between(a: V3, b: V3, share: number): V3 {
  return [a[0] + (b[0] - a[0]) * share, a[1] + (b[1] - a[1]) * share, a[2] + (b[2] - a[2]) * share];
}

export function centreOf(points: readonly V3[]): V3 {
  let sum: V3 = [0, 0, 0];
  for (const point of points) sum = add(sum, point);
  // No points give the origin, not NaN.
  return scale(sum, 1 / Math.max(1, points.length));
}

/** The area-weighted normal of a polygon: its length is twice the area. */
export function polygonNormal(points: readonly V3[]): V3 {
  let sum: V3 = [0, 0, 0];
  for (let i = 2; i < points.length; i++) {
    // Fans out from the first point; a unit square sums two crosses of length 1 to 2.
    sum = add(sum, cross(sub(points[i - 1]!, points[0]!), sub(points[i]!, points[0]!)));
  }
  return sum;
}
