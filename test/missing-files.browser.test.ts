import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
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

it('tells that the server is not answering when code that it needs does not come', async () => {
  const device = await lightDevice(browser);
  const page = await device.newPage();
  await page.route('**/obolochka.js*', (route) => route.fulfill({ status: 502 }));
  await page.goto(server.address);
  await page.waitForSelector('#обн-ещё');
  expect(await page.textContent('#load-step')).toContain('The server is not answering.');
  await device.close();
});

it('offers to try again when the link loses code that every party needs', async () => {
  const device = await lightDevice(browser);
  const page = await device.newPage();
  await page.route('**/ships3d.js*', (route) => route.abort('connectionreset'), { times: 1 });
  await page.goto(server.address);
  await page.click('#обн-ещё');
  await page.click('#gi-go');
  await device.close();
});
