/**
 * A WebSocket that reads only how each message begins. Hundreds of them must not take the processors from the server
 * that they measure, as unpacking every state would.
 */
import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { connect } from 'node:net';

export interface LightSocket {
  /** Bytes received so far. */
  readonly received: () => number;
  send(text: string): void;
  /** As browsers send long messages. */
  sendPacked(text: Uint8Array): void;
  /** Leaves all that still comes to the other side. */
  stopReading(): void;
  end(): void;
  /** The other side has agreed to talk. */
  readonly isOpen: () => boolean;
  readonly closed: Promise<void>;
}

const BEGINNING = 120;
const TEXT = 0x81;
const PACKED_TEXT = 0xc1;
const CLOSE = 0x88;
const MASKED = 0x80;
/** In a packed message an unpacked piece comes first: three bits and the padding, its length twice, and the text. */
const PIECE_HEAD = 5;

export async function openLightSocket(
  port: number,
  path: string,
  onMessage: (beginning: string) => void,
  /** Another of the machine's own addresses, which count as different households. */
  from?: string,
): Promise<LightSocket> {
  const stream = connect({ port, host: '127.0.0.1', localAddress: from });
  stream.setNoDelay(true);
  await once(stream, 'connect');
  const key = randomBytes(16).toString('base64');
  stream.write(
    `GET ${path} HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\n` +
      `Sec-WebSocket-Key: ${key}\r\nSec-WebSocket-Extensions: permessage-deflate\r\n\r\n`,
  );
  let waiting = Buffer.alloc(0);
  /** Of the message being received. */
  let left = 0;
  let isOpen = false;
  const closed = new Promise<void>((end) => stream.once('close', () => end()));
  stream.on('error', () => stream.destroy());
  stream.on('data', (data) => {
    const skipped = Math.min(left, data.length);
    left -= skipped;
    waiting = Buffer.concat([waiting, data.subarray(skipped)]);
    if (!isOpen) {
      const end = waiting.indexOf('\r\n\r\n');
      if (end < 0) return;
      isOpen = true;
      waiting = waiting.subarray(end + 4);
    }
    while (readFrame());
  });
  return {
    received: () => stream.bytesRead,
    end: () => stream.destroy(),
    isOpen: () => isOpen,
    closed,
    stopReading: () => stream.pause(),
    send: (text) => write(TEXT, Buffer.from(text)),
    sendPacked: (text) => write(PACKED_TEXT, text),
  };

  function write(kind: number, bytes: Uint8Array): void {
    // A mask of zeros leaves the text as it is.
    const head = Buffer.alloc(8);
    head[0] = kind;
    head[1] = MASKED | 126;
    head.writeUInt16BE(bytes.length, 2);
    stream.write(Buffer.concat([head, bytes]));
  }

  /** Answers whether there may be another one. */
  function readFrame(): boolean {
    if (waiting.length < 2) return false;
    // The other side waits for an answer, as it would get from a browser at once.
    if (waiting[0] === CLOSE) {
      stream.destroy();
      return false;
    }
    const short = waiting[1];
    const headLength = short === 127 ? 10 : short === 126 ? 4 : 2;
    if (waiting.length < headLength) return false;
    const length =
      short === 127 ? Number(waiting.readBigUInt64BE(2)) : short === 126 ? waiting.readUInt16BE(2) : short;
    const beginning = Math.min(length, BEGINNING);
    if (waiting.length < headLength + beginning) return false;
    const isPacked = (waiting[0] & 0x40) !== 0;
    const start = headLength + (isPacked ? PIECE_HEAD : 0);
    onMessage(waiting.toString('utf8', start, headLength + beginning));
    const taken = Math.min(waiting.length, headLength + length);
    left = headLength + length - taken;
    waiting = waiting.subarray(taken);
    return true;
  }
}
