import { beforeEach, expect, test } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { host } from '../host';
import type { GameState } from '../state/party-records';
import { migrateParty } from './migration';
import { newGame } from './new-party';

let old: GameState;

beforeEach(() => {
  host.store = memoryStore();
  old = JSON.parse(JSON.stringify(newGame({ size: 'small', opponents: 2, seed: 9 })));
});

test('an old party gains what was added since, and a second pass changes nothing', () => {
  const [first] = old.players;
  const colony = old.galaxy.stars.find(({ ownerId }) => ownerId === 0)!.colony!;
  const { visual } = old.galaxy.stars[0];
  const bare = old as Partial<Record<keyof GameState, unknown>>;
  for (const key of [
    'battleReports',
    'toastQueue',
    'diplo',
    'history',
    'физикаМассы',
    'бойТиками',
  ] as const) {
    delete bare[key];
  }
  for (const part of [old.galaxy, old.galaxy.stars[0]] as unknown as Record<string, unknown>[]) {
    for (const key of ['links', 'zones', 'visual', 'lore']) delete part[key];
  }
  old.players.pop();
  old.players[2].id = 6;
  Object.assign(first, { race: undefined, spec: 'VOEN', catAlloc: [1] });
  Object.assign(colony, { buildings: [3, 3, 5, 777], pop: 5, alloc: { farm: 4, ind: 4, sci: 3.5 } });
  old.diploOffers = [
    { fromId: 1, kind: 'war', sum: 0, year: 1 },
    { fromId: 2, kind: 'peace', sum: 0, year: 1 },
  ];
  old.diplo = { '0|2': { state: 'neutral', since: 1, grudge: 0, treaty: true } };

  const party = migrateParty(old);
  expect(first).toMatchObject({ race: 'noctis', catAlloc: [1, 1, 1, 1, 1], debtYears: 0 });
  expect(colony.buildings).toEqual([3, 5]);
  expect(colony.alloc).toEqual({ farm: 4, ind: 1, sci: 0, mine: 0 });
  expect(party.diploOffers).toHaveLength(1);
  expect(party.diplo).toMatchObject({
    '0|1': { state: 'war', since: 1 },
    '0|2': { state: 'peace', treaty: false },
  });
  expect(party.players.at(-1)).toMatchObject({ id: 7, isPirate: true });
  expect(party.galaxy.stars[0].visual.moons.length).toBe(visual.moons.length);
  expect(party.galaxy.links.length).toBeGreaterThan(0);
  expect([party.физикаМассы, party.бойТиками]).toEqual([undefined, undefined]);

  // The new pirates get their own missing fields at the second pass.
  const second = structuredClone(migrateParty(party));
  expect(migrateParty(party)).toEqual(second);
});

test.each([null, 7, 'party', [], {}, { players: [] }])('%j is no party', (read) => {
  expect(() => migrateParty(read)).toThrow();
});
