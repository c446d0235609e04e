/**
 * The news that wait until their player reads them, and the battles that he has yet to see. The server keeps none that
 * have arrived, so that they outlive the page here, with the number of the last one: by it the server knows which are
 * still to come.
 */
import { keepText, keptText } from '../../client/device-texts';
import type { BattleReport } from '../../rules/fleet';
import { battlesToSee } from '../../rules/party';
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
  readonly battles?: readonly BattleReport[];
}

/** What the device has not taken still outlives a way over the menu. */
let refused: string | null = null;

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
  const textWith = (battles: readonly BattleReport[]) =>
    JSON.stringify([{ ...own, battles }, ...others].slice(0, MOST_SEATS));
  const whole = textWith(battlesToSee(G));
  const isKept = keepText(NEWS_KEY, whole) || keepText(NEWS_KEY, textWith(battlesToSee(G, 0)));
  refused = isKept ? null : whole;
}

/** Gives the party that has just been opened what its player has yet to read and to see. */
export function takeUnreadNews(): void {
  const { unread = [], battles = [] } = newsOf(СЕТЬ.я) ?? {};
  G.pendingEvents = [...unread];
  // Without its year none counts as too old to be shown, however long the player was away.
  const waiting = battles.map((battle) => ({ ...battle, год: undefined }));
  G.battleReports = [...waiting, ...G.battleReports];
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
    return JSON.parse(refused ?? (keptText(NEWS_KEY) || '[]'));
  } catch {
    return [];
  }
}
