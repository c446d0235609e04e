/** The yearly movement: every ship in flight goes on along its line, and those that reach their star are parked. */
import { ТУМАННОСТЬ_СКОРОСТЬ } from '../content';
import { G, getPlayer, getStar } from '../state';
import type { Star, StarId } from '../state/party-records';
import { зонаВТочке, точкаКорабля } from '../threats';
import { departure, enemyApproachMult, gateBoost, groupSpeed } from './fleet-orders';
import type { Arrivals, Ship, ShipTravel } from './fleet-records';
import { встречныеБои } from './head-on-interception';
import { fleetSpeedMult, прыжокВозможен } from './travel-reach';

const LONGEST_FORECAST = 999;

/** Moves all ships by one year and returns those that have arrived, by star. */
export function processFleetMovement(): Arrivals {
  const arrivals: Arrivals = {};
  for (const ship of G.ships) {
    const starId = ship.travel ? fly(ship, ship.travel) : ship.isYetToArrive && ship.locationStarId;
    // Also when it has been sent elsewhere meanwhile.
    if (ship.isYetToArrive) ship.isYetToArrive = undefined;
    if (!starId) continue;
    arrivals[starId] ??= [];
    arrivals[starId].push(ship);
  }
  встречныеБои();
  return arrivals;
}

/** Whether the ship waits for orders. After a battle on its way it is yet to do what it came for. */
export function isIdle({ travel, isYetToArrive }: Ship): boolean {
  return !travel && !isYetToArrive;
}

/** In how many years a flying ship will land, found by flying its way; 0 when it is parked. */
export function yearsToArrive(ship: Ship): number {
  if (!ship.travel) return 0;
  const travel = { ...ship.travel };
  const flown = { ...ship, travel };
  let years = 0;
  do {
    travel.progress += yearlyStep(flown, travel);
    years++;
  } while (travel.progress < travel.dist && years < LONGEST_FORECAST);
  return years;
}

/** In how many years a parked ship sent there alone would land; null when one order can't send it so far. */
export function yearsToReach(ship: Ship, target: Star): number | null {
  const from = getStar(ship.locationStarId);
  if (!from || !прыжокВозможен(from, target, ship)) return null;
  const effSpeed = groupSpeed([ship], gateBoost(ship));
  return yearsToArrive({ ...ship, travel: departure(from, target, effSpeed) });
}

/** Moves the ship by one year; returns the star that it has reached. */
function fly(ship: Ship, travel: ShipTravel): StarId | null {
  travel.шагГода = yearlyStep(ship, travel);
  travel.progress += travel.шагГода;
  if (travel.progress < travel.dist) return null;
  ship.locationStarId = travel.toId;
  ship.travel = null;
  return travel.toId;
}

/** A nebula counts for the whole year when the ship begins the year in it. */
function yearlyStep(ship: Ship, travel: ShipTravel): number {
  const speed = travel.effSpeed ?? ship.stats.speed * fleetSpeedMult(getPlayer(ship.ownerId));
  const point = точкаКорабля(ship);
  const inNebula = point && зонаВТочке(point.x, point.y, 'nebula');
  return speed * enemyApproachMult(ship, travel.toId) * (inNebula ? ТУМАННОСТЬ_СКОРОСТЬ : 1);
}
