/*
 * Compares the whole allocation after the ready mixes and the foreman have shared out a colony's
 * people. Each test opens a small party and works on its first colony, so a person lost or placed
 * twice shows up as well.
 */
import { expect, test } from 'vitest';
import type { Alloc, Colony } from '../state';
import { applyAllocTemplate, idlePeople, MIXES, type MixName, placeIdle } from './labour-plan';
import { openSmallParty } from './small-party.fixture';

const NOBODY: Alloc = { farm: 0, ind: 0, sci: 0, mine: 0 };

// Order decides the first row: `ind` asks for 3 farmers of 10 but food takes 5, 2 miners follow,
// and industry gets the 3 left instead of 5.
test.each<[what: string, mix: MixName, colony: Partial<Colony>, barren: boolean, alloc: Alloc]>([
  ['feeds everyone first', 'ind', {}, false, { farm: 5, ind: 3, sci: 0, mine: 2 }],
  [
    'sends nobody into unknown depths',
    'mine',
    { traitKnown: false },
    false,
    { farm: 5, ind: 2, sci: 3, mine: 0 },
  ],
  ['sends nobody into an empty crust', 'mine', {}, true, { farm: 5, ind: 2, sci: 3, mine: 0 }],
  ['for science keeps workers', 'sci', { pop: 14 }, false, { farm: 7, ind: 2, sci: 4, mine: 1 }],
  ['keeps one miner in a small colony', 'farm', { pop: 4 }, false, { farm: 2, ind: 1, sci: 0, mine: 1 }],
  ['feeds a world of dead soil', 'sci', { trait: 'barren' }, false, { farm: 7, ind: 2, sci: 0, mine: 1 }],
  ['makes a lone settler a farmer', 'sci', { pop: 1 }, false, { farm: 1, ind: 0, sci: 0, mine: 0 }],
])('a ready mix %s', (_, mix, fields, barren, alloc) => {
  const { colonies, stars } = openSmallParty([fields]);
  stars[0].barrenCrust = barren;
  applyAllocTemplate(colonies[0], MIXES[mix]);
  expect(colonies[0].alloc).toEqual(alloc);
});

test('the foreman feeds a starving colony, then digs, and leaves nobody idle', () => {
  const { colonies } = openSmallParty([{ pop: 10, popMax: 20, alloc: { ...NOBODY } }]);
  // Farming goes on until the surplus reaches 1, then the mines fill to a quarter of 10, rounded
  // up to 3.
  placeIdle(colonies[0]);
  expect(colonies[0].alloc).toEqual({ farm: 6, ind: 1, sci: 0, mine: 3 });
  expect(idlePeople(colonies[0])).toBe(0);
});

test('the foreman grows no more food where the colony is full', () => {
  const { colonies } = openSmallParty([{ pop: 11, popMax: 11, alloc: { ...NOBODY, farm: 2 } }]);
  // Of 9 idle people 3 go mining; the other six alternate, industry first on a tie.
  placeIdle(colonies[0]);
  expect(colonies[0].alloc).toEqual({ farm: 2, ind: 3, sci: 3, mine: 3 });
});
