import type { Duplex } from 'node:stream';
import { expect, test } from 'vitest';
import { requestTurns } from './request-turns';

test('a connection has one answer at a time, and is cut when it asks on and on', async () => {
  const inTurn = requestTurns();
  const socket = { destroyed: false, destroy: () => Object.assign(socket, { destroyed: true }) };
  const ends: (() => void)[] = [];
  const ask = async () => {
    void inTurn('home', socket as unknown as Duplex, () => new Promise((end) => ends.push(end)));
    await new Promise(setImmediate);
  };
  await ask();
  await ask();
  expect(ends).toHaveLength(1);
  ends[0]();
  await ask();
  expect(ends).toHaveLength(2);
  for (let i = 0; i < 50; i++) await ask();
  expect(socket.destroyed).toBe(true);
  ends[1]();
  await ask();
  expect(ends).toHaveLength(2);
});
