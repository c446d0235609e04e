/** Where the ships that wait for a target can fly, while the player chooses one on the map. */
import { UI } from '../client/interface-state';
import { type ShipId, дальностьПрыжка, естьТрасса } from '../rules/fleet';
import { dist, G, type GameState, getStar, type StarId } from '../rules/state';

interface Reach {
  readonly ships: readonly ShipId[];
  readonly party: GameState;
  readonly turn: number;
  readonly stars: ReadonlySet<StarId>;
}

let last: Reach | null = null;

/** Null while nothing is chosen. Asked for on every frame, and found once for each choice and year. */
export function reachOfWaitingShips(): ReadonlySet<StarId> | null {
  const ships = UI.pendingSendShips;
  if (!ships) return null;
  if (last?.ships !== ships || last.party !== G || last.turn !== G.turn) {
    last = { ships, party: G, turn: G.turn, stars: starsInReach(ships) };
  }
  return last.stars;
}

function starsInReach(ids: readonly ShipId[]): ReadonlySet<StarId> {
  const waiting = new Set(ids);
  const ranges = new Map<StarId, number>();
  for (const ship of G.ships) {
    if (!waiting.has(ship.id) || !ship.locationStarId) continue;
    const range = Math.max(ranges.get(ship.locationStarId) ?? 0, дальностьПрыжка(ship));
    ranges.set(ship.locationStarId, range);
  }
  const isNear = (id: StarId) =>
    [...ranges].some(
      ([from, range]) => from !== id && (естьТрасса(from, id) || dist(getStar(from)!, getStar(id)!) <= range),
    );
  return new Set(G.galaxy.stars.map(({ id }) => id).filter(isNear));
}
