import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Neighbours } from '../src/client/rooms';
import type { animateCameraTo } from '../src/map/flights';
import type { _к3Камера } from '../src/map/gpu/scene-camera';
import type { FleetHitRecord } from '../src/map/hit-lists';
import type { GameState, getStar, Point } from '../src/rules/state';
import { atRest } from './at-rest';
import { clearStage, openSavedParty, type SavedParty } from './saved-party';
import { homeId, starPlace } from './star-places';

/** What the page's code files share, as far as the tests look for where something is. */
interface GameInPage {
  readonly neighbours: Neighbours;
  readonly G: GameState;
  readonly ФЛОТЫ_НА_КАРТЕ: readonly FleetHitRecord[];
  readonly _к3: { readonly рыскание: number; readonly наклон: number };
  readonly _к3Камера: typeof _к3Камера;
  readonly animateCameraTo: typeof animateCameraTo;
  readonly getStar: typeof getStar;
  renderMap(): void;
}
declare const ЗВ: GameInPage;
declare const released: Promise<unknown>;

const CARD = '#star-tooltip:not(.hidden)';
const MIDDLE = { x: 195, y: 420 };

let party: SavedParty;
let page: Page;

beforeAll(async () => {
  party = await openSavedParty();
  ({ page } = party);
  await party.settle();
});

afterAll(() => party.close());

const nearestTo = (id: string) =>
  page.evaluate((star) => {
    const { stars } = ЗВ.G.galaxy;
    const home = stars.find((each) => each.id === star)!;
    const distance = ({ x, y }: Point) => Math.hypot(x - home.x, y - home.y);
    return stars.filter((each) => each !== home).sort((a, b) => distance(a) - distance(b))[0].id;
  }, id);
const place = (id: string) => starPlace(page, id);
const view = () => page.evaluate(() => ({ yaw: ЗВ._к3.рыскание, tilt: ЗВ._к3.наклон }));
/** As the map draws them now. */
const ownFleets = () =>
  page.evaluate(() => {
    ЗВ.renderMap();
    return ЗВ.ФЛОТЫ_НА_КАРТЕ.filter(({ ownerId }) => ownerId === 0);
  });

async function drag(from: Point, to: Point): Promise<void> {
  await party.touch('touchStart', from);
  for (const share of [0.3, 0.7, 1]) {
    await party.touch('touchMove', {
      x: from.x + (to.x - from.x) * share,
      y: from.y + (to.y - from.y) * share,
    });
  }
  await party.touch('touchEnd');
  await party.rest();
}

const apart = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);

it('follows a finger, and opens nothing on the way', async () => {
  const home = await homeId(page);
  const before = await place(home);
  const to = { x: before.x - 60, y: before.y + 80 };
  await drag(before, to);
  // The finger holds the galaxy plane, over which the star stands at its own height.
  expect(apart(await place(home), to)).toBeLessThan(12);
  expect(await page.locator(CARD).count()).toBe(0);
});

it('opens the star under a finger, and closes its card by a tap beside it', async () => {
  const home = await homeId(page);
  const { x, y } = await place(home);
  await page.touchscreen.tap(x, y);
  await page.waitForSelector(CARD);
  await party.rest();
  const card = (await page.locator(CARD).boundingBox())!;
  expect((await place(home)).y).toBeGreaterThan(card.y + card.height);
  await page.touchscreen.tap(20, 760);
  await expect.poll(() => page.locator(CARD).count()).toBe(0);
  await party.rest();
});

it('takes no press for its own that began on what has closed under the finger', async () => {
  const { x, y } = await place(await homeId(page));
  await page.touchscreen.tap(x, y);
  await page.waitForSelector(CARD);
  await party.rest();
  await page.evaluate(() => {
    ЗВ.neighbours.closeStarTooltip?.();
    const window = document.createElement('div');
    window.style.cssText = 'position: fixed; inset: 0; z-index: 99';
    window.addEventListener('pointerdown', () => window.remove());
    document.body.append(window);
    // Listened for before the tap, which may else be over first.
    const heardRelease = new Promise((heard) => addEventListener('mouseup', heard, { once: true }));
    Object.assign(globalThis, { released: heardRelease });
  });
  await page.touchscreen.tap(MIDDLE.x, MIDDLE.y);
  // The click follows at once, and nobody hears it.
  await page.evaluate(() => released);
  expect(await page.locator(CARD).count()).toBe(0);
  await party.rest();
});

it('zooms and turns by two fingers, which keep hold of what lies between them', async () => {
  const home = await homeId(page);
  await drag(await place(home), MIDDLE);
  const { yaw } = await view();
  const before = await place(home);
  await party.touch('touchStart', { x: 145, y: 420 });
  await party.touch('touchStart', { x: 145, y: 420 }, { x: 245, y: 420 });
  await party.touch('touchMove', { x: 135, y: 400 }, { x: 255, y: 440 });
  await party.touch('touchMove', { x: 135, y: 380 }, { x: 255, y: 460 });
  await party.touch('touchEnd', { x: 135, y: 380 });
  await party.touch('touchEnd');
  expect((await view()).yaw).toBeCloseTo(yaw - Math.atan2(80, 120), 2);
  expect(apart(await place(home), before)).toBeLessThan(25);
  expect(await page.locator(CARD).count()).toBe(0);
});

it('turns and tilts by the right button, but never lies flat', async () => {
  const { yaw } = await view();
  await page.mouse.move(150, 150);
  await page.mouse.down({ button: 'right' });
  await page.mouse.move(200, 550, { steps: 5 });
  await page.mouse.up({ button: 'right' });
  expect(await view()).toEqual({ yaw: expect.closeTo(yaw + 0.4), tilt: 1.2 });
  await page.mouse.down({ button: 'right' });
  await page.mouse.move(200, 470);
  await page.mouse.up({ button: 'right' });
  expect((await view()).tilt).toBeCloseTo(0.8);
});

it('keeps what is under the pointer while the wheel turns', async () => {
  await party.rest();
  const home = await homeId(page);
  const { x, y } = await place(home);
  await page.mouse.move(x, y);
  for (let turn = 0; turn < 3; turn++) await page.mouse.wheel(0, -100);
  await party.rest();
  expect(apart(await place(home), { x, y })).toBeLessThan(60);
  for (let turn = 0; turn < 5; turn++) await page.mouse.wheel(0, 100);
  await party.rest();
});

it('is steered by the radar: a drag moves it at once, a tap flies there and closes the radar', async () => {
  const lookedAt = () =>
    page.evaluate(() => {
      const { цель } = ЗВ._к3Камера();
      return { x: цель[0] / ЗВ.G.galaxy.w, y: цель[2] / ЗВ.G.galaxy.h };
    });
  await page.click('.nav-btn[data-panel="map"]');
  const canvas = page.locator('.minimap-overlay.open #minimap-canvas');
  const { x, y, width, height } = (await atRest(page, () => canvas.boundingBox()))!;
  const at = (across: number, down: number): Point => ({ x: x + width * across, y: y + height * down });

  await drag(at(0.8, 0.7), at(0.3, 0.3));
  const dragged = await lookedAt();
  expect(dragged.x).toBeLessThan(0.4);
  expect(dragged.y).toBeLessThan(0.45);
  expect(await canvas.count()).toBe(1);

  const { x: tapX, y: tapY } = at(0.6, 0.6);
  await page.touchscreen.tap(tapX, tapY);
  await expect.poll(() => canvas.count()).toBe(0);
  await party.rest();
  expect((await lookedAt()).x).toBeCloseTo(0.6, 1);
});

it('sends a chosen ship to the tapped star, and shows it on its way until it arrives', async () => {
  const home = await homeId(page);
  const target = await nearestTo(home);
  // No pirates lie in wait on the way.
  await page.evaluate(() => {
    const { G } = ЗВ;
    G.pirateCooldownUntil = Number.POSITIVE_INFINITY;
    G.ships = G.ships.filter(({ ownerId }) => ownerId === 0);
  });
  await page.click('.nav-btn[data-panel="fleet"]');
  // One alone: the ships of a fleet arrive one after another.
  await page.click('[data-more] >> nth=0');
  await page.click('[data-send]');
  await page.evaluate((id) => ЗВ.animateCameraTo(1, ЗВ.getStar(id)!.x, ЗВ.getStar(id)!.y), target);
  await party.rest();
  const { x, y } = await place(target);
  await page.touchscreen.tap(x, y);
  await expect.poll(async () => (await ownFleets()).map(({ toId }) => toId)).toContain(target);
  expect(await page.locator('#mode-bar.show').count()).toBe(0);

  const goal = await page.evaluate((id) => ЗВ.G.galaxy.stars.find((star) => star.id === id)!, target);
  const left = async () => {
    const flying = (await ownFleets()).find(({ toId }) => toId === target);
    return flying ? apart(flying, goal) : 0;
  };
  let distance = await left();
  for (let year = 0; year < 60 && distance > 0; year++) {
    await page.keyboard.press('Space');
    await page.evaluate(clearStage);
    const now = await left();
    expect(now).toBeLessThan(distance);
    distance = now;
  }
  expect((await ownFleets()).map(({ starId }) => starId)).toContain(target);
});

it('has met no error on the way', () => {
  expect(party.failures).toEqual([]);
});
