import { EventEmitter } from 'node:events';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { TaskMessage } from './party-tasks';
import { startPartyThreads } from './party-threads';

const TASK_TAKES = 25_000;

vi.mock('../../build/bundle-thread', () => ({ bundleForThread: async () => '' }));
vi.mock('node:worker_threads', () => ({
  /** Does one task after another, and hangs in a year. */
  Worker: class extends EventEmitter {
    free = Date.now();
    postMessage({ id, task }: TaskMessage) {
      this.free = Math.max(this.free, Date.now()) + (task.what === 'year' ? 1e9 : TASK_TAKES);
      setTimeout(() => this.emit('message', { id, answer: { turn: 1 } }), this.free - Date.now());
    }
    terminate() {
      this.emit('exit');
    }
  },
}));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('only a thread that is stuck in one task is ended, not one that has much to do', async () => {
  const threads = await startPartyThreads(1);
  const create = () => threads.ask('party', { what: 'create', options: { size: 'tiny', opponents: 1 } });
  const all = Promise.all(Array.from({ length: 10 }, create));
  await vi.advanceTimersByTimeAsync(10 * TASK_TAKES);
  expect(await all).toHaveLength(10);
  const year = expect(threads.ask('party', { what: 'year' })).rejects.toThrow('has ended');
  await vi.advanceTimersByTimeAsync(4 * TASK_TAKES);
  await year;
  expect(threads.has('party')).toBe(false);
  await threads.close();
});
