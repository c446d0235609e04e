/**
 * A piece of music that goes round without a seam. It comes and is decoded a part at a time: whole, its samples would
 * take 90 MB of a phone. Every part is cut out of a slightly longer stretch of the file, for a decoder needs a run-up.
 */
import { fetchSound } from './fetch-sound';
import { hear } from './speakers';

export interface Piece {
  readonly address: string;
  /** Where in the loop the next part begins, in samples of the file, and when it will be heard. */
  next: number;
  nextAt: number;
  run: Run | null;
}

/** From one start to the next stop. */
interface Run {
  readonly volume: GainNode;
  readonly parts: Set<AudioBufferSourceNode>;
  /** Whether it could be played. */
  begun: Promise<boolean>;
}

interface Loop {
  readonly frames: number;
  readonly start: number;
  readonly length: number;
}

/** How the programs that make the music pack it: in frames of one size. */
const RATE = 48_000;
const FRAME = 1152;
const FRAME_BYTES = 384;
/** The first frame is silent and tells how many follow, and how many samples at both ends are not the loop's. */
const FRAME_COUNT_AT = 44;
const TRIMS_AT = 72;

const PART = 20 * RATE;
const RUN_UP = 3;
const SOON = 0.05;
/** Time constants: what comes is there at once, what goes leaves slowly, and between them nothing sinks. */
const COMES = 0.3;
const GOES = 0.9;

export function newPiece(address: string): Piece {
  return { address, next: 0, nextAt: 0, run: null };
}

/** Goes on from where the piece stands; answers once it is heard, or that it can't be. */
export function playPiece(piece: Piece, output: GainNode): Promise<boolean> {
  if (!piece.run) {
    const volume = new GainNode(output.context, { gain: 0 });
    volume.connect(output);
    const run: Run = { volume, parts: new Set(), begun: Promise.resolve(false) };
    piece.run = run;
    piece.nextAt = 0;
    run.begun = begin(piece, run);
  }
  return piece.run.begun;
}

export function stopPiece(piece: Piece): void {
  const { run, next, nextAt } = piece;
  if (!run) return;
  const now = run.volume.context.currentTime;
  piece.run = null;
  piece.next = next - Math.round(Math.max(0, nextAt - now) * RATE);
  const { gain } = run.volume;
  // Its coming may still lie ahead.
  gain.cancelScheduledValues(now);
  gain.setTargetAtTime(0, now, GOES);
  for (const part of run.parts) part.stop(now + 6 * GOES);
}

async function begin(piece: Piece, run: Run): Promise<boolean> {
  const first = await playPart(piece, run);
  if (!first) {
    end(piece, run);
    return false;
  }
  const { gain, context } = run.volume;
  gain.setTargetAtTime(1, context.currentTime + SOON, COMES);
  void goOn(piece, run, first);
  return true;
}

/** One part always waits behind the one that is heard. */
async function goOn(piece: Piece, run: Run, first: AudioBufferSourceNode): Promise<void> {
  let heard: AudioBufferSourceNode | null = first;
  while (heard) {
    const following = await playPart(piece, run);
    if (run.parts.has(heard)) await new Promise((end) => heard!.addEventListener('ended', end));
    // What the network refused then may be had now.
    heard = following ?? (await playPart(piece, run));
  }
  end(piece, run);
}

/** The next start tries again. */
function end(piece: Piece, run: Run): void {
  if (piece.run === run) piece.run = null;
}

/** Nothing when the piece has been stopped meanwhile, or can't be had. */
async function playPart(piece: Piece, run: Run): Promise<AudioBufferSourceNode | null> {
  const { context } = run.volume;
  if (piece.run !== run) return null;
  try {
    const loop = await loopOf(piece.address);
    const from = (piece.next + loop.length) % loop.length;
    const left = loop.length - from;
    // A last part too short would leave no time to fetch the next one.
    const length = left < 1.5 * PART ? left : PART;
    const { buffer, offset } = await decodePart(piece.address, loop, from, length, context);
    if (piece.run !== run) return null;
    const part = new AudioBufferSourceNode(context, { buffer });
    part.connect(run.volume);
    part.onended = () => run.parts.delete(part);
    hear(part);
    run.parts.add(part);
    const at = Math.max(piece.nextAt, context.currentTime + SOON);
    part.start(at, offset, length / RATE);
    piece.next = from + length;
    piece.nextAt = at + length / RATE;
    return part;
  } catch {
    return null;
  }
}

/** Counted from the end of what is decoded, since some decoders drop a first frame that refers to earlier ones. */
async function decodePart(
  address: string,
  { frames, start }: Loop,
  from: number,
  length: number,
  context: BaseAudioContext,
): Promise<{ buffer: AudioBuffer; offset: number }> {
  const first = Math.max(0, Math.floor((start + from) / FRAME) - RUN_UP);
  const end = Math.min(frames, Math.ceil((start + from + length) / FRAME) + 1);
  const bytes = await fetchSound(address, (1 + first) * FRAME_BYTES, (1 + end) * FRAME_BYTES);
  const buffer = await context.decodeAudioData(bytes);
  return { buffer, offset: buffer.duration - (end * FRAME - start - from) / RATE };
}

const loops = new Map<string, Loop>();

async function loopOf(address: string): Promise<Loop> {
  const known = loops.get(address);
  if (known) return known;
  const head = new DataView(await fetchSound(address, 0, FRAME_BYTES));
  const frames = head.getUint32(FRAME_COUNT_AT);
  const trims = head.getUint32(TRIMS_AT) & 0xffffff;
  const start = trims >> 12;
  const loop = { frames, start, length: frames * FRAME - start - (trims & 0xfff) };
  loops.set(address, loop);
  return loop;
}
