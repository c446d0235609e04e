import { afterAll, beforeAll, expect, it } from 'vitest';
import type { BuildingType, Colony, GameState, Ship, Star } from '../src/rules';
import { atRest } from './at-rest';
import { type Finger, openSavedParty, type SavedParty } from './saved-party';

/** What the page's code files share. */
declare const ЗВ: {
  readonly G: GameState;
  readonly BUILDINGS: readonly BuildingType[];
  dist(a: Star, b: Star): number;
  playerShips(seat: number): Ship[];
  openFleetPicker(starId: string): void;
  playerColonies(seat: number): Star[];
  makeColony(star: Star, seat: number): Colony;
};

let party: SavedParty;

/** The player holds the capital and a young colony. */
beforeAll(async () => {
  party = await openSavedParty();
  await party.settle();
  await party.page.evaluate(() => {
    const star = ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId === null)!;
    star.ownerId = 0;
    star.colony = ЗВ.makeColony(star, 0);
  });
  await party.page.tap('[data-panel="colonies"]');
});

afterAll(() => party.close());

const title = () => party.page.textContent('#panel-title');
const jobs = () => party.page.evaluate(() => ЗВ.playerColonies(0).map(({ colony }) => colony?.queue?.kind));
const treasury = () => party.page.evaluate(() => Math.round(ЗВ.G.players[0].money));

async function swipe(from: number, to: number, down: number, ...resting: readonly Finger[]): Promise<void> {
  // The panel gives way to a finger, and springs back.
  await atRest(party.page, () => party.page.locator('#panel').boundingBox());
  const finger = { x: to, y: 420 + down, id: 9 };
  await party.touch('touchStart', ...resting, { ...finger, x: from, y: 420 });
  await party.touch('touchMove', ...resting, finger);
  await party.touch('touchEnd', finger);
}

it('goes from colony to colony by a swipe, but not by a crooked one, a slider or two fingers', async () => {
  const { page } = party;
  await page.tap('[data-colony] >> nth=0');
  const first = await title();
  await swipe(300, 220, 60);
  expect(await title()).toBe(first);
  await page.locator('#alloc-ind').scrollIntoViewIfNeeded();
  const { x, y } = (await page.locator('#alloc-ind').boundingBox())!;
  await party.touch('touchStart', { x: x + 30, y: y + 20 });
  await party.touch('touchMove', { x: x + 130, y: y + 20 });
  await party.touch('touchEnd');
  expect(await title()).toBe(first);
  await page.locator('#panel-body').evaluate((body) => body.scrollTo(0, 0));
  const thumb = { x: 20, y: 350 };
  await party.touch('touchStart', thumb);
  await swipe(300, 290, -60, thumb);
  await party.touch('touchEnd');
  expect(await title()).toBe(first);
  await swipe(300, 200, 10);
  expect(await title()).not.toBe(first);
  await swipe(300, 200, 10);
  expect(await title()).toBe(first);
});

it('puts no more people to work than there are', async () => {
  const { page } = party;
  const slider = page.locator('#alloc-sci');
  await slider.fill((await slider.getAttribute('max'))!);
  const { pop, alloc } = await page.evaluate(() => {
    const star = document.getElementById('panel')!.dataset.star;
    return ЗВ.G.galaxy.stars.find(({ id }) => id === star)!.colony!;
  });
  expect(alloc.farm + alloc.ind + alloc.sci + alloc.mine).toBe(pop);
  expect(await page.textContent('#alloc-num-sci')).toBe(String(alloc.sci));
});

it('orders a project, and pays it back when it is called off', async () => {
  const { page } = party;
  await page.tap('[data-mix="ind"]');
  const before = await treasury();
  await page.tap('[data-tab="стройка"] >> nth=0');
  await page.tap('[data-houses]');
  expect(await jobs()).toContain('houses');
  expect(await treasury()).toBeLessThan(before);
  await page.tap('#btn-cancel-build');
  expect(await jobs()).not.toContain('houses');
  expect(await treasury()).toBe(before);
});

it('takes back a first press to give the world up when the player does something else', async () => {
  const { page } = party;
  await page.tap('#btn-abandon');
  expect(await page.locator('#btn-abandon[data-sure]').count()).toBe(1);
  await page.locator('[data-v="build"]').press('Enter');
  await page.locator('#btn-abandon').press('Enter');
  expect(await jobs()).toHaveLength(2);
});

it('marks no ship any longer that was called back to a yard, and says when none is left to call', async () => {
  const { page } = party;
  await page.evaluate(() => {
    const [home] = ЗВ.playerColonies(0);
    home.colony!.buildings = ЗВ.BUILDINGS.filter(({ eff }) => eff.repairMult).map(({ id }) => id);
    const away = (star: Star) => (star === home ? Number.POSITIVE_INFINITY : ЗВ.dist(star, home));
    const near = ЗВ.G.galaxy.stars.reduce((best, star) => (away(star) < away(best) ? star : best));
    Object.assign(ЗВ.playerShips(0)[0], { locationStarId: near.id, hp: 1 });
    ЗВ.openFleetPicker(near.id);
  });
  expect(await page.textContent('[data-marked]')).toBe('1');
  await page.tap('[data-recall]');
  expect(await page.locator('.stack.in-flight').count()).toBe(1);
  expect(await page.locator('.marked-bar').isVisible()).toBe(false);
  await page.tap('[data-recall]');
  await page.getByText('All damaged ships are already at bases or too far away').waitFor();
  await page.tap('[data-panel="colonies"]');
  await page.tap('[data-colony] >> nth=0');
  await page.tap('[data-tab="стройка"] >> nth=0');
});

it('leaves the choice of a target with the closing key', async () => {
  const { page } = party;
  await page.evaluate(() => {
    Object.assign(ЗВ.playerShips(0)[0], { locationStarId: ЗВ.playerColonies(0)[0].id, travel: null });
    ЗВ.openFleetPicker(ЗВ.playerColonies(0)[0].id);
  });
  await page.tap('[data-send]');
  await page.waitForSelector('#mode-bar.show');
  await page.keyboard.press('Escape');
  expect(await page.locator('#mode-bar.show').count()).toBe(0);
  await page.tap('[data-panel="colonies"]');
  await page.tap('[data-colony] >> nth=0');
  await page.tap('[data-tab="стройка"] >> nth=0');
});

it('builds nothing for an enemy who took the colony meanwhile', async () => {
  const { page } = party;
  await page.evaluate(() => {
    const shown = document.getElementById('panel')!.dataset.star;
    const star = ЗВ.G.galaxy.stars.find(({ id }) => id === shown)!;
    star.ownerId = 1;
    star.colony!.ownerId = 1;
  });
  await page.tap('[data-houses]');
  expect(
    await page.evaluate(() => ЗВ.G.galaxy.stars.some(({ colony }) => colony?.queue?.kind === 'houses')),
  ).toBe(false);
  expect(await page.locator('[data-colony]').count()).toBe(1);
  expect(party.failures).toEqual([]);
});
