import { СПИСОК_ФЛОТОВ } from '../../src/render3d/model-list';
import { tube } from './kit/details';
import { school } from './kit/school';
import {
  around,
  blade,
  hull,
  type Paint,
  painted,
  rotated,
  roundProfile,
  scaled,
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
const BACK: V3 = [0.13, 0.42, 0.38];
const FLANK: V3 = [0.3, 0.66, 0.52];
const BELLY: V3 = [0.8, 0.86, 0.7];
const EDGE: V3 = [0.7, 0.92, 0.62];
const BONE: Paint = { colour: [0.82, 0.85, 0.72], wear: 1 };
const GLIMMER: Paint = { colour: [0.5, 1, 0.85], glow: 57 };

const BODY = roundProfile(14, 2.1);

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

/** A body between ribs, drawn finer than given so that it comes out round, with the colours of a fish. */
function body(ribs: Table, at: V3 = [0, 0, 0], back = BACK): Part {
  const skin = hull(BODY, smoothed(table(ribs, 4)), { colour: back }, at);
  const tops = table(ribs, 4).map(([, , top]) => top!);
  const high = Math.max(...tops) + at[1];
  const coloured = painted(skin, ([x, y, z]) => {
    const share = Math.max(0, Math.min(1, 0.5 - (y - at[1]) / (2 * high || 1)));
    const band = 0.5 + 0.5 * Math.sin(x * 5.5 + Math.abs(z) * 3);
    const skinColour =
      share < 0.5
        ? between(back, FLANK, share * 1.6 * (0.5 + 0.5 * band))
        : between(FLANK, BELLY, share * 2 - 1);
    return { colour: skinColour, variety: 0.05 };
  });
  return { ...clad(0.8, coloured), bevel: 0, soft: 75 };
}

/** Puts a rounded rib between every two. */
function smoothed(ribs: readonly (readonly number[])[]): number[][] {
  const at = (i: number) => ribs[Math.max(0, Math.min(ribs.length - 1, i))]!;
  return ribs.flatMap((rib, i) => {
    if (i === ribs.length - 1) return [[...rib]];
    const half = rib.map((_, k) => (-at(i - 1)[k]! + 9 * at(i)[k]! + 9 * at(i + 1)[k]! - at(i + 2)[k]!) / 16);
    half[0] = (rib[0]! + at(i + 1)[0]!) / 2;
    return [[...rib], half];
  });
}

/** A fin: `bowX sternX y z thickness` from root to tip, paler toward its end. */
function fin(chords: Table, lean = 0): Part {
  const rows = smoothed(table(chords, 5));
  const reach = Math.max(...rows.map(([, , , z]) => z!));
  const leaf = painted(blade(rows, { colour: BACK }, 0.3), ([x, , z]) => {
    const ray = 0.92 + 0.08 * Math.sin(x * 14);
    const colour = between(between(BACK, FLANK, z / reach), EDGE, (z / reach) ** 3);
    return { colour: [colour[0] * ray, colour[1] * ray, colour[2] * ray], variety: 0.05 };
  });
  return { ...clad(0.5, rotated(leaf, [1, 0, 0], -lean), { grain: 3 }), bevel: 0, soft: 75 };
}

/** Lights in the skin: `x y z size`. */
function glimmers(places: Table): Part {
  const spots = table(places, 4).flatMap(([x, y, z, size]) =>
    hull(
      roundProfile(6),
      [
        [x! - size!, size! * 0.2, 0.01, -0.06],
        [x! - size! * 0.4, size! * 0.5, size! * 0.3, -0.06],
        [x! + size! * 0.6, size! * 0.45, size! * 0.26, -0.06],
        [x! + size!, size! * 0.1, 0.01, -0.06],
      ],
      GLIMMER,
      [0, y!, z!],
    ),
  );
  return { ...plain(spots), soft: 80 };
}

function arm(path: Table, paint: Paint = BONE): Part {
  return { ...plain(tube(smoothed(table(path, 4)), 6, paint)), soft: 80 };
}

function corvette(): Part[] {
  return [
    body('-3 .1 .1 -.1, -2.4 .5 .4 -.4, -1 .85 .66 -.6, .8 .66 .5 -.46, 2 .3 .26 -.26, 2.6 .2 .2 -.2'),
    fin('-1 .4 0 .6 .3, -.2 .9 -.05 1.4 .18, .9 1.5 -.1 2 .06'),
    fin('1.6 2.5 0 .1 .16, 2.2 3 0 .8 .1, 3.2 3.4 0 1.3 .04'),
    glimmers('-2 .46 .3 .2, -1.4 .6 .4 .16'),
    engines(0.24, '2.8 0 0'),
  ];
}

/** A squid. */
function frigate(): Part[] {
  return [
    body(
      '-3.8 .04 .04 -.04, -2.8 .4 .32 -.32, -.8 .66 .54 -.54, 1 .62 .5 -.5, 1.8 .44 .4 -.4, 2.3 .5 .42 -.42',
    ),
    fin('-3.2 -1.2 0 .2 .2, -2.4 -.8 0 1 .14, -1.1 -.5 0 1.6 .05'),
    arm('2 0 .4 .14, 2.8 .05 .8 .1, 3.6 0 .9 .07, 4.4 .02 .7 .02'),
    arm('2 .3 .2 .12, 2.8 .5 .3 .09, 3.7 .46 .26 .02'),
    arm('2 -.3 .2 .12, 2.8 -.5 .3 .09, 3.7 -.46 .26 .02'),
    glimmers('.2 .55 .2 .16, .7 .5 .34 .13, 1.1 .46 .2 .12'),
    engines(0.3, '2.7 0 0'),
  ];
}

/** A ray. */
function cruiser(): Part[] {
  return [
    body('-3.2 .3 .1 -.1, -2.6 .7 .34 -.3, -1 .9 .6 -.44, 1 .66 .5 -.36, 2.4 .3 .26 -.24, 3.2 .16 .16 -.16'),
    fin('-2.8 1.6 0 .3 .5, -2.2 1.3 .04 1.4 .34, -1 1.1 .1 2.4 .2, .5 1.3 .2 3.2 .08, 1.5 1.8 .26 3.6 .03'),
    arm('-2.8 0 .5 .16, -3.4 0 .8 .13, -4 0 .7 .05'),
    fin('2 3 0 .1 .14, 2.9 3.5 0 .7 .08, 3.8 4 0 1.1 .03'),
    glimmers('-1.6 .5 .34 .22, -.8 .56 .44 .2, 0 .52 .42 .18, .8 .46 .34 .16'),
    engines(0.2, '3.3 0 0'),
    engines(0.2, '1.6 .06 1'),
  ];
}

/** A whale. */
function battleship(): Part[] {
  return [
    body(
      '-4.6 .4 .3 -.4, -4 .95 .6 -.7, -2.2 1.3 .9 -.8, 0 1.2 .9 -.74, 2 .8 .66 -.56, 3.6 .36 .34 -.32, 4.4 .22 .22 -.22',
    ),
    fin('-2.2 -.6 -.2 1 .4, -1.2 .1 -.34 1.9 .26, .1 .8 -.5 2.7 .08'),
    fin('.6 1.8 0 .8 .3, 1.5 2.3 -.06 1.5 .16, 2.6 2.9 -.12 2 .05'),
    fin('3.4 4.4 0 .1 .2, 4.1 4.9 0 1.2 .14, 5.3 5.5 0 2 .04'),
    fin('-.2 1.5 0 .6 .2, .9 1.9 0 1.2 .12, 1.9 2.2 0 1.6 .04', Math.PI / 2),
    arm('-4.2 -.4 .3 .16, -3 -.78 .5 .12, -1.4 -.76 .6 .04'),
    glimmers('-3.4 .74 .4 .22, -2.7 .84 .56 .22, -2 .88 .66 .2, -1.3 .9 .7 .18, -.6 .88 .7 .16'),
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
      return { colour: y < 0 ? FLANK : ring % 2 ? [0.2, 0.46, 0.36] : [0.34, 0.6, 0.42], variety: 0.14 };
    },
  );
  const coral = (x: number, z: number, h: number): Part =>
    arm([
      [x, 0.6, z, 0.16],
      [x + 0.05, 0.9 + h * 0.5, z + 0.05, 0.13],
      [x + 0.2, 0.9 + h, z, 0.03],
    ]);
  return [
    { ...clad(0.6, scaled(shell, [1.16, 1, 0.92]), { seam: 0.03, grain: 1 }), soft: 40 },
    body('-5 .2 .2 -.2, -4.5 .55 .4 -.4, -3.8 .6 .44 -.44, -3 .8 .4 -.5, 2.8 .9 .4 -.5, 4 .4 .3 -.3'),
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
    const pod = body(
      [
        [x - r, 0.05, 0.05, -0.05],
        [x - r * 0.7, r * 0.7, r * 0.66, -r * 0.66],
        [x, r, r * 0.9, -r * 0.9],
        [x + r * 0.7, r * 0.7, r * 0.66, -r * 0.66],
        [x + r, 0.05, 0.05, -0.05],
      ],
      [0, 0, z],
      [0.26, 0.58, 0.42],
    );
    return pod;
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
  return [
    body('-3 .3 .2 -.2, -2 .42 .34 -.3, 0 .5 .44 -.4, 1.8 .34 .32 -.3, 3 .18 .18 -.18'),
    fin('-3.6 -2.2 0 .1 .4, -3.7 -2.5 0 .8 .34, -3.3 -2.5 0 1.5 .2, -2.5 -2.2 0 1.9 .06'),
    fin('-.8 .6 0 .4 .26, .1 1.2 -.05 1.2 .16, 1.4 1.9 -.1 1.9 .04'),
    fin('2.2 3.1 0 .1 .16, 2.8 3.6 0 1 .1, 4 4.2 0 1.6 .03'),
    fin('-.4 1 0 .3 .14, .7 1.4 0 .9 .08, 1.5 1.7 0 1.2 .03', Math.PI / 2),
    glimmers('-3 .2 1.2 .2, -1.4 .38 .2 .14, -.8 .42 .24 .14'),
    engines(0.22, '3.2 0 0'),
  ];
}

/** The leviathan: ribs outside the skin and four pairs of fins. */
function dreadnought(): Part[] {
  const ribs = [-2.4, -1.5, -0.6, 0.3, 1.2, 2.1].map((x, i) => {
    const r = 1.36 - Math.abs(i - 1.6) * 0.13;
    return arm([
      [x - 0.1, r * 0.78, 0.02, 0.12],
      [x, r * 0.62, r * 0.72, 0.12],
      [x + 0.14, 0.05, r * 1.02, 0.11],
      [x + 0.3, -r * 0.5, r * 0.72, 0.05],
    ]);
  });
  return [
    body(
      '-5.4 .1 .1 -.14, -4.8 .6 .36 -.44, -3.6 .95 .62 -.66, -1.4 1.2 .9 -.8, 1 1.1 .86 -.7, 3 .6 .5 -.46, 4.8 .24 .22 -.22',
    ),
    ...ribs,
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
  return [
    body('-2.8 .2 .2 -.2, -2.2 .5 .4 -.4, -.6 .62 .5 -.46, 1.4 .44 .4 -.36, 3 .22 .2 -.2, 3.6 .16 .16 -.16'),
    arm('-2.6 0 0 .15, -3.6 .02 0 .11, -5.4 .04 0 .02'),
    fin('-1.4 -.2 0 .4 .26, -.7 .3 -.1 1.1 .16, .2 .6 -.2 1.6 .05'),
    fin('2.8 3.6 0 .1 .16, 3.3 4.1 0 .9 .1, 4.4 4.6 0 1.5 .03'),
    glimmers('-1.8 .42 .2 .15, -1.2 .48 .26 .14, -.6 .5 .28 .13, 0 .48 .28 .12'),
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

/** A medusa, its bell upward; the arms hang through the ring of its brood. */
function station(): Part[] {
  const up: V3 = [0, 1, 0];
  const bell = painted(
    spindle('.2 2.6, .7 3, 1.4 2.7, 2.1 1.9, 2.5 1, 2.65 .05', 20, { colour: BACK }),
    ([x, y, z]) => {
      const stripe = Math.sin(Math.atan2(z, x) * 10) > 0.3;
      return { colour: between(stripe ? EDGE : FLANK, BACK, Math.min(1, (y - 0.2) / 2.4)), variety: 0.06 };
    },
  );
  const tentacle = tube(
    smoothed([
      [2.2, 0.4, 0, 0.2],
      [2.7, -0.8, 0, 0.17],
      [2.2, -2, 0, 0.13],
      [2.6, -3.4, 0, 0.04],
    ]),
    6,
    { colour: FLANK },
  );
  const inner = tube(
    smoothed([
      [0.7, 0.6, 0, 0.3],
      [1, -1, 0, 0.26],
      [0.7, -2.4, 0, 0.2],
      [0.9, -4, 0, 0.04],
    ]),
    6,
    BONE,
  );
  const bud = scaled(spindle('-.6 .04, -.3 .5, .2 .5, .6 .04', 8, GLIMMER), [0.5, 0.5, 0.5]);
  return [
    { ...clad(0.8, bell, { seam: 0.03 }), soft: 60 },
    { ...plain(around(tentacle, up, 8)), soft: 80 },
    { ...plain(around(inner, up, 4, [0, 0, 0], Math.PI / 4)), soft: 80 },
    {
      ...plain(
        around(
          bud.map((one) => ({
            ...one,
            corners: one.corners.map(({ p, n }) => ({ p: [p[0] + 3, p[1] + 0.6, p[2]] as V3, n })),
          })),
          up,
          16,
        ),
      ),
      soft: 80,
    },
    { ...clad(0.8, spindle('-.8 .2, 0 1, .5 1.6, .9 2', 14, { colour: BELLY })), soft: 60 },
  ];
}

export const assets = shipAssets(СПИСОК_ФЛОТОВ.aquarid, {
  hulls: [corvette, frigate, cruiser, battleship, giant, colonizer, raider, dreadnought, destroyer],
  cargo,
  station,
});
