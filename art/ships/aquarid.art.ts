import { СПИСОК_ФЛОТОВ } from '../../src/render3d/model-list';
import { tube, windows } from './kit/details';
import type { Plating } from './kit/plating';
import { school } from './kit/school';
import {
  around,
  dyed,
  hull,
  mirrored,
  type Paint,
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
 * Grown, not built. Whales, rays and narwhals of a warm ocean: a dark back, a pale belly, fins that thin
 * out toward their edge, and lights in the skin. No seam anywhere, for nothing was ever joined.
 */
const BACK: V3 = [0.03, 0.2, 0.26];
const FLANK: V3 = [0.1, 0.54, 0.5];
const BELLY: V3 = [0.8, 0.86, 0.7];
const EDGE: V3 = [0.7, 0.92, 0.62];
const DARK: Paint = { colour: [0.02, 0.09, 0.12] };
const BONE: Paint = { colour: [0.82, 0.85, 0.72], wear: 1 };
const GLIMMER: Paint = { colour: [0.5, 1, 0.85], glow: 57 };

const BODY = roundProfile(22, 2.1);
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
const LIP: V3 = [0.95, 0.93, 0.8];
/** People live under the nacre: fine growth lines, and rows of lights between them. */
const INHABITED: Partial<Plating> = { grain: 2.6, lit: 0.3, fine: 0.3, light: GLIMMER };
const clamped = (share: number) => Math.max(0, Math.min(1, share));
/** For pods, which come by the dozen. */
const SEED = roundProfile(10, 2.1);

const { clad, plain, engines } = school({
  armour: { colour: BACK },
  frame: { colour: BACK },
  gun: BONE,
  light: GLIMMER,
  engine: { metal: { colour: [0.36, 0.56, 0.46] }, fire: [0.3, 1, 0.6] },
  hullProfile: BODY,
  frameProfile: BODY,
  plating: { grain: 1.2, raised: 0, machinery: 0, fine: 0, lit: 0, vents: 0, seam: 0.008 },
});

/** A body between ribs, rounded off, with the colours of a fish: dappled above, grooved below. */
function body(ribs: Table, at: V3 = [0, 0, 0], back = BACK, profile = BODY): Part {
  const rows = smoothed(ribs, 4, profile === BODY ? 2 : 1);
  const high = Math.max(...rows.map(([, , top]) => top!));
  const skinned = dyed(hull(profile, rows, { colour: back, variety: 0.05 }, at), ([x, y, z]) => {
    const height = (y - at[1]) / high + 0.12 * Math.sin(x * 3.1);
    const groove = Math.abs(Math.round(z * 11)) % 2 ? 0.3 : 0;
    if (height < -0.2) return between(BELLY, FLANK, groove);
    if (height < 0.3) return between(BELLY, FLANK, (height + 0.2) * 2);
    const dapple = Math.sin(x * 6 + Math.sin(z * 8) * 2) * Math.sin(z * 9 + Math.sin(x * 3) * 2);
    return between(FLANK, back, Math.min(1, height * 1.5) - (dapple > 0.2 ? 0.45 : 0));
  });
  const grown = profile === SEED ? clad(0.5, skinned, INHABITED) : plain(skinned);
  return { ...grown, bevel: 0, soft: 75 };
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

/** What makes a hull look back at you: an eye, gills behind it, and a line of lights along the flank. */
function alive(ribs: Table, eyeAt: number, size: number): Part[] {
  const at = ribAt(ribs);
  const stern = table(ribs, 4).at(-1)![0]!;
  /** A point of the skin, `up` from −1 at the keel to 1 at the back. */
  const skinAt = (x: number, up: number, out = 1.01): V3 => {
    const [, half, top, bottom] = at(x) as [number, number, number, number];
    const height = up > 0 ? top : -bottom;
    return [x, up * height * out, half * Math.sqrt(1 - up * up) * out];
  };
  const blob = (radius: number, paint: Paint, out: number) =>
    hull(
      SEED,
      [-1, -0.5, 0.5, 1].map((dx) => {
        const r = radius * Math.sqrt(1.04 - dx * dx);
        return [dx * radius * 1.5, r * 0.5, r, -r];
      }),
      paint,
      skinAt(eyeAt, 0.35, out),
    );
  const gills = [0, 1, 2, 3].map((i) => {
    const x = eyeAt + size * (3 + i * 1.3);
    return [0.35, 0.1, -0.2].map((up, k) => [...skinAt(x + k * size * 0.3, up, 0.985), size * 0.2]);
  });
  const step = (stern - eyeAt) / 9;
  const line = [2, 3, 4, 5, 6, 7].flatMap((i) => {
    const [from, to] = [skinAt(eyeAt + i * step, 0.12, 1.03), skinAt(eyeAt + (i + 0.8) * step, 0.12, 1.03)];
    return windows(from, to, [0, 0.12, 0.99], 4, size * 0.35, GLIMMER);
  });
  return [
    { ...plain([...blob(size * 1.2, DARK, 0.97), ...blob(size * 0.6, GLIMMER, 1.05)]), soft: 80 },
    { ...plain([...gills.flatMap((path) => tube(path, 4, DARK)), ...line]), soft: 80 },
  ];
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
    const strip = [0, step * 0.045].map((on) => [x + on, half * 0.85, top * 1.15, top * 0.3]);
    const port = table('0 .02 .02 -.02, .05 .05 .04 -.04, .26 .05 .04 -.04, .31 .02 .02 -.02', 4);
    const gleam = hull(
      SEED,
      port.map(([dx, ...rest]) => [x + dx! - step * 0.4, ...rest]),
      GLIMMER,
      [0, top * 0.2, half * 0.98],
    );
    return [
      { ...clad(0.5, plate, INHABITED), bevel: 0, soft: 60 },
      { ...plain([...gleam, ...hull(SHELL_BACK, strip, GLIMMER)]), soft: 60 },
    ];
  }).flat();
}

const RAYS = 6;

/** A fin: `bowX sternX y z thickness` from root to tip, folded along its rays and paler toward its end. */
function fin(chords: Table, lean = 0): Part {
  const rows = smoothed(chords, 5, 2);
  const reach = Math.max(...rows.map(([, , , z]) => z!));
  const rings = rows.map(([bow, stern, y, z, thickness]) => {
    const at = (share: number, swell: number): V3 => [
      bow! + (stern! - bow!) * share,
      y! + swell * thickness!,
      z!,
    ];
    const folds = Array.from({ length: RAYS + 1 }, (_, i) =>
      at(i / RAYS, Math.sin(Math.PI * (i / RAYS) ** 0.6) * (i % 2 ? 0.5 : 0.34)),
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
  const ribs = '-3 .1 .1 -.1, -2.4 .5 .4 -.4, -1 .85 .66 -.6, .8 .66 .5 -.46, 2 .3 .26 -.26, 2.6 .2 .2 -.2';
  return [
    body(ribs),
    ...alive(ribs, -2.55, 0.09),
    ...carapace(ribs, -2.3, 0.6, 2),
    fin('-1 .4 0 .6 .3, -.2 .9 -.05 1.4 .18, .9 1.5 -.1 2 .06'),
    fin('1.6 2.5 0 .1 .16, 2.2 3 0 .8 .1, 3.2 3.4 0 1.3 .04'),
    engines(0.24, '2.8 0 0'),
  ];
}

/** A squid. */
function frigate(): Part[] {
  const ribs =
    '-3.8 .04 .04 -.04, -2.8 .4 .32 -.32, -.8 .66 .54 -.54, 1 .62 .5 -.5, 1.8 .44 .4 -.4, 2.6 .34 .3 -.3';
  return [
    body(ribs),
    ...alive(ribs, -2.7, 0.08),
    ...carapace(ribs, -2.4, 1.2, 2),
    fin('-3.2 -1.2 0 .2 .2, -2.4 -.8 0 1 .14, -1.1 -.5 0 1.6 .05'),
    arm('2 0 .4 .14, 2.4 .05 .9 .1, 2.9 0 1.1 .07, 3.3 .02 .9 .02'),
    arm('2 .3 .2 .12, 2.5 .5 .4 .09, 3.1 .46 .36 .02'),
    arm('2 -.3 .2 .12, 2.5 -.5 .4 .09, 3.1 -.46 .36 .02'),
    engines(0.3, '3 0 0'),
  ];
}

/** A ray. */
function cruiser(): Part[] {
  const ribs =
    '-3.2 .3 .1 -.1, -2.6 .7 .34 -.3, -1 .9 .6 -.44, 1 .66 .5 -.36, 2.4 .3 .26 -.24, 3.2 .16 .16 -.16';
  return [
    body(ribs),
    ...alive(ribs, -2.85, 0.09),
    ...carapace(ribs, -2.4, 1.8, 3),
    fin('-2.8 1.6 0 .3 .5, -2.2 1.3 .04 1.4 .34, -1 1.1 .1 2.4 .2, .5 1.3 .2 3.2 .08, 1.5 1.8 .26 3.6 .03'),
    arm('-2.8 0 .5 .16, -3.4 0 .8 .13, -4 0 .7 .05'),
    fin('2 3 0 .1 .14, 2.9 3.5 0 .7 .08, 3.8 4 0 1.1 .03'),
    engines(0.2, '3.3 0 0'),
    engines(0.2, '1.6 .06 1'),
  ];
}

/** A whale. */
function battleship(): Part[] {
  const ribs =
    '-4.6 .4 .3 -.4, -4 .95 .6 -.7, -2.2 1.3 .9 -.8, 0 1.2 .9 -.74, 2 .8 .66 -.56, 3.6 .36 .34 -.32, 4.4 .22 .22 -.22';
  return [
    body(ribs),
    ...alive(ribs, -4.1, 0.11),
    ...carapace(ribs, -3.9, 2.4, 3),
    fin('-2.2 -.6 -.2 1 .4, -1.2 .1 -.34 1.9 .26, .1 .8 -.5 2.7 .08'),
    fin('.6 1.8 0 .8 .3, 1.5 2.3 -.06 1.5 .16, 2.6 2.9 -.12 2 .05'),
    fin('3.4 4.4 0 .1 .2, 4.1 4.9 0 1.2 .14, 5.3 5.5 0 2 .04'),
    fin('-.2 1.5 0 .6 .2, .9 1.9 0 1.2 .12, 1.9 2.2 0 1.6 .04', Math.PI / 2),
    arm('-4.2 -.4 .3 .16, -3 -.78 .5 .12, -1.4 -.76 .6 .04'),
    engines(0.26, '4.5 0 0'),
    engines(0.24, '2.9 0 .6'),
  ];
}

/** A turtle with a reef on its back. */
function giant(): Part[] {
  const shell = painted(
    spindle('-.7 2.6, -.3 3.3, .2 3.1, .7 2.3, 1.05 1.2, 1.2 .05', 16, { colour: BACK }),
    ([x, y, z]) => {
      const ring = Math.round(Math.hypot(x, z) * 2.2 + Math.sin(Math.atan2(z, x) * 8) * 0.7);
      return { colour: y < 0 ? FLANK : ring % 2 ? [0.1, 0.34, 0.33] : [0.3, 0.62, 0.5], variety: 0.1 };
    },
  );
  const coral = (x: number, z: number, h: number): Part =>
    arm([
      [x, 0.6, z, 0.16],
      [x + 0.05, 0.9 + h * 0.5, z + 0.05, 0.13],
      [x + 0.2, 0.9 + h, z, 0.03],
    ]);
  return [
    { ...clad(1.1, scaled(shell, [1.16, 1, 0.92]), { ...INHABITED, grain: 1.3, seam: 0.03 }), soft: 40 },
    body('-5.6 .04 .04 -.04, -4.8 .4 .3 -.34, -3.6 .9 .5 -.54, -2.6 1.2 .5 -.6, 2.8 1 .4 -.5, 4 .4 .3 -.3'),
    fin('-2.8 -.8 -.2 2 .44, -2.2 -.2 -.26 3.2 .3, -.6 .6 -.4 4.3 .07'),
    fin('1.6 2.8 -.2 2 .34, 2.6 3.4 -.24 2.8 .2, 3.7 4.1 -.3 3.4 .05'),
    coral(-0.6, 0.7, 0.6),
    coral(0.4, 1.3, 0.5),
    coral(1, 0.4, 0.7),
    coral(-1.6, 1.2, 0.36),
    glimmers('-4.5 .36 .3 .16, -1.9 .86 .5 .22, -1 1 1.2 .2, .2 1.06 .6 .22, 1.4 .84 1.2 .2, 2.2 .7 .3 .2'),
    engines(0.34, '4.1 0 0'),
    engines(0.3, '3.5 -.2 1.1'),
  ];
}

/** A chain of seeds, each with a world asleep in it. */
function colonizer(): Part[] {
  const seed = (x: number, r: number, z = 0): Part => {
    return body(
      [
        [x - r, 0.05, 0.05, -0.05],
        [x - r * 0.7, r * 0.7, r * 0.66, -r * 0.66],
        [x, r, r * 0.9, -r * 0.9],
        [x + r * 0.7, r * 0.7, r * 0.66, -r * 0.66],
        [x + r, 0.05, 0.05, -0.05],
      ],
      [0, 0, z],
      [0.26, 0.58, 0.42],
      SEED,
    );
  };
  return [
    body('-4 .1 .1 -.1, -3.4 .5 .4 -.4, -2.4 .5 .4 -.4, -1.8 .3 .26 -.26, 3 .26 .24 -.24, 3.8 .2 .2 -.2'),
    seed(-0.9, 0.9, 0.9),
    seed(0.9, 1.05, 1),
    seed(2.5, 0.75, 0.8),
    arm('-2.2 0 .3 .1, -1 .95 .7 .09, .9 1.06 .8 .09, 2.6 .8 .6 .08, 3.4 .1 .2 .05', {
      colour: [0.4, 0.7, 0.5],
    }),
    arm('-2.2 0 .3 .1, -1 0 1.85 .08, .9 0 2.1 .08, 2.6 0 1.6 .07, 3.4 0 .3 .05', {
      colour: [0.4, 0.7, 0.5],
    }),
    fin('3 3.9 0 .1 .16, 3.6 4.3 0 .9 .1, 4.5 4.7 0 1.4 .04'),
    glimmers('-3.2 .4 .24 .18, -.9 .8 .8 .3, .9 .92 .9 .34, 2.5 .66 .72 .26'),
    engines(0.24, '4 0 0'),
  ];
}

/** A barracuda with the head of a hammer. */
function raider(): Part[] {
  const ribs = '-3 .3 .2 -.2, -2 .42 .34 -.3, 0 .5 .44 -.4, 1.8 .34 .32 -.3, 3.4 .15 .15 -.15';
  return [
    body(ribs),
    ...alive(ribs, -2.5, 0.08),
    ...carapace(ribs, -1.6, 1.6, 2),
    fin('-3.6 -2.2 0 0 .4, -3.7 -2.5 0 .8 .34, -3.3 -2.5 0 1.5 .2, -2.5 -2.2 0 1.9 .06'),
    fin('-.8 .6 0 .4 .26, .1 1.2 -.05 1.2 .16, 1.4 1.9 -.1 1.9 .04'),
    fin('2.2 3.1 0 .1 .16, 2.8 3.6 0 1 .1, 4 4.2 0 1.6 .03'),
    fin('-.4 1 0 .3 .14, .7 1.4 0 .9 .08, 1.5 1.7 0 1.2 .03', Math.PI / 2),
    glimmers('-3 .2 1.2 .2'),
    engines(0.22, '3.6 0 0'),
  ];
}

/** The leviathan, with four pairs of fins. */
function dreadnought(): Part[] {
  const ribs =
    '-5.4 .1 .1 -.14, -4.8 .6 .36 -.44, -3.6 .95 .62 -.66, -1.4 1.2 .9 -.8, 1 1.1 .86 -.7, 3 .6 .5 -.46, 4.8 .24 .22 -.22';
  return [
    body(ribs),
    ...alive(ribs, -4.7, 0.11),
    ...carapace(ribs, -4.6, 3.2, 4),
    fin('-3.4 -1.9 -.1 .8 .34, -2.9 -1.5 -.16 1.8 .24, -1.9 -1 -.24 2.7 .06'),
    fin('-1.2 .4 -.1 1 .36, -.5 .8 -.16 2.2 .26, .8 1.4 -.24 3.3 .06'),
    fin('1.2 2.5 -.05 .7 .3, 2 3 -.1 1.7 .2, 3.1 3.6 -.16 2.4 .05'),
    fin('3.7 4.8 0 .1 .2, 4.3 5.3 0 1 .14, 5.5 5.8 0 1.7 .04'),
    arm('-4.9 0 .5 .18, -5.6 0 .9 .14, -6.2 0 .6 .03'),
    glimmers(
      '-4.2 .5 .3 .2, -3.6 .6 .4 .2, -1.95 .84 .4 .18, -1.05 .9 .4 .18, -.15 .9 .4 .18, .75 .86 .4 .18',
    ),
    engines(0.26, '4.9 0 0'),
    engines(0.26, '3.2 0 .7'),
  ];
}

/** A narwhal. */
function destroyer(): Part[] {
  const ribs =
    '-2.8 .2 .2 -.2, -2.2 .5 .4 -.4, -.6 .62 .5 -.46, 1.4 .44 .4 -.36, 3 .22 .2 -.2, 3.6 .16 .16 -.16';
  return [
    body(ribs),
    ...alive(ribs, -2.4, 0.08),
    ...carapace(ribs, -2, 1.8, 3),
    arm('-2.6 0 0 .15, -3.6 .02 0 .11, -5.4 .04 0 .02'),
    fin('-1.4 -.2 0 .4 .26, -.7 .3 -.1 1.1 .16, .2 .6 -.2 1.6 .05'),
    fin('2.8 3.6 0 .1 .16, 3.3 4.1 0 .9 .1, 4.4 4.6 0 1.5 .03'),
    engines(0.2, '3.8 0 0'),
  ];
}

function cargo(): Part[] {
  const roe = [-1.5, -0.2, 1.1].flatMap((x, i) =>
    [0.5, 1.25].map((z, k): Part => {
      const r = 0.6 - k * 0.14;
      return body(
        [
          [x - r, 0.03, 0.03, -0.03],
          [x - r * 0.6, r * 0.8, r * 0.8, -r * 0.8],
          [x + r * 0.6, r * 0.8, r * 0.8, -r * 0.8],
          [x + r, 0.03, 0.03, -0.03],
        ],
        [0, k * -0.1, z],
        i % 2 ? [0.5, 0.64, 0.34] : [0.36, 0.66, 0.5],
        SEED,
      );
    }),
  );
  return [
    body('-3.8 .1 .1 -.1, -3.2 .6 .44 -.44, -2.3 .5 .4 -.4, -1.8 .3 .3 -.3, 2.6 .3 .3 -.3, 3.4 .2 .2 -.2'),
    ...roe,
    fin('2.4 3.4 0 .1 .16, 3 3.8 0 .9 .1, 4 4.2 0 1.4 .04'),
    glimmers('-3 .42 .26 .18, -2.5 .4 .3 .14'),
    engines(0.24, '3.6 0 0'),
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
    { ...clad(1.2, lobes('-.5 1.7, 0 2.3, .5 2.2, 1.1 1.5, 1.35 1.1', 8, EDGE, BACK)), bevel: 0, soft: 60 },
    { ...clad(1.2, lobes('1.1 1.2, 1.7 1.3, 2.2 .9, 2.5 .4, 2.6 .02', 8, BELLY, FLANK)), bevel: 0, soft: 60 },
    { ...clad(1.2, lobes('-1.6 .02, -1.3 .7, -.5 1.6', 8, BELLY, FLANK)), bevel: 0, soft: 60 },
    { ...plain(around(arm, up, 8)), soft: 80 },
    { ...plain(around(beads.flat(), up, 8)), soft: 80 },
    { ...plain(around(feeler, up, 4, [0, 0, 0], Math.PI / 4)), soft: 80 },
    { ...plain(around(spindle('-.1 .02, 0 .14, .12 .02', 6, GLIMMER, [1.16, 1.5, 0]), up, 16)), soft: 80 },
  ];
}

export const assets = shipAssets(СПИСОК_ФЛОТОВ.aquarid, {
  hulls: [corvette, frigate, cruiser, battleship, giant, colonizer, raider, dreadnought, destroyer],
  cargo,
  station,
});
