/*
 * Runs research years on a small party with one human colony and checks how science splits into
 * theory and practice. The tests set levels, shares and progress directly on the player, pass the
 * year's science as a number, and read the same object afterwards. Theory also depends on G.turn,
 * which advanceHumanResearch does not move, so a test that needs the calendar sets or advances it
 * itself. The later groups cover neglect and doctrines.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { PRACTICAL_POOL } from '../content';
import type { Player } from '../state';
import { G, researchCostFor, withRandom } from '../state';
import { economyOutputV2 } from './colony-output';
import { chooseDoctrine } from './doctrines';
import { isPracticalUnlocked, setActiveResearch, вОчередьНауки } from './research-queue';
import { advanceAIResearch, advanceHumanResearch, researchAhead } from './research-year';
import { COMPUTER, HUMAN, openSmallParty } from './small-party.fixture';

let human: Player;
let computer: Player;

// A new party replaces G before every test, so both players must be fetched again; older
// references would point into the previous party.
beforeEach(() => {
  openSmallParty([{}]);
  human = G.players[HUMAN];
  computer = G.players[COMPUTER];
});

/**
 * Reads the theory level at the time of the call, so a test sets human.theoryLevel first. Items
 * already researched stay in the list.
 */
const openItems = () => PRACTICAL_POOL.filter(({ type, id }) => isPracticalUnlocked(human, type, id));
const choose = () => {
  const [item] = openItems();
  setActiveResearch(human, item.type, item.id);
  return item;
};

describe('theory', () => {
  it.each([
    { level: 1, turn: 3 },
    { level: 10, turn: 38 },
    { level: 18, turn: 88 },
  ])('reaches level $level in turn $turn at the earliest', ({ level, turn }) => {
    // With 1e5 points a year only the calendar holds theory back. The loop raises the turn once
    // more after the level is reached, hence the minus one below.
    for (G.turn = 1; human.theoryLevel < level; G.turn++) advanceHumanResearch(human, 1e5);
    expect(G.turn - 1).toBe(turn);
  });

  it('gains one level a year and keeps the rest', () => {
    G.turn = 300;
    human.theorySplit = 100;
    // Level 1 takes 10 of the 60 points. The other 50 would pay for more levels, but stay as
    // progress.
    advanceHumanResearch(human, 60);
    expect(human).toMatchObject({ theoryLevel: 1, theoryProgress: 50 });
  });

  it('hands the points that must wait for the calendar to practice', () => {
    human.theoryLevel = 1;
    choose();
    advanceHumanResearch(human, 20);
    expect([human.theoryProgress, human.sciProgress]).toEqual([10, 10]);
    // The next level costs 12 points and its year is still to come.
    advanceHumanResearch(human, 20);
    expect([human.theoryProgress, human.sciProgress]).toEqual([12, 28]);
  });

  it('spreads evenly when every field is switched off', () => {
    human.catAlloc = [0, 0, 0, 0, 0];
    human.theorySplit = 100;
    advanceHumanResearch(human, 10);
    expect(human.catPoints).toEqual([2, 2, 2, 2, 2]);
  });
});

describe('practice', () => {
  it('takes its least number of years however many points flow in, then goes on with the queue', () => {
    human.theoryLevel = 10;
    const [first, second, third] = openItems();
    setActiveResearch(human, first.type, first.id);
    expect(вОчередьНауки(human, second.type, second.id)).toBe(true);
    expect(вОчередьНауки(human, second.type, second.id)).toBe(false);
    expect(вОчередьНауки(human, third.type, third.id)).toBe(true);
    // Written past learn, so the known item stays in the queue until learn filters it out as the
    // first one ends; the third then starts.
    human.sciCompleted.push(`${second.type}:${second.id}`);
    // Progress is capped at the cost in these two years, but the item also needs its minimum
    // years, which the third year completes.
    for (let year = 0; year < 2; year++) advanceHumanResearch(human, 1e5);
    expect(human.sciActive).toEqual({ type: first.type, id: first.id });
    expect(human.sciProgress).toBe(researchCostFor(human, first));
    advanceHumanResearch(human, 1e5);
    expect(human.sciCompleted).toContain(`${first.type}:${first.id}`);
    expect(human.sciActive).toEqual({ type: third.type, id: third.id });
  });

  it('counts an item once that a discovery taught while it was worked on', () => {
    human.theoryLevel = 10;
    const { type, id } = choose();
    human.sciCompleted.push(`${type}:${id}`);
    // The first year already ends the item, since practise treats a known one as finished and
    // learn does not push its key twice. A human power picks no successor, so nothing becomes
    // active later.
    for (let year = 0; year < 20; year++) advanceHumanResearch(human, 1e5);
    expect(human.sciActive).toBeNull();
    expect(human.sciCompleted).toEqual([`${type}:${id}`]);
  });

  it('lines up five items with the active one', () => {
    human.theoryLevel = 20;
    choose();
    const queued = openItems()
      .slice(1, 7)
      .map(({ type, id }) => вОчередьНауки(human, type, id));
    // The active item counts towards the limit: one running and four queued make five, so the last
    // two are refused.
    expect(queued).toEqual([true, true, true, true, false, false]);
  });

  it('goes on with what was queued when the last research had just ended', () => {
    human.theoryLevel = 10;
    const [{ type, id }] = openItems();
    вОчередьНауки(human, type, id);
    // Queueing alone starts nothing. The year pulls the item in before practice is worked, so this
    // same year already counts as elapsed.
    advanceHumanResearch(human, 1);
    expect(human).toMatchObject({ sciActive: { type, id }, sciElapsed: 1, sciQueued: [] });
  });
});

it.each([0, 50, 100])('brings both halves what was forecast while theory takes %i%%', (theorySplit) => {
  Object.assign(human, { theoryLevel: 1, theoryProgress: 11, theorySplit });
  choose();
  for (let year = 0; year < 4; year++) {
    const { theoryProgress, sciProgress } = human;
    // The forecast has to be taken before the year changes the player. It works on a copy with
    // next year's neglect, so asking for it alters nothing.
    const ahead = researchAhead(human);
    advanceHumanResearch(human, economyOutputV2(G.galaxy.stars[0].colony!).sci);
    expect(human.theoryProgress - theoryProgress).toBeCloseTo(ahead.theory, 9);
    expect(human.sciProgress - sciProgress).toBeCloseTo(ahead.practice, 9);
  }
});

describe('neglect', () => {
  it('of practice decays its progress from the thirteenth year, while theory gains focus', () => {
    human.theoryLevel = 10;
    choose();
    human.sciProgress = 10;
    human.theorySplit = 100;
    // Science of 0.02 is just above the 0.01 below which no neglect is counted, yet too little to
    // blur the figures.
    for (let year = 0; year < 12; year++) advanceHumanResearch(human, 0.02);
    expect(human.sciProgress).toBe(10);
    advanceHumanResearch(human, 0.02);
    // One year past the grace costs 1.5 percent: 10 * (1 - 0.015) = 9.85.
    expect(human.sciProgress).toBeCloseTo(9.85, 9);
    expect(human.sciNeglect).toMatchObject({ practice: 13, warnedP: true });
  });

  it('of theory lowers field levels but never the theory level', () => {
    human.theoryLevel = 10;
    human.theorySplit = 0;
    human.catPoints = [300, 0, 0, 0, 0];
    for (let year = 0; year < 13; year++) advanceHumanResearch(human, 0.02);
    expect(human.catPoints[0]).toBeCloseTo(300 * 0.988, 9);
    expect(human.theoryLevel).toBe(10);
  });
});

describe('doctrines', () => {
  it('are chosen tier by tier, from the common options and one’s own', () => {
    human.spec = 'VOEN';
    human.theoryLevel = 15;
    expect(chooseDoctrine(human, 'log')).toBe(false);
    expect(chooseDoctrine(human, 'openlab')).toBe(false);
    expect(chooseDoctrine(human, 'strike')).toBe(true);
    // The same doctrine was refused above; it opens once 'strike' has been taken.
    expect(chooseDoctrine(human, 'log')).toBe(true);
    expect(chooseDoctrine(human, 'terra')).toBe(false);
  });

  it('are all adopted by a computer power in its next research year', () => {
    computer.theoryLevel = 30;
    computer.spec = 'PACIF';
    withRandom(
      () => 0,
      () => advanceAIResearch(computer, 1),
    );
    expect(computer.doctrines).toEqual(['ind', 'log', 'terra']);
  });
});
