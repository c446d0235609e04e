/** Rooms in the database, each with its party: so a party waits for its players, whatever becomes of the server. */
import type { Database } from '../store/database';
import type { Member, Room, RunningParty } from './room';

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
const KEPT_FOR = { gathering: DAY, running: 30 * DAY, over: 3 * DAY };
/** So that nobody can push out the parties of all others. */
const SHARE_OF_ONE_ADDRESS = 0.1;
const ALL = 1_000_000_000;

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

/** Stores a new room. False when its code is in use, also by a room that is not in this server's memory. */
export async function claimRoom(database: Database, room: Room): Promise<boolean> {
  const { rowsAffected } = await database.execute({
    sql: `insert into rooms (code, address, room, state, until) values (?, ?, ?, null, ?)
      on conflict (code) do nothing`,
    args: [room.code, room.address, recordOf(room), Date.now() + KEPT_FOR.gathering],
  });
  return rowsAffected > 0;
}

export async function storeRoom(
  database: Database,
  room: Room,
  state: Uint8Array | null = null,
): Promise<void> {
  const { code, address, party } = room;
  const stage = !party ? 'gathering' : party.scores ? 'over' : 'running';
  await database.execute({
    sql: `insert into rooms (code, address, room, state, until) values (?, ?, ?, ?, ?)
      on conflict (code) do update set room = excluded.room, state = excluded.state, until = excluded.until`,
    args: [code, address, recordOf(room), state, Date.now() + KEPT_FOR[stage]],
  });
}

export async function loadRoom(database: Database, code: string): Promise<StoredRoom | null> {
  const { rows } = await database.execute({ sql: 'select room from rooms where code = ?', args: [code] });
  return rows.length ? JSON.parse(String(rows[0].room)) : null;
}

/** The party of a room, packed. */
export async function loadState(database: Database, code: string): Promise<Uint8Array | null> {
  const { rows } = await database.execute({ sql: 'select state from rooms where code = ?', args: [code] });
  return rows[0]?.state ? new Uint8Array(rows[0].state as ArrayBuffer) : null;
}

export async function forgetRoom(database: Database, code: string): Promise<void> {
  await database.execute({ sql: 'delete from rooms where code = ?', args: [code] });
}

/** Makes place when more parties are kept than may be, of all or of this address: the oldest go. */
export async function forgetOldest(database: Database, address: string, most: number): Promise<void> {
  const mostOfAddress = Math.ceil(most * SHARE_OF_ONE_ADDRESS);
  await database.batch([
    { sql: 'delete from rooms where until < ?', args: [Date.now()] },
    {
      sql: `delete from rooms where code in (
          select code from rooms where state is not null order by until desc limit ${ALL} offset ?)`,
      args: [most],
    },
    {
      sql: `delete from rooms where code in (
          select code from rooms where state is not null and address = ? order by until desc limit ${ALL} offset ?)`,
      args: [address, mostOfAddress],
    },
  ]);
}
