/*
 * Builds a fleet around two pieces that its ships repeat: bastion(), a stepped six-sided tower,
 * and bulwark(), a thick wall set before the bow. A school() call binds paints and outlines to the
 * other part builders, and each ship function returns a flat list of parts laid out from bow at
 * low x to stern at high x. Bastions return several parts and are spread into that list, while a
 * bulwark is a single part. Gun heights are written by hand to match the towers and decks below
 * them, so the two have to be changed together.
 */
import { FLEET_LIST } from '../../src/render3d/model-list';
import { rod, tube, windows } from './kit/details';
import { school } from './kit/school';
import {
  around,
  blade,
  block,
  hull,
  mirrored,
  moved,
  type Paint,
  type Solid,
  spindle,
  type Table,
  withMirrorImage,
} from './kit/solid';
import type { V3 } from './kit/vector';
import { type Part, shipAssets } from './kit/yard';

/**
 * Fortresses that learned to fly. Whoever outlived the nameless fleet builds bastions behind a wall:
 * six-sided towers of gunmetal, a bulwark before the bow, amber light only in slits.
 */
const AMBER: V3 = [0.86, 0.45, 0.14];
const GUNMETAL: Paint = {
  colour: [0.5, 0.53, 0.58],
  variety: 0.12,
  wear: 1.4,
  accents: [
    [[0.24, 0.26, 0.3], 0.24],
    [AMBER, 0.025],
  ],
};
const DARK: Paint = { colour: [0.2, 0.22, 0.26], variety: 0.2 };
const WALL: Paint = {
  colour: [0.42, 0.45, 0.51],
  variety: 0.16,
  wear: 1.8,
  accents: [[[0.2, 0.22, 0.26], 0.3]],
};
const MARK: Paint = { colour: AMBER, variety: 0.1 };
const SLIT: Paint = { colour: [0.86, 0.4, 0.08], glow: 58 };

/** Walls with a covered way along the crest and gun galleries in the flanks. */
const GALLERIED = mirrored([
  [0, 0.84, 1],
  [0.2, 0.84],
  [0.26, 1],
  [0.62, 1],
  [0.96, 0.34, 1],
  [0.84, 0.2, 1],
  [0.84, -0.12, 1],
  [1, -0.26],
  [0.96, -0.56],
  [0.7, -1],
]);
const SQUAT = mirrored([
  [0.6, 1],
  [1, 0.3],
  [1, -0.5],
  [0.7, -1],
]);

/**
 * Needs the paints and outlines above it, since it reads them when the module loads. Frame and
 * shell share SQUAT, which the battleship also uses for its curtain walls.
 */
const { armour, frame, markedWing, clad, worked, plain, engines, guns } = school({
  armour: GUNMETAL,
  frame: DARK,
  gun: { colour: [0.28, 0.3, 0.34] },
  light: SLIT,
  engine: { metal: { colour: [0.24, 0.26, 0.3] }, fire: [1, 0.5, 0.12] },
  hullProfile: GALLERIED,
  shellProfile: SQUAT,
  frameProfile: SQUAT,
  plating: { grain: 1.7, raised: 0.34, machinery: 0.05 },
  softness: 1.2,
});

/** A six-sided tower in steps, the same below as above, with slits of light under its parapet. */
function bastion(detail: number, x: number, z: number, r: number, height: number): Part[] {
  // Outline of one step, as height and radius, from -top to top. The height given to bastion() is
  // therefore half the tower's full height, and also the y of its roof: guns on a tower of 0.95
  // stand at 0.96.
  const tower = (share: number, top: number) => [
    [-top, r * share * 0.8],
    [-top * 0.7, r * share],
    [top * 0.7, r * share],
    [top, r * share * 0.84],
  ];
  // Copies the piece around the axis first and moves the ring afterwards. The other way round, the
  // copies would circle the ship's middle instead of the tower.
  const onSides = (part: Solid) => moved(around(part, [0, 1, 0], 6), [x, 0, z]);
  // Close to r times cos 30°, the distance from the middle of a hexagon to its flat sides; r
  // itself reaches only the corners. The buttresses straddle this face, from 0.9 to 1.07 of it.
  const face = r * 0.86;
  const buttress = block(
    [face * 0.9, -height * 0.5, -r * 0.07],
    [face * 1.07, height * 0.66, r * 0.07],
    DARK,
    [0.5, 0],
  );
  // Above the wide step, which ends at 0.62 of the height, so the slits sit on the narrow upper
  // one. For the corvette's height of 0.85 that means slits at 0.70 over a step ending at 0.53.
  const crest = height * 0.82;
  const slits = windows(
    [r * 0.57, crest, r * 0.2],
    [r * 0.57, crest, -r * 0.2],
    [1, 0, 0],
    3,
    r * 0.16,
    SLIT,
  );
  // Two nested towers make the steps: a wide low one and a 0.64 narrow one at full height that
  // pokes out above and below it.
  return [
    { ...clad(detail, spindle(tower(1, height * 0.62), 6, GUNMETAL, [x, 0, z])), soft: 12 },
    { ...clad(detail, spindle(tower(0.64, height), 6, GUNMETAL, [x, 0, z])), soft: 12 },
    plain(onSides([...buttress, ...slits])),
  ];
}

/** The wall before the bow: `x back y z height` from the middle outward. */
function bulwark(detail: number, chords: Table): Part {
  // Switches off machinery, lights and vents, so the wall stays blank plate. Each chord is a
  // slice; the corvette's first runs from x -2.6 back to -1.9, 0.7 thick on the midline.
  return { ...clad(detail, blade(chords, WALL), { machinery: 0, lit: 0, vents: 0, fine: 0.8 }), bevel: 0.04 };
}

function corvette(): Part[] {
  return [
    bulwark(0.7, '-2.6 -1.9 0 0 1.3, -2.5 -1.8 0 .9 1.2, -2 -1.4 0 1.9 .9, -.9 -.5 0 2.5 .5'),
    armour(0.7, '-2 .5 .4 -.4, .6 .6 .5 -.5, 2.2 .5 .4 -.4'),
    ...bastion(0.6, 0.2, 0, 0.9, 0.85),
    clad(0.6, block([0.6, -0.25, 0.5], [2.2, 0.25, 1], GUNMETAL, [0.3, 0.2])),
    engines(0.4, '2.7 0 .4', 8),
  ];
}

function frigate(): Part[] {
  return [
    bulwark(0.6, '-3.5 -2.8 0 0 1.4, -3.3 -2.6 0 .8 1.3, -2.3 -1.8 0 1.7 .8'),
    frame(0.5, '-2.9 .4 .3 -.3, 2.2 .5 .36 -.36'),
    ...bastion(0.55, -1.3, 0, 0.85, 0.72),
    ...bastion(0.55, 0.8, 0, 1.05, 0.9),
    armour(0.6, '1.5 .7 .4 -.4, 2.4 .8 .5 -.5, 2.9 .6 .4 -.4'),
    engines(0.38, '3.3 0 .42'),
    guns(0.5, '-2.1 .3 0'),
  ];
}

/** Three towers, each covering the two others. */
function cruiser(): Part[] {
  // The frame widens from 0.7 to 2.2 between x -1 and 1 to carry the side tower at z 2.3, which
  // has its own engine behind it and a gun on its roof.
  return [
    bulwark(0.55, '-4.6 -3.8 0 0 1.3, -4.3 -3.6 0 .7 1.2, -3.4 -2.8 0 1.4 .8'),
    frame(0.5, '-3.9 .4 .4 -.4, -1 .7 .42 -.42, 1 2.2 .42 -.42, 2.2 2.2 .42 -.42'),
    ...bastion(0.5, -2.2, 0, 0.95, 0.85),
    ...bastion(0.5, 1.7, 2.3, 1.05, 0.95),
    armour(0.55, '-1 .6 .6 -.6, 1.6 .8 .7 -.7, 3.4 .7 .6 -.6'),
    engines(0.42, '3.9 0 .42'),
    engines(0.34, '3 0 2.3'),
    guns(0.5, '-3.2 .4 .2, 1.7 .96 2.3'),
  ];
}

/** A street of towers between two curtain walls. */
function battleship(): Part[] {
  const curtain = '-4.4 .06 .5 -.4, -3.6 .14 .8 -.6, 3.4 .16 .86 -.66, 4 .08 .6 -.5';
  // The three front towers rise sternward, 0.9, 1.0 and 1.1, towards the last at 1.4. Two of the
  // heavy guns stand midway between neighbours: x -2.55 lies between towers at -3.5 and -1.6, and
  // -0.65 between -1.6 and 0.3.
  return [
    bulwark(0.46, '-6 -5.2 0 0 1.5, -5.7 -5 0 .9 1.4, -4.5 -4 0 2 .9'),
    armour(0.46, '-5.2 .8 .4 -.4, -4 .9 .5 -.5, 4 1 .56 -.56, 4.8 .8 .5 -.5'),
    clad(0.42, hull(SQUAT, curtain, WALL, [0, 0, 2]), { machinery: 0 }),
    frame(0.42, '-3.4 1.9 .2 -.3, 3.6 1.9 .2 -.3'),
    ...[-3.5, -1.6, 0.3].flatMap((x, i) => bastion(0.42, x, 0, 0.78, 0.9 + i * 0.1)),
    ...bastion(0.42, 2.4, 0, 1.05, 1.4),
    engines(0.46, '5.2 0 .5'),
    engines(0.34, '3.8 0 1.5'),
    guns(0.56, '-4.4 .5 0, -2.55 .54 0, -.65 .54 0', 3),
    guns(0.36, '-2.6 .84 2, -1 .84 2, .6 .84 2'),
  ];
}

/** A star fort: six bastions around a keep. */
function giant(): Part[] {
  // Angles of 0, 60, 120 and 180 degrees give the corners (-2.7, 0), (-1.35, 2.34), (1.35, 2.34)
  // and (2.7, 0), the midline and the positive z side. The last z is about 3e-16 through rounding,
  // so do not compare it with zero. The guns below repeat these numbers by hand.
  const corners = [0, 1, 2, 3].map(
    (i) => [Math.cos((i * Math.PI) / 3) * -2.7, Math.sin((i * Math.PI) / 3) * 2.7] as const,
  );
  return [
    { ...clad(0.46, spindle('-.55 2.5, -.4 2.9, .4 2.9, .55 2.5', 6, GUNMETAL)), soft: 12 },
    { ...worked(0.5, spindle('-.8 1.9, .8 1.9', 6, DARK)), soft: 12 },
    ...corners.flatMap(([x, z]) => bastion(0.42, x, z, 0.95, 0.95)),
    ...bastion(0.42, 0, 0, 1.5, 1.6),
    bulwark(0.44, '-5 -4.2 0 0 1.5, -4.8 -4 0 1.1 1.4, -3.6 -2.9 0 2.6 1, -1.8 -1.3 0 3.7 .6'),
    armour(0.46, '2.4 1.6 .6 -.6, 3.6 1.5 .6 -.6, 4.2 1.3 .5 -.5'),
    engines(0.5, '4.8 0 .48, 4.8 0 1.24'),
    guns(0.56, '-2.7 .96 0, -1.35 .96 2.34, 1.35 .96 2.34, 0 1.6 0'),
  ];
}

/** One shelter for all, half of it armour: whoever gets out of it next will do so on a new world. */
function colonizer(): Part[] {
  const shelter: Paint = { colour: [0.5, 0.54, 0.54], variety: 0.1, accents: [[[0.3, 0.42, 0.4], 0.2]] };
  const dome = spindle('-.9 1.3, -.4 2, .1 2.1, .6 1.9, 1 1.5, 1.3 .9, 1.42 .2', 12, shelter);
  // Runs just outside the dome, 2.2 against its 2.1 at height 0.1, and ends on the axis, so the
  // six copies meet at the crown.
  const girder = tube('2.2 .1 0 .12, 2 .66 0 .12, 1.56 1.1 0 .1, .9 1.42 0 .08, 0 1.56 0 .06', 4, DARK);
  return [
    bulwark(0.6, '-5 -4.4 0 0 1.1, -4.8 -4.2 0 .6 1, -4.2 -3.7 0 1.1 .7'),
    armour(0.5, '-4.6 .4 .36 -.36, -1.8 .5 .44 -.44'),
    ...bastion(0.5, -3, 0, 0.6, 0.66),
    { ...clad(0.5, dome, { lit: 0.5 }), soft: 32 },
    plain(around(girder, [0, 1, 0], 6)),
    armour(0.6, '1.8 .6 .5 -.5, 2.4 .8 .56 -.56, 4 .7 .5 -.5'),
    engines(0.4, '4.4 0 .42'),
  ];
}

/**
 * The bulwark is swept forward: it starts at x -0.9 near the hull and its tip reaches -3.1, ahead
 * of the bow at -1.8.
 */
function raider(): Part[] {
  return [
    armour(0.6, '-1.8 .3 .3 -.3, -.8 .6 .44 -.42, 1.4 .6 .44 -.42, 2 .4 .34 -.34'),
    bulwark(0.6, '-.9 .3 0 .3 .7, -1 0 0 1.3 .8, -3.1 -2 0 2.1 .6'),
    ...markedWing(0.6, '.2 1.6 0 .4 .3, .8 1.9 0 1.6 .2', MARK),
    ...bastion(0.5, 0.3, 0, 0.66, 0.66),
    plain(rod([-1.5, 0, 0.16], [-2.9, 0, 0.16], 0.16, MARK, 6, 0.7)),
    engines(0.36, '2.4 0 .34'),
  ];
}

/** Three walls deep, and room for every gun the dead had left behind. */
function dreadnought(): Part[] {
  // The walls stand one behind the other, each reaching further out: z 2, 3.1 and 4. The second
  // and third start at z 0.6 and 1, inside the central hull at those points, so their inner edges
  // stay hidden. Narrowing the hull would bare them.
  return [
    bulwark(0.42, '-5.4 -4.5 0 0 1.6, -5.2 -4.3 0 1 1.5, -4.1 -3.4 0 2 1'),
    bulwark(0.42, '-3.5 -2.8 0 .6 1.7, -3.2 -2.5 0 1.7 1.5, -1.9 -1.3 0 3.1 .8'),
    bulwark(0.42, '-1 -.3 0 1 1.6, -.6 0 0 2.4 1.4, .9 1.5 0 4 .7'),
    armour(0.42, '-4.6 .7 .5 -.5, -2 1 .7 -.7, 3.2 1.3 .8 -.8, 4.2 1 .6 -.6'),
    ...bastion(0.4, -1.2, 0, 0.95, 1.1),
    ...bastion(0.4, 1, 0, 1.2, 1.5),
    ...bastion(0.4, 2.3, 1.7, 1, 0.95),
    frame(0.4, '3.6 1.6 .6 -.6, 4.6 1.4 .5 -.5'),
    engines(0.48, '5 0 .48, 5 0 1.26'),
    guns(0.66, '-3.5 .6 0, -2.4 .7 0', 3),
    guns(0.5, '2.3 .96 1.7, -1.2 1.12 0'),
  ];
}

/** Two siege guns with a tower between them. */
function destroyer(): Part[] {
  // Gun housing, barrel, muzzle and painted ring share the axis z 0.8 and must move together. The
  // muzzle piece starts at -4.2, while the barrel runs on to -4.4 inside it.
  return [
    armour(0.5, '-2.2 .4 .34 -.34, -1 .5 .4 -.4, 2.4 .6 .5 -.5, 3.2 .5 .4 -.4'),
    ...bastion(0.5, 0.9, 0, 0.85, 0.9),
    armour(0.5, '-1.4 .2 .24 -.24, -1 .3 .3 -.3, 1.6 .3 .3 -.3, 2 .2 .2 -.2', [0, 0, 0.8]),
    plain(
      [
        ...rod([-1.2, 0, 0.8], [-4.4, 0, 0.8], 0.3, DARK, 8, 0.8),
        ...rod([-4.2, 0, 0.8], [-4.7, 0, 0.8], 0.4, WALL, 8),
      ],
      0.01,
    ),
    plain(rod([-2.4, 0, 0.8], [-2.7, 0, 0.8], 0.4, MARK, 8)),
    bulwark(0.5, '-2.8 -2.2 0 0 .9, -2.6 -2.1 0 .5 .8'),
    engines(0.4, '3.6 0 .3'),
    guns(0.4, '-.5 .42 0'),
  ];
}

/**
 * Holds are 1.44 long and stand 1.6 apart. The amber strips, 0.1 thick, sit in the middle of the
 * 0.16 gaps: -1.9 is halfway between -2.7 and -1.1. Move a hold and its strips must follow.
 */
function cargo(): Part[] {
  return [
    bulwark(0.6, '-5.4 -4.8 0 0 1.1, -5.2 -4.7 0 .5 1, -4.8 -4.3 0 .95 .7'),
    frame(0.5, '-4.9 .4 .36 -.36, 4 .4 .36 -.36'),
    ...bastion(0.5, -4, 0, 0.52, 0.66),
    ...[-2.7, -1.1, 0.5, 2.1].map((x) =>
      clad(0.46, block([x - 0.72, -0.6, -0.72], [x + 0.72, 0.56, 0.72], WALL, [0.14, 0.2]), { raised: 0.5 }),
    ),
    plain(
      [-1.9, -0.3, 1.3].flatMap((x) => block([x - 0.05, -0.4, -0.6], [x + 0.05, 0.42, 0.6], MARK, [0, 0.2])),
    ),
    armour(0.6, '2.9 .6 .5 -.5, 3.3 .76 .58 -.58, 4.2 .6 .46 -.46'),
    engines(0.4, '4.6 0 .42'),
  ];
}

function station(): Part[] {
  const up: V3 = [0, 1, 0];
  const wall = bulwark(0.7, '-5.2 -4.6 0 0 1.9, -4.8 -4.3 0 1.3 1.6, -4.1 -3.8 0 2 1');
  const bridge = block([1.6, -0.25, -0.35], [4.6, 0.25, 0.35], DARK);
  const towers = [0, 1, 2, 3].map(
    (i) => [Math.cos((i * Math.PI) / 3) * -3, Math.sin((i * Math.PI) / 3) * 3] as const,
  );
  // The wall is drawn from z 0 to 2, so it is mirrored into a full segment before being repeated
  // six times. Its tip lies about 26 degrees off centre, short of the 30 where the next segment's
  // half begins. The spread keeps the part's other settings and replaces only its solid. The
  // bridges run from inside the keep to x 4.6, the wall's inner face.
  return [
    { ...wall, solid: around(withMirrorImage(wall.solid), up, 6) },
    worked(0.7, around(bridge, up, 6)),
    ...towers.flatMap(([x, z]) => bastion(0.6, x, z, 0.8, 1.1)),
    ...bastion(0.6, 0, 0, 1.9, 2.3),
    { ...clad(0.6, spindle('-3.4 .1, -2.2 .7, 2.2 .7, 3.4 .1', 6, WALL)), soft: 12 },
  ];
}

export const assets = shipAssets(FLEET_LIST.noctis, {
  hulls: [corvette, frigate, cruiser, battleship, giant, colonizer, raider, dreadnought, destroyer],
  cargo,
  station,
});
