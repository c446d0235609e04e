import { readFile } from 'node:fs/promises';
import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { GameState } from '../src/rules';
import type { Host } from '../src/rules/host';
import { HALLOFFAME_KEY, SAVE_SLOTS, slotKey } from '../src/rules/party';
import { continueParty, type GameServer, openBrowser, openMenu, serveGame } from './browser';
import { type KillableBrowser, killableBrowser } from './killable-browser';
import { lightDevice } from './light-device';
import { playedDevice } from './played-device';
import { clearStage, settleParty } from './saved-party';

/** What the page's code files share. */
declare const ЗВ: {
  readonly G: GameState;
  readonly host: Host;
  readonly tellOnceStored: (text: string) => Promise<void>;
};

let server: GameServer;
let killable: KillableBrowser;
let browser: Browser;

beforeAll(async () => {
  [server, killable, browser] = await Promise.all([serveGame(), killableBrowser(), openBrowser()]);
});

afterAll(async () => {
  await Promise.all([killable.close(), browser.close()]);
  server.close();
});

/** Keeps all others from the game's database, as long as the page is open. */
async function blockDatabase(page: Page): Promise<void> {
  await page.goto(`${server.address}app.webmanifest`);
  await page.evaluate(() => {
    return new Promise<void>((blocked) => {
      const opening = indexedDB.open('zarvend-records');
      opening.onsuccess = () => {
        const shelf = opening.result.transaction('copies', 'readwrite').objectStore('copies');
        const goOn = () => {
          shelf.count().onsuccess = goOn;
          blocked();
        };
        goOn();
      };
    });
  });
}

/** The years on the cards of the saves page; an empty slot has none. */
async function savedYears(page: Page): Promise<number[]> {
  await page.click('#btn-continue');
  const years = await page.locator('.save-card').evaluateAll((cards) => {
    return cards.map((card) => Number(card.querySelector('.save-year')?.textContent?.match(/\d+/) ?? 0));
  });
  await page.click('#btn-page-back');
  return years;
}

/** As long as a party grows in an evening on a huge map, but as quiet as a young one. */
function longParty(text: string): string {
  return JSON.stringify({ ...JSON.parse(text), ballast: 'x'.repeat(250_000) });
}

it('has the last year, the last order and no erased party after the browser was killed', async () => {
  const played = playedDevice();
  const records = { ...played, [slotKey(0)]: longParty(played[slotKey(0)]) };
  let page = await (await killable.open({ records })).newPage();
  await openMenu(page, server);
  const [before, other] = await savedYears(page);
  await continueParty(page);
  const yearAfter = async (year: number) => {
    for (;;) {
      // News would hold the years.
      await page.evaluate(clearStage);
      const now = Number(await page.textContent('#tb-turnnum'));
      if (now > year) return now;
    }
  };
  await yearAfter(before + 2);
  await settleParty(page);
  const finished = Number(await page.textContent('#tb-turnnum'));
  await page.click('#btn-menu');
  await page.click('#m-tax');
  await page.click('[data-rate="30"]');
  const taxes = () =>
    page.evaluate((key) => {
      const { galaxy }: GameState = JSON.parse(localStorage[key]);
      return galaxy.stars.filter(({ ownerId }) => ownerId === 0).map(({ colony }) => colony!.tax);
    }, slotKey(0));
  await expect.poll(taxes).toEqual([30]);
  await page.evaluate(() => ЗВ.tellOnceStored(''));
  await killable.kill();

  page = await (await killable.open()).newPage();
  await openMenu(page, server);
  const [found, untouched] = await savedYears(page);
  expect([found, await taxes()]).toEqual([finished, [30]]);
  expect(untouched).toBe(other);
  await page.click('#btn-continue');
  const erase = page.locator('[data-slot="1"] .save-erase');
  await erase.click();
  await erase.click();
  await expect.poll(() => page.textContent('#toast')).toBe('Save erased');
  await killable.kill();

  page = await (await killable.open()).newPage();
  await openMenu(page, server);
  expect(await savedYears(page)).toEqual([found, 0, 0]);
});

it('brings back only what was written later than what the device holds, even if the database answers late', async () => {
  const [slot0, slot1, slot2] = SAVE_SLOTS.map(slotKey);
  const hall = HALLOFFAME_KEY;
  const records = { [slot0]: 'old', [slot1]: 'old', [slot2]: 'old', [hall]: '[]' };
  const device = await lightDevice(browser, { records });
  const page = await device.newPage();
  await openMenu(page, server);
  const playedOn = await page.evaluate(
    async ([slot0, slot1, slot2, hall]) => {
      const store = ЗВ.host.store!;
      await ЗВ.tellOnceStored('');
      const onDisk = { ...localStorage };
      // The player may empty it meanwhile.
      localStorage.clear();
      store.setItem(slot0, 'new');
      store.removeItem(slot2);
      await ЗВ.tellOnceStored('');
      // As the end of the browser leaves it, or of its storage alone: all records are as old as the disk's.
      const goBack = () => {
        localStorage.clear();
        Object.assign(localStorage, onDisk);
      };
      goBack();
      const playedOn = [slot0, slot1, slot2].map((key) => store.getItem(key));
      goBack();
      // Written, but ended before there was a copy; and written by a game that makes no copies.
      localStorage[slot1] = 'newer';
      localStorage[`${slot1}#`] = Number(localStorage[`${slot1}#`]) + 1;
      localStorage[hall] = '[7]';
      return playedOn;
    },
    [slot0, slot1, slot2, hall],
  );
  expect(playedOn).toEqual(['new', 'old', null]);
  const held = () =>
    page.evaluate((keys) => keys.map((key) => localStorage.getItem(key)), Object.keys(records));
  const blocking = await device.newPage();
  await blockDatabase(blocking);
  await openMenu(page, server);
  expect(await held()).toEqual(['old', 'newer', 'old', '[7]']);
  await blocking.close();
  await expect.poll(held).toEqual(['new', 'newer', null, '[7]']);
});

it('shows and plays on from the newest copy, however late the database answers', async () => {
  const records = playedDevice();
  const device = await lightDevice(browser, { records });
  const page = await device.newPage();
  await openMenu(page, server);
  const year = (await savedYears(page))[0];
  await page.evaluate(async (key) => {
    await ЗВ.tellOnceStored('');
    const onDisk = { ...localStorage };
    const party: GameState = JSON.parse(localStorage[key]);
    ЗВ.host.store!.setItem(key, JSON.stringify({ ...party, turn: party.turn + 5 }));
    await ЗВ.tellOnceStored('');
    Object.assign(localStorage, onDisk);
  }, slotKey(0));
  const blocking = await device.newPage();
  await blockDatabase(blocking);
  const onlooker = await device.newPage();
  await Promise.all([page, onlooker].map((each) => openMenu(each, server)));
  await onlooker.click('#btn-continue');
  const shown = async () => Number((await onlooker.textContent('.save-year'))?.match(/\d+/));
  expect(await shown()).toBe(year);
  await page.click('#btn-continue');
  await page.click('.save-open >> nth=0');
  await page.waitForSelector('#screen-loading:not(.hidden)');
  await blocking.close();
  await page.waitForSelector('#screen-game:not(.hidden)');
  expect(Number(await page.textContent('#tb-turnnum'))).toBeGreaterThanOrEqual(year + 5);
  await expect.poll(shown).toBeGreaterThanOrEqual(year + 5);
  await device.close();
});

it('opens with what the device holds when the database is missing or silent', async () => {
  const records = playedDevice();
  for (const database of ['undefined', '{ open: () => ({}) }']) {
    const device = await lightDevice(browser, { records });
    await device.addInitScript(`Object.defineProperty(window, 'indexedDB', { value: ${database} })`);
    const page = await device.newPage();
    await openMenu(page, server);
    expect((await savedYears(page)).filter(Boolean)).toHaveLength(2);
    await device.close();
  }
});

/** Runs in the page: from now on its databases open only after so many milliseconds. */
function delayDatabase(delay: number): void {
  const { open } = IDBFactory.prototype;
  IDBFactory.prototype.open = function (...names) {
    const late = {} as Record<'result' | 'onsuccess', unknown>;
    setTimeout(() => {
      const opening = open.apply(this, names);
      opening.onsuccess = () => {
        late.result = opening.result;
        (late.onsuccess as () => void)();
      };
    }, delay);
    return late as unknown as IDBOpenDBRequest;
  };
}

it.each([
  ['at once', 0],
  ['late', 4000],
])('says that a party is not saved for as long as the disk is full, if told %s', async (_, delay) => {
  const device = await lightDevice(browser, { records: playedDevice() });
  const page = await device.newPage();
  await openMenu(page, server);
  await continueParty(page);
  await settleParty(page);
  const save = async () => {
    await page.click('#btn-menu');
    await page.click('#m-save');
  };
  const told = () => page.textContent('#toast');
  const note = () => page.textContent('#year-note');
  await page.evaluate(delayDatabase, delay);
  await page.evaluate(() => {
    const { put } = IDBObjectStore.prototype;
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('', 'QuotaExceededError');
    };
    addEventListener('room again', () => Object.assign(IDBObjectStore.prototype, { put }));
    // Else the party may lie there already just as it is.
    Object.assign(ЗВ.G, { played: 'on' });
  });
  await save();
  await expect.poll(told).toContain('not saved');
  await expect.poll(note).toBe('not saved');
  await page.evaluate(() => dispatchEvent(new Event('room again')));
  await save();
  await expect.poll(told).toBe('Game saved');
  await expect.poll(note).toBe('');
  await device.close();
});

it('opens a damaged party from its copy, and keeps one without a copy until the player agrees', async () => {
  const records = playedDevice();
  const device = await lightDevice(browser, { records });
  const page = await device.newPage();
  await openMenu(page, server);
  const years = await savedYears(page);
  await page.evaluate(async (slots) => {
    const [damaged, lost] = slots;
    ЗВ.host.store!.setItem(lost, '{"turn":');
    await ЗВ.tellOnceStored('');
    localStorage[damaged] = localStorage[damaged].slice(0, -9);
  }, SAVE_SLOTS.map(slotKey));
  await openMenu(page, server);
  expect(await savedYears(page)).toEqual([years[0], 0, 0]);
  await page.click('#btn-continue');
  expect(await page.textContent('.save-card.damaged')).toContain('Unreadable');
  const download = page.waitForEvent('download');
  await page.click('#btn-save-out');
  const file = JSON.parse(await readFile(await (await download).path(), 'utf8'));
  expect(file.ячейки[1]).toBe('{"turn":');
  await device.close();
});

it('asks before it replaces a party that another window has begun meanwhile', async () => {
  const device = await lightDevice(browser, { records: playedDevice() });
  const windows = await Promise.all([device.newPage(), device.newPage()]);
  for (const page of windows) {
    await openMenu(page, server);
    await page.click('#btn-newgame');
    await page.click('#btn-launch');
    expect(await page.locator('.brief-warning').count()).toBe(0);
  }
  const [first, second] = windows;
  await first.click('#brief-go');
  await first.waitForSelector('.race-prologue');
  await second.click('#brief-go');
  expect(await second.textContent('.brief-warning')).toContain('slot 3');
  await device.close();
});

it('asks before it opens a party that another window has open, which a page kept for the way back has not', async () => {
  const keeping = await openBrowser({ ignoreDefaultArgs: ['--disable-back-forward-cache'] });
  const device = await lightDevice(keeping, { records: playedDevice() });
  const [left, other] = await Promise.all([device.newPage(), device.newPage()]);
  for (const page of [left, other]) await openMenu(page, server);
  await continueParty(left);
  const leave = () => left.goto(`${server.address}app.webmanifest`);
  const comesBack = async () => {
    await leave();
    await left.evaluate(() => history.back());
    await left.waitForSelector(':is(#screen-game, #gi-go):visible');
    return left.isVisible('#screen-game');
  };
  // The browser keeps no page that is still loading something.
  while (!(await comesBack())) {
    await openMenu(left, server);
    await continueParty(left);
  }
  await other.click('#btn-continue');
  await other.click('.save-open >> nth=0');
  await other.click('.question-card [data-answer=no]');
  await leave();
  await other.click('.save-open >> nth=0');
  await other.waitForSelector('#screen-game:not(.hidden)');
  await keeping.close();
});

it('carries the parties of a home-screen app to another device', async () => {
  const app = await lightDevice(browser, { records: playedDevice() });
  const page = await app.newPage();
  await openMenu(page, server);
  const shared = await page.evaluate(async () => {
    const file = new Promise<File>((take) => {
      const share = async ({ files }: ShareData) => take(files![0]);
      const own = { standalone: true, canShare: () => true, share };
      for (const [name, value] of Object.entries(own)) Object.defineProperty(navigator, name, { value });
    });
    document.getElementById('btn-continue')!.click();
    document.getElementById('btn-save-out')!.click();
    return (await file).text();
  });
  await app.close();

  const device = await lightDevice(browser, { records: { [slotKey(2)]: playedDevice()[slotKey(0)] } });
  const other = await device.newPage();
  await openMenu(other, server);
  await other.click('#btn-continue');
  const choosing = other.waitForEvent('filechooser');
  await other.click('#btn-save-in');
  const buffer = Buffer.from(shared);
  await (await choosing).setFiles({ name: 'saves.json', mimeType: 'application/json', buffer });
  await expect.poll(() => other.locator('.save-open').count()).toBe(3);
  await device.close();
});

it.each<[what: string, forbid: () => void]>([
  [
    'download',
    () => {
      URL.createObjectURL = () => {
        throw new Error('forbidden');
      };
    },
  ],
  [
    'share',
    () => {
      const share = () => Promise.reject(new Error('forbidden'));
      const own = { standalone: true, canShare: () => true, share };
      for (const [name, value] of Object.entries(own)) Object.defineProperty(navigator, name, { value });
    },
  ],
])('tells the player when the browser refuses to %s the parties', async (_, forbid) => {
  const device = await lightDevice(browser, { records: playedDevice() });
  const page = await device.newPage();
  await openMenu(page, server);
  await page.evaluate(forbid);
  await page.click('#btn-continue');
  await page.click('#btn-save-out');
  await expect.poll(() => page.textContent('#toast')).toContain('refused');
  await device.close();
});
