/** How the fleet panel sorts the player's ships: by where they are, and there into stacks built alike. */
import {
  groupShips,
  type Ship,
  type ShipId,
  shipConfigKey,
  yearsToArrive,
  yearsToReach,
} from '../../rules/fleet';
import { dist, getStar, type Star, type StarId } from '../../rules/state';

export type FleetFilter = 'all' | 'combat' | 'hurt' | 'idle';

export interface FleetStack {
  readonly id: string;
  readonly ships: readonly Ship[];
  /** Until they arrive, or could at the chosen target: infinite where one order can't send them so far. */
  readonly years: number;
}

export interface FleetGroup {
  /** Where its ships are parked; null in flight. */
  readonly starId: StarId | null;
  readonly ships: readonly Ship[];
  readonly stacks: readonly FleetStack[];
}

/** A scout's pop-gun makes no warship. */
const SCOUT_ATTACK = 3;

const SHOWN: Readonly<Record<FleetFilter, (ship: Ship) => boolean>> = {
  all: () => true,
  combat: ({ colonizer, stats }) => !colonizer && stats.attack > SCOUT_ATTACK,
  hurt: isHurt,
  idle: ({ travel }) => !travel,
};

export function isHurt({ hp, maxHp }: Ship): boolean {
  return hp < maxHp;
}

/**
 * The top star's ships first, then those at other stars, then those in flight, the next to arrive first. Once a target
 * is chosen, those that can be there soonest come first, and of all others the nearest.
 */
export function groupFleet(
  ships: readonly Ship[],
  filter: FleetFilter,
  topStar: StarId | null | undefined,
  target?: Star,
): FleetGroup[] {
  const places = groupShips(ships.filter(SHOWN[filter]), placeOf);
  let count = 0;
  const groups = [...places.values()].map((here): FleetGroup => {
    const alike = groupShips(here, stackKey);
    const stacks = [...alike.values()].map((stack): FleetStack => {
      return { id: `stack${++count}`, ships: stack, years: yearsOfFlight(stack[0], target) };
    });
    return {
      starId: here[0].travel ? null : here[0].locationStarId,
      ships: here,
      stacks: stacks.sort((a, b) => compare(a.years, b.years)),
    };
  });
  const weight = ({ starId }: FleetGroup) => (starId === null ? 2 : starId === topStar ? 0 : 1);
  const way = ({ starId }: FleetGroup) => (target && starId ? dist(getStar(starId)!, target) : 0);
  return groups.sort(
    (a, b) => weight(a) - weight(b) || compare(a.stacks[0].years, b.stacks[0].years) || way(a) - way(b),
  );
}

/** The share of hit points that is left to a stack. */
export function hitShare(ships: readonly Ship[]): number {
  const whole = ships.reduce((sum, { maxHp }) => sum + maxHp, 0);
  return whole ? ships.reduce((sum, { hp }) => sum + hp, 0) / whole : 1;
}

export function idsOf(ships: readonly Ship[]): ShipId[] {
  return ships.map(({ id }) => id);
}

function yearsOfFlight(ship: Ship, target: Star | undefined): number {
  if (ship.travel || !target) return yearsToArrive(ship);
  return yearsToReach(ship, target) ?? Number.POSITIVE_INFINITY;
}

/** Also between two that are infinite. */
function compare(a: number, b: number): number {
  return a === b ? 0 : a - b;
}

/** Ships on one way that arrive in different years fly apart. */
function placeOf(ship: Ship): string {
  const { travel, locationStarId } = ship;
  return travel ? `${travel.fromId}>${travel.toId} ${yearsToArrive(ship)}` : `${locationStarId}`;
}

/** An admiral's ship always stands alone. */
function stackKey(ship: Ship): string {
  return ship.admiral ? `adm:${ship.id}` : shipConfigKey(ship);
}
