/**
 * Who may still sit down in a room. A stranger changes names and keys at will, but hardly the address, which he may share
 * with a whole class: so it keeps out nobody before many keys have been removed, and never those who share the host's.
 */
import { type Refusal, USUAL_SEATS } from '../../src/net/messages';
import type { Member, Room } from './room';

/** The first removal may have been a slip of the finger. */
const REMOVALS_FOR_GOOD = 2;
/** Of one address. A host hardly removes so many of one household. */
const KEYS_FOR_GOOD = 5;
const KEPT_REMOVALS = 100;

export function refusalOf({ host, members, removed, settings }: Room, guest: Member): Refusal | null {
  const ofKey = removed.filter(({ token }) => token === guest.token);
  const ofAddress = removed.filter(({ address }) => address === guest.address && address !== host.address);
  const keys = new Set(ofAddress.map(({ token }) => token));
  if (ofKey.length >= REMOVALS_FOR_GOOD || keys.size >= KEYS_FOR_GOOD) return 'removed';
  return members.length >= (settings.мест ?? USUAL_SEATS) ? 'полно' : null;
}

export function noteRemoval(room: Room, { token, address }: Member): void {
  room.removed = [...room.removed, { token, address }].slice(-KEPT_REMOVALS);
}
