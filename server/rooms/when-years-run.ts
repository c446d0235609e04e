/**
 * When the years of a party run: for players whose powers live, or for all who watch once no such player comes any more.
 * They wait until everybody who is there sees the galaxy, since a slow device must not cost its player any, and in a
 * party that all had left until those are back who played it last.
 */
import { isOpen } from './links';
import { hasFallen, lastPlayed, leaders, type Member, type Room, type RunningParty, tellRoom } from './room';
import { endHeldTime, pauseUntilBack } from './shared-pause';

const LONGEST_LOADING = 20_000;
/** For so long a client tries to get a lost link back. A closed page looks the same until then. */
const LINKS_ARE_BACK_WITHIN = 3 * 60_000;

/** Whenever somebody has come or gone, or a power may have fallen. */
export function keepYears(room: Room): void {
  const { party } = room;
  if (!party || party.scores) return;
  const here = leaders(room).filter(({ link }) => isOpen(link));
  const wasPlayed = party.isPlayed;
  party.isPlayed = here.length > 0;
  if (wasPlayed && !party.isPlayed) stopTime(party);
  if (!wasPlayed && party.isPlayed) goOn(room, here);
  // Whoever leaves again before the last of them is back is waited for as well.
  if (party.pause && party.awaited.size) for (const friend of missingFriends(room)) party.awaited.add(friend);
}

/** Who is there when a year has passed, or the first one begins, plays the party. */
export function noteYear(room: Room): void {
  for (const member of room.members) if (isOpen(member.link)) member.playedAt = Date.now();
  keepYears(room);
}

export function noteMapDrawn(room: Room, member: Member): void {
  const { party } = room;
  if (!party?.awaited.size) return;
  party.awaited.delete(member);
  // Once a player is back whose power lives, nobody waits for the fallen any more.
  if (!hasFallen(room, member))
    for (const each of party.awaited) if (hasFallen(room, each)) party.awaited.delete(each);
  // Whose power has fallen only watches, also after a server has died.
  if (party.awaited.size || !party.isPlayed) {
    tellRoom(room);
    return;
  }
  // Or the years would go on without a player whose link breaks before the first of them has passed.
  noteYear(room);
  if (party.pause) party.pause.end();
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

function goOn(room: Room, here: readonly Member[]): void {
  const party = room.party!;
  const hasRested = Date.now() - lastPlayed(room) > LINKS_ARE_BACK_WITHIN;
  const late = hasRested ? missingFriends(room) : [];
  if (late.length) {
    party.awaited = new Set([...here, ...late]);
    pauseUntilBack(room, here[0]);
    return;
  }
  for (const member of here) party.awaited.add(member);
  clearTimeout(party.resume);
  party.resume = setTimeout(() => begin(room), LONGEST_LOADING);
  tellRoom(room);
}

function begin(room: Room): void {
  const { awaited, resume, clock } = room.party!;
  awaited.clear();
  clearTimeout(resume);
  clock.go();
  tellRoom(room);
}

function missingFriends(room: Room): Member[] {
  return leaders(room).filter(({ link }) => !isOpen(link));
}
