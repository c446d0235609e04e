/*
 * Builds the ships, the cargo hull and the station of one fleet as lists of parts, and hands the
 * builder functions to `shipAssets`. The bow points to negative x, y goes up and z goes out to the
 * side. `school` ties the fleet's paints and profiles to a set of builders, small helpers such as
 * `shard`, `bar` and `core` combine these into shapes, and the ship functions set the shapes out
 * by coordinates. These coordinates depend on each other: engines, bridges and arms are placed by
 * hand to meet their hulls, so moving a hull means moving them too.
 */
import { FLEET_LIST } from '../../src/render3d/model-list';
import { rod } from './kit/details';
import { school } from './kit/school';
import {
  around,
  block,
  dyed,
  hoop,
  hull,
  mirrored,
  moved,
  type Paint,
  type Profile,
  rotated,
  type Solid,
  scaled,
  spindle,
  type Table,
} from './kit/solid';
import { between, type V3 } from './kit/vector';
import { type Part, shipAssets } from './kit/yard';

/**
 * Nothing here was designed to be looked at. Black shards stand in calculated gaps around a light,
 * exactly straight, exactly alike; what joins them is not visible.
 */
const MINT: V3 = [0.3, 1, 0.7];
const OBSIDIAN: Paint = {
  colour: [0.36, 0.53, 0.53],
  variety: 0.08,
  wear: 2.6,
  accents: [
    [[0.2, 0.32, 0.33], 0.2],
    [[0.46, 0.64, 0.6], 0.06],
  ],
};
const SLATE: Paint = { colour: [0.2, 0.28, 0.29], variety: 0.12, accents: [[[0.16, 0.42, 0.34], 0.06]] };
const CRATE: Paint = { colour: [0.24, 0.34, 0.35], variety: 0.14 };
const CORE: Paint = { colour: MINT, glow: 57 };
const LINE: Paint = { colour: [0.24, 0.86, 0.6], glow: 45 };

/**
 * Only one side of the outline is written, from top to bottom, and `mirrored` adds the other. The
 * first number is a share of a rib's half width, the second runs from 1 at its top to -1 at its
 * bottom.
 */
const RHOMB: Profile = mirrored([
  [0, 1],
  [1, 0],
  [0, -1],
]);
const BAR: Profile = mirrored([
  [0.72, 1],
  [1, 0.5],
  [1, -0.5],
  [0.72, -1],
]);

const { armour, clad, plain, worked, engines } = school({
  armour: OBSIDIAN,
  frame: SLATE,
  gun: SLATE,
  light: CORE,
  engine: { metal: { colour: [0.2, 0.24, 0.25] }, fire: [0.16, 0.95, 0.6] },
  hullProfile: RHOMB,
  frameProfile: BAR,
  plating: { grain: 6, raised: 0.14, machinery: 0.02, fine: 0.4, lit: 0.24, vents: 0.02 },
  softness: 0.8,
});

/** A long shard, widest a third of the way from its stern, with a line of light along its ridge. */
function shard(
  detail: number,
  bow: number,
  stern: number,
  half: number,
  height: number,
  at: V3 = [0, 0, 0],
): Part[] {
  const x = (share: number) => bow + (stern - bow) * share;
  const [w, h] = [half, height];
  // A rib is x, half width, top and bottom, listed from bow to stern. For the corvette's shard
  // from -3 to 2.4 the widest rib falls at -3 + 5.4 × 0.62 ≈ 0.35.
  const ribs = [
    [bow, 0.01, 0.01, -0.01],
    [x(0.62), w, h, -h],
    [x(0.86), w * 0.92, h * 0.92, -h * 0.92],
    [stern, w * 0.4, h * 0.4, -h * 0.4],
  ];
  // The strip must straddle the hull's top edge to show. At 0.62 the hull is `h` high and the
  // strip runs from 0.9 h to 1.035 h, so changed rib heights need the same change here.
  const ridge = [
    [x(0.2), 0.012, h * 0.34, h * 0.28],
    [x(0.62), 0.04, h * 1.035, h * 0.9],
    [x(0.84), 0.04, h * 0.965, h * 0.86],
  ];
  return [armour(detail * 0.55, ribs, at), plain(hull(BAR, ridge, LINE, at))];
}

/** A bar of one cross-section, cut off slantwise. */
function bar(
  detail: number,
  bow: number,
  stern: number,
  half: number,
  height: number,
  at: V3 = [0, 0, 0],
): Part {
  // The slanted bow takes up 1.4 heights and the tapered stern another 0.56, so a bar must be
  // longer than 1.96 times its `height` to keep its ribs in order.
  const cut = height * 1.4;
  return clad(
    detail,
    hull(
      BAR,
      [
        [bow, half * 0.6, height * 0.2, -height],
        [bow + cut, half, height, -height],
        [stern - cut * 0.4, half, height, -height],
        [stern, half * 0.8, height * 0.7, -height * 0.7],
      ],
      OBSIDIAN,
      at,
    ),
  );
}

/** Brightest where it is widest, so that it looks deep. */
function light(r: number, sides: number, at: V3): Solid {
  const outline = [
    [-r, 0.01],
    [-r * 0.12, r * 0.76],
    [r * 0.12, r * 0.76],
    [r, 0.01],
  ];
  // The fade follows the distance from the light's own middle, hence the subtraction of `at[1]`.
  // It is 0.12 at the widest rings and 1, the dark tone, at the tips.
  return dyed(spindle(outline, sides, { ...CORE, glow: 40 }, at), ([, y]) =>
    between([0.62, 1, 0.86], [0.02, 0.36, 0.3], Math.min(1, Math.abs(y - at[1]) / r)),
  );
}

/** The passing node of the mind that flies this ship, in a frame held by two arms that reach back to `root`. */
function core(x: number, r: number, root: number, at: V3 = [0, 0, 0], sides = 4): Part[] {
  const place: V3 = [at[0] + x, at[1], at[2]];
  const reach = r * 1.35;
  // The arm starts at a corner of the square frame. `root` is an absolute x and is not shifted by
  // `at[0]` as the light is; the ships here keep `at[0]` at 0.
  const arm = rod(
    [place[0], place[1], place[2] + reach],
    [root, place[1], place[2] + r * 0.5],
    r * 0.16,
    SLATE,
  );
  // Off the middle line the light needs a second arm on its other side. Flipping alone would
  // mirror the arm across the whole ship, so it is first shifted to z = 0 and afterwards back: the
  // cruiser's arm starts at 0.8 + 0.486 and its twin at 0.8 - 0.486.
  const arms =
    at[2] === 0 ? arm : [...arm, ...moved(scaled(moved(arm, [0, 0, -at[2]]), [1, 1, -1]), [0, 0, at[2]])];
  return [
    plain(light(r, sides * 2, place)),
    plain(hoop(reach, BAR, [r * 0.09, r * 0.16], 4, OBSIDIAN, place), r * 0.03),
    plain(arms),
  ];
}

/** A square frame across the course. */
function gate(detail: number, x: number, half: number, width: number, depth: number): Part {
  // The hoop is sized by its corners, so a `half` of 1 needs a radius of 1.41 to put its sides 1
  // from the middle. The turn about y squares the sides while the hoop lies flat, and the turn
  // about z then stands it up; in the other order the frame would end up askew to the course.
  const frame = hoop(half * Math.SQRT2, BAR, [width, depth], 4, OBSIDIAN);
  const turned = rotated(rotated(frame, [0, 1, 0], Math.PI / 4), [0, 0, 1], Math.PI / 2);
  return clad(detail, moved(turned, [x, 0, 0]));
}

function bridges(chords: Table): Part {
  return worked(0.6, hull(BAR, chords, SLATE));
}

function corvette(): Part[] {
  return [
    ...shard(1.2, -3, 2.4, 0.5, 0.62, [0, 0, 0.72]),
    bridges('.4 .8 .1 -.1, 1.4 .8 .1 -.1'),
    ...core(-0.2, 0.42, 0.6),
    engines(0.26, '2.5 0 .72', 8),
  ];
}

function frigate(): Part[] {
  return [
    ...shard(1, -3.6, 1.4, 0.34, 0.5, [0, 0, 1.1]),
    ...shard(1, -1.2, 3.2, 0.6, 0.6),
    bridges('.2 1.1 .1 -.1, 1 1.1 .1 -.1'),
    ...core(-1.8, 0.42, -0.2),
    engines(0.34, '3.3 0 0', 8),
    engines(0.2, '1.5 0 1.1', 8),
  ];
}

function cruiser(): Part[] {
  return [
    ...shard(0.9, -4, 2.6, 0.62, 0.8),
    ...shard(0.9, -2.2, 3, 0.42, 0.56, [0, 0, 1.35]),
    ...shard(0.9, -0.4, 3.4, 0.3, 0.4, [0, 0, 2.4]),
    bridges('.8 2.4 .1 -.1, 1.7 2.4 .1 -.1'),
    ...core(-0.6, 0.36, 1, [0, 0, 0.8]),
    engines(0.34, '2.7 0 0', 8),
    engines(0.26, '3.1 0 1.35', 8),
  ];
}

/** Six bars, each a step behind the one beside it. */
function battleship(): Part[] {
  // Going outwards, a bar starts 1.1 further back, is 0.16 lower and lies 0.86 further out, which
  // leaves gaps of 0.18. The strip repeats these steps to stay half sunk: for i = 1 the bar's top
  // is at 0.64 and the strip spans 0.62 to 0.66.
  const steps = [0, 1, 2].flatMap((i) => [
    bar(0.8, -4.4 + i * 1.1, 3.4 + i * 0.2, 0.34, 0.8 - i * 0.16, [0, 0, 0.42 + i * 0.86]),
    plain(
      block(
        [-2.8 + i * 1.1, 0.78 - i * 0.16, 0.38 + i * 0.86],
        [2.4, 0.82 - i * 0.16, 0.46 + i * 0.86],
        LINE,
      ),
    ),
  ]);
  return [
    ...steps,
    bridges('-1.4 2 .3 -.3, -.6 2 .3 -.3'),
    bridges('1.6 2.2 .3 -.3, 2.6 2.2 .3 -.3'),
    ...core(-4.9, 0.4, -4),
    engines(0.3, '3.6 0 .42, 3.8 0 1.28', 8),
  ];
}

/** An empty square with the light in the middle of it. */
function giant(): Part[] {
  return [
    bar(0.6, -4.2, 4, 0.6, 0.86, [0, 0, 2.9]),
    clad(0.6, block([-3.9, -0.5, 0], [-2.7, 0.5, 2.6], OBSIDIAN, [0.2, 0])),
    clad(0.6, block([2.2, -0.6, 0], [3.9, 0.6, 2.6], OBSIDIAN, [0.2, 0])),
    clad(0.6, block([-1.6, -0.3, 1.9], [1.6, 0.3, 2.5], SLATE, [0.1, 0.1])),
    ...shard(0.7, -5.4, -0.9, 0.4, 0.5, [0, 0, 1.3]),
    plain(block([-2.9, 0.84, 2.84], [3, 0.9, 2.96], LINE)),
    plain(block([-3.34, 0.48, 0], [-3.26, 0.53, 2.3], LINE)),
    ...core(0.1, 1.1, 2.4, [0, 0, 0], 8),
    engines(0.46, '4.1 0 .9, 4.1 0 2.9', 8),
  ];
}

/** A cube that stands on its edge: eight cells, exactly alike, to be put down wherever order is wanted. */
function colonizer(): Part[] {
  const cell = (x: number, y: number, z: number) =>
    block([x - 0.94, y - 0.7, z - 0.94], [x + 0.94, y + 0.7, z + 0.94], OBSIDIAN, [0.05, 0.05]);
  const onEdge = (solid: Solid) => rotated(solid, [0, 1, 0], Math.PI / 4);
  const cells = [-1, 1].flatMap((x) => [-1, 1].flatMap((z) => [-0.78, 0.78].flatMap((y) => cell(x, y, z))));
  // The cells leave gaps of 0.12 between their sides and 0.16 between the layers; these slabs,
  // 0.08 and 0.1 thick, fit in without touching. They need the same `onEdge` turn as the cells to
  // stay in the gaps.
  const lines = [
    ...block([-1.98, -0.05, -1.98], [1.98, 0.05, 1.98], LINE),
    ...block([-0.04, -1.3, -1.8], [0.04, 1.47, 1.8], LINE),
    ...block([-1.8, -1.3, -0.04], [1.8, 1.47, 0.04], LINE),
  ];
  return [
    clad(0.5, onEdge(cells), { grain: 1 }),
    plain(onEdge(lines)),
    ...shard(0.8, -5, -2, 0.44, 0.4),
    plain(light(0.46, 8, [0, 1.5, 0])),
    bridges('2 .5 .3 -.3, 3.4 .5 .3 -.3'),
    bar(0.7, 2.9, 4.1, 0.9, 0.5),
    engines(0.34, '4.2 0 .42', 8),
  ];
}

function raider(): Part[] {
  // Hull and light strip turn together around [1, 0, 1], the fang's stern. The stern stays in
  // place while the bow, 4.6 away, swings sideways by 4.6 × sin 0.3 ≈ 1.36.
  const fang = shard(0.9, -3.6, 1, 0.28, 0.4, [0, 0, 1]).map((part) => ({
    ...part,
    solid: rotated(part.solid, [0, 1, 0], 0.3, [1, 0, 1]),
  }));
  return [
    ...fang,
    ...shard(0.9, -1.4, 2.8, 0.5, 0.5),
    bridges('.3 1 .1 -.1, 1 1.1 .1 -.1'),
    ...core(-2, 0.34, -0.6),
    engines(0.34, '2.9 0 0', 8),
  ];
}

function dreadnought(): Part[] {
  return [
    ...shard(0.7, -5.4, 4, 0.8, 1.1),
    ...shard(0.7, -4.2, 2.4, 0.4, 0.7, [0, 0, 1.5]),
    ...shard(0.7, -1.4, 4.2, 0.5, 0.8, [0, 0, 2.4]),
    ...shard(0.7, 0.4, 4.6, 0.3, 0.5, [0, 0, 3.4]),
    bridges('.2 1.6 .14 -.14, 1 1.6 .14 -.14'),
    bridges('2 3.4 .14 -.14, 3 3.4 .14 -.14'),
    gate(0.6, -1.9, 1, 0.12, 0.3),
    ...core(-2.6, 0.36, -1.8, [0, 0, 0.86]),
    engines(0.44, '4.1 0 0', 8),
    engines(0.32, '4.3 0 2.4', 8),
  ];
}

/** One needle through four frames: a barrel without a gun. */
function destroyer(): Part[] {
  return [
    ...shard(0.9, -5, 3.4, 0.4, 0.44),
    ...[-2.6, -1.5, -0.4].map((x, i) => gate(0.8, x, 0.62 + i * 0.14, 0.09, 0.16)),
    bar(0.8, 0.4, 3.2, 0.26, 0.34, [0, 0, 0.95]),
    bridges('1.2 .9 .1 -.1, 2 .9 .1 -.1'),
    ...core(1, 0.3, 1.6, [0, 0.5, 0]),
    engines(0.32, '3.5 0 0', 8),
    engines(0.2, '3.3 0 .95', 8),
  ];
}

function cargo(): Part[] {
  return [
    ...shard(0.8, -5.4, -3.2, 0.56, 0.5),
    bridges('-3.8 .3 .2 -.2, 3.8 .3 .2 -.2'),
    ...[-2.6, -1.2, 0.2, 1.6].map((x) =>
      clad(0.6, block([x - 0.6, -0.6, -0.6], [x + 0.6, 0.6, 0.6], CRATE, [0.04, 0.04]), { grain: 1 }),
    ),
    plain([-1.9, -0.5, 0.9].flatMap((x) => block([x - 0.04, -0.5, -0.54], [x + 0.04, 0.5, 0.54], LINE))),
    bar(0.8, 2.4, 3.9, 0.66, 0.5),
    engines(0.32, '4 0 .34', 8),
  ];
}

function station(): Part[] {
  const up: V3 = [0, 1, 0];
  const spire = (bow: number, stern: number, half: number) =>
    hull(
      RHOMB,
      [
        [bow, 0.01, 0.01, -0.01],
        [bow + (stern - bow) * 0.66, half, half * 1.4, -half * 1.4],
        [stern, 0.1, 0.1, -0.1],
      ],
      OBSIDIAN,
    );
  const square = (r: number, y: number, width: number): Part =>
    clad(0.9, hoop(r, BAR, [width, width * 1.2], 4, OBSIDIAN, [0, y, 0]));
  // A spire is drawn once along -x and copied four times around y, and the shorter set is turned
  // by π/4 to stand between the long ones. The light ends 1.5 above and below the middle while the
  // spindles start at 1.8, so it hangs free.
  return [
    clad(0.9, around(spire(-5.4, -1.7, 0.5), up, 4)),
    clad(0.9, around(spire(-3.8, -1.7, 0.3), up, 4, [0, 0, 0], Math.PI / 4)),
    square(3.3, 0, 0.26),
    square(2.4, 1.5, 0.2),
    square(2.4, -1.5, 0.2),
    plain(hoop(2.4, BAR, [0.05, 0.05], 4, LINE, [0, 1.78, 0])),
    plain(hoop(2.4, BAR, [0.05, 0.05], 4, LINE, [0, -1.78, 0])),
    clad(0.9, spindle('1.8 .1, 2.3 .7, 4.4 .01', 4, OBSIDIAN)),
    clad(0.9, spindle('-4.4 .01, -2.3 .7, -1.8 .1', 4, OBSIDIAN)),
    plain(light(1.5, 8, [0, 0, 0])),
  ];
}

export const assets = shipAssets(FLEET_LIST.vex, {
  hulls: [corvette, frigate, cruiser, battleship, giant, colonizer, raider, dreadnought, destroyer],
  cargo,
  station,
});
