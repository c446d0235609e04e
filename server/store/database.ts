/**
 * The server's memory: accounts, scores and running parties. A file beside the server by default; servers that share
 * their players name one PostgreSQL instead. Statements are written so that both understand them, with `?` for values.
 */
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Settings } from '../server-settings';
import { openDatabaseFile } from './database-file';
import { openPostgres } from './postgres';

export type Statement =
  string | { readonly sql: string; readonly args: (string | number | null | Uint8Array)[] };

export interface Result {
  readonly rows: readonly Readonly<Record<string, unknown>>[];
  readonly rowsAffected: number;
}

export interface Database {
  /** The time in milliseconds, the same for all who use the database, as a part of a statement. */
  readonly clock: string;
  execute(statement: Statement): Promise<Result>;
  /** All of them or none, and beside no other list. */
  batch(statements: readonly Statement[]): Promise<Result[]>;
  close(): Promise<void>;
}

/** Steps are only ever added at the end: a database remembers how many it has taken. */
const STEPS: readonly (readonly string[])[] = [
  [
    `create table users (
      id text primary key, login text not null unique, name text not null, password text not null,
      created bigint not null)`,
    'create table sessions (key text primary key, "user" text not null, until bigint not null)',
    `create table devices (
      id text primary key, key text not null unique, "user" text not null, name text not null,
      created bigint not null, used bigint not null)`,
    'create index devices_of_user on devices ("user")',
    'create table codes (code text primary key, device text not null, "user" text, until bigint not null)',
    'create table clouds ("user" text primary key, data text not null, edition integer not null)',
    `create table scores (
      nonce text not null, "user" text not null, score bigint not null, details text not null,
      at bigint not null, verified integer not null, primary key (nonce, "user"))`,
    'create unique index scores_count_once on scores (nonce) where verified = 1',
    'create index scores_by_rank on scores (verified, score desc, at)',
    'create table parties (id text primary key, room text not null, state bytea not null, at bigint not null)',
  ],
  ['alter table codes add column used integer not null default 0'],
  [
    `create table rooms (
      code text primary key, address text not null, room text not null, state bytea, until bigint not null)`,
    'create index rooms_by_age on rooms (until)',
    // The record of a room begins with its code.
    `insert into rooms (code, address, room, state, until)
      select substr(room, 10, 4), '', room, state, at + 2592000000 from parties`,
    'drop table parties',
  ],
  ['create table secrets (name text primary key, value text not null)'],
  [
    'create table servers (id text primary key, address text not null, until bigint not null)',
    'alter table rooms add column server text references servers (id) on delete set null',
    'alter table rooms add column entry text',
    'create index rooms_of_server on rooms (server)',
  ],
  ['alter table rooms add column edition bigint not null default 0'],
  ['create index codes_by_age on codes (until)', 'create index sessions_by_age on sessions (until)'],
  // Or the list would read past every stored party.
  ['create index open_rooms on rooms (server) where entry is not null'],
  // An earlier version numbers the news of a party by it, and begins above what the clock gives.
  ['alter table rooms add column opening bigint not null default 10000'],
  ['alter table codes add column session text'],
  // When the party was last opened, as `numberOpening` counts.
  ['alter table rooms add column opened bigint not null default 0'],
];

/** The database is there, but keeps nothing that is new. */
export function isDiskFull(error: unknown): boolean {
  return /SQLITE_(FULL|IOERR)|no space left/i.test(String(error));
}

export async function openDatabase(settings: Settings): Promise<Database> {
  const database = await connectDatabase(settings);
  await prepareDatabase(database);
  return database;
}

/** Asks nothing of a database server, which may not answer yet. */
export async function connectDatabase({ dataFolder, databaseAddress }: Settings): Promise<Database> {
  if (databaseAddress) return openPostgres(databaseAddress);
  await mkdir(dataFolder, { recursive: true });
  return openDatabaseFile(pathToFileURL(join(dataFolder, 'server.db')).href);
}

export async function prepareDatabase(database: Database): Promise<void> {
  await database.batch(['create table if not exists steps (taken integer not null)']);
  const stepsTaken = async () => (await database.execute('select taken from steps')).rows.length;
  for (let taken = await stepsTaken(); taken < STEPS.length; taken = await stepsTaken()) {
    try {
      await database.batch([...STEPS[taken], `insert into steps values (${taken + 1})`]);
    } catch (error) {
      // Another server may have taken the same step at the same time.
      if ((await stepsTaken()) === taken) throw error;
    }
  }
}
