/** Two people play together, from the lobby to the shared hall of fame, on the server that `npm start` runs. */
import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { MANIFEST_FILE } from '../build/manifest';
import { type GameServer, type ServedGame, startGameServer } from '../server/game-server';
import { readSettings, type Settings } from '../server/server-settings';
import { SEEN_AFTER } from '../src/client/early-press';
import { openBrowser, openMenu } from './browser';
import { lightDevice } from './light-device';
import { keepStill } from './slow-frames';

/** What the page's code files share. */
declare const ЗВ: typeof import('../src/rules') &
  typeof import('../src/net/party/sent-orders') &
  typeof import('../src/net/session/server-messages') &
  typeof import('../src/net/session-record') &
  typeof import('../src/net/lobby/room-list') &
  typeof import('../src/panels/yard/shipyard');

/** As behind a proxy, which leads whoever has one of these cookies to another server, of an older version. */
const game: ServedGame = {
  folder: 'dist/game',
  answer({ url, headers }, response) {
    const isOlder = /way=(older|0)/.test(headers.cookie ?? '') && decodeURI(url!).includes(MANIFEST_FILE);
    if (isOlder) response.end(JSON.stringify({ версия: 'older' }));
    return isOlder;
  },
};

let browser: Browser;
let server: GameServer;
let settings: Settings;
let address: string;

beforeAll(async () => {
  const dataFolder = await mkdtemp(join(tmpdir(), 'together-'));
  settings = { ...readSettings(), dataFolder, port: 0, partyThreads: 1 };
  [browser, server] = await Promise.all([openBrowser(), startGameServer(settings, game)]);
  settings.port = server.port;
  address = `http://localhost:${server.port}/`;
});

afterAll(async () => {
  await browser.close();
  await server.close();
});

it('leads two players to the end of a party, over a reload and a restart of the server', async () => {
  const [anna, boris] = await Promise.all([openPlayer('Anna'), openPlayer('Boris')]);
  await linkAccount(anna, 'Anna');

  await anna.click('#btn-network');
  await anna.click('[data-do=create]');
  await anna.fill('[data-do=size]', '0');
  await anna.click('[data-value=timed]');
  await boris.click('#btn-network');
  // The list changes at any moment, also while a game of it is pressed.
  await boris.hover('.net-room-row');
  await boris.mouse.down();
  await boris.evaluate(() => ЗВ.нарисоватьСписокКомнат([]));
  await boris.mouse.up();
  // A phone that slept: its player is told, and one press leads back to the seat.
  await boris.waitForSelector('.net-seat.own');
  await boris.evaluate(() => ЗВ.СЕТЬ.сокет!.close(4000));
  await see(boris, '[data-do=comeBack]');
  // Also after a link that has broken as soon as it was open.
  await boris.evaluate(breakNextLink);
  await boris.click('[data-do=comeBack]');
  await see(boris, '[data-do=comeBack]:enabled');
  await boris.click('[data-do=comeBack]');
  await see(boris, '[data-do=ready]');
  await chooseRace(anna, 'terran');
  await chooseRace(boris, 'sylph');
  await anna.click('[data-do=start]');
  await Promise.all([anna, boris].map((page) => page.waitForSelector('#screen-game:not(.hidden)')));
  expect(await Promise.all([anna, boris].map(seatAndRace))).toEqual(['0 terran', '1 sylph']);
  // A state that comes during the opening flight must not keep the capital's card away.
  await boris.evaluate(() => ЗВ.сетьПриказ('convoys', { isOn: false }));
  await boris.waitForSelector('#star-tooltip:not(.hidden)');

  // The room hears of a changed design only when it is saved: half done, it may be one that no yard can build.
  const guns = () =>
    boris.evaluate(() => ЗВ.humanPlayer().blueprints.find(({ id }) => id === 'bp_frigate')!.weaponCount);
  const ordersSent = () => boris.evaluate(() => ЗВ.СЕТЬ.отправлено);
  const before = [await ordersSent(), await guns()];
  await boris.evaluate(() => ЗВ.openShipyard());
  await boris.click('[data-edit=bp_frigate]');
  await boris.click('[data-fewer=weaponCount]');
  expect([await ordersSent(), await guns()]).toEqual(before);
  await boris.click('[data-save]');
  expect([await ordersSent(), await guns()]).toEqual([before[0] + 1, before[1] - 1]);
  await boris.click('#panel-close');

  // Whoever is turned away sees for how long nothing arrives, and is led back by a press.
  await boris.evaluate(() => ЗВ.сетьПисьмо({ вид: 'отказ', причина: 'busy' }));
  await boris.click('#lost-link button');
  await boris.waitForSelector('#lost-link:empty', { state: 'attached' });
  await boris.waitForFunction(() => ЗВ.СЕТЬ.вернулисьБезЗаставки);

  await openMenu(boris, { address, close() {} });
  await boris.click('#btn-network');
  // What he turns to while the room's link is on its way must not lie over the party.
  await boris.evaluate(() => {
    for (const button of ['.net-return', '[data-do=code]'])
      document.querySelector<HTMLElement>(button)?.click();
  });
  await boris.waitForSelector('#screen-game:not(.hidden)');
  expect(await boris.locator('.lobby-dialog').count()).toBe(0);
  expect(await seatAndRace(boris)).toBe('1 sylph');

  await server.close();
  server = await startGameServer({ ...settings, yearLength: 40 }, game);
  await Promise.all([anna, boris].map((page) => page.waitForSelector('#gameover-overlay')));

  // A phone that loses the page at the last card leads back to it, until that has been closed.
  await openMenu(boris, { address, close() {} });
  await boris.click('#btn-network');
  await boris.click('.net-return');
  await see(boris, '#btn-goto-menu');
  await boris.click('#btn-goto-menu');
  await boris.click('#btn-network');
  expect(await boris.locator('.net-return').count()).toBe(0);

  await anna.waitForTimeout(SEEN_AFTER);
  await anna.click('#btn-goto-menu');
  await anna.click('#btn-halloffame');
  await expect.poll(() => anna.textContent('.shared-row.gold .hall-name')).toBe('Anna');
});

it('leads a player whose files come from a server of another version to that of the room', async () => {
  const [host, guest] = await Promise.all([openPlayer('Vera'), openPlayer('Gleb')]);
  await guest.context().addCookies([{ name: 'way', value: 'older', url: address }]);
  await openMenu(guest, { address, close() {} });
  await host.click('#btn-network');
  await host.click('[data-do=create]');
  await guest.click('#btn-network');
  await guest.click('.net-room-row:has-text("VERA")');
  await guest.waitForSelector('.net-seat.own');
});

it('takes one bot into a room, however soon the same place is pressed again, and the next time to another map', async () => {
  const host = await openPlayer('Host');
  await host.click('#btn-network');
  await host.click('[data-do=create]');
  await see(host, '[data-do=addBot]');
  const { x, y, width, height } = (await host.locator('[data-do=addBot] >> nth=0').boundingBox())!;
  // So the second press comes before anybody could see the bot, however late a busy device hears it.
  await keepStill(host, true);
  for (let press = 0; press < 2; press++) await host.mouse.click(x + width - height / 2, y + height / 2);
  await keepStill(host, false);
  expect(await host.locator('.net-bot').count()).toBe(1);

  const map = () => host.evaluate(() => ЗВ.СЕТЬ.комната?.настройки.seed);
  const first = await map();
  await host.click('[data-do=leave]');
  await host.click('[data-do=create]');
  await host.waitForSelector('.net-bot');
  await expect.poll(map).toBeGreaterThan(0);
  expect(await map()).not.toBe(first);
});

/** Battles are told by their outcome: that changes nothing of what is tried here. */
async function openPlayer(name: string): Promise<Page> {
  const device = await lightDevice(browser, {
    records: { zvd_net_name: name.toUpperCase() },
    settings: { lang: 'en', боиПоказ: 'итог' },
  });
  const page = await device.newPage();
  await openMenu(page, { address, close() {} });
  return page;
}

async function linkAccount(page: Page, name: string): Promise<void> {
  await page.click('#btn-settings');
  await page.click('[data-section=kabinet]');
  await page.click('#kab-enter');
  const code = (await page.textContent('.kab-code')) ?? '';
  const site = await page.context().newPage();
  await site.goto(`${address}kabinet/signup`);
  // A phone ends the game's page meanwhile.
  await openMenu(page, { address, close() {} });
  await site.fill('[name=name]', name);
  await site.fill('[name=password]', 'long enough');
  await site.click('form button');
  await site.fill('[name=code]', code);
  await site.click('form[action=confirm] button');
  await site.waitForSelector('.notice');
  await site.close();
  await page.click('#btn-settings');
  await page.click('[data-section=kabinet]');
  await page.waitForSelector('.kab-hello');
  await page.click('#set-back');
  await page.click('#btn-page-back');
}

/** Before anything has come over it. */
function breakNextLink(): void {
  const Link = WebSocket;
  window.WebSocket = class extends Link {
    constructor(address: string | URL) {
      super(address);
      window.WebSocket = Link;
      this.addEventListener('open', () => this.close(4000));
    }
  };
}

/** What has just taken the place of another control hears no press yet. */
async function see(page: Page, control: string): Promise<void> {
  await page.waitForSelector(control);
  await page.waitForTimeout(SEEN_AFTER);
}

async function chooseRace(page: Page, race: string): Promise<void> {
  await page.click(`[data-do=race][data-value=${race}]`);
  await page.click('[data-do=ready]');
}

function seatAndRace(page: Page): Promise<string> {
  return page.evaluate(() => {
    const { id, race } = ЗВ.humanPlayer();
    return `${id} ${race}`;
  });
}
