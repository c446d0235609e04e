import {
  bare,
  block,
  dyed,
  type Face,
  face,
  type Paint,
  painted,
  type Solid,
  skin,
  type Table,
  table,
  turned,
} from './solid';
import { add, between, cross, dot, scale, sub, unit, type V3 } from './vector';

/** Parts that every school of design uses in its own paint. */

export interface NozzlePaint {
  readonly metal: Paint;
  /** The colour of the exhaust. */
  readonly fire: V3;
}

/** A bell open to the stern with a hot core; its rim stays below the brightness that marks a nozzle. */
export function nozzle(at: V3, radius: number, depth: number, paint: NozzlePaint, sides: number): Solid {
  const outline = [
    [-depth, radius * 0.74],
    [0, radius],
    [0, radius * 0.84],
    [-depth * 0.35, radius * 0.62],
  ];
  const petal = (2 * Math.PI) / sides;
  const petals = painted(turned(outline, sides, paint.metal, at, 'none'), ([, y, z]) => {
    const isOdd = Math.round(Math.atan2(z - at[2], y - at[1]) / petal) % 2 !== 0;
    return { ...paint.metal, colour: scale(paint.metal.colour, isOdd ? 0.8 : 1.15) };
  });
  // Years of fire colour the rim.
  const metal = dyed(petals, ([x], { colour }) =>
    between(colour, scale(paint.fire, 0.4), 0.35 * Math.max(0, 1 + (x - at[0]) / depth) ** 3),
  );
  const ring = (x: number, r: number): V3[] =>
    Array.from({ length: sides }, (_, i) => {
      const angle = ((i + 0.5) * 2 * Math.PI) / sides;
      return [at[0] + x, at[1] + r * Math.cos(angle), at[2] + r * Math.sin(angle)];
    });
  const rim = ring(-depth * 0.3, radius * 0.66);
  const core = ring(depth * 0.02, radius * 0.58);
  const tip: V3 = [at[0] + depth * 0.16, at[1], at[2]];
  return [...bare(metal), ...flame(rim, core, tip, paint.fire)];
}

/** Only the very middle is bright enough to mark a nozzle, so that a wide one still counts as one. */
const CORE_GLOW = 255;
const RIM_GLOW = 58;

/** A domed flame that just shows beyond the bell, so that engines can be told from above. */
function flame(rim: readonly V3[], core: readonly V3[], tip: V3, fire: V3): Face[] {
  const n: V3 = [1, 0, 0];
  const one = (points: readonly V3[], colour: V3): Face => ({
    corners: points.map((p) => ({ p, n, glow: p === tip ? CORE_GLOW : RIM_GLOW })),
    paint: { colour, glow: RIM_GLOW },
    tone: 1,
    plate: false,
  });
  // The game's glow multiplies the colour: a darker one keeps its hue.
  const hot = scale(fire, 0.62);
  return rim.flatMap((p, i) => {
    const j = (i + 1) % rim.length;
    return [one([p, core[i]!, core[j]!, rim[j]!], fire), one([core[i]!, tip, core[j]!], hot)];
  });
}

/** A row of lit windows between two points, lying on a surface with the given normal. */
export function windows(from: V3, to: V3, normal: V3, count: number, size: number, paint: Paint): Solid {
  const along = sub(to, from);
  const long = Math.hypot(...along);
  const u = scale(along, 1 / long);
  const up = cross(normal, u);
  const out = scale(normal, size * 0.12);
  return Array.from({ length: count }, (_, i): Face => {
    const middle = add(add(from, scale(along, (i + 0.5) / count)), out);
    const half = (long / count) * 0.38;
    const corner = (a: number, b: number): V3 =>
      add(add(middle, scale(u, a * half)), scale(up, b * size * 0.28));
    const points = [corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)];
    return { corners: points.map((p) => ({ p, n: normal })), paint, tone: 1, plate: false };
  });
}

/**
 * What is painted on the upper side of a blade (see `blade`): the gap before its flaps, and a band across it
 * near the tip.
 */
export function wingMarks(chords: Table, gap: Paint, band: Paint): Solid {
  const rows = table(chords, 5) as readonly Chord[];
  const [root, tip] = rows.slice(-2) as [Chord, Chord];
  return [...inlay(chords, [0.61, 0.645], gap), ...onBlade(root, tip, [0.5, 0.74], [0.285, 0.605], band)];
}

/** A strip from the root of a blade to its tip, by its shares of the way aft. */
export function inlay(chords: Table, strip: Span, paint: Paint): Solid {
  const rows = table(chords, 5) as readonly Chord[];
  return rows.slice(1).flatMap((tip, i) => onBlade(rows[i]!, tip, [0, 1], strip, paint));
}

type Chord = readonly [bowX: number, sternX: number, y: number, z: number, thickness: number];
type Span = readonly [from: number, to: number];

/** A patch on the flat top between two chords, by its shares of the way outward and of the way aft. */
function onBlade(root: Chord, tip: Chord, [near, far]: Span, [fore, aft]: Span, paint: Paint): Face[] {
  const at = (out: number, back: number): V3 => {
    const [bow, stern, y, z, thick] = root.map(
      (value, i) => value + (tip[i]! - value) * out,
    ) as unknown as Chord;
    return [bow + (stern - bow) * back, y + thick / 2 + 0.012, z];
  };
  return [face([at(near, fore), at(far, fore), at(far, aft), at(near, aft)], paint, false)];
}

/** A gun turret on a deck: ring, wedge-shaped house and barrels toward the bow. */
export function turret(at: V3, size: number, barrels: number, paint: Paint, gun: Paint, up = 1): Solid {
  const [x, y, z] = at;
  const height = size * 0.3 * up;
  // Cast, not folded: eight corners, and a roof that slopes to all sides.
  const outline = (grow: number, level: number): V3[] =>
    [
      [-0.62, 0.2],
      [-0.34, 0.44],
      [0.3, 0.46],
      [0.52, 0.24],
      [0.52, -0.24],
      [0.3, -0.46],
      [-0.34, -0.44],
      [-0.62, -0.2],
    ].map(([a, b]) => [x + (a! * grow + (1 - grow) * 0.12) * size, y + level, z + b! * grow * size]);
  const house = skin([outline(0.96, 0), outline(1, height * 0.4), outline(0.66, height)], paint);
  const spread = size * 0.5;
  const guns = Array.from({ length: barrels }, (_, i) => {
    const side = barrels === 1 ? 0 : (i / (barrels - 1) - 0.5) * spread;
    const r = size * 0.05;
    return block(
      [x - size * 1.45, y + height * 0.45 - r, z + side - r],
      [x - size * 0.4, y + height * 0.45 + r, z + side + r],
      gun,
    );
  }).flat();
  return bare([...house, ...guns]);
}

/** A thin rod: aerials, struts, pipes. */
export function rod(from: V3, to: V3, thickness: number, paint: Paint, sides = 4, taper = 1): Solid {
  const along = sub(to, from);
  const helper: V3 = Math.abs(along[1]) > Math.abs(along[0]) + Math.abs(along[2]) ? [1, 0, 0] : [0, 1, 0];
  const u = unit(cross(along, helper));
  const v = unit(cross(along, u));
  const ring = (centre: V3, r: number) =>
    Array.from({ length: sides }, (_, i) => {
      const angle = ((i + 0.5) * 2 * Math.PI) / sides;
      return add(centre, add(scale(u, r * Math.cos(angle)), scale(v, r * Math.sin(angle))));
    });
  return bare(skin([ring(from, thickness / 2), ring(to, (thickness / 2) * taper)], paint));
}

/** A tube along a path, `x y z radius` a point: horns, claws, pipes, ribs. */
export function tube(path: Table, sides: number, paint: Paint): Solid {
  const stops = table(path, 4).map(([x, y, z, r]) => ({ p: [x!, y!, z!] as V3, r: Math.max(r!, 1e-4) }));
  const first = unit(sub(stops[1]!.p, stops[0]!.p));
  let side = unit(cross(Math.abs(first[1]) < 0.8 ? [0, 1, 0] : [0, 0, 1], first));
  const rings = stops.map(({ p, r }, i) => {
    const along = unit(sub(stops[Math.min(i + 1, stops.length - 1)]!.p, stops[Math.max(i - 1, 0)]!.p));
    // Carrying the last direction on keeps the tube from twisting.
    side = unit(sub(side, scale(along, dot(side, along))));
    const up = cross(along, side);
    return Array.from({ length: sides }, (_, k) => {
      const angle = ((k + 0.5) * 2 * Math.PI) / sides;
      return add(p, add(scale(side, r * Math.sin(angle)), scale(up, r * Math.cos(angle))));
    });
  });
  return skin(rings, paint);
}
