/*
 * Plays three parties of different sizes and victories for up to 100 years; a broken truth fails
 * the year it appears, and storing must change nothing.
 */
import { expect, test } from 'vitest';
import { playParty } from './headless';
import { brokenTruths, changesWhenStored } from './truths';

test.each([
  ['tiny', 'conquest', 7],
  ['medium', 'relics', 4],
  ['huge', 'domination', 6],
])('a %s party for %s lives through its years', (size, victory, opponents) => {
  const party = playParty({
    size,
    victory,
    opponents,
    seed: 21,
    years: 100,
    afterYear: (open) => expect(brokenTruths(open)).toEqual([]),
  });
  expect(changesWhenStored(party)).toBe(false);
});
