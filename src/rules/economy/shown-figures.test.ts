/*
 * Checks the small colony figures against hand-worked values, such as morale 25 giving 0.7 + 0.25
 * * 0.6 = 0.85.
 */
import { expect, test } from 'vitest';
import type { Colony } from '../state';
import { missingResources, moraleEfficiency, queueCostRemaining, signed } from './shown-figures';

test('small figures of a colony', () => {
  const colony = { res: { metal: 5, crystal: 1, gas: 0 }, stock: 130, queue: { work: 100 } } as Colony;
  expect(missingResources(colony, { metal: 8, gas: 0 })).toEqual({ metal: 3 });
  expect(queueCostRemaining(colony)).toBe(0);
  expect(moraleEfficiency(25)).toBeCloseTo(0.85);
});

// The sign is taken after rounding, so -0.04 becomes zero and reads as plus.
test.each([
  [0.14, '+0.1'],
  [-0.04, '+0.0'],
  [-1.25, '−1.2'],
  [-12, '−12.0'],
])('a balance of %d reads %s', (balance, text) => {
  const { знак, n } = signed(balance);
  expect(знак + n).toBe(text);
});
