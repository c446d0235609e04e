/*
 * Pins the figures of ship designs to exact numbers, so a change to the part tables or to a
 * rounding step shows up here. Designs are spread into fresh objects, measured and compared. That
 * copy matters because the thrust fitting edits its argument in place, and one case flips a
 * setting on the shared G.
 */
import { beforeEach, expect, test } from 'vitest';
import { G } from '../state';
import { blueprintStats, measureBlueprint, shipResourceCost, добратьТяги } from './blueprint-figures';
import { FRIGATE, openGalaxy, SETTLERS } from './galaxy.fixture';

const GIANT_GUN = { ...FRIGATE, engineId: 5, engineCount: 2, armorCount: 0, weaponId: 10, weaponCount: 1 };

beforeEach(() => {
  openGalaxy([]);
});

test('figures of known designs', () => {
  expect(blueprintStats(FRIGATE)).toMatchObject({
    spaceUsed: 120,
    spaceMax: 120,
    cargo: 125,
    cargoMax: 180,
    mass: 155,
    lift: 170,
    cost: 83,
    attack: 13,
    hp: 80,
    speed: 9,
    upkeep: 2,
    shots: 13,
    valid: true,
  });
  expect(blueprintStats(FRIGATE).armorRating).toBeCloseTo(1.344);
  expect(shipResourceCost(FRIGATE)).toEqual({ metal: 10, crystal: 7, gas: 1 });
  expect(blueprintStats(SETTLERS)).toMatchObject({ mass: 508, lift: 510, valid: true, speed: 8, cost: 180 });
  // With no plates the cargo is the gun alone: its 680 less the 605 of excess leaves a frame limit
  // of 75. Space used is 83 + 107 = 190.
  expect(blueprintStats({ ...GIANT_GUN, hullId: 0 })).toMatchObject({
    spaceMax: 83,
    перебор: { место: 107, каркас: 605, подъём: 0 },
    speed: 217,
    valid: false,
  });
  // Without engines lift and thrust are both 0, so the design is too heavy and its speed rests on
  // the floor of 1.
  expect(blueprintStats({ ...FRIGATE, engineCount: 0 })).toMatchObject({
    spaceMax: 120,
    speed: 1,
    тяжело: true,
  });
});

test('a design that is too heavy gets engines and keeps its gun', () => {
  const design = { ...GIANT_GUN, hullId: 7 };
  expect(blueprintStats(design)).toMatchObject({ тесно: false, каркас: false, тяжело: true });
  добратьТяги(design);
  expect(design).toMatchObject({ engineCount: 3, weaponCount: 1 });
  expect(blueprintStats(design).valid).toBe(true);
});

test('older parties weigh a heavy gun by its size', () => {
  const heavy = { ...GIANT_GUN, hullId: 7 };
  const { mass } = blueprintStats(heavy);
  G.физикаМассы = false;
  expect(mass - blueprintStats(heavy).mass).toBe(680 - 100);
});

test.each([
  { weaponCount: 2.5 },
  { armorCount: -1 },
  { engineCount: 10001 },
  { armorCount: undefined },
  { hullId: 99 },
  { weaponId: undefined },
])('a malformed design is refused: %o', (fault) => {
  const design = { ...FRIGATE, ...fault } as typeof FRIGATE;
  expect(measureBlueprint(design)).toBeNull();
  expect(() => blueprintStats(design)).toThrow('Invalid ship component count');
  // Fitting stops at the first null measurement and hands back the very same object.
  expect(добратьТяги(design)).toBe(design);
});
