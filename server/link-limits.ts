/**
 * What may come over the links of players. It is counted on its way in, before anything is done with it: bursts are
 * fine; what lasts for seconds is no player.
 */
import type { Duplex } from 'node:stream';
import type { WebSocket } from 'ws';
import { allowance, allowancesByName } from './allowances';
import type { Settings } from './server-settings';

export interface LinkLimits {
  /** Lets the links of one address in at a pace. False when too many wait already. */
  enter(address: string): Promise<boolean>;
  /** Cuts a link that floods the server. */
  watch(socket: WebSocket, stream: Duplex, address: string): void;
}

/** Clients give up a little later. */
const LONGEST_WAIT = 4000;
const BURST_SECONDS = 5;
/** Every further one of a message counts like a message. */
const BYTES = 1024;

export function linkLimits({ mostMessagesPerSecond, mostLinksOfOneAddress }: Settings): LinkLimits {
  const entries = allowancesByName(mostLinksOfOneAddress / 10, mostLinksOfOneAddress);
  /** What all links of an address may send together beyond the little that each of them always may. */
  const shared = allowancesByName(3 * mostMessagesPerSecond, 50 * mostMessagesPerSecond);

  return {
    async enter(address) {
      const own = entries(address);
      const isTurnNear = own.wait() < LONGEST_WAIT;
      if (isTurnNear) own.take(1);
      // Whoever is turned away waits too, or would only ask the faster.
      const wait = isTurnNear ? own.wait() : LONGEST_WAIT;
      if (wait) await new Promise((resolve) => setTimeout(resolve, wait));
      return isTurnNear;
    },
    watch(socket, stream, address) {
      const all = allowance(mostMessagesPerSecond, BURST_SECONDS * mostMessagesPerSecond);
      // All orders that a client sends again over a new link, and then as many as most players give.
      const always = allowance(mostMessagesPerSecond / 5, 1.25 * mostMessagesPerSecond);
      const isTooMuch = (amount: number) => {
        all.take(amount);
        const from = [always, shared(address)].find(({ left }) => left() >= amount);
        from?.take(amount);
        return !from || all.left() < 0;
      };
      const countFrames = frameCounter();
      stream.prependListener('data', (piece: Buffer) => {
        if (!isTooMuch(countFrames(piece))) return;
        socket.terminate();
        // Or all that has come with it would still be unpacked and read.
        piece.fill(0);
      });
      socket.on('message', (message: Buffer) => {
        if (isTooMuch(Math.floor(message.length / BYTES))) socket.terminate();
      });
    },
  };
}

/** Answers how many frames begin in each piece of what comes: also those that only continue one, or ask for a sign. */
function frameCounter(): (piece: Buffer) => number {
  let head: number[] = [];
  /** Of the contents of the last frame. */
  let left = 0;
  return (piece) => {
    let frames = 0;
    for (let at = 0; at < piece.length; at++) {
      if (left) {
        const skipped = Math.min(left, piece.length - at);
        left -= skipped;
        at += skipped - 1;
        continue;
      }
      if (!head.length) frames++;
      head.push(piece[at]);
      const short = head[1] & 127;
      const lengthBytes = short === 127 ? 8 : short === 126 ? 2 : 0;
      const maskBytes = head[1] & 128 ? 4 : 0;
      if (head.length < 2 + lengthBytes + maskBytes) continue;
      left = lengthBytes
        ? head.slice(2, 2 + lengthBytes).reduce((length, byte) => length * 256 + byte, 0)
        : short;
      head = [];
    }
    return frames;
  };
}
