import { clamp01, smooth } from '../worlds/colour';
import { unit, type Vector } from './ball';
import type { Canvas } from './canvas';

/**
 * Built things in a picture, given as a distance to the nearest surface. Rays walk through the scene
 * by that distance; light, shade in corners, haze and a polished floor come from the same function.
 */
export type Distance = (x: number, y: number, z: number) => number;

export interface Finish {
  /** Colour of the material and its own light, as light. */
  readonly colour: [number, number, number];
  readonly own: [number, number, number];
  /** How much it shines, 0..1, and how much it mirrors what lies ahead. */
  shine: number;
  mirror: number;
}

export interface Solid {
  readonly distance: Distance;
  /** Fills in the material at a point of the surface. */
  readonly finish: (x: number, y: number, z: number, normal: Vector, into: Finish) => void;
  readonly eye: Vector;
  readonly target: Vector;
  /** Height of the picture at distance 1. */
  readonly view: number;
  /** Where in the picture (shares of the height) the target stands. */
  readonly centre: { readonly x: number; readonly y: number };
  readonly sun: Vector;
  readonly sunlight: readonly number[];
  readonly sky: readonly number[];
  readonly ground: readonly number[];
  readonly reach: number;
  /** Haze takes the colour of the picture behind it; this is how soon it hides things. */
  readonly haze?: number;
  readonly hazeLight?: readonly number[];
}

const MOST_STEPS = 170;

export function addSolid(canvas: Canvas, solid: Solid): void {
  const { width, height, light } = canvas;
  const look = createLook(solid, height);
  // Light and cover of every pixel, seen once through its middle.
  const seen = new Float32Array(width * height * 4);
  const one = [0, 0, 0, 0];
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      look(column + 0.5, row + 0.5, one);
      seen.set(one, (row * width + column) * 4);
    }
  }
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const at = (row * width + column) * 4;
      for (let part = 0; part < 4; part++) one[part] = seen[at + part];
      if (isUneven(seen, at, column > 0 ? at - 4 : at, row > 0 ? at - width * 4 : at)) {
        refine(look, column, row, one);
      }
      for (let channel = 0; channel < 3; channel++) {
        const place = (at / 4) * 3 + channel;
        light[place] = light[place] * (1 - one[3]) + one[channel];
      }
    }
  }
}

/** Looks through a point of the picture: its light, already weighed by the cover in the last place. */
type Look = (column: number, row: number, into: number[]) => void;

function createLook(solid: Solid, height: number): Look {
  const { eye, view, centre } = solid;
  const ahead = unit({ x: solid.target.x - eye.x, y: solid.target.y - eye.y, z: solid.target.z - eye.z });
  const right = unit({ x: -ahead.z, y: 0, z: ahead.x });
  const up = cross(right, ahead);
  const sun = unit(solid.sun);
  const pixel = view / height;
  const colour = [0, 0, 0];
  const hit: Hit = { length: 0, cover: 0 };
  return (column, row, into) => {
    const across = (column / height - centre.x) * view;
    const upwards = -(row / height - centre.y) * view;
    const way = unit({
      x: ahead.x + right.x * across + up.x * upwards,
      y: ahead.y + right.y * across + up.y * upwards,
      z: ahead.z + right.z * across + up.z * upwards,
    });
    walk(solid, eye, way, pixel, hit);
    into.fill(0);
    if (hit.cover <= 0) return;
    shade(solid, eye, way, hit.length, sun, pixel, colour, 1);
    // Without a light of its own, haze shows what lies behind.
    const clear = hit.cover * Math.exp(-hit.length * (solid.haze ?? 0));
    for (let channel = 0; channel < 3; channel++) {
      into[channel] = colour[channel] * clear + (hit.cover - clear) * (solid.hazeLight?.[channel] ?? 0);
    }
    into[3] = solid.hazeLight ? hit.cover : clear;
  };
}

const NOTICEABLE = 0.08;

function isUneven(seen: Float32Array, at: number, left: number, above: number): boolean {
  for (let part = 0; part < 4; part++) {
    const here = Math.min(1.5, seen[at + part]);
    if (Math.abs(here - Math.min(1.5, seen[left + part])) > NOTICEABLE) return true;
    if (Math.abs(here - Math.min(1.5, seen[above + part])) > NOTICEABLE) return true;
  }
  return false;
}

const CORNERS = [
  [0.13, 0.38],
  [0.62, 0.13],
  [0.87, 0.62],
  [0.38, 0.87],
] as const;

/** Edges, windows and lamps get four more looks, so that they do not end in steps. */
function refine(look: Look, column: number, row: number, into: number[]): void {
  const one = [0, 0, 0, 0];
  into.fill(0);
  for (const [right, down] of CORNERS) {
    look(column + right, row + down, one);
    // A single lamp must not outshine the whole pixel.
    for (let part = 0; part < 4; part++) into[part] += Math.min(4, one[part]) / CORNERS.length;
  }
}

interface Hit {
  length: number;
  /** Share of the pixel that the surface covers: edges are smooth without more rays. */
  cover: number;
}

function walk(solid: Solid, from: Vector, way: Vector, pixel: number, hit: Hit): void {
  let length = 0.02;
  let closest = 1;
  let closestAt = 0;
  for (let step = 0; step < MOST_STEPS && length < solid.reach; step++) {
    const gap = solid.distance(from.x + way.x * length, from.y + way.y * length, from.z + way.z * length);
    const radius = pixel * length * 0.5;
    if (gap < radius * 0.25) {
      hit.length = length;
      hit.cover = 1;
      return;
    }
    if (gap / (radius * 2) < closest) {
      closest = gap / (radius * 2);
      closestAt = length;
    }
    length += gap * 0.9;
  }
  hit.length = closestAt;
  hit.cover = closestAt > 0 ? 1 - closest : 0;
}

const finish: Finish = { colour: [0, 0, 0], own: [0, 0, 0], shine: 0, mirror: 0 };

function shade(
  solid: Solid,
  from: Vector,
  way: Vector,
  length: number,
  sun: Vector,
  pixel: number,
  into: number[],
  bounces: number,
): void {
  const x = from.x + way.x * length;
  const y = from.y + way.y * length;
  const z = from.z + way.z * length;
  const normal = normalAt(solid.distance, x, y, z, Math.max(0.0004, pixel * length * 0.6));
  finish.shine = 0.3;
  finish.mirror = 0;
  finish.own.fill(0);
  solid.finish(x, y, z, normal, finish);
  const [red, green, blue] = finish.colour;
  const [ownRed, ownGreen, ownBlue] = finish.own;
  const { shine, mirror } = finish;
  const facing = Math.max(0, normal.x * sun.x + normal.y * sun.y + normal.z * sun.z);
  const open = openness(solid.distance, x, y, z, normal);
  const sunny = facing > 0 ? facing * sunlit(solid, x, y, z, normal, sun) : 0;
  const half = unit({ x: sun.x - way.x, y: sun.y - way.y, z: sun.z - way.z });
  const gloss = Math.max(0, normal.x * half.x + normal.y * half.y + normal.z * half.z) ** 40 * shine * 2.5;
  const edge = (1 - Math.abs(normal.x * way.x + normal.y * way.y + normal.z * way.z)) ** 4 * shine;
  const above = 0.5 + 0.5 * normal.y;
  const material = [red, green, blue];
  const own = [ownRed, ownGreen, ownBlue];
  for (let channel = 0; channel < 3; channel++) {
    const around = solid.ground[channel] + (solid.sky[channel] - solid.ground[channel]) * above;
    into[channel] =
      material[channel] * (solid.sunlight[channel] * sunny + around * open) +
      solid.sunlight[channel] * gloss * Math.min(1, sunny * 3) +
      around * edge * open * 1.5 +
      own[channel];
  }
  if (mirror <= 0 || bounces <= 0) return;
  const turn = 2 * (way.x * normal.x + way.y * normal.y + way.z * normal.z);
  const back = { x: way.x - normal.x * turn, y: way.y - normal.y * turn, z: way.z - normal.z * turn };
  const start = { x: x + normal.x * 0.01, y: y + normal.y * 0.01, z: z + normal.z * 0.01 };
  const hit: Hit = { length: 0, cover: 0 };
  walk(solid, start, back, pixel * 4, hit);
  if (hit.cover <= 0) return;
  const seen = [0, 0, 0];
  shade(solid, start, back, hit.length, sun, pixel * 2, seen, bounces - 1);
  const clear = Math.exp(-hit.length * (solid.haze ?? 0)) * hit.cover * mirror;
  for (let channel = 0; channel < 3; channel++) into[channel] += seen[channel] * clear;
}

function normalAt(distance: Distance, x: number, y: number, z: number, step: number): Vector {
  return unit({
    x: distance(x + step, y, z) - distance(x - step, y, z),
    y: distance(x, y + step, z) - distance(x, y - step, z),
    z: distance(x, y, z + step) - distance(x, y, z - step),
  });
}

/** How much of the sky a point sees past its own surroundings: corners are dark. */
function openness(distance: Distance, x: number, y: number, z: number, normal: Vector): number {
  let closed = 0;
  let weight = 1;
  for (let step = 1; step <= 4; step++) {
    const out = 0.025 * step * step;
    closed +=
      weight * Math.max(0, out - distance(x + normal.x * out, y + normal.y * out, z + normal.z * out));
    weight *= 0.6;
  }
  return clamp01(1 - closed * 3);
}

function sunlit(solid: Solid, x: number, y: number, z: number, normal: Vector, sun: Vector): number {
  let open = 1;
  let length = 0.015;
  const sx = x + normal.x * 0.006;
  const sy = y + normal.y * 0.006;
  const sz = z + normal.z * 0.006;
  for (let step = 0; step < 40 && length < 6; step++) {
    const gap = solid.distance(sx + sun.x * length, sy + sun.y * length, sz + sun.z * length);
    if (gap < 0.0008) return 0;
    open = Math.min(open, (gap / length) * 14);
    length += Math.max(gap, 0.01);
  }
  return smooth(0, 1, open);
}

function cross(a: Vector, b: Vector): Vector {
  return { x: a.y * b.z - a.z * b.y, y: a.z * b.x - a.x * b.z, z: a.x * b.y - a.y * b.x };
}

/** A box with rounded edges around the origin, given half its sides. */
export function box(
  x: number,
  y: number,
  z: number,
  wide: number,
  high: number,
  deep: number,
  round = 0,
): number {
  const dx = Math.abs(x) - wide + round;
  const dy = Math.abs(y) - high + round;
  const dz = Math.abs(z) - deep + round;
  const outside = Math.hypot(Math.max(dx, 0), Math.max(dy, 0), Math.max(dz, 0));
  return outside + Math.min(0, Math.max(dx, dy, dz)) - round;
}

/** A hoop about the z axis with a rectangular section: `wide` along the radius, `deep` along the axis. */
export function hoop(
  x: number,
  y: number,
  z: number,
  radius: number,
  wide: number,
  deep: number,
  round = 0,
): number {
  const dx = Math.abs(Math.hypot(x, y) - radius) - wide + round;
  const dz = Math.abs(z) - deep + round;
  return Math.hypot(Math.max(dx, 0), Math.max(dz, 0)) + Math.min(0, Math.max(dx, dz)) - round;
}

/** A rod from `-long` to `long` along x. */
export function rod(x: number, y: number, z: number, long: number, radius: number): number {
  const dx = Math.abs(x) - long;
  const around = Math.hypot(y, z) - radius;
  return Math.hypot(Math.max(dx, 0), Math.max(around, 0)) + Math.min(0, Math.max(dx, around));
}

/** A number 0..1 that follows from a place on a grid: plates, windows, lamps. */
export function chance(a: number, b: number, c = 0): number {
  let hash = Math.imul(a | 0, 0x27d4eb2f) ^ Math.imul(b | 0, 0x165667b1) ^ Math.imul(c | 0, 0x9e3779b1);
  hash = Math.imul(hash ^ (hash >>> 15), 0x85ebca6b);
  hash = Math.imul(hash ^ (hash >>> 13), 0xc2b2ae35);
  return ((hash ^ (hash >>> 16)) >>> 0) / 4294967296;
}
