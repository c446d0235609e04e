import {
  type Corner,
  edgesOf,
  type Face,
  keepSide,
  longestEdge,
  middleOf,
  type Paint,
  type PlatingFactors,
  type Solid,
} from './solid';
import { add, cross, dot, polygonNormal, scale, sub, unit, type V3 } from './vector';

/**
 * Large faces become plates with seams between them. Some plates stand proud, some carry machinery.
 * The cuts of a face follow from the order of the random numbers alone, so a design is repeatable.
 */
export interface Plating {
  /** A plate longer than this is cut again. */
  readonly size: number;
  /** Width of a seam. */
  readonly seam: number;
  /** How much longer than wide plates may be, along the ship. */
  readonly grain?: number;
  /** Share of plates that stand proud, and by how much. */
  readonly raised?: number;
  readonly height?: number;
  /** Share of plates that carry machinery. */
  readonly machinery?: number;
  readonly machineryPaint?: Paint;
  /** Share of plates divided once more by hairlines. */
  readonly fine?: number;
  /** Share of upright plates with a row of windows, and their light. */
  readonly lit?: number;
  readonly light?: Paint;
  /** Share of level plates with a pair of dark slots. */
  readonly vents?: number;
  /** Factors on the numbers above for the underside. */
  readonly below?: PlatingFactors;
}

const SEAM_TONE = 0.42;
const FAINT_TONE = 0.66;
/** Markings run around a hull in bands so many plates wide. */
const BAND = 2.2;
const SIDE_TONE = 0.8;
const WARP = 0.3;
const VENT_TONE = 0.3;
/** How much lighter a plate is at its fore edge than at its middle: each seems to lie over the next. */
const FORE_EDGE = 0.13;
/** The floor of the seams lies so many seam widths deep. */
const SEAM_DEPTH = 0.35;

/** `coarser` than 1 saves vertices, below 1 spends more of them. */
export function plated(solid: Solid, plating: Plating, coarser: number, random: () => number): Solid {
  const bands = new Map<number, number>();
  const bandAt = (x: number): number => {
    const band = Math.floor(x / (plating.size * (plating.grain ?? 1.6) * BAND));
    const roll = bands.get(band) ?? random();
    bands.set(band, roll);
    return roll;
  };
  return solid.flatMap((one) => (one.plate ? platesOf(one, plating, coarser, bandAt, random) : [one]));
}

function platesOf(
  one: Face,
  given: Plating,
  coarser: number,
  bandAt: (x: number) => number,
  random: () => number,
): Face[] {
  const frame = frameOf(one);
  const own = multiplied(given, one.paint.plating);
  const plating = simpler(frame.n[1] < -0.4 ? multiplied(own, own.below) : own, coarser);
  const panels = cut(one, frame, plating, random);
  const plates = panels.flatMap((panel) => {
    const colour = accentOf(one.paint, bandAt(middleOf(panel)[0]));
    const marked = colour ? { ...panel, paint: { ...one.paint, colour } } : panel;
    return dressed(marked, frame, plating, random);
  });
  if (plates.length === 1) return plates;
  // Large plates belong to small ships, whose seams would only flicker from afar.
  const dark = SEAM_TONE + (FAINT_TONE - SEAM_TONE) * Math.min(1, Math.max(0, coarser - 1) / 2);
  return [floor(one, frame, plating.seam * SEAM_DEPTH, dark), ...plates];
}

function multiplied(plating: Plating, by: PlatingFactors = {}): Plating {
  const { size, raised = 0, machinery = 0, fine = 0, lit = 0, vents = 0 } = plating;
  return {
    ...plating,
    size: size * (by.size ?? 1),
    raised: raised * (by.raised ?? 1),
    machinery: machinery * (by.machinery ?? 1),
    fine: fine * (by.fine ?? 1),
    lit: lit * (by.lit ?? 1),
    vents: vents * (by.vents ?? 1),
  };
}

function simpler(plating: Plating, coarser: number): Plating {
  const fewer = 1 / Math.max(1, coarser);
  const small = multiplied(plating, {
    size: Math.sqrt(coarser),
    machinery: fewer ** 1.5,
    fine: fewer ** 2,
    lit: fewer,
    vents: fewer,
  });
  return { ...small, seam: plating.seam * Math.min(1, Math.sqrt(coarser)) };
}

/** One dark face below all plates shows in every seam, which is cheaper than a face for each. */
function floor(one: Face, { n }: Frame, depth: number, tone: number): Face {
  const middle = middleOf(one);
  const bent = Math.max(...one.corners.map(({ p }) => Math.abs(dot(sub(p, middle), n))));
  const under = depth + bent * 1.5;
  const corners = one.corners.map((corner) => ({ ...corner, p: sub(corner.p, scale(n, under)) }));
  return { ...one, corners, plate: false, tone: one.tone * tone, under };
}

interface Frame {
  readonly u: V3;
  readonly v: V3;
  readonly n: V3;
}

/** u runs along the ship where an edge of the face does, so that seams of neighbours agree. */
function frameOf(one: Face): Frame {
  const n = unit(polygonNormal(one.corners.map(({ p }) => p)));
  const ahead: V3 = Math.abs(n[0]) > 0.9 ? [0, 0, 1] : [1, 0, 0];
  const lead = unit(sub(ahead, scale(n, dot(ahead, n))));
  const fits = edgesOf(one).some((edge) => Math.abs(dot(unit(edge), lead)) > 0.93);
  const u = fits ? lead : unit(longestEdge(one));
  return { u, v: cross(n, u), n };
}

/** Cuts fall on halves and thirds: shipwrights measure, they don't guess. */
const CUTS = [1 / 2, 1 / 3, 2 / 3] as const;

function cut(one: Face, frame: Frame, plating: Plating, random: () => number): Face[] {
  const grain = plating.grain ?? 1.6;
  const [along, across] = [span(one.corners, frame.u), span(one.corners, frame.v)];
  const [lengthOver, widthOver] = [
    (along.to - along.from) / (plating.size * grain),
    (across.to - across.from) / plating.size,
  ];
  if (Math.max(lengthOver, widthOver) < 1 + random() * 0.7) return [one];
  const [axis, range] = lengthOver > widthOver ? [frame.u, along] : [frame.v, across];
  const at = range.from + (range.to - range.from) * CUTS[Math.floor(random() * 3)]!;
  const half = plating.seam / 2;
  const reach = ({ p }: Corner) => dot(p, axis);
  const side = (keep: (corner: Corner) => number): Face => ({ ...one, corners: keepSide(one.corners, keep) });
  const parts = [side((c) => at - half - reach(c)), side((c) => reach(c) - at - half)];
  if (parts.some(({ corners }) => corners.length < 3)) return [one];
  return parts.flatMap((part) => cut(part, frame, plating, random));
}

function dressed(panel: Face, frame: Frame, plating: Plating, random: () => number): Face[] {
  const { paint } = panel;
  const tone = panel.tone * (1 + (random() - 0.5) * 2 * (paint.variety ?? 0.12));
  // Some plates stand proud; the seam's floor shows below them, so they need no sides.
  const isWhole = panel.corners.length > 3;
  const lift = random() < (plating.raised ?? 0) && isWhole ? (plating.height ?? plating.seam) : 0;
  // No two plates lie quite in one plane: the sun flashes on a few at a time, never on a whole deck.
  const warp = add(scale(frame.u, (random() - 0.5) * WARP), scale(frame.v, (random() - 0.5) * WARP));
  const along = span(panel.corners, frame.u);
  const fore = (p: V3) => 1 - (2 * (dot(p, frame.u) - along.from)) / (along.to - along.from);
  const flat: Face = {
    ...panel,
    plate: false,
    tone,
    corners: panel.corners.map((c) => ({
      ...c,
      tone: 1 + FORE_EDGE * fore(c.p),
      p: lift ? add(c.p, scale(frame.n, lift)) : c.p,
      n: unit(add(c.n, warp)),
    })),
  };
  const small = Math.min(extent(panel.corners, frame.u), extent(panel.corners, frame.v));
  if (small < plating.seam * 4) return [flat];
  let roll = random();
  const falls = (share = 0): boolean => {
    roll -= share;
    return roll < 0;
  };
  const upright = Math.abs(frame.n[1]) < 0.8;
  if (falls(small > plating.size * 0.3 ? plating.machinery : 0))
    return [flat, ...machinery(flat, frame, plating, random)];
  if (upright && plating.light && falls(plating.lit))
    return [flat, ...lightRow(flat, frame, plating.size, plating.light, random)];
  if (!upright && falls(plating.vents)) return [flat, ...vents(flat, frame)];
  if (falls(plating.fine)) return hairlines(flat, frame, plating, random);
  return [flat];
}

/** A panel of smaller plates of nearly one tone. */
function hairlines(panel: Face, frame: Frame, plating: Plating, random: () => number): Face[] {
  const finer = { ...plating, size: plating.size * 0.42, seam: plating.seam * 0.5, grain: 2 };
  return cut(panel, frame, finer, random).map((part) => ({
    ...part,
    tone: part.tone * (0.92 + random() * 0.14),
  }));
}

/** Lit decks behind a plate: dashes of several windows each, some of them dark. */
function lightRow(plate: Face, frame: Frame, size: number, paint: Paint, random: () => number): Face[] {
  const middle = middleOf(plate);
  const [long, high] = [extent(plate.corners, frame.u) * 0.8, extent(plate.corners, frame.v)];
  const thick = Math.min(high * 0.16, size * 0.05);
  const dashes: Face[] = [];
  for (let at = -long / 2; at < long / 2; ) {
    const dash = Math.min(thick * (1.5 + random() * 6), long / 2 - at);
    if (random() < 0.75 && dash > thick) {
      const centre = add(middle, scale(frame.u, at + dash / 2));
      const lit = patch(centre, frame, dash / 2, thick / 2, thick * 0.3, paint, 1);
      if (liesOn(plate, lit, frame.n)) dashes.push(lit);
    }
    at += dash + thick * 1.2;
  }
  return dashes;
}

/** Two long slots side by side. */
function vents(plate: Face, frame: Frame): Face[] {
  const middle = middleOf(plate);
  const [long, wide] = [extent(plate.corners, frame.u) * 0.3, extent(plate.corners, frame.v)];
  return [-0.13, 0.13]
    .map((side) =>
      patch(
        add(middle, scale(frame.v, side * wide)),
        frame,
        long,
        wide * 0.07,
        wide * 0.02,
        plate.paint,
        VENT_TONE,
      ),
    )
    .filter((slot) => liesOn(plate, slot, frame.n));
}

/** A small rectangle just above a plate. */
function patch(
  at: V3,
  { u, v, n }: Frame,
  long: number,
  wide: number,
  lift: number,
  paint: Paint,
  tone: number,
): Face {
  const corner = (a: number, b: number): Corner => ({
    p: add(add(at, scale(n, lift)), add(scale(u, a * long), scale(v, b * wide))),
    n,
  });
  return { corners: [corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)], paint, tone, plate: false };
}

function accentOf(paint: Paint, roll: number): V3 | undefined {
  let left = roll;
  return paint.accents?.find(([, share]) => {
    left -= share;
    return left < 0;
  })?.[0];
}

/** Lifts a polygon off its place; the sides slant so that they show from above. */
function raise(one: Face, n: V3, height: number, shrink: number): Face[] {
  const middle = middleOf(one);
  const top = one.corners.map((corner) => ({
    ...corner,
    p: add(add(middle, scale(sub(corner.p, middle), shrink)), scale(n, height)),
  }));
  const sides = one.corners.map((here, i): Face => {
    const j = (i + 1) % one.corners.length;
    const points = [here.p, one.corners[j]!.p, top[j]!.p, top[i]!.p];
    const normal = unit(polygonNormal(points));
    return {
      ...one,
      plate: false,
      tone: one.tone * SIDE_TONE,
      corners: points.map((p) => ({ p, n: normal })),
    };
  });
  return [{ ...one, corners: top, tone: one.tone * 1.06 }, ...sides];
}

/** A few blocks of different heights in the middle of a plate. */
function machinery(plate: Face, frame: Frame, plating: Plating, random: () => number): Face[] {
  const middle = middleOf(plate);
  const [w, h] = [extent(plate.corners, frame.u) * 0.4, extent(plate.corners, frame.v) * 0.4];
  const paint = plating.machineryPaint ?? plate.paint;
  const blocks: Face[] = [];
  const count = 1 + Math.floor(random() * 2);
  for (let i = 0; i < count; i++) {
    const share = (i + 0.5) / count;
    const at = add(middle, scale(frame.u, w * (2 * share - 1)));
    const [hw, hh] = [(w / count) * (0.55 + random() * 0.35), h * (0.45 + random() * 0.55)];
    const corner = (su: number, sv: number): Corner => ({
      p: add(add(at, scale(frame.u, su * hw)), scale(frame.v, sv * hh)),
      n: frame.n,
    });
    const foot = [corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)];
    const base: Face = { corners: foot, paint, plate: false, tone: 0.85 + random() * 0.35 };
    const height = (plating.height ?? plating.seam * 2) * (0.8 + random() * 2.2);
    if (liesOn(plate, base, frame.n)) blocks.push(...raise(base, frame.n, height, 0.86));
  }
  return blocks;
}

/** Plates need not be rectangles; what is put on them must not hang over their edge. */
function liesOn({ corners }: Face, patch: Face, n: V3): boolean {
  return corners.every(({ p: here }, i) => {
    const inward = cross(n, sub(corners[(i + 1) % corners.length]!.p, here));
    return patch.corners.every(({ p }) => dot(sub(p, here), inward) > 0);
  });
}

interface Range {
  readonly from: number;
  readonly to: number;
}

function span(corners: readonly Corner[], axis: V3): Range {
  let [from, to] = [Infinity, -Infinity];
  for (const { p } of corners) {
    const at = dot(p, axis);
    from = Math.min(from, at);
    to = Math.max(to, at);
  }
  return { from, to };
}

function extent(corners: readonly Corner[], axis: V3): number {
  const { from, to } = span(corners, axis);
  return to - from;
}
