/** The whole-number tools of the tick battle. They give the same answers on every machine. */

export interface Point {
  x: number;
  y: number;
}

const GOLDEN = 0x9e3779b9;
const MIX = 0x85ebca6b;
const FINISH = 0xc2b2ae35;

/** The largest whole number whose square is at most n. */
export function isqrt(n: number): number {
  let root = Math.floor(Math.sqrt(n));
  while ((root + 1) * (root + 1) <= n) root++;
  while (root * root > n) root--;
  return root;
}

export function combatDistance(a: Point, b: Point): number {
  return isqrt(distanceSquared(a, b));
}

export function distanceSquared(a: Point, b: Point): number {
  const dx = a.x - b.x;
  const dy = a.y - b.y;
  return dx * dx + dy * dy;
}

export function within(value: number, low: number, high: number): number {
  return Math.min(Math.max(value, low), high);
}

export function isWholeIn(value: unknown, low: number, high: number): value is number {
  return Number.isInteger(value) && (value as number) >= low && (value as number) <= high;
}

/** A 32-bit mix of whole numbers: all chance of the tick battle. */
export function combatHash(...values: readonly number[]): number {
  let mixed = GOLDEN;
  for (const value of values) mixed = mix(mixed, value);
  return finish(mixed);
}

/** The same hash of five values, without a list. */
export function hashOfFive(a: number, b: number, c: number, d: number, e: number): number {
  return finish(mix(mix(mix(mix(mix(GOLDEN, a), b), c), d), e));
}

function mix(mixed: number, value: number): number {
  const x = Math.imul(mixed ^ value, MIX);
  return x ^ (x >>> 13);
}

function finish(mixed: number): number {
  return Math.imul(mixed ^ (mixed >>> 16), FINISH) >>> 0;
}
