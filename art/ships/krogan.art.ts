/*
 * Builds one fleet's ships as lists of parts. Bow is at low x and stern at high x, y is up and z
 * is sideways; side pieces such as jaws and tanks are given at positive z. One school() call fixes
 * the paints, outlines and plating that the part builders share. On top of it small helpers make
 * jaws, drills, tanks and cabins, and each ship function places these along x with overlapping
 * ends so that no gap shows. The ship functions take no arguments and go to shipAssets uncalled.
 */
import { FLEET_LIST } from '../../src/render3d/model-list';
import { rod, tube, windows } from './kit/details';
import { school } from './kit/school';
import { around, block, hoop, hull, mirrored, type Paint, roundProfile, spindle, turned } from './kit/solid';
import type { V3 } from './kit/vector';
import { type Part, shipAssets } from './kit/yard';

/**
 * The yards of the Great Industrial Belt: what digs ore also fights. Slabs in worn signal yellow bolted
 * to an open frame, jaws and drills at the bow, tanks, hooks, and engines that were the cheapest to be had.
 */
const RUST: V3 = [0.46, 0.24, 0.13];
const STEEL: V3 = [0.5, 0.48, 0.45];
const YELLOW: Paint = {
  colour: [0.74, 0.5, 0.13],
  belly: [0.36, 0.31, 0.26],
  variety: 0.2,
  wear: 1.6,
  accents: [
    [RUST, 0.06],
    [STEEL, 0.08],
    [[0.24, 0.21, 0.19], 0.1],
  ],
};
const BARE: Paint = { colour: STEEL, variety: 0.2, accents: [[RUST, 0.2]] };
const TANK: Paint = { colour: STEEL };
/**
 * Takes only the base colour from YELLOW, without its belly, variety, wear or accents, so a
 * repaint of YELLOW carries over but its rust does not.
 */
const SIGNAL: Paint = { colour: YELLOW.colour };
const FRAME: Paint = { colour: [0.27, 0.23, 0.2], variety: 0.25, accents: [[RUST, 0.12]] };
const DRILL: Paint = { colour: [0.62, 0.6, 0.56], wear: 2 };
/**
 * Has no glow, which is what lets warning() use it for dark bars through the same builder that
 * makes lamps.
 */
const SOOT: Paint = { colour: [0.12, 0.11, 0.1] };
const LAMP: Paint = { colour: [1, 0.78, 0.36], glow: 55 };

/** Cable runs lie open along the deck and the flanks: covers cost money. */
const TRENCHED = mirrored([
  [0, 1],
  [0.26, 1, 1],
  [0.3, 0.86, 1],
  [0.5, 0.86, 1],
  [0.54, 1],
  [0.84, 1],
  [1, 0.7],
  [1, 0.2, 1],
  [0.92, 0.14, 1],
  [0.92, -0.2, 1],
  [1, -0.26],
  [1, -0.72],
  [0.86, -1],
]);
/**
 * Serves as outline for both shell and frame, and is used directly by the frigate, the raider and
 * the station's ring. Reshaping it changes all of these. With no point on the midline, the deck is
 * one flat run from -0.86 to 0.86.
 */
const SLAB = mirrored([
  [0.86, 1],
  [1, 0.72],
  [1, -0.72],
  [0.86, -1],
]);

/**
 * Runs once when the module loads, so the paints and outlines it reads must be declared above it.
 * The ship functions call what it returns and set only detail, position and size.
 */
const { armour, shell, frame, clad, worked, plain, engines, guns, lights } = school({
  armour: YELLOW,
  frame: FRAME,
  gun: { colour: [0.3, 0.28, 0.26] },
  light: LAMP,
  engine: { metal: { colour: [0.34, 0.29, 0.25] }, fire: [1, 0.42, 0.1] },
  hullProfile: TRENCHED,
  shellProfile: SLAB,
  frameProfile: SLAB,
  plating: { grain: 1.7, raised: 0.42, machinery: 0.1 },
  softness: 1.1,
});

/** One prong of the jaws that grip an asteroid, toothed on the inside. */
function jaw(bow: number, root: number, z: number, width: number, y = 0): Part[] {
  // Positive as long as bow lies ahead of root. The teeth, their spacing and the ribs are all
  // measured by it, so a longer jaw gets longer teeth, not more of them.
  const long = root - bow;
  // Three cones, points towards the bow, centred on the inner edge at z - width. For the cruiser's
  // jaw(-4.6, -2, 1.45, 0.42) the length is 2.6, so the tips sit at x -4.18, -3.72 and -3.25, with
  // z at 1.03.
  const teeth = [0.16, 0.34, 0.52].flatMap((share) =>
    turned(
      [
        [0, 0],
        [long * 0.07, width * 0.3],
        [long * 0.1, width * 0.3],
      ],
      6,
      DRILL,
      [bow + long * share, y, z - width],
    ),
  );
  // Each rib is x, half width, top, bottom. The prong reaches 0.85 of its width after 30% of its
  // length and then hardly grows, which leaves the thin part at the tip.
  const ribs = [
    [bow, width * 0.35, width * 0.4, -width * 0.4],
    [bow + long * 0.3, width * 0.85, width * 0.8, -width * 0.8],
    [root, width, width * 1.1, -width * 1.1],
  ];
  return [shell(0.5, ribs, [0, y, z]), plain(teeth)];
}

/**
 * Cuts a stepped cone out of one turned outline: each cutter flares to a wide edge, and the next
 * starts at a smaller radius. With 5 cuts the fourth runs from 0.588 r to 0.814 r, and the fifth
 * drops back to 0.748 r before it ends at 1.006 r. The step grows towards the root; near the tip
 * it almost vanishes.
 */
function drill(bow: number, root: number, r: number, at: V3 = [0, 0, 0], cuts = 5): Part {
  const cutters = Array.from({ length: cuts }, (_, i) => (i + 0.3) / cuts).flatMap((share) => [
    [bow + (root - bow) * share, r * (0.06 + share * 0.8)],
    [bow + (root - bow) * (share + 0.5 / cuts), r * (0.06 + share * 0.96 + 0.6 / cuts)],
  ]);
  // The cutters stop a little short of root, at 0.96 of the length with 5 cuts. This ring of 1.16
  // r starts just before root and is wider than the last cutter.
  const collar = [-0.02, 0.2].map((on) => [root + on * r, r * 1.16]);
  return plain([...turned(cutters, 9, DRILL, at), ...turned(collar, 12, FRAME, at)]);
}

/** A wheel of buckets that lies flat and eats its way along a seam of ore. */
function bucketWheel(x: number, z: number, r: number, high: number, buckets = 12): Part[] {
  const up: V3 = [0, 1, 0];
  // One bucket in its final place on the +x side, later repeated around the wheel's own centre. It
  // starts at 0.86 r while the rim ends at 0.9 r, so it bites into the disc instead of floating
  // beside it.
  const bucket = block(
    [x + r * 0.86, -high * 0.6, z - r * 0.12],
    [x + r * 1.2, high * 0.6, z + r * 0.12],
    DRILL,
    [0.3, 0.3],
  );
  const disc = [
    [-high, r * 0.66],
    [-high * 0.7, r * 0.9],
    [high * 0.7, r * 0.9],
    [high, r * 0.66],
  ];
  // Stands on the upper face only. It begins at 0.9 of high, inside the disc, to hide the joint.
  const hub = [
    [high * 0.9, r * 0.4],
    [high * 1.5, r * 0.34],
    [high * 1.6, r * 0.2],
  ];
  return [
    { ...clad(0.4, spindle(disc, 16, YELLOW, [x, 0, z])), soft: 30 },
    plain([...around(bucket, up, buckets, [x, 0, z]), ...spindle(hub, 10, BARE, [x, 0, z])]),
  ];
}

/** One sheet of metal bent round: no plates, only the straps that hold it. */
function tank(bow: number, stern: number, y: number, z: number, r: number, paint = TANK): Part {
  // Turns a share of the length into x, 0 at the bow and 1 at the stern, so shell and strap
  // stretch together with the tank.
  const at = (share: number) => bow + (stern - bow) * share;
  const round = (outline: readonly (readonly [share: number, radius: number])[], colour: Paint) =>
    turned(
      outline.map(([share, radius]) => [at(share), radius * r]),
      12,
      colour,
      [0, y, z],
    );
  // Hides the school's shell builder inside this function; in here shell is only an outline of
  // share and radius.
  const shell: [number, number][] = [
    [0, 0.4],
    [0.08, 0.86],
    [0.18, 1],
    [0.82, 1],
    [0.92, 0.86],
    [1, 0.4],
  ];
  // Stands 7% proud of the shell and covers 6% of the length. The cruiser's tank from -0.2 to 2.1
  // with r 0.4 gets its strap from x 0.88 to 1.02 at radius 0.428. It stays in frame paint
  // whatever paint the tank has.
  const strap = (share: number) =>
    round(
      [
        [share - 0.03, 1.07],
        [share + 0.03, 1.07],
      ],
      FRAME,
    );
  // The soft value comes after the spread so that it wins over one set by plain().
  return { ...plain([...round(shell, paint), ...strap(0.5)]), soft: 40 };
}

/** An open lattice, for holding far-apart things together cheaply. */
function lattice(bow: number, stern: number, z: number, half: number): Part {
  // Picks the number of bays that keeps each near 2.2 times half in length, and never fewer than
  // two. The destroyer's lattice is 4.6 long with half 0.36: 4.6 / 0.792 is 5.8, so 6 bays of
  // 0.77. Since half divides here, it must be above zero.
  const bays = Math.max(2, Math.round((stern - bow) / (half * 2.2)));
  const at = (i: number) => bow + ((stern - bow) * i) / bays;
  const beams = [-half, half].flatMap((y) =>
    [-half, half].flatMap((dz) => rod([bow, y, z + dz], [stern, y, z + dz], half * 0.34, FRAME)),
  );
  // Bracing lies on the upper face only. Each bay has a crossbar at its front end and a diagonal
  // to the far corner; the stern end gets no crossbar, since the ship's next section covers it.
  const braces = Array.from({ length: bays }, (_, i) => [
    ...rod([at(i), half, z + half], [at(i + 1), half, z - half], half * 0.22, BARE),
    ...rod([at(i), half, z - half], [at(i), half, z + half], half * 0.26, FRAME),
  ]).flat();
  return plain([...beams, ...braces]);
}

/**
 * Here y is the floor and everything else scales with size. Roof and mast each start below the top
 * of what carries them. Set y slightly under the deck to hide the seam: the corvette's deck is at
 * 0.7 and its cabin at 0.66. The row of lamps faces forward and a little up.
 */
function cabin(x: number, y: number, size: number): Part[] {
  const w = size * 0.6;
  return [
    clad(0.4, block([x - size * 0.7, y, -w], [x + size * 0.7, y + size * 0.5, w], YELLOW, [0.2, 0.15])),
    plain(
      block(
        [x - size * 0.2, y + size * 0.45, -w * 0.55],
        [x + size * 0.5, y + size * 0.66, w * 0.55],
        FRAME,
        [0.3, 0.3],
      ),
      0.02,
    ),
    plain(
      rod(
        [x + size * 0.3, y + size * 0.6, w * 0.3],
        [x + size * 0.4, y + size * 1.5, w * 0.3],
        size * 0.06,
        BARE,
      ),
    ),
    lights(
      [x - size * 0.66, y + size * 0.3, w * 0.8],
      [x - size * 0.66, y + size * 0.3, -w * 0.8],
      [-0.96, 0.28, 0],
      9,
      size * 0.14,
    ),
  ];
}

/** Black bars on yellow: keep your hands away. */
function warning(from: V3, to: V3, bars: number, size: number): Part {
  return lights(from, to, [0, 1, 0], bars, size, SOOT);
}

/**
 * The side box runs from z 0.7 to 1.36 with its top at 0.3; the warning bars lie on its centre
 * line, z 1.03, at that height. Move the box and the bars must follow.
 */
function corvette(): Part[] {
  return [
    drill(-4.1, -1.9, 0.66, [0, 0, 0], 6),
    armour(0.7, '-2 .7 .62 -.6, -1.6 .86 .7 -.66, .8 .92 .74 -.7, 1.2 .74 .6 -.6'),
    frame(0.6, '1 .7 .5 -.5, 2.1 .66 .5 -.5'),
    clad(0.6, block([0.2, -0.4, 0.7], [2, 0.3, 1.36], { ...YELLOW, accents: [] }, [0.2, 0.2])),
    warning([0.45, 0.3, 1.03], [1.8, 0.3, 1.03], 6, 0.7),
    engines(0.44, '2.5 0 .46'),
    ...cabin(-0.5, 0.66, 0.6),
  ];
}

/** One great wheel of buckets, and behind it only what turns it. */
function frigate(): Part[] {
  // The two slabs that follow form a fork around the wheel. The disc reaches 0.26 up and down and
  // the arms begin at 0.34, so it turns clear of them, while the hub, 0.416 high, ends inside the
  // upper arm.
  return [
    ...bucketWheel(-2.5, 0, 1.6, 0.26, 10),
    clad(0.5, hull(SLAB, '-2.6 .2 .46 .34, -2.2 .34 .5 .34, .2 .44 .5 .3, .5 .3 .44 .3', YELLOW)),
    clad(0.5, hull(SLAB, '-2.6 .2 -.34 -.46, -2.2 .34 -.34 -.5, .2 .44 -.3 -.5, .5 .3 -.3 -.44', BARE)),
    frame(0.5, '-.7 .4 .4 -.4, 2.4 .46 .4 -.4'),
    warning([-1.9, 0.5, 0], [0.1, 0.5, 0], 8, 0.7),
    tank(0.2, 2.2, 0, 0.7, 0.3),
    shell(0.5, '2 .8 .5 -.48, 2.3 .94 .6 -.58, 3.3 .88 .58 -.56'),
    engines(0.4, '3.8 0 .44', 8),
    ...cabin(1.4, 0.42, 0.5),
  ];
}

/**
 * The jaws' roots at x -2 end inside the broad front section, and the short drill works on the
 * midline between them.
 */
function cruiser(): Part[] {
  return [
    ...jaw(-4.6, -2, 1.45, 0.42),
    armour(0.5, '-2.5 1.8 .5 -.5, -2 2 .66 -.62, -.6 1.9 .7 -.66, -.3 1.2 .55 -.55'),
    drill(-3.6, -2.4, 0.42),
    frame(0.5, '-.5 .56 .45 -.45, 2.2 .56 .45 -.45'),
    tank(-0.2, 2.1, 0.1, 0.82, 0.4),
    armour(0.5, '2 1.2 .62 -.6, 2.4 1.4 .72 -.7, 3.5 1.3 .7 -.68'),
    engines(0.44, '4 0 .44, 4 0 1.02'),
    ...cabin(-1.3, 0.66, 0.7),
    guns(0.5, '-1.9 .66 1.2, 2.9 .7 .9'),
  ];
}

/** A hammer: everything heavy is at the front. */
function battleship(): Part[] {
  return [
    armour(0.46, '-4.9 2.7 .5 -.5, -4.6 3.1 .8 -.76, -3.5 3.1 .86 -.8, -3 1.4 .6 -.6'),
    drill(-5.7, -4.7, 0.5, [0, 0, 2.3]),
    armour(0.46, '-3.3 .7 .7 -.66, -2.9 .8 .84 -.76, 1.8 .8 .84 -.76, 2.2 .7 .6 -.6'),
    frame(0.42, '-3.2 .95 .4 -.4, 2.6 .95 .4 -.4'),
    tank(-2.6, -0.2, 0, 1.05, 0.36),
    tank(0, 2.2, 0, 1.05, 0.36, SIGNAL),
    armour(0.46, '2.2 1.4 .7 -.7, 2.5 1.6 .84 -.8, 3.8 1.5 .8 -.78'),
    engines(0.5, '4.4 0 .46, 4.4 0 1.2'),
    ...cabin(2.8, 0.8, 0.75),
    guns(0.66, '-3.8 .84 .7, -1.6 .84 0, .2 .84 0', 2),
    guns(0.5, '-4 .84 1.5, -4 .84 2.4'),
  ];
}

/** A foundry that flies: a frame around the ore it is melting down. */
function giant(): Part[] {
  // The lump reaches radius 1.5, and the long side beams, centred on z 2.3 and about 0.6 in half
  // width, begin near 1.69. A bigger lump or a wider beam would close that gap. The blocks run out
  // from the midline into the beams and tie the frame together.
  const ore: Paint = { colour: [0.34, 0.29, 0.26], variety: 0.3, accents: [[[0.5, 0.36, 0.22], 0.2]] };
  return [
    { ...worked(0.8, turned('-2.6 .5, -2 1.15, -.9 1.5, .5 1.45, 1.5 1, 1.9 .5', 9, ore)), soft: 8 },
    armour(0.4, '-4.8 .4 .6 -.6, -4.4 .6 .8 -.76, 3.4 .62 .84 -.8, 3.8 .5 .7 -.66', [0, 0, 2.3]),
    clad(0.4, block([-4.3, -0.5, 0], [-3.3, 0.6, 2], YELLOW, [0.3, 0])),
    clad(0.4, block([-1, 0.9, 0], [0.2, 1.6, 2.6], YELLOW, [0.4, 0.2])),
    clad(0.4, block([-1, -1.6, 0], [0.2, -0.9, 2.6], BARE, [0.3, 0.2])),
    drill(-3.4, -2.1, 0.7),
    armour(0.4, '1.8 2 .8 -.8, 2.3 2.2 .95 -.9, 4 2.1 .9 -.86'),
    engines(0.56, '4.7 0 .62, 4.7 0 1.75'),
    ...cabin(3, 0.92, 0.8),
    guns(0.5, '-3.2 .8 2.3, -1.8 .8 2.3, 1.2 .84 2.3'),
    lights([-4.1, 0, 2.92], [-1, 0, 2.93], [0, 0, 1], 12, 0.12),
  ];
}

/** The first town of the new world, already at work under its dome, on the slab it will be set down with. */
function colonizer(): Part[] {
  const glass: Paint = { colour: [0.42, 0.56, 0.5], wear: 1.4 };
  const dome = spindle('.34 1.86, .5 1.8, .92 1.5, 1.24 1, 1.42 .5, 1.48 .05', 18, glass, [-0.2, 0, 0]);
  const town = around(block([0.5, 0.3, -0.16], [0.84, 0.9, 0.16], BARE), [0, 1, 0], 5, [-0.2, 0, 0]);
  // Follows the dome's outline point by point: the same radii, each 0.02 higher, so the ribs lie
  // on the glass. The two lists are matched by index and need equal lengths. The 0.2 taken off x
  // puts the rib on the dome's axis at x -0.2, around which it is then repeated nine times.
  const rib = tube(
    [1.86, 1.8, 1.5, 1, 0.5, 0.05].map((out, i) => [
      out - 0.2,
      [0.36, 0.52, 0.94, 1.26, 1.44, 1.5][i]!,
      0,
      0.05,
    ]),
    4,
    YELLOW,
  );
  return [
    {
      ...clad(0.6, spindle('-.66 1.9, -.5 2.3, .02 2.36, .08 2.1, .36 1.96', 18, YELLOW, [-0.2, 0, 0])),
      soft: 25,
    },
    { ...plain(dome), soft: 40 },
    plain([...around(rib, [0, 1, 0], 9, [-0.2, 0, 0]), ...town]),
    armour(0.6, '-4.4 .5 .3 -.5, -4 .8 .5 -.6, -2.5 .86 .4 -.66'),
    ...cabin(-3.5, 0.46, 0.42),
    armour(0.6, '2.2 1.4 .5 -.66, 2.5 1.5 .6 -.7, 3.4 1.4 .56 -.66'),
    engines(0.42, '3.9 -.05 .5, 3.9 -.05 1.2'),
    plain(
      around(
        windows([2.1, -0.24, 0.3], [2.1, -0.24, -0.3], [1, 0, 0], 4, 0.13, LAMP),
        [0, 1, 0],
        9,
        [-0.2, 0, 0],
      ),
    ),
  ];
}

/**
 * The warning bars rise from y 0.26 to 0.35 because the jaw beneath them thickens from about 0.26
 * to 0.352 towards its root.
 */
function raider(): Part[] {
  return [
    armour(0.6, '-1.6 .3 .3 -.3, -1 .56 .5 -.46, 1.4 .6 .52 -.5, 1.8 .5 .4 -.4'),
    clad(0.6, hull(SLAB, '-.6 .3 .2 -.2, .1 1.5 .24 -.22, 1.2 1.5 .24 -.22, 1.6 .8 .2 -.2', YELLOW)),
    ...jaw(-4, 0.6, 1.6, 0.32),
    plain(rod([-1.4, 0, 0], [-2.9, 0, 0], 0.22, DRILL, 6, 0.7)),
    warning([-2.5, 0.26, 1.6], [0.4, 0.35, 1.6], 12, 0.7),
    engines(0.42, '2.3 0 .3'),
    engines(0.3, '1.6 0 1.5'),
    ...cabin(0.1, 0.48, 0.45),
  ];
}

/** Pincers wide enough for a moon's harbour, and the works that feed on what they hold. */
function dreadnought(): Part[] {
  return [
    ...jaw(-6.6, -0.5, 2.7, 0.6),
    drill(-4.6, -1.8, 0.9, [0, 0, 0], 7),
    armour(0.4, '-2.2 1.2 .6 -.6, -1.7 1.4 .8 -.76, -.6 3.3 .86 -.8, 1 3.4 .86 -.8, 1.4 2 .6 -.6'),
    armour(0.4, '-1.2 .8 1 .3, -.8 .95 1.2 .3, 2 .95 1.24 .3, 2.4 .8 1 .3'),
    frame(0.4, '1.2 1.3 .5 -.5, 2.8 1.3 .5 -.5'),
    armour(0.4, '2.5 1.7 .8 -.8, 2.9 2 .95 -.9, 4.2 1.9 .9 -.88'),
    engines(0.54, '4.9 0 .58, 4.9 0 1.5'),
    ...cabin(3.2, 0.92, 0.85),
    guns(0.66, '-.2 1.2 0, 1.2 1.2 0', 3),
    guns(0.5, '-.1 .86 1.6, -.1 .86 2.5'),
  ];
}

/**
 * Crossbars at x -1.2 and 0.8 run from z 0.2, inside the lattice, to 0.8, inside the tank, whose
 * near side is at 0.64. They are what joins the tank to the ship.
 */
function destroyer(): Part[] {
  return [
    shell(0.5, '-4.4 .5 .4 -.4, -4.1 .66 .52 -.5, -2.6 .7 .56 -.54, -2.3 .5 .4 -.4'),
    plain([0.24, 0.5].flatMap((z) => rod([-4, 0, z], [-5.6, 0, z], 0.16, DRILL, 6, 0.8))),
    warning([-3.9, 0.53, 0.52], [-3.9, 0.53, -0.52], 7, 0.6),
    lattice(-2.4, 2.2, 0, 0.36),
    tank(-2, 1.6, 0, 1.1, 0.46, SIGNAL),
    plain([-1.2, 0.8].flatMap((x) => rod([x, 0, 0.2], [x, 0, 0.8], 0.2, FRAME))),
    shell(0.5, '1.9 .8 .6 -.6, 2.2 .95 .7 -.68, 3.3 .9 .68 -.66'),
    engines(0.42, '3.8 0 .46', 8),
    ...cabin(2.6, 0.66, 0.55),
    guns(0.5, '-3.3 .55 0'),
  ];
}

/** A train of hoppers, as long as the yard had rails for. */
function cargo(): Part[] {
  // Hoppers stand 1.7 apart and are 1.52 long, which leaves gaps of 0.18. Their floors at -0.5
  // sink into the rail, whose top is at -0.3, and the heaps start at 0.1, below the hopper rim at
  // 0.34, so no underside shows.
  const ore: Paint = { colour: [0.42, 0.3, 0.2], variety: 0.35 };
  return [
    armour(0.6, '-5.6 .4 .4 -.5, -5.2 .66 .56 -.56, -4.3 .66 .56 -.56'),
    ...cabin(-4.8, 0.54, 0.42),
    frame(0.5, '-4.4 .3 -.3 -.6, 4 .3 -.3 -.6'),
    ...[-3.3, -1.6, 0.1, 1.8].flatMap((x) => [
      clad(0.5, block([x - 0.76, -0.5, -0.72], [x + 0.76, 0.34, 0.72], YELLOW, [-0.1, -0.12])),
      {
        ...plain(
          hull(
            roundProfile(7),
            [
              [x - 0.7, 0.3, 0.34, 0.1],
              [x - 0.25, 0.6, 0.66, 0.1],
              [x + 0.3, 0.56, 0.6, 0.1],
              [x + 0.7, 0.3, 0.36, 0.1],
            ],
            ore,
          ),
        ),
        soft: 5,
      },
    ]),
    armour(0.6, '2.8 .74 .56 -.6, 3.1 .9 .66 -.66, 4 .84 .62 -.62'),
    engines(0.4, '4.5 0 .42'),
  ];
}

function station(): Part[] {
  const up: V3 = [0, 1, 0];
  // One arm along +x, repeated six times. It starts at 1.6, inside the drum of radius 2, crosses
  // the ring at 3.1 and enters the dock head at 4.2; the hook in turn starts inside that head.
  const arm = [
    ...block([1.6, -0.35, -0.45], [4.4, 0.35, 0.45], FRAME),
    ...block([4.2, -0.8, -0.9], [5.4, 0.8, 0.9], YELLOW, [0.2, 0.2]),
  ];
  const hook = rod([5.2, 0, 0.7], [6.1, 0, 0.3], 0.26, DRILL, 5, 0.3);
  return [
    {
      ...clad(
        0.8,
        spindle('-2.6 .5, -2.2 1.3, -1.4 1.5, -1.2 2, 1.2 2, 1.4 1.5, 2.2 1.3, 2.6 .6', 20, YELLOW),
      ),
      soft: 22,
    },
    { ...worked(0.8, hoop(3.1, SLAB, [0.24, 0.3], 20, FRAME)), soft: 20 },
    clad(0.6, around(arm, up, 6)),
    plain(around(hook, up, 6)),
    { ...clad(0.7, spindle('2.4 .7, 3.6 .8, 3.9 .5', 16, BARE)), soft: 25 },
    { ...clad(0.7, spindle('-3.9 .5, -3.6 .8, -2.4 .7', 16, BARE)), soft: 25 },
    lights([2.02, 0.3, 0.5], [2.02, 0.3, -0.5], [1, 0, 0], 4, 0.2),
  ];
}

/**
 * Hulls go over as a bare list, so position is what tells them apart here. Keep the order; the
 * noctis fleet uses the same one.
 */
export const assets = shipAssets(FLEET_LIST.krogan, {
  hulls: [corvette, frigate, cruiser, battleship, giant, colonizer, raider, dreadnought, destroyer],
  cargo,
  station,
});
