import { createMp3Encoder } from 'wasm-media-encoders';
import { RATE, type Track } from './track';

const FRAME = 1152;
/** The encoder answers this many samples late; a player that reads the first frame takes them off. */
const ENCODER_DELAY = 576;
/** A loop is encoded with its own end before it and its beginning behind it, so that the seam is exact. */
const LOOP_LEAD = 2 * FRAME;

/** Packs a track, telling the player exactly where it starts and ends. */
export async function packMp3(track: Track, bitrate: 96 | 128 | 160): Promise<Uint8Array> {
  const lead = track.loops ? LOOP_LEAD : 0;
  const ears = [track.left, track.right].map((side) => surrounded(side, lead));
  const encoder = await createMp3Encoder();
  encoder.configure({ sampleRate: RATE, channels: 2, bitrate });
  const parts: Uint8Array[] = [];
  for (let start = 0; start < ears[0].length; start += FRAME * 64) {
    parts.push(encoder.encode(ears.map((side) => side.slice(start, start + FRAME * 64))).slice());
  }
  parts.push(encoder.finalize().slice());
  const sound = Buffer.concat(parts);
  const frames = countFrames(sound);
  const start = ENCODER_DELAY + lead;
  const end = frames * FRAME - start - track.left.length;
  return Buffer.concat([firstFrame(sound, frames, start, end), sound]);
}

function surrounded(side: Float32Array, lead: number): Float32Array {
  const result = new Float32Array(side.length + 2 * lead);
  result.set(side.subarray(side.length - lead), 0);
  result.set(side, lead);
  result.set(side.subarray(0, lead), lead + side.length);
  return result;
}

const BITRATES = [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320];

function frameLength(header: Uint8Array, at: number): number {
  const padded = (header[at + 2] >> 1) & 1;
  return Math.floor((144000 * BITRATES[header[at + 2] >> 4]) / RATE) + padded;
}

function countFrames(sound: Uint8Array): number {
  let frames = 0;
  for (let at = 0; at + 4 <= sound.length; at += frameLength(sound, at)) frames++;
  return frames;
}

/** A silent frame that carries the number of frames and the samples to drop at both ends. */
function firstFrame(sound: Uint8Array, frames: number, start: number, end: number): Uint8Array {
  const header = Buffer.from(sound.subarray(0, 4));
  header[2] &= ~2;
  const frame = Buffer.alloc(frameLength(header, 0));
  header.copy(frame, 0);
  const info = 4 + 32;
  frame.write('Info', info, 'latin1');
  const hasFramesAndBytes = 3;
  frame.writeUInt32BE(hasFramesAndBytes, info + 4);
  frame.writeUInt32BE(frames, info + 8);
  frame.writeUInt32BE(sound.length + frame.length, info + 12);
  const encoder = info + 16;
  frame.write('LAME3.100', encoder, 'latin1');
  frame.writeUIntBE(start * 4096 + Math.max(0, Math.min(4095, end)), encoder + 21, 3);
  return frame;
}
