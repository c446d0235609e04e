import { mkdtemp } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { readSettings } from '../server-settings';
import { connectDatabase, openDatabase } from './database';

const LONG_WORK = `with recursive numbers (n) as (select 1 union all select n + 1 from numbers where n < 3000000)
  select count(*) as amount from numbers`;

test('a database that has much to do holds up nothing else', async () => {
  const dataFolder = await mkdtemp(join(tmpdir(), 'database-'));
  const database = await openDatabase({ ...readSettings(), databaseAddress: null, dataFolder });
  const events: string[] = [];
  const work = database.execute(LONG_WORK).then(({ rows }) => events.push(`counted to ${rows[0].amount}`));
  setImmediate(() => events.push('something else'));
  await work;
  expect(events).toEqual(['something else', 'counted to 3000000']);
  await expect(database.execute('select * from nowhere')).rejects.toThrow('nowhere');
  database.close();
});

test('a database server that says nothing counts as gone', async () => {
  const silent = createServer(() => {});
  await new Promise<void>((ready) => silent.listen(0, '127.0.0.1', ready));
  const { port } = silent.address() as AddressInfo;
  const dataFolder = await mkdtemp(join(tmpdir(), 'database-'));
  const limit = AbortSignal.timeout;
  vi.spyOn(AbortSignal, 'timeout').mockImplementation(() => limit.call(AbortSignal, 50));
  const database = await connectDatabase({
    ...readSettings(),
    databaseAddress: `http://127.0.0.1:${port}`,
    dataFolder,
  });
  await expect(database.execute('select 1')).rejects.toThrow('timeout');
  vi.restoreAllMocks();
  database.close();
  silent.close();
  silent.closeAllConnections();
});
