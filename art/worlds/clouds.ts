import { clamp01, smooth } from './colour';
import { emptyLayer, everyPlace, type Layer, MAP_WIDTH } from './globe';
import { createNoise, layered } from './noise';
import { blownFrom, scatterWhirls, type Whirl } from './wind';

export interface CloudPlan {
  readonly seed: number;
  /** Share of the sky that is overcast, 0..1. */
  readonly cover: number;
  readonly storms: number;
  readonly stormSize?: number;
}

/**
 * A weather map: 0 clear sky, 1 thick cloud. Large things are drawn out by the wind: fronts in long arcs
 * that end in a low. What they consist of is not: fields of small heaps, and thin high veils.
 */
export function makeClouds({ seed, cover, storms, stormSize = 0.2 }: CloudPlan): Layer {
  const whirls = scatterWhirls(seed + 5, storms, [stormSize * 0.5, stormSize], 0.2, 0.85);
  const from = blownFrom(MAP_WIDTH, {
    seed,
    stir: 0.1,
    scale: 1.7,
    whirls,
    steps: 26,
    jet: (latitude) => 0.2 * Math.cos(latitude * 6),
  });
  const weather = createNoise(seed + 1);
  const heap = createNoise(seed + 2);
  const sky = emptyLayer(MAP_WIDTH);
  everyPlace(MAP_WIDTH, (x, y, z, index, latitude) => {
    const ox = from.x.data[index];
    const oy = from.y.data[index];
    const oz = from.z.data[index];
    const air = layered(weather, ox * 1.5, oy * 2.4, oz * 1.5, 4, 0.5);
    const line = 1 - Math.abs(layered(weather, ox * 1.3 + 7, oy * 1.9, oz * 1.3, 4, 0.42));
    // Fronts cross the temperate belts; over the equator thunderheads stand in a broken row.
    const temperate = Math.exp(-(((Math.abs(latitude) - 0.85) / 0.36) ** 2));
    const tropics = Math.exp(-(((latitude - 0.08) / 0.16) ** 2));
    const front = smooth(0.8, 1, line) * (0.25 + 0.75 * temperate);
    const mass = air * 0.75 + front * 0.6 + tropics * 0.3 + temperate * 0.1 + lows(whirls, x, y, z);

    const bend = 0.03 * layered(heap, x * 5, y * 5, z * 5, 2);
    const heaps = layered(heap, (x + bend) * 15, (y - bend) * 17, (z + bend) * 15, 6, 0.66);
    const clear = 0.42 - cover;
    const thick = smooth(clear, clear + 0.55, mass + heaps * 0.62);
    const veil = smooth(
      clear - 0.3,
      clear + 0.5,
      mass + 0.25 * layered(weather, ox * 9, oy * 16, oz * 9, 4, 0.6),
    );
    const deep = 0.14 * smooth(clear, clear + 1, mass);
    sky.data[index] = clamp01(thick * (0.6 + 0.6 * heaps + deep) + 0.22 * veil);
  });
  return sky;
}

/** Cloud gathers about a low and leaves its eye open. */
function lows(whirls: readonly Whirl[], x: number, y: number, z: number): number {
  let cloud = 0;
  for (const whirl of whirls) {
    const apart = Math.hypot(x - whirl.x, y - whirl.y, z - whirl.z) / whirl.size;
    if (apart < 1.6) cloud += 0.3 * smooth(1.6, 0.3, apart) - 0.7 * smooth(0.12, 0.03, apart);
  }
  return cloud;
}
