/** Several servers on one PostgreSQL: wherever its players come in, a party is played once, and by a server that lives. */
import { once } from 'node:events';
import { writeFile } from 'node:fs/promises';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { MANIFEST_FILE } from '../build/manifest';
import { unpackParty } from '../server/party/packed-messages';
import { loadState } from '../server/rooms/room-store';
import { openDatabase } from '../server/store/database';
import { type GameState, getStar, withG } from '../src/rules';
import { PATIENCE } from './patience';
import { startPostgres, type TestPostgres } from './postgres';
import { joinRoom, type RoomClient } from './room-client';
import { beginParty, listAt, startTestServer, type TestServer, VERSION } from './room-server';

const LEASE = 4000;

let postgres: TestPostgres;
let wire: Awaited<ReturnType<typeof cuttableWire>>;
let first: TestServer;
let second: TestServer;

beforeAll(async () => {
  postgres = await startPostgres();
  const address = new URL(postgres.address);
  wire = await cuttableWire(Number(address.port));
  const start = (databaseAddress: string) =>
    startTestServer({ databaseAddress, leaseLength: LEASE, yearLength: 300 });
  second = await start(address.href);
  address.port = String(wire.port);
  first = await start(address.href);
});
afterAll(async () => {
  await first.close();
  await second.close();
  wire.close();
  await postgres.stop();
});

test('no code that a client sends is a question the database refuses', async () => {
  const odd = await joinRoom({ port: second.port, name: 'ODD', version: VERSION, code: '\0' });
  expect((await odd.hear('отказ')).причина).toBe('noRoom');
});

test('a connection that ends in the middle of a list of statements fails only that list', async () => {
  const database = await openDatabase(first.settings);
  const list = database.batch(['select pg_sleep(1)']);
  setImmediate(() => {
    wire.cut();
    wire.mend();
  });
  await expect(list).rejects.toThrow();
  expect(await database.batch(['select 1'])).toHaveLength(1);
  await database.close();
});

test('whoever is led to another server is known there by the own address, however many headers come along', async () => {
  const host = await joinRoom({ port: second.port, name: 'HOST', version: VERSION });
  const { код: code } = await host.hear('ты');
  const enter = (name: string, filler = 0) =>
    joinRoom({ port: first.port, name, version: VERSION, code, address: '127.0.0.7', filler });
  for (const name of ['A', 'B', 'C', 'D', 'E']) {
    const guest = await enter(name);
    host.say({ вид: 'выгнать', кто: (await guest.hear('ты')).id });
    await guest.hear('выгнали');
  }
  const next = await enter('F', 1100);
  await vi.waitFor(() => expect(next.heard[0]).toBeDefined(), PATIENCE);
  expect(next.heard[0]).toEqual({ вид: 'отказ', причина: 'removed' });
  host.socket.close();
});

test('a late request that is led to another server throws nobody out there', async () => {
  const host = await joinRoom({ port: second.port, name: 'HOST', version: VERSION });
  const { код: code } = await host.hear('ты');
  const enter = (attempt: number) =>
    joinRoom({ port: first.port, name: 'ANNA', version: VERSION, code, attempt });
  const anna = await enter(2);
  await anna.hear('ты');
  expect(await (await enter(1)).closed).toBe(1006);
  host.say({ вид: 'готов', готов: true });
  await anna.hear('комната', ({ игроки }) => игроки.length === 2 && игроки[0].готов);
  for (const { socket } of [host, anna]) socket.close();
});

test('friends at different servers share a party, which outlives each of them', async () => {
  const { players, code } = await beginParty(first.port, ['ANNA', 'BORIS'], {}, second.port);
  const [anna, boris] = players;
  const star = anna.party!.galaxy.stars.find(({ ownerId }) => ownerId === anna.seat)!.id;
  const taxOf = ({ party }: Pick<RoomClient, 'party'>) => withG(party, () => getStar(star)!.colony!.tax);
  const setTax = async (налог: number) => {
    players[0].say({ вид: 'приказ', приказ: { что: 'хозяйство', звезда: star, налог } });
    await vi.waitFor(() => expect(players.map(taxOf)).toEqual([налог, налог]), PATIENCE);
  };
  const comeBack = async (port: number) => {
    for (const [seat, name] of ['ANNA', 'BORIS'].entries()) {
      const enter = () => joinRoom({ port, name, version: VERSION, code });
      players[seat] = await vi.waitFor(enter, { timeout: PATIENCE, interval: 300 });
      await players[seat].hear('начали');
    }
  };
  await setTax(21);
  for (const { port } of [first, second])
    await vi.waitFor(
      async () => expect((await listAt(port)).map(({ код }) => код)).toEqual([code]),
      PATIENCE,
    );

  vi.spyOn(console, 'error').mockReturnValue();
  const database = await openDatabase(second.settings);
  const isStored = async () => {
    const party: GameState = JSON.parse(unpackParty((await loadState(database, code))!));
    expect(taxOf({ party })).toBe(21);
  };
  await vi.waitFor(isStored, { timeout: PATIENCE, interval: 200 });
  await database.close();
  wire.cut();
  // Nobody plays on there while others may take the party over.
  await Promise.all([anna.closed, boris.closed]);
  await comeBack(second.port);
  expect(players.map(taxOf)).toEqual([21, 21]);

  wire.mend();
  await comeBack(first.port);
  const { turn } = players[0].party!;
  await players[1].hear('событие', ({ данные }) => данные.turn > turn);
  expect(players[0].party!.turn).toBeGreaterThanOrEqual(turn);

  await setTax(34);
  await second.close();
  await Promise.all(players.map(({ closed }) => closed));
  await comeBack(first.port);
  expect(players.map(taxOf)).toEqual([34, 34]);
});

test('a player finds a server of the own version that has the room, or may take it', async () => {
  const { address: databaseAddress } = postgres;
  const start = () => startTestServer({ databaseAddress, leaseLength: LEASE });
  const [updated, ending] = [await start(), await start()];
  await writeFile(join(updated.settings.dataFolder, MANIFEST_FILE), JSON.stringify({ версия: 'next' }));
  const host = await joinRoom({ port: ending.port, name: 'HOST', version: VERSION });
  const { код: code } = await host.hear('ты');
  const enter = ({ port }: TestServer) => joinRoom({ port, name: 'GUEST', version: VERSION, code });
  await (await enter(updated)).hear('ты');
  await ending.close();
  expect((await (await enter(updated)).hear('отказ')).причина).toBe('версия');
  await (await enter(first)).hear('ты');
  await updated.close();
});

/** The way to a server, which can be cut in two. */
async function cuttableWire(to: number) {
  const ends = new Set<Socket>();
  let isWhole = true;
  const server = createServer((near) => {
    const far = connect(to, '127.0.0.1');
    for (const end of [near, far]) {
      ends.add(end);
      end.on('error', () => {});
      end.on('close', () => {
        ends.delete(end);
        near.destroy();
        far.destroy();
      });
    }
    if (isWhole) near.pipe(far).pipe(near);
    else near.destroy();
  });
  server.listen(0, '127.0.0.1');
  await once(server, 'listening');
  const cut = () => {
    isWhole = false;
    for (const end of ends) end.destroy();
  };
  return {
    port: (server.address() as AddressInfo).port,
    cut,
    mend() {
      isWhole = true;
    },
    close() {
      cut();
      server.close();
    },
  };
}
