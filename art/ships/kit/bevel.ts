import { type Corner, type Face, type Solid, samePlace } from './solid';
import { add, between, cross, dot, length, polygonNormal, scale, sub, unit, type V3 } from './vector';

/**
 * Hard edges get a narrow slanting strip that catches the light, soft ones a common normal. This is
 * what makes a hull of a few volumes look machined.
 */
export interface Finish {
  /** Width of the strips; 0 leaves edges sharp. */
  readonly bevel: number;
  /** Faces that meet at a smaller angle, in degrees, count as one curved surface. */
  readonly soft?: number;
}

const SOFT_ANGLE = 32;
/** A bevel never eats more than this share of an edge. */
const LARGEST_SHARE = 0.3;
const UNDERSIDE = -0.25;
const STRIP_TONE = 1.1;
/** Paint comes off at edges: so far toward bright metal. */
const BARE_METAL: V3 = [0.86, 0.85, 0.82];
const BARE_SHARE = 0.2;

interface Meeting {
  readonly face: number;
  readonly corner: number;
}

/** Edges between two faces that look down stay sharp unless the underside is to be seen, and short ones. */
export function finished(
  solid: Solid,
  { bevel, soft = SOFT_ANGLE }: Finish,
  isSeenFromBelow = false,
  shortest = 0,
): Solid {
  const limit = Math.cos((soft * Math.PI) / 180);
  const normals = solid.map(({ corners }) => unit(polygonNormal(corners.map(({ p }) => p))));
  const points = weld(solid);
  const smooth = smoothNormals(solid, normals, points, limit);
  if (bevel <= 0) return solid.map((face, f) => ({ ...face, corners: smooth[f]! }));

  const edges = edgeTable(points);
  const isHard = (f: number, i: number): boolean => {
    const other = neighbour(edges, points, f, i);
    if (other === undefined || dot(normals[f]!, normals[other]!) >= limit) return false;
    const { corners } = solid[f]!;
    if (length(sub(corners[i]!.p, corners[(i + 1) % corners.length]!.p)) < shortest) return false;
    return isSeenFromBelow || Math.max(normals[f]![1], normals[other]![1]) > UNDERSIDE;
  };
  const shrunk = solid.map((_, f) =>
    smooth[f]!.map((_, i) => pulledIn(smooth[f]!, normals[f]!, i, isHard, f, bevel)),
  );
  const faces: Face[] = solid.map((face, f) => ({ ...face, corners: shrunk[f]! }));
  return [
    ...faces,
    ...strips(solid, shrunk, edges, points, isHard),
    ...cornerPieces(solid, shrunk, points),
  ].filter(({ corners }) => corners.length >= 3);
}

/** Where a face's corner goes when its hard edges move inward by the width of the strip. */
function pulledIn(
  corners: readonly Corner[],
  normal: V3,
  i: number,
  isHard: (f: number, i: number) => boolean,
  f: number,
  width: number,
): Corner {
  const count = corners.length;
  const here = corners[i]!;
  const before = sub(corners[(i + count - 1) % count]!.p, here.p);
  const after = sub(corners[(i + 1) % count]!.p, here.p);
  const [hardBefore, hardAfter] = [isHard(f, (i + count - 1) % count), isHard(f, i)];
  if (!hardBefore && !hardAfter) return here;
  const [toBefore, toAfter] = [unit(before), unit(after)];
  // Along an edge shared with a soft neighbour both faces must arrive at the same point.
  const along = (edge: V3, direction: V3, by: number): V3 =>
    scale(direction, Math.min(by, Math.hypot(...edge) * LARGEST_SHARE));
  if (!hardBefore) return { ...here, p: add(here.p, along(before, toBefore, width)) };
  if (!hardAfter) return { ...here, p: add(here.p, along(after, toAfter, width)) };
  const sine = Math.max(0.35, Math.abs(dot(normal, cross(toAfter, toBefore))));
  const by = width / sine;
  return { ...here, p: add(add(here.p, along(before, toBefore, by)), along(after, toAfter, by)) };
}

function strips(
  solid: Solid,
  shrunk: readonly (readonly Corner[])[],
  edges: ReadonlyMap<string, Meeting>,
  points: readonly (readonly number[])[],
  isHard: (f: number, i: number) => boolean,
): Face[] {
  const result: Face[] = [];
  points.forEach((ids, f) => {
    ids.forEach((from, i) => {
      const to = ids[(i + 1) % ids.length]!;
      const back = edges.get(`${to}>${from}`);
      if (!back || back.face < f || !isHard(f, i)) return;
      const [mine, theirs] = [shrunk[f]!, shrunk[back.face]!];
      const corners = [
        mine[(i + 1) % ids.length]!,
        mine[i]!,
        theirs[(back.corner + 1) % theirs.length]!,
        theirs[back.corner]!,
      ];
      result.push(edgeFace(corners, lighter(solid[f]!, solid[back.face]!)));
    });
  });
  return result;
}

/** The small polygon left open where several strips meet. */
function cornerPieces(
  solid: Solid,
  shrunk: readonly (readonly Corner[])[],
  points: readonly (readonly number[])[],
): Face[] {
  const meetings = new Map<number, Meeting[]>();
  points.forEach((ids, f) => {
    ids.forEach((id, corner) => {
      const list = meetings.get(id);
      if (list) list.push({ face: f, corner });
      else meetings.set(id, [{ face: f, corner }]);
    });
  });
  const result: Face[] = [];
  for (const list of meetings.values()) {
    const distinct: Corner[] = [];
    for (const { face, corner } of list) {
      const one = shrunk[face]![corner]!;
      if (!distinct.some(({ p }) => samePlace(p, one.p))) distinct.push(one);
    }
    if (distinct.length >= 3) result.push(edgeFace(inOrder(distinct), solid[list[0]!.face]!));
  }
  return result;
}

function inOrder(corners: readonly Corner[]): Corner[] {
  let n: V3 = [0, 0, 0];
  let middle: V3 = [0, 0, 0];
  for (const corner of corners) {
    n = add(n, corner.n);
    middle = add(middle, scale(corner.p, 1 / corners.length));
  }
  const up = unit(n);
  const first = sub(corners[0]!.p, middle);
  const u = unit(sub(first, scale(up, dot(first, up))));
  const v = cross(up, u);
  const angle = ({ p }: Corner) => Math.atan2(dot(sub(p, middle), v), dot(sub(p, middle), u));
  return [...corners].sort((a, b) => angle(a) - angle(b));
}

/** The edge of a trench belongs to the armour above it. */
function lighter(a: Face, b: Face): Face {
  const light = ({ paint: { colour } }: Face) => colour[0] + colour[1] + colour[2];
  return light(a) < light(b) ? b : a;
}

function edgeFace(corners: readonly Corner[], like: Face): Face {
  const distinct = corners.filter((one, i) => !samePlace(one.p, corners[(i + 1) % corners.length]!.p));
  const { paint } = like;
  const wear = paint.wear ?? 1;
  return {
    corners: distinct,
    paint: { ...paint, colour: between(paint.colour, BARE_METAL, BARE_SHARE * Math.min(1, wear)) },
    plate: false,
    tone: like.tone * (1 + (STRIP_TONE - 1) * 2 * wear),
  };
}

function smoothNormals(
  solid: Solid,
  normals: readonly V3[],
  points: readonly (readonly number[])[],
  limit: number,
): Corner[][] {
  const around = new Map<number, number[]>();
  points.forEach((ids, f) => {
    for (const id of ids) {
      const list = around.get(id);
      if (list) list.push(f);
      else around.set(id, [f]);
    }
  });
  return solid.map(({ corners }, f) =>
    corners.map(({ p, glow, colour }, i) => {
      let sum: V3 = [0, 0, 0];
      for (const other of around.get(points[f]![i]!)!) {
        if (dot(normals[f]!, normals[other]!) >= limit) sum = add(sum, normals[other]!);
      }
      // On the middle plane the mirror image continues the surface.
      const n = unit(sum);
      return {
        glow,
        colour,
        p,
        n: Math.abs(p[2]) < 1e-5 && Math.abs(n[2]) < 0.5 ? unit([n[0], n[1], 0]) : n,
      };
    }),
  );
}

/** Gives corners in the same place one number. */
function weld(solid: Solid): number[][] {
  const ids = new Map<string, number>();
  return solid.map(({ corners }) =>
    corners.map(({ p }) => {
      const key = p.map((value) => Math.round(value * 2000)).join();
      const id = ids.get(key) ?? ids.size;
      ids.set(key, id);
      return id;
    }),
  );
}

function edgeTable(points: readonly (readonly number[])[]): Map<string, Meeting> {
  const edges = new Map<string, Meeting>();
  points.forEach((ids, face) => {
    ids.forEach((from, corner) => {
      edges.set(`${from}>${ids[(corner + 1) % ids.length]}`, { face, corner });
    });
  });
  return edges;
}

function neighbour(
  edges: ReadonlyMap<string, Meeting>,
  points: readonly (readonly number[])[],
  f: number,
  i: number,
): number | undefined {
  const ids = points[f]!;
  return edges.get(`${ids[(i + 1) % ids.length]}>${ids[i]}`)?.face;
}
