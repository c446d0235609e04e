import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { NUMBERS_OF_OPENING } from '../party/party-tasks';
import { type ServerLease, takeLease } from '../server-lease';
import { readSettings } from '../server-settings';
import { type Database, openDatabase } from '../store/database';
import type { Room } from './room';
import {
  claimRoom,
  forgetOldest,
  loadRoom,
  loadState,
  numberOpening,
  storeRoom,
  takeRoom,
} from './room-store';

const MINUTE = 60_000;

let database: Database;
let lease: ServerLease;
const newLease = () => takeLease(database, { address: 'here', length: 1e6, onDoubt() {}, onLoss() {} });

function roomWithParty(code: string, address: string, turn = 1): Room {
  const host = { id: 'host' };
  return {
    code,
    address,
    settings: {},
    members: [host],
    host,
    party: { id: code, scores: null, turn },
  } as unknown as Room;
}

beforeEach(async () => {
  const dataFolder = await mkdtemp(join(tmpdir(), 'kept-'));
  database = await openDatabase({ ...readSettings(), databaseAddress: null, dataFolder });
  lease = await newLease();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await lease.end();
  await database.close();
});

test('a write that is held up undoes no later one, and the next server counts its own', async () => {
  const room = roomWithParty('AAAA', 'home');
  const store = (year: number, by = database) => storeRoom(by, lease.id, room, Uint8Array.of(year));
  await claimRoom(database, lease.id, room);
  const late = store(7, {
    ...database,
    execute: (statement) => pause(0).then(() => database.execute(statement)),
  });
  await store(12);
  // The room is still this server's.
  expect(await late).toBe(true);
  expect(await loadState(database, 'AAAA')).toEqual(Uint8Array.of(12));

  await database.execute('update rooms set edition = 1000000');
  await lease.end();
  lease = await newLease();
  expect(await store(13)).toBe(false);
  await takeRoom(database, lease.id, 'AAAA');
  await store(14);
  expect(await loadState(database, 'AAAA')).toEqual(Uint8Array.of(14));
});

test('news come after those of all earlier openings, whatever the clock says and whichever version opens', async () => {
  await claimRoom(database, lease.id, roomWithParty('AAAA', 'home'));
  const open = async (clock = database.clock) =>
    (await numberOpening({ ...database, clock }, 'AAAA')) * NUMBERS_OF_OPENING;
  const openLate = () => open('0');
  const openAsBefore = async () => {
    const { rows } = await database.execute('update rooms set opening = opening + 1 returning opening');
    return Number(rows[0].opening) * 1e9;
  };
  const now = Date.now();
  const first = await open();
  // Versions that know only the clock go on from there.
  expect([first > now, first - now < MINUTE]).toEqual([true, true]);
  let last = first;
  for (const next of [open, openLate, openAsBefore, open, openLate, openAsBefore, openLate]) {
    const number = await next();
    expect(number - last).toBeGreaterThanOrEqual(NUMBERS_OF_OPENING);
    last = number;
  }
});

test('when too many parties wait, the oldest of the address that has the most go, and first those just begun', async () => {
  const store = async (code: string, address: string, day: number, turn = 100) => {
    vi.spyOn(Date, 'now').mockReturnValue(day * 24 * 3600_000);
    const room = roomWithParty(code, address, turn);
    await claimRoom(database, lease.id, room);
    await storeRoom(database, lease.id, room, new Uint8Array(1));
  };
  const codes = ['AAAA', 'BBBB', 'CCCC', 'DDDD', 'EEEE', 'FFFF'];
  const left = async (most: number) => {
    await forgetOldest(database, most);
    const found = await Promise.all(codes.map((code) => loadRoom(database, code)));
    return found.flatMap((room) => room?.code[0] ?? []).join('');
  };
  await store('AAAA', 'home', 0);
  for (const [day, code] of codes.slice(1, 5).entries()) await store(code, 'carrier', 1 + day);
  await store('FFFF', 'carrier', 6, 1);
  expect(await left(6)).toBe('ABCDEF');
  expect(await left(5)).toBe('ABCDE');
  // Its players have just come back.
  await takeRoom(database, lease.id, 'BBBB');
  expect(await left(3)).toBe('ABE');
  expect(await left(2)).toBe('AB');
  vi.spyOn(Date, 'now').mockReturnValue(40 * 24 * 3600_000);
  expect(await left(2)).toBe('');
});
