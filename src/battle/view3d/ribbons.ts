/** Beams, projectiles and the trails of arriving ships: strips of light that face the camera. */
import { _к3ВывестиПлоское, addQuad, setCorner } from '../../map/gpu/flat-batch';
import { _к3 } from '../../map/gpu/map-gpu-state';
import { _к3Цвет } from '../../map/gpu/vectors';
import type { EffectDouble } from './effect-doubles';
import { type BattleViewState, type Colour, heightOf } from './view-state';

const WHITE: Colour = [1, 1, 1];
const WARP: Colour = [0.62, 0.91, 1];
const BEAM = '#8fe3ff';
const WARP_LENGTH = 160;
const ROCKET_GAP = 6;
const TAIL = 26;

/** Field pixels for a pixel of the screen. */
let pixel = 1;

export function drawRibbons(view: BattleViewState, zoom: number, now: number): void {
  const share = view.api.drawnShare;
  pixel = share / Math.max(0.05, zoom);
  addBeams(view, now / 1000);
  for (const double of view.эффекты) {
    const age = now - double.т0;
    if (double.вид === 'снаряд') addProjectile(view, double, Math.min(1, age / double.мс), share);
    else if (double.вид === 'прыжок') addWarpTrail(double, age / double.жизнь, share);
  }
  _к3.gl!.disable(_к3.gl!.DEPTH_TEST);
  _к3ВывестиПлоское(true);
}

function addBeams(view: BattleViewState, t: number): void {
  for (const { src, tgt, луч } of view.api.лучи().values()) {
    if (!src.active || !tgt.active) continue;
    const colour = _к3Цвет(луч.style.getPropertyValue('--огонь') || BEAM);
    const flicker = 0.55 * (0.75 + 0.25 * Math.sin(37 * t + src.cx));
    const from = src.snap ? heightOf(view, src) : 0;
    const to = heightOf(view, tgt);
    addRibbon(src.cx, from, src.cy, tgt.cx, to, tgt.cy, 5, colour, flicker, flicker);
    addRibbon(src.cx, from, src.cy, tgt.cx, to, tgt.cy, 1.6, WHITE, 0.9, 0.9);
  }
}

function addProjectile(view: BattleViewState, double: EffectDouble, share: number, drawnShare: number): void {
  const { x, y, от, к, цвет, ракеты } = double;
  // A hit follows its ship; after the ship's death it makes for its last place.
  if (!double.промах && к?.active) {
    double.x1 = к.cx;
    double.y1 = к.cy;
  }
  const dx = double.x1 - x;
  const dy = double.y1 - y;
  const length = Math.hypot(dx, dy) || 1;
  const h0 = от && view.следим.has(от) ? heightOf(view, от) : double.h;
  const h1 = к && view.следим.has(к) ? heightOf(view, к) : h0;
  const count = ракеты || 1;
  for (let i = 0; i < count; i++) {
    const aside = (i - (count - 1) / 2) * ROCKET_GAP * drawnShare;
    const head = count > 1 ? share * (0.92 + 0.02 * i) : share;
    const tail = Math.max(0, head - Math.min(0.35, (TAIL * drawnShare) / length));
    const headAside = (aside * (1 - head)) / length;
    const tailAside = (aside * (1 - tail)) / length;
    const hx = x + dx * head - dy * headAside;
    const hy = y + dy * head + dx * headAside;
    const tx = x + dx * tail - dy * tailAside;
    const ty = y + dy * tail + dx * tailAside;
    const hh = h0 + (h1 - h0) * head;
    const th = h0 + (h1 - h0) * tail;
    addRibbon(tx, th, ty, hx, hh, hy, 4, цвет!, 0, 0.9);
    addRibbon(tx, th, ty, hx, hh, hy, 1.4, WHITE, 0, 0.9);
  }
}

function addWarpTrail({ x, y, слева }: EffectDouble, share: number, drawnShare: number): void {
  const length = WARP_LENGTH * (1 - share) * drawnShare;
  addRibbon(слева ? x - length : x + length, 0, y, x, 0, y, 3, WARP, 0, 0.8 * (1 - share));
}

/** `width` in pixels of the screen; each end has its alpha. */
function addRibbon(
  x0: number,
  h0: number,
  y0: number,
  x1: number,
  h1: number,
  y1: number,
  width: number,
  colour: Colour,
  alpha0: number,
  alpha1: number,
): void {
  const eye = _к3.кам!.глаз;
  const dx = x1 - x0;
  const dh = h1 - h0;
  const dy = y1 - y0;
  const ex = (x0 + x1) / 2 - eye[0];
  const eh = (h0 + h1) / 2 - eye[1];
  const ey = (y0 + y1) / 2 - eye[2];
  let sx = dh * ey - dy * eh;
  let sh = dy * ex - dx * ey;
  let sy = dx * eh - dh * ex;
  const half = Math.max(0.6, width * pixel) / 2 / (Math.hypot(sx, sh, sy) || 1);
  sx *= half;
  sh *= half;
  sy *= half;
  setCorner(0, x0 + sx, h0 + sh, y0 + sy, alpha0);
  setCorner(4, x0 - sx, h0 - sh, y0 - sy, alpha0);
  setCorner(8, x1 + sx, h1 + sh, y1 + sy, alpha1);
  setCorner(12, x1 - sx, h1 - sh, y1 - sy, alpha1);
  addQuad(colour);
}
