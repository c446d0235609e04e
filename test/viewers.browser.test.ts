import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { InterfaceState } from '../src/client/interface-state';
import type { Neighbours } from '../src/client/rooms';
import type { _к3 } from '../src/map/gpu/map-gpu-state';
import type { _к3Камера, _к3Экран } from '../src/map/gpu/scene-camera';
import type { FleetHitRecord } from '../src/map/hit-lists';
import type { GameState } from '../src/rules/state';
import type { _фв3 } from '../src/viewer/fleet-camera';
import type { fleetView } from '../src/viewer/fleet-state';
import type { shipPose as ShipPose } from '../src/viewer/ship-window';
import { atRest, passFrames } from './at-rest';
import { claimGraphicsCard } from './browser';
import { openSavedParty, type SavedParty } from './saved-party';

/** What the page's code files share. */
declare const ЗВ: {
  readonly G: GameState;
  readonly UI: InterfaceState;
  readonly neighbours: Neighbours;
  readonly fleetView: typeof fleetView;
  readonly shipPose: typeof ShipPose;
  readonly setG: (state: GameState) => void;
  readonly ФЛОТЫ_НА_КАРТЕ: readonly FleetHitRecord[];
  readonly _к3: typeof _к3;
  readonly _к3Камера: typeof _к3Камера;
  readonly _к3Экран: typeof _к3Экран;
  readonly _фв3: typeof _фв3;
};
declare const loops: Set<string>;
declare function allowContexts(): void;

/** Every loop has asked for another frame within so many. */
const LOOP_FRAMES = 12;
const SHIP = '#ship-viewer:not(.hidden)';
const FLEET = '#fleet-viewer:not(.hidden)';
const PANEL = '#panel.open';

let party: SavedParty;
let page: Page;
let usualLoops: readonly string[];

beforeAll(async () => {
  // The fleet stands in the galaxy only where a graphics card draws.
  party = await openSavedParty({ inPage: [claimGraphicsCard, noteLoops], paints: true });
  ({ page } = party);
  await party.settle();
  usualLoops = await loopsNow();
});

afterAll(() => party.close());

function noteLoops(): void {
  const running = new Set<string>();
  Object.assign(window, { loops: running });
  const request = window.requestAnimationFrame;
  window.requestAnimationFrame = (callback) => {
    running.add(String(callback));
    return request.call(window, callback);
  };
}

/** The loops that ask for frames at this time. */
async function loopsNow(): Promise<string[]> {
  await page.evaluate(() => loops.clear());
  await page.evaluate(passFrames, LOOP_FRAMES);
  return page.evaluate(() => [...loops]);
}

/** What has to be finished may still take some frames. */
async function expectNothingLeft(): Promise<void> {
  await expect.poll(async () => (await loopsNow()).filter((loop) => !usualLoops.includes(loop))).toEqual([]);
  expect(await page.locator('#map-view > #map3d-canvas').count()).toBe(1);
}

const isOpen = async (selector: string) => (await page.locator(selector).count()) === 1;
const shipPose = () => page.evaluate(() => ({ ...ЗВ.shipPose }));
const camera = () => page.evaluate(() => structuredClone(ЗВ._фв3));
/** Whether the borrowed canvas has a pixel for each of the view's, so that nothing is stretched. */
const isSharp = () =>
  page.evaluate(() => {
    const { width, height } = ЗВ._к3.холст!;
    const below = document.querySelector<HTMLCanvasElement>('#fv-canvas')!;
    return width === below.width && height === below.height;
  });
const shipPlaces = () => page.evaluate(() => [...ЗВ.fleetView.флотМеста]);
/** The camera glides ever more slowly: what is left of its way is not seen. */
const restFleet = () =>
  atRest(page, () =>
    page.evaluate(() => [...ЗВ._фв3.цель, ЗВ._фв3.даль].map((part) => Math.round(part * 10))),
  );

const CLOSINGS: Readonly<Record<string, () => Promise<unknown>>> = {
  'its button': () => page.click('#sv-close'),
  Escape: () => page.keyboard.press('Escape'),
  'a step back': () => page.goBack(),
};

it.each(Object.entries(CLOSINGS))('closes a design, and not the panel beneath, by %s', async (_, close) => {
  await page.click('.nav-btn[data-panel="yard"]');
  await page.click(`${PANEL} [data-inspect]`);
  await page.waitForSelector(SHIP);
  expect(await page.locator('#sv-stats .chip').count()).toBe(5);
  await close();
  await expect.poll(() => isOpen(SHIP)).toBe(false);
  expect(await isOpen(PANEL)).toBe(true);
  await page.click('#panel-close');
  await expect.poll(() => isOpen(PANEL)).toBe(false);
});

it('lets no key through to the panel and the map beneath a design', async () => {
  await page.click('.nav-btn[data-panel="yard"]');
  await page.click(`${PANEL} [data-inspect]`);
  const beneath = () => page.evaluate(() => [ЗВ.UI.activePanel, ЗВ._к3.рыскание]);
  const before = await beneath();
  for (const key of ['KeyC', 'KeyF', 'KeyR', 'KeyM', 'KeyE']) await page.keyboard.press(key);
  expect(await beneath()).toEqual(before);
  await page.click('#sv-close');
  await page.click('#panel-close');
});

it('turns a ship by finger and mouse, brings it nearer, and lets it go', async () => {
  await page.evaluate(() => ЗВ.neighbours.открытьОсмотрКорпуса?.(2));
  await expect.poll(async () => (await shipPose()).zoom).not.toBe(1.05);
  const box = (await page.locator('#sv-canvas').boundingBox())!;
  const middle = { x: box.x + box.width / 2, y: box.y + box.height / 2 };
  await page.mouse.move(middle.x, middle.y);
  await page.mouse.down();
  const held = await shipPose();
  expect(held.isSpinning).toBe(false);
  // A hand that leaves the canvas keeps hold of the ship.
  await page.mouse.move(middle.x + 100, box.y - 20, { steps: 3 });
  await page.mouse.up();
  const turned = await shipPose();
  expect(turned.turn).toBeCloseTo(held.turn + 1.1);
  expect(turned.tilt).toBeCloseTo(held.tilt - (middle.y - box.y + 20) * 0.008);

  await party.touch('touchStart', middle);
  await party.touch('touchMove', { x: middle.x - 50, y: middle.y });
  await party.touch('touchEnd');
  expect((await shipPose()).turn).toBeCloseTo(turned.turn - 0.55);
  const fingers = (apart: number) => [
    { x: middle.x - apart, y: middle.y },
    { x: middle.x + apart, y: middle.y },
  ];
  const { zoom, turn } = await shipPose();
  await party.touch('touchStart', ...fingers(50));
  await party.touch('touchMove', ...fingers(60));
  await party.touch('touchEnd');
  const pinched = await shipPose();
  expect(pinched.zoom).toBeCloseTo(zoom * 1.2);
  expect(pinched.turn).toBeCloseTo(turn);
  // A press beside the box closes nothing.
  await page.touchscreen.tap(195, 6);
  expect(await isOpen(SHIP)).toBe(true);
  await page.click('#sv-close');
  await expectNothingLeft();
});

it('opens a fleet from the map and holds the years', async () => {
  await page.evaluate(() => ЗВ.neighbours.startAutoPlay?.());
  // At once, for it goes round its star.
  await page.evaluate(() => {
    const { left, top } = document.getElementById('map-wrap')!.getBoundingClientRect();
    const fleet = ЗВ.ФЛОТЫ_НА_КАРТЕ.find(({ ownerId }) => ownerId === 0)!;
    ЗВ._к3Камера();
    const seen = ЗВ._к3Экран(fleet.x, fleet.h, fleet.y)!;
    const at = { clientX: seen.x + left, clientY: seen.y + top };
    const pressed = document.elementFromPoint(at.clientX, at.clientY)!;
    for (const kind of ['pointerdown', 'click'])
      pressed.dispatchEvent(new PointerEvent(kind, { ...at, bubbles: true }));
  });
  await page.waitForSelector(FLEET);
  expect(await page.locator('#fleet-viewer > #map3d-canvas').count()).toBe(1);
  expect(await page.locator('#btn-autoplay.runs.paused').count()).toBe(1);
  await expect.poll(isSharp).toBe(true);
  await expect.poll(async () => (await shipPlaces()).length).toBeGreaterThan(0);
});

it('turns the fleet by two fingers and the right button, and moves it by one finger', async () => {
  const before = await camera();
  await party.touch('touchStart', { x: 120, y: 420 }, { x: 270, y: 420 });
  await party.touch('touchMove', { x: 120, y: 380 }, { x: 270, y: 460 });
  await party.touch('touchEnd');
  const turned = await camera();
  expect(turned.пси - before.пси).toBeCloseTo(Math.atan2(80, 150), 1);
  await page.mouse.move(200, 600);
  await page.mouse.down({ button: 'right' });
  await page.mouse.move(250, 600, { steps: 3 });
  await page.mouse.up({ button: 'right' });
  expect((await camera()).пси).toBeCloseTo(turned.пси + 0.3);
  await party.touch('touchStart', { x: 200, y: 550 });
  await party.touch('touchMove', { x: 240, y: 550 });
  await party.touch('touchEnd');
  expect(Math.hypot(...(await camera()).сдвиг)).toBeGreaterThan(0.5);
  expect(await page.evaluate(() => ЗВ.fleetView.флотФокус)).toBeNull();
});

const openOwnFleet = () =>
  page.evaluate(() => {
    const { ownerId, locationStarId } = ЗВ.G.ships.find((ship) => ship.ownerId === 0 && !ship.travel)!;
    ЗВ.neighbours.открытьОсмотрФлота?.({ ownerId, starId: locationStarId! });
  });

it('goes to a tapped ship, and back to the fleet and the map by one press each', async () => {
  // Opened anew, the view looks straight at the fleet again.
  await page.click('#fv-close');
  await openOwnFleet();
  const tapShip = async () => {
    await restFleet();
    const [{ x, y }] = await shipPlaces();
    await page.touchscreen.tap(x, y);
    await page.waitForSelector('.fv-card.focus:not(.hidden)');
  };
  await tapShip();
  await page.keyboard.press('Escape');
  expect(await isOpen('#fv-card:not(.hidden)')).toBe(false);
  expect(await isOpen(FLEET)).toBe(true);
  await tapShip();
  await page.goBack();
  await expect.poll(() => isOpen('#fv-card:not(.hidden)')).toBe(false);
  expect(await isOpen(FLEET)).toBe(true);
  await page.goBack();
  await expect.poll(() => isOpen(FLEET)).toBe(false);
  expect(await page.evaluate(() => ЗВ.UI.autoPlay)).toBe(true);
  await page.evaluate(() => ЗВ.neighbours.stopAutoPlay?.());
  await expectNothingLeft();
});

it('follows its ships into a new state, and closes when none is left', async () => {
  await openOwnFleet();
  await page.evaluate(() => {
    const next = structuredClone(ЗВ.G);
    for (const ship of next.ships) ship.hp = ship.maxHp / 2;
    ЗВ.setG(next);
  });
  await expect.poll(() => page.textContent('.fv-hp >> nth=0')).toBe('50%');
  await page.evaluate(() => {
    const next = structuredClone(ЗВ.G);
    next.ships = [];
    Object.assign(window, { before: ЗВ.G });
    ЗВ.setG(next);
  });
  await expect.poll(() => isOpen(FLEET)).toBe(false);
  await page.evaluate(() => ЗВ.setG((window as unknown as { before: GameState }).before));
});

it('gets a new canvas when the graphics card has lost the old one', async () => {
  await openOwnFleet();
  await page.evaluate(() => {
    ЗВ._к3.холст!.dataset.old = '1';
    ЗВ._к3.gl!.getExtension('WEBGL_lose_context')!.loseContext();
  });
  await page.waitForSelector('#fleet-viewer > #map3d-canvas:not([data-old])');
  await expect.poll(isSharp).toBe(true);
  await page.click('#fv-close');
  await expectNothingLeft();
});

it('shows a flat formation where no graphics card draws', async () => {
  await page.evaluate(() => {
    const { prototype } = HTMLCanvasElement;
    const { getContext } = prototype;
    const open = getContext as (kind: string, options?: object) => RenderingContext | null;
    Object.assign(window, { allowContexts: () => Object.assign(prototype, { getContext }) });
    Object.assign(prototype, {
      getContext(this: HTMLCanvasElement, kind: string, options?: object) {
        return kind === 'webgl' ? null : open.call(this, kind, options);
      },
    });
    ЗВ._к3.холст!.remove();
    ЗВ._к3.годна = false;
  });
  await openOwnFleet();
  await expect.poll(async () => (await shipPlaces()).length).toBeGreaterThan(0);
  const [{ x, y }] = await shipPlaces();
  await page.touchscreen.tap(x, y);
  await page.mouse.move(200, 500);
  await page.mouse.down();
  await page.mouse.move(250, 500, { steps: 3 });
  await page.mouse.up();
  expect(await page.evaluate(() => ЗВ.fleetView.флотФокус?.дПоворот)).toBeCloseTo(0.6);
  await page.click('#fv-close');
  await page.evaluate(() => allowContexts());
  await expect.poll(() => page.locator('#map3d-canvas').count()).toBe(1);
  await expectNothingLeft();
  expect(party.failures).toEqual([]);
});
