import type { FleetRows, ModelRow } from '../../../src/render3d/model-list';
import { type Asset, randomFrom, seedOf } from '../../asset';
import { type Finish, finished } from './bevel';
import { modelFile, type Vertex } from './model-file';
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

/**
 * Vertices go where they are seen: escorts fill the map by the dozen, a giant fills the screen alone.
 */
export const VERTICES = { escort: 4000, middle: 8500, large: 16000, giant: 20000 } as const;
const BY_HULL = [
  VERTICES.escort,
  VERTICES.escort,
  VERTICES.middle,
  VERTICES.large,
  VERTICES.giant,
  VERTICES.middle,
  VERTICES.escort,
  VERTICES.large,
  VERTICES.escort,
] as const;

const FRAME_FILL = 0.9;
/** Plates may get so much smaller than designed, where vertices are left. */
const FINEST = 0.3;
const COARSEST = 60;
/** The share of a ship's vertices that its volumes and their bevels may take; plates get the rest. */
const VOLUMES = 0.7;

export function shipAssets(rows: FleetRows, designs: FleetDesigns): Asset[] {
  return [
    ...designs.hulls.map((design, key) => modelAsset(rows.корпуса[key]!, design, BY_HULL[key])),
    modelAsset(rows.грузовик, designs.cargo, VERTICES.middle),
    modelAsset(rows.станция, designs.station, VERTICES.giant),
  ];
}

export function modelAsset(row: ModelRow, design: Design, most: number): Asset {
  return {
    out: row.файл,
    make: (seed) =>
      modelFile(
        row.данные,
        placed(lit(withinLimit(design(), seed, row.имя.includes('станция'), most), seed, !!row.осьZ), row),
      ),
  };
}

/** The starboard half, with larger plates where a design would otherwise have too many vertices. */
function withinLimit(parts: readonly Part[], seed: number, isBase: boolean, most: number): Solid {
  const solids = volumes(parts, isBase, most * VOLUMES);
  const half = (coarser: number) =>
    solids.flatMap((solid, index) => {
      const { plating } = parts[index]!;
      return plating ? clad(solid, plating, randomFrom(seed + index * 7919), coarser, isBase) : solid;
    });
  // Part of the faces turns out to be buried, others are cut; how many is known only afterwards.
  let share = 1;
  let shortestCut = SHORTEST_CUT * (VERTICES.giant / most) ** 0.25;
  let best: Solid | undefined;
  for (let tries = 0; tries < 9; tries++) {
    let coarser = FINEST;
    let whole = half(coarser);
    while (verticesOf(whole) * share > most && coarser < COARSEST) {
      coarser *= 1.09;
      whole = half(coarser);
    }
    if (coarser >= COARSEST) shortestCut *= 1.6;
    const seen = visible(whole, shortestCut);
    const count = verticesOf(seen);
    if (count <= most) {
      if (coarser === FINEST || count > most * 0.93) return seen;
      if (!best || count > verticesOf(best)) best = seen;
    }
    share = (count / verticesOf(whole)) * 1.02;
  }
  if (best) return best;
  throw new Error('a design with too many vertices even without plates');
}

/** The finished parts; short edges stay sharp where bevels for all would cost too much. */
function volumes(parts: readonly Part[], isBase: boolean, most: number): Solid[] {
  const halves = parts.map((part) => starboardHalf(part.solid));
  const size = Math.max(...halves.flat().flatMap(({ corners }) => corners.map(({ p }) => length(p))));
  for (let shortest = 0; ; shortest = shortest * 1.5 + size * 0.02) {
    const solids = halves.map((solid, index) => finished(solid, parts[index]!, isBase, shortest));
    if (shortest > size || solids.reduce((sum, solid) => sum + verticesOf(solid), 0) <= most) return solids;
  }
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

/** Drops the faces buried in other parts, which no eye and no light reaches. */
function visible(half: Solid, shortestCut: number): Solid {
  const { tree, size } = surroundings(half);
  const isHidden = (one: Face, { p, n }: Corner) => isBuried(tree, aboveSeam(one, p, n), n, size * 3);
  const lightAt = (one: Face, { p, n }: Corner) => openness(tree, aboveSeam(one, p, n), n, size * 0.35, 16);
  return half
    .flatMap((one) =>
      one.paint.glow || one.paint.isThin ? [one] : cutAtShadows(one, size * shortestCut, lightAt),
    )
    .filter((one) => {
      if (one.paint.glow) return true;
      const centre = { p: middleOf(one), n: one.corners[0]!.n };
      return !isHidden(one, centre) || !innerCorners(one).every((corner) => isHidden(one, corner));
    });
}

/** Corners that touch a neighbour would lie in its dark: light is measured a little inside the face. */
function innerCorners(one: Face): Corner[] {
  const middle = middleOf(one);
  return one.corners.map((corner) => ({ ...corner, p: between(corner.p, middle, INSIDE) }));
}

const INSIDE = 0.08;
/** On a giant, faces with sides shorter than this share of it aren't cut for the sake of a shadow. */
const SHORTEST_CUT = 0.07;
const STRAYING = 0.13;

/**
 * Light is known at corners only. Where it is not in between what it is at both ends of a face, a shadow
 * would smear over all of it: such a face is cut in the middle.
 */
function cutAtShadows(one: Face, shortest: number, lightAt: (one: Face, at: Corner) => number): Face[] {
  const longest = longestEdge(one);
  const long = length(longest);
  if (long < shortest) return [one];
  const along = ({ p }: Corner) => dot(p, longest) / long;
  const inner = innerCorners(one);
  const reach = inner.map(along);
  const [from, to] = [Math.min(...reach), Math.max(...reach)];
  const middle = (from + to) / 2;
  const ends = inner.map((corner) => ({ at: along(corner), light: lightAt(one, corner) }));
  const lightNear = (end: number) => {
    const near = ends.filter(({ at }) => Math.abs(at - end) < (to - from) * 0.3);
    return near.reduce((sum, { light }) => sum + light, 0) / near.length;
  };
  const here = lightAt(one, { p: middleOf(one), n: one.corners[0]!.n });
  if (Math.abs(here - (lightNear(from) + lightNear(to)) / 2) < STRAYING) return [one];
  const halves = [(corner: Corner) => middle - along(corner), (corner: Corner) => along(corner) - middle];
  return halves
    .map((side) => ({ ...one, corners: keepSide(one.corners, side) }))
    .flatMap((part) => (part.corners.length >= 3 ? cutAtShadows(part, shortest, lightAt) : []));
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
    const shaded = face.corners.map(({ p, n, glow = face.paint.glow ?? 0, colour, tone = 1 }): Vertex => {
      if (glow > 0) return { p, n, colour: colour ?? face.paint.colour, glow };
      // Measured a little inside the face, or corners that touch a neighbour would turn black.
      const light = face.paint.isThin ? 0.94 : open(aboveSeam(face, between(p, middle, INSIDE), n), n);
      // The game's own light hardly tells a deck from a flank, and would burn the bow out.
      const sky = fromBothEnds
        ? 0.8 + 0.5 * Math.abs(n[1])
        : 0.8 + 0.24 * n[1] - 0.16 * Math.max(0, -n[0]) ** 2;
      const dirt = 1 - 0.3 * dust(scale(p, 9 / size)) * dust(scale(p, 40 / size));
      const shade = face.tone * tone * sky * dirt * (0.1 + 1.1 * light ** 1.7);
      return { p, n, colour: dimmed(scale(colour ?? underside(face.paint, n), shade), n), glow };
    });
    for (let i = 2; i < shaded.length; i++) vertices.push(shaded[0]!, shaded[i - 1]!, shaded[i]!);
  }
  const port = vertices.map((one) => ({ ...one, p: mirror(one.p), n: mirror(one.n) }));
  for (let i = 0; i < port.length; i += 3) [port[i + 1], port[i + 2]] = [port[i + 2]!, port[i + 1]!];
  return [...vertices, ...port];
}

/** What is brighter than this keeps its hue but loses light. */
const KNEE = 0.62;
/** The brightest that a deck can be before the map's sun washes it out. */
const BRIGHTEST = 0.84;
/** Faces leaning so far from the vertical turn to the map's sun on some course and glint. */
const GLINT_ANGLE = 0.56;

function dimmed(colour: V3, n: V3): V3 {
  const most = Math.max(...colour);
  if (most <= KNEE) return colour;
  const lean = (Math.acos(Math.min(1, Math.abs(n[1]))) - GLINT_ANGLE) / 0.26;
  const room = BRIGHTEST - 0.2 * Math.exp(-lean * lean) - KNEE;
  return scale(colour, (KNEE + room * (1 - Math.exp((KNEE - most) / room))) / most);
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
