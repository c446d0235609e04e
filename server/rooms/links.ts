/** A player's connection: sending to it, and judging it by what has come from it. */
import type { WebSocket } from 'ws';
import type { LinkQuality, ServerMessage } from '../../src/net/messages';

export interface Link {
  readonly socket: WebSocket;
  heardAt: number;
  /** Has been sent the running party, and so takes what changes in it. */
  isInParty: boolean;
  /** Was sent the signed final score. */
  hasScore: boolean;
  textAskedAt: number;
}

/** Players report every five seconds. */
const POOR_AFTER = 8_000;
const DEAD_AFTER = 20_000;
/** A link that is this far behind is sent no more states until it has caught up. */
const MOST_WAITING_BYTES = 512 * 1024;

export function newLink(socket: WebSocket): Link {
  return { socket, heardAt: Date.now(), isInParty: false, hasScore: false, textAskedAt: 0 };
}

export function send(link: Link | null, message: ServerMessage): void {
  if (isOpen(link)) link.socket.send(JSON.stringify(message));
}

/** Sends a message one field of which is JSON already, since a party's text is long and written elsewhere. */
export function sendWithText(
  link: Link | null,
  message: Readonly<Record<string, unknown>>,
  field: string,
  json: Uint8Array,
): void {
  if (!isOpen(link)) return;
  const start = `${JSON.stringify(message).slice(0, -1)},"${field}":`;
  link.socket.send(Buffer.concat([Buffer.from(start), json, Buffer.from('}')]), { binary: false });
}

export function qualityOf(link: Link | null): LinkQuality {
  if (!isOpen(link)) return 'нет';
  return Date.now() - link.heardAt < POOR_AFTER && keepsUp(link) ? 'есть' : 'плохая';
}

export function isOpen(link: Link | null): link is Link {
  return link?.socket.readyState === 1;
}

export function keepsUp({ socket }: Link): boolean {
  return socket.bufferedAmount < MOST_WAITING_BYTES;
}

/** The other end of a broken connection never says so. */
export function dropIfDead(link: Link | null): void {
  if (link && Date.now() - link.heardAt > DEAD_AFTER) link.socket.terminate();
}
