/**
 * The battle's effect nodes are never seen themselves. Each that comes into the world layer gets a double here, which
 * the frames draw: short effects for a time of their own, lasting ones as long as their node stays.
 */
import { _к3Цвет } from '../../map/gpu/vectors';
import { settings } from '../../rules/state';
import type { BattleUnit } from '../records';
import type { Effect, EffectClass, ShotInFlight } from '../view-api';
import { noteEvent } from './director';
import type { EffectDouble, EffectKind, TrackedUnit } from './view-records';
import { type BattleViewState, ON_PLANE, trackOf } from './view-state';

/**
 * In milliseconds, and for endless doubles alone: one with a life of its own runs it to the end,
 * whether its node is still there or not.
 */
const STAYS_WITHOUT_NODE = 150;
/** Shots fly so fast that only what they leave behind can be seen. */
export const BOLT_FADES = 200;
/**
 * In milliseconds, for a projectile whose style yields neither a duration nor a delay; a life of
 * zero flight would leave no shot to draw.
 */
const USUAL_FLIGHT = 500;
const BIG_SHIP = 46;
const LEAST_BLAST = 26;
const HIT_BELOW = 60;

const RICOCHET = _к3Цвет('#cfe8ff');
const WARP = _к3Цвет('#9fe8ff');
const LANDING = _к3Цвет('#ffe9b0');

/** The place about which is asked. */
const around = { x: 0, y: 0, radius: 0 };

type Fill = (double: EffectDouble, effect: Effect) => void;

const landing: Fill = (double, { r }) => {
  lasts(double, 'вспышка', 1200);
  double.r = Math.max(40, r);
  double.цвет = LANDING;
};
const shockRing: Fill = (double, { r }) => {
  lasts(double, 'волна', 1400);
  double.r = Math.max(30, r);
};

/**
 * A record over all of `EffectClass`, so a new class does not compile until it has an entry. Each
 * entry must call `lasts`: the kind it sets decides which step of `FURTHER` follows, and without a
 * life the double is retired at once.
 */
const KINDS: Readonly<Record<EffectClass, Fill>> = {
  'battle-explosion': (double, { also }) => {
    // The strength of 1.8 does more than enlarge the blast: anything above 1 is reported to the
    // director, however small the ship was.
    const isFinal = also === 'final';
    lasts(double, 'взрыв', isFinal ? 1100 : 750);
    double.сила = isFinal ? 1.8 : 1;
  },
  'battle-flash': (double, { r }) => {
    lasts(double, 'вспышка', 520);
    double.r = r;
  },
  'battle-hit-flash': (double, { colour }) => {
    lasts(double, 'искра', 320);
    double.цвет = _к3Цвет(colour);
  },
  'battle-rico': (double) => {
    lasts(double, 'искра', 260);
    double.цвет = RICOCHET;
    double.мал = true;
  },
  'battle-muzzle': (double, { colour }) => {
    lasts(double, 'дуло', 200);
    double.цвет = _к3Цвет(colour);
  },
  'battle-debris': (double, { dx, dy }) => {
    lasts(double, 'обломок', 900);
    double.dx = dx;
    double.dy = dy;
  },
  'battle-trail': (double) => {
    lasts(double, 'дым', 650);
    double.r = 6;
  },
  'battle-smoke': (double, { r }) => {
    lasts(double, 'дым', 1200);
    double.r = Math.max(8, r);
  },
  'warp-streak': (double, { also }) => {
    lasts(double, 'прыжок', 460);
    double.слева = also === 'from-left';
  },
  'warp-flash': (double) => {
    lasts(double, 'вспышка', 500);
    double.r = 38;
    double.цвет = WARP;
  },
  'sea-mine': (double) => lasts(double, 'мина', Infinity),
  'planet-dome': (double) => lasts(double, 'купол', Infinity),
  'landing-flash': landing,
  'colony-light': (double, { r, colour }) => {
    lasts(double, 'колония', Infinity);
    double.r = r;
    double.цвет = _к3Цвет(colour);
  },
  'landing-ring': shockRing,
  'prize-ring': shockRing,
  'battle-shot-wrap': (double, { colour, shot }) => {
    // An effect of this class must carry its shot, or this line throws. The flight is worked out
    // before the life, which outlasts it by `BOLT_FADES`: 300 ms of flight give a life of 500.
    const { aim, isMiss, projectile } = shot!;
    double.x1 = aim.x;
    double.y1 = aim.y;
    double.мс = flightOf(shot!);
    double.цвет = _к3Цвет(colour);
    double.промах = isMiss;
    double.ракеты = projectile.childElementCount;
    lasts(double, 'снаряд', double.мс + BOLT_FADES);
  },
};

/** Watches the layer's own children; those already there count too. */
export function watchEffects(view: BattleViewState): void {
  const { мир } = view.api;
  const observer = new MutationObserver((changes) => {
    // Changes arrive in batches after the script that made them, so a node may have left the layer
    // again by now. It still gets its double, which `forgetNode` then marks as removed.
    for (const { addedNodes, removedNodes } of changes) {
      for (let i = 0; i < addedNodes.length; i++) _б3НовыйУзел(view, addedNodes[i]);
      for (let i = 0; i < removedNodes.length; i++) forgetNode(view, removedNodes[i]);
    }
  });
  observer.observe(мир, { childList: true });
  view.life.signal.addEventListener('abort', () => observer.disconnect());
  // The observer reports only what changes after `observe`, so the children that are there already
  // must be walked through by hand.
  for (const node of мир.children) _б3НовыйУзел(view, node);
}

export function _б3НовыйУзел(view: BattleViewState, node: Node): void {
  const effect = view.api.effectOf(node);
  if (!effect) return;
  const double = addDouble(view);
  double.узел = effect.node;
  double.x = effect.x;
  double.y = effect.y;
  // The order matters: the place is set before this, because the search for a height needs it, and
  // the height before `FURTHER`, because the smoke of a blast copies it. An effect's own height
  // counts even when it is 0; only a missing one is looked up.
  KINDS[effect.kind](double, effect);
  double.h = effect.h ?? _б3ВысотаУ(view, double.x, double.y);
  FURTHER[double.вид]?.(view, double);
  view.узлы.set(node, double);
}

/** A new one at the end of the list, with no life yet. */
export function addDouble(view: BattleViewState): EffectDouble {
  // Doubles are reused, so whatever the last effect may have left must be reset here. Kind, place,
  // height, `x1`, `y1` and `мс` are not: the caller has to set those that its kind uses. `age` and
  // `f` stay stale until the next `ageDoubles`.
  const double = view.spare.pop() ?? blank();
  double.т0 = performance.now();
  double.жизнь = 0;
  double.seed = 97 * Math.random();
  double.снят = Infinity;
  double.узел = double.цвет = double.от = double.к = double.u = null;
  double.сила = double.r = double.dx = double.dy = double.ракеты = 0;
  double.мал = double.слева = double.промах = false;
  view.эффекты.push(double);
  return double;
}

export function ageDoubles({ эффекты, now }: BattleViewState): void {
  for (const double of эффекты) {
    double.age = now - double.т0;
    // The share of life that is over: 375 ms of 750 give 0.5. Endless doubles stay at 1, so
    // whatever draws them has to go by `age` instead.
    double.f = double.жизнь === Infinity ? 1 : Math.min(1, double.age / double.жизнь);
  }
}

export function retireDoubles(view: BattleViewState): void {
  const { эффекты, now } = view;
  // Closes the gaps in place and keeps the order: of a, b, c with b over, c moves to the second
  // place and the length becomes 2. `kept` never runs ahead of the loop, so no unread entry is
  // overwritten.
  let kept = 0;
  for (const double of эффекты) {
    if (isOver(double, now)) release(view, double);
    else эффекты[kept++] = double;
  }
  эффекты.length = kept;
}

export function _б3Ближний(view: BattleViewState, x: number, y: number, radius = 60): BattleUnit | null {
  // The question is left in `around`, where `squareOfWay` reads it. It stays there after the
  // return, and `nearestTrack` and `sizeAt` rely on that; another search in between would change
  // their answer.
  around.x = x;
  around.y = y;
  around.radius = radius;
  return nearestUnit(view);
}

function nearestUnit({ api }: BattleViewState): BattleUnit | null {
  let nearest: BattleUnit | null = null;
  // Squares are compared, which spares the roots. A ship exactly at the radius is not found, and
  // of two equally near the first one stays.
  let least = around.radius * around.radius;
  for (const unit of api.юниты()) {
    const far = squareOfWay(unit);
    if (far >= least) continue;
    least = far;
    nearest = unit;
  }
  return nearest;
}

/** At what height an effect belongs: that of the ship it befalls, even if that has just died. */
export function _б3ВысотаУ(view: BattleViewState, x: number, y: number): number {
  // If no ship is found within 70, the tracked ones are searched within 80 about the same place,
  // and failing that the effect gets the height of `ON_PLANE`.
  const living = _б3Ближний(view, x, y, 70);
  return (living ? trackOf(view, living) : nearestTrack(view)).h;
}

function nearestTrack({ следим }: BattleViewState): Pick<TrackedUnit, 'h'> {
  let nearest = ON_PLANE;
  let least = 80 * 80;
  for (const ship of следим.values()) {
    const far = squareOfWay(ship.unit);
    if (far >= least) continue;
    least = far;
    nearest = ship;
  }
  return nearest;
}

function squareOfWay({ cx, cy }: BattleUnit): number {
  const dx = cx - around.x;
  const dy = cy - around.y;
  return dx * dx + dy * dy;
}

const FURTHER: Partial<Record<EffectKind, (view: BattleViewState, double: EffectDouble) => void>> = {
  взрыв: (view, double) => {
    const { x, y, h, сила, т0 } = double;
    // The blast's own node gives no radius; the ship does. A ship of size 60 gives 60, one of size
    // 20 is raised to 26, and so is a place without a ship.
    double.r = Math.max(LEAST_BLAST, sizeAt(view, x, y));
    if (сила > 1 || double.r >= BIG_SHIP) noteEvent(view.реж, x, y, т0);
    // The smoke is a double without a node, ended by its life alone. With 2200 ms it outlasts the
    // blast of 750 or 1100, and a blast of radius 50 leaves smoke of radius 30.
    const smoke = addDouble(view);
    lasts(smoke, 'дым', 2200);
    smoke.x = x;
    smoke.y = y;
    smoke.h = h;
    smoke.r = 0.6 * double.r;
  },
  вспышка: (view, double) => {
    if (isHitFlash(double)) flashShield(view, double.x, double.y);
  },
  искра: (view, { x, y }) => {
    flashShield(view, x, y);
  },
  снаряд: (view, double) => {
    // The start is searched more narrowly than the aim. Either may remain null when no ship is
    // near enough.
    double.от = _б3Ближний(view, double.x, double.y, 40);
    double.к = _б3Ближний(view, double.x1, double.y1, 70);
  },
};

/** Those of arrivals and landings are small too, but have a colour of their own. */
export function isHitFlash({ r, цвет }: EffectDouble): boolean {
  return r < HIT_BELOW && !цвет;
}

/** Of the largest ship at the place, even if that has just died. */
function sizeAt(view: BattleViewState, x: number, y: number): number {
  // This search also sets `around` for the loop below. A dead ship of size 80 within 30 pixels
  // thus wins over a living one of size 30 that is nearer.
  let largest = _б3Ближний(view, x, y, 40)?.size ?? 0;
  for (const unit of view.следим.keys()) {
    if (unit.size > largest && squareOfWay(unit) < 30 * 30) largest = unit.size;
  }
  return largest;
}

function flashShield(view: BattleViewState, x: number, y: number): void {
  const unit = _б3Ближний(view, x, y, 50);
  if (!unit || unit.shield <= 0) return;
  const running = shieldFlashOf(view, unit);
  const flash = running ?? addDouble(view);
  lasts(flash, 'щит', 380);
  // One flash per ship, however many hits. It starts anew only when older than 250 ms: hits at 0,
  // 100 and 300 ms restart it once, at 300, so that steady fire doesn't hold it at its brightest.
  if (!running || flash.т0 + 250 < performance.now()) flash.т0 = performance.now();
  flash.u = unit;
}

function shieldFlashOf({ эффекты }: BattleViewState, unit: BattleUnit): EffectDouble | null {
  for (const double of эффекты) if (double.вид === 'щит' && double.u === unit) return double;
  return null;
}

/** The computed style costs a layout. */
function flightOf({ flight, projectile }: ShotInFlight): number {
  if (flight && !settings.reduceMotion) return flight;
  const { animationDuration, animationDelay } = getComputedStyle(projectile);
  return milliseconds(animationDuration) + milliseconds(animationDelay) || USUAL_FLIGHT;
}

/**
 * "0.4s" gives 400 and "250ms" gives 250. The test is for "ms", since both units end in "s"; text
 * without a number counts as 0.
 */
function milliseconds(time: string): number {
  const value = Number.parseFloat(time) || 0;
  return time.endsWith('ms') ? value : value * 1000;
}

function lasts(double: EffectDouble, вид: EffectKind, жизнь: number): void {
  double.вид = вид;
  double.жизнь = жизнь;
}

function forgetNode({ узлы }: BattleViewState, node: Node): void {
  const double = узлы.get(node);
  if (!double) return;
  // The double stays in the list and keeps its node; only the time is noted. The entry goes, so
  // that the same node can come back with a new double.
  double.снят = performance.now();
  узлы.delete(node);
}

function isOver({ т0, жизнь, снят }: EffectDouble, now: number): boolean {
  if (now - т0 >= жизнь) return true;
  // `снят` is Infinity while the node is there, which makes the difference minus Infinity and
  // keeps the double.
  return жизнь === Infinity && now - снят > STAYS_WITHOUT_NODE;
}

/** A node that is used again has a new double by now. */
function release({ узлы, spare }: BattleViewState, double: EffectDouble): void {
  if (double.узел && узлы.get(double.узел) === double) узлы.delete(double.узел);
  double.узел = null;
  spare.push(double);
}

/**
 * Runs only when the pool is empty. A new field that must start afresh for each effect has to be
 * reset in `addDouble` as well.
 */
function blank(): EffectDouble {
  return {
    вид: 'искра',
    x: 0,
    y: 0,
    h: 0,
    т0: 0,
    жизнь: 0,
    age: 0,
    f: 0,
    снят: Infinity,
    узел: null,
    seed: 0,
    сила: 0,
    r: 0,
    цвет: null,
    мал: false,
    dx: 0,
    dy: 0,
    слева: false,
    промах: false,
    x1: 0,
    y1: 0,
    мс: 0,
    ракеты: 0,
    от: null,
    к: null,
    u: null,
  };
}
