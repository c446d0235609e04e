/**
 * The first year, also the first after the party has stood still, begins when everybody who is there sees the galaxy:
 * a slow device must not cost its player any.
 */
import { type Member, type Room, type RunningParty, tellRoom } from './room';
import { endHeldTime } from './shared-pause';

const LONGEST_LOADING = 20_000;

export function awaitPlayers(room: Room, players: readonly Member[]): void {
  const party = room.party!;
  party.awaited = new Set(players);
  clearTimeout(party.resume);
  party.resume = setTimeout(() => begin(room), LONGEST_LOADING);
  tellRoom(room);
}

export function noteMapDrawn(room: Room, member: Member): void {
  const { party } = room;
  if (!party?.awaited.delete(member)) return;
  if (party.awaited.size) tellRoom(room);
  else begin(room);
}

/** Also ends a pause, which is nobody's any more. */
export function stopTime(party: RunningParty): void {
  party.clock.stop();
  party.awaited.clear();
  clearTimeout(party.resume);
  party.pause?.forget();
  party.pause = null;
  endHeldTime(party);
}

function begin(room: Room): void {
  const { awaited, resume, clock } = room.party!;
  awaited.clear();
  clearTimeout(resume);
  clock.go();
  tellRoom(room);
}
