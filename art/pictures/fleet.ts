import type { Vector } from './ball';
import { lightOf } from './canvas';
import { box, chance, type Finish, hoop, rod } from './solid';

/** Ships that appear far off in pictures. Each flies towards +z from its own place. */
export interface Placed extends Vector {
  readonly size: number;
}

const ENGINE = lightOf('#8fd8ff', 6);
const HULL = lightOf('#a4aebc');
const WINDOW = lightOf('#ffd79a', 1.3);

/** A warship: long wedge, upper deck, two nacelles. About 2 long. */
function warship(x: number, y: number, z: number): number {
  const taper = 0.5 - 0.32 * Math.max(-1, Math.min(1, z));
  const side = Math.abs(x);
  const hull = box(x, y, z, 0.28 * taper, 0.17 * taper - 0.12 * Math.abs(x), 1, 0.02) * 0.7;
  const deck = box(x, y - 0.16, z + 0.42, 0.1, 0.07, 0.34, 0.02);
  const tower = box(x, y - 0.28, z + 0.55, 0.05, 0.09, 0.1, 0.01);
  const nacelle = rod(z + 0.55, side - 0.33, y + 0.02, 0.5, 0.06);
  const wing = box(side - 0.2, y, z + 0.55, 0.14, 0.018, 0.24, 0.01);
  const fin = box(side - 0.33, y - 0.13, z + 0.72 + (y - 0.13) * 0.9, 0.012, 0.14, 0.14, 0.005);
  const prow = box(side - 0.07, y, z - 0.9, 0.022, 0.03, 0.3, 0.01);
  return Math.min(hull, deck, tower, nacelle, wing, fin, prow);
}

/** An ark for settlers: a spine with turning rings of dwellings, tanks and a drive. About 3 long. */
function ark(x: number, y: number, z: number): number {
  const spine = rod(z, x, y, 1.5, 0.05);
  const first = hoop(x, y, z - 0.62, 0.44, 0.07, 0.09, 0.02);
  const second = hoop(x, y, z - 0.16, 0.54, 0.08, 0.11, 0.02);
  const third = hoop(x, y, z + 0.34, 0.44, 0.07, 0.09, 0.02);
  const across = Math.min(box(x, y, 0, 0.5, 0.022, 9), box(x, y, 0, 0.022, 0.5, 9));
  const spokes = Math.max(
    across,
    Math.min(Math.abs(z - 0.62), Math.abs(z - 0.16), Math.abs(z + 0.34)) - 0.025,
  );
  const tanks = rod(z + 0.85, Math.abs(x) - 0.13, Math.abs(y) - 0.13, 0.22, 0.1);
  const bridge = box(x, y, z - 1.42, 0.13, 0.1, 0.2, 0.05);
  const drive = rod(z + 1.42, x, y, 0.16, 0.2 + 0.08 * Math.max(0, -z - 1.4));
  return Math.min(
    spine,
    first,
    second,
    third,
    Math.max(spokes, Math.hypot(x, y) - 0.5),
    tanks,
    bridge,
    drive,
  );
}

export const SHIPS = { warship, ark } as const;

/** Distance to the nearest of many ships; those far away count as the ball around them. */
export function fleetGap(
  kind: keyof typeof SHIPS,
  ships: readonly Placed[],
  x: number,
  y: number,
  z: number,
): number {
  let nearest = 99;
  for (const ship of ships) {
    const dx = (x - ship.x) / ship.size;
    const dy = (y - ship.y) / ship.size;
    const dz = (z - ship.z) / ship.size;
    const around = Math.hypot(dx, dy, dz) - 1.75;
    const gap = (around > 0.5 ? around : SHIPS[kind](dx, dy, dz)) * ship.size;
    if (gap < nearest) nearest = gap;
  }
  return nearest;
}

/** Exhausts are round, in the middle and at the sides of the stern. */
function burns(x: number, y: number): boolean {
  return Math.hypot(Math.abs(x) - 0.08, y) < 0.052 || Math.hypot(Math.abs(x) - 0.33, y + 0.02) < 0.05;
}

/** Plates, rows of windows and burning engines. */
export function shipFinish(
  ships: readonly Placed[],
  x: number,
  y: number,
  z: number,
  normal: Vector,
  into: Finish,
): void {
  let ship = ships[0];
  for (const other of ships) {
    const nearer = Math.hypot(x - other.x, y - other.y, z - other.z) / other.size;
    if (nearer < Math.hypot(x - ship.x, y - ship.y, z - ship.z) / ship.size) ship = other;
  }
  const lx = (x - ship.x) / ship.size;
  const ly = (y - ship.y) / ship.size;
  const lz = (z - ship.z) / ship.size;
  const plate = 0.6 + 0.4 * chance(Math.floor(lz * 14), Math.floor(lx * 12), Math.floor(ly * 12));
  into.colour.splice(0, 3, HULL[0] * plate, HULL[1] * plate, HULL[2] * plate);
  into.shine = 0.5;
  if (normal.z < -0.75 && lz < -0.9 && Math.abs(ly) < 0.3 && burns(lx, ly)) {
    into.own.splice(0, 3, ...ENGINE);
    return;
  } // Windows stand in rows round the hull, each deck with its own hours of sleep.
  const along = lz * 44;
  const round = Math.atan2(ly, lx) * 22;
  const inPane =
    Math.abs(along - Math.floor(along) - 0.5) < 0.2 && Math.abs(round - Math.floor(round) - 0.5) < 0.3;
  const deck = chance(Math.floor(along), 3) < 0.4;
  if (inPane && deck && Math.abs(normal.z) < 0.4 && chance(Math.floor(along), Math.floor(round), 9) < 0.55) {
    into.own.splice(0, 3, ...WINDOW);
  }
}
