import { type Corner, type Face, keepSide, type Paint, type Solid } from './solid';
import { add, centreOf, cross, dot, length, polygonNormal, scale, sub, unit, type V3 } from './vector';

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
  /** Share of level plates with a row of dark slots. */
  readonly vents?: number;
  /** What is different on the underside. */
  readonly below?: Partial<Plating>;
}

const SEAM_TONE = 0.5;
const HAIRLINE_TONE = 0.7;
const SIDE_TONE = 0.8;
const VENT_TONE = 0.3;

export function plated(solid: Solid, plating: Plating, random: () => number): Solid {
  return solid.flatMap((one) => (one.plate ? platesOf(one, plating, random) : [one]));
}

function platesOf(one: Face, given: Plating, random: () => number): Face[] {
  const seams: Face[] = [];
  const frame = frameOf(one);
  const plating = frame.n[1] < -0.4 ? { ...given, ...given.below } : given;
  const plates = cut(one, frame, plating, random, seams);
  if (plates.length === 1 && longestSide(one.corners) < plating.size * 0.35) return [one];
  return [...seams, ...plates.flatMap((plate) => dressed(plate, frame, plating, random))];
}

interface Frame {
  readonly u: V3;
  readonly v: V3;
  readonly n: V3;
}

/** u runs along the ship where an edge of the face does, so that seams of neighbours agree. */
function frameOf({ corners }: Face): Frame {
  const n = unit(polygonNormal(corners.map(({ p }) => p)));
  const ahead: V3 = Math.abs(n[0]) > 0.9 ? [0, 0, 1] : [1, 0, 0];
  const lead = unit(sub(ahead, scale(n, dot(ahead, n))));
  const edges = corners.map(({ p }, i) => sub(corners[(i + 1) % corners.length]!.p, p));
  const longest = edges.reduce((best, edge) => (length(edge) > length(best) ? edge : best));
  const fits = edges.some((edge) => Math.abs(dot(unit(edge), lead)) > 0.93);
  const u = fits ? lead : unit(longest);
  return { u, v: cross(n, u), n };
}

function cut(
  one: Face,
  frame: Frame,
  plating: Plating,
  random: () => number,
  seams: Face[],
  seamTone = SEAM_TONE,
): Face[] {
  const grain = plating.grain ?? 1.6;
  const [along, across] = [span(one.corners, frame.u), span(one.corners, frame.v)];
  const [lengthOver, widthOver] = [
    (along.to - along.from) / (plating.size * grain),
    (across.to - across.from) / plating.size,
  ];
  if (Math.max(lengthOver, widthOver) < 1 + random() * 0.7) return [one];
  const [axis, range] = lengthOver > widthOver ? [frame.u, along] : [frame.v, across];
  const at = range.from + (range.to - range.from) * (0.34 + random() * 0.32);
  const half = plating.seam / 2;
  const side = (keep: (corner: Corner) => number): Face => ({ ...one, corners: keepSide(one.corners, keep) });
  const reach = ({ p }: Corner) => dot(p, axis);
  const low = side((corner) => at - half - reach(corner));
  const high = side((corner) => reach(corner) - at - half);
  const gap = keepSide(
    keepSide(one.corners, (c) => reach(c) - at + half),
    (c) => at + half - reach(c),
  );
  if (low.corners.length < 3 || high.corners.length < 3) return [one];
  if (gap.length >= 3) seams.push({ ...one, corners: gap, plate: false, tone: one.tone * seamTone });
  return [low, high].flatMap((part) => cut(part, frame, plating, random, seams, seamTone));
}

function dressed(plate: Face, frame: Frame, plating: Plating, random: () => number): Face[] {
  const { paint } = plate;
  const colour = accentOf(paint, random());
  const tone = plate.tone * (1 + (random() - 0.5) * 2 * (paint.variety ?? 0.12));
  const flat: Face = {
    ...plate,
    plate: false,
    tone,
    paint: colour ? { ...paint, colour } : paint,
  };
  const small = Math.min(extent(plate.corners, frame.u), extent(plate.corners, frame.v));
  if (small < plating.seam * 4) return [flat];
  let roll = random();
  const falls = (share = 0): boolean => {
    roll -= share;
    return roll < 0;
  };
  const upright = Math.abs(frame.n[1]) < 0.6;
  if (falls(plating.machinery)) return [flat, ...machinery(flat, frame, plating, random)];
  if (upright && plating.light && falls(plating.lit))
    return [flat, ...slots(flat, frame, plating.size * 0.2, plating.light)];
  if (!upright && falls(plating.vents))
    return [flat, ...slots(flat, frame, plating.size * 0.3, flat.paint, VENT_TONE)];
  if (falls(plating.raised)) return raise(flat, frame.n, plating.height ?? plating.seam * 1.5, 0.94);
  if (falls(plating.fine)) return hairlines(flat, frame, plating, random);
  return [flat];
}

function hairlines(plate: Face, frame: Frame, plating: Plating, random: () => number): Face[] {
  const seams: Face[] = [];
  const finer = { ...plating, size: plating.size * 0.45, seam: plating.seam * 0.45, grain: 1 };
  const parts = cut(plate, frame, finer, random, seams, HAIRLINE_TONE);
  return [...seams, ...parts.map((part) => ({ ...part, tone: part.tone * (0.96 + random() * 0.08) }))];
}

/** A row of small openings along the middle of a plate. */
function slots(plate: Face, frame: Frame, largest: number, paint: Paint, tone = 1): Face[] {
  const middle = centreOf(plate.corners.map(({ p }) => p));
  const [long, high] = [extent(plate.corners, frame.u) * 0.72, extent(plate.corners, frame.v)];
  const pitch = Math.min(high * 0.42, long / 2.5, largest);
  const count = Math.min(7, Math.floor(long / pitch));
  return Array.from({ length: count }, (_, i): Face => {
    const along = (i + 0.5 - count / 2) * pitch;
    const at = add(add(middle, scale(frame.u, along)), scale(frame.n, pitch * 0.04));
    const corner = (u: number, v: number): Corner => ({
      p: add(add(at, scale(frame.u, u * pitch * 0.28)), scale(frame.v, v * pitch * 0.34)),
      n: frame.n,
    });
    const corners = [corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)];
    return { corners, paint, tone, plate: false };
  });
}

function accentOf(paint: Paint, roll: number): V3 | undefined {
  let left = roll;
  return paint.accents?.find(([, share]) => {
    left -= share;
    return left < 0;
  })?.[0];
}

/** Lifts a polygon off its place; the sides slant so that they show from above. */
export function raise(one: Face, n: V3, height: number, shrink: number): Face[] {
  const middle = centreOf(one.corners.map(({ p }) => p));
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
  const middle = centreOf(plate.corners.map(({ p }) => p));
  const [w, h] = [extent(plate.corners, frame.u) * 0.36, extent(plate.corners, frame.v) * 0.36];
  const paint = plating.machineryPaint ?? plate.paint;
  const blocks: Face[] = [];
  const count = 1 + Math.floor(random() * 2.4);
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
    blocks.push(...raise(base, frame.n, height, 0.86));
  }
  return blocks;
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

function longestSide(corners: readonly Corner[]): number {
  return Math.max(...corners.map(({ p }, i) => length(sub(corners[(i + 1) % corners.length]!.p, p))));
}
