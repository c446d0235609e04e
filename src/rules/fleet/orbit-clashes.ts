/**
 * Fleets that already stand somewhere when relations change: those now at war fight in the same year, and computer
 * fleets that have no business at a foreign colony go home.
 */
import { dist, G, getPlayer, getStar, playerColonies } from '../state';
import type { Star } from '../state/party-records';
import { foughtThisYear, resolveArrivals, stillInParty } from './arrivals';
import { runNeutralClash } from './battle-neutral';
import { всеБезоружные } from './battle-spoils';
import { isArmed } from './battle-volley';
import { atWar, firstWarringPair } from './diplomacy';
import { sendFleet } from './fleet-orders';
import type { Ship } from './fleet-records';
import { groupByOwner, groupShips } from './grouping';

/** How many nearby stars a departing fleet tries when none of its own colonies is within reach. */
const REFUGES = 8;

/** At a colony the guests at war with its owner attack it; at a free star the first warring pair clashes. */
export function столкновенияНаОрбитах(): void {
  const parked = groupShips(G.ships, (ship) => (ship.travel || ship.hp <= 0 ? null : ship.locationStarId));
  for (const [starId, found] of parked) {
    const star = getStar(starId);
    if (groupByOwner(found).size < 2 || foughtThisYear(starId) || !star) continue;
    const ships = stillInParty(found);
    const byOwner = groupByOwner(ships);
    if (byOwner.size < 2) continue;
    if (star.ownerId !== null) {
      const owner = star.ownerId;
      const hostile = ships.filter((ship) => atWar(ship.ownerId, owner));
      if (hostile.length) resolveArrivals({ [starId]: hostile });
      continue;
    }
    const pair = firstWarringPair([...byOwner.keys()]);
    if (!pair) continue;
    const [a, b] = pair;
    const fleets = { [a]: byOwner.get(a)!, [b]: byOwner.get(b)! };
    if (canBeDecided(fleets[a], fleets[b])) runNeutralClash(star, pair, fleets);
  }
}

/** Else the same battle would come again every year. Settlers give themselves up also to a warship without guns. */
function canBeDecided(fleet: readonly Ship[], other: readonly Ship[]): boolean {
  return [...fleet, ...other].some(isArmed) || всеБезоружные(fleet) !== всеБезоружные(other);
}

/** Sends idle computer fleets away from colonies of powers they are not at war with. */
export function чужиеУходятСОрбит(): void {
  const strangers = groupShips(G.ships, (ship) =>
    isLingering(ship) ? `${ship.ownerId}@${ship.locationStarId}` : null,
  );
  for (const ships of strangers.values()) {
    const here = getStar(ships[0].locationStarId)!;
    const ids = ships.map(({ id }) => id);
    refugesFrom(here, ships[0].ownerId).some((star) => sendFleet(ids, star.id).sent.length > 0);
  }
}

function isLingering(ship: Ship): boolean {
  const owner = getPlayer(ship.ownerId);
  if (ship.travel || !owner?.isAI || owner.isPirate) return false;
  const star = getStar(ship.locationStarId);
  if (!star?.colony || star.ownerId === null) return false;
  return star.ownerId !== ship.ownerId && !atWar(ship.ownerId, star.ownerId);
}

/** The power's own colonies, then the nearest other stars, each nearest first. */
function refugesFrom(here: Star, seat: number): Star[] {
  const byDistance = (a: Star, b: Star) => dist(here, a) - dist(here, b);
  const home = playerColonies(seat).filter((star) => star !== here);
  const others = G.galaxy.stars.filter((star) => star !== here && !home.includes(star));
  return [...home.sort(byDistance), ...others.sort(byDistance).slice(0, REFUGES)];
}
