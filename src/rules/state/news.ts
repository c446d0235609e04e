/** News cards and toasts of the year, and the chronicle from which a party is retold at its end. */
import { host } from '../host';
import { G, gameYear, моёМесто, человекНаМесте } from './open-party';
import type { ChronicleEntry, NewsData, NewsItem, NewsKind, Seat } from './party-records';
import { settings } from './settings';

const CHRONICLE_LENGTH = 300;

/** Kinds shown as a card even when the player has switched notifications off. */
export const ГЛАВНЫЕ_ВЕСТИ: readonly NewsKind[] = [
  'war',
  'peace',
  'capture_loss',
  'capture_win',
  'mutiny',
  'battle',
];

export const ЗВУК_ВЕСТИ: Readonly<Partial<Record<NewsKind, string>>> = {
  battle: 'alarm',
  war: 'alarm',
  mutiny: 'mutiny',
  research: 'research',
  artifact: 'artifact',
  capture_win: 'captured',
  capture_loss: 'lost',
  elimination: 'lost',
};

/** The kinds that enter the chronicle, with their weight. */
export const ХРОНИКА_ВЕС: Readonly<Partial<Record<NewsKind, number>>> = {
  war: 3,
  peace: 3,
  neutral: 1,
  elimination: 3,
  capture_win: 3,
  capture_loss: 3,
  colony: 2,
  artifact: 2,
  contact: 2,
  event: 2,
  level_up: 1,
};

/** News for one seat; nothing at all happens when no human plays it. */
export function вестьИгроку(
  seat: Seat | null | undefined,
  text: string,
  kind?: NewsKind,
  data?: NewsData | null,
): void {
  if (человекНаМесте(seat)) notify(text, kind, { ...data, кому: Number(seat) });
}

/** News for every seat, or for the one that `data.кому` names. */
export function notify(text: string, kind: NewsKind = 'default', data?: NewsData | null): void {
  const sound = ЗВУК_ВЕСТИ[kind];
  if (sound) host.звук?.(sound);
  const item: NewsItem = { text, kind, data: data ?? {}, год: G.turn };
  G.toastQueue ??= [];
  G.toastQueue.push(item);
  if (settings.notifications === false && isHeadline(item)) forceCard(item);
  if (ХРОНИКА_ВЕС[kind] !== undefined && !item.data.безХроники) хроника(kind, text, null, item.data.кому);
}

/** So many of the news. What there is most of makes place first: no heap of one kind pushes out what else has happened. */
export function withoutHeaps<News>(
  news: readonly News[],
  most: number,
  kindOf: (each: News) => NewsKind | undefined,
): News[] {
  if (news.length <= most) return [...news];
  const heaps = new Map<NewsKind | undefined, News[]>();
  for (const each of news) heaps.set(kindOf(each), [...(heaps.get(kindOf(each)) ?? []), each]);
  const left = new Set(news);
  while (left.size > most) {
    const largest = [...heaps.values()].reduce((best, heap) => (heap.length > best.length ? heap : best));
    // The oldest stand first.
    left.delete(largest.shift()!);
  }
  return [...left];
}

export function хроника(kind: NewsKind, text: string, weight?: number | null, seat?: Seat | null): void {
  if (!G) return;
  G.хроника ??= [];
  G.хроника.push({
    turn: G.turn,
    kind,
    text: (text ?? '').replace(/<[^>]*>/g, '').trim(),
    w: weight ?? ХРОНИКА_ВЕС[kind] ?? 1,
    кому: seat == null ? null : Number(seat),
  });
  if (G.хроника.length > CHRONICLE_LENGTH) G.хроника.shift();
}

export interface ChronicleLine {
  год: number;
  kind: NewsKind;
  text: string;
}

/** The weightiest entries of the local seat, at most n, retold in the order of their years. */
export function хроникаКоротко(n: number): ChronicleLine[] {
  const mine = (G?.хроника ?? []).filter(({ кому }) => кому == null || кому === моёМесто());
  return mine
    .sort((a, b) => b.w - a.w || b.turn - a.turn)
    .slice(0, n)
    .sort((a, b) => a.turn - b.turn)
    .map(({ turn, kind, text }: ChronicleEntry) => ({ год: gameYear(turn), kind, text }));
}

function isHeadline({ kind, data }: NewsItem): boolean {
  return (ГЛАВНЫЕ_ВЕСТИ.includes(kind) || Boolean(data.всегда)) && !data.безКарточки;
}

function forceCard(item: NewsItem): void {
  G.forcedEvents ??= [];
  if (!G.forcedEvents.some(({ text }) => text === item.text)) G.forcedEvents.push({ ...item });
}
