/** Shows what the record of a battle holds: by its exact tape, or round after round. */
import { msg, t } from '../lang';
import {
  type FighterName,
  type ReplayFrame,
  type ReplayHit,
  type TapeEvent,
  weaponVisualType,
} from '../rules/fleet';
import {
  afterBattleTime,
  type Battle,
  type ShipState,
  setPhase,
  type TakenSlot,
  updateCounters,
  найтиНаПоле,
} from './battle';
import { checkBurning, killOne } from './damage';
import { layMine, setShield, обновитьКупол } from './dome';
import { вспышка } from './effect-nodes';
import { fireAt, LANDS_WITHIN_STEP, missBy, prepareShot, type Shot, погаситьВсеЛучи } from './flying-shots';
import type { BattleSide, BattleUnit } from './records';
import { activeUnits } from './steering';
import {
  flightTime,
  isShotShown,
  replayFrameOfRound,
  SHOTS_PER_ROUND,
  shownRound,
  type TapePlayback,
  type TapeShot,
  лентаТик,
  шагЛенты,
} from './tape';
import { clearReserveEls, share, showHp, spawnUnit } from './units';
import type { ShotSource } from './view-api';

const MISSES_PER_FRAME = 12;
const SHORTEST_FLIGHT = 60;
const HIT_FLASH = 0.35;
/** Of the time in which the shots of a frame land. */
const VOLLEY_TAKES = 0.6;
const SHOTS_OF_ONE = 2;
/** Of a replay step; after the last frame nothing else waits. */
const DEATHS_TAKE = 0.3;
const LAST_DEATHS_TAKE = 0.9;

/** One frame of a battle with a tape; answers whether the tape has come to its end in it. */
export function playTape(battle: Battle, playback: TapePlayback): boolean {
  const tick = лентаТик(playback, battle.clock.clock);
  if (tick < 0 || playback.лентаКончилась) return false;
  const { events, roundPlayed } = шагЛенты(playback, tick);
  if (events.length) showEvents(battle, playback, events);
  if (roundPlayed) {
    playback.лентаВыстреловВРаунде = 0;
    markFrame(battle, replayFrameOfRound(battle.report.replay, playback.лентаРаунд));
  }
  const round = shownRound(tick);
  if (round !== playback.captioned) setPhase(battle, msg('battle.round', { n: round }));
  playback.captioned = round;
  return playback.лентаКончилась;
}

function showEvents(battle: Battle, playback: TapePlayback, events: readonly TapeEvent[]): void {
  const canBeSeen = ({ от, по }: TapeShot) =>
    Boolean(найтиНаПоле(battle, от)?.unit.active && найтиНаПоле(battle, по)?.unit.active);
  for (const event of events) лентаСобытиеВКадр(battle, playback, event, canBeSeen);
  settle(battle);
}

function лентаСобытиеВКадр(
  battle: Battle,
  playback: TapePlayback,
  event: TapeEvent,
  canBeSeen: (shot: TapeShot) => boolean,
): void {
  switch (event.тип) {
    case 'выстрел':
      if (isShotShown(playback, event, canBeSeen)) showTapeShot(battle, playback, event);
      break;
    case 'попал':
      применитьПопадание(battle, event.по, { hp: event.hp, shield: event.щит });
      break;
    case 'гибель':
      применитьПопадание(battle, event.по, { hp: 0, shield: 0 });
  }
}

function showTapeShot(
  battle: Battle,
  playback: TapePlayback,
  { t: tick, от, по, оружие, доT, промах }: TapeShot,
): void {
  const src = найтиНаПоле(battle, от)?.unit;
  const tgt = найтиНаПоле(battle, по)?.unit;
  if (!src || !tgt) return;
  const shot = prepareShot(battle, src, tgt, weaponVisualType(оружие));
  if (промах) missBy(shot, missDistance(tick));
  shot.flight = Math.max(SHORTEST_FLIGHT, flightTime(playback, tick, доT ?? 0));
  fireAt(shot);
}

/** Differs from one `number` to the next. */
function missDistance(number: number): number {
  return 70 + ((37 * number) % 90);
}

/**
 * Shows the shots of one phase. They leave one after another and land together, when `применитьРаунд` shows what they
 * did.
 */
export function показатьКадрЗаписи(battle: Battle, frame: ReplayFrame): void {
  setPhase(battle, phaseCaption(frame));
  погаситьВсеЛучи(battle);
  const volley: Shot[] = [];
  const fired = new Map<unknown, number>();
  for (const hit of frame.hits) {
    if (volley.length >= SHOTS_PER_ROUND) break;
    const target = найтиНаПоле(battle, hit.id);
    if (!target) continue;
    if (hit.kind === 'mine') {
      const mine = layMine(battle, target.unit.cx, target.unit.cy);
      afterBattleTime(battle, LANDS_WITHIN_STEP * battle.шагПовтора, () => mine.remove());
      continue;
    }
    const src = sourceOf(battle, hit, target, fired);
    if (!src) continue;
    fired.set(src, (fired.get(src) ?? 0) + 1);
    const weapon = hit.kind === 'fleet' ? src.snap?.weaponId : hit.weaponId;
    volley.push(prepareShot(battle, src, target.unit, weaponVisualType(weapon)));
  }
  const landsAfter = LANDS_WITHIN_STEP * battle.шагПовтора;
  volley.forEach((shot, i) => {
    const wait = (i / volley.length) * VOLLEY_TAKES * landsAfter;
    shot.flight = landsAfter - wait;
    afterBattleTime(battle, wait, fireAt, shot);
  });
  showMisses(battle, frame);
}

function showMisses(battle: Battle, { промахи = [] }: ReplayFrame): void {
  let shown = 0;
  for (const miss of промахи) {
    if (shown >= MISSES_PER_FRAME) return;
    const src = найтиНаПоле(battle, miss.from)?.unit;
    const tgt = найтиНаПоле(battle, miss.id)?.unit;
    if (!src || !tgt) continue;
    const shot = prepareShot(battle, src, tgt, weaponVisualType(miss.weaponId));
    missBy(shot, missDistance(shown));
    fireAt(shot);
    shown++;
  }
}

function phaseCaption({ phase, round }: ReplayFrame): string {
  if (phase === 'round') return msg('battle.round', { n: round });
  return t(phase === 'opening' ? 'battle.minefield' : 'battle.preempt');
}

/**
 * The record names one of those who fired at a ship, and in a large battle most of them have no place on the field:
 * a comrade fires then, the one that has fired least. A colony's fire comes from its satellites.
 */
function sourceOf(
  battle: Battle,
  { from, kind }: ReplayFrame['hits'][number],
  target: TakenSlot,
  fired: ReadonlyMap<unknown, number>,
): BattleUnit | ShotSource | undefined {
  const shooter = найтиНаПоле(battle, from)?.unit;
  if (shooter && (fired.get(shooter) ?? 0) < SHOTS_OF_ONE) return shooter;
  const others = target.unit.side === battle.att ? battle.def : battle.att;
  let idlest: BattleUnit | ShotSource | undefined;
  let least = Infinity;
  for (const one of kind === 'planet' ? battle.satSources : activeUnits(others)) {
    const times = fired.get(one) ?? 0;
    if (one.snap?.colonizer || times >= least) continue;
    idlest = one;
    least = times;
  }
  return idlest ?? shooter;
}

export function применитьРаунд(battle: Battle, frame: ReplayFrame, index: number): void {
  markFrame(battle, index);
  // A ship that comes in for a fallen one must show what this very phase has left of it.
  for (const { id, hp, shield } of frame.hits) battle.состоянияБоя.set(id, { hp, shield });
  const apply = ({ id, hp, shield }: ReplayHit) => применитьПопадание(battle, id, { hp, shield });
  const dying = frame.hits.filter(({ id, hp }) => hp <= 0 && найтиНаПоле(battle, id));
  for (const hit of frame.hits) if (!dying.includes(hit)) apply(hit);
  settle(battle);
  // Many deaths follow one another instead of being a single flash.
  const take = index === battle.report.replay.length - 1 ? LAST_DEATHS_TAKE : DEATHS_TAKE;
  dying.forEach((hit, i) => {
    afterBattleTime(battle, (i / dying.length) * take * battle.шагПовтора, () => {
      apply(hit);
      settle(battle);
    });
  });
}

/** Lets an outside observer follow the playback. */
function markFrame({ page }: Battle, index: number): void {
  if (index >= 0) page.root.dataset.replayFrame = String(index);
}

function применитьПопадание(battle: Battle, id: FighterName, left: ShipState): void {
  battle.состоянияБоя.set(id, left);
  const slot = найтиНаПоле(battle, id);
  if (!slot) return;
  const { unit } = slot;
  unit.hp = share(left.hp, unit.snap.maxHp);
  showHp(unit);
  const whole = unit.snap.shield ?? 0;
  if (whole > 0) setShield(battle, unit, left.shield / whole);
  if (left.hp <= 0) {
    killOne(battle, unit.side, false, slot);
    return;
  }
  вспышка(battle, unit.cx, unit.cy, HIT_FLASH);
  checkBurning(battle, unit);
}

/** After hits: ships from the reserve take the places of the fallen, and the counts follow. */
function settle(battle: Battle): void {
  const { report, att, def } = battle;
  const shown = att.losses + def.losses;
  refill(battle, att, report.attackerShips);
  refill(battle, def, report.defenderShips);
  обновитьКупол(battle);
  if (att.losses + def.losses !== shown) updateCounters(battle);
}

/** Ships can also die in the reserve, unseen. */
function refill(battle: Battle, side: BattleSide, ships: readonly BattleUnit['snap'][]): void {
  const isAlive = ({ id, hp }: BattleUnit['snap']) => (battle.состоянияБоя.get(id)?.hp ?? hp) > 0;
  side.reserve = side.reserve.filter(isAlive);
  side.losses = ships.filter((ship) => !isAlive(ship)).length;
  for (const slot of side.slots) {
    if (slot.unit || !side.reserve.length) continue;
    spawnUnit(battle, side, slot, side.reserve.shift()!, true);
  }
  clearReserveEls(side);
}
