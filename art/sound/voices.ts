import { randomFrom } from '../asset';
import { leftShare, put, RATE, rightShare, type Track } from './track';

/** Instruments. Times are seconds, pitches are semitones with 69 at 440 hertz. */
export interface Note {
  readonly at: number;
  readonly length: number;
  readonly pitch: number;
  /** Loudness, about 0..1. */
  readonly gain: number;
  readonly pan?: number;
}

export const hertz = (pitch: number): number => 440 * 2 ** ((pitch - 69) / 12);

/** How strong each overtone is; the first is the note itself. */
export type Timbre = (overtone: number) => number;

export const TIMBRES = {
  /** Dark strings. */
  strings: (overtone) => 1 / overtone ** 1.55,
  /** An open vowel: the overtones round the second and fifth stand out. */
  choir: (overtone) => (1 / overtone ** 1.7) * (1 + 1.6 * Math.exp(-(((overtone - 2.5) / 1.3) ** 2))),
  /** Hollow, like a low pipe. */
  pipe: (overtone) => (overtone % 2 === 1 ? 1 : 0.16) / overtone ** 1.9,
  brass: (overtone) => 1 / (1 + (overtone / 6) ** 2.4) / overtone ** 0.75,
  bass: (overtone) => 1 / overtone ** 2.1,
  reed: (overtone) => 1 / overtone ** 1.1,
} satisfies Record<string, Timbre>;

const TABLE = 2048;
const HIGHEST = 15000;
const tables = new Map<string, Float32Array>();

/** One period of the sound, without overtones that would fold back at this pitch. */
function periodOf(timbre: keyof typeof TIMBRES, pitch: number): Float32Array {
  const overtones = Math.max(1, Math.min(64, Math.floor(HIGHEST / hertz(pitch))));
  const key = `${timbre} ${overtones}`;
  const known = tables.get(key);
  if (known) return known;
  const table = new Float32Array(TABLE + 1);
  let power = 0;
  for (let overtone = 1; overtone <= overtones; overtone++) {
    const strength = TIMBRES[timbre](overtone);
    power += strength * strength;
    // Staggered phases keep the period from having one tall peak.
    const phase = overtone * overtone * 0.7;
    for (let step = 0; step <= TABLE; step++) {
      table[step] += strength * Math.sin((2 * Math.PI * overtone * step) / TABLE + phase);
    }
  }
  const scale = 1 / Math.sqrt(power);
  for (let step = 0; step <= TABLE; step++) table[step] *= scale;
  tables.set(key, table);
  return table;
}

export interface Sustained {
  readonly timbre: keyof typeof TIMBRES;
  readonly attack: number;
  readonly release: number;
  /** Copies slightly out of tune, spread between the ears. */
  readonly players?: number;
  /** How far apart they are tuned, in semitones. */
  readonly spread?: number;
  readonly vibrato?: number;
  /** Slides from this many semitones away. */
  readonly slide?: number;
  readonly slideTime?: number;
}

/** A held note that swells and fades. */
export function hold(track: Track, note: Note, voice: Sustained): void {
  const players = voice.players ?? 1;
  const table = periodOf(voice.timbre, note.pitch + Math.max(0, voice.slide ?? 0) + 1);
  const random = randomFrom(Math.round(note.at * 1000) + note.pitch * 7919 + players);
  const length = Math.round((note.length + voice.release) * RATE);
  const start = Math.round(note.at * RATE);
  for (let player = 0; player < players; player++) {
    const side = players === 1 ? 0 : (player / (players - 1)) * 2 - 1;
    const tuned = note.pitch + side * (voice.spread ?? 0.08) * (0.7 + 0.6 * random());
    const pan = Math.max(-0.95, Math.min(0.95, (note.pan ?? 0) + side * 0.75));
    const wobble = 4.6 + random();
    let phase = random() * TABLE;
    let step = 0;
    const left = (leftShare(pan) * note.gain) / Math.sqrt(players);
    const right = (rightShare(pan) * note.gain) / Math.sqrt(players);
    for (let index = 0; index < length; index++) {
      const time = index / RATE;
      if (index % 32 === 0) {
        const shake = (voice.vibrato ?? 0) * Math.min(1, time / 0.9) * Math.sin(time * wobble * 2 * Math.PI);
        const slide = (voice.slide ?? 0) * Math.exp(-time / (voice.slideTime ?? 0.1));
        step = (hertz(tuned + shake + slide) * TABLE) / RATE;
      }
      const place = phase | 0;
      const wave = table[place] + (table[place + 1] - table[place]) * (phase - place);
      const value = wave * swell(time, note.length, voice.attack, voice.release);
      put(track, start + index, value * left, value * right);
      phase += step;
      if (phase >= TABLE) phase -= TABLE;
    }
  }
}

function swell(time: number, length: number, attack: number, release: number): number {
  const rise = time < attack ? 0.5 - 0.5 * Math.cos((time / attack) * Math.PI) : 1;
  if (time <= length) return rise;
  const left = Math.max(0, 1 - (time - length) / release);
  return rise * left * left;
}

/** One ringing part of a struck thing: its pitch as a multiple, its strength and its decay in seconds. */
export type Partial3 = readonly [ratio: number, strength: number, decay: number];

export const STRUCK = {
  glass: [
    [1, 1, 1.5],
    [2.01, 0.35, 0.9],
    [3.02, 0.18, 0.5],
    [5.4, 0.1, 0.22],
    [8.2, 0.05, 0.1],
  ],
  /** A soft electric piano. */
  keys: [
    [1, 1, 1.9],
    [2, 0.42, 1.1],
    [3, 0.12, 0.6],
    [4, 0.1, 0.4],
    [7, 0.05, 0.09],
    [14.02, 0.03, 0.04],
  ],
  bell: [
    [0.5, 0.3, 2.8],
    [1, 1, 2.4],
    [1.19, 0.4, 1.5],
    [1.99, 0.5, 1.3],
    [2.74, 0.28, 0.8],
    [4.07, 0.16, 0.45],
    [6.1, 0.08, 0.2],
  ],
  metal: [
    [1, 1, 0.32],
    [1.47, 0.8, 0.25],
    [2.09, 0.7, 0.2],
    [2.56, 0.55, 0.16],
    [3.39, 0.4, 0.12],
    [4.68, 0.35, 0.08],
    [6.73, 0.25, 0.05],
  ],
  wood: [
    [1, 1, 0.07],
    [2.57, 0.5, 0.045],
    [4.95, 0.3, 0.02],
  ],
} satisfies Record<string, readonly Partial3[]>;

/** A struck note; `length` stretches or shortens its ringing. */
export function strike(track: Track, note: Note, thing: keyof typeof STRUCK, attack = 0.002): void {
  const start = Math.round(note.at * RATE);
  const base = hertz(note.pitch);
  const left = leftShare(note.pan ?? 0);
  const right = rightShare(note.pan ?? 0);
  for (const [ratio, strength, decay] of STRUCK[thing]) {
    const frequency = base * ratio;
    if (frequency > HIGHEST) continue;
    const life = decay * note.length;
    const samples = Math.round(life * 7 * RATE);
    const turn = (2 * Math.PI * frequency) / RATE;
    // A rotating pointer that shrinks at every step: far cheaper than a sine and a power per sample.
    const shrink = Math.exp(-1 / (life * RATE));
    const cos = Math.cos(turn) * shrink;
    const sin = Math.sin(turn) * shrink;
    let x = 0;
    let y = note.gain * strength;
    const rise = Math.max(1, Math.round(attack * RATE));
    for (let index = 0; index < samples; index++) {
      const value = index < rise ? (x * index) / rise : x;
      put(track, start + index, value * left, value * right);
      const next = x * cos + y * sin;
      y = y * cos - x * sin;
      x = next;
    }
  }
}

/** A quantity that moves during a sound: from one value to another, evenly to the ear. */
export type Sweep = readonly [from: number, to: number];

const swept = ([from, to]: Sweep, share: number): number => from * (to / from) ** share;

export interface Wind {
  readonly at: number;
  readonly length: number;
  readonly gain: number;
  /** Middle of the band that is let through, in hertz. */
  readonly band: Sweep;
  /** Narrowness of the band: 0.5 is a broad rush, 8 whistles. */
  readonly narrow: number;
  readonly attack: number;
  /** Higher falls off faster; 1 is a straight line. */
  readonly fall?: number;
  readonly low?: boolean;
  readonly pan?: Sweep | number;
  readonly seed: number;
}

/** Filtered noise: rushes, blasts, breath, rumble. */
export function rush(track: Track, wind: Wind): void {
  const start = Math.round(wind.at * RATE);
  const length = Math.round(wind.length * RATE);
  const pans = typeof wind.pan === 'object' ? wind.pan : ([wind.pan ?? 0, wind.pan ?? 0] as const);
  for (const ear of [-1, 1]) {
    const random = randomFrom(wind.seed * 2 + ear);
    let low = 0;
    let band = 0;
    for (let index = 0; index < length; index++) {
      const share = index / length;
      const cut = 2 * Math.sin((Math.PI * Math.min(9000, swept(wind.band, share))) / RATE);
      const damp = 1 / wind.narrow;
      const high = random() * 2 - 1 - low - damp * band;
      band += cut * high;
      low += cut * band;
      const time = index / RATE;
      const rise = time < wind.attack ? time / wind.attack : 1;
      const fall =
        Math.max(0, 1 - Math.max(0, time - wind.attack) / (wind.length - wind.attack)) ** (wind.fall ?? 2);
      const pan = Math.max(-1, Math.min(1, pans[0] + (pans[1] - pans[0]) * share + ear * 0.6));
      const value = (wind.low ? low : band * damp) * wind.gain * rise * fall;
      put(track, start + index, value * leftShare(pan), value * rightShare(pan));
    }
  }
}

export interface Beam {
  readonly at: number;
  readonly length: number;
  readonly gain: number;
  readonly pitch: Sweep;
  /** Second tone that bends the first: its pitch as a multiple, and how much it bends. */
  readonly ratio: number;
  readonly bend: Sweep;
  readonly attack: number;
  readonly fall?: number;
  readonly pan?: number;
}

/** A tone bent by another: beams, engines, sirens, sparks. Pitches in hertz. */
export function beam(track: Track, tone: Beam): void {
  const start = Math.round(tone.at * RATE);
  const length = Math.round(tone.length * RATE);
  const left = leftShare(tone.pan ?? 0) * tone.gain;
  const right = rightShare(tone.pan ?? 0) * tone.gain;
  let carrier = 0;
  let bender = 0;
  for (let index = 0; index < length; index++) {
    const share = index / length;
    const frequency = swept(tone.pitch, share);
    carrier += (2 * Math.PI * frequency) / RATE;
    bender += (2 * Math.PI * frequency * tone.ratio) / RATE;
    const time = index / RATE;
    const rise = time < tone.attack ? 0.5 - 0.5 * Math.cos((time / tone.attack) * Math.PI) : 1;
    const fall =
      Math.max(0, 1 - Math.max(0, time - tone.attack) / (tone.length - tone.attack)) ** (tone.fall ?? 2);
    const value = Math.sin(carrier + swept(tone.bend, share) * Math.sin(bender)) * rise * fall;
    put(track, start + index, value * left, value * right);
  }
}
