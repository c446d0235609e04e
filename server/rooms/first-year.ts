/** The first year begins when everybody sees the galaxy: a slow device must not cost its player the start. */
import type { Member, Room } from './room';

const LONGEST_LOADING = 20_000;

export function awaitPlayers({ party, members }: Room): void {
  party!.awaited = new Set(members);
  party!.resume = setTimeout(party!.clock.go, LONGEST_LOADING);
}

export function noteMapDrawn({ party }: Room, member: Member): void {
  if (!party?.awaited.delete(member) || party.awaited.size) return;
  clearTimeout(party.resume);
  party.clock.go();
}
