/** Everything that shines without a shape of its own: blasts, flashes, sparks, fires, shields. */
import { bindGlows, drawGlow, shapeGlows } from '../../map/gpu/glow-pass';
import { _б3Слабый } from '../../map/gpu/software-renderer';
import { _к3Цвет } from '../../map/gpu/vectors';
import { between } from '../chance';
import { worldInField } from './battle-place';
import { addDouble, isHitFlash } from './effect-doubles';
import { addLight, addStreak, BOLT, FIRE, LIGHT, RING, SMOKE, setAge } from './light-batch';
import type { Colour, EffectDouble, EffectKind } from './view-records';
import { type BattleViewState, trackOf } from './view-state';

/** Of every shield, of ships and of worlds. */
const ЦВЕТ_ПОЛЯ: Colour = [1, 0.8, 0.26];
const FIREBALL: Colour = [1, 0.55, 0.18];
const WHITE_HOT: Colour = [1, 0.95, 0.8];
const FLASH: Colour = [0.85, 0.9, 1];
const EMBER: Colour = [1, 0.62, 0.3];
const SMOKE_COLOUR: Colour = [0.2, 0.19, 0.2];
const MINE: Colour = [1, 0.25, 0.2];
const SHOCK: Colour = [1, 0.85, 0.5];
const SHIELD_HIT: Colour = [0.75, 0.95, 1];
const FLAMES: Colour = [1, 0.45, 0.1];
const BURN = '#ffd27a';
/**
 * In milliseconds, by one clock for the whole battle: when it is due, each visible ship below the
 * limit gives off a puff.
 */
const SMOKES_EVERY = 220;
const SMOKES_BELOW = 0.5;
const BURNS_BELOW = 0.25;
/**
 * Rolled for each burning ship in every picture, so at 60 pictures a second it makes about nine
 * embers a second per ship.
 */
const EMBER_CHANCE = 0.15;

/** Sizes of the battle's own effects are multiplied by it. */
let s = 1;

export function addGlows(view: BattleViewState): void {
  const { api, эффекты, now } = view;
  s = api.drawnShare;
  // Smoke lies under the light of all other effects.
  for (const double of эффекты) if (double.вид === 'дым') ADD.дым!(double);
  // Kinds without an entry in `ADD` are passed over; shields and domes among them have already
  // been drawn by `drawShields`.
  for (const double of эффекты) if (double.вид !== 'дым') ADD[double.вид]?.(double);
  addDamage(view);
  for (const { tgt, луч } of api.лучи().values()) {
    if (!tgt.active) continue;
    const colour = _к3Цвет(луч.style.getPropertyValue('--огонь') || BURN);
    // Flickers between 12 and 20 pixels, times the drawn share.
    const half = (16 + 4 * Math.sin(0.03 * now)) * s;
    addLight(LIGHT, tgt.cx, trackOf(view, tgt).h + 2 * s, tgt.cy, half, colour, 0.9);
  }
}

/** The dome of the colony, the bubbles of the ships, and where these are hit. */
export function drawShields(view: BattleViewState): void {
  // Set here as well as in `addGlows`, because the shields are drawn first and would otherwise use
  // the share of the picture before.
  s = view.api.drawnShare;
  bindGlows(view.camera!);
  shapeGlows('shell');
  for (const { вид, узел } of view.эффекты) if (вид === 'купол') drawDome(view, узел);
  for (const { unit, h, opacity } of view.living) {
    if (unit.shield <= 0 || opacity === 0) continue;
    drawGlow(unit.cx, h, unit.cy, 0.95 * unit.size * s, ЦВЕТ_ПОЛЯ, 0.2 + 0.15 * unit.shield);
  }
  for (const { вид, u, f } of view.эффекты) {
    if (вид !== 'щит' || !u) continue;
    const { h } = trackOf(view, u);
    // The flash before this one left the shape at "rim", so it must be set back for each. The
    // shell fades in place while the rim widens from 0.85 of the ship's size to the whole.
    shapeGlows('shell');
    drawGlow(u.cx, h, u.cy, 0.95 * u.size * s, SHIELD_HIT, 0.8 * (1 - f));
    shapeGlows('rim');
    drawGlow(u.cx, h, u.cy, u.size * (0.85 + 0.15 * f) * s, SHIELD_HIT, 0.3 * (1 - f));
  }
}

function drawDome({ api, мир }: BattleViewState, node: HTMLElement | null): void {
  const world = worldInField(мир, api);
  if (!world) return;
  // A dome that is broken, or has no node to ask, is still drawn, but faintly.
  const strength = !node || node.classList.contains('broken') ? 0.1 : 0.45;
  drawGlow(world.x, world.h, world.y, 1.12 * world.r, ЦВЕТ_ПОЛЯ, strength);
}

const ADD: Partial<Record<EffectKind, (double: EffectDouble) => void>> = {
  взрыв({ x, y, h, сила, r, seed, f }) {
    const out = 1 - f;
    const size = r * Math.sqrt(сила) * s;
    // Grows fast and then slows: halfway through its life the blast has 0.875 of its growth. The
    // root above tempers the strength, so 1.8 makes it only about 1.34 times as large.
    const grown = 1 - out * out * out;
    addLight(LIGHT, x, h, y, size * (2 + f), FIREBALL, 0.75 * out * out);
    // Needed before each ring and fire anew, because every quad added sets age and seed back to 0.
    setAge(f, seed);
    addLight(RING, x, h, y, size * (0.4 + 2.4 * grown), SHOCK, 0.55 * сила * out * out);
    setAge(f, seed);
    addLight(FIRE, x, h, y, size * (0.45 + 0.95 * grown), WHITE_HOT, 1);
    if (f < 0.35) addLight(LIGHT, x, h, y, size * 1.5, WHITE_HOT, 1.2 * (1 - f / 0.35));
  },
  вспышка(double) {
    const { x, y, h, r, цвет, f } = double;
    const isHit = isHitFlash(double);
    const half = (isHit ? 0.45 : 1) * r * (0.6 + 0.6 * f) * s;
    addLight(LIGHT, x, h, y, half, цвет ?? (isHit ? WHITE_HOT : FLASH), (isHit ? 0.8 : 0.5) * (1 - f) ** 2);
  },
  искра({ x, y, h, цвет, мал, f }) {
    addLight(LIGHT, x, h, y, (мал ? 9 : 18) * (0.6 + f) * s, цвет!, 1.1 * (1 - f));
  },
  дуло({ x, y, h, цвет, f }) {
    addLight(LIGHT, x, h, y, 15 * s, цвет!, 1 - f);
  },
  обломок({ x, y, h, dx, dy, f }) {
    // The tail follows 0.09 of a life behind the head: at 0.5 it is at 0.41. Until the head has
    // gone that far, the tail waits at the start instead of lying behind it.
    const tail = Math.max(0, f - 0.09);
    const fall = 10 * s;
    addStreak(
      BOLT,
      x + dx * tail * s,
      h - fall * tail,
      y + dy * tail * s,
      x + dx * f * s,
      h - fall * f,
      y + dy * f * s,
      4.5 * s,
      EMBER,
      1.3 * (1 - f),
    );
  },
  дым({ x, y, h, r, seed, f }) {
    setAge(f, seed);
    addLight(SMOKE, x, h + (4 + 10 * f) * s, y, r * (1 + 1.4 * f) * s, SMOKE_COLOUR, 0.5 * (1 - f));
  },
  мина({ x, y, age }) {
    addLight(LIGHT, x, 2 * s, y, 16 * s, MINE, 0.6 + 0.4 * Math.sin(age / 120));
  },
  колония({ x, y, h, r, цвет, age }) {
    // Its life is endless and `f` therefore always 1, so the fading in over 600 ms and the beat go
    // by `age`. The radius is taken as it is, without `s`.
    const lit = Math.min(1, age / 600);
    const beat = 0.85 + 0.15 * Math.sin(age / 260);
    addLight(LIGHT, x, h, y, 3 * r, цвет!, 0.6 * lit * beat);
    addLight(LIGHT, x, h, y, r, WHITE_HOT, lit);
  },
  волна({ x, y, h, r, seed, f }) {
    setAge(f, seed);
    addLight(RING, x, h + 4 * s, y, r * (0.4 + 1.6 * f) * s, SHOCK, 0.9 * (1 - f));
  },
};

/** A ship below half its strength smokes, below a quarter it burns. */
function addDamage(view: BattleViewState): void {
  const { now, living } = view;
  const t = now / 1000;
  // A weak renderer is spared the puffs and thereby their doubles; flames and embers are added all
  // the same.
  const maySmoke = !_б3Слабый() && now - view.дымВ > SMOKES_EVERY;
  if (maySmoke) view.дымВ = now;
  for (const { unit, h, opacity } of living) {
    const { hp, cx, cy, size } = unit;
    if (hp >= SMOKES_BELOW || opacity === 0) continue;
    if (maySmoke) {
      const aside = 0.2 * size * s;
      const x = cx + between(-aside, aside);
      // The loops over `эффекты` in `addGlows` are already done, so the puff first shows in the
      // next picture, once `ageDoubles` has given it an age. Its radius is left without `s`, which
      // the drawing of smoke multiplies in.
      const puff = addFrameDouble(view, 'дым', 1300, x, h, cy + between(-aside, aside));
      puff.r = 0.18 * size;
    }
    if (hp >= BURNS_BELOW) continue;
    const away = 0.15 * size * s;
    const x = cx + away * Math.sin(3 * t + cy);
    const y = cy + away * Math.cos(4 * t + cx);
    const flicker = 0.6 + 0.4 * Math.sin(23 * t + cx);
    addLight(LIGHT, x, h + 2 * s, y, 0.3 * size * s, FLAMES, 0.9 * flicker);
    // A fixed age keeps the fire from ever burning out; the moving seed alone changes it, by 8 a
    // second, starting over at 97.
    setAge(0.35, (8 * t) % 97);
    addLight(FIRE, x, h + 3 * s, y, 0.22 * size * s, FLAMES, 0.8);
    if (Math.random() >= EMBER_CHANCE) continue;
    const ember = addFrameDouble(view, 'обломок', 600, cx, h, cy);
    ember.dx = between(-25, 25);
    ember.dy = between(-25, 25);
  }
}

/**
 * For effects that have no node in the layer. The life must be finite, since no removal would ever
 * end an endless one.
 */
function addFrameDouble(
  view: BattleViewState,
  вид: EffectKind,
  жизнь: number,
  x: number,
  h: number,
  y: number,
): EffectDouble {
  const double = addDouble(view);
  double.вид = вид;
  double.жизнь = жизнь;
  double.x = x;
  double.y = y;
  double.h = h;
  return double;
}
