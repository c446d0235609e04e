import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { CODE_FILES } from '../build/code-files';
import { type GameServer, openBrowser, openMenu, serveGame } from './browser';
import { lightDevice } from './light-device';

/** Texts, rules and the roof itself: without them there is no menu to show. */
const NEEDED = new Set(['lang/ru/ui', 'i18n', 'balance', 'data', 'game', 'main']);

let browser: Browser;
let server: GameServer;

beforeAll(async () => {
  [browser, server] = await Promise.all([openBrowser(), serveGame()]);
});

afterAll(async () => {
  await browser.close();
  server.close();
});

const OPTIONAL = CODE_FILES.map(({ name }) => name).filter((name) => !NEEDED.has(name));

it.each([OPTIONAL, ['ui'], ['ui-panels'], ['zvuki']].map((missing) => ({ missing })))(
  'reaches the menu without $missing',
  async ({ missing }) => {
    const device = await lightDevice(browser);
    const page = await device.newPage();
    await page.route(
      ({ pathname }) => missing.some((name) => decodeURIComponent(pathname) === `/${name}.js`),
      (route) => route.fulfill({ status: 404 }),
    );
    await openMenu(page, server);
    await device.close();
  },
);

it('opens again without a network', async () => {
  const link = await serveGame();
  const page = await (await browser.newContext()).newPage();
  await openMenu(page, link);
  const isKept = () => page.evaluate(() => caches.match(new URL('main.js', location.href)).then(Boolean));
  await expect.poll(isKept, { timeout: 30_000 }).toBe(true);
  link.close();
  await page.context().setOffline(true);
  await openMenu(page, link);
});
