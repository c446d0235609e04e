/**
 * The first year, also the first after a restart of the server, begins when everybody sees the galaxy: a slow device
 * must not cost its player any.
 */
import { type Member, type Room, tellRoom } from './room';

const LONGEST_LOADING = 20_000;

export function awaitPlayers(room: Room): void {
  const party = room.party!;
  party.awaited = new Set(room.members);
  party.resume = setTimeout(() => begin(room), LONGEST_LOADING);
  tellRoom(room);
}

export function noteMapDrawn(room: Room, member: Member): void {
  const { party } = room;
  if (!party?.awaited.delete(member)) return;
  if (party.awaited.size) tellRoom(room);
  else begin(room);
}

function begin(room: Room): void {
  const { awaited, resume, clock } = room.party!;
  awaited.clear();
  clearTimeout(resume);
  clock.go();
  tellRoom(room);
}
