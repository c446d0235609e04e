import { летСоСнимка } from '../client/year-time';
import type { ShipId, ShipTravel } from '../rules/fleet';
import { clamp, G } from '../rules/state';

/**
 * Flights on the screen of the player who has sent them over the network: the rules count whole years, and he sees them
 * leave at once. So many of the years since the state in hand they are behind the others.
 */
const behind = new WeakMap<ShipTravel, number>();

/** How much of its route a ship has flown by now, so that it glides between the years instead of jumping. */
export function flownShare(travel: ShipTravel, years = летСоСнимка()): number {
  const { progress, dist } = travel;
  if (!dist) return 0;
  return clamp((progress + speedOf(travel) * (years - (behind.get(travel) ?? 0))) / dist, 0, 1);
}

/** The player has just sent these ships. */
export function leaveNow(shipIds: readonly ShipId[]): void {
  for (const { id, travel } of G.ships) {
    const isNew = travel?.progress === 0 && !behind.has(travel);
    if (isNew && shipIds.includes(id)) behind.set(travel, летСоСнимка());
  }
}

/** Before another state takes the place of this one. The answer, called after it, lets them fly on from where they are. */
export function holdFlights(): () => void {
  const held = (G?.ships ?? []).flatMap(({ id, travel }) =>
    travel && behind.has(travel) ? { id, toId: travel.toId, flown: flownShare(travel) * travel.dist } : [],
  );
  return () => {
    for (const { id, toId, flown } of held) {
      const travel = G.ships.find((ship) => ship.id === id)?.travel;
      if (travel?.toId !== toId) continue;
      const years = (flown - travel.progress) / speedOf(travel);
      // After a long silence the party may be far from what was shown.
      behind.set(travel, clamp(летСоСнимка() - years, -1, 1));
    }
  };
}

function speedOf(travel: ShipTravel): number {
  // Asked by `in`, or V8 would make an object of each speed while the frame looks whether there is one.
  return ('шагГода' in travel ? travel.шагГода : travel.effSpeed) ?? 0;
}
