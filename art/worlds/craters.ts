import { randomFrom } from '../asset';
import { smooth } from './colour';
import { emptyLayer, type Layer } from './globe';
import { createNoise } from './noise';

export interface CraterPlan {
  readonly seed: number;
  readonly count: number;
  /** Radii on the unit ball; small ones are far more frequent. */
  readonly smallest: number;
  readonly largest: number;
  /** How many of the largest are young enough to have bright rays. */
  readonly rayed: number;
}

export interface Craters {
  /** Bowls, rims and central peaks, to be added to a height; a deep bowl is about −1. */
  readonly height: Layer;
  /** Bright ejecta, 0..1. */
  readonly rays: Layer;
}

const RIM_END = 2;
const RAY_REACH = 9;

export function makeCraters(width: number, plan: CraterPlan): Craters {
  const random = randomFrom(plan.seed);
  const uneven = createNoise(plan.seed + 1);
  const height = emptyLayer(width);
  const rays = emptyLayer(width);
  const sizes = Array.from({ length: plan.count }, () => {
    const steepness = 1.9;
    const share = random();
    const least = plan.smallest ** -steepness;
    const most = plan.largest ** -steepness;
    return (least + (most - least) * share) ** (-1 / steepness);
  }).sort((a, b) => b - a);
  sizes.forEach((size, rank) => {
    const y = random() * 2 - 1;
    const angle = random() * 2 * Math.PI;
    const ring = Math.sqrt(1 - y * y);
    const centre = { x: ring * Math.cos(angle), y, z: ring * Math.sin(angle) };
    const rayed = rank % 3 === 1 && rank < plan.rayed * 3;
    const reach = rayed ? RAY_REACH : RIM_END;
    const depth = 0.35 + 0.65 * Math.min(1, size / plan.largest) ** 0.5;
    const wear = rayed ? 1 : 0.35 + 0.65 * random();
    const phase = random() * 50;
    everyPlaceNear(width, centre, size * reach, (x, py, z, apart, index) => {
      const wobble =
        1 +
        0.09 * uneven(x * 9 + phase, py * 9, z * 9) +
        0.05 * uneven(x / size, py / size + phase, z / size);
      const distance = (apart / size) * wobble;
      if (distance < RIM_END) height.data[index] += profile(distance, size / plan.largest) * depth * wear;
      if (rayed && distance < RAY_REACH) {
        const bright = rayLight(x - centre.x, py - centre.y, z - centre.z, distance, phase, uneven);
        rays.data[index] = Math.max(rays.data[index], bright);
      }
    });
  });
  return { height, rays };
}

/** A bowl with a flat floor when large, a raised rim and a skirt of thrown-out rock. */
function profile(distance: number, relativeSize: number): number {
  const floor = relativeSize > 0.25 ? 0.42 : 0.1;
  const bowl =
    distance < 1 ? -1 + smooth(floor, 1, distance) * 1.45 : 0.45 * (1 - smooth(1, RIM_END, distance)) ** 2;
  const peak = relativeSize > 0.25 ? 0.5 * (1 - smooth(0, 0.2, distance)) : 0;
  return bowl + peak;
}

function rayLight(
  dx: number,
  dy: number,
  dz: number,
  distance: number,
  phase: number,
  uneven: ReturnType<typeof createNoise>,
): number {
  const length = Math.hypot(dx, dy, dz) || 1;
  // The noise is read by direction alone, so each streak keeps its course all the way out.
  const streak = uneven((dx / length) * 5 + phase, (dy / length) * 5, (dz / length) * 5);
  const fine = uneven((dx / length) * 14, (dy / length) * 14 + phase, (dz / length) * 14);
  const fade = 1 - smooth(0.8, RAY_REACH * (0.55 + 0.45 * streak), distance);
  const skirt = 1 - smooth(0.9, 2.3, distance);
  return Math.min(1, Math.max(0, smooth(0, 0.7, streak + 0.45 * fine) * fade * 0.9 + skirt * 0.75));
}

type NearWork = (x: number, y: number, z: number, apart: number, index: number) => void;

/** Visits the pixels of a map within `reach` of a point of the unit ball. */
export function everyPlaceNear(
  width: number,
  centre: { readonly x: number; readonly y: number; readonly z: number },
  reach: number,
  work: NearWork,
): void {
  const rows = width / 2;
  const latitude = Math.asin(centre.y);
  const top = Math.max(0, Math.floor((0.5 - (latitude + reach * 1.05) / Math.PI) * rows));
  const bottom = Math.min(rows - 1, Math.ceil((0.5 - (latitude - reach * 1.05) / Math.PI) * rows));
  const middle = Math.atan2(centre.z, centre.x) / (2 * Math.PI);
  for (let row = top; row <= bottom; row++) {
    const here = Math.PI * (0.5 - (row + 0.5) / rows);
    const ring = Math.cos(here);
    const y = Math.sin(here);
    const narrowest = Math.min(ring, Math.cos(latitude));
    const share = Math.min(0.5, reach / Math.max(1e-3, narrowest) / 4);
    const half = Math.ceil(share * width);
    const start = Math.round(middle * width) - half;
    for (let step = 0; step < Math.min(width, 2 * half + 1); step++) {
      const column = (((start + step) % width) + width) % width;
      const longitude = ((column + 0.5) / width) * 2 * Math.PI;
      const x = ring * Math.cos(longitude);
      const z = ring * Math.sin(longitude);
      const apart = Math.hypot(x - centre.x, y - centre.y, z - centre.z);
      if (apart < reach) work(x, y, z, apart, row * width + column);
    }
  }
}
