import type { FleetRows, ModelRow } from '../../../src/render3d/model-list';
import { type Asset, randomFrom, seedOf } from '../../asset';
import { type Finish, finished } from './bevel';
import { modelFile } from './model-file';
import { isBuried, openness, type RayTree, rayTree } from './occlusion';
import { type Plating, plated } from './plating';
import {
  type Corner,
  type Face,
  keepSide,
  longestEdge,
  middleOf,
  type Paint,
  type Solid,
  starboardHalf,
} from './solid';
import { add, between, dot, length, scale, sub, type V3 } from './vector';

/** From a list of parts to a model file: bevels, plates, baked light, the mirrored half, size. */
export interface Part extends Finish {
  readonly solid: Solid;
  readonly plating?: Plating;
}

export type Design = () => readonly Part[];

export interface FleetDesigns {
  /** By hull key, 0 to 8. */
  readonly hulls: readonly Design[];
  readonly cargo: Design;
  readonly station: Design;
}

export interface Vertex {
  readonly p: V3;
  readonly n: V3;
  readonly colour: V3;
  readonly glow: number;
}

/** So many vertices that a whole fleet still fits a phone. */
export const MOST_VERTICES = 15000;

const FRAME_FILL = 0.9;
/** Plates may get so much smaller than designed, where vertices are left. */
const FINEST = 0.3;

export function shipAssets(rows: FleetRows, designs: FleetDesigns): Asset[] {
  return [
    ...designs.hulls.map((design, key) => modelAsset(rows.корпуса[key]!, design)),
    modelAsset(rows.грузовик, designs.cargo),
    modelAsset(rows.станция, designs.station),
  ];
}

export function modelAsset(row: ModelRow, design: Design): Asset {
  return {
    out: row.файл,
    make: (seed) =>
      modelFile(
        row.данные,
        placed(lit(withinLimit(design(), seed, row.имя.includes('станция')), seed, !!row.осьZ), row),
      ),
  };
}

/** The starboard half, with larger plates where a design would otherwise have too many vertices. */
function withinLimit(parts: readonly Part[], seed: number, isBase: boolean): Solid {
  const solids = parts.map((part) => finished(starboardHalf(part.solid), part, isBase));
  const half = (coarser: number) =>
    solids.flatMap((solid, index) => {
      const { plating } = parts[index]!;
      return plating ? clad(solid, plating, randomFrom(seed + index * 7919), coarser, isBase) : solid;
    });
  // Part of the faces turns out to be buried; how many is known only afterwards.
  let share = 1;
  let best: Solid | undefined;
  for (let tries = 0; tries < 7; tries++) {
    let coarser = FINEST;
    let whole = half(coarser);
    while (verticesOf(whole) * share > MOST_VERTICES && coarser < 60) {
      coarser *= 1.09;
      whole = half(coarser);
    }
    const seen = visible(whole);
    const count = verticesOf(seen);
    if (count <= MOST_VERTICES) {
      if (coarser === FINEST || count > MOST_VERTICES * 0.93) return seen;
      if (!best || count > verticesOf(best)) best = seen;
    }
    share = (count / verticesOf(whole)) * 1.02;
  }
  if (best) return best;
  throw new Error('a design with too many vertices even without plates');
}

function verticesOf(half: Solid): number {
  return half.reduce((sum, { corners }) => sum + 6 * (corners.length - 2), 0);
}

const UNSEEN: Partial<Plating> = { size: 2.4, machinery: 0.3, fine: 0, vents: 0 };

function clad(solid: Solid, plating: Plating, random: () => number, coarser: number, isBase: boolean): Solid {
  // Ships are seen from above; the plates saved below go where they are looked at.
  const below = isBase ? plating.below : { ...UNSEEN, ...plating.below };
  return plated(solid, { ...plating, below }, coarser, random);
}

/**
 * Drops the faces buried in other parts, which no eye and no light reaches, and cuts the long ones
 * whose end is buried: otherwise the darkness there would run along the whole face.
 */
function visible(half: Solid): Solid {
  const { tree, size } = surroundings(half);
  return half.flatMap((one) => {
    if (one.paint.glow) return [one];
    const centre = { p: middleOf(one), n: one.corners[0]!.n };
    const inward = one.corners.map(({ p, n }) => ({ p: between(p, centre.p, 0.1), n }));
    const isHidden = ({ p, n }: Corner) => isBuried(tree, aboveSeam(one, p, n), n, size * 3);
    if (isHidden(centre) && inward.every(isHidden)) return [];
    const longest = longestEdge(one);
    if (length(longest) < size * 0.16) return [one];
    const lightAt = ({ p, n }: Corner) => openness(tree, aboveSeam(one, p, n), n, size, 14);
    return withoutDarkEnds(one, longest, inward.map(lightAt), lightAt(centre));
  });
}

/** What can stand in the way of light: both halves of the ship. */
function surroundings(half: Solid): { tree: RayTree; size: number } {
  const corners = half.flatMap((one) => triangles(one).flat());
  return { tree: rayTree([...corners, ...corners.map(mirror)]), size: Math.max(...corners.map(length)) };
}

/** The floor of seams gets the light of the plates around it. */
function aboveSeam({ under }: Face, p: V3, n: V3): V3 {
  return under ? add(p, scale(n, under * 4)) : p;
}

const BURIED_END = 0.14;

function withoutDarkEnds(one: Face, longest: V3, ends: readonly number[], open: number): Face[] {
  const { corners } = one;
  const long = length(longest);
  const reach = corners.map(({ p }) => dot(p, longest) / long);
  const [from, to] = [Math.min(...reach), Math.max(...reach)];
  const darkest = (at: number) => Math.min(...ends.filter((_, i) => Math.abs(reach[i]! - at) < long * 0.3));
  const isDark = (at: number) => darkest(at) < open - 0.3;
  const cuts = [
    ...(isDark(from) ? [from + (to - from) * BURIED_END] : []),
    ...(isDark(to) ? [to - (to - from) * BURIED_END] : []),
  ];
  const borders = [from - 1, ...cuts, to + 1];
  return cuts.length === 0
    ? [one]
    : borders.slice(1).map((end, i) => {
        const along = (corner: Corner) => dot(corner.p, longest) / long;
        const after = keepSide(corners, (corner) => along(corner) - borders[i]!);
        return { ...one, corners: keepSide(after, (corner) => end - along(corner)) };
      });
}

/**
 * Bakes what the game's simple light can't do: contact shadows, a darker belly, dust and wear. Bases that
 * turn about model Z show their underside in pictures and their deck on the map.
 */
function lit(half: Solid, seed: number, fromBothEnds: boolean): Vertex[] {
  const { tree, size } = surroundings(half);
  const reach = size * 0.35;
  const known = new Map<string, number>();
  const open = (p: V3, n: V3): number => {
    const key = [...p.map((v) => Math.round((v / size) * 3000)), ...n.map((v) => Math.round(v * 6))].join();
    const value = known.get(key) ?? openness(tree, p, n, reach);
    known.set(key, value);
    return value;
  };
  const dust = noise(seed);
  const vertices: Vertex[] = [];
  for (const face of half) {
    const middle = middleOf(face);
    const shaded = face.corners.map(({ p, n, glow = face.paint.glow ?? 0, colour }): Vertex => {
      if (glow > 0) return { p, n, colour: colour ?? face.paint.colour, glow };
      // Measured a little inside the face, or corners that touch a neighbour would turn black.
      const light = open(aboveSeam(face, between(p, middle, 0.08), n), n);
      // The game's own light hardly tells a deck from a flank, and would burn the bow out.
      const sky = fromBothEnds
        ? 0.8 + 0.5 * Math.abs(n[1])
        : 0.8 + 0.24 * n[1] - 0.16 * Math.max(0, -n[0]) ** 2;
      const dirt = 1 - 0.3 * dust(scale(p, 9 / size)) * dust(scale(p, 40 / size));
      const shade = face.tone * sky * dirt * (0.1 + 1.1 * light ** 1.7);
      return { p, n, colour: scale(colour ?? underside(face.paint, n), shade), glow };
    });
    for (let i = 2; i < shaded.length; i++) vertices.push(shaded[0]!, shaded[i - 1]!, shaded[i]!);
  }
  const port = vertices.map((one) => ({ ...one, p: mirror(one.p), n: mirror(one.n) }));
  for (let i = 0; i < port.length; i += 3) [port[i + 1], port[i + 2]] = [port[i + 2]!, port[i + 1]!];
  return [...vertices, ...port];
}

function underside({ colour, belly }: Paint, n: V3): V3 {
  return belly ? between(colour, belly, Math.min(1, Math.max(0, 0.35 - n[1]))) : colour;
}

/** Turns a finished ship into its file's axes and to the size its registered scale expects. */
function placed(vertices: readonly Vertex[], row: ModelRow): Vertex[] {
  const low = [0, 1, 2].map((axis) => Math.min(...vertices.map(({ p }) => p[axis]!)));
  const high = [0, 1, 2].map((axis) => Math.max(...vertices.map(({ p }) => p[axis]!)));
  const centre: V3 = [(low[0]! + high[0]!) / 2, (low[1]! + high[1]!) / 2, (low[2]! + high[2]!) / 2];
  const extent = Math.max(...vertices.map(({ p }) => length(sub(p, centre))));
  const factor = FRAME_FILL / row.масштаб / extent;
  const deckUp = !row.крен && !row.осьZ;
  const turn = (v: V3): V3 => {
    if (deckUp) return v;
    return row.переворот ? [v[0], v[2], -v[1]] : [v[0], -v[2], v[1]];
  };
  return vertices.map((one) => ({ ...one, p: turn(scale(sub(one.p, centre), factor)), n: turn(one.n) }));
}

function triangles({ corners }: Face): V3[][] {
  return corners.slice(2).map((corner, i) => [corners[0]!.p, corners[i + 1]!.p, corner.p]);
}

function mirror(v: V3): V3 {
  return [v[0], v[1], -v[2]];
}

/** Smooth noise in 0..1, stretched along the ship like streaks of wear. */
function noise(seed: number): (at: V3) => number {
  const cell = (x: number, y: number, z: number) => randomFrom(seedOf(`${seed},${x},${y},${z}`))();
  const ease = (t: number) => t * t * (3 - 2 * t);
  return (at) => {
    const p = [at[0] * 0.4, at[1], at[2]];
    const [x, y, z] = p.map(Math.floor) as [number, number, number];
    const [tx, ty, tz] = [ease(p[0]! - x), ease(p[1]! - y), ease(p[2]! - z)];
    let sum = 0;
    for (let corner = 0; corner < 8; corner++) {
      const [i, j, k] = [corner & 1, (corner >> 1) & 1, corner >> 2];
      const weight = (i ? tx : 1 - tx) * (j ? ty : 1 - ty) * (k ? tz : 1 - tz);
      sum += weight * cell(x + i, y + j, z + k);
    }
    return sum;
  };
}
