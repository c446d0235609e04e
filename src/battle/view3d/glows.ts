/** Everything that shines without a shape of its own: blasts, flashes, sparks, fires, shields. */
import { bindGlows, drawGlow, drawHoneycomb, drawRim } from '../../map/gpu/glow-pass';
import { _к3Цвет } from '../../map/gpu/vectors';
import { between } from '../chance';
import type { BattleUnit } from '../records';
import type { FramePlace } from './battle-place';
import { addDouble, type EffectDouble, type EffectKind } from './effect-doubles';
import { _б3Слабый } from './software-renderer';
import { type BattleViewState, type Colour, heightOf } from './view-state';

/** Of every shield, of ships and of worlds. */
const ЦВЕТ_ПОЛЯ: Colour = [1, 0.8, 0.26];
const FIREBALL: Colour = [1, 0.55, 0.18];
const WHITE_HOT: Colour = [1, 0.95, 0.8];
const FLASH: Colour = [0.85, 0.9, 1];
const EMBER: Colour = [1, 0.62, 0.3];
const SMOKE: Colour = [0.45, 0.45, 0.5];
const MINE: Colour = [1, 0.25, 0.2];
const MINE_CORE: Colour = [1, 0.8, 0.7];
const SHOCK: Colour = [1, 0.85, 0.5];
const SHIELD_HIT: Colour = [0.75, 0.95, 1];
const FIRE: Colour = [1, 0.45, 0.1];
const BURN = '#ffd27a';
export const SUN_HEIGHT = 160;
export const SUNLIGHT = '#ffd97a';
const SMOKES_EVERY = 220;
const SMOKES_BELOW = 0.5;
const BURNS_BELOW = 0.25;
const EMBER_CHANCE = 0.15;

/** Sizes of the battle's own effects are multiplied by it. */
let s = 1;

export function drawGlows(
  view: BattleViewState,
  units: readonly BattleUnit[],
  place: FramePlace | null,
  now: number,
): void {
  const { api, эффекты } = view;
  s = api.drawnShare;
  const t = now / 1000;
  bindGlows(view.камера!);
  const sun = api.светило();
  drawGlow(sun.x, SUN_HEIGHT, sun.y, 110, _к3Цвет(api.report.scene?.sunColor || SUNLIGHT), 0.9);
  for (const double of эффекты) {
    const age = now - double.т0;
    const f = double.жизнь === Infinity ? 1 : Math.min(1, age / double.жизнь);
    DRAW[double.вид]?.(double, f, age, view, place);
  }
  for (const unit of units) {
    if (unit.shield <= 0) continue;
    drawHoneycomb(
      unit.cx,
      heightOf(view, unit),
      unit.cy,
      0.95 * unit.size * s,
      ЦВЕТ_ПОЛЯ,
      0.55 + 0.45 * unit.shield,
    );
  }
  for (const { вид, u, т0, жизнь } of эффекты) {
    if (вид !== 'щит' || !u) continue;
    const f = Math.min(1, (now - т0) / жизнь);
    drawRim(u.cx, heightOf(view, u), u.cy, u.size * (0.85 + 0.15 * f) * s, SHIELD_HIT, 1.6 * (1 - f));
  }
  drawDamage(view, units, now);
  for (const { tgt, луч } of api.лучи().values()) {
    if (!tgt.active) continue;
    const colour = _к3Цвет(луч.style.getPropertyValue('--огонь') || BURN);
    drawGlow(tgt.cx, heightOf(view, tgt) + 2 * s, tgt.cy, (12 + 4 * Math.sin(30 * t)) * s, colour, 0.9);
  }
}

type Draw = (
  double: EffectDouble,
  f: number,
  age: number,
  view: BattleViewState,
  place: FramePlace | null,
) => void;

const DRAW: Partial<Record<EffectKind, Draw>> = {
  взрыв({ x, y, h, сила }, f) {
    const out = 1 - f;
    drawGlow(x, h + 4 * s, y, (20 + 60 * сила * f) * s, FIREBALL, 1.2 * out);
    drawGlow(x, h + 4 * s, y, (10 + 18 * сила * f) * s, WHITE_HOT, 1.4 * out * out);
  },
  вспышка({ x, y, h, r, цвет }, f) {
    drawGlow(x, h + 6 * s, y, r * (0.6 + 0.6 * f) * s, цвет ?? FLASH, 0.55 * (1 - f));
  },
  искра({ x, y, h, цвет, мал }, f) {
    drawGlow(x, h + 3 * s, y, (мал ? 8 : 14) * (0.6 + f) * s, цвет!, 1.1 * (1 - f));
  },
  дуло({ x, y, h, цвет }, f) {
    drawGlow(x, h + 3 * s, y, 12 * s, цвет!, 1 - f);
  },
  обломок({ x, y, h, dx, dy }, f) {
    drawGlow(x + dx * f * s, h + (2 - 10 * f) * s, y + dy * f * s, 3.5 * s, EMBER, 1.2 * (1 - f));
  },
  дым({ x, y, h, r }, f) {
    drawGlow(x, h + (4 + 10 * f) * s, y, r * (1 + 1.4 * f) * s, SMOKE, 0.35 * (1 - f));
  },
  мина({ x, y }, _f, age) {
    drawGlow(x, 2 * s, y, 10 * s, MINE, 0.9 * (0.6 + 0.4 * Math.sin(age / 120)));
    drawGlow(x, 2 * s, y, 4 * s, MINE_CORE, 1);
  },
  волна({ x, y, r }, f) {
    drawRim(x, 4 * s, y, r * (0.4 + 1.6 * f) * s, SHOCK, 0.8 * (1 - f));
  },
  купол({ узел }, _f, _age, { api }, place) {
    const strength = !узел || узел.classList.contains('broken') ? 0.25 : 0.7;
    const { FW, FH } = api;
    if (place) {
      const { цПл, центр, К, rП } = place;
      const x = FW / 2 + (цПл[0] - центр[0]) / К;
      const y = FH / 2 + (цПл[2] - центр[2]) / К;
      drawHoneycomb(x, (цПл[1] - центр[1]) / К, y, (1.12 * rП) / К, ЦВЕТ_ПОЛЯ, strength);
      return;
    }
    const disc = api.планета();
    if (disc) drawHoneycomb(disc.cx, -1.04 * disc.r, disc.cy, 1.12 * disc.r, ЦВЕТ_ПОЛЯ, strength);
  },
};

/** A ship below half its strength smokes, below a quarter it burns. */
function drawDamage(view: BattleViewState, units: readonly BattleUnit[], now: number): void {
  const t = now / 1000;
  const maySmoke = !_б3Слабый() && now - view.дымВ > SMOKES_EVERY;
  if (maySmoke) view.дымВ = now;
  for (const unit of units) {
    const { hp, cx, cy, size } = unit;
    if (hp >= SMOKES_BELOW) continue;
    const h = heightOf(view, unit);
    if (maySmoke) {
      const aside = 0.2 * size * s;
      const puff = addFrameDouble(
        view,
        'дым',
        1300,
        cx + between(-aside, aside),
        h,
        cy + between(-aside, aside),
      );
      puff.r = 0.18 * size;
    }
    if (hp >= BURNS_BELOW) continue;
    const away = 0.15 * size * s;
    const x = cx + away * Math.sin(3 * t + cy);
    const y = cy + away * Math.cos(4 * t + cx);
    drawGlow(x, h + 2 * s, y, 0.35 * size * s, FIRE, 0.9 * (0.6 + 0.4 * Math.sin(23 * t + cx)));
    if (Math.random() >= EMBER_CHANCE) continue;
    const ember = addFrameDouble(view, 'обломок', 600, cx, h, cy);
    ember.dx = between(-25, 25);
    ember.dy = between(-25, 25);
  }
}

function addFrameDouble(
  view: BattleViewState,
  вид: EffectKind,
  жизнь: number,
  x: number,
  h: number,
  y: number,
): EffectDouble {
  return Object.assign(addDouble(view), { вид, жизнь, x, y, h });
}
