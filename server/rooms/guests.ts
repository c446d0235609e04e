/**
 * Who may still sit down in a room. A stranger changes names and keys at will, but hardly the address, which a whole
 * household shares: so addresses bound strangers, and never those who share the host's.
 */
import { type Refusal, USUAL_SEATS } from '../../src/net/messages';
import type { Member, Room } from './room';

/** The first removal may have been a slip of the finger. */
const REMOVALS_FOR_GOOD = 2;
const KEPT_REMOVALS = 100;
/** Of a room's seats, for one address. */
const LARGEST_SHARE = 0.5;

export function refusalOf({ host, members, removed, settings }: Room, guest: Member): Refusal | null {
  const isOfHost = guest.address === host.address;
  const isSame = ({ token, address }: Pick<Member, 'token' | 'address'>) =>
    token === guest.token || (!isOfHost && address === guest.address);
  if (removed.filter(isSame).length >= REMOVALS_FOR_GOOD) return 'removed';
  const seats = settings.мест ?? USUAL_SEATS;
  if (members.length >= seats) return 'полно';
  const ofAddress = members.filter(({ address }) => address === guest.address).length;
  return !isOfHost && ofAddress >= Math.max(2, seats * LARGEST_SHARE) ? 'crowded' : null;
}

export function noteRemoval(room: Room, { token, address }: Member): void {
  room.removed = [...room.removed, { token, address }].slice(-KEPT_REMOVALS);
}
