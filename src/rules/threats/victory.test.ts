/*
 * Tests how checkVictory ends a party and what computeScore counts. Before each test a fresh party
 * gets two colonised stars for each of the first three seats and fixed scores. The tests then
 * change the shared state G directly and call checkVictory, where one call stands for one year.
 * The outcome is read back from G, so the order of changes and calls within a test matters.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { G, makeColony, type Player } from '../state';
import { openTestParty } from './party.fixture';
import { checkVictory, computeScore } from './victory';

/** Gives each seat so many stars, all colonised. */
function settle(...colonies: number[]): void {
  // Stars are handed out in galaxy order after all have been cleared: settle(8, 1, 1) gives the
  // first eight to seat 0, the ninth to seat 1 and the tenth to seat 2.
  let next = 0;
  for (const star of G.galaxy.stars) Object.assign(star, { colony: null, ownerId: null });
  colonies.forEach((count, seat) => {
    for (const star of G.galaxy.stars.slice(next, next + count)) {
      star.ownerId = seat;
      star.colony = makeColony(star, seat);
    }
    next += count;
  });
}

const ending = () => [G.over, G.winReason, G.winnerId];
/**
 * Sets the victory mode and alters seat 2, which is why the rows that use it expect winner 2.
 */
const choose = (victory: string, ofThird: Partial<Player>) => {
  G.victory = victory;
  Object.assign(G.players[2], ofThird);
};
const fell = (...seats: number[]) => {
  for (const seat of seats) G.players[seat].alive = false;
};

beforeEach(() => {
  openTestParty();
  settle(2, 2, 2);
  // Seats 1 and 2 tie at 300 on purpose: the rows that go by score expect the lower seat to win.
  for (const [seat, score] of [100, 300, 300, 0].entries()) G.players[seat].score = score;
});

it.each([
  ['the last power', () => fell(0, 2), 'conquest', 1],
  ['nobody', () => fell(0, 1, 2), 'conquest', null],
  ['the best rival of a fallen player', () => fell(0), 'eliminated', 1],
  ['the wisest', () => choose('science', { theoryLevel: 56 }), 'science', 2],
  ['the greatest', () => choose('economy', { score: 42000 }), 'economy', 2],
  ['the best score in time', () => Object.assign(G, { victory: 'timed', turn: 300 }), 'timed', 1],
])('a party is won by %s', (_, prepare, reason, winner) => {
  // The first check must leave the party open, which proves that the change made by prepare is
  // what ends it. Rows with another mode overwrite this one.
  G.victory = 'conquest';
  checkVictory();
  expect(G.over).toBe(false);
  prepare();
  checkVictory();
  expect(ending()).toEqual([true, reason, winner]);
});

// The same fall of seat 0 ends the party in the table above; here seat 1 is human too, so play
// continues.
it('a network party goes on while one human lives', () => {
  G.players[1].isAI = false;
  fell(0);
  checkVictory();
  expect(G.over).toBe(false);
});

describe('supremacy', () => {
  it('takes fifteen years without a break, in any mode', () => {
    settle(8, 1, 1);
    G.players[0].score = 600;
    for (let year = 0; year < 14; year++) checkVictory();
    expect(G.players[0].летПревосходства).toBe(14);
    // Against a leader on 600, a rival with 301 breaks the run and one with 300 does not, so
    // exactly double is enough. After the break the count needs fifteen full years again.
    G.players[1].score = 301;
    checkVictory();
    expect(G.players[0].летПревосходства).toBe(0);
    G.players[1].score = 300;
    for (let year = 0; year < 15; year++) checkVictory();
    expect(ending()).toEqual([true, 'supremacy', 0]);
  });

  it('is told to its holder once, as the run begins', () => {
    settle(8, 1, 1);
    // A second human seat shows that the message goes to the holder alone.
    G.players[1].isAI = false;
    G.players[0].score = 600;
    G.toastQueue = [];
    for (let year = 0; year < 3; year++) checkVictory();
    expect(G.toastQueue).toMatchObject([{ kind: 'capture_win', data: { кому: 0 } }]);
  });

  it('keeps its count while too few stars are settled', () => {
    // Seven settled stars are too few: the count neither rises to 15, which would end the party,
    // nor drops to 0.
    settle(5, 1, 1);
    G.players[0].летПревосходства = 14;
    G.players[0].score = 9000;
    checkVictory();
    expect([G.over, G.players[0].летПревосходства]).toEqual([false, 14]);
  });
});

it('domination takes a settled galaxy and twenty-four years', () => {
  G.victory = 'domination';
  settle(3, 1, 0);
  G.players[2].alive = false;
  G.players[0].domYears = 23;
  checkVictory();
  // With four stars settled the count stands still at 23. Cutting the galaxy to ten stars and
  // settling eight lets the next call add the twenty-fourth year.
  expect(G.players[0].domYears).toBe(23);
  G.galaxy.stars = G.galaxy.stars.slice(0, 10);
  settle(6, 1, 1);
  checkVictory();
  expect(ending()).toEqual([true, 'domination', 0]);
});

it('a score counts people, buildings and ships', () => {
  settle(1);
  G.ships = [];
  // Science and doctrines are emptied so that they can't add to the expected 155.
  const player = Object.assign(G.players[0], { sciCompleted: [], theoryLevel: 0, doctrines: [] });
  const colony = G.galaxy.stars[0].colony!;
  Object.assign(colony, { pop: 5, buildings: [1, 2, 3] });
  expect(computeScore(player)).toBe(155);
  // A ship with a cost of 1 raises the score by exactly 1.
  G.ships = [{ ownerId: 0, stats: { cost: 1 } }] as never;
  expect(computeScore(player)).toBe(156);
});
