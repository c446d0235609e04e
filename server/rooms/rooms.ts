/** All rooms of the server: who comes in, who goes, and who watches the list. */
import { randomUUID } from 'node:crypto';
import type { Duplex } from 'node:stream';
import type { WebSocket } from 'ws';
import type { Refusal, RoomListEntry, WatcherMessage } from '../../src/net/messages';
import { fingerprint, randomLetters } from '../store/secrets';
import { oneByOne, places } from '../turns';
import { awaitPlayers, stopTime } from './first-year';
import { noteRemoval, refusalOf } from './guests';
import { keepGathering, keepParty, openStored, type RoomServices } from './kept-room';
import { isOpen, keepsUp, type Link, newLink, pingOrDrop, send, sendText } from './links';
import { tellSoon } from './party-telling';
import { hear } from './player-messages';
import {
  hasLivePlayer,
  isListed,
  listEntry,
  type Member,
  type Room,
  roomState,
  tellAll,
  tellRoom,
} from './room';
import { readName, readNumber } from './room-settings';
import {
  claimRoom,
  forgetOldest,
  forgetRoom,
  loadRoom,
  roomsElsewhere,
  serverOf,
  takeRoom,
} from './room-store';
import { endParty, newRunningParty } from './running-party';
import { placeForNewRoom } from './server-places';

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

interface Place {
  readonly room: Room;
  readonly member: Member;
}

const CODE_LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ';
const CODE_LENGTH = 4;
/** The database is asked for nothing else: some texts it refuses. */
const CODE = /^[A-Z]{4}$/;
/** How long a gathering keeps the seat of a player whose phone sleeps, and how long it does without its host. */
const SEAT_WAITS = 5 * 60_000;
const HOST_WAITS = 60_000;
const LOOK_AROUND_EVERY = 2_500;
const LEAST_BETWEEN_LISTS = 1_000;
/** A player silent for longer than a heartbeat has lost the link, and the newcomer with the same secret is the same. */
const SILENT_AFTER = 7_000;
/** Of one link. What a flood says further stays with its sender. */
const MOST_UNHEARD = 5;
const GOING_AWAY = 1001;
const TRY_AGAIN_LATER = 1013;
/** What a browser says when its page has closed the link by choice. */
const LEFT = [1000, 1005];

export function openRooms(given: Omit<RoomServices, 'letGo'>): Rooms {
  const services: RoomServices = { ...given, letGo };
  const { database, lease } = services;
  const rooms = new Map<string, Room>();
  /** On their way back into memory. */
  const waking = new Map<string, Promise<Room | string | null>>();
  const watchers = new Set<WebSocket>();
  /** The list of rooms, while other servers are asked for theirs. */
  let looking: Promise<string> | undefined;
  let elsewhere: readonly RoomListEntry[] = [];
  let areResting = false;
  const takeTurn = oneByOne();
  /** Parties are opened as fast as their threads can, and no faster: what waits there holds up everything else. */
  const wakeInPlace = places(services.settings.partyThreads);
  let isClosing = false;
  const { mostRooms, mostKeptParties } = services.settings;
  let listTimer: NodeJS.Timeout | undefined;
  const look = setInterval(lookAround, LOOK_AROUND_EVERY);

  return {
    async whereabouts({ query, address, version }) {
      const code = query.get('код')?.toUpperCase() ?? '';
      if (await refusalAtDoor(code, newMember(query, address))) return null;
      // Its party is opened only once the player is in: a client waits longer for that than for a link.
      if (rooms.has(code)) return null;
      // A free room waits for a server that lets its player in.
      if (query.get('версия') === version && (await takeRoom(database, lease.id, code))) return null;
      return serverOf(database, code);
    },
    async receive(socket, stream, visit) {
      socket.on('error', () => socket.terminate());
      if (visit.query.get('список') === '1') await watch(socket);
      else if (visit.query.get('версия') !== visit.version) refuse(socket, 'версия');
      else await enter(newLink(socket, stream, readNumber(visit.query.get('attempt'))), visit);
    },
    closeLinks() {
      for (const { socket } of linksNow()) socket.terminate();
    },
    letGoOfAll() {
      for (const room of [...rooms.values()]) letGo(room);
    },
    async close() {
      clearInterval(look);
      clearTimeout(listTimer);
      // What is still ordered comes again over the next link.
      isClosing = true;
      for (const { socket } of linksNow()) socket.pause();
      for (const { party, members } of rooms.values()) {
        if (party) stopTime(party);
        for (const member of members) {
          // Or players would be told that orders are done which come too late to be stored.
          member.orders.splice(1);
          // Or the others would wait for somebody who has just left.
          if (!isOpen(member.link)) member.lostAt ??= Date.now();
        }
      }
      await Promise.all([...rooms.values()].map(keep));
      for (const { party } of rooms.values()) if (party) endParty(services, party);
      for (const socket of watchers) socket.close(GOING_AWAY);
      for (const { socket } of linksNow()) socket.close(GOING_AWAY);
      rooms.clear();
    },
  };

  function linksNow(): Link[] {
    return [...rooms.values()].flatMap(({ members }) => members.flatMap(({ link }) => link ?? []));
  }

  function letGo(room: Room): void {
    if (rooms.get(room.code) !== room) return;
    rooms.delete(room.code);
    if (room.party) endParty(services, room.party);
    for (const member of room.members) {
      member.link?.socket.terminate();
      // What still waits for its turn must not begin a party that nobody would end.
      member.link = null;
    }
    tellWatchersSoon();
  }

  async function enter(link: Link, { query, address }: Visit): Promise<void> {
    const { socket } = link;
    const newcomer = newMember(query, address);
    const code = query.get('код')?.toUpperCase();
    // Nobody would hear what is said before the room is there.
    socket.pause();
    let place: Place | Refusal;
    try {
      if (code === undefined) place = await newRoom(newcomer, address);
      else {
        const refusal = await refusalAtDoor(code, newcomer);
        const seat = query.get('seat');
        const room = refusal ? null : await wake(code, address);
        if (typeof room === 'string') {
          // Another server has just taken it, and the player is led there next time.
          socket.resume();
          socket.close(TRY_AGAIN_LATER);
          return;
        }
        if (room && isOvertaken(room, newcomer, seat, link)) {
          socket.terminate();
          return;
        }
        place = refusal ?? placeIn(room, newcomer, seat);
      }
    } catch (error) {
      console.error(`A player could not enter room ${code ?? ''}:`, error);
      socket.resume();
      socket.close(TRY_AGAIN_LATER);
      return;
    }
    socket.resume();
    if (typeof place === 'string') {
      refuse(socket, place);
      return;
    }
    const { member } = place;
    // A client that has lost its link knows best how far it had heard.
    member.newsSeen = readNumber(query.get('news')) ?? member.newsSeen;
    link.newsSent = member.newsSeen;
    attach(place.room, member, link);
  }

  /** What can be told without waking a room, which would take a place on this server. */
  async function refusalAtDoor(code: string, { token }: Member): Promise<Refusal | null> {
    const room = rooms.get(code) ?? (CODE.test(code) ? await loadRoom(database, code) : null);
    if (room?.members.some((member) => member.token === token)) return null;
    if (!room) return 'noRoom';
    return room.party ? 'полно' : null;
  }

  /**
   * A bad link may deliver a request only after a later one of the same player. It must neither throw out whom that one
   * has let in, nor let the player in twice.
   */
  function isOvertaken(room: Room, newcomer: Member, seat: string | null, link: Link): boolean {
    const { attempt = Infinity } = link;
    return seatsOf(room, newcomer, seat).some(
      (each) => isOpen(each.link) && (each.link.attempt ?? 0) > attempt,
    );
  }

  function placeIn(room: Room | null, newcomer: Member, seat: string | null): Place | Refusal {
    if (!room) return 'noRoom';
    const known = returning(room, newcomer, seat);
    if (known) {
      known.address = newcomer.address;
      return { room, member: known };
    }
    const refusal = room.party ? 'полно' : refusalOf(room, newcomer);
    if (refusal) return refusal;
    room.members.push(newcomer);
    return { room, member: newcomer };
  }

  /** The seat of a player who comes back: the window's own, or else one without a link, or the one longest silent. */
  function returning(room: Room, newcomer: Member, seat: string | null): Member | undefined {
    const heard = ({ link }: Member) => (isOpen(link) ? link.heardAt : 0);
    const [first] = seatsOf(room, newcomer, seat).sort((a, b) => heard(a) - heard(b));
    const isBack = first && (room.party || first.id === seat || Date.now() - heard(first) > SILENT_AFTER);
    return isBack ? first : undefined;
  }

  /** Two windows of one browser share their secret and hold a seat each. One that names none may have held any. */
  function seatsOf({ members }: Room, { token }: Member, seat: string | null): Member[] {
    const own = members.filter((each) => each.token === token);
    const named = own.filter(({ id }) => id === seat);
    return named.length ? named : own;
  }

  function attach(room: Room, member: Member, link: Link): void {
    const old = member.link;
    const { socket } = link;
    member.link = link;
    member.lostAt = null;
    if (isOpen(old)) refuse(old.socket, 'replaced');
    // After what was said before: an order counts also when its link ends at once.
    socket.on('close', (code) =>
      takeTurn([member.address, link], () => lose(room, member, link, LEFT.includes(code))),
    );
    socket.on('pong', () => {
      link.answeredAt = Date.now();
    });
    let unheard = 0;
    socket.on('message', (data, isBinary) => {
      // Some of a flood is still read after its link has been cut.
      if (member.link !== link || !isOpen(link)) return;
      link.heardAt = link.answeredAt = Date.now();
      member.isNew = undefined;
      if (isBinary) return;
      if (++unheard === MOST_UNHEARD) socket.pause();
      takeTurn([member.address, link], () => {
        if (isClosing) return;
        // Also when it is to be closed, or its end would never be read.
        if (unheard-- === MOST_UNHEARD) socket.resume();
        if (member.link !== link) return;
        const speaker = { services, room, member, sendAway: (other: Member) => sendAway(room, other) };
        hear(speaker, String(data)).catch((error) => console.error('A message has failed:', error));
      });
    });
    if (room.emptySince !== null) {
      room.emptySince = null;
      if (room.party && !room.party.scores) awaitPlayers(room, [...room.party.awaited, member]);
    }
    send(link, { вид: 'ты', id: member.id, код: room.code, ведущий: room.host === member });
    send(link, { вид: 'комната', ...roomState(room) });
    tellRoom(room);
    tellSoon(services, room);
    tellWatchersSoon();
    // Lost while the room was woken.
    if (!isOpen(link)) lose(room, member, link, false);
  }

  function lose(room: Room, member: Member, link: Link, isByChoice: boolean): void {
    if (member.link !== link) return;
    member.link = null;
    member.lostAt = Date.now();
    // The only one may have been told the code already.
    const isGivenUp = member.isNew && room.members.length > 1;
    if (!room.party && (isByChoice || isGivenUp)) {
      remove(room, member);
      return;
    }
    if (!hasLivePlayer(room)) {
      room.emptySince = performance.now();
      if (room.party) stopTime(room.party);
    }
    passHostOn(room);
    tellRoom(room);
    tellWatchersSoon();
  }

  function sendAway(room: Room, member: Member): void {
    noteRemoval(room, member);
    send(member.link, { вид: 'выгнали' });
    remove(room, member);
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
    const { host, party } = room;
    // That a link has ended is noted a little later.
    const lostAt = host.lostAt ?? Date.now();
    const isExpected = !party && room.members.includes(host) && Date.now() - lostAt < HOST_WAITS;
    if (isOpen(host.link) || isExpected || party?.scores) return;
    const next = room.members.find(({ link }) => isOpen(link));
    if (!next) return;
    room.host = next;
    tellAll(room, { вид: 'новыйВедущий', кто: next.id, имя: next.name });
  }

  async function newRoom(host: Member, address: string): Promise<Place | Refusal> {
    const place = placeForNewRoom(address, [...rooms.values()], mostRooms);
    if (place === 'busy') return place;
    if (place !== 'free') closeRoom(place);
    for (;;) {
      const code = randomLetters(CODE_LETTERS, CODE_LENGTH);
      if (rooms.has(code)) continue;
      const room = emptyRoom({ code, address, host, members: [host], settings: {} });
      // At once, or a burst would pass the limits.
      rooms.set(code, room);
      try {
        const isClaimed = await claimRoom(database, lease.id, room);
        // All rooms may have been let go of meanwhile.
        if (isClaimed && rooms.get(code) === room) return { room, member: host };
        rooms.delete(code);
      } catch (error) {
        rooms.delete(code);
        throw error;
      }
    }
  }

  function closeRoom(room: Room): void {
    const { code } = room;
    // Once let go of, it may be back as another one.
    if (rooms.get(code) !== room) return;
    rooms.delete(code);
    tellWatchersSoon();
    forgetRoom(database, lease.id, code).catch((error) => console.error(error));
  }

  function keep(room: Room): Promise<unknown> {
    return room.party ? keepParty(services, room) : keepGathering(services, room);
  }

  function lookAround(): void {
    // Without its database nothing can be kept, and nobody is here.
    if (!lease.isHeld()) return;
    for (const room of rooms.values()) {
      for (const { link } of room.members) if (link) pingOrDrop(link);
      if (!room.party) lookAtGathering(room);
      else if (room.emptySince === null) {
        tellRoom(room);
        // Whoever was behind may have caught up.
        tellSoon(services, room);
      }
    }
    if (!areResting) void restAll();
    // Running parties grow older.
    if (watchers.size) void newestList().then(tellWatchersSoon);
  }

  /** One look at what other servers have serves all who come meanwhile. */
  function newestList(): Promise<string> {
    looking ??= roomsElsewhere(database, lease.id)
      // The list stays as it was.
      .catch(() => elsewhere)
      .then((found) => {
        elsewhere = found;
        looking = undefined;
        return listText();
      });
    return looking;
  }

  function lookAtGathering(room: Room): void {
    const late = Date.now() - SEAT_WAITS;
    for (const member of room.members)
      if (member.lostAt !== null && member.lostAt < late) remove(room, member);
    if (!room.members.length) return;
    passHostOn(room);
    tellRoom(room);
    void keepGathering(services, room);
  }

  async function watch(socket: WebSocket): Promise<void> {
    watchers.add(socket);
    socket.on('close', () => watchers.delete(socket));
    sendText(socket, await newestList());
  }

  function tellWatchersSoon(): void {
    listTimer ??= setTimeout(() => {
      listTimer = undefined;
      if (!watchers.size) return;
      // Written once for all: it is long when there are many rooms.
      const text = Buffer.from(listText());
      for (const socket of watchers) if (keepsUp({ socket })) sendText(socket, text);
    }, LEAST_BETWEEN_LISTS);
  }

  function listText(): string {
    const here = [...rooms.values()].filter(isListed).map(listEntry);
    const комнаты = [...here, ...elsewhere.filter(({ код }) => !rooms.has(код))];
    return JSON.stringify({ вид: 'список', комнаты } satisfies WatcherMessage);
  }

  /**
   * The room of this code, from wherever it rests, or the address of the server that has it. The one way in after a
   * rest as after the end of a server.
   */
  async function wake(code: string, address: string): Promise<Room | string | null> {
    const awake = rooms.get(code);
    if (awake) return awake;
    const known = waking.get(code);
    if (known) return known;
    // Also for whoever has come after the first, who may hang up.
    const line = { destroyed: false };
    const wakes = wakeInPlace([address, code], line, () => bringBack(code)).finally(() =>
      waking.delete(code),
    );
    waking.set(code, wakes);
    return wakes;
  }

  async function bringBack(code: string): Promise<Room | string | null> {
    const { id } = lease;
    const stored = await takeRoom(database, id, code);
    if (!stored) return serverOf(database, code);
    // Rooms that an earlier version has stored may lack some of this.
    const { address = '', settings, removed = [], party } = stored;
    const now = Date.now();
    const members = stored.members.map(
      (member): Member => ({
        ...member,
        newsSeen: member.newsSeen ?? 0,
        link: null,
        lostAt: member.lostAt ?? now,
        orders: [],
      }),
    );
    const host = members.find(({ id }) => id === stored.host) ?? members[0];
    const room = { ...emptyRoom({ code, address, settings, members, host }), removed };
    if (party) {
      room.party = newRunningParty(services, room, party);
      await openStored(services, code, room.party);
      // Whoever was there when the server ended is on the way back too.
      room.party.awaited = new Set(members.filter((_, i) => stored.members[i].lostAt == null));
    }
    if (id !== lease.id || !lease.isHeld()) {
      if (room.party) endParty(services, room.party);
      throw new Error('Another server may have taken it meanwhile');
    }
    rooms.set(code, room);
    return room;
  }

  /** Lets go of the parties that all have left, once they are safely stored. */
  async function restAll(): Promise<void> {
    areResting = true;
    // What they ordered before they left still counts.
    const isDone = ({ members }: Room) => members.every(({ orders }) => !orders.length);
    const left = [...rooms.values()].filter((room) => room.party && room.emptySince !== null && isDone(room));
    const haveRested = await Promise.all(left.map(rest));
    // Once for all of them, since every stored party is looked at.
    if (haveRested.includes(true)) {
      await forgetOldest(database, mostKeptParties).catch((error) => console.error(error));
    }
    areResting = false;
  }

  async function rest(room: Room): Promise<boolean> {
    const { code, emptySince } = room;
    const party = room.party!;
    // Without a thread it stands in the database as it is.
    const isStored = !services.threads.has(party.id) || (await keepParty(services, room));
    if (!isStored || room.emptySince !== emptySince || rooms.get(code) !== room) return false;
    rooms.delete(code);
    endParty(services, party);
    return true;
  }
}

function emptyRoom(known: Pick<Room, 'code' | 'address' | 'settings' | 'members' | 'host'>): Room {
  return {
    ...known,
    removed: [],
    party: null,
    emptySince: performance.now(),
    kept: { record: '', at: 0 },
    told: '',
  };
}

function newMember(query: URLSearchParams, address: string): Member {
  return {
    id: randomUUID(),
    token: fingerprint(query.get('кто') || randomUUID()),
    address,
    name: readName(query.get('имя')),
    race: '',
    spec: '',
    color: '',
    isReady: false,
    isNew: true,
    link: null,
    lostAt: null,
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
