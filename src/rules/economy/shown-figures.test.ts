import { expect, test } from 'vitest';
import type { Colony } from '../state';
import { missingResources, moraleEfficiency, queueCostRemaining } from './shown-figures';

test('small figures of a colony', () => {
  const colony = { res: { metal: 5, crystal: 1, gas: 0 }, stock: 130, queue: { work: 100 } } as Colony;
  expect(missingResources(colony, { metal: 8, gas: 0 })).toEqual({ metal: 3 });
  expect(queueCostRemaining(colony)).toBe(0);
  expect(moraleEfficiency(25)).toBeCloseTo(0.85);
});
