/*
 * Runs small colonies, opened by a fixture with a few fields overridden, through one or two years
 * and compares the result with figures worked out by hand. The first group reads economyOutputV2
 * directly; the others call processColonyTurn and then look at the colony it has changed in place
 * and at the returned year. Two wrappers fix the random draw, so a riot is either ruled out or
 * certain once morale is low enough. The turn and the staffing flags live in the shared G, so a
 * test sets them after openSmallParty and before the year runs.
 */
import { describe, expect, it } from 'vitest';
import { G, withRandom } from '../state';
import { economyOutputV2 } from './colony-output';
import type { BuildJob } from './colony-records';
import { processColonyTurn } from './colony-year';
import { COMPUTER, HUMAN, openSmallParty } from './small-party.fixture';

/**
 * A draw of 0.99 is above RIOT_CHANCE, so no riot breaks out whatever the morale; a draw of 0 in
 * the next helper passes that check.
 */
const calm = <T>(work: () => T): T => withRandom(() => 0.99, work);
const unlucky = <T>(work: () => T): T => withRandom(() => 0, work);
const job = (fields: Partial<BuildJob>): BuildJob => ({
  kind: 'houses',
  refId: null,
  blueprintId: null,
  cost: 60,
  work: 90,
  minYears: 4,
  elapsed: 0,
  blueprintSnapshot: null,
  ...fields,
});

describe('a colony’s output', () => {
  it('adds up as worked out by hand', () => {
    const [colony] = openSmallParty([{ buildings: [0, 1, 1] }]).colonies;
    const output = economyOutputV2(colony);
    // The figures hang together: foodNet is 6.72 − 10 eaten, gross is tax plus trade (7.1379 +
    // 1.765008), and money is gross less maintenance (8.902908 − 0.8324).
    const expected = {
      eff: 1.03,
      food: 6.72,
      foodNet: -3.28,
      ind: 14.7084,
      sci: 2.06,
      tax: 7.1379,
      trade: 1.765008,
      gross: 8.902908,
      maintenance: 0.8324,
      money: 8.070508,
    };
    for (const [key, value] of Object.entries(expected)) {
      expect(output[key as keyof typeof output], key).toBeCloseTo(value, 9);
    }
  });

  it('follows a new building at once', () => {
    const [colony] = openSmallParty([{}]).colonies;
    const before = economyOutputV2(colony).ind;
    colony.buildings.push(1);
    expect(economyOutputV2(colony).ind).toBeGreaterThan(before);
  });

  it('sells no industry while a job runs, even one that only waits for its term', () => {
    // The stock of 90 already covers the work of 90, so only the four-year term holds this job
    // back.
    const [colony] = openSmallParty([{ queue: job({}), stock: 90 }]).colonies;
    expect(economyOutputV2(colony)).toMatchObject({ freeInd: 0, trade: 0 });
  });

  it('halves industry, science and tax under occupation and leaves food alone', () => {
    const [free, occupied] = openSmallParty([{}, { occupied: 3 }]).colonies.map(economyOutputV2);
    expect(occupied.food).toBe(free.food);
    for (const key of ['ind', 'sci', 'tax'] as const) expect(occupied[key]).toBeCloseTo(free[key] / 2, 9);
  });
});

describe('population', () => {
  // Four farmers and a population of 4 keep the balance at 4.24; the threshold is round(10 × 1.58) = 16.
  const farmers = { pop: 4, alloc: { farm: 4, ind: 0, sci: 0, mine: 0 } };

  it.each([
    { store: 12, turn: 11, pop: 5, left: 0 },
    { store: 11.9, turn: 11, pop: 4, left: 15.9 },
    { store: 12, turn: 10, pop: 4, left: 16 },
  ])('with $store food in turn $turn becomes $pop', ({ store, turn, pop, left }) => {
    // The rows follow from a gain of 4. A store of 12 reaches 16, grows and spends it all; 11.9
    // stops at 15.9; and in turn 10 the wait since the last growth is a year short, so the full 16
    // is kept.
    const [colony] = openSmallParty([{ ...farmers, foodStock: store }]).colonies;
    G.turn = turn;
    calm(() => processColonyTurn(colony, G.players[HUMAN]));
    expect(colony.pop).toBe(pop);
    expect(colony.foodStock).toBeCloseTo(left, 6);
  });

  it.each([
    { store: 0, pop: 10, left: -10 },
    { store: -0.01, pop: 9, left: 0 },
  ])('starves only below a store of -10 (from $store)', ({ store, pop, left }) => {
    // With nobody farming, ten people eat the store down by 10. From 0 it lands on −10 exactly,
    // which is still borne; from −0.01 it reaches −10.01, so one person dies and the store
    // restarts at 0.
    const [colony] = openSmallParty([
      { foodStock: store, alloc: { farm: 0, ind: 0, sci: 0, mine: 0 } },
    ]).colonies;
    calm(() => processColonyTurn(colony, G.players[HUMAN]));
    expect(colony).toMatchObject({ pop, foodStock: left });
  });

  // Five farmers feed seven people and one more; three do not.
  it.each([
    { farm: 5, ind: 2, sci: 2, mine: 2, joined: 'ind' },
    { farm: 5, ind: 3, sci: 2, mine: 1, joined: 'mine' },
    { farm: 5, ind: 3, sci: 2, mine: 2, joined: 'sci' },
    { farm: 3, ind: 2, sci: 1, mine: 1, joined: 'farm' },
  ] as const)('puts the newcomer to $farm/$ind/$sci/$mine into $joined', ({ joined, ...alloc }) => {
    // The first three rows list more workers than the seven people. That is left as it is, because
    // trimming belongs to the loss of an inhabitant and this colony grows.
    const [colony] = openSmallParty([{ pop: 7, alloc: { ...alloc }, foodStock: 30 }]).colonies;
    G.turn = 50;
    calm(() => processColonyTurn(colony, G.players[HUMAN]));
    expect(colony.pop).toBe(8);
    expect(colony.alloc).toEqual({ ...alloc, [joined]: alloc[joined] + 1 });
  });

  it('leaves the newcomer idle for a human who hires himself, never for a computer power', () => {
    const rich = { pop: 7, alloc: { farm: 5, ind: 0, sci: 0, mine: 0 }, foodStock: 30 };
    // The second colony gets an alloc of its own, since hiring increments the object in place.
    const { colonies } = openSmallParty([rich, { ...rich, alloc: { ...rich.alloc }, ownerId: COMPUTER }]);
    G.turn = 50;
    // Both seats have the flag off, yet the computer's newcomer is still placed: the flag is
    // consulted for human seats alone. With sci and ind tied at 0, he goes to industry.
    G.autoStaffМеста = { [HUMAN]: false, [COMPUTER]: false };
    calm(() => colonies.map((colony) => processColonyTurn(colony, G.players[colony.ownerId])));
    expect(colonies.map(({ alloc }) => alloc.ind)).toEqual([0, 1]);
  });
});

describe('the order of the year', () => {
  it('mines nothing in the year the survey ends, and mines from the next', () => {
    // The sixth year of survey is the one that completes it.
    const [colony] = openSmallParty([{ traitKnown: false, surveyYears: 5 }]).colonies;
    calm(() => processColonyTurn(colony, G.players[HUMAN]));
    expect(colony).toMatchObject({ traitKnown: true, alloc: { ind: 5, mine: 0 }, res: { metal: 0 } });
    // The survey moved the miner into industry and does not move him back, so the test reassigns
    // him before the second year.
    colony.alloc = { farm: 3, ind: 4, sci: 2, mine: 1 };
    calm(() => processColonyTurn(colony, G.players[HUMAN]));
    expect(colony.res.metal).toBeCloseTo(2.4, 9);
  });

  it('a year of riots builds, sells and researches nothing, but is taxed', () => {
    // Neither elapsed nor stock may move, because a riot skips advanceJob altogether; the tenth
    // inhabitant is lost to the riot.
    const [colony] = openSmallParty([{ morale: 5, queue: job({ elapsed: 1 }), stock: 20 }]).colonies;
    const year = unlucky(() => processColonyTurn(colony, G.players[HUMAN]));
    expect(year).toMatchObject({ ind: 0, sci: 0 });
    expect(year.gross).toBeGreaterThan(0);
    expect(colony).toMatchObject({ pop: 9, stock: 20, queue: { elapsed: 1 } });
  });

  it('a strike year adds no work but counts toward the term and completes what is done', () => {
    // Elapsed goes from 3 to 4, the job's minimum, and the stock of 90 already equals its work, so
    // it completes without any new industry.
    const [colony] = openSmallParty([{ strikeYears: 1, queue: job({ elapsed: 3 }), stock: 90 }]).colonies;
    const year = calm(() => processColonyTurn(colony, G.players[HUMAN]));
    expect(year.ind).toBe(0);
    expect(colony).toMatchObject({ queue: null, housesLevel: 1, strikeYears: 0 });
  });

  it('taxes the people of the year’s start by the rank of its end', () => {
    const grown = { pop: 5, alloc: { farm: 5, ind: 0, sci: 0, mine: 0 }, foodStock: 30 };
    const [colony] = openSmallParty([grown]).colonies;
    G.turn = 50;
    // Taken before the year, while five people live there. The year fixes its output at the same
    // point but settles the cash after growth to six, hence the factor of 1.05 below.
    const forecast = economyOutputV2(colony).tax;
    calm(() => processColonyTurn(colony, G.players[HUMAN]));
    expect(colony.pop).toBe(6);
    expect(colony.lastEconomy?.tax).toBeCloseTo(forecast * 1.05, 9);
  });

  it('crowding costs food and morale but removes nobody', () => {
    const [colony] = openSmallParty([{ pop: 16, popMax: 11, foodStock: 20 }]).colonies;
    const food = economyOutputV2(colony).food;
    const year = calm(() => processColonyTurn(colony, G.players[HUMAN]));
    // Sixteen people against room for 11 leave five homeless, and each of them costs 0.6 food on
    // top of the ordinary meal.
    expect(year.food).toBeCloseTo(food - 16 - 0.6 * 5, 9);
    expect(colony.pop).toBe(16);
    // Five homeless would cost 0.8 × 5 = 4 morale, but crowding is capped at 3. The last term is
    // the penalty for the food deficit, itself capped at 4.
    expect(colony.morale).toBeCloseTo(55 - 3 + 1 - 1.2 - Math.min(4, 0.3 * -year.food), 9);
  });
});
