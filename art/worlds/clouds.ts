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
    stir: 0.24,
    scale: 3.2,
    whirls,
    steps: 30,
    jet: (latitude) => 0.2 * Math.cos(latitude * 6),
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
    const mass = layered(thick, ox * 2.3, oy * 3.2, oz * 2.3, 6, 0.55);
    const wisps = layered(fine, ox * 14 + x * 14, oy * 17 + y * 14, oz * 14 + z * 14, 4, 0.6);
    const fronts = layered(fine, ox * 1.3, oy * 1.9, oz * 1.3 + 30, 3, 0.5);
    let density = mass * 0.75 + fronts * 0.5 + 0.2 * wisps + belt;
    for (const whirl of whirls) {
      const apart = Math.hypot(x - whirl.x, y - whirl.y, z - whirl.z) / whirl.size;
      if (apart > 1.7) continue;
      density += 0.42 * (1 - smooth(0.5, 1.7, apart)) - 0.9 * (1 - smooth(0.02, 0.13, apart));
    }
    const clear = 0.36 - cover * 0.85;
    sky.data[index] = smooth(clear, clear + 0.62, density) ** 1.2 * (0.9 + 0.35 * wisps);
  });
  return sky;
}
