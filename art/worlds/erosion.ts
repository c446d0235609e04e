import { emptyLayer, type Layer } from './globe';

/**
 * Land as rain and rivers leave it: the ground rises where `uplift` says so, water finds its way to
 * the sea, and every stream cuts down in proportion to what it carries. Valleys, spurs and river
 * systems come out of that by themselves.
 */
export interface ErodedLand {
  /** 0 at the sea, about 1 on the highest summits. */
  readonly height: Layer;
  /** The water that passes each place, as a natural logarithm of the pixels it drains. */
  readonly flow: Layer;
}

const NEIGHBOURS = 8;
/** Keeps water moving across flats and filled hollows. */
const LEAST_FALL = 1e-5;
const CUTTING = 0.045;

export function erodedLand(uplift: Layer, isSea: (index: number) => boolean, steps: number): ErodedLand {
  const { width, height: rows } = uplift;
  const size = width * rows;
  const ground = new Float64Array(size);
  const level = new Float64Array(size);
  const order = new Int32Array(size);
  const towards = new Int32Array(size);
  const run = new Float64Array(size);
  const water = new Float64Array(size);
  const steps8 = neighbourSteps(width, rows);
  const sea = Uint8Array.from({ length: size }, (_, index) => (isSea(index) ? 1 : 0));
  let dry = 0;
  for (let step = 0; step < steps; step++) {
    for (let index = 0; index < size; index++) if (!sea[index]) ground[index] += uplift.data[index];
    dry = flood(ground, sea, steps8, level, order);
    steepestWays(level, order, dry, steps8, towards, run);
    gatherWater(order, dry, towards, steps8, water);
    for (let at = 0; at < dry; at++) {
      const index = order[at];
      const below = ground[towards[index]];
      const cut = (CUTTING * Math.sqrt(water[index])) / run[index];
      // A hollow below its outlet silts up instead of being cut deeper.
      ground[index] = ground[index] > below ? (ground[index] + cut * below) / (1 + cut) : below + LEAST_FALL;
    }
  }
  return { height: normalised(ground, width), flow: logarithm(water, sea, width) };
}

interface NeighbourSteps {
  readonly width: number;
  readonly rows: number;
  readonly columns: Int8Array;
  readonly lines: Int8Array;
  /** Distance to each of the neighbours, per row, since columns crowd towards the poles. */
  readonly distance: Float64Array;
  readonly area: Float64Array;
}

function neighbourSteps(width: number, rows: number): NeighbourSteps {
  const columns = Int8Array.from([1, -1, 0, 0, 1, 1, -1, -1]);
  const lines = Int8Array.from([0, 0, 1, -1, 1, -1, 1, -1]);
  const distance = new Float64Array(rows * NEIGHBOURS);
  const area = new Float64Array(rows);
  for (let row = 0; row < rows; row++) {
    area[row] = Math.max(0.1, Math.sin((Math.PI * (row + 0.5)) / rows));
    for (let side = 0; side < NEIGHBOURS; side++) {
      distance[row * NEIGHBOURS + side] = Math.hypot(columns[side] * area[row], lines[side]);
    }
  }
  return { width, rows, columns, lines, distance, area };
}

/** Fills hollows from the sea upwards; `order` then lists dry land so that outlets come first. */
function flood(
  ground: Float64Array,
  sea: Uint8Array,
  { width, rows, columns, lines }: NeighbourSteps,
  level: Float64Array,
  order: Int32Array,
): number {
  const queue = createQueue(ground.length);
  const seen = new Uint8Array(ground.length);
  for (let index = 0; index < ground.length; index++) {
    if (!sea[index]) continue;
    seen[index] = 1;
    level[index] = ground[index];
    queue.add(index, level[index]);
  }
  let count = 0;
  while (queue.size() > 0) {
    const index = queue.take();
    if (!sea[index]) order[count++] = index;
    const row = (index / width) | 0;
    const column = index - row * width;
    for (let side = 0; side < NEIGHBOURS; side++) {
      const line = row + lines[side];
      if (line < 0 || line >= rows) continue;
      const other = line * width + ((column + columns[side] + width) % width);
      if (seen[other]) continue;
      seen[other] = 1;
      level[other] = Math.max(ground[other], level[index] + LEAST_FALL);
      queue.add(other, level[other]);
    }
  }
  return count;
}

function steepestWays(
  level: Float64Array,
  order: Int32Array,
  count: number,
  { width, rows, columns, lines, distance }: NeighbourSteps,
  towards: Int32Array,
  run: Float64Array,
): void {
  for (let at = 0; at < count; at++) {
    const index = order[at];
    const row = (index / width) | 0;
    const column = index - row * width;
    let steepest = 0;
    for (let side = 0; side < NEIGHBOURS; side++) {
      const line = row + lines[side];
      if (line < 0 || line >= rows) continue;
      const other = line * width + ((column + columns[side] + width) % width);
      const length = distance[row * NEIGHBOURS + side];
      const fall = (level[index] - level[other]) / length;
      if (fall <= steepest) continue;
      steepest = fall;
      towards[index] = other;
      run[index] = length;
    }
  }
}

function gatherWater(
  order: Int32Array,
  count: number,
  towards: Int32Array,
  { width, area }: NeighbourSteps,
  water: Float64Array,
): void {
  water.fill(0);
  for (let at = count - 1; at >= 0; at--) {
    const index = order[at];
    water[index] += area[(index / width) | 0];
    water[towards[index]] += water[index];
  }
}

/** A binary heap of places by level, the lowest first. */
function createQueue(capacity: number) {
  const places = new Int32Array(capacity + 1);
  const keys = new Float64Array(capacity + 1);
  let count = 0;
  return {
    size: () => count,
    add(place: number, key: number): void {
      let at = ++count;
      while (at > 1 && keys[at >> 1] > key) {
        keys[at] = keys[at >> 1];
        places[at] = places[at >> 1];
        at >>= 1;
      }
      keys[at] = key;
      places[at] = place;
    },
    take(): number {
      const first = places[1];
      const key = keys[count];
      const place = places[count--];
      let at = 1;
      while (at * 2 <= count) {
        let child = at * 2;
        if (child < count && keys[child + 1] < keys[child]) child++;
        if (keys[child] >= key) break;
        keys[at] = keys[child];
        places[at] = places[child];
        at = child;
      }
      keys[at] = key;
      places[at] = place;
      return first;
    },
  };
}

/** Scales heights so that all but the very highest summits lie below 1. */
function normalised(ground: Float64Array, width: number): Layer {
  const layer = emptyLayer(width);
  const land = Float64Array.from(ground.filter((value) => value > 0)).sort();
  const top = land[Math.floor(land.length * 0.998)] || 1;
  for (let index = 0; index < ground.length; index++) layer.data[index] = Math.min(1.1, ground[index] / top);
  return layer;
}

function logarithm(water: Float64Array, sea: Uint8Array, width: number): Layer {
  const layer = emptyLayer(width);
  for (let index = 0; index < water.length; index++) {
    layer.data[index] = sea[index] ? 0 : Math.log(1 + water[index]);
  }
  return layer;
}
