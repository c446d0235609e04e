import { expect, test } from 'vitest';
import { ARMORS, WEAPONS } from '../rules/content';
import { newGame } from '../rules/party';
import { G, type Player } from '../rules/state';
import { idleColonies, outdatedDesigns } from './tab-badges';

function newPlayer(): Player {
  newGame({ opponents: 1, size: 'tiny', victory: 'conquest', race: 'terran', seed: 3 });
  return G.players[0];
}

test('a design is outdated by its own school of weapons, or by armour', () => {
  const player = newPlayer();
  const basic = (cls: string) => WEAPONS.filter((weapon) => weapon.cls === cls)[0];
  const best = (cls: string) =>
    WEAPONS.filter((weapon) => weapon.cls === cls).sort((a, b) => b.power - a.power)[0];
  const design = {
    ...player.blueprints[0],
    id: 'own',
    colonizer: false,
    weaponId: basic('laser').id,
    armorId: ARMORS[0].id,
  };
  player.blueprints = [design, { ...design, id: 'settlers', colonizer: true }];
  const names = () => outdatedDesigns(player).map(({ id }) => id);
  expect(names()).toEqual([]);
  player.sciCompleted.push(`weapon:${best('missile').id}`);
  expect(names()).toEqual([]);
  player.sciCompleted.push(`weapon:${best('laser').id}`);
  expect(names()).toEqual(['own']);
  player.sciCompleted = [`armor:${ARMORS.at(-1)!.id}`];
  expect(names()).toEqual(['own']);
});

test('a colony waits for the player when its industry has workers and no work', () => {
  const player = newPlayer();
  const colony = G.galaxy.stars.find(({ ownerId }) => ownerId === 0)!.colony!;
  colony.queue = null;
  colony.alloc.ind = 3;
  expect(idleColonies(player)).toBe(1);
  colony.alloc.ind = 0;
  expect(idleColonies(player)).toBe(0);
});
