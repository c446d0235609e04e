/*
 * Builds eight special models: three patched pirate ships, three living ships and their nest, and
 * an armed satellite. Three `school` sets hold the paints, profiles and plating of each family,
 * and a model function takes its part builders from one of them. Shapes start as small number
 * tables, with x running from bow to stern, y up and z to the side. Swarm solids are shaped first,
 * coloured point by point with `dyed`, and then wrapped into parts by `swarm.plain`. The list at
 * the end ties each function to a model key and a vertex budget.
 */
import { SPECIAL_MODELS } from '../../src/render3d/model-list';
import { rod, tube } from './kit/details';
import { school } from './kit/school';
import {
  around,
  block,
  dyed,
  hull,
  mirrored,
  moved,
  type Paint,
  painted,
  rotated,
  roundProfile,
  type Solid,
  scaled,
  skin,
  smoothed,
  spindle,
  type Table,
  turned,
} from './kit/solid';
import { between, type V3 } from './kit/vector';
import { modelAsset, type Part, VERTICES } from './kit/yard';

/**
 * Those who belong to nobody: pirates in hulls they took from others, the swarm and its nest, and the
 * satellite that every colony's defence puts into orbit.
 */
const BLOOD: V3 = [0.72, 0.15, 0.1];
const SCRAP: Paint = {
  colour: [0.5, 0.47, 0.44],
  variety: 0.24,
  wear: 1.6,
  accents: [
    [[0.44, 0.25, 0.15], 0.22],
    [BLOOD, 0.07],
    [[0.56, 0.56, 0.54], 0.1],
  ],
};
const BLACK: Paint = { colour: [0.24, 0.22, 0.22], variety: 0.25 };
const SPIKE: Paint = { colour: [0.6, 0.57, 0.52], wear: 2 };
/**
 * Shares BLOOD with the accents of SCRAP, so changing that colour shifts both the solid red pieces
 * and the red patches in the scrap.
 */
const RED: Paint = { colour: BLOOD, variety: 0.16, accents: [[[0.36, 0.1, 0.08], 0.25]] };
const LURID: Paint = { colour: [1, 0.36, 0.2], glow: 56 };

/**
 * One half of a cross-section, from top to bottom, in shares of half-width and height; `mirrored`
 * supplies the other half. Hulls and frames both use it, which gives the pirates one common cut.
 */
const ROUGH = mirrored([
  [0.55, 1],
  [1, 0.4],
  [0.94, -0.5],
  [0.5, -1],
]);

const pirate = school({
  armour: SCRAP,
  frame: BLACK,
  gun: SPIKE,
  light: LURID,
  engine: { metal: { colour: [0.28, 0.25, 0.23] }, fire: [1, 0.3, 0.14] },
  hullProfile: ROUGH,
  frameProfile: ROUGH,
  plating: { grain: 1.3, raised: 0.5, machinery: 0.1 },
});

/** Whatever was sharp and could be welded on. */
function spikes(table: Table): Part {
  // Rows are `x y z radius`. The callers end their tables at radius .01, and that is what makes
  // the point sharp.
  return pirate.plain(tube(smoothed(table, 4), 5, SPIKE));
}

/**
 * Hull ribs read `x half-width top bottom`. The red hull has its bottom at .1 to .3, above the
 * axis, so its lower side is buried in the armour and just the raised back shows. The spike starts
 * at z 2.6, inside the wing tip at z 2.7, so it looks welded on.
 */
function avenger(): Part[] {
  const { armour, frame, wing, engines, guns, plain } = pirate;
  return [
    armour(0.6, '-4 .1 .1 -.16, -2.6 .5 .36 -.36, .4 .7 .5 -.44, 2.2 .6 .44 -.4'),
    plain(hull(ROUGH, '-3.4 .06 .3 .1, -2.4 .2 .5 .3, -1.4 .2 .56 .3, -1 .1 .5 .3', RED), 0.02),
    wing(0.6, '-.8 1.8 0 .5 .3, -.4 1.2 .1 1.7 .2, -1.2 .1 .1 2.7 .1', SCRAP),
    wing(0.6, '.6 2 .1 .5 .2, 1.5 2.4 .2 1.6 .12, 2.8 3.1 .3 2.4 .04', RED),
    spikes('-1 .1 2.6 .14, -2.4 .05 2.66 .1, -3.6 0 2.4 .01'),
    frame(0.5, '1.8 .6 .4 -.4, 2.9 .5 .36 -.36'),
    engines(0.36, '3.3 0 .36'),
    guns(0.42, '-.2 .48 0'),
  ];
}

/** A freighter once; now it takes freight. */
function marauder(): Part[] {
  // The pieces overlap on purpose. The spine runs from x -1.6 to 2.4, while the bow armour ends at
  // -1.4 and the stern armour starts at 1.9. The boxes begin at z 0.3 inside a spine 0.5
  // half-wide, so no gap opens beside them.
  const { armour, frame, clad, engines, guns, lights } = pirate;
  return [
    armour(0.55, '-4 .5 .2 -.4, -3.4 .9 .5 -.56, -1.8 1 .62 -.6, -1.4 .7 .5 -.5'),
    frame(0.5, '-1.6 .5 .4 -.4, 2.4 .5 .4 -.4'),
    clad(0.5, block([-1.2, -0.6, 0.3], [0.6, 0.4, 1.5], RED, [0.1, 0.2])),
    clad(0.5, block([0.8, -0.5, 0.3], [2, 0.5, 1.3], SCRAP, [0.1, 0.1])),
    spikes('-3 -.1 .8 .2, -4 -.1 1.3 .16, -5 -.1 1.1 .01'),
    spikes('-.9 0 1.3 .16, -1.9 .05 2.1 .13, -3.1 .05 2.2 .01'),
    spikes('1 0 1.2 .16, .5 .05 2 .13, -.6 .05 2.4 .01'),
    armour(0.55, '1.9 1 .6 -.6, 2.2 1.2 .74 -.7, 3.2 1.1 .7 -.66'),
    engines(0.44, '3.7 0 .55'),
    guns(0.56, '-2.5 .58 0, 2.6 .72 0'),
    lights([-3.5, 0.3, 0.5], [-3.5, 0.3, -0.5], [-0.85, 0.52, 0], 5, 0.14),
  ];
}

/**
 * The outrigger sits at z 1.8 and is up to 0.5 half-wide, which lets it swallow the wing root at z
 * 1.6. The crown is one leaning rod copied five times about a vertical axis through x 1.7, the
 * middle of the block from 0.8 to 2.6; it starts at y 1.2, just under the block's top at 1.3.
 */
function flagship(): Part[] {
  const { armour, frame, wing, clad, engines, guns, plain, lights } = pirate;
  return [
    armour(0.42, '-4.8 .2 .2 -.3, -3.8 .8 .5 -.56, -1.4 1.1 .7 -.66, 2.6 1.3 .8 -.74, 3.6 1 .6 -.6'),
    armour(0.42, '-3.6 .16 .2 -.2, -2.8 .44 .36 -.36, 1.4 .5 .4 -.4, 2.2 .3 .3 -.3', [0, -0.05, 1.8]),
    plain(hull(ROUGH, '-4.3 .1 .3 .1, -3 .3 .74 .4, -1.2 .34 .9 .5, -.8 .2 .8 .5', RED), 0.03),
    wing(0.42, '.2 3 0 1.6 .36, .8 2.8 .1 2.8 .22, .2 1.4 .16 3.9 .08', RED),
    spikes('-3 0 1.9 .22, -4.4 0 2.3 .17, -5.8 0 1.9 .01'),
    spikes('.5 .1 3.7 .16, -1 .08 4 .12, -2.4 0 3.6 .01'),
    spikes('-1.6 0 2.1 .18, -2.8 .05 3 .13, -4 .05 2.9 .01'),
    clad(0.4, block([0.8, 0.7, -0.6], [2.6, 1.3, 0.6], SCRAP, [0.3, 0.2])),
    plain(around(rod([1.7, 1.2, 0], [1.7, 2.4, 0.5], 0.1, SPIKE, 4, 0.2), [0, 1, 0], 5, [1.7, 1.2, 0])),
    lights([0.95, 1.02, 0.4], [0.95, 1.02, -0.4], [-0.9, 0.4, 0], 5, 0.13),
    frame(0.4, '3.2 1.3 .6 -.6, 4.2 1.1 .5 -.5'),
    engines(0.46, '4.7 0 .46, 4.7 0 1.2'),
    guns(0.6, '-2.4 .64 0, -.4 .74 .6', 3),
    guns(0.44, '-2 .34 1.8, .2 .38 1.8'),
  ];
}

/**
 * Dark end of the chitin blend, with SHEEN as the bright end. These are bare vectors because
 * `between` mixes them directly; a solid needs them wrapped as `{ colour }`.
 */
const SHELL: V3 = [0.17, 0.1, 0.19];
const SHEEN: V3 = [0.4, 0.24, 0.46];
const FLESH: V3 = [0.7, 0.22, 0.3];
const CLAW: Paint = { colour: [0.72, 0.62, 0.5], wear: 1 };
/**
 * The maw and the eggs copy this paint with a lower glow, 34 and 26, and then get their own
 * colours through `dyed`.
 */
const ICHOR: Paint = { colour: [0.72, 1, 0.24], glow: 57 };

/**
 * Raised plates, machinery, fine detail, lit spots and vents are all set to zero, since this
 * surface is meant to look grown and not built. The creatures below use `plain` and `engines` from
 * this set.
 */
const swarm = school({
  armour: { colour: SHELL },
  frame: { colour: FLESH },
  gun: CLAW,
  light: ICHOR,
  engine: { metal: { colour: FLESH }, fire: [0.56, 0.96, 0.16] },
  hullProfile: roundProfile(12, 2.3),
  frameProfile: roundProfile(10),
  plating: { grain: 1, raised: 0, machinery: 0, fine: 0, lit: 0, vents: 0 },
});

/**
 * Chitin in overlapping rings: a glossy back, thorns where a ring ends, breathing holes along the flank,
 * and whatever burns inside showing through the joints.
 */
function segments(bow: number, stern: number, count: number, width: number, height: number): Part[] {
  const profile = roundProfile(16, 2.2);
  return Array.from({ length: count }, (_, i): Part[] => {
    // Measured at the middle of the ring, so three rings get 1/6, 1/2 and 5/6 and none is sized
    // from the very end of the body.
    const share = (i + 0.5) / count;
    // The sine argument stays between 0.16 and 0.90 of a half turn, so the sine is positive and
    // the fractional power is defined. Three rings swell to about 0.82, 1.00 and 0.70: fullest
    // just ahead of the middle, slimmer astern.
    const swell = Math.sin(Math.PI * (0.16 + share * 0.74)) ** 0.8;
    const x = bow + (stern - bow) * (i / count);
    // Each ring is 35% longer than its spacing, which makes the overlap. It also carries the last
    // ring past `stern`: seven rings from -2.6 to 2.8 are spaced 0.77 apart and end near 3.07.
    const long = ((stern - bow) / count) * 1.35;
    const [w, h] = [width * swell, height * swell];
    // The ring starts narrow, at 0.62 of its width, to slip under the one ahead, flares to 1.1
    // near its end and then turns in to 0.86 as a lip. Without the narrow start the rings would
    // cut through each other instead of overlapping.
    const ribs = [
      [x, w * 0.62, h * 0.66, -h * 0.5],
      [x + long * 0.12, w * 0.84, h * 0.86, -h * 0.58],
      [x + long * 0.4, w * 0.97, h * 0.98, -h * 0.62],
      [x + long * 0.94, w * 1.1, h * 1.14, -h * 0.58],
      [x + long, w * 0.86, h * 0.86, -h * 0.5],
    ];
    const ring = dyed(hull(profile, ribs, { colour: SHELL }), ([at, y, z]) => {
      const along = (at - x) / long;
      // The belly leaves early, so ridges and the pale rim appear on the back alone. Bands
      // alternate along the ring: at 0.25 of its length the rounded value is 2 and the mix is 0.1,
      // at 0.375 it is 3 and the mix is 0.5.
      if (y < -h * 0.2) return between(FLESH, SHELL, Math.abs(Math.round(along * 8)) % 2 ? 0.5 : 0.1);
      const ridge = Math.abs(Math.round((z / w) * 6)) % 2 ? 0.25 : 0;
      const rim = along > 0.85 ? 0.55 : 0;
      return between(between(SHELL, SHEEN, Math.min(1, along * 0.8 + ridge)), CLAW.colour, rim);
    });
    // At 0.99 of the length the shell has already drawn in to about 0.9 of its width, so a band at
    // 1.02 shows there, yet it stays below the flare of 1.1 just ahead of it.
    const ember = [0.99, 1.03].map((on) => [x + long * on, w * 1.02, h * 1.05, -h * 0.2]);
    // Keeps the four-cornered faces, which form the strip between the two ribs; end faces with
    // another number of corners are dropped, leaving an open hoop.
    const joint = hull(profile, ember, ICHOR).filter(({ corners }) => corners.length === 4);
    // `out` is a share of the half-width, and the root height follows an ellipse: at 0.8 it is 0.6
    // of the crest height. The value must not exceed 1, or the square root fails. The root is
    // pulled in a little so that it starts under the shell.
    const thorns = [0, 0.45, 0.8].flatMap((out) => {
      const [y, z] = [h * 1.1 * Math.sqrt(1 - out * out), w * 1.06 * out];
      const reach = w * (out === 0 ? 0.42 : 0.3);
      return tube(
        [
          [x + long * 0.8, y * 0.92, z * 0.95, reach * 0.24],
          [x + long * 0.95, y + reach * 0.3, z * 1.06, reach * 0.16],
          [x + long * 0.95 + reach, y + reach * 0.5, z * 1.12, 0.005],
        ],
        3,
        CLAW,
      );
    });
    // A small lump centred at 0.95 of the half-width and reaching 1.04, while the skin there lies
    // at about 0.92 to 0.97, so its outer side breaks through the flank.
    const hole = [0.3, 0.42].map((on) => [x + long * on, w * 0.09, 0.05 * h, -0.05 * h]);
    return [
      { ...swarm.plain(ring), soft: 50 },
      { ...swarm.plain([...joint, ...thorns]), soft: 75 },
      swarm.plain(hull(roundProfile(5), hole, ICHOR, [0, h * 0.1, w * 0.95])),
    ];
  }).flat();
}

/** A limb that is shell where it leaves the body and bare claw at its end. */
function limb(path: Table): Part {
  return { ...swarm.plain(clawed(path)), soft: 75 };
}

/**
 * Takes rows of `x y z radius` from root to tip; the order matters because the colour runs from
 * shell at the first stop to claw at the last. It returns a bare solid, not a part, so callers can
 * copy it around an axis or merge several before wrapping.
 */
function clawed(path: Table): Solid {
  const stops = smoothed(path, 4);
  const [root, tip] = [stops[0]!, stops.at(-1)!];
  const away = (from: readonly number[], p: V3) =>
    Math.hypot(p[0] - from[0]!, p[1] - from[1]!, p[2] - from[2]!);
  // Joints: every third stop is a knuckle.
  const knotted = stops.map(([x, y, z, r], i) => [x!, y!, z!, r! * (i % 3 === 1 ? 1.16 : 0.94)]);
  return dyed(tube(knotted, 6, CLAW), (p) => {
    // Compares straight distances to both ends, giving 0 at the root and 1 at the tip without
    // tracing the curve itself.
    const share = away(root, p) / (away(root, p) + away(tip, p));
    // Claw colour comes in late: halfway its weight is about 0.27, and from a share of about 0.87
    // it is full.
    return between(between(SHELL, SHEEN, share), CLAW.colour, Math.min(1, share ** 2.4 * 1.4));
  });
}

/**
 * Puts a six-sided bead at each place and merges them all into one part, however many eyes there
 * are.
 */
function eyes(places: readonly V3[], size: number): Part {
  return {
    ...swarm.plain(
      places.flatMap((at) =>
        turned(
          [
            [-size, size * 0.2],
            [-size * 0.4, size * 0.7],
            [size * 0.4, size * 0.7],
            [size, size * 0.2],
          ],
          6,
          ICHOR,
          at,
        ),
      ),
    ),
    soft: 75,
  };
}

/** A hood with a hunger: it comes in shoals and closes over a hull. */
function devourer(): Part[] {
  // Columns are `bowX sternX y z thickness`, from the middle line outward. The bow edge moves from
  // -3.3 to 2.5, which sweeps the hood back.
  const chords =
    '-3.3 .9 .1 0 1, -3 .6 .08 1 .86, -2.2 .6 0 2 .62, -.9 1.2 -.1 2.8 .4, .9 2 -.2 3.2 .24, 2.5 2.9 -.3 3.1 .12';
  // These points trace the front edge of the hood by hand: at z 0.8 the edge lies near -3.06 and
  // the fang is placed at -3.1. Each fang is rooted 0.3 behind its point and ends 0.75 ahead of
  // it. Moving the front chords means moving these too.
  const fangs = [
    [-3.25, 0.25],
    [-3.1, 0.8],
    [-2.75, 1.35],
    [-2.2, 1.9],
  ].flatMap(([x, z]) =>
    clawed([
      [x! + 0.3, 0, z!, 0.16],
      [x! - 0.3, -0.1, z! * 1.06, 0.12],
      [x! - 0.75, -0.34, z! * 0.98, 0.01],
    ]),
  );
  return [
    ...hood(chords),
    ...segments(0.2, 2.7, 3, 0.78, 0.56),
    { ...swarm.plain(fangs), soft: 75 },
    limb('2.4 .1 .4 .16, 3.2 .3 .9 .12, 3.7 .1 .5 .01'),
    limb('.2 -.1 .5 .16, .9 .1 1.4 .13, 2.3 -.1 1.9 .01'),
    limb('1 -.1 .5 .15, 1.9 .1 1.1 .12, 3.4 -.1 1.3 .01'),
    swarm.engines(0.26, '3.3 0 0'),
  ];
}

/** How far up the skin of a hood stands at a share of its way aft; below it is hollow. */
const HOOD = [
  [0, 0],
  [0.06, 0.42],
  [0.2, 0.8],
  [0.42, 1],
  [0.68, 0.84],
  [0.9, 0.4],
  [1, 0],
  [0.6, 0.12],
  [0.3, 0.12],
] as const;
/**
 * Compared with x in ship units, not with a share of the span, so it fits the present chords,
 * whose outermost one starts at 2.5. A hood of another size needs another value.
 */
const TIPS = 1.7;

/** A shield grown wide and bent back, ribbed like a shell; light stands in every third furrow. */
function hood(chords: Table): Part[] {
  const rows = smoothed(chords, 5, 2) as [number, number, number, number, number][];
  // Turns a rib number, a share of the way aft and a share of the thickness into a point. For an
  // even row of `-3.3 .9 .1 0 1`, share 0.42 and height 1 give x -1.54 and y 1.14.
  const at = (row: number, share: number, high: number): V3 => {
    const [bow, stern, y, z, thick] = rows[row]!;
    // Every second rib stands higher.
    return [bow + (stern - bow) * share, y + high * thick * (row % 2 ? 0.9 : 1.04), z];
  };
  // HOOD runs aft over the top and comes back along the underside, so each ring is one closed
  // loop, and all rings have the same number of points for `skin` to join.
  const rings = rows.map((_, row) => HOOD.map(([share, high]) => at(row, share, high)));
  // The tips are too thin for light to be measured on them.
  const skinned = painted(skin(rings, { colour: SHELL }), ([x]) => ({ colour: SHELL, isThin: x > TIPS }));
  const shell = dyed(skinned, ([x, y, z]) => {
    // The dye sees a position alone, so the rib is found again by its z. If two ribs shared a z,
    // the first would colour both; a point that matches none falls back to row 0.
    const row = rows.findIndex((one) => Math.abs(one[3] - z) < 1e-4);
    const [bow, stern, level, , thick] = rows[Math.max(0, row)]!;
    // The lower bound keeps a chord of almost no length from causing a division by zero.
    const share = (x - bow) / Math.max(0.01, stern - bow);
    // The underside stands at 0.12 of the thickness in HOOD, below this limit of 0.2, which is how
    // it is told from the back. Both edges are left out so that they can take the rim colour.
    if (y < level + thick * 0.2 && share > 0.1 && share < 0.9) return FLESH;
    // Full at the bow edge and gone at a share of 0.125; it returns from 0.8 and is full again at
    // the stern edge.
    const rim = Math.max(0, 1 - share * 8) + Math.max(0, share * 5 - 4);
    return between(between(SHELL, SHEEN, row % 2 ? 0.1 : 0.9 - share * 0.4), CLAW.colour, Math.min(0.8, rim));
  });
  // The veins must ride just above the skin: at 0.55 of the way aft the skin stands at about 0.92
  // and the vein at 0.97. Changing the heights in HOOD can bury them. The last four ribs are left
  // without veins.
  const veins = rows
    .map((_, row) => row)
    .filter((row) => row % 3 === 2 && row < rows.length - 4)
    .flatMap((row) =>
      tube(
        [
          [...at(row, 0.34, 1), 0.02],
          [...at(row, 0.55, 0.97), 0.05],
          [...at(row, 0.8, 0.68), 0.02],
        ],
        4,
        ICHOR,
      ),
    );
  return [
    { ...swarm.plain(shell), soft: 60 },
    { ...swarm.plain(veins), soft: 75 },
  ];
}

/** Two scythes wider than the ship is long, and a sting held over its own back. */
function ravager(): Part[] {
  // The limbs are rooted inside the body. The scythe starts at z 0.6, where the rings are about
  // 0.77 half-wide, and sweeps out to z 5. The sting rises from x 2.5 to a height of 2.4 and bends
  // forward to x 1.7.
  return [
    ...segments(-2.6, 2.8, 7, 1.05, 0.75),
    limb('-1.7 .1 .6 .5, -2.7 .4 2.2 .46, -2 .4 3.8 .34, -.1 .2 4.8 .2, 1.8 0 5 .01'),
    limb('-2.4 -.1 .3 .2, -3.4 -.1 .6 .14, -4.2 0 .2 .01'),
    ...[0.3, 1.5].map((x) =>
      limb([
        [x, 0.2, 0.8, 0.2],
        [x + 0.4, 0.5, 1.8, 0.15],
        [x + 1.5, 0.2, 2.5, 0.01],
      ]),
    ),
    limb('2.5 .3 0 .5, 3.5 .8 0 .4, 3.7 1.7 0 .3, 3 2.4 0 .22, 1.7 2.4 0 .01'),
    eyes(
      [
        [-2.6, 0.3, 0.26],
        [-2.4, 0.46, 0.5],
      ],
      0.1,
    ),
    swarm.engines(0.24, '3.5 0 .44'),
  ];
}

/** A stomach with arms: whatever comes between them is carried to the maw, and a world takes it a week. */
function engulfer(): Part[] {
  const ribs =
    '-1.5 1.1 .8 -.7, -.8 1.8 1.3 -1, .8 2.3 1.7 -1.2, 2.4 2 1.5 -1, 3.6 1.1 .9 -.6, 4.2 .4 .4 -.3';
  const sac = dyed(hull(roundProfile(22), smoothed(ribs, 4, 2), { colour: SHELL }), ([x, y, z]) => {
    // Two sines, each bent by a sine of the other axis, give wandering patches. Negative products
    // are cut to zero and the rest squared, so flesh appears in thin streaks instead of even
    // spots.
    const vein = Math.sin(x * 2.6 + Math.sin(z * 2.4) * 1.6) * Math.sin(z * 3 + Math.sin(x * 1.7) * 2);
    return between(between(SHELL, SHEEN, Math.max(0, y) * 0.5), FLESH, Math.max(0, vein) ** 2 * 0.9);
  });
  // A funnel made to fit the front of the sac: radius 1.12 against a half-width of 1.1 there, and
  // after the squash to 0.7 a height of 0.78 against 0.8.
  const maw = turned('-1.5 1.12, -1.2 .7, -.6 .12', 16, { ...ICHOR, glow: 34 });
  const throat = dyed(scaled(maw, [1, 0.7, 1]), ([x]) =>
    between([0.34, 0.08, 0.14], [0.7, 0.9, 0.2], Math.min(1, (x + 1.5) / 0.8)),
  );
  // The teeth are copied into a circle first and squashed afterwards, so the whole ring follows
  // the oval mouth. Squashed one by one, they would still stand on a circle.
  const teeth = scaled(
    around(clawed('-1.4 1.1 0 .2, -2 1.1 0 .14, -2.5 .6 0 .01'), [1, 0, 0], 10),
    [1, 0.7, 1],
  );
  // The height falls with the square of z to follow the rounded back: at x 0.2 it is 1.57 for z
  // 0.5 and 1.14 for z 1.2.
  const pores = [0.2, 0.9, 1.6, 2.3].flatMap((x, i) =>
    [0.5, 1.2].map((z) =>
      spindle('-.1 .14, .04 .12, .1 .03', 6, ICHOR, [x, 1.66 - z * z * 0.36 - i * 0.05, z]),
    ),
  );
  return [
    { ...swarm.plain(sac), soft: 60 },
    { ...swarm.plain(throat), soft: 60 },
    { ...swarm.plain([...teeth, ...pores.flat()]), soft: 75 },
    mandible('.4 0 1.9 .8, -.9 .1 3.1 .74, -2.9 .1 3.6 .56, -4.6 .04 3 .36, -5.8 0 1.6 .02'),
    limb('2.4 .2 1.6 .34, 2.8 .7 2.9 .26, 4.2 .2 4 .01'),
    limb('3 .1 1 .3, 3.9 .4 1.8 .2, 4.8 0 1.7 .01'),
    ...[0.2, 1.4, 2.6].map((x) =>
      limb([
        [x, 1.4, 0, 0.3],
        [x + 0.4, 2.3, 0, 0.18],
        [x + 1.2, 2.7, 0, 0.01],
      ]),
    ),
    swarm.engines(0.4, '4.3 0 0'),
  ];
}

/** An arm as thick as a ship, ringed with shell, its joints alight and its inner edge toothed. */
function mandible(path: Table): Part {
  const stops = smoothed(path, 4, 2);
  const last = stops.length - 1;
  const ringed = stops.map(([x, y, z, r], i) => [x!, y!, z!, r! * (i % 2 ? 1.08 : 0.9)]);
  // The claw colour starts at x -3.4 and is full at -5.6, so it is tied to where this arm lies.
  // The clamp comes before the power because a negative base with exponent 1.5 gives NaN.
  const arm = dyed(tube(ringed, 12, { colour: SHELL }), ([x, y]) =>
    between(
      between(SHELL, SHEEN, 0.3 + y * 0.9),
      CLAW.colour,
      Math.max(0, Math.min(1, (-x - 3.4) / 2.2)) ** 1.5,
    ),
  );
  // Even stops are the narrow ones, at 0.9 of the radius. The glowing arc runs at about 0.94 to
  // 0.95, just proud of the shell. Both ends of the arm are skipped.
  const joints = stops
    .filter((_, i) => i % 2 === 0 && i > 1 && i < last - 2)
    .flatMap(([x, y, z, r]) =>
      tube(
        [
          [x! + 0.1, y! + r! * 0.86, z! - r! * 0.4, 0.05],
          [x! - 0.04, y! + r! * 0.94, z!, 0.06],
          [x! - 0.1, y! + r! * 0.8, z! + r! * 0.5, 0.05],
        ],
        4,
        ICHOR,
      ),
    );
  // Teeth point towards negative z, the inner side for an arm that lies at positive z. With radius
  // 0.5 a tooth starts 0.4 from the axis and ends 0.99 from it.
  const teeth = stops
    .filter((_, i) => i > 4 && i < last - 1)
    .flatMap(([x, y, z, r]) =>
      tube(
        [
          [x!, y!, z! - r! * 0.8, r! * 0.34],
          [x! + 0.1, y!, z! - r! * 1.5 - 0.24, 0.01],
        ],
        5,
        CLAW,
      ),
    );
  return { ...swarm.plain([...arm, ...joints, ...teeth]), soft: 75 };
}

/** Eggs in the arms of something that stopped moving long ago. */
function nest(): Part[] {
  const up: V3 = [0, 1, 0];
  const arm = clawed('.8 -.4 0 .7, 2 .2 .4 .56, 3.1 0 1.1 .4, 3.7 -.6 2 .22, 3.5 -1.2 2.9 .02');
  const rib = clawed('1 .6 0 .34, 1.9 1.7 .3 .26, 1.7 2.9 .5 .16, .9 3.7 .4 .01');
  /** Dark skin, and something warm that moves inside. */
  const egg = (r: number): Solid =>
    dyed(
      spindle(
        smoothed(
          [
            [-r * 1.2, 0.03],
            [-r * 0.8, r * 0.62],
            [0, r * 0.92],
            [r * 0.8, r * 0.6],
            [r * 1.35, 0.03],
          ],
          2,
        ),
        10,
        { ...ICHOR, glow: 26 },
      ),
      ([, y]) => between([0.7, 0.84, 0.16], [0.2, 0.05, 0.12], Math.min(1, Math.abs(y / r + 0.15) * 0.95)),
    );
  // The egg is coloured around its own centre before it is moved. Dyeing it afterwards would shift
  // the bright band with the height of the nest row.
  const laid = (r: number, x: number, y: number) => moved(egg(r), [x, y, 0]);
  // The factor 6 must stay whole: the angle jumps by a full turn behind the body, and a whole
  // factor lets the stripes meet there. The y term twists them.
  const heart = dyed(
    spindle(smoothed('-2.6 .05, -1.8 1, -.6 1.7, .5 1.6, 1.3 1, 1.9 .3, 2.1 .05', 2), 24, { colour: FLESH }),
    ([x, y, z]) => between(FLESH, SHELL, 0.5 + 0.6 * Math.sin(Math.atan2(z, x) * 6 + y * 2)),
  );
  // Seven copies stand 0.898 radians apart, so a turn of 0.45 puts the largest eggs midway between
  // the arms. A new count needs new turns.
  return [
    { ...swarm.plain(heart), soft: 60 },
    { ...swarm.plain(around(arm, up, 7)), soft: 70 },
    { ...swarm.plain(around(rib, up, 7, [0, 0, 0], 0.4)), soft: 70 },
    { ...swarm.plain(around(laid(0.4, 1.75, 0.2), up, 7, [0, 0, 0], 0.45)), soft: 70 },
    { ...swarm.plain(around(laid(0.28, 2.6, 0.75), up, 7, [0, 0, 0], 0.1)), soft: 70 },
    { ...swarm.plain(around(laid(0.34, 1.2, -1.5), up, 5)), soft: 70 },
  ];
}

const PLATE: Paint = { colour: [0.7, 0.74, 0.78], variety: 0.1, accents: [[[0.4, 0.46, 0.54], 0.25]] };
const CELL: Paint = { colour: [0.14, 0.28, 0.6] };
const COPPER: Paint = { colour: [0.8, 0.55, 0.3], variety: 0.1 };

const orbital = school({
  armour: PLATE,
  frame: { colour: [0.28, 0.32, 0.38], variety: 0.2 },
  gun: { colour: [0.42, 0.46, 0.52] },
  light: { colour: [1, 0.4, 0.3], glow: 55 },
  engine: { metal: { colour: [0.3, 0.33, 0.38] }, fire: [0.4, 0.76, 1] },
  hullProfile: mirrored([
    [0.5, 1],
    [1, 0.5],
    [1, -0.5],
    [0.5, -1],
  ]),
  frameProfile: mirrored([
    [0.8, 1],
    [1, 0.7],
    [1, -0.7],
    [0.8, -1],
  ]),
});

/** A gun that watches one world for a lifetime, between two wings of solar cells. */
function satellite(): Part[] {
  const { armour, frame, plain, guns, lights } = orbital;
  const [rows, columns, side] = [3, 6, 0.5];
  const cells = Array.from({ length: rows * columns }, (_, i) => {
    // Cells fill along x first, then outward: cell 7 is the second in x of the third row out, at x
    // -0.15 and z 2.4.
    const [x, z] = [-0.65 + (i % rows) * side, 1.4 + Math.floor(i / rows) * side];
    return block([x + 0.03, 0.06, z + 0.03], [x + side - 0.03, 0.1, z + side - 0.03], CELL);
  });
  // Leaves a border of 0.05 around the cells. The outer end follows `columns`, but the x limits
  // are fixed for three rows of 0.5.
  const frameOfCells = block([-0.7, 0, 1.35], [0.9, 0.06, 1.45 + columns * side], COPPER);
  const wing = plain([...frameOfCells, ...cells.flat()]);
  // The wing is tilted about the ship's axis as one piece, so the cells stay on their frame. At z
  // 1.5 this lifts it by about 0.21, where the strut ends at y 0.2.
  return [
    armour(0.4, '-1.5 .4 .4 -.4, -1.2 .7 .6 -.6, 1 .75 .66 -.66, 1.4 .5 .5 -.5'),
    { ...wing, solid: rotated(wing.solid, [1, 0, 0], -0.14) },
    plain(rod([0.1, 0, 0.6], [0.1, 0.2, 1.5], 0.2, COPPER, 6)),
    frame(0.36, '1.2 .44 .44 -.44, 1.9 .4 .4 -.4'),
    plain(
      turned('-3.4 .2, -3.3 .26, -2.9 .26, -2.85 .17, -1.9 .2, -1.8 .34, -1.3 .36', 12, {
        colour: [0.4, 0.44, 0.5],
      }),
      0.01,
    ),
    plain(turned('-2.5 .25, -2.3 .25', 12, COPPER)),
    guns(0.5, '.3 .62 0'),
    plain(rod([0.9, 0.6, 0], [0.9, 1.7, 0], 0.07, COPPER)),
    plain(spindle('0 .05, .06 .34, .22 .46', 12, PLATE, [1.2, 1.0, 0])),
    lights([-0.9, 0.1, 0.72], [0.8, 0.1, 0.76], [0, 0.1, 0.99], 4, 0.12),
  ];
}

const { мститель, мародёр, флагман, пожиратель, разоритель, поглотитель, гнездо, оборона } = SPECIAL_MODELS;

/**
 * Builders are passed uncalled, next to the key and the budget they belong to.
 */
export const assets = [
  modelAsset(мститель, avenger, VERTICES.escort),
  modelAsset(мародёр, marauder, VERTICES.middle),
  modelAsset(флагман, flagship, VERTICES.large),
  modelAsset(пожиратель, devourer, VERTICES.middle),
  modelAsset(разоритель, ravager, VERTICES.large),
  modelAsset(поглотитель, engulfer, VERTICES.large),
  modelAsset(гнездо, nest, VERTICES.large),
  modelAsset(оборона, satellite, VERTICES.escort),
];
