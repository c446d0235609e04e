/*
 * Checks a colony's projects from order to completion, and the money and raw materials that move
 * with them. Each test starts from a fresh small party with two colonies of one owner: one builds,
 * the other can supply it. Tests order through `startQueue` or fill the waiting list by hand, then
 * finish the job or pass a year and compare exact sums. The shared idea is that a price is paid
 * once, at the order, and that a project which cannot go on gives its money back.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { shipResourceCost } from '../fleet';
import type { Blueprint } from '../fleet/fleet-records';
import type { Colony, Player } from '../state';
import { G, withRandom } from '../state';
import { completeQueue } from './build-completion';
import { startQueue, подтянутьОчередь } from './build-queue';
import { processColonyTurn } from './colony-year';
import { queueBlockReason, стоимостьПроекта } from './projects';
import { ускоритьПостройку } from './rush-buying';
import { HUMAN, openSmallParty } from './small-party.fixture';
import { supplyResources, сметаСнабжения } from './supply';

/**
 * A valid design that is no colonizer: 2 engines of 25, a plate of 15 and 4 lasers of 5 take 85 of
 * the hull's 120.
 */
const scout: Blueprint = {
  id: 'bp_test',
  name: 'ПРОБА',
  hullId: 1,
  engineId: 0,
  engineCount: 2,
  armorId: 0,
  armorCount: 1,
  weaponId: 0,
  weaponCount: 4,
  colonizer: false,
};

let colony: Colony;
let donor: Colony;
let owner: Player;

// The design is copied for every test, because some of them edit the owner's blueprint and would
// otherwise spoil the shared one.
beforeEach(() => {
  [colony, donor] = openSmallParty([{}, {}]).colonies;
  owner = G.players[HUMAN];
  owner.blueprints = [{ ...scout }];
});

/**
 * One string of all that an order may touch, so a refused order can be shown to have changed
 * nothing.
 */
const everything = () => JSON.stringify([owner.money, colony, donor, G.convoyShips]);

/**
 * Meets both conditions of `completeQueue`, work and years, without passing turns. A job must be
 * running.
 */
function finishJob(): void {
  colony.stock = colony.queue!.work;
  colony.queue!.elapsed = colony.queue!.minYears;
  completeQueue(colony, owner);
}

describe('ordering', () => {
  it('takes five housing levels, each at the price of the level it will be, and refuses the sixth', () => {
    const paid = Array.from({ length: 6 }, () => {
      const before = owner.money;
      const ordered = startQueue(colony, 'houses');
      // A refused order yields false instead of a sum, which keeps it apart from an order that
      // cost 0.
      return ordered && before - owner.money;
    });
    expect(paid).toEqual([60, 103, 162, 237, 328, false]);
    // Only the first level is running; the others were paid for at once and wait behind it.
    expect(colony.queue).toMatchObject({ kind: 'houses', work: 90, minYears: 4 });
  });

  it('starts what already waits before a new order', () => {
    startQueue(colony, 'houses');
    startQueue(colony, 'trade');
    // Empties the slot by hand while the trade project still waits. The next order must then start
    // the trade and go to the waiting list itself.
    colony.queue = null;
    startQueue(colony, 'houses');
    expect(colony.queue).toMatchObject({ kind: 'trade', cost: 80 });
    expect(colony.queued).toMatchObject([{ kind: 'houses', paid: 60 }]);
  });

  it('raises a world twice for 350 and 700, and moves no money when the second level starts', () => {
    owner.theoryLevel = 18;
    // Exactly 350 + 700, both taken at the order. With nothing left, the second level can start
    // only if starting is free.
    owner.money = 1050;
    startQueue(colony, 'terra');
    startQueue(colony, 'terra');
    expect(owner.money).toBe(0);
    expect(queueBlockReason(colony, 'terra')).toBeTruthy();
    // The first call also starts the waiting second level through `completeQueue`, so the second
    // call has a job to finish.
    finishJob();
    finishJob();
    expect(owner.money).toBe(0);
    expect(colony).toMatchObject({ terraLevel: 2, queue: null, popMax: 15 });
    expect(G.galaxy.stars[0].resource).toBe('БОГАТ');
    expect(G.toastQueue.map(({ text }) => text)).toContainEqual(expect.stringMatching(/ТЕПЕРЬ ОНА БОГАТАЯ$/));
  });

  it('refuses what cannot exist', () => {
    expect(startQueue(colony, 'building', 999)).toBe(false);
    expect(startQueue(colony, 'ship', null, 'no such design')).toBe(false);
    expect(startQueue(colony, 'colonizer', null, scout.id)).toBe(false);
    // A count that is not a number makes the design impossible to build, although its id is found.
    owner.blueprints = [{ ...scout, weaponCount: Number.NaN }];
    expect(startQueue(colony, 'ship', null, scout.id)).toBe(false);
  });
});

describe('a ship', () => {
  const need = shipResourceCost.bind(null, scout);

  it('needs its price and its supply: one credit short moves nothing at all', () => {
    donor.res = { metal: 9, crystal: 5, gas: 0 };
    // The full bill is the project's price plus what the missing materials cost to bring or buy.
    const total = стоимостьПроекта(colony, 'ship', null, scout.id) + сметаСнабжения(colony, need()).цена;
    owner.money = total - 1;
    const before = everything();
    expect(queueBlockReason(colony, 'ship', null, scout.id)).toBeTruthy();
    expect(startQueue(colony, 'ship', null, scout.id)).toBe(false);
    expect(everything()).toBe(before);

    owner.money = total;
    expect(queueBlockReason(colony, 'ship', null, scout.id)).toBeNull();
    expect(startQueue(colony, 'ship', null, scout.id)).toBe(true);
    expect(owner.money).toBe(0);
    // The donor gives 4 of its 9 metal, and the goods travel in a single convoy.
    expect(donor.res.metal).toBe(5);
    expect(G.convoyShips).toHaveLength(1);
  });

  it('is built as it was designed at the start', () => {
    // Ample stocks keep supply out of the sums, so only the price of the ship counts.
    colony.res = { metal: 99, crystal: 99, gas: 99 };
    startQueue(colony, 'ship', null, scout.id);
    // Must be read now, for finishing the job empties the slot.
    const { cost } = colony.queue!;
    owner.blueprints[0].weaponCount = 1;
    finishJob();
    expect(G.ships).toMatchObject([{ blueprintSnapshot: { weaponCount: 4 }, paidCredits: cost }]);
  });

  it.each([
    { paid: 10, money: 'the difference', starts: true },
    { paid: 10, money: 'a credit less', starts: false },
    { paid: 500, money: 'nothing', starts: true },
  ])('that waited, paid $paid, with $money in the treasury: starts = $starts', ({ paid, money, starts }) => {
    colony.res = { metal: 99, crystal: 99, gas: 99 };
    const price = стоимостьПроекта(colony, 'ship', null, scout.id);
    // Turns the words of the table into sums, since the price is known only once the colony
    // exists.
    const had = { 'the difference': price - paid, 'a credit less': price - paid - 1, nothing: 0 }[money]!;
    owner.money = had;
    colony.queued = [{ kind: 'ship', refId: null, blueprintId: scout.id, paid }];
    подтянутьОчередь(colony, owner);
    expect(Boolean(colony.queue)).toBe(starts);
    expect(colony.queued).toEqual([]);
    // The earlier payment counts towards the price and any surplus comes back, as with 500 paid
    // and an empty treasury. One credit short, the project is dropped and its 10 credits are
    // returned in full.
    expect(owner.money).toBe(starts ? had + paid - price : had + paid);
  });
});

describe('refunds', () => {
  it('return price and rush payment of a job that became impossible', () => {
    colony.res = { metal: 99, crystal: 99, gas: 99 };
    startQueue(colony, 'ship', null, scout.id);
    ускоритьПостройку(colony);
    owner.blueprints = [];
    // Fixes the random numbers, so the year runs the same way every time.
    withRandom(
      () => 0.99,
      () => processColonyTurn(colony, owner),
    );
    expect(colony.queue).toBeNull();
    // Taking off the year's net income must leave the starting 1000, which means both price and
    // rush payment came back. Income may be fractional, hence the comparison by closeness.
    expect(owner.money - colony.lastEconomy!.net).toBeCloseTo(1000, 9);
  });

  it('leave a waiting list alone while nobody works, and return what cannot start', () => {
    colony.alloc.ind = 0;
    colony.queued = [{ kind: 'houses', refId: null, blueprintId: null, paid: 60 }];
    подтянутьОчередь(colony, owner);
    expect(colony.queued).toHaveLength(1);
    // Beyond the five levels allowed, so the waiting project can no longer start and its 60 is
    // added to the 1000.
    colony.housesLevel = 8;
    подтянутьОчередь(colony, owner);
    expect(colony.queued).toHaveLength(0);
    expect(owner.money).toBe(1060);
  });
});

describe('rushing', () => {
  // Three credits for each unit of missing work, rounded up, and at least 20: 50 missing cost 150,
  // 5 would cost 15 but cost 20, and 7.1 give 21.3 and so 22.
  it.each([
    { done: 48, price: 150 },
    { done: 93, price: 20 },
    { done: 91, price: 21 },
    { done: 90.9, price: 22 },
  ])('costs $price with $done of 98 done, and the term still holds', ({ done, price }) => {
    startQueue(colony, 'houses');
    colony.queue!.work = 98;
    colony.stock = done;
    owner.money = price;
    expect(ускоритьПостройку(colony)).toBe(true);
    expect(owner.money).toBe(0);
    expect(colony).toMatchObject({ stock: 98, queue: { доплата: price } });
    // Rushing buys work, not years: the stock is full, yet the minimum term keeps the job open.
    expect(completeQueue(colony, owner)).toBe(false);
    expect(ускоритьПостройку(colony)).toBe(false);
  });
});

describe('raw-material supply', () => {
  it('takes from the colonies first, with losses on the way, and buys the rest', () => {
    donor.res = { metal: 100, crystal: 5, gas: 0 };
    expect(supplyResources(colony, { metal: 17 }, 0)).toBe(true);
    // The donor loses 20 for the 17 that arrive, so 3 are lost on the way and no money is spent.
    // The colony has its metal at once, while the convoy is still on its way out.
    expect([donor.res.metal, colony.res.metal, owner.money]).toEqual([80, 17, 1000]);
    expect(G.convoyShips).toMatchObject([{ resId: 'metal', resAmount: 17, cargo: 0, phase: 'out' }]);

    expect(supplyResources(colony, { crystal: 4 })).toBe(true);
    // A donor with only 5 crystal gives none, so all 4 are bought at 10 credits each.
    expect(donor.res.crystal).toBe(5);
    expect(owner.money).toBe(1000 - 4 * 10);
  });
});
