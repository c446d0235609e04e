/**
 * The final scores that the studio's site has yet to count, with the way to the seats that have earned them. The server
 * of a room signs them anew whenever it is asked, for as long as it keeps the room.
 */
import type { CertifiedScore } from '../../client/rooms/account-room';
import { readRecord, writeRecord } from '../../rules/threats';
import type { PlayerId } from '../messages';

export interface DueScore {
  readonly seat: PlayerId;
  /** Of the link by which it was played. */
  readonly address: string;
  /** As the party's last state had it. */
  readonly score: number;
  readonly подробности: CertifiedScore['подробности'];
  readonly endedAt: number;
  /** Whose it is, when that is known to be somebody who was not signed in here at the party's end. */
  readonly account?: string;
  /** The player has heard that it has not arrived. */
  readonly isTold?: boolean;
}

export const DUE_SCORES_KEY = 'zvd_net_scores';
/** Servers keep a party that is over no longer. */
const LASTS = 3 * 24 * 3600_000;

export function dueScores(): DueScore[] {
  try {
    const kept = readRecord(DUE_SCORES_KEY, isList) ?? [];
    return kept.filter(({ endedAt }) => Date.now() - endedAt < LASTS);
  } catch {
    return [];
  }
}

export function dueScoreOf(seat: PlayerId): DueScore | undefined {
  return dueScores().find((due) => due.seat === seat);
}

export function noteDueScore(due: DueScore): void {
  keep([due, ...othersThan(due.seat)]);
}

export function forgetDueScore(seat: PlayerId): void {
  keep(othersThan(seat));
}

function othersThan(seat: PlayerId): DueScore[] {
  return dueScores().filter((due) => due.seat !== seat);
}

function keep(scores: readonly DueScore[]): void {
  try {
    writeRecord(DUE_SCORES_KEY, scores, isList);
  } catch {
    // Then they are asked for as long as the game runs.
  }
}

function isList(value: unknown): value is readonly DueScore[] {
  return Array.isArray(value);
}
