import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type ServerLease, takeLease } from '../server-lease';
import { readSettings } from '../server-settings';
import { type Database, openDatabase } from '../store/database';
import type { Room } from './room';
import { claimRoom, forgetOldest, loadRoom, loadState, storeRoom, takeRoom } from './room-store';

let database: Database;
let lease: ServerLease;
const newLease = () => takeLease(database, { address: 'here', length: 1e6, onDoubt() {}, onLoss() {} });

function roomWithParty(code: string, address: string): Room {
  const host = { id: 'host' };
  return {
    code,
    address,
    settings: {},
    members: [host],
    host,
    party: { id: code, scores: null },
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

test('when too many parties wait, the oldest go, and first those of an address that has many', async () => {
  const store = async (code: string, address: string, hour: number) => {
    vi.spyOn(Date, 'now').mockReturnValue(hour * 3600_000);
    const room = roomWithParty(code, address);
    await claimRoom(database, lease.id, room);
    await storeRoom(database, lease.id, room, new Uint8Array(1));
  };
  const codes = ['AAAA', 'BBBB', 'CCCC', 'DDDD', 'EEEE'];
  const left = async () => {
    const found = await Promise.all(codes.map((code) => loadRoom(database, code)));
    return found.flatMap((room) => room?.code ?? []);
  };
  for (const [hour, code] of codes.entries()) await store(code, hour % 2 ? 'busy' : `home ${hour}`, hour);
  await forgetOldest(database, 'busy', 10);
  expect(await left()).toEqual(['AAAA', 'CCCC', 'DDDD', 'EEEE']);
  await store('AAAA', 'home 0', 5);
  // Its players have just come back.
  await takeRoom(database, lease.id, 'CCCC');
  await forgetOldest(database, 'home 0', 3);
  expect(await left()).toEqual(['AAAA', 'CCCC', 'EEEE']);
  vi.spyOn(Date, 'now').mockReturnValue(40 * 24 * 3600_000);
  await forgetOldest(database, 'home 0', 3);
  expect(await left()).toEqual([]);
});
