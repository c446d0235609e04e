import { randomFrom } from '../asset';
import { emptyLayer, everyPlace, type Layer, layerOf, resized } from './globe';
import { createNoise, layered } from './noise';

/**
 * Air, gas and plasma get their look from having been stirred. A wind blows over the ball without
 * ever piling up; every place is followed back along it to where its matter came from, and the
 * pattern is read there. So bands shear, eddies roll up and clouds draw out into wisps.
 */
export interface Whirl {
  readonly x: number;
  readonly y: number;
  readonly z: number;
  /** Radius on the unit ball. */
  readonly size: number;
  /** Above 0 turns one way, below 0 the other. */
  readonly spin: number;
}

export interface WindPlan {
  readonly seed: number;
  /** Strength and fineness of the general turbulence. */
  readonly stir: number;
  readonly scale: number;
  /** Speed of the zonal jets by latitude in radians; absent means none. */
  readonly jet?: (latitude: number) => number;
  readonly whirls?: readonly Whirl[];
  /** How long the wind has blown. */
  readonly steps: number;
}

/** For every place of a map, the point of the ball its matter came from. */
export interface Origins {
  readonly x: Layer;
  readonly y: Layer;
  readonly z: Layer;
}

const WIND_WIDTH = 1024;
const STEP = 0.012;

export function blownFrom(width: number, plan: WindPlan): Origins {
  const wind = windOf(plan);
  const x = emptyLayer(WIND_WIDTH);
  const y = emptyLayer(WIND_WIDTH);
  const z = emptyLayer(WIND_WIDTH);
  everyPlace(WIND_WIDTH, (startX, startY, startZ, index) => {
    let px = startX;
    let py = startY;
    let pz = startZ;
    for (let step = 0; step < plan.steps; step++) {
      const angle = Math.atan2(pz, px) / (2 * Math.PI);
      const column = ((angle < 0 ? angle + 1 : angle) * WIND_WIDTH) | 0;
      const row = Math.min(WIND_WIDTH / 2 - 1, ((0.5 - Math.asin(py) / Math.PI) * (WIND_WIDTH / 2)) | 0);
      const at = (row * WIND_WIDTH + (column % WIND_WIDTH)) * 3;
      px -= wind[at] * STEP;
      py -= wind[at + 1] * STEP;
      pz -= wind[at + 2] * STEP;
      const length = 1 / Math.sqrt(px * px + py * py + pz * pz);
      px *= length;
      py *= length;
      pz *= length;
    }
    x.data[index] = px;
    y.data[index] = py;
    z.data[index] = pz;
  });
  return width === WIND_WIDTH
    ? { x, y, z }
    : { x: resized(x, width), y: resized(y, width), z: resized(z, width) };
}

/** Places whirls apart from each other, within the given latitudes (as shares of the pole's height). */
export function scatterWhirls(
  seed: number,
  count: number,
  sizes: readonly [number, number],
  lowest = 0,
  highest = 0.9,
): Whirl[] {
  const random = randomFrom(seed);
  const whirls: Whirl[] = [];
  for (let attempt = 0; attempt < count * 30 && whirls.length < count; attempt++) {
    const north = random() < 0.5 ? 1 : -1;
    const y = north * (lowest + (highest - lowest) * random());
    const angle = random() * 2 * Math.PI;
    const ring = Math.sqrt(1 - y * y);
    const size = sizes[0] + (sizes[1] - sizes[0]) * random() ** 2;
    const whirl = {
      x: ring * Math.cos(angle),
      y,
      z: ring * Math.sin(angle),
      size,
      spin: north * (0.8 + 0.5 * random()),
    };
    const crowded = whirls.some((other) => {
      const apart = Math.hypot(other.x - whirl.x, other.y - whirl.y, other.z - whirl.z);
      return apart < (other.size + size) * 1.6;
    });
    if (!crowded) whirls.push(whirl);
  }
  return whirls;
}

/** Velocity at each pixel: the flow along the contour lines of a hilly stream function, and the jets. */
function windOf({ seed, stir, scale, jet, whirls = [] }: WindPlan): Float32Array {
  const noise = createNoise(seed);
  const stream = layerOf(WIND_WIDTH, (x, y, z) => {
    let value = (stir / scale) * layered(noise, x * scale, y * scale * 1.4, z * scale, 3, 0.36);
    for (const whirl of whirls) {
      const apart = (x - whirl.x) ** 2 + (y - whirl.y) ** 2 + (z - whirl.z) ** 2;
      const reach = whirl.size * whirl.size;
      if (apart < reach * 9) value += whirl.spin * whirl.size * Math.exp(-apart / reach);
    }
    return value;
  });
  const wind = new Float32Array(stream.data.length * 3);
  const rows = stream.height;
  const step = (2 * Math.PI) / WIND_WIDTH;
  everyPlace(WIND_WIDTH, (x, y, z, index, latitude) => {
    const row = (index / WIND_WIDTH) | 0;
    const column = index - row * WIND_WIDTH;
    const ring = Math.max(0.05, Math.cos(latitude));
    const east = stream.data[row * WIND_WIDTH + ((column + 1) % WIND_WIDTH)];
    const west = stream.data[row * WIND_WIDTH + ((column + WIND_WIDTH - 1) % WIND_WIDTH)];
    const north = stream.data[Math.max(0, row - 1) * WIND_WIDTH + column];
    const south = stream.data[Math.min(rows - 1, row + 1) * WIND_WIDTH + column];
    const eastward = -(north - south) / (2 * step) + (jet ? jet(latitude) : 0);
    const northward = (east - west) / (2 * step * ring);
    // East is the direction (−z, 0, x) on the ring; north rises along the meridian.
    const ringX = x / ring;
    const ringZ = z / ring;
    wind[index * 3] = -ringZ * eastward - ringX * y * northward;
    wind[index * 3 + 1] = ring * northward;
    wind[index * 3 + 2] = ringX * eastward - ringZ * y * northward;
  });
  return wind;
}
