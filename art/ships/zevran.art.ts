/*
 * Builds the ships, the cargo hull and the station of a second fleet from the same kit, with the
 * bow at negative x, y up and z to the side. Most of its ships are layered from `mantle`, which
 * turns a few measures into a swept plate with rim, inlays and embers; `throne` and `horn` add the
 * recurring ornaments. Two kinds of table run through the code: hull ribs are x, half width, top
 * and bottom, while wing rows are front edge, rear edge, height, z and thickness. Both may be
 * written as strings with commas between the rows.
 */
import { FLEET_LIST } from '../../src/render3d/model-list';
import { inlay, rod, tube, windows } from './kit/details';
import { school } from './kit/school';
import {
  around,
  blade,
  block,
  hull,
  mirrored,
  type Paint,
  type Solid,
  smoothed,
  spindle,
  type Table,
  withMirrorImage,
} from './kit/solid';
import type { V3 } from './kit/vector';
import { type Part, shipAssets } from './kit/yard';

/**
 * The clans' hulls are heirlooms, welded twice as thick as needed: blood-dark mantles laid over one
 * another like the plates of a beast, bronze rims, and horns carried into the enemy's face.
 */
const BRONZE: V3 = [0.66, 0.45, 0.22];
const CRIMSON: Paint = {
  colour: [0.6, 0.14, 0.13],
  variety: 0.15,
  wear: 1.8,
  accents: [[[0.4, 0.1, 0.11], 0.3]],
};
const IRON: Paint = { colour: [0.23, 0.19, 0.2], variety: 0.25 };
const RIM: Paint = { colour: BRONZE, variety: 0.12, wear: 1.6 };
const EMBER: Paint = { colour: [1, 0.52, 0.24], glow: 56 };

const RIDGED = mirrored([
  [0, 1],
  [0.55, 0.62],
  [1, -0.05],
  [0.55, -0.8],
  [0, -1],
]);
const STOUT = mirrored([
  [0.5, 1],
  [1, 0.3],
  [1, -0.4],
  [0.6, -1],
]);

const { armour, frame, wing, clad, plain, engines, guns, lights } = school({
  armour: CRIMSON,
  frame: IRON,
  gun: RIM,
  light: EMBER,
  engine: { metal: { colour: [0.26, 0.2, 0.2] }, fire: [1, 0.24, 0.1] },
  hullProfile: RIDGED,
  frameProfile: STOUT,
  plating: { grain: 1.8, raised: 0.3, machinery: 0, lit: 0.06, vents: 0, fine: 0.5 },
  softness: 1.4,
});

/** A point of a mantle's top, by its share of the way from bow to stern. */
type OnChord = (share: number) => V3;

/**
 * One mantle plate: an arrowhead across the whole ship, with a bronze rim showing under its edge.
 * It begins at `bow` on the middle line and reaches back to `stern` at the tips.
 */
function mantle(
  detail: number,
  bow: number,
  stern: number,
  half: number,
  y: number,
  depth: number,
  thick = 0.4,
): Part[] {
  // The tip's chord is 0.55 of `depth` long, and taking that off here makes its rear edge land
  // exactly on `stern`. The corvette's plate from -3 to 2 with a depth of 2.7 has a sweep of 5 -
  // 1.485 = 3.515, so its tip runs from 0.515 to 2. `stern - bow` must be more than 0.55 of
  // `depth`, or the tips would no longer sweep back.
  const sweep = stern - bow - depth * 0.55;
  // `grow` moves only the front edges forward and leaves the rear edges alone, so the rim can
  // share this formula and follow any change to the plate.
  const chords = (grow: number) => [
    [bow - grow, bow + depth, y, 0, thick],
    [bow + sweep * 0.5 - grow, bow + sweep * 0.5 + depth * 0.85, y - 0.06, half * 0.55, thick * 0.9],
    [bow + sweep - grow, bow + sweep + depth * 0.55, y - 0.16, half, thick * 0.5],
  ];
  // The rim starts 0.14 ahead of the plate but ends 0.3 before its rear edge, lies 0.07 lower and
  // is half as thick. It therefore shows along the front only.
  const rim = chords(0.14).map(([a, b, height, z, t]) => [a!, b! - 0.3, height! - 0.07, z!, t! * 0.5]);
  // Every battle adds an inlay, every deck below it a row of embers.
  const [root, knee, tip] = chords(0).map(
    ([from, to, height, z, t]) =>
      (share: number): V3 => [from! + (to! - from!) * share, height! + t! * 0.5 + 0.005, z!],
  ) as [OnChord, OnChord, OnChord];
  // The row follows the plate's top: half the thickness above the chord's height, plus 0.005 to
  // keep it clear of the surface. On the corvette `root(0.54)` gives x = -3 + 2.7 × 0.54 = -1.542
  // and y = 0.15 + 0.31 + 0.005 = 0.465. At about half the chord the embers stay behind the
  // inlays, which end at 0.422.
  const embers = [
    ...windows(root(0.54), knee(0.54), [0, 1, 0], 11, detail * 0.07, EMBER),
    ...windows(knee(0.54), tip(0.5), [0, 1, 0], 7, detail * 0.07, EMBER),
  ];
  return [
    wing(detail * 1.2, chords(0)),
    wing(detail * 2, rim, RIM),
    plain([...inlays(chords(0)), ...embers]),
  ];
}

/** Two threads of bronze beaten into a blade. */
function inlays(chords: Table): Solid {
  // Position and width are shares of the chord, so the threads narrow with the blade: 0.022 is
  // about 0.06 at the corvette's root and 0.03 at its tip.
  return [0.33, 0.4].flatMap((share) => inlay(chords, [share, share + 0.022], RIM));
}

/** A horn that leaves the hull sideways and bends forward. */
function horn(root: V3, reach: number, out: number, thick: number): Part {
  const [x, y, z] = root;
  // Points are x, y, z and thickness. The first stretch gains three quarters of `out` but only a
  // quarter of `reach`, which makes the horn leave sideways; the last one turns back in to 0.82 of
  // `out`. The frigate's horn starts at x = 0.2 and ends at -3.2, just ahead of the bow at -3.
  const path = [
    [x, y, z, thick],
    [x - reach * 0.25, y, z + out * 0.75, thick * 0.85],
    [x - reach * 0.62, y - 0.03, z + out, thick * 0.55],
    [x - reach, y - 0.06, z + out * 0.82, 0.02],
  ];
  return { ...plain(tube(smoothed(path, 4), 6, RIM)), soft: 70 };
}

/** The clan's shrine and the warlord's seat. */
function throne(x: number, y: number, size: number): Part[] {
  // The underside stays 0.1 below `y` whatever the `size`, so that the seat sinks into the plate
  // beneath it. On the battleship it reaches down to 0.58, under the last mantle's top of 0.695.
  return [
    armour(
      0.5,
      [
        [x - size, size * 0.1, 0.05, -0.1],
        [x - size * 0.3, size * 0.42, size * 0.5, -0.1],
        [x + size * 0.8, size * 0.4, size * 0.62, -0.1],
        [x + size, size * 0.2, size * 0.3, -0.1],
      ],
      [0, y, 0],
    ),
    plain(
      block([x + size * 0.2, y + size * 0.5, -0.04], [x + size * 0.75, y + size * 1.15, 0.04], RIM, [0.8, 0]),
    ),
    lights(
      [x - size * 0.55, y + size * 0.3, size * 0.34],
      [x + size * 0.5, y + size * 0.36, size * 0.42],
      [-0.1, 0.6, 0.79],
      5,
      size * 0.12,
    ),
  ];
}

function corvette(): Part[] {
  return [
    ...mantle(0.55, -3, 2, 1.9, 0.15, 2.7, 0.62),
    frame(0.6, '-.6 .5 .3 -.5, 1.6 .6 .34 -.42, 2 .5 .3 -.36'),
    ...throne(-0.2, 0.36, 0.6),
    engines(0.42, '2.4 0 .42'),
  ];
}

function frigate(): Part[] {
  return [
    armour(0.6, '-3 .1 .1 -.1, -1.8 .55 .34 -.34, 1.4 .7 .45 -.4, 2.4 .5 .36 -.36'),
    ...mantle(0.6, -1, 2.6, 1.7, 0.2, 2, 0.4),
    horn([0.2, 0, 0.9], 3.4, 0.5, 0.2),
    ...throne(0.4, 0.42, 0.6),
    frame(0.5, '1.8 .6 .3 -.36, 2.9 .5 .26 -.3'),
    engines(0.36, '3.3 0 .36'),
  ];
}

/** A bat: one mantle, wider than the ship is long. */
function cruiser(): Part[] {
  // The inlays take the same table as the wing they lie on, written out twice; change both
  // together or the threads leave the surface. The rim's own table keeps its front edges 0.1 to
  // 0.22 ahead of the wing's.
  return [
    armour(0.55, '-3.4 .1 .1 -.14, -2.4 .5 .36 -.4, 1.6 .8 .56 -.5, 2.6 .6 .4 -.4'),
    wing(0.55, '-1.5 1.5 .2 0 .5, -1.1 1.3 .16 1.4 .4, -1.2 .5 .1 2.7 .24, -.1 .6 0 3.7 .08'),
    plain(inlays('-1.5 1.5 .2 0 .5, -1.1 1.3 .16 1.4 .4, -1.2 .5 .1 2.7 .24, -.1 .6 0 3.7 .08')),
    wing(1.1, '-1.7 1 .12 0 .3, -1.3 .9 .1 1.4 .24, -1.42 .1 .04 2.74 .14, -.2 .3 -.02 3.84 .06', RIM),
    ...mantle(0.55, 0.2, 3, 1.3, 0.42, 1.8, 0.4),
    ...throne(1, 0.6, 0.7),
    frame(0.5, '1.8 .8 .36 -.44, 3.1 .66 .3 -.36'),
    engines(0.42, '3.5 0 .5'),
    guns(0.5, '-.6 .42 .9, -.3 .3 2.1'),
  ];
}

/** A hammer on a long neck, scaled like a snake. */
function battleship(): Part[] {
  // Each mantle begins before the one in front of it ends, at -1.2 against -0.5 and at 0.9 against
  // 1.7, and lies 0.06 higher, so the plates overlap like scales. New positions must keep both the
  // overlap and the rise.
  return [
    armour(0.46, '-5 .6 .2 -.3, -4.2 .8 .44 -.5, 3.2 1 .6 -.6, 4.4 .8 .5 -.5'),
    wing(0.46, '-6 -4.2 0 0 .6, -5.7 -4 0 1 .56, -4.9 -3.7 -.05 2.1 .36, -3.5 -3 -.1 2.7 .1'),
    wing(0.9, '-6.2 -4.6 0 0 .3, -5.9 -4.4 0 1 .3, -5.06 -4.1 -.05 2.16 .2, -3.6 -3.2 -.1 2.82 .06', RIM),
    ...mantle(0.46, -3.2, -0.5, 1.3, 0.3, 1.7, 0.5),
    ...mantle(0.46, -1.2, 1.7, 1.5, 0.36, 1.8, 0.52),
    ...mantle(0.46, 0.9, 4, 1.8, 0.42, 2, 0.55),
    ...throne(2.6, 0.68, 0.85),
    frame(0.42, '3.6 1.2 .4 -.5, 4.8 1 .36 -.44'),
    engines(0.42, '5.2 0 .42, 5.2 0 1.1'),
    guns(0.56, '-4.6 .3 .9, -2.6 .5 0, -.5 .56 .5, 1.6 .6 .6'),
  ];
}

/** The axe of the fifteen clans: one blade as wide as the ship is long. */
function giant(): Part[] {
  // This local table hides the imported `blade` function inside `giant`. The rim is derived from
  // it, 0.16 further forward at the front and 0.5 shorter at the back, so it follows any edit to
  // the rows.
  const blade = [
    [-4.4, -2, 0, 0, 0.9],
    [-4.3, -2, 0, 1.3, 0.8],
    [-3.6, -1.5, -0.03, 2.6, 0.6],
    [-2.3, -0.7, -0.08, 3.6, 0.4],
    [-0.2, 0.5, -0.14, 4.1, 0.14],
  ];
  return [
    wing(0.4, blade),
    wing(
      0.8,
      blade.map(([a, b, y, z, t]) => [a! - 0.16, b! - 0.5, y!, z!, t! * 0.4]),
      RIM,
    ),
    armour(0.4, '-2.8 .9 .5 -.5, -1.8 1.2 .8 -.7, 2.6 1.3 .9 -.8, 3.8 1 .7 -.7'),
    ...mantle(0.4, -1.4, 1.4, 2, 0.6, 1.6, 0.5),
    ...mantle(0.4, 0.2, 3.6, 2.6, 0.66, 1.8, 0.55),
    ...throne(2.3, 1, 0.9),
    frame(0.4, '3 1.6 .6 -.6, 4.3 1.3 .5 -.5'),
    engines(0.52, '4.8 0 .54, 4.8 0 1.4'),
    guns(0.5, '-3 .42 .8, -2.6 .36 2, -1.2 .86 0'),
    lights([-1.6, -0.1, 1.22], [2.4, -0.1, 1.34], [0, 0, 1], 14, 0.1),
  ];
}

/** The hearth of a new clan under one shell, and its own spikes around it. */
function colonizer(): Part[] {
  const scale: Paint = { ...CRIMSON, accents: [[[0.42, 0.2, 0.15], 0.2]] };
  // The rib's points lie 0.02 to 0.1 outside the shell's radii at about the same heights: 2.22
  // against 2.2 near y = 0.3, and 0.5 against 0.4 at 1.5. Reshaping the shell means reshaping the
  // rib.
  const rib = tube('2.22 .32 0 .07, 2 .8 0 .07, 1.45 1.2 0 .06, .5 1.5 0 .04', 4, RIM);
  // Only the half with positive z is drawn; `withMirrorImage` completes the spike before it is
  // copied around the shell.
  const spike = blade('-3.3 -1.9 -.06 0 .3, -2.3 -1.7 -.06 .42 .16', RIM);
  return [
    ...mantle(0.6, -5.8, -2.4, 0.95, 0, 2, 0.5),
    { ...clad(0.55, spindle('-.8 1.4, -.4 2.1, .3 2.2, .8 1.95, 1.2 1.4, 1.5 .4', 8, scale)), soft: 12 },
    plain(around(rib, [0, 1, 0], 8, [0, 0, 0], Math.PI / 8)),
    plain(around(withMirrorImage(spike), [0, 1, 0], 8, [0, 0, 0], Math.PI / 8)),
    plain(around(windows([2.14, -0.02, 0.4], [2.14, -0.02, -0.4], [1, 0, 0], 6, 0.14, EMBER), [0, 1, 0], 8)),
    frame(0.5, '-4 .5 .1 -.3, -1.6 1 .3 -.5'),
    frame(0.5, '1.6 .8 .4 -.5, 3.6 .7 .4 -.5'),
    ...mantle(0.6, 2.2, 4.2, 1.2, 0.1, 1.6, 0.5),
    engines(0.42, '4 0 .44'),
  ];
}

function raider(): Part[] {
  return [
    armour(0.6, '-3.9 .04 .06 -.06, -2.4 .3 .24 -.24, .6 .46 .36 -.34, 2 .4 .3 -.3'),
    wing(0.6, '-.8 1.8 .05 .2 .36, -.9 .8 .02 1.3 .3, -3 -1.5 -.1 2.4 .1'),
    plain(inlays('-.8 1.8 .05 .2 .36, -.9 .8 .02 1.3 .3, -3 -1.5 -.1 2.4 .1')),
    wing(0.6, '-.98 1.2 0 .2 .2, -1.06 .3 -.02 1.32 .2, -3.3 -2 -.12 2.46 .06', RIM),
    ...mantle(0.6, 0, 2.6, 1.1, 0.2, 1.6, 0.34),
    ...throne(0, 0.3, 0.46),
    engines(0.36, '2.5 0 .36'),
  ];
}

function dreadnought(): Part[] {
  // The four mantles grow wider, from 1.5 to 3.2, and higher towards the stern, and overlap by
  // 1.1, 1.4 and 1.6. The first horn ends at x = -1.6 - 3.8 = -5.4, ahead of the bow at -5.
  return [
    armour(0.4, '-5 .1 .1 -.16, -3.8 .7 .46 -.5, 2.8 1.1 .7 -.66, 4 .8 .56 -.54'),
    ...mantle(0.42, -4.2, -1.5, 1.5, 0.1, 1.5, 0.44),
    ...mantle(0.42, -2.6, 0.4, 2.1, 0.26, 1.7, 0.5),
    ...mantle(0.42, -1, 2.3, 2.7, 0.42, 1.8, 0.54),
    ...mantle(0.42, 0.7, 4.2, 3.2, 0.54, 2, 0.56),
    horn([-1.6, 0, 1.4], 3.8, 0.8, 0.24),
    horn([0.2, 0, 2.2], 3.6, 0.9, 0.22),
    ...throne(2.6, 0.8, 0.9),
    frame(0.4, '3.2 1.4 .5 -.5, 4.5 1.1 .44 -.44'),
    engines(0.5, '5 0 .5, 5 0 1.34'),
    guns(0.5, '-2 .46 .7, -.2 .6 1, 1.4 .74 1.3'),
  ];
}

/** A spear: all shaft and point. */
function destroyer(): Part[] {
  return [
    wing(0.5, '-5 -2.4 0 0 .46, -3.6 -2.2 -.03 .9 .16'),
    wing(1, '-5.2 -3 0 0 .2, -3.76 -2.6 -.05 .96 .1', RIM),
    armour(0.5, '-3.2 .26 .3 -.3, -1 .4 .4 -.36, 2.4 .54 .46 -.42, 3.4 .4 .36 -.34'),
    ...mantle(0.5, 1, 3.9, 1.4, 0.14, 1.6, 0.4),
    ...throne(1, 0.42, 0.6),
    plain(rod([-0.4, 0.05, 0.56], [-2.6, 0.05, 0.56], 0.13, RIM, 6, 0.7)),
    engines(0.42, '3.9 0 0'),
    guns(0.42, '-1.8 .36 0, -.6 .42 0'),
  ];
}

function cargo(): Part[] {
  const chest: Paint = { colour: [0.42, 0.27, 0.17], variety: 0.18, accents: [[BRONZE, 0.1]] };
  // Chests stand 1.6 apart and are 1.4 long, which leaves gaps of 0.2 where the spine shows. The
  // bronze strap is larger than its chest by 0.02 to 0.04 on top, bottom and sides, so that it
  // lies on the outside.
  return [
    ...mantle(0.6, -5.4, -3.4, 0.9, 0.05, 1.6, 0.5),
    frame(0.5, '-4.4 .36 .1 -.5, 4 .36 .1 -.5'),
    ...[-2.9, -1.3, 0.3, 1.9].flatMap((x) => [
      clad(0.46, block([x - 0.7, -0.5, -0.7], [x + 0.7, 0.56, 0.7], chest, [0.1, 0.24]), { raised: 0.5 }),
      plain(block([x - 0.08, -0.52, -0.73], [x + 0.08, 0.6, 0.73], RIM, [0, 0.24])),
    ]),
    ...throne(-4, 0.24, 0.42),
    ...mantle(0.6, 2.9, 4.7, 0.95, 0.06, 1.5, 0.5),
    engines(0.38, '4.6 0 .38'),
  ];
}

function station(): Part[] {
  const up: V3 = [0, 1, 0];
  // A ray is half a wing, from z = 0 outwards, and is completed by its mirror image before being
  // copied eight times. Replacing only `solid` keeps the other settings that `wing` gave the part.
  // The lamps are turned by π/8, half the step between two rays, and so sit in the gaps.
  const ray = wing(0.8, '-5.6 -1.4 0 0 .7, -3.4 -1.2 0 .8 .4');
  const rim = wing(1.6, '-5.8 -2 0 0 .3, -3.5 -1.6 0 .9 .2', RIM);
  const lamp = hull(STOUT, '1.7 .3 .1 -.1, 1.86 .3 .1 -.1', EMBER);
  return [
    { ...ray, solid: around(withMirrorImage(ray.solid), up, 8) },
    { ...rim, solid: around(withMirrorImage(rim.solid), up, 8) },
    {
      ...clad(0.8, spindle('-3 .1, -1.6 .9, -.9 1.5, -.3 2.1, .3 2.1, .9 1.5, 1.6 .9, 3 .1', 8, CRIMSON)),
      soft: 12,
    },
    plain(spindle('-.95 1.62, -.8 1.66', 8, RIM)),
    plain(spindle('.8 1.66, .95 1.62', 8, RIM)),
    plain(around(lamp, up, 8, [0, 0, 0], Math.PI / 8)),
    clad(
      0.6,
      around(
        [1, -1].flatMap((side) =>
          spindle(`${side * 0.2} .5, ${side * 0.9} .4, ${side * 1.5} .05`, 6, CRIMSON, [3, 0, 0]),
        ),
        up,
        4,
      ),
    ),
  ];
}

export const assets = shipAssets(FLEET_LIST.zevran, {
  hulls: [corvette, frigate, cruiser, battleship, giant, colonizer, raider, dreadnought, destroyer],
  cargo,
  station,
});
