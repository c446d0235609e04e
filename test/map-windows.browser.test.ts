import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { SEEN_AFTER } from '../src/client/early-press';
import type { Neighbours } from '../src/client/rooms';
import type { GameState, NewsItem } from '../src/rules';
import { continueParty, openMenu } from './browser';
import { playedDevice } from './played-device';
import { battleWaits } from './recorded-battles';
import { openSavedParty, type SavedParty } from './saved-party';
import { homeId, starPlace } from './star-places';

/** What the page's code files share. */
declare const ЗВ: {
  readonly G: GameState;
  readonly UI: { readonly autoPlay: boolean };
  readonly neighbours: Neighbours;
};

const PILE = 14;

let party: SavedParty;
let page: Page;

/** A party in which two new neighbours await a word, and news lies on the pile. */
function eventfulDevice(): Record<string, string> {
  const records = playedDevice();
  const party = JSON.parse(records.zvd_save_v1) as GameState;
  party.встречиЖдут = [2, 3].map((кто) => ({ место: 0, кто, год: party.turn }));
  party.pendingEvents = Array.from(
    { length: PILE },
    (_, i): NewsItem => ({ text: `<b>${i}`, kind: 'war', data: {} }),
  );
  return { ...records, zvd_save_v1: JSON.stringify(party) };
}

beforeAll(async () => {
  party = await openSavedParty({ records: eventfulDevice() });
  ({ page } = party);
});

afterAll(() => party.close());

const newsLines = () => page.locator('.ev-line').count();
const meetings = () => page.locator('.vstrecha-card').count();

it('asks for a first word to each new neighbour, and nothing but an answer closes the question', async () => {
  await page.waitForSelector('.vstrecha-card');
  await page.touchscreen.tap(195, 70);
  await page.keyboard.press('Escape');
  await page.keyboard.press('KeyC');
  expect(await page.locator('#panel.open').count()).toBe(0);
  const first = await page.textContent('.vs-name');
  await page.waitForTimeout(SEEN_AFTER);
  await page.tap('#vs-peace');
  await page.waitForFunction((name) => {
    const now = document.querySelector('.vs-name')?.textContent;
    return now && now !== name;
  }, first);
  await page.waitForTimeout(SEEN_AFTER);
  await page.tap('#vs-war');
  await expect.poll(meetings).toBe(0);
});

it('shows the newest of the waiting news, as text', async () => {
  // The key would go to a card that a passing year brings up.
  await page.evaluate(() => {
    ЗВ.neighbours.stopAutoPlay?.();
    Object.assign(ЗВ.G, { forcedEvents: [], toastQueue: [] });
  });
  await page.waitForTimeout(SEEN_AFTER);
  if (await newsLines()) await page.tap('.ev-list');
  const news = page.locator('[data-gal=news]');
  // At the end of the opening flight the capital's card comes to lie over it.
  while (!(await newsLines())) {
    await page.evaluate(() => ЗВ.neighbours.closeStarTooltip?.());
    await news.tap({ timeout: 2000 }).catch(() => {});
  }
  expect(await newsLines()).toBe(12);
  expect(await page.textContent('.ev-line >> nth=0')).toContain('<b>2');
});

it('takes a tap beside a card for no more than its closing, whatever lies under the finger, and its news for read', async () => {
  const radar = () => page.locator('#minimap-overlay.open').count();
  await page.evaluate(() => ЗВ.neighbours.toggleMinimapOverlay?.());
  const tab = (await page.locator('.nav-btn[data-panel=fleet]').boundingBox())!;
  await page.touchscreen.tap(tab.x + tab.width / 2, tab.y + tab.height / 2);
  await expect.poll(newsLines).toBe(0);
  expect([await page.locator('#panel.open').count(), await radar()]).toEqual([0, 1]);
  await page.keyboard.press('Escape');
  expect(await radar()).toBe(0);
  expect(await page.evaluate(() => ЗВ.G.pendingEvents)).toEqual([]);
});

it('hears no press that was meant for what a card came over', async () => {
  const relations = () => page.evaluate(() => JSON.stringify(ЗВ.G.diplo));
  const before = await relations();
  await page.evaluate(() => {
    ЗВ.G.встречиЖдут = [{ место: 0, кто: 2, год: ЗВ.G.turn }];
    ЗВ.neighbours.показатьВстречу?.();
    // In the same moment, however busy the machine is.
    const button = document.getElementById('vs-war')!;
    button.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
    button.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }));
    button.click();
  });
  expect(await relations()).toBe(before);
  await page.waitForTimeout(SEEN_AFTER);
  await page.tap('#vs-war');
  await expect.poll(meetings).toBe(0);
  expect(await relations()).not.toBe(before);
});

it('shows a headline alone, and next the other news of its year, and what has come while a card was open', async () => {
  await page.evaluate(() => {
    const item = (text: string, kind: NewsItem['kind']) => ({ text, kind, data: {} });
    ЗВ.G.forcedEvents = [item('fall', 'elimination')];
    ЗВ.G.toastQueue = [item('small', 'star'), item('the same fall', 'elimination'), item('war', 'war')];
  });
  await page.evaluate(() => ЗВ.neighbours.refreshAfterYear?.());
  for (const lines of [['fall'], ['small', 'war', 'peace'], ['peace']]) {
    await expect.poll(() => page.locator('.ev-line > :last-child').allTextContents()).toEqual(lines);
    if (lines[0] !== 'peace')
      await page.evaluate(() => ЗВ.G.toastQueue.push({ text: 'peace', kind: 'peace', data: {} }));
    await page.waitForTimeout(SEEN_AFTER);
    await page.tap('.ev-list');
  }
  expect(await newsLines()).toBe(0);
});

it('opens the radar once however long its key is held, and goes on under a held key once the news has been seen', async () => {
  for (let times = 0; times < 4; times++) await page.keyboard.down('KeyM');
  await page.keyboard.up('KeyM');
  expect(await page.locator('#minimap-overlay.open').count()).toBe(1);
  await page.keyboard.press('KeyM');
  await page.keyboard.down('Equal');
  await page.evaluate(() => {
    ЗВ.G.toastQueue = [{ text: 'seen', kind: 'war', data: {} }];
    ЗВ.neighbours.refreshAfterYear?.();
  });
  await expect.poll(newsLines).toBe(1);
  await page.waitForTimeout(SEEN_AFTER);
  await page.keyboard.down('Equal');
  expect(await newsLines()).toBe(0);
  await page.keyboard.up('Equal');
});

it('leads from a star on the map to its colony panel, and back', async () => {
  const manage = page.locator('#tip-opencolony');
  await party.rest();
  const { x, y } = await starPlace(page, await homeId(page));
  // The opening flight may have left the capital's card open.
  if (!(await manage.isVisible())) await page.touchscreen.tap(x, y);
  await manage.tap();
  await page.waitForSelector('#panel.open');
  expect(await page.locator('#star-tooltip').isVisible()).toBe(false);
  await page.goBack();
  await page.waitForSelector('#panel:not(.open)', { state: 'attached' });
  expect(party.failures).toEqual([]);
});

it('tells the last news before the end of the party, and the keys speak to the topmost of them', async () => {
  await page.evaluate(() => {
    ЗВ.neighbours.closeStarTooltip?.();
    ЗВ.neighbours.toggleMinimapOverlay?.();
    Object.assign(ЗВ.G, { over: true, winnerId: 1, winReason: 'eliminated', battleReports: [] });
    ЗВ.G.toastQueue = [{ text: 'the last news', kind: 'war', data: {} }];
    ЗВ.neighbours.refreshAfterYear?.();
  });
  const onTop = () => page.evaluate(() => document.activeElement?.closest('.scrim')?.className);
  await expect.poll(onTop).toContain('stage-scrim');
  expect(await page.locator('#gameover-overlay').count()).toBe(0);
  await page.waitForTimeout(SEEN_AFTER);
  await page.keyboard.press('Enter');
  await expect.poll(onTop).toContain('party-end');
  expect(await page.textContent('.end-line')).toContain('⚔ CONQUEST');
  // Whatever comes up under the card takes no key from it.
  await page.evaluate(() => ЗВ.neighbours.openFleetPanel?.());
  expect(await onTop()).toContain('party-end');
  const pressEnter = async () => {
    await page.keyboard.press('Enter');
    return page.isVisible('#screen-menu');
  };
  await expect.poll(pressEnter).toBe(true);
  expect(await page.locator('.scrim:not(#panel-scrim), #minimap-overlay.open').count()).toBe(0);
});

/** Runs in the page: on a busy machine the battle would be over, and count as seen, before the page is left. */
function pauseBattles(): void {
  setInterval(() => document.querySelector<HTMLElement>('#battle-pause:not(.on, .hidden)')?.click(), 100);
}

it('keeps the news behind a battle until they are read, whatever is pressed, and also over a reload', async () => {
  const records = battleWaits('duel', { lang: 'en' });
  const { page, server, close } = await openSavedParty({ records, inPage: [pauseBattles] });
  const news = () =>
    page.evaluate(() => [...(ЗВ.G.forcedEvents ?? []), ...ЗВ.G.toastQueue].map(({ text }) => text));
  await page.waitForSelector('#battle-screen');
  const unread = await news();
  expect(unread).not.toEqual([]);
  await page.keyboard.press('Escape');
  await page.goBack();
  expect(await news()).toEqual(unread);
  await openMenu(page, server);
  await continueParty(page);
  await page.waitForSelector('#battle-screen');
  expect((await news()).slice(0, unread.length)).toEqual(unread);
  await page.waitForTimeout(SEEN_AFTER);
  await page.tap('#battle-skip');
  await page.tap('#battle-close');
  while ((await news()).length) {
    await page.waitForSelector('.ev-list');
    await page.waitForTimeout(SEEN_AFTER);
    await page.tap('.ev-list');
  }
  await close();
});
