/**
 * Who gets which seat of a room. Players are known again by a secret. A stranger changes names and keys at will, but
 * hardly the address, which he may share with a whole class: so it keeps out nobody before many keys have been removed,
 * and never those who share the host's.
 */
import { randomUUID } from 'node:crypto';
import { type Refusal, USUAL_SEATS } from '../../src/net/messages';
import { fingerprint } from '../store/secrets';
import { isOpen, type Link } from './links';
import type { Member, Room } from './room';
import { readName } from './room-settings';

/** The first removal may have been a slip of the finger. */
const REMOVALS_FOR_GOOD = 2;
/** Of one address. A host hardly removes so many of one household. */
const KEYS_FOR_GOOD = 5;
const KEPT_REMOVALS = 100;
/** A player silent for longer than a heartbeat has lost the link, and the newcomer with the same secret is the same. */
const SILENT_AFTER = 7_000;

export function newMember(query: URLSearchParams, address: string): Member {
  return {
    id: randomUUID(),
    token: fingerprint(query.get('кто') || randomUUID()),
    address,
    name: readName(query.get('имя')),
    race: '',
    spec: '',
    color: '',
    isReady: false,
    link: null,
    lostAt: null,
    playedAt: 0,
    account: null,
    orders: [],
    newsSeen: 0,
    pauseSpent: 0,
  };
}

/** What can be told without waking a room, which would take a place on this server. */
export function refusalAtDoor(
  room: { readonly members: readonly Pick<Member, 'token'>[]; readonly party: unknown } | null,
  { token }: Member,
): Refusal | null {
  if (!room) return 'noRoom';
  const isKnown = room.members.some((member) => member.token === token);
  return room.party && !isKnown ? 'полно' : null;
}

/**
 * A bad link may deliver a request only after a later one of the same player. It must neither throw out whom that one
 * has let in, nor let the player in twice.
 */
export function isOvertaken(room: Room, newcomer: Member, seat: string | null, link: Link): boolean {
  const { attempt = Infinity } = link;
  return seatsOf(room, newcomer, seat).some(
    (each) => isOpen(each.link) && (each.link.attempt ?? 0) > attempt,
  );
}

/** The newcomer's own seat, or else a new one. */
export function takeSeat(room: Room, newcomer: Member, seat: string | null): Member | Refusal {
  const known = returning(room, newcomer, seat);
  if (known) {
    known.address = newcomer.address;
    return known;
  }
  const refusal = room.party ? 'полно' : refusalOf(room, newcomer);
  if (refusal) return refusal;
  // The first one comes as soon as the link is open.
  newcomer.greetings = 2;
  room.members.push(newcomer);
  return newcomer;
}

export function noteRemoval(room: Room, { token, address }: Member): void {
  room.removed = [...room.removed, { token, address }].slice(-KEPT_REMOVALS);
}

/** The seat of a player who comes back: the window's own, or else one without a link, or the one longest silent. */
function returning(room: Room, newcomer: Member, seat: string | null): Member | undefined {
  const heard = ({ link }: Member) => (isOpen(link) ? link.heardAt : 0);
  const [first] = seatsOf(room, newcomer, seat).sort((a, b) => heard(a) - heard(b));
  const isBack = first && (room.party || first.id === seat || Date.now() - heard(first) > SILENT_AFTER);
  return isBack ? first : undefined;
}

/** Two windows of one browser share their secret and hold a seat each. One that names none may have held any. */
function seatsOf({ members }: Room, { token }: Member, seat: string | null): Member[] {
  const own = members.filter((each) => each.token === token);
  const named = own.filter(({ id }) => id === seat);
  return named.length ? named : own;
}

function refusalOf({ host, members, removed, settings }: Room, guest: Member): Refusal | null {
  const ofKey = removed.filter(({ token }) => token === guest.token);
  const ofAddress = removed.filter(({ address }) => address === guest.address && address !== host.address);
  const keys = new Set(ofAddress.map(({ token }) => token));
  if (ofKey.length >= REMOVALS_FOR_GOOD || keys.size >= KEYS_FOR_GOOD) return 'removed';
  return members.length >= (settings.мест ?? USUAL_SEATS) ? 'полно' : null;
}
