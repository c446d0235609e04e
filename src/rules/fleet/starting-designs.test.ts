/*
 * Pins the engine, armour and weapon counts that defaultBlueprints gives each stock design, and
 * expects one identical table for every race in RACES and for 'pirate'.
 */
import { expect, it } from 'vitest';
import { RACES } from '../content';
import { defaultBlueprints } from './starting-designs';

it.each(RACES.map(({ id }) => id).concat('pirate' as never))(
  'gives %s the same flying stock designs',
  (race) => {
    const designs = defaultBlueprints(race);
    // toEqual compares the order and number of designs too, so one more or a swapped pair fails.
    expect(
      designs.map(({ id, engineCount, armorCount, weaponCount }) => [
        id,
        engineCount,
        armorCount,
        weaponCount,
      ]),
    ).toEqual([
      ['bp_scout', 1, 0, 5],
      ['bp_frigate', 1, 2, 13],
      ['bp_cruiser', 3, 5, 30],
      ['bp_battle', 6, 10, 60],
      ['bp_giant', 10, 16, 98],
      ['bp_raider', 2, 2, 28],
      ['bp_dread', 18, 25, 155],
      ['bp_colony', 3, 0, 0],
      ['bp_destroy', 4, 7, 43],
    ]);
  },
);
