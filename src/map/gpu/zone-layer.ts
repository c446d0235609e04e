/** Nebulae and ion belts, painted on the galaxy plane under everything else. */
import { ANIM_T } from '../../client/year-time';
import { type IonBelt, type Nebula, зоныГалактики } from '../../rules/threats';
import { _к3ВывестиПлоское, _к3Овал, _к3Толщина, type OvalOptions } from './flat-batch';
import { _к3 } from './map-gpu-state';
import { rgb, type Vector } from './vectors';

const ЦВЕТА_ТУМАННОСТЕЙ: Readonly<Record<string, Readonly<Vector>>> = {
  violet: rgb(150, 110, 230),
  teal: rgb(70, 200, 200),
  ochre: rgb(225, 165, 80),
};

const BELT_GLOW = rgb(120, 200, 255);
const BELT_DASH = rgb(165, 228, 255);
/** Share of the half-axes, alpha and direction of each dashed ellipse: neighbours run opposite ways. */
const BELT_DASHES = [
  [0.34, 0.55, -1],
  [0.66, 0.42, 1],
  [0.93, 0.3, -1],
] as const;
const BLOB: OvalOptions = { N: 40 };

/**
 * Takes the readonly off the options and demands both axes, so that one object can be rewritten
 * for every belt.
 */
type Turned = { -readonly [Key in keyof OvalOptions]: OvalOptions[Key] } & { e1: Vector; e2: Vector };
const beltGlow: Turned = { e1: [1, 0, 0], e2: [0, 0, 1] };
/**
 * Shares its axes with the glow, so one call of turnBelt turns both.
 */
const beltDash: Turned = { e1: beltGlow.e1, e2: beltGlow.e2, N: 96, штрих: true, сдвиг: 0 };

/**
 * Queues all clouds and glows and puts them out before adding the belt lines, so no glow covers
 * the dashes of another belt.
 */
export function _к3Зоны(): void {
  _к3.у = 0;
  for (const zone of зоныГалактики()) {
    // One test for both: a NaN or infinite coordinate makes the sum unfit too.
    if (!Number.isFinite(zone.x + zone.y)) continue;
    if (zone.kind === 'nebula') addNebula(zone);
    else addBeltGlow(zone);
  }
  _к3ВывестиПлоское(true, true);
  for (const zone of зоныГалактики()) if (zone.kind === 'ionbelt') addBeltLines(zone);
}

function addNebula({ x, y, r, hue, blobs, seed }: Nebula): void {
  if (!(r > 0) || !Number.isFinite(r)) return;
  const colour = ЦВЕТА_ТУМАННОСТЕЙ[hue] ?? ЦВЕТА_ТУМАННОСТЕЙ.violet;
  // Between 0.72 and 1; the seed shifts the beat.
  const breath = 0.86 + 0.14 * Math.sin(0.35 * ANIM_T + (seed % 7));
  for (let k = 0; k < blobs.length; k++) {
    const blob = blobs[k];
    // The first blob stays put, and the others sway up to 4 units to either side.
    const cx = x + blob.dx + (k ? 4 * Math.sin(0.21 * ANIM_T + 1.9 * k + (seed % 5)) : 0);
    const cy = y + blob.dy;
    // The inner and outer parts meet at 0.45 with the same alpha, so no seam shows.
    _к3Овал(cx, 0, cy, blob.r, blob.r, 0, 0.45, colour, 0.4 * breath, 0.22 * breath, BLOB);
    _к3Овал(cx, 0, cy, blob.r, blob.r, 0.45, 1, colour, 0.22 * breath, 0, BLOB);
  }
}

function addBeltGlow({ x, y, a, b, rot }: IonBelt): void {
  if (!(a > 0 && b > 0) || !Number.isFinite(a + b)) return;
  turnBelt(rot);
  _к3Овал(x, 0, y, a, b, 0, 0.55, BELT_GLOW, 0.3, 0.16, beltGlow);
  _к3Овал(x, 0, y, a, b, 0.55, 1, BELT_GLOW, 0.16, 0, beltGlow);
}

function addBeltLines({ x, y, a, b, rot, seed }: IonBelt): void {
  // The place is tested again, as the second walk over the zones does not filter it.
  if (!(a > 0 && b > 0) || !Number.isFinite(x + y + a + b)) return;
  turnBelt(rot);
  // Radii here are shares of the half-axes, so the width is divided by their geometric mean.
  // Half-axes of 400 and 100 give 200: a thickness of 2 becomes a half-width of 0.005.
  const half = _к3Толщина(1.2) / Math.sqrt(a * b) / 2;
  for (const [share, alpha, way] of BELT_DASHES) {
    beltDash.сдвиг = way * 0.12 * ANIM_T + 0.1 * (seed % 19);
    _к3Овал(x, 0, y, a, b, share - half, share + half, BELT_DASH, alpha, alpha, beltDash);
  }
}

/**
 * Writes two level unit axes at right angles: a quarter turn gives (0, 0, 1) and (-1, 0, 0). A
 * missing angle counts as 0. The last line reads e1, so it must come after it.
 */
function turnBelt(rot: number): void {
  const { e1, e2 } = beltGlow;
  e1[0] = e2[2] = Math.cos(rot || 0);
  e1[2] = Math.sin(rot || 0);
  e2[0] = -e1[2];
}
