/** Numbers that are the same on every device: a seeded generator, a hash of texts, distances. */

/** Draws a real number in [0, 1). */
export type RandomSource = () => number;

/** A generator with its own state: equal seeds (modulo 2^32) give equal sequences. */
export function mulberry32(seed: number): RandomSource {
  let state = seed | 0;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let t = Math.imul(state ^ (state >>> 15), state | 1);
    t = (t + Math.imul(t ^ (t >>> 7), t | 61)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}

export function hashStr(text: string): number {
  let h = 0;
  for (let i = 0; i < text.length; i++) h = (Math.imul(h, 31) + text.charCodeAt(i)) | 0;
  return h;
}

export function clamp(v: number, a: number, b: number): number {
  return Math.max(a, Math.min(b, v));
}

export interface Point {
  x: number;
  y: number;
}

/** Not `Math.hypot`, whose last digit differs between engines, and which makes objects of its numbers at every call. */
export function lengthOf(x: number, y: number): number {
  return Math.sqrt(x * x + y * y);
}

export function dist(a: Point, b: Point): number {
  return lengthOf(a.x - b.x, a.y - b.y);
}
