import type { ModelHandle } from './model-handle';

/** The centre of a nozzle across the stern, as fractions of the model's extent. */
export interface Nozzle {
  readonly y: number;
  readonly z: number;
}

export interface ModelMeasure {
  /** The largest distance of a vertex from the centre of the bounding box. */
  readonly размах: number;
  readonly сопла: readonly Nozzle[];
  /** Where the stern ends along the course, as a fraction of the extent. */
  readonly кормаX: number;
}

const MIDDLE: readonly Nozzle[] = [{ y: 0, z: 0 }];
const NOZZLE_GLOW = 60;
/** Lit windows along the sides don't count, only the last tenth toward the stern. */
const STERN_SHARE = 0.1;
const JOINING_RADIUS = 0.07;
const LEAST_POINTS = 4;
const MOST_NOZZLES = 4;

/** Where a ship's flames stand: a model that shows no nozzles has one in the middle of its stern. */
export function flamePlaces(model: ModelHandle): readonly Nozzle[] {
  const nozzles = model.сопла();
  return nozzles.length ? nozzles : MIDDLE;
}

export function measureModel(
  positions: Float32Array,
  glow: Uint8Array,
  крен: number,
  доворот: number,
): ModelMeasure {
  const count = glow.length;
  const centre = boxCentre(positions);
  let farthest = 0;
  let bow = Infinity;
  let stern = -Infinity;
  const course = courseFrame(positions, centre, крен, доворот);
  for (let i = 0; i < count; i++) {
    const x = positions[3 * i]! - centre[0];
    const y = positions[3 * i + 1]! - centre[1];
    const z = positions[3 * i + 2]! - centre[2];
    farthest = Math.max(farthest, x * x + y * y + z * z);
    bow = Math.min(bow, course[3 * i]!);
    stern = Math.max(stern, course[3 * i]!);
  }
  const размах = Math.sqrt(farthest) || 1;
  const threshold = stern - (stern - bow) * STERN_SHARE;
  const glowing = clusterGlow(course, glow, threshold, размах * JOINING_RADIUS);
  const сопла = glowing
    .filter((cluster) => cluster.points >= LEAST_POINTS)
    .sort((a, b) => b.points - a.points)
    .slice(0, MOST_NOZZLES)
    .map(({ y, z }) => ({ y: y / размах, z: z / размах }));
  return { размах, сопла, кормаX: count ? stern / размах : 0.5 };
}

/** Positions as the ship flies: x along the course with the stern positive, y up, z sideways. */
function courseFrame(
  positions: Float32Array,
  centre: readonly [number, number, number],
  крен: number,
  доворот: number,
): Float32Array {
  const [cr, sr, cq, sq] = [Math.cos(крен), Math.sin(крен), Math.cos(доворот), Math.sin(доворот)];
  const course = new Float32Array(positions.length);
  for (let i = 0; i < positions.length; i += 3) {
    const x = positions[i]! - centre[0];
    const y = positions[i + 1]! - centre[1];
    const z = positions[i + 2]! - centre[2];
    const side = y * sr + z * cr;
    course[i] = x * cq - side * sq;
    course[i + 1] = y * cr - z * sr;
    course[i + 2] = x * sq + side * cq;
  }
  return course;
}

interface Cluster {
  y: number;
  z: number;
  points: number;
}

function clusterGlow(course: Float32Array, glow: Uint8Array, threshold: number, radius: number): Cluster[] {
  const clusters: Cluster[] = [];
  for (let i = 0; i < glow.length; i++) {
    if (glow[i]! < NOZZLE_GLOW || course[3 * i]! < threshold) continue;
    const y = course[3 * i + 1]!;
    const z = course[3 * i + 2]!;
    const near = clusters.find((cluster) => Math.hypot(cluster.y - y, cluster.z - z) < radius);
    if (near) {
      near.points++;
      near.y += (y - near.y) / near.points;
      near.z += (z - near.z) / near.points;
    } else {
      clusters.push({ y, z, points: 1 });
    }
  }
  return clusters;
}

function boxCentre(positions: Float32Array): readonly [number, number, number] {
  const middle = (axis: number) => {
    let low = Infinity;
    let high = -Infinity;
    for (let i = axis; i < positions.length; i += 3) {
      low = Math.min(low, positions[i]!);
      high = Math.max(high, positions[i]!);
    }
    return low > high ? 0 : (low + high) / 2;
  };
  return [middle(0), middle(1), middle(2)];
}
