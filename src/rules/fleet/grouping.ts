/** Sorting ships into piles. Maps, not records: a record would put its seat numbers in an order of its own. */
import type { Seat } from '../state/party-records';
import type { Ship } from './fleet-records';

/** Piles in the order of their first ship; a ship whose key is null joins none. */
export function groupShips<Key>(ships: readonly Ship[], keyOf: (ship: Ship) => Key | null): Map<Key, Ship[]> {
  const groups = new Map<Key, Ship[]>();
  for (const ship of ships) {
    const key = keyOf(ship);
    if (key === null) continue;
    const group = groups.get(key);
    if (group) group.push(ship);
    else groups.set(key, [ship]);
  }
  return groups;
}

/** Equal for ships built alike, whatever their names. */
export function shipConfigKey(ship: Ship): string {
  const { hullId, engineId, engineCount, armorId, armorCount, weaponId, weaponCount } =
    ship.blueprintSnapshot;
  const colonizer = ship.colonizer ? 1 : 0;
  return [hullId, engineId, engineCount, armorId, armorCount, weaponId, weaponCount, colonizer].join('_');
}

export function groupByOwner(ships: readonly Ship[]): Map<Seat, Ship[]> {
  return groupShips(ships, (ship) => ship.ownerId);
}

export function seatsAscending(byOwner: ReadonlyMap<Seat, unknown>): Seat[] {
  return [...byOwner.keys()].sort((a, b) => a - b);
}
