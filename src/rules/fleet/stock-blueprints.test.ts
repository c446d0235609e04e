/*
 * Checks when ensureStockBlueprints adds a design, re-arms one or leaves the list alone. Every
 * test starts with all powers holding the terran defaults, then edits research or hulls by hand
 * and calls it again. Seat 0 plays the human and seat 1 the computer power.
 */
import { beforeEach, expect, test } from 'vitest';
import { G } from '../state';
import { blueprintStats } from './blueprint-figures';
import { openGalaxy } from './galaxy.fixture';
import { defaultBlueprints } from './starting-designs';
import { ensureStockBlueprints } from './stock-blueprints';

beforeEach(() => {
  openGalaxy([]);
  for (const player of G.players) player.blueprints = defaultBlueprints('terran');
});

test('a human gets back only what is missing, from the simplest parts', () => {
  const human = G.players[0];
  const before = structuredClone(human.blueprints);
  ensureStockBlueprints(human);
  expect(human.blueprints).toEqual(before);
  human.sciCompleted = ['hull:7'];
  // Both designs come back although only hull 7 was entered as researched: hull 0 counts as open
  // without an entry.
  human.blueprints = before.filter(({ hullId }) => hullId !== 7 && hullId !== 0);
  ensureStockBlueprints(human);
  expect(human.blueprints.slice(-2)).toMatchObject([
    { id: 'bp_stock_0' },
    { id: 'bp_stock_7', name: 'ДРЕДНОУТ', engineCount: 18, armorCount: 25, weaponCount: 155 },
  ]);
});

test('a design keeps its id with another hull, and new ones get others', () => {
  const human = G.players[0];
  // Each round moves the current hull 0 design to hull 1, so hull 0 lacks a design again while the
  // old id stays taken; hence the suffixes _2 and _3.
  const added = ['bp_scout', 'bp_stock_0', 'bp_stock_0_2'].map((id) => {
    human.blueprints.find((design) => design.id === id)!.hullId = 1;
    ensureStockBlueprints(human);
    return human.blueprints.at(-1)!;
  });
  expect(added.map(({ id }) => id)).toEqual(['bp_stock_0', 'bp_stock_0_2', 'bp_stock_0_3']);
});

test('a computer power re-arms its designs only for more attack', () => {
  const computer = G.players[1];
  computer.sciCompleted = ['hull:2'];
  const before = structuredClone(computer.blueprints);
  ensureStockBlueprints(computer);
  expect(computer.blueprints).toEqual(before);
  computer.sciCompleted.push('weapon:6', 'engine:2');
  ensureStockBlueprints(computer);
  const cruiser = computer.blueprints.find(({ hullId }) => hullId === 2)!;
  // New parts are written into the existing design, so its id survives and the list grows no
  // longer.
  expect(cruiser).toMatchObject({
    id: before.find(({ hullId }) => hullId === 2)!.id,
    weaponId: 6,
    engineId: 2,
  });
  expect(blueprintStats(cruiser).valid).toBe(true);
  expect(computer.blueprints).toHaveLength(before.length);
});
