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
/** On their own: they are long, and change less often than the news. */
export const BATTLES_KEY = 'zvd_net_battles';
/** Windows of one browser may play for a seat each. */
const MOST_SEATS = 4;

interface OfSeat {
  readonly seat: PlayerId;
}

interface KeptNews extends OfSeat {
  /** Of its room. */
  readonly code: string | null;
  readonly newsSeen?: number;
  readonly unread: readonly NewsItem[];
}

interface KeptBattles extends OfSeat {
  readonly battles: readonly BattleReport[];
}

/** What the device has not taken still outlives a way over the menu. */
const refused = new Map<string, string>();

/** Whose battles were kept last, and which. */
let battlesKept: readonly unknown[] = [];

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
  keepBattles(seat);
  keepOwn<KeptNews>(NEWS_KEY, {
    seat,
    code: playedRoom,
    newsSeen: newsSeen ?? ofSeat<KeptNews>(NEWS_KEY, seat)?.newsSeen,
    unread: G.pendingEvents ?? [],
  });
}

/** Gives the party that has just been opened what its player has yet to read and to see. */
export function takeUnreadNews(): void {
  const { unread = [] } = ofSeat<KeptNews>(NEWS_KEY, СЕТЬ.я) ?? {};
  const { battles = [] } = ofSeat<KeptBattles>(BATTLES_KEY, СЕТЬ.я) ?? {};
  G.pendingEvents = [...unread];
  // Without its year none counts as too old to be shown, however long the player was away.
  const waiting = battles.map((battle) => ({ ...battle, год: undefined }));
  G.battleReports = [...waiting, ...G.battleReports];
}

/** A page that has just been opened has seen none itself, and a new window doesn't know yet which seat it will have. */
export function lastNewsSeen(room: string | null, ownSeat: PlayerId): number | undefined {
  if (newsSeen !== undefined) return newsSeen;
  const known = kept<KeptNews>(NEWS_KEY).filter(
    ({ code, seat }) => code === room && (!ownSeat || seat === ownSeat),
  );
  return known.length === 1 ? known[0].newsSeen : undefined;
}

/** Writing a few of them takes a phone a tenth of a second, and states may come many a second. */
function keepBattles(seat: PlayerId): void {
  const toKeep = [seat, G.battleOnScreen, ...G.battleReports];
  if (toKeep.length === battlesKept.length && toKeep.every((each, i) => each === battlesKept[i])) return;
  battlesKept = toKeep;
  const ofSeat = (tapesRoom?: number): KeptBattles => ({ seat, battles: battlesToSee(G, tapesRoom) });
  keepOwn(BATTLES_KEY, ofSeat(), () => ofSeat(0));
}

/** A full device may still have room for the `shorter` record. */
function keepOwn<Kept extends OfSeat>(key: string, own: Kept, shorter?: () => Kept): void {
  const others = kept<Kept>(key).filter(({ seat }) => seat !== own.seat);
  const textWith = (each: Kept) => JSON.stringify([each, ...others].slice(0, MOST_SEATS));
  const whole = textWith(own);
  if (keepText(key, whole) || (shorter && keepText(key, textWith(shorter())))) refused.delete(key);
  else refused.set(key, whole);
}

function ofSeat<Kept extends OfSeat>(key: string, seat: PlayerId | null): Kept | undefined {
  return kept<Kept>(key).find((each) => each.seat === seat);
}

function kept<Kept extends OfSeat>(key: string): readonly Kept[] {
  try {
    return JSON.parse(refused.get(key) ?? (keptText(key) || '[]'));
  } catch {
    return [];
  }
}
