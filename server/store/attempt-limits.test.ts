import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { expect, it, vi } from 'vitest';
import { limitAttempts } from './attempt-limits';

it('counts each name for itself, until its time is over or an attempt succeeds', () => {
  vi.useFakeTimers();
  const limit = limitAttempts(2, 1000);
  const three = (name: string) => [limit.try(name), limit.try(name), limit.try(name)];
  expect(three('one')).toEqual([true, true, false]);
  expect(limit.try('other')).toBe(true);
  limit.forget('one');
  expect(three('one')).toEqual([true, true, false]);
  vi.advanceTimersByTime(1001);
  expect(three('one')).toEqual([true, true, false]);
  vi.useRealTimers();
});

it('forgets the names whose time is over', () => {
  vi.useFakeTimers();
  setFlagsFromString('--expose-gc');
  const megabytes = () => {
    runInNewContext('gc')();
    return process.memoryUsage().heapUsed / 2 ** 20;
  };
  const before = megabytes();
  const limit = limitAttempts(2, 1000);
  for (let i = 0; i < 50_000; i++) limit.try('x'.repeat(1000) + i);
  vi.advanceTimersByTime(1001);
  limit.try('one');
  expect(megabytes() - before).toBeLessThan(10);
  vi.useRealTimers();
});
