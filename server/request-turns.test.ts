import { EventEmitter } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import { type AddressInfo, connect, type Socket } from 'node:net';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { requestTurns } from './request-turns';

const server = createServer();
/** Answers under way, by what was asked for. */
const underWay = new Map<string, ServerResponse>();

beforeAll(async () => {
  const takeTurn = requestTurns(server, 2);
  server.on('request', (request, response) => {
    const [, address] = request.url!.split('/');
    takeTurn(address, request, { response, answer: () => underWay.set(request.url!, response) });
  });
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
});
beforeEach(() => underWay.clear());
afterAll(() => {
  server.close();
  server.closeAllConnections();
});

function ask(...paths: string[]): Socket {
  const socket = connect((server.address() as AddressInfo).port, '127.0.0.1');
  socket.on('error', () => {});
  socket.write(paths.map((path) => `GET ${path} HTTP/1.1\r\nHost: game\r\n\r\n`).join(''));
  return socket;
}

const asked = () => [...underWay.keys()];
/** However it ends. */
const closed = (socket: Socket) => new Promise((end) => socket.once('close', end));

test('an address that asks for much waits for itself, and whoever hangs up gives his turn away', async () => {
  const first = ask('/a/1', '/a/2');
  await expect.poll(asked).toEqual(['/a/1']);
  const second = ask('/a/3');
  await expect.poll(asked).toEqual(['/a/1', '/a/3']);
  const third = ask('/a/4');
  const leaving = ask('/a/5');
  ask('/b/1');
  await expect.poll(asked).toEqual(['/a/1', '/a/3', '/b/1']);
  leaving.destroy();
  underWay.get('/a/1')!.end('1');
  // The next request of the same connection goes to the end of the line.
  await expect.poll(asked).toEqual(['/a/1', '/a/3', '/b/1', '/a/4']);
  second.destroy();
  await expect.poll(asked).toEqual(['/a/1', '/a/3', '/b/1', '/a/4', '/a/2']);
  first.destroy();
  third.destroy();
});

test('the oldest of too many connections makes place for a neighbour', async () => {
  const oldest = ask('/a/1');
  await expect.poll(asked).toEqual(['/a/1']);
  const others = Array.from({ length: 1000 }, () => ask());
  await closed(oldest);
  ask('/b/1');
  await expect.poll(asked).toEqual(['/a/1', '/b/1']);
  for (const socket of others) socket.destroy();
});

test('whoever asks on and on without reading is cut off, and only very much of that costs his neighbours theirs', async () => {
  // What is used up would soon be back.
  vi.spyOn(performance, 'now').mockReturnValue(performance.now());
  const neighbour = ask('/a/1');
  await expect.poll(asked).toEqual(['/a/1']);
  const flood = () => closed(ask(...Array<string>(500).fill('/b/1')));
  await flood();
  const newcomer = ask('/c/1');
  await expect.poll(asked).toEqual(['/a/1', '/b/1', '/c/1']);
  await Promise.all([closed(neighbour), closed(newcomer), ...Array.from({ length: 20 }, flood)]);
  await closed(ask('/d/1'));
  expect(asked()).not.toContain('/d/1');
  vi.restoreAllMocks();
});

test('answers that nobody reads hold up the neighbours only for a while', () => {
  vi.useFakeTimers();
  const takeTurn = requestTurns(createServer(), 100);
  let answers = 0;
  for (let i = 0; i < 101; i++) {
    const request = { socket: { bytesWritten: 0 } } as IncomingMessage;
    takeTurn('home', request, { response: new EventEmitter() as ServerResponse, answer: () => answers++ });
  }
  expect(answers).toBe(100);
  vi.advanceTimersByTime(5000);
  expect(answers).toBe(101);
  vi.useRealTimers();
});

test('whoever has asked for much is answered more slowly, and nobody else', () => {
  vi.useFakeTimers();
  const takeTurn = requestTurns(createServer(), 100);
  const answers = { flood: 0, other: 0 };
  const askOften = (from: keyof typeof answers, times: number) => {
    for (let i = 0; i < times; i++) {
      const response = new EventEmitter() as ServerResponse;
      const answer = () => {
        answers[from]++;
        response.emit('close');
      };
      takeTurn(from, { socket: { bytesWritten: 0 } } as IncomingMessage, { response, answer });
    }
  };
  askOften('flood', 20_000);
  const atOnce = answers.flood;
  expect(atOnce).toBeLessThan(15_000);
  vi.advanceTimersByTime(10_000);
  expect(Math.round((answers.flood - atOnce) / 100)).toBe(10);
  askOften('other', 1000);
  expect(answers.other).toBe(1000);
  vi.useRealTimers();
});
