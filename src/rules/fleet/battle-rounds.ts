/**
 * The course of a round battle. Real battles and the computer players' trial battles on copies of ships run the same
 * functions; all chance comes from the random source in place.
 */
import {
  BATTLE_MAX_ROUNDS,
  BATTLE_PRESSURE_FROM,
  colonyTraitEff,
  PLANET_GUN_POWER,
  ЩИТ_КОРАБЛЕЙ,
} from '../content';
import { buildingEff, colonySpecEff } from '../economy';
import { type Colony, doctrineEff, type Player, pick, rnd } from '../state';
import { canFightOn, damageThroughArmor, livingShips, догоретьСпорам } from './battle-damage';
import { попаданиеВЖурнал, фазаЖурнала } from './battle-journal';
import type { BattleJournal, DefenceSnapshot } from './battle-records';
import {
  fireVolley,
  fleetAttackDefense,
  SHOT_SPREAD_MAX,
  SHOT_SPREAD_MIN,
  залпУпреждения,
} from './battle-volley';
import { shipArmorRating } from './blueprint-figures';
import type { Ship } from './fleet-records';

const PRESSURE_PER_ROUND = 0.07;
const DEFENCE_PER_PLANET_GUN = 60;
const BATTERY_HP_PER_DEFENCE = 3;
export const BATTERY_ATTACK_PER_DEFENCE = 0.6;
const ATTACK_PER_BATTERY_SHOT = 40;

/** The two sides as they stand. The lists are replaced as ships fall, so hand in copies. */
export interface RoundBattle {
  attackers: Ship[];
  defenders: Ship[];
  attacker: Player | null | undefined;
  defender: Player | null | undefined;
  journal?: BattleJournal | null;
  /** The defence of a colony whose guns join in. */
  defence?: number;
}

/** The longer a battle lasts, the harder everybody hits. */
export function battlePressure(round: number): number {
  return round > BATTLE_PRESSURE_FROM ? 1 + PRESSURE_PER_ROUND * (round - BATTLE_PRESSURE_FROM) : 1;
}

/** The volleys before the first round. They land as one: whoever falls in the first still fires in the second. */
export function preemptiveVolleys(battle: RoundBattle): void {
  фазаЖурнала(battle.journal, 'preempt');
  залпУпреждения(battle.attackers, battle.defenders, battle.attacker, battle.journal);
  залпУпреждения(battle.defenders, battle.attackers, battle.defender, battle.journal);
  dropFallen(battle);
}

/** Rounds until one side has nothing left to fight with, or until the last round. */
export function fightRounds(battle: RoundBattle, lastRound = BATTLE_MAX_ROUNDS): void {
  const { attacker, defender, journal, defence = 0 } = battle;
  for (
    let round = 1;
    round <= lastRound && canFightOn(battle.attackers) && canFightOn(battle.defenders);
    round++
  ) {
    фазаЖурнала(journal, 'round', round);
    const pressure = battlePressure(round);
    догоретьСпорам(battle.attackers, journal);
    догоретьСпорам(battle.defenders, journal);
    dropFallen(battle);
    fireVolley(battle.attackers, battle.defenders, attacker, pressure, 0, round, journal);
    fireVolley(battle.defenders, battle.attackers, defender, pressure, 0, round, journal);
    if (defence > 0) firePlanetGuns(battle.attackers, defence, pressure, journal);
    dropFallen(battle);
  }
}

/**
 * A fleet against a colony that only its own battery defends. The battery's `hp` falls; returns the ships left.
 * The battery fires once more in the round that silences it.
 */
export function duelWithBattery(
  fleet: readonly Ship[],
  attacker: Player | null | undefined,
  defence: number,
  battery: Pick<DefenceSnapshot, 'id' | 'hp'>,
  journal?: BattleJournal | null,
  lastRound = BATTLE_MAX_ROUNDS,
): Ship[] {
  const attack = defence * BATTERY_ATTACK_PER_DEFENCE;
  const shots = Math.max(1, Math.round(attack / ATTACK_PER_BATTERY_SHOT));
  let left = [...fleet];
  for (let round = 1; round <= lastRound && left.length && battery.hp > 0; round++) {
    фазаЖурнала(journal, 'round', round);
    const pressure = battlePressure(round);
    const { atk } = fleetAttackDefense(left, attacker);
    battery.hp = Math.max(0, battery.hp - atk * pressure * rnd(SHOT_SPREAD_MIN, SHOT_SPREAD_MAX));
    попаданиеВЖурнал(journal, battery, null, 'fleet');
    fireGuns(left, shots, (attack / shots) * pressure, battery, journal);
    left = livingShips(left);
  }
  return left;
}

/** Hit points of the battery that stands for a colony's defence. */
export function batteryHp(defence: number): number {
  return defence * BATTERY_HP_PER_DEFENCE;
}

/** Damage of a colony's mine field; 0 without one. */
export function mineFieldDamage(colony: Colony | null | undefined, owner: Player | null | undefined): number {
  return colony ? buildingEff(colony, 'mineDamage') * (1 + doctrineEff(owner, 'def')) : 0;
}

/** Total field of a colony's shield dome; 0 without one. */
export function domeField(colony: Colony | null | undefined, owner: Player | null | undefined): number {
  if (!colony) return 0;
  const bonus = doctrineEff(owner, 'def') + colonySpecEff(colony, 'def') + colonyTraitEff(colony, 'def');
  return Math.round(buildingEff(colony, 'shield') * (1 + bonus));
}

/** The warships that share the dome: those with the highest hull ids, which is not the order of size. */
export function shipsUnderDome(defenders: readonly Ship[]): Ship[] {
  return defenders
    .filter((ship) => !ship.colonizer && ship.hp > 0)
    .sort((a, b) => hullIdOf(b) - hullIdOf(a))
    .slice(0, ЩИТ_КОРАБЛЕЙ);
}

function hullIdOf(ship: Ship): number {
  return ship.blueprintSnapshot?.hullId ?? 0;
}

function firePlanetGuns(
  attackers: readonly Ship[],
  defence: number,
  pressure: number,
  journal?: BattleJournal | null,
): void {
  const shots = Math.max(1, Math.round(defence / DEFENCE_PER_PLANET_GUN));
  fireGuns(attackers, shots, (defence / shots) * PLANET_GUN_POWER * pressure, null, journal);
}

/** Shots from the ground go past shields and know no corrosion. */
function fireGuns(
  attackers: readonly Ship[],
  shots: number,
  power: number,
  source: Pick<DefenceSnapshot, 'id'> | null,
  journal?: BattleJournal | null,
): void {
  for (let i = 0; i < shots; i++) {
    const alive = livingShips(attackers);
    if (!alive.length) return;
    const target = pick(alive);
    target.hp -= damageThroughArmor(power * rnd(SHOT_SPREAD_MIN, SHOT_SPREAD_MAX), shipArmorRating(target));
    попаданиеВЖурнал(journal, target, source, 'planet');
  }
}

function dropFallen(battle: RoundBattle): void {
  battle.attackers = livingShips(battle.attackers);
  battle.defenders = livingShips(battle.defenders);
}
