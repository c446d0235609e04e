/**
 * What the news card lists. Few events are told as they went; many are told briefly, year by year, and the weightiest of
 * a year first.
 */
import type { NewsItem, NewsKind } from '../rules/state';

export interface NewsLine {
  readonly item: NewsItem;
  readonly tone: 'bad' | 'good' | '';
  /** Where else the same has happened. */
  readonly elsewhere: readonly string[];
}

/** So many lines are read at a glance. */
const FEW = 6;

/** The weightiest first. */
const BAD: readonly NewsKind[] = ['war', 'elimination', 'capture_loss', 'mutiny', 'battle'];
const GOOD: readonly NewsKind[] = [
  'capture_win',
  'peace',
  'contact',
  'level_up',
  'research',
  'artifact',
  'ship',
];
/** A colony that starves can still be helped. */
const WEIGHTY: readonly NewsKind[] = [...BAD, 'pop_down', ...GOOD];
const QUOTED = /[«“][^»”]+[»”]/g;

export function newsLines(events: readonly NewsItem[], starNames: readonly string[]): NewsLine[] {
  const lines = events.map((item): NewsLine => ({ item, tone: toneOf(item.kind), elsewhere: [] }));
  if (lines.length <= FEW) return lines;
  // "АЛЬФА" must not be found in "АЛЬФАРД".
  const names = [...starNames].sort((a, b) => b.length - a.length);
  return foldAlike(lines, names).sort((a, b) => turnOf(a) - turnOf(b) || placeOf(a) - placeOf(b));
}

/** Texts that differ only in the place or the commander, and in what was built there, become one. */
function foldAlike(lines: readonly NewsLine[], names: readonly string[]): NewsLine[] {
  const folded = new Map<string, NewsLine>();
  for (const [i, line] of lines.entries()) {
    const { text, kind, turn } = line.item;
    const place = names.find((name) => text.includes(name)) ?? (kind === 'crew' && text.split(': ')[1]);
    const things = text.match(QUOTED) ?? [];
    const alike = place ? text.replace(place, '*').replace(QUOTED, '*') : i;
    const key = [turn, kind, alike].join('|');
    const first = folded.get(key);
    const elsewhere = first && [...first.elsewhere, [place, ...things].join(' ')];
    folded.set(key, first && elsewhere ? { ...first, elsewhere } : line);
  }
  return [...folded.values()];
}

function turnOf({ item }: NewsLine): number {
  return item.turn ?? 0;
}

function placeOf({ item }: NewsLine): number {
  const place = WEIGHTY.indexOf(item.kind);
  return place < 0 ? WEIGHTY.length : place;
}

function toneOf(kind: NewsKind): NewsLine['tone'] {
  if (BAD.includes(kind)) return 'bad';
  return GOOD.includes(kind) ? 'good' : '';
}
