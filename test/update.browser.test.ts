/*
 * Runs an installed copy of a small game in a real browser and checks which rules end up running
 * when a second server offers other files. The browser and the installed copy are shared by the
 * whole run, while each test gets a browser context of its own. Within a test, repeated starts use
 * that same context, so what one start stored is there for the next. The page title tells which
 * rules ran, and the server's list of asked paths tells what was downloaded.
 */
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach, expect, it } from 'vitest';
import { openBrowser } from './browser';
import { FIRST_VERSION, type GameFiles, publish, type SmallServer, serveSmallGame } from './small-game';

let browser: Browser;
let installed: SmallServer;
let page: Page;
const servers: SmallServer[] = [];

const NEW_RULES: GameFiles = { ...FIRST_VERSION, 'rules.js': `var ЗВ = { rules: 'new rules' };` };

beforeAll(async () => {
  [browser, installed] = await Promise.all([openBrowser(), serveSmallGame()]);
});

// A new context has its own storage, so no test finds files that another one downloaded.
beforeEach(async () => {
  const device = await browser.newContext();
  page = await device.newPage();
});

afterEach(() => page.context().close());

afterAll(async () => {
  await browser.close();
  // Some tests close their server themselves to play an outage, so close() must bear a second
  // call.
  for (const server of [installed, ...servers]) server.close();
});

async function updates(files: GameFiles): Promise<SmallServer> {
  const server = await serveSmallGame(files);
  servers.push(server);
  return server;
}

/** Opens the installed copy anew and answers which rules run in the end. */
async function start(server: SmallServer): Promise<string> {
  await page.goto(`${installed.address}/?обновление=да&сервер=${server.address}&задержка=0`);
  // A start that is held back sets no title ending in "rules", so the second condition ends the
  // wait before it times out.
  await page.waitForFunction(() => document.title.endsWith('rules') || ОБНОВЛЕНИЕ?.заслон);
  return page.title();
}

const hitch = () => page.evaluate(() => ОБНОВЛЕНИЕ?.беда);
/**
 * The letter in the query is a Cyrillic о; a Latin one would match nothing and leave the list
 * empty.
 */
const filesAsked = (server: SmallServer) => server.asked.filter((path) => path.includes('?о='));

it('fetches the one changed file, and only once', async () => {
  const server = await updates(NEW_RULES);
  expect(await start(server)).toBe('new rules');
  const code = () => filesAsked(server).filter((path) => !path.startsWith('models/'));
  expect(code()).toEqual([expect.stringMatching(/^rules\.js\?о=[\da-f]{32}$/)]);
  expect(await start(server)).toBe('new rules');
  expect(code()).toHaveLength(1);
});

it('keeps the game shut while a file arrives broken, and opens it once the file is right', async () => {
  const server = await updates(NEW_RULES);
  // Writing past publish() changes the file but not what was published about it, so the download
  // no longer matches.
  await writeFile(join(server.folder, 'rules.js'), `var ЗВ = { rules: 'forged rules' };`);
  await start(server);
  expect(await page.textContent('#load-step')).toBe(
    'An update is needed, but it could not be downloaded.a file arrived broken: rules.jsTry again',
  );
  expect(await page.locator('#screen-menu').count()).toBe(0);

  // The retry happens on the open page, without another start().
  await publish(server.folder, NEW_RULES);
  await page.click('#обн-ещё');
  await page.waitForFunction(() => document.title === 'new rules');
});

it('skips a version that never reached the menu twice, and then tries it again', async () => {
  const server = await updates({
    ...NEW_RULES,
    'main.js': 'ЗВ.startClient = () => { document.title = ЗВ.rules; };',
  });
  const runs: string[] = [];
  for (let attempt = 0; attempt < 5; attempt++) runs.push(await start(server));
  // The first start runs the new version, the next two skip it, the fourth tries it again and the
  // fifth skips it once more.
  expect(runs).toEqual(['new rules', 'old rules', 'old rules', 'new rules', 'old rules']);
  expect(await hitch()).toBe('эта версия уже ломала игру');
});

it('starts what the device has when there is no server', async () => {
  const server = await updates(NEW_RULES);
  server.close();
  expect(await start(server)).toBe('old rules');
  expect(await hitch()).toBe('нет связи с сервером');

  // This time one start succeeds before the server goes, so the new rules must come from the
  // device.
  const reached = await updates(NEW_RULES);
  await start(reached);
  reached.close();
  expect(await start(reached)).toBe('new rules');
  expect(await page.evaluate(() => ОБНОВЛЕНИЕ!.модель('models/ship.js'))).toMatch(/^blob:/);
});

it('runs a version that a full device can not store, and next time without a server the one before', async () => {
  const server = await updates(NEW_RULES);
  const device = await page.context().newCDPSession(page);
  // The quota is set for the installed copy's origin, because the page stores under its own origin
  // and not the update server's.
  await device.send('Storage.overrideQuotaForOrigin', { origin: installed.address, quotaSize: 1 });
  expect([await start(server), await start(server)]).toEqual(['new rules', 'new rules']);
  server.close();
  expect(await start(server)).toBe('old rules');
});

it('runs the build when a downloaded file has been changed on the device', async () => {
  const server = await updates(NEW_RULES);
  await start(server);
  server.close();
  await page.evaluate(async () => {
    const cache = await caches.open('zvd-обновление');
    for (const { url } of await cache.keys()) {
      // If this text ran, the title would end in "rules" and start() would return "forged rules".
      if (url.includes('rules.js')) await cache.put(url, new Response('document.title = "forged rules"'));
    }
  });
  expect(await start(server)).toBe('old rules');
  expect(await hitch()).toBe('скачанное не читается: нет скачанного файла: rules.js');
});

it('shows renewed pictures and unpacks renewed ships', async () => {
  const server = await updates({
    ...FIRST_VERSION,
    'menu.svg': '<svg xmlns="http://www.w3.org/2000/svg"><!-- new --></svg>',
    'models/ship.js': `window['КОРАБЛЬ'] = 'new hull';`,
  });
  expect(await start(server)).toBe('old rules');
  // The title can be set before the picture is, so the background is awaited separately.
  await page.waitForFunction(() =>
    getComputedStyle(document.getElementById('screen-menu')!).backgroundImage.includes('blob:'),
  );
  const hull = await page.evaluate(async () => {
    const address = await ОБНОВЛЕНИЕ!.модель('models/ship.js');
    return (await fetch(address!)).text();
  });
  expect(hull).toContain('new hull');
  const asked = filesAsked(server).length;
  await start(server);
  expect(filesAsked(server)).toHaveLength(asked);

  const forged = await page.evaluate(async () => {
    const cache = await caches.open('zvd-обновление');
    const key = (await cache.keys()).find(({ url }) => url.startsWith('https://zvd-model/'))!;
    // The forgery is properly gzipped, so it unpacks and must be refused for its content.
    const hull = new Blob(['forged hull']).stream().pipeThrough(new CompressionStream('gzip'));
    await cache.put(key, new Response(hull));
    return ОБНОВЛЕНИЕ!.модель('models/ship.js');
  });
  expect(forged).toBeNull();
});
