/*
 * Checks mastering, trimming and packing on made-up sound whose right answer is known beforehand.
 * The helper builds a loop that is hard to master, an even tone with a spike near its end, and the
 * tests measure loudness, peak, seam and length of what comes out.
 */
import { describe, expect, it } from 'vitest';
import { packMp3 } from './mp3';
import {
  emptyTrack,
  filterTrack,
  highPassFilter,
  loudnessOf,
  mastered,
  peakOf,
  RATE,
  trimmed,
} from './track';

/** A tone that fills a loop with whole periods, with one sharp peak just before it closes. */
function loopWithPeak(seconds: number) {
  const track = emptyTrack(seconds, true);
  for (let index = 0; index < track.left.length; index++) {
    const tone = 0.2 * Math.cos((2 * Math.PI * 200 * index) / RATE);
    track.left[index] = tone;
    track.right[index] = tone;
  }
  // RATE / 50 is 960 samples, or 20 ms before the end. The limiter's gain climbs back over as much
  // as 0.25 s, so its slope has to carry on into the beginning.
  track.left[track.left.length - RATE / 50] = 3;
  return track;
}

describe('a finished track', () => {
  it('reaches its loudness without clipping', () => {
    const track = mastered(loopWithPeak(2), -14);
    expect(loudnessOf(track)).toBeCloseTo(-14, 0);
    expect(peakOf(track)).toBeLessThan(0.85);
  });

  it('has no step where a loop closes, also after filters', () => {
    const track = loopWithPeak(1);
    filterTrack(track, highPassFilter(60, 0.7));
    const { left } = mastered(track, -16);
    const steps = Array.from({ length: 400 }, (_, index) => Math.abs(left[index + 1] - left[index]));
    expect(Math.abs(left[0] - left[left.length - 1])).toBeLessThanOrEqual(Math.max(...steps) * 1.05);
  });

  it('ends an effect in silence', () => {
    const track = emptyTrack(1);
    track.left.fill(0.5, 0, RATE / 2);
    const { left } = trimmed(track);
    expect(left.length).toBeLessThan(RATE * 0.6);
    expect(Math.abs(left[left.length - 1])).toBeLessThan(0.002);
  });
});

describe('an mp3 file', () => {
  it.each([true, false])('tells players exactly which samples to play (loop: %s)', async (loops) => {
    const track = { ...loopWithPeak(1.5), loops };
    const file = Buffer.from(await packMp3(track, 128));
    const info = file.indexOf('Info');
    const frames = file.readUInt32BE(info + 8);
    // Three bytes hold two 12-bit counts: samples to skip at the start and at the end. The 72000
    // samples here fill 62.5 frames of 1152, so whole frames alone cannot match.
    const trims = file.readUIntBE(info + 16 + 21, 3);
    expect(frames * 1152 - (trims >> 12) - (trims & 4095)).toBe(track.left.length);
  });
});
