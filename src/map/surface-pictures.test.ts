/*
 * Plays a failed load through the planet cache, with a stub picture and fake time.
 */
import { expect, test, vi } from 'vitest';
import { датьПоверхностьПланеты } from './surface-pictures';

test('a surface that a lost link has swallowed is asked for again, but not on every frame', () => {
  vi.useFakeTimers();
  vi.stubGlobal('Image', class extends EventTarget {});
  const first = датьПоверхностьПланеты('ice');
  first.dispatchEvent(new Event('error'));
  expect(датьПоверхностьПланеты('ice')).toBe(first);
  // The timer set by the error fires at exactly 10,000 ms and empties the slot.
  vi.advanceTimersByTime(10_000);
  expect(датьПоверхностьПланеты('ice')).not.toBe(first);
  vi.useRealTimers();
  vi.unstubAllGlobals();
});
