import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { oneByOne, places } from './turns';

/** Milliseconds. */
const WORK = 10;

let now: number;

beforeEach(() => {
  now = 1000;
  vi.useFakeTimers();
  vi.spyOn(performance, 'now').mockImplementation(() => now);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** Each is named by an address, somebody there and, if need be, what he wants. */
test.each([
  ['an address that has had less', 'flood a, flood b, flood c, home a', 'flood a, home a, flood b, flood c'],
  [
    'a neighbour who has had less',
    'school a 1, school a 2, school b, school a 3',
    'school a 1, school b, school a 2, school a 3',
  ],
  [
    'whoever has waited longest of those who have had as much',
    'x a, x b, y a, y b, z a',
    'x a, y a, z a, x b, y b',
  ],
  ['what is urgent', 'x a store, y a store, z a year', 'z a year, x a store, y a store'],
  [
    'nobody past what he has asked for before',
    'x a create, y a store, x a year',
    'x a create, y a store, x a year',
  ],
])('the next turn goes to %s', async (_, asked, served) => {
  const takeTurn = oneByOne();
  const done: string[] = [];
  for (const wish of asked.split(', ')) {
    const [address, person, what] = wish.split(' ');
    const work = () => {
      now += WORK;
      done.push(wish);
    };
    takeTurn([address, person], work, what === 'year');
  }
  await vi.runAllTimersAsync();
  expect(done.join(', ')).toBe(served);
});

test('whoever has asked for ever more waits for himself, also behind newcomers at his own address', async () => {
  const takeTurn = oneByOne();
  const done: string[] = [];
  const work = (wish: string) => () => {
    now += WORK;
    done.push(wish);
    if (wish === 'flood') takeTurn(['school', 'busy'], work('flood'));
    if (done.length === 50) {
      takeTurn(['school', 'newcomer'], work('newcomer'));
      takeTurn(['home', ''], work('home'));
    }
  };
  for (let i = 0; i < 10; i++) takeTurn(['school', 'busy'], work('flood'));
  while (done.length < 100) await vi.advanceTimersToNextTimerAsync();
  expect(done.slice(50, 52).sort()).toEqual(['home', 'newcomer']);
});

test('so many have a place at once, and nobody waits for one who only waits himself or has hung up', async () => {
  const inPlace = places(2, 30);
  const begun: string[] = [];
  const ends: (() => void)[] = [];
  const ask = (name: string, line = { destroyed: false }) => {
    const work = () => {
      begun.push(name);
      return new Promise<void>((end) => ends.push(end));
    };
    void inPlace([name, ''], line, work);
  };
  const leaving = { destroyed: false };
  ask('reader');
  ask('slow');
  ask('third');
  ask('leaving', leaving);
  ask('last');
  leaving.destroyed = true;
  await vi.advanceTimersByTimeAsync(0);
  expect(begun).toEqual(['reader', 'slow']);
  ends[0]();
  await vi.advanceTimersByTimeAsync(0);
  expect(begun).toEqual(['reader', 'slow', 'third']);
  await vi.advanceTimersByTimeAsync(30);
  expect(begun).toEqual(['reader', 'slow', 'third', 'last']);
  // A place that was given away is not given away again.
  for (const end of ends.splice(0)) end();
  await vi.advanceTimersByTimeAsync(0);
  for (const name of ['a', 'b', 'c']) ask(name);
  await vi.advanceTimersByTimeAsync(0);
  expect(begun.slice(4)).toEqual(['a', 'b']);
});
