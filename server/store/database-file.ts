/** A database in a file. It is read and written in a thread of its own, since that stops the thread that asks. */
import { Worker } from 'node:worker_threads';
import type { InStatement, ResultSet, TransactionMode } from '@libsql/client';
import { bundleForThread } from '../../build/bundle-thread';
import type { Database } from './database';

export interface DatabaseTask {
  readonly id: number;
  /** A list is done whole or not at all. */
  readonly work: InStatement | InStatement[];
  readonly mode?: TransactionMode;
}

export interface DatabaseAnswer {
  readonly id: number;
  readonly result?: ResultSet | ResultSet[];
  readonly error?: unknown;
}

export async function openDatabaseFile(url: string): Promise<Database> {
  const code = await bundleForThread('server/store/database-thread.ts');
  const worker = new Worker(code, { eval: true, workerData: url });
  const waiting = new Map<number, (answer: DatabaseAnswer) => void>();
  let lastId = 0;
  worker.on('message', (answer: DatabaseAnswer) => {
    waiting.get(answer.id)?.(answer);
    waiting.delete(answer.id);
  });

  const ask = <Result>(work: DatabaseTask['work'], mode?: TransactionMode) =>
    new Promise<Result>((resolve, reject) => {
      const id = ++lastId;
      waiting.set(id, ({ result, error }) => (result ? resolve(result as Result) : reject(error)));
      worker.postMessage({ id, work, mode } satisfies DatabaseTask);
    });
  return {
    execute: (statement) => ask(statement),
    batch: (statements, mode) => ask(statements, mode),
    close: () => worker.postMessage('close'),
  };
}
