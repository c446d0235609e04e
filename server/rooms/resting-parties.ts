/**
 * A party that all have left rests in the database, where it takes no place on this server, and wakes when one of its
 * players comes back: after a night as after the end of a server.
 */
import { places } from '../turns';
import { keepParty, openStored, type RoomServices } from './kept-room';
import { type Member, newRoom, type Room } from './room';
import type { RoomMap } from './room-map';
import { forgetOldest, type StoredRoom, takeRoom } from './room-store';
import { endParty, newRunningParty } from './running-party';

export interface RestingParties {
  /** The room of this code, from wherever it rests. Nothing when another server has just taken it. */
  wake(code: string, address: string): Promise<Room | null>;
  /** Lets go of the parties that all have left, once they are safely stored. */
  restAll(): Promise<void>;
}

export function openRestingParties(services: RoomServices, rooms: RoomMap): RestingParties {
  const { database, lease, settings, threads } = services;
  const waking = new Map<string, Promise<Room | null>>();
  /** Parties are opened as fast as their threads can, and no faster: what waits there holds up everything else. */
  const wakeInPlace = places(settings.partyThreads);
  let areResting = false;

  return {
    async wake(code, address) {
      const known = rooms.get(code) ?? waking.get(code);
      if (known) return known;
      // Also for whoever has come after the first, who may hang up.
      const line = { destroyed: false };
      const wakes = wakeInPlace([address, code], line, () => bringBack(code)).finally(() =>
        waking.delete(code),
      );
      waking.set(code, wakes);
      return wakes;
    },
    async restAll() {
      if (areResting) return;
      areResting = true;
      const haveRested = await Promise.all(rooms.all().filter(mayRest).map(rest));
      // Once for all of them, since every stored party is looked at.
      if (haveRested.includes(true)) {
        await forgetOldest(database, settings.mostKeptParties).catch((error) => console.error(error));
      }
      areResting = false;
    },
  };

  async function bringBack(code: string): Promise<Room | null> {
    const { id } = lease;
    const stored = await takeRoom(database, id, code);
    if (!stored) return null;
    const room = roomOf(stored);
    try {
      if (stored.party) {
        room.party = newRunningParty(services, room, stored.party);
        await openStored(services, code, room.party);
        // Whoever was there when the server ended is on the way back too.
        room.party.awaited = new Set(room.members.filter((_, seat) => stored.members[seat].lostAt == null));
      }
      rooms.add(room, id);
      return room;
    } catch (error) {
      if (room.party) endParty(services, room.party);
      throw error;
    }
  }

  async function rest(room: Room): Promise<boolean> {
    const { emptySince } = room;
    // Without a thread it stands in the database as it is.
    const isStored = !threads.has(room.party!.id) || (await keepParty(services, room));
    if (!isStored || room.emptySince !== emptySince || rooms.get(room.code) !== room) return false;
    rooms.letGo(room);
    return true;
  }
}

/** What its players ordered before they left still counts. */
function mayRest({ party, emptySince, members }: Room): boolean {
  return party !== null && emptySince !== null && members.every(({ orders }) => !orders.length);
}

/** Rooms that an earlier version has stored may lack some of this. */
function roomOf({ code, address = '', settings, removed = [], ...stored }: StoredRoom): Room {
  const now = Date.now();
  const members = stored.members.map(
    (member): Member => ({
      ...member,
      newsSeen: member.newsSeen ?? 0,
      link: null,
      lostAt: member.lostAt ?? now,
      playedAt: member.playedAt ?? member.lostAt ?? now,
      orders: [],
    }),
  );
  const host = members.find(({ id }) => id === stored.host) ?? members[0];
  return { ...newRoom({ code, address, settings, members, host }), removed };
}
