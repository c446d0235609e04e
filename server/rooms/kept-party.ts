/**
 * A running party lives in one of the threads, and in the database as it was a few seconds ago. Whoever asks it for
 * something need not know whether its thread has ended meanwhile.
 */
import type { PartyAnswer, PartyTask } from '../party/party-tasks';
import type { PartyThreads } from '../party/party-threads';
import type { Settings } from '../server-settings';
import type { Database } from '../store/database';
import { loadParty, storeParty } from './party-store';
import type { Room, RunningParty } from './room';

export interface RoomServices {
  readonly settings: Settings;
  readonly threads: PartyThreads;
  readonly database: Database;
  readonly secret: string;
}

/** So much of a party is lost at most when the server is killed. */
const KEEP_WITHIN = 5_000;

/** Nothing when the party has been closed, and when it could not be done. */
export async function askParty(
  services: RoomServices,
  { party, members }: Room,
  task: PartyTask,
): Promise<PartyAnswer | null> {
  const { threads } = services;
  if (!party?.isOpen) return null;
  try {
    if (!threads.has(party.id)) {
      party.opening ??= openStored(services, party).finally(() => {
        party.opening = undefined;
      });
      await party.opening;
      // It stands as it was a little earlier.
      for (const { link } of members) if (link) link.isDue = true;
    }
    const answer = await threads.ask(party.id, task);
    return party.isOpen ? answer : null;
  } catch (error) {
    if (party.isOpen) console.error(`Party ${party.id} has failed to ${task.what}:`, error);
    return null;
  }
}

export async function openStored({ threads, database }: RoomServices, party: RunningParty): Promise<void> {
  const stored = await loadParty(database, party.id);
  if (!stored) throw new Error('It is not stored');
  party.turn = (await threads.ask(party.id, { what: 'open', stored })).turn;
}

/** Stores what has changed, together with what still changes within a few seconds. */
export function keepSoon(services: RoomServices, room: Room): void {
  const { party } = room;
  if (party) party.keeping ??= setTimeout(() => void keepParty(services, room), KEEP_WITHIN);
}

export async function keepParty(services: RoomServices, room: Room): Promise<void> {
  const { party } = room;
  if (!party) return;
  clearTimeout(party.keeping);
  party.keeping = undefined;
  const answer = await askParty(services, room, { what: 'store' });
  if (!answer?.stored) return;
  try {
    await storeParty(services.database, room, party, answer.stored);
  } catch (error) {
    console.error(`Party ${party.id} could not be stored:`, error);
    if (party.isOpen) keepSoon(services, room);
  }
}
