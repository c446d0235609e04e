/*
 * Checks which render scale and spin quality are chosen from given frame times.
 */
import { expect, test } from 'vitest';
import { chooseSettings } from './benchmark';

const spins = { low: 1, mid: 2, high: 3 };

// The budget is 6.68 ms. In the last row nothing fits, so the fastest scale wins: 8 ms at 75.
test.each([
  ['all scales cost the same and fit', [2.1, 2, 2, 2], spins, 125, 'high'],
  ['the sharpest that fits', [3, 5, 8, 12], { low: 7, mid: 6, high: 9 }, 75, 'mid'],
  ['nothing fits', [9, 8, 10, 12], { low: 7, mid: 8, high: 9 }, 75, 'low'],
] as const)('%s', (_, times, spinTimes, scale, spin) => {
  const [a, b, c, d] = times;
  const result = chooseSettings({ 50: a, 75: b, 100: c, 125: d }, spinTimes);
  expect([result.лучшееРазрешение, result.лучшееВращение]).toEqual([scale, spin]);
});
