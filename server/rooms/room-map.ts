/**
 * The rooms that are open on this server, by their codes. One is here only once the database has given its code to this
 * server: what is stored under a code before may be written over somebody's party.
 */
import { randomLetters } from '../store/secrets';
import type { RoomServices } from './kept-room';
import { type Member, newRoom, type Room } from './room';
import { claimRoom, forgetRoom } from './room-store';
import { endParty } from './running-party';
import { placeForNewRoom } from './server-places';

export interface RoomMap {
  get(code: string): Room | undefined;
  all(): Room[];
  /** Makes a new room with this player in it, when there is a place for one. */
  make(host: Member): Promise<Room | 'busy'>;
  /** Takes in a room whose code the database has given to the server of this id. */
  add(room: Room, server: string): void;
  /** Nobody comes back to it: it is forgotten. */
  close(room: Room): void;
  /** It rests in the database, or goes on at another server. */
  letGo(room: Room): void;
}

const CODE_LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ';
const CODE_LENGTH = 4;

export function openRoomMap(services: Omit<RoomServices, 'letGo'>): RoomMap {
  const { database, lease, settings } = services;
  const rooms = new Map<string, Room>();
  /** Still without a code of their own. They take their places already, or a burst would pass the limits. */
  const beginning = new Set<Room>();

  return {
    get: (code) => rooms.get(code),
    all: () => [...rooms.values()],
    async make(host) {
      const { address } = host;
      const place = placeForNewRoom(address, [...rooms.values(), ...beginning], settings.mostRooms);
      if (place === 'busy') return place;
      if (place !== 'free') close(place);
      for (;;) {
        const { id } = lease;
        const code = randomLetters(CODE_LETTERS, CODE_LENGTH);
        const room = newRoom({ code, address, host, members: [host], settings: {} });
        beginning.add(room);
        try {
          if (!(await claimRoom(database, id, room))) continue;
          add(room, id);
          return room;
        } finally {
          beginning.delete(room);
        }
      }
    },
    add,
    close,
    letGo(room) {
      if (!remove(room)) return;
      if (room.party) endParty(services, room.party);
      for (const member of room.members) {
        member.link?.socket.terminate();
        // What still waits for its turn must not begin a party that nobody would end.
        member.link = null;
      }
    },
  };

  function add(room: Room, server: string): void {
    const isOurs = server === lease.id && lease.isHeld();
    if (!isOurs || rooms.has(room.code)) throw new Error('The room may be open elsewhere by now');
    rooms.set(room.code, room);
  }

  function close(room: Room): void {
    if (remove(room)) forgetRoom(database, lease.id, room.code).catch((error) => console.error(error));
  }

  /** Once let go of, it may be back as another one. */
  function remove(room: Room): boolean {
    return rooms.get(room.code) === room && rooms.delete(room.code);
  }
}
