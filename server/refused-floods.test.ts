import { once } from 'node:events';
import { createServer } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { refuseFloods } from './refused-floods';
import { readBody } from './site/requests';

let heard = 0;
const server = createServer((request, response) => {
  heard++;
  if (request.url === '/form') return void readBody(request);
  if (request.url === '/read') request.resume();
  response.end('answer');
});

beforeAll(async () => {
  refuseFloods(server);
  server.listen(0, '127.0.0.1');
  await once(server, 'listening');
});
beforeEach(() => {
  heard = 0;
});
afterAll(() => {
  server.close();
  server.closeAllConnections();
});

/** Answers what has come by the time the server hangs up. */
async function send(text: string): Promise<string> {
  const socket = connect((server.address() as AddressInfo).port, '127.0.0.1');
  let answer = '';
  socket.on('data', (data) => (answer += data));
  socket.on('error', () => {});
  socket.write(text);
  await new Promise((end) => socket.once('close', end));
  return answer;
}

test.each([
  ['requests without end', 'GET / HTTP/1.1\r\nHost: game\r\n\r\n'.repeat(500)],
  ['crumbs of one', `POST / HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n${'1\r\nx\r\n'.repeat(500)}`],
  ['an expectation', 'GET / HTTP/1.1\r\nHost: game\r\nExpect: x\r\n\r\n'],
])('%s are not even heard', async (_, flood) => {
  await send(flood);
  expect(heard).toBe(0);
});

test('a connection ends with the answer when its request goes on', async () => {
  const head = 'POST / HTTP/1.1\r\nHost: game\r\nContent-Length: 1000000\r\n\r\n';
  expect(await send(`${head}beginning`)).toContain('answer');
});

test('a form that is too long for its reader ends nothing else', async () => {
  const form = `POST /form HTTP/1.1\r\nHost: game\r\nContent-Length: 1000000\r\n\r\n${'x'.repeat(100_000)}`;
  expect(await send(form)).toBe('');
  expect(await send('GET / HTTP/1.1\r\nHost: game\r\nConnection: close\r\n\r\n')).toContain('answer');
});

test('a long request with many headers is answered', async () => {
  const headers = Object.fromEntries(Array.from({ length: 50 }, (_, i) => [`x-${i}`, 'x'.repeat(100)]));
  const { port } = server.address() as AddressInfo;
  const body = 'x'.repeat(1_000_000);
  const answer = await fetch(`http://127.0.0.1:${port}/read`, { method: 'POST', headers, body });
  expect(await answer.text()).toBe('answer');
});
