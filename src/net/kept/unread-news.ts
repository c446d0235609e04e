/**
 * The news that wait until their player reads them. The server keeps none that have arrived, so that they outlive the
 * page here, with the number of the last one: by it the server knows which are still to come.
 */
import { keepText, keptText } from '../../client/device-texts';
import { G, type NewsItem } from '../../rules/state';
import type { PlayerId } from '../messages';
import { СЕТЬ } from '../session-record';
import { playedRoom } from './last-room';

export const NEWS_KEY = 'zvd_net_news';
/** Windows of one browser may play for a seat each. */
const MOST_SEATS = 4;

interface KeptNews {
  readonly seat: PlayerId;
  /** Of its room. */
  readonly code: string | null;
  readonly newsSeen?: number;
  readonly unread: readonly NewsItem[];
}

/** The number of the last news taken in. */
export let newsSeen: number | undefined;

export function noteNewsSeen(last: number): void {
  newsSeen = last;
}

export function forgetNewsSeen(): void {
  newsSeen = undefined;
}

export function keepUnreadNews(): void {
  const { я: seat } = СЕТЬ;
  // Another window may play on.
  if (!G?.сетеваяИгра || !seat) return;
  const own: KeptNews = {
    seat,
    code: playedRoom,
    newsSeen: newsSeen ?? newsOf(seat)?.newsSeen,
    unread: G.pendingEvents ?? [],
  };
  const others = keptNews().filter((each) => each.seat !== seat);
  keepText(NEWS_KEY, JSON.stringify([own, ...others].slice(0, MOST_SEATS)));
}

export function unreadNews(): NewsItem[] {
  return [...(newsOf(СЕТЬ.я)?.unread ?? [])];
}

/** A page that has just been opened has seen none itself, and a new window doesn't know yet which seat it will have. */
export function lastNewsSeen(room: string | null, ownSeat: PlayerId): number | undefined {
  if (newsSeen !== undefined) return newsSeen;
  const known = keptNews().filter(({ code, seat }) => code === room && (!ownSeat || seat === ownSeat));
  return known.length === 1 ? known[0].newsSeen : undefined;
}

function newsOf(seat: PlayerId | null): KeptNews | undefined {
  return keptNews().find((each) => each.seat === seat);
}

function keptNews(): readonly KeptNews[] {
  try {
    return JSON.parse(keptText(NEWS_KEY) || '[]');
  } catch {
    return [];
  }
}
