/**
 * A running party lives in one of the threads, and in the database as it was a few seconds ago. Whoever asks it for
 * something need not know whether its thread has ended meanwhile.
 */
import type { PartyAnswer, PartyTask } from '../party/party-tasks';
import type { PartyThreads } from '../party/party-threads';
import type { ServerLease } from '../server-lease';
import type { Settings } from '../server-settings';
import type { Database } from '../store/database';
import type { Room, RunningParty } from './room';
import { loadState, numberOpening, recordOf, storeRoom } from './room-store';

export interface RoomServices {
  readonly settings: Settings;
  readonly threads: PartyThreads;
  readonly database: Database;
  readonly secret: string;
  readonly lease: ServerLease;
  /** Forgets a room that another server has taken over. */
  letGo(room: Room): void;
}

/** So much of a party is lost at most when the server is killed. */
const KEEP_WITHIN = 5_000;
/** A room in which nothing happens must not look abandoned. */
const KEEP_ANYWAY_AFTER = 3600_000;

/** Nothing when the party has been closed, and when it could not be done. */
export async function askParty(
  services: RoomServices,
  room: Room,
  task: PartyTask,
): Promise<PartyAnswer | null> {
  const { threads } = services;
  const { party } = room;
  if (!party?.isOpen) return null;
  try {
    if (!threads.has(party.id)) {
      party.opening ??= openStored(services, room.code, party).finally(() => {
        party.opening = undefined;
      });
      await party.opening;
      // It stands as it was a little earlier.
      for (const { link } of room.members) if (link) link.isDue = true;
    }
    const answer = await ask(services, party, task);
    return party.isOpen ? answer : null;
  } catch (error) {
    if (party.isOpen) console.error(`Party ${party.id} has failed to ${task.what}:`, error);
    return null;
  }
}

export async function openStored(services: RoomServices, code: string, party: RunningParty): Promise<void> {
  const opening = await numberOpening(services.database, code);
  const stored = await loadState(services.database, code);
  if (!stored) throw new Error('It is not stored');
  // Nobody would close it again.
  if (!party.isOpen) throw new Error('It has been closed');
  await ask(services, party, { what: 'open', stored, opening });
}

async function ask({ threads }: RoomServices, party: RunningParty, task: PartyTask): Promise<PartyAnswer> {
  const answer = await threads.ask(party, task);
  party.turn = answer.turn;
  party.fallen = answer.fallen;
  return answer;
}

/** Stores what has changed, together with what still changes within a few seconds. */
export function keepSoon(services: RoomServices, room: Room): void {
  const { party } = room;
  if (party) party.keeping ??= setTimeout(() => void keepParty(services, room), KEEP_WITHIN);
}

/** False when it is not stored as it stands now. */
export async function keepParty(services: RoomServices, room: Room): Promise<boolean> {
  const { party } = room;
  if (!party) return false;
  clearTimeout(party.keeping);
  party.keeping = undefined;
  const answer = await askParty(services, room, { what: 'store' });
  if (!answer?.stored) return false;
  try {
    return await store(services, room, answer.stored);
  } catch (error) {
    console.error(`Party ${party.id} could not be stored:`, error);
    if (party.isOpen) keepSoon(services, room);
    return false;
  }
}

/** For a room whose players still gather. */
export async function keepGathering(services: RoomServices, room: Room): Promise<void> {
  const record = recordOf(room);
  const { kept } = room;
  if (record === kept.record && Date.now() - kept.at < KEEP_ANYWAY_AFTER) return;
  room.kept = { record, at: Date.now() };
  try {
    await store(services, room);
  } catch (error) {
    console.error(`Room ${room.code} could not be stored:`, error);
    room.kept = kept;
  }
}

async function store(services: RoomServices, room: Room, state?: Uint8Array): Promise<boolean> {
  const { database, lease } = services;
  const isOurs = await storeRoom(database, lease.id, room, state);
  if (!isOurs) services.letGo(room);
  return isOurs;
}
