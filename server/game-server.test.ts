import { connect, type Socket } from 'node:net';
import { expect, test, vi } from 'vitest';
import { PATIENCE } from '../test/patience';
import { freePort, startPostgres } from '../test/postgres';
import { joinRoom } from '../test/room-client';
import { startTestServer, VERSION } from '../test/room-server';
import * as requests from './site/requests';

test('a server that starts before its database serves the game, and its rooms once the database is there', async () => {
  const told = vi.spyOn(console, 'error').mockReturnValue();
  const port = await freePort();
  const server = await startTestServer({ databaseAddress: `postgres://game@127.0.0.1:${port}/postgres` });
  const status = async (path: string) => (await fetch(`http://127.0.0.1:${server.port}/${path}`)).status;
  const enter = () => joinRoom({ port: server.port, name: 'ANNA', version: VERSION });
  expect([await status('обновление.json'), await status('kabinet/hall')]).toEqual([200, 503]);
  await expect(enter()).rejects.toThrow('502');
  const postgres = await startPostgres({ port });
  const player = await vi.waitFor(enter, { timeout: PATIENCE, interval: 500 });
  expect((await player.hear('ты')).ведущий).toBe(true);
  expect(await status('kabinet/hall')).toBe(200);
  told.mockRestore();
  await server.close();
  await postgres.stop();
});

test('a request that fails while it is read ends nothing else', async () => {
  const { port, close } = await startTestServer();
  const page = async () => (await fetch(`http://127.0.0.1:${port}/обновление.json`)).status;
  const enter = () => joinRoom({ port, name: 'ANNA', version: VERSION });
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(requests, 'visitorAddress').mockImplementation(() => {
    throw new RangeError('Unreadable');
  });
  expect(await page()).toBe(500);
  await expect(enter()).rejects.toThrow();
  vi.restoreAllMocks();
  expect(await page()).toBe(200);
  await (await enter()).hear('ты');
  await close();
});

test('of connections that come all at once, one address gets no more than it leaves to the others', async () => {
  const { port, close } = await startTestServer({ mostLinks: 6 });
  const open = () =>
    new Promise<Socket>((ready) => {
      const socket = connect({ port, host: '127.0.0.1', allowHalfOpen: true }, () => ready(socket));
    });
  const sockets = await Promise.all(Array.from({ length: 10 }, open));
  const head = ['Host: x', 'Connection: Upgrade', 'Upgrade: websocket', 'Sec-WebSocket-Version: 13'];
  const request = ['GET / HTTP/1.1', ...head, `Sec-WebSocket-Key: ${btoa('sixteen bytes ..')}`, '', ''];
  const answers = sockets.map(
    (socket) => new Promise((resolve) => socket.once('data', (data) => resolve(String(data).slice(9, 12)))),
  );
  for (const socket of sockets) socket.write(request.join('\r\n'));
  const statuses = await Promise.all(answers);
  expect(statuses.filter((status) => status === '101')).toHaveLength(3);
  // Nothing is left of the others, though they don't close their half.
  const refused = sockets.filter((_, i) => statuses[i] !== '101');
  for (const socket of refused) socket.on('error', () => {});
  const isGone = (socket: Socket) => !socket.write('.') || socket.destroyed;
  await expect.poll(() => refused.every(isGone)).toBe(true);
  for (const socket of sockets) socket.destroy();
  await close();
});
