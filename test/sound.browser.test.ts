/** What comes out of the loudspeakers of a phone on which a page can't set how loud a player of sound is. */
import type { Browser, BrowserContext, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type GameServer, openBrowser, openMenu, serveGame } from './browser';
import { PHONE } from './phones';

declare const heard: AnalyserNode;
declare const buzzes: unknown[];

let browser: Browser;
let device: BrowserContext;
let server: GameServer;
let page: Page;

beforeAll(async () => {
  [browser, server] = await Promise.all([openBrowser(), serveGame()]);
  device = await browser.newContext({
    viewport: PHONE,
    hasTouch: true,
    isMobile: true,
  });
  // The patches must be in place before the game's own code makes its first sound, so they are
  // registered before the page exists.
  await device.addInitScript(listen);
  page = await device.newPage();
  await openMenu(page, server);
});

afterAll(async () => {
  await browser.close();
  server.close();
});

/**
 * Runs in the page, so it can use nothing from this module; its results go out through two
 * globals, buzzes and heard.
 */
function listen(): void {
  const felt: unknown[] = [];
  Object.assign(globalThis, { buzzes: felt });
  navigator.vibrate = (length) => felt.push(length) > 0;
  // The volume reads 1 and ignores what is written, so a slider can be heard to work only if the
  // game changes the loudness in its audio graph.
  Object.defineProperty(HTMLMediaElement.prototype, 'volume', { get: () => 1, set() {} });
  let ear: AnalyserNode | undefined;
  const connect = AudioNode.prototype.connect as (this: AudioNode, to: AudioNode) => AudioNode;
  AudioNode.prototype.connect = function (this: AudioNode, to: AudioNode) {
    if (!(to instanceof AudioDestinationNode)) return connect.call(this, to);
    // The first node bound for the loudspeakers creates the analyser and joins it to them; later
    // ones are led into the same analyser. Calling the kept original connect avoids entering this
    // wrapper again.
    if (!ear) {
      ear = new AnalyserNode(to.context, { fftSize: 32_768 });
      connect.call(ear, to);
      Object.assign(globalThis, { heard: ear });
    }
    return connect.call(this, ear);
  } as typeof connect as AudioNode['connect'];
}

const loudness = () =>
  page.evaluate(() => {
    const wave = new Float32Array(heard.fftSize);
    heard.getFloatTimeDomainData(wave);
    // Root mean square: a wave that stays at 0.01 gives 0.01 and silence gives 0, whatever the
    // number of samples.
    return Math.hypot(...wave) / Math.sqrt(wave.length);
  });

const state = () => page.evaluate(() => heard.context.state);

async function slide(control: string, value: number): Promise<void> {
  await page.locator(control).evaluate((slider: HTMLInputElement, to) => {
    slider.value = String(to);
    // Setting the value from code sends no events, so both are sent by hand.
    slider.dispatchEvent(new Event('input', { bubbles: true }));
    slider.dispatchEvent(new Event('change', { bubbles: true }));
  }, value);
}

it('plays music as loud as its slider says', async () => {
  await expect.poll(loudness).toBeGreaterThan(0.005);
  await page.click('#btn-settings');
  await page.click('[data-section=sound]');
  await slide('#vmusic', 0);
  await expect.poll(loudness).toBeLessThan(0.0001);
  await slide('#vmusic', 100);
  await expect.poll(loudness).toBeGreaterThan(0.01);
});

it('is silent while the player is away, and goes on when he is back', async () => {
  const leave = (hidden: boolean) =>
    page.evaluate((value) => {
      // Configurable, because the second call defines the same property again.
      Object.defineProperty(document, 'hidden', { configurable: true, value });
      document.dispatchEvent(new Event('visibilitychange'));
    }, hidden);
  await leave(true);
  await expect.poll(state).toBe('suspended');
  await leave(false);
  await expect.poll(state).toBe('running');
});

it('lets the loudspeakers rest while nothing is to be heard', async () => {
  // The sound settings are still open from the first test, which shares this page.
  await slide('#vmusic', 0);
  await expect.poll(state).toBe('suspended');
  await slide('#vmusic', 100);
  await expect.poll(state).toBe('running');
  await expect.poll(loudness).toBeGreaterThan(0.01);
});

it('buzzes under a finger that presses a card', async () => {
  await page.click('#set-vibration');
  await openMenu(page, server);
  await page.click('#btn-newgame');
  // Emptied in place: the page's vibrate goes on pushing into this very array.
  await page.evaluate(() => buzzes.splice(0));
  await page.click('.race-cell.sel');
  expect(await page.evaluate(() => buzzes)).toEqual([12]);
});
