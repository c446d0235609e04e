/*
 * Plays the free traders and the food relief through small galaxies that openSmallParty builds in
 * the shared state G, so each test opens its own party before it reads prices, stores or
 * transports. Money changes within the call, while goods and food travel as entries in
 * G.convoyShips until moveConvoys has been run often enough, one call to a year. Market stocks
 * follow G.turn instead, which a test raises by hand. The expected sums are worked out from
 * distances, store limits and starting money of 1000.
 */
import { describe, expect, it } from 'vitest';
import { t } from '../../lang';
import { RESOURCES } from '../content';
import { setDiploState } from '../fleet';
import { G, withRandom } from '../state';
import { processColonyTurn } from './colony-year';
import { moveConvoys, ценаСнабжения } from './convoys';
import { settleYear } from './debts';
import { distributeFood } from './food-relief';
import { blocPower, marketState, resourceTrend, sellPriceFor, sellPriceIn } from './market';
import { COMPUTER, HUMAN, openSmallParty } from './small-party.fixture';
import { saleProceeds, tradeBuy, tradeResource, tradeSell } from './trade';
import { прибыльЗаГод } from './treasury';

/** A share of 0 for the asker: the colony belongs to a power nobody has met. */
const weakBloc = () => {
  const party = openSmallParty([{ ownerId: COMPUTER }]);
  return { ...party, human: G.players[HUMAN] };
};

describe('the free traders', () => {
  // The human holds two of the four colonies, hence 0.5. Contact adds the other two and makes it
  // 1, and war takes them out again although the contact remains.
  it('count the powers one has met and is at peace with', () => {
    openSmallParty([{}, { ownerId: COMPUTER }, { ownerId: COMPUTER }, {}]);
    const human = G.players[HUMAN];
    expect(blocPower(human)).toBe(0.5);
    G.contacts = { '0|1': 1 };
    expect(blocPower(human)).toBe(1);
    setDiploState(HUMAN, COMPUTER, 'war');
    expect(blocPower(human)).toBe(0.5);
  });

  // A quarter of the limit of 60 is 15, so 10 grows to 25 in eight years. Eighty more years would
  // add 150, but the stock stops at 60. Nothing runs between the readings: marketState works out
  // the refill from the turn when it is asked.
  it('refill a quarter of their stores in eight years', () => {
    const { human } = weakBloc();
    expect(marketState(human)).toMatchObject({ купить: 14, продать: 3, предел: 60 });
    G.market!.stock.metal = 10;
    G.turn += 8;
    expect(marketState(human).запас.metal).toBe(25);
    G.turn += 80;
    expect(marketState(human).запас.metal).toBe(60);
  });

  // At a flat 3 credits, the market's quoted price, 25 units would bring 75. The glut is raised by
  // hand after each unit, as sellUnits does it, and the trend of 0 keeps the yearly swing out of
  // the sum.
  it('pay less for each unit more', () => {
    const { human } = weakBloc();
    const view = marketState(human);
    let takings = 0;
    for (let sold = 0; sold < 25; sold++) {
      takings += sellPriceIn(view, 'gas', 0, 14);
      view.затоваривание.gas = sold + 1;
    }
    expect(takings).toBe(71);
  });

  // saleProceeds sells into a copy of the market, stock and glut included. If it touched the real
  // one, the sale that follows would start in a fuller market and pay less than promised.
  it('pay for a whole load the sum they promised', () => {
    openSmallParty([{ res: { metal: 0, crystal: 0, gas: 100 } }]);
    const human = G.players[HUMAN];
    const promised = saleProceeds(human, 'gas', 100);
    expect(promised).toBeLessThan(100 * sellPriceFor(human, 'gas'));
    expect(tradeSell(human, 'free', 'gas', 100)).toMatchObject({ выручка: promised });
  });

  it('swing each price within a fifth, out of step', () => {
    openSmallParty([]);
    const trends = RESOURCES.map(({ id }) => resourceTrend(id));
    expect(new Set(trends).size).toBe(3);
    for (const trend of trends) expect(Math.abs(trend)).toBeLessThanOrEqual(1);
  });

  // The store with 5 is emptied first and the one with 3 gives the remaining 2, which leaves 1 and
  // 0.
  it('take goods from the fullest stores and pay at once', () => {
    const { colonies } = openSmallParty([{}, {}]);
    colonies[0].res.metal = 3;
    colonies[1].res.metal = 5;
    const sale = tradeSell(G.players[HUMAN], 'free', 'metal', 7);
    expect(sale).toMatchObject({ ok: true, count: 7 });
    expect(colonies.map(({ res }) => res.metal)).toEqual([1, 0]);
    expect(G.players[HUMAN].money).toBe(1000 + (sale.ok ? sale.выручка! : 0));
  });

  // 1_000_001 is one above the largest order. The check comes before any price is worked out, so
  // NaN can't reach the player's money.
  it.each([0, -1, 1.5, 1_000_001, Number.NaN])('refuse an order of %s units', (count) => {
    openSmallParty([{}]);
    expect(tradeBuy(G.players[HUMAN], 'free', 'metal', count).ok).toBe(false);
    expect(G.players[HUMAN].money).toBe(1000);
  });

  // A plain object lookup would find something under this key. The order is compared with the ids
  // in RESOURCES instead, so an inherited name doesn't pass as a raw material.
  it('take an order for goods that do not exist as a refusal', () => {
    openSmallParty([{}]);
    expect(tradeResource(G.players[HUMAN], '__proto__', 5, 'buy').ok).toBe(false);
  });

  it('deliver what was paid for some years later', () => {
    const [colony] = openSmallParty([{}]).colonies;
    const purchase = tradeBuy(G.players[HUMAN], 'free', 'crystal', 10);
    expect(purchase).toMatchObject({ ok: true, count: 10 });
    expect(colony.res.crystal).toBe(0);
    let years = 0;
    // A trade transport leaves the list when it unloads, so the years until the list is empty are
    // the length of the trip. It varies because the starting point is drawn at random.
    while (G.convoyShips.length) {
      moveConvoys();
      years++;
    }
    expect(colony.res.crystal).toBe(10);
    expect(years).toBeGreaterThanOrEqual(4);
    expect(years).toBeLessThanOrEqual(6);
  });

  // Each store holds 40, and goods under way count as stored. The first lot goes to the empty
  // colony, the second to the one with 12, as 12 is less than the 25 due at the other. The third
  // finds room for 40 - 25 = 15.
  it('sell only what a colony can store, with what is on its way there', () => {
    const { stars } = openSmallParty([{ res: { metal: 12, crystal: 0, gas: 0 } }, {}]);
    const human = G.players[HUMAN];
    human.money = 5000;
    const buy = (count: number) => tradeBuy(human, 'free', 'metal', count);
    const lots = [buy(25), buy(25), buy(25)];
    expect(G.convoyShips.map(({ toId, resAmount }) => [toId, resAmount])).toEqual([
      [stars[1].id, 25],
      [stars[0].id, 25],
      [stars[1].id, 15],
    ]);
    expect(lots.map((lot) => lot.ok && lot.count)).toEqual([25, 25, 15]);
    // The first colony has 12 + 25 = 37 held or due, so 3 more fit. After that no colony has room,
    // and the order is refused for want of a receiver, not cut to zero.
    expect([buy(25), buy(25)]).toMatchObject([{ count: 3 }, { ok: false, why: t('refuse.noReceiver') }]);
  });

  it.each([
    ['all of it', {}, ['25']],
    ['what the full store leaves of it', { res: { metal: 30, crystal: 0, gas: 0 } }, ['10/25']],
    ['nothing of what an enemy got', { ownerId: COMPUTER }, []],
  ])('are said to have delivered %s', (_, change, told) => {
    // Both stores are equal, so the first colony is the receiver, and the change made to it after
    // the purchase decides what is told on arrival. A store of 30 takes 10 of the 25 before it
    // reaches 40.
    const { colonies } = openSmallParty([{}, {}]);
    tradeBuy(G.players[HUMAN], 'free', 'metal', 25);
    Object.assign(colonies[0], change);
    while (G.convoyShips.length) moveConvoys();
    expect(G.messages.map(({ text }) => text.match(/[\d/]+(?=\.$)/)?.[0])).toEqual(told);
  });

  it('deliver at once when the transport would start on the colony itself', () => {
    const { colonies, stars } = openSmallParty([{}]);
    // This is the corner that the map margin of 40 allows. A draw of 0.6 turns the direction
    // towards smaller x and y, and clamping brings the start back to 40, 40: a trip of length
    // zero.
    Object.assign(stars[0], { x: 40, y: 40 });
    withRandom(
      () => 0.6,
      () => tradeBuy(G.players[HUMAN], 'free', 'crystal', 10),
    );
    expect(colonies[0].res.crystal).toBe(10);
    expect(G.convoyShips).toEqual([]);
  });
});

describe('food relief', () => {
  const donor = { pop: 4, foodStock: 30 };

  it('costs food, money and time', () => {
    const [full, hungry] = openSmallParty([donor, { foodStock: -6 }]).colonies;
    distributeFood(G.players[HUMAN]);
    // Only 0.65 of the food sent arrives, so the donor gives about 9.23 for the 6 that are
    // missing. The price counts what arrives: 6 units at about 27.18 come to 163.09, shown as 163.
    expect(full.foodStock).toBeCloseTo(30 - 6 / 0.65, 9);
    expect(G.players[HUMAN].money).toBeCloseTo(1000 - 6 * (9 + 400 / 22), 9);
    expect(G.convoyCost).toBe(163);
    for (let year = 0; year < 3; year++) moveConvoys();
    expect(hungry.foodStock).toBe(-6);
    moveConvoys();
    expect(hungry.foodStock).toBe(0);
    // The hunger is over, so this round sends nothing and costs nothing. The first transport still
    // has to fly home, which takes another four years.
    distributeFood(G.players[HUMAN]);
    expect(ценаСнабжения(G.players[HUMAN])).toBe(0);
    for (let year = 0; year < 4; year++) moveConvoys();
    expect(G.convoyShips).toEqual([]);
  });

  it('is forecast in the profit of the year before', () => {
    const idle = { farm: 0, ind: 10, sci: 0, mine: 0 };
    const { colonies } = openSmallParty([donor, { foodStock: 6, alloc: idle }]);
    const player = G.players[HUMAN];
    const [{ money }, profit] = [player, прибыльЗаГод(player)];
    // The year runs in the order the forecast assumes: colonies earn first, relief is paid out of
    // that money, then the rest is settled. The relief has to cost something here, or the
    // comparison would not test its part of the forecast.
    withRandom(
      () => 0.99,
      () => colonies.map((colony) => processColonyTurn(colony, player)),
    );
    distributeFood(player);
    settleYear(player);
    expect(ценаСнабжения(player)).toBeGreaterThan(50);
    expect(player.money - money).toBeCloseTo(profit, 9);
  });

  // At about 27.18 credits a unit, 50 credits pay for about 1.84 of the 6 units needed.
  it('never spends more than there is', () => {
    openSmallParty([donor, { foodStock: -6 }]);
    G.players[HUMAN].money = 50;
    distributeFood(G.players[HUMAN]);
    expect(G.convoyShips[0].cargo).toBeCloseTo(50 / (9 + 400 / 22), 9);
    expect(G.players[HUMAN].money).toBeCloseTo(0, 9);
  });

  // Nothing lands between the calls, so the hungry store is still at -6 and it is the limit that
  // stops the second transport.
  it('stops at the limit of transports under way, which 0 lifts', () => {
    openSmallParty([donor, { foodStock: -6 }]);
    G.convoyLimitМеста = { [HUMAN]: 1 };
    distributeFood(G.players[HUMAN]);
    distributeFood(G.players[HUMAN]);
    expect(G.convoyShips).toHaveLength(1);
    G.convoyLimitМеста = { [HUMAN]: 0 };
    distributeFood(G.players[HUMAN]);
    expect(G.convoyShips).toHaveLength(2);
  });

  // The transport stays on the list after its fourth year: it turns back empty and starts the way
  // home from zero.
  it('loses its load when the colony is gone', () => {
    const { stars } = openSmallParty([donor, { foodStock: -6 }]);
    distributeFood(G.players[HUMAN]);
    stars[1].colony = null;
    for (let year = 0; year < 4; year++) moveConvoys();
    expect(G.convoyShips).toMatchObject([{ phase: 'back', cargo: 0, progress: 0 }]);
  });
});
