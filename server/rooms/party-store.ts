/** Running parties in the database, each with its room, so that its players find both after a restart. */
import type { Database } from '../store/database';
import type { Member, Room, RunningParty } from './room';

type StoredMember = Omit<Member, 'link' | 'orders'>;

/** Everything of a room that outlives the server. */
export interface StoredRoom {
  readonly code: string;
  /** Missing in rooms that an earlier version has stored. */
  readonly address?: string;
  readonly settings: Room['settings'];
  readonly members: readonly StoredMember[];
  readonly host: string;
  readonly party: Pick<RunningParty, 'id' | 'nonces' | 'turn' | 'scores'>;
}

export async function storeParty(
  database: Database,
  { code, address, settings, members, host }: Room,
  { id, nonces, turn, scores }: RunningParty,
  state: Uint8Array,
): Promise<void> {
  const room: StoredRoom = {
    code,
    address,
    settings,
    members: members.map(({ link, orders, ...rest }) => rest),
    host: host.id,
    party: { id, nonces, turn, scores },
  };
  await database.execute({
    sql: 'insert or replace into parties (id, room, state, at) values (?, ?, ?, ?)',
    args: [id, JSON.stringify(room), state, Date.now()],
  });
}

export async function storedRooms(database: Database): Promise<StoredRoom[]> {
  const { rows } = await database.execute('select room from parties');
  return rows.map(({ room }) => JSON.parse(String(room)) as StoredRoom);
}

export async function loadParty(database: Database, id: string): Promise<Uint8Array | null> {
  const { rows } = await database.execute({ sql: 'select state from parties where id = ?', args: [id] });
  return rows.length ? new Uint8Array(rows[0].state as ArrayBuffer) : null;
}

export async function forgetParty(database: Database, id: string): Promise<void> {
  await database.execute({ sql: 'delete from parties where id = ?', args: [id] });
}
