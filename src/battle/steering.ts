/**
 * How ships move by themselves: the nose leads, so paths are arcs. Heavy ships come in, stop and turn their
 * broadside; medium ones weave around their station facing the enemy; light ones run past a target, break off and
 * come about.
 */
import { lengthOf } from '../rules/state';
import { along, degreesTo, radians, shortestTurn } from './angles';
import { pickRandom } from './chance';
import type { BattleField } from './field';
import type { BattleSide, BattleUnit, Point } from './records';

export interface Skirmish {
  readonly field: Pick<BattleField, 'FW' | 'FH' | 'drawnShare'>;
  readonly att: BattleSide;
  readonly def: BattleSide;
  /** Filled anew by every frame. */
  readonly onField?: BattleUnit[];
}

const BROADSIDE_EVERY = 800;
const FACING_EVERY = 400;
const BANK_PER_DEGREE = -3.2;
const STEEPEST_BANK = 24;
const LEVELLING = 0.86;
const LONGEST_AIM = 900;
const LONGEST_BREAK_OFF = 3000;

/** Where a ship makes for in this frame. */
const aim: Point = { x: 0, y: 0 };

/** The units on the field, the left side first. Who asks in every frame keeps a list to be filled. */
export function всеНаПоле(
  { att, def }: Pick<Skirmish, 'att' | 'def'>,
  into: BattleUnit[] = [],
): BattleUnit[] {
  // Emptied first, the list would have to grow again.
  into.length = addUnits(def, into, addUnits(att, into, 0));
  return into;
}

/** From that place of the list on; answers where the next ones go. */
function addUnits({ slots }: BattleSide, into: BattleUnit[], place: number): number {
  let next = place;
  for (const { unit } of slots) if (unit && unit.режим !== 'мёртв') into[next++] = unit;
  return next;
}

export function activeUnits(side: BattleSide): BattleUnit[] {
  const units: BattleUnit[] = [];
  for (const { unit } of side.slots) if (unit?.active) units.push(unit);
  return units;
}

/** One frame of `seconds`, at `time` milliseconds of battle time. */
export function движение(fight: Skirmish, time: number, seconds: number): void {
  if (seconds <= 0) return;
  const units = всеНаПоле(fight, fight.onField);
  for (const unit of units) {
    if (time < unit.задержка) continue;
    if (unit.режим === 'подход') approach(unit, fight.field, seconds);
    else {
      MANOEUVRES[unit.класс](unit, fight, units, time, seconds);
      keepApart(unit, units, fight.field, seconds);
      keepInside(unit, fight.field);
    }
    turn(unit, seconds);
  }
}

const MANOEUVRES: Readonly<
  Record<
    BattleUnit['класс'],
    (unit: BattleUnit, fight: Skirmish, units: readonly BattleUnit[], time: number, seconds: number) => void
  >
> = { тяжёлый: standBroadside, средний: weave, лёгкий: attackRun };

/** Both formations move toward each other. */
export function closeIn({ att, def }: Pick<Skirmish, 'att' | 'def'>, px: number): void {
  for (const [side, step] of [
    [att, px],
    [def, -px],
  ] as const) {
    for (const slot of side.slots) {
      slot.x += step;
      if (slot.unit) slot.unit.станция.x += step;
    }
  }
}

/** Turns the nose to a point; answers how long that takes in milliseconds. */
export function aimAt(unit: BattleUnit, x: number, y: number): number {
  const needed = shortestTurn(unit.курс, degreesTo(unit.cx, unit.cy, x, y));
  if (Math.abs(needed) < 3) return 0;
  unit.курсЦель = unit.курс + needed;
  return Math.min(LONGEST_AIM, (Math.abs(needed) / unit.turnRate) * 1000);
}

function approach(unit: BattleUnit, { FW }: Skirmish['field'], seconds: number): void {
  const { станция } = unit;
  headFor(unit, станция);
  forward(unit, seconds);
  const near = Math.max(8, unit.скорость * seconds * 1.5);
  const isInside = unit.size < unit.cx && unit.cx < FW - unit.size;
  if ((unit.класс === 'лёгкий' && isInside) || distance(unit, станция) < near) {
    unit.режим = 'бой';
    unit.active = true;
    unit.пересчёт = 0;
  }
}

function standBroadside(
  unit: BattleUnit,
  fight: Skirmish,
  _units: readonly BattleUnit[],
  time: number,
  seconds: number,
): void {
  if (time >= unit.пересчёт) {
    unit.пересчёт = time + BROADSIDE_EVERY;
    const enemy = nearestEnemy(unit, fight);
    if (enemy) {
      const toEnemy = degreesTo(unit.cx, unit.cy, enemy.cx, enemy.cy);
      const one = shortestTurn(unit.курс, toEnemy + 90);
      const other = shortestTurn(unit.курс, toEnemy - 90);
      unit.курсЦель = unit.курс + (Math.abs(one) <= Math.abs(other) ? one : other);
    }
  }
  slideTo(unit, unit.станция, 2, unit.скорость * 0.25 * seconds);
}

function weave(
  unit: BattleUnit,
  fight: Skirmish,
  _units: readonly BattleUnit[],
  time: number,
  seconds: number,
): void {
  const phase = time / 1000 + unit.фаза;
  const { scale } = unit.side;
  aim.x = unit.станция.x + Math.sin(0.9 * phase) * 36 * scale;
  aim.y = unit.станция.y + Math.sin(1.7 * phase) * 44 * scale;
  slideTo(unit, aim, 1, unit.скорость * 0.6 * seconds);
  if (time < unit.пересчёт) return;
  unit.пересчёт = time + FACING_EVERY;
  const enemy = nearestEnemy(unit, fight);
  if (enemy) unit.курсЦель = degreesTo(unit.cx, unit.cy, enemy.cx, enemy.cy);
}

function attackRun(
  unit: BattleUnit,
  fight: Skirmish,
  units: readonly BattleUnit[],
  time: number,
  seconds: number,
): void {
  if (!unit.цель || unit.цель.режим === 'мёртв') {
    unit.цель = leastHunted(unit, враги(unit, fight), units);
    startRun(unit);
  }
  headFor(unit, aimPoint(unit, fight.field, time, seconds));
  forward(unit, seconds);
}

function startRun(unit: BattleUnit): void {
  unit.заход = 'заход';
  unit.бок = unit.бок === 1 ? -1 : 1;
}

/** One of the three enemies that the fewest comrades hunt, the nearest first. */
function leastHunted(
  unit: BattleUnit,
  enemies: readonly BattleUnit[],
  units: readonly BattleUnit[],
): BattleUnit | null {
  const hunters = (enemy: BattleUnit) => {
    let count = 0;
    for (const { side, цель } of units) if (side === unit.side && цель === enemy) count++;
    return count;
  };
  const byLoad = enemies
    .map((enemy) => ({ enemy, load: hunters(enemy), far: between(unit, enemy) }))
    .sort((a, b) => a.load - b.load || a.far - b.far);
  return pickRandom(byLoad.slice(0, 3))?.enemy ?? null;
}

function aimPoint(unit: BattleUnit, field: Skirmish['field'], time: number, seconds: number): Point {
  const { цель, точка, станция } = unit;
  if (unit.заход === 'отход' && точка) {
    // The place may be taken by a ship that yields to none.
    const isOut = distance(unit, точка) < Math.max(20, unit.скорость * seconds * 2) || time >= unit.пересчёт;
    if (isOut) {
      startRun(unit);
      unit.цель = null;
    }
    return точка;
  }
  if (!цель) return станция;
  const { scale } = unit.side;
  const x = цель.cx - unit.cx;
  const y = цель.cy - unit.cy;
  const far = lengthOf(x, y) || 1;
  const nose = along(unit.курс);
  const isPassed = x * nose.x + y * nose.y < 0;
  // A big target holds others off: no nearer than that counts as a run too.
  const near = Math.max(40 * scale, contact(unit, цель, field) + 4);
  if (far < near || (isPassed && far < 160 * scale)) {
    const out = (170 + 90 * Math.random()) * scale;
    unit.заход = 'отход';
    unit.пересчёт = time + LONGEST_BREAK_OFF;
    unit.точка = вПоле(field, unit.cx + nose.x * out, unit.cy + nose.y * out, unit.size);
  }
  const aside = 70 * scale * unit.бок;
  aim.x = цель.cx - (y / far) * aside;
  aim.y = цель.cy + (x / far) * aside;
  return aim;
}

/** Those who already fight come first. */
function враги(unit: BattleUnit, { att, def }: Skirmish): BattleUnit[] {
  const side = unit.side === att ? def : att;
  const active = activeUnits(side);
  return active.length ? active : side.slots.flatMap((slot) => slot.unit ?? []);
}

function nearestEnemy(unit: BattleUnit, { att, def }: Skirmish): BattleUnit | null {
  let nearest: BattleUnit | null = null;
  let least = Infinity;
  for (const { unit: enemy } of (unit.side === att ? def : att).slots) {
    if (!enemy || (nearest?.active && !enemy.active)) continue;
    const far = between(unit, enemy);
    if (far >= least && nearest?.active === enemy.active) continue;
    nearest = enemy;
    least = far;
  }
  return nearest;
}

function keepApart(
  unit: BattleUnit,
  units: readonly BattleUnit[],
  field: Skirmish['field'],
  seconds: number,
): void {
  for (const other of units) {
    if (other === unit || other.режим !== 'бой') continue;
    const far = between(unit, other) || 1;
    const least = contact(unit, other, field);
    if (far >= least) continue;
    const push = ((least - far) * Math.min(0.5, seconds * 10)) / far;
    unit.cx += (unit.cx - other.cx) * push;
    unit.cy += (unit.cy - other.cy) * push;
  }
}

/** Ships nearer than this push each other away. */
function contact(unit: BattleUnit, other: BattleUnit, { drawnShare }: Skirmish['field']): number {
  return (unit.size + other.size) * 0.56 * drawnShare;
}

function keepInside(unit: BattleUnit, { FW, FH }: Skirmish['field']): void {
  const margin = unit.size * 0.5 + 2;
  unit.cx = within(FW, unit.cx, margin);
  unit.cy = within(FH, unit.cy, margin);
}

/** The bank follows from the turn made in the frame. */
function turn(unit: BattleUnit, seconds: number): void {
  const needed = shortestTurn(unit.курс, unit.курсЦель);
  if (Math.abs(needed) <= 0.1) {
    unit.крен *= LEVELLING;
    return;
  }
  const most = unit.turnRate * seconds;
  const made = Math.max(-most, Math.min(most, needed));
  unit.курс += made;
  unit.крен = Math.max(-STEEPEST_BANK, Math.min(STEEPEST_BANK, made * BANK_PER_DEGREE));
}

function headFor(unit: BattleUnit, { x, y }: Point): void {
  unit.курсЦель = degreesTo(unit.cx, unit.cy, x, y);
}

function forward(unit: BattleUnit, seconds: number): void {
  const way = unit.скорость * seconds;
  unit.cx += Math.cos(radians(unit.курс)) * way;
  unit.cy += Math.sin(radians(unit.курс)) * way;
}

/** Straight to a point, wherever the nose points. */
function slideTo(unit: BattleUnit, point: Point, closeEnough: number, most: number): void {
  const far = distance(unit, point);
  if (far <= closeEnough) return;
  const share = Math.min(far, most) / far;
  unit.cx += (point.x - unit.cx) * share;
  unit.cy += (point.y - unit.cy) * share;
}

function вПоле({ FW, FH }: Skirmish['field'], x: number, y: number, margin: number): Point {
  return { x: within(FW, x, margin), y: within(FH, y, margin) };
}

function within(size: number, at: number, margin: number): number {
  return Math.max(margin, Math.min(size - margin, at));
}

function distance(unit: BattleUnit, { x, y }: Point): number {
  return lengthOf(x - unit.cx, y - unit.cy);
}

function between(unit: BattleUnit, other: BattleUnit): number {
  return lengthOf(other.cx - unit.cx, other.cy - unit.cy);
}
