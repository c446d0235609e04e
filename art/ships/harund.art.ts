/*
 * Builds the Harund fleet in the same way as the Commonwealth's: paints and outlines go into
 * school, and ships are lists of parts handed to shipAssets. What differs is a set of shared
 * builders, cask, awning, wheel, prow and fins, from which the hulls are strung along x with the
 * bow at -x. Side parts are given on the +z side only. Overlaps between neighbouring parts are
 * deliberate, since they hide the joints.
 */
import { FLEET_LIST } from '../../src/render3d/model-list';
import { rod, tube, windows } from './kit/details';
import { school } from './kit/school';
import {
  around,
  bare,
  block,
  hoop,
  hull,
  mirrored,
  moved,
  type Paint,
  painted,
  rotated,
  roundProfile,
  smoothed,
  spindle,
  type Table,
  turned,
} from './kit/solid';
import type { V3 } from './kit/vector';
import { type Part, shipAssets } from './kit/yard';

/**
 * Caravans that became cities: round holds on a keel like beads on a string, gold bands for every debt
 * paid, awnings in the house's stripes over the market decks, and wheels in which whole families live.
 */
const OLIVE: V3 = [0.42, 0.5, 0.24];
const CREAM: Paint = {
  colour: [0.78, 0.72, 0.54],
  variety: 0.1,
  accents: [
    [[0.6, 0.53, 0.38], 0.2],
    [OLIVE, 0.02],
  ],
};
const TEAK: Paint = { colour: [0.5, 0.37, 0.22], variety: 0.12, accents: [[[0.4, 0.29, 0.17], 0.25]] };
const GREEN: Paint = { colour: OLIVE, variety: 0.12, accents: [[[0.32, 0.39, 0.19], 0.25]] };
/** Cloth of the house, in its two colours. */
const CLOTH: readonly V3[] = [
  [0.76, 0.7, 0.5],
  [0.34, 0.43, 0.17],
];
const GOLD: Paint = { colour: [0.88, 0.66, 0.24], variety: 0.08, wear: 2 };
const KEEL: Paint = { colour: [0.34, 0.29, 0.22], variety: 0.2 };
const LANTERN: Paint = { colour: [1, 0.84, 0.46], glow: 56 };

/** A promenade runs the length of every keel, and a gallery of shops below it. */
const DECKED = mirrored([
  [0, 0.9, 1],
  [0.16, 0.9],
  [0.2, 1],
  [0.52, 1],
  [0.9, 0.6],
  [0.98, 0.12, 1],
  [0.86, 0.02, 1],
  [0.86, -0.2],
  [0.98, -0.3],
  [0.7, -1],
]);
/**
 * Besides serving as the school's shell and frame outline, it is passed straight to hull and hoop,
 * so it also shapes the prows, wheels and upper decks.
 */
const HOLD = mirrored([
  [0.5, 1],
  [0.9, 0.6],
  [1, -0.2],
  [0.7, -1],
]);

const { armour, frame, markedWing, clad, plain, engines, guns, lights } = school({
  armour: CREAM,
  frame: KEEL,
  gun: GOLD,
  light: LANTERN,
  engine: { metal: { colour: [0.5, 0.4, 0.22] }, fire: [0.72, 1, 0.24] },
  hullProfile: DECKED,
  shellProfile: HOLD,
  frameProfile: HOLD,
  plating: { grain: 2, raised: 0.2, machinery: 0.03, lit: 0.3 },
});

/** A hold like a great cask, with gold hoops and a row of lanterns between them. */
function cask(x: number, r: number, at: readonly [y: number, z: number] = [0, 0], paint = CREAM): Part[] {
  // The at pair is y and z, so a cask can hang beside the keel; x always comes first and on its
  // own.
  const place: V3 = [x, at[0], at[1]];
  const outline = [
    [-r * 1.16, r * 0.4],
    [-r * 0.98, r * 0.7],
    [-r * 0.5, r * 0.95],
    [r * 0.5, r * 0.95],
    [r * 0.98, r * 0.7],
    [r * 1.16, r * 0.4],
  ];
  // The hoops stand at 0.97 r where the cask is already narrowing from 0.95 r, so they stay proud
  // of the wood.
  const hoops = [-0.62, 0.62].flatMap((along) =>
    turned(
      [
        [(along - 0.07) * r, r * 0.97],
        [(along + 0.07) * r, r * 0.97],
      ],
      12,
      GOLD,
      place,
      'none',
    ),
  );
  // The lanterns lie about 52 degrees down from the top, on the +z side, at 0.96 r and so just
  // outside the staves. They end at 0.4 r, clear of the hoops, which begin at 0.55 r. For r = 1
  // that is y = 0.60 and z = 0.75.
  const [up, side] = [Math.cos(0.9), Math.sin(0.9)];
  const lantern = (along: number): V3 => [x + along * r, at[0] + up * r * 0.96, at[1] + side * r * 0.96];
  return [
    {
      ...clad(r * 0.9, turned(outline, 12, paint, place), { fine: 0.3, lit: 0.3, machinery: 0 }),
      soft: 42,
      bevel: 0,
    },
    { ...plain(hoops), soft: 42 },
    lights(lantern(-0.4), lantern(0.4), [0, up, side], 5, r * 0.12),
  ];
}

/** A striped awning over an open deck. */
function awning(bow: number, stern: number, half: number, y: number, rise: number): Part {
  // Stripes are about 0.2 long, with at least four. The freighter's awning is 5.9 long: 5.9 / 0.2
  // = 29.5 rounds to 30 stripes, which need 31 ribs.
  const stripes = Math.max(4, Math.round((stern - bow) / 0.2));
  const ribs = Array.from({ length: stripes + 1 }, (_, i) => {
    // Every second rib hangs 0.03 lower, which gives the cloth its ripple.
    const sag = i % 2 ? 0.03 : 0;
    return [bow + ((stern - bow) * i) / stripes, half, rise - sag, rise - 0.06 - sag];
  });
  // The points at -4 and -5 pull the edge of the cloth far below its crown, as a hanging border.
  const tent = mirrored([
    [0, 1],
    [0.5, 0.2],
    [1, -4],
    [1, -5],
    [0.5, -0.8],
  ]);
  const cloth = painted(hull(tent, ribs, GREEN, [0, y, 0]), ([x]) => {
    // Uses the same count as the ribs, so the colour changes exactly at a rib. A point slightly
    // ahead of the bow gives -1, and -1 % 2 is -1 in JavaScript; Math.abs turns it into a valid
    // index.
    const stripe = Math.abs(Math.floor(((x - bow) / (stern - bow)) * stripes)) % 2;
    return { colour: CLOTH[stripe]! };
  });
  return plain(bare(cloth));
}

/** A wheel across the course, with spokes to the keel. */
function wheel(x: number, r: number, width: number, detail = 0.5): Part[] {
  // The hoop is made lying flat, around the y axis, and then stood up by a quarter turn about z.
  // That turn carries y = -x to x on the keel, which is why the centre is given as [0, -x, 0].
  const rim = rotated(hoop(r, HOLD, [width * 0.7, width], 24, CREAM, [0, -x, 0]), [0, 0, 1], Math.PI / 2);
  // Its radius adds the same width * 0.7 that the rim uses, so the gold lies on the rim's outer
  // face: 2 + 0.294 for a wheel of radius 2 and width 0.42.
  const tyre = rotated(
    hoop(r + width * 0.7, roundProfile(4), [0.05, 0.07], 24, GOLD, [0, -x, 0]),
    [0, 0, 1],
    Math.PI / 2,
  );
  return [
    { ...clad(detail, rim, { lit: 0.5 }), soft: 22, bevel: 0 },
    plain(tyre),
    plain(around(rod([x, 0, 0], [x, r, 0], 0.14, KEEL, 5), [1, 0, 0], 6, [0, 0, 0], Math.PI / 6)),
  ];
}

/** The house's figurehead. */
function prow(bow: number, root: number, r: number): Part[] {
  // The gold beak begins 0.3 ahead of the armour's first rib and runs on to bow + 0.66, so its
  // root is hidden in the armour. Root must lie well behind bow + 0.6, or the armour's ribs fall
  // out of order.
  return [
    armour(0.5, [
      [bow + 0.3, r * 0.2, r * 0.24, -r * 0.2],
      [(bow + root) / 2, r * 0.7, r * 0.62, -r * 0.6],
      [root, r, r * 0.8, -r * 0.8],
    ]),
    plain(
      hull(
        HOLD,
        [
          [bow, 0.02, 0.04, -0.04],
          [bow + 0.5, r * 0.26, r * 0.3, -r * 0.26],
          [bow + 0.62, r * 0.3, r * 0.34, -r * 0.3],
          [bow + 0.66, r * 0.2, r * 0.2, -r * 0.2],
        ],
        GOLD,
      ),
      0.02,
    ),
  ];
}

/**
 * Each row is a point x, y, z and a radius, running from root to tip. The rows are smoothed into a
 * curve before the tube is laid along it, so a few points are enough.
 */
function fins(table: Table): Part {
  return { ...plain(tube(smoothed(table, 4), 6, GOLD)), soft: 70 };
}

function corvette(): Part[] {
  return [
    ...prow(-3, -0.9, 0.66),
    ...cask(0, 1),
    frame(0.5, '.6 .4 .36 -.36, 2 .5 .4 -.4'),
    fins('1.2 0 .4 .14, .7 .1 1.3 .12, -.4 .1 1.7 .09, -1.4 .05 1.6 .02'),
    engines(0.4, '2.4 0 0'),
    engines(0.24, '1.8 0 .62'),
  ];
}

function frigate(): Part[] {
  return [
    ...prow(-4.4, -2.2, 0.62),
    frame(0.5, '-2.6 .26 .26 -.3, 3 .3 .26 -.3'),
    ...cask(-1.2, 1.06),
    ...cask(1.5, 1.06, [0, 0], TEAK),
    engines(0.4, '3.4 0 0', 8),
    fins('2.6 0 .3 .12, 3 0 1.1 .1, 3.8 0 1.7 .03'),
  ];
}

/** Two houses that keep one market between them, so that neither can leave with it. */
function cruiser(): Part[] {
  // The hall is placed at x = 0.9 directly, but its ring of gold ribs is copied around the origin
  // first and moved afterwards. The other way round, the copies would circle the ship's centre
  // instead of the hall.
  const hall = spindle('.3 1, .5 .96, .8 .66, 1 .3, 1.1 .04', 10, TEAK, [0.9, 0, 0]);
  return [
    armour(
      0.5,
      '-4.4 .06 .1 -.1, -3.2 .44 .38 -.36, -.6 .64 .56 -.5, 2.6 .7 .6 -.54, 3.3 .5 .4 -.4',
      [0, 0, 1.75],
    ),
    plain(hull(HOLD, '-4.8 .02 .03 -.03, -4.1 .18 .16 -.14, -3.96 .2 .18 -.16', GOLD, [0, 0, 1.75]), 0.02),
    clad(0.5, block([-0.4, -0.34, -1.4], [2.2, 0.3, 1.4], CREAM, [0.1, 0])),
    { ...clad(0.5, hall, { lit: 0.5 }), soft: 25 },
    plain(moved(around(rod([1, 0.4, 0], [0.32, 1.02, 0], 0.07, GOLD), [0, 1, 0], 10), [0.9, 0, 0])),
    lights([-0.3, 0.2, 1.1], [-0.3, 0.2, -1.1], [-0.95, 0.3, 0], 12, 0.13),
    engines(0.48, '3.8 0 1.75'),
    engines(0.3, '2.5 0 .5'),
    guns(0.5, '-1.6 .5 1.75, 1.9 .62 1.75'),
  ];
}

/** A river steamer of the old home world, grown to carry a whole guild: its wheels are streets. */
function battleship(): Part[] {
  const [x, z, r] = [0.2, 2.3, 1.5];
  const up: V3 = [0, 1, 0];
  const rim = hoop(r, HOLD, [0.3, 0.36], 20, CREAM, [x, 0, z]);
  // Built at the origin so that it can be copied around the y axis and only then moved to the
  // wheel's centre. The wheel's inner edge comes to z = 0.5, well inside a hull about 1 wide to
  // either side, so it needs no separate mount.
  const spoke = rod([0, 0, 0], [r, 0, 0], 0.16, KEEL, 5);
  return [
    ...prow(-6, -3.6, 0.8),
    armour(0.44, '-3.8 .8 .6 -.6, -3 1 .74 -.7, 3.2 1.1 .8 -.74, 4.2 .9 .6 -.6'),
    { ...clad(0.44, rim, { lit: 0.5 }), soft: 22, bevel: 0 },
    { ...plain(hoop(r + 0.3, roundProfile(4), [0.06, 0.1], 20, GOLD, [x, 0, z])), soft: 60 },
    plain([
      ...moved(around(spoke, up, 6), [x, 0, z]),
      ...spindle('-.3 .3, .2 .36, .5 .2', 8, GOLD, [x, 0, z]),
    ]),
    clad(0.44, hull(HOLD, '-1.4 .5 1 .6, -1 .7 1.3 .6, 2.6 .7 1.36 .6, 3 .5 1 .6', TEAK)),
    plain(hull(HOLD, '-.4 .2 1.3 1.1, 0 .3 1.6 1.1, 1.5 .3 1.64 1.1, 1.8 .2 1.4 1.1', GOLD), 0.03),
    engines(0.46, '4.7 0 .5'),
    guns(0.6, '-3.1 .74 0, -2 .78 0', 3),
    lights([-0.9, 1, 0.64], [2.6, 1, 0.66], [0, 0.2, 0.98], 16, 0.12),
  ];
}

/** The monopoly: a city under a dome, wheel within wheel, with a harbour in front. */
function giant(): Part[] {
  // Only the colour of LANTERN is taken, not its glow, so these specks are lit windows in paint
  // alone.
  const dome: Paint = {
    colour: [0.5, 0.62, 0.5],
    variety: 0.12,
    accents: [
      [LANTERN.colour, 0.06],
      [[0.36, 0.5, 0.34], 0.3],
    ],
  };
  // The dome's foot has a radius of 2.1 and starts at 0.3, below the body's top at 0.4, so it
  // rises out of the city. The 28 lanterns reach from 2.92 to 3.03 and thus straddle the wall of
  // radius 3: their backs are buried and their faces stand out.
  return [
    { ...clad(0.5, spindle('-1 1.4, -.7 2.5, -.2 3, .2 3, .4 2.7', 20, CREAM)), soft: 24 },
    { ...clad(0.44, spindle('.3 2.1, .8 1.9, 1.3 1.4, 1.6 .7, 1.7 .05', 16, dome)), soft: 30 },
    plain(hoop(3.02, roundProfile(4), [0.09, 0.2], 28, GOLD)),
    plain(around(spindle('.3 .2, 1 .16, 1.5 .02', 6, GOLD, [2.55, 0, 0]), [0, 1, 0], 12)),
    armour(0.44, '-4.9 .4 .3 -.3, -4.4 .56 .4 -.4, -1.6 .7 .46 -.46', [0, 0, 1.5]),
    ...cask(-4.2, 0.46, [0, 0.5], TEAK),
    ...cask(-3.2, 0.46, [0, 0.5]),
    armour(0.44, '2 1.9 .6 -.7, 3.8 1.6 .6 -.6, 4.2 1.3 .5 -.5'),
    ...cask(2.9, 0.7, [0, 2.2]),
    engines(0.5, '4.8 0 .5, 4.8 0 1.24'),
    plain(around(block([2.92, -0.12, -0.12], [3.03, 0.1, 0.12], LANTERN), [0, 1, 0], 28, [0, 0, 0], 0.1)),
  ];
}

/** A contract in iron: everything a settlement needs, and the bill for it. */
function colonizer(): Part[] {
  // The small cask at 0.1 is the wheel's hub and covers the inner ends of the spokes. The large
  // casks end at about -0.66 and begin again at 0.86, which leaves the wheel, 0.42 to either side,
  // room between them.
  return [
    ...prow(-4.2, -2.2, 0.74),
    frame(0.5, '-2.8 .3 .3 -.3, 3 .3 .3 -.3'),
    ...cask(-1.7, 0.9),
    ...wheel(0.1, 2, 0.42),
    ...cask(0.1, 0.7, [0, 0], TEAK),
    ...cask(1.9, 0.9),
    armour(0.5, '2.5 .8 .6 -.6, 2.8 1 .7 -.66, 3.6 .9 .6 -.6'),
    engines(0.4, '4.1 0 .44'),
  ];
}

/**
 * The first pair of fins curls forward to x = -3.4, the second sweeps aft to 3.4. The gold rod
 * runs out to z = 1.3, inside the side cask, whose near wall is at about 1.16.
 */
function raider(): Part[] {
  return [
    ...prow(-3.8, -0.75, 0.5),
    ...cask(-0.4, 0.7),
    frame(0.5, '.1 .34 .3 -.3, 2.2 .4 .3 -.3'),
    fins('1.4 0 .3 .17, .8 .1 1.5 .16, -.6 .12 2.3 .13, -2.2 .08 2.4 .09, -3.4 0 2 .02'),
    fins('1.8 0 .3 .14, 2.4 0 1.2 .12, 3.4 0 1.7 .03'),
    ...cask(1.3, 0.36, [0.05, 1.5], TEAK),
    plain(rod([1.3, 0, 0.3], [1.3, 0.05, 1.3], 0.16, GOLD, 5)),
    engines(0.4, '2.7 0 0'),
  ];
}

/** The Golden One, which carries the treasury and the arguments for it. */
function dreadnought(): Part[] {
  // GOLD is spread first so that the later variety of 0.12 replaces its 0.08 while its wear is
  // kept.
  const gilded: Paint = {
    ...GOLD,
    accents: [
      [[0.7, 0.48, 0.16], 0.25],
      [CREAM.colour, 0.12],
    ],
    variety: 0.12,
  };
  return [
    ...prow(-7, -4.4, 0.9),
    clad(0.4, hull(HOLD, '-4.7 .9 .6 -.6, -3.6 1.2 .84 -.76, 3.4 1.3 .96 -.84, 4.6 1 .7 -.7', gilded)),
    ...wheel(-2.2, 2.3, 0.4, 0.44),
    ...wheel(1.4, 3.3, 0.46, 0.44),
    clad(0.4, hull(HOLD, '-1.2 .4 1.1 .7, -.7 .64 1.5 .7, 2.6 .7 1.6 .7, 3.2 .5 1.2 .7', CREAM)),
    { ...plain(spindle('1.5 .5, 1.8 .46, 2.1 .3, 2.4 .04', 12, GOLD, [2, 0, 0])), soft: 40 },
    fins('3.4 0 .8 .24, 4 0 2 .2, 5.4 0 2.8 .04'),
    frame(0.4, '4.2 1 .6 -.6, 5.2 .9 .5 -.5'),
    engines(0.5, '5.8 0 .5'),
    guns(0.6, '-3.9 .74 0, -3 .84 0, -.2 .9 .84', 3),
    lights([-0.5, 1.15, 0.66], [2.5, 1.2, 0.72], [0, 0.2, 0.98], 14, 0.12),
  ];
}

/** The guard that asks no questions. */
function destroyer(): Part[] {
  // The gold barrels are rooted in the wing: at z = 1.7 its leading edge lies near x = 1.5, and
  // the rod runs from 2.2, inside it, forward to -1.2.
  return [
    armour(0.5, '-4.6 .1 .14 -.14, -3.4 .44 .36 -.36, 2 .6 .5 -.46, 2.8 .46 .4 -.4'),
    plain(hull(HOLD, '-5 .02 .03 -.03, -4.2 .2 .2 -.2, -4 .26 .26 -.24, -3.96 .1 .1 -.1', GOLD), 0.01),
    ...markedWing(0.5, '0 2.6 0 .4 .3, 1.1 2.9 .06 1.4 .2, 2.6 3.6 .1 2.5 .06', GREEN),
    plain(rod([2.2, 0.08, 1.7], [-1.2, 0.08, 1.7], 0.16, GOLD, 6, 0.6)),
    ...cask(0.7, 0.68),
    engines(0.44, '3.2 0 0', 8),
    guns(0.46, '-2.4 .44 0'),
  ];
}

function cargo(): Part[] {
  const bale: Paint = {
    colour: [0.6, 0.48, 0.3],
    variety: 0.2,
    accents: [
      [OLIVE, 0.2],
      [[0.66, 0.36, 0.2], 0.14],
    ],
  };
  // The bales stand 1.5 apart and are 1.32 long, so they fill -3.66 to 2.16, and the awning from
  // -3.7 to 2.2 just covers them. It is also slightly wider, 0.78 against 0.7. Another bale would
  // need a longer awning and a new place for the cask at 3.1.
  return [
    ...prow(-5.4, -3.9, 0.56),
    frame(0.5, '-4.1 .3 .1 -.5, 4 .3 .1 -.5'),
    ...[-3, -1.5, 0, 1.5].map((x) =>
      clad(0.4, block([x - 0.66, -0.5, -0.7], [x + 0.66, 0.36, 0.7], bale, [0.16, 0.2]), {
        grain: 1,
        raised: 0.6,
      }),
    ),
    awning(-3.7, 2.2, 0.78, 0.6, 0.26),
    ...cask(3.1, 0.72),
    engines(0.36, '4.3 0 0'),
    engines(0.24, '3.8 0 .5'),
  ];
}

function station(): Part[] {
  const up: V3 = [0, 1, 0];
  const roof = spindle('.5 1.1, .6 1.1, .9 .8, 1.2 .34, 1.5 .05', 10, TEAK);
  // A thin ring whose radius of 1.12 to 1.14 juts just past the eaves at 1.1, so the gold shows
  // below the roof.
  const crown = spindle('.46 1.12, .56 1.14', 10, GOLD);
  // Made for one of the hub's 14 sides and copied with an offset of half a side, so that the rows
  // face the middle of each. There the wall is 1.7 * cos(180 / 14 degrees), about 1.657 from the
  // axis, and 1.66 puts the windows just in front. Changing the number of sides means changing the
  // copies, the offset and this distance.
  const shops = [-0.36, 0, 0.36].flatMap((y) =>
    windows([1.66, y, 0.26], [1.66, y, -0.26], [1, 0, 0], 3, 0.12, LANTERN),
  );
  // Body, roof and crown share one axis until this move, and must be moved together before the six
  // copies are made. At 3.9 the houses sit on the gold ring of that radius, and the spokes, copied
  // six times without an offset too, end inside them.
  const house = moved([...spindle('-.5 .7, -.3 1, .5 1', 10, CREAM), ...roof, ...crown], [3.9, 0, 0]);
  return [
    {
      ...clad(
        0.7,
        spindle('-3 .1, -2.6 .6, -1.2 1, -.6 1.7, .6 1.7, 1.2 1, 2 .9, 2.3 1.3, 2.8 1, 3.3 .1', 14, CREAM),
      ),
      soft: 22,
    },
    { ...clad(0.6, around(house, up, 6)), soft: 22 },
    { ...clad(0.7, hoop(3.9, HOLD, [0.3, 0.2], 24, GOLD)), soft: 20 },
    plain(around(rod([1.4, 0, 0], [3.2, 0, 0], 0.3, KEEL, 6), up, 6)),
    plain(around(shops, up, 14, [0, 0, 0], Math.PI / 14)),
    plain(spindle('3.2 .14, 4 .1, 4.5 .02', 6, GOLD)),
    plain(spindle('-4.2 .02, -3.6 .1, -2.9 .14', 6, GOLD)),
  ];
}

export const assets = shipAssets(FLEET_LIST.harund, {
  hulls: [corvette, frigate, cruiser, battleship, giant, colonizer, raider, dreadnought, destroyer],
  cargo,
  station,
});
