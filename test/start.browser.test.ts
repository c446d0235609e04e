/*
 * Follows a player from the first loading window into a running party, and checks what the menu
 * and the saves show after a loading that failed. The tests share one browser and one server, but
 * each opens its own device context, which is closed again after it. The records put into a device
 * decide what the game finds when it starts. One test also wraps the page's timers beforehand, to
 * count the intervals still running.
 */
import type { Browser, Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, it } from 'vitest';
import { type GameServer, openBrowser, openMenu, serveGame } from './browser';
import { lightDevice } from './light-device';
import { playedDevice } from './played-device';

declare global {
  interface Window {
    readonly repeated: readonly number[];
  }
}

let browser: Browser;
let server: GameServer;

beforeAll(async () => {
  [browser, server] = await Promise.all([openBrowser(), serveGame()]);
});

/** A page left open would go on drawing, and slow down the next test. */
afterEach(async () => {
  for (const device of browser.contexts()) await device.close();
});

afterAll(async () => {
  await browser.close();
  server.close();
});

/** Runs in the page: keeps the paces of all that repeats, in milliseconds. */
function listRepeated(): void {
  const paces = new Map<number | undefined, number | undefined>();
  // The originals are taken before they are replaced, or the wrappers would call themselves.
  const { setInterval: start, clearInterval: stop } = window;
  // A getter, so that each read lists the intervals running at that moment; two with the same pace
  // are listed twice.
  Object.defineProperty(window, 'repeated', { get: () => [...paces.values()] });
  Object.assign(window, {
    setInterval(run: TimerHandler, pace?: number, ...values: unknown[]) {
      const id = start(run, pace, ...values);
      paces.set(id, pace);
      return id;
    },
    clearInterval(id?: number) {
      paces.delete(id);
      stop(id);
    },
  });
}

const stage = (page: Page) => page.evaluate(() => localStorage.getItem('зв_загрузка_стадия'));

it('shows the loading window before any code has run', async () => {
  // With scripts off, what is seen comes from the served page alone.
  const device = await browser.newContext({ javaScriptEnabled: false });
  const page = await device.newPage();
  await page.goto(server.address);
  expect(await page.locator('.ld-mark svg').isVisible()).toBe(true);
  expect(await page.locator('#load-step').innerText()).toBe('Системы выходят на связь…');
});

it('leads a new device from the loading window into a party whose years pass', async () => {
  const device = await lightDevice(browser, {
    settings: null,
    locale: 'en-GB',
    reducedMotion: 'no-preference',
    serviceWorkers: 'allow',
  });
  await device.addInitScript(listRepeated);
  const page = await device.newPage();
  const failures: string[] = [];
  page.on('pageerror', (error) => failures.push(String(error.stack)));
  await page.goto(server.address);
  await page.waitForSelector('#gi-go', { state: 'attached' });
  // Whoever puts the game away at the story has nothing against its version.
  expect(await page.evaluate(() => ОБНОВЛЕНИЕ!.подтверждено)).toBe(true);
  await page.click('#gi-go');
  await page.waitForSelector('#screen-menu:not(.hidden)');
  const repeated = await page.evaluate(() => {
    const ids = [...document.querySelectorAll('[id]')].map((element) => element.id);
    // Keeps an id from its second appearance on: a, b, a gives a.
    return ids.filter((id, index) => ids.indexOf(id) !== index);
  });
  expect(repeated).toEqual([]);

  const flagshipTimers = () =>
    page.evaluate((pace) => window.repeated.filter((ms) => ms === pace).length, 620);
  const shotInFlight = () => page.waitForSelector('.rd-shot-wrap', { state: 'attached' });
  await page.click('#btn-newgame');
  await shotInFlight();
  // Leaving while a shot is in flight and coming back must not leave the first visit's timer
  // running beside the new one: the count below has to be 1, not 2.
  await page.click('#btn-setup-back');
  await page.click('#btn-newgame');
  await shotInFlight();
  await expect.poll(flagshipTimers).toBe(1);
  await page.click('#btn-launch');
  await page.click('#brief-go');
  await page.click('#pr-go');
  // The stage noted during loading must be gone once the party has opened, or the menu would
  // report it as stuck the next time.
  expect(await stage(page)).toBeNull();
  await expect.poll(flagshipTimers).toBe(0);
  await expect.poll(() => page.textContent('#tb-turnnum')).not.toBe('2500');
  expect(failures).toEqual([]);
});

it('names in the menu the step at which the last loading of a party died', async () => {
  // A loading that broke off leaves its stage in the device's storage, where the menu finds it.
  const records = { зв_загрузка_стадия: 'прогрев: корпус 4 (19 из 30) @ 12:00:05' };
  const page = await (await lightDevice(browser, { locale: 'ru-RU', records })).newPage();
  await openMenu(page, server);
  expect(await page.textContent('#menu-stuck')).toBe(
    'Прошлый запуск застрял на: прогрев: корпус 4 (19 из 30) @ 12:00:05 — нажми, чтобы скрыть',
  );
  await page.click('#menu-stuck');
  expect(await stage(page)).toBeNull();
});

it('stays at the saves when a party turns out to be damaged', async () => {
  const party = JSON.parse(playedDevice().zvd_save_v1);
  // The save stays valid JSON, so reading its text succeeds and the damage shows only while the
  // party is being opened.
  party.galaxy.stars[7].visual.planets = null;
  const records = { zvd_save_v1: JSON.stringify(party) };
  const page = await (await lightDevice(browser, { records })).newPage();
  await openMenu(page, server);
  await page.click('#btn-continue');
  await page.click('.save-open');
  await expect.poll(() => page.textContent('#toast')).toBe('The game could not be opened');
  expect(await page.isVisible('#screen-loading')).toBe(false);
  expect(await page.isVisible('#screen-page')).toBe(true);
});
