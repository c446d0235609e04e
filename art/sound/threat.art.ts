import { type Asset, randomFrom } from '../asset';
import { packMp3 } from './mp3';
import { type Chord, eachChord, mixStage, openStage, type Piece, type Stage, sing, type Tune } from './score';
import { beam, hold, type Note, rush, type Sustained, strike } from './voices';

/**
 * The threat: the theme's key and motif at a run. Low strings beat a figure that keeps rubbing its
 * semitone, drums answer, and the motif comes back as a slow call of horns above them.
 */
const PIECE: Piece = { beat: 60 / 104, bars: 56 };

const D_MINOR: Chord = [2, 38, 50, 57, 62, 65];
const E_FLAT: Chord = [2, 39, 51, 55, 58, 63];
const B_FLAT: Chord = [2, 34, 50, 53, 58, 65];
const G_MINOR: Chord = [2, 31, 50, 55, 58, 62];
const DIMINISHED: Chord = [2, 37, 49, 52, 55, 58];
const A_SEVEN: Chord = [2, 33, 49, 52, 55, 61];

const STALK: readonly Chord[] = [D_MINOR, D_MINOR, E_FLAT, D_MINOR];
const PRESS: readonly Chord[] = [D_MINOR, B_FLAT, G_MINOR, A_SEVEN];
const STRIKE: readonly Chord[] = [G_MINOR, E_FLAT, DIMINISHED, A_SEVEN];
const FORM: readonly (readonly Chord[])[] = [STALK, PRESS, PRESS, STRIKE, STALK, PRESS, STRIKE];
/** It begins with all its force: most battles are over before the second part. */
const FULLNESS = [1, 0.85, 0.92, 1, 0.65, 0.9, 0.92];

/** Steps of the low figure in eighths, as semitones above the bass; the 1 is what frightens. */
const FIGURE = [0, 0, 12, 0, 1, 0, 12, 12];

const CALL: Tune = [
  [0, 3, 50],
  [3, 5, 57],
  [8, 2, 55],
  [10, 2, 53],
  [12, 4, 50],
  [16, 3, 50],
  [19, 5, 58],
  [24, 2, 57],
  [26, 2, 55],
  [28, 4, 49],
];
const CRY: Tune = [
  [0, 6, 70],
  [6, 2, 69],
  [8, 6, 67],
  [14, 2, 70],
  [16, 6, 67],
  [22, 2, 64],
  [24, 4, 69],
  [28, 4, 73],
];

const PAD: Sustained = {
  timbre: 'strings',
  attack: 0.9,
  release: 1.4,
  players: 3,
  spread: 0.13,
  vibrato: 0.08,
};
const BOW: Sustained = { timbre: 'reed', attack: 0.012, release: 0.08, players: 2, spread: 0.07 };
const HORN: Sustained = {
  timbre: 'brass',
  attack: 0.14,
  release: 0.6,
  players: 3,
  spread: 0.08,
  slide: -0.4,
  slideTime: 0.06,
};
const HIGH: Sustained = {
  timbre: 'strings',
  attack: 0.5,
  release: 0.9,
  players: 3,
  spread: 0.14,
  vibrato: 0.2,
};
const SUB: Sustained = { timbre: 'bass', attack: 0.02, release: 0.2 };

function playChords(stage: Stage): void {
  eachChord(PIECE, FORM, ([bars, bass, ...tones], at, part) => {
    const full = FULLNESS[part];
    const length = bars * 4 * PIECE.beat;
    for (const pitch of tones) hold(stage.far, { at, length, pitch, gain: 0.048 * full }, PAD);
    playFigure(stage, at, bars, bass, full);
  });
}

function playFigure(stage: Stage, at: number, bars: number, bass: number, full: number): void {
  const random = randomFrom(Math.round(at * 100));
  for (let step = 0; step < bars * 8; step++) {
    const start = at + (step * PIECE.beat) / 2;
    const accent = step % 8 === 0 ? 1.3 : step % 8 === 4 ? 1.15 : 0.8 + 0.15 * random();
    const pitch = bass + 12 + FIGURE[step % 8];
    hold(
      stage.near,
      { at: start, length: PIECE.beat * 0.27, pitch, gain: 0.075 * accent * full, pan: -0.2 },
      BOW,
    );
    if (step % 8 === 0 || step % 8 === 3 || step % 8 === 6) {
      hold(stage.near, { at: start, length: PIECE.beat * 0.6, pitch: bass, gain: 0.12 * full }, SUB);
    }
  }
}

function playDrums(stage: Stage): void {
  const random = randomFrom(77);
  for (let bar = 0; bar < PIECE.bars; bar++) {
    const full = FULLNESS[Math.floor(bar / 8)];
    const last = bar % 8 === 7 && bar < PIECE.bars - 1;
    const beats = full < 0.7 ? [0, 2.5] : last ? [0, 1.5, 2, 2.5, 3, 3.25, 3.5, 3.75] : [0, 1.5, 2.5, 3.5];
    for (const beat of beats) {
      const at = (bar * 4 + beat) * PIECE.beat;
      const gain = (beat === 0 ? 0.42 : 0.2 + 0.08 * random()) * full;
      beam(stage.near, {
        at,
        length: 0.42,
        gain,
        pitch: [130, 46],
        ratio: 1,
        bend: [1.3, 0.1],
        attack: 0.002,
        fall: 2.4,
      });
      rush(stage.middle, {
        at,
        length: 0.09,
        gain: gain * 0.35,
        band: [1500, 400],
        narrow: 0.8,
        attack: 0.001,
        pan: random() - 0.5,
        seed: bar * 9 + Math.round(beat * 4),
      });
    }
    // A ticking that never stops, like a clock nobody can find.
    for (let step = 0; step < 16; step++) {
      if (full < 0.7 && step % 2 === 1) continue;
      const at = (bar * 4 + step / 4) * PIECE.beat;
      const gain = (step % 4 === 2 ? 0.034 : 0.016) * full;
      strike(stage.middle, { at, length: 0.3, pitch: 98 + (step % 3), gain, pan: 0.45 }, 'wood', 0.001);
    }
  }
}

function playTunes(stage: Stage): void {
  const horn = (note: Note) => hold(stage.middle, note, HORN);
  const high = (note: Note) => hold(stage.far, note, HIGH);
  const bell = (note: Note) => strike(stage.far, { ...note, length: 0.9 }, 'bell', 0.003);
  sing(PIECE, CALL.slice(0, 5), { from: 0, gain: 0.16 }, horn);
  sing(PIECE, CALL, { from: 8, gain: 0.1 }, horn);
  sing(PIECE, CALL, { from: 16, gain: 0.12 }, horn);
  sing(PIECE, CALL, { from: 16, gain: 0.05, shift: 12, pan: 0.3 }, high);
  sing(PIECE, CRY, { from: 24, gain: 0.085 }, high);
  sing(PIECE, CRY, { from: 24, gain: 0.085, shift: -12 }, horn);
  sing(PIECE, CALL.slice(0, 5), { from: 36, gain: 0.08, shift: 24, pan: -0.3 }, bell);
  sing(PIECE, CALL, { from: 40, gain: 0.12 }, horn);
  sing(PIECE, CRY, { from: 48, gain: 0.1 }, high);
  // The horns leave its last note to the strings, and take their own up where the loop begins.
  sing(PIECE, CRY.slice(0, -1), { from: 48, gain: 0.1, shift: -12 }, horn);
  // The strings come to rest where the loop begins, so that nothing sinks there.
  sing(PIECE, [[0, 4, 74]], { from: 56, gain: 0.15 }, high);
}

/** A swell before every new part pulls into it. */
function playSwells(stage: Stage): void {
  for (let part = 1; part <= FORM.length; part++) {
    const length = PIECE.beat * 6;
    const at = part * 32 * PIECE.beat - length;
    rush(stage.far, {
      at,
      length: length * 1.08,
      // Before the loop closes there is less to pull into.
      gain: part < FORM.length ? 0.16 : 0.05,
      band: [300, 4200],
      narrow: 1.4,
      attack: length,
      fall: 1,
      seed: 300 + part,
    });
  }
}

async function makeThreat(): Promise<Uint8Array> {
  const stage = openStage(PIECE);
  playChords(stage);
  playDrums(stage);
  playTunes(stage);
  playSwells(stage);
  return packMp3(mixStage(stage, { decay: 2.4, soft: 0.5, echo: PIECE.beat * 0.75 }), 128);
}

export const assets: readonly Asset[] = [{ out: 'audio/threat.mp3', weight: 30, make: makeThreat }];
