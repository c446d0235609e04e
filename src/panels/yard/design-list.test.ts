/*
 * Checks how the shipyard's list is ordered and filtered, and which role it gives a design. Small
 * made-up designs pass through the real measuring and content tables, so the expected orders rest
 * on actual hull sizes and part costs. The role test skips measuring and feeds bare figures.
 */
import { expect, it } from 'vitest';
import { WEAPONS } from '../../rules/content';
import type { Blueprint } from '../../rules/fleet';
import type { Player } from '../../rules/state';
import { listDesigns, roleKey } from './design-list';

/**
 * The overrides are spread last, so a test names only what differs from two engines, one armour
 * and two weapons in hull 0.
 */
function design(id: string, parts: Partial<Blueprint> = {}): Blueprint {
  const counts = { engineCount: 2, armorCount: 1, weaponCount: 2 };
  return {
    id,
    name: id,
    hullId: 0,
    engineId: 0,
    armorId: 0,
    weaponId: 0,
    colonizer: false,
    ...counts,
    ...parts,
  };
}

function power(known: readonly string[], ...blueprints: Blueprint[]): Player {
  return { id: 0, race: 'terran', theoryLevel: 63, sciCompleted: known, blueprints } as unknown as Player;
}

const missile = WEAPONS.find(({ cls }) => cls === 'missile')!;

it('lists open designs by size of hull, and those behind a locked hull last', () => {
  const player = power(
    ['hull:1'],
    design('giant', { hullId: 4 }),
    design('frigate', { hullId: 1 }),
    design('rocket', { weaponId: missile.id }),
    design('scout', { weaponCount: 1 }),
    design('settlers', { hullId: 5, colonizer: true, weaponCount: 0 }),
  );
  const ids = (...how: Parameters<typeof listDesigns> extends [Player, ...infer Rest] ? Rest : never) =>
    listDesigns(player, ...how).map((each) => each.design.id);
  expect(ids('order', 'all').at(-1)).toBe('giant');
  // Both sit in hull 0, so cost alone decides between them; sorting the ids keeps part prices out
  // of the expectation.
  expect(ids('order', 'all').slice(0, 2).sort()).toEqual(['rocket', 'scout']);
  expect(ids('cost', 'laser')[0]).toBe('scout');
  expect(ids('order', 'missile')).toEqual(['rocket']);
});

// The rows straddle both limits: attack 3 still makes a scout despite 900 hull, and 300 hull is
// the first to count as a line ship.
it.each([
  [3, 900, 'yard.roleScout'],
  [4, 299, 'yard.roleCombat'],
  [4, 300, 'yard.roleLine'],
])('calls a ship with attack %i and hull %i by its role', (attack, hp, role) => {
  expect(roleKey({ design: design('a'), stats: { attack, hp } as never })).toBe(role);
});
