/** Who has met whom. A first contact of a human seat waits for its answer: peace or war. */
import { caps, msg, tИмя } from '../../lang';
import { addMessage, G, getPlayer, вестьИгроку, хроника, человекНаМесте } from '../state';
import type { Player, Seat, StarId } from '../state/party-records';
import { diploKey, haveMet } from './diplomacy';

/**
 * Records the turn of the first meeting under one key for the pair. Pairs that have met return
 * early, so callers may report the same pair repeatedly; an unknown seat leaves nothing written.
 */
export function markContact(a: Seat, b: Seat): void {
  if (haveMet(a, b)) return;
  const first = getPlayer(a);
  const second = getPlayer(b);
  if (!first || !second) return;
  G.contacts ??= {};
  G.contacts[diploKey(a, b)] = G.turn;

  // Only human seats are told and asked. Two humans each get their own entry about the other.
  if (человекНаМесте(a)) meet(a, second);
  if (человекНаМесте(b)) meet(b, first);
}

/** The yearly search for new contacts: explored colonies, fleets in sight, shared orbits. */
export function refreshContacts(): void {
  const powers = G.players.filter((player) => !player.isPirate);
  for (const star of G.galaxy.stars) {
    if (star.ownerId === null || !star.explored) continue;
    for (const power of powers) if (star.explored[power.id]) markContact(power.id, star.ownerId);
  }

  const living = powers.filter((player) => player.alive);
  // Looked up by star id for each ship and power below, which spares a search through the stars.
  const explored = new Map(G.galaxy.stars.map((star) => [star.id, star.explored]));
  const sees = (seat: Seat, starId: StarId | null) => starId !== null && explored.get(starId)?.[seat];
  const orbits = new Map<StarId, Set<Seat>>();
  for (const { ownerId, travel, locationStarId } of G.ships) {
    // A ship under way counts as seen if the observer has explored either end of its route; a
    // parked one has its own star for both.
    const from = travel ? travel.fromId : locationStarId;
    const to = travel ? travel.toId : locationStarId;
    for (const { id } of living)
      if (id !== ownerId && (sees(id, from) || sees(id, to))) markContact(id, ownerId);
    // Only parked ships share an orbit. The set holds each owner once, however many ships it has
    // there.
    if (travel || locationStarId === null) continue;
    const present = orbits.get(locationStarId);
    if (present) present.add(ownerId);
    else orbits.set(locationStarId, new Set([ownerId]));
  }

  for (const present of orbits.values()) {
    if (present.size < 2) continue;
    const seats = [...present];
    // Takes each pair once: seats 1, 2 and 3 give 1-2, 1-3 and 2-3.
    seats.forEach((a, i) => {
      for (const b of seats.slice(i + 1)) markContact(a, b);
    });
  }
}

function meet(seat: Seat, other: Player): void {
  addMessage(msg('log.firstContact', { кто: other.name }), { pid: seat });
  const news = msg('log.firstContact', { кто: caps(tИмя(other.name)) });
  вестьИгроку(seat, news, 'contact', { безХроники: true });
  хроника('contact', msg('chron.contact', { кто: tИмя(other.name) }), null, seat);
  G.встречиЖдут ??= [];
  // A seat has at most one question waiting about the same power.
  if (!G.встречиЖдут.some(({ место, кто }) => место === seat && кто === other.id)) {
    G.встречиЖдут.push({ место: seat, кто: other.id, год: G.turn });
  }
}
