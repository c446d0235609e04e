/**
 * What may come over the link of a player. It is counted on its way in, before anything is done with it: bursts are
 * fine; what lasts for seconds is no player.
 */
import type { Duplex } from 'node:stream';
import type { WebSocket } from 'ws';
import { type Allowance, allowance } from './allowances';

/** A player who leaves gives at once all orders that have not gone yet, one for each of hundreds of ships. */
const BURST_SECONDS = 20;
const KILOBYTE = 1024;
/** As many may come in a second as messages, but fewer at once: a few packed bytes may be many. */
const KILOBYTES_BURST_SECONDS = 5;

/** Cuts a link that floods the server. */
export function limitMessages(socket: WebSocket, stream: Duplex, mostPerSecond: number): void {
  const messages = allowance(mostPerSecond, BURST_SECONDS * mostPerSecond);
  const kilobytes = allowance(mostPerSecond, KILOBYTES_BURST_SECONDS * mostPerSecond);
  const countFrames = frameCounter();
  const isTooMuch = (of: Allowance, amount: number) => {
    of.take(amount);
    return of.left() < 0;
  };
  stream.prependListener('data', (piece: Buffer) => {
    if (!isTooMuch(messages, countFrames(piece))) return;
    socket.terminate();
    // Or all that has come with it would still be unpacked and read.
    piece.fill(0);
  });
  socket.on('message', (message: Buffer) => {
    if (isTooMuch(kilobytes, Math.floor(message.length / KILOBYTE))) socket.terminate();
  });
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
