/** Rooms in the database, each with its party: so a party waits for its players, whatever becomes of the server. */
import type { RoomListEntry } from '../../src/net/messages';
import { NUMBERS_OF_OPENING } from '../party/party-tasks';
import type { Database } from '../store/database';
import { isListed, listEntry, type Member, type Room, type RunningParty } from './room';

type StoredMember = Omit<Member, 'link' | 'orders'>;

/** Everything of a room that outlives the server. */
export interface StoredRoom {
  readonly code: string;
  readonly address: string;
  readonly settings: Room['settings'];
  readonly removed: Room['removed'];
  readonly members: readonly StoredMember[];
  readonly host: string;
  readonly party: Pick<RunningParty, 'id' | 'nonces' | 'turn' | 'scores'> | null;
}

const DAY = 24 * 3600_000;
/** Counted from when a room was last stored, which a running party is every few seconds. */
const KEPT_FOR = { gathering: DAY, begun: 10 * DAY, running: 30 * DAY, over: 3 * DAY };
/** In years. Whoever floods the server with parties leaves them sooner: they go before those of his neighbours. */
const JUST_BEGUN = 30;
const ALL = 1_000_000_000;
/** An earlier version counts openings in `opening`, from above this on, and has so many numbers for the news of each. */
const COUNTED_BEFORE = { above: 10_000, numbers: 1e9 };
/** Nobody plays there now. */
const RESTS = '(entry is null or server is null)';

/** Numbers this server's writes, since one that is held up on its way may arrive after a later one. */
let lastEdition = 0;

export function recordOf({ code, address, settings, removed, members, host, party }: Room): string {
  const stored: StoredRoom = {
    code,
    address,
    settings,
    removed,
    members: members.map(({ link, orders, ...rest }) => rest),
    host: host.id,
    party: party && { id: party.id, nonces: party.nonces, turn: party.turn, scores: party.scores },
  };
  return JSON.stringify(stored);
}

/** A room as the list shows it. One that is not shown may be forgotten when it is old. */
const entryOf = (room: Room) => (isListed(room) ? JSON.stringify(listEntry(room)) : null);

/** Stores a new room of this server. False when its code is in use, also by a room that is not in this server's memory. */
export async function claimRoom(database: Database, server: string, room: Room): Promise<boolean> {
  const { rowsAffected } = await database.execute({
    sql: `insert into rooms (code, address, room, state, until, server) values (?, ?, ?, null, ?, ?)
      on conflict (code) do nothing`,
    args: [room.code, room.address, recordOf(room), Date.now() + KEPT_FOR.gathering, server],
  });
  return rowsAffected > 0;
}

/** False when the room is another server's by now. A write that a later one has overtaken changes nothing. */
export async function storeRoom(
  database: Database,
  server: string,
  room: Room,
  state: Uint8Array | null = null,
): Promise<boolean> {
  const { code, party } = room;
  const stage = !party ? 'gathering' : party.scores ? 'over' : party.turn < JUST_BEGUN ? 'begun' : 'running';
  const edition = ++lastEdition;
  const { rowsAffected } = await database.execute({
    sql: `update rooms set room = ?, state = ?, until = ?, entry = ?, edition = ?
      where code = ? and server = ? and edition < ?`,
    args: [
      recordOf(room),
      state,
      Date.now() + KEPT_FOR[stage],
      entryOf(room),
      edition,
      code,
      server,
      edition,
    ],
  });
  if (rowsAffected) return true;
  const own = await database.execute({
    sql: 'select code from rooms where code = ? and server = ?',
    args: [code, server],
  });
  return own.rows.length > 0;
}

/**
 * Makes a room this server's unless it is another one's. Nothing when it is, and when there is none. However long it has
 * rested, it is no longer among the oldest, or it could be forgotten before it is stored again. Another server's
 * numbers of its writes mean nothing here.
 */
export async function takeRoom(database: Database, server: string, code: string): Promise<StoredRoom | null> {
  const { rows } = await database.execute({
    sql: `update rooms set server = ?, until = ?, edition = case when server is null then 0 else edition end
      where code = ? and (server is null or server = ?) returning room`,
    args: [server, Date.now() + KEPT_FOR.running, code, server],
  });
  return rows.length ? JSON.parse(String(rows[0].room)) : null;
}

/** The address of the server that has the room. */
export async function serverOf(database: Database, code: string): Promise<string | null> {
  const { rows } = await database.execute({
    sql: 'select servers.address from servers join rooms on rooms.server = servers.id where rooms.code = ?',
    args: [code],
  });
  return rows.length ? String(rows[0].address) : null;
}

/** The living rooms of the other servers. */
export async function roomsElsewhere(database: Database, server: string): Promise<RoomListEntry[]> {
  const { rows } = await database.execute({
    sql: 'select entry from rooms where server <> ? and entry is not null',
    args: [server],
  });
  return rows.map(({ entry }) => JSON.parse(String(entry)));
}

export async function loadRoom(database: Database, code: string): Promise<StoredRoom | null> {
  const { rows } = await database.execute({ sql: 'select room from rooms where code = ?', args: [code] });
  return rows.length ? JSON.parse(String(rows[0].room)) : null;
}

/**
 * Numbers each opening of a room's party, by whichever server. The numbers only grow. They follow the clock, by which
 * some versions number a party's news: players would get none there that has a lower number than they have seen.
 */
export async function numberOpening(database: Database, code: string): Promise<number> {
  const { above, numbers } = COUNTED_BEFORE;
  const { rows } = await database.execute({
    sql: `update rooms set opened = 1 + (select max(number) from (
          select opened as number
          union all select ${database.clock} / ${NUMBERS_OF_OPENING}
          union all select opening * ${numbers / NUMBERS_OF_OPENING} where opening > ${above}
        ) as earlier)
      where code = ? returning opened`,
    args: [code],
  });
  return Number(rows[0]?.opened);
}

/** The party of a room, packed. */
export async function loadState(database: Database, code: string): Promise<Uint8Array | null> {
  const { rows } = await database.execute({ sql: 'select state from rooms where code = ?', args: [code] });
  return rows[0]?.state ? new Uint8Array(rows[0].state as ArrayBuffer) : null;
}

export async function forgetRoom(database: Database, server: string, code: string): Promise<void> {
  await database.execute({ sql: 'delete from rooms where code = ? and server = ?', args: [code, server] });
}

/** Makes place when more parties are kept than may be: the oldest go, of those addresses that have the most. */
export async function forgetOldest(database: Database, most: number): Promise<void> {
  const now = Date.now();
  await database.batch([
    { sql: `delete from rooms where ${RESTS} and until < ?`, args: [now] },
    {
      // A bound for `until` lets the database read that in its index, and not behind each whole party.
      sql: `delete from rooms where ${RESTS} and code in (
          select code from rooms where state is not null and until >= ?
            order by row_number() over (partition by address order by until desc), until desc
            limit ${ALL} offset ?)`,
      args: [now, most],
    },
  ]);
}
