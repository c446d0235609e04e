import { beforeEach, expect, test, vi } from 'vitest';
import { openSmallParty } from '../rules/economy/small-party.fixture';
import { G, type NewsItem, settings } from '../rules/state';
import { flushEventToasts } from './news-card';
import { showToast } from './toasts';

vi.mock('./toasts');

const news = (text: string, seat?: number): NewsItem => ({
  kind: 'research',
  text,
  data: { кому: seat },
});

beforeEach(() => {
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

test('a heap of one kind pushes nothing else off the pile', () => {
  G.сетеваяИгра = true;
  const heap = Array.from({ length: 45 }, (_, i): NewsItem => ({ kind: 'crew', text: `${i}`, data: {} }));
  G.toastQueue = [news('found'), ...heap];
  flushEventToasts();
  expect(G.pendingEvents?.map(({ text }) => text)).toEqual([
    'found',
    ...heap.slice(-39).map(({ text }) => text),
  ]);
});

test('in a network party each player finds on the pile what is told to him or to all', () => {
  G.сетеваяИгра = true;
  G.toastQueue = [news('his', 0), news('of another', 1), news('of all')];
  flushEventToasts();
  expect(G.pendingEvents?.map(({ text }) => text)).toEqual(['his', 'of all']);
});

test('in a network party headlines take no news of their year away', () => {
  G.сетеваяИгра = true;
  G.forcedEvents = ['a', 'b', 'c'].map((text) => news(text));
  G.toastQueue = [news('small'), news('b')];
  flushEventToasts();
  expect(G.pendingEvents?.map(({ text }) => text)).toEqual(['a', 'b', 'c', 'small']);
  expect(vi.mocked(showToast).mock.calls).toEqual([['b'], ['c']]);
});
