import { emptyTrack, RATE, type Track } from './track';

export interface Room {
  /** Seconds until an echo has died away by 60 decibels. */
  readonly decay: number;
  /** 0 is a bright stone hall, 1 a soft one. */
  readonly soft: number;
  readonly size?: number;
}

/** Lengths without common factors, so that the echoes never fall into step. */
const LINES = [1613, 1847, 2129, 2399, 2731, 3037, 3389, 3779];
const SPREAD = [263, 379, 479, 607];

/** The sound of a track in a room, without the track itself. A loop's room is already ringing when it starts. */
export function roomOf(track: Track, { decay, soft, size = 1 }: Room): Track {
  const length = track.left.length;
  const result = emptyTrack(length / RATE, track.loops);
  const delays = LINES.map((line) => Math.round(line * size));
  const lines = delays.map((delay) => new Float32Array(delay));
  const places = delays.map(() => 0);
  const keeps = delays.map((delay) => 10 ** ((-3 * delay) / (decay * RATE)));
  const damped = new Float64Array(LINES.length);
  const heard = new Float64Array(LINES.length);
  const spreadLeft = createSpread();
  const spreadRight = createSpread();
  for (let round = track.loops ? 0 : 1; round < 2; round++) {
    for (let index = 0; index < length; index++) {
      const inLeft = spreadLeft(track.left[index]);
      const inRight = spreadRight(track.right[index]);
      let sum = 0;
      for (let line = 0; line < LINES.length; line++) {
        const value = lines[line][places[line]];
        damped[line] += (value - damped[line]) * (1 - soft * 0.82);
        heard[line] = damped[line] * keeps[line];
        sum += heard[line];
      }
      sum *= 2 / LINES.length;
      for (let line = 0; line < LINES.length; line++) {
        lines[line][places[line]] = heard[line] - sum + (line % 2 === 0 ? inLeft : inRight);
        places[line] = places[line] + 1 === delays[line] ? 0 : places[line] + 1;
      }
      if (round === 0) continue;
      result.left[index] = (heard[0] + heard[2] - heard[4] + heard[6] + 0.4 * (heard[1] - heard[5])) * 0.35;
      result.right[index] = (heard[1] + heard[3] - heard[5] + heard[7] + 0.4 * (heard[2] - heard[6])) * 0.35;
    }
  }
  return result;
}

/** Smears a click into a short hiss of clicks, so that single echoes are never heard apart. */
function createSpread(): (input: number) => number {
  const lines = SPREAD.map((delay) => new Float32Array(delay));
  const places = SPREAD.map(() => 0);
  return (input) => {
    let value = input;
    for (let line = 0; line < lines.length; line++) {
      const stored = lines[line][places[line]];
      const passed = stored - 0.62 * value;
      lines[line][places[line]] = value + 0.62 * passed;
      places[line] = places[line] + 1 === lines[line].length ? 0 : places[line] + 1;
      value = passed;
    }
    return value;
  };
}

/** Repeats that wander from ear to ear. */
export function echoOf(track: Track, seconds: number, feedback: number): Track {
  const length = track.left.length;
  const result = emptyTrack(length / RATE, track.loops);
  const step = Math.round(seconds * RATE);
  let gain = feedback;
  for (let count = 1; gain > 0.02; count++) {
    const [fromLeft, fromRight] = count % 2 === 1 ? [track.right, track.left] : [track.left, track.right];
    for (let index = 0; index < length; index++) {
      const from = index - step * count;
      if (from < 0 && !track.loops) continue;
      const at = ((from % length) + length) % length;
      result.left[index] += fromLeft[at] * gain;
      result.right[index] += fromRight[at] * gain;
    }
    gain *= feedback;
  }
  return result;
}
