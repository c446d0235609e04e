import { firstHit } from '../ships/kit/occlusion';
import { add, cross, dot, scale, sub, unit, type V3 } from '../ships/kit/vector';
import { smooth } from '../worlds/colour';
import { type Canvas, lightOf } from './canvas';
import type { ShipMesh } from './ship-mesh';
import { addSpot } from './sky';
import { chance } from './solid';

/**
 * The game's own ships in a picture. Every pixel they touch is looked at several times, each time
 * with its own shadow rays. Directions are x right, y up, z away from the viewer.
 */
export interface Flight {
  readonly mesh: ShipMesh;
  /** Its middle and half its length as shares of the picture's height. */
  readonly x: number;
  readonly y: number;
  readonly size: number;
  /** Where the nose points. */
  readonly course: V3;
  /** Roll to the side, in radians. */
  readonly bank?: number;
  /** How much of its light gets lost in the gas between, 0..1. */
  readonly haze?: number;
}

export interface Light {
  /** The way to the light. */
  readonly from: V3;
  readonly colour: readonly number[];
}

export interface Scene {
  /** The farthest first. */
  readonly ships: readonly Flight[];
  /** Height of the view at distance 1: more is a wider lens. */
  readonly view: number;
  /** Where in the picture the viewer looks straight ahead. */
  readonly centre: { readonly x: number; readonly y: number };
  readonly lights: readonly Light[];
  readonly sky: readonly number[];
  readonly ground: readonly number[];
  readonly exhaust: string;
}

/** Looks across and down a pixel. */
const LOOKS = 3;
const BRIGHTEST = 3.5;

/** The viewer stands at the origin. */
interface Camera {
  /** Pixels a unit at distance 1, and the picture's place straight ahead. */
  readonly zoom: number;
  readonly x: number;
  readonly y: number;
}

/** A ship on its place before the viewer. Every one is 1 away: only its angles can be seen. */
interface Berth {
  readonly at: V3;
  readonly size: number;
  readonly axes: Axes;
}

export function addShips(canvas: Canvas, scene: Scene): void {
  const { view, centre } = scene;
  const { height } = canvas;
  const camera: Camera = { zoom: height / view, x: centre.x * height, y: centre.y * height };
  for (const ship of scene.ships) {
    const at: V3 = [(ship.x - centre.x) * view, (centre.y - ship.y) * view, 1];
    const berth = { at, size: ship.size * view, axes: axesOf(ship) };
    paintShip(canvas, camera, scene, ship, berth);
    burn(canvas, camera, scene, ship, berth);
  }
}

/** The ship's own directions in the picture's space: along +x (to the stern), up, to the side. */
type Axes = readonly [V3, V3, V3];

function axesOf({ course, bank = 0 }: Flight): Axes {
  const stern = scale(unit(course), -1);
  const level = unit(cross(stern, [0, 1, 0]));
  const high = cross(level, stern);
  const up = add(scale(high, Math.cos(bank)), scale(level, Math.sin(bank)));
  return [stern, up, cross(stern, up)];
}

const turned = ([x, y, z]: Axes, v: V3): V3 => add(add(scale(x, v[0]), scale(y, v[1])), scale(z, v[2]));
const turnedBack = ([x, y, z]: Axes, v: V3): V3 => [dot(x, v), dot(y, v), dot(z, v)];

/** Column, row and depth of a point. */
function seenAt({ x, y, zoom }: Camera, [right, up, depth]: V3): V3 {
  return [x + (right * zoom) / depth, y - (up * zoom) / depth, depth];
}

const inPicture = ({ at, size, axes }: Berth, local: V3): V3 => add(at, scale(turned(axes, local), size));

function paintShip(canvas: Canvas, camera: Camera, scene: Scene, ship: Flight, berth: Berth): void {
  const { places } = ship.mesh;
  const count = places.length / 3;
  const corners = new Float64Array(places.length);
  for (let i = 0; i < count; i++) {
    const local: V3 = [places[3 * i], places[3 * i + 1], places[3 * i + 2]];
    corners.set(seenAt(camera, inPicture(berth, local)), 3 * i);
  }
  const tile = tileOf(corners, canvas);
  if (tile.width <= 0 || tile.height <= 0) return;
  const seen = nearestFaces(corners, tile);
  const shade = createShade(scene, ship.mesh, berth);
  const light: [number, number, number] = [0, 0, 0];
  const clear = 1 - (ship.haze ?? 0);
  for (let row = 0; row < tile.height; row++) {
    for (let column = 0; column < tile.width; column++) {
      const sum = [0, 0, 0];
      let cover = 0;
      for (let look = 0; look < LOOKS * LOOKS; look++) {
        const across = column * LOOKS + (look % LOOKS);
        const down = row * LOOKS + Math.floor(look / LOOKS);
        const face = seen[down * tile.width * LOOKS + across];
        if (face < 0) continue;
        cover++;
        const shares = sharesOf(
          corners,
          face,
          tile.left + (across + 0.5) / LOOKS,
          tile.top + (down + 0.5) / LOOKS,
        );
        shade(face, shares, light);
        for (let channel = 0; channel < 3; channel++) sum[channel] += Math.min(BRIGHTEST, light[channel]);
      }
      if (cover === 0) continue;
      const at = ((tile.top + row) * canvas.width + tile.left + column) * 3;
      const kept = 1 - (cover / LOOKS ** 2) * clear;
      for (let channel = 0; channel < 3; channel++) {
        canvas.light[at + channel] = canvas.light[at + channel] * kept + (sum[channel] / LOOKS ** 2) * clear;
      }
    }
  }
}

interface Tile {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
}

function tileOf(corners: Float64Array, canvas: Canvas): Tile {
  let [left, top, right, bottom] = [canvas.width, canvas.height, 0, 0];
  for (let i = 0; i < corners.length; i += 3) {
    left = Math.min(left, corners[i]);
    right = Math.max(right, corners[i]);
    top = Math.min(top, corners[i + 1]);
    bottom = Math.max(bottom, corners[i + 1]);
  }
  left = Math.max(0, Math.floor(left));
  top = Math.max(0, Math.floor(top));
  const width = Math.min(canvas.width, Math.ceil(right)) - left;
  return { left, top, width, height: Math.min(canvas.height, Math.ceil(bottom)) - top };
}

/** For every look the number of the face in front, −1 where there is none. */
function nearestFaces(corners: Float64Array, tile: Tile): Int32Array {
  const width = tile.width * LOOKS;
  const height = tile.height * LOOKS;
  const faces = new Int32Array(width * height).fill(-1);
  // Nearness (1 / depth) runs evenly over a face as the viewer sees it.
  const nearest = new Float32Array(width * height);
  for (let face = 0; face < corners.length / 9; face++) {
    const [ax, ay, az, bx, by, bz, cx, cy, cz] = corners.subarray(face * 9, face * 9 + 9);
    const x = [ax, bx, cx].map((value) => (value - tile.left) * LOOKS - 0.5);
    const y = [ay, by, cy].map((value) => (value - tile.top) * LOOKS - 0.5);
    const area = (x[1] - x[0]) * (y[2] - y[0]) - (x[2] - x[0]) * (y[1] - y[0]);
    if (Math.abs(area) < 1e-9) continue;
    const bottom = Math.min(height - 1, Math.floor(Math.max(...y)));
    const right = Math.min(width - 1, Math.floor(Math.max(...x)));
    for (let row = Math.max(0, Math.ceil(Math.min(...y))); row <= bottom; row++) {
      for (let column = Math.max(0, Math.ceil(Math.min(...x))); column <= right; column++) {
        const b = ((column - x[0]) * (y[2] - y[0]) - (x[2] - x[0]) * (row - y[0])) / area;
        const c = ((x[1] - x[0]) * (row - y[0]) - (column - x[0]) * (y[1] - y[0])) / area;
        if (b < 0 || c < 0 || b + c > 1) continue;
        const near = (1 - b - c) / az + b / bz + c / cz;
        const at = row * width + column;
        if (near <= nearest[at]) continue;
        nearest[at] = near;
        faces[at] = face;
      }
    }
  }
  return faces;
}

/** How much each corner of a face counts at a place of the picture. */
function sharesOf(corners: Float64Array, face: number, column: number, row: number): V3 {
  const at = face * 9;
  const [ax, ay, az, bx, by, bz, cx, cy, cz] = corners.subarray(at, at + 9);
  const area = (bx - ax) * (cy - ay) - (cx - ax) * (by - ay);
  const b = ((column - ax) * (cy - ay) - (cx - ax) * (row - ay)) / area;
  const c = ((bx - ax) * (row - ay) - (column - ax) * (by - ay)) / area;
  const near = [(1 - b - c) / az, b / bz, c / cz];
  const whole = near[0] + near[1] + near[2];
  return [near[0] / whole, near[1] / whole, near[2] / whole];
}

type Shade = (face: number, shares: V3, into: [number, number, number]) => void;

/** Works in the ship's own space, where its ray tree lies. */
function createShade(scene: Scene, mesh: ShipMesh, { at, size, axes }: Berth): Shade {
  const { places, normals, colours, glow, tree } = mesh;
  const eye = scale(turnedBack(axes, at), -1 / size);
  const above = turnedBack(axes, [0, 1, 0]);
  const lights = scene.lights.map(({ from, colour }) => ({ from: unit(turnedBack(axes, from)), colour }));
  const mixed = (values: Float32Array, face: number, shares: V3): V3 => {
    const first = face * 9;
    const one = (axis: number) =>
      values[first + axis] * shares[0] +
      values[first + 3 + axis] * shares[1] +
      values[first + 6 + axis] * shares[2];
    return [one(0), one(1), one(2)];
  };
  return (face, shares, into) => {
    const place = mixed(places, face, shares);
    const way = unit(sub(place, eye));
    const colour = mixed(colours, face, shares);
    const shine =
      glow[face * 3] * shares[0] + glow[face * 3 + 1] * shares[1] + glow[face * 3 + 2] * shares[2];
    if (shine > 20) {
      const power = shine > 57 ? 2.2 + (shine / 255) * 9 : 1.7;
      for (let channel = 0; channel < 3; channel++) into[channel] = colour[channel] * power;
      return;
    }
    let normal = unit(mixed(normals, face, shares));
    if (dot(normal, way) > 0) normal = scale(normal, -1);
    const plate = plateAt(place, normal);
    const facing = -dot(normal, way);
    const rim = (1 - facing) ** 4;
    const high = 0.5 + 0.5 * dot(normal, above);
    for (let channel = 0; channel < 3; channel++) {
      const around = scene.ground[channel] + (scene.sky[channel] - scene.ground[channel]) * high;
      into[channel] = around * (colour[channel] * plate.tone * 1.25 + rim * 0.35 + 0.02);
    }
    const start = add(place, scale(normal, 0.002));
    for (const { from, colour: light } of lights) {
      const lit = dot(normal, from);
      if (lit <= 0) continue;
      if (firstHit(tree, ...start, ...from, 3) < 3) continue;
      const half = unit(sub(from, way));
      const gloss = Math.max(0, dot(normal, half)) ** plate.polish * plate.polish * 0.006;
      for (let channel = 0; channel < 3; channel++) {
        into[channel] += light[channel] * lit * (colour[channel] * plate.tone * 1.25 + gloss + rim * 0.3);
      }
    }
    if (plate.lamp > 0) {
      into[0] += 1.5 * plate.lamp;
      into[1] += 1.05 * plate.lamp;
      into[2] += 0.55 * plate.lamp;
    }
  };
}

const plate = { tone: 1, polish: 20, lamp: 0 };

/** Closer than the game ever shows them, hulls need plates, joints and portholes finer than their mesh. */
function plateAt([x, y, z]: V3, normal: V3): typeof plate {
  const [ax, ay, az] = [Math.abs(normal[0]), Math.abs(normal[1]), Math.abs(normal[2])];
  // The plane that the face lies in most.
  const along = ax > ay && ax > az ? z : x;
  const across = ay > ax && ay > az ? Math.abs(z) : y;
  let tone = 1;
  let polish = 18;
  for (const [long, wide, joint] of FINE_PLATES) {
    const row = Math.floor(across / wide);
    const shift = chance(row, 7) * long;
    const place = (along + shift) / long;
    const column = Math.floor(place);
    const die = chance(column, row, Math.round(long * 1000));
    const edge = Math.min((place - column) * long, (1 + column - place) * long);
    const side = Math.min(across - row * wide, (row + 1) * wide - across);
    tone *= 0.9 + 0.2 * die;
    tone *= 0.62 + 0.38 * smooth(0, joint, Math.min(edge, side));
    polish += 30 * die;
  }
  plate.tone = tone;
  plate.polish = polish;
  const port = Math.floor(along / 0.011);
  const deck = Math.floor(across / 0.022);
  const inPort = Math.abs(along / 0.011 - port - 0.5) < 0.25 && Math.abs(across / 0.022 - deck - 0.5) < 0.12;
  const awake = chance(Math.floor(port / 6), deck, 5) > 0.86 && chance(port, deck, 6) > 0.35;
  plate.lamp = az > 0.55 && inPort && awake ? 1 : 0;
  return plate;
}

/** Length and width of the plates and width of their joints, in half lengths of a ship. */
const FINE_PLATES = [
  [0.085, 0.04, 0.0035],
  [0.026, 0.013, 0.0016],
] as const;

/** Hot gas behind the engines: a white core, a long thinning tail and a halo. */
function burn(canvas: Canvas, camera: Camera, scene: Scene, ship: Flight, berth: Berth): void {
  const tint = lightOf(scene.exhaust);
  const white = [1, 1, 1].map((value, channel) => value * 0.35 + tint[channel] * 0.65);
  for (const { at, radius } of ship.mesh.nozzles) {
    const steps = 46;
    for (let step = 0; step < steps; step++) {
      const share = step / steps;
      const behind: V3 = [at[0] + share * radius * 13, at[1], at[2]];
      const [x, y, depth] = seenAt(camera, inPicture(berth, behind));
      if (depth < 0.05) continue;
      const wide = (radius * berth.size * camera.zoom) / depth;
      const fade = (1 - share) ** 2.2;
      addSpot(canvas, x, y, wide * (0.75 + 0.5 * share), tint, 0.16 * fade);
      if (share < 0.3) addSpot(canvas, x, y, wide * 0.5, white, 0.22 * (1 - share / 0.3));
      if (step === 0) addSpot(canvas, x, y, wide * 3.2, tint, 0.35);
    }
  }
}
