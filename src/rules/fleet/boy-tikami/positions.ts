/** Where fighters of the tick battle start, whom they choose and how they move. */
import { SpaceCombatData } from './combat-data';
import { type CombatDesign, combatWeapons } from './combat-design';
import type { Combat, CombatFighter } from './combat-records';
import { distanceSquared, isqrt, type Point, within } from './integer-math';

const START_X = [600, 1800] as const;
const START_GAP = 60;
const START_COLUMN = 1200;
/** Fighters hold their distance within this much, so that they don't jitter. */
const DEAD_BAND = 24;
const UNARMED_DISTANCE = 1200;
/** Share of a weapon's range that a fighter keeps, and of its firepower that must reach, in percent. */
const KEEP_RANGE = 85;
const KEEP_RANGE_KITING = 90;
const DROPPED_FIRE = 30;
const BY_HEALTH_SCALE = 100000;

/** Puts each side into its column. The double arithmetic decides the last unit. */
export function placeSides(living: Combat['living']): void {
  for (const side of living) {
    side.forEach((fighter, i) => {
      const gap = Math.min(START_GAP, START_COLUMN / side.length);
      fighter.x = START_X[fighter.side];
      fighter.y = Math.floor(800 + (i - (side.length - 1) / 2) * gap);
    });
  }
}

/** The longest distance from which at least 70% of the firepower reaches, a little shortened. */
export function desiredRange(design: Pick<CombatDesign, 'weapons' | 'stance'>): number {
  const weapons = design.weapons.map((id) => combatWeapons.get(id)!);
  if (!weapons.length) return UNARMED_DISTANCE;
  weapons.sort((a, b) => a.range - b.range || a.id - b.id);
  if (design.stance === 'assault') return Math.floor((KEEP_RANGE * weapons[0].range) / 100);
  const fireOf = (weapon: (typeof weapons)[number]) => Math.floor((weapon.power * 10000) / weapon.cooldown);
  const total = weapons.reduce((sum, weapon) => sum + fireOf(weapon), 0);
  let at = 0;
  let dropped = 0;
  while (at < weapons.length - 1) {
    dropped += fireOf(weapons[at]);
    if (dropped * 100 > total * DROPPED_FIRE) break;
    at++;
  }
  const share = design.stance === 'kite' ? KEEP_RANGE_KITING : KEEP_RANGE;
  return Math.floor((weapons[at].range * share) / 100);
}

/** The nearest living enemy within the range; the first of equals. */
export function nearestEnemy(combat: Combat, fighter: CombatFighter, range = Infinity): CombatFighter | null {
  let found: CombatFighter | null = null;
  // Distances compare rounded down: a square below this bound is nearer by at least one whole unit.
  let bound = (range + 1) * (range + 1);
  const enemies = combat.living[1 - fighter.side];
  for (let i = 0; i < enemies.length; i++) {
    const enemy = enemies[i];
    const squared = distanceSquared(fighter, enemy);
    if (squared >= bound) continue;
    found = enemy;
    const distance = isqrt(squared);
    bound = distance * distance;
  }
  return found;
}

/** The living enemy within the range that has the lowest share of its hit points left; the first of equals. */
export function weakestEnemy(combat: Combat, fighter: CombatFighter, range: number): CombatFighter | null {
  let found: CombatFighter | null = null;
  let lowest = Infinity;
  const reach = (range + 1) * (range + 1);
  const enemies = combat.living[1 - fighter.side];
  for (let i = 0; i < enemies.length; i++) {
    const enemy = enemies[i];
    if (distanceSquared(fighter, enemy) >= reach) continue;
    const health = Math.floor((enemy.hp * BY_HEALTH_SCALE) / enemy.maxHp);
    if (health >= lowest) continue;
    found = enemy;
    lowest = health;
  }
  return found;
}

/** Everybody chooses a new position from where all stood, then all move. */
export function moveFighters(combat: Combat): void {
  for (const side of combat.living) {
    for (let i = 0; i < side.length; i++) chooseStep(combat, side[i]);
  }
  for (const side of combat.living) {
    for (let i = 0; i < side.length; i++) {
      const fighter = side[i];
      const { next } = fighter;
      fighter.moved = fighter.x !== next.x || fighter.y !== next.y;
      fighter.x = next.x;
      fighter.y = next.y;
    }
  }
}

/** Moves the point toward the target, or away from it for a negative amount; never off the field. */
export function stepToward(point: Point, target: Point, amount: number, distance: number): void {
  if (!distance || !amount) return;
  const dx = target.x - point.x;
  const dy = target.y - point.y;
  let stepX = Math.trunc((dx * amount) / distance);
  let stepY = Math.trunc((dy * amount) / distance);
  if (!stepX && !stepY) {
    if (Math.abs(dx) >= Math.abs(dy)) stepX = Math.sign(dx) * Math.sign(amount);
    else stepY = Math.sign(dy) * Math.sign(amount);
  }
  point.x = within(point.x + stepX, 0, SpaceCombatData.width);
  point.y = within(point.y + stepY, 0, SpaceCombatData.height);
}

function chooseStep(combat: Combat, fighter: CombatFighter): void {
  const { next, desired, speed } = fighter;
  next.x = fighter.x;
  next.y = fighter.y;
  if (!fighter.target || fighter.target.hp <= 0) fighter.target = nearestEnemy(combat, fighter);
  const target = fighter.target;
  if (!target) return;
  const distance = isqrt(distanceSquared(fighter, target));
  if (distance > desired + DEAD_BAND) stepToward(next, target, Math.min(speed, distance - desired), distance);
  else if (fighter.stance === 'kite' && distance < desired - DEAD_BAND)
    stepToward(next, target, -speed, distance);
}
