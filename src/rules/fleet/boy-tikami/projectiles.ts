/** Missiles and plasma on their way: flight, point defence, and the chance to miss a nimble target. */
import { SpaceCombatData } from './combat-data';
import type { Combat, CombatFighter, CombatShot } from './combat-records';
import { distanceSquared, hashOfFive, isqrt } from './integer-math';
import { stepToward } from './positions';

/** Marks the draw of an evasion among the draws of a shot. */
const EVASION_DRAW = 5;
const USUAL_SIZE = 100;

/** Everything in flight homes on where its target stands now. */
export function flyProjectiles(combat: Combat): void {
  const { projectiles, t } = combat;
  let kept = 0;
  for (let i = 0; i < projectiles.length; i++) {
    const shot = projectiles[i];
    const target = shot.dst;
    if (target.hp <= 0 || t > shot.expires) {
      if (combat.log) combat.result.events.push({ t, type: 'wasted', projectile: shot.id });
      combat.spare.push(shot);
      continue;
    }
    shot.beforeX = shot.x;
    shot.beforeY = shot.y;
    const distance = isqrt(distanceSquared(shot, target));
    shot.arriving = distance <= shot.weapon.speed;
    if (shot.arriving) {
      shot.x = target.x;
      shot.y = target.y;
    } else {
      stepToward(shot, target, shot.weapon.speed, distance);
    }
    projectiles[kept++] = shot;
  }
  projectiles.length = kept;
}

/** Flak mounts shoot at the missile in reach that would hit soonest, whomever it is meant for. */
export function interceptMissiles(combat: Combat, guards: readonly CombatFighter[]): void {
  if (!combat.projectiles.length) return;
  for (const guard of guards) if (guard.hp > 0) interceptBy(combat, guard);
}

/** Whatever reaches its target in this tick either misses or joins the hits that are due. */
export function landProjectiles(combat: Combat): void {
  const { projectiles } = combat;
  let kept = 0;
  for (let i = 0; i < projectiles.length; i++) {
    const shot = projectiles[i];
    const shotDown = shot.weapon.type === 'missile' && shot.health <= 0;
    if (!shotDown && !shot.arriving) projectiles[kept++] = shot;
    else if (shotDown || evades(combat, shot)) combat.spare.push(shot);
    else combat.due.push(shot);
  }
  projectiles.length = kept;
}

function interceptBy(combat: Combat, guard: CombatFighter): void {
  const { t, result, near } = combat;
  // Mounts of one kind pass over the same missiles, so each goes on where the one before it stopped.
  let reach = 0;
  let at = 0;
  const { mounts } = guard;
  for (let i = 0; i < mounts.length; i++) {
    const mount = mounts[i];
    const { pdRange, pdDamage, pdCooldown } = mount.weapon;
    if (!pdRange || t < mount.ready) continue;
    if (pdRange !== reach) {
      reach = pdRange;
      at = 0;
      gatherMissiles(combat, guard, reach);
    }
    while (at < near.length && near[at].health <= 0) at++;
    if (at === near.length) continue;
    const missile = near[at];
    missile.health -= pdDamage;
    mount.ready = t + pdCooldown;
    mount.seq++;
    if (missile.health <= 0) result.pdKills++;
    if (combat.log) {
      const projectile = missile.id;
      result.events.push({ t, type: 'pd', src: guard.id, mount: mount.index, projectile, damage: pdDamage });
    }
  }
}

/** Lists the enemy missiles whose last step began or ended within reach, the most urgent first. */
function gatherMissiles({ projectiles, near }: Combat, guard: CombatFighter, range: number): void {
  const bound = (range + 1) * (range + 1);
  near.length = 0;
  for (let i = 0; i < projectiles.length; i++) {
    const shot = projectiles[i];
    if (shot.health <= 0 || shot.src.side === guard.side) continue;
    const dx = guard.x - shot.beforeX;
    const dy = guard.y - shot.beforeY;
    if (dx * dx + dy * dy >= bound && distanceSquared(guard, shot) >= bound) continue;
    shot.eta = Math.ceil(isqrt(distanceSquared(shot, shot.dst)) / shot.weapon.speed);
    near.push(shot);
  }
  if (near.length > 1) near.sort((a, b) => a.eta - b.eta || a.id - b.id);
}

function evades(combat: Combat, shot: CombatShot): boolean {
  const { src, dst, id, mount, seq } = shot;
  const { t } = combat;
  const chance = hitChance(src.aim, dst.dodge, dst.size, dst.speed, t - shot.fired);
  if (chance >= 1000 || hashOfFive(combat.seed, id, dst.id, seq, EVASION_DRAW) % 1000 < chance) return false;
  if (combat.log) {
    const weapon = shot.weapon.id;
    combat.result.events.push({
      t,
      type: 'miss',
      src: src.id,
      dst: dst.id,
      projectile: id,
      weapon,
      mount,
      seq,
      chance,
    });
  }
  return true;
}

/** The chance in thousandths that a projectile hits: a small, fast target escapes what flies long. */
export function hitChance(
  aim: number,
  dodge: number,
  size: number,
  speed: number,
  flightTicks: number,
): number {
  const evasion = SpaceCombatData.evasion;
  if (!evasion || evasion.agility <= 0) return 1000;
  const girth = isqrt(Math.max(1, size || USUAL_SIZE)) * evasion.width;
  const width = Math.max(1, Math.floor((girth * aim) / 1000 + 0.5));
  const gone = speed * Math.max(1, flightTicks);
  const slipped = Math.floor((gone * evasion.agility * dodge) / 10000);
  return Math.max(evasion.floor, Math.floor((width * 1000) / Math.max(1, width + slipped)));
}
