import sharp from 'sharp';
import { type Asset, seedOf } from '../asset';
import { mix, rgb, smooth } from './colour';
import { createNoise, layered } from './noise';
import { makeStar } from './stars.art';

/** Flat pictures of the seven classes of star: the disc as it would look turned, in a corona of light. */
const SIZE = 256;
/** Radius of the disc as a share of half the picture; the rest is corona. */
const DISC = 0.84;

const COLOURS = {
  o: '#bcd8ff',
  b: '#cfe3ff',
  a: '#eef3ff',
  f: '#fff6e0',
  g: '#ffd97a',
  k: '#ffab5e',
  m: '#ff7a52',
} as const;

async function makeSprite(code: keyof typeof COLOURS): Promise<Uint8Array> {
  const file = await makeStar(code, seedOf(`stars/surface/${code}.jpg`), 1024);
  const map = await sharp(file).raw().toBuffer();
  const glow = rgb(COLOURS[code]);
  const flame = createNoise(seedOf(code));
  const pixels = new Uint8Array(SIZE * SIZE * 4);
  for (let row = 0; row < SIZE; row++) {
    for (let column = 0; column < SIZE; column++) {
      const x = (((column + 0.5) / SIZE) * 2 - 1) / DISC;
      const y = (1 - ((row + 0.5) / SIZE) * 2) / DISC;
      const away = Math.hypot(x, y);
      const inside = smooth(1.012, 0.988, away);
      const z = Math.sqrt(Math.max(0, 1 - away * away));
      const u = 0.5 + Math.atan2(x, z) / (2 * Math.PI);
      const v = Math.acos(Math.max(-1, Math.min(1, y))) / Math.PI;
      const from = (Math.min(511, Math.floor(v * 512)) * 1024 + Math.floor(u * 1023)) * 3;
      // Tongues of plasma make the corona uneven; it ends before the picture does.
      const tongues = 1 + 0.45 * layered(flame, (x / away) * 3, (y / away) * 3, away * 1.2, 4);
      const corona = Math.exp((1 - away) * 12) * tongues * smooth(1 / DISC, 1.08, away) * 0.85;
      const at = (row * SIZE + column) * 4;
      for (let channel = 0; channel < 3; channel++) {
        // At this size a star is light first: its grain shows through the glare only.
        const grain = (map[from + channel] / 255) * (0.35 + 0.5 * z ** 0.55);
        const lit = grain + glow[channel] * (0.4 + 0.1 * (1 - z)) + 0.16 * z ** 3;
        pixels[at + channel] = 255 * Math.min(1, mix(glow[channel], lit, inside));
      }
      pixels[at + 3] = 255 * Math.min(1, mix(away > 1 ? corona : 1, 1, inside));
    }
  }
  const picture = sharp(pixels, { raw: { width: SIZE, height: SIZE, channels: 4 } });
  return picture.png({ palette: true, colours: 256, effort: 8 }).toBuffer();
}

export const assets: readonly Asset[] = (Object.keys(COLOURS) as (keyof typeof COLOURS)[]).map((code) => ({
  out: `stars/star-${code}.png`,
  weight: 4,
  make: () => makeSprite(code),
}));
