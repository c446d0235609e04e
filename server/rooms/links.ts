/** A player's connection: sending to it, and judging it by what has come from it. */
import type { Duplex } from 'node:stream';
import type { WebSocket } from 'ws';
import type { LinkQuality, PartyStart, Refusal, ServerMessage } from '../../src/net/messages';
import type { Seat } from '../../src/rules';
import { packedFrameHead, packedMessage, unpackMessage } from '../party/packed-messages';
import { PARTY_END, type PartyTexts } from '../party/party-tasks';

export interface Link {
  readonly socket: WebSocket;
  /** What the socket itself writes to, for messages that are packed already. */
  readonly stream: Duplex;
  /** By which its client numbers its attempts to connect. They only grow. */
  readonly attempt?: number;
  /** When its client last said something. */
  heardAt: number;
  /** When anything last came over it: a browser answers pings also for a hidden page, which it wakes once a minute. */
  answeredAt: number;
  /** How far its client has been told of the party. */
  knows: 'room' | 'party' | 'end' | 'score';
  /** The party has changed since it was last told over this link. */
  isDue: boolean;
  /** The last news that have gone over it. */
  newsSent: number;
}

/** The messages that tell a player of the party, as long as it is still to be put in. */
type PartyFrame =
  Omit<PartyStart, 'состояние'> | Omit<Extract<ServerMessage, { вид: 'состояние' }>, 'данные'>;

/** Players report every five seconds. */
const POOR_AFTER = 8_000;
const DEAD_AFTER = 20_000;
/** A link that is this far behind is sent no more states until it has caught up. */
const MOST_WAITING_BYTES = 512 * 1024;
/** And one that doesn't even take the small messages is given up: its player can come back. */
const MOST_HELD_BYTES = 4 * 1024 * 1024;

export function newLink(socket: WebSocket, stream: Duplex, attempt?: number): Link {
  const now = Date.now();
  return {
    socket,
    stream,
    attempt,
    heardAt: now,
    answeredAt: now,
    knows: 'room',
    isDue: true,
    newsSent: 0,
  };
}

export function send(link: Link | null, message: ServerMessage): void {
  if (isOpen(link)) sendText(link.socket, JSON.stringify(message));
}

/** Turns a client away for good. */
export function refuse(socket: WebSocket, причина: Refusal): void {
  socket.send(JSON.stringify({ вид: 'отказ', причина } satisfies ServerMessage));
  socket.close();
}

export function sendText(socket: WebSocket, text: string | Buffer): void {
  // Packing takes its time elsewhere, and packed states would overtake it.
  if (socket.bufferedAmount < MOST_HELD_BYTES) socket.send(text, { compress: false, binary: false });
  else socket.terminate();
}

/** Sends a message one field of which is the party as this seat is told it. */
export function sendWithParty(
  link: Link | null,
  message: PartyFrame,
  field: 'состояние' | 'данные',
  { common, news }: PartyTexts,
  seat: Seat,
): void {
  if (!isOpen(link)) return;
  const { socket, stream } = link;
  const start = `${JSON.stringify(message).slice(0, -1)},"${field}":`;
  const own = news.get(seat);
  const packed = packedMessage(start, own ? [common, own] : [common], `${PARTY_END}}`);
  if (socket.extensions.includes('permessage-deflate')) {
    stream.cork();
    stream.write(packedFrameHead(packed.reduce((sum, { length }) => sum + length, 0)));
    for (const piece of packed) stream.write(piece);
    stream.uncork();
  } else {
    socket.send(unpackMessage(packed), { binary: false });
  }
}

export function qualityOf(link: Link | null): LinkQuality {
  if (!isOpen(link)) return 'нет';
  return Date.now() - link.answeredAt < POOR_AFTER && keepsUp(link) ? 'есть' : 'плохая';
}

export function isOpen(link: Link | null): link is Link {
  return link?.socket.readyState === 1;
}

export function keepsUp({ socket }: Pick<Link, 'socket'>): boolean {
  return socket.bufferedAmount < MOST_WAITING_BYTES;
}

/** The other end of a broken connection never says so. */
export function pingOrDrop({ socket, answeredAt }: Link): void {
  if (Date.now() - answeredAt > DEAD_AFTER) socket.terminate();
  else socket.ping();
}
