/**
 * Takes a picture of every screen in four window sizes and three languages, for people to look at:
 * `npm run shots`, or `npm run shots -- setup,saves ru 390x664` for those that carry all the words; `quick` among them
 * draws as little as the game can.
 */
import { mkdirSync, mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { BrowserContext, Page } from 'playwright-core';
import { startGameServer } from '../server/game-server';
import { readSettings } from '../server/server-settings';
import { applyDataLanguage, setLang } from '../src/lang';
import { defaultSettings, GFX_PRESETS, partyText, SAVE_KEY, SETTINGS_KEY } from '../src/rules';
import { openBrowser, openMenu } from './browser';
import { lateParty } from './late-party';
import { clearMap, MAP_OVERLAYS } from './map-overlays';
import { PHONE, SMALL_PHONE, windowName } from './phones';
import { playedDevice } from './played-device';
import { settleParty } from './saved-party';
import { drawSeldom, keepStill } from './slow-frames';

const TARGET = 'dist/shots';
/** For entry animations and the first frames of a ship. */
const SETTLES = 1600;
const POPUP_FOLLOWS = 6000;
/** On a busy machine. */
const PATIENCE = 180_000;
const LANGUAGES = ['ru', 'en', 'uk'];

interface Window {
  readonly name: string;
  readonly touch: boolean;
  readonly density: number;
}

const WINDOWS: readonly Window[] = [
  { name: windowName(PHONE), touch: true, density: 2 },
  { name: windowName(SMALL_PHONE), touch: true, density: 2 },
  { name: '844x390', touch: true, density: 2 },
  { name: '1440x900', touch: false, density: 1 },
];

interface Shot {
  readonly name: string;
  /** Leads from the menu to the screen. */
  readonly open: (page: Page) => Promise<void>;
  /** The part of the page that scrolls, pictured in its full length. */
  readonly long?: string;
  /** Taken inside the saved party, which the first such shot opens. */
  readonly inParty?: true;
}

const press = (selector: string) => (page: Page) => page.click(selector);
const steps =
  (...selectors: readonly string[]) =>
  async (page: Page) => {
    for (const selector of selectors) await page.click(selector);
  };
const settingsSection = (id: string): Shot => ({
  name: `settings-${id}`,
  open: steps('#btn-settings', `[data-section="${id}"]`),
  long: '#screen-page .setup-scroll',
});

const SHOTS: readonly Shot[] = [
  { name: 'menu', open: async () => {} },
  { name: 'setup', open: press('#btn-newgame'), long: '#screen-setup .setup-scroll' },
  { name: 'setup-locked', open: steps('#btn-newgame', '.race-cell.закрыта') },
  { name: 'brief', open: steps('#btn-newgame', '#btn-launch') },
  { name: 'saves', open: press('#btn-continue') },
  { name: 'hall', open: press('#btn-halloffame'), long: '#screen-page .setup-scroll' },
  { name: 'help', open: press('#btn-howto') },
  { name: 'about', open: press('#btn-about') },
  { name: 'settings', open: press('#btn-settings') },
  ...['graphics', 'image', 'ui', 'sound', 'game', 'kabinet'].map(settingsSection),
  { name: 'lobby', open: press('#btn-network') },
  {
    name: 'room',
    open: steps('#btn-network', '[data-do=create]', '[data-do=race][data-value=sylph]', '[data-do=addBot]'),
    long: '.network-page .setup-scroll',
  },
  { name: 'game', open: async () => {}, inParty: true },
  { name: 'game-menu', open: press('#btn-menu'), inParty: true },
  panel('colonies', tab('colonies')),
  panel('colony', tab('colonies'), '#panel [data-colony]'),
  panel('build', tab('colonies'), '#panel [data-colony]', '[data-tab="стройка"]'),
  panel('fleet', tab('fleet')),
  panel('yard', tab('yard')),
  panel('design', tab('yard'), '#panel [data-edit]'),
  ...['dev', 'theory', 'doct', 'art'].map((page) =>
    panel(`science-${page}`, tab('science'), `#panel [data-page="${page}"]`),
  ),
  panel('diplomacy', tab('diplo')),
  ...['score', 'trade', 'tax', 'log'].map((entry) => panel(entry, '#btn-menu', `#m-${entry}`)),
  panel('calling', tab('colonies'), '#panel [data-colony]', '[data-tab="обзор"]', '#panel [data-fold]'),
  ...['ship', 'colonizer'].map((kind) =>
    panel(
      `build-${kind}`,
      tab('colonies'),
      '#panel [data-colony]',
      '[data-tab="стройка"]',
      `#build-tabs [data-v="${kind}"]`,
    ),
  ),
  panel('fleet-marked', tab('fleet'), '#panel [data-mark]'),
  panel('design-new', tab('yard'), '#panel [data-new]'),
  { name: 'send', open: steps(tab('fleet'), '#panel [data-mark]', '#panel [data-send]'), inParty: true },
  {
    name: 'send-here',
    open: async (page) => {
      await page.evaluate(MAP_OVERLAYS['star-foreign']);
      await page.click('#tip-sendhere');
    },
    long: '#panel-body',
    inParty: true,
  },
  ...Object.entries(MAP_OVERLAYS).map(([name, show]): Shot => {
    return { name, open: (page) => page.evaluate(show), inParty: true };
  }),
  { name: 'site', open: openSite('') },
  { name: 'site-signup', open: openSite('signup') },
  { name: 'site-hall', open: openSite('hall') },
];

function panel(name: string, ...buttons: readonly string[]): Shot {
  return { name, open: steps(...buttons), long: '#panel-body', inParty: true };
}

function tab(name: string): string {
  return `.nav-btn[data-panel="${name}"]`;
}

/** It has its own languages, by the browser's. */
function openSite(name: string): Shot['open'] {
  return (page) => page.goto(`${address}kabinet/${name}`).then(() => {});
}

async function openParty(page: Page): Promise<void> {
  await page.click('#btn-continue');
  await page.click('.save-open');
  await page.waitForSelector('#screen-game:not(.hidden)');
  await settleParty(page);
  // A device that has never seen the party is told of all its achievements, one by one.
  const next = () => page.waitForSelector('.ach-toast', { timeout: POPUP_FOLLOWS }).catch(() => null);
  while (await next()) {
    await page.evaluate(() => document.querySelector<HTMLElement>('.ach-toast')?.click());
    await page.waitForSelector('.ach-toast', { state: 'detached' });
  }
}

const words = process.argv.slice(2).filter((word) => !word.endsWith('.ts') && word !== 'quick');
const look = process.argv.includes('quick') ? { ...GFX_PRESETS.economy, reduceMotion: true } : {};
const wanted = (name: string) => {
  const parts = name.split('_');
  return words.every((word) => word.split(',').some((each) => parts.includes(each)));
};
const browser = await openBrowser();
const dataFolder = mkdtempSync(join(tmpdir(), 'shots-'));
const server = await startGameServer(
  { ...readSettings(), port: 0, dataFolder, partyThreads: 1 },
  { folder: 'dist/game' },
);
const address = `http://localhost:${server.port}/`;
mkdirSync(TARGET, { recursive: true });
for (const window of WINDOWS) {
  for (const language of LANGUAGES) await takeAll(window, language);
}
await browser.close();
await server.close();

async function takeAll(window: Window, language: string): Promise<void> {
  const shots = SHOTS.filter(({ name }) => wanted(`${name}_${language}_${window.name}`));
  if (!shots.length) return;
  const [width, height] = window.name.split('x').map(Number);
  const context = await browser.newContext({
    viewport: { width, height },
    deviceScaleFactor: window.density,
    hasTouch: window.touch,
    isMobile: window.touch,
    locale: language,
  });
  await furnish(context, language);
  await context.addInitScript(drawSeldom, 200);
  const page = await context.newPage();
  page.setDefaultTimeout(PATIENCE);
  page.on('pageerror', (error) => console.error(error.message));
  await openMenu(page, { address, close() {} });
  const firstInParty = shots.find(({ inParty }) => inParty);
  for (const shot of shots) {
    if (shot === firstInParty) await openParty(page);
    await shot.open(page);
    await page.waitForTimeout(SETTLES);
    await keepStill(page, true);
    await page.screenshot({ path: `${TARGET}/${shot.name}_${language}_${window.name}.png` });
    if (shot.long) await takeLong(page, shot.long, `${shot.name}-long_${language}_${window.name}`);
    await keepStill(page, false);
    if (shot.inParty) await page.evaluate(clearMap);
    else await backToMenu(page);
  }
  await context.close();
  console.log(`${window.name} ${language}: ${shots.length}`);
}

/** A window as high as the content shows all of it at once. */
async function takeLong(page: Page, selector: string, name: string): Promise<void> {
  const { width, height } = page.viewportSize()!;
  const hidden = await page.locator(selector).evaluate((part) => part.scrollHeight - part.clientHeight);
  if (hidden < 4) return;
  // A panel never takes the whole height.
  await page.setViewportSize({ width, height: height + Math.ceil(hidden * 1.2) });
  await page.waitForTimeout(300);
  await page.screenshot({ path: `${TARGET}/${name}.png` });
  await page.setViewportSize({ width, height });
}

/**
 * A device on which games were played: a great realm in its late years and a younger party, two finished ones,
 * some achievements.
 */
async function furnish(context: BrowserContext, language: string): Promise<void> {
  setLang(language);
  applyDataLanguage();
  const records: Record<string, string> = {
    ...playedDevice(),
    [SAVE_KEY]: partyText(lateParty()),
    [SETTINGS_KEY]: JSON.stringify({ ...defaultSettings(), ...look, lang: language }),
  };
  await context.addInitScript((entries) => {
    for (const [key, value] of Object.entries(entries)) localStorage.setItem(key, value);
  }, records);
}

/** By the same buttons as a player, also where the device hides them. */
async function backToMenu(page: Page): Promise<void> {
  await page.evaluate(() => {
    // Out of a room into the lobby, and out of the lobby.
    for (let i = 0; i < 2; i++) document.querySelector<HTMLElement>('.network-page [data-do=leave]')?.click();
    for (const id of ['brief-back', 'set-back', 'btn-page-back', 'btn-setup-back']) {
      const button = document.getElementById(id);
      if (button && !button.closest('.screen.hidden')) button.click();
    }
  });
}
