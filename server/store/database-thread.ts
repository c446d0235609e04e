/** The thread of a database in a file: whatever the disk takes its time for, only the next statement waits. */
import { parentPort, workerData } from 'node:worker_threads';
import { type Client, createClient } from '@libsql/client';
import type { DatabaseAnswer, DatabaseTask } from './database-file';

let client: Client | undefined;

parentPort!.on('message', async (task: DatabaseTask | 'close') => {
  if (task === 'close') {
    client?.close();
    parentPort!.close();
    return;
  }
  const { id, work, mode } = task;
  const reply = (answer: Omit<DatabaseAnswer, 'id'>) => parentPort!.postMessage({ id, ...answer });
  try {
    // What is set for a connection holds for it alone.
    client ??= createClient({ url: workerData, concurrency: 1 });
    reply({ result: await (Array.isArray(work) ? client.batch(work, mode) : client.execute(work)) });
  } catch (error) {
    reply({ error });
  }
});
