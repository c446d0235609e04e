/*
 * Paints the surface maps of three living worlds, each steered by its entry in `LOOKS`. Whole-ball
 * maps of terrain, clouds, cloud shadows and cloud relief come first, because blurring and slope
 * light need neighbouring pixels. `paintGlobe` then visits each pixel once and builds its colour
 * from the ground up: sea or land, then shadow, then cloud. The maps are read by one shared pixel
 * index, so they must all be `MAP_WIDTH` wide.
 */
import type { Asset } from '../asset';
import { makeClouds } from './clouds';
import { blend, clamp01, colourScale, dim, type Rgb, rgb, slope, smooth } from './colour';
import { blurred, MAP_WIDTH, paintGlobe, slopeLight, surface } from './globe';
import { createNoise, layered } from './noise';
import { makeTerrain } from './terrain';

/** Worlds with seas and growing things: terran, jungle, ocean. */
interface LivingLook {
  readonly sea: number;
  readonly pieces: number;
  readonly ragged: number;
  readonly mountains: number;
  readonly cloudCover: number;
  readonly storms: number;
  /** Shifts the climate: 0 is temperate, above it the ice caps shrink. */
  readonly warmth: number;
  /**
   * Added to the rainfall of every land pixel; before patches vary it, 0.5 is enough to turn even
   * the desert belts green.
   */
  readonly rain: number;
  /**
   * Water colours run from the shore at 0 to the deep at 1; the two land scales run from cold at 0
   * to warm at 1.
   */
  readonly water: readonly (readonly [number, string])[];
  readonly dryLand: readonly (readonly [number, string])[];
  readonly wetLand: readonly (readonly [number, string])[];
  readonly river: string;
  /** How much of the dry land is red sand. */
  readonly redness: number;
}

const LOOKS: Record<'terran' | 'jungle' | 'ocean', LivingLook> = {
  terran: {
    sea: 0.62,
    pieces: 0.95,
    ragged: 0.62,
    mountains: 0.5,
    cloudCover: 0.32,
    storms: 6,
    warmth: 0,
    rain: 0,
    water: [
      [0, '#3a93a6'],
      [0.06, '#1f6a92'],
      [0.25, '#134a7c'],
      [0.6, '#0c3058'],
      [1, '#082345'],
    ],
    dryLand: [
      [0, '#8c8a72'],
      [0.35, '#a08a58'],
      [0.7, '#c9a468'],
      [1, '#d8ae6e'],
    ],
    wetLand: [
      [0, '#6e7a62'],
      [0.3, '#3f5f3a'],
      [0.65, '#3f6b2c'],
      [1, '#1f5222'],
    ],
    river: '#27597c',
    redness: 0.75,
  },
  jungle: {
    sea: 0.36,
    pieces: 1.7,
    ragged: 0.6,
    mountains: 0.35,
    cloudCover: 0.27,
    storms: 3,
    warmth: 0.32,
    rain: 0.5,
    water: [
      [0, '#4fb39a'],
      [0.14, '#258575'],
      [0.5, '#13535a'],
      [1, '#0b3340'],
    ],
    dryLand: [
      [0, '#75804c'],
      [0.5, '#7c8a3f'],
      [1, '#8f9645'],
    ],
    wetLand: [
      [0, '#4d6b3c'],
      [0.4, '#2c6a2c'],
      [0.75, '#1a5424'],
      [1, '#0e3d1b'],
    ],
    river: '#3c8f7d',
    redness: 0.2,
  },
  ocean: {
    sea: 0.93,
    pieces: 3.1,
    ragged: 0.62,
    mountains: 0.4,
    cloudCover: 0.34,
    storms: 8,
    warmth: 0.2,
    rain: 0.25,
    water: [
      [0, '#7fe0d4'],
      [0.1, '#3fb3c4'],
      [0.3, '#1f7fb0'],
      [0.6, '#14518a'],
      [1, '#0a2c5c'],
    ],
    dryLand: [
      [0, '#c9b98a'],
      [1, '#dcc690'],
    ],
    wetLand: [
      [0, '#5d7f4a'],
      [1, '#2f6f3c'],
    ],
    river: '#3f9fae',
    redness: 0,
  },
};

/** Five rows down and six columns to the right. */
const SHADOW_STEP = 5 * MAP_WIDTH + 6;
/**
 * One scratch colour for all cloud pixels, refilled before each use. The painting loop never
 * awaits, so two worlds cannot mix in it.
 */
const haze: Rgb = [0, 0, 0];

function makeLiving(kind: keyof typeof LOOKS, seed: number): Promise<Uint8Array> {
  const look = LOOKS[kind];
  const terrain = makeTerrain({ seed, ...look });
  const weather = makeClouds({ seed: seed + 40, cover: look.cloudCover, storms: look.storms });
  const clouds = weather.data;
  const shadows = blurred(weather, 3).data;
  const towers = slopeLight(weather, 0.035).data;
  const climate = createNoise(seed + 50);
  const water = colourScale(...look.water);
  const dryLand = colourScale(...look.dryLand);
  const wetLand = colourScale(...look.wetLand);
  const river = rgb(look.river);
  const rock = rgb('#6f6358');
  const redSand = rgb('#a8683c');
  const snow = rgb('#eef4fa');
  const seaIce = rgb('#c6dcea');
  const wet: Rgb = [0, 0, 0];
  return paintGlobe((into, x, y, z, index, latitude) => {
    const land = terrain.land.data[index];
    const height = terrain.height.data[index];
    const light = terrain.light.data[index];
    const patches = layered(climate, x * 3, y * 3, z * 3, 6, 0.55);
    // Near 1 at the equator and near 0 at the poles, lower with height. At 60° the cosine of 0.5
    // gives about 0.57, and a height of 0.4 takes 0.2 off.
    const warmth = Math.cos(latitude) ** 0.8 + look.warmth - height * 0.5 + patches * 0.12;
    if (land <= 0) {
      // Patches aside, a `land` of −0.1 sits at 0.34 on the water scale, and from about −0.3 down
      // the deepest colour is reached.
      water(clamp01(-land * 3.4 + patches * 0.05), into);
      // Pack ice breaks up from its edge inward, along leads of open water.
      const floes = layered(climate, x * 8, y * 8 + 5, z * 8, 6, 0.6);
      const leads = smooth(0.07, 0.01, Math.abs(layered(climate, x * 14, y * 14, z * 14 + 3, 4, 0.5)));
      // Ice is full where the sum is below 0.16 and gone above 0.32; a lead thins it from 0.94 to
      // 0.44.
      blend(into, seaIce, smooth(0.32, 0.16, warmth + 0.34 * floes) * (0.94 - 0.5 * leads));
    } else {
      // Rain falls at the equator and in the temperate belts; the deserts lie between.
      const rain =
        0.5 +
        0.34 * Math.cos(latitude * 5.6) +
        patches * 0.75 +
        look.rain +
        smooth(0.16, 0, land) * 0.16 +
        smooth(2.1, 4.2, terrain.damp.data[index]) * 0.3;
      dryLand(clamp01(warmth), into);
      blend(
        into,
        redSand,
        smooth(-0.15, 0.45, layered(climate, x * 6 + 9, y * 6, z * 6, 5, 0.6)) * look.redness,
      );
      // Goes to a scratch colour, as `into` already holds the dry ground it is blended over.
      wetLand(clamp01(warmth + patches * 0.2), wet);
      // On terran, before patches, shore and damp add to it, rain at 32° is 0.5 − 0.34 = 0.16:
      // bare desert. Near 64° the cosine is back at 1 and gives 0.84: fully green.
      blend(into, wet, smooth(0.32, 0.66, rain));
      dim(into, 0.92 + 0.22 * layered(climate, x * 70, y * 70, z * 70, 3));
      // The size of `light` counts, not its sign, so steep ground is rocky on both its lit and its
      // shaded side.
      blend(into, rock, smooth(0.42, 0.8, height + Math.abs(light) * 0.25) * 0.8);
      blend(into, river, smooth(4.6, 6.8, terrain.flow.data[index]) * 0.8 * smooth(0.7, 0.3, height));
      slope(into, light, 0.62);
      // Snow comes after the slope shading and so keeps its own white. Height counts a second time
      // here: at the terran equator a height of 1 leaves a warmth of 0.5, and 0.5 − 0.22 = 0.28 is
      // half covered.
      blend(into, snow, smooth(0.36, 0.2, warmth - height * 0.22 + light * 0.05));
    }
    // Clouds float: their shadow falls a little to the south-east.
    dim(into, 1 - 0.45 * shadows[Math.max(0, index - SHADOW_STEP)]);
    const sky = clouds[index];
    haze.fill(clamp01(0.8 + 0.16 * sky + 0.16 * towers[index]));
    // Cloud goes on last because it hides what lies below; 0.97 lets a trace of ground through
    // even the thickest.
    blend(into, haze, sky * 0.97);
  });
}

export const assets: readonly Asset[] = (['terran', 'jungle', 'ocean'] as const).map((kind) =>
  surface(`planets/${kind}.jpg`, 20, (seed) => makeLiving(kind, seed)),
);
