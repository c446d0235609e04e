import { EventEmitter } from 'node:events';
import type { Worker } from 'node:worker_threads';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { TaskMessage } from './party-tasks';
import { shareOut } from './party-threads';

const TASK_TAKES = 25_000;
const PARTY = { id: 'party', address: '' };

/** Does one task after another, and hangs in a year. */
function slowWorker(): Worker {
  const worker = new EventEmitter();
  let free = Date.now();
  return Object.assign(worker, {
    postMessage(message: TaskMessage) {
      const { id, task } = structuredClone(message);
      free += task.what === 'year' ? 1e9 : TASK_TAKES;
      setTimeout(() => worker.emit('message', { id, answer: { turn: 1 } }), free - Date.now());
    },
    terminate: () => worker.emit('exit'),
  }) as unknown as Worker;
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('an order that no thread can be told ends none', async () => {
  const threads = shareOut(1, slowWorker);
  await Promise.all([
    threads.ask(PARTY, { what: 'create', options: { size: 'tiny', opponents: 1 } }),
    vi.advanceTimersByTimeAsync(TASK_TAKES),
  ]);
  const data = { a: JSON.parse('['.repeat(30_000) + ']'.repeat(30_000)) };
  await expect(threads.ask(PARTY, { what: 'order', seat: 0, name: 'convoys', data })).rejects.toThrow();
  await vi.advanceTimersByTimeAsync(4 * TASK_TAKES);
  expect(threads.has('party')).toBe(true);
  await threads.close();
});

test('only a thread that is stuck in one task is ended, not one that has much to do', async () => {
  const threads = shareOut(1, slowWorker);
  const create = () => threads.ask(PARTY, { what: 'create', options: { size: 'tiny', opponents: 1 } });
  const all = Promise.all(Array.from({ length: 10 }, create));
  await vi.advanceTimersByTimeAsync(10 * TASK_TAKES);
  expect(await all).toHaveLength(10);
  const year = expect(threads.ask(PARTY, { what: 'year' })).rejects.toThrow('has ended');
  await vi.advanceTimersByTimeAsync(4 * TASK_TAKES);
  await year;
  expect(threads.has('party')).toBe(false);
  await threads.close();
});
