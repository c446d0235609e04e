/** How the fleet panel sorts the player's ships: by where they are, and there into stacks built alike. */
import { groupShips, SCOUT_ATTACK, type Ship, type ShipId, shipConfigKey } from '../../rules/fleet';
import type { StarId } from '../../rules/state';

export type FleetFilter = 'all' | 'combat' | 'hurt' | 'idle';

export interface FleetStack {
  readonly id: string;
  readonly ships: readonly Ship[];
}

export interface FleetGroup {
  /** Where its ships are parked; null in flight. */
  readonly starId: StarId | null;
  readonly ships: readonly Ship[];
  readonly stacks: readonly FleetStack[];
}

const SHOWN: Readonly<Record<FleetFilter, (ship: Ship) => boolean>> = {
  all: () => true,
  combat: ({ colonizer, stats }) => !colonizer && stats.attack > SCOUT_ATTACK,
  hurt: isHurt,
  idle: ({ travel }) => !travel,
};

export function isHurt({ hp, maxHp }: Ship): boolean {
  return hp < maxHp;
}

/** The top star's ships first, then those at other stars, then those in flight; otherwise as the ships are listed. */
export function groupFleet(
  ships: readonly Ship[],
  filter: FleetFilter,
  topStar: StarId | null | undefined,
): FleetGroup[] {
  const places = groupShips(ships.filter(SHOWN[filter]), placeOf);
  const groups = [...places.values()].map((here): FleetGroup => {
    const alike = [...groupShips(here, stackKey).values()];
    return {
      starId: here[0].travel ? null : here[0].locationStarId,
      ships: here,
      stacks: alike.map((stack) => ({ id: stack[0].id, ships: stack })),
    };
  });
  const weight = ({ starId }: FleetGroup) => (starId === null ? 2 : starId === topStar ? 0 : 1);
  return groups.sort((a, b) => weight(a) - weight(b));
}

/** The share of hit points that is left to a stack. */
export function hitShare(ships: readonly Ship[]): number {
  const whole = ships.reduce((sum, { maxHp }) => sum + maxHp, 0);
  return whole ? ships.reduce((sum, { hp }) => sum + hp, 0) / whole : 1;
}

export function idsOf(ships: readonly Ship[]): ShipId[] {
  return ships.map(({ id }) => id);
}

function placeOf({ travel, locationStarId }: Ship): string {
  return travel ? `${travel.fromId}>${travel.toId}` : `${locationStarId}`;
}

/** An admiral's ship always stands alone. */
function stackKey(ship: Ship): string {
  return ship.admiral ? `adm:${ship.id}` : shipConfigKey(ship);
}
