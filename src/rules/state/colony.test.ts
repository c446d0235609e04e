import { expect, test } from 'vitest';
import { makeColony, trimAllocToPop, стартовоеРасселение } from './colony';
import type { Alloc, Colony, Star } from './party-records';

const star = (kind: string, more = {}) =>
  ({ id: 'star_3', resource: 'СТАНД', visual: { kind, trait: null }, ...more }) as Star;

test('the first people feed the colony, the rest work where the world is strong', () => {
  const alloc = (kind: string, people: number) => {
    const { farm, ind, sci, mine } = стартовоеРасселение(star(kind), people);
    return [farm, ind, sci, mine];
  };
  expect(alloc('rocky', 4)).toEqual([2, 2, 0, 0]);
  expect(alloc('ice', 4)).toEqual([2, 0, 2, 0]);
  expect(alloc('desert', 4)).toEqual([2, 1, 1, 0]);
  expect(makeColony(star('ice'), 0).alloc).toEqual({ farm: 2, ind: 0, sci: 2, mine: 0 });
  expect(alloc('ice', 12)).toEqual([6, 4, 2, 0]);
  expect(стартовоеРасселение(star('rocky', { resource: 'БЕДНАЯ' }), 4)).toMatchObject({ farm: 3, ind: 1 });
});

test('a star always has the same cap', () => {
  const caps = Array.from({ length: 40 }, (_, i) => makeColony(star('rocky', { id: `star_${i}` }), 0).popMax);
  expect(new Set(caps)).toEqual(new Set([10, 11, 12]));
  expect(makeColony(star('ice'), 5).popMax).toBe(makeColony(star('rocky'), 0).popMax);
});

test.each([
  [10, { farm: 4, ind: 4, sci: 3, mine: 2 }, { farm: 4, ind: 4, sci: 0, mine: 2 }],
  [5, { farm: 4, ind: 4, sci: 3, mine: 2 }, { farm: 4, ind: 1, sci: 0, mine: 0 }],
  [9, { farm: 2.7, ind: Number.NaN, sci: -1 }, { farm: 2, ind: 0, sci: 0, mine: 0 }],
])('%i people keep their farmers longest', (pop, alloc, left) => {
  const colony = { pop, alloc: { ...alloc } as Alloc } as Colony;
  trimAllocToPop(colony);
  expect(colony.alloc).toEqual(left);
});
