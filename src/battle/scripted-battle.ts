/**
 * A report of an old save tells how many ships each side lost, not how. Such a battle is staged: the ships fight on
 * their own, and the recorded number of them die at a steady pace.
 */
import { t } from '../lang';
import { shortestTurn } from './angles';
import { afterBattleTime, type Battle, setPhase } from './battle';
import { between, pickRandom, shuffleInPlace } from './chance';
import { killOne } from './damage';
import { fireAt, missBy, prepareShot } from './flying-shots';
import type { OwnReport } from './own-side';
import type { BattleSide, BattleUnit } from './records';
import { activeUnits, aimAt } from './steering';
import type { ShotSource } from './view-api';

const DEATHS_SHOWN = 14;
const FIRST_DEATH = 2000;
const SHOT_EVERY = 160;
const SLOW_MOTION = 0.45;
const SLOW_FROM_END = 900;
const SLOW_UNTIL_END = 40;
const MISS_CHANCE = 0.28;
const SATELLITE_CHANCE = 0.3;
/** A turn of the nose below this many milliseconds is not waited for. */
const SHORTEST_AIM = 40;
const LIGHT_RANGE = 260;

/** By how many ships the report says a side has shrunk. */
export function lossesOf(report: OwnReport): { lostAtt: number; lostDef: number } {
  return {
    lostAtt: Math.min(report.destroyedAtt ?? 0, report.attackerShips.length),
    lostDef: Math.min(report.destroyedDef ?? 0, report.defenderShips.length),
  };
}

export interface StagedDeaths {
  readonly killShown: number;
  readonly stepMs: number;
  readonly battleDuration: number;
}

export function stagedDeaths(report: OwnReport): StagedDeaths {
  const { lostAtt, lostDef } = lossesOf(report);
  const killShown = Math.min(lostAtt + lostDef, DEATHS_SHOWN);
  const stepMs = killShown ? Math.max(320, Math.min(700, 4200 / killShown)) : 0;
  return { killShown, stepMs, battleDuration: Math.max(7000, FIRST_DEATH + killShown * stepMs + 1200) };
}

export function stageBattle(battle: Battle): void {
  const { clock, report, battleDuration } = battle;
  const { killShown, stepMs } = stagedDeaths(report);
  const { lostAtt, lostDef } = lossesOf(report);
  const deaths = shuffleInPlace([
    ...Array<BattleSide>(lostAtt).fill(battle.att),
    ...Array<BattleSide>(lostDef).fill(battle.def),
  ]);
  for (let i = 0; i < killShown; i++) {
    afterBattleTime(battle, FIRST_DEATH + i * stepMs, () => killOne(battle, deaths[i], false));
  }
  const shots = Math.floor((battleDuration - 500) / SHOT_EVERY);
  for (let i = 0; i < shots; i++) {
    afterBattleTime(battle, 250 + i * SHOT_EVERY + between(0, 60), () => {
      spawnShot(battle, Math.random() < 0.5 ? battle.att : battle.def);
    });
  }
  afterBattleTime(battle, 800, () => setPhase(battle, t('battle.volley')));
  afterBattleTime(battle, 0.62 * battleDuration, () => setPhase(battle, t('battle.escalation')));
  // The last blow is seen in slow motion.
  afterBattleTime(battle, battleDuration - SLOW_FROM_END, () => {
    clock.speed = SLOW_MOTION;
  });
  afterBattleTime(battle, battleDuration - SLOW_UNTIL_END, () => {
    clock.speed = 1;
  });
}

/** One shot of a side, or of the other one when nobody here is ready. */
function spawnShot(battle: Battle, wanted: BattleSide): void {
  const { att, def, report, field, satSources } = battle;
  const other = wanted === att ? def : att;
  const ready = activeUnits(wanted).filter(готовСтрелять);
  const side = ready.length ? wanted : other;
  const shooters = ready.length ? ready : activeUnits(other).filter(готовСтрелять);
  const enemy = side === att ? def : att;
  const active = activeUnits(enemy);
  const targets = active.length
    ? active
    : enemy.slots.flatMap(({ unit }) => (unit && unit.cx > 0 && unit.cx < field.FW ? unit : []));
  const satellite =
    side.обороняется && satSources.length && Math.random() < SATELLITE_CHANCE ? pickRandom(satSources) : null;
  const src = satellite ?? pickRandom(shooters);
  const tgt = src && targetOf(src, targets);
  if (!src || !tgt) return;
  const own = side === att ? report.attackerWeaponType : report.defenderWeaponType;
  const shot = prepareShot(battle, src, tgt, satellite ? 'laser' : own);
  if (Math.random() < MISS_CHANCE) missBy(shot, between(70, 160));
  const turning = src.snap && src.класс !== 'тяжёлый' ? aimAt(src, shot.aim.x, shot.aim.y) : 0;
  if (turning > SHORTEST_AIM) afterBattleTime(battle, turning, fireAt, shot);
  else fireAt(shot);
}

/** A light ship fires at the one it hunts, any other at one of the nearest two. */
function targetOf(src: BattleUnit | ShotSource, targets: readonly BattleUnit[]): BattleUnit | undefined {
  if (src.snap && src.класс === 'лёгкий' && src.цель && targets.includes(src.цель)) return src.цель;
  const far = (unit: BattleUnit) => Math.hypot(unit.cx - src.cx, unit.cy - src.cy);
  return pickRandom([...targets].sort((a, b) => far(a) - far(b)).slice(0, 2));
}

function готовСтрелять(unit: BattleUnit): boolean {
  if (!unit.active || unit.режим !== 'бой') return false;
  const { класс, цель, курс, курсЦель, side } = unit;
  if (класс !== 'лёгкий') {
    return Math.abs(shortestTurn(курс, курсЦель)) < (класс === 'тяжёлый' ? 35 : 40);
  }
  if (!цель || цель.режим === 'мёртв') return false;
  return Math.hypot(цель.cx - unit.cx, цель.cy - unit.cy) < LIGHT_RANGE * side.scale;
}
