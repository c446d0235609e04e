import { expect, test } from 'vitest';
import { newGame } from '../rules/party';
import { G, getStar, type Player, playerShips } from '../rules/state';
import { idleColonies, waitingSettlers } from './tab-badges';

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

test('settlers wait for the player at a free star only', () => {
  const { id } = newPlayer();
  const ship = playerShips(id).find(({ colonizer }) => colonizer)!;
  expect(waitingSettlers(id)).toEqual([]);
  const free = G.galaxy.stars.find(({ ownerId }) => ownerId === null)!;
  ship.locationStarId = free.id;
  expect(waitingSettlers(id)).toEqual([ship]);
  getStar(free.id)!.ownerId = 1;
  expect(waitingSettlers(id)).toEqual([]);
});
