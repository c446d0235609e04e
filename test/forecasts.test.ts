import { expect, test } from 'vitest';
import { msg } from '../src/lang';
import {
  colonyFoodInfo,
  endTurn,
  G,
  getStar,
  playerColonies,
  playerShips,
  type Ship,
  type ShipTravel,
  withRandom,
  yearAhead,
  yearsToArrive,
} from '../src/rules';
import { playParty } from './headless';

/** Chance stays still: no riot, no event, no raid. */
const quietYear = () => withRandom(() => 0.999, endTurn);

test.each([
  ['terran', 0, 4],
  ['krogan', 60, 2],
  ['terran', 200, 5],
])('every colony of the %s after %i years lives the year that was forecast', (race, years, seed) => {
  playParty({ seed, years, race, size: 'medium', opponents: 3, victory: 'economy', playOn: true });
  expect(playerColonies(0).length).toBeGreaterThan(0);
  for (let year = 0; year < 10; year++) {
    G.over = false;
    G.galacticEvents = [];
    const ahead = yearAhead(0);
    const before = playerColonies(0).map(({ id, colony }) => {
      const { net, yearsToGrow, yearsToStarve } = colonyFoodInfo(colony!);
      return { id, net, grows: yearsToGrow === 1, starves: yearsToStarve === 1, ...colony! };
    });
    quietYear();
    for (const { id, net, grows, starves, pop, morale } of before) {
      const colony = getStar(id)!.colony!;
      const { food, ind, money, ...change } = ahead.get(id)!;
      expect([food, ind, money]).toEqual([colony.lastFood, colony.lastInd, colony.lastEconomy?.net]);
      expect(net).toBeCloseTo(food, 9);
      expect(change.morale).toBeCloseTo(colony.morale - morale, 9);
      expect(change.pop).toBe(colony.pop - pop);
      expect([grows, starves]).toEqual([change.pop > 0, change.pop < 0]);
    }
  }
});

test('every fleet arrives in the year that was shown when it left, also through nebulae', () => {
  const flights = new Map<ShipTravel, { ship: Ship; due: number; isSlowed: boolean }>();
  let slowed = 0;
  playParty({
    seed: 1,
    years: 200,
    size: 'medium',
    opponents: 3,
    victory: 'economy',
    playOn: true,
    afterYear() {
      const wasMet = (ship: Ship) => {
        const text = msg('log.interceptNotify', { где: getStar(ship.locationStarId)?.name });
        return G.toastQueue.some((news) => news.text === text);
      };
      for (const [travel, { ship, due, isSlowed }] of flights) {
        if (ship.travel === travel) continue;
        flights.delete(travel);
        if (!G.ships.includes(ship) || ship.locationStarId !== travel.toId || wasMet(ship)) continue;
        expect(G.turn).toBe(due);
        slowed += Number(isSlowed);
      }
      for (const ship of playerShips(0)) {
        const { travel } = ship;
        if (!travel || flights.has(travel)) continue;
        const years = yearsToArrive(ship);
        const isSlowed = years > Math.ceil((travel.dist - travel.progress) / travel.effSpeed!);
        flights.set(travel, { ship, due: G.turn + years, isSlowed });
      }
    },
  });
  expect(slowed).toBeGreaterThan(0);
});
