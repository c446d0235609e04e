/** All rooms of the server: who comes in, who goes, and who watches the list. */
import { randomUUID } from 'node:crypto';
import type { Duplex } from 'node:stream';
import type { WebSocket } from 'ws';
import type { Refusal, WatcherMessage } from '../../src/net/messages';
import { limitAttempts } from '../store/attempt-limits';
import { fingerprint, randomLetters } from '../store/secrets';
import { awaitPlayers } from './first-year';
import { keepParty, openStored, type RoomServices } from './kept-party';
import { dropIfDead, isOpen, keepsUp, type Link, newLink, send, sendText } from './links';
import { forgetParty, type StoredRoom, storedRooms } from './party-store';
import { tellSoon } from './party-telling';
import { hear } from './player-messages';
import { hasLivePlayer, listEntry, type Member, type Room, roomState, tellAll, tellRoom } from './room';
import { readName, readNumber, readRoomSettings, USUAL_SEATS } from './room-settings';
import { endParty, newRunningParty } from './running-party';

export interface Rooms {
  /** A new connection, with what its address says of the player. */
  receive(socket: WebSocket, stream: Duplex, visit: Visit): void;
  /** Stores the running parties and lets go of all. */
  close(): Promise<void>;
}

export interface Visit {
  readonly query: URLSearchParams;
  /** From where it comes. */
  readonly address: string;
  /** Of the game that this server serves now. */
  readonly version: string;
}

interface Place {
  readonly room: Room;
  readonly member: Member;
}

const CODE_LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ';
const CODE_LENGTH = 4;
const PARTY_WAITS_FOR_PLAYERS = 10 * 60_000;
const MAKING_COUNTS_FOR = 15 * 60_000;
const LOOK_AROUND_EVERY = 2_500;
const LEAST_BETWEEN_LISTS = 1_000;
/** A player silent for longer than a heartbeat has lost the link, and the newcomer with the same secret is the same. */
const SILENT_AFTER = 7_000;
const GOING_AWAY = 1001;

export async function openRooms(services: RoomServices): Promise<Rooms> {
  const rooms = new Map<string, Room>();
  const watchers = new Set<WebSocket>();
  const { mostRooms, mostRoomsOfOneAddress, mostRoomsMade } = services.settings;
  const making = limitAttempts(mostRoomsMade, MAKING_COUNTS_FOR);
  let listTimer: NodeJS.Timeout | undefined;
  await Promise.all((await storedRooms(services.database)).map(bringBack));
  const look = setInterval(lookAround, LOOK_AROUND_EVERY);

  return {
    receive(socket, stream, visit) {
      socket.on('error', () => socket.terminate());
      if (visit.query.get('список') === '1') watch(socket);
      else if (visit.query.get('версия') !== visit.version) refuse(socket, 'версия');
      else enter(newLink(socket, stream), visit);
    },
    async close() {
      clearInterval(look);
      clearTimeout(listTimer);
      for (const { party } of rooms.values()) party?.clock.stop();
      await Promise.all([...rooms.values()].map((room) => keepParty(services, room)));
      for (const { party } of rooms.values()) if (party) endParty(services, party);
      for (const socket of watchers) socket.close(GOING_AWAY);
      for (const { members } of rooms.values())
        for (const { link } of members) link?.socket.close(GOING_AWAY);
    },
  };

  function enter(link: Link, { query, address }: Visit): void {
    const newcomer = newMember(query);
    const code = query.get('код');
    const place = code === null ? newRoom(newcomer, address) : placeIn(code, newcomer, query.get('seat'));
    if (typeof place === 'string') {
      refuse(link.socket, place);
      return;
    }
    const { member } = place;
    // A client that has lost its link knows best how far it had heard.
    member.newsSeen = readNumber(query.get('news')) ?? member.newsSeen;
    link.newsSent = member.newsSeen;
    attach(place.room, member, link);
  }

  function placeIn(code: string, newcomer: Member, seat: string | null): Place | Refusal {
    const room = rooms.get(code.toUpperCase());
    if (!room) return 'noRoom';
    const known = returning(room, newcomer, seat);
    if (known) return { room, member: known };
    if (room.party || room.members.length >= (room.settings.мест ?? USUAL_SEATS)) return 'полно';
    room.members.push(newcomer);
    // The newcomer may take the place of a computer power.
    if (room.settings.мест) room.settings = readRoomSettings(room.settings, room.members);
    return { room, member: newcomer };
  }

  /**
   * The seat of a player who comes back. Two windows of one browser share their secret and hold a seat each, so it is
   * the one that the window names, or else the one without a link, or the one longest silent.
   */
  function returning({ members, party }: Room, { token }: Member, seat: string | null): Member | undefined {
    const own = members.filter((each) => each.token === token);
    const named = own.find(({ id }) => id === seat);
    if (named) return named;
    const heard = ({ link }: Member) => (isOpen(link) ? link.heardAt : 0);
    const [first] = own.sort((a, b) => heard(a) - heard(b));
    return first && (party || Date.now() - heard(first) > SILENT_AFTER) ? first : undefined;
  }

  function attach(room: Room, member: Member, link: Link): void {
    const old = member.link;
    const { socket } = link;
    member.link = link;
    room.emptySince = null;
    if (isOpen(old)) refuse(old.socket, 'replaced');
    socket.on('close', () => lose(room, member, link));
    socket.on('message', (data, isBinary) => {
      if (member.link !== link) return;
      link.heardAt = Date.now();
      if (isBinary) return;
      const speaker = { services, room, member, remove: (other: Member) => remove(room, other) };
      hear(speaker, String(data)).catch((error) => console.error('A message has failed:', error));
    });
    send(link, { вид: 'ты', id: member.id, код: room.code, ведущий: room.host === member });
    send(link, { вид: 'комната', ...roomState(room) });
    tellRoom(room);
    tellSoon(services, room);
    tellWatchersSoon();
  }

  function lose(room: Room, member: Member, link: Link): void {
    if (member.link !== link) return;
    member.link = null;
    if (!room.party) {
      remove(room, member);
      return;
    }
    if (!hasLivePlayer(room)) room.emptySince = Date.now();
    passHostOn(room);
    tellRoom(room);
    tellWatchersSoon();
  }

  function remove(room: Room, member: Member): void {
    const { link } = member;
    member.link = null;
    link?.socket.close();
    room.members = room.members.filter((other) => other !== member);
    if (!room.members.length) {
      closeRoom(room);
      return;
    }
    passHostOn(room);
    tellRoom(room);
    tellWatchersSoon();
  }

  function passHostOn(room: Room): void {
    if (isOpen(room.host.link) || room.party?.scores) return;
    const next = room.members.find(({ link }) => isOpen(link));
    if (!next) return;
    room.host = next;
    tellAll(room, { вид: 'новыйВедущий', кто: next.id, имя: next.name });
  }

  function newRoom(host: Member, address: string): Place | Refusal {
    const held = [...rooms.values()].filter((room) => room.address === address);
    if (held.length >= mostRoomsOfOneAddress || !making.try(address)) return 'tooMany';
    if (rooms.size >= mostRooms) return 'busy';
    let code: string;
    do code = randomLetters(CODE_LETTERS, CODE_LENGTH);
    while (rooms.has(code));
    const room: Room = {
      code,
      address,
      host,
      members: [host],
      settings: {},
      party: null,
      emptySince: null,
      told: '',
    };
    rooms.set(code, room);
    return { room, member: host };
  }

  function closeRoom(room: Room): void {
    rooms.delete(room.code);
    tellWatchersSoon();
    if (!room.party) return;
    endParty(services, room.party);
    forgetParty(services.database, room.party.id).catch((error) => console.error(error));
  }

  function lookAround(): void {
    const late = Date.now() - PARTY_WAITS_FOR_PLAYERS;
    for (const room of rooms.values()) {
      for (const { link } of room.members) dropIfDead(link);
      if (room.emptySince !== null && room.emptySince < late) closeRoom(room);
      else tellRoom(room);
      // Whoever was behind may have caught up.
      tellSoon(services, room);
    }
    // Running parties grow older.
    if (watchers.size) tellWatchersSoon();
  }

  function watch(socket: WebSocket): void {
    watchers.add(socket);
    socket.on('close', () => watchers.delete(socket));
    sendText(socket, listText());
  }

  function tellWatchersSoon(): void {
    listTimer ??= setTimeout(() => {
      listTimer = undefined;
      if (!watchers.size) return;
      const text = listText();
      for (const socket of watchers) if (keepsUp({ socket })) sendText(socket, text);
    }, LEAST_BETWEEN_LISTS);
  }

  function listText(): string {
    const комнаты = [...rooms.values()].filter(hasLivePlayer).map(listEntry);
    return JSON.stringify({ вид: 'список', комнаты } satisfies WatcherMessage);
  }

  async function bringBack({
    code,
    address = '',
    settings,
    members,
    host,
    party,
  }: StoredRoom): Promise<void> {
    const seated = members.map(
      (member): Member => ({
        ...member,
        newsSeen: member.newsSeen ?? 0,
        link: null,
        orders: [],
      }),
    );
    const room: Room = {
      code,
      address,
      settings,
      members: seated,
      host: seated.find(({ id }) => id === host) ?? seated[0],
      party: null,
      emptySince: Date.now(),
      told: '',
    };
    room.party = newRunningParty(services, room, party);
    try {
      await openStored(services, room.party);
      room.party.isOpen = true;
      rooms.set(code, room);
      if (!party.scores) awaitPlayers(room);
    } catch (error) {
      console.error(`The party of room ${code} could not be brought back:`, error);
    }
  }
}

function newMember(query: URLSearchParams): Member {
  return {
    id: randomUUID(),
    token: fingerprint(query.get('кто') || randomUUID()),
    name: readName(query.get('имя')),
    race: '',
    spec: '',
    color: '',
    isReady: false,
    link: null,
    account: null,
    orders: [],
    newsSeen: 0,
    pauseSpent: 0,
  };
}

function refuse(socket: WebSocket, причина: Refusal): void {
  socket.send(JSON.stringify({ вид: 'отказ', причина }));
  socket.close();
}
