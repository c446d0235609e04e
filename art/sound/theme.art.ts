/*
 * Builds a looping piece of music as a stereo MP3. Chord and melody tables are plain data;
 * playChords walks the chord form, while playTunes and playAir place melodies and noise at fixed
 * bar numbers that have to agree with that form. All three write into one shared stage, whose
 * near, middle and far tracks decide how much hall a sound gets. The stage is then mixed once and
 * encoded, and the result is offered as an asset through its make function.
 */
import { type Asset, randomFrom } from '../asset';
import { packMp3 } from './mp3';
import { type Chord, eachChord, mixStage, openStage, type Piece, type Stage, sing, type Tune } from './score';
import { hold, type Note, rush, type Sustained, strike } from './voices';

/**
 * The theme: four quiet minutes over sixteen chords. It wakes from a single held tone, finds its
 * tune on the keys, passes it to a voice, climbs through the motif in the middle, and falls back to
 * the tone it began with, where the loop closes.
 */
const PIECE: Piece = { beat: 60 / 66, bars: 64 };

/**
 * Bars first, then the bass, then the tones. The order of the tones matters: their index sets the
 * pan, decides which ones the choir doubles and picks the ripple's pattern.
 */
const D9: Chord = [2, 38, 50, 57, 60, 64, 65];
const B_FLAT: Chord = [2, 34, 50, 53, 57, 60, 62];
const F_OVER_A: Chord = [2, 33, 48, 53, 57, 60, 64];
const C_OVER_G: Chord = [2, 31, 48, 52, 55, 62, 64];
const G9: Chord = [2, 31, 46, 53, 57, 62, 65];
const C9: Chord = [2, 36, 46, 52, 55, 62, 64];
const F_MAJOR: Chord = [2, 29, 48, 52, 57, 60, 64];
/**
 * Shares a two-bar slot with A_MAJOR, one bar each. Between the two, 62 falls to 61 and 57 to 55,
 * while the bass stays on 33.
 */
const A_HELD: Chord = [1, 33, 45, 52, 57, 62, 64];
const A_MAJOR: Chord = [1, 33, 45, 52, 55, 61, 64];
const E_FLAT: Chord = [2, 39, 46, 50, 55, 58, 62];
const F_STEP: Chord = [2, 41, 48, 53, 57, 60, 64];
const G_STEP: Chord = [2, 43, 50, 55, 58, 62, 65];
/**
 * Ends the form and also begins it, so the harmony does not change across the loop's seam.
 */
const DRONE: Chord = [4, 38, 50, 57, 62];

const WAKING: readonly Chord[] = [DRONE, [4, 38, 50, 57, 62, 64]];
const VERSE: readonly Chord[] = [D9, B_FLAT, F_OVER_A, C_OVER_G];
const ANSWER: readonly Chord[] = [G9, C9, F_MAJOR, A_HELD, A_MAJOR];
const CLIMB: readonly Chord[] = [E_FLAT, F_STEP, G_STEP, A_HELD, A_MAJOR];
const FAREWELL: readonly Chord[] = [B_FLAT, G9, DRONE];

/**
 * Each part must last eight bars, and the eight parts together the 64 bars of PIECE. Melody
 * entries and playAir count on this, and FULLNESS needs one value per part.
 */
const FORM: readonly (readonly Chord[])[] = [WAKING, VERSE, VERSE, ANSWER, CLIMB, VERSE, ANSWER, FAREWELL];

/**
 * Other code cuts this by position: the opening bell takes the first two notes, and TUNE takes
 * four and shortens the fifth to make room for its note on beat 8.
 */
const MOTIF: Tune = [
  [0, 1.5, 62],
  [1.5, 2.5, 69],
  [4, 1, 67],
  [5, 1, 65],
  [6, 4, 64],
];
const TUNE: Tune = [
  ...MOTIF.slice(0, 4),
  [6, 2, 64],
  [8, 1.5, 62],
  [9.5, 2.5, 70],
  [12, 1, 69],
  [13, 1, 67],
  [14, 2, 65],
  [16, 3, 72],
  [19, 1, 69],
  [20, 2, 67],
  [22, 1, 65],
  [23, 1, 67],
  [24, 4, 64],
  [28, 1, 67],
  [29, 1, 64],
  [30, 2, 62],
];
/**
 * Written for ANSWER: 74 on beat 24 meets A_HELD, and 73 on beat 28 meets A_MAJOR, an octave above
 * that chord's 62 and 61.
 */
const REPLY: Tune = [
  [0, 2, 74],
  [2, 1, 72],
  [3, 1, 70],
  [4, 3, 69],
  [7, 1, 67],
  [8, 2, 67],
  [10, 2, 72],
  [12, 2, 70],
  [14, 2, 67],
  [16, 3.5, 69],
  [20, 2, 72],
  [22, 2, 76],
  [24, 4, 74],
  [28, 4, 73],
];
/** The motif again and again, each time from a step higher. */
const STAIRS: Tune = [
  [0, 1.5, 63],
  [1.5, 2.5, 70],
  [4, 1, 69],
  [5, 1, 67],
  [6, 2, 65],
  [8, 1.5, 65],
  [9.5, 2.5, 72],
  [12, 1, 70],
  [13, 1, 69],
  [14, 2, 67],
  [16, 1.5, 67],
  [17.5, 2.5, 74],
  [20, 1, 72],
  [21, 1, 70],
  [22, 2, 69],
  [24, 1.5, 69],
  [25.5, 2.5, 76],
  [28, 1, 74],
  [29, 3, 73],
];
const UNDER: Tune = [
  [0, 4, 57],
  [4, 4, 60],
  [8, 4, 58],
  [12, 4, 62],
  [16, 4, 60],
  [20, 4, 57],
  [24, 4, 55],
  [28, 4, 57],
];

const PAD: Sustained = { timbre: 'strings', attack: 2.2, release: 3.4, players: 3, spread: 0.09 };
const CHOIR: Sustained = {
  timbre: 'choir',
  attack: 1.9,
  release: 2.8,
  players: 3,
  spread: 0.12,
  vibrato: 0.1,
};
const LOW: Sustained = { timbre: 'bass', attack: 0.5, release: 1.6 };
const VOICE: Sustained = {
  timbre: 'pipe',
  attack: 0.16,
  release: 0.9,
  players: 2,
  spread: 0.05,
  vibrato: 0.16,
  slide: -0.5,
  slideTime: 0.07,
};
const CELLO: Sustained = {
  timbre: 'strings',
  attack: 0.5,
  release: 1.1,
  players: 2,
  spread: 0.06,
  vibrato: 0.14,
};

/** How full each part of the form is, from the lone tone at both ends to the height of the climb. */
const FULLNESS = [0.42, 0.62, 0.78, 0.85, 1, 0.9, 0.8, 0.5];

function playChords(stage: Stage): void {
  eachChord(PIECE, FORM, ([bars, bass, ...tones], at, part) => {
    const full = FULLNESS[part];
    const length = bars * 4 * PIECE.beat;
    tones.forEach((pitch, voice) => {
      // Pans cycle through -0.4, 0 and 0.4, so neighbouring tones stand apart.
      hold(stage.far, { at, length, pitch, gain: 0.06 * full, pan: (voice % 3) * 0.4 - 0.4 }, PAD);
      if (part >= 3 && part <= 6 && voice > 1)
        hold(stage.far, { at, length, pitch: pitch + 12, gain: 0.034 * full }, CHOIR);
    });
    // The bass thins out less than the pad: at a fullness of 0.42 it keeps 0.6 + 0.168 = 0.768 of
    // its gain.
    hold(stage.near, { at, length, pitch: bass, gain: 0.12 * (0.6 + 0.4 * full) }, LOW);
    if (part > 0 && part < 7) ripple(stage, at, bars, tones, part);
  });
}

/** Chord tones one by one, up and down, like light on water; different in every part. */
function ripple(stage: Stage, at: number, bars: number, tones: readonly number[], part: number): void {
  // The start time is part of the seed, so a chord that returns later gets its own gaps and
  // timing.
  const random = randomFrom(part * 97 + Math.round(at * 10));
  const order = [0, 2, 4, 3, 1, 4, 2, 3];
  const quick = part === 4 || part === 5;
  const step = PIECE.beat / (quick ? 2 : 1);
  // Half a step is taken off so that a rounding error in the division cannot add a note: two bars
  // give 8 - 0.5, hence counts 0 to 7, or 16 notes when quick.
  for (let count = 0; count < (bars * 4 * PIECE.beat) / step - 0.5; count++) {
    if (!quick && random() < 0.25) continue;
    // The first modulo repeats the eight-step pattern, the second keeps the index valid for chords
    // with fewer than five tones. For D9, counts 0 and 1 give 62 and 72.
    const pitch = tones[order[count % order.length] % tones.length] + 12;
    const note: Note = {
      at: at + count * step + random() * 0.012,
      length: 0.85,
      pitch,
      gain: (quick ? 0.07 : 0.085) * (0.65 + 0.5 * random()),
      pan: Math.sin(count * 1.3) * 0.7,
    };
    strike(stage.middle, note, 'glass', 0.006);
  }
}

function playTunes(stage: Stage): void {
  // Struck notes get a fixed length in seconds, whatever the tune says; the held voice and cello
  // below keep the written lengths.
  const keys = (note: Note) => strike(stage.middle, { ...note, length: 1.15 }, 'keys', 0.004);
  const bell = (note: Note) => strike(stage.far, { ...note, length: 1.2 }, 'bell', 0.004);
  const voice = (note: Note) => hold(stage.middle, note, VOICE);
  const cello = (note: Note) => hold(stage.middle, note, CELLO);
  sing(PIECE, MOTIF.slice(0, 2), { from: 1, gain: 0.1, shift: 12, pan: -0.3 }, bell);
  sing(PIECE, MOTIF, { from: 4, gain: 0.09, shift: 12 }, bell);
  // The gain also feeds the seed in sing, so changing a volume here shifts the small delays and
  // accents of that line too.
  sing(PIECE, TUNE, { from: 8, gain: 0.2 }, keys);
  sing(PIECE, TUNE, { from: 16, gain: 0.16, shift: 12, pan: -0.15 }, keys);
  sing(PIECE, UNDER, { from: 16, gain: 0.1, pan: 0.3 }, cello);
  sing(PIECE, REPLY, { from: 24, gain: 0.115 }, voice);
  sing(PIECE, STAIRS, { from: 32, gain: 0.12 }, voice);
  sing(PIECE, STAIRS, { from: 32, gain: 0.1, shift: -12, pan: 0.25 }, cello);
  sing(PIECE, TUNE, { from: 40, gain: 0.11, shift: 12 }, voice);
  sing(PIECE, UNDER, { from: 40, gain: 0.11, pan: 0.3 }, cello);
  sing(PIECE, TUNE, { from: 40, gain: 0.07, shift: 24, pan: -0.4 }, bell);
  sing(PIECE, REPLY, { from: 48, gain: 0.17 }, keys);
  sing(PIECE, MOTIF, { from: 56, gain: 0.15 }, keys);
  sing(PIECE, MOTIF, { from: 59, gain: 0.07, shift: 12, pan: 0.4 }, bell);
}

/** Slow breaths of air between the parts, and a soft stroke far below when a new one begins. */
function playAir(stage: Stage): void {
  for (let part = 0; part < FORM.length; part++) {
    // Starts 6.4 bars into the part. For part 0 that is 23.3 seconds, and the attack of 5.6 ends
    // at 28.9, just before the next part enters at 29.1.
    const at = ((part * 8 + 6.4) % PIECE.bars) * 4 * PIECE.beat;
    rush(stage.far, {
      at,
      length: 9,
      gain: 0.035 + 0.02 * FULLNESS[part],
      band: [500, 2200],
      narrow: 2.2,
      attack: 5.6,
      pan: part % 2 ? [-0.6, 0.5] : [0.6, -0.5],
      seed: 100 + part,
    });
    // Part 0 gets no stroke, which leaves the loop's seam unmarked.
    if (part > 0)
      strike(
        stage.far,
        { at: part * 32 * PIECE.beat, length: 1.6, pitch: 38, gain: 0.12 * FULLNESS[part] },
        'bell',
        0.01,
      );
  }
}

async function makeTheme(): Promise<Uint8Array> {
  const stage = openStage(PIECE);
  playChords(stage);
  playTunes(stage);
  playAir(stage);
  // Mixing adds the tracks into one another in place, so it has to come after all the playing and
  // run only once per stage. The echo step is three quarters of a beat, about 0.68 seconds.
  return packMp3(mixStage(stage, { decay: 4.6, soft: 0.45, echo: PIECE.beat * 0.75 }), 128);
}

export const assets: readonly Asset[] = [{ out: 'audio/theme.mp3', weight: 45, make: makeTheme }];
