/** The hall of fame that all signed-in players share: only scores that a room's server has signed count in it. */
import type { SignedScore } from '../../src/net/messages';
import { isPlainRecord } from '../../src/rules';
import type { Database } from '../store/database';
import { isSignature, newKey, sign } from '../store/secrets';
import type { SiteUser } from './accounts';

export interface HallRow {
  readonly place: number;
  readonly name: string;
  readonly score: number;
  /** What the game told of the party, unsigned. */
  readonly race: string | null;
  readonly year: number | null;
}

/** A score as the game relays it. */
export interface SentScore {
  readonly score: number;
  readonly ts: number;
  readonly nonce: string;
  readonly signature: string;
  readonly details: unknown;
}

const GOOD_FOR = 5 * 60_000;
const ROWS = 100;
const LONGEST_RACE_ID = 20;

/** One party gives one nonce a seat: signed again after a lost answer, the score still counts once. */
export function newNonce(): string {
  return newKey();
}

export function signScore(secret: string, userId: string, счёт: number, nonce: string): SignedScore {
  const ts = Date.now();
  return { счёт, ts, nonce, подпись: sign(secret, ['score', userId, счёт, ts, nonce]) };
}

/** Answers whether the score counts. Sent again it gets the same answer. */
export async function recordScore(
  database: Database,
  user: SiteUser,
  sent: SentScore,
  secret: string,
): Promise<boolean> {
  const { score, ts, nonce, signature } = sent;
  const isSigned = isSignature(signature, secret, ['score', user.id, score, ts, nonce]);
  const isVerified = isSigned && Math.abs(Date.now() - ts) <= GOOD_FOR;
  const details = JSON.stringify(readDetails(sent.details));
  if (!isVerified) {
    const counted = isSigned && (await isCounted(database, user, sent));
    // Of scores that don't count only the last one is kept, or anybody could fill the table.
    if (!counted) await keepUnverified(database, user, sent, details);
    return counted;
  }
  await database.execute({
    sql: `insert into scores (nonce, "user", score, details, at, verified) values (?, ?, ?, ?, ?, 1)
      on conflict do nothing`,
    args: [nonce, user.id, score, details, Date.now()],
  });
  return isCounted(database, user, sent);
}

export async function topScores(database: Database): Promise<HallRow[]> {
  const { rows } = await database.execute({
    sql: `select users.name, scores.score, scores.details from scores join users on users.id = scores."user"
      where scores.verified = 1 order by scores.score desc, scores.at limit ?`,
    args: [ROWS],
  });
  return rows.map((row, i) => {
    const { раса, год } = readDetails(JSON.parse(String(row.details)));
    return { place: i + 1, name: String(row.name), score: Number(row.score), race: раса, year: год };
  });
}

async function isCounted(database: Database, user: SiteUser, { nonce, score }: SentScore): Promise<boolean> {
  const { rows } = await database.execute({
    sql: 'select 1 from scores where nonce = ? and "user" = ? and score = ? and verified = 1',
    args: [nonce, user.id, score],
  });
  return rows.length > 0;
}

async function keepUnverified(
  database: Database,
  user: SiteUser,
  { score }: SentScore,
  details: string,
): Promise<void> {
  await database.execute({
    sql: `insert into scores (nonce, "user", score, details, at, verified) values (?, ?, ?, ?, ?, 0)
      on conflict (nonce, "user") do update set score = excluded.score, details = excluded.details, at = excluded.at`,
    args: ['unverified', user.id, score, details, Date.now()],
  });
}

function readDetails(details: unknown): { раса: string | null; год: number | null } {
  const { раса, год } = isPlainRecord(details) ? details : {};
  return {
    раса: typeof раса === 'string' && раса.length <= LONGEST_RACE_ID ? раса : null,
    год: Number.isInteger(год) ? (год as number) : null,
  };
}
