/*
 * Checks how a room's settings are filled in and kept within bounds: first the seats and bots for
 * different numbers of people, then who may draw the seed. The function reads the shared session
 * and lobby records, so the tests set them and clear them afterwards.
 */
import { afterEach, expect, test } from 'vitest';
import { СЕТЬ } from '../session-record';
import { ЛОББИ } from './lobby';
import { настройкиКомнаты } from './room-summary';

afterEach(() => {
  СЕТЬ.ведущий = false;
  ЛОББИ.настройки = null;
});

const bots = (count: number) => Array.from({ length: count }, () => ({ раса: null, сложность: 'normal' }));

// People take seats before bots do: 4 seats with 3 people leave room for one of three bots. In the
// last row the 3 opponents include the other human, hence 2 computers.
test.each([
  { told: {}, humans: 0, seats: 4, computers: 0 },
  { told: { мест: 0 }, humans: 1, seats: 4, computers: 0 },
  { told: { мест: 1 }, humans: 1, seats: 2, computers: 0 },
  { told: { мест: 12 }, humans: 1, seats: 8, computers: 0 },
  { told: { мест: 4, боты: bots(3) }, humans: 2, seats: 4, computers: 2 },
  { told: { мест: 4, боты: bots(3) }, humans: 3, seats: 4, computers: 1 },
  { told: { мест: 4, боты: 3 }, humans: 1, seats: 4, computers: 3 },
  { told: { мест: 4, opponents: 3 }, humans: 1, seats: 4, computers: 2 },
])(
  '$told with $humans people gives $seats seats, $computers of them for computers',
  ({ told, humans, ...out }) => {
    const { мест, боты } = настройкиКомнаты({ настройки: told as never }, humans);
    expect([мест, боты.length]).toEqual([out.seats, out.computers]);
  },
);

test('only the host draws the galaxy, and keeps it until the server knows it', () => {
  // A guest gets no seed, while a host's stored draw must come back unchanged until the room tells
  // its own.
  expect(настройкиКомнаты({ настройки: {} }, 1).seed).toBeUndefined();
  СЕТЬ.ведущий = true;
  const drawn = настройкиКомнаты({ настройки: {} }, 1);
  ЛОББИ.настройки = drawn;
  expect(drawn.seed).toBeGreaterThan(0);
  expect(настройкиКомнаты({ настройки: {} }, 1)).toEqual(drawn);
  expect(настройкиКомнаты({ настройки: { seed: 5 } }, 1).seed).toBe(5);
});
