/**
 * What the players of a running party are told of it. The whole party goes to those to whom it is due, and to nobody
 * who still has much to receive: however much a player has missed, the newest state makes up for it.
 */
import { allowance } from '../allowances';
import { signScore } from '../site/score-table';
import { askParty, type RoomServices } from './kept-room';
import { isOpen, keepsUp, type Link, send, sendWithParty } from './links';
import { type Member, type Room, roomPlayers } from './room';

/** Orders of one moment are answered by one state. */
const LEAST_BETWEEN_STATES = 50;
/** What players order and ask for is told at once a few times, and then, as long as they go on, so often. */
const STATES_PER_SECOND = 2;
const STATES_AT_ONCE = 3;
/** In the years between, clients count on by themselves. */
const YEARS_PER_STATE = 3;

/** Tells the party as soon as may be to everybody to whom it is due. */
export function tellSoon(services: RoomServices, room: Room): void {
  const { party } = room;
  if (!party?.isOpen || party.isTelling || !listeners(room).length) return;
  clearTimeout(party.telling);
  party.telling = setTimeout(() => void tell(services, room), party.tellAt - performance.now());
}

/** The party has changed for everybody. */
export function tellChange(services: RoomServices, room: Room): void {
  for (const { link } of room.members) if (link) link.isDue = true;
  tellSoon(services, room);
}

export function tellYear(services: RoomServices, room: Room): void {
  const party = room.party!;
  const { turn, scores } = party;
  const isWhole = scores !== null || turn % YEARS_PER_STATE === 0;
  for (const { link } of room.members) {
    if (!link || link.knows === 'room') continue;
    link.isDue ||= isWhole;
    if (!link.isDue || !keepsUp(link)) send(link, { вид: 'событие', что: 'год', данные: { turn } });
  }
  // Years keep their time.
  party.tellAt = 0;
  tellSoon(services, room);
}

/** The final score, signed for the account that the player has named. Only that account can hand it in. */
export function sendScore({ secret }: RoomServices, { party, members }: Room, member: Member): void {
  const { link, account } = member;
  if (!party?.scores || !account || link?.knows !== 'end') return;
  link.knows = 'score';
  const seat = members.indexOf(member);
  const score = signScore(secret, account, party.scores[seat], party.nonces[seat]);
  send(link, { вид: 'заверено', ...score, account });
}

async function tell(services: RoomServices, room: Room): Promise<void> {
  const party = room.party!;
  const told = listeners(room);
  for (const { link } of told) link.isDue = false;
  party.isTelling = true;
  const began = performance.now();
  const answer = await askParty(services, room, {
    what: 'text',
    listeners: told.map(({ seat, member, link }) => ({ seat, sent: link.newsSent, seen: member.newsSeen })),
  });
  party.isTelling = false;
  const now = performance.now();
  party.states ??= allowance(STATES_PER_SECOND, STATES_AT_ONCE);
  // The years tell more, without a debt.
  if (party.states.left() >= 0) party.states.take(1);
  // A thread that is slow to answer has half of the time for other work.
  party.tellAt = now + Math.max(LEAST_BETWEEN_STATES, now - began, party.states.wait());
  if (!answer?.texts) {
    // The next year tries again.
    for (const { link } of told) link.isDue = true;
    return;
  }
  const { texts, turn, scores } = answer;
  for (const { seat, member, link } of told) {
    const isNew = link.knows === 'room';
    if (isNew) {
      const start = { вид: 'начали', игроки: roomPlayers(room), твоёМесто: seat, зритель: false } as const;
      sendWithParty(link, start, 'состояние', texts, seat);
    } else sendWithParty(link, { вид: 'состояние', год: turn }, 'данные', texts, seat);
    if (isNew) link.knows = 'party';
    link.newsSent = Math.max(link.newsSent, texts.lastNews);
    if (!scores || link.knows !== 'party') continue;
    send(link, { вид: 'конец' });
    link.knows = 'end';
    sendScore(services, room, member);
  }
  tellSoon(services, room);
}

function listeners({ members }: Room): { seat: number; member: Member; link: Link }[] {
  return members.flatMap((member, seat) => {
    const { link } = member;
    return isOpen(link) && link.isDue && keepsUp(link) ? [{ seat, member, link }] : [];
  });
}
