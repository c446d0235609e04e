/*
 * Paints cloud-covered globes by reading noise at the place the wind carried each pixel from, so
 * that straight bands come out bent, curled and drawn into threads. A look picked by kind supplies
 * the numbers; whirls and jets feed the wind, and the wind gives an upstream point for each pixel.
 * A first pass over the globe turns those points into cloud-top heights. The relief light is taken
 * from the finished heights, and a second pass uses both to choose and blend colours, so the order
 * of these stages matters.
 */
import type { Asset } from '../asset';
import { blend, clamp01, colourScale, type Rgb, rgb, slope, smooth } from './colour';
import { emptyLayer, everyPlace, MAP_WIDTH, paintGlobe, slopeLight, surface } from './globe';
import { createNoise, layered } from './noise';
import { blownFrom, scatterWhirls, type Whirl } from './wind';

/** Giants without ground, and the world whose clouds never open: bands, jets and storms. */
interface GasLook {
  /** Bands from pole to pole. */
  readonly bands: number;
  readonly jets: number;
  readonly stir: number;
  readonly steps: number;
  readonly whirls: readonly [count: number, smallest: number, largest: number];
  readonly great?: Whirl;
  readonly greatColour?: string;
  /**
   * Stops must rise in position, because the colour table takes the first stop at or beyond each
   * value.
   */
  readonly scale: readonly (readonly [number, string])[];
  readonly pole: string;
  /** High white clouds, 0..1. */
  readonly wisps: number;
  /** How strongly cloud tops stand out in relief. */
  readonly relief: number;
  readonly contrast: number;
  /** Thunderheads that stand in the stream instead of being drawn out by it, 0..1. */
  readonly heaps?: number;
}

const LOOKS: Record<'gas' | 'gasblue' | 'storm', GasLook> = {
  gas: {
    bands: 15,
    jets: 0.55,
    stir: 0.11,
    steps: 46,
    whirls: [46, 0.02, 0.075],
    great: { x: 0.72, y: -0.36, z: 0.594, size: 0.2, spin: -0.7 },
    greatColour: '#b5512e',
    scale: [
      [0, '#6f3f24'],
      [0.22, '#a4683a'],
      [0.4, '#cf9560'],
      [0.55, '#e6c08e'],
      [0.7, '#f4e2c0'],
      [0.86, '#fbf3e0'],
      [1, '#d9b78c'],
    ],
    pole: '#8d7560',
    wisps: 0.35,
    relief: 0.02,
    contrast: 1,
  },
  gasblue: {
    bands: 7,
    jets: 0.4,
    stir: 0.07,
    steps: 44,
    whirls: [3, 0.03, 0.05],
    great: { x: 0.5, y: 0.33, z: 0.8, size: 0.15, spin: 0.24 },
    greatColour: '#1d4d86',
    scale: [
      [0, '#2a62a0'],
      [0.3, '#3f84bd'],
      [0.55, '#69aed6'],
      [0.78, '#9fd4ea'],
      [1, '#cdeef6'],
    ],
    pole: '#4f93b8',
    wisps: 0.95,
    relief: 0.015,
    contrast: 0.7,
  },
  storm: {
    bands: 5,
    jets: 0.5,
    stir: 0.2,
    steps: 30,
    whirls: [3, 0.16, 0.34],
    scale: [
      [0, '#161d29'],
      [0.28, '#333f50'],
      [0.5, '#65738a'],
      [0.72, '#a9b6c8'],
      [1, '#f0f5fa'],
    ],
    pole: '#5a6678',
    wisps: 0.3,
    relief: 0.03,
    contrast: 1.4,
    heaps: 0.24,
  },
};

function makeGas(kind: keyof typeof LOOKS, seed: number): Promise<Uint8Array> {
  const look = LOOKS[kind];
  const [count, smallest, largest] = look.whirls;
  // Small whirls too near the great one are dropped, leaving its surroundings to it alone: with
  // size 0.2, none is kept within 0.48 of its centre.
  const small = scatterWhirls(seed + 1, count, [smallest, largest], 0.08, 0.9).filter(
    (whirl) => !look.great || apartFrom(whirl, look.great) > look.great.size * 2.4,
  );
  const whirls = look.great ? [look.great, ...small] : small;
  const jetNoise = createNoise(seed + 2);
  const from = blownFrom(MAP_WIDTH, {
    seed: seed + 3,
    stir: look.stir,
    scale: 8,
    whirls,
    steps: look.steps,
    // The sine makes neighbouring jets run opposite ways and the cosine stills them at the poles.
    // With 15 bands the direction turns about every 12 degrees, shifted a little by the noise.
    jet: (latitude) =>
      look.jets * Math.cos(latitude) * Math.sin(latitude * look.bands + jetNoise(latitude * 3, 1, 1)),
  });
  const band = createNoise(seed + 4);
  const streak = createNoise(seed + 5);
  const tops = emptyLayer(MAP_WIDTH);
  const { heaps = 0 } = look;
  everyPlace(MAP_WIDTH, (x, y, z, index) => {
    const ox = from.x.data[index];
    const oy = from.y.data[index];
    const oz = from.z.data[index];
    // This is the latitude the air came from, not the pixel's own, which is what bends the bands.
    // The clamp matters because asin gives NaN for anything even slightly beyond 1.
    const latitude = Math.asin(Math.max(-1, Math.min(1, oy)));
    // Only latitude varies here, so a band keeps its tone all the way round until the wind
    // distorts it.
    const zones = layered(band, latitude * look.bands * 0.42, 3.3, 7.7, 3, 0.6);
    // Noise runs about 15 times faster along y than along x and z, which stretches it into thin
    // east-west threads.
    const threads = layered(streak, ox * 2.2, oy * 34, oz * 2.2, 4, 0.6);
    const flakes = layered(streak, ox * 12, oy * 26 + 5, oz * 12, 4, 0.6);
    // Read at the pixel's own place, so heaps are not smeared by the wind; a look without heaps
    // skips the noise.
    const heap = heaps && heaps * layered(band, x * 7, y * 9, z * 7, 7, 0.6);
    // Contrast spreads heights about 0.5 and may push them outside 0..1: a sum of 0.4 at contrast
    // 1.4 gives 1.06. They are clamped only when a colour is looked up.
    tops.data[index] = 0.5 + (zones * 0.75 + threads * 0.2 + flakes * 0.14 + heap) * look.contrast;
  });
  const light = slopeLight(tops, look.relief * 0.5);
  const colours = colourScale(...look.scale);
  const pole = rgb(look.pole);
  const white = rgb('#ffffff');
  const great = rgb(look.greatColour ?? look.pole);
  const flash: Rgb = rgb('#cfe0ff');
  return paintGlobe((into, x, y, z, index, latitude) => {
    const ox = from.x.data[index];
    const oy = from.y.data[index];
    const oz = from.z.data[index];
    colours(clamp01(tops.data[index]), into);
    if (look.great) {
      // Stretching the y difference by 1.45 flattens the storm into an oval: size 0.2 reaches 0.2
      // sideways but only about 0.14 in y.
      const inside =
        apartFrom(look.great, { x, y: look.great.y + (y - look.great.y) * 1.45, z }) / look.great.size;
      const arms = layered(streak, ox * 22, oy * 22, oz * 22, 3);
      blend(into, great, (1 - smooth(0.5, 1.25, inside + arms * 0.2)) * 0.85);
      // A pale collar that begins at 0.95, peaks at 1.25 where the storm's own colour runs out,
      // and is gone by 1.75.
      blend(into, white, smooth(0.95, 1.25, inside) * (1 - smooth(1.25, 1.75, inside)) * (0.35 + 0.4 * arms));
    }
    const cirrus =
      layered(streak, ox * 3 + 20, oy * 30, oz * 3, 5, 0.6) +
      0.35 * layered(band, ox * 2, oy * 5, oz * 2 + 9, 2);
    blend(into, white, smooth(0.28, 0.75, cirrus) * look.wisps);
    blend(into, pole, smooth(0.95, 1.45, Math.abs(latitude)) * 0.7);
    // Relief comes after the veils and polar tint so that it shades them too, and before lightning
    // so that shadow does not dim the flashes.
    slope(into, light.data[index], 0.8);
    if (kind === 'storm') {
      // Lightning lights a few clouds from within.
      const spark = layered(band, x * 11, y * 11, z * 11 + 30, 2);
      // Higher cloud glows more: a height of 0.5 allows at most a 0.48 share of flash colour.
      blend(into, flash, smooth(0.62, 0.8, spark) * 0.8 * clamp01(tops.data[index] * 1.2));
    }
  });
}

/**
 * Measures straight through the ball rather than along its surface, in the same unit as whirl
 * sizes.
 */
function apartFrom(
  one: { x: number; y: number; z: number },
  other: { x: number; y: number; z: number },
): number {
  return Math.hypot(one.x - other.x, one.y - other.y, one.z - other.z);
}

export const assets: readonly Asset[] = (['gas', 'gasblue', 'storm'] as const).map((kind) =>
  surface(`planets/${kind}.jpg`, 20, (seed) => makeGas(kind, seed)),
);
