/** A pause stops the years for everybody, so it is short, each player has only so much of it, and others may ask. */
import { send } from './links';
import {
  hasFallen,
  type Member,
  type PauseInForce,
  type Room,
  type RunningParty,
  tellAll,
  tellRoom,
} from './room';

const LONGEST = 90_000;
const PER_PARTY = 5 * 60_000;
const FROM_ASK = 10_000;
const COUNTDOWN = 3_000;
const TICK = 1_000;

export function setPause(room: Room, member: Member, isWanted: boolean): void {
  const { party } = room;
  if (!party || party.scores) return;
  const { pause } = party;
  if (!isWanted) {
    if (pause?.holder === member) pause.end();
    else pause?.ask(member);
    return;
  }
  if (pause) return;
  chargeHeldTime(party);
  const allowed = Math.min(LONGEST, PER_PARTY - member.pauseSpent);
  // Whoever only watches holds up nobody.
  if (allowed < TICK || hasFallen(room, member)) {
    send(member.link, { вид: 'отказПаузы' });
    return;
  }
  // From now on the pause alone decides when time runs.
  party.awaited.clear();
  clearTimeout(party.resume);
  party.clock.stop();
  party.held = { by: member, since: performance.now() };
  party.pause = startPause(room, member, allowed);
  tellRoom(room);
}

/** For whoever comes first to a party that all had left. It ends when the others are back, and costs him nothing. */
export function pauseUntilBack(room: Room, holder: Member): void {
  room.party!.pause = startPause(room, holder, Infinity);
  tellRoom(room);
}

/** The years go on, or nobody is there to wait for them. */
export function endHeldTime(party: RunningParty): void {
  chargeHeldTime(party);
  party.held = null;
}

function chargeHeldTime({ held }: RunningParty): void {
  if (!held) return;
  const now = performance.now();
  held.by.pauseSpent += now - held.since;
  held.since = now;
}

function startPause(room: Room, holder: Member, length: number): PauseInForce {
  const party = room.party!;
  const ends = performance.now() + length;
  let askEnds: number | null = null;
  let timer = setTimeout(tick, TICK);

  const until = (time: number) => Math.max(0, Math.ceil(time - performance.now()));
  const left = () => ({
    осталось: ends === Infinity ? null : until(ends),
    просьбаОсталось: askEnds && until(askEnds),
  });
  const pause: PauseInForce = {
    holder,
    shown: () => ({ кто: holder.id, имя: holder.name, ...left() }),
    end(причина) {
      pause.forget();
      party.pause = null;
      party.awaited.clear();
      tellAll(room, { вид: 'снятиеПаузы', черезМс: COUNTDOWN, причина });
      tellRoom(room);
      party.resume = setTimeout(() => {
        endHeldTime(party);
        party.clock.go();
      }, COUNTDOWN);
    },
    ask({ name }) {
      if (askEnds) return;
      askEnds = performance.now() + FROM_ASK;
      tellAll(room, { вид: 'просьбаПродолжить', имя: name, черезМс: FROM_ASK });
    },
    forget: () => clearTimeout(timer),
  };
  return pause;

  function tick(): void {
    const now = performance.now();
    // The countdown is a part of the time that was announced to the one who asked.
    const isAskedFor = askEnds !== null && now >= askEnds - COUNTDOWN;
    if (now >= ends) pause.end('времяВышло');
    else if (isAskedFor) pause.end();
    else {
      tellAll(room, { вид: 'паузаТикает', ...left() });
      timer = setTimeout(tick, Math.min(TICK, ends - now));
    }
  }
}
