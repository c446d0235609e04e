/** Walks the screens in English and Ukrainian, a late party among them, and looks for words left in Russian. */
import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type GameServer, startGameServer } from '../server/game-server';
import { readSettings } from '../server/server-settings';
import { SEEN_AFTER } from '../src/client/early-press';
import { applyDataLanguage, HELP_TEXT, setLang } from '../src/lang';
import { LANG_RU } from '../src/lang/ru/ui';
import { LANG_UK_DATA } from '../src/lang/uk/data';
import { LANG_UK_HELP } from '../src/lang/uk/help';
import { LANG_UK_PHRASES } from '../src/lang/uk/phrases';
import { LANG_UK } from '../src/lang/uk/ui';
import { partyText, raceById, SAVE_KEY } from '../src/rules';
import { passFrames } from './at-rest';
import { openBrowser, openMenu } from './browser';
import { playParty } from './headless';
import { lightDevice } from './light-device';

type Language = 'en' | 'uk';

/** Frames until a screen that a press has opened is filled. */
const SHOWN_AFTER = 5;
/** Languages are offered by their own names. */
const OWN_NAMES = ['Русский', 'Українська'];

const wordsOf = (texts: Iterable<string>) =>
  new Set(
    [...texts]
      .join(' ')
      .toLowerCase()
      .match(/[а-яёіїєґ’']{4,}/g),
  );
const ukrainian = wordsOf([LANG_UK, LANG_UK_DATA, LANG_UK_PHRASES, LANG_UK_HELP].flatMap(Object.values));
/** Most Russian words have no letter that Ukrainian lacks, so they are known by the dictionaries. */
const russian = wordsOf([
  ...Object.values(LANG_RU),
  ...Object.keys(LANG_UK_PHRASES),
  ...HELP_TEXT.map(({ b }) => b),
]);

const isRussian: Readonly<Record<Language, (text: string) => boolean>> = {
  en: (text) => /[а-яёіїєґ]/i.test(text),
  uk: (text) =>
    /[ыэъё]/i.test(text) || [...wordsOf([text])].some((word) => russian.has(word) && !ukrainian.has(word)),
};

/** Buttons pressed one after another; the texts are read after each. */
const IN_MENU: readonly (readonly string[])[] = [
  ['#btn-howto', '#btn-page-back'],
  ['#btn-about', '#btn-page-back'],
  ['#btn-halloffame', '#btn-page-back'],
  [
    '#btn-settings',
    ...['graphics', 'image', 'ui', 'sound', 'game', 'keys'].flatMap((id) => [
      settingsSection(id),
      '#set-back',
    ]),
    '#btn-page-back',
  ],
  ['#btn-newgame', '.race-cell.закрыта', '.race-cell.sel', '#btn-launch', '#brief-back', '#btn-setup-back'],
  ['#btn-network', '[data-do=create]', '[data-do=addBot]', '[data-do=botRace]', '[data-do=close]'],
  ['[data-do=leave]', '[data-do=leave]'],
  ['#btn-continue'],
];
const IN_PARTY: readonly (readonly string[])[] = [
  [tab('colonies'), '#panel [data-colony]', '[data-tab="стройка"]', ...[1, 2, 3].map(buildSection)],
  [tab('fleet')],
  [tab('yard'), '#panel [data-new]'],
  [tab('science'), ...[1, 2, 3, 4].map((n) => `#panel .panel-tabs button:nth-child(${n})`)],
  [tab('diplo')],
  ...['score', 'trade', 'tax', 'log'].map((entry) => ['#btn-menu', `#m-${entry}`]),
];

let browser: Browser;
const servers: GameServer[] = [];

beforeAll(async () => {
  browser = await openBrowser();
});
afterAll(async () => {
  setLang('ru');
  applyDataLanguage();
  await browser.close();
  for (const server of servers) await server.close();
});

test.concurrent.each(['en', 'uk'] as const)('no screen speaks Russian in %s', async (language) => {
  const device = await lightDevice(browser, {
    records: { [SAVE_KEY]: lateParty(language) },
    settings: { lang: language },
  });
  const page = await device.newPage();
  const left = new Map<string, string>();
  const read = async (screen: string) => {
    for (const text of await textsOf(page)) {
      if (isRussian[language](text) && !OWN_NAMES.includes(text) && !left.has(text)) left.set(text, screen);
    }
  };
  const walk = async (paths: readonly (readonly string[])[]) => {
    for (const path of paths) {
      for (const button of path) {
        await press(page, button);
        await read(button);
      }
    }
  };

  const { port } = await openServer();
  await openMenu(page, { address: `http://localhost:${port}/`, close() {} });
  await walk(IN_MENU);
  await press(page, '.save-open');
  await page.waitForSelector('#battle-skip');
  await page.waitForTimeout(SEEN_AFTER);
  await press(page, '#battle-skip');
  await read('battle');
  await press(page, '#battle-close');
  await walk(IN_PARTY);
  await meetPower(page);
  await read('first contact');
  await page.waitForTimeout(SEEN_AFTER);
  await press(page, '#vs-peace');
  for (const reason of ['eliminated', 'conquest', 'science', 'supremacy']) {
    await endParty(page, reason);
    await read(`the end by ${reason}`);
  }
  await device.close();
  expect(Object.fromEntries(left)).toEqual({});
});

/** One for each language: a server shows everybody's rooms. */
async function openServer(): Promise<GameServer> {
  const dataFolder = await mkdtemp(join(tmpdir(), 'leftovers-'));
  const settings = { ...readSettings(), dataFolder, port: 0, partyThreads: 1 };
  const server = await startGameServer(settings, { folder: 'dist/game' });
  servers.push(server);
  return server;
}

/** A party of the language, as saved in a late year in which the player had a battle. */
function lateParty(language: Language): string {
  setLang(language);
  applyDataLanguage();
  let saved = '';
  playParty({
    size: 'medium',
    opponents: 4,
    race: 'terran',
    corpName: raceById('terran').name,
    seed: 3,
    years: 260,
    playOn: true,
    afterYear: (party) => {
      const isInBattle = party.battleReports.some(({ attackerId, defenderId }) => !attackerId || !defenderId);
      if (isInBattle) saved = partyText(party);
    },
  });
  return saved;
}

type Program = typeof import('../src/rules') & typeof import('../src/client/rooms');

function meetPower(page: Page): Promise<void> {
  return page.evaluate(() => {
    const { G, neighbours } = (globalThis as unknown as { ЗВ: Program }).ЗВ;
    G.встречиЖдут = [{ место: 0, кто: G.players.find(({ id, alive }) => id && alive)!.id, год: G.turn }];
    neighbours.показатьВстречу?.();
  });
}

/** With every achievement reached at once. */
function endParty(page: Page, reason: string): Promise<void> {
  return page.evaluate((winReason) => {
    const { G, neighbours, ДОСТИЖЕНИЯ } = (globalThis as unknown as { ЗВ: Program }).ЗВ;
    document.getElementById('gameover-overlay')?.remove();
    Object.assign(G, { over: true, winnerId: 1, winReason, новыеДостижения: ДОСТИЖЕНИЯ });
    neighbours.showGameOverOverlay?.();
  }, reason);
}

/** What is on screen, with the hints that come up beside the pointer and what is read aloud. */
function textsOf(page: Page): Promise<string[]> {
  return page.evaluate(() => {
    const found: (string | null)[] = [];
    for (const element of document.body.querySelectorAll<HTMLElement>('*')) {
      if (element.matches('script, style') || !element.checkVisibility()) continue;
      for (const name of ['title', 'aria-label', 'placeholder', 'alt'])
        found.push(element.getAttribute(name));
      for (const node of element.childNodes)
        if (node.nodeType === Node.TEXT_NODE) found.push(node.textContent);
    }
    return found.map((text) => text?.trim() ?? '').filter(Boolean);
  });
}

/** Without the wait of a real click for two frames, which the map makes long where there is no graphics card. */
async function press(page: Page, selector: string): Promise<void> {
  const press = (wanted: string) => {
    const buttons = [...document.querySelectorAll<HTMLElement>(wanted)];
    const button = buttons.find((each) => each.checkVisibility());
    button?.click();
    return Boolean(button);
  };
  const wait = page.waitForFunction(press, selector, { polling: 50 });
  expect(await wait.catch(() => null), selector).not.toBeNull();
  await page.evaluate(passFrames, SHOWN_AFTER);
}

function tab(panel: string): string {
  return `.nav-btn[data-panel="${panel}"]`;
}

function settingsSection(id: string): string {
  return `[data-section="${id}"]`;
}

function buildSection(n: number): string {
  return `#build-tabs button:nth-child(${n})`;
}
