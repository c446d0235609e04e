/*
 * Builds the ships, freighter and station of one fleet from a few shared forms: a smooth dyed
 * body, thin sails between spars, inset panes and banded bubbles. A ship function mostly feeds
 * number tables to `grown` and `sail`, leans some sails about the axis, and returns one flat list
 * of parts. The detail number given to `grown` and the rounding given to `sail` decide how much
 * geometry is spent. The export at the end hands the functions to `shipAssets`.
 */
import { FLEET_LIST } from '../../src/render3d/model-list';
import { rod, tube, windows } from './kit/details';
import { school } from './kit/school';
import {
  around,
  blade,
  dyed,
  hoop,
  hull,
  type Paint,
  rotated,
  roundProfile,
  scaled,
  smoothed,
  spindle,
  table,
  turned,
  withMirrorImage,
} from './kit/solid';
import { between, type V3 } from './kit/vector';
import { type Part, shipAssets } from './kit/yard';

/**
 * Ships of a people that never stood on ground: a pearl needle, and around it sails thin as leaves on
 * silver spars, swept as if a wind blew. Violet where light passes through.
 */
const PEARL: Paint = {
  colour: [0.84, 0.82, 0.9],
  variety: 0.04,
};
/** A sail is deep violet at its root and lets more and more light through. */
const SAIL: readonly V3[] = [
  [0.34, 0.18, 0.6],
  [0.6, 0.36, 0.9],
  [0.98, 0.74, 1],
];
/**
 * ROSE, BLUE and VIOLET are bare vectors for mixing with `between`; the paints below them go
 * straight onto solids.
 */
const ROSE: V3 = [1, 0.7, 0.8];
const BLUE: V3 = [0.58, 0.74, 1];
const VIOLET: V3 = [0.42, 0.32, 0.62];
const GOLD: Paint = { colour: [0.92, 0.74, 0.5], wear: 1 };
const SPAR: Paint = { colour: [0.9, 0.87, 0.95], wear: 1, isThin: true };
const STAMEN: Paint = { colour: [0.9, 0.7, 1], glow: 57 };
const GOLD_LIGHT: Paint = { colour: [1, 0.78, 0.5], glow: 50 };
const DARK: Paint = { colour: [0.3, 0.26, 0.42], variety: 0.12 };

const NEEDLE = roundProfile(14);
/** For the small ships, which come in swarms. */
const THORN = roundProfile(10);
/**
 * Compared with the detail number, which is larger for the simpler hulls: 0.7 and 0.8 count as
 * small, 0.6 and below do not. The freighter and the colony ship, at 0.7, are therefore built the
 * cheap way too.
 */
const SMALL_SHIP = 0.65;
const PANE = roundProfile(8);

const { clad, plain, engines, lights } = school({
  armour: PEARL,
  frame: DARK,
  gun: SPAR,
  light: STAMEN,
  engine: { metal: { colour: [0.62, 0.58, 0.74] }, fire: [0.68, 0.36, 1] },
  hullProfile: NEEDLE,
  frameProfile: NEEDLE,
  plating: { grain: 5, raised: 0, machinery: 0, fine: 0.3, lit: 0, vents: 0, seam: 0.012 },
  softness: 0.5,
});

/** A body without hard edges. */
function grown(detail: number, ribs: string, at: V3 = [0, 0, 0]): Part[] {
  // Small bodies get the ten-sided outline, lighter smoothing, no gold lines and one run of
  // windows instead of four.
  const isSmall = detail > SMALL_SHIP;
  // The stronger setting goes to a large hull on the middle line; side bodies, such as the giant's
  // outer needles, get the lighter one.
  const rows = smoothed(ribs, 4, at[2] === 0 && !isSmall ? 2 : 1);
  // Relies on ribs listed from bow to stern, with the two ends at different x, since their
  // distance is a divisor below.
  const [bow, stern] = [rows[0]![0]!, rows.at(-1)![0]!];
  const widest = Math.max(...rows.map(([, half]) => half!));
  // The sheen of a pearl: rose ahead, blue astern, violet below.
  const pearl = dyed(hull(isSmall ? THORN : NEEDLE, rows, PEARL, at), ([x, y]) => {
    // The dye gets placed coordinates while the rows are local, so the offset is taken off first.
    // Without that, a shifted body would start its rose and blue in the wrong place.
    const share = (x - at[0] - bow) / (stern - bow);
    const sheen = between(ROSE, BLUE, Math.min(1, Math.max(0, share)));
    // Violet is 0.45 at mid-height, gone at half the greatest half-width above it, and full from
    // about 0.61 below.
    const low = Math.min(1, Math.max(0, 0.45 - ((y - at[1]) / widest) * 0.9));
    return between(between(PEARL.colour, sheen, 0.75), VIOLET, low);
  });
  // Two gold lines run along the back, 0.62 radians to either side of the top. They lie at 0.98 of
  // the skin, so part of the tube shows. Ribs under 0.3 of the greatest width are left out, which
  // ends the lines before the thin tips.
  const filigree = (isSmall ? [] : [0.62, -0.62]).flatMap((lean) =>
    tube(
      rows
        .filter(([, half]) => half! > widest * 0.3)
        .map(([x, half, top]) => [
          x! + at[0],
          top! * Math.cos(lean) * 0.98 + at[1],
          half! * Math.sin(lean) * 0.98 + at[2],
          widest * 0.035,
        ]),
      4,
      GOLD,
    ),
  );
  const decks = (isSmall ? [0.44] : [0.2, 0.36, 0.52, 0.68]).flatMap((share) => {
    // Takes the first rib at or behind the wanted place and does not interpolate, so windows start
    // and end on real ribs. The largest share asked for is 0.8, hence the stern rib can always
    // answer.
    const rib = (along: number) => rows.find(([x]) => x! >= bow + (stern - bow) * along)!;
    // A factor of 1.005 sets the windows just outside the skin; exactly on it, the surfaces would
    // coincide.
    const [from, to] = [rib(share), rib(share + 0.12)].map(
      ([x, half, top]): V3 => [x! + at[0], top! * 0.1 + at[1], half! * 1.005 + at[2]],
    );
    return windows(from!, to!, [0, 0.1, 0.99], 9, widest * 0.07, STAMEN);
  });
  return [
    { ...clad(detail, pearl, { lit: 0.12 }), bevel: 0, soft: 60 },
    { ...plain([...filigree, ...decks]), soft: 80 },
  ];
}

/**
 * A sail between chords `bowX sternX y z`, from root to tip: a leaf between two spars, with a fine batten
 * along every chord.
 */
function sail(chords: string, rounding = 2): Part[] {
  // The inner chords as written, without root and tip, whose edges need no batten.
  const battens = table(chords, 4).slice(1, -1);
  // Six or more chords already describe the curve closely and get the lighter setting, whatever
  // `rounding` says.
  const rows = smoothed(chords, 4, battens.length > 3 ? 1 : rounding) as [number, number, number, number][];
  const last = rows.length - 1;
  // The largest z, not the last one, because some sails curl back in: the cruiser's reaches 3.1
  // and ends at 2.6.
  const reach = Math.max(...rows.map(([, , , z]) => z));
  // Spars taper from 0.075 at the root to 0.02 at the tip.
  const width = (i: number) => 0.075 - 0.055 * (i / last);
  const leaf = dyed(
    blade(
      rows.map((row) => [...row, 0.05]),
      { colour: SAIL[0]!, isThin: true },
    ),
    ([, , z]) => {
      // Stretched to run from 0 to 2 over three colours: at half the reach it is 1, exactly the
      // middle violet, and the second blend takes over without a jump.
      const share = Math.max(0, Math.min(1, z / reach)) * 2;
      return share < 1 ? between(SAIL[0]!, SAIL[1]!, share) : between(SAIL[1]!, SAIL[2]!, share - 1);
    },
  );
  const edge = (column: 0 | 1, thick: number) =>
    rows.map((row, i) => [row[column], row[2], row[3], width(i) * thick]);
  // A `rounding` of 1 also means spars with fewer sides and no battens, so this one argument
  // selects the cheap sail. The stern spar is 0.6 as thick as the bow spar.
  return [
    { ...plain(leaf), soft: 50 },
    {
      ...plain([
        ...tube(edge(0, 1), rounding > 1 ? 5 : 4, SPAR),
        ...tube(edge(1, 0.6), rounding > 1 ? 4 : 3, SPAR),
      ]),
      soft: 80,
    },
    plain(
      (rounding > 1 ? battens : []).flatMap(([bow, stern, y, z]) =>
        rod([bow!, y! + 0.03, z!], [stern!, y! + 0.03, z!], 0.03, SPAR, 4),
      ),
    ),
  ];
}

/** The same parts leaned about the axis of the ship. */
function leaned(parts: readonly Part[], angle: number): Part[] {
  // The sign is turned so that a positive angle lifts a sail lying at positive z. Parts are
  // copied, so their softness and other settings stay as they were.
  return parts.map((part) => ({ ...part, solid: rotated(part.solid, [1, 0, 0], -angle) }));
}

/** A pane of amethyst set into the needle, lit from inside. */
function eye(x: number, y: number, size: number): Part {
  // A flat teardrop whose base lies 0.05 below `y`, so it sinks into the hull. `grow` stretches
  // length and width, while `high` sets the height alone.
  const drop = (grow: number, high: number, paint: Paint) =>
    hull(
      PANE,
      smoothed(
        [
          [x - size * grow, 0.01, 0.01, -0.05],
          [x - size * 0.3, size * 0.24 * grow, size * high, -0.05],
          [x + size * grow, 0.01, 0.01, -0.05],
        ],
        4,
      ),
      paint,
      [0, y, 0],
    );
  // Light ahead and dark astern, shifted so that the change runs from 0.4 of the size before the
  // centre to 0.6 behind it. The gold drop is larger but lower, 0.1 against 0.17, so it shows as a
  // rim around the pane.
  const pane = dyed(drop(1, 0.17, { colour: VIOLET, glow: 40 }), ([along]) =>
    between([0.86, 0.62, 1], [0.26, 0.12, 0.5], Math.min(1, Math.max(0, (along - x) / size + 0.4))),
  );
  return { ...plain([...pane, ...drop(1.14, 0.1, GOLD)]), soft: 80 };
}

/**
 * One sail lies out to the side and a second is leaned a full radian, like a fin. Both use the
 * cheap setting.
 */
function corvette(): Part[] {
  return [
    ...grown(0.8, '-3.4 .02 .02 -.02, -2 .34 .26 -.26, 0 .56 .4 -.4, 1.6 .4 .3 -.3, 2.3 .24 .2 -.2'),
    ...sail('-.8 1.4 .05 .3, -.2 1.7 .2 1.1, .9 2.3 .3 1.9, 2.4 2.9 .36 2.4', 1),
    ...leaned(sail('.3 1.6 0 .2, 1 2.1 0 .8, 2.2 2.7 0 1.3', 1), 1),
    eye(-0.9, 0.32, 0.6),
    engines(0.3, '2.6 0 0', 8),
  ];
}

/**
 * The forward sail leans up by 0.22 and the aft one down by 0.16, which keeps them out of one
 * plane where they would merge from the side.
 */
function frigate(): Part[] {
  return [
    ...grown(0.7, '-4 .02 .02 -.02, -2.2 .3 .24 -.24, -.4 .46 .36 -.36, 2 .3 .24 -.24, 3.4 .16 .14 -.14'),
    ...leaned(sail('-1.6 .2 0 .3, -1.6 .1 0 1.3, -1.1 0 0 2.2, .1 .4 0 2.8', 1), 0.22),
    ...leaned(sail('.4 1.8 0 .2, .9 2.1 0 1, 1.9 2.6 0 1.7, 3 3.2 0 2', 1), -0.16),
    eye(-1.2, 0.28, 0.6),
    engines(0.22, '3.6 0 0', 8),
  ];
}

/** A crescent: one sail from bow to stern on each side. */
function cruiser(): Part[] {
  return [
    ...grown(0.6, '-4 .02 .02 -.02, -2.4 .4 .3 -.3, -.2 .66 .48 -.48, 2 .5 .38 -.38, 3.9 .26 .22 -.22'),
    ...sail('-2.6 .4 .05 .3, -2.2 .5 .12 1.3, -1.2 .9 .2 2.2, .4 1.8 .26 2.9, 2.4 3 .24 3.1, 4 4.1 .16 2.6'),
    ...leaned(sail('0 2 0 .4, 1.1 2.7 0 1.2, 2.6 3.4 0 1.7'), 1.2),
    eye(-1, 0.42, 0.8),
    engines(0.3, '4.1 0 0'),
  ];
}

/**
 * The three sails step from 0.34 through 0.1 to -0.12 towards the stern and so open like a fan.
 */
function battleship(): Part[] {
  return [
    ...grown(0.5, '-4.8 .02 .02 -.02, -3.2 .46 .34 -.34, -.6 .86 .6 -.6, 2 .74 .5 -.5, 3.6 .4 .3 -.3'),
    ...leaned(sail('-3 -1.2 0 .4, -2.8 -1 0 1.3, -1.9 -.7 0 2.2, -.4 -.1 0 2.7'), 0.34),
    ...leaned(sail('-.9 1 0 .6, -.8 1.2 0 1.7, .1 1.6 0 2.7, 1.8 2.1 0 3.2'), 0.1),
    ...leaned(sail('1.4 3 0 .4, 1.9 3.4 0 1.4, 3 4 0 2.2, 4.3 4.5 0 2.6'), -0.12),
    eye(-1.8, 0.5, 0.8),
    eye(0.6, 0.58, 0.7),
    engines(0.32, '3.9 0 .02'),
    engines(0.2, '3.5 0 .56'),
  ];
}

/** A whole ring of sail around a city of needles. */
function giant(): Part[] {
  // The first chord is at z 0, ahead of the central needle, so the ring begins on the middle line.
  // Its width shrinks from 1.6 there to 0.2 at the open end.
  const ring =
    '-4.6 -3 0 0, -4.5 -2.8 0 1, -3.8 -2.2 0 2.2, -2.5 -1.2 0 3.2, -.8 .2 0 3.7, 1 1.8 0 3.6, 2.4 2.6 0 3.1';
  // The outer needle starts one unit further astern than the inner one, at -0.6 against -1.6, so
  // the city is staggered.
  return [
    ...sail(ring),
    ...grown(0.44, '-3.8 .02 .02 -.02, -2 .6 .5 -.5, .4 1 .8 -.8, 2.6 .7 .5 -.5, 4.4 .3 .26 -.26'),
    ...[1.5, 2.5].flatMap((z, i) =>
      grown(
        0.44,
        `${-1.6 + i} .02 .02 -.02, ${-0.6 + i} .3 .26 -.26, ${1 + i} .34 .28 -.28, ${2.6 + i * 0.6} .12 .1 -.1`,
        [0, 0, z],
      ),
    ),
    plain(
      // From the city to the inner edge of the sail.
      [
        [-0.8, -1.75],
        [1.3, 1.2],
      ].flatMap(([root, tip]) =>
        tube(
          [
            [root!, 0.1, 0, 0.1],
            [root!, 0.24, 1.5, 0.08],
            [tip!, 0.04, 3.2, 0.06],
          ],
          5,
          SPAR,
        ),
      ),
    ),
    ...leaned(sail('.2 2.4 0 .8, 1.2 3 0 1.8, 2.8 3.8 0 2.5'), 1.1),
    eye(-0.8, 0.66, 1),
    eye(1.4, 0.72, 0.8),
    engines(0.34, '4.7 0 0'),
    engines(0.16, '2.7 0 1.5'),
  ];
}

/** A bubble of the upper air, banded like the giant it was taken from. */
function bubble(x: number, z: number, r: number, light: V3, deep: V3): Part {
  // Only the colony ship's bubble, at 1.9, passes this limit; the freighter's four, at 0.72, take
  // the cheaper outline.
  const sides = r > 1 ? 20 : 12;
  const outline = '-1 .1, -.92 .42, -.7 .72, -.38 .93, 0 1, .38 .93, .7 .72, .92 .42, 1 .1';
  // The outline is a unit ball given as `along radius`. It is scaled by `r` and shifted along x
  // here, while the sideways shift is left to `turned`.
  const rows = smoothed(outline, 2, r > 1 ? 1 : 0).map(([along, radius]) => [x + along! * r, radius! * r]);
  // Dividing by `r` gives large and small bubbles the same number of bands; the z term tilts them
  // a little.
  const banded = dyed(turned(rows, sides, PEARL, [0, 0, z]), ([, y, far]) =>
    between(deep, light, 0.5 + 0.5 * Math.sin((y / r) * 6 + ((far - z) / r) * 2)),
  );
  // The radius of the ball at 0.36 of the way from its centre, plus 1% so the belt stands clear:
  // about 0.94 of `r`.
  const belts = [-0.36, 0.36].flatMap((along) => {
    const radius = r * Math.sqrt(1 - along * along) * 1.01;
    return turned(
      [-0.025, 0.025].map((on) => [x + (along + on) * r, radius]),
      sides,
      GOLD,
      [0, 0, z],
      'none',
    );
  });
  const homes = windows(
    [x - r * 0.3, r * 0.72, z + r * 0.7],
    [x + r * 0.3, r * 0.72, z + r * 0.7],
    [0, 0.71, 0.7],
    7,
    r * 0.1,
    STAMEN,
  );
  return { ...plain([...banded, ...belts, ...homes]), soft: 60 };
}

/** One drop of the upper air, carried in a calyx. */
function colonizer(): Part[] {
  // The bubble spans x -1.6 to 2.2, the front body ends at -1.4 and the rear one starts at 1.8, so
  // both reach inside it and hold it.
  return [
    ...grown(0.7, '-5.2 .02 .02 -.02, -3.6 .4 .3 -.3, -2 .5 .4 -.4, -1.4 .4 .4 -.4'),
    bubble(0.3, 0, 1.9, [0.8, 0.92, 0.9], [0.36, 0.66, 0.62]),
    ...grown(0.7, '1.8 .5 .5 -.5, 2.4 .5 .4 -.4, 4 .24 .2 -.2'),
    ...leaned(sail('-3 -1.6 0 .3, -2.5 -1.1 0 1.1, -1.6 -.8 0 1.8, -.2 .1 0 2.3', 1), 0.3),
    ...leaned(sail('-3 -1.6 0 .3, -2.5 -1.1 0 1.1, -1.6 -.8 0 1.8, -.2 .1 0 2.3', 1), 1.3),
    ...leaned(sail('1.6 3.4 0 .4, 2.5 3.8 0 1.2, 3.6 4.4 0 1.8', 1), 0.1),
    eye(-3.3, 0.28, 0.5),
    engines(0.3, '4.3 0 0'),
  ];
}

/**
 * The main sail is swept forward: its chords move from -0.4 to -5, well ahead of the bow at -3.
 */
function raider(): Part[] {
  return [
    ...grown(0.7, '-3 .02 .02 -.02, -1.4 .3 .24 -.24, .4 .44 .34 -.34, 2.7 .22 .18 -.18'),
    ...sail('-.4 1.6 0 .3, -1.2 .8 .1 1.2, -2.2 -.5 .14 1.9, -3.8 -2.5 .12 2.2, -5 -4.8 .08 2', 1),
    ...leaned(sail('.8 2 0 .2, 1.6 2.6 0 .8, 2.9 3.2 0 1.2', 1), 0.5),
    eye(-0.5, 0.3, 0.5),
    engines(0.26, '2.9 0 0', 8),
  ];
}

/** A great bird with a tail longer than its body. */
function dreadnought(): Part[] {
  // The third sail runs back to x 5.6 while the body ends at 4.4, which makes the long tail.
  return [
    ...grown(0.44, '-5.2 .02 .02 -.02, -3.4 .5 .36 -.36, -1 .9 .64 -.64, 1.6 .7 .5 -.5, 4.4 .26 .22 -.22'),
    ...leaned(sail('-2.6 -.2 0 .5, -3 -.4 0 1.7, -2.8 -.7 0 2.9, -1.7 -.6 0 3.9, .2 .5 0 4.4'), 0.16),
    ...leaned(sail('-.4 1.4 0 .6, 0 1.5 0 1.8, .9 1.9 0 2.9, 2.5 2.7 0 3.5'), -0.06),
    ...leaned(sail('1.6 3.2 0 .4, 2.4 3.8 0 1.3, 3.8 4.7 0 2, 5.4 5.6 0 2.3'), 0.12),
    ...leaned(sail('.4 2.2 0 .5, 1.6 3 0 1.3, 3 3.6 0 1.8'), 1.2),
    eye(-2.2, 0.54, 0.9),
    eye(0, 0.62, 0.8),
    engines(0.3, '4.7 0 0'),
    engines(0.2, '3.2 0 .56'),
    lights([-0.8, 0.1, 0.9], [1.2, 0.1, 0.75], [0, 0.1, 0.99], 7, 0.09),
  ];
}

/** A long needle through three rings. */
function destroyer(): Part[] {
  // The hoop is made about the vertical axis and then turned a quarter about z. That turn carries
  // a point at y -x to x, which is why the offset is written as a negative y.
  const ring = (x: number, r: number): Part => ({
    ...plain(rotated(hoop(r, roundProfile(4), [0.07, 0.16], 16, SPAR, [0, -x, 0]), [0, 0, 1], Math.PI / 2)),
    soft: 60,
  });
  // The spokes end at z 0.62, 0.8 and 0.98 to meet rings of 0.62, 0.82 and 0.98. Positions and
  // radii are written twice and have to change together.
  return [
    ...grown(0.7, '-5 .02 .02 -.02, -3 .22 .2 -.2, -.4 .4 .34 -.34, 2.2 .4 .32 -.32, 3.8 .24 .2 -.2'),
    ...[ring(-1.9, 0.62), ring(-0.7, 0.82), ring(0.5, 0.98)],
    plain([-1.9, -0.7, 0.5].flatMap((x, i) => rod([x, 0, 0], [x, 0, 0.62 + i * 0.18], 0.07, SPAR))),
    ...leaned(sail('1 3 0 .3, 1.9 3.4 0 1.1, 3.2 4 0 1.7, 4.4 4.6 0 1.9', 1), 0.1),
    eye(-1.2, 0.3, 0.5),
    engines(0.26, '4.1 0 0', 8),
  ];
}

/** Drops on a thread. */
function cargo(): Part[] {
  // Bubbles of radius 0.72 stand 1.5 apart, which leaves 0.06 between them for the thread to show.
  return [
    ...grown(0.7, '-5.4 .02 .02 -.02, -4.2 .4 .3 -.3, -3.4 .24 .24 -.24, 3.4 .24 .24 -.24, 4.6 .26 .2 -.2'),
    ...[-2.6, -1.1, 0.4, 1.9].map((x) => bubble(x, 0, 0.72, [0.88, 0.82, 0.94], [0.58, 0.46, 0.78])),
    ...leaned(sail('2.6 4 0 .3, 3.2 4.3 0 .9, 4.3 4.8 0 1.4', 1), 0.1),
    eye(-4.1, 0.28, 0.5),
    engines(0.3, '4.9 0 0'),
  ];
}

/** A flower that opens both ways. */
function station(): Part[] {
  const up: V3 = [0, 1, 0];
  // Half a petal, from z 0 outward; the mirror image below completes it.
  const petal = sail('-4.4 -1.2 0 0, -3.6 -1.2 .1 .7, -2.4 -1.2 .2 1', 1);
  // The order counts: the petal is completed, tilted and scaled on its own, and then copied around
  // the vertical axis. Tilted after the copying, the whole flower would lean to one side.
  const flower = (tilt: number, count: number, turn: number, size: number): Part[] =>
    petal.map((part) => ({
      ...part,
      solid: around(
        scaled(rotated(withMirrorImage(part.solid), [0, 0, 1], tilt), [size, size, size]),
        up,
        count,
        [0, 0, 0],
        turn,
      ),
    }));
  // The second ring is turned by half of its 60-degree step, so its petals fall between those of
  // the first. The windows follow the bud's taper: 1.14 from the axis at height 0.5 and 0.98 at
  // 0.9.
  return [
    ...flower(-0.25, 6, 0, 1),
    ...flower(0.5, 6, Math.PI / 6, 0.8),
    {
      ...plain(
        dyed(
          spindle(smoothed('-4 .02, -2.4 .3, -1.2 .9, 0 1.3, 1.2 .9, 2.4 .3, 4 .02', 2), 12, PEARL),
          ([, y]) => between(ROSE, PEARL.colour, Math.min(1, Math.abs(y) / 2)),
        ),
      ),
      soft: 60,
    },
    plain(
      around(
        [1, -1].flatMap((side) =>
          [0.5, 0.9].flatMap((y) =>
            windows(
              [1.34 - y * 0.4, side * y, 0.16],
              [1.34 - y * 0.4, side * y, -0.16],
              [0.94, side * 0.34, 0],
              4,
              0.08,
              GOLD_LIGHT,
            ),
          ),
        ),
        up,
        10,
      ),
    ),
    { ...plain(hoop(1.42, roundProfile(5), [0.08, 0.08], 24, STAMEN)), soft: 70 },
  ];
}

/**
 * The hulls are listed without keys, so their order is what links them to the fleet list.
 */
export const assets = shipAssets(FLEET_LIST.sylph, {
  hulls: [corvette, frigate, cruiser, battleship, giant, colonizer, raider, dreadnought, destroyer],
  cargo,
  station,
});
