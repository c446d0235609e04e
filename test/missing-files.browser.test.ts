import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, it } from 'vitest';
import { CODE_FILES } from '../build/code-files';
import { type GameServer, openBrowser, openMenu, serveGame } from './browser';
import { lightDevice } from './light-device';

let browser: Browser;
let server: GameServer;

beforeAll(async () => {
  [browser, server] = await Promise.all([openBrowser(), serveGame()]);
});

afterAll(async () => {
  await browser.close();
  server.close();
});

const OPTIONAL = CODE_FILES.filter(({ needed }) => !needed).map(({ name }) => name);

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
