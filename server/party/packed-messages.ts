/**
 * Long messages packed piece by piece. Packed pieces can stand one after another in one message of a socket, so what
 * all players are told is packed once, in the party's thread, and only what is one's own is added.
 */
import { constants, deflateRawSync, inflateRawSync } from 'node:zlib';
import { PARTY_END } from './party-tasks';

/** Every piece ends on a whole byte and refers to none before it. */
const WHOLE_PIECE = { level: 1, finishFlush: constants.Z_SYNC_FLUSH };
/** The start of an empty block, whose rest the socket protocol leaves out at the end of a message. */
const END = Buffer.from([0]);
const LONGEST_UNPACKED = 65535;

const FINAL_PACKED_TEXT = 0xc1;

export function packPiece(text: string | Uint8Array): Uint8Array {
  // A copy of its own can be moved between threads.
  return Uint8Array.from(deflateRawSync(text, WHOLE_PIECE));
}

/** The pieces with some unpacked text before and after them: together the contents of one message. */
export function packedMessage(before: string, pieces: readonly Uint8Array[], after: string): Uint8Array[] {
  return [unpackedPiece(before), ...pieces, unpackedPiece(after), END];
}

/** The text of a party that is packed up to its end. */
export function unpackParty(packed: Uint8Array): string {
  return JSON.parse(inflateRawSync(packed, { finishFlush: constants.Z_SYNC_FLUSH }) + PARTY_END);
}

/** For the rare client that can't unpack. */
export function unpackMessage(message: readonly Uint8Array[]): Buffer {
  return inflateRawSync(Buffer.concat(message), { finishFlush: constants.Z_SYNC_FLUSH });
}

/** The head of a socket's frame that holds such a message as text. */
export function packedFrameHead(length: number): Buffer {
  if (length < 126) return Buffer.from([FINAL_PACKED_TEXT, length]);
  const isLong = length > 0xffff;
  const head = Buffer.alloc(isLong ? 10 : 4);
  head[0] = FINAL_PACKED_TEXT;
  head[1] = isLong ? 127 : 126;
  if (isLong) head.writeBigUInt64BE(BigInt(length), 2);
  else head.writeUInt16BE(length, 2);
  return head;
}

function unpackedPiece(text: string): Buffer {
  const bytes = Buffer.from(text);
  if (bytes.length > LONGEST_UNPACKED) return deflateRawSync(bytes, WHOLE_PIECE);
  const head = Buffer.alloc(5);
  head.writeUInt16LE(bytes.length, 1);
  head.writeUInt16LE(LONGEST_UNPACKED - bytes.length, 3);
  return Buffer.concat([head, bytes]);
}
