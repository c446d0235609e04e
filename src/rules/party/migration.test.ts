/*
 * Damages a fresh party in the ways an older save or a broken file would differ, then checks what
 * `migrateParty` makes of it. Each test starts from its own `old`, a plain copy without ties to
 * the open party, so it may be changed freely. The migration works in place and returns the object
 * it was given, so references taken beforehand show the repaired values. Tests that also play a
 * year must first open the result with `setG`, because `endTurn` works on `G`.
 */
import { beforeEach, expect, test } from 'vitest';
import { memoryStore, playParty } from '../../../test/headless';
import { findNoNumbers } from '../../../test/truths';
import { host } from '../host';
import { G, mulberry32, setG, withRandom } from '../state';
import type { GameState } from '../state/party-records';
import { migrateParty } from './migration';
import { newGame } from './new-party';
import { partyText } from './saves';
import { endTurn } from './year-step';

let old: GameState;

beforeEach(() => {
  // `newGame` saves at its end, so the store has to be there first.
  host.store = memoryStore();
  old = JSON.parse(JSON.stringify(newGame({ size: 'small', opponents: 2, seed: 9 })));
});

test('an old party gains what was added since, and a second pass changes nothing', () => {
  const [first] = old.players;
  const colony = old.galaxy.stars.find(({ ownerId }) => ownerId === 0)!.colony!;
  // Held here because the star loses its `visual` below; the regenerated one must have as many
  // moons.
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
  Object.assign(old, { засчитана: true });
  // Takes away the pirates, who sit last. With 6 then the highest id left, the new pirates must
  // get 7.
  old.players.pop();
  old.players[2].id = 6;
  // Without a race the spec decides: `VOEN` leads to `noctis`. A `catAlloc` that hasn't exactly
  // five entries is replaced whole.
  Object.assign(first, { race: undefined, spec: 'VOEN', catAlloc: [1] });
  // The second 3 and the unknown 777 go. Of 5 people the farm keeps its 4, industry gets the 1
  // left and science none.
  Object.assign(colony, { buildings: [3, 3, 5, 777], pop: 5, alloc: { farm: 4, ind: 4, sci: 3.5 } });
  // The war offer becomes the relation `0|1` and leaves the list, so only the peace offer remains.
  old.diploOffers = [
    { fromId: 1, kind: 'war', sum: 0, year: 1 },
    { fromId: 2, kind: 'peace', sum: 0, year: 1 },
  ];
  old.diplo = { '0|2': { state: 'neutral', since: 1, grudge: 0, treaty: true } };

  const party = migrateParty(old);
  expect(first).toMatchObject({ race: 'noctis', catAlloc: [1, 1, 1, 1, 1], debtYears: 0 });
  expect(colony.buildings).toEqual([3, 5]);
  expect(colony.alloc).toEqual({ farm: 4, ind: 1, sci: 0, mine: 0 });
  expect(party.countedEnds).toEqual(['lost']);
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
  // The clone above is needed because both passes change and return the same object, which would
  // otherwise be compared with itself.
  expect(migrateParty(party)).toEqual(second);
});

test('a party lives on without a galactic event that only a newer version has', () => {
  const storm = { kind: 'ionstorm', x: 9, y: 9, r: 5, vx: 0, vy: 0, yearsLeft: 9, total: 9, started: 1 };
  // The unknown kind comes first, so the storm must survive its removal and then lose one of its 9
  // years.
  Object.assign(old, { galacticEvents: [{ ...storm, kind: 'eclipse' }, storm] });
  setG(migrateParty(old));
  withRandom(mulberry32(1), endTurn);
  expect(G.galacticEvents).toMatchObject([{ kind: 'ionstorm', yearsLeft: 8 }]);
});

// `{ players: [] }` is a plain record, so it is refused only when a later step finds no galaxy.
test.each([null, 7, 'party', [], {}, { players: [] }])('%j is no party', (read) => {
  expect(() => migrateParty(read)).toThrow();
});

test('a number that a save lost is put back, or refuses the save, before a year spreads it', () => {
  playParty({ size: 'tiny', opponents: 2, seed: 5, years: 90 });
  const text = partyText(G);
  host.store = undefined;
  kindsOfNumbers(JSON.parse(text)).forEach((path, i) => {
    const party = JSON.parse(text);
    // Walks to the record that holds the number and spoils its last key, by turns with text and
    // with null.
    path.slice(0, -1).reduce((part, key) => part[key], party)[path.at(-1)!] = i % 2 ? null : 'x';
    try {
      setG(migrateParty(party));
    } catch {
      // Refusing the save is a good outcome too. The year is played outside the `try`, so an error
      // there still fails the test.
      return;
    }
    withRandom(mulberry32(1), endTurn);
    expect(findNoNumbers(G), path.join('.')).toEqual([]);
  });
});

/** One place for each kind of number: entries of a list or of a record by id count as one kind. */
function kindsOfNumbers(party: unknown): string[][] {
  const kinds = new Map<string, string[]>();
  const visit = (value: unknown, path: string[]) => {
    if (typeof value === 'number') {
      // Keys with a digit become `#`, so `stars.0.x` and `stars.7.x` are both `stars.#.x`, and
      // only the first path is kept.
      const kind = path.map((key) => (/\d/.test(key) ? '#' : key)).join('.');
      if (!kinds.has(kind)) kinds.set(kind, path);
    } else if (typeof value === 'object' && value !== null) {
      for (const [key, part] of Object.entries(value)) visit(part, [...path, key]);
    }
  };
  visit(party, []);
  return [...kinds.values()];
}

test('an old party of a room keeps only the texts that can be worded', () => {
  const own = '§log.holdToWin§{"лет":"24"}§';
  // The first text goes altogether, since its marker has no wording; the second loses only its
  // prefix.
  old.хроника = ['§victory.dominion§§: §log.rivalHolds§{"кто":"A"}§', `§victory.dominion§§: ${own}`].map(
    (text) => ({ turn: 1, kind: 'war', text, w: 3, кому: 0 }),
  );
  old.messages = [{ turn: 1, text: '§diplo.offerUnanswered§{"кто":"A"}§', общая: true }];
  old.toastQueue = ['§news.settlersAt§{"где":"B"}§', own].map((text) => ({ text, kind: 'ship', data: {} }));
  const { хроника = [], messages, toastQueue } = migrateParty(old);
  expect([...хроника, ...messages, ...toastQueue].map(({ text }) => text)).toEqual([own, own]);
});

test('of two designs with one id the later gets its own, and the ships built from it', () => {
  const [{ blueprints }] = old.players;
  const [scout, frigate] = blueprints;
  // The frigate stands earlier in the list and so keeps the shared id, while the scout's copy
  // pushed next must change.
  frigate.id = 'bp_stock_0';
  blueprints.push({ ...scout, id: 'bp_stock_0' });
  const [first, second, bare] = old.ships.filter(({ ownerId }) => ownerId === 0);
  // A ship without a snapshot must be passed over, not break the search for ships to rename.
  Reflect.deleteProperty(bare, 'blueprintSnapshot');
  first.blueprintSnapshot = { ...frigate };
  // Both ships carry the same id, so only the hull tells which design each was built from.
  second.blueprintSnapshot = { ...scout, id: 'bp_stock_0' };
  const party = migrateParty(old);
  expect(party.players[0].blueprints.at(-1)).toMatchObject({ id: 'bp_stock_0_2', hullId: scout.hullId });
  expect([first, second].map((ship) => ship.blueprintSnapshot.id)).toEqual(['bp_stock_0', 'bp_stock_0_2']);
  expect(frigate.id).toBe('bp_stock_0');
  const once = JSON.stringify(party);
  expect(JSON.stringify(migrateParty(party))).toBe(once);
});
