import { add, centreOf, cross, dot, length, polygonNormal, scale, sub, unit, type V3 } from './vector';

/**
 * Ships are built in one space: nose toward −X, deck toward +Y, and only the half with z ≥ 0; the
 * other half is its mirror image. A solid is a list of convex polygons, outsides counter-clockwise.
 */
export interface Paint {
  readonly colour: V3;
  /** What the colour turns to on the underside. */
  readonly belly?: V3;
  /** 0 to 255; 60 and more at the stern marks a nozzle. */
  readonly glow?: number;
  /** Light shines through it, so that nothing throws a shadow on it. */
  readonly isThin?: boolean;
  /** How far the tone of one plate strays from the next. */
  readonly variety?: number;
  /** How much lighter worn edges are. */
  readonly wear?: number;
  /** Other colours that single plates take, and how often. */
  readonly accents?: readonly (readonly [colour: V3, share: number])[];
  /** Factors on the plating of its part. */
  readonly plating?: PlatingFactors;
}

export type PlatingFactors = Partial<
  Record<'size' | 'raised' | 'machinery' | 'fine' | 'lit' | 'vents', number>
>;

export interface Corner {
  readonly p: V3;
  readonly n: V3;
  /** Where the glow of a face is not the same all over. */
  readonly glow?: number;
  /** The same for its colour: what is grown has no plates of one paint. */
  readonly colour?: V3;
  /** A factor on the colour, so that a plate can be lighter at one end. */
  readonly tone?: number;
}

export interface Face {
  readonly corners: readonly Corner[];
  readonly paint: Paint;
  /** A factor on the colour. */
  readonly tone: number;
  /** Large plates are divided into panels later on; the others stay as they are. */
  readonly plate: boolean;
  /** How deep it lies below the plates that cover all of it but the seams. */
  readonly under?: number;
}

export type Solid = readonly Face[];
export type Ring = readonly V3[];

export function face(points: readonly V3[], paint: Paint, plate = true, tone = 1): Face {
  const n = unit(polygonNormal(points));
  return { corners: points.map((p) => ({ p, n })), paint, tone, plate };
}

export function middleOf({ corners }: Face): V3 {
  return centreOf(corners.map(({ p }) => p));
}

export function edgesOf({ corners }: Face): V3[] {
  return corners.map(({ p }, i) => sub(corners[(i + 1) % corners.length]!.p, p));
}

export function longestEdge(one: Face): V3 {
  return edgesOf(one).reduce((best, edge) => (length(edge) > length(best) ? edge : best));
}

/** Joins rings of equal length into a skin, closed at both ends. */
export function skin(
  rings: readonly Ring[],
  paint: Paint,
  ends: 'both' | 'none' = 'both',
  sidePaint: (side: number) => Paint = () => paint,
): Solid {
  const faces: Face[] = [];
  for (let r = 1; r < rings.length; r++) {
    const [near, far] = [rings[r - 1]!, rings[r]!];
    for (let i = 0; i < near.length; i++) {
      const j = (i + 1) % near.length;
      faces.push(...flatFaces([near[i]!, far[i]!, far[j]!, near[j]!], sidePaint(i)));
    }
  }
  if (ends === 'both') {
    faces.push(...capFaces(rings[0]!, paint), ...capFaces([...rings.at(-1)!].reverse(), paint));
  }
  return outward(faces);
}

/** Rounds a table off: each time a row comes between every two, on the curve through all of them. */
export function smoothed(rows: Table, columns: number, times = 1): readonly (readonly number[])[] {
  let result = table(rows, columns);
  for (let time = 0; time < times; time++) {
    const old = result;
    const at = (i: number) => old[Math.max(0, Math.min(old.length - 1, i))]!;
    result = old.flatMap((row, i) => {
      if (i === old.length - 1) return [row];
      const next = at(i + 1);
      const mid = row.map((value, k) => (9 * (value + next[k]!) - at(i - 1)[k]! - at(i + 2)[k]!) / 16);
      return [row, mid];
    });
  }
  return result;
}

/**
 * A point at (u, v) of a cross-section: u across, v up, both in −1..1. A third number marks the side
 * from here to the next point as the floor of a trench.
 */
export type Profile = readonly (readonly [u: number, v: number, trench?: 1])[];

/** The right half of a cross-section from top to bottom, completed to a closed outline. */
export function mirrored(half: Profile): Profile {
  // Running back up, a side is marked at what was its other end.
  const left = half.flatMap(([u, v], i) => {
    const mark = half[i - 1]?.[2];
    return u > 1e-6 ? [mark ? ([-u, v, mark] as const) : ([-u, v] as const)] : [];
  });
  return [...half, ...left.reverse()];
}

export function roundProfile(sides: number, power = 2): Profile {
  return Array.from({ length: sides }, (_, i) => {
    const angle = ((i + 0.5) * 2 * Math.PI) / sides;
    const [s, c] = [Math.sin(angle), Math.cos(angle)];
    const shrink = (Math.abs(s) ** power + Math.abs(c) ** power) ** (-1 / power);
    return [s * shrink, c * shrink] as const;
  });
}

/**
 * The ribs of a hull from bow to stern, as a shipwright would list them: `x halfWidth top bottom`,
 * with commas between ribs.
 */
export type Ribs = Table;

/** Numbers in rows; in a text, commas part the rows and spaces the numbers. */
export type Table = string | readonly (readonly number[])[];

export function table(rows: Table, columns: number): readonly (readonly number[])[] {
  if (typeof rows !== 'string') return rows;
  return rows.split(',').map((row) => {
    const numbers = row.trim().split(/\s+/).map(Number);
    if (numbers.length !== columns || numbers.some(Number.isNaN))
      throw new Error(`not ${columns} numbers: ${row}`);
    return numbers;
  });
}

/** A hull lofted along its ribs; a width of almost nothing makes a pointed end. */
export function hull(
  profile: Profile,
  ribs: Ribs,
  paint: Paint,
  at: V3 = [0, 0, 0],
  trench: Paint = paint,
): Solid {
  const rings = table(ribs, 4).map((rib) => {
    const [x, halfWidth, top, bottom] = rib as [number, number, number, number];
    const middle = (top + bottom) / 2;
    const half = Math.max((top - bottom) / 2, 1e-4);
    const width = Math.max(halfWidth, 1e-4);
    return profile.map(([u, v]): V3 => [x + at[0], middle + v * half + at[1], u * width + at[2]]);
  });
  return skin(rings, paint, 'both', (side) => (profile[side]?.[2] ? trench : paint));
}

/** A block by its corners, drawn in toward the top by `taper` of its size. */
export function block(from: V3, to: V3, paint: Paint, taper: readonly [number, number] = [0, 0]): Solid {
  const [tx, tz] = [((to[0] - from[0]) * taper[0]) / 2, ((to[2] - from[2]) * taper[1]) / 2];
  const ring = (y: number, dx: number, dz: number): Ring => [
    [from[0] + dx, y, from[2] + dz],
    [to[0] - dx, y, from[2] + dz],
    [to[0] - dx, y, to[2] - dz],
    [from[0] + dx, y, to[2] - dz],
  ];
  return skin([ring(from[1], 0, 0), ring(to[1], tx, tz)], paint);
}

/** A body turned about the x axis: a table of `x radius`. */
export function turned(
  outline: Table,
  sides: number,
  paint: Paint,
  at: V3 = [0, 0, 0],
  ends: 'both' | 'none' = 'both',
): Solid {
  const rings = table(outline, 2).map(([x, radius]) =>
    roundProfile(sides).map(
      ([u, v]): V3 => [at[0] + x!, at[1] + v * Math.max(radius!, 1e-4), at[2] + u * Math.max(radius!, 1e-4)],
    ),
  );
  return skin(rings, paint, ends);
}

/** A ring around the vertical axis with the given cross-section, its corners `sides` in number. */
export function hoop(
  radius: number,
  section: Profile,
  size: readonly [across: number, up: number],
  sides: number,
  paint: Paint,
  at: V3 = [0, 0, 0],
): Solid {
  const rings = Array.from({ length: sides + 1 }, (_, i) => {
    const angle = ((i % sides) * 2 * Math.PI) / sides;
    return section.map(([u, v]): V3 => {
      const reach = radius + u * size[0];
      return [at[0] + reach * Math.cos(angle), at[1] + v * size[1], at[2] + reach * Math.sin(angle)];
    });
  });
  return skin(rings, paint, 'none');
}

/** A body turned about the vertical axis: a table of `height radius`. */
export function spindle(outline: Table, sides: number, paint: Paint, at: V3 = [0, 0, 0]): Solid {
  return moved(rotated(turned(outline, sides, paint), [0, 0, 1], Math.PI / 2), at);
}

/**
 * A blade thick in the middle and sharp at both edges, for wings, fins and horns. Its chords from
 * root to tip: `bowX sternX y z thickness`.
 */
export function blade(chords: Table, paint: Paint, fullest = 0.4, up: V3 = [0, 1, 0]): Solid {
  const rings = table(chords, 5).map((chord): Ring => {
    const [bow, stern, y, z, thickness] = chord as [number, number, number, number, number];
    const swell = scale(up, thickness / 2);
    const at = (share: number, side: number): V3 =>
      add([bow + (stern - bow) * share, y, z], scale(swell, side));
    const [fore, aft] = [fullest * 0.7, fullest + 0.25];
    return [at(0, 0), at(fore, 1), at(aft, 1), at(1, 0), at(aft, -1), at(fore, -1)];
  });
  return skin(rings, paint);
}

export function moved(solid: Solid, by: V3): Solid {
  return mapped(
    solid,
    (p) => add(p, by),
    (n) => n,
  );
}

export function scaled(solid: Solid, by: V3): Solid {
  const result = mapped(
    solid,
    (p) => [p[0] * by[0], p[1] * by[1], p[2] * by[2]],
    (n) => unit([n[0] / by[0], n[1] / by[1], n[2] / by[2]]),
  );
  return by[0] * by[1] * by[2] < 0 ? result.map(turnedOver) : result;
}

/** Turned by an angle about an axis through a point. */
export function rotated(solid: Solid, axis: V3, angle: number, about: V3 = [0, 0, 0]): Solid {
  const k = unit(axis);
  const [c, s] = [Math.cos(angle), Math.sin(angle)];
  const turn = (v: V3): V3 => add(add(scale(v, c), scale(cross(k, v), s)), scale(k, dot(k, v) * (1 - c)));
  return mapped(solid, (p) => add(turn(sub(p, about)), about), turn);
}

/** The same solid `count` times around an axis. */
export function around(solid: Solid, axis: V3, count: number, about: V3 = [0, 0, 0], first = 0): Solid {
  return Array.from({ length: count }, (_, i) =>
    rotated(solid, axis, first + (i * 2 * Math.PI) / count, about),
  ).flat();
}

/** Each face in a paint of its own, by where its middle lies: patterns, gradients, stripes. */
export function painted(solid: Solid, paintAt: (middle: V3) => Paint): Solid {
  return solid.map((one) => ({ ...one, paint: paintAt(middleOf(one)) }));
}

/** A colour of its own for each corner, so that it runs smoothly over a grown skin. */
export function dyed(solid: Solid, colourAt: (p: V3, paint: Paint) => V3): Solid {
  return solid.map((one) => ({
    ...one,
    corners: one.corners.map((corner) => ({ ...corner, colour: colourAt(corner.p, one.paint) })),
  }));
}

/** Without panels: for small parts and for skins that are grown, not plated. */
export function bare(solid: Solid): Solid {
  return solid.map((one) => ({ ...one, plate: false }));
}

/** For what is turned about the ship's middle afterwards: the solid with its mirror image. */
export function withMirrorImage(solid: Solid): Solid {
  return [...solid, ...scaled(solid, [1, 1, -1])];
}

/** What lies beyond z = 0 goes: the mirror image brings it back. */
export function starboardHalf(solid: Solid): Solid {
  return solid.flatMap((one) => {
    const corners = keepSide(one.corners, (c) => c.p[2]);
    return corners.length >= 3 && corners.some((c) => c.p[2] > 1e-6) ? [{ ...one, corners }] : [];
  });
}

/** The part of a convex polygon where `side` is not negative. */
export function keepSide(corners: readonly Corner[], side: (corner: Corner) => number): Corner[] {
  const kept: Corner[] = [];
  for (let i = 0; i < corners.length; i++) {
    const here = corners[i]!;
    const next = corners[(i + 1) % corners.length]!;
    const [a, b] = [side(here), side(next)];
    if (a >= -1e-9) kept.push(here);
    if ((a > 1e-9 && b < -1e-9) || (a < -1e-9 && b > 1e-9)) kept.push(cornerBetween(here, next, a / (a - b)));
  }
  return kept;
}

function cornerBetween(a: Corner, b: Corner, share: number): Corner {
  const mixed = (from: V3, to: V3): V3 => add(from, scale(sub(to, from), share));
  const glow = a.glow === undefined || b.glow === undefined ? undefined : a.glow + (b.glow - a.glow) * share;
  const colour = a.colour && b.colour && mixed(a.colour, b.colour);
  const [from = 1, to = 1] = [a.tone, b.tone];
  return { p: mixed(a.p, b.p), n: unit(mixed(a.n, b.n)), glow, colour, tone: from + (to - from) * share };
}

function mapped(solid: Solid, place: (p: V3) => V3, direction: (n: V3) => V3): Solid {
  return solid.map((one) => ({
    ...one,
    corners: one.corners.map((corner) => ({ ...corner, p: place(corner.p), n: direction(corner.n) })),
  }));
}

function turnedOver(one: Face): Face {
  return { ...one, corners: [...one.corners].reverse() };
}

/** A four-cornered piece stays whole when it is nearly flat; collapsed corners are dropped. */
function flatFaces(points: readonly V3[], paint: Paint): Face[] {
  const distinct = points.filter((p, i) => !samePlace(p, points[(i + 1) % points.length]!));
  if (distinct.length < 3) return [];
  if (distinct.length === 3) return [face(distinct, paint)];
  const [a, b, c, d] = distinct as [V3, V3, V3, V3];
  const [first, second] = [unit(polygonNormal([a, b, c])), unit(polygonNormal([a, c, d]))];
  if (dot(first, second) > 0.985) return [face(distinct, paint)];
  return [face([a, b, c], paint), face([a, c, d], paint)];
}

function capFaces(ring: Ring, paint: Paint): Face[] {
  const distinct = ring.filter((p, i) => !samePlace(p, ring[(i + 1) % ring.length]!));
  const size = Math.max(...distinct.map((p) => Math.hypot(...sub(p, distinct[0]!))), 0);
  return distinct.length >= 3 && size > 1e-3 ? [face(distinct, paint)] : [];
}

export function samePlace(a: V3, b: V3): boolean {
  return Math.abs(a[0] - b[0]) + Math.abs(a[1] - b[1]) + Math.abs(a[2] - b[2]) < 1e-3;
}

/** Rings may run either way round; the enclosed volume tells which side is out. */
function outward(faces: Face[]): Solid {
  const middle = centreOf(faces.flatMap(({ corners }) => corners.map(({ p }) => p)));
  let volume = 0;
  for (const { corners } of faces) {
    const [first, ...rest] = corners.map(({ p }) => sub(p, middle));
    for (let i = 1; i < rest.length; i++) volume += dot(first!, cross(rest[i - 1]!, rest[i]!));
  }
  if (volume >= 0) return faces;
  return faces.map(({ corners, paint, plate, tone }) =>
    face(
      [...corners].reverse().map(({ p }) => p),
      paint,
      plate,
      tone,
    ),
  );
}
