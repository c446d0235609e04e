/** Who is there: players come in, are heard one after another, lose their links, and leave or are sent away. */
import { oneByOne } from '../turns';
import type { RoomServices } from './kept-room';
import { isOpen, type Link, pingOrDrop, refuse, send } from './links';
import { tellSoon } from './party-telling';
import { hear } from './player-messages';
import { hasLivePlayer, type Member, type Room, roomState, tellAll, tellRoom } from './room';
import type { RoomMap } from './room-map';
import { noteRemoval } from './seats';
import { keepYears, stopTime } from './when-years-run';

export interface Attendance {
  /** Gives a player, who has a seat, this link. */
  attach(room: Room, member: Member, link: Link): void;
  /** Drops dead links, and before a party begins also those who stay away. */
  lookAround(): void;
  /** Stops all parties. What is still said comes again over the next link. */
  close(): void;
}

/** How long a gathering keeps the seat of a player whose phone sleeps, and how long it does without its host. */
const SEAT_WAITS = 5 * 60_000;
const HOST_WAITS = 60_000;
/** Of one link. What a flood says further stays with its sender. */
const MOST_UNHEARD = 5;
/** What a browser says when its page has closed the link by choice. */
const LEFT = [1000, 1005];

export function openAttendance(services: RoomServices, rooms: RoomMap): Attendance {
  const takeTurn = oneByOne();
  let isClosing = false;

  return {
    attach(room, member, link) {
      const old = member.link;
      member.link = link;
      member.lostAt = null;
      if (isOpen(old)) refuse(old.socket, 'replaced');
      listen(room, member, link);
      room.emptySince = null;
      keepYears(room);
      send(link, { вид: 'ты', id: member.id, код: room.code, ведущий: room.host === member });
      send(link, { вид: 'комната', ...roomState(room) });
      tellRoom(room);
      tellSoon(services, room);
      // Lost while the room was woken.
      if (!isOpen(link)) lose(room, member, link, false);
    },
    lookAround() {
      for (const room of rooms.all()) {
        for (const { link } of room.members) if (link) pingOrDrop(link);
        if (!room.party) lookAtGathering(room);
      }
    },
    close() {
      isClosing = true;
      for (const { party, members } of rooms.all()) {
        if (party) stopTime(party);
        for (const member of members) {
          member.link?.socket.pause();
          // Or players would be told that orders are done which come too late to be stored.
          member.orders.splice(1);
          // Or the others would wait for somebody who has just left.
          if (!isOpen(member.link)) member.lostAt ??= Date.now();
        }
      }
    },
  };

  function listen(room: Room, member: Member, link: Link): void {
    const { socket } = link;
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
  }

  function lose(room: Room, member: Member, link: Link, isByChoice: boolean): void {
    if (member.link !== link) return;
    member.link = null;
    member.lostAt = Date.now();
    const isGivenUp = member.greetings && !member.race;
    if (!room.party && (isByChoice || isGivenUp)) {
      remove(room, member);
      return;
    }
    if (!hasLivePlayer(room)) room.emptySince = performance.now();
    keepYears(room);
    passHostOn(room);
    tellRoom(room);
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
      rooms.close(room);
      return;
    }
    passHostOn(room);
    tellRoom(room);
  }

  function lookAtGathering(room: Room): void {
    const late = Date.now() - SEAT_WAITS;
    for (const member of room.members)
      if (member.lostAt !== null && member.lostAt < late) remove(room, member);
    if (room.members.length) passHostOn(room);
  }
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
