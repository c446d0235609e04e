/** The fog of war. A star once explored stays explored. */
import { G, getStar, markNearby } from './open-party';
import type { Seat, StarId } from './party-records';

/** Marks what every living power sees from its colonies and fleets. */
export function recalcVisibility(): void {
  for (const player of G.players) {
    if (player.alive) lookOut(player.id);
  }
}

function lookOut(pid: Seat): void {
  const posts = new Set<StarId>();
  for (const star of G.galaxy.stars) {
    if (star.colony && star.ownerId === pid) posts.add(star.id);
  }
  for (const ship of G.ships) {
    if (ship.ownerId !== pid) continue;
    const post = ship.travel ? ship.travel.fromId : ship.locationStarId;
    if (post) posts.add(post);
    const target = ship.travel && getStar(ship.travel.toId);
    if (target) target.explored[pid] = true;
  }
  for (const id of posts) {
    const star = getStar(id);
    if (star) markNearby(star, pid);
  }
}
