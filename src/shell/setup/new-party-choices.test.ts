/*
 * Compares what the setup screen promises with what the rules then create. The preview and the
 * party are built from the same size, seed and number of powers, and their stars, capitals and
 * relic goals must agree. Other tests check which save slot a new party takes and when a preset
 * counts as chosen. The party and the store are shared global state, so the order of calls inside
 * a test matters.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { countsOf, galaxyOfSeed } from '../../hud/new-party/galaxy-preview';
import { markupText, msg } from '../../lang';
import { victoryModeById } from '../../rules/content';
import { host } from '../../rules/host';
import { newGame, saveGame, setCurrentSlot, slotKey } from '../../rules/party';
import { G, relicsNeededOf, реликвийВГалактике, реликвийНужно } from '../../rules/state';
import { slotForNewParty, цельСловами } from './setup-brief';
import { matchingPreset, SETUP_DEFAULT, SETUP_PRESETS } from './setup-choices';
import { openSetupState, rememberPreview, setupState } from './setup-state';

// Saved parties would otherwise leak from one test into the next and change which slots are free.
beforeEach(() => {
  host.store = memoryStore();
});

const options = { opponents: 3, size: 'medium', victory: 'conquest', race: 'terran' };

test('the preview shows the galaxy that the party will have', () => {
  for (const seed of [1, 77, 2147483647]) {
    // Four powers are the three opponents of `options` and the player. The two numbers must be
    // kept in step, or the galaxies would differ.
    const { galaxy, capitals } = galaxyOfSeed({ size: 'medium', seed, держав: 4 });
    newGame({ ...options, seed });
    // Only the positions are compared, since the stars of a running party carry more than those of
    // a preview.
    const places = (stars: readonly { x: number; y: number }[]) => stars.map(({ x, y }) => [x, y]);
    expect(places(G.galaxy.stars)).toEqual(places(galaxy.stars));
    // Seat 0 to 3 in the order of the capitals. A seat without a star gives undefined and fails
    // the comparison.
    const homes = [0, 1, 2, 3].map((seat) => G.galaxy.stars.find(({ ownerId }) => ownerId === seat)?.id);
    expect(homes).toEqual(capitals.map(({ id }) => id));
  }
});

test.each([
  ['tiny', 3],
  ['tiny', 6],
  ['medium', 3],
  ['huge', 5],
] as const)(
  'the brief of a %s galaxy with %i rivals tells what the race for relics takes',
  (size, opponents) => {
    openSetupState();
    for (let seed = 1; seed <= 8; seed++) {
      Object.assign(setupState, { size, opponents, seed, victory: 'relics' });
      // Without this the brief would fall back on its estimate from the number of stars, and the
      // exact numbers would not be tested.
      rememberPreview(countsOf(galaxyOfSeed({ size, seed, держав: opponents + 1 })));
      newGame({ ...options, size, opponents, seed, victory: 'relics' });
      // Taken after newGame, so the expected numbers come from the party itself and not from the
      // preview.
      const goal = { нужно: реликвийНужно(victoryModeById('relics')), всего: реликвийВГалактике() };
      expect(markupText(цельСловами())).toContain(msg('setup.goal.relics', goal));
    }
  },
);

describe('the slot of a new party', () => {
  // The slot is set before saving, because that is where the party goes. It leaves the last filled
  // slot as the current one.
  const fill = (...slots: readonly number[]) => {
    for (const slot of slots) {
      setCurrentSlot(slot);
      newGame({ ...options, seed: 5 });
      saveGame();
    }
  };

  test.each([
    { filled: [], current: 2, slot: 2 },
    { filled: [0], current: 0, slot: 1 },
    { filled: [0, 1], current: 1, slot: 2 },
    { filled: [0, 2], current: 1, slot: 1 },
    { filled: [0, 1, 2], current: 1, slot: 1 },
  ])('with $filled filled and $current current is $slot', ({ filled, current, slot }) => {
    fill(...filled);
    // Must follow fill, which moves the current slot. In the row with 0 and 2 filled, slot 1 is
    // current and free and is kept; with all three filled the current one is given up.
    setCurrentSlot(current);
    expect(slotForNewParty()).toBe(slot);
  });

  test('is never that of a damaged party while another is free', () => {
    // Cut-off JSON: it cannot be read as a party, yet it still occupies the slot.
    host.store!.setItem(slotKey(0), '{"turn":');
    expect(slotForNewParty()).toBe(1);
  });
});

test('a preset is lit by its four values, whoever chose them', () => {
  expect(matchingPreset(SETUP_DEFAULT)).toBeNull();
  expect(matchingPreset({ size: 'small', opponents: 2, difficulty: 'normal', victory: 'timed' })).toBe(
    'fast',
  );
  // The duel has one opponent; changing this single value is enough to put the light out.
  expect(matchingPreset({ ...SETUP_PRESETS.duel, opponents: 2 })).toBeNull();
});

test.each([
  [4, 4],
  [6, 5],
  [10, 8],
])('of %i relics %i are the goal', (relics, goal) => {
  expect(relicsNeededOf(relics, victoryModeById('relics'))).toBe(goal);
});
