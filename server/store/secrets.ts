/** Secrets: making them, keeping only their fingerprints, and signing with the server's own. */
import {
  createHash,
  createHmac,
  randomBytes,
  randomInt,
  type ScryptOptions,
  scrypt,
  timingSafeEqual,
} from 'node:crypto';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import type { Database } from './database';

const KEY_BYTES = 32;
/** A fifth of a second on a small server. */
const SLOW: ScryptOptions = { N: 2 ** 15, r: 8, p: 3, maxmem: 64 * 1024 * 1024 };

const derive = promisify<string, Buffer, number, ScryptOptions, Buffer>(scrypt);

export function newKey(): string {
  return randomBytes(KEY_BYTES).toString('base64url');
}

export function randomLetters(alphabet: string, length: number): string {
  return Array.from({ length }, () => alphabet[randomInt(alphabet.length)]).join('');
}

/** For long random secrets only: whoever reads the store can't use what is kept there. */
export function fingerprint(secret: string): string {
  return createHash('sha256').update(secret).digest('base64url');
}

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  const hash = await derive(password, salt, KEY_BYTES, SLOW);
  return `${salt.toString('base64url')}.${hash.toString('base64url')}`;
}

/** Takes equally long for a name that nobody has, so that the time doesn't tell. */
export async function isPassword(password: string, stored: string | undefined): Promise<boolean> {
  const [salt, hash] = (stored ?? `${'A'.repeat(22)}.${'A'.repeat(43)}`).split('.');
  const tried = await derive(password, Buffer.from(salt, 'base64url'), KEY_BYTES, SLOW);
  return timingSafeEqual(tried, Buffer.from(hash, 'base64url')) && stored !== undefined;
}

export function sign(secret: string, parts: readonly (string | number)[]): string {
  return createHmac('sha256', secret).update(JSON.stringify(parts)).digest('base64url');
}

export function isSignature(signature: string, secret: string, parts: readonly (string | number)[]): boolean {
  const right = Buffer.from(sign(secret, parts));
  const given = Buffer.from(signature);
  return given.length === right.length && timingSafeEqual(given, right);
}

/** The secret of all servers that share a database: what one of them has signed, the others know. */
export async function sharedSecret(database: Database): Promise<string> {
  await database.execute({
    sql: `insert into secrets (name, value) values ('server', ?) on conflict do nothing`,
    args: [newKey()],
  });
  const { rows } = await database.execute(`select value from secrets where name = 'server'`);
  return String(rows[0].value);
}

/** The secret of a server alone: the one kept in its data folder, made on the first start. */
export async function keptSecret(folder: string): Promise<string> {
  const path = join(folder, 'secret');
  const make = (flag: 'w' | 'wx') => writeFile(path, newKey(), { flag, mode: 0o600, flush: true });
  await mkdir(folder, { recursive: true });
  try {
    await make('wx');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
  }
  const kept = await readFile(path, 'utf8');
  if (/[^\0\s]/.test(kept)) return kept;
  // Power has failed before it was written, and anybody could sign with nothing.
  await make('w');
  return readFile(path, 'utf8');
}
