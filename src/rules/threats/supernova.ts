/** A star that burns out its system after a countdown. */
import { caps, msg, small } from '../../lang';
import { GALACTIC_EVENTS } from '../content';
import { buildingEff, yearsText, эвакуироватьМир } from '../economy';
import { checkElimination, sendFleet } from '../fleet';
import type { Ship } from '../fleet/fleet-records';
import {
  addMessage,
  dist,
  G,
  getStar,
  pick,
  playerColonies,
  type Seat,
  type Star,
  setRichness,
  shipsAt,
  вестьИгроку,
  людскиеМеста,
  человекНаМесте,
} from '../state';
import type { EventBirth } from './galactic-events';
import { fleetReach, withinReach } from './jump-reach';
import type { Supernova } from './threat-records';
import { glowCircle, местоСвободно } from './zones';

/** Human seats with ships there are warned in years that this number divides. */
export const WARNING_YEARS = 3;
/** Ships that no human commands leave when so few years remain. */
const FLIGHT_YEARS = 3;

/**
 * Gives null when every star is excluded. The exclusions are tested only here, so an owner who
 * loses other colonies during the countdown is not spared later.
 */
export function placeSupernova(birth: EventBirth): Supernova | null {
  const candidates = G.galaxy.stars.filter((star) => !isLastHumanHome(star) && !isStabilised(star));
  if (!candidates.length) return null;
  // Stars whose glow would lie in a free place are preferred, but when there are none the blast
  // still happens at one of the other candidates.
  const free = candidates.filter((star) => местоСвободно(glowCircle(star)));
  const star = pick(free.length ? free : candidates);
  announce(star, birth.total);
  return { kind: 'supernova', ...birth, starId: star.id, x: star.x, y: star.y, r: 120 };
}

/** Warns those who can still leave, and lets the computer powers' fleets leave in time. */
export function countDownSupernova({ starId, yearsLeft }: Supernova): void {
  const star = getStar(starId);
  if (!star) return;
  // The test for more than zero matters because 0 also divides evenly by 3. A countdown from 7
  // warns at 6 and at 3, but not at 0.
  if (yearsLeft > 0 && yearsLeft % WARNING_YEARS === 0) warnFleets(star, yearsLeft);
  // Repeated on each call in the last years, so ships that come in late are sent away too.
  if (yearsLeft <= FLIGHT_YEARS) sendToRefuge(star);
}

/**
 * Settles the outcome by the state of the star now, not at the announcement. A colony that gained
 * a working stabiliser during the countdown keeps its people, its richness and the ships parked
 * there; otherwise the colony, the anomaly and all ships at the star are lost.
 */
export function endSupernova({ starId }: Supernova): void {
  const star = getStar(starId);
  if (!star) return;
  if (isStabilised(star)) {
    quench(star);
    return;
  }
  if (star.colony) burnColony(star);
  else addMessage(msg('log.supernova.system', { где: star.name }), { starId: star.id });
  setRichness(star, 'БЕДНАЯ');
  star.anomaly = null;
  burnFleets(star);
}

/** No blast begins at the only colony of a human seat. */
function isLastHumanHome({ ownerId }: Star): boolean {
  // A human seat with two colonies can be struck at either of them.
  return ownerId !== null && человекНаМесте(ownerId) && playerColonies(ownerId).length <= 1;
}

/**
 * The building must have an effect above zero; a star without a colony can't be stabilised.
 */
function isStabilised({ colony }: Star): boolean {
  return colony !== null && buildingEff(colony, 'стабильноеСветило') > 0;
}

function announce(star: Star, years: number): void {
  const что = small(GALACTIC_EVENTS.supernova.warn);
  addMessage(msg('log.starUnstable', { где: star.name, что, сколько: years }), { starId: star.id });
  const text = msg('log.supernova', { где: star.name, лет: years });
  // The log entry is made regardless, but the news goes only to seats that have explored the star.
  for (const seat of людскиеМеста())
    if (star.explored[seat]) вестьИгроку(seat, text, 'battle', { sign: 'nova' });
}

/**
 * Goes by who owns the ships, not the star, so visitors are warned at a foreign or empty system as
 * well. A seat without ships there hears nothing.
 */
function warnFleets(star: Star, years: number): void {
  const parked = shipsAt(star.id);
  for (const seat of людскиеМеста()) {
    const сколько = parked.filter(({ ownerId }) => ownerId === seat).length;
    if (сколько)
      вестьИгроку(
        seat,
        msg('log.shipsInDanger', { сколько, где: star.name, лет: caps(yearsText(years)) }),
        'battle',
        { sign: 'nova' },
      );
  }
}

/** All ships that no human commands leave in one order, whose course the first of them sets. */
function sendToRefuge(star: Star): void {
  // Ships of different owners may be in this list; the first one's reach and owner decide where
  // all of them go.
  const leaving = shipsAt(star.id).filter(({ ownerId }) => !человекНаМесте(ownerId));
  const refuge = leaving.length ? findRefuge(star, leaving[0]) : null;
  if (refuge)
    sendFleet(
      leaving.map(({ id }) => id),
      refuge.id,
    );
}

/**
 * The nearest colony of the leader's owner wins over closer stars: one at distance 90 is chosen
 * before an empty star at 30. Without such a colony the nearest star in reach serves, and with
 * nothing in reach the result is null and the ships stay.
 */
function findRefuge(star: Star, leader: Ship): Star | null {
  const reach = fleetReach(leader);
  const reachable = G.galaxy.stars
    .filter((other) => other !== star && withinReach(star, other, reach))
    .sort((a, b) => dist(star, a) - dist(star, b));
  const home = reachable.find(({ colony, ownerId }) => colony && ownerId === leader.ownerId);
  return home ?? reachable[0] ?? null;
}

/**
 * The star loses its anomaly even when the blast is prevented.
 */
function quench(star: Star): void {
  star.anomaly = null;
  const text = msg('log.novaQuenched', { где: star.name });
  addMessage(text, { pid: star.ownerId, starId: star.id });
  вестьИгроку(star.ownerId, text, 'capture_win');
}

function burnColony(star: Star): void {
  // Kept aside because the star's owner is cleared below, while the news and the elimination check
  // still need it.
  const owner = star.ownerId;
  const context = { pid: owner, starId: star.id };
  const где = star.name;
  // Has to run while the colony still stands, since it is given only the star.
  const saved = эвакуироватьМир(star);
  вестьИгроку(owner, msg('log.novaKilled', { где }), 'capture_loss');
  addMessage(msg('log.supernova.colony', { где }), context);
  if (saved?.людей || saved?.денег) {
    const text = msg('log.novaEvac', { где, людей: saved.людей, сумма: saved.денег });
    addMessage(text, { ...context, internal: true });
    вестьИгроку(owner, text, 'colony');
  }
  star.colony = null;
  star.ownerId = null;
  // Comes after the star is cleared, so that the owner is judged without this colony.
  if (owner !== null) checkElimination(owner);
}

function burnFleets(star: Star): void {
  // Holds the ship objects themselves, so the filter below compares by identity. The losses are
  // counted per owner before the ships go.
  const burnt = new Set(shipsAt(star.id));
  const lost = new Map<Seat, number>();
  for (const { ownerId } of burnt) lost.set(ownerId, (lost.get(ownerId) ?? 0) + 1);
  // Puts a new array in place of the old one; a reference to the earlier G.ships taken before this
  // still holds the burnt ships.
  G.ships = G.ships.filter((ship) => !burnt.has(ship));
  for (const seat of людскиеМеста()) {
    const сколько = lost.get(seat);
    if (сколько) вестьИгроку(seat, msg('log.novaShips', { сколько, где: star.name }), 'capture_loss');
  }
}
