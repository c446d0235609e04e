import { cross, sub, unit, type V3 } from './vector';

/**
 * How open the sky is above a point, by casting rays against all triangles of the ship. Most of a
 * shipyard's time goes by here, so boxes and triangles lie flat in memory.
 */
export interface RayTree {
  /** Nine numbers a triangle: a corner and the two edges from it. */
  readonly triangles: Float32Array;
  /** Six numbers a box: its least and its greatest corner. */
  readonly boxes: Float32Array;
  /** Two numbers a box: for a branch its two children, for a leaf −1 − its first triangle and their end. */
  readonly links: Int32Array;
}

const LEAF_SIZE = 4;
const RAYS = 40;
/** What stands out less than this share of the reach throws no shadow worth a vertex. */
const FLUSH = 0.02;

/** `corners` holds three points a triangle. */
export function rayTree(corners: readonly V3[]): RayTree {
  const count = Math.floor(corners.length / 3);
  const middles = [0, 1, 2].map((axis) =>
    Float32Array.from({ length: count }, (_, t) => {
      const [a, b, c] = [corners[3 * t]!, corners[3 * t + 1]!, corners[3 * t + 2]!];
      return a[axis]! + b[axis]! + c[axis]!;
    }),
  );
  const order = Int32Array.from({ length: count }, (_, i) => i);
  const boxes: number[] = [];
  const links: number[] = [];

  const grow = (from: number, to: number): number => {
    const low = [Infinity, Infinity, Infinity];
    const high = [-Infinity, -Infinity, -Infinity];
    for (let i = 3 * from; i < 3 * to; i++) {
      const p = corners[3 * order[Math.floor(i / 3)]! + (i % 3)]!;
      for (let axis = 0; axis < 3; axis++) {
        low[axis] = Math.min(low[axis]!, p[axis]!);
        high[axis] = Math.max(high[axis]!, p[axis]!);
      }
    }
    const place = links.length / 2;
    boxes.push(...low, ...high);
    links.push(-1 - from, to);
    if (to - from > LEAF_SIZE) {
      const sizes = low.map((value, axis) => high[axis]! - value);
      const middle = middles[sizes.indexOf(Math.max(...sizes))]!;
      order.subarray(from, to).sort((a, b) => middle[a]! - middle[b]!);
      const half = (from + to) >> 1;
      links[2 * place] = grow(from, half);
      links[2 * place + 1] = grow(half, to);
    }
    return place;
  };
  if (count > 0) grow(0, count);

  const triangles = new Float32Array(count * 9);
  order.forEach((t, i) => {
    const [a, b, c] = [corners[3 * t]!, corners[3 * t + 1]!, corners[3 * t + 2]!];
    triangles.set([...a, ...sub(b, a), ...sub(c, a)], i * 9);
  });
  return { triangles, boxes: Float32Array.from(boxes), links: Int32Array.from(links) };
}

/** 1 under an open sky, 0 in a closed box. Near obstacles count fully, those at `reach` not at all. */
export function openness(tree: RayTree, at: V3, normal: V3, reach: number, rays = RAYS): number {
  return overSky(tree, at, normal, reach, reach * FLUSH, rays, (free) => free ** 0.7);
}

/** Whether no ray at all gets out: the point lies inside another part. */
export function isBuried(tree: RayTree, at: V3, normal: V3, reach: number): boolean {
  return overSky(tree, at, normal, reach, reach * 0.004, 14, (free) => (free < 1 ? 0 : 1)) === 0;
}

/** Adds up what `worth` makes of each ray's free way from `off` above the point, as a share of `reach`. */
function overSky(
  tree: RayTree,
  at: V3,
  normal: V3,
  reach: number,
  off: number,
  rays: number,
  worth: (free: number) => number,
): number {
  const n = unit(normal);
  const u = unit(cross(Math.abs(n[1]) < 0.9 ? [0, 1, 0] : [1, 0, 0], n));
  const v = cross(n, u);
  const [x, y, z] = [at[0] + n[0] * off, at[1] + n[1] * off, at[2] + n[2] * off];
  let open = 0;
  for (let i = 0; i < rays; i++) {
    // A spiral of directions, denser toward the normal.
    const height = Math.sqrt(1 - (i + 0.5) / rays);
    const wide = Math.sqrt(1 - height * height);
    const a = wide * Math.cos(i * 2.399963);
    const b = wide * Math.sin(i * 2.399963);
    const dx = n[0] * height + u[0] * a + v[0] * b;
    const dy = n[1] * height + u[1] * a + v[1] * b;
    const dz = n[2] * height + u[2] * a + v[2] * b;
    open += worth(firstHit(tree, x, y, z, dx, dy, dz, reach) / reach);
  }
  return open / rays;
}

const stack = new Int32Array(128);

/** The way from a point along a direction to the first triangle, `reach` when there is none nearer. */
export function firstHit(
  tree: RayTree,
  x: number,
  y: number,
  z: number,
  dx: number,
  dy: number,
  dz: number,
  reach: number,
): number {
  const { boxes, links, triangles: t } = tree;
  const ix = 1 / dx;
  const iy = 1 / dy;
  const iz = 1 / dz;
  let nearest = reach;
  let depth = 0;
  if (links.length > 0) stack[depth++] = 0;
  while (depth > 0) {
    const node = stack[--depth]!;
    const box = node * 6;
    const ax = (boxes[box]! - x) * ix;
    const bx = (boxes[box + 3]! - x) * ix;
    const ay = (boxes[box + 1]! - y) * iy;
    const by = (boxes[box + 4]! - y) * iy;
    const az = (boxes[box + 2]! - z) * iz;
    const bz = (boxes[box + 5]! - z) * iz;
    const near = Math.max(Math.min(ax, bx), Math.min(ay, by), Math.min(az, bz), 0);
    const far = Math.min(Math.max(ax, bx), Math.max(ay, by), Math.max(az, bz), nearest);
    if (near > far) continue;
    const first = links[2 * node]!;
    const second = links[2 * node + 1]!;
    if (first >= 0) {
      stack[depth++] = first;
      stack[depth++] = second;
      continue;
    }
    for (let i = (-1 - first) * 9; i < second * 9; i += 9) {
      const px = dy * t[i + 8]! - dz * t[i + 7]!;
      const py = dz * t[i + 6]! - dx * t[i + 8]!;
      const pz = dx * t[i + 7]! - dy * t[i + 6]!;
      const scale = 1 / (t[i + 3]! * px + t[i + 4]! * py + t[i + 5]! * pz);
      const sx = x - t[i]!;
      const sy = y - t[i + 1]!;
      const sz = z - t[i + 2]!;
      const u = (sx * px + sy * py + sz * pz) * scale;
      if (!(u >= 0 && u <= 1)) continue;
      const qx = sy * t[i + 5]! - sz * t[i + 4]!;
      const qy = sz * t[i + 3]! - sx * t[i + 5]!;
      const qz = sx * t[i + 4]! - sy * t[i + 3]!;
      const v = (dx * qx + dy * qy + dz * qz) * scale;
      if (!(v >= 0 && u + v <= 1)) continue;
      const hit = (t[i + 6]! * qx + t[i + 7]! * qy + t[i + 8]! * qz) * scale;
      if (hit > 1e-6 && hit < nearest) nearest = hit;
    }
  }
  return nearest;
}
