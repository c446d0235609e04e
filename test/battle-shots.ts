/**
 * Takes stills of the recorded battles at fixed moments, one sheet for each battle, for people to look at:
 * `npm run battles`, or `npm run battles -- siege 390x844 corner en 3000 5000` for less
 * of them, at moments of one's own in milliseconds.
 */
import { mkdirSync } from 'node:fs';
import sharp from 'sharp';
import { defaultSettings, G, SETTINGS_KEY, SLOT_KEY, slotKey } from '../src/rules';
import { openBrowser, openMenu, serveGame } from './browser';
import { giveTimeToHand, holdTime, passTime } from './held-time';
import { BATTLES } from './recorded-battles';

const TARGET = 'dist/shots';
const MOMENTS = [1500, 4000, 7000, 11_000, 16_000, 22_000];
/** Until the models and surfaces of the scene have come. */
const LOADS_WITHIN = 3000;
const CARD_SHOWN_BY = 60_000;
const SHEET_WIDTH = 2400;
const WIDE_COLUMNS = 3;
const GAP = 6;
const WINDOWS = ['390x844', '1440x900'];

const words = process.argv.slice(2).filter((word) => !word.endsWith('.ts'));
const named = (among: readonly string[]) => among.filter((name) => words.includes(name));
const names = named(Object.keys(BATTLES));
const windows = named(WINDOWS);
const [lang = 'ru'] = named(['en', 'uk']);
const isCorner = words.includes('corner');
const asked = words.map(Number).filter(Boolean);
const moments = asked.length ? asked : MOMENTS;

mkdirSync(TARGET, { recursive: true });
const browser = await openBrowser();
const server = await serveGame();
for (const name of names.length ? names : Object.keys(BATTLES)) {
  for (const window of windows.length ? windows : WINDOWS) await takeSheet(name, window);
}
await browser.close();
server.close();

async function takeSheet(name: string, window: string): Promise<void> {
  const [width, height] = window.split('x').map(Number);
  const isPhone = width < 600;
  const context = await browser.newContext({
    viewport: { width, height },
    hasTouch: isPhone,
    isMobile: isPhone,
  });
  await context.addInitScript((texts) => {
    for (const [key, text] of Object.entries(texts)) localStorage.setItem(key, text);
  }, storeWith(name));
  await giveTimeToHand(context);
  const page = await context.newPage();
  page.on('pageerror', (error) => console.error(error.stack));
  await openMenu(page, server);
  await page.click('#btn-continue');
  await page.click('.save-open');
  await page.waitForSelector('#screen-game:not(.hidden)', { timeout: 120_000, state: 'attached' });
  await holdTime(page);
  // The battle waits in the party: the end of the year shows it, and on a slow machine one may have passed already.
  if (!(await page.$('#battle-screen'))) await page.keyboard.press('Space');
  for (let i = 0; i < 200 && !(await page.$('#battle-screen')); i++) await passTime(page, 100);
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
  await context.close();
  const file = `${TARGET}/battle-${name.replaceAll(' ', '-')}_${lang}_${window}${isCorner ? '_corner' : ''}.png`;
  await joinStills(stills, file);
  console.log(file);
}

/** The slot is written by hand, since a save drops the long records of battles. */
function storeWith(name: string): Record<string, string> {
  BATTLES[name]();
  const settings = { ...defaultSettings(), lang, боиПоказ: isCorner ? 'уголок' : 'экран' };
  return { [slotKey(0)]: JSON.stringify(G), [SLOT_KEY]: '0', [SETTINGS_KEY]: JSON.stringify(settings) };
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
