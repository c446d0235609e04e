/** The figures of a finished battle, all out of its report: who fell, who is drawn on the card, how much force is left. */
import { HULLS } from '../rules/content';
import type { Snapshot } from './records';

const ICONS = 12;

/** Heavier ships come first on the card. */
function bsumМасса({ hullId }: Snapshot): number {
  return HULLS.find(({ id }) => id === hullId)?.size ?? (hullId ?? 0) * 100;
}

export function heaviestFirst(ships: readonly Snapshot[]): Snapshot[] {
  return [...ships].sort((a, b) => bsumМасса(b) - bsumМасса(a));
}

/** An old report only counts them: first come those seen to blow up, then the lightest warships. */
export function bsumПогибшие(
  ships: readonly Snapshot[],
  count: number,
  seen: ReadonlySet<Snapshot>,
): Set<Snapshot> {
  if (ships.every(({ destroyed }) => typeof destroyed === 'boolean')) {
    return new Set(ships.filter(({ destroyed }) => destroyed));
  }
  const warships = ships.filter(({ colonizer }) => !colonizer);
  const lightest = [...warships].sort((a, b) => bsumМасса(a) - bsumМасса(b));
  const inOrder = new Set([...warships.filter((ship) => seen.has(ship)), ...lightest]);
  return new Set([...inOrder].slice(0, count));
}

/** Hit points and two volleys. */
function bsumСила(ship: Snapshot, after: boolean): number {
  if (after && 'captured' in ship && ship.captured) return 0;
  const before = ship.hp ?? ship.maxHp ?? 1;
  const volley = ship.sat ? 0 : (ship.shotDamage ?? 0) * Math.max(1, ship.weaponCount);
  return (after ? (ship.hpAfter ?? before) : before) + volley * 2;
}

/** Settlers are no force. */
export function forceOf(ships: readonly Snapshot[], fallen?: ReadonlySet<Snapshot>): number {
  return ships
    .filter((ship) => !ship.colonizer && !fallen?.has(ship))
    .reduce((sum, ship) => sum + bsumСила(ship, Boolean(fallen)), 0);
}

export interface ShownShips {
  readonly alive: readonly Snapshot[];
  readonly fallen: readonly Snapshot[];
}

/** Of a large fleet as many fallen as their share, at least one when any fell. */
export function shownShips(ships: readonly Snapshot[], lost: ReadonlySet<Snapshot>): ShownShips {
  const alive = heaviestFirst(ships.filter((ship) => !lost.has(ship)));
  const fallen = heaviestFirst(ships.filter((ship) => lost.has(ship)));
  if (ships.length <= ICONS) return { alive, fallen };
  const share = Math.round((ICONS * fallen.length) / ships.length);
  const shown = Math.min(fallen.length, Math.max(fallen.length ? 1 : 0, share));
  return { alive: alive.slice(0, ICONS - shown), fallen: fallen.slice(0, shown) };
}
