/** One volley of one side at the other in the round battle, with the weapon habits of the eight races. */
import { type WeaponClass, type WeaponHabit, приёмОружия } from '../content';
import { colonyDefBonus } from '../economy';
import { type Colony, type Player, pick, rnd, weaponOf } from '../state';
import {
  damageThroughArmor,
  livingShips,
  РАЗЪЕДАНИЕ_ПРЕДЕЛ,
  бронеЗащита,
  нанестиУрон,
} from './battle-damage';
import type { BattleJournal } from './battle-records';
import { shipArmorRating } from './blueprint-figures';
import type { Ship } from './fleet-records';
import { shipAttackMult } from './ships';

const ПРИСПОСОБЛЕНИЕ_ЗА_РАУНД = 0.12;
const ПРИСПОСОБЛЕНИЕ_ПРЕДЕЛ = 0.6;
const КАРТЕЧЬ_ОСКОЛКОВ = 3;
/** Share of the shot that each shard carries. */
const КАРТЕЧЬ_ДОЛЯ = 0.5;
/** Share of the armour rating that a piercing shot ignores. */
const БРОНЕБОЙ_ПРОБОЙ = 0.55;
/** Share of the shot that settles on the target as spores. */
const СПОРЫ_ДОЛЯ = 0.35;
/** Share of the shot that strikes a second target. */
const ОСКОЛКИ_ДОЛЯ = 0.45;
const РАЗЪЕДАНИЕ_ЗА_ПОПАДАНИЕ = 0.1;
/** Bonus against a target below half its strength. */
const ДОБИВАНИЕ_ПРИБАВКА = 0.25;

/** Fire rate at which every weapon of a ship fires once a round. */
const ONE_SHOT_RATE = 4;

export const SHOT_SPREAD_MIN = 0.85;
export const SHOT_SPREAD_MAX = 1.15;

export interface Volley {
  shots: number;
  dmg: number;
  cls: WeaponClass;
}

/** A ship's volley in one round of the round battle. */
export function shipVolley(ship: Ship): Volley {
  const { weaponId, weaponCount } = ship.blueprintSnapshot;
  const weapon = weaponOf(weaponId ?? 0);
  const cls = weapon?.cls ?? 'laser';
  if (!weaponCount) return { shots: 0, dmg: 0, cls };
  const shots = Math.round((weaponCount * (weapon?.rate ?? ONE_SHOT_RATE)) / ONE_SHOT_RATE);
  return { shots: Math.max(1, shots), dmg: Math.max(0.1, weapon?.power ?? 0), cls };
}

/** The armed ships of the list; all of it when none is armed. */
export function pickVolleyTargets(alive: readonly Ship[]): readonly Ship[] {
  const armed = alive.filter(isArmed);
  return armed.length ? armed : alive;
}

export function isArmed(ship: Ship): boolean {
  return (ship.blueprintSnapshot?.weaponCount ?? 0) > 0;
}

/** Every ship of the list fires, also one that fell earlier in the round: the volleys of a round land as one. */
export function fireVolley(
  shooters: readonly Ship[],
  targets: readonly Ship[],
  player: Player | null | undefined,
  extra: number,
  extraRating: number,
  round = 1,
  journal?: BattleJournal | null,
): void {
  let eligible = pickVolleyTargets(livingShips(targets));
  const ratings = new Map(targets.map((ship) => [ship, shipArmorRating(ship)]));
  const armourOf = (ship: Ship) => бронеЗащита(ship, extraRating, ratings.get(ship));
  const hit = (target: Ship, damage: number, shooter: Ship) => {
    нанестиУрон(target, damage, journal, shooter);
    if (target.hp <= 0) eligible = pickVolleyTargets(livingShips(targets));
  };

  for (const shooter of shooters) {
    const { shots, dmg, cls } = shipVolley(shooter);
    if (!shots) continue;
    const habit = приёмОружия(shooter.blueprintSnapshot.weaponId);
    const multiplier = shipAttackMult(shooter, player) * extra * adaptation(habit, round);

    for (let i = 0; i < shots && eligible.length; i++) {
      const calculated = habit === 'расчёт';
      const target = calculated ? weakest(eligible) : pick(eligible);
      const spread = calculated ? 1 : rnd(SHOT_SPREAD_MIN, SHOT_SPREAD_MAX);
      const finishing =
        calculated && target.maxHp && target.hp < target.maxHp / 2 ? 1 + ДОБИВАНИЕ_ПРИБАВКА : 1;
      const shot = dmg * multiplier * spread * finishing;

      if (habit === 'картечь') {
        for (let shard = 0; shard < КАРТЕЧЬ_ОСКОЛКОВ && eligible.length; shard++) {
          const struck = pick(eligible);
          hit(struck, damageThroughArmor(shot * КАРТЕЧЬ_ДОЛЯ, armourOf(struck), cls), shooter);
        }
        continue;
      }

      const armour = armourOf(target) * (habit === 'бронебой' ? 1 - БРОНЕБОЙ_ПРОБОЙ : 1);
      if (habit === 'споры') target.споры = (target.споры ?? 0) + shot * СПОРЫ_ДОЛЯ;
      if (habit === 'разъедание') {
        target.разъедено = Math.min(РАЗЪЕДАНИЕ_ПРЕДЕЛ, (target.разъедено ?? 0) + РАЗЪЕДАНИЕ_ЗА_ПОПАДАНИЕ);
      }
      hit(target, damageThroughArmor(shot, armour, cls), shooter);

      if (habit === 'осколочное') {
        const others = livingShips(targets).filter((ship) => ship !== target);
        if (!others.length) continue;
        const second = pick(pickVolleyTargets(others));
        hit(second, damageThroughArmor(shot * ОСКОЛКИ_ДОЛЯ, armourOf(second), cls), shooter);
      }
    }
  }
}

/** The free volley of pre-emptive weapons before the first round; false when nobody carries one. */
export function залпУпреждения(
  shooters: readonly Ship[],
  targets: readonly Ship[],
  player: Player | null | undefined,
  journal?: BattleJournal | null,
): boolean {
  const early = shooters.filter((ship) => приёмОружия(ship.blueprintSnapshot?.weaponId) === 'упреждение');
  if (!early.length) return false;
  fireVolley(early, targets, player, 1, 0, 1, journal);
  return true;
}

/** What a fleet deals in a round without armour, its hit points, and the colony's defence. */
export function fleetAttackDefense(
  ships: readonly Ship[],
  player: Player | null | undefined,
  colony?: Colony | null,
): { atk: number; hp: number; def: number } {
  let atk = 0;
  let hp = 0;
  for (const ship of ships) {
    const { shots, dmg } = shipVolley(ship);
    atk += shots * dmg * shipAttackMult(ship, player);
    hp += ship.hp;
  }
  return { atk, hp, def: colony ? colonyDefBonus(colony) : 0 };
}

function adaptation(habit: WeaponHabit | null | undefined, round: number): number {
  if (habit !== 'приспособление') return 1;
  return 1 + Math.min(ПРИСПОСОБЛЕНИЕ_ПРЕДЕЛ, ПРИСПОСОБЛЕНИЕ_ЗА_РАУНД * (round - 1));
}

function weakest(ships: readonly Ship[]): Ship {
  let found = ships[0];
  for (const ship of ships) if (ship.hp < found.hp) found = ship;
  return found;
}
