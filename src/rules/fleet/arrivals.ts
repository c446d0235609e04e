/**
 * What follows when ships land at a star: a relic is claimed, the star explored, an anomaly met; then enemies clash or
 * a colony is founded at a free star, and each hostile power in turn attacks a colony.
 */
import { msg } from '../../lang';
import { colonyDefBonus } from '../economy';
import { addMessage, G, getPlayer, getStar, markNearby, shipsAt, вестьИгроку, людскиеМеста } from '../state';
import type { Player, Seat, Star, StarId } from '../state/party-records';
import { pirateRaid, ройНабег } from '../threats';
import { resolveAnomaly } from './anomalies';
import { runBattle } from './battle-at-colony';
import { runNeutralClash } from './battle-neutral';
import { fightPlanetaryDefense } from './battle-planetary-defence';
import { всеБезоружные, окружитьКолонизаторы } from './battle-spoils';
import { captureColony } from './capture';
import { announceSettlers, claimRelic, tryColonize } from './colonisation';
import { atWar, firstWarringPair } from './diplomacy';
import type { Arrivals, Ship } from './fleet-records';
import { groupByOwner, seatsAscending } from './grouping';

/** Handles the stars in the order of the record. Ships that are lost on the way are taken out of its lists. */
export function resolveArrivals(arrivals: Arrivals): void {
  for (const [starId, ships] of Object.entries(arrivals)) {
    const star = getStar(starId);
    dropLost(ships);
    if (!star || !ships.length) continue;
    const first = getPlayer(ships[0].ownerId);
    if (first) claimRelic(star, first);
    exploreWith(star, ships);
    resolveAnomaly(star, ships);
    dropLost(ships);
    if (!ships.length) continue;
    if (star.ownerId === null) visitFreeStar(star, ships);
    else attackColony(star, ships);
  }
}

/** Whether a battle of arriving ships was fought at the star this year. */
export function foughtThisYear(starId: StarId): boolean {
  return G.__боиХода instanceof Set && G.__боиХода.has(starId);
}

/** A loaded party holds a plain record in place of the set. */
function markBattle(star: Star): void {
  if (!(G.__боиХода instanceof Set)) G.__боиХода = new Set();
  G.__боиХода.add(star.id);
}

/** The ships that were not lost meanwhile: a power that falls at one star loses its ships at all others. */
export function stillInParty(ships: readonly Ship[]): Ship[] {
  const known = new Set(G.ships);
  return ships.filter((ship) => known.has(ship));
}

function dropLost(ships: Ship[]): void {
  ships.splice(0, ships.length, ...stillInParty(ships));
}

function exploreWith(star: Star, ships: readonly Ship[]): void {
  for (const seat of людскиеМеста()) {
    if (!star.explored[seat] && ships.some(({ ownerId }) => ownerId === seat)) {
      star.explored[seat] = true;
      вестьИгроку(seat, msg('log.newStar', { где: star.name }), 'star');
    }
    if (star.explored[seat]) markNearby(star, seat);
  }
}

function visitFreeStar(star: Star, arrived: readonly Ship[]): void {
  const present = groupByOwner(shipsAt(star.id));
  const pair = firstWarringPair(seatsAscending(present));
  if (pair) {
    const [a, b] = pair;
    markBattle(star);
    runNeutralClash(star, pair, { [a]: present.get(a)!, [b]: present.get(b)! });
    return;
  }

  const byOwner = groupByOwner(arrived);
  const seats = seatsAscending(byOwner);
  for (const seat of seats) {
    const colonizer = byOwner.get(seat)!.find((ship) => ship.colonizer);
    const player = getPlayer(seat);
    if (!colonizer || !player) continue;
    if (player.isAI) tryColonize(colonizer, star, player);
    else announceSettlers(star, seat);
    return;
  }
  hintAtColonyShip(star, seats);
}

/** Once for each star: without a colony ship nothing is founded here. */
function hintAtColonyShip(star: Star, seats: readonly Seat[]): void {
  const humans = людскиеМеста();
  const seat = seats.find((candidate) => humans.includes(candidate));
  if (seat === undefined || star.__подсказкаКолонии) return;
  star.__подсказкаКолонии = true;
  addMessage(msg('log.noColoniser', { где: star.name }), { pid: seat, starId: star.id, internal: true });
}

/** Each attacker meets the owner, the wars and the ships that the attackers before it left behind. */
function attackColony(star: Star, arrived: readonly Ship[]): void {
  const byOwner = groupByOwner(arrived);
  const isHostile = (seat: Seat) =>
    star.ownerId !== null && seat !== star.ownerId && atWar(seat, star.ownerId);
  for (const seat of seatsAscending(byOwner).filter(isHostile)) {
    if (star.ownerId === null) return;
    const attacker = getPlayer(seat);
    const ships = stillInParty(byOwner.get(seat)!).filter(({ hp }) => hp > 0);
    if (attacker && ships.length && isHostile(seat)) attackBy(attacker, ships, star);
  }
}

function attackBy(attacker: Player, attackers: Ship[], star: Star): void {
  const owner = star.ownerId!;
  const guards = shipsAt(star.id).filter((ship) => ship.ownerId === owner && ship.hp > 0);
  if (всеБезоружные(attackers)) {
    окружитьКолонизаторы(star, attackers, owner);
    return;
  }
  const standAside = всеБезоружные(guards) && !attacker.isPirate;
  markBattle(star);
  if (guards.length && !standAside) {
    runBattle(star, attackers, guards);
    return;
  }

  const hasDefence = colonyDefBonus(star.colony!) > 0;
  if (hasDefence && !fightPlanetaryDefense(star, attackers, attacker.id)) return;
  if (standAside) окружитьКолонизаторы(star, guards, attacker.id);
  if (attacker.isSwarm) ройНабег(star, stillInParty(attackers));
  else if (attacker.isPirate) pirateRaid(star, attackers);
  else {
    captureColony(star, attacker);
    if (!hasDefence) announceSeizure(star, attacker);
  }
}

function announceSeizure(star: Star, attacker: Player): void {
  const line = msg('log.colony.seized', { кто: attacker.name, где: star.name });
  addMessage(line, { pid: attacker.id, starId: star.id });
}
