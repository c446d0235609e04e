/** What a finger means: it hits what the player saw under it, and never what came there in its place. */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import type { InterfaceState } from '../src/client/interface-state';
import type { Neighbours } from '../src/client/rooms';
import type { animateCameraTo } from '../src/map/flights';
import type { GameState } from '../src/rules/state';
import { continueParty } from './browser';
import { openSavedParty, type SavedParty } from './saved-party';
import { homeId, starPlace } from './star-places';

/** What the page's code files share. */
declare const ЗВ: {
  readonly G: GameState;
  readonly UI: InterfaceState;
  readonly neighbours: Neighbours;
  readonly animateCameraTo: typeof animateCameraTo;
};

const CARD = '#star-tooltip:not(.hidden)';
/** As large as one is seen from nearby. */
const STAR = 35;
const PHONE = { width: 390, height: 844 };

let party: SavedParty;
let page: Page;

beforeAll(async () => {
  party = await openSavedParty();
  ({ page } = party);
  await party.settle();
});
beforeEach(async () => {
  await page.setViewportSize(PHONE);
  await page.evaluate(() => {
    ЗВ.neighbours.closePanel?.();
    ЗВ.neighbours.closeStarTooltip?.();
  });
});
afterAll(async () => {
  await party.close();
  expect(party.failures).toEqual([]);
});

const capital = async () => starPlace(page, await homeId(page));

/** Several taps go off together, for on a busy machine each alone would take long to be answered. */
async function tap(selector: string, times = 1): Promise<void> {
  const { x, y, width, height } = (await page.locator(selector).boundingBox())!;
  const one = () => page.touchscreen.tap(x + width / 2, y + height / 2);
  await Promise.all(Array.from({ length: times }, one));
}

const openCard = () =>
  page.evaluate(() => {
    const home = ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId === 0)!;
    ЗВ.G.selectedStarId = home.id;
    ЗВ.neighbours.showStarTooltip?.(home);
  });

/** The camera looks at the capital from nearby. */
async function showCapital(): Promise<void> {
  await page.evaluate(() => {
    const { x, y } = ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId === 0)!;
    ЗВ.animateCameraTo(1.2, x, y, 100);
  });
  await expect.poll(() => page.evaluate(() => ЗВ.UI.camera.scale)).toBe(1.2);
  // An earlier flight may have had that zoom too.
  await party.rest();
}

it('opens the star that is tapped while the camera flies', async () => {
  await showCapital();
  const { x } = await capital();
  await page.evaluate(() => {
    const { x, y } = ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId === 0)!;
    ЗВ.animateCameraTo(1.2, x + 300, y, 12_000);
  });
  await expect.poll(async () => x - (await capital()).x).toBeGreaterThan(10);
  const { x: across, y: down } = await capital();
  await page.touchscreen.tap(across, down);
  await page.waitForSelector(CARD);
});

it.each([
  [360, 640],
  [844, 390],
])('brings a chosen star out from under its card at %d×%d', async (width, height) => {
  await page.setViewportSize({ width, height });
  await showCapital();
  const { x, y } = await capital();
  await page.touchscreen.tap(x, y);
  await page.waitForSelector(CARD);
  const map = (await page.locator('#map-wrap').boundingBox())!;
  const isFree = async () => {
    const star = await capital();
    const card = (await page.locator(CARD).boundingBox())!;
    const isBeside = star.x > card.x + card.width + STAR || star.y > card.y + card.height + STAR;
    return isBeside && star.x < width - STAR && star.y < map.y + map.height - STAR;
  };
  await expect.poll(isFree).toBe(true);
});

it('gives the second tap of a double tap to nothing that has come under the finger', async () => {
  await openCard();
  await tap('#tip-sendfrom', 2);
  await page.waitForSelector('#panel.open .marked-bar:not([hidden])');
  const ships = await page.evaluate(() => ЗВ.G.ships.filter(({ ownerId }) => ownerId === 0).length);
  expect(await page.textContent('[data-marked]')).toBe(String(ships));
});

it('closes a hint and nothing under it', async () => {
  await openCard();
  await page.evaluate(() => {
    ЗВ.neighbours.showHintNear?.(document.querySelector('#endturn-fab')!, 'a hint', '');
  });
  await page.waitForSelector('.hint-bubble.show');
  await tap('.hint-bubble.show');
  await page.waitForSelector('.hint-bubble', { state: 'detached' });
  expect(await page.locator(CARD).count()).toBe(1);
});

it('keeps the tabs of a panel where they are, however much a page holds', async () => {
  await page.tap('.nav-btn[data-panel=science]');
  const tabs = () => page.locator('.panel-tabs').evaluate((row: HTMLElement) => row.offsetTop);
  const first = await tabs();
  const panel = () => page.locator('#panel').evaluate((window: HTMLElement) => window.offsetTop);
  const top = await panel();
  for (const key of ['theory', 'doct', 'art']) {
    await page.tap(`#panel [data-page="${key}"]`);
    expect([key, await panel(), await tabs()]).toEqual([key, top, first]);
  }
});

it('takes the mark off the science tab as soon as a research is chosen', async () => {
  const mark = () => page.textContent('#nav-science-badge');
  await page.evaluate(() => {
    Object.assign(ЗВ.G.players[0], { theoryLevel: 2, sciActive: null });
    ЗВ.neighbours.updateTopbar?.();
  });
  expect(await mark()).toBe('1');
  await page.tap('.nav-btn[data-panel=science]');
  await page.tap('#panel [data-page="dev"]');
  await page.tap('#panel [data-research] >> nth=0');
  await expect.poll(mark).toBe('');
});

it('carries no target over into another party', async () => {
  await page.evaluate(() => {
    const { stars } = ЗВ.G.galaxy;
    ЗВ.neighbours.showStarTooltip?.(stars.find(({ ownerId }) => ownerId !== 0)!);
  });
  await page.tap('#tip-sendhere');
  expect(await page.locator('#panel .call-row').count()).toBe(1);
  await page.evaluate(() => {
    for (const id of ['btn-menu', 'm-exit']) document.getElementById(id)!.click();
  });
  await continueParty(page);
  await page.evaluate(() => ЗВ.neighbours.openFleetPanel?.());
  expect(await page.locator('#panel .call-row, #mode-bar.show').count()).toBe(0);
});
