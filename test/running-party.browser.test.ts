import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { SEEN_AFTER } from '../src/client/early-press';
import type { InterfaceState } from '../src/client/interface-state';
import type { Neighbours } from '../src/client/rooms';
import type { mapCentre } from '../src/map/scroll-camera';
import type * as Rules from '../src/rules';
import type { показатьПрологРасы } from '../src/shell/party/race-prologue';
import { openMenu } from './browser';
import { openSavedParty, type SavedParty } from './saved-party';

/** What the page's code files share. */
declare const ЗВ: typeof Rules & {
  readonly UI: InterfaceState;
  readonly mapCentre: typeof mapCentre;
  readonly neighbours: Neighbours;
  readonly показатьПрологРасы: typeof показатьПрологРасы;
};

const FLIGHT = 3700;
const A_YEAR = 3000;

let party: SavedParty;
let page: Page;

/** One saved party is continued, and every test goes on from where the last one left it. */
beforeAll(async () => {
  party = await openSavedParty({ inPage: [noteSounds] });
  ({ page } = party);
});

afterAll(() => party.close());

function noteSounds(): void {
  const played: AudioBufferSourceNode[] = [];
  Object.assign(window, { played });
  const { start } = AudioBufferSourceNode.prototype;
  AudioBufferSourceNode.prototype.start = function (...when) {
    played.push(this);
    start.apply(this, when);
  };
}

const year = async () => Number(await page.textContent('#tb-turnnum'));
const isPaused = () => page.locator('#btn-autoplay.paused').count();
const zoom = () => page.evaluate(() => ЗВ.UI.camera.scale);
const scroll = () => page.locator('#map-wrap').evaluate((area) => [area.scrollLeft, area.scrollTop]);
/** How many short ones have begun. */
const clicks = () =>
  page.evaluate(() => {
    const { played } = window as unknown as { played: AudioBufferSourceNode[] };
    return played.splice(0).filter(({ buffer }) => buffer!.duration < 0.2).length;
  });

/** All at once, before a flight ends or a year passes. */
function press(...ids: readonly string[]): Promise<void> {
  return page.evaluate((buttons) => {
    for (const id of buttons) document.getElementById(id)?.click();
  }, ids);
}

function touch(type: 'touchStart' | 'touchMove' | 'touchEnd', ...xs: readonly number[]): Promise<void> {
  return party.touch(type, ...xs.map((x) => ({ x, y: 400 })));
}

it('lets the years pass after the flight to the capital, until it is paused', async () => {
  await page.waitForSelector('#btn-autoplay:not(.paused)');
  const first = await year();
  // Pressed within the page, before the news of a later year can cover the button.
  const pauseAfter = (start: number) => {
    if (Number(document.getElementById('tb-turnnum')!.textContent) <= start) return false;
    document.getElementById('btn-autoplay')!.click();
    return true;
  };
  await page.waitForFunction(pauseAfter, first, { polling: 50 });
  expect(await isPaused()).toBe(1);
});

it('shows what the power has, and what waits for the player', async () => {
  const figures = await page.locator('.tb-item:visible .tb-val').allTextContents();
  expect(figures).toEqual(
    [/^₡\d/, /^\d+%$/, /^\+\d+$/, /^1$/, /^3$/].map((form) => expect.stringMatching(form)),
  );
  expect(await page.textContent('#nav-colonies-badge')).toBe('1');
});

it('takes a year by the key, also while paused, and leaves keys of the browser alone', async () => {
  const before = await year();
  await page.keyboard.press('Space');
  await page.keyboard.press('Space');
  expect(await year()).toBe(before + 2);
  await page.keyboard.press('Control+KeyP');
  expect(await isPaused()).toBe(1);
  await page.keyboard.press('KeyP');
  expect(await isPaused()).toBe(0);
  await page.keyboard.press('KeyP');
});

it.each([
  ['the story of a race', () => void ЗВ.показатьПрологРасы(), '.race-prologue'],
  ['a ship', () => ЗВ.neighbours.открытьОсмотрКорпуса?.(2), '#ship-viewer:not(.hidden)'],
])('presses the button that %s gives the focus to, and takes no year behind it', async (_, open, window) => {
  const before = await year();
  await page.evaluate(open);
  await page.waitForSelector(window);
  await page.keyboard.press('Space');
  await page.waitForSelector(window, { state: 'detached' });
  expect(await year()).toBe(before);
});

it('begins by the space bar also after a press beside the button of the story', async () => {
  await page.evaluate(() => void ЗВ.показатьПрологРасы());
  await page.click('.pr-story');
  await page.keyboard.press('Space');
  await page.waitForSelector('.race-prologue', { state: 'detached' });
});

it('goes round the speeds', async () => {
  const speeds = [];
  for (let press = 0; press < 4; press++) {
    await page.click('#btn-speed');
    speeds.push(await page.textContent('#btn-speed'));
  }
  expect(speeds).toEqual(['×1,5', '×2', '×3', '×1']);
});

it('zooms by two fingers, the wheel, the keys and a double tap that also leads back', async () => {
  await party.settle();
  const start = await zoom();
  await touch('touchStart', 150);
  await touch('touchStart', 150, 230);
  await touch('touchMove', 130, 250);
  await touch('touchEnd', 130);
  await touch('touchEnd');
  const pinched = await zoom();
  expect(pinched / start).toBeCloseTo(1.5, 1);

  await page.mouse.move(200, 400);
  await page.mouse.wheel(0, 100);
  await expect.poll(async () => (await zoom()) / pinched).toBeCloseTo(1 / 1.3, 1);
  await page.keyboard.press('Equal');
  await expect.poll(async () => (await zoom()) / pinched).toBeCloseTo(1.35 / 1.3, 1);

  await party.rest();
  const before = await zoom();
  await page.mouse.dblclick(300, 480);
  await expect.poll(async () => (await zoom()) / before).toBeCloseTo(2, 1);
  // Else the four presses would be two pairs in the wrong order.
  await party.rest();
  await page.mouse.dblclick(300, 480);
  await expect.poll(async () => (await zoom()) / before).toBeCloseTo(1, 1);
});

it('moves under the mouse', async () => {
  const [left, top] = await scroll();
  await page.mouse.move(200, 400);
  await page.mouse.down();
  await page.mouse.move(160, 380, { steps: 4 });
  await page.mouse.up();
  expect(await scroll()).not.toEqual([left, top]);
});

it('shows the same place and sky after every change of the settings', async () => {
  await party.rest();
  const place = () =>
    page.evaluate(() => {
      const { x, y } = ЗВ.mapCentre();
      return [x, y].map(Math.round);
    });
  const sky = () =>
    page.locator('#bgl2').evaluate(({ style }) => Number.parseFloat(style.backgroundPosition));
  const [before, skyBefore] = [await place(), await sky()];
  for (const control of ['#set-names', '#set-names', '#uiscale [data-v="115"]', '#uiscale [data-v="100"]']) {
    await press('btn-menu', 'm-settings');
    await page.click('[data-section=ui]');
    await page.click(control);
    await press('set-back', 'btn-page-back');
    await party.rest();
    expect(await place(), control).toEqual(before);
  }
  expect(await sky()).toBeCloseTo(skyBefore, 0);
});

it('clicks when a button is really pressed', async () => {
  await clicks();
  await page.click('#btn-speed');
  await expect.poll(clicks).toBe(1);
  await page.hover('#btn-speed');
  await page.mouse.down();
  await page.mouse.move(100, 300);
  await page.mouse.up();
  await page.waitForTimeout(100);
  expect(await clicks()).toBe(0);
});

it('tells about itself, and hands the journal over as a file', async () => {
  await page.keyboard.press('F2');
  const board = page.locator('.diagnostics pre');
  await page.keyboard.type('год');
  await page.keyboard.press('Enter');
  expect(await board.textContent()).toContain(`· ${await year()}`);
  const download = page.waitForEvent('download');
  await page.keyboard.type('лог');
  await page.keyboard.press('Enter');
  const file = await (await download).path();
  const journal = JSON.parse(await readFile(file, 'utf8'));
  expect(journal).toMatchObject({ вид: 'зарвенд-галактики-журнал', какЗапущено: 'http:' });
  expect(journal.записи).toHaveLength(journal.записей);
  await page.evaluate(() => {
    const { createObjectURL } = URL;
    URL.createObjectURL = () => {
      URL.createObjectURL = createObjectURL;
      throw new Error('forbidden');
    };
  });
  await page.keyboard.type('лог');
  await page.keyboard.press('Enter');
  expect(await board.textContent()).toContain('не вышло сохранить: forbidden');
  await page.keyboard.press('F2');
  expect(await page.locator('.diagnostics').isVisible()).toBe(false);
});

it('lets the years pass behind the settings, and loses no news when these are drawn anew', async () => {
  await page.evaluate(() => ЗВ.notify('Unread', 'war'));
  // By the button: the browser may not have taken the focus off the closed board's line yet, which would eat a key.
  await press('btn-autoplay', 'btn-menu', 'm-settings');
  await page.dispatchEvent('[data-section=graphics]', 'click');
  await page.waitForSelector('.ev-card');
  await page.evaluate(() => history.back());
  await page.waitForSelector('.set-list');
  expect(await page.locator('.ev-card').allTextContents()).toEqual([expect.stringContaining('Unread')]);
  await page.waitForTimeout(SEEN_AFTER);
  await page.click('.ev-head');
  await press('btn-page-back', 'btn-autoplay');
});

it('asks before it opens the party in a second window, and then stops in the first until it is played there again', async () => {
  const second = await page.context().newPage();
  await openMenu(second, party.server);
  await second.click('#btn-continue');
  await second.click('.save-open >> nth=0');
  await second.click('.question-card [data-answer=no]');
  expect(await second.isVisible('#screen-page')).toBe(true);
  await second.click('.save-open >> nth=1');
  await second.waitForSelector(':is(#screen-loading, #screen-game):not(.hidden)');
  expect(await second.locator('.question-card').count()).toBe(0);

  const playHere = async (here: Page, other: Page) => {
    await here.click('.question-card [data-answer=yes]');
    await here.waitForSelector('#screen-game:not(.hidden)');
    await other.waitForSelector('.question-card');
    expect(await other.isVisible('#screen-menu')).toBe(true);
  };
  await openMenu(second, party.server);
  await second.click('#btn-continue');
  await second.click('.save-open >> nth=0');
  const lived = await year();
  await playHere(second, page);
  await page.waitForTimeout(SEEN_AFTER);
  await playHere(page, second);
  expect(await year()).toBeGreaterThanOrEqual(lived);
  await second.close();
});

it('lets no year pass behind the menu when the player leaves during the flight', async () => {
  await press('btn-menu', 'm-exit', 'btn-continue');
  await page.click('.save-open >> nth=0');
  await page.waitForSelector('#screen-game:not(.hidden)');
  await press('btn-menu', 'm-exit', 'btn-settings');
  const before = await year();
  // By the page's own timers, of which the later never comes first.
  await page.evaluate((time) => new Promise((over) => setTimeout(over, time)), FLIGHT + A_YEAR);
  expect(await year()).toBe(before);
});

it('leaves no card of a star behind that the first step back on the menu would close', async () => {
  await press('btn-page-back', 'btn-continue');
  await page.click('.save-open >> nth=0');
  await page.waitForSelector('#star-tooltip:not(.hidden)');
  await press('btn-menu', 'm-exit');
  await expect.poll(() => page.evaluate(() => history.state)).toBe(null);
});

it('has met no error on the way', () => {
  expect(party.failures).toEqual([]);
});
