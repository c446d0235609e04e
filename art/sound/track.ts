/** Sound under construction: two ears, samples around −1..1. */
export interface Track {
  readonly left: Float32Array;
  readonly right: Float32Array;
  /** A loop: what rings past its end is heard again at its beginning. */
  readonly loops: boolean;
}

/** What loudspeakers of phones take as it is; and frames of a packed piece are then all of one size. */
export const RATE = 48000;

export function emptyTrack(seconds: number, loops = false): Track {
  const length = Math.round(seconds * RATE);
  return { left: new Float32Array(length), right: new Float32Array(length), loops };
}

/** How loud each ear hears something; `pan` runs from −1 (left) to 1. */
export const leftShare = (pan: number): number => Math.sqrt(0.5 - pan * 0.5);
export const rightShare = (pan: number): number => Math.sqrt(0.5 + pan * 0.5);

/** Adds one sample at a place given in samples from the start. */
export function put(track: Track, at: number, left: number, right: number): void {
  const length = track.left.length;
  const index = at < length ? at : track.loops ? at % length : -1;
  if (index < 0) return;
  track.left[index] += left;
  track.right[index] += right;
}

export function addTrack(base: Track, over: Track, gain = 1): void {
  for (let index = 0; index < Math.min(base.left.length, over.left.length); index++) {
    base.left[index] += over.left[index] * gain;
    base.right[index] += over.right[index] * gain;
  }
}

/** Warm saturation: loud parts grow rounder instead of clipping. */
export function warm(track: Track, drive: number): void {
  const scale = 1 / Math.tanh(drive);
  for (const side of [track.left, track.right]) {
    for (let index = 0; index < side.length; index++) side[index] = Math.tanh(side[index] * drive) * scale;
  }
}

const QUIET = 10 ** (-50 / 20);
/** Share of an effect in which it dies away. */
const FADE = 0.35;

/** Cuts the silence after an effect, and lets what still rings at its end fade like a damped string. */
export function trimmed(track: Track): Track {
  const peak = peakOf(track);
  let end = track.left.length - 1;
  while (end > 0 && Math.max(Math.abs(track.left[end]), Math.abs(track.right[end])) < peak * QUIET) end--;
  const length = end + 1;
  const result = { left: track.left.slice(0, length), right: track.right.slice(0, length), loops: false };
  const fade = Math.round(FADE * length);
  for (let step = 0; step < fade; step++) {
    const gain = 0.5 - 0.5 * Math.cos((step / fade) * Math.PI);
    result.left[length - 1 - step] *= gain;
    result.right[length - 1 - step] *= gain;
  }
  return result;
}

export function peakOf({ left, right }: Track): number {
  let peak = 1e-9;
  for (let index = 0; index < left.length; index++) {
    peak = Math.max(peak, Math.abs(left[index]), Math.abs(right[index]));
  }
  return peak;
}

/**
 * Loudness as the ear weighs it, in decibels: the loudest stretch of `window` seconds, or with no
 * window the mean of all stretches that are not pauses.
 */
export function loudnessOf(track: Track, window?: number): number {
  const size = Math.round((window ?? 0.4) * RATE);
  const ears = [weighted(track.left), weighted(track.right)];
  const powers: number[] = [];
  const step = Math.max(1, size >> 2);
  for (let start = 0; start === 0 || start + size <= track.left.length; start += step) {
    let sum = 0;
    for (const ear of ears) {
      for (let index = start; index < Math.min(ear.length, start + size); index++) sum += ear[index] ** 2;
    }
    powers.push(sum / size);
  }
  const decibels = (power: number) => -0.691 + 10 * Math.log10(power + 1e-12);
  if (window) return decibels(Math.max(...powers));
  const mean = (list: readonly number[]) =>
    list.reduce((sum, power) => sum + power, 0) / Math.max(1, list.length);
  const heard = powers.filter((power) => decibels(power) > -70);
  const gate = decibels(mean(heard)) - 10;
  return decibels(mean(heard.filter((power) => decibels(power) > gate)));
}

/** The ear's curve: low rumble counts little, the upper middle a bit more. */
function weighted(side: Float32Array): Float32Array {
  const shelf = filtered(side, shelfFilter(1681.97, 4, 0.7072));
  return filtered(shelf, highPassFilter(38.14, 0.5003));
}

export type Biquad = readonly [b0: number, b1: number, b2: number, a1: number, a2: number];

export function highPassFilter(frequency: number, sharpness: number): Biquad {
  const w = (2 * Math.PI * frequency) / RATE;
  const alpha = Math.sin(w) / (2 * sharpness);
  const cos = Math.cos(w);
  const a0 = 1 + alpha;
  return [(1 + cos) / 2 / a0, -(1 + cos) / a0, (1 + cos) / 2 / a0, (-2 * cos) / a0, (1 - alpha) / a0];
}

/** Raises (or with a negative gain lowers) everything above a frequency. */
export function shelfFilter(frequency: number, gain: number, sharpness: number): Biquad {
  const w = (2 * Math.PI * frequency) / RATE;
  const a = 10 ** (gain / 40);
  const alpha = Math.sin(w) / (2 * sharpness);
  const cos = Math.cos(w);
  const root = 2 * Math.sqrt(a) * alpha;
  const a0 = a + 1 - (a - 1) * cos + root;
  return [
    (a * (a + 1 + (a - 1) * cos + root)) / a0,
    (-2 * a * (a - 1 + (a + 1) * cos)) / a0,
    (a * (a + 1 + (a - 1) * cos - root)) / a0,
    (2 * (a - 1 - (a + 1) * cos)) / a0,
    (a + 1 - (a - 1) * cos - root) / a0,
  ];
}

export function filtered(side: Float32Array, [b0, b1, b2, a1, a2]: Biquad): Float32Array {
  const result = new Float32Array(side.length);
  let x1 = 0;
  let x2 = 0;
  let y1 = 0;
  let y2 = 0;
  for (let index = 0; index < side.length; index++) {
    const x = side[index];
    const y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
    x2 = x1;
    x1 = x;
    y2 = y1;
    y1 = y;
    result[index] = y;
  }
  return result;
}

export function filterTrack(track: Track, filter: Biquad): void {
  for (const side of [track.left, track.right]) {
    // A loop has been playing before: the filter first hears its last second, so the seam stays smooth.
    const before = track.loops ? side.slice(-RATE) : new Float32Array(0);
    const whole = new Float32Array(before.length + side.length);
    whole.set(before);
    whole.set(side, before.length);
    side.set(filtered(whole, filter).subarray(before.length));
  }
}

const CEILING = 10 ** (-1.5 / 20);
/** Seconds in which the gain goes down before a peak and comes back after it. */
const DUCK = 0.005;
const RECOVERY = 0.25;

/** Brings a track to a loudness; peaks that would then clip are turned down for a moment, softly. */
export function mastered(track: Track, loudness: number, window?: number): Track {
  const result = { ...track, left: track.left.slice(), right: track.right.slice() };
  // Turning peaks down costs a little loudness, so a second round makes up for it.
  for (let round = 0; round < 2; round++) {
    const gain = 10 ** ((loudness - loudnessOf(result, window)) / 20);
    for (let index = 0; index < result.left.length; index++) {
      result.left[index] *= gain;
      result.right[index] *= gain;
    }
    limit(result);
  }
  return result;
}

function limit({ left, right, loops }: Track): void {
  const length = left.length;
  const gain = new Float32Array(length);
  for (let index = 0; index < length; index++) {
    gain[index] = CEILING / Math.max(CEILING, Math.abs(left[index]), Math.abs(right[index]));
  }
  // A straight slope leads down to every peak and up again; a loop runs round twice to meet itself.
  const rounds = loops ? 2 : 1;
  const down = 1 / (DUCK * RATE);
  const up = 1 / (RECOVERY * RATE);
  for (let index = length * rounds - 2; index >= 0; index--) {
    const next = gain[(index + 1) % length] + down;
    if (gain[index % length] > next) gain[index % length] = next;
  }
  for (let index = 1; index < length * rounds; index++) {
    const before = gain[(index - 1) % length] + up;
    if (gain[index % length] > before) gain[index % length] = before;
  }
  for (let index = 0; index < length; index++) {
    left[index] *= gain[index];
    right[index] *= gain[index];
  }
}
