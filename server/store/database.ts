/**
 * The server's memory: accounts, scores and running parties. A file beside the server by default; a site that has
 * outgrown one machine names a database server instead, which speaks the same language.
 */
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { createClient, type InStatement, type ResultSet, type TransactionMode } from '@libsql/client';
import type { Settings } from '../server-settings';
import { openDatabaseFile } from './database-file';

export interface Database {
  execute(statement: InStatement): Promise<ResultSet>;
  /** All of them or none. */
  batch(statements: InStatement[], mode: TransactionMode): Promise<ResultSet[]>;
  close(): void;
}

/** Steps are only ever added at the end: a database remembers how many it has taken. */
const STEPS: readonly (readonly string[])[] = [
  [
    `create table users (
      id text primary key, login text not null unique, name text not null, password text not null,
      created integer not null)`,
    'create table sessions (key text primary key, user text not null, until integer not null)',
    `create table devices (
      id text primary key, key text not null unique, user text not null, name text not null,
      created integer not null, used integer not null)`,
    'create index devices_of_user on devices (user)',
    'create table codes (code text primary key, device text not null, user text, until integer not null)',
    'create table clouds (user text primary key, data text not null, edition integer not null)',
    `create table scores (
      nonce text not null, user text not null, score integer not null, details text not null,
      at integer not null, verified integer not null, primary key (nonce, user))`,
    'create unique index scores_count_once on scores (nonce) where verified = 1',
    'create index scores_by_rank on scores (verified, score desc, at)',
    'create table parties (id text primary key, room text not null, state blob not null, at integer not null)',
  ],
  ['alter table codes add column used integer not null default 0'],
  [
    `create table rooms (
      code text primary key, address text not null, room text not null, state blob, until integer not null)`,
    'create index rooms_by_age on rooms (until)',
    // The record of a room begins with its code.
    `insert into rooms (code, address, room, state, until)
      select substr(room, 10, 4), '', room, state, at + 2592000000 from parties`,
    'drop table parties',
  ],
];

/** For a database server that takes a question and then says nothing. Games wait for the site little longer. */
const ANSWER_WITHIN = 10_000;

export async function openDatabase(settings: Settings): Promise<Database> {
  const database = await connectDatabase(settings);
  await prepareDatabase(database, settings);
  return database;
}

/** Asks nothing of a database server, which may not answer yet. */
export async function connectDatabase({
  dataFolder,
  databaseAddress,
  databaseKey,
}: Settings): Promise<Database> {
  await mkdir(dataFolder, { recursive: true });
  const file = pathToFileURL(join(dataFolder, 'server.db')).href;
  return databaseAddress
    ? createClient({ url: databaseAddress, authToken: databaseKey, fetch: fetchInTime })
    : openDatabaseFile(file);
}

export async function prepareDatabase(database: Database, { databaseAddress }: Settings): Promise<void> {
  if (!databaseAddress) {
    await database.execute('pragma busy_timeout = 5000');
    await database.execute('pragma journal_mode = wal');
    await database.execute('pragma synchronous = normal');
  }
  await database.execute('create table if not exists steps (taken integer not null)');
  const { rows } = await database.execute('select count(*) as taken from steps');
  for (let step = Number(rows[0].taken); step < STEPS.length; step++) {
    await database.batch([...STEPS[step], `insert into steps values (${step + 1})`], 'write');
  }
}

function fetchInTime(request: Request): Promise<Response> {
  return fetch(request, { signal: AbortSignal.timeout(ANSWER_WITHIN) });
}
