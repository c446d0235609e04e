import sharp from 'sharp';
import { type Asset, randomFrom } from '../asset';
import { smooth } from '../worlds/colour';
import { type Canvas, develop, emptyCanvas, lightOf, shrunk } from './canvas';
import { addNebula, addRays, addSpot, addStars } from './sky';

/** The skies behind the map: quiet enough that lanes, names and fleets stay the brightest things. */
const SKY_WIDTH = 1920;
const SKY_HEIGHT = 1440;

function quietNebula(seed: number, power: number): Canvas {
  const canvas = emptyCanvas(SKY_WIDTH, SKY_HEIGHT);
  addNebula(canvas, {
    seed,
    scale: 1.6,
    sun: { x: 0.4, y: 0.35, z: 0.55 },
    near: '#6f8fd8',
    far: '#5a3f9c',
    own: '#14224a',
    power,
    shape: (x, y) => 0.02 + 0.14 * Math.cos((x * 0.8 - y * 1.1 + 0.2) * 4),
  });
  return canvas;
}

async function spacePicture(): Promise<Uint8Array> {
  const canvas = quietNebula(71, 0.13);
  addStars(canvas, { seed: 72, count: 4200, brightness: 0.7, crossed: 0 });
  return develop(canvas, { exposure: 0.9, vignette: 0.3 });
}

/**
 * The far layer of the map's sky: a jpeg, for as a png it was seventeen times larger and held the map up. Browsers
 * know a picture by its first bytes, whatever its name ends in.
 */
async function farLayer(): Promise<Uint8Array> {
  const canvas = quietNebula(81, 0.095);
  addStars(canvas, { seed: 82, count: 900, brightness: 0.25, crossed: 0 });
  const sky = shrunk(canvas, SKY_WIDTH * 0.75, SKY_HEIGHT * 0.75);
  return develop(sky, { exposure: 0.9, vignette: 0, quality: 90 });
}

/** Only stars, on nothing: they slide over the nebula as the map scrolls. */
async function nearLayer(): Promise<Uint8Array> {
  const canvas = emptyCanvas(SKY_WIDTH, SKY_HEIGHT);
  addStars(canvas, { seed: 91, count: 1500, brightness: 0.5, crossed: 0 });
  return starsOnNothing(canvas);
}

const TILE = 600;

/** The loading window's star sky, a tile whose stars run on over its edges. */
async function starTile(): Promise<Uint8Array> {
  const canvas = emptyCanvas(TILE, TILE);
  const random = randomFrom(101);
  const tints = ['#a8c8ff', '#ffffff', '#ffe6c8'].map((hex) => lightOf(hex));
  for (let star = 0; star < 210; star++) {
    const x = random() * TILE;
    const y = random() * TILE;
    const magnitude = random() ** 7;
    const tint = tints[Math.floor(random() * tints.length)];
    for (const dx of [-TILE, 0, TILE]) {
      for (const dy of [-TILE, 0, TILE]) {
        addSpot(canvas, x + dx, y + dy, 0.75 + magnitude * 0.9, tint, 0.22 + magnitude * 2.6);
        if (magnitude > 0.9 && dx === 0 && dy === 0) addRays(canvas, x, y, tint, 0.3, 12);
      }
    }
  }
  return starsOnNothing(canvas);
}

/** Light as white-ish colour with the brightness in the transparency. */
function starsOnNothing({ width, height, light }: Canvas): Promise<Uint8Array> {
  const pixels = new Uint8Array(width * height * 4);
  for (let index = 0; index < width * height; index++) {
    const red = light[index * 3];
    const green = light[index * 3 + 1];
    const blue = light[index * 3 + 2];
    const most = Math.max(red, green, blue);
    if (most < 0.002) continue;
    for (let channel = 0; channel < 3; channel++) {
      pixels[index * 4 + channel] = 255 * (light[index * 3 + channel] / most) ** (1 / 2.2);
    }
    pixels[index * 4 + 3] = 255 * smooth(0, 1, Math.min(1, most) ** (1 / 2.2));
  }
  const picture = sharp(pixels, { raw: { width, height, channels: 4 } });
  return picture.png({ palette: true, colours: 160, effort: 8 }).toBuffer();
}

export const assets: readonly Asset[] = [
  { out: 'space-bg.jpg', weight: 25, make: spacePicture },
  { out: 'bg/bg1.png', weight: 25, make: farLayer },
  { out: 'bg/bg2.png', weight: 4, make: nearLayer },
  { out: 'ld-stars.png', weight: 2, make: starTile },
];
