import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { awaitPlayers, noteMapDrawn } from './first-year';
import { yearClock } from './party-clock';
import { type Member, type Room, type RunningParty, roomPlayers } from './room';
import { setPause } from './shared-pause';

const YEAR = 4000;

let years: number;
let room: Room;

beforeEach(() => {
  vi.useFakeTimers();
  years = 0;
  const members = ['anna', 'boris'].map((id) => ({ id, pauseSpent: 0, link: null }) as unknown as Member);
  const clock = yearClock(YEAR, YEAR, async () => void years++);
  room = {
    members,
    settings: {},
    party: { clock, pause: null, scores: null, fallen: [] } as unknown as RunningParty,
  } as Room;
  awaitPlayers(room, members);
});
afterEach(() => void vi.useRealTimers());

/** Whom the others see named as still loading. */
const loading = () => roomPlayers(room).flatMap(({ id, isLoading }) => (isLoading ? [id] : []));

test('the years begin once the last player sees the map', async () => {
  const [anna, boris] = room.members;
  noteMapDrawn(room, anna);
  noteMapDrawn(room, anna);
  await vi.advanceTimersByTimeAsync(15_000);
  expect(years).toBe(0);
  expect(loading()).toEqual(['boris']);
  noteMapDrawn(room, boris);
  expect(loading()).toEqual([]);
  await vi.advanceTimersByTimeAsync(YEAR);
  expect(years).toBe(1);
});

test('nobody is waited for longer than twenty seconds', async () => {
  await vi.advanceTimersByTimeAsync(20_000 + YEAR - 1);
  expect([years, loading()]).toEqual([0, []]);
  await vi.advanceTimersByTimeAsync(1);
  expect(years).toBe(1);
});

test('a pause taken before the first year holds it, whoever arrives meanwhile', async () => {
  const [anna, boris] = room.members;
  setPause(room, anna, true);
  for (const member of [anna, boris]) noteMapDrawn(room, member);
  await vi.advanceTimersByTimeAsync(40_000);
  expect(years).toBe(0);
});
