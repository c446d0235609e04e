/** Shows what the record of a battle holds: by its exact tape, or round after round. */
import { msg, t } from '../lang';
import { type FighterName, type ReplayFrame, type TapeEvent, weaponVisualType } from '../rules/fleet';
import {
  afterBattleTime,
  type Battle,
  type Found,
  type ShipState,
  setPhase,
  updateCounters,
  найтиНаПоле,
} from './battle';
import { layMine, setShield, обновитьКупол } from './dome';
import { вспышка } from './effects';
import { checkBurning, killOne } from './hits';
import type { BattleSide, BattleUnit } from './records';
import { beyond, fireAt, LANDS_WITHIN_STEP, погаситьВсеЛучи } from './shots';
import {
  flightTime,
  replayFrameOfRound,
  SHOTS_PER_ROUND,
  shownRound,
  type TapePlayback,
  лентаТик,
  шагЛенты,
} from './tape';
import { clearReserveEls, share, showHp, spawnUnit } from './units';
import type { ShotSource } from './view-api';

const MISSES_PER_FRAME = 12;
const HIT_FLASH = 0.35;

/** One frame of a battle with a tape; answers whether the tape has come to its end in it. */
export function playTape(battle: Battle, playback: TapePlayback): boolean {
  const tick = лентаТик(playback, battle.clock.clock);
  if (tick < 0 || playback.лентаКончилась) return false;
  const { events, roundPlayed } = шагЛенты(playback, tick);
  for (const event of events) лентаСобытиеВКадр(battle, playback, event);
  if (roundPlayed) {
    playback.лентаВыстреловВРаунде = 0;
    markFrame(battle, replayFrameOfRound(battle.report.replay, playback.лентаРаунд));
  }
  if (events.length) settle(battle);
  setPhase(battle, msg('battle.round', { n: shownRound(tick) }));
  return playback.лентаКончилась;
}

function лентаСобытиеВКадр(battle: Battle, playback: TapePlayback, event: TapeEvent): void {
  switch (event.тип) {
    case 'выстрел':
      if (playback.лентаВыстреловВРаунде++ < SHOTS_PER_ROUND) showTapeShot(battle, playback, event);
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
  { t: tick, от, по, оружие, доT, промах }: Extract<TapeEvent, { тип: 'выстрел' }>,
): void {
  const src = найтиНаПоле(battle, от)?.unit;
  const tgt = найтиНаПоле(battle, по)?.unit;
  if (!src || !tgt) return;
  fireAt(battle, {
    src,
    tgt,
    aim: aimOf(src, tgt, промах ? tick : null),
    isMiss: промах,
    wtype: weaponVisualType(оружие),
    flight: flightTime(playback, tick, доT ?? 0),
  });
}

/** Misses go past their target by distances that differ from one `number` to the next. */
function aimOf(src: BattleUnit | ShotSource, tgt: BattleUnit, miss: number | null) {
  return miss === null ? { x: tgt.cx, y: tgt.cy } : beyond(src, tgt, 70 + ((37 * miss) % 90));
}

/** Shows the shots of one phase; they land when `применитьРаунд` shows what they did. */
export function показатьКадрЗаписи(battle: Battle, frame: ReplayFrame): void {
  setPhase(battle, phaseCaption(frame));
  погаситьВсеЛучи(battle);
  let shown = 0;
  for (const hit of frame.hits) {
    if (shown >= SHOTS_PER_ROUND) break;
    const target = найтиНаПоле(battle, hit.id);
    if (!target) continue;
    if (hit.kind === 'mine') {
      const mine = layMine(battle, target.unit.cx, target.unit.cy);
      afterBattleTime(battle, LANDS_WITHIN_STEP * battle.шагПовтора, () => mine.remove());
      continue;
    }
    const src = sourceOf(battle, hit, target, shown);
    if (!src) continue;
    const weapon = hit.kind === 'fleet' ? src.snap?.weaponId : hit.weaponId;
    fireAt(battle, {
      src,
      tgt: target.unit,
      aim: aimOf(src, target.unit, null),
      isMiss: false,
      wtype: weaponVisualType(weapon),
    });
    shown++;
  }
  showMisses(battle, frame);
}

function showMisses(battle: Battle, { промахи = [] }: ReplayFrame): void {
  let shown = 0;
  for (const miss of промахи) {
    if (shown >= MISSES_PER_FRAME) return;
    const src = найтиНаПоле(battle, miss.from)?.unit;
    const tgt = найтиНаПоле(battle, miss.id)?.unit;
    if (!src || !tgt) continue;
    const wtype = weaponVisualType(miss.weaponId);
    fireAt(battle, { src, tgt, aim: aimOf(src, tgt, shown), isMiss: true, wtype });
    shown++;
  }
}

function phaseCaption({ phase, round }: ReplayFrame): string {
  if (phase === 'round') return msg('battle.round', { n: round });
  return t(phase === 'opening' ? 'battle.minefield' : 'battle.preempt');
}

/** A colony's fire without a ship behind it comes from its satellites, in turn. */
function sourceOf(
  battle: Battle,
  { from, kind }: ReplayFrame['hits'][number],
  target: Found,
  shown: number,
): BattleUnit | ShotSource | undefined {
  const shooter = найтиНаПоле(battle, from)?.unit;
  if (shooter) return shooter;
  if (kind === 'planet') return battle.satSources[shown % Math.max(1, battle.satSources.length)];
  if (kind !== 'fleet') return undefined;
  const others = target.side === battle.att ? battle.def : battle.att;
  return others.slots.find(({ unit }) => unit?.active && !unit.snap.colonizer)?.unit ?? undefined;
}

export function применитьРаунд(battle: Battle, frame: ReplayFrame, index: number): void {
  markFrame(battle, index);
  // A ship that comes in for a fallen one must show what this very phase has left of it.
  for (const { id, hp, shield } of frame.hits) battle.состоянияБоя.set(id, { hp, shield });
  for (const { id, hp, shield } of frame.hits) применитьПопадание(battle, id, { hp, shield });
  settle(battle);
}

/** Lets an outside observer follow the playback. */
function markFrame({ page }: Battle, index: number): void {
  if (index >= 0) page.root.dataset.replayFrame = String(index);
}

function применитьПопадание(battle: Battle, id: FighterName, left: ShipState): void {
  battle.состоянияБоя.set(id, left);
  const found = найтиНаПоле(battle, id);
  if (!found) return;
  const { unit, side, slot } = found;
  unit.hp = share(left.hp, unit.snap.maxHp);
  showHp(unit);
  const whole = unit.snap.shield ?? 0;
  if (whole > 0) setShield(battle, unit, left.shield / whole);
  if (left.hp <= 0) {
    killOne(battle, side, false, slot);
    return;
  }
  вспышка(battle, unit.cx, unit.cy, HIT_FLASH);
  checkBurning(battle, unit);
}

/** After hits: ships from the reserve take the places of the fallen, and the counts follow. */
function settle(battle: Battle): void {
  const { report, att, def } = battle;
  refill(battle, att, report.attackerShips);
  refill(battle, def, report.defenderShips);
  обновитьКупол(battle);
  updateCounters(battle);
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
