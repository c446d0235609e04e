import { beforeEach, expect, test, vi } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { debtGraceYears, settleYear } from '../economy';
import { host } from '../host';
import {
  currentYear,
  G,
  gameYear,
  playerColonies,
  playerShips,
  reachedYear,
  setG,
  вестьИгроку,
} from '../state';
import { newGame } from './new-party';
import { HALLOFFAME_KEY, loadGame, partyText } from './saves';
import { endTurn, finishGame } from './year-step';

beforeEach(() => {
  host.store = memoryStore();
  newGame({ size: 'small', opponents: 2, seed: 4 });
});

test('a year goes on and is stored, and every fifth one is remembered', () => {
  for (let year = 0; year < 10; year++) endTurn();
  expect([G.turn, loadGame()?.turn]).toEqual([11, 11]);
  expect(G.history.map(({ year }) => year)).toEqual([2504, 2509]);
  expect(G.history[0].rows.map(({ id }) => id)).toEqual([0, 1, 2]);
  G.history = Array(400).fill(G.history[0]);
  for (let year = 0; year < 5; year++) endTurn();
  expect(G.history).toHaveLength(400);
  expect(G.history.at(-1)?.year).toBe(2514);
});

test('a year that fails leaves the party as it was', () => {
  endTurn();
  const before = loadGame();
  playerColonies(2)[0].colony!.buildings = null as never;
  const broken = partyText(G);
  expect(() => endTurn()).toThrow();
  expect(partyText(G)).toBe(broken);
  expect(playerColonies(0)[0].colony!.starRef).toBeUndefined();
  expect(loadGame()).toEqual(before);
});

test('a party that is over only ticks', () => {
  G.over = true;
  host.звук = vi.fn();
  const before = structuredClone(G);
  endTurn();
  expect(G).toEqual(before);
  expect(host.звук).toHaveBeenCalledExactlyOnceWith('year-tick');
  host.звук = undefined;
});

test('an end counts once, also when its last year is played again', () => {
  endTurn();
  finishGame(0, 'conquest');
  const parties = () => JSON.parse(host.store!.getItem(HALLOFFAME_KEY) ?? '[]').length;
  expect([parties(), G.over]).toEqual([1, true]);
  setG(loadGame());
  expect([G.turn, G.over]).toEqual([2, false]);
  finishGame(0, 'conquest');
  expect([parties(), G.over]).toEqual([1, true]);
});

test('a party, its news and its place in the hall of fame end in one year', () => {
  for (const { id } of G.players.slice(1)) G.players[id].alive = false;
  вестьИгроку(0, 'news of the year', 'colony');
  const year = currentYear();
  endTurn();
  const [{ year: inHall }] = JSON.parse(host.store!.getItem(HALLOFFAME_KEY)!);
  expect([inHall, reachedYear(), gameYear(G.toastQueue[0].turn!)]).toEqual([year, year, year]);
});

test('crews bear debt for a while, and deep debt not at all', () => {
  const [player] = G.players;
  const fleet = () => playerShips(0).length;
  const warnings = () => G.toastQueue.filter(({ kind }) => kind === 'mutiny').length;
  const grace = debtGraceYears(player);
  const ships = fleet();
  const told: number[] = [];
  for (let year = 1; year <= grace + 1; year++) {
    player.money = -1;
    const before = warnings();
    settleYear(player);
    if (warnings() > before) told.push(year);
    expect(fleet()).toBe(year > grace ? ships - 1 : ships);
  }
  expect(told).toEqual([1, grace - 1, grace, grace + 1]);

  player.money = -600;
  settleYear(player);
  expect(fleet()).toBe(Math.max(0, ships - 3));
  player.money = 500;
  settleYear(player);
  expect(player.debtYears).toBe(0);
});

test('another power’s debt is nobody’s news', () => {
  G.players[1].money = -600;
  const told = [G.toastQueue.length, G.messages.length];
  settleYear(G.players[1]);
  expect([G.toastQueue.length, G.messages.length]).toEqual(told);
});
