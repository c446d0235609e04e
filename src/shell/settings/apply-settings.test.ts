/*
 * Pins down the exact string sceneFilter builds: neutral values add nothing, the numeric
 * operations precede those of the colour filter, and an unknown filter name is ignored.
 */
import { expect, test } from 'vitest';
import { sceneFilter } from './apply-settings';

const NEUTRAL = { brightness: 100, contrast: 100, saturation: 100, sharpen: 0, colorFilter: 'none' } as const;

test.each([
  [{}, ''],
  [{ saturation: 0 }, 'saturate(0)'],
  [{ brightness: 120, colorFilter: 'dark' }, 'brightness(1.2) brightness(0.86) contrast(1.12) saturate(0.9)'],
  [{ colorFilter: 'no such' as 'none' }, ''],
] as const)('the picture settings %j become the filter "%s"', (change, filter) => {
  expect(sceneFilter({ ...NEUTRAL, ...change })).toBe(filter);
});
