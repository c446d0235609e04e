/*
 * Synthesizes the game's short sound effects and packs each one as an MP3. Every entry of a table
 * holds a `write` function that layers notes, beams and noise into an empty track, with optional
 * settings for drive and room. `makeEffect` takes an entry through one fixed chain: write, drive,
 * room, filters, levelling, packing. The exported list pairs an output path with a function that
 * runs this chain, so no sound is made until its `make` is called.
 */
import type { Asset } from '../asset';
import { packMp3 } from './mp3';
import { roomOf } from './room';
import {
  addTrack,
  emptyTrack,
  filterTrack,
  highPassFilter,
  loudnessOf,
  mastered,
  shelfFilter,
  type Track,
  trimmed,
  warm,
} from './track';
import { beam, hold, rush, strike } from './voices';

/**
 * The short sounds of the interface, the news and the battle. Those that music plays under keep to
 * the fifth and the octave of its key, so nothing rubs against it; only a battle's result is heard alone. All sounds come out equally loud, and the game's
 * own table then weighs them against each other.
 */
interface Effect {
  /**
   * Size of the empty track that `write` fills. It must leave space for the room's echo after the
   * last note, not just for the notes.
   */
  readonly seconds: number;
  /** Share and decay of the room around it. */
  readonly room?: readonly [share: number, decay: number];
  /**
   * Left out, the sound skips `warm` altogether; a 0 would do the same.
   */
  readonly drive?: number;
  readonly write: (track: Track) => void;
}

const LOUDNESS = -11;
/** Loudness is measured over the time in which the ear sums up a short sound. */
const EAR_WINDOW = 0.15;
const PHONE_FROM = 500;
/** Decibels. */
const MOST_LOST = 2;

const EFFECTS: Record<string, Effect> = {
  click: {
    seconds: 0.12,
    // Times are in seconds from the start of the effect. Mind the two units of pitch: `strike` and
    // `hold` take note numbers, where 69 is the A of 440 Hz, but `beam` takes a start and an end
    // in hertz.
    write: (t) => {
      strike(t, { at: 0, length: 0.35, pitch: 86, gain: 0.7 }, 'wood');
      beam(t, {
        at: 0,
        length: 0.05,
        gain: 0.5,
        pitch: [1500, 900],
        ratio: 2,
        bend: [0.4, 0.1],
        attack: 0.002,
      });
      // A fixed `seed` gives the same noise at each build. The numbers differ from one `rush` to
      // the next in this table, except in `captured`, where the three blows share one.
      rush(t, { at: 0, length: 0.02, gain: 0.35, band: [5000, 3000], narrow: 1, attack: 0.001, seed: 1 });
    },
  },
  'fleet-send': {
    seconds: 2.1,
    room: [0.3, 1],
    write: (t) => {
      rush(t, {
        at: 0,
        length: 1,
        gain: 0.8,
        band: [220, 2600],
        narrow: 1.3,
        attack: 0.32,
        pan: [-0.4, 0.4],
        seed: 2,
      });
      beam(t, {
        at: 0,
        length: 0.95,
        gain: 0.42,
        pitch: [74, 147],
        ratio: 0.5,
        bend: [2.2, 0.5],
        attack: 0.14,
      });
      // Notes 69 and 74 are A and D, and the beam below climbs from 74 to 147 Hz, also a D, so a
      // change of key has to be made in both units.
      strike(t, { at: 0.03, length: 0.5, pitch: 69, gain: 0.3 }, 'keys');
      strike(t, { at: 0.16, length: 0.7, pitch: 74, gain: 0.36 }, 'keys');
    },
  },
  'build-start': {
    seconds: 0.9,
    room: [0.16, 0.6],
    write: (t) => {
      strike(t, { at: 0, length: 0.5, pitch: 50, gain: 0.8 }, 'metal');
      beam(t, {
        at: 0,
        length: 0.16,
        gain: 0.9,
        pitch: [130, 55],
        ratio: 1,
        bend: [0.6, 0.1],
        attack: 0.002,
      });
      rush(t, { at: 0, length: 0.06, gain: 0.5, band: [2400, 900], narrow: 1, attack: 0.001, seed: 3 });
      beam(t, {
        at: 0.09,
        length: 0.26,
        gain: 0.16,
        pitch: [294, 440],
        ratio: 3,
        bend: [1.2, 0.6],
        attack: 0.05,
      });
      strike(t, { at: 0.34, length: 0.35, pitch: 62, gain: 0.5 }, 'metal');
    },
  },
  'build-done': {
    seconds: 2.6,
    room: [0.25, 1.1],
    write: (t) => {
      strike(t, { at: 0, length: 0.4, pitch: 57, gain: 0.45 }, 'metal');
      strike(t, { at: 0.02, length: 0.6, pitch: 69, gain: 0.5, pan: -0.2 }, 'bell');
      strike(t, { at: 0.15, length: 0.7, pitch: 74, gain: 0.6, pan: 0.2 }, 'bell');
    },
  },
  'ship-ready': {
    seconds: 2.6,
    room: [0.28, 1.1],
    write: (t) => {
      beam(t, {
        at: 0,
        length: 1.1,
        gain: 0.3,
        pitch: [55, 110],
        ratio: 0.5,
        bend: [2.5, 0.7],
        attack: 0.25,
      });
      rush(t, { at: 0, length: 0.9, gain: 0.25, band: [300, 1400], narrow: 1, attack: 0.3, seed: 4 });
      // D and A in turn, 0.1 seconds apart. The pan moves from -0.3 to 0.3 over the four steps; a
      // fifth note would continue to 0.5.
      [62, 69, 74, 81].forEach((pitch, step) => {
        strike(t, { at: step * 0.1, length: 0.65, pitch, gain: 0.42, pan: -0.3 + step * 0.2 }, 'keys');
      });
    },
  },
  colony: {
    seconds: 3.2,
    room: [0.45, 1.8],
    write: (t) => {
      const choir = {
        timbre: 'choir',
        attack: 0.28,
        release: 0.9,
        players: 3,
        spread: 0.1,
        vibrato: 0.12,
      } as const;
      for (const pitch of [50, 57, 62, 69]) hold(t, { at: 0, length: 0.95, pitch, gain: 0.17 }, choir);
      // The glass notes carry the choir's chord of D and A on upwards, entering at 0.12, 0.25,
      // 0.38 and 0.51 seconds while the choir still sounds.
      [74, 81, 86, 93].forEach((pitch, step) => {
        strike(
          t,
          { at: 0.12 + step * 0.13, length: 0.8, pitch, gain: 0.26, pan: step * 0.25 - 0.4 },
          'glass',
        );
      });
      beam(t, {
        at: 0,
        length: 0.7,
        gain: 0.35,
        pitch: [73.4, 73.4],
        ratio: 1,
        bend: [0.3, 0.1],
        attack: 0.03,
      });
    },
  },
  'year-tick': {
    seconds: 0.7,
    room: [0.2, 0.5],
    write: (t) => {
      strike(t, { at: 0, length: 0.5, pitch: 74, gain: 0.5 }, 'wood');
      strike(t, { at: 0.005, length: 0.16, pitch: 81, gain: 0.3 }, 'glass');
    },
  },
  denied: {
    seconds: 0.6,
    room: [0.1, 0.4],
    write: (t) => {
      const voice = { timbre: 'reed', attack: 0.008, release: 0.07, players: 2, spread: 0.12 } as const;
      // From 68 to 62 is a fall of six semitones, a tritone. The second note is longer and louder,
      // so the weight lies on the fall.
      hold(t, { at: 0, length: 0.07, pitch: 68, gain: 0.5 }, voice);
      hold(t, { at: 0.13, length: 0.13, pitch: 62, gain: 0.6 }, voice);
      strike(t, { at: 0, length: 0.6, pitch: 74, gain: 0.5 }, 'wood');
    },
  },
  laser: {
    seconds: 0.6,
    room: [0.14, 0.5],
    write: (t) => {
      beam(t, {
        at: 0,
        length: 0.3,
        gain: 0.7,
        pitch: [1650, 240],
        ratio: 1.5,
        bend: [2.6, 0.3],
        attack: 0.002,
        fall: 2.6,
      });
      beam(t, {
        at: 0,
        length: 0.22,
        gain: 0.4,
        pitch: [700, 110],
        ratio: 0.5,
        bend: [1.5, 0.3],
        attack: 0.002,
      });
      rush(t, { at: 0, length: 0.07, gain: 0.5, band: [7000, 2500], narrow: 1, attack: 0.001, seed: 5 });
    },
  },
  missile: {
    seconds: 1,
    room: [0.18, 0.7],
    drive: 1.3,
    write: (t) => {
      rush(t, {
        at: 0,
        length: 0.75,
        gain: 1,
        band: [500, 2600],
        narrow: 0.9,
        attack: 0.025,
        fall: 2.2,
        pan: [-0.2, 0.4],
        seed: 6,
      });
      rush(t, {
        at: 0,
        length: 0.4,
        gain: 0.9,
        band: [260, 90],
        narrow: 0.8,
        attack: 0.004,
        low: true,
        seed: 7,
      });
      beam(t, {
        at: 0.02,
        length: 0.6,
        gain: 0.22,
        pitch: [150, 420],
        ratio: 2.02,
        bend: [2, 1],
        attack: 0.05,
      });
    },
  },
  hit: {
    seconds: 0.7,
    room: [0.14, 0.5],
    drive: 1.5,
    write: (t) => {
      strike(t, { at: 0, length: 0.7, pitch: 57, gain: 0.6 }, 'metal');
      beam(t, { at: 0, length: 0.14, gain: 0.9, pitch: [220, 60], ratio: 1, bend: [1, 0.1], attack: 0.001 });
      rush(t, {
        at: 0,
        length: 0.16,
        gain: 1,
        band: [3800, 700],
        narrow: 0.8,
        attack: 0.001,
        fall: 3,
        seed: 8,
      });
    },
  },
  shield: {
    seconds: 1,
    room: [0.25, 0.7],
    write: (t) => {
      // The two beams part from the same note in different octaves: this one rises a fifth from D
      // to A, 587 to 880 Hz, and the next falls a fourth from D to A, 294 to 220 Hz.
      beam(t, {
        at: 0,
        length: 0.5,
        gain: 0.45,
        pitch: [587, 880],
        ratio: 1.41,
        bend: [3.2, 0.4],
        attack: 0.004,
        fall: 2.4,
      });
      beam(t, {
        at: 0,
        length: 0.4,
        gain: 0.35,
        pitch: [294, 220],
        ratio: 7.03,
        bend: [1.6, 0.2],
        attack: 0.003,
        pan: 0.3,
      });
      rush(t, { at: 0, length: 0.35, gain: 0.5, band: [6500, 3200], narrow: 3, attack: 0.004, seed: 9 });
      strike(t, { at: 0, length: 0.3, pitch: 86, gain: 0.14 }, 'glass');
    },
  },
  explosion: {
    seconds: 2.6,
    room: [0.25, 1.5],
    drive: 2.2,
    write: (t) => {
      beam(t, {
        at: 0,
        length: 0.9,
        gain: 1,
        pitch: [120, 32],
        ratio: 1,
        bend: [1.2, 0.1],
        attack: 0.003,
        fall: 2.4,
      });
      rush(t, {
        at: 0,
        length: 1.5,
        gain: 1.5,
        band: [1500, 90],
        narrow: 0.7,
        attack: 0.004,
        fall: 2.6,
        low: true,
        seed: 10,
      });
      rush(t, {
        at: 0,
        length: 0.25,
        gain: 1,
        band: [5000, 900],
        narrow: 0.7,
        attack: 0.001,
        fall: 3,
        seed: 11,
      });
      for (let crack = 0; crack < 14; crack++) {
        // The power of 1.6 crowds the cracks at the start and thins them out: the first two are 13
        // milliseconds apart, the last two 96, and the last falls at about 0.88 seconds.
        const at = 0.08 + (crack / 14) ** 1.6 * 0.9;
        // A scatter without random numbers that stays between -1 and 0.9. The first crack is at
        // -1, the second jumps to 0.89, and the others walk left from there to -0.37.
        const pan = ((crack * 37) % 19) / 9.5 - 1;
        // Gain and band fall with the counter, down to 0.11 and 1240 Hz at crack 13. With more
        // than 17 cracks the gain would drop below zero, so a longer loop needs smaller steps.
        rush(t, {
          at,
          length: 0.06,
          gain: 0.5 - crack * 0.03,
          band: [2800 - crack * 120, 900],
          narrow: 1.4,
          attack: 0.001,
          pan,
          seed: 20 + crack,
        });
      }
    },
  },
  win: {
    seconds: 4,
    room: [0.4, 1.8],
    write: (t) => {
      const horn = {
        timbre: 'brass',
        attack: 0.05,
        release: 0.3,
        players: 3,
        spread: 0.07,
        slide: -0.3,
        slideTime: 0.04,
      } as const;
      // Start, length and chord. The notes are D, F sharp and A, a major chord with its third, and
      // the last one adds the low 38 and is held seven times as long. `as const` keeps the rows as
      // tuples, so `at` and `length` are numbers and `chord` a list.
      const steps = [
        [0, 0.17, [50, 62, 66]],
        [0.2, 0.17, [50, 62, 69]],
        [0.4, 1.25, [38, 50, 62, 66, 69, 74]],
      ] as const;
      for (const [at, length, chord] of steps) {
        for (const pitch of chord) hold(t, { at, length, pitch, gain: 0.21 }, horn);
        beam(t, { at, length: 0.35, gain: 0.5, pitch: [110, 55], ratio: 1, bend: [0.8, 0.1], attack: 0.002 });
      }
      [78, 81, 86].forEach((pitch, step) => {
        strike(t, { at: 0.42 + step * 0.09, length: 0.8, pitch, gain: 0.13, pan: step * 0.4 - 0.4 }, 'bell');
      });
    },
  },
  lose: {
    seconds: 4.2,
    room: [0.45, 1.9],
    write: (t) => {
      const horn = {
        timbre: 'strings',
        attack: 0.09,
        release: 0.6,
        players: 3,
        spread: 0.12,
        vibrato: 0.1,
      } as const;
      // D minor, then the same shape a whole tone lower (50, 57, 65, 69 to 48, 55, 63, 67), then D
      // minor again over a low 38. The minor third, 65 and 53, sets it apart from `win`.
      const steps = [
        [0, 0.55, [50, 57, 65, 69]],
        [0.6, 0.55, [48, 55, 63, 67]],
        [1.2, 1.1, [38, 50, 53, 57, 62]],
      ] as const;
      for (const [at, length, chord] of steps)
        for (const pitch of chord) hold(t, { at, length, pitch, gain: 0.24 }, horn);
      beam(t, {
        at: 1.2,
        length: 0.9,
        gain: 0.6,
        pitch: [80, 36],
        ratio: 1,
        bend: [0.7, 0.1],
        attack: 0.004,
      });
    },
  },
  alarm: {
    seconds: 1.8,
    room: [0.22, 0.9],
    write: (t) => {
      for (let call = 0; call < 2; call++) {
        // The second call starts at 0.52, after the first has let go at 0.22 + 0.2 + 0.09 = 0.51
        // seconds. Longer notes need a wider step.
        const at = call * 0.52;
        const voice = { timbre: 'reed', attack: 0.02, release: 0.09, players: 2, spread: 0.09 } as const;
        hold(t, { at, length: 0.17, pitch: 69, gain: 0.4 }, voice);
        hold(t, { at: at + 0.22, length: 0.2, pitch: 63, gain: 0.44 }, voice);
        beam(t, { at, length: 0.4, gain: 0.5, pitch: [98, 62], ratio: 1, bend: [0.8, 0.2], attack: 0.003 });
      }
    },
  },
  mutiny: {
    seconds: 2.4,
    room: [0.3, 1.1],
    drive: 1.4,
    write: (t) => {
      // Three beats come 0.24 seconds apart and the last after only 0.12, which makes the rhythm
      // stumble. The noise alternates between left and right, and `40 + step` gives each beat its
      // own.
      [0, 0.24, 0.48, 0.6].forEach((at, step) => {
        beam(t, {
          at,
          length: 0.32,
          gain: 0.8,
          pitch: [150, 58],
          ratio: 1,
          bend: [1.4, 0.1],
          attack: 0.002,
          fall: 2.5,
        });
        rush(t, {
          at,
          length: 0.12,
          gain: 0.4,
          band: [900, 300],
          narrow: 0.8,
          attack: 0.002,
          pan: step % 2 ? 0.4 : -0.4,
          seed: 40 + step,
        });
      });
      rush(t, {
        at: 0,
        length: 1.5,
        gain: 0.55,
        band: [420, 640],
        narrow: 2.6,
        attack: 0.5,
        pan: [-0.3, 0.3],
        seed: 50,
      });
      rush(t, { at: 0.1, length: 1.4, gain: 0.4, band: [900, 1150], narrow: 4, attack: 0.5, seed: 51 });
      const growl = { timbre: 'reed', attack: 0.2, release: 0.4, players: 3, spread: 0.4 } as const;
      hold(t, { at: 0.1, length: 0.8, pitch: 39, gain: 0.26 }, growl);
      hold(t, { at: 0.1, length: 0.8, pitch: 45, gain: 0.2 }, growl);
    },
  },
  research: {
    seconds: 3,
    room: [0.4, 1.4],
    write: (t) => {
      [74, 76, 81, 86, 88].forEach((pitch, step) => {
        strike(
          t,
          { at: step * 0.085, length: 0.62, pitch, gain: 0.4 - step * 0.03, pan: step * 0.3 - 0.6 },
          'glass',
        );
      });
      hold(
        t,
        { at: 0.05, length: 0.5, pitch: 62, gain: 0.12 },
        { timbre: 'choir', attack: 0.2, release: 0.6, players: 3 },
      );
    },
  },
  artifact: {
    seconds: 4.8,
    room: [0.55, 2.2],
    write: (t) => {
      const voice = {
        timbre: 'choir',
        attack: 0.6,
        release: 0.9,
        players: 3,
        spread: 0.16,
        vibrato: 0.15,
      } as const;
      // The pitches of choir and bells are all even numbers, so they lie on one whole-tone scale,
      // which has no fifth to settle on. An odd number would break that.
      for (const pitch of [50, 58, 64, 68]) hold(t, { at: 0, length: 0.9, pitch, gain: 0.16 }, voice);
      [80, 76, 82, 86, 92].forEach((pitch, step) => {
        // The sine puts the bells at 0, 0.64, -0.53, -0.2 and 0.69, an uneven scatter that cannot
        // go beyond 0.7 to either side.
        strike(
          t,
          { at: 0.1 + step * 0.17, length: 0.9, pitch, gain: 0.22, pan: Math.sin(step * 2) * 0.7 },
          'bell',
        );
      });
      rush(t, {
        at: 0,
        length: 1.5,
        gain: 0.16,
        band: [1200, 5200],
        narrow: 5,
        attack: 0.8,
        pan: [-0.6, 0.6],
        seed: 60,
      });
    },
  },
  captured: {
    seconds: 3.2,
    room: [0.35, 1.5],
    write: (t) => {
      const horn = { timbre: 'brass', attack: 0.04, release: 0.3, players: 3, spread: 0.07 } as const;
      // Only D and A, with no third, so the chord is neither major nor minor. The blows fall at 0,
      // 0.3 and 0.46 seconds, the short second one leading into the long last.
      const steps = [
        [0, 0.22, [50, 57]],
        [0.3, 0.12, [50, 57]],
        [0.46, 0.95, [38, 50, 57, 62, 69]],
      ] as const;
      for (const [at, length, chord] of steps) {
        for (const pitch of chord) hold(t, { at, length, pitch, gain: 0.24 }, horn);
        beam(t, { at, length: 0.4, gain: 0.8, pitch: [140, 52], ratio: 1, bend: [1.2, 0.1], attack: 0.002 });
        rush(t, { at, length: 0.14, gain: 0.35, band: [1800, 500], narrow: 0.8, attack: 0.001, seed: 70 });
      }
    },
  },
  lost: {
    seconds: 3.8,
    room: [0.4, 1.8],
    drive: 1.2,
    write: (t) => {
      const horn = { timbre: 'brass', attack: 0.1, release: 0.6, players: 3, spread: 0.12 } as const;
      for (const pitch of [50, 56, 62]) hold(t, { at: 0, length: 0.5, pitch, gain: 0.2 }, horn);
      // The upper three notes are the first chord moved down a semitone, 50, 56, 62 to 49, 55, 61,
      // and they grate against the low D at 38. Spreading `horn` adds the slide to this chord
      // alone.
      for (const pitch of [38, 49, 55, 61])
        hold(t, { at: 0.6, length: 1, pitch, gain: 0.2 }, { ...horn, slide: 1, slideTime: 0.12 });
      beam(t, { at: 0, length: 0.8, gain: 0.8, pitch: [100, 38], ratio: 1, bend: [1, 0.1], attack: 0.003 });
      rush(t, {
        at: 0,
        length: 1.8,
        gain: 0.9,
        band: [500, 70],
        narrow: 0.7,
        attack: 0.01,
        low: true,
        seed: 80,
      });
    },
  },
};

/**
 * The order matters. `warm` comes before the room, so that the echo is made from the driven sound.
 * The high-pass at 32 Hz follows the room and clears the lowest rumble from both, before
 * `brighten` measures anything. `mastered` comes after the last filter because each filter changes
 * the loudness it has to set.
 */
function makeEffect({ seconds, room, drive, write }: Effect): Promise<Uint8Array> {
  const track = emptyTrack(seconds);
  write(track);
  if (drive) warm(track, drive);
  if (room) addTrack(track, roomOf(track, { decay: room[1], soft: 0.4, size: 0.7 }), room[0]);
  filterTrack(track, highPassFilter(32, 0.7));
  brighten(track);
  return packMp3(mastered(trimmed(track), LOUDNESS, EAR_WINDOW), 128);
}

/** The small loudspeaker of a phone plays no bass, and a blast must be heard on it, too. */
function brighten(track: Track): void {
  // `filterTrack` changes a track in place. The spread alone would still share the sample arrays,
  // so both channels are copied to keep this trial filter out of the real sound.
  const onPhone = { ...track, left: track.left.slice(), right: track.right.slice() };
  filterTrack(onPhone, highPassFilter(PHONE_FROM, 0.7));
  const lost = loudnessOf(track, EAR_WINDOW) - loudnessOf(onPhone, EAR_WINDOW);
  // The more a sound loses without its bass, the stronger the shelf: a loss of 8 decibels gives
  // 1.5 × (8 - 2) = 9, while a loss of 2 or less leaves the track as it is. The added loudness is
  // levelled out later by `mastered`.
  if (lost > MOST_LOST) filterTrack(track, shelfFilter(PHONE_FROM, 1.5 * (lost - MOST_LOST), 0.7));
}

/**
 * The table's key becomes the file name, so renaming an effect also renames its file and breaks
 * whatever asks for the old path.
 */
export const assets: readonly Asset[] = Object.entries(EFFECTS).map(([name, effect]) => ({
  out: `audio/sfx/${name}.mp3`,
  make: () => makeEffect(effect),
}));
