/*
 * Checks which parts of a design count as outdated and which designs are reported at all. The
 * player is a bare record with just the research the rules look up, and the cruiser with its laser
 * is the design measured against it.
 */
import { expect, test } from 'vitest';
import { ARMORS, WEAPONS } from '../content';
import type { Player } from '../state';
import { FRIGATE } from './galaxy.fixture';
import { outdatedDesigns, outdatedParts } from './outdated-designs';

const named = (name: string) => WEAPONS.find((weapon) => weapon.name === name)!.id;
const LASER = named('ЛАЗЕР');
const QUANTUM_GUN = named('КВАНТПУШКА');
const CRUISER = {
  ...FRIGATE,
  id: 'cruiser',
  hullId: 2,
  engineCount: 4,
  weaponCount: 10,
  weaponId: LASER,
};

/**
 * Hull 2 is known from the start, because a design whose hull is not yet researched is never
 * reported.
 */
function power(...known: string[]): Player {
  return { id: 0, race: 'terran', theoryLevel: 63, sciCompleted: ['hull:2', ...known] } as never;
}

test.each<[what: string, known: string[], parts: string[]]>([
  ['nothing better', [], []],
  ['a much better gun of its school', [`weapon:${QUANTUM_GUN}`], ['weapon']],
  ['a gun of another school', [`weapon:${named('АРАКЕТЫ')}`], []],
  ['much better armour', [`armor:${ARMORS.at(-1)!.id}`], ['armour']],
])('beside %s', (_, known, parts) => {
  expect(outdatedParts(power(...known), CRUISER)).toEqual(parts);
});

test('only what can be built counts', () => {
  // The better gun outdates the laser that all these designs carry, so a copy is dropped only for
  // what sets it apart: its hull, its overload, its settlers or the scout's id.
  const player = power(`weapon:${QUANTUM_GUN}`);
  player.blueprints = [
    CRUISER,
    { ...CRUISER, id: 'locked', hullId: 7 },
    { ...CRUISER, id: 'overloaded', armorCount: 99 },
    { ...CRUISER, id: 'settlers', colonizer: true },
    { ...CRUISER, id: 'bp_scout' },
  ];
  expect(outdatedDesigns(player).map(({ id }) => id)).toEqual(['cruiser']);
});
