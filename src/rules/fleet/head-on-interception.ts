/**
 * Hostile fleets flying the same route in opposite directions do not pass through each other. Once they have covered
 * the route between them, all are set down at the star nearer the meeting, fight there, and the survivors fly on.
 * Those who were bound for that very star arrive at it a year later.
 */
import { msg } from '../../lang';
import { addMessage, dist, G, getStar, вестьИгроку } from '../state';
import type { Seat, Star, StarId } from '../state/party-records';
import { runNeutralClash } from './battle-neutral';
import { atWar, firstWarringPair } from './diplomacy';
import { groupSpeed } from './fleet-orders';
import type { Ship } from './fleet-records';
import { groupByOwner, groupShips, seatsAscending } from './grouping';

/** Runs after all ships have moved, before the arrivals of the year are handled. */
export function встречныеБои(): void {
  const groups = groupShips(G.ships, ({ travel }) => travel && routeKey(travel.fromId, travel.toId));
  const handled = new Set<Ship[]>();
  for (const group of groups.values()) {
    if (handled.has(group)) continue;
    const { fromId, toId } = group[0].travel!;
    const oncoming = groups.get(routeKey(toId, fromId));
    if (!oncoming || oncoming === group) continue;
    handled.add(group).add(oncoming);
    const place = meetingStar(group, oncoming);
    if (place) fightAt(place, [...group, ...oncoming]);
  }
}

function routeKey(fromId: StarId, toId: StarId): string {
  return `${fromId}>${toId}`;
}

/** Where the two groups meet this year; nothing when they are at peace or still apart. */
function meetingStar(group: readonly Ship[], oncoming: readonly Ship[]): Star | undefined {
  const hostile = group.some((ship) => oncoming.some((other) => atWar(ship.ownerId, other.ownerId)));
  if (!hostile) return undefined;
  const covered = farthest(group);
  const coveredByThem = farthest(oncoming);
  const { fromId, toId, dist: length } = group[0].travel!;
  if (covered + coveredByThem < length) return undefined;
  return getStar(covered >= coveredByThem ? toId : fromId);
}

function farthest(group: readonly Ship[]): number {
  return group.reduce((most, { travel }) => Math.max(most, travel!.progress), 0);
}

function fightAt(place: Star, ships: readonly Ship[]): void {
  const targets = new Map(ships.map((ship) => [ship, ship.travel!.toId]));
  for (const ship of ships) {
    ship.travel = null;
    ship.locationStarId = place.id;
  }

  const byOwner = groupByOwner(ships);
  const seats = seatsAscending(byOwner);
  addMessage(msg('log.interceptBattle', { где: place.name }), { starId: place.id });
  for (const seat of seats) вестьИгроку(seat, msg('log.interceptNotify', { где: place.name }), 'battle');

  const pair = firstWarringPair(seats);
  if (pair) clashInTheVoid(place, pair, byOwner);
  for (const ship of G.ships) if (targets.get(ship) === place.id) ship.isYetToArrive = true;
  flyOn(place, targets);
}

/** The flag tells the battle screen that no planet is near. */
function clashInTheVoid(place: Star, [a, b]: [Seat, Seat], byOwner: ReadonlyMap<Seat, Ship[]>): void {
  G.__встречныйБой = true;
  try {
    runNeutralClash(place, [a, b], { [a]: byOwner.get(a)!, [b]: byOwner.get(b)! });
  } finally {
    G.__встречныйБой = false;
  }
}

/** Survivors go on to where they were bound, under whatever owner they now have. */
function flyOn(place: Star, targets: ReadonlyMap<Ship, StarId>): void {
  const travellers = G.ships.filter((ship) => targets.has(ship) && targets.get(ship) !== place.id);
  const groups = groupShips(travellers, (ship) => `${ship.ownerId}>${targets.get(ship)}`);
  for (const group of groups.values()) {
    const target = getStar(targets.get(group[0]));
    if (!target) continue;
    const effSpeed = groupSpeed(group);
    for (const ship of group) {
      ship.travel = {
        fromId: place.id,
        toId: target.id,
        progress: 0,
        dist: dist(place, target),
        effSpeed,
      };
      ship.locationStarId = null;
    }
  }
}
