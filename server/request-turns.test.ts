import { EventEmitter } from 'node:events';
import type { Socket } from 'node:net';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { requestTurns } from './request-turns';

/** As many are answered at once. */
const PLACES = 12;

let takeTurn: ReturnType<typeof requestTurns>;
/** What is answered, in the order in which it began. */
let begun: string[];
let ends: Map<string, () => void>;

beforeEach(() => {
  vi.useFakeTimers();
  takeTurn = requestTurns();
  begun = [];
  ends = new Map();
});
afterEach(() => {
  vi.useRealTimers();
});

function connect(): Socket {
  const socket = Object.assign(new EventEmitter(), { destroyed: false });
  const destroy = () => {
    socket.destroyed = true;
    socket.emit('close');
  };
  return Object.assign(socket, { destroy }) as unknown as Socket;
}

/** What is asked names the address first. */
async function ask(what: string, socket = connect()): Promise<Socket> {
  void takeTurn(what.split(' ')[0], socket).then((end) => {
    begun.push(what);
    ends.set(what, end);
  });
  await vi.advanceTimersByTimeAsync(0);
  return socket;
}

async function end(what: string): Promise<void> {
  ends.get(what)!();
  await vi.advanceTimersByTimeAsync(0);
}

test('the next place goes to who has had the fewest: first among addresses, then among connections', async () => {
  const busy = await ask('school 0');
  for (let i = 1; i < PLACES + 3; i++) await ask(`school ${i}`);
  expect(begun).toHaveLength(PLACES);
  await end('school 0');
  await ask('school again', busy);
  await ask('school newcomer');
  await ask('home');
  for (let i = 1; i < 6; i++) await end(`school ${i}`);
  expect(begun.slice(PLACES)).toEqual([
    `school ${PLACES}`,
    'home',
    `school ${PLACES + 1}`,
    `school ${PLACES + 2}`,
    'school newcomer',
    'school again',
  ]);
});

test('nobody waits for an answer that nobody reads, nor for who has hung up', async () => {
  const [reader] = await Promise.all(Array.from({ length: PLACES }, (_, i) => ask(`slow ${i}`)));
  const leaving = await ask('leaving');
  leaving.destroy();
  await ask('home');
  expect(begun).toHaveLength(PLACES);
  await vi.advanceTimersByTimeAsync(30);
  expect(begun.slice(PLACES)).toEqual(['home']);
  // The places that were given away are not given away again.
  reader.destroy();
  for (let i = 0; i < PLACES; i++) await end(`slow ${i}`);
  for (let i = 0; i < PLACES; i++) await ask(`next ${i}`);
  expect(begun).toHaveLength(2 * PLACES);
});

test('a connection has one answer at a time, and is cut when it asks on and on', async () => {
  const socket = await ask('home 1');
  await ask('home 2', socket);
  expect(begun).toEqual(['home 1']);
  await end('home 1');
  expect(begun).toEqual(['home 1', 'home 2']);
  for (let i = 0; i < 50; i++) await ask('flood', socket);
  expect(socket.destroyed).toBe(true);
  await end('home 2');
  expect(begun).toHaveLength(2);
});
