/*
 * Paints two kinds of ship on their way past a planet and offers the picture as one asset. Their
 * meshes come through shipMesh from the game's fleet list and go over the sky and the planet, so
 * hulls and exhaust lie on top. Bloom and develop come last, once all the light is on the canvas.
 */
import { COMMON_FLEET } from '../../src/render3d/model-list';
import type { Asset } from '../asset';
import { assets as commonYard } from '../ships/common.art';
import { smooth } from '../worlds/colour';
import { assets as livingWorlds } from '../worlds/living.art';
import { addBall, surfaceFrom } from './ball';
import { bloom, develop, emptyCanvas, lightOf } from './canvas';
import { PICTURE_HEIGHT, PICTURE_WIDTH } from './frame';
import { shipMesh } from './ship-mesh';
import { addShips } from './ships';
import { addNebula, addStars } from './sky';

/** A new party: settlers' ships and their escort come in to the world where a power will begin. */
async function setupPicture(): Promise<Uint8Array> {
  const canvas = emptyCanvas(PICTURE_WIDTH, PICTURE_HEIGHT);
  addStars(canvas, { seed: 23, count: 5600, crossed: 2 });
  addNebula(canvas, {
    seed: 77,
    scale: 1.9,
    sun: { x: 0.3, y: -0.05, z: 0.4 },
    near: '#ffb8a0',
    far: '#3a5cae',
    own: '#182450',
    power: 0.13,
    shape: (x, y) => 0.02 + 0.12 * Math.cos((y + x * 0.45 - 0.3) * 5) - smooth(0.5, 1, y) * 0.1,
  });
  addBall(canvas, {
    x: 1.0,
    y: 0.47,
    radius: 0.4,
    surface: await surfaceFrom(livingWorlds, 'planets/terran.jpg'),
    sun: { x: -0.6, y: 0.66, z: 0.2 },
    sunlight: '#fff0dc',
    power: 1.5,
    spin: 0.08,
    nod: -0.1,
    roll: 0.35,
    air: '#6fb4ff',
    airDepth: 0.4,
    cities: 0.6,
  });
  // Promise.all keeps the order, so key 5 becomes settlers and key 3 escort. If the yard makes no
  // file for either, shipMesh throws and the whole picture fails.
  const [settlers, escort] = await Promise.all(
    [5, 3].map((key) => shipMesh(commonYard, COMMON_FLEET.корпуса[key])),
  );
  // The order of the list matters: addShips compares no depths between ships, so a later one
  // covers an earlier one. A haze of 0.15 lets 15% of the background through a fully covered pixel
  // and cuts the hull's light to 85%.
  addShips(canvas, {
    ships: [
      { mesh: settlers, x: 0.935, y: 0.05, size: 0.022, course: [0.7, -0.1, 0.7], haze: 0.15 },
      { mesh: settlers, x: 0.3, y: 0.2, size: 0.05, course: [0.9, -0.12, 0.5] },
      { mesh: escort, x: 0.62, y: 0.022, size: 0.03, course: [0.95, -0.12, 0.35], haze: 0.1 },
      { mesh: settlers, x: 0.785, y: 0.1, size: 0.078, course: [0.86, -0.1, 0.5], bank: 0.1 },
      { mesh: escort, x: 0.12, y: 0.52, size: 0.11, course: [0.92, -0.02, 0.45], bank: -0.1 },
    ],
    view: 0.9,
    centre: { x: 0.667, y: 0.45 },
    lights: [
      { from: [-0.45, 0.6, -0.65], colour: lightOf('#fff0dc', 1.9) },
      { from: [0.5, -0.7, 0.1], colour: lightOf('#7fb4ff', 0.7) },
    ],
    sky: lightOf('#6a74a8', 0.4),
    ground: lightOf('#5a7ca8', 0.3),
    exhaust: '#6fc4ff',
  });
  bloom(canvas, 0.1);
  return develop(canvas, { exposure: 0.9, vignette: 0.45 });
}

export const assets: readonly Asset[] = [{ out: 'setup-bg.jpg', weight: 50, make: setupPicture }];
