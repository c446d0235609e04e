/** The people of the studio's site: a name, a password, and the browsers in which they are signed in. */
import { seenSigns } from '../seen-signs';
import type { Database } from '../store/database';
import { fingerprint, hashPassword, isPassword, newKey } from '../store/secrets';

export interface SiteUser {
  readonly id: string;
  readonly name: string;
  /** The name without regard to capitals: two people can't share it. */
  readonly login: string;
}

export interface Credentials {
  readonly name: string;
  readonly password: string;
}

/** What a form for a new account holds. */
export interface AccountWish extends Credentials {
  /** Another one on each page shown. */
  readonly form: string;
}

export type SignUpFault = 'badName' | 'shortPassword' | 'nameTaken';

const NAME = /^[\p{L}\p{N}][\p{L}\p{N} _.-]{1,22}[\p{L}\p{N}]$/u;
/** Each letter of a name may have been typed as several signs. */
const LONGEST_TYPED_NAME = 100;
const SHORTEST_PASSWORD = 8;
const LONGEST_PASSWORD = 200;
const SESSION_LENGTH = 30 * 24 * 3600_000;

/** What is found before the password is hashed, which takes long: taken names may be tried without end. */
export async function signUpFault(database: Database, wish: AccountWish): Promise<SignUpFault | null> {
  const name = plainName(wish.name);
  if (!NAME.test(name) || seenSigns(name) !== name) return 'badName';
  if (wish.password.length < SHORTEST_PASSWORD || wish.password.length > LONGEST_PASSWORD)
    return 'shortPassword';
  const { rows } = await database.execute({
    sql: 'select 1 from users where login = ?',
    args: [loginOf(name)],
  });
  return rows.length ? 'nameTaken' : null;
}

export async function signUp(database: Database, wish: AccountWish): Promise<SiteUser | SignUpFault> {
  const name = plainName(wish.name);
  const user: SiteUser = { id: accountOf(wish), name, login: loginOf(name) };
  const { rowsAffected } = await database.execute({
    sql: 'insert into users (id, login, name, password, created) values (?, ?, ?, ?, ?) on conflict do nothing',
    args: [user.id, user.login, name, await hashPassword(wish.password), Date.now()],
  });
  return rowsAffected ? user : 'nameTaken';
}

/** Whether this very form has made an account of this name already. */
export async function hasSignedUp(database: Database, wish: AccountWish): Promise<boolean> {
  const { rows } = await database.execute({
    sql: 'select 1 from users where id = ?',
    args: [accountOf(wish)],
  });
  return rows.length > 0;
}

export async function findUser(
  database: Database,
  { name, password }: Credentials,
): Promise<SiteUser | null> {
  const { rows } = await database.execute({
    sql: 'select id, name, login, password from users where login = ?',
    args: [loginOf(name)],
  });
  const [row] = rows;
  const known = await isPassword(password.slice(0, LONGEST_PASSWORD), row?.password as string | undefined);
  return known ? userOf(row) : null;
}

/** Answers the key that the browser keeps. */
export async function openSession(database: Database, user: SiteUser): Promise<string> {
  const key = newKey();
  await database.batch([
    { sql: 'delete from sessions where until < ?', args: [Date.now()] },
    {
      sql: 'insert into sessions (key, "user", until) values (?, ?, ?)',
      args: [fingerprint(key), user.id, Date.now() + SESSION_LENGTH],
    },
  ]);
  return key;
}

export async function userOfSession(database: Database, key: string): Promise<SiteUser | null> {
  const { rows } = await database.execute({
    sql: 'select id, name, login from users where id = (select "user" from sessions where key = ? and until > ?)',
    args: [fingerprint(key), Date.now()],
  });
  return rows.length ? userOf(rows[0]) : null;
}

export async function closeSession(database: Database, key: string): Promise<void> {
  await database.execute({ sql: 'delete from sessions where key = ?', args: [fingerprint(key)] });
}

export function loginOf(name: string): string {
  return plainName(name).toLowerCase();
}

export function userOf(row: Readonly<Record<string, unknown>>): SiteUser {
  return { id: String(row.id), name: String(row.name), login: String(row.login) };
}

/** The same for every press on one form, so that the second finds what the first has made. */
function accountOf({ form, name }: AccountWish): string {
  return fingerprint(`${form} ${loginOf(name)}`);
}

function plainName(typed: string): string {
  // Putting marks in order takes a time that grows with their square.
  if (typed.length > LONGEST_TYPED_NAME) return '';
  const plain = typed.normalize('NFKC').trim().replace(/\s+/g, ' ');
  // Each keyboard has its own apostrophe. This one is a letter.
  return plain.replace(/(?<=\p{L})['’](?=\p{L})/gu, 'ʼ');
}
