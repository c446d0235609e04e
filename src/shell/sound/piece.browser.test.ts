/*
 * Checks by measurement that a looping piece has no audible seam and that a stopped one stays
 * silent. The module is bundled into a global for the page, a generated tone is served to it in
 * byte ranges, and offline audio contexts render the result as samples. Those samples are reduced
 * in the page to a few numbers, which the test compares with the tone's own loudness and slope.
 */
import { rolldown } from 'rolldown';
import { expect, it } from 'vitest';
import { packMp3 } from '../../../art/sound/mp3';
import { emptyTrack, RATE } from '../../../art/sound/track';
import { openBrowser } from '../../../test/browser';
import type * as Piece from './piece';

declare const piece: typeof Piece;

const ADDRESS = 'http://music.test/tone.mp3';
/**
 * Parts of 20 and 25 seconds make up the loop, so 75 seconds cross a seam near 20, the loop's end
 * near 45 and another seam near 65.
 */
const SECONDS = 45;
const HEARD = 75;
const TONE = 300;
const LOUDNESS = 0.5;
/**
 * The tone's steepest change from one sample to the next, about 0.0196 at 48,000 hertz.
 */
const ONE_SAMPLE_OFF = (LOUDNESS * 2 * Math.PI * TONE) / RATE;

/** A tone that fills its loop with whole periods: any seam in it bends the wave. */
function tone(): Promise<Uint8Array> {
  const track = emptyTrack(SECONDS, true);
  for (let at = 0; at < track.left.length; at++)
    track.left[at] = track.right[at] = LOUDNESS * Math.sin((2 * Math.PI * TONE * at) / RATE);
  return packMp3(track, 128);
}

// At 44,100 hertz the decoder has to resample, so the cuts need not fall on whole samples.
it.each([48_000, 44_100])(
  'goes from part to part and round its end without a seam, at %i hertz',
  async (rate) => {
    const bundle = await rolldown({ input: 'src/shell/sound/piece.ts', logLevel: 'silent' });
    const { code } = (await bundle.generate({ format: 'iife', name: 'piece' })).output[0];
    await bundle.close();
    const file = Buffer.from(await tone());
    const browser = await openBrowser();
    try {
      const page = await browser.newPage();
      await page.route('http://music.test/**', (route) => {
        // The page itself asks without a range and gets empty HTML. A range's end is inclusive:
        // bytes=0-383 must give 384 bytes.
        const [, from, to] = /bytes=(\d+)-(\d+)/.exec(route.request().headers().range ?? '') ?? [];
        if (!from) return route.fulfill({ contentType: 'text/html', body: '' });
        return route.fulfill({ status: 206, body: file.subarray(Number(from), Number(to) + 1) });
      });
      await page.goto('http://music.test/');
      await page.addScriptTag({ content: `${code};globalThis.piece=piece;` });
      const { bend, loudness } = await page.evaluate(render, [ADDRESS, HEARD, TONE, rate] as const);
      expect(loudness).toBeCloseTo(LOUDNESS, 1);
      expect(await page.evaluate(stopAtOnce, [ADDRESS, rate] as const)).toBeLessThan(LOUDNESS / 1000);
      expect(bend).toBeLessThan(ONE_SAMPLE_OFF / 4);
    } finally {
      await browser.close();
    }
  },
);

/** How loud a piece still is that was stopped before its first sound, on a clock that stood still until then. */
async function stopAtOnce([address, rate]: readonly [string, number]): Promise<number> {
  const context = new OfflineAudioContext(1, 3 * rate, rate);
  const output = new GainNode(context);
  output.connect(context.destination);
  const music = piece.newPiece(address);
  await piece.playPiece(music, output);
  // The clock still stands at 0 and the rise is set for 0.05 seconds, so stopPiece has to cancel
  // it or the tone would swell up after the stop.
  piece.stopPiece(music);
  const wave = (await context.startRendering()).getChannelData(0);
  return wave.reduce((loudest, sample) => Math.max(loudest, Math.abs(sample)), 0);
}

/** Plays faster than time, and waits for every next part. */
async function render([address, seconds, tone, rate]: readonly [string, number, number, number]) {
  const context = new OfflineAudioContext(1, seconds * rate, rate);
  const output = new GainNode(context);
  output.connect(context.destination);
  const music = piece.newPiece(address);
  await piece.playPiece(music, output);
  for (let at = 1; at < seconds; at++) {
    void context.suspend(at).then(async () => {
      // Rendering would outrun fetching and decoding. At second 19 the first part ends near 20,
      // less than two seconds ahead, so the clock stands until the second is scheduled.
      while (music.nextAt < at + 2) await new Promise((go) => setTimeout(go, 5));
      await context.resume();
    });
  }
  const wave = (await context.startRendering()).getChannelData(0);
  // Of an even tone, two samples tell the third.
  const turn = 2 * Math.cos((2 * Math.PI * tone) / rate);
  let [bend, loudness] = [0, 0];
  // By five seconds the fade-in, with its time constant of 0.3, has settled and no longer bends
  // the wave.
  for (let at = 5 * rate; at < wave.length; at++) {
    bend = Math.max(bend, Math.abs(wave[at] - turn * wave[at - 1] + wave[at - 2]));
    loudness = Math.max(loudness, Math.abs(wave[at]));
  }
  return { bend, loudness };
}
