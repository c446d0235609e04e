import { FLEET_LIST } from '../../src/render3d/model-list';
import { tube, windows } from './kit/details';
import type { Plating } from './kit/plating';
import { school } from './kit/school';
import {
  around,
  dyed,
  hull,
  mirrored,
  type Paint,
  type Profile,
  painted,
  rotated,
  roundProfile,
  scaled,
  skin,
  smoothed,
  spindle,
  type Table,
  table,
} from './kit/solid';
import { between, type V3 } from './kit/vector';
import { type Part, shipAssets } from './kit/yard';

/**
 * Grown, not built: hulls laid down like nacre around a seed of engines. Ribs carry the skin, slits at the
 * shoulders drink in what drifts between the stars, and petals thin out into light. No seam anywhere, for
 * nothing was ever joined.
 */
const BACK: V3 = [0.05, 0.25, 0.32];
const FLANK: V3 = [0.12, 0.56, 0.53];
const BELLY: V3 = [0.62, 0.74, 0.62];
const EDGE: V3 = [0.7, 0.92, 0.62];
const BONE: Paint = { colour: [0.76, 0.8, 0.68], wear: 1 };
const GLIMMER: Paint = { colour: [0.5, 1, 0.85], glow: 57 };

/** How finely a hull is grown: the young ones come in shoals. */
interface Growth {
  readonly skin: Profile;
  readonly rounds: number;
  /** Folds of a petal. */
  readonly folds: number;
}
const OLD: Growth = { skin: roundProfile(22, 2.1), rounds: 2, folds: 6 };
const GROWN: Growth = { skin: roundProfile(16, 2.1), rounds: 1, folds: 6 };
const YOUNG: Growth = { skin: roundProfile(12, 2.1), rounds: 1, folds: 4 };

const SHELL_BACK = mirrored([
  [0, 1.16],
  [0.1, 1],
  [0.45, 0.84],
  [0.78, 0.5],
  [0.95, 0],
  [1, -0.7],
  [0.96, -1],
]);
const NACRE: V3 = [0.42, 0.78, 0.68];
const LIP: V3 = [0.9, 0.9, 0.76];
/** People live under the nacre: fine growth lines, and rows of lights between them. */
const INHABITED: Partial<Plating> = { grain: 2.6, lit: 0.3, fine: 0.3, light: GLIMMER };
const clamped = (share: number) => Math.max(0, Math.min(1, share));
const SEED = roundProfile(10, 2.1);

const { clad, plain, engines } = school({
  armour: { colour: BACK },
  frame: { colour: BACK },
  gun: BONE,
  light: GLIMMER,
  engine: { metal: { colour: [0.36, 0.56, 0.46] }, fire: [0.3, 1, 0.6] },
  hullProfile: OLD.skin,
  frameProfile: OLD.skin,
  plating: { grain: 1.2, raised: 0, machinery: 0, fine: 0, lit: 0, vents: 0, seam: 0.008 },
});

/** A body between ribs, rounded off: dark above, pale and grooved below. */
function body(ribs: Table, { skin: section, rounds }: Growth = OLD, at: V3 = [0, 0, 0]): Part {
  const rows = smoothed(ribs, 4, rounds);
  const high = Math.max(...rows.map(([, , top]) => top!));
  const grown = dyed(hull(section, rows, { colour: BACK }, at), ([x, y, z]) => {
    const height = (y - at[1]) / high + 0.08 * Math.sin(x * 3.1);
    const groove = Math.abs(Math.round(z * 11)) % 2 ? 0.3 : 0;
    if (height < -0.2) return between(BELLY, FLANK, groove);
    if (height < 0.3) return between(BELLY, FLANK, (height + 0.2) * 2);
    return between(FLANK, BACK, clamped(height * 1.5 + 0.1 * Math.sin(x * 7)));
  });
  return { ...plain(grown), soft: 75 };
}

/** A pod that hangs on a ship: a seed, lived in. */
function pod(x: number, r: number, z: number, light: V3, long = 1): Part {
  const rows = smoothed(
    [
      [x - r * long, 0.05, 0.05, -0.05],
      [x - r * long * 0.72, r * 0.68, r * 0.64, -r * 0.64],
      [x, r, r * 0.9, -r * 0.9],
      [x + r * long * 0.72, r * 0.68, r * 0.64, -r * 0.64],
      [x + r * long, 0.05, 0.05, -0.05],
    ],
    4,
  );
  const grown = dyed(hull(SEED, rows, { colour: light, variety: 0.05 }, [0, 0, z]), ([along, y]) =>
    between(
      between(FLANK, BACK, 0.4),
      light,
      clamped(0.55 + (y / r) * 0.5 + 0.12 * Math.sin((along / r) * 14)),
    ),
  );
  return { ...clad(0.5, grown, INHABITED), bevel: 0, soft: 75 };
}

/** The rib at any place between those given. */
function ribAt(ribs: Table): (x: number) => readonly number[] {
  const rows = smoothed(ribs, 4, 2);
  return (x) => {
    const next = Math.max(
      1,
      rows.findIndex(([other]) => other! >= x),
    );
    const [a, b] = [rows[next - 1]!, rows[next]!];
    const share = (x - a[0]!) / (b[0]! - a[0]!);
    return a.map((value, i) => value + (b[i]! - value) * share);
  };
}

/**
 * What a hull lives by: slits behind the bow that drink in gas, lit from inside, ribs of bone over the stern
 * half, and a line of lights along the flank. `mouth` is where the slits begin, `size` how far they reach.
 */
function organs(ribs: Table, mouth: number, size: number, arcs: number): Part[] {
  const at = ribAt(ribs);
  const stern = table(ribs, 4).at(-1)![0]!;
  /** A point of the skin, `up` from −1 at the keel to 1 at the back. */
  const skinAt = (x: number, up: number, out = 1): V3 => {
    const [, half, top, bottom] = at(x) as [number, number, number, number];
    return [x, up * (up > 0 ? top : -bottom) * out, half * Math.sqrt(1 - up * up) * out];
  };
  const slits = [0, 0.4, 0.8].flatMap((on) =>
    tube(
      [0.86, 0.7, 0.42].map((up, i) => [...skinAt(mouth + size * (on + i * 0.16), up, 1.01), size * 0.045]),
      4,
      GLIMMER,
    ),
  );
  const [from, to] = [mouth + size * 1.5, stern - (stern - mouth) * 0.12];
  const bones = Array.from({ length: arcs }, (_, i) => {
    const x = from + ((to - from) * (i + 0.5)) / arcs;
    return tube(
      [0.995, 0.8, 0.4, -0.1, -0.5].map((up, k) => [
        ...skinAt(x - k * size * 0.12, up, 1.03),
        size * [0.07, 0.08, 0.075, 0.06, 0.01][k]!,
      ]),
      4,
      BONE,
    );
  });
  const line = [0.2, 0.5].flatMap((share) => {
    const x = from + (to - from) * share;
    return windows(
      skinAt(x, 0.1, 1.03),
      skinAt(x + (to - from) * 0.2, 0.1, 1.03),
      [0, 0.1, 0.99],
      5,
      size * 0.1,
      GLIMMER,
    );
  });
  return [{ ...plain([...slits, ...bones.flat(), ...line]), soft: 80 }];
}

/**
 * Nacre that the yards let grow over the back: plates that overlap toward the stern, each with a pale lip
 * and a little light from below. `ribs` are those of the body.
 */
function carapace(ribs: Table, from: number, to: number, count: number): Part[] {
  const at = ribAt(ribs);
  const step = (to - from) / count;
  return Array.from({ length: count }, (_, i): Part[] => {
    const rib = (share: number, swell: number) => {
      const [x, half, top] = at(from + step * (i + share)) as [number, number, number];
      return [x, half * swell * 0.78, top * (swell + 0.06), top * 0.1];
    };
    const grown = hull(
      SHELL_BACK,
      [rib(0, 0.98), rib(0.3, 1.07), rib(0.8, 1.15), rib(1.12, 1.2), rib(1.14, 1.1)],
      { colour: NACRE, variety: 0.07 },
    );
    const plate = dyed(grown, ([x, , z]) => {
      const share = (x - from) / step - i;
      const ray = Math.abs(Math.round(z * 10)) % 2 ? 0 : 0.2;
      return share > 1.1 ? LIP : between([0.06, 0.26, 0.32], NACRE, clamped(share * 0.8 + ray));
    });
    const [x, half, top] = at(from + step * (i + 1.13)) as [number, number, number];
    const gleam = [0, step * 0.045].map((on) => [x + on, half * 0.85, top * 1.15, top * 0.3]);
    return [
      { ...clad(0.5, plate, INHABITED), bevel: 0, soft: 60 },
      plain(hull(SHELL_BACK, gleam, GLIMMER).filter(({ corners }) => corners.length === 4)),
    ];
  }).flat();
}

/** A petal: `bowX sternX y z thickness` from root to tip, folded along its rays and paler toward its end. */
function petal(chords: Table, { rounds, folds: rays }: Growth = OLD, lean = 0): Part {
  const rows = smoothed(chords, 5, rounds);
  const reach = Math.max(...rows.map(([, , , z]) => z!));
  const rings = rows.map(([bow, stern, y, z, thickness]) => {
    const at = (share: number, swell: number): V3 => [
      bow! + (stern! - bow!) * share,
      y! + swell * thickness!,
      z!,
    ];
    const folds = Array.from({ length: rays + 1 }, (_, i) =>
      at(i / rays, Math.sin(Math.PI * (i / rays) ** 0.6) * (i % 2 ? 0.5 : 0.34)),
    );
    return [...folds, at(0.7, -0.3), at(0.25, -0.4)];
  });
  const ray = (side: number): Paint => ({ colour: side % 2 ? BACK : between(BACK, FLANK, 0.7) });
  const leaf = dyed(skin(rings, ray(0), 'both', ray), ([, , z], { colour }) => {
    const share = clamped(z / reach);
    return between(between(colour, FLANK, share * 0.7), EDGE, share ** 3);
  });
  return { ...plain(rotated(leaf, [1, 0, 0], -lean)), soft: 50 };
}

/** An engine that grew apart from the hull, on a stalk of its own. */
function siphon(bow: number, stern: number, y: number, z: number, r: number): Part[] {
  const long = stern - bow;
  return [
    body(
      [
        [bow, r * 0.2, r * 0.2, -r * 0.2],
        [bow + long * 0.2, r * 0.86, r * 0.8, -r * 0.8],
        [bow + long * 0.55, r, r, -r],
        [stern, r * 0.66, r * 0.66, -r * 0.66],
      ],
      YOUNG,
      [0, y, z],
    ),
    engines(r * 0.72, [[stern + r * 0.5, y, z]], 8),
  ];
}

/** Lights in the skin: `x y z size`. */
function glimmers(places: Table): Part {
  const spots = table(places, 4).flatMap(([x, y, z, size]) =>
    hull(
      roundProfile(6),
      [
        [x! - size!, size! * 0.1, 0.01, -0.06],
        [x! - size! * 0.4, size! * 0.26, size! * 0.16, -0.06],
        [x! + size! * 0.6, size! * 0.22, size! * 0.14, -0.06],
        [x! + size!, size! * 0.1, 0.01, -0.06],
      ],
      GLIMMER,
      [0, y!, z!],
    ),
  );
  return { ...plain(spots), soft: 80 };
}

function arm(path: Table, paint: Paint = BONE): Part {
  return { ...plain(tube(smoothed(path, 4), 6, paint)), soft: 80 };
}

function corvette(): Part[] {
  const ribs = '-3.2 .06 .06 -.06, -2.2 .6 .46 -.44, -.6 .92 .68 -.6, 1 .7 .52 -.46, 2.2 .4 .34 -.3';
  return [
    body(ribs, YOUNG),
    ...organs(ribs, -2.3, 1, 0),
    ...carapace(ribs, -1.4, 1, 1),
    petal('-.8 1.2 0 .6 .3, .3 1.8 -.05 1.5 .18, 1.9 2.7 -.1 2.3 .05', YOUNG),
    ...siphon(0.6, 2.5, 0.02, 1.1, 0.3),
    engines(0.34, '2.6 0 0', 8),
  ];
}

/** A bell that swims by its own breath, and what it trails. */
function frigate(): Part[] {
  const ribs = '-2.8 .3 .24 -.24, -2.2 1 .7 -.6, -1.2 1.3 .9 -.66, -.2 1.2 .8 -.56, .2 .7 .5 -.4';
  return [
    body(ribs, YOUNG),
    ...organs(ribs, -2.4, 0.8, 0),
    ...carapace(ribs, -1.9, -0.5, 2),
    body('-.4 .5 .4 -.4, 1.6 .38 .32 -.32, 3.4 .28 .26 -.26', YOUNG),
    arm('-.3 0 .9 .2, 1 .05 1.1 .16, 2.6 0 .9 .1, 4 .02 1.1 .01'),
    arm('-.2 .2 .5 .14, 1.4 .4 .6 .1, 3.4 .2 .5 .01'),
    engines(0.34, '3.85 0 0', 8),
  ];
}

/** All wing: the hull is only where both sides meet. */
function cruiser(): Part[] {
  const ribs = '-3.4 .1 .06 -.06, -2.6 .6 .3 -.26, -1 .9 .6 -.44, 1 .8 .5 -.36, 2.4 .5 .34 -.28';
  return [
    body(ribs, GROWN),
    ...organs(ribs, -2.6, 1, 2),
    ...carapace(ribs, -1.6, 1.2, 2),
    petal(
      '-2.4 1.9 0 .3 .5, -2 1.7 .04 1.4 .4, -1 1.5 .1 2.4 .24, .5 1.7 .2 3.3 .1, 1.9 2.3 .26 4 .03',
      GROWN,
    ),
    ...siphon(0.2, 2.5, 0.14, 1.3, 0.34),
    ...siphon(0.6, 2.3, 0.2, 2.3, 0.24),
    engines(0.36, '2.9 0 0'),
  ];
}

/** An old bull: armour over armour, and lungs as wide as a harbour. */
function battleship(): Part[] {
  const ribs =
    '-5.2 .5 .2 -.3, -4.6 1.1 .6 -.66, -3 1.46 .94 -.8, -.4 1.36 .94 -.76, 2 1 .74 -.6, 3.6 .7 .5 -.44, 4.4 .5 .36 -.34';
  return [
    body(ribs),
    ...organs(ribs, -4.6, 1.5, 3),
    ...carapace(ribs, -3, 2.8, 4),
    petal('-1 1.4 -.2 1 .4, .2 1.9 -.3 1.8 .26, 1.8 2.6 -.44 2.6 .06'),
    ...siphon(0.8, 4.4, -0.1, 1.5, 0.44),
    petal('.4 2.6 0 .7 .24, 1.8 3 0 1.3 .16, 3.2 3.6 0 1.8 .04', OLD, Math.PI / 2),
    engines(0.46, '4.8 0 0'),
  ];
}

/** A reef that learned to travel: a shield of nacre with its city growing on top. */
function giant(): Part[] {
  const shell = painted(
    spindle('-.7 2.6, -.3 3.3, .2 3.1, .7 2.3, 1.05 1.2, 1.2 .05', 20, { colour: BACK }),
    ([x, y, z]) => {
      const ring = Math.round(Math.hypot(x, z) * 2.2 + Math.sin(Math.atan2(z, x) * 8) * 0.7);
      return { colour: y < 0 ? FLANK : ring % 2 ? [0.12, 0.38, 0.38] : [0.28, 0.62, 0.52], variety: 0.08 };
    },
  );
  const spire = (x: number, z: number, h: number): Part =>
    arm([
      [x, 0.6, z, 0.2],
      [x + 0.05, 0.9 + h * 0.5, z + 0.05, 0.15],
      [x + 0.2, 0.9 + h, z, 0.03],
    ]);
  return [
    { ...clad(1.1, scaled(shell, [1.16, 1, 0.96]), { ...INHABITED, grain: 1.3, seam: 0.03 }), soft: 40 },
    // Two horns hold the harbour open.
    arm('-2.6 -.1 1.9 .66, -3.9 -.1 1.96 .56, -5 -.05 1.5 .34, -5.8 0 .7 .03', { colour: FLANK }),
    arm('-2.8 .2 .9 .3, -3.8 .24 .86 .2, -4.5 .2 .4 .03'),
    petal('.6 2.6 -.2 2.6 .4, 1.8 3.4 -.26 3.6 .24, 3.6 4.4 -.34 4.4 .05'),
    ...siphon(1.6, 4.2, -0.16, 0.9, 0.6),
    ...siphon(1.6, 3.8, -0.16, 2.2, 0.5),
    spire(-0.6, 0.7, 0.8),
    spire(0.4, 1.3, 0.6),
    spire(1, 0.4, 1),
    spire(-1.6, 1.2, 0.5),
    glimmers('-1.9 .86 .5 .22, -1 1 1.2 .2, .2 1.06 .6 .22, 1.4 .84 1.2 .2, 2.2 .7 .3 .2'),
  ];
}

/** An egg with a sea in it, held in the fingers that will set it down. */
function colonizer(): Part[] {
  const egg = dyed(
    spindle(smoothed('-1.4 .05, -1 1.1, 0 1.9, 1 1.3, 1.5 .05', 2, 2), 18, { colour: FLANK }),
    ([x, y, z]) =>
      between(
        [0.16, 0.5, 0.56],
        [0.5, 0.8, 0.62],
        clamped(0.5 + y * 0.3 + 0.2 * Math.sin(x * 2 + Math.sin(z * 3))),
      ),
  );
  const finger = (z: number, y: number) =>
    arm([
      [-2.9, 0, 0.3, 0.24],
      [-1.7, y * 0.8, z * 0.8, 0.2],
      [0, y, z, 0.17],
      [1.7, y * 0.8, z * 0.8, 0.15],
      [2.9, 0, 0.3, 0.12],
    ]);
  return [
    { ...plain(scaled(egg, [1.15, 1, 1])), soft: 60 },
    finger(2.02, 0.1),
    finger(1.2, 1.3),
    finger(1.2, -1.2),
    body('-5 .1 .1 -.1, -4.2 .6 .46 -.44, -3 .6 .46 -.46, -1.8 .3 .3 -.3', YOUNG),
    body('1.8 .3 .3 -.3, 3 .6 .46 -.46, 4.4 .4 .34 -.34', YOUNG),
    petal('2.4 3.8 0 .4 .2, 3.2 4.3 0 1.2 .12, 4.4 4.8 0 1.8 .04'),
    engines(0.36, '4.8 0 0'),
  ];
}

/** A crescent that closes on what it has caught up with. */
function raider(): Part[] {
  const ribs = '-1.6 .2 .16 -.16, -.8 .5 .4 -.36, .8 .56 .46 -.4, 2.6 .34 .28 -.26';
  return [
    body(ribs, YOUNG),
    ...carapace(ribs, -0.8, 1.2, 1),
    petal('-.4 1.8 0 .3 .4, -.9 1.1 .04 1.3 .3, -2 -.2 .06 2.2 .2, -3.9 -3 .04 2.4 .04', YOUNG),
    petal('1.2 2.4 0 .3 .2, 2 2.9 0 1.1 .12, 3.2 3.6 0 1.7 .04', YOUNG),
    ...siphon(0.2, 2, 0.06, 0.95, 0.26),
    engines(0.32, '2.9 0 0', 8),
  ];
}

/** The leviathan: four pairs of petals beat in turn, and nothing that it passes under keeps its course. */
function dreadnought(): Part[] {
  const ribs =
    '-6 .06 .06 -.1, -5 .6 .4 -.44, -3.6 1 .7 -.66, -1.4 1.2 .94 -.8, 1 1.1 .9 -.7, 3 .76 .6 -.5, 4.8 .44 .36 -.34';
  return [
    body(ribs),
    ...organs(ribs, -5, 1.5, 4),
    ...carapace(ribs, -3.4, 3.4, 5),
    petal('-3.4 -1.7 -.1 .8 .34, -2.7 -1.3 -.16 1.8 .24, -1.2 -.6 -.24 3.4 .06'),
    petal('-1.2 .7 -.1 1 .36, -.3 1.2 -.16 2.3 .26, 1.5 2.2 -.24 4.3 .06'),
    petal('1.2 2.8 -.05 .7 .3, 2.1 3.3 -.1 1.8 .2, 3.9 4.4 -.16 3.4 .05'),
    petal('3.4 4.8 0 .3 .2, 4.2 5.3 0 1.1 .14, 5.6 6 0 1.8 .04'),
    petal('0 2.2 0 .8 .24, 1.4 2.8 0 1.5 .16, 3 3.4 0 2 .04', OLD, Math.PI / 2),
    ...siphon(1.6, 4.4, 0, 1.2, 0.4),
    engines(0.42, '5.2 0 0'),
  ];
}

/** A sting with a ship behind it. */
function destroyer(): Part[] {
  const ribs = '-2 .24 .22 -.22, -1.2 .5 .42 -.4, .6 .6 .5 -.44, 2.2 .44 .38 -.34, 3.4 .3 .26 -.24';
  return [
    body(ribs, YOUNG),
    ...organs(ribs, -1.5, 0.9, 0),
    ...carapace(ribs, -0.6, 2, 3),
    arm('-1.6 0 0 .24, -3 .02 0 .18, -5.6 .04 0 .02'),
    arm('-1.4 0 .34 .12, -2.8 0 .42 .1, -4.2 0 .1 .01'),
    petal('1.2 2.6 0 .4 .26, 2.2 3.1 -.04 1.1 .16, 3.5 4 -.1 1.7 .05', YOUNG),
    engines(0.34, '3.8 0 0', 8),
  ];
}

/** A string of seeds, each asleep until it is sold. */
function cargo(): Part[] {
  const skins: V3[] = [
    [0.5, 0.66, 0.36],
    [0.34, 0.68, 0.54],
  ];
  return [
    body('-5.2 .1 .1 -.1, -4.6 .56 .44 -.44, -3.6 .56 .44 -.44, -2.8 .3 .3 -.3', YOUNG),
    ...[-2.3, -0.9, 0.5, 1.9].map((x, i) => pod(x, 0.8, 0, skins[i % 2]!, 0.95)),
    arm('-3.4 0 .4 .12, -2.3 .1 .84 .1, .5 .1 .86 .1, 1.9 .1 .84 .1, 3 0 .3 .1'),
    body('2.6 .3 .3 -.3, 3.4 .52 .42 -.42, 4.4 .36 .3 -.3', YOUNG),
    petal('3 4.1 0 .3 .16, 3.7 4.5 0 .9 .1, 4.7 4.9 0 1.3 .04', YOUNG),
    engines(0.32, '4.7 0 0', 8),
  ];
}

/** A medusa with a second one asleep inside it; eight arms keep what the current brings. */
function station(): Part[] {
  const up: V3 = [0, 1, 0];
  const lobes = (outline: string, count: number, light: V3, dark: V3) =>
    painted(spindle(smoothed(outline, 2), 24, { colour: BACK }), ([x, y, z]) => {
      const lobe = Math.cos(Math.atan2(z, x) * count);
      return { colour: between(dark, light, Math.max(0, lobe * 0.7 + 0.3 - y * 0.16)), variety: 0.07 };
    });
  const arm = painted(
    tube(smoothed('1.6 .2 0 .42, 2.8 .5 .3 .34, 3.9 .2 .9 .24, 4.6 -.3 1.9 .14, 4.4 -.6 2.9 .02', 4), 6, {
      colour: BACK,
    }),
    (p) => ({
      colour: between(BACK, EDGE, Math.min(1, Math.hypot(p[0], p[2]) / 5.4) ** 2),
      variety: 0.08,
    }),
  );
  const beads = [2.4, 3.1, 3.7].map((x, i) =>
    spindle('-.16 .02, -.08 .09, .08 .09, .16 .02', 6, GLIMMER, [x, 0.82 - i * 0.16, [0.18, 0.42, 0.8][i]!]),
  );
  const feeler = tube(smoothed('.8 -.3 0 .24, 1.2 -1.4 0 .2, .8 -2.6 0 .14, 1.1 -3.8 0 .02', 4), 6, BONE);
  return [
    { ...clad(1.2, lobes('-.5 1.7, 0 2.3, .5 2.2, 1.1 1.5, 1.35 1.1', 8, FLANK, BACK)), bevel: 0, soft: 60 },
    { ...clad(1.2, lobes('1.1 1.2, 1.7 1.3, 2.2 .9, 2.5 .4, 2.6 .02', 8, NACRE, FLANK)), bevel: 0, soft: 60 },
    { ...clad(1.2, lobes('-1.6 .02, -1.3 .7, -.5 1.6', 8, NACRE, FLANK)), bevel: 0, soft: 60 },
    { ...plain(around(arm, up, 8)), soft: 80 },
    { ...plain(around(beads.flat(), up, 8)), soft: 80 },
    { ...plain(around(feeler, up, 4, [0, 0, 0], Math.PI / 4)), soft: 80 },
    { ...plain(around(spindle('-.1 .02, 0 .14, .12 .02', 6, GLIMMER, [1.16, 1.5, 0]), up, 16)), soft: 80 },
  ];
}

export const assets = shipAssets(FLEET_LIST.aquarid, {
  hulls: [corvette, frigate, cruiser, battleship, giant, colonizer, raider, dreadnought, destroyer],
  cargo,
  station,
});
