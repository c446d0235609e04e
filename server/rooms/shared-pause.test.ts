import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ServerMessage } from '../../src/net/messages';
import { newLink } from './links';
import { yearClock } from './party-clock';
import type { Member, Room, RunningParty } from './room';
import { setPause } from './shared-pause';

const YEAR = 4000;

let heard: ServerMessage[];
let years: number;
let room: Room;

beforeEach(() => {
  vi.useFakeTimers();
  heard = [];
  years = 0;
  const socket = { readyState: 1, bufferedAmount: 0, send: (text: string) => heard.push(JSON.parse(text)) };
  const members = ['anna', 'boris'].map(
    (id, i) =>
      ({ id, name: id, pauseSpent: 0, link: i ? null : newLink(socket as never, null as never) }) as Member,
  );
  const clock = yearClock(YEAR, YEAR, async () => void years++);
  const party = {
    clock,
    pause: null,
    scores: null,
    fallen: [],
    awaited: new Set(),
  } as unknown as RunningParty;
  room = { members, host: members[0], settings: {}, party, told: '' } as unknown as Room;
  clock.go();
});
afterEach(() => void vi.useRealTimers());

const of = (kind: ServerMessage['вид']) => heard.filter(({ вид }) => вид === kind);

test('time stands for everybody until the holder lets it go on, and no part of a year is lost', async () => {
  const [anna, boris] = room.members;
  await vi.advanceTimersByTimeAsync(3000);
  setPause(room, anna, true);
  setPause(room, boris, true);
  await vi.advanceTimersByTimeAsync(20_000);
  expect([years, room.party!.pause!.holder]).toEqual([0, anna]);
  expect(of('паузаТикает').at(-1)).toMatchObject({ осталось: 70_000, просьбаОсталось: null });
  setPause(room, anna, false);
  expect(of('снятиеПаузы')).toEqual([{ вид: 'снятиеПаузы', черезМс: 3000 }]);
  await vi.advanceTimersByTimeAsync(3990);
  expect(years).toBe(0);
  await vi.advanceTimersByTimeAsync(20);
  expect(years).toBe(1);
});

test('another player’s wish lets time run ten seconds later', async () => {
  const [anna, boris] = room.members;
  setPause(room, boris, true);
  await vi.advanceTimersByTimeAsync(1500);
  setPause(room, anna, false);
  setPause(room, anna, false);
  expect(of('просьбаПродолжить')).toEqual([{ вид: 'просьбаПродолжить', имя: 'anna', черезМс: 10_000 }]);
  await vi.advanceTimersByTimeAsync(10_000 + YEAR - 50);
  expect(years).toBe(0);
  await vi.advanceTimersByTimeAsync(1100);
  expect(years).toBe(1);
});

test('a player whose power has fallen stops nobody, and is told so', () => {
  room.party!.fallen = [0];
  setPause(room, room.members[0], true);
  expect([of('отказПаузы').length, room.party!.pause]).toEqual([1, null]);
});

test('a pause ends by itself, and a player has only so much of it in a party', async () => {
  const [anna] = room.members;
  for (const length of [90, 90, 90, 30]) {
    setPause(room, anna, true);
    // The machine's clock is set back.
    vi.setSystemTime(Date.now() - 3600_000);
    await vi.advanceTimersByTimeAsync(length * 1000);
    expect(of('снятиеПаузы').at(-1)).toMatchObject({ причина: 'времяВышло' });
  }
  expect(of('снятиеПаузы')).toHaveLength(4);
  setPause(room, anna, true);
  expect([of('отказПаузы').length, room.party!.pause]).toEqual([1, null]);
});

test.each([
  ['goes on and pauses again within the countdown', 2900],
  ['lets hardly any time run between', 3100],
])('a player who %s holds the others up for no longer than one who pauses in peace', async (_, between) => {
  const [anna] = room.members;
  let cycles = 0;
  for (; of('отказПаузы').length === 0; cycles++) {
    setPause(room, anna, true);
    await vi.advanceTimersByTimeAsync(100);
    setPause(room, anna, false);
    await vi.advanceTimersByTimeAsync(between);
    if (cycles > 1000) break;
  }
  expect(Math.abs(cycles * 3 - 300)).toBeLessThan(15);
  await vi.advanceTimersByTimeAsync(3 * YEAR);
  expect(years).toBeGreaterThan(1);
});

test('a countdown is its holder’s time, whoever else asks for a pause meanwhile', async () => {
  const [anna, boris] = room.members;
  room.party!.fallen = [1];
  setPause(room, anna, true);
  setPause(room, anna, false);
  await vi.advanceTimersByTimeAsync(1000);
  setPause(room, boris, true);
  await vi.advanceTimersByTimeAsync(10_000);
  expect([anna.pauseSpent, boris.pauseSpent]).toEqual([3000, 0]);
});
