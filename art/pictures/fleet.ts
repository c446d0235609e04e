import type { Vector } from './ball';
import { lightOf } from './canvas';
import { box, chance, type Finish, hoop, rod } from './solid';

/** Ships that appear far off in pictures. Each flies towards +z from its own place. */
export interface Placed extends Vector {
  readonly size: number;
}

const ENGINE = lightOf('#8fd8ff', 6);
const HULL = lightOf('#8d98a8');
const WINDOW = lightOf('#ffd79a', 2.2);

/** A warship: long wedge, upper deck, two nacelles. About 2 long. */
function warship(x: number, y: number, z: number): number {
  const taper = 0.5 - 0.32 * Math.max(-1, Math.min(1, z));
  const side = Math.abs(x);
  const hull = box(x, y, z, 0.42 * taper, 0.2 * taper - 0.09 * Math.abs(x), 1, 0.02) * 0.7;
  const deck = box(x, y - 0.16, z + 0.42, 0.1, 0.07, 0.34, 0.02);
  const tower = box(x, y - 0.28, z + 0.55, 0.05, 0.09, 0.1, 0.01);
  const nacelle = rod(z + 0.62, side - 0.42, y, 0.42, 0.085);
  const wing = box(side - 0.26, y, z + 0.62, 0.2, 0.02, 0.2, 0.01);
  return Math.min(hull, deck, tower, nacelle, wing);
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
  return Math.hypot(x, y) < 0.2 || Math.hypot(Math.abs(x) - 0.42, y) < 0.07;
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
  }
  const row = Math.floor(lz * 60);
  const deck = Math.floor(ly * 26 + Math.atan2(ly, lx) * 9);
  const inPane = Math.abs(lz * 60 - row - 0.5) < 0.24;
  if (inPane && chance(row, deck, 9) < 0.05 && Math.abs(normal.z) < 0.5) into.own.splice(0, 3, ...WINDOW);
}
