import { летСоСнимка } from '../client/year-time';
import { type Ship, type ShipId, type ShipTravel, yearsToArrive } from '../rules/fleet';
import { clamp, G } from '../rules/state';

/**
 * A flight on the screen of the player who has sent it over the network. The rules count whole years, but he sees it
 * leave at once: it had flown this `share` of its route at `since`, and is at its star when the rules let it land. Both
 * are years since the state in hand.
 */
interface Glide {
  readonly share: number;
  readonly since: number;
  readonly lands: number;
}

const glides = new WeakMap<ShipTravel, Glide>();

/** How much of its route a ship has flown by now, so that it glides between the years instead of jumping. */
export function flownShare(travel: ShipTravel, years = летСоСнимка()): number {
  const glide = glides.get(travel);
  if (glide) {
    const { share, since, lands } = glide;
    return share + (1 - share) * clamp((years - since) / (lands - since), 0, 1);
  }
  const { progress, dist } = travel;
  if (!dist) return 0;
  // Asked by `in`, or V8 would make an object of each speed while the frame looks whether there is one.
  const speed = 'шагГода' in travel ? travel.шагГода : travel.effSpeed;
  return clamp((progress + (speed ?? 0) * years) / dist, 0, 1);
}

/** The player has just sent these ships. */
export function leaveNow(shipIds: readonly ShipId[]): void {
  for (const ship of G.ships) {
    const { id, travel } = ship;
    const isNew = travel?.progress === 0 && !glides.has(travel);
    if (isNew && shipIds.includes(id)) glideOn(ship, travel, 0, Math.floor(летСоСнимка()));
  }
}

/**
 * Before another state takes the place of this one, or a pause begins or ends. The answer, called after it, lets the
 * player's flights go on from where they are.
 */
export function holdFlights(): () => void {
  const held = (G?.ships ?? []).flatMap(({ id, travel }) =>
    travel && glides.has(travel) ? { id, ...travel, share: flownShare(travel) } : [],
  );
  return () => {
    for (const { id, fromId, toId, share } of held) {
      const ship = G.ships.find((each) => each.id === id);
      const travel = ship?.travel;
      if (travel?.fromId === fromId && travel.toId === toId) glideOn(ship!, travel, share);
    }
  };
}

function glideOn(ship: Ship, travel: ShipTravel, share: number, left = 0): void {
  const since = летСоСнимка();
  // In a state that is late with it, it lands with the next year.
  const lands = Math.max(left + yearsToArrive(ship), Math.floor(since) + 1);
  glides.set(travel, { share, since, lands });
}
