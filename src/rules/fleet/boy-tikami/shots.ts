/** The records of shots: taken from the spent ones, so that a long battle allocates next to nothing. */
import type { CombatWeapon } from './combat-data';
import type { Combat, CombatFighter, CombatShot } from './combat-records';

/** Longer than the farthest tick ahead for which a shot is scheduled; a power of two. */
export const SCHEDULE_LENGTH = 128;

export function takeShot(
  combat: Combat,
  id: number,
  src: CombatFighter,
  dst: CombatFighter,
  mount: number,
  seq: number,
  weapon: CombatWeapon,
  raw: number,
): CombatShot {
  const shot = combat.spare.pop();
  if (!shot) {
    const flight = {
      fired: 0,
      expires: 0,
      x: 0,
      y: 0,
      beforeX: 0,
      beforeY: 0,
      arriving: false,
      health: 0,
      eta: 0,
    };
    return { id, src, dst, mount, seq, weapon, raw, part: 0, ...flight };
  }
  shot.id = id;
  shot.src = src;
  shot.dst = dst;
  shot.mount = mount;
  shot.seq = seq;
  shot.weapon = weapon;
  shot.raw = raw;
  shot.part = 0;
  return shot;
}

export function scheduleShot(combat: Combat, shot: CombatShot, tick: number): void {
  combat.schedule[tick % SCHEDULE_LENGTH].push(shot);
  combat.scheduled++;
}

/** Drops the scheduled shots at the dead, so that burning wrecks don't keep a battle open. */
export function dropShotsAtDead(combat: Combat): void {
  for (const shots of combat.schedule) {
    let kept = 0;
    for (const shot of shots) {
      if (shot.dst.hp > 0) shots[kept++] = shot;
      else combat.spare.push(shot);
    }
    combat.scheduled -= shots.length - kept;
    shots.length = kept;
  }
}
