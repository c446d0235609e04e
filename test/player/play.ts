/** One party from the menu on, ruled by a scripted player through the screens alone. */
import type { Browser } from 'playwright-core';

import type { LangCode } from '../../src/lang';
import {
  type GameState,
  GFX_PRESETS,
  host,
  humanPlayer,
  playerColonies,
  playerShips,
  saveGame,
  setG,
} from '../../src/rules';

import { type GameServer, openMenu, openMenuOffline } from '../browser';
import { memoryStore } from '../headless';
import { lateParty } from '../late-party';
import { lightDevice } from '../light-device';
import { settleParty } from '../saved-party';
import { type Deeds, keepChronicle } from './deeds';
import { type Hands, handsOn, timePanels } from './hands';
import { clearTheWay, readAll, ruleYear } from './ruler';

export interface PlayOptions {
  readonly seed: number;
  readonly years: number;
  readonly language: LangCode;
  readonly width: number;
  readonly height: number;
  /** Of every fault and of the party now and then, for people to look at. */
  readonly takesPictures?: boolean;
  /** Plays what the browser keeps of the game, with its server stopped. */
  readonly offline?: boolean;
}

/** The years within which a decent player has done each thing; whom he meets, and who wins, is the galaxy's doing. */
const DONE_BY: Readonly<Record<keyof Deeds, number>> = {
  founded: 150,
  researched: 150,
  designs: 150,
  ships: 150,
  trades: 150,
  treaties: 200,
  battles: 200,
  won: Number.POSITIVE_INFINITY,
  taken: Number.POSITIVE_INFINITY,
};
const PROGRESS_EVERY = 25;
const ALBUMS = 'dist/play';

const TABS = ['colonies', 'fleet', 'yard', 'science', 'diplo'].map((tab) => `.nav-btn[data-panel="${tab}"]`);

/** Answers all that was wrong on the way. */
export async function playByHand(
  browser: Browser,
  server: GameServer,
  options: PlayOptions,
): Promise<string[]> {
  const hands = await openDevice(browser, options);
  await (options.offline ? openMenuOffline : openMenu)(hands.page, server);
  await startParty(hands);
  await hands.watchBattles();
  const { deeds, note } = keepChronicle();
  let year = 0;
  for (; year < options.years; year++) {
    await hands.look();
    note(await hands.battles());
    if (!(await clearTheWay(hands))) break;
    await ruleYear(hands, deeds, year);
    if (!(await passYear(hands))) break;
    if (year % PROGRESS_EVERY === 0) {
      console.log(summary(year, deeds));
      if (options.takesPictures) await hands.picture(`year-${year}`);
    }
  }
  await hands.look();
  note(await hands.battles());
  console.log(summary(year, deeds));
  for (const deed of Object.keys(DONE_BY) as (keyof Deeds)[]) {
    if (year >= DONE_BY[deed] && !deeds[deed]) hands.fault(`${year} years, but 0 ${deed}`);
  }
  return closeDevice(hands);
}

/** Looks into every panel of a party as large as they get. Its log was written in Russian. */
export async function visitLateParty(
  browser: Browser,
  server: GameServer,
  options: PlayOptions,
): Promise<string[]> {
  const hands = await openDevice(browser, options, savedParty(lateParty('terran', options.seed)));
  await openMenu(hands.page, server);
  await hands.page.click('#btn-continue');
  await hands.page.click('.save-open');
  await settleParty(hands.page);
  // On a slow machine a year has passed before.
  await clearTheWay(hands);
  await readAll(hands);
  await timePanels(hands, TABS);
  return closeDevice(hands);
}

async function openDevice(
  browser: Browser,
  { seed, language, width, height, takesPictures, offline }: PlayOptions,
  records: Readonly<Record<string, string>> = {},
): Promise<Hands> {
  const device = await lightDevice(browser, {
    viewport: { width, height },
    hasTouch: width < height,
    records,
    serviceWorkers: offline ? 'allow' : 'block',
    settings: { ...GFX_PRESETS.economy, lang: language },
    paints: takesPictures && 'pictures',
    frame: 200,
  });
  await device.addInitScript(seedChance, seed);
  const party = Object.keys(records).length ? 'late' : seed;
  const album = `${ALBUMS}/${party}-${language}-${width}x${height}`;
  return handsOn(await device.newPage(), language, album);
}

async function closeDevice({ page, faults }: Hands): Promise<string[]> {
  await page.context().close();
  return [...faults];
}

function savedParty(party: GameState): Record<string, string> {
  const texts = new Map<string, string>();
  host.store = memoryStore(texts);
  setG(party);
  saveGame();
  return Object.fromEntries(texts);
}

async function startParty(hands: Hands): Promise<void> {
  const { page } = hands;
  await page.click('#btn-newgame');
  await hands.read();
  await page.click('#btn-launch');
  await page.click('#brief-go');
  await page.click('#pr-go');
  await page.waitForSelector('#btn-autoplay:not(.paused)');
  await page.click('#btn-autoplay');
}

/** By the key that a player has for it. */
async function passYear({ page, fault }: Hands): Promise<boolean> {
  const before = await page.textContent('#tb-turnnum');
  await page.keyboard.press('Space');
  const passed = await page
    .waitForFunction((year) => document.querySelector('#tb-turnnum')?.textContent !== year, before)
    .catch(() => null);
  if (!passed) fault(`the year ${before} does not end`);
  return passed !== null;
}

function summary(years: number, deeds: Deeds): string {
  const { id, money } = humanPlayer();
  const parts = Object.entries(deeds).map(([deed, count]) => `${count} ${deed}`);
  const now = `${playerColonies(id).length} colonies, ${playerShips(id).length} ships, ₡${Math.round(money)}`;
  return `${years} years: ${now}; ${parts.join(', ')}`;
}

/** The same seed gives the same galaxy. */
function seedChance(seed: number): void {
  let state = seed >>> 0;
  Math.random = () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
}
