/**
 * Takes stills of the recorded battles at fixed moments, one sheet for each battle, for people to look at:
 * `npm run battles`, or `npm run battles -- siege 390x664 corner en 3000 5000` for less
 * of them, at moments of one's own in milliseconds.
 */
import { mkdirSync } from 'node:fs';
import type { Page } from 'playwright-core';
import sharp from 'sharp';
import { claimGraphicsCard, continueParty, openBrowser, openMenu, serveGame } from './browser';
import { giveTimeToHand, holdTime, passTime } from './held-time';
import { PHONE, SMALL_PHONE, windowName } from './phones';
import { BATTLES, battleWaits } from './recorded-battles';
import { settleParty } from './saved-party';
import { showBattle } from './shown-battle';

const TARGET = 'dist/shots';
const MOMENTS = [1500, 4000, 7000, 11_000, 16_000, 22_000];
/** Until the models and surfaces of the scene have come. */
const LOADS_WITHIN = 3000;
const CARD_SHOWN_BY = 60_000;
const SHEET_WIDTH = 2400;
const WIDE_COLUMNS = 3;
const GAP = 6;
const WINDOWS = [...[PHONE, SMALL_PHONE].map(windowName), '1440x900'];

const words = process.argv.slice(2).filter((word) => !word.endsWith('.ts'));
const named = (among: readonly string[]) => among.filter((name) => words.includes(name));
const names = named(Object.keys(BATTLES));
const windows = named(WINDOWS);
const lang = (['en', 'uk'] as const).find((name) => words.includes(name)) ?? 'ru';
const isCorner = words.includes('corner');
const asked = words.map(Number).filter(Boolean);
const moments = asked.length ? asked : MOMENTS;

mkdirSync(TARGET, { recursive: true });
const browser = await openBrowser();
const server = await serveGame();
const kinds = names.length ? names : Object.keys(BATTLES);
for (const window of windows.length ? windows : WINDOWS) {
  const page = await openParty(window);
  for (const name of kinds) await takeSheet(page, name, window);
  await page.context().close();
}
await browser.close();
server.close();

/** In the party of a battle that leaves the player his capital, to whose card the game opens. */
async function openParty(window: string): Promise<Page> {
  const [width, height] = window.split('x').map(Number);
  const isPhone = width < 600;
  const context = await browser.newContext({
    viewport: { width, height },
    hasTouch: isPhone,
    isMobile: isPhone,
  });
  await context.addInitScript(
    (texts) => {
      for (const [key, text] of Object.entries(texts)) localStorage.setItem(key, text);
    },
    battleWaits('duel', { lang }),
  );
  await context.addInitScript(claimGraphicsCard);
  await giveTimeToHand(context);
  const page = await context.newPage();
  page.on('pageerror', (error) => console.error(error.stack));
  await openMenu(page, server);
  await continueParty(page);
  await settleParty(page);
  await holdTime(page);
  return page;
}

/** Every battle has its own party, which takes the place of the one before. */
async function takeSheet(page: Page, name: string, window: string): Promise<void> {
  await showBattle(page, name, isCorner);
  const stills: Buffer[] = [];
  let passed = 0;
  for (const moment of moments) {
    await passTime(page, moment - passed);
    if (!passed) await page.waitForTimeout(LOADS_WITHIN);
    await passTime(page, 1);
    passed = moment + 1;
    stills.push(await page.screenshot());
  }
  if (!asked.length) {
    while (passed < CARD_SHOWN_BY && !(await page.$('#battle-screen.бой-итог'))) {
      await passTime(page, 1000);
      passed += 1000;
    }
    await passTime(page, 1000);
    stills.push(await page.screenshot());
  }
  const file = `${TARGET}/battle-${name.replaceAll(' ', '-')}_${lang}_${window}${isCorner ? '_corner' : ''}.png`;
  await joinStills(stills, file);
  console.log(file);
}

async function joinStills(stills: readonly Buffer[], file: string): Promise<void> {
  const { width = 1, height = 1 } = await sharp(stills[0]).metadata();
  const columns = Math.min(stills.length, width < height ? stills.length : WIDE_COLUMNS);
  const still = { width: Math.min(width, Math.floor(SHEET_WIDTH / columns) - GAP), height: 0 };
  still.height = Math.round((still.width * height) / width);
  const sheet = {
    width: columns * (still.width + GAP),
    height: Math.ceil(stills.length / columns) * (still.height + GAP),
    channels: 3 as const,
    background: '#333',
  };
  const parts = stills.map(async (input, i) => ({
    input: await sharp(input).resize(still).toBuffer(),
    left: (i % columns) * (still.width + GAP),
    top: Math.floor(i / columns) * (still.height + GAP),
  }));
  await sharp({ create: sheet })
    .composite(await Promise.all(parts))
    .toFile(file);
}
