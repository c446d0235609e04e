/** Sending fleets: every ship that can make the jump leaves at once, and all fly at the speed of the slowest. */
import { admiralEff } from '../content';
import { buildingEff } from '../economy';
import { host } from '../host';
import { dist, G, getPlayer, getStar, моёМесто } from '../state';
import type { Star, StarId, StarLane } from '../state/party-records';
import type { Dispatch, Ship, ShipId, ShipTravel } from './fleet-records';
import { fleetSpeedMult, прыжокВозможен } from './travel-reach';

/** The slowest approach to a colony that slows strangers. */
const SLOWEST_APPROACH = 0.25;

interface Candidate {
  ship: Ship;
  from: Star;
}

/** The neighbours of every star by lane, and the lane list they were read from. */
let _трассы: Map<StarId, Set<StarId>> | null = null;
let _трассыИсточник: readonly StarLane[] | null = null;

/** Sends the ships that can reach the star. A ship already in flight starts over from where it departed. */
export function sendFleet(shipIds: readonly ShipId[], targetId: StarId): Dispatch {
  const target = getStar(targetId);
  const byId = findShips(shipIds);
  const candidates: Candidate[] = [];
  const rejected: Ship[] = [];
  for (const id of new Set(shipIds)) {
    const ship = byId.get(id);
    const from = getStar(ship?.travel ? ship.travel.fromId : ship?.locationStarId);
    if (!ship || !target || !from || from === target) continue;
    if (прыжокВозможен(from, target, ship, getPlayer(ship.ownerId))) {
      candidates.push({ ship, from });
    } else rejected.push(ship);
  }

  const sent = candidates.map(({ ship }) => ship);
  const effSpeed = groupSpeed(sent, sent.length ? gateBoost(sent[0]) : 0);
  for (const { ship, from } of candidates) {
    ship.travel = departure(from, target!, effSpeed);
    ship.locationStarId = null;
  }
  if (byId.get(shipIds[0])?.ownerId === моёМесто()) host.звук?.(sent.length ? 'fleet-send' : 'denied');
  return { sent, rejected };
}

/** A flight that begins now. */
export function departure(from: Star, target: Star, effSpeed: number): ShipTravel {
  return { fromId: from.id, toId: target.id, progress: 0, dist: dist(from, target), effSpeed };
}

/** Map units a year of a group: those of its slowest ship, at least 1. */
export function groupSpeed(ships: readonly Ship[], boost = 0): number {
  if (!ships.length) return 1;
  const speeds = ships.map((ship) => {
    const owner = fleetSpeedMult(getPlayer(ship.ownerId));
    return ship.stats.speed * owner * (1 + admiralEff(ship, 'speed')) * (1 + boost);
  });
  return Math.max(1, Math.min(...speeds));
}

/** Whether a lane joins the two stars, in either direction. */
export function естьТрасса(a: StarId, b: StarId): boolean {
  const links = G?.galaxy?.links;
  if (!links) return false;
  if (!_трассы || links !== _трассыИсточник) {
    _трассы = neighboursByLane(links);
    _трассыИсточник = links;
  }
  return _трассы.get(a)?.has(b) ?? false;
}

/** How much a foreign colony's slowing works hold back a ship flying there, at war or not. */
export function enemyApproachMult(ship: Ship, targetId: StarId): number {
  const target = getStar(targetId);
  if (!target?.colony || target.ownerId === null || target.ownerId === ship.ownerId) return 1;
  const slow = buildingEff(target.colony, 'slowEnemy');
  return slow > 0 ? Math.max(SLOWEST_APPROACH, 1 - slow) : 1;
}

/** Star gates speed up an order whose first ship leaves from them. */
export function gateBoost(ship: Ship): number {
  const star = ship.travel ? undefined : getStar(ship.locationStarId);
  return star?.colony && star.ownerId === ship.ownerId ? buildingEff(star.colony, 'speedMult') : 0;
}

function findShips(ids: readonly ShipId[]): Map<ShipId, Ship> {
  const wanted = new Set(ids);
  const found = new Map<ShipId, Ship>();
  for (const ship of G.ships) if (wanted.has(ship.id)) found.set(ship.id, ship);
  return found;
}

function neighboursByLane(links: readonly StarLane[]): Map<StarId, Set<StarId>> {
  const neighbours = new Map<StarId, Set<StarId>>();
  for (const { a, b } of links) {
    for (const [from, to] of [
      [a, b],
      [b, a],
    ]) {
      if (!neighbours.has(from)) neighbours.set(from, new Set());
      neighbours.get(from)!.add(to);
    }
  }
  return neighbours;
}
