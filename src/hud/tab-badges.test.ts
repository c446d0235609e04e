import { expect, test } from 'vitest';
import { newGame } from '../rules/party';
import { G, type Player } from '../rules/state';
import { idleColonies } from './tab-badges';

function newPlayer(): Player {
  newGame({ opponents: 1, size: 'tiny', victory: 'conquest', race: 'terran', seed: 3 });
  return G.players[0];
}

test('a colony waits for the player when its industry has workers and no work', () => {
  const player = newPlayer();
  const colony = G.galaxy.stars.find(({ ownerId }) => ownerId === 0)!.colony!;
  colony.queue = null;
  colony.alloc.ind = 3;
  expect(idleColonies(player)).toBe(1);
  colony.alloc.ind = 0;
  expect(idleColonies(player)).toBe(0);
});
