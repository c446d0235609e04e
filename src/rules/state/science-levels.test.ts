/*
 * Checks the shared research arithmetic with bare player records and exact numbers. Field levels,
 * the theory calendar, neglect and research prices are covered in turn. The expected values depend
 * on the balance constants in the content, so rebalancing those changes the numbers here.
 */
import { expect, test } from 'vitest';
import { doctrineEff, pendingDoctrineTier } from './effects';
import { withG } from './open-party';
import type { GameState, Player } from './party-records';
import {
  catBonus,
  catLevelFromPoints,
  catLevelProgress,
  researchCostFor,
  sciFocusBonus,
  sciStagnationMult,
  theoryOverflow,
  theoryUnlockYear,
} from './science-levels';

/**
 * Holds only the fields these tests read; the cast hides the rest. Without `catPoints`, `catBonus`
 * gives 0, so a test of fields must pass them.
 */
const power = (fields: Partial<Player> = {}) =>
  ({
    id: 0,
    race: null,
    doctrines: [],
    sciCompleted: [],
    theoryLevel: 0,
    theoryProgress: 0,
    ...fields,
  }) as Player;
const neglect = (theory: number, practice = 0) =>
  power({ sciNeglect: { theory, practice, warnedT: false, warnedP: false } });

test('science fields grow from level 1 to 9', () => {
  // Level 2 starts at 30 points and level 9 at 1080, where the climb stops however many points
  // follow.
  expect([29, 30, 1080, 5000].map(catLevelFromPoints)).toEqual([1, 2, 9, 9]);
  // 45 points lie 15 into the 60 between levels 2 and 3, hence 0.25.
  expect([45, 1080].map(catLevelProgress)).toEqual([0.25, 1]);
  expect(catBonus(power({ catPoints: [300, 0, 0, 0, 0] }), 0)).toBeCloseTo(0.16);
});

test('the calendar holds theory back, and what does not fit goes to practice', () => {
  expect([1, 5, 10, 18, 26, 45, 63].map((level) => theoryUnlockYear(level) - 2499)).toEqual([
    3, 16, 38, 88, 156, 390, 704,
  ]);
  const player = power({ theoryProgress: 5 });
  // Level 1 opens in turn 3. In turn 2 only 5 of the 8 points still fit, so 3 spill over.
  const overflow = (turn: number) => withG({ turn } as GameState, () => theoryOverflow(player, 8));
  expect([overflow(2), overflow(3)]).toEqual([3, 0]);
});

test('neglecting one half of science costs all of it, and helps the other half', () => {
  // 40 years would cost 0.28, but the loss stops at 0.25.
  expect([neglect(20), neglect(40)].map(sciStagnationMult)).toEqual([0.92, 0.75]);
  expect([neglect(10), neglect(20)].map((player) => sciFocusBonus(player, 'practice'))).toEqual([0.1, 0.15]);
});

test('race and doctrines act together', () => {
  expect(doctrineEff(power({ race: 'vex', doctrines: ['quant'] }), 'resCost')).toBeCloseTo(-0.42);
  // The discount of 0.42 is cut to 0.3 by the price floor.
  expect(researchCostFor(power({ race: 'vex', doctrines: ['quant'] }), { cost: 100 } as never)).toBe(70);
  expect(pendingDoctrineTier(power({ theoryLevel: 15, doctrines: ['xeno'] }))?.level).toBe(15);
  expect(pendingDoctrineTier(power({ theoryLevel: 29, doctrines: ['xeno', 'log'] }))).toBeUndefined();
});
