/*
 * Composes two loading pictures by laying light on a canvas from back to front: sky first, then
 * glows, then solid bodies, and at the end bloom and development. The order of the calls is the
 * order of depth, so moving one changes what hides what. Neither picture models its ships or
 * planet here; they borrow the ship yard's and the living worlds' asset lists. In the second
 * picture the constant GATE ties sky, portal, gate and ships to one point.
 */
import { COMMON_FLEET } from '../../src/render3d/model-list';
import type { Asset } from '../asset';
import { assets as commonYard } from '../ships/common.art';
import { clamp01, smooth } from '../worlds/colour';
import { assets as livingWorlds } from '../worlds/living.art';
import { createNoise, layered } from '../worlds/noise';
import { addBall, surfaceFrom } from './ball';
import { bloom, type Canvas, develop, emptyCanvas, lightOf } from './canvas';
import { PICTURE_HEIGHT, PICTURE_WIDTH } from './frame';
import { shipMesh } from './ship-mesh';
import { addShips } from './ships';
import { addNebula, addSpot, addStars, addSun } from './sky';
import { addSolid, box, chance, hoop } from './solid';

/** The awakening: first light over the edge of a sleeping world whose cities still burn. */
async function bootPicture(): Promise<Uint8Array> {
  const canvas = emptyCanvas(PICTURE_WIDTH, PICTURE_HEIGHT);
  addStars(canvas, { seed: 5, count: 6200, crossed: 2 });
  addNebula(canvas, {
    seed: 12,
    scale: 1.7,
    sun: { x: 0.82, y: 0.72, z: 0.5 },
    near: '#7fb4ff',
    far: '#2f4f9c',
    own: '#16204a',
    power: 0.2,
    // The cosine peaks along the slanted line x * 0.7 + y = 0.75, from the left edge at y = 0.75
    // up to y = 0.05 at x = 1; the last term lowers the value near the top.
    shape: (x, y) => -0.04 + 0.14 * Math.cos((x * 0.7 + y - 0.75) * 5) - smooth(0.3, 0, y) * 0.1,
  });
  // The centre lies below the picture, whose height is 1; only a cap shows, with its top at y =
  // 1.63 - 0.93 = 0.7.
  const edge = { x: 0.62, y: 1.63, radius: 0.93 };
  // The point is about 0.926 from the centre of `edge`, just inside its radius of 0.93, so the sun
  // is half risen. Moving either one means working this out again.
  const sun = { x: 0.8, y: 0.722 };
  addSun(canvas, sun.x, sun.y, 0.016, '#fff0d8', 1.1);
  addBall(canvas, {
    ...edge,
    surface: await surfaceFrom(livingWorlds, 'planets/terran.jpg'),
    sun: { x: 0.14, y: 0.3, z: -0.94 },
    sunlight: '#fff2e0',
    power: 4.5,
    spin: 0.55,
    nod: -0.35,
    roll: 0.3,
    air: '#5aa8ff',
    airDepth: 0.42,
    cities: 1.5,
  });
  // Its light spills over the edge, its disc does not.
  addSun(canvas, sun.x, sun.y, 0.014, '#ffe9c8', 1.1, () => 0);
  bloom(canvas, 0.12);
  return develop(canvas, { exposure: 0.95 });
}

/**
 * The gate's middle in the picture, in units of its height; GATE_Z and GATE_HEIGHT place the same
 * point in the space of `gateGap`.
 */
const GATE = { x: 0.667, y: 0.28 };
const GATE_Z = 11;
const GATE_HEIGHT = 1.1;

/** The gate: three hoops, the inner one of light, held by twelve clamps and four towers. */
function gateGap(x: number, y: number, z: number): number {
  const deep = z - GATE_Z;
  const high = y - GATE_HEIGHT;
  const turn = Math.atan2(high, x);
  const out = Math.hypot(x, high);
  // One twelfth and one quarter of the gate stand for all of them.
  const twelfth = turn - (Math.PI / 6) * Math.round(turn / (Math.PI / 6));
  // The half steps put the towers on the diagonals, while the clamps stand at multiples of 30
  // degrees. A point at 40 degrees is 10 from its clamp and -5 from its tower at 45.
  const quarter = turn - (Math.PI / 2) * (Math.round(turn / (Math.PI / 2) - 0.5) + 0.5);
  const across = out * Math.cos(twelfth);
  const along = out * Math.sin(twelfth);
  const light = hoop(x, high, deep, 2.07, 0.035, 0.1, 0.01);
  const ring = hoop(x, high, deep, 2.3, 0.15, 0.24, 0.04);
  // Taking the absolute depth cuts the same groove into the front and the back of the ring.
  const trench = hoop(x, high, Math.abs(deep) - 0.24, 2.3, 0.05, 0.05);
  const joint = box(across - 2.3, Math.abs(along) - 0.3, deep, 0.3, 0.012, 0.4);
  const outer = hoop(x, high, deep, 2.72, 0.05, 0.08, 0.01);
  const clamp = box(across - 2.42, along, deep, 0.36, 0.1, 0.3, 0.03);
  const tower = box(out * Math.cos(quarter) - 2.85, out * Math.sin(quarter), deep, 0.5, 0.15, 0.2, 0.05);
  const spire = box(out * Math.cos(quarter) - 3.3, out * Math.sin(quarter), deep, 0.4, 0.035, 0.05, 0.01);
  // The maximum with negated shapes carves trench and joints out of the ring before the rest is
  // joined. Cut shapes give no exact distance, so the factor 0.9 shortens the result for a caller
  // that steps by it.
  return Math.min(Math.max(ring, -trench, -joint), light, outer, clamp, tower, spire) * 0.9;
}

/** Space folded inside the gate: light wound into a spiral, darkest where the way leads through. */
function addPortal(canvas: Canvas, x: number, y: number, radius: number): void {
  const noise = createNoise(88);
  const deep = lightOf('#1f5fd0');
  const bright = lightOf('#a8f0ff');
  const { width, height, light } = canvas;
  // Nothing clips this square to the canvas, so the circle must lie wholly inside: a negative
  // column would write into the row before.
  for (let row = Math.floor((y - radius) * height); row < (y + radius) * height; row++) {
    for (let column = Math.floor((x - radius) * height); column < (x + radius) * height; column++) {
      const dx = (column / height - x) / radius;
      const dy = (row / height - y) / radius;
      const out = Math.hypot(dx, dy);
      if (out >= 1) continue;
      // The logarithm winds the angle more strongly towards the middle, and 0.05 keeps it finite
      // there.
      const turn = Math.atan2(dy, dx) + 2.6 * Math.log(out + 0.05);
      // Sampling by cosine and sine rather than by the angle itself avoids a seam where `atan2`
      // jumps from π to -π.
      const arms = layered(noise, Math.cos(turn) * 1.6, Math.sin(turn) * 1.6, out * 2.4, 6, 0.6);
      const edge = Math.exp((out - 1) * 7);
      // Three parts add up: the clouded arms, a rim that reaches 0.5 at the edge, and a small core
      // that falls from 1.3 to about 0.43 at a tenth of the radius.
      const heat = clamp01(0.4 + arms * 0.75) * smooth(0, 0.8, out) + 0.5 * edge + 1.3 * Math.exp(-out * 11);
      const at = (row * width + column) * 3;
      const kept = smooth(0.97, 1, out);
      for (let channel = 0; channel < 3; channel++) {
        const own = deep[channel] * heat * 1.5 + bright[channel] * heat ** 3 * 1.3;
        // The portal replaces the sky instead of adding to it, so no stars shine through; only the
        // outer 3 in 100 of the radius blend over.
        light[at + channel] = light[at + channel] * kept + own * (1 - kept);
      }
    }
  }
}

/** Hull keys of the ships in the picture. */
const FLEET = { frigate: 1, cruiser: 2, battleship: 3, dreadnought: 7, destroyer: 8 } as const;

/**
 * Before a party: a fleet swings round towards an open gate. The gate stands behind the loading
 * window's emblem, the flagship below its captions.
 */
async function partyPicture(): Promise<Uint8Array> {
  const canvas = emptyCanvas(PICTURE_WIDTH, PICTURE_HEIGHT);
  addStars(canvas, { seed: 6, count: 5200 });
  addNebula(canvas, {
    seed: 31,
    scale: 2.2,
    sun: { ...GATE, z: 0.55 },
    near: '#6fd0ff',
    far: '#4a3aa8',
    own: '#1a1848',
    power: 0.12,
    shape: (x, y) => 0.04 - smooth(0.45, 1, y) * 0.25 + 0.08 * Math.sin(x * 6 + y * 3),
  });
  // `addSpot` takes pixels, hence the products with the height; `addPortal` takes fractions of the
  // height.
  addSpot(canvas, GATE.x * canvas.height, GATE.y * canvas.height, 330, lightOf('#4fb4ff'), 0.32);
  // The radius is set by hand to fit the inner hoop, so it has to follow changes to the gate's
  // size, its distance or `view`.
  addPortal(canvas, GATE.x, GATE.y, 0.112);
  const metal = lightOf('#5c6a80');
  const glow = lightOf('#7fdcff', 1.7);
  addSolid(canvas, {
    distance: gateGap,
    finish: (x, y, z, _normal, into) => {
      const high = y - GATE_HEIGHT;
      const out = Math.hypot(x, high);
      const step = Math.floor((Math.atan2(high, x) / Math.PI) * 72);
      const plate = 0.5 + 0.5 * chance(step, Math.floor(out * 11), Math.floor(z * 9));
      into.colour.splice(0, 3, metal[0] * plate, metal[1] * plate, metal[2] * plate);
      into.shine = 0.6;
      // The portal lights the inner side of everything around it.
      const near = 0.5 * smooth(2.75, 2.1, out);
      // The hoop of light ends at 2.07 + 0.035 = 2.105 and the ring begins at 2.3 - 0.15 = 2.15,
      // so 2.12 parts the two.
      if (out < 2.12) into.own.splice(0, 3, ...glow);
      else into.own.splice(0, 3, metal[0] * near * 0.5, metal[1] * near * 1.3, metal[2] * near * 2);
      const lamp = chance(Math.floor((Math.atan2(high, x) / Math.PI) * 300), Math.floor(out * 44), 3);
      // Lamps come last because they overwrite the portal's reflection set above.
      if (out > 2.16 && lamp > 0.975) into.own.splice(0, 3, 1.7, 1.15, 0.6);
    },
    eye: { x: 0, y: 1.05, z: -1.2 },
    target: { x: 0, y: GATE_HEIGHT, z: GATE_Z },
    view: 1.55,
    centre: GATE,
    sun: { x: -0.55, y: 0.5, z: -0.65 },
    sunlight: lightOf('#cfe0ff', 1.6),
    sky: lightOf('#5a74b8', 0.4),
    ground: lightOf('#2c2850', 0.35),
    reach: 18,
  });
  const rows = COMMON_FLEET.корпуса;
  // The names are matched by position to the order of the keys in FLEET. Reordering one side alone
  // swaps hulls without any error.
  const [frigate, cruiser, battleship, dreadnought, destroyer] = await Promise.all(
    Object.values(FLEET).map((key) => shipMesh(commonYard, rows[key])),
  );
  // Five meshes serve eleven ships. Left of the gate the first number of `course` is positive,
  // right of it negative, so the courses draw together; the dreadnought, almost below the gate,
  // crosses instead. Haze fades from 0.35 on the smallest ship to none on the largest.
  addShips(canvas, {
    ships: [
      { mesh: frigate, x: 0.69, y: 0.3, size: 0.008, course: [-0.2, 0.1, 1], haze: 0.35 },
      { mesh: cruiser, x: 0.72, y: 0.325, size: 0.012, course: [-0.25, 0.1, 1], haze: 0.3 },
      { mesh: cruiser, x: 0.765, y: 0.36, size: 0.017, course: [-0.4, 0.15, 1], haze: 0.2 },
      { mesh: destroyer, x: 0.55, y: 0.375, size: 0.015, course: [0.5, 0.15, 1], haze: 0.2 },
      { mesh: battleship, x: 0.88, y: 0.425, size: 0.036, course: [-0.75, 0.25, 0.8], bank: 0.15, haze: 0.1 },
      { mesh: destroyer, x: 1.0, y: 0.5, size: 0.04, course: [-0.7, 0.25, 0.9], bank: 0.2 },
      { mesh: destroyer, x: 0.4, y: 0.44, size: 0.024, course: [0.7, 0.2, 0.9], haze: 0.12 },
      { mesh: frigate, x: 0.28, y: 0.53, size: 0.036, course: [0.75, 0.2, 0.9] },
      { mesh: cruiser, x: 1.14, y: 0.66, size: 0.085, course: [-0.35, 0.25, 1], bank: 0.25 },
      { mesh: battleship, x: 0.22, y: 0.66, size: 0.11, course: [0.75, 0.2, 0.85], bank: -0.15 },
      { mesh: dreadnought, x: 0.68, y: 0.765, size: 0.155, course: [0.86, 0.12, 0.62], bank: -0.12 },
    ],
    view: 1.1,
    centre: GATE,
    lights: [
      { from: [-0.6, 0.65, -0.45], colour: lightOf('#ffe6c8', 1.55) },
      { from: [0, 0.35, 1], colour: lightOf('#6fd0ff', 1.9) },
    ],
    sky: lightOf('#5a74b8', 0.34),
    ground: lightOf('#2c2850', 0.3),
    exhaust: '#6fc4ff',
  });
  // Bloom works on the gathered light, so it has to come before `develop` turns that into bytes.
  bloom(canvas, 0.14);
  return develop(canvas, { exposure: 0.95, vignette: 0.45 });
}

/**
 * Listing a picture here does not paint it; the work starts when `make` is called.
 */
export const assets: readonly Asset[] = [
  { out: 'load-boot.jpg', weight: 45, make: bootPicture },
  { out: 'load-game.jpg', weight: 60, make: partyPicture },
];
