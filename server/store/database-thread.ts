/** The thread of a database in a file: whatever the disk takes its time for, only the next statement waits. */
import { parentPort, workerData } from 'node:worker_threads';
import { type Client, createClient, type InStatement } from '@libsql/client';
import type { DatabaseAnswer, DatabaseTask } from './database-file';

const SETTINGS = ['busy_timeout = 5000', 'journal_mode = wal', 'synchronous = normal', 'foreign_keys = on'];

let client: Promise<Client> | undefined;

parentPort!.on('message', async (task: DatabaseTask | 'close') => {
  if (task === 'close') {
    (await client)?.close();
    parentPort!.close();
    return;
  }
  const { id, work } = task;
  const reply = (answer: Omit<DatabaseAnswer, 'id'>) => parentPort!.postMessage({ id, ...answer });
  try {
    client ??= open().catch((error) => {
      // The disk may be full for a while.
      client = undefined;
      throw error;
    });
    const opened = await client;
    const isList = Array.isArray(work);
    reply({
      result: await (isList
        ? opened.batch(work as InStatement[], 'write')
        : opened.execute(work as InStatement)),
    });
  } catch (error) {
    reply({ error });
  }
});

async function open(): Promise<Client> {
  // What is set for a connection holds for it alone.
  const opened = createClient({ url: workerData, concurrency: 1 });
  for (const setting of SETTINGS) await opened.execute(`pragma ${setting}`);
  return opened;
}
