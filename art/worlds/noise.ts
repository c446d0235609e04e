import { randomFrom } from '../asset';

/** Smooth seeded randomness in space, the clay that every surface and sky is made of. */
export type Noise = (x: number, y: number, z: number) => number;

const GRADIENTS = new Float64Array(
  [
    [1, 1, 0],
    [-1, 1, 0],
    [1, -1, 0],
    [-1, -1, 0],
    [1, 0, 1],
    [-1, 0, 1],
    [1, 0, -1],
    [-1, 0, -1],
    [0, 1, 1],
    [0, -1, 1],
    [0, 1, -1],
    [0, -1, -1],
  ].flat(),
);
const SKEW = 1 / 3;
const UNSKEW = 1 / 6;

/** Simplex noise between about −1 and 1. */
export function createNoise(seed: number): Noise {
  const order = shuffledBytes(seed);
  const corner = (hash: number, x: number, y: number, z: number): number => {
    const reach = 0.5 - x * x - y * y - z * z;
    if (reach <= 0) return 0;
    const at = (hash % 12) * 3;
    const near = reach * reach;
    return near * near * (GRADIENTS[at] * x + GRADIENTS[at + 1] * y + GRADIENTS[at + 2] * z);
  };
  return (x, y, z) => {
    const skew = (x + y + z) * SKEW;
    const i = Math.floor(x + skew);
    const j = Math.floor(y + skew);
    const k = Math.floor(z + skew);
    const back = (i + j + k) * UNSKEW;
    const x0 = x - i + back;
    const y0 = y - j + back;
    const z0 = z - k + back;
    // The two middle corners of the simplex follow from the order of the three coordinates.
    const xy = x0 >= y0;
    const yz = y0 >= z0;
    const xz = x0 >= z0;
    const i1 = xy && xz ? 1 : 0;
    const j1 = !xy && yz ? 1 : 0;
    const k1 = 1 - i1 - j1;
    const i2 = xy || xz ? 1 : 0;
    const j2 = !xy || yz ? 1 : 0;
    const k2 = 2 - i2 - j2;
    const a = i & 255;
    const b = j & 255;
    const c = k & 255;
    return (
      74 *
      (corner(order[a + order[b + order[c]]], x0, y0, z0) +
        corner(
          order[a + i1 + order[b + j1 + order[c + k1]]],
          x0 - i1 + UNSKEW,
          y0 - j1 + UNSKEW,
          z0 - k1 + UNSKEW,
        ) +
        corner(
          order[a + i2 + order[b + j2 + order[c + k2]]],
          x0 - i2 + 2 * UNSKEW,
          y0 - j2 + 2 * UNSKEW,
          z0 - k2 + 2 * UNSKEW,
        ) +
        corner(order[a + 1 + order[b + 1 + order[c + 1]]], x0 - 0.5, y0 - 0.5, z0 - 0.5))
    );
  };
}

/** Layers of ever finer noise: clouds, plains, stains. Between about −1 and 1. */
export function layered(noise: Noise, x: number, y: number, z: number, layers: number, gain = 0.5): number {
  let sum = 0;
  let whole = 0;
  let share = 1;
  let scale = 1;
  for (let layer = 0; layer < layers; layer++) {
    // The offset keeps the layers' grids from lying on one another at the origin.
    const shift = layer * 17.31;
    sum += share * noise(x * scale + shift, y * scale - shift, z * scale + shift);
    whole += share;
    share *= gain;
    scale *= 2.03;
  }
  return sum / whole;
}

/** Layered noise folded into sharp crests: mountain chains, cracks, filaments. Between 0 and 1. */
export function ridged(noise: Noise, x: number, y: number, z: number, layers: number, gain = 0.5): number {
  let sum = 0;
  let whole = 0;
  let share = 1;
  let scale = 1;
  let keep = 1;
  for (let layer = 0; layer < layers; layer++) {
    const shift = layer * 11.73;
    const crest = 1 - Math.abs(noise(x * scale - shift, y * scale + shift, z * scale + shift));
    const height = crest * crest * keep;
    sum += share * height;
    whole += share;
    // Fine crests stand on coarse ones only, so valleys stay smooth.
    keep = Math.min(1, height * 1.6);
    share *= gain;
    scale *= 2.07;
  }
  return sum / whole;
}

/** What `Cells` finds around a point. */
export interface CellHit {
  /** Distance to the nearest and to the second nearest seed point. */
  near: number;
  next: number;
  /** A random number of the nearest cell, 0..1. */
  id: number;
  /** The way from the point to the nearest seed point. */
  x: number;
  y: number;
  z: number;
}

export const emptyHit = (): CellHit => ({ near: 0, next: 0, id: 0, x: 0, y: 0, z: 0 });

export type Cells = (x: number, y: number, z: number, hit: CellHit) => void;

/** Space cut into irregular cells: plates, crystals, granules. One seed point in every unit cube. */
export function createCells(seed: number): Cells {
  const order = shuffledBytes(seed);
  const random = randomFrom(seed ^ 0x5bd1e995);
  const offsets = new Float64Array(256 * 4).map(() => random());
  return (x, y, z, hit) => {
    const ix = Math.floor(x);
    const iy = Math.floor(y);
    const iz = Math.floor(z);
    let near = 9;
    let next = 9;
    let id = 0;
    for (let dz = -1; dz <= 1; dz++) {
      for (let dy = -1; dy <= 1; dy++) {
        for (let dx = -1; dx <= 1; dx++) {
          const hash = order[((ix + dx) & 255) + order[((iy + dy) & 255) + order[(iz + dz) & 255]]] * 4;
          const px = ix + dx + offsets[hash] - x;
          const py = iy + dy + offsets[hash + 1] - y;
          const pz = iz + dz + offsets[hash + 2] - z;
          const distance = px * px + py * py + pz * pz;
          if (distance < near) {
            next = near;
            near = distance;
            id = offsets[hash + 3];
            hit.x = px;
            hit.y = py;
            hit.z = pz;
          } else if (distance < next) next = distance;
        }
      }
    }
    hit.near = Math.sqrt(near);
    hit.next = Math.sqrt(next);
    hit.id = id;
  };
}

/** A shuffled row of the numbers 0..255, repeated so that two of them added stay inside. */
function shuffledBytes(seed: number): Uint8Array {
  const random = randomFrom(seed);
  const bytes = Uint8Array.from({ length: 256 }, (_, index) => index);
  for (let last = 255; last > 0; last--) {
    const other = Math.floor(random() * (last + 1));
    [bytes[last], bytes[other]] = [bytes[other], bytes[last]];
  }
  const repeated = new Uint8Array(768);
  for (let index = 0; index < repeated.length; index++) repeated[index] = bytes[index & 255];
  return repeated;
}
