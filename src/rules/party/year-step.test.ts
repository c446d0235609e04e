import { beforeEach, expect, test, vi } from 'vitest';
import { memoryStore } from '../../../test/headless';
import { debtGraceYears, settleYear } from '../economy';
import { host } from '../host';
import { currentYear, G, playerColonies, playerShips, setG } from '../state';
import { loadHallOfFame, загрузитьДостижения } from '../threats';
import { migrateParty } from './migration';
import { newGame } from './new-party';
import { loadGame, partyText } from './saves';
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

test('a party that is loaded again after its end counts one defeat and one win', () => {
  const results = [1, 2, 0, 0, 1].map((winner) => {
    setG(loadGame());
    finishGame(winner, 'conquest');
    const { партий, побед } = загрузитьДостижения().сводка;
    return `${loadHallOfFame().length} in the hall, ${побед} of ${партий} won`;
  });
  const [lost, both] = ['1 in the hall, 0 of 1 won', '2 in the hall, 1 of 2 won'];
  expect(results).toEqual([lost, lost, both, both, both]);
});

test.each([0, 1])('an older save whose end has counted, won by seat %i, has one win in all', (winner) => {
  const older = { ...JSON.parse(partyText(G)), endCounted: true };
  finishGame(winner, 'conquest');
  setG(migrateParty(older));
  finishGame(0, 'conquest');
  expect(загрузитьДостижения().сводка.побед).toBe(1);
});

test('a timed party ends showing its goal, and the hall has the last year that was lived', () => {
  Object.assign(G, { victory: 'timed', turn: 299 });
  while (!G.over) endTurn();
  expect([currentYear(), loadHallOfFame()[0].year]).toEqual([2800, 2799]);
});

test('only the repair of ships that were damaged before this year’s ion belt is news', () => {
  const [{ id, x, y }] = playerColonies(0);
  const belt = { id: 'zone_0', kind: 'ionbelt', x, y, a: 200, b: 60, rot: 0, vx: 1, vy: 0, seed: 1 } as const;
  G.galaxy.zones = [belt];
  const parked = playerShips(0).filter(({ locationStarId }) => locationStarId === id);
  const repairs = () => {
    G.toastQueue = [];
    endTurn();
    expect(parked.every(({ hp, maxHp, вПоясе }) => вПоясе && hp === maxHp)).toBe(true);
    return G.toastQueue.flatMap(({ text }) => text.match(/РЕМОНТ ЗАВЕРШЁН: \d+/) ?? []);
  };
  expect(parked.length).toBeGreaterThan(1);
  expect(repairs()).toEqual([]);
  parked[0].hp--;
  expect(repairs()).toEqual(['РЕМОНТ ЗАВЕРШЁН: 1']);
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
