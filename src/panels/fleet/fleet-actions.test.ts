/*
 * Runs one recall in a new game and checks both the orders given and where the ships end up
 * flying. The home colony gets a yard, and three damaged ships wait at a star one lane away.
 */
import { expect, test, vi } from 'vitest';
import { действия } from '../../client/actions';
import { BUILDINGS } from '../../rules/content';
import { makeShip } from '../../rules/fleet';
import { newGame } from '../../rules/party';
import { G, playerColonies } from '../../rules/state';
import { recallToRepair } from './fleet-actions';

vi.mock('../../hud/toasts');

test('damaged ships that fly alike are recalled by one order', () => {
  newGame({ opponents: 1, size: 'small', victory: 'conquest', race: 'terran', seed: 5 });
  const [home] = playerColonies(0);
  home.colony!.buildings.push(BUILDINGS.find(({ eff }) => eff.repairMult)!.id);
  const { a, b } = G.galaxy.links.find((lane) => lane.a === home.id || lane.b === home.id)!;
  const [design] = G.players[0].blueprints;
  // Two ships keep their speed and one doubles it, so grouping by speed must give two orders, of 2
  // ships and of 1.
  const hurt = [1, 1, 2].map((speed) => {
    const ship = makeShip(0, design, a === home.id ? b : a);
    return Object.assign(ship, { hp: 1, stats: { ...ship.stats, speed: ship.stats.speed * speed } });
  });
  G.ships = hurt;
  const order = vi.spyOn(действия, 'sendFleet');
  recallToRepair();
  expect(order.mock.calls.map(([ids]) => ids.length)).toEqual([2, 1]);
  expect(hurt.map(({ travel }) => travel?.toId)).toEqual(hurt.map(() => home.id));
});
