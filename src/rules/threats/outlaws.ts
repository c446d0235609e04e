/** What pirates and the swarm have in common: bands that gather at stars and fly at colonies in reach. */
import { buildingName } from '../content';
import { colonyDefBonus } from '../economy';
import type { Ship } from '../fleet/fleet-records';
import { buildingOf, type Colony, dist, G, getStar, type Seat, type Star, shipsAt } from '../state';
import { fleetReach, withinReach } from './jump-reach';

/** What a band sees in a colony. */
export interface Prey {
  readonly colony: Colony;
  readonly distance: number;
  /** Ships of the colony's owner parked there. */
  readonly guards: number;
  readonly defence: number;
}

export interface ChosenPrey {
  readonly star: Star;
  readonly worth: number;
}

/** Where a ship is, or where it flies to. */
export function headingOf(ship: Ship): string | null {
  return ship.travel ? ship.travel.toId : ship.locationStarId;
}

/** How many of the ships head for, or stand at, stars of this power. */
export function countAgainst(ships: readonly Ship[], power: Seat): number {
  return ships.filter((ship) => getStar(headingOf(ship))?.ownerId === power).length;
}

/**
 * The colony in reach that is worth most to the band; the earlier star of equals. A power that enough ships of the
 * side head for already is left alone.
 */
export function choosePrey(
  from: Star,
  leader: Ship,
  side: readonly Ship[],
  perPower: number,
  worthOf: (prey: Prey) => number,
): ChosenPrey | null {
  const reach = fleetReach(leader);
  const busy = new Map<Seat, boolean>();
  const isBusy = (power: Seat) => {
    if (!busy.has(power)) busy.set(power, countAgainst(side, power) >= perPower);
    return busy.get(power);
  };
  let best: ChosenPrey | null = null;
  for (const star of G.galaxy.stars) {
    const { colony, ownerId } = star;
    if (!colony || ownerId === null || star === from || !withinReach(from, star, reach) || isBusy(ownerId))
      continue;
    const guards = shipsAt(star.id).filter((ship) => ship.ownerId === ownerId).length;
    const worth = worthOf({ colony, distance: dist(from, star), guards, defence: colonyDefBonus(colony) });
    if (!best || worth > best.worth) best = { star, worth };
  }
  return best;
}

/** The name of a ruined building; nothing for an id outside the table. */
export function ruinName(id: number): string | null {
  const building = buildingOf(id);
  return building ? buildingName(building) : null;
}
