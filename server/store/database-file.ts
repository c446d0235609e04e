/** A database in a file. It is read and written in a thread of its own, since that stops the thread that asks. */
import { once } from 'node:events';
import { Worker } from 'node:worker_threads';
import { bundleForThread } from '../../build/bundle-thread';
import type { Database, Result, Statement } from './database';

export interface DatabaseTask {
  readonly id: number;
  /** A list is done whole or not at all. */
  readonly work: Statement | readonly Statement[];
}

export interface DatabaseAnswer {
  readonly id: number;
  readonly result?: Result | Result[];
  readonly error?: unknown;
}

export async function openDatabaseFile(url: string): Promise<Database> {
  const code = await bundleForThread('server/store/database-thread.ts');
  const worker = new Worker(code, { eval: true, workerData: url });
  const ended = once(worker, 'exit');
  const waiting = new Map<number, (answer: DatabaseAnswer) => void>();
  let lastId = 0;
  worker.on('message', (answer: DatabaseAnswer) => {
    waiting.get(answer.id)?.(answer);
    waiting.delete(answer.id);
  });

  const ask = <Answer>(work: DatabaseTask['work']) =>
    new Promise<Answer>((resolve, reject) => {
      const id = ++lastId;
      waiting.set(id, ({ result, error }) => (result ? resolve(result as Answer) : reject(error)));
      worker.postMessage({ id, work } satisfies DatabaseTask);
    });
  return {
    clock: `cast((julianday('now') - 2440587.5) * 86400000 as integer)`,
    execute: (statement) => ask(statement),
    batch: (statements) => ask(statements),
    async close() {
      worker.postMessage('close');
      await ended;
    },
  };
}
