import type { Asset } from '../asset';
import { smooth } from '../worlds/colour';
import { assets as livingWorlds } from '../worlds/living.art';
import { addBall, surfaceFrom } from './ball';
import { bloom, develop, emptyCanvas, lightOf } from './canvas';
import { fleetGap, type Placed, shipFinish } from './fleet';
import { PICTURE_HEIGHT, PICTURE_WIDTH } from './frame';
import { addNebula, addStars, addSun } from './sky';
import { addSolid } from './solid';

/** A new party: settlers' arks come in over the world where a power will begin. */
const ARKS: readonly Placed[] = [
  { x: 0.1, y: 0.28, z: 0.2, size: 0.62 },
  { x: -1.9, y: 0.95, z: 3.4, size: 0.5 },
  { x: 2.3, y: 0.9, z: 5.5, size: 0.5 },
];
/** The arks fly in from the left, a little towards the viewer. */
const COURSE = 1.05;

function turned(x: number, z: number): readonly [number, number] {
  return [x * Math.cos(COURSE) - z * Math.sin(COURSE), x * Math.sin(COURSE) + z * Math.cos(COURSE)];
}

const BERTHS = ARKS.map(({ x, y, z, size }) => {
  const [ax, az] = turned(x, z);
  return { x: ax, y, z: az, size };
});

async function setupPicture(): Promise<Uint8Array> {
  const canvas = emptyCanvas(PICTURE_WIDTH, PICTURE_HEIGHT);
  addStars(canvas, { seed: 23, count: 5600, crossed: 2 });
  addNebula(canvas, {
    seed: 77,
    scale: 1.9,
    sun: { x: 1.05, y: 0.1, z: 0.4 },
    near: '#ffb8a0',
    far: '#3a5cae',
    own: '#182450',
    power: 0.15,
    shape: (x, y) => 0.02 + 0.12 * Math.cos((y - x * 0.45 + 0.1) * 5) - smooth(0.5, 1, y) * 0.1,
  });
  const sun = { x: 0.66, y: 0.62, z: -0.12 };
  addSun(canvas, 1.12, 0.13, 0.014, '#fff0dc', 0.75);
  addBall(canvas, {
    x: 0.45,
    y: 1.2,
    radius: 0.72,
    surface: await surfaceFrom(livingWorlds, 'planets/terran.jpg'),
    sun,
    sunlight: '#fff0dc',
    power: 1.2,
    spin: 0.08,
    nod: -0.1,
    roll: 0.35,
    air: '#6fb4ff',
    airDepth: 0.5,
    cities: 0.25,
  });
  addSolid(canvas, {
    distance: (x, y, z) => {
      const [ax, az] = turned(x, z);
      return fleetGap('ark', BERTHS, ax, y, az) * 0.9;
    },
    finish: (x, y, z, normal, into) => {
      const [ax, az] = turned(x, z);
      const [nx, nz] = turned(normal.x, normal.z);
      shipFinish(BERTHS, ax, y, az, { x: nx, y: normal.y, z: nz }, into);
    },
    eye: { x: 0, y: 0.5, z: -4.4 },
    target: { x: 0, y: 0.28, z: 0 },
    view: 1.15,
    centre: { x: 0.667, y: 0.36 },
    sun: { x: -0.62, y: 0.66, z: -0.12 },
    sunlight: lightOf('#fff0dc', 2.4),
    sky: lightOf('#5a74a8', 0.5),
    ground: lightOf('#3f74b8', 0.5),
    reach: 16,
  });
  bloom(canvas, 0.1);
  return develop(canvas, { exposure: 0.9, vignette: 0.45 });
}

export const assets: readonly Asset[] = [{ out: 'setup-bg.jpg', weight: 50, make: setupPicture }];
