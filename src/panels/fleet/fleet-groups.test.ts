/*
 * Checks how ships fall into groups and stacks, which of them a filter lets through, and how a
 * stack's health is summed. `ship` builds each one from a short place string, and `layout` boils
 * the groups down to star ids and joined ship ids.
 */
import { expect, it } from 'vitest';
import type { Blueprint, Ship } from '../../rules/fleet';
import { groupFleet, hitShare } from './fleet-groups';

const FRIGATE = {
  hullId: 1,
  engineId: 0,
  engineCount: 2,
  armorId: 0,
  armorCount: 1,
  weaponId: 0,
  weaponCount: 2,
};

/**
 * A place such as `far>home` makes a flight with no star of its own; plain `far` parks the ship
 * there.
 */
function ship(id: string, place: string, more: Partial<Ship> = {}): Ship {
  const [fromId, toId] = place.split('>');
  const travel = toId ? { fromId, toId, progress: 0, dist: 100, effSpeed: 10 } : null;
  return {
    id,
    locationStarId: travel ? null : place,
    travel,
    colonizer: false,
    hp: 10,
    maxHp: 10,
    stats: { attack: 12, speed: 10 },
    blueprintSnapshot: FRIGATE as Blueprint,
    ...more,
  } as Ship;
}

const layout = (ships: readonly Ship[], topStar: string) =>
  groupFleet(ships, 'all', topStar).map(({ starId, stacks }) => [
    starId,
    ...stacks.map((stack) => stack.ships.map(({ id }) => id).join('')),
  ]);

it('lists the chosen star first and flights last by their routes, ships built alike together, an admiral alone', () => {
  const admiral = { name: 'Заян Стальной', trait: 'veteran' };
  const bigger = { blueprintSnapshot: { ...FRIGATE, weaponCount: 3 } as Blueprint };
  // Its slower flight must not part it from `a` and `g`: the route alone makes the group.
  const slow = ship('s', 'far>home');
  slow.travel!.effSpeed = 4;
  const ships = [
    slow,
    ship('a', 'far>home'),
    ship('b', 'far'),
    ship('c', 'home'),
    ship('d', 'home', { admiral }),
    ship('e', 'home', bigger),
    ship('f', 'home'),
    ship('g', 'far>home'),
    ship('h', 'home>far'),
  ];
  expect(layout(ships, 'home')).toEqual([
    ['home', 'cf', 'd', 'e'],
    ['far', 'b'],
    [null, 'sag'],
    [null, 'h'],
  ]);
});

it.each([
  ['combat', 'a c'],
  ['hurt', 'c'],
  ['idle', 'a b d'],
] as const)('shows by the filter "%s" %s', (filter, shown) => {
  // `b` attacks with 12 but is a colonizer, and the 3 of `d` isn't enough, so `combat` leaves both
  // out.
  const ships = [
    ship('a', 'x'),
    ship('b', 'x', { colonizer: true }),
    ship('c', 'x>y', { hp: 9 }),
    ship('d', 'x', { stats: { attack: 3 } as Ship['stats'] }),
  ];
  const ids = groupFleet(ships, filter, null).flatMap((group) => group.ships.map(({ id }) => id));
  expect(ids.sort().join(' ')).toBe(shown);
});

it('judges a stack by all its hulls', () => {
  // 11 of 50 hit points are left, 0.22, while the mean of the two shares, 0.1 and 0.25, would give
  // 0.175.
  expect(hitShare([ship('a', 'x', { hp: 1 }), ship('b', 'x', { maxHp: 40 })])).toBeCloseTo(11 / 50);
});
