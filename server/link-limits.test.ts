/*
 * Floods a real server through real sockets and checks how the link ends and how many messages
 * were heard. Each test gets a server of its own, where limitMessages is attached before the
 * listener that fills heard. Nothing used up comes back, since the clock stands still.
 */
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import WebSocket, { WebSocketServer } from 'ws';
import { limitMessages } from './link-limits';
import { readSettings } from './server-settings';

let server: WebSocketServer;
let heard: string[];

beforeEach(async () => {
  // On a slow machine what is used up would be back too soon.
  vi.spyOn(performance, 'now').mockReturnValue(0);
  // Each server fills its own list, so a message that arrives late can't count in the next test.
  const heardNow: string[] = [];
  heard = heardNow;
  server = new WebSocketServer({ port: 0, perMessageDeflate: true });
  server.on('connection', (socket, { socket: stream }) => {
    socket.on('error', () => {});
    limitMessages(socket, stream, readSettings().mostMessagesPerSecond);
    socket.on('message', (message) => heardNow.push(String(message)));
  });
  await once(server, 'listening');
});
afterEach(() => {
  for (const socket of server.clients) socket.terminate();
  server.close();
  vi.restoreAllMocks();
});

async function open(): Promise<WebSocket> {
  const socket = new WebSocket(`ws://127.0.0.1:${(server.address() as AddressInfo).port}`);
  socket.on('error', () => {});
  await once(socket, 'open');
  return socket;
}

// The pieces never end their message, so only counting frames can stop them. The large ones are
// few frames, but count as 29 kilobytes each, 580 in all.
test.each<[string, number, (socket: WebSocket) => void]>([
  ['empty messages', 1000, (socket) => socket.send('')],
  ['pieces of one message', 1000, (socket) => socket.send('', { fin: false })],
  ['signs of life that it asks for', 1000, (socket) => socket.ping()],
  ['small messages that unpack to large ones', 20, (socket) => socket.send('x'.repeat(30_000))],
])('a link is cut that floods the server with %s', async (_, times, say) => {
  const socket = await open();
  const closed = once(socket, 'close');
  for (let i = 0; i < times; i++) say(socket);
  // 1006 means that the link ended without a closing frame, as terminate leaves it.
  expect((await closed)[0]).toBe(1006);
  expect(heard.length).toBeLessThan(times / 2);
});

test('a player who orders much at once keeps the link', async () => {
  const player = await open();
  // About 3,000 bytes, counted as 2 kilobytes: the 20 orders use up 40 kilobytes and 20 messages.
  const order = JSON.stringify(Array(200).fill('ship_4j4f2f8'));
  for (let i = 0; i < 20; i++) player.send(order);
  await expect.poll(() => heard).toHaveLength(20);
  player.close();
  expect((await once(player, 'close'))[0]).toBe(1005);
});
