import { once } from 'node:events';
import { mkdir, mkdtemp, readdir, readlink, rm, utimes, writeFile } from 'node:fs/promises';
import { createServer, get, type IncomingMessage, type Server } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { gunzipSync, gzipSync } from 'node:zlib';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { packFiles } from '../build/pack-files';
import { placeFile } from '../build/place-file';
import { requestTurns } from './request-turns';
import { serveFile } from './static-files';

let parent: string;
let server: Server;

beforeAll(async () => {
  parent = await mkdtemp(join(tmpdir(), 'served-'));
  const game = join(parent, 'game');
  await mkdir(join(game, 'pravila'), { recursive: true });
  await mkdir(join(parent, 'game-secrets'));
  await writeFile(join(parent, 'game-secrets', 'key'), 'secret');
  await writeFile(join(game, 'pravila', 'index.html'), 'rules');
  await writeFile(join(game, 'ship.js'), '0123456789');
  // Disks tell a file's age more finely than the build can set it.
  await utimes(join(game, 'ship.js'), 1000.0004, 1000.0004);
  await packFiles(game, ['ship.js']);
  await writeFile(join(game, 'theme.mp3'), 'old theme');
  server = createServer();
  const inTurn = requestTurns();
  server.on('request', (request, response) => {
    void inTurn('', request.socket, async () => {
      const isRead = once(response, 'close');
      await serveFile(game, request, response);
      await isRead;
    });
  });
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
});

afterAll(async () => {
  server.close();
  await rm(parent, { recursive: true });
});

/** The path travels as it is written; `fetch` would tidy it up. */
async function ask(path: string, headers: Record<string, string> = {}) {
  const { port } = server.address() as AddressInfo;
  const response = await new Promise<IncomingMessage>((answer) => {
    get({ port, host: '127.0.0.1', path, headers, agent: false }, answer);
  });
  const parts: Buffer[] = [];
  for await (const part of response) parts.push(part as Buffer);
  return { status: response.statusCode, headers: response.headers, body: Buffer.concat(parts) };
}

it.each([
  '/../game-secrets/key',
  '/..%2fgame-secrets/key',
  '/%2e%2e/game-secrets/key',
  '/%',
  '/%00',
  '/none',
])('answers %s with nothing', async (path) => {
  expect(await ask(path)).toMatchObject({ status: 404, body: Buffer.from('Not found') });
});

it('opens the page of a folder under the address its links need', async () => {
  expect(await ask('/pravila')).toMatchObject({ status: 301, headers: { location: 'pravila/' } });
  expect(String((await ask('/pravila/')).body)).toBe('rules');
});

it('packs a file only for the way, and a packed file not at all', async () => {
  const packs = { 'accept-encoding': 'gzip' };
  const packed = gzipSync('0123456789', { level: 9 });
  const plain = await ask('/ship.js', packs);
  expect([plain.headers['content-encoding'], plain.body]).toEqual(['gzip', packed]);
  const model = await ask('/ship.js.gz', packs);
  expect([model.headers['content-encoding'], model.body]).toEqual([undefined, packed]);
});

it('sends the part that a player of sound asks for, and nothing twice', async () => {
  const part = await ask('/ship.js', { range: 'bytes=7-' });
  expect([part.status, String(part.body), part.headers['content-range']]).toEqual([
    206,
    '789',
    'bytes 7-9/10',
  ]);
});

it.each(['/ship.js', '/theme.mp3'])('sends nothing of %s to a browser that has it', async (path) => {
  const { etag } = (await ask(path)).headers;
  expect(await ask(path, { 'if-none-match': etag! })).toMatchObject({ status: 304 });
});

it('lets a browser keep the beginning of a track, but joins no newer end to it', async () => {
  const track = join(parent, 'game', 'theme.mp3');
  const { etag } = (await ask('/theme.mp3')).headers;
  expect(etag).toMatch(/^"/);
  const rest = { range: 'bytes=4-', 'if-range': etag! };
  expect(await ask('/theme.mp3', rest)).toMatchObject({ status: 206, body: Buffer.from('theme') });
  await writeFile(track, 'new music');
  expect(await ask('/theme.mp3', rest)).toMatchObject({ status: 200, body: Buffer.from('new music') });
});

it('sends files whole, each with a tag of its own, while builds replace them', async () => {
  const game = join(parent, 'game');
  const textOf = (version: number) => `${version} `.repeat(version % 2 ? 100_000 : 50_000);
  const build = async (version: number) => {
    await placeFile(game, 'rules.js', textOf(version));
    await packFiles(game, ['rules.js']);
  };
  await build(0);
  const versions = new Map<string, number>();
  for (let next = 1; next < 40; next++) {
    const coded = ['identity', 'gzip', 'identity'].map((coding) =>
      ask('/rules.js', { 'accept-encoding': coding }),
    );
    const [answers] = await Promise.all([Promise.all(coded), build(next)]);
    for (const { headers, body } of answers) {
      const text = String(headers['content-encoding'] ? gunzipSync(body) : body);
      const version = Number.parseInt(text, 10);
      expect(text === textOf(version)).toBe(true);
      expect(versions.get(headers.etag!) ?? version).toBe(version);
      versions.set(headers.etag!, version);
    }
  }
});

it.runIf(process.platform === 'linux')(
  'keeps no file open for clients that hang up before their turn',
  async () => {
    const { port } = server.address() as AddressInfo;
    await writeFile(join(parent, 'game', 'large.bin'), Buffer.alloc(8_000_000));
    const asked = 'GET /large.bin HTTP/1.1\r\nHost: game\r\n\r\n';
    for (let client = 0; client < 40; client++) {
      const socket = connect(port, '127.0.0.1');
      socket.write(asked.repeat(20));
      // Some wait for the first bytes, others leave while their files are still looked for.
      await (client % 2 ? once(socket, 'data') : pause(client / 10));
      socket.destroy();
    }
    const openFiles = () => readdir('/proc/self/fd').then((all) => Promise.all(all.map(fileBehind)));
    await expect
      .poll(async () => (await openFiles()).filter((path) => path.endsWith('large.bin')))
      .toEqual([]);
  },
);

const fileBehind = (descriptor: string) => readlink(`/proc/self/fd/${descriptor}`).catch(() => '');

it('answers other methods than reading with a refusal', async () => {
  const { port } = server.address() as AddressInfo;
  const { status } = await fetch(`http://127.0.0.1:${port}/ship.js`, { method: 'POST', body: 'x' });
  expect(status).toBe(405);
});
