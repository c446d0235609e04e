import { beforeEach, expect, test } from 'vitest';
import { UI } from '../client/interface-state';
import { openSmallParty } from '../rules/economy/small-party.fixture';
import { G, type NewsItem, settings } from '../rules/state';
import { flushEventToasts } from './news-card';

const news = (text: string, seat?: number): NewsItem => ({
  kind: 'research',
  text,
  turn: 5,
  data: { кому: seat },
});

beforeEach(() => {
  UI.pendingSendShips = null;
  openSmallParty([{}]);
  settings.notifications = true;
});

test('where cards are off, news waits on a pile that keeps the newest', () => {
  settings.notifications = false;
  G.pendingEvents = Array.from({ length: 39 }, (_, i) => news(`${i}`));
  G.toastQueue = [news('first'), news('second')];
  flushEventToasts();
  expect(G.toastQueue).toEqual([]);
  expect(G.pendingEvents.map(({ text }) => text).slice(-3)).toEqual(['38', 'first', 'second']);
  expect([G.pendingEvents.length, G.pendingEvents[0].text]).toEqual([40, '1']);
});

test('in a network party each player finds on the pile what is told to him or to all', () => {
  G.сетеваяИгра = true;
  G.toastQueue = [news('his', 0), news('of another', 1), news('of all')];
  flushEventToasts();
  expect(G.pendingEvents?.map(({ text }) => text)).toEqual(['his', 'of all']);
});

test('while ships wait for a target no card comes up, but the pile grows', () => {
  UI.pendingSendShips = ['ship'];
  G.toastQueue = [news('first'), { ...news('second'), kind: 'battle', data: { безКарточки: true } }];
  flushEventToasts();
  expect(G.toastQueue).toHaveLength(2);
  settings.notifications = false;
  flushEventToasts();
  expect([G.toastQueue.length, G.pendingEvents?.length]).toEqual([0, 2]);
});
