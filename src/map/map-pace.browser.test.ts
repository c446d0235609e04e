import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { continueParty, type GameServer, openBrowser, openMenu, serveGame } from '../../test/browser';
import { giveTimeToHand, holdTime, timeFrames } from '../../test/held-time';
import { lightDevice } from '../../test/light-device';
import { playedDevice } from '../../test/played-device';
import { settleParty } from '../../test/saved-party';
import type { Neighbours } from '../client/rooms';
import type * as Rules from '../rules';

declare const ЗВ: typeof Rules & { readonly neighbours: Neighbours };
/** The map's pictures so far. */
declare const pictures: { count: number };

/** So many frames of the map tell the game what the device can do. */
const JUDGED_AFTER = 2100;

let browser: Browser;
let server: GameServer;
let page: Page;

beforeAll(async () => {
  [browser, server] = await Promise.all([openBrowser(), serveGame()]);
  const device = await lightDevice(browser, { records: playedDevice() });
  await giveTimeToHand(device);
  page = await device.newPage();
  await openMenu(page, server);
  await continueParty(page);
  await settleParty(page);
  await holdTime(page);
  await page.evaluate(() => {
    const counted = { count: 0 };
    Object.assign(globalThis, { pictures: counted });
    const pen = document.querySelector<HTMLCanvasElement>('#map-canvas')!.getContext('2d')!;
    const { clearRect } = pen;
    pen.clearRect = (...place) => {
      counted.count++;
      clearRect.apply(pen, place);
    };
  });
  await timeFrames(page, JUDGED_AFTER);
});

afterAll(async () => {
  await browser.close();
  server.close();
});

beforeEach(() => timeFrames(page, 500));

async function picturesIn(ms: number): Promise<number> {
  await page.evaluate(() => {
    pictures.count = 0;
  });
  await timeFrames(page, ms);
  return page.evaluate(() => pictures.count);
}

it('spares every other picture of a map that stands, and nearly all under a veil', async () => {
  const standing = await picturesIn(1000);
  expect(standing).toBeGreaterThan(15);
  expect(standing).toBeLessThan(32);
  await page.click('.nav-btn[data-panel=colonies]');
  expect(await picturesIn(1000)).toBeLessThan(4);
  await page.click('#panel-close');
});

it('follows a finger from its first move in every frame', async () => {
  const drawn: boolean[] = [];
  for (let step = 0; step <= 8; step++) {
    await page.evaluate((along) => {
      const map = document.querySelector('#map-canvas')!;
      const at = { pointerId: 1, buttons: 1, clientX: 195 + 9 * along, clientY: 350, bubbles: true };
      map.dispatchEvent(new PointerEvent(along ? 'pointermove' : 'pointerdown', at));
    }, step);
    if (step) drawn.push((await picturesIn(1000 / 60)) > 0);
  }
  await page.evaluate(() => dispatchEvent(new PointerEvent('pointerup', { pointerId: 1 })));
  expect(drawn).toEqual(Array.from({ length: 8 }, () => true));
});

it('draws every frame while a fleet flies in sight', async () => {
  await page.evaluate(() => {
    const [home] = ЗВ.playerColonies(0);
    const far = ЗВ.G.galaxy.stars.find((star) => star !== home && star.explored[0])!;
    const ship = ЗВ.playerShips(0).find(({ locationStarId }) => locationStarId === home.id)!;
    ЗВ.sendFleet([ship.id], far.id);
    ЗВ.neighbours.startAutoPlay?.();
  });
  const flying = await picturesIn(500);
  await page.evaluate(() => ЗВ.neighbours.stopAutoPlay?.());
  expect(flying).toBeGreaterThan(27);
});
