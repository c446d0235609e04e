/** The way to the rooms: leads each visitor to a seat, to the list of open games, or to another server. */
import type { Duplex } from 'node:stream';
import type { WebSocket } from 'ws';
import type { Refusal } from '../../src/net/messages';
import { codeFrom } from '../typed-codes';
import { openAttendance } from './attendance';
import { keepGathering, keepParty, type RoomServices } from './kept-room';
import { type Link, newLink, refuse } from './links';
import { tellSoon } from './party-telling';
import { openRestingParties } from './resting-parties';
import { type Member, type Room, tellRoom } from './room';
import { openRoomList } from './room-list';
import { openRoomMap } from './room-map';
import { readNumber } from './room-settings';
import { loadRoom, serverOf, takeRoom } from './room-store';
import { isOvertaken, newMember, refusalAtDoor, takeSeat } from './seats';

export interface Rooms {
  /** The address of the server that has the room asked for. Nothing when the visitor gets an answer here. */
  whereabouts(visit: Visit): Promise<string | null>;
  /** A new connection, with what its address says of the player. */
  receive(socket: WebSocket, stream: Duplex, visit: Visit): Promise<void>;
  /** Lets the parties stand still. Their players come back by themselves. */
  closeLinks(): void;
  /** Forgets the rooms, which other servers may have taken over. */
  letGoOfAll(): void;
  /** Stores the rooms and lets go of all. */
  close(): Promise<void>;
}

export interface Visit {
  readonly query: URLSearchParams;
  /** From where it comes. */
  readonly address: string;
  /** Of the game that this server serves now. */
  readonly version: string;
}

/** The database is asked for nothing else: some texts it refuses. */
const CODE = /^[A-Z]{4}$/;
const LOOK_AROUND_EVERY = 2_500;
const GOING_AWAY = 1001;
const TRY_AGAIN_LATER = 1013;

export function openRooms(given: Omit<RoomServices, 'letGo'>): Rooms {
  const rooms = openRoomMap(given);
  const services: RoomServices = { ...given, letGo: rooms.letGo };
  const { database, lease } = services;
  const list = openRoomList(services, rooms);
  const resting = openRestingParties(services, rooms);
  const attendance = openAttendance(services, rooms);
  const look = setInterval(lookAround, LOOK_AROUND_EVERY);

  return {
    async whereabouts({ query, address, version }) {
      const code = codeOf(query) ?? '';
      if (await refusalFor(newMember(query, address), code)) return null;
      // Its party is opened only once the player is in: a client waits longer for that than for a link.
      if (rooms.get(code)) return null;
      // A free room waits for a server that lets its player in.
      if (query.get('версия') === version && (await takeRoom(database, lease.id, code))) return null;
      return serverOf(database, code);
    },
    async receive(socket, stream, visit) {
      socket.on('error', () => socket.terminate());
      if (visit.query.get('список') === '1') await list.watch(socket);
      else if (visit.query.get('версия') !== visit.version) refuse(socket, 'версия');
      else await enter(newLink(socket, stream, readNumber(visit.query.get('attempt'))), visit);
    },
    closeLinks() {
      for (const { members } of rooms.all()) for (const { link } of members) link?.socket.terminate();
    },
    letGoOfAll() {
      for (const room of rooms.all()) rooms.letGo(room);
    },
    async close() {
      clearInterval(look);
      attendance.close();
      const keep = (room: Room) => (room.party ? keepParty : keepGathering)(services, room);
      await Promise.all(rooms.all().map(keep));
      list.close();
      for (const room of rooms.all()) {
        for (const member of room.members) {
          member.link?.socket.close(GOING_AWAY);
          member.link = null;
        }
        rooms.letGo(room);
      }
    },
  };

  async function enter(link: Link, { query, address }: Visit): Promise<void> {
    const { socket } = link;
    const newcomer = newMember(query, address);
    const code = codeOf(query);
    const seat = query.get('seat');
    // Nobody would hear what is said before the room is there.
    socket.pause();
    const room = await (code === undefined ? rooms.make(newcomer) : find(newcomer, code)).catch((error) =>
      console.error(`A player could not enter room ${code ?? ''}:`, error),
    );
    socket.resume();
    if (!room) return socket.close(TRY_AGAIN_LATER);
    if (typeof room === 'string') return refuse(socket, room);
    if (isOvertaken(room, newcomer, seat, link)) return socket.terminate();
    const member = takeSeat(room, newcomer, seat);
    if (typeof member === 'string') return refuse(socket, member);
    // A client that has lost its link knows best how far it had heard.
    member.newsSeen = readNumber(query.get('news')) ?? member.newsSeen;
    link.newsSent = member.newsSeen;
    attendance.attach(room, member, link);
  }

  /** Nothing when another server has just taken it: the player is led there next time. */
  async function find(newcomer: Member, code: string): Promise<Room | Refusal | null> {
    return (await refusalFor(newcomer, code)) ?? resting.wake(code, newcomer.address);
  }

  async function refusalFor(newcomer: Member, code: string): Promise<Refusal | null> {
    const room = rooms.get(code) ?? (CODE.test(code) ? await loadRoom(database, code) : null);
    return refusalAtDoor(room, newcomer);
  }

  function lookAround(): void {
    // Without its database nothing can be kept, and nobody is here.
    if (!lease.isHeld()) return;
    attendance.lookAround();
    for (const room of rooms.all()) {
      tellRoom(room);
      // Whoever was behind may have caught up.
      tellSoon(services, room);
      if (!room.party) void keepGathering(services, room);
    }
    void resting.restAll();
  }
}

function codeOf(query: URLSearchParams): string | undefined {
  const typed = query.get('код');
  return typed === null ? undefined : codeFrom(typed);
}
