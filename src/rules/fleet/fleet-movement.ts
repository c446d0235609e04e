/** The yearly movement: every ship in flight goes on along its line, and those that reach their star are parked. */
import { ТУМАННОСТЬ_СКОРОСТЬ } from '../content';
import { G, getPlayer } from '../state';
import { зонаВТочке, точкаКорабля } from '../threats';
import { enemyApproachMult } from './fleet-orders';
import type { Arrivals, Ship, ShipTravel } from './fleet-records';
import { встречныеБои } from './head-on-interception';
import { fleetSpeedMult } from './travel-reach';

/** Moves all ships by one year and returns those that landed, by star. */
export function processFleetMovement(): Arrivals {
  const arrivals: Arrivals = {};
  for (const ship of G.ships) {
    const { travel } = ship;
    if (!travel) continue;
    travel.шагГода = yearlyStep(ship, travel);
    travel.progress += travel.шагГода;
    if (travel.progress < travel.dist) continue;
    ship.locationStarId = travel.toId;
    ship.travel = null;
    arrivals[travel.toId] ??= [];
    arrivals[travel.toId].push(ship);
  }
  встречныеБои();
  return arrivals;
}

/** A nebula counts for the whole year when the ship begins the year in it. */
function yearlyStep(ship: Ship, travel: ShipTravel): number {
  const speed = travel.effSpeed ?? ship.stats.speed * fleetSpeedMult(getPlayer(ship.ownerId));
  const point = точкаКорабля(ship);
  const inNebula = point && зонаВТочке(point.x, point.y, 'nebula');
  return speed * enemyApproachMult(ship, travel.toId) * (inNebula ? ТУМАННОСТЬ_СКОРОСТЬ : 1);
}
