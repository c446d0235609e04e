/** Seven rocks drift around every field. */
import { mulberry32, type StarId } from '../../rules/state';

export interface Rock {
  readonly x: number;
  readonly z: number;
  /** Below the field's plane. */
  readonly y: number;
  readonly r: number;
  /** On the three axes. */
  readonly s: readonly [number, number, number];
  readonly вр: number;
}

const ROCKS = 7;

export function makeRocks(starId: StarId | null | undefined, FW: number, FH: number): readonly Rock[] {
  const g = mulberry32((String(starId ?? '').length * 7919 + 17) >>> 0);
  return Array.from({ length: ROCKS }, () => ({
    x: g() * FW,
    y: (g() * 0.5 - 0.6) * 140,
    z: g() * 0.9 * FH,
    r: 3 + 9 * g(),
    s: [1, 0.55 + 0.3 * g(), 0.75],
    вр: 6 * g(),
  }));
}
