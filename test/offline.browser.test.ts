/** A game once opened from a link opens again, whatever its server does meanwhile. */
import { createHash } from 'node:crypto';
import { renameSync } from 'node:fs';
import { appendFile, mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Browser, Page, Route } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { MANIFEST_FILE } from '../build/manifest';
import { PAGE, VERSIONS } from '../src/shell/boot/kept-game';
import { cacheKey } from '../src/shell/boot/update-cache';
import type { UpdateManifest } from '../src/shell/boot/update-object';
import { atRest } from './at-rest';
import { openBrowser, openMenuOffline, serveGame } from './browser';
import { lightDevice } from './light-device';
import { PATIENCE } from './patience';
import {
  FIRST_VERSION,
  type GameFiles,
  type Health,
  publish,
  type SmallServer,
  serveSmallGame,
} from './small-game';

/** Changed in two files, which must not be mixed with those of the first. */
const NEXT_VERSION: GameFiles = {
  ...FIRST_VERSION,
  'rules.js': `var ЗВ = { rules: 'new rules' };`,
  'main.js': FIRST_VERSION['main.js'].replace('ЗВ.rules', `ЗВ.rules + ', new roof'`),
};
const ILL: readonly Health[] = ['stopped', 'failing', 'silent', 'breaking off'];

let browser: Browser;

beforeAll(async () => {
  browser = await openBrowser();
});
afterAll(() => browser.close());

interface Visit {
  readonly page: Page;
  readonly server: SmallServer;
  /** Answers which rules run, once the menu is there. */
  open(): Promise<string>;
  /** From now on a start gives up a slow server as soon as a player's does. */
  hurry(): Promise<void>;
}

async function visit(
  play: (visit: Visit) => Promise<void>,
  serviceWorkers: 'allow' | 'block' = 'allow',
): Promise<void> {
  const server = await serveSmallGame();
  const page = await (await browser.newContext({ locale: 'en-GB', serviceWorkers })).newPage();
  const waiting = await page.addInitScript(waitLonger);
  const open = async () => {
    await page.goto(`${server.address}/?${encodeURIComponent('задержка=0')}`, { waitUntil: 'commit' });
    await menuOf(page);
    return page.title();
  };
  await play({ page, server, open, hurry: () => waiting.dispose() });
  await page.context().close();
  server.close();
}

/** A busy machine may answer too late for a start, which then runs what the browser keeps, or keeps nothing. */
function waitLonger(): void {
  const start = window.setTimeout.bind(window) as (run: unknown, after?: number) => number;
  window.setTimeout = ((run: unknown, after?: number) =>
    start(run, after === 3000 ? 60_000 : after)) as typeof setTimeout;
}

const menuOf = (page: Page) => page.waitForFunction(() => globalThis.ОБНОВЛЕНИЕ?.подтверждено);
/** The browser answers for the page before it has a whole version, and notes later still that the page is sound. */
const isKept = (page: Page, note = cacheKey('zvd-page', PAGE, '')) => {
  const isNoted = (key: string) => caches.match(key, { ignoreSearch: true }).then(Boolean);
  return expect.poll(() => page.evaluate(isNoted, note), { timeout: PATIENCE }).toBe(true);
};

it.concurrent.each(ILL)('opens, and never mixes two versions, with a server that is %s', (health) =>
  visit(async ({ page, server, open, hurry }) => {
    await open();
    await isKept(page);
    await hurry();
    await publish(server.folder, NEXT_VERSION);
    server.turn(health, /^main/);
    expect(await open()).toBe('old rules');
    server.turn(health);
    expect(await open()).toBe('old rules');
    server.turn('well');
    // A server on a busy machine may answer too late for one start.
    while ((await open()) === 'old rules');
    expect(await page.title()).toBe('new rules, new roof');
  }),
);

/** Written beside the first version, since a busy machine may take longer for it than a first start waits. */
async function prepareRelease({ folder }: SmallServer): Promise<() => void> {
  const next = `${folder}-next`;
  await publish(next, NEXT_VERSION);
  return () => {
    renameSync(folder, `${folder}-before`);
    renameSync(next, folder);
  };
}

it.concurrent('runs one version on a first visit in the middle of a release', () =>
  visit(async ({ page, server, open }) => {
    const release = await prepareRelease(server);
    server.turn('silent', /^main/);
    const [rules] = [open(), await page.waitForRequest(/main/)];
    release();
    server.turn('well');
    expect(await rules).toBe('new rules, new roof');
    await isKept(page, VERSIONS);
    server.turn('stopped');
    expect(await open()).toBe('new rules, new roof');
  }));

/** New in one file only, for which the server's list still has the old fingerprint. */
const releaseHalf = ({ folder }: SmallServer) => writeFile(join(folder, 'main.js'), NEXT_VERSION['main.js']);

it.concurrent('starts anew after a release in the middle of a visit to a browser that keeps nothing', () =>
  visit(async ({ page, server, open }) => {
    const releaseFirst = async (route: Route) => {
      await publish(server.folder, NEXT_VERSION);
      await route.continue();
    };
    await page.route(/main\.js/, releaseFirst, { times: 1 });
    await open();
    await expect.poll(() => page.title(), { timeout: PATIENCE }).toBe('new rules, new roof');
  }, 'block'));

it.concurrent('starts anew only once where servers of many versions take turns', () =>
  visit(async ({ page, server, open }) => {
    let turn = 0;
    await page.route(
      ({ pathname }) => decodeURI(pathname).endsWith(MANIFEST_FILE),
      (route) => route.fulfill({ json: { версия: String(turn++) } }),
    );
    await open();
    const starts = () => server.asked.filter((path) => path.startsWith('?')).length;
    await expect.poll(starts, { timeout: PATIENCE }).toBe(2);
    await page.waitForTimeout(3000);
    expect(starts()).toBe(2);
  }, 'block'));

it.concurrent('waits on a first visit until the files of a release belong together', () =>
  visit(async ({ server, open }) => {
    const release = await prepareRelease(server);
    await releaseHalf(server);
    const rules = open();
    const tries = () => server.asked.filter((path) => path.startsWith(MANIFEST_FILE)).length;
    await expect.poll(tries, { timeout: PATIENCE }).toBeGreaterThan(2);
    release();
    expect(await rules).toBe('new rules, new roof');
  }));

it.concurrent('opens also where a network changes a file each time', () =>
  visit(async ({ server, open }) => {
    await appendFile(join(server.folder, 'rules.js'), `ЗВ.rules += ' with a stamp';`);
    expect(await open()).toBe('old rules with a stamp');
  }));

it.concurrent('keeps the game, but for its page, where a network writes into every page', () =>
  visit(async ({ page, server, open }) => {
    await open();
    await isKept(page);
    for (const rules of ['old rules', 'new rules', 'newer rules', 'newest rules']) {
      const files = { ...FIRST_VERSION, 'rules.js': `var ЗВ = { rules: '${rules}' };` };
      await publish(server.folder, files, 'https://rooms.example');
      await appendFile(join(server.folder, 'index.html'), '<script></script>');
      server.turn('well');
      expect(await open()).toBe(rules);
      server.turn('stopped');
      expect(await open()).toBe(rules);
    }
  }));

it.concurrent('runs from the server what a full device can not keep, and without it what is kept', () =>
  visit(async ({ page, server, open }) => {
    await open();
    await isKept(page);
    const device = await page.context().newCDPSession(page);
    // Less than is in use might make the browser clear it all, and what was just written may still be counted.
    const quotaSize = await atRest(page, () =>
      page.evaluate(async () => (await navigator.storage.estimate()).usage),
    );
    await device.send('Storage.overrideQuotaForOrigin', { origin: server.address, quotaSize });
    await publish(server.folder, NEXT_VERSION);
    expect(await open()).toBe('new rules, new roof');
    server.turn('stopped');
    expect(await open()).toBe('old rules');
  }));

/** Puts a slip into the page, as a release would bring it. */
async function breakPage({ folder }: SmallServer, before: string): Promise<void> {
  const [page, list] = [join(folder, 'index.html'), join(folder, MANIFEST_FILE)];
  const broken = (await readFile(page, 'utf8')).replaceAll(before, `${before}lost();`);
  expect(broken).toContain('lost();');
  await writeFile(page, broken);
  const manifest = JSON.parse(await readFile(list, 'utf8'));
  const отпечаток = createHash('sha256').update(broken).digest('hex').slice(0, 32);
  manifest.rest['index.html'] = { отпечаток, размер: Buffer.byteLength(broken) };
  await writeFile(list, JSON.stringify(manifest));
}

it.concurrent.each(['<script>', 'async function грузить() {'])(
  'opens at every start of a release with a slip after "%s", and of the mended one',
  (before) =>
    visit(async ({ page, server, open }) => {
      await open();
      await isKept(page);
      await publish(server.folder, NEXT_VERSION);
      await breakPage(server, before);
      for (let start = 0; start < 3; start++) expect(await open()).toBe('new rules, new roof');
      await publish(server.folder, FIRST_VERSION, 'https://rooms.example');
      for (let start = 0; start < 3; start++) expect(await open()).toBe('old rules');
      // A page that is left as soon as it shows the menu may not have passed yet: the last sound one then opens twice.
      const gameServer = () => page.getAttribute('[name=game-server]', 'content');
      while ((await gameServer()) !== 'https://rooms.example') expect(await open()).toBe('old rules');
    }),
);

it.concurrent('makes way for another site at its address, and leaves the parties there', () =>
  visit(async ({ page, server, open }) => {
    await open();
    await isKept(page);
    await page.evaluate(() => localStorage.setItem('zvd_save_v1', 'a party'));
    await rm(server.folder, { recursive: true });
    await mkdir(server.folder);
    await writeFile(join(server.folder, 'index.html'), '<title>Another site</title>');
    await page.goto(server.address, { waitUntil: 'commit' });
    await page.waitForFunction(() => document.title === 'Another site');
    const left = async () => [await caches.keys(), localStorage.getItem('zvd_save_v1')];
    expect(await page.evaluate(left)).toEqual([[], 'a party']);
  }));

it.concurrent('opens in a closed-off frame, which may not even read what could keep it', () =>
  visit(async ({ page, server, open }) => {
    await open();
    await page.setContent(`<iframe sandbox="allow-scripts" src="${server.address}">`);
    await page.frameLocator('iframe').locator('#screen-loading.hidden').waitFor({ state: 'attached' });
  }));

it.concurrent.each([
  ['breaking off', /^main/],
  ['failing', /^obolochka/],
  ['silent', /^rules/],
  ['silent', /^style/],
  ['breaking off', /^style/],
  ['hidden by a network', /./],
] as const)('offers to try again when the first start finds the server %s at %s', (health, paths) =>
  visit(
    async ({ page, server }) => {
      server.turn(health, paths);
      await page.goto(server.address, { waitUntil: 'commit' });
      const again = page.getByRole('button', { name: 'Try again' });
      await again.waitFor();
      server.turn('well');
      const before = server.asked.length;
      await again.click();
      await menuOf(page);
      // A slow link must not carry again what has come. Its icon the browser asks for at any time.
      const [next] = server.asked.slice(before).filter((path) => !path.startsWith('icons/'));
      if (health === 'breaking off') expect(next).toBe('');
    },
    // A network can only do so over plain HTTP, where nothing but the browser's own cache keeps files.
    health === 'hidden by a network' ? 'block' : 'allow',
  ),
);

it.concurrent.each([
  ['late', 'allow'],
  ['silent', 'block'],
] as const)('goes on by itself with a first visit whose style sheet is %s', (health, serviceWorkers) =>
  visit(async ({ page, server, open }) => {
    server.turn(health, /^style/);
    const rules = open();
    // Nothing runs as long as the page waits for its looks.
    await page.waitForFunction(() => globalThis.ОБНОВЛЕНИЕ);
    server.turn('well');
    expect(await rules).toBe('old rules');
    const menu = page.locator('#screen-menu');
    expect(await menu.evaluate((each) => getComputedStyle(each).backgroundImage)).toContain('menu.svg');
  }, serviceWorkers),
);

it.concurrent('has every file of the game without a server, once the player has rested for a while', async () => {
  const device = await lightDevice(browser, { serviceWorkers: 'allow' });
  const page = await device.newPage();
  await page.addInitScript(waitLonger);
  await openMenuOffline(page, await serveGame());
  const manifest: UpdateManifest = JSON.parse(await readFile(`dist/game/${MANIFEST_FILE}`, 'utf8'));
  const { файлы, тяжёлые, картинки, rest } = manifest;
  const lost = await page.evaluate(
    async (paths) => {
      const answers = await Promise.all(paths.map((path) => fetch(path).catch(() => null)));
      return paths.filter((_, place) => !answers[place]?.ok);
    },
    Object.keys({ ...файлы, ...тяжёлые, ...картинки, ...rest }),
  );
  expect(lost).toEqual([]);
  await device.close();
});
