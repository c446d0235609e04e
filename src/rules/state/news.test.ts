/*
 * Checks the news, the log and the sight of fleets against one small party held in the shared `G`.
 * Each test calls the rules directly and then reads what they left in `G`, so the order of calls
 * within a test matters.
 */
import { beforeEach, expect, test } from 'vitest';
import { addMessage, messageVisibleToHuman } from './event-log';
import { recalcVisibility } from './fog';
import { notify, вестьИгроку, хроника, хроникаКоротко } from './news';
import { G, setG } from './open-party';
import type { GameState } from './party-records';
import { defaultSettings, setSettings } from './settings';

/**
 * All stars lie on y = 0, so their distance is the difference in x. `explored` is keyed by seat
 * and is a new object per star.
 */
const star = (id: string, x: number, explored = {}) => ({
  id,
  x,
  y: 0,
  explored,
  colony: null,
  ownerId: null,
});

// Seat 0 is the only human. The queues and the chronicle are left out, since `notify` and
// `хроника` create them on first use.
beforeEach(() => {
  setSettings(null);
  setG({
    turn: 10,
    messages: [],
    ships: [],
    players: [
      { id: 0, isAI: false, alive: true },
      { id: 1, isAI: true, alive: true },
      { id: 2, isAI: false, isPirate: true, alive: true },
    ],
    galaxy: { stars: [star('near', 0, { 0: true }), star('far', 900, { 1: true })] },
  } as unknown as GameState);
});

test('the log keeps what some human may read, the newest first', () => {
  addMessage('hidden', { starId: 'far' });
  addMessage('own affair of another', { pid: 1, starId: 'near', internal: true });
  expect(G.messages).toEqual([]);
  for (let i = 0; i < 151; i++) addMessage(`entry ${i}`, { pid: 1, starId: 'near' });
  expect(G.messages).toHaveLength(150);
  expect(G.messages[0].text).toBe('entry 150');
  addMessage('for all');
  expect(messageVisibleToHuman(G.messages[0], 7)).toBe(true);
});

// The second card is dropped because its text is already there, but its toast still counts: three
// WAR, quiet and ship make five.
test('main news become one card each when notifications are off', () => {
  notify('WAR', 'war');
  expect(G.forcedEvents).toBeUndefined();
  setSettings({ ...defaultSettings(), notifications: false });
  notify('WAR', 'war');
  notify('WAR', 'war');
  notify('quiet', 'war', { безКарточки: true });
  notify('ship', 'ship');
  expect(G.forcedEvents?.map(({ text }) => text)).toEqual(['WAR']);
  вестьИгроку(1, 'nobody reads this', 'war');
  expect(G.toastQueue).toHaveLength(5);
  вестьИгроку(0, 'mine', 'colony');
  expect(G.toastQueue.at(-1)).toMatchObject({ text: 'mine', kind: 'colony', data: { кому: 0 } });
});

// By weight, then latest turn, the order is 40, 30, 20, 10, 50; the first three are then sorted by
// turn.
test('a chronicle is retold by weight, in the order of years', () => {
  for (const [turn, weight] of [
    [10, 3],
    [20, 3],
    [30, 3],
    [40, 3],
    [50, 1],
  ]) {
    G.turn = turn;
    хроника('war', `<b>${turn}</b> `, weight);
  }
  // Weight 9 would win, but seat 5 is not the local seat 0.
  хроника('war', 'of another seat', 9, 5);
  expect(хроникаКоротко(3)).toEqual(
    [20, 30, 40].map((turn) => ({ год: 2499 + turn, kind: 'war', text: String(turn) })),
  );
});

// Star b is 250 from a, within the sight of 260. Star c is as near to d yet stays dark: the goal
// reveals only itself.
test('a fleet in flight sees where it left and where it goes', () => {
  const stars = ['a', 'b', 'c', 'd'].map((id, i) => star(id, i * 250));
  G.galaxy.stars = stars as never;
  G.ships = [{ ownerId: 0, locationStarId: null, travel: { fromId: 'a', toId: 'd' } }] as never;
  recalcVisibility();
  expect(stars.map(({ explored }) => 0 in explored)).toEqual([true, true, false, true]);
});
