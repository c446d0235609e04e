import { expect, test } from 'vitest';
import { tradeBuy } from '../../rules/economy';
import { HUMAN, openSmallParty } from '../../rules/economy/small-party.fixture';
import { G } from '../../rules/state';
import { aheadOfServer } from './unanswered-orders';

test('what was bought before the server has answered takes up room, but is not on the map yet', () => {
  openSmallParty([{}]);
  const player = G.players[HUMAN];
  player.money = 5000;
  const lots = [1, 2, 3].map(() => aheadOfServer(() => tradeBuy(player, 'free', 'metal', 25)));
  expect(lots).toMatchObject([{ count: 25 }, { count: 15 }, { ok: false }]);
  for (const { fromId, fromPoint } of G.convoyShips) expect([fromId, fromPoint]).toEqual([null, null]);
});
