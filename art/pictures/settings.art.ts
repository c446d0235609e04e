/*
 * Builds an instrument of tilted rings as a distance function and has addSolid paint it over
 * stars, gas and a small sun. One ring is measured in its own flat space, the rings are joined
 * with a central ball, and the finish callback finds the ring a surface point belongs to before
 * choosing metal, marks and glow. HOOPS and TURNS go by the same index.
 */
import type { Asset } from '../asset';
import { smooth } from '../worlds/colour';
import type { Vector } from './ball';
import { bloom, develop, emptyCanvas, lightOf } from './canvas';
import { PICTURE_HEIGHT, PICTURE_WIDTH } from './frame';
import { addNebula, addStars, addSun } from './sky';
import { addSolid, chance, hoop, rod } from './solid';

/** The settings: a great armillary instrument of nested graduated rings, tuned around a small sun. */
const MIDDLE = { x: 0.79, y: 0.13 };

interface Hoop {
  readonly radius: number;
  readonly wide: number;
  readonly deep: number;
  /** Turns about the x axis and then about the y axis. */
  readonly nod: number;
  readonly swing: number;
  readonly marks: number;
}

const HOOPS: readonly Hoop[] = [
  { radius: 1.0, wide: 0.055, deep: 0.03, nod: 0.35, swing: -0.3, marks: 120 },
  { radius: 0.84, wide: 0.035, deep: 0.05, nod: 1.15, swing: 0.35, marks: 72 },
  { radius: 0.69, wide: 0.045, deep: 0.022, nod: -0.55, swing: 0.75, marks: 90 },
  { radius: 0.53, wide: 0.025, deep: 0.04, nod: 0.8, swing: -0.85, marks: 48 },
  { radius: 0.38, wide: 0.03, deep: 0.016, nod: -1.1, swing: 0.1, marks: 60 },
];
const TURNS = HOOPS.map(({ nod, swing }) => ({
  cn: Math.cos(nod),
  sn: Math.sin(nod),
  cs: Math.cos(swing),
  ss: Math.sin(swing),
}));

/** The point as one hoop sees it, the hoop lying flat with its axis along z. */
function inHoop(
  index: number,
  x: number,
  y: number,
  z: number,
  into: { x: number; y: number; z: number },
): void {
  // Undoes the swing about y first and the nod about x second; swapped, the rings would tilt
  // differently. Turning keeps lengths, so distances measured in the flat space hold outside it.
  const { cn, sn, cs, ss } = TURNS[index];
  into.x = x * cs + z * ss;
  const deep = z * cs - x * ss;
  into.y = y * cn - deep * sn;
  into.z = y * sn + deep * cn;
}

/**
 * Shared scratch point: a hoopGap call overwrites it, so its values hold just until the next hoop
 * is measured.
 */
const local = { x: 0, y: 0, z: 0 };

function hoopGap(index: number, x: number, y: number, z: number): number {
  const { radius, wide, deep } = HOOPS[index];
  inHoop(index, x, y, z, local);
  const ring = hoop(local.x, local.y, local.z, radius, wide, deep, 0.006);
  // Folding z about 0 and shifting it by deep lets one shape cut a groove into both faces.
  const groove = hoop(local.x, local.y, Math.abs(local.z) - deep, radius, wide * 0.62, 0.007);
  const pivot = rod(Math.abs(local.x) - radius - wide, local.y, local.z, 0.05, 0.028);
  // Max with the negated groove carves the ring; min then adds the pivots, which the cut leaves
  // whole.
  return Math.min(Math.max(ring, -groove), pivot);
}

function distance(x: number, y: number, z: number): number {
  let nearest = Math.hypot(x, y, z) - 0.1;
  for (let index = 0; index < HOOPS.length; index++) nearest = Math.min(nearest, hoopGap(index, x, y, z));
  return nearest;
}

async function settingsPicture(): Promise<Uint8Array> {
  const canvas = emptyCanvas(PICTURE_WIDTH, PICTURE_HEIGHT);
  addStars(canvas, { seed: 17, count: 3600 });
  addNebula(canvas, {
    seed: 63,
    scale: 2,
    sun: { ...MIDDLE, z: 0.4 },
    near: '#5fc8d8',
    far: '#24508c',
    own: '#122848',
    power: 0.1,
    shape: (x, y) => 0.02 - Math.hypot(x - MIDDLE.x, y - MIDDLE.y) * 0.12,
  });
  addSun(canvas, MIDDLE.x, MIDDLE.y, 0.028, '#8fe6ff', 0.3);
  const steel = lightOf('#9aa6b8');
  const brass = lightOf('#d8a860');
  const core = lightOf('#a8f0ff', 7);
  const mark = lightOf('#6fe4ff', 1.6);
  addSolid(canvas, {
    distance,
    finish: (x, y, z, _normal: Vector, into) => {
      // The ball's radius is 0.1 and the innermost ring begins at 0.35, so 0.12 catches the ball
      // with some slack and no ring.
      if (Math.hypot(x, y, z) < 0.12) {
        into.own.splice(0, 3, ...core);
        into.colour.fill(0);
        return;
      }
      let index = 0;
      for (let other = 1; other < HOOPS.length; other++) {
        if (hoopGap(other, x, y, z) < hoopGap(index, x, y, z)) index = other;
      }
      const { radius, wide, deep, marks } = HOOPS[index];
      // Needed again, because the search leaves local set for the hoop it measured last, which
      // need not be the winner.
      inHoop(index, x, y, z, local);
      const out = Math.hypot(local.x, local.y) - radius;
      // Angle 0 on a ring of 120 marks gives 0.5 * 120 = 60. The whole part numbers the mark, the
      // fraction is the place within its slot.
      const turn = (Math.atan2(local.y, local.x) / (2 * Math.PI) + 0.5) * marks;
      const step = Math.floor(turn);
      const metal = index % 2 === 0 ? steel : brass;
      const worn = 0.55 + 0.25 * chance(step >> 2, index) + 0.12 * chance(step, index, 5);
      into.colour.splice(0, 3, metal[0] * worn, metal[1] * worn, metal[2] * worn);
      into.shine = 0.9;
      // On the first ring the groove's floor lies at 0.03 - 0.007 = 0.023, below the limit of
      // 0.027, while the face at 0.03 is not. The 0.62 must match the groove in hoopGap.
      const sunk = Math.abs(local.z) < deep - 0.003 && Math.abs(out) < wide * 0.62;
      const long = step % 5 === 0 ? 0.6 : 0.32;
      if (sunk && Math.abs(turn - step - 0.5) < 0.11 && out / wide > -long) into.own.splice(0, 3, ...mark);
      // The little sun lights the inner faces of every ring.
      const near = Math.hypot(x, y, z);
      // Grows from the ring's midline to its inner edge and fades with distance: about 1.28 at the
      // inner edge of the smallest ring, 0.34 at that of the largest.
      const inward = (smooth(0, -wide, out) * 0.35) / (0.15 + near * near);
      into.own[0] += metal[0] * inward * 0.45;
      into.own[1] += metal[1] * inward * 0.85;
      into.own[2] += metal[2] * inward;
    },
    eye: { x: 0, y: 0.5, z: -4.2 },
    target: { x: 0, y: 0, z: 0 },
    view: 1.2,
    centre: MIDDLE,
    sun: { x: -0.7, y: 0.75, z: -0.35 },
    sunlight: lightOf('#ffe2bc', 2.1),
    sky: lightOf('#4878a8', 0.35),
    ground: lightOf('#20304c', 0.3),
    reach: 8,
  });
  bloom(canvas, 0.14);
  return develop(canvas, { exposure: 0.85, vignette: 0.5 });
}

export const assets: readonly Asset[] = [{ out: 'settings-bg.jpg', weight: 45, make: settingsPicture }];
