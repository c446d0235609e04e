/*
 * Feeds made-up frame intervals to the decoration meter on fake timers and checks the level it
 * settles on. The meter decides once and keeps the result in module variables, so each case
 * imports a fresh copy.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { defaultSettings, setSettings } from '../rules/state';

beforeEach(() => {
  vi.resetModules();
  vi.useFakeTimers();
  setSettings(defaultSettings());
});
afterEach(() => void vi.useRealTimers());

/** The level after a map that was drawn at these intervals, in milliseconds. */
async function levelAfter(intervals: readonly number[]): Promise<number> {
  const { _укрЗамер, уровеньУкрашений } = await import('./decor-level');
  // The meter takes an earlier time of 0 for no frame at all.
  vi.advanceTimersByTime(1);
  _укрЗамер();
  for (const interval of intervals) {
    vi.advanceTimersByTime(interval);
    _укрЗамер();
  }
  return уровеньУкрашений();
}

const frames = (count: number, interval: number): number[] => Array(count).fill(interval);

// 120 frames are 30 skipped and 90 measured, so 119 leave the default of 3. Intervals of 600
// exceed 500 and aren't counted.
it.each([
  ['a smooth map', frames(120, 20), 3],
  ['a slower one', frames(120, 21), 2],
  ['half the usual rate', frames(120, 33), 1],
  ['a slide show', frames(120, 60), 0],
  ['a map that was slow only while it loaded', [...frames(30, 200), ...frames(90, 16)], 3],
  ['intervals of a hidden window', [...frames(30, 16), ...frames(200, 600), ...frames(90, 25)], 2],
  ['too few frames to tell', frames(119, 60), 3],
])('measures %s', async (_, intervals, level) => {
  expect(await levelAfter(intervals)).toBe(level);
});
