/** How far a fleet that no human commands looks for a target or a refuge. */
import { MAX_JUMP_TURNS_COMBAT } from '../content';
import { fleetSpeedMult, естьТрасса } from '../fleet';
import type { Ship } from '../fleet/fleet-records';
import { dist, getPlayer, type Seat, type Star } from '../state';

/** The reach of a fleet, by the speed of its first ship. */
export function fleetReach(leader: Ship): number {
  return jumpReach(leader.stats.speed, leader.ownerId);
}

export function jumpReach(speed: number, ownerId: Seat): number {
  return Math.max(1, speed * fleetSpeedMult(getPlayer(ownerId))) * MAX_JUMP_TURNS_COMBAT;
}

/** Along a lane every distance is in reach. */
export function withinReach(from: Star, to: Star, reach: number): boolean {
  return dist(from, to) <= reach || естьТрасса(from.id, to.id);
}
