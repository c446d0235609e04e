/*
 * Builds the Commonwealth's meshes from short tables of numbers. Paints and outlines go into
 * school once, the makers it returns turn tables into parts, each ship function lists its parts,
 * and shipAssets takes those functions together with COMMON_FLEET. The bow points to -x, y is up
 * and z runs across. A hull rib reads x, half width, top, bottom. Wings, pods and side hulls are
 * written on the +z side only.
 */
import { COMMON_FLEET } from '../../src/render3d/model-list';
import { rod, windows } from './kit/details';
import { school } from './kit/school';
import {
  around,
  bare,
  block,
  hoop,
  hull,
  mirrored,
  type Paint,
  painted,
  rotated,
  roundProfile,
  spindle,
  turned,
} from './kit/solid';
import type { V3 } from './kit/vector';
import { type Part, shipAssets } from './kit/yard';

/**
 * The Commonwealth's yards: white naval armour over a dark frame, a hammerhead bow, engines carried
 * outboard on pylons. Sober, readable, blue light. Everyone without yards of their own flies these.
 */
const NAVY_BLUE: V3 = [0.16, 0.36, 0.62];
/**
 * Goes into school and is also named directly by the bridge, the drum and the station, so a change
 * here recolours them together. Sharing NAVY_BLUE with NAVY keeps the flecks and the trim the same
 * blue.
 */
const ARMOUR: Paint = {
  colour: [0.78, 0.81, 0.84],
  variety: 0.12,
  accents: [
    [NAVY_BLUE, 0.05],
    [[0.52, 0.57, 0.63], 0.1],
    [[0.31, 0.35, 0.41], 0.05],
  ],
};
const NAVY: Paint = { colour: NAVY_BLUE, variety: 0.12, accents: [[[0.1, 0.24, 0.44], 0.2]] };
const FRAME: Paint = { colour: [0.25, 0.29, 0.35], variety: 0.22 };
const GLASS: Paint = { colour: [0.1, 0.2, 0.34], wear: 2 };
const GUN: Paint = { colour: [0.4, 0.44, 0.5] };
const LIGHT: Paint = { colour: [1, 0.93, 0.72], glow: 50 };
const BLUE_LIGHT: Paint = { colour: [0.45, 0.8, 1], glow: 55 };

/**
 * Half an outline from top to bottom, which mirrored completes. Each rib stretches it to its own
 * size: on a rib of half width 1 the sunken spine reaches 0.13 to either side, the deck is back at
 * full height by 0.19, and the flank steps in to 0.88 just around the axis.
 */
const ARMOURED = mirrored([
  [0, 0.86, 1],
  [0.13, 0.86],
  [0.19, 1],
  [0.56, 1],
  [1, 0.3, 1],
  [0.88, 0.12, 1],
  [0.88, -0.1, 1],
  [1, -0.2],
  [0.6, -1],
]);
const SHELL = mirrored([
  [0.5, 1],
  [1, 0.25],
  [1, -0.3],
  [0.55, -1],
]);
const BOXED = mirrored([
  [0.8, 1],
  [1, 0.7],
  [1, -0.7],
  [0.8, -1],
]);

/**
 * The ships below share these makers, so a changed profile here reshapes each part that relies on
 * it. A call can still depart from the defaults: a trailing vector shifts the part, and a trailing
 * paint such as NAVY recolours it.
 */
const { armour, shell, frame, wing, markedWing, clad, worked, plain, engines, guns, lights } = school({
  armour: ARMOUR,
  frame: FRAME,
  gun: GUN,
  light: LIGHT,
  engine: { metal: { colour: [0.3, 0.33, 0.38] }, fire: [0.35, 0.72, 1] },
  hullProfile: ARMOURED,
  shellProfile: SHELL,
  frameProfile: BOXED,
});

/** An engine pod with a blue band and its nozzle. */
function pod(detail: number, bow: number, stern: number, y: number, z: number, r: number): Part[] {
  // Turns a share of the pod's length into x. The corvette's pod runs from 0.5 to 3, so at(0.14)
  // is 0.85 and at(0.72) is 2.3. Ribs must stay in order along x, so the last one, at stern - r /
  // 2, needs a pod longer than about 1.8 r.
  const at = (share: number) => bow + (stern - bow) * share;
  const ribs = [
    [bow, r * 0.5, r * 0.42, -r * 0.42],
    [at(0.14), r, r * 0.9, -r * 0.9],
    [at(0.72), r * 1.05, r, -r],
    [stern - r * 0.5, r * 0.85, r * 0.85, -r * 0.85],
  ];
  // Wider than the shell (1.1 r against at most 1.05 r) but only half as tall, so the blue shows
  // along the flanks and is buried above and below. The lamps sit at that same 1.1 r, between the
  // band's two ends.
  const band = [0.34, 0.66].map((share) => [at(share), r * 1.1, r * 0.45, -r * 0.45]);
  return [
    shell(detail, ribs, [0, y, z]),
    plain(hull(BOXED, band, NAVY, [0, y, z]), 0.02),
    lights([at(0.4), y, z + r * 1.1], [at(0.6), y, z + r * 1.1], [0, 0, 1], 3, r * 0.2, BLUE_LIGHT),
    engines(r * 0.8, [[stern, y, z]]),
  ];
}

/** The bridge: a stepped tower with lit windows looking forward and to the sides. */
function bridge(x: number, y: number, size: number): Part[] {
  // Both steps, the mast and the windows are measured from these two, so size scales the whole
  // tower. For the frigate's size of 0.6 they are 0.3 and 0.252, which puts foot at 0.732 and roof
  // at about 0.908.
  const [w, h] = [size * 0.5, size * 0.42];
  const [foot, roof] = [y + h, y + h * 1.7];
  // The base starts 0.1 below y so that it sinks into a sloping deck without leaving a gap. The
  // first row of lights lies on the lower step and looks sideways, the second lies on the upper
  // step between foot and roof and looks ahead, towards -x. Move a step and its row has to follow.
  return [
    clad(0.45, block([x - size, y - 0.1, -w], [x + size, foot, w], ARMOUR, [0.3, 0.25])),
    plain(
      block([x - size * 0.35, foot, -w * 0.62], [x + size * 0.55, roof, w * 0.62], ARMOUR, [0.35, 0.25]),
      0.025,
    ),
    plain(block([x + size * 0.1, roof, -w * 0.16], [x + size * 0.3, roof + h, w * 0.16], FRAME, [0.3, 0.4])),
    lights(
      [x - size * 0.6, y + h * 0.55, w * 0.93],
      [x + size * 0.65, y + h * 0.55, w * 0.93],
      [0, 0.3, 0.95],
      7,
      size * 0.1,
    ),
    lights(
      [x - size * 0.27, y + h * 1.3, w * 0.45],
      [x - size * 0.27, y + h * 1.3, -w * 0.45],
      [-0.92, 0.39, 0],
      4,
      size * 0.16,
    ),
  ];
}

/**
 * The canopy's ribs have a bottom above the axis, so the glass is a cap set into the deck. On the
 * corvette at x = -1.5 the hull's top is 0.47 and the glass spans 0.2 to 0.72: the lower part is
 * hidden, the upper part shows.
 */
function cockpit(ribs: string): Part {
  return plain(hull(SHELL, ribs, GLASS), 0.03);
}

function corvette(): Part[] {
  return [
    armour(0.8, '-3.6 .16 .1 -.16, -2.6 .62 .32 -.34, -.4 1 .62 -.5, 1.6 .95 .6 -.5, 2.3 .6 .4 -.35'),
    frame(0.7, '1.2 .7 .45 -.42, 2.7 .62 .36 -.36'),
    cockpit('-2.1 .2 .42 .2, -1.5 .36 .72 .2, -.6 .34 .78 .2, .3 .2 .66 .2'),
    ...markedWing(0.7, '-.9 1.9 0 .8 .3, 1.2 2.6 -.14 2.5 .16, 2.5 3.3 -.2 3.1 .08', NAVY),
    ...pod(0.7, 0.5, 3, 0.06, 1.16, 0.38),
    plain(rod([1.2, -0.14, 2.3], [-0.8, -0.14, 2.3], 0.14, GUN, 6, 0.7)),
  ];
}

/**
 * Fore and aft armour stop at -0.9 and start again at -0.2; the frame from -1.2 to 0.2 overlaps
 * both, so the narrow waist has no hole. Gun heights follow the ribs by hand: at x = -2 the top
 * works out at 0.398 and the gun stands at 0.4. Change a rib and its guns need new heights.
 */
function frigate(): Part[] {
  return [
    armour(0.6, '-4.6 .1 .1 -.12, -3.4 .42 .3 -.3, -1.4 .62 .44 -.4, -.9 .4 .36 -.34'),
    frame(0.5, '-1.2 .36 .34 -.32, .2 .36 .36 -.34'),
    armour(0.6, '-.2 .44 .38 -.34, .4 .74 .54 -.46, 2.4 .8 .58 -.48, 3.2 .5 .4 -.36'),
    ...pod(0.55, 0, 3.9, 0, 0.98, 0.32),
    ...bridge(1.2, 0.48, 0.6),
    ...markedWing(0.6, '-2.9 -1.5 0 .3 .2, -2 -1.3 .05 1.4 .08', ARMOUR, NAVY),
    ...markedWing(0.6, '1.2 3 .1 1.1 .2, 2.4 3.5 .5 2.1 .08', NAVY),
    guns(0.42, '-2 .4 0, 2.8 .5 0'),
  ];
}

/**
 * The wing is the pylon of the pod: its tip ends at z = 2.7 and y = -0.2, inside a pod centred on
 * z = 2.8 with a radius of 0.42. Shift one without the other and the pod floats free.
 */
function cruiser(): Part[] {
  return [
    armour(0.55, '-5 .9 .16 -.22, -4.5 1.35 .32 -.38, -3.6 1.3 .42 -.44, -3 .7 .4 -.4'),
    frame(0.5, '-3.3 .5 .4 -.38, -1.6 .55 .46 -.44'),
    armour(0.55, '-2 .6 .46 -.42, -1.2 1.1 .6 -.52, 2.2 1.25 .68 -.56, 3.4 .8 .5 -.46'),
    shell(0.5, '-1 .2 .2 -.2, -.4 .42 .3 -.3, 1.4 .42 .3 -.3, 2 .2 .2 -.2', [0, 0, 1.35], NAVY),
    frame(0.5, '3 .85 .48 -.46, 3.9 .75 .42 -.4'),
    ...bridge(1.5, 0.6, 0.8),
    wing(0.55, '1.2 3.4 -.1 1 .3, 2 3.6 -.2 2.7 .2'),
    ...pod(0.55, 1.3, 4.7, -0.2, 2.8, 0.42),
    engines(0.34, '4.3 0 .42'),
    guns(0.55, '-4 .38 .6, -.7 .62 0'),
    guns(0.4, '.5 .3 1.4'),
  ];
}

/** A dagger in steps: every gun can fire ahead over the one before it. */
function battleship(): Part[] {
  // The steps are in the gun heights: 0.44, 0.56, then 1.04 on the navy block amidships. That
  // block's ribs have their bottom at 0.5, below the armour's top, so it grows out of the hull.
  // The side guns share z = 1.62 with the shell that carries them.
  return [
    armour(0.42, '-6.4 .12 .06 -.16, -5.4 .5 .3 -.34, -2 1 .6 -.55, 3 1.2 .76 -.64, 4.2 .9 .5 -.5'),
    frame(0.4, '-2.4 1 .2 -.3, -.6 1.7 .24 -.34, 3.9 2.1 .26 -.36'),
    shell(0.42, '-2.9 .06 .1 -.14, -1.9 .46 .34 -.36, 2.8 .6 .46 -.42, 4 .4 .32 -.32', [0, -0.04, 1.62]),
    shell(0.38, '0 .06 .08 -.1, .8 .34 .26 -.28, 3.4 .42 .34 -.34, 4.3 .26 .2 -.22', [0, -0.06, 2.5], NAVY),
    shell(0.38, '-1.4 .3 .8 .5, -.7 .56 1 .5, 2.9 .64 1.12 .5, 3.6 .4 .9 .5', [0, 0, 0], NAVY),
    frame(0.4, '3.7 2 .44 -.48, 4.7 1.85 .38 -.42'),
    ...bridge(2.2, 1.04, 0.85),
    engines(0.4, '5.25 0 .55, 5.25 0 1.5'),
    guns(0.66, '-4.1 .44 0, -2.8 .56 0, -.1 1.04 0', 3),
    guns(0.46, '-1.1 .38 1.62, .3 .42 1.62, 1.7 .46 1.62'),
    plain(rod([2.8, 1.7, 0.3], [2.8, 2.6, 0.3], 0.05, GUN)),
  ];
}

/** A carrier: two hulls with the flight deck between them. */
function giant(): Part[] {
  const lane: Paint = { colour: [0.34, 0.38, 0.44], variety: 0.08 };
  // The twin hulls are one table shifted to z = 1.95. Their inner flanks lie at about 1.1 while
  // the deck reaches 1.4, so deck and hulls interlock. The deck's top is 0.26, and the yellow line
  // starts exactly there and rises 0.015 to stay visible.
  return [
    armour(0.38, '-5 .3 .2 -.26, -4.3 .78 .46 -.5, 2.8 .86 .62 -.6, 4 .62 .46 -.46', [0, 0, 1.95]),
    clad(0.45, block([-3.4, -0.24, -1.4], [3.4, 0.26, 1.4], lane), { raised: 0.06, machinery: 0.03 }),
    plain(block([-3.3, 0.26, 0.96], [0, 0.275, 1.02], { colour: [0.78, 0.66, 0.26] })),
    frame(0.4, '-3.7 1.3 .1 -.36, 3.8 1.3 .1 -.42'),
    armour(0.36, '-1.6 .3 .5 .2, -1 .62 .85 .2, 2.6 .74 1 .2, 3.3 .5 .7 .2'),
    ...bridge(1.5, 0.92, 0.7),
    shell(0.38, '-.8 .1 .2 -.2, 0 .4 .36 -.36, 2.6 .42 .4 -.4, 3.3 .2 .3 -.3', [0, -0.05, 2.95], NAVY),
    frame(0.38, '3.4 .62 .5 -.5, 4.5 .56 .42 -.42', [0, 0, 1.95]),
    engines(0.5, '4.95 0 1.95'),
    engines(0.32, '4.3 -.08 .55'),
    lights([-3.6, 0, 2.74], [-1, 0, 2.78], [0, 0, 1], 14, 0.07),
    lights([-3.1, 0.28, 1.2], [-1.8, 0.28, 1.2], [0, 1, 0], 6, 0.09, BLUE_LIGHT),
    guns(0.5, '-3.3 .5 1.95, -2.1 .54 1.95, .2 .6 1.95, 1.4 .6 1.95'),
  ];
}

/** A world in a drum: behind three long panes its people have already planted their fields. */
function colonizer(): Part[] {
  // Shared by the drum, its bands and the towns, which keeps windows and hoops on the skin when
  // the drum is resized. The bow and stern sections further down carry their own numbers and would
  // have to be moved by hand.
  const [bow, stern, r] = [-2.2, 2.1, 2.2];
  const field: Paint = {
    colour: [0.2, 0.42, 0.27],
    variety: 0.2,
    wear: 0.4,
    accents: [[[0.34, 0.44, 0.24], 0.35]],
  };
  const drum = painted(
    turned(
      [
        [bow - 0.7, 0.7],
        [bow - 0.35, r * 0.8],
        [bow, r],
        [stern, r],
        [stern + 0.35, r * 0.8],
        [stern + 0.7, 0.7],
      ],
      24,
      ARMOUR,
    ),
    ([x, y, z]) => {
      // The angle is measured from straight up, and tripling it gives three equal panes, at the
      // top and 120 degrees to either side. The cosine exceeds 0.35 within about 23 degrees of
      // each centre, so a pane is some 46 degrees wide.
      const isPane = Math.cos(Math.atan2(z, y) * 3) > 0.35;
      // The strict bounds on x keep the fields off the sloping ends, which stay armoured.
      return isPane && x > bow && x < stern ? field : ARMOUR;
    },
  );
  // A hoop whose edges lie at 0.98 r, under the skin, and whose crest stands at 1.05 r. With r =
  // 2.2 that is 2.156 and 2.31, so no open rim can be seen.
  const band = (x: number) =>
    turned(
      [
        [x - 0.13, r * 0.98],
        [x - 0.1, r * 1.05],
        [x + 0.1, r * 1.05],
        [x + 0.13, r * 0.98],
      ],
      24,
      NAVY,
    );
  // Both angles, about 36 and 84 degrees from the top, fall in the armour between two panes, which
  // runs from about 23 to 97 degrees. Widening the panes would put these windows on the fields.
  const towns = [-1.6, -0.2, 1.2].flatMap((x) =>
    [0.62, 1.47].flatMap((angle) => {
      const [up, side] = [Math.cos(angle), Math.sin(angle)];
      // The factor 1.002 lifts the windows just off the skin, to 2.2044 on a drum of 2.2, so that
      // the two surfaces do not coincide.
      const at = (along: number): V3 => [x + along, up * r * 1.002, side * r * 1.002];
      return windows(at(-0.3), at(0.4), [0, up, side], 5, 0.15, LIGHT);
    }),
  );
  return [
    armour(0.5, '-5 .4 .2 -.24, -4.5 .86 .46 -.46, -3.7 .9 .56 -.5, -3.3 .5 .4 -.4'),
    frame(0.5, '-3.8 .5 .5 -.5, -2.9 .7 .7 -.7'),
    { ...clad(0.6, drum, { lit: 0, grain: 1.4 }), soft: 22, bevel: 0 },
    { ...plain([bow, (bow + stern) / 2, stern].flatMap(band)), soft: 22 },
    plain(towns),
    frame(0.5, '2.7 .8 .8 -.8, 3.3 .6 .6 -.6'),
    armour(0.5, '3.1 .9 .56 -.56, 3.4 1.2 .7 -.66, 4.2 1.1 .66 -.62'),
    engines(0.42, '4.8 0 .56'),
    ...bridge(-4.1, 0.48, 0.42),
  ];
}

/**
 * The wings sweep forward: their tips lie between x = -2.5 and -1.1 at z = 3. The gun pods sit on
 * those tips at z = 3.02, and the barrels end at -4.1, just ahead of the bow at -4.
 */
function raider(): Part[] {
  return [
    armour(0.6, '-4 .1 .06 -.1, -2.4 .42 .3 -.28, .4 .62 .46 -.36, 2.4 .5 .36 -.3'),
    cockpit('-2.3 .14 .34 .1, -1.6 .26 .54 .1, -.4 .16 .5 .1'),
    frame(0.5, '1.8 .46 .32 -.3, 2.8 .4 .28 -.26'),
    ...markedWing(0.6, '.2 2.6 .02 .4 .3, -.2 1.5 .12 1.6 .2, -2.5 -1.1 -.05 3 .1', NAVY),
    ...pod(0.6, 0.8, 3.5, 0, 0.95, 0.34),
    shell(0.5, '-3.1 .06 .06 -.06, -2.3 .16 .15 -.15, -.9 .14 .13 -.13', [0, -0.05, 3.02]),
    plain(rod([-2.8, -0.05, 3.02], [-4.1, -0.05, 3.02], 0.1, GUN, 5, 0.6)),
  ];
}

/** Built around one gun that lies open between the prongs of the bow. */
function dreadnought(): Part[] {
  // The barrel is at most 0.3 in radius and the prongs' inner sides stay beyond z = 0.45, which
  // leaves the gap that shows the gun. The frame below is wide enough to touch both prongs, and
  // the armour from -2.4 swallows the barrel's rear end at -2.
  return [
    shell(0.4, '-5.6 .16 .2 -.2, -4.9 .42 .36 -.38, -1.4 .5 .46 -.46', [0, 0, 0.95]),
    plain(
      turned('-5.3 .2, -5.1 .28, -4.6 .28, -4.5 .2, -3.4 .22, -3.3 .3, -2.9 .3, -2.8 .22, -2 .24', 12, GUN),
      0.01,
    ),
    frame(0.4, '-4.2 .6 .1 -.3, -1.4 .7 .3 -.36'),
    armour(0.4, '-2.4 .9 .4 -.42, -1.6 1.45 .62 -.6, 1.8 1.6 .82 -.7, 3.6 1.3 .66 -.6, 4.2 .9 .5 -.5'),
    shell(0.36, '-1 .5 .8 .4, -.5 .75 1 .4, 2.6 .8 1.16 .4, 3.4 .5 .9 .4'),
    shell(0.38, '-1.6 .1 .2 -.2, -.8 .46 .36 -.36, 2.6 .5 .42 -.42, 3.5 .3 .3 -.3', [0, -0.05, 1.9], NAVY),
    wing(0.42, '-.6 2.4 -.1 2 .4, -1.4 .9 -.3 3.3 .24'),
    ...pod(0.4, -2.8, 1.4, -0.3, 3.35, 0.4),
    frame(0.4, '3.5 1.35 .56 -.52, 4.6 1.2 .46 -.44'),
    engines(0.5, '5.1 0 .62'),
    ...bridge(1.7, 1.08, 0.8),
    guns(0.46, '-3.6 .42 .95, -2.5 .44 .95'),
    guns(0.52, '-.6 .6 1.2, .8 .68 1.25', 3),
  ];
}

function destroyer(): Part[] {
  // Replaces each wing part's solid with two copies turned half a radian up and down about the
  // ship's axis, so one flat wing becomes a pair of slanted fins. Spreading the part first keeps
  // its other settings.
  const fins = markedWing(0.5, '2 3.8 0 .3 .2, 3.2 4.5 0 1.7 .08', NAVY).map((part) => ({
    ...part,
    solid: [0.5, -0.5].flatMap((angle) => rotated(part.solid, [1, 0, 0], angle)),
  }));
  return [
    armour(0.5, '-5 .12 .1 -.14, -4 .36 .28 -.3, -1 .46 .42 -.38, 2.6 .62 .52 -.46, 3.8 .46 .4 -.38'),
    ...fins,
    shell(
      0.45,
      '-2.2 .06 .1 -.1, -1.6 .26 .24 -.24, .6 .28 .26 -.26, 1.4 .12 .14 -.14',
      [0, -0.05, 0.82],
      NAVY,
    ),
    plain([0.75, 0.91].flatMap((z) => rod([-1.7, -0.05, z], [-3.5, -0.05, z], 0.09, GUN, 5, 0.7))),
    frame(0.45, '3.3 .46 .4 -.38, 4.2 .42 .34 -.34'),
    ...bridge(1.1, 0.42, 0.55),
    engines(0.42, '4.75 0 0'),
    guns(0.46, '-2.6 .34 0, -1.2 .42 0'),
  ];
}

const CORRUGATED = { grain: 12, raised: 0.5, machinery: 0, fine: 0, lit: 0, vents: 0 };

function cargo(): Part[] {
  const colours: V3[] = [
    [0.62, 0.33, 0.2],
    [0.22, 0.42, 0.6],
    [0.62, 0.57, 0.36],
    [0.34, 0.48, 0.42],
  ];
  // Five columns of two boxes. The pitch is 1.36 and a box 1.26 long, which leaves gaps of 0.1,
  // and the last box ends at 3.2, just short of the stern block at 3.3. The decks span -0.72 to
  // -0.08 and 0.08 to 0.72, so the spine, 0.06 to either side of the axis, fits between them.
  const boxes = [0, 1, 2, 3, 4].flatMap((i) =>
    [0, 1].map((deck) => {
      const [x, y] = [-3.5 + i * 1.36, -0.72 + deck * 0.8];
      // Neighbours along the ship are one colour apart and stacked boxes two apart, so touching
      // boxes never match. The 4 has to equal the length of colours, or the lookup could come back
      // undefined.
      const paint = { colour: colours[(i + deck * 2) % 4]!, variety: 0.02 };
      return clad(0.16, block([x, y, -0.66], [x + 1.26, y + 0.64, 0.66], paint), CORRUGATED);
    }),
  );
  return [
    armour(0.6, '-5.4 .3 .1 -.3, -4.9 .62 .5 -.46, -4 .66 .6 -.56, -3.7 .5 .4 -.4'),
    frame(0.5, '-4 .3 .06 -.06, 3.6 .3 .06 -.06'),
    plain(around(rod([-3.9, 0.78, 0.62], [3.5, 0.78, 0.62], 0.09, GUN), [1, 0, 0], 2)),
    ...boxes,
    armour(0.6, '3.3 .66 .6 -.6, 3.6 .84 .72 -.7, 4.6 .74 .6 -.6'),
    engines(0.4, '5.1 0 .4'),
    lights([-5.03, 0.3, 0.34], [-5.03, 0.3, -0.34], [-0.85, 0.5, 0], 5, 0.14),
  ];
}

function station(): Part[] {
  const up: V3 = [0, 1, 0];
  // Starts at 3.7, inside the ring of radius 4, and ends at 5.3, a little inside the gate that
  // begins at 5.2, so the three join without a seam.
  const pier = block([3.7, -0.2, -0.5], [5.3, 0.2, 0.5], ARMOUR, [0.1, 0.2]);
  const gate = block([5.2, -0.34, -0.75], [5.9, 0.34, 0.75], FRAME, [0.2, 0.2]);
  // Reaches from inside the hub, whose radius is 1.7 here, into the ring. The six copies are
  // offset by 30 degrees and the four piers by 45.
  const spoke = block([1.4, -0.18, -0.26], [3.7, 0.18, 0.26], FRAME);
  // One upper and one lower row for a twelfth of the ring. Seen from the hub a row covers about 12
  // degrees to either side, less than the 15 available, so the twelve copies do not run into each
  // other.
  const row = [1, -1].flatMap((side) =>
    windows([4.3, side * 0.5, 0.9], [4.3, side * 0.5, -0.9], [0.35, side * 0.94, 0], 6, 0.13, LIGHT),
  );
  const hub = '-3.2 .2, -2.9 .7, -1.6 .9, -1.2 1.5, -.4 1.7, .4 1.7, 1.2 1.5, 1.6 .9, 2.9 .8, 3.3 .3';
  return [
    { ...clad(0.8, hoop(4, BOXED, [0.55, 0.42], 24, ARMOUR)), soft: 20 },
    { ...clad(0.7, spindle(hub, 16, ARMOUR)), soft: 18 },
    plain(around(row, up, 12)),
    worked(0.8, around(spoke, up, 6, [0, 0, 0], Math.PI / 6)),
    clad(0.6, around([...pier, ...gate], up, 4, [0, 0, 0], Math.PI / 4)),
    plain([...rod([0, 3.2, 0], [0, 4.4, 0], 0.12, GUN), ...rod([0, -3.1, 0], [0, -4.2, 0], 0.12, GUN)]),
    plain(bare(hoop(2.6, roundProfile(4), [0.09, 0.09], 20, NAVY))),
  ];
}

/**
 * The hulls are a bare list with no row names beside them, so keep the order; harund.art.ts lists
 * its nine in the same one.
 */
export const assets = shipAssets(COMMON_FLEET, {
  hulls: [corvette, frigate, cruiser, battleship, giant, colonizer, raider, dreadnought, destroyer],
  cargo,
  station,
});
