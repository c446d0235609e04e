/** Beams, projectiles and the trails of arriving ships: strips of light that face the camera. */

import type { SceneCamera } from '../../map/gpu/map-records';
import { _к3Цвет } from '../../map/gpu/vectors';
import { lengthOf } from '../../rules/state';
import { BOLT_FADES } from './effect-doubles';
import { addLight, addStreak, BEAM, BOLT, LIGHT, setAge } from './light-batch';
import type { Colour, EffectDouble } from './view-records';
import { type BattleViewState, ON_PLANE, trackOf } from './view-state';

const WARP: Colour = [0.62, 0.91, 1];
const WARP_LENGTH = 160;
const ROCKET_GAP = 6;
const TAIL = 26;

/** Field pixels for a pixel of the screen. */
let pixel = 1;

export function addRibbons(view: BattleViewState, { масштаб }: SceneCamera): void {
  // Set before any ribbon is added, since widthOf reads it. At scale 0.5 and a drawnShare of 1, a
  // screen pixel is 2 field pixels; the floor of 0.05 keeps the division finite when the scale
  // nears zero.
  pixel = view.api.drawnShare / Math.max(0.05, масштаб);
  addBeams(view);
  for (const double of view.эффекты) {
    if (double.вид === 'снаряд') addProjectile(view, double);
    else if (double.вид === 'прыжок') addWarpTrail(view, double);
  }
}

function addBeams(view: BattleViewState): void {
  const t = view.now / 1000;
  for (const { src, tgt, colour } of view.api.лучи().values()) {
    if (!src.active || !tgt.active) continue;
    // Swings between 0.6 and 1; the source's x shifts the phase, so beams from different places
    // don't pulse together.
    const flicker = 0.8 + 0.2 * Math.sin(37 * t + src.cx);
    const from = src.snap ? trackOf(view, src) : ON_PLANE;
    const to = trackOf(view, tgt);
    setAge(40 * t, 0);
    addStreak(BEAM, src.cx, from.h, src.cy, tgt.cx, to.h, tgt.cy, widthOf(11), _к3Цвет(colour), flicker);
  }
}

function addProjectile(view: BattleViewState, double: EffectDouble): void {
  const { x, y, от, к, цвет, ракеты, мс, age } = double;
  const { drawnShare } = view.api;
  const share = Math.min(1, age / мс);
  const fade = 1 - Math.max(0, age - мс) / BOLT_FADES;
  if (fade <= 0) return;
  // A hit follows its ship; after the ship's death it makes for its last place.
  if (!double.промах && к?.active) {
    // Kept in the double itself, so the last values remain as the aim once the target is no longer
    // active.
    double.x1 = к.cx;
    double.y1 = к.cy;
  }
  const dx = double.x1 - x;
  const dy = double.y1 - y;
  const length = lengthOf(dx, dy) || 1;
  // An untracked shooter leaves the double's own height, and an untracked target the height of the
  // start, so the shot then flies level.
  const from = (от && view.следим.get(от)) ?? double;
  const h0 = from.h;
  const h1 = ((к && view.следим.get(к)) ?? from).h;
  const count = ракеты || 1;
  for (let i = 0; i < count; i++) {
    // Spread evenly about the line of flight: three rockets at a drawnShare of 1 start at -6, 0
    // and 6.
    const aside = (i - (count - 1) / 2) * ROCKET_GAP * drawnShare;
    const head = count > 1 ? share * (0.92 + 0.02 * i) : share;
    const shortest = Math.min(0.35, (TAIL * drawnShare) / length);
    // The last term goes on growing after a single shot's head has stopped at 1, so the tail
    // catches up and the streak shrinks into the target as it fades.
    const tail = Math.max(0, head - Math.max(shortest, BOLT_FADES / мс), (age - BOLT_FADES) / мс);
    // Dividing by the length makes (-dy, dx) a unit normal; the factor 1 - head draws the salvo
    // together as it nears the target.
    const headAside = (aside * (1 - head)) / length;
    const tailAside = (aside * (1 - tail)) / length;
    const hx = x + dx * head - dy * headAside;
    const hy = y + dy * head + dx * headAside;
    const tx = x + dx * tail - dy * tailAside;
    const ty = y + dy * tail + dx * tailAside;
    const hh = h0 + (h1 - h0) * head;
    const th = h0 + (h1 - h0) * tail;
    addStreak(BOLT, tx, th, ty, hx, hh, hy, widthOf(count > 1 ? 7 : 10), цвет!, fade);
    addLight(LIGHT, hx, hh, hy, widthOf(count > 1 ? 7 : 11), цвет!, 0.6 * fade);
  }
}

function addWarpTrail({ api }: BattleViewState, { x, y, h, слева, f }: EffectDouble): void {
  const length = WARP_LENGTH * (1 - f) * api.drawnShare;
  addStreak(BOLT, слева ? x - length : x + length, h, y, x, h, y, widthOf(14), WARP, 1 - f);
}

function widthOf(pixels: number): number {
  return Math.max(0.6, pixels * pixel);
}
