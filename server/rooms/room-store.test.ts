import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { takeLease } from '../server-lease';
import { readSettings } from '../server-settings';
import { openDatabase } from '../store/database';
import type { Room } from './room';
import { claimRoom, forgetOldest, loadRoom, storeRoom, takeRoom } from './room-store';

afterEach(() => void vi.restoreAllMocks());

test('when too many parties wait, the oldest go, and first those of an address that has many', async () => {
  const dataFolder = await mkdtemp(join(tmpdir(), 'kept-'));
  const database = await openDatabase({ ...readSettings(), databaseAddress: null, dataFolder });
  const lease = await takeLease(database, { address: 'here', length: 1e6, onDoubt() {}, onLoss() {} });
  const host = { id: 'host' };
  const store = async (code: string, address: string, hour: number) => {
    vi.spyOn(Date, 'now').mockReturnValue(hour * 3600_000);
    const party = { id: code, scores: null };
    const room = { code, address, settings: {}, members: [host], host, party } as unknown as Room;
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
  await lease.end();
  await database.close();
});
