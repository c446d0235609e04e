import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { RoomState, ServerMessage } from '../../src/net/messages';
import { newLink } from './links';
import { yearClock } from './party-clock';
import { type Member, newRoom, type Room, type RunningParty, tellRoom } from './room';
import { setPause } from './shared-pause';
import { keepYears, noteMapDrawn, noteYear } from './when-years-run';

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const NIGHT = 20 * 60 * MINUTE;
const YEAR = 4 * SECOND;
/** Until time runs again after a pause. */
const COUNTDOWN = 3 * SECOND;

let room: Room;
/** As whoever is there was told it last. */
let told: RoomState;
let anna: Member;
let boris: Member;
let clara: Member;

beforeEach(() => {
  vi.useFakeTimers();
  const members = ['anna', 'boris', 'clara'].map(
    (id) => ({ id, name: id, pauseSpent: 0, playedAt: 0, link: null }) as unknown as Member,
  );
  [anna, boris, clara] = members;
  room = newRoom({ code: 'ABCD', address: '', settings: {}, members, host: anna });
  const clock = yearClock(YEAR, YEAR, async () => {
    room.party!.turn++;
    noteYear(room);
  });
  room.party = { clock, turn: 1, fallen: [], awaited: new Set(members) } as unknown as RunningParty;
  Object.assign(room.party, { isPlayed: false, pause: null, held: null, scores: null });
  for (const member of members) member.link = openLink();
  noteYear(room);
});
afterEach(() => void vi.useRealTimers());

function openLink() {
  const send = (text: string) => {
    const message: ServerMessage = JSON.parse(text);
    if (message.вид === 'комната') told = message;
  };
  return newLink({ readyState: 1, bufferedAmount: 0, send } as never, null as never);
}

function come(...members: Member[]): void {
  for (const member of members) {
    member.link = openLink();
    keepYears(room);
    tellRoom(room);
    noteMapDrawn(room, member);
  }
}

function go(...members: Member[]): void {
  for (const member of members) {
    member.link = null;
    keepYears(room);
    tellRoom(room);
  }
}

async function yearsWithin(time: number): Promise<number> {
  const { turn } = room.party!;
  await vi.advanceTimersByTimeAsync(time);
  return room.party!.turn - turn;
}

/** Whom the players see named. */
const awaited = () => told.игроки.flatMap(({ id, isAwaited }) => (isAwaited ? [id] : []));

async function playFor(time: number): Promise<void> {
  for (const member of room.members) noteMapDrawn(room, member);
  expect(await yearsWithin(time)).toBeGreaterThan(0);
}

test('the years begin once the last player sees the map', async () => {
  for (const member of [anna, anna, clara]) noteMapDrawn(room, member);
  expect(await yearsWithin(15 * SECOND)).toBe(0);
  expect(awaited()).toEqual(['boris']);
  noteMapDrawn(room, boris);
  expect(awaited()).toEqual([]);
  expect(await yearsWithin(YEAR)).toBe(1);
});

test('nobody who is loading is waited for longer than twenty seconds', async () => {
  expect(await yearsWithin(20 * SECOND + YEAR - 1)).toBe(0);
  expect(awaited()).toEqual([]);
  expect(await yearsWithin(1)).toBe(1);
});

test('a pause taken before the first year holds it, whoever arrives meanwhile', async () => {
  setPause(room, anna, true);
  for (const member of room.members) noteMapDrawn(room, member);
  expect(await yearsWithin(40 * SECOND)).toBe(0);
});

test('whoever opens a party that all had left waits for those who played it last, at no cost', async () => {
  await playFor(MINUTE);
  go(anna, boris, clara);
  expect(await yearsWithin(NIGHT)).toBe(0);
  come(anna);
  expect(await yearsWithin(30 * MINUTE)).toBe(0);
  expect([awaited(), told.пауза]).toMatchObject([['boris', 'clara'], { кто: 'anna', осталось: null }]);
  // A phone that sleeps for a moment changes nothing, nor does somebody who only looks in.
  go(anna);
  come(anna, clara);
  go(clara);
  come(boris);
  expect(await yearsWithin(MINUTE)).toBe(0);
  expect(awaited()).toEqual(['clara']);
  come(clara);
  expect([awaited(), told.пауза]).toEqual([[], null]);
  expect(await yearsWithin(COUNTDOWN + YEAR)).toBe(1);
  expect(anna.pauseSpent).toBe(0);
});

test.each([
  ['whoever came first wishes it', 0, COUNTDOWN],
  ['somebody else has wished it', 1, 10 * SECOND],
])('that wait ends like any other pause once %s', async (_, seat, wait) => {
  await playFor(MINUTE);
  go(anna, boris, clara);
  await yearsWithin(NIGHT);
  come(anna, boris);
  setPause(room, room.members[seat], false);
  expect(await yearsWithin(wait - 1)).toBe(0);
  expect(await yearsWithin(YEAR + SECOND)).toBe(1);
  expect([awaited(), told.пауза]).toEqual([[], null]);
});

test('a friend who had gone long before is not waited for', async () => {
  await playFor(MINUTE);
  go(clara);
  await playFor(15 * MINUTE);
  go(anna, boris);
  await yearsWithin(NIGHT);
  // Nor when he has looked in since.
  come(clara);
  expect(awaited()).toEqual(['anna', 'boris']);
  go(clara);
  come(anna);
  expect(awaited()).toEqual(['boris']);
});

test('after lost links the years go on with whoever is back first', async () => {
  await playFor(MINUTE);
  go(clara, boris, anna);
  expect(await yearsWithin(2 * MINUTE)).toBe(0);
  come(boris);
  expect(await yearsWithin(YEAR)).toBe(1);
});

test('the years stand while only fallen players are there, and run for them once nobody lives', async () => {
  await playFor(MINUTE);
  room.party!.fallen = [0];
  go(boris, clara);
  expect(await yearsWithin(MINUTE)).toBe(0);
  expect([awaited(), told.пауза]).toMatchObject([['boris', 'clara'], { кто: '' }]);
  // It is not his to end.
  setPause(room, anna, false);
  expect(await yearsWithin(MINUTE)).toBe(0);
  come(boris);
  expect([awaited(), told.пауза]).toEqual([[], null]);
  expect(await yearsWithin(YEAR)).toBe(1);
  room.party!.fallen = [0, 1, 2];
  go(boris);
  expect(await yearsWithin(YEAR)).toBe(1);
});

test('a fallen player waits for no living friend who had stopped coming long before', async () => {
  await playFor(MINUTE);
  go(boris, clara);
  await playFor(15 * MINUTE);
  room.party!.fallen = [0];
  expect(await yearsWithin(MINUTE)).toBe(15);
  go(anna);
  await yearsWithin(NIGHT);
  come(anna);
  expect(await yearsWithin(MINUTE)).toBe(15);
  // Who has played again is waited for, however long it takes.
  come(boris);
  expect(await yearsWithin(YEAR)).toBe(1);
  go(boris);
  expect(await yearsWithin(NIGHT)).toBe(0);
  expect(awaited()).toEqual(['boris']);
});

test('nobody waits for a fallen friend once a player is back whose power lives', async () => {
  await playFor(MINUTE);
  go(anna);
  await playFor(15 * MINUTE);
  room.party!.fallen = [1, 2];
  go(boris, clara);
  await yearsWithin(NIGHT);
  come(boris);
  expect(awaited()).toEqual(['clara']);
  come(anna);
  expect([awaited(), told.пауза]).toEqual([[], null]);
  // Nor do they go on without that player.
  go(anna);
  expect(await yearsWithin(MINUTE)).toBe(0);
  come(anna);
  expect(await yearsWithin(YEAR)).toBe(1);
});

test('a fallen player who comes back first after a server has died sets no years going', async () => {
  await playFor(MINUTE);
  go(anna, boris, clara);
  room.party!.fallen = [0];
  room.party!.awaited = new Set([anna]);
  come(anna);
  expect(await yearsWithin(MINUTE)).toBe(0);
});
