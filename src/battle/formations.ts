/** Where the winners stand when a battle is over. */
import type { BattleField } from './field';
import type { Point } from './records';

type FieldSize = Pick<BattleField, 'FW' | 'FH'>;

export interface FormationShip {
  readonly cy: number;
  readonly size: number;
}

/** A wedge with the first ship at its tip, each row one ship longer, at the height where the ships are. */
export function wedge(
  ships: readonly FormationShip[],
  isHeadingRight: boolean,
  { FW, FH }: FieldSize,
): Point[] {
  const ahead = isHeadingRight ? 1 : -1;
  const tip = FW * (isHeadingRight ? 0.62 : 0.38);
  const mean = ships.reduce((sum, { cy }) => sum + (cy || FH * 0.46), 0) / Math.max(1, ships.length);
  const middle = Math.max(FH * 0.18, Math.min(FH * 0.82, mean));
  const widest = FH / (ships.length + 2);
  return ships.map(({ size }, i) => {
    const row = Math.floor((Math.sqrt(8 * i + 1) - 1) / 2);
    const place = i - (row * (row + 1)) / 2;
    return {
      x: tip - ahead * row * 0.85 * size,
      y: middle + (place - row / 2) * Math.min(1.05 * size, widest),
    };
  });
}

/** How far a dash ahead takes a ship from `x`. */
export function afterDash(x: number, isHeadingRight: boolean, { FW }: FieldSize): number {
  const dash = FW * 0.12;
  return isHeadingRight ? Math.min(FW * 0.86, x + dash) : Math.max(FW * 0.14, x - dash);
}

export function ringCentre({ FW, FH }: FieldSize): Point {
  return { x: FW / 2, y: FH * 0.44 };
}

/** A flat ring that starts at the top. */
export function ring(count: number, centre: Point): Point[] {
  return Array.from({ length: count }, (_, i) => {
    const way = (i / count) * 2 * Math.PI - Math.PI / 2;
    return { x: centre.x + 92 * Math.cos(way), y: centre.y + 92 * 0.72 * Math.sin(way) };
  });
}
