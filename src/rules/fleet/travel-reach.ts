/** How fast a power's ships are, how far one order sends them, and when they arrive. */
import { admiralEff, MAX_JUMP_TURNS_COLONIZER, MAX_JUMP_TURNS_COMBAT, ТУМАННОСТЬ_СКОРОСТЬ } from '../content';
import { catBonus, dist, doctrineEff, getPlayer, артефактДержавы } from '../state';
import type { Player, Star } from '../state/party-records';
import { зонаВТочке, точкаКорабля } from '../threats';
import { enemyApproachMult, естьТрасса } from './fleet-orders';
import type { Ship } from './fleet-records';

const PHYSICS = 0;

export function fleetSpeedMult(player: Player | null | undefined): number {
  return (
    1 + catBonus(player, PHYSICS) + doctrineEff(player, 'speed') + артефактДержавы(player, 'fleetSpeedMult')
  );
}

/** The longest straight distance one order can send the ship, in map units. */
export function дальностьПрыжка(ship: Ship, owner?: Player | null): number {
  const speed =
    ship.stats.speed * fleetSpeedMult(owner ?? getPlayer(ship.ownerId)) * (1 + admiralEff(ship, 'speed'));
  return Math.max(1, speed) * longestFlight(ship);
}

/** The years of its own speed that one order can send the ship. */
function longestFlight({ colonizer }: Ship): number {
  return colonizer ? MAX_JUMP_TURNS_COLONIZER : MAX_JUMP_TURNS_COMBAT;
}

/** Whether one order can send the ship there. Along a lane it always can, however long it takes. */
export function прыжокВозможен(
  from: Star | null | undefined,
  to: Star | null | undefined,
  ship: Ship,
  owner?: Player | null,
): boolean {
  if (!from || !to) return false;
  return естьТрасса(from.id, to.id) || dist(from, to) <= дальностьПрыжка(ship, owner);
}

/** Whole years until a moving ship arrives if it keeps its present pace; 0 when it is parked. Computer powers plan by it. */
export function срокПрибытия(ship: Ship): number {
  const { travel } = ship;
  if (!travel) return 0;
  const groupSpeed = travel.effSpeed ?? ship.stats.speed * fleetSpeedMult(getPlayer(ship.ownerId));
  const speed = groupSpeed * enemyApproachMult(ship, travel.toId);
  const point = точкаКорабля(ship);
  const slowed = point && зонаВТочке(point.x, point.y, 'nebula') ? ТУМАННОСТЬ_СКОРОСТЬ : 1;
  return Math.max(1, Math.ceil((travel.dist - travel.progress) / Math.max(0.01, speed * slowed)));
}
