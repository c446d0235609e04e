/*
 * Checks how colonies change hands: by capture, by being given up, and by settling a free star.
 * Each test opens a small galaxy, parks the ships it needs and calls the rule directly. The rules
 * change the star, its colony and the shared state G in place, so the assertions read those same
 * objects afterwards.
 */
import { expect, test } from 'vitest';
import { G } from '../state';
import { abandonColony, captureColony } from './capture';
import { tryColonize } from './colonisation';
import { openGalaxy, PIRATES, park, SETTLERS } from './galaxy.fixture';

test('a captured colony shrinks, loses its running job and keeps what waits', () => {
  // The second colony keeps player 1 in the party; without it the capture would end in
  // elimination.
  const [star] = openGalaxy([
    { x: 0, owner: 1 },
    { x: 900, owner: 1 },
  ]);
  const colony = star.colony!;
  colony.queue = { kind: 'houses', cost: 10 } as typeof colony.queue;
  colony.queued = [{ kind: 'trade', refId: null, blueprintId: null, paid: 9 }];
  captureColony(star, G.players[2]);
  expect(colony).toMatchObject({ ownerId: 2, pop: 6, morale: 30, occupied: 18, queue: null, stock: 0 });
  expect(colony.queued).toHaveLength(1);
  // Jobs must be trimmed along with the population, or more people would work than live there.
  const workers = Object.values(colony.alloc).reduce((sum, n) => sum + n, 0);
  expect(workers).toBeLessThanOrEqual(6);
  expect(G.players[1].alive).toBe(true);
});

test('pirates raid a colony and never take it', () => {
  const [star] = openGalaxy([{ x: 0, owner: 1 }]);
  park(PIRATES, star, 2);
  captureColony(star, G.players[PIRATES]);
  expect(star.ownerId).toBe(1);
});

test('a power falls with its last colony, its fleets and offers with it', () => {
  const [star, elsewhere] = openGalaxy([{ x: 0, owner: 1 }, { x: 900 }]);
  // Even parked colony ships don't save a power without colonies; they go with it.
  park(1, elsewhere, 2, SETTLERS);
  const [survivor] = park(2, elsewhere);
  const offer = { kind: 'tribute', sum: 1, year: 2500 } as const;
  // One offer comes from the fallen power and one goes to it, so both directions of the filter are
  // tried.
  G.diploOffers = [
    { fromId: 1, toId: 0, ...offer },
    { fromId: 2, toId: 1, ...offer },
  ];
  captureColony(star, G.players[2]);
  expect(G.players[1].alive).toBe(false);
  expect(G.ships).toEqual([survivor]);
  expect(G.diploOffers).toEqual([]);
  expect(G.forcedEvents?.filter(({ kind }) => kind === 'elimination')).toHaveLength(1);
});

test('a colony can be given up for money, but not the last one', () => {
  const [star, last] = openGalaxy([
    { x: 0, owner: 0, pop: 5 },
    { x: 900, owner: 0 },
  ]);
  const before = G.players[0].money;
  // Five people at 6 each make 30; buildings add nothing here.
  expect(abandonColony(star)).toEqual({ выручка: 30, население: 5 });
  expect(G.players[0].money).toBe(before + 30);
  expect(star).toMatchObject({ ownerId: null, colony: null });
  expect(abandonColony(last)).toBeNull();
});

test('only the own colony ship parked at the free star settles it', () => {
  const [star, other] = openGalaxy([{ x: 0 }, { x: 100 }]);
  // Relic id 0 is a real one: only null means that a star has none.
  star.artefact = 0;
  const [human, computer] = G.players;
  const [settlers] = park(0, star, 1, SETTLERS);
  const [frigate] = park(0, star);
  // The refusals come first, since success uses up the ship and takes the star. Each breaks one
  // condition: wrong player, wrong star, no colony ship.
  expect(tryColonize(settlers, star, computer)).toBe(false);
  expect(tryColonize(settlers, other, human)).toBe(false);
  expect(tryColonize(frigate, star, human)).toBe(false);
  expect(tryColonize(settlers, star, human)).toBe(true);
  expect(star).toMatchObject({ ownerId: 0, artefactClaimedBy: 0 });
  expect(other.explored[0]).toBe(true);
  expect(G.ships).toEqual([frigate]);
});
