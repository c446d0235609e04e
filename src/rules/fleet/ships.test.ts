/*
 * Checks the life of single ships: building, refit, sale, promotion of an admiral and the strength
 * of their guns. Before each test a new galaxy is opened with one colony of seat 0 that has a
 * yard, and ships are parked there. Money, messages and the list of ships are shared through G, so
 * a test that calls a rule twice sees the sum of both calls.
 */
import { beforeEach, expect, test } from 'vitest';
import { SPACE_BASE } from '../content';
import { G, type Star } from '../state';
import { checkAdmiralPromotion } from './admirals';
import { FRIGATE, idsOf, openGalaxy, park } from './galaxy.fixture';
import { canModernize, makeShip, modernizeShips, sellShips, shipAttackMult } from './ships';

const GOOD = { ...FRIGATE, id: 'good', weaponCount: 12 };
const POOR = { ...FRIGATE, id: 'poor', weaponCount: 2 };
let yard: Star;

beforeEach(() => {
  [yard] = openGalaxy([{ x: 0, owner: 0 }]);
  yard.colony!.buildings = [SPACE_BASE];
});

test('a built ship keeps its design and its figures when the design is edited', () => {
  // A copy, so that the edit below does not reach the design shared by the other tests.
  const design = { ...FRIGATE };
  const ship = makeShip(0, design, yard.id);
  design.weaponCount = 1;
  expect(ship.blueprintSnapshot.weaponCount).toBe(13);
  expect(ship).toMatchObject({ hp: 80, maxHp: 80, paidCredits: 83, exp: 0, travel: null, colonizer: false });
});

test('a refit keeps crew, admiral and share of damage, and takes money while it lasts', () => {
  const human = G.players[0];
  // Both designs are equally good, and the earlier one has to be chosen.
  human.blueprints = [GOOD, { ...GOOD, id: 'later but equal' }];
  const [first, second] = park(0, yard, 2, POOR);
  first.admiral = { name: 'А Б', trait: 'shield' };
  first.hp = first.maxHp / 2;
  // One refit costs 40, which leaves 5: too little for the second ship, so it keeps its old
  // design.
  human.money = 45;
  expect(canModernize(first, human)?.id).toBe('good');
  expect(modernizeShips(human, idsOf([first, second]))).toEqual({ done: 1, spent: 40 });
  // Half the hull stays half: 40 of 80 would be 50 percent, and so is 48 of 96.
  expect(first).toMatchObject({ maxHp: 96, hp: 48, admiral: { trait: 'shield' } });
  expect(second.blueprintSnapshot.id).toBe('poor');
  expect(canModernize(first, human)).toBeNull();
  yard.colony!.buildings = [];
  expect(canModernize(second, human)).toBeNull();
});

test('a ship is refitted to a better copy of its design, not to the design itself', () => {
  const human = G.players[0];
  const [ship] = park(0, yard, 1, POOR);
  // The edited design still bears the id the ship was built under, so it is not offered; the same
  // figures under a new id are.
  const edited = { ...POOR, weaponCount: 12 };
  human.blueprints = [edited];
  expect(canModernize(ship, human)).toBeNull();
  human.blueprints = [{ ...edited, id: 'copy' }];
  expect(canModernize(ship, human)?.id).toBe('copy');
});

test('only the own parked ships are sold', () => {
  const [parked, flying] = park(0, yard, 2);
  const [foreign] = park(1, yard);
  // A ship under way is not for sale, even though it belongs to the seller.
  flying.travel = { fromId: yard.id, toId: yard.id, progress: 0, dist: 1 };
  const before = G.players[0].money;
  const { total, sold } = sellShips(G.players[0], idsOf([parked, flying, foreign]));
  expect(sold).toBe(1);
  expect(total).toBeGreaterThan(0);
  expect(G.players[0].money).toBe(before + total);
  expect(G.ships).toEqual([flying, foreign]);
});

test('a seasoned crew gets one admiral', () => {
  const [veteran, rookie, wreck] = park(0, yard, 3);
  veteran.exp = wreck.exp = 6;
  wreck.hp = 0;
  checkAdmiralPromotion([veteran, rookie, wreck]);
  const { admiral } = veteran;
  checkAdmiralPromotion([veteran]);
  expect(admiral).toBeDefined();
  // Compared by identity: a second check must leave the very same admiral in place, not appoint an
  // equal one.
  expect(veteran.admiral).toBe(admiral);
  expect([rookie.admiral, wreck.admiral]).toEqual([undefined, undefined]);
});

test('the last of a hull outlives a promotion', () => {
  const wrecks = park(0, yard, 40);
  for (const ship of wrecks) Object.assign(ship, { exp: 6, hp: 0.3 });
  checkAdmiralPromotion(wrecks);
  // A hull of 0.3 may end at exactly 1 but never at 0 or below. Forty ships are tried, and the
  // test does not say which of them must end at 1.
  expect(wrecks.some(({ hp }) => hp === 1)).toBe(true);
  expect(wrecks.filter(({ hp }) => hp <= 0)).toEqual([]);
});

test("a promotion is told to the crew's own power alone", () => {
  yard.explored[0] = true;
  // The foreign seat goes first because messages and toasts add up in G: 0 after its promotion,
  // then 1 after that of seat 0.
  for (const seat of [1, 0]) {
    const [ship] = park(seat, yard);
    ship.exp = 6;
    checkAdmiralPromotion([ship]);
    const told = seat === 0 ? 1 : 0;
    expect([G.messages.length, G.toastQueue.length]).toEqual([told, told]);
  }
});

test('crew, admiral, direction and difficulty multiply the guns', () => {
  const [ship] = park(1, yard);
  const computer = G.players[1];
  ship.exp = 20;
  ship.admiral = { name: 'А Б', trait: 'gunner' };
  computer.spec = 'FANAT';
  expect(shipAttackMult(ship, computer)).toBeCloseTo(3.1175);
  computer.difficulty = 'hard';
  // The difficulty is read from the owner of the ship and multiplies all the rest: 3.1175 × 1.25
  // is about 3.897.
  expect(shipAttackMult(ship, computer)).toBeCloseTo(3.1175 * 1.25);
});
