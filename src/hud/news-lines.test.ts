import { expect, test } from 'vitest';
import type { NewsItem, NewsKind } from '../rules/state';
import { newsLines } from './news-lines';

const STARS = ['АЛЬФА', 'АЛЬФАРД', 'ВЕГА', 'ЛИРА'];
const news = (kind: NewsKind, text: string, turn = 5): NewsItem => ({ kind, text, turn, data: {} });
const built = (star: string, what: string) =>
  news('building', `В КОЛОНИИ ${star} ПОСТРОЕНО ЗДАНИЕ «${what}»`);
const told = (events: readonly NewsItem[]) =>
  newsLines(events, STARS).map(({ item, elsewhere }) => [item.text, ...elsewhere].join(' | '));

test('a year of few events is told as it went', () => {
  const events = [built('ВЕГА', 'ФЕРМЫ'), built('ЛИРА', 'ФЕРМЫ'), news('war', 'ВОЙНА')];
  expect(told(events)).toEqual(events.map(({ text }) => text));
});

test('of many events the weightiest of each year come first, and those alike become one line', () => {
  const grown = (star: string, turn = 5) => news('pop_up', `НАСЕЛЕНИЕ КОЛОНИИ ${star} ВЫРОСЛО`, turn);
  const events = [
    built('АЛЬФАРД', 'ФЕРМЫ'),
    grown('ВЕГА'),
    built('АЛЬФА', 'КОСМОПОРТ'),
    grown('ЛИРА'),
    grown('АЛЬФА', 4),
    news('research', 'ЛАЗЕР'),
    news('crew', 'НОВЫЙ КОМАНДИР: ДОРН'),
    news('crew', 'НОВЫЙ КОМАНДИР: МИЛА'),
    news('pop_down', 'ГОЛОД'),
    news('war', 'ВОЙНА'),
  ];
  expect(told(events)).toEqual([
    'НАСЕЛЕНИЕ КОЛОНИИ АЛЬФА ВЫРОСЛО',
    'ВОЙНА',
    'ГОЛОД',
    'ЛАЗЕР',
    'В КОЛОНИИ АЛЬФАРД ПОСТРОЕНО ЗДАНИЕ «ФЕРМЫ» | АЛЬФА «КОСМОПОРТ»',
    'НАСЕЛЕНИЕ КОЛОНИИ ВЕГА ВЫРОСЛО | ЛИРА',
    'НОВЫЙ КОМАНДИР: ДОРН | МИЛА',
  ]);
});
