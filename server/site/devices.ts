/**
 * Linking a game to an account without telling it the password: the game shows a short code, its player confirms the
 * code on the site, and the game gets a key of its own, which can be taken back.
 */
import { randomUUID } from 'node:crypto';
import type { Database } from '../store/database';
import { fingerprint, randomLetters, sign } from '../store/secrets';
import { codeFrom } from '../typed-codes';
import { type SiteUser, userOf } from './accounts';

export interface Device {
  readonly id: string;
  readonly name: string;
  readonly created: number;
  readonly used: number;
}

/** A person, and the key of the browser in which he is signed in. */
export interface SignedIn {
  readonly user: SiteUser;
  readonly session: string;
}

export type Exchange =
  | { readonly state: 'bad' | 'waiting' }
  | { readonly state: 'linked'; readonly token: string; readonly user: SiteUser };

/** Without signs that are read or heard as another. */
const CODE_SIGNS = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';
const CODE_LENGTH = 8;
const CODE_SECONDS = 600;
/** An answer can get lost on its way: for this long a used code gives the same key again, unless it was taken back. */
const REPEAT_FOR = 30_000;
/** On the page of their person. Others come up when one of these is unlinked. */
const MOST_SHOWN = 50;
/** How exactly the site tells when a device was last used. */
const USE_NOTED_EVERY = 3600_000;

export async function newCode(
  database: Database,
  device: string,
): Promise<{ code: string; seconds: number }> {
  const code = randomLetters(CODE_SIGNS, CODE_LENGTH);
  const now = Date.now();
  await database.batch([
    { sql: 'delete from codes where until < ?', args: [now] },
    {
      sql: 'insert into codes (code, device, until) values (?, ?, ?)',
      args: [fingerprint(code), device, now + CODE_SECONDS * 1000],
    },
  ]);
  const half = CODE_LENGTH / 2;
  return { code: `${code.slice(0, half)}-${code.slice(half)}`, seconds: CODE_SECONDS };
}

/** Answers the name of the device that has shown the code, or nothing when there is no such code. May be repeated. */
export async function confirmCode(
  database: Database,
  { user, session }: SignedIn,
  typed: string,
): Promise<string | null> {
  const key = fingerprint(session);
  const { rows } = await database.execute({
    // The session may have been ended since the visitor was asked for it.
    sql: `update codes set "user" = ?, session = ? where code = ? and until > ? and ("user" is null or "user" = ?)
      and exists (select 1 from sessions where key = ?) returning device`,
    args: [user.id, key, fingerprint(plainCode(typed)), Date.now(), user.id, key],
  });
  return rows.length ? String(rows[0].device) : null;
}

export async function exchangeCode(database: Database, typed: string, secret: string): Promise<Exchange> {
  const code = plainCode(typed);
  const key = fingerprint(code);
  const now = Date.now();
  const { rows } = await database.execute({
    sql: `select codes."user", users.id, users.name, users.login
      from codes left join users on users.id = codes."user" where code = ? and until > ?`,
    args: [key, now],
  });
  const [row] = rows;
  if (!row) return { state: 'bad' };
  if (!row.user) return { state: 'waiting' };
  const token = sign(secret, ['device', code, String(row.user)]);
  const [, , device] = await database.batch([
    {
      sql: `insert into devices (id, key, "user", name, created, used)
        select ?, ?, "user", device, ?, ? from codes where code = ? and used = 0`,
      args: [randomUUID(), fingerprint(token), now, now, key],
    },
    {
      sql: 'update codes set used = 1, until = ? where code = ? and used = 0',
      args: [now + REPEAT_FOR, key],
    },
    { sql: 'select 1 from devices where key = ?', args: [fingerprint(token)] },
  ]);
  return device.rows.length ? { state: 'linked', token, user: userOf(row) } : { state: 'bad' };
}

export async function userOfDevice(database: Database, token: string): Promise<SiteUser | null> {
  const key = fingerprint(token);
  const { rows } = await database.execute({
    sql: `select users.id, users.name, users.login, devices.used
      from devices join users on users.id = devices."user" where devices.key = ?`,
    args: [key],
  });
  if (!rows.length) return null;
  const now = Date.now();
  if (Number(rows[0].used) < now - USE_NOTED_EVERY) {
    await database.execute({ sql: 'update devices set used = ? where key = ?', args: [now, key] });
  }
  return userOf(rows[0]);
}

export async function devicesOf(database: Database, user: SiteUser): Promise<Device[]> {
  const { rows } = await database.execute({
    sql: 'select id, name, created, used from devices where "user" = ? order by used desc limit ?',
    args: [user.id, MOST_SHOWN],
  });
  return rows.map(({ id, name, created, used }) => ({
    id: String(id),
    name: String(name),
    created: Number(created),
    used: Number(used),
  }));
}

/**
 * Whoever has found a lost phone could link its game again by the browser beside it. So the person stays signed in
 * only here, and what has been confirmed elsewhere links nothing any more. Answers whether there was such a device.
 */
export async function revokeDevice(
  database: Database,
  { user, session }: SignedIn,
  id: string,
): Promise<boolean> {
  const elsewhere = [user.id, fingerprint(session)];
  const [device] = await database.batch([
    { sql: 'delete from devices where id = ? and "user" = ?', args: [id, user.id] },
    { sql: 'delete from sessions where "user" = ? and key <> ?', args: elsewhere },
    { sql: `delete from codes where "user" = ? and coalesce(session, '') <> ?`, args: elsewhere },
  ]);
  return device.rowsAffected > 0;
}

/** The game's own words for the browser and the system, to tell devices apart by. */
export function deviceName(userAgent: string | undefined): string {
  const text = userAgent ?? '';
  const system = ['Android', 'iPhone', 'iPad', 'Windows', 'Mac OS', 'Linux'].find((each) =>
    text.includes(each),
  );
  const browser = [
    ['Firefox', 'Firefox'],
    ['Edg', 'Edge'],
    ['OPR', 'Opera'],
    ['Chrome', 'Chrome'],
    ['Safari', 'Safari'],
  ].find(([mark]) => text.includes(mark))?.[1];
  return [system, browser].filter(Boolean).join(' · ') || '?';
}

function plainCode(typed: string): string {
  return codeFrom(typed).replace(/[^A-Z0-9]/g, '');
}
