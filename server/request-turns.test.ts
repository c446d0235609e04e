import { EventEmitter, once } from 'node:events';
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
  await once(oldest, 'close');
  ask('/b/1');
  await expect.poll(asked).toEqual(['/a/1', '/b/1']);
  for (const socket of others) socket.destroy();
});

test('whoever asks on and on without reading is not heard, on none of his connections', async () => {
  const other = ask('/a/1');
  await expect.poll(asked).toEqual(['/a/1']);
  const flood = ask(...Array<string>(500).fill('/a/2'));
  await Promise.all([once(flood, 'close'), once(other, 'close')]);
  await once(ask('/b/1'), 'close');
  expect(asked()).toEqual(['/a/1', '/a/2']);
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
