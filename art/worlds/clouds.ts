import { smooth } from './colour';
import { emptyLayer, everyPlace, type Layer, MAP_WIDTH } from './globe';
import { createNoise, layered } from './noise';
import { blownFrom, scatterWhirls } from './wind';

export interface CloudPlan {
  readonly seed: number;
  /** Share of the sky that is overcast, 0..1. */
  readonly cover: number;
  readonly storms: number;
  readonly stormSize?: number;
}

/** A weather map: 0 clear sky, 1 thick cloud. Trade winds, mid-latitude fronts and spiral storms. */
export function makeClouds({ seed, cover, storms, stormSize = 0.16 }: CloudPlan): Layer {
  const whirls = scatterWhirls(seed + 5, storms, [stormSize * 0.45, stormSize], 0.18, 0.8);
  const from = blownFrom(MAP_WIDTH, {
    seed,
    stir: 0.17,
    scale: 2.6,
    whirls,
    steps: 20,
    jet: (latitude) => 0.16 * Math.cos(latitude * 6),
  });
  const thick = createNoise(seed + 1);
  const fine = createNoise(seed + 2);
  const sky = emptyLayer(MAP_WIDTH);
  everyPlace(MAP_WIDTH, (x, y, z, index, latitude) => {
    const ox = from.x.data[index];
    const oy = from.y.data[index];
    const oz = from.z.data[index];
    // Damp rising air at the equator and along the polar fronts, dry air over the deserts between.
    const belt = 0.1 * Math.cos(latitude * 6) + 0.07 * Math.cos(latitude * 2);
    const mass = layered(thick, ox * 2.1, oy * 3.1, oz * 2.1, 5, 0.56);
    // Heaps of cloud swell where the air is damp; between them the sky shows through.
    const heaps = layered(fine, ox * 11 + x * 9, oy * 14 + y * 9, oz * 11 + z * 9, 6, 0.68);
    const fronts = layered(fine, ox * 1.2, oy * 1.9, oz * 1.2 + 30, 3, 0.5);
    let density = mass * 0.62 + fronts * 0.55 + 0.42 * heaps + belt;
    for (const whirl of whirls) {
      const apart = Math.hypot(x - whirl.x, y - whirl.y, z - whirl.z) / whirl.size;
      if (apart > 1.7) continue;
      density += 0.42 * (1 - smooth(0.5, 1.7, apart)) - 0.9 * (1 - smooth(0.02, 0.13, apart));
    }
    const clear = 0.3 - cover * 0.85;
    // A thin veil reaches far beyond the thick cloud.
    const veil = 0.3 * smooth(clear - 0.25, clear + 0.35, density);
    sky.data[index] = veil + (0.7 + 0.3 * heaps) * smooth(clear + 0.05, clear + 0.6, density);
  });
  return sky;
}
