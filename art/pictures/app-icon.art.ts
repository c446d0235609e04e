/*
 * Paints one scene in linear light on a large square canvas, then shrinks it to the size asked for
 * and packs it as a PNG. The order of the layers matters: the sky overwrites the canvas, so it
 * comes first, and the planet then covers the stars behind it. The glow comes after everything
 * that shines.
 */
import sharp from 'sharp';
import type { Asset } from '../asset';
import { smooth } from '../worlds/colour';
import { assets as gasWorlds } from '../worlds/gas.art';
import { addBall, surfaceFrom } from './ball';
import { bloom, emptyCanvas, lightOf, screenPixels, shrunk } from './canvas';
import { addRays, addSpot, addStars } from './sky';

/** The icon of the installed game: a ringed giant at dawn, its star breaking over the edge. */
const SIZE = 1024;

/** `share` is how much of the icon the planet's ring spans; a maskable icon may lose its rim. */
async function appIcon(size: number, share: number): Promise<Uint8Array> {
  const canvas = emptyCanvas(SIZE, SIZE);
  const top = lightOf('#1f4fa8', 0.34);
  const low = lightOf('#0a0c24', 0.8);
  const warm = lightOf('#ff9a58', 0.16);
  for (let row = 0; row < SIZE; row++) {
    for (let column = 0; column < SIZE; column++) {
      const x = column / SIZE;
      const y = row / SIZE;
      const dawn = Math.exp(-((x - 0.27) ** 2 + (y - 0.27) ** 2) * 11);
      const at = (row * SIZE + column) * 3;
      for (let channel = 0; channel < 3; channel++) {
        const sky = top[channel] + (low[channel] - top[channel]) * smooth(0, 1, (x + y) / 2);
        canvas.light[at + channel] = sky + warm[channel] * dawn;
      }
    }
  }
  addStars(canvas, { seed: 2, count: 160, brightness: 2.4, crossed: 0 });
  // The ring's outer edge lies at 2.1 radii, so it is 4.2 radii long. A share of 0.76 gives a
  // radius of about 0.185 and a ring of about 0.78 of the icon.
  const radius = share / 4.1;
  addBall(canvas, {
    x: 0.5,
    y: 0.51,
    radius,
    surface: await surfaceFrom(gasWorlds, 'planets/gas.jpg'),
    sun: { x: -0.72, y: 0.62, z: 0.22 },
    sunlight: '#fff0d0',
    power: 2.2,
    spin: 0.3,
    nod: 0.2,
    roll: -0.45,
    air: '#ffb070',
    airDepth: 1.4,
    ring: { inner: 1.32, outer: 2.1, open: 0.3, roll: 0.45, colour: '#7fd0ff', seed: 5 },
  });
  // The offset is about 1.01 radii long, which puts the star just outside the planet's upper left
  // edge, on the side its sunlight comes from. With a share of 0.98 it stands near pixel 333, 351.
  const star = { x: (0.5 - radius * 0.73) * SIZE, y: (0.51 - radius * 0.7) * SIZE };
  const tint = lightOf('#fff2d0');
  addSpot(canvas, star.x, star.y, SIZE * 0.022, tint, 5);
  addSpot(canvas, star.x, star.y, SIZE * 0.07, lightOf('#ffc070'), 0.8);
  addRays(canvas, star.x, star.y, tint, 1.6, SIZE * 0.17 * share);
  bloom(canvas, 0.12);
  // Shrinking comes before the film curve, so that pixels are averaged as light and not as screen
  // colours.
  const pixels = screenPixels(shrunk(canvas, size, size), { exposure: 0.95, vignette: 0.2 });
  // The small one comes with every first visit, before the menu.
  const palette = size < 256;
  const picture = sharp(pixels, { raw: { width: size, height: size, channels: 3 } });
  return picture.png({ compressionLevel: 9, palette, dither: 0.5, effort: 10 }).toBuffer();
}

export const assets: readonly Asset[] = [
  { out: 'icons/app-192.png', weight: 12, make: () => appIcon(192, 0.98) },
  { out: 'icons/app-512.png', weight: 12, make: () => appIcon(512, 0.98) },
  { out: 'icons/app-maskable.png', weight: 12, make: () => appIcon(512, 0.76) },
];
