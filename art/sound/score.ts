import { randomFrom } from '../asset';
import { echoOf, roomOf } from './room';
import {
  addTrack,
  emptyTrack,
  filterTrack,
  highPassFilter,
  mastered,
  shelfFilter,
  type Track,
  warm,
} from './track';
import type { Note } from './voices';

/**
 * Both pieces of music are written down as chords and melodies here and played by the voices. They
 * share a key (D minor) and a motif: a fifth up, then steps down.
 */
export interface Piece {
  /** Seconds per beat; four beats are a bar. */
  readonly beat: number;
  readonly bars: number;
}

/** Beat, length in beats and pitch of every note of a tune. */
export type Tune = readonly (readonly [beat: number, length: number, pitch: number])[];

/** A chord from the bass up, and how many bars it lasts. */
export type Chord = readonly [bars: number, bass: number, ...tones: number[]];

/** Calls `play` for each chord of a piece, part after part, with the seconds at which it starts. */
export function eachChord(
  { beat }: Piece,
  form: readonly (readonly Chord[])[],
  play: (chord: Chord, at: number, part: number) => void,
): void {
  let bar = 0;
  form.forEach((chords, part) => {
    for (const chord of chords) {
      play(chord, bar * 4 * beat, part);
      bar += chord[0];
    }
  });
}

export interface Playing {
  readonly from: number;
  readonly gain: number;
  readonly pan?: number;
  readonly shift?: number;
}

/** Calls `play` for each note of a tune that starts at bar `from`, as unevenly as a person would. */
export function sing(
  piece: Piece,
  tune: Tune,
  { from, gain, pan, shift = 0 }: Playing,
  play: (note: Note) => void,
): void {
  const human = randomFrom(from * 131 + Math.round(gain * 1000));
  for (const [beat, length, pitch] of tune) {
    const late = human() * 0.014;
    const touch = 0.86 + 0.28 * human();
    const start = (from * 4 + beat) * piece.beat + late;
    play({ at: start, length: length * piece.beat, pitch: pitch + shift, gain: gain * touch, pan });
  }
}

/** The instruments of a piece, grouped by how much of the hall is heard on them. */
export interface Stage {
  readonly near: Track;
  readonly middle: Track;
  readonly far: Track;
}

export function openStage({ beat, bars }: Piece): Stage {
  const seconds = beat * 4 * bars;
  return {
    near: emptyTrack(seconds, true),
    middle: emptyTrack(seconds, true),
    far: emptyTrack(seconds, true),
  };
}

export interface Hall {
  readonly decay: number;
  readonly soft: number;
  readonly echo: number;
}

/** Music stands below the effects, so that a press or a shot is always heard. */
const MUSIC_LOUDNESS = -17;

export function mixStage(stage: Stage, hall: Hall): Track {
  const { near, middle, far } = stage;
  addTrack(middle, echoOf(middle, hall.echo, 0.36), 0.7);
  const sent = { left: far.left.slice(), right: far.right.slice(), loops: true };
  addTrack(sent, middle, 0.6);
  addTrack(sent, near, 0.12);
  const room = roomOf(sent, { decay: hall.decay, soft: hall.soft });
  filterTrack(room, highPassFilter(140, 0.7));
  addTrack(near, middle);
  addTrack(near, far, 0.75);
  addTrack(near, room, 0.85);
  filterTrack(near, highPassFilter(28, 0.7));
  filterTrack(near, shelfFilter(2400, 5, 0.6));
  const loud = mastered(near, MUSIC_LOUDNESS - 3);
  warm(loud, 0.6);
  return mastered(loud, MUSIC_LOUDNESS);
}
