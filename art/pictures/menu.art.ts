/*
 * Paints the main menu's background and offers it as one asset, whose make function does the work
 * when called. Light is layered on a single canvas from back to front: stars, nebula, the ringed
 * planet, a small icy one, then bloom and develop. The nebula has to follow the stars and precede
 * the planets, because it dims whatever the canvas already holds.
 */
import type { Asset } from '../asset';
import { assets as barrenWorlds } from '../worlds/barren.art';
import { smooth } from '../worlds/colour';
import { assets as gasWorlds } from '../worlds/gas.art';
import { addBall, surfaceFrom } from './ball';
import { bloom, develop, emptyCanvas } from './canvas';
import { PICTURE_HEIGHT, PICTURE_WIDTH } from './frame';
import { addNebula, addStars } from './sky';

/**
 * The main menu: a ringed giant before a lit nebula. The planet stands high, the middle and the
 * lower part stay dark for the title and the buttons.
 */
async function menuPicture(): Promise<Uint8Array> {
  const canvas = emptyCanvas(PICTURE_WIDTH, PICTURE_HEIGHT);
  addStars(canvas, { seed: 3, count: 5200, crossed: 2 });
  addNebula(canvas, {
    seed: 21,
    scale: 2.1,
    sun: { x: 0.16, y: 0.16, z: 0.35 },
    near: '#ffc890',
    far: '#3f62c8',
    own: '#2b2f6e',
    power: 0.2,
    // The crest of the wave runs along x + 0.4y = 0.3, so the top edge at x = 0.3 gets 0.12 + 0.12
    // = 0.24. From y = 0.95 down the sum is at most -0.06, which thins the gas there.
    shape: (x, y) => 0.12 - smooth(0.35, 0.95, y) * 0.3 + 0.12 * Math.cos((x - 0.3 + y * 0.4) * 4),
  });
  addBall(canvas, {
    x: 0.715,
    y: 0.315,
    radius: 0.2,
    surface: await surfaceFrom(gasWorlds, 'planets/gas.jpg'),
    sun: { x: -0.83, y: 0.3, z: -0.3 },
    sunlight: '#ffe6c4',
    power: 2.6,
    spin: 0.3,
    nod: 0.22,
    roll: -0.42,
    air: '#ffcf98',
    airDepth: 0.5,
    ring: { inner: 1.32, outer: 2.35, open: 0.24, roll: 0.42, colour: '#e8d2b0', seed: 5 },
  });
  addBall(canvas, {
    x: 0.5,
    y: 0.52,
    radius: 0.022,
    surface: await surfaceFrom(barrenWorlds, 'planets/ice.jpg'),
    sun: { x: -0.8, y: 0.56, z: -0.34 },
    sunlight: '#ffe6c4',
    power: 2,
  });
  bloom(canvas, 0.1);
  return develop(canvas, { exposure: 0.9 });
}

export const assets: readonly Asset[] = [{ out: 'menu-bg.jpg', weight: 40, make: menuPicture }];
