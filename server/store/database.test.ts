import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { readSettings } from '../server-settings';
import { openDatabase } from './database';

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
  await database.close();
});
