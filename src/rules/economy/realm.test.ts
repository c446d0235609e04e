/*
 * Runs the yearly rules of a whole realm on small parties: treasury and debts, colony figures,
 * events, evacuation and the conversion of older parties. The tests share the global `G`, so each
 * opens its own party before it touches ships, money or the turn. Where chance plays a part,
 * `withRandom` pins the roll and the outcome is exact.
 */
import { describe, expect, it } from 'vitest';
import type { Ship } from '../fleet/fleet-records';
import { G, withRandom } from '../state';
import { processColonyEvents } from './colony-events';
import { colonyDefBonus, colonyFoodInfo, colonyPopCap } from './colony-figures';
import { валовойДоход } from './colony-output';
import { settleYear } from './debts';
import { эвакуироватьМир } from './evacuation';
import { migrateEconomyV2 } from './old-economy';
import { HUMAN, openSmallParty } from './small-party.fixture';
import {
  debtGraceYears,
  debtYearsLeft,
  playerUpkeep,
  администрацияДержавы,
  долиАдминистрации,
  прибыльЗаГод,
  содержаниеКолонийV2,
} from './treasury';

const fleet = (n: number): Ship[] =>
  Array.from({ length: n }, () => ({ ownerId: HUMAN, stats: { upkeep: 2 } }) as Ship);

describe('the treasury', () => {
  it('pays more for every ship once there are more than twelve, and nothing for reinforcements', () => {
    openSmallParty([{}]);
    G.ships = fleet(12);
    expect(playerUpkeep(G.players[HUMAN])).toBe(24);
    // A reinforcement costs nothing and does not count towards the twelve either: the next
    // ordinary ship is charged as the thirteenth.
    G.ships.push({ ...fleet(1)[0], кулак: true });
    expect(playerUpkeep(G.players[HUMAN])).toBe(24);
    G.ships.push(...fleet(1));
    // The surcharge falls on the whole fleet, not just on the extra ship: 13 × 2 × 1.025 is 26.65,
    // and 14 × 2 × 1.05 is 29.4.
    expect(playerUpkeep(G.players[HUMAN])).toBe(26.65);
    G.ships.push(...fleet(1));
    expect(playerUpkeep(G.players[HUMAN])).toBe(29.4);
  });

  it('shows as profit exactly what its parts add up to', () => {
    openSmallParty([{}, { buildings: [1, 2] }, { pop: 14 }]);
    const player = G.players[HUMAN];
    G.ships = fleet(3);
    expect(долиАдминистрации(player)).toBeCloseTo(0.03, 12);
    // The 6 is the upkeep of three ships at 2 each, too few for a surcharge.
    expect(прибыльЗаГод(player)).toBeCloseTo(
      валовойДоход(player) - администрацияДержавы(player) - 6 - содержаниеКолонийV2(player),
      9,
    );
  });

  // The bounds 70 and 25 belong to the better band: a tenth of a point less cuts the years from 28
  // to 14, and from 7 to 3.
  it.each([
    [70, 28],
    [69.9, 14],
    [45, 14],
    [25, 7],
    [24.9, 3],
  ])('at a morale of %s has %s years before a mutiny', (morale, years) => {
    openSmallParty([{ morale }]);
    expect(debtGraceYears(G.players[HUMAN])).toBe(years);
  });

  it.each([-20, -240, -400])('says with %i credits when the first crew will mutiny', (money) => {
    openSmallParty([{}]);
    const player = G.players[HUMAN];
    const upkeep = 20;
    G.ships = [{ id: 'ship', ownerId: HUMAN, travel: null, stats: { upkeep } } as Ship];
    player.money = money;
    // The forecast is played out year by year. The check inside the loop catches a mutiny that
    // comes too early, the one after it a mutiny that comes too late or a forecast of no years at
    // all.
    let years = debtYearsLeft(player, -upkeep);
    for (; years > 0; years--) {
      expect(G.ships).toHaveLength(1);
      // Put back before every settlement, so that the debt stays the one the forecast was made
      // for.
      player.money = money;
      withRandom(
        () => 0,
        () => settleYear(player),
      );
    }
    expect(G.ships).toHaveLength(0);
  });
});

describe('a colony’s figures', () => {
  it('forecast the year of starvation', () => {
    const alloc = { farm: 4, ind: 0, sci: 0, mine: 0 };
    const [colony] = openSmallParty([{ alloc, foodStock: 4.5 }]).colonies;
    // At 2 a year a store of 4.5 lasts 2.25 years, begun years counting as 3, while 4 lasts
    // exactly 2. Both forecasts lie five years beyond that.
    expect(colonyFoodInfo(colony)).toMatchObject({ net: -2, yearsToStarve: 8, yearsToGrow: null });
    colony.foodStock = 4;
    expect(colonyFoodInfo(colony).yearsToStarve).toBe(7);
  });

  it('count houses and clones up to their limits, and defend an occupied world badly', () => {
    const [colony] = openSmallParty([{ housesLevel: 4, cloneLevel: 9, occupied: 2 }]).colonies;
    expect(colonyPopCap(colony)).toBe(26);
    expect(colonyDefBonus(colony)).toBeCloseTo(12.8, 9);
    // The population noted at conversion is a floor for the cap, so an older colony does not
    // suddenly stand above its limit.
    colony.balanceLegacyPop = 30;
    expect(colonyPopCap(colony)).toBe(30);
  });
});

describe('events', () => {
  it('spare young parties, and a found vein is found three times at most', () => {
    const [colony] = openSmallParty([{}]).colonies;
    const year = () => withRandom(() => 0.0055, processColonyEvents);
    G.turn = 24;
    year();
    expect(colony.oreBonus).toBe(0);
    G.turn = 25;
    // Five years with the same roll, yet the bonus stops at 0.3, which is three finds of 0.1.
    for (let i = 0; i < 5; i++) year();
    expect(colony.oreBonus).toBeCloseTo(0.3, 9);
  });

  it('tell of an earthquake only what it has done', () => {
    const { colonies } = openSmallParty([{}, { queue: { cost: 60, work: 90 } as never, stock: 30 }]);
    G.turn = 25;
    withRandom(() => 0.003, processColonyEvents);
    expect(colonies.map(({ stock }) => stock)).toEqual([0, 15]);
    const told = G.messages.filter(({ text }) => text.includes('землетрясение')).map(({ text }) => text);
    // The messages stand in the reverse order of the colonies: the second one, whose stock fell
    // from 30 to 15, is told of first. They are matched by their Russian text.
    expect(told).toEqual([expect.stringContaining('часть работ'), expect.stringContaining('разрушений нет')]);
  });

  it('evacuate people as far as there is room', () => {
    const { stars, colonies } = openSmallParty([{ pop: 12, buildings: [5, 5, 10] }, { popMax: 14 }]);
    // Only 6 of the 12 find room, as the other world is full at 16, above its `popMax` of 14.
    expect(эвакуироватьМир(stars[0])).toMatchObject({ людей: 6, некуда: 6 });
    expect(colonies[1]).toMatchObject({ pop: 16, morale: 46 });
    expect(G.players[HUMAN].money).toBeGreaterThan(1000);
  });
});

describe('a party of the older economy', () => {
  const oldParty = () => {
    const job = { kind: 'houses', cost: 60, refId: null, blueprintId: null };
    const { colonies } = openSmallParty([{ pop: 30, stock: 15, queue: job as never }]);
    const player = G.players[HUMAN];
    // Without a version the party counts as unconverted; otherwise the migration would return at
    // once.
    delete G.balanceVersion;
    G.turn = 100;
    player.theoryLevel = 10;
    // One old step, the old top, a value above it and one below zero: points are clamped to 0 to
    // 252 first, then multiplied by 30/7.
    player.catPoints = [7, 252, 300, -5, 0];
    const broken = {
      blueprintSnapshot: { engineCount: -1 },
      stats: { cost: 100, upkeep: 1 },
      ownerId: HUMAN,
    };
    G.ships = [broken as unknown as Ship];
    return { player, colony: colonies[0] };
  };

  it('keeps its people, knowledge, fields, ships and half-built houses', () => {
    const { player, colony } = oldParty();
    migrateEconomyV2(G);
    expect(G).toMatchObject({ balanceVersion: 'economy-2.0', economyTransitionUntil: 130 });
    expect(player.catPoints.map((points) => Math.round(points * 1e6) / 1e6)).toEqual([30, 1080, 1080, 0, 0]);
    expect(player.sciCompleted).toContain('hull:0');
    expect(player.legacyUnlockedV2!.length).toBeGreaterThan(player.sciCompleted.length);
    // What was paid comes from the old cost, 100 × 1.1 × 0.65, and is set before the design is
    // measured.
    expect(G.ships[0].paidCredits).toBeCloseTo(71.5, 9);
    // The houses were a quarter done, 15 of 60. A quarter of the new work of 90 is 22.5, rounded
    // down to 22.
    expect(colony).toMatchObject({
      balanceLegacyPop: 30,
      stock: 22,
      queue: { work: 90, minYears: 4, elapsed: 0 },
    });
  });

  it('is converted once', () => {
    oldParty();
    migrateEconomyV2(G);
    // The migration links each colony back to its star, a circle that `JSON.stringify` would throw
    // on, so `starRef` is left out.
    const text = () => JSON.stringify(G, (key, value) => (key === 'starRef' ? undefined : value));
    const once = text();
    // A second conversion would show: 30 science points would grow again, to about 128.6.
    migrateEconomyV2(G);
    expect(text()).toBe(once);
  });
});
