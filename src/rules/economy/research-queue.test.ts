/*
 * Checks how the running research and the queue behind it change, on bare player objects without a
 * party. A test builds a power, drives it through setActiveResearch, learn or изОчередиНауки, and
 * reads the outcome from the same object, because these functions change the player in place.
 */
import { expect, test } from 'vitest';
import type { Player } from '../state';
import { learn, setActiveResearch, изОчередиНауки } from './research-queue';

const power = (fields: Partial<Player>) =>
  ({ race: null, sciCompleted: [], theoryLevel: 0, ...fields }) as Player;

test('choosing the running research again keeps its progress', () => {
  const player = power({ theoryLevel: 3 });
  setActiveResearch(player, 'building', 4);
  player.sciProgress = 12;
  setActiveResearch(player, 'building', 4);
  expect(player).toMatchObject({ sciActive: { type: 'building', id: 4 }, sciProgress: 12 });
  // A refused choice returns before anything is assigned, so the running item stays.
  setActiveResearch(player, 'weapon', 13);
  expect(player.sciActive).toEqual({ type: 'building', id: 4 });
  setActiveResearch(player, 'building', 31);
  expect(player).toMatchObject({ sciActive: { type: 'building', id: 31 }, sciProgress: 0 });
});

test('only a place of the queue can be taken out of it', () => {
  const player = power({
    sciQueued: [
      { type: 'hull', id: 2 },
      { type: 'hull', id: 3 },
    ],
  });
  expect(изОчередиНауки(player, 5)).toBe(false);
  expect(изОчередиНауки(player, 0)).toBe(true);
  expect(player.sciQueued).toEqual([{ type: 'hull', id: 3 }]);
});

test('what is learnt otherwise is researched no more, and the next of the queue begins', () => {
  const [found, other, last] = [
    { type: 'building', id: 4 },
    { type: 'building', id: 31 },
    { type: 'hull', id: 2 },
  ] as const;
  const player = power({ theoryLevel: 3, sciQueued: [other, last] });
  setActiveResearch(player, found.type, found.id);
  player.sciProgress = 12;
  // Learning the active item clears it and pulls the head of the queue: building 31 starts from 0
  // and the progress of 12 is dropped.
  learn(player, found);
  expect(player).toMatchObject({ sciActive: other, sciProgress: 0, sciQueued: [last] });
  learn(player, last);
  expect(player).toMatchObject({ sciActive: other, sciQueued: [] });
});
