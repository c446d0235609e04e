/** What hits do, with the habits that act on impact. All hits of a tick land on the same state. */
import type { Combat, CombatFighter, CombatShot } from './combat-records';
import { distanceSquared, isqrt } from './integer-math';
import { dropShotsAtDead, SCHEDULE_LENGTH, scheduleShot, takeShot } from './shots';

/** Percentages of the target's armour that count. */
const ARMOUR_PIERCED = 40;
const ARMOUR_AGAINST_BEAM = 75;

const CORROSION_PER_STACK = 3;
const CORROSION_TICKS = 120;
const CORROSION_STACKS = 8;

const SHARDS_MAIN = 70;
const SHARDS_SPLASH = 15;
const SHARDS_REACH = 120;

const SPORE_PARTS = 4;
const SPORE_PART = 5;
const SPORE_INTERVAL = 20;

const EXECUTE_BELOW = 35;
const EXECUTE_BONUS = 125;
const LEAD_BONUS = 120;

/** Deals everything that is due in this tick, then applies it to all at once. */
export function landHits(combat: Combat): void {
  const { due, t } = combat;
  const scheduled = combat.schedule[t % SCHEDULE_LENGTH];
  for (const shot of scheduled) due.push(shot);
  combat.scheduled -= scheduled.length;
  scheduled.length = 0;
  if (!due.length) return;

  // The order shows only in the record: the damage of a tick adds up the same in any.
  if (combat.log) due.sort(inFiringOrder);
  for (let i = 0; i < due.length; i++) {
    const shot = due[i];
    if (shot.dst.hp > 0) landShot(combat, shot);
    combat.spare.push(shot);
  }
  due.length = 0;
  applyHits(combat);
}

/** Damage of a shot on a fighter, in thousandths. */
export function hitDamage(shot: CombatShot, target: CombatFighter, t: number, raw = shot.raw): number {
  if (shot.part) return shot.raw;
  const { effect, type } = shot.weapon;
  const counted = effect === 'pierce' ? ARMOUR_PIERCED : type === 'beam' ? ARMOUR_AGAINST_BEAM : 100;
  const left = 100 - CORROSION_PER_STACK * corrosionAt(target, t);
  const armour = Math.floor((Math.floor((target.armor * left) / 100) * counted) / 100);
  let damage = Math.max(1, Math.floor((raw * 100) / (100 + armour)));
  if (effect === 'execute' && target.hp * 100 <= target.maxHp * EXECUTE_BELOW) {
    damage = Math.floor((damage * EXECUTE_BONUS) / 100);
  } else if (effect === 'lead' && target.moved) {
    damage = Math.floor((damage * LEAD_BONUS) / 100);
  }
  return damage;
}

function landShot(combat: Combat, shot: CombatShot): void {
  const target = shot.dst;
  const damage = hitDamage(shot, target, combat.t);
  const { effect } = shot.weapon;
  if (effect === 'shards') {
    deal(combat, shot, target, Math.floor((damage * SHARDS_MAIN) / 100));
    splash(combat, shot);
  } else if (effect === 'spores' && !shot.part) {
    const part = Math.floor((damage * SPORE_PART) / 100);
    sowSpores(combat, shot, part);
    deal(combat, shot, target, damage - SPORE_PARTS * part);
  } else {
    deal(combat, shot, target, damage);
    if (effect === 'corrode') target.corroded++;
  }
}

function deal(combat: Combat, shot: CombatShot, target: CombatFighter, damage: number): void {
  target.taken += damage;
  combat.result.impacts++;
  if (!combat.log) return;
  combat.result.events.push({
    t: combat.t,
    type: shot.part ? 'dot' : 'hit',
    src: shot.src.id,
    dst: target.id,
    weapon: shot.weapon.id,
    mount: shot.mount,
    seq: shot.seq,
    damage,
  });
}

/** Splinters reach the two nearest allies of the target, each through its own armour. */
function splash(combat: Combat, shot: CombatShot): void {
  const target = shot.dst;
  let first: CombatFighter | null = null;
  let second: CombatFighter | null = null;
  let firstDistance = SHARDS_REACH + 1;
  let secondDistance = SHARDS_REACH + 1;
  const allies = combat.living[target.side];
  for (let i = 0; i < allies.length; i++) {
    const ally = allies[i];
    if (ally === target) continue;
    const squared = distanceSquared(ally, target);
    if (squared >= secondDistance * secondDistance) continue;
    const distance = isqrt(squared);
    if (distance < firstDistance) {
      second = first;
      secondDistance = firstDistance;
      first = ally;
      firstDistance = distance;
    } else {
      second = ally;
      secondDistance = distance;
    }
  }
  const raw = Math.floor((shot.raw * SHARDS_SPLASH) / 100);
  if (first) deal(combat, shot, first, hitDamage(shot, first, combat.t, raw));
  if (second) deal(combat, shot, second, hitDamage(shot, second, combat.t, raw));
}

/** A fifth of a spore hit eats its way in later, past armour. */
function sowSpores(combat: Combat, shot: CombatShot, damage: number): void {
  for (let part = 1; part <= SPORE_PARTS; part++) {
    const { id, src, dst, mount, seq, weapon } = shot;
    const later = takeShot(combat, id, src, dst, mount, seq, weapon, damage);
    later.part = part;
    scheduleShot(combat, later, combat.t + part * SPORE_INTERVAL);
  }
}

function applyHits(combat: Combat): void {
  const { t, living, fighters, result } = combat;
  let deaths = 0;
  for (let i = 0; i < fighters.length; i++) {
    const fighter = fighters[i];
    if (fighter.hp <= 0) continue;
    fighter.hp = Math.max(0, fighter.hp - fighter.taken);
    fighter.taken = 0;
    if (fighter.hp > 0) {
      if (fighter.corroded) corrode(fighter, t);
      continue;
    }
    deaths++;
    if (combat.log) result.events.push({ t, type: 'death', id: fighter.id });
  }
  if (!deaths) return;
  for (const side of [0, 1] as const) living[side] = living[side].filter((fighter) => fighter.hp > 0);
  dropShotsAtDead(combat);
}

/** Adds this tick's stacks. Those that have run out fall away first; then the oldest gives way. */
function corrode(fighter: CombatFighter, t: number): void {
  const { corrosion } = fighter;
  while (corrosion.length && corrosion[0] <= t) corrosion.shift();
  for (; fighter.corroded > 0; fighter.corroded--) {
    if (corrosion.length >= CORROSION_STACKS) corrosion.shift();
    corrosion.push(t + CORROSION_TICKS);
  }
}

function corrosionAt(fighter: CombatFighter, t: number): number {
  let stacks = 0;
  const { corrosion } = fighter;
  for (let i = 0; i < corrosion.length; i++) if (corrosion[i] > t) stacks++;
  return stacks;
}

function inFiringOrder(a: CombatShot, b: CombatShot): number {
  return a.src.id - b.src.id || a.mount - b.mount || a.seq - b.seq || a.part - b.part;
}
