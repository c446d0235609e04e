import { smooth } from './colour';
import { erodedLand } from './erosion';
import {
  blurred,
  emptyLayer,
  everyPlace,
  type Layer,
  layerOf,
  MAP_WIDTH,
  resized,
  slopeLight,
  valueAt,
} from './globe';
import { createNoise, layered, ridged } from './noise';

/** A world's ground: where its seas lie, how high its land rises and where its rivers run. */
export interface Terrain {
  /** Above 0 land, below 0 sea, growing with the distance from the coast. */
  readonly land: Layer;
  /** 0 at the coast to about 1 on the summits. */
  readonly height: Layer;
  /** Logarithm of the water passing by. */
  readonly flow: Layer;
  /** The same spread over the valley floors. */
  readonly damp: Layer;
  /** Light on the slopes, about −1..1. */
  readonly light: Layer;
}

export interface TerrainPlan {
  readonly seed: number;
  /** Share of the ball under water. */
  readonly sea: number;
  /** Continents across the ball: 1 is a few large ones, 3 is islands. */
  readonly pieces: number;
  /** How ragged coasts are, 0..1. */
  readonly ragged?: number;
  /** How much of the land is mountains, 0..1. */
  readonly mountains?: number;
}

const EROSION_WIDTH = 1024;
const EROSION_STEPS = 34;

export function makeTerrain({ seed, sea, pieces, ragged = 0.5, mountains = 0.5 }: TerrainPlan): Terrain {
  const bend = createNoise(seed);
  const shape = createNoise(seed + 1);
  const chain = createNoise(seed + 2);
  const continent = (x: number, y: number, z: number): number => {
    const s = pieces;
    const wx = x * s + 0.3 * layered(bend, x * s, y * s, z * s, 5);
    const wy = y * s + 0.3 * layered(bend, x * s + 31, y * s, z * s, 5);
    const wz = z * s + 0.3 * layered(bend, x * s, y * s + 57, z * s, 5);
    return layered(shape, wx, wy, wz, 9, 0.36 + ragged * 0.22);
  };
  const land = layerOf(MAP_WIDTH, continent);
  const coast = quantile(land, sea);
  for (let index = 0; index < land.data.length; index++) land.data[index] -= coast;

  const coarse = resized(land, EROSION_WIDTH);
  const uplift = emptyLayer(EROSION_WIDTH);
  everyPlace(EROSION_WIDTH, (x, y, z, index) => {
    const inland = smooth(0, 0.22, coarse.data[index]);
    const range = ridged(chain, x * pieces * 1.1 + 3, y * pieces * 1.1, z * pieces * 1.1, 4);
    const belt = smooth(0.66 - mountains * 0.34, 0.92 - mountains * 0.2, range);
    const hills = 0.5 + 0.5 * layered(chain, x * 5, y * 5 + 9, z * 5, 4);
    const rough = 1 + 0.3 * shape(x * 120, y * 120, z * 120);
    uplift.data[index] =
      (0.03 + 0.16 * hills * hills + belt * (0.35 + 0.65 * hills)) * (0.15 + 0.85 * inland) * rough;
  });
  const eroded = erodedLand(uplift, (index) => coarse.data[index] <= 0, EROSION_STEPS);
  const height = withFineDetail(resized(eroded.height, MAP_WIDTH), land, createNoise(seed + 3));
  const light = slopeLight(height, 0.14);
  // Plains would look like orange peel if their small gullies were as strongly lit as mountain sides.
  for (let index = 0; index < light.data.length; index++) {
    light.data[index] *= 0.3 + 0.7 * smooth(0.04, 0.34, height.data[index]);
  }
  const valleys = blurred(eroded.flow, 2);
  return { land, height, light, flow: resized(eroded.flow, MAP_WIDTH), damp: resized(valleys, MAP_WIDTH) };
}

/** Adds the crags that are finer than the rivers' map, strongest where the ground is steep. */
function withFineDetail(height: Layer, land: Layer, noise: ReturnType<typeof createNoise>): Layer {
  const plain = blurred(height, 6);
  everyPlace(height.width, (x, y, z, index) => {
    const steep = Math.min(
      1,
      Math.abs(height.data[index] - plain.data[index]) * 8 + height.data[index] * 0.6,
    );
    const crags = ridged(noise, x * 60, y * 60, z * 60, 3) - 0.5;
    const value = height.data[index] + crags * steep * 0.09;
    height.data[index] = land.data[index] <= 0 ? 0 : Math.max(0, value) * smooth(0, 0.01, land.data[index]);
  });
  return height;
}

/** The value below which that share of the ball lies, each row counted by its true area. */
export function quantile(layer: Layer, share: number): number {
  const samples: number[] = [];
  const count = 20000;
  const turn = Math.PI * (3 - Math.sqrt(5));
  for (let index = 0; index < count; index++) {
    const y = 1 - (2 * index + 1) / count;
    const ring = Math.sqrt(1 - y * y);
    samples.push(valueAt(layer, ring * Math.cos(index * turn), y, ring * Math.sin(index * turn)));
  }
  samples.sort((a, b) => a - b);
  return samples[Math.min(count - 1, Math.floor(share * count))];
}
