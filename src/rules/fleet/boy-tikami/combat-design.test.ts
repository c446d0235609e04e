/*
 * Pins the figures of ship design as literals: weapon balance, measured hulls, the fullest fit,
 * refusals and the hash, then the step from saved ships to fighters. A change to a formula or a
 * data table therefore shows up as a changed number. `at` supplies the id and side that orders
 * need, and the last two tests vary one shared blueprint.
 */
import { expect, test } from 'vitest';
import type { Blueprint, Ship } from '../fleet-records';
import { CombatBlueprintAdapter } from './blueprint-adapter';
import { SpatialCombat } from './spatial-combat';

const { data, design, hash } = SpatialCombat;
const at = { id: 1, side: 0 } as const;

test('weapon figures agree with the rules they are balanced by', () => {
  for (const row of data.weapons) {
    // Range 600 leaves p0 as it is and a shorter reach earns more: p0 100 at range 400 gives 120.
    expect(row.power, row.name).toBe(Math.floor((row.p0 * 1200) / (600 + row.range) + 0.5));
    expect(row.cooldown, row.name).toBe(Math.ceil((160 + row.p0) / row.rate));
    expect(row.missileHP, row.name).toBe(row.type === 'missile' ? Math.ceil(row.p0 / 30) : 0);
  }
  expect(data.weapons).toHaveLength(33);
});

// hull size, weapons [count, id], engines [id, count], armour [id, plates];
// hp, speed, cost, upkeep, armour, room used, room, mass, lift
test.each([
  [50, [5, 0], [0, 1], [0, 0], [300, 11, 33, 1, 0, 50, 50, 33, 170]],
  [120, [14, 6], [1, 1], [1, 2], [776, 8, 181, 4, 14, 129, 132, 174, 210]],
  [220, [11, 14], [1, 2], [2, 3], [1452, 8, 319, 6, 25, 229, 242, 319, 420]],
  [220, [13, 4], [1, 2], [2, 3], [1452, 8, 503, 9, 25, 231, 242, 321, 420]],
  [220, [16, 5], [1, 2], [2, 3], [1452, 8, 549, 9, 25, 235, 242, 325, 420]],
  [220, [16, 110], [1, 2], [2, 3], [1452, 8, 613, 10, 25, 235, 242, 325, 420]],
  [600, [30, 7], [3, 3], [4, 8], [4336, 7, 2230, 35, 64, 810, 810, 1119, 1500]],
  [600, [38, 9], [3, 3], [4, 8], [4336, 7, 2234, 36, 64, 802, 810, 1111, 1500]],
  [1000, [35, 10], [4, 4], [5, 12], [7488, 5, 6596, 102, 92, 1500, 1500, 2210, 2880]],
  [1600, [32, 13], [5, 4], [6, 16], [12352, 4, 8700, 134, 116, 2340, 2640, 3878, 4000]],
])(
  'a hull of %i is measured',
  (size, [count, weapon], [engineId, engineCount], [armorId, plates], figures) => {
    const weapons = new Array<number>(count).fill(weapon);
    // Plates past the twelfth add hit points but no armour. The 1600 hull carries 16 plates of
    // protect 40: 9600 + 16 * 172 = 12352 hit points, yet its armour is 80 + 3 * 12 = 116.
    const made = design({ ...at, size, engineId, engineCount, armorId, plates, weapons });
    const { hp, speed, cost, upkeep, armor, used, maxSpace, mass, lift } = made;
    expect([hp, speed, cost, upkeep, armor, used, maxSpace, mass, lift]).toEqual(figures);
  },
);

test.each([
  [4, 5, 184, 115],
  [1, 6, 162, 115],
  [0, 13, 93, 120],
])('a defence platform bears weapon %i', (weapon, mounts, cost, used) => {
  // Mounts count before price, so a single engine wins. It takes 25 room and the plates 30; five
  // mounts of weapon 4 at 12 each make 115 of 120, and a sixth doesn't fit.
  const platform = SpatialCombat.fit({
    ...at,
    size: 120,
    weapon,
    plates: 2,
    armorId: 1,
    engineId: 0,
    stance: 'kite',
  });
  expect(platform).toMatchObject({ engineCount: 1, hp: 776, armor: 14, speed: 7, cost, used });
  expect(platform.weapons).toHaveLength(mounts);
});

test.each([
  [{ size: 51 }, 'Bad design'],
  [{ size: 50, engineId: 9 }, 'Bad design'],
  [{ size: 50, engineCount: 0 }, 'Bad design'],
  [{ size: 50, plates: -1 }, 'Bad design'],
  [{ size: 50, weapons: [99] }, 'Invalid mount 99'],
  [{ size: 50, weapons: [13] }, 'Overloaded design'],
])('%j is refused', (order, reason) => {
  // Omitted fields fall back to engine 0, one engine and no plates, so each order breaks just one
  // rule. Weapon 13 fails on room: 25 + 60 against 50.
  expect(() => design({ ...at, ...order })).toThrow(reason);
});

test('a hull too small for a weapon names both', () => {
  expect(() => SpatialCombat.fit({ ...at, size: 50, weapon: 13 })).toThrow(
    'Cannot fit {"size":50,"weapon":13}',
  );
});

test('the hash is the same everywhere', () => {
  expect(hash(1, 1, 0, 0, 2)).toBe(2382893672);
  expect(hash()).toBe(1571910758);
});

const blueprint: Blueprint = {
  id: 'b',
  name: 'b',
  hullId: 1,
  engineId: 1,
  engineCount: 1,
  armorId: 1,
  armorCount: 2,
  weaponId: 6,
  weaponCount: 14,
  colonizer: false,
};

test('a ship brings its share of hit points, never none and never more than full', () => {
  const entering = (hp: number, maxHp: number) =>
    CombatBlueprintAdapter.fromShip({ hp, maxHp, blueprintSnapshot: blueprint } as Ship, at).currentHpMilli;
  // Half of the blueprint's 776 hit points, in thousandths; the saved maximum of 75 serves only to
  // find the share.
  expect(entering(37.5, 75)).toBe(388000);
  expect(entering(90, 75)).toBe(776000);
  // The share would round to nothing, but a fighter with 0 hit points counts as dead, so one
  // thousandth is kept.
  expect(entering(1e-9, 75)).toBe(1);
  expect(() => entering(0, 75)).toThrow('Invalid saved HP');
});

test('blueprints that name no hull or no sound number of weapons are refused', () => {
  const { fromBlueprint } = CombatBlueprintAdapter;
  for (const wrong of [{ hullId: 9 }, { weaponCount: 513 }, { weaponCount: 1.5 }, { weaponCount: -1 }]) {
    expect(() => fromBlueprint({ ...blueprint, ...wrong }, at)).toThrow('Invalid blueprint');
  }
  // With no mounts, the unknown weapon id 99 doesn't matter.
  expect(fromBlueprint({ ...blueprint, weaponCount: 0, weaponId: 99 }, at).weapons).toEqual([]);
});
