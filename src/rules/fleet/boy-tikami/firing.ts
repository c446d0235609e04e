/** Every mount that is ready fires at a fighter in range. */
import type { Combat, CombatFighter, CombatMount } from './combat-records';
import { distanceSquared, hashOfFive } from './integer-math';
import { nearestEnemy, weakestEnemy } from './positions';
import { scheduleShot, takeShot } from './shots';

/** Marks the draw of the damage among the draws of a shot. */
const DAMAGE_DRAW = 2;
/**
 * Rolls run from 850 to 1150 thousandths, so their middle matches the fixed 1000 used without
 * spread.
 */
const LEAST_ROLL = 850;
const ROLLS = 301;
const LONGEST_STREAK = 3;
const STREAK_BONUS = 5;
/** How much longer than its range takes a projectile may fly. */
const FLIGHT_RESERVE = 12;

/**
 * Firing takes no hit points, as even the quickest shot lands a tick later, so a fighter's place
 * in the list doesn't decide whether it gets to fire.
 */
export function fireMounts(combat: Combat): void {
  const { fighters } = combat;
  for (let i = 0; i < fighters.length; i++) {
    if (fighters[i].hp > 0) fireFighter(combat, fighters[i]);
  }
}

function fireFighter(combat: Combat, fighter: CombatFighter): void {
  const { t } = combat;
  // Mounts of one kind choose alike within a tick, so the choice is made once.
  let chosenFor: CombatMount['weapon'] | null = null;
  let choice: CombatFighter | null = null;
  const { mounts } = fighter;
  for (let i = 0; i < mounts.length; i++) {
    const mount = mounts[i];
    if (t < mount.ready) continue;
    const { weapon } = mount;
    let target = mount.lastTarget;
    // A mount stays with its last target while that one lives and is in range, even if another
    // enemy comes nearer.
    if (!target || target.hp <= 0 || !inRange(fighter, target, weapon.range)) {
      if (chosenFor !== weapon) {
        const choose = weapon.effect === 'execute' ? weakestEnemy : nearestEnemy;
        choice = choose(combat, fighter, weapon.range);
        chosenFor = weapon;
      }
      target = choice;
    }
    if (!target) continue;
    // The phase counts from the first ready tick with a target: phase 4 at tick 10 holds fire
    // until 14, and the target is chosen afresh then.
    if (!mount.armed) {
      mount.armed = true;
      mount.ready = Math.max(mount.ready, t + mount.phase);
      if (mount.ready > t) continue;
    }
    fire(combat, fighter, mount, target);
  }
}

function fire(combat: Combat, fighter: CombatFighter, mount: CombatMount, target: CombatFighter): void {
  const { t, result } = combat;
  const { weapon, index, seq } = mount;
  // Has to come before lastTarget is overwritten and before rawDamage reads the streak. The first
  // shot at a new target has streak 0, the fourth and later ones 3.
  mount.streak = mount.lastTarget === target ? Math.min(LONGEST_STREAK, mount.streak + 1) : 0;
  mount.lastTarget = target;

  const shot = takeShot(
    combat,
    ++combat.lastShot,
    fighter,
    target,
    index,
    seq,
    weapon,
    rawDamage(combat, fighter, mount),
  );
  if (weapon.speed) {
    shot.fired = t;
    // Range 500 at speed 30 gives 17 ticks, plus 12 in reserve.
    shot.expires = t + Math.ceil(weapon.range / weapon.speed) + FLIGHT_RESERVE;
    shot.x = fighter.x;
    shot.y = fighter.y;
    shot.health = weapon.missileHP;
    combat.projectiles.push(shot);
  } else {
    scheduleShot(combat, shot, t + 1);
  }

  result.firstFire ??= t;
  result.shots++;
  mount.seq++;
  mount.ready = t + weapon.cooldown;
  if (combat.log) {
    const { id, x, y } = fighter;
    result.events.push({
      t,
      type: 'fire',
      src: id,
      dst: target.id,
      mount: index,
      seq,
      weapon: weapon.id,
      x,
      y,
    });
  }
}

function rawDamage(combat: Combat, fighter: CombatFighter, mount: CombatMount): number {
  const { weapon, index, seq, streak } = mount;
  const roll = combat.spread
    ? LEAST_ROLL + (hashOfFive(combat.seed, fighter.id, index, seq, DAMAGE_DRAW) % ROLLS)
    : 1000;
  const raw = Math.floor((weapon.power * roll * fighter.fire) / 1000);
  // A streak of 3 adds 15%: 40000 becomes 46000.
  return weapon.effect === 'adaptive' ? Math.floor((raw * (100 + STREAK_BONUS * streak)) / 100) : raw;
}

function inRange(fighter: CombatFighter, target: CombatFighter, range: number): boolean {
  // Same as asking that the distance, rounded down, be at most the range: 500.9 still counts for
  // range 500.
  return distanceSquared(fighter, target) < (range + 1) * (range + 1);
}
