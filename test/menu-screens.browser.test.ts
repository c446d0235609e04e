import { setTimeout as pause } from 'node:timers/promises';
import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Neighbours } from '../src/client/rooms';
import type { Point } from '../src/rules/state';
import { type GameServer, openBrowser, openMenu, serveGame } from './browser';
import { lightDevice } from './light-device';
import { SMALL_PHONE } from './phones';
import { playedDevice } from './played-device';

/** What the page's code files share. */
declare const ЗВ: { readonly neighbours: Neighbours };

/** After the finger is lifted. */
const LEAVES_WITHIN = 300;
/** Time enough for a window to open. */
const ANSWERS_AFTER = 1000;

let browser: Browser;
let server: GameServer;
let page: Page;
const failures: string[] = [];

/** One visit to the menu; every test leaves the page on the menu again. */
beforeAll(async () => {
  [browser, server] = await Promise.all([openBrowser(), serveGame()]);
  const device = await lightDevice(browser, {
    viewport: { width: 1280, height: 800 },
    records: playedDevice(),
    settings: { dust: true },
  });
  page = await device.newPage();
  page.on('pageerror', (error) => failures.push(String(error.stack)));
  await openMenu(page, server);
});

afterAll(async () => {
  await browser.close();
  server.close();
  expect(failures).toEqual([]);
});

const text = (selector: string) => page.innerText(selector);

it('speaks the chosen language on every screen, and Russian again', async () => {
  await page.click('#btn-settings');
  await page.click('[data-section="ui"]');
  await page.click('#lang [data-v="en"]');
  expect(await text('#page-title')).toBe('SETTINGS');
  await page.click('#btn-page-back');
  await page.click('#btn-newgame');
  await expect.poll(() => text('.field-presets .field-label')).toBe('QUICK CHOICE');
  await page.click('#btn-setup-back');
  await page.click('#btn-settings');
  await page.click('#lang [data-v="ru"]');
  await page.click('#set-back');
  await page.click('#btn-page-back');
  await page.click('#btn-newgame');
  await expect.poll(() => text('.field-presets .field-label')).toBe('БЫСТРЫЙ ВЫБОР');
  await page.click('#btn-setup-back');
});

it('opens the brief by a double tap, and closes it before the setup by going back', async () => {
  // So narrow that the brief's own buttons lie under the launch button.
  await page.setViewportSize({ width: 320, height: 700 });
  await page.click('#btn-newgame');
  await page.dblclick('#btn-launch');
  expect(await page.locator('.setup-brief').count()).toBe(1);
  await page.goBack();
  await expect.poll(() => page.locator('.setup-brief').count()).toBe(0);
  expect(await page.isVisible('#screen-setup')).toBe(true);
  await page.goBack();
  await page.waitForSelector('#screen-menu:not(.hidden)');
  await page.setViewportSize({ width: 1280, height: 800 });
});

it('leaves the music button free on a small phone, and shows that a page goes on until its end', async () => {
  await page.setViewportSize(SMALL_PHONE);
  await page.click('#btn-music-toggle', { trial: true });
  await page.click('#btn-newgame');
  const column = page.locator('#screen-setup .setup-scroll');
  const goesOn = () => column.evaluate((element) => element.matches('[data-below]'));
  await expect.poll(goesOn).toBe(true);
  await column.evaluate((element) => element.scrollTo(0, element.scrollHeight));
  await expect.poll(goesOn).toBe(false);
  await page.click('#btn-setup-back');
  await page.setViewportSize({ width: 1280, height: 800 });
});

it('is neither loaded anew by a pull nor left by a sideways swipe', async () => {
  const visit = await page.context().newPage();
  // The browser goes back only to a page that was used.
  await visit.goto(server.address);
  await visit.mouse.click(1, 1);
  await openMenu(visit, server);
  const leaves: string[] = [];
  visit.on('request', (request) => request.isNavigationRequest() && leaves.push(request.url()));
  const finger = await visit.context().newCDPSession(visit);
  const drag = async (from: Point, to: Point) => {
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Point[]) =>
      finger.send('Input.dispatchTouchEvent', { type, touchPoints });
    await touch('touchStart', from);
    for (let part = 0.1; part <= 1; part += 0.1) {
      await touch('touchMove', { x: from.x + part * (to.x - from.x), y: from.y + part * (to.y - from.y) });
    }
    await touch('touchEnd');
    await visit.waitForTimeout(LEAVES_WITHIN);
    expect(leaves).toEqual([]);
  };
  for (const button of [null, '#btn-newgame', '#btn-settings']) {
    if (button) await visit.click(button);
    await drag({ x: 640, y: 60 }, { x: 640, y: 780 });
    await drag({ x: 10, y: 300 }, { x: 1270, y: 300 });
    if (button) await visit.goBack();
  }
  await visit.close();
});

it.each([
  ['#btn-newgame', '#screen-setup', '#btn-setup-back'],
  ['#btn-continue', '#screen-page', '#btn-page-back'],
  ['#btn-halloffame', '#screen-page', '#btn-page-back'],
  ['#btn-settings', '#screen-page', '#btn-page-back'],
])('keeps what %s opens within a small phone at the largest sizes', async (button, screen, back) => {
  const enlarge = (share: string) =>
    page.evaluate((value) => {
      for (const size of ['--ui-scale', '--text-scale'])
        document.documentElement.style.setProperty(size, value);
    }, share);
  await page.setViewportSize(SMALL_PHONE);
  await enlarge('1.4');
  await page.click(button);
  const column = page.locator(`${screen} .setup-scroll`);
  expect(await column.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0);
  await page.click(back);
  await enlarge('1');
  await page.setViewportSize({ width: 1280, height: 800 });
});

it('looks at a locked race without choosing it, and squeezes no flagship in a window of another shape', async () => {
  await page.click('#btn-newgame');
  const stretched = () =>
    page.locator('#rd-ship').evaluate((ship: HTMLCanvasElement) => {
      return (ship.width / ship.height) * (ship.clientHeight / ship.clientWidth);
    });
  await expect.poll(stretched).toBeCloseTo(1);
  await page.setViewportSize({ width: 768, height: 1024 });
  await expect.poll(stretched).toBeCloseTo(1);
  await page.setViewportSize({ width: 1280, height: 800 });
  await page.click('.race-cell.закрыта');
  expect(await page.locator('#race-detail .rd-locked').count()).toBe(1);
  expect(await text('#race-head-name')).toBe('ЛЮДИ');
  await page.click('.race-cell.sel');
  expect(await page.locator('#race-detail .rd-locked').count()).toBe(0);
  await page.click('#btn-setup-back');
});

it('lights a preset and puts it out again', async () => {
  await page.click('#btn-newgame');
  await page.click('[data-preset="duel"]');
  expect([await text('#size-value'), await text('#opp-val')]).toEqual(['КРОШЕЧНАЯ', '1']);
  await page.click('#opp-plus');
  expect(await page.locator('.tpl-chip.sel').count()).toBe(0);
  await page.click('#btn-setup-back');
});

it('shows a typed name as text, never as markup', async () => {
  await page.click('#btn-newgame');
  await page.click('#btn-rename');
  await page.fill('#inp-corpname', '<b>x</b><i>');
  await page.click('#btn-rename-ok');
  await page.click('#btn-launch');
  expect(await text('.brief-head strong')).toBe('<b>x</b><i>');
  await page.keyboard.press('Escape');
  expect(await page.locator('.setup-brief').count()).toBe(0);
  await page.click('#btn-setup-back');
});

it('closes a window for each press of the browser’s own back button, and then leaves as any page', async () => {
  const visit = await page.context().newPage();
  const device = await visit.context().newCDPSession(visit);
  // Whatever Playwright asks the page counts as a press of the player's, after which a browser allows more.
  const look = async (expression: string) =>
    (await device.send('Runtime.evaluate', { expression })).result.value as string;
  const goBack = () =>
    device.send('Input.dispatchMouseEvent', { type: 'mouseReleased', button: 'back', x: 9, y: 9 });
  const WINDOWS_OPEN = `globalThis.ЗВ
    ? Object.keys(ЗВ.WINDOWS).filter((name) => ЗВ.WINDOWS[name].isOpen()) + (document.querySelector('#set-back') ? ' section' : '')
    : location.protocol`;
  const seen = () => look(WINDOWS_OPEN);

  await visit.goto(`data:text/html,<a href="${server.address}">play</a>`);
  await visit.click('a');
  await visit.click('#gi-go');
  await visit.click('#btn-settings');
  await visit.click('[data-section="ui"]');
  expect(await seen()).toBe('page section');
  await goBack();
  await expect.poll(seen).toBe('page');
  await goBack();
  await expect.poll(seen).toBe('');
  // One that opens by itself.
  await look('void ЗВ.neighbours.openAboutPanel()');
  await expect.poll(() => look('history.state?.gameOverlay > 0')).toBe(true);
  await goBack();
  await expect.poll(seen).toBe('');
  await expect.poll(() => look('history.state')).toBe(null);
  // Those that only their own button closes.
  for (const [open, close] of [
    [
      'globalThis.asks = ЗВ.openOverlayCard(ЗВ.NO_MARKUP, { layer: "asks", card: "", mustAnswer: true })',
      'asks.close()',
    ],
    ['ЗВ.newGame({ race: "terran" }); ЗВ.показатьПрологРасы()', 'document.querySelector("#pr-go").click()'],
  ]) {
    await look(`void (() => { ${open} })()`);
    for (let presses = 0; presses < 4; presses++) {
      await expect.poll(() => look('history.state?.gameOverlay > 0')).toBe(true);
      await goBack();
      expect(await seen()).toBe('card');
    }
    await look(close);
    await expect.poll(() => look('history.state')).toBe(null);
  }
  await goBack();
  await expect.poll(seen).toBe('data:');
  await visit.close();
});

/** On a page of its own, with the game's entries ahead of it in the browser's history. */
async function visitMenu(): Promise<Page> {
  const visit = await page.context().newPage();
  await visit.goto(`data:text/html,<a href="${server.address}">play</a>`);
  await visit.click('a');
  await visit.click('#gi-go');
  await visit.click('#btn-settings');
  await visit.click('#btn-page-back');
  await standsOnPage(visit);
  return visit;
}

const standsOnPage = (visit: Page) =>
  expect.poll(() => visit.evaluate(() => history.state?.gameOverlay)).toBe(undefined);

it('is left by one press of the back button on its first story, also after a reload and a step forward', async () => {
  const visit = await visitMenu();
  const device = await visit.context().newCDPSession(visit);
  const press = (button: 'back' | 'forward') =>
    device.send('Input.dispatchMouseEvent', { type: 'mouseReleased', button, x: 9, y: 9 });
  await visit.reload();
  await visit.waitForSelector('#gi-go');
  await visit.evaluate(() => {
    addEventListener('popstate', () => document.body.classList.add('stepped'), { once: true });
  });
  await press('forward');
  await visit.waitForSelector('.stepped');
  await standsOnPage(visit);
  await press('back');
  await visit.waitForURL('data:**');
  await visit.close();
});

it('lets the player go to a site that is slow to answer, whatever opens by itself meanwhile', async () => {
  const visit = await visitMenu();
  await visit.route('**/slow-site', async (route) => {
    await pause(ANSWERS_AFTER);
    await route.fulfill({ body: 'the site' });
  });
  await visit.evaluate(() => {
    setTimeout(() => ЗВ.neighbours.openAboutPanel?.(), 100);
    location.assign('slow-site');
  });
  await visit.waitForURL('**/slow-site');
  await visit.close();
});

it('draws the buttons of the account with all four edges', async () => {
  await page.click('#btn-settings');
  await page.click('[data-section="kabinet"]');
  const edges = await page.locator('#kab-enter').evaluate((button) => getComputedStyle(button).borderWidth);
  expect(edges).toBe('1px');
  await page.click('#set-back');
  await page.click('#btn-page-back');
});

it('keeps the place of a switch that is pressed', async () => {
  await page.click('#btn-settings');
  await page.click('[data-section="graphics"]');
  await page.click('#set-dust');
  expect(await page.getAttribute('#set-dust', 'aria-checked')).toBe('false');
  await expect.poll(() => page.evaluate(() => document.activeElement?.id)).toBe('set-dust');
  expect(await page.locator('#screen-page .setup-scroll').evaluate((part) => part.scrollTop)).toBeGreaterThan(
    0,
  );
  await page.click('#set-back');
  await page.click('#btn-page-back');
});

it('forgets with its page that an action awaits its new key', async () => {
  await page.click('#btn-settings');
  await page.click('[data-section="keys"]');
  await page.click('[data-key="pause"]');
  await page.click('#btn-page-back');
  await page.click('#btn-howto');
  await page.click('#help-search');
  await page.keyboard.type('f');
  expect(await page.inputValue('#help-search')).toBe('f');
  await page.click('#btn-page-back');
  await page.click('#btn-settings');
  expect(await text('[data-key="pause"]')).toBe('P');
  await page.click('#set-back');
  await page.click('#btn-page-back');
});

it('erases a party with the second press only, and never by a double click or a key that is held', async () => {
  await page.click('#btn-continue');
  await page.focus('.save-erase >> nth=0');
  for (let repeats = 0; repeats < 3; repeats++) await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  expect(await page.locator('.save-card.empty').count()).toBe(1);
  await page.click('#btn-page-back');
  await page.click('#btn-continue');
  await page.dblclick('.save-erase >> nth=0');
  expect(await page.locator('.save-card.empty').count()).toBe(1);
  await page.click('#btn-page-back');
  await page.click('#btn-continue');
  // At once, for the button soon forgets the first press.
  const emptySlots = await page.evaluate(() =>
    [1, 2].map(() => {
      document.querySelector<HTMLElement>('.save-erase')!.click();
      return document.querySelectorAll('.save-card.empty').length;
    }),
  );
  expect(emptySlots).toEqual([1, 2]);
  await expect.poll(() => text('#toast')).toBe('Сохранение стёрто');
  await page.click('#btn-page-back');
});

it('asks before a file replaces a stored party', async () => {
  const party = await page.evaluate(() => localStorage.getItem('zvd_save_v1_1'));
  const file = JSON.stringify({ вид: 'зарвенд-галактики-сохранения', версия: 1, ячейки: { 1: party } });
  await page.click('#btn-continue');
  await page.setInputFiles('#save-file', {
    name: 'saves.json',
    mimeType: 'application/json',
    buffer: Buffer.from(file),
  });
  await page.click('.question [data-answer="no"]');
  expect(await page.locator('.question').count()).toBe(0);
  await page.click('#btn-page-back');
});
