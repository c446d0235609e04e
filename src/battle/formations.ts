/**
 * Where the winners stand when a battle is over. Each ship has room by the size of its hull; a fleet too large for the
 * field is drawn smaller as a whole.
 */
import type { BattleField } from './field';
import type { Point } from './records';

type FieldSize = Pick<BattleField, 'FW' | 'FH' | 'drawnShare'>;

export interface FormationShip {
  readonly cy: number;
  readonly size: number;
}

export interface Formation {
  readonly places: readonly Point[];
  /** Of their size, at which the ships have room in the field. */
  readonly share: number;
}

/** From the middle of a ship to that of an equal neighbour, in sizes. */
const ROOM = 1.12;
const TIP = 0.62;
/** Of the field's height. */
const TALLEST = 0.84;
const RING_RADIUS = 92;
const RING_FLATNESS = 0.72;
/** A straight way between neighbours is shorter than that along the ring. */
const RING_LENGTH = 2 * Math.PI * 0.6;

/** A wedge with the first ship at its tip, each row one ship longer, at the height where the ships are. */
export function wedge(
  ships: readonly FormationShip[],
  isHeadingRight: boolean,
  { FW, FH, drawnShare }: FieldSize,
): Formation {
  const rows = rowsOf(ships.map(({ size }) => size * drawnShare * ROOM));
  const lengths = rows.map((row) => Math.max(...row));
  const widths = rows.map(sum);
  const share = Math.min(1, (TIP * FW) / sum(lengths), (TALLEST * FH) / Math.max(...widths));
  const half = (Math.max(...widths) * share) / 2;
  const mean = sum(ships.map(({ cy }) => cy)) / ships.length;
  const middle = Math.max(half, Math.min(FH - half, mean));
  const ahead = isHeadingRight ? 1 : -1;
  let x = FW * (isHeadingRight ? TIP : 1 - TIP) + (ahead * share * lengths[0]) / 2;
  const places = rows.flatMap((row, i) => {
    const rowX = x - (ahead * share * lengths[i]) / 2;
    x -= ahead * share * lengths[i];
    let y = middle - (widths[i] * share) / 2;
    const inRow: Point[] = [];
    for (const place of fromTheMiddle(row.length)) {
      const room = row[place] * share;
      inRow[place] = { x: rowX, y: y + room / 2 };
      y += room;
    }
    return inRow;
  });
  return { places, share };
}

/** How far a dash ahead takes a ship from `x`. */
export function afterDash(x: number, isHeadingRight: boolean, { FW }: Pick<FieldSize, 'FW'>): number {
  return x + FW * (isHeadingRight ? 0.12 : -0.12);
}

export function ringCentre({ FW, FH }: Pick<FieldSize, 'FW' | 'FH'>): Point {
  return { x: FW / 2, y: FH * 0.44 };
}

/** A flat ring that starts at the top, around what is so wide. */
export function ring(sizes: readonly number[], around: number, field: FieldSize): Formation {
  const centre = ringCentre(field);
  const rooms = sizes.map((size) => size * field.drawnShare * ROOM);
  const whole = sum(rooms);
  const largest = Math.max(...rooms);
  const radius = Math.max(RING_RADIUS * field.drawnShare, whole / RING_LENGTH, (around + largest) / 2);
  const share = Math.min(
    1,
    centre.x / (radius + largest / 2),
    centre.y / (RING_FLATNESS * radius + largest / 2),
  );
  let passed = -rooms[0] / 2;
  const places = rooms.map((room) => {
    const way = ((passed + room / 2) / whole) * 2 * Math.PI - Math.PI / 2;
    passed += room;
    return {
      x: centre.x + radius * share * Math.cos(way),
      y: centre.y + radius * share * RING_FLATNESS * Math.sin(way),
    };
  });
  return { places, share };
}

/** The first in the middle and the others on both sides in turn, so that a row of unequal ships looks even. */
function fromTheMiddle(count: number): number[] {
  const order: number[] = [];
  for (let place = 0; place < count; place++) {
    if (place % 2) order.push(place);
    else order.unshift(place);
  }
  return order;
}

/** One, two, three and so on. */
function rowsOf(rooms: readonly number[]): number[][] {
  const rows: number[][] = [];
  for (let next = 0; next < rooms.length; next += rows.length) {
    rows.push(rooms.slice(next, next + rows.length + 1));
  }
  return rows;
}

function sum(numbers: readonly number[]): number {
  return numbers.reduce((total, one) => total + one, 0);
}
