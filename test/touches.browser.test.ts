/** What a finger means: it hits what the player saw under it, and never what came there in its place. */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import type { InterfaceState } from '../src/client/interface-state';
import type { Neighbours } from '../src/client/rooms';
import type { animateCameraTo } from '../src/map/flights';
import type { openSciencePanel } from '../src/panels/science/science-panel';
import type { openBlueprintEditor } from '../src/panels/yard/blueprint-editor';
import { PRACTICAL_POOL } from '../src/rules/content';
import type { Point, StarId } from '../src/rules/state';
import type { closeLoadingWindow, openLoadingWindow } from '../src/shell/party/loading-window';
import { atRest } from './at-rest';
import { continueParty } from './browser';
import { MAP_OVERLAYS } from './map-overlays';
import { PHONE, SMALL_PHONE } from './phones';
import { clearStage, type Finger, openSavedParty, type SavedParty } from './saved-party';
import { keepStill } from './slow-frames';
import { homeId, starPlace } from './star-places';

/** What the page's code files share. */
declare const ЗВ: typeof import('../src/rules') & {
  readonly UI: InterfaceState;
  readonly neighbours: Neighbours;
  readonly animateCameraTo: typeof animateCameraTo;
  readonly openSciencePanel: typeof openSciencePanel;
  readonly openBlueprintEditor: typeof openBlueprintEditor;
  readonly openLoadingWindow: typeof openLoadingWindow;
  readonly closeLoadingWindow: typeof closeLoadingWindow;
};

/**
 * A closed card may stay in the page with the class hidden, so waiting until this selector is
 * detached means waiting until the card is closed or gone.
 */
const CARD = '#star-tooltip:not(.hidden)';
/** As large as one is seen from nearby. */
const STAR = 35;
/**
 * In pixels: how much of a tall part must be in view to be pressed, and, halved, how far from the
 * corner of a cross a tap lands.
 */
const FINGER = 44;
/** A tap after so long is not the second one of an earlier tap. */
const BETWEEN_GESTURES = 300;

let party: SavedParty;
let page: Page;

beforeAll(async () => {
  party = await openSavedParty();
  ({ page } = party);
  await party.settle();
});
beforeEach(async () => {
  // The tests share one page and some change its size, so each begins again from the same phone.
  await page.setViewportSize(PHONE);
  // The neighbours and news of earlier tests.
  await page.evaluate(clearStage);
  await page.evaluate(() => {
    ЗВ.neighbours.closePanel?.();
    ЗВ.neighbours.closeStarTooltip?.();
    ЗВ.neighbours.cancelSendMode?.();
  });
});
afterAll(async () => {
  await party.close();
  // Judged once, after the last test: a failure of the page counts even if the test during which
  // it happened has passed.
  expect(party.failures).toEqual([]);
});

/**
 * Measured anew at each call, because the place in the window changes with the camera.
 */
const capital = async () => starPlace(page, await homeId(page));

/** Several taps go off together, for on a busy machine each alone would take long to be answered. */
async function tap(selector: string, times = 1): Promise<void> {
  // The place is measured once, before the first tap, so repeated taps land on the same point even
  // if the first one moves or removes the control. The tests of double taps rest on this.
  const { x, y, width, height } = (await page.locator(selector).boundingBox())!;
  const one = () => page.touchscreen.tap(x + width / 2, y + height / 2);
  await Promise.all(Array.from({ length: times }, one));
}

/**
 * Opens the card from code, so tests of what follows do not depend on where the star is or whether
 * a tap finds it.
 */
const openCard = () =>
  page.evaluate(() => {
    const home = ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId === 0)!;
    ЗВ.G.selectedStarId = home.id;
    ЗВ.neighbours.showStarTooltip?.(home);
  });

/** Where the galaxy begins, and the map's scroll with it. */
function edgeStar(axis: 'x' | 'y'): Promise<StarId> {
  return page.evaluate(
    (along) => ЗВ.G.galaxy.stars.reduce((first, star) => (star[along] < first[along] ? star : first)).id,
    axis,
  );
}

/** The camera looks at it from nearby. */
async function showStar(id: StarId): Promise<void> {
  await page.evaluate((star) => {
    const { x, y } = ЗВ.G.galaxy.stars.find((each) => each.id === star)!;
    ЗВ.animateCameraTo(1.2, x, y, 100);
  }, id);
  await expect.poll(() => page.evaluate(() => ЗВ.UI.camera.scale)).toBe(1.2);
  // An earlier flight may have had that zoom too.
  await party.rest();
}

it('opens the star that is tapped while the camera flies', async () => {
  await showStar(await homeId(page));
  const { x } = await capital();
  await page.evaluate(() => {
    const { x, y } = ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId === 0)!;
    // A flight of 12,000 instead of the usual 100, towards a point 300 to the right of the
    // capital, so the capital drifts left on the screen for as long as the test needs.
    ЗВ.animateCameraTo(1.2, x + 300, y, 12_000);
  });
  // The capital must have moved more than 10 pixels, which shows that the flight is under way
  // before the tap is aimed.
  await expect.poll(async () => x - (await capital()).x).toBeGreaterThan(10);
  const { x: across, y: down } = await capital();
  await page.touchscreen.tap(across, down);
  await page.waitForSelector(CARD);
});

it('opens the star that was pressed, wherever the camera has gone when the finger is lifted', async () => {
  const id = await edgeStar('x');
  await showStar(id);
  await party.touch('touchStart', await starPlace(page, id));
  // While the finger is down, the camera leaves for the middle of the galaxy at zoom 1, so another
  // place of the map lies under the finger when it is lifted.
  await page.evaluate(() => ЗВ.animateCameraTo(1, ЗВ.G.galaxy.w / 2, ЗВ.G.galaxy.h / 2, 100));
  await expect.poll(() => page.evaluate(() => ЗВ.UI.camera.scale)).toBe(1);
  await party.rest();
  await party.touch('touchEnd');
  await page.waitForSelector(CARD);
  // An open card alone would not do: it could belong to whatever star is under the finger at the
  // end.
  expect(await page.evaluate(() => ЗВ.G.selectedStarId)).toBe(id);
});

it.each([
  [360, 640, 'the capital'],
  [PHONE.width, PHONE.height, 'the capital'],
  [SMALL_PHONE.width, SMALL_PHONE.height, 'the capital'],
  [844, 390, 'the capital'],
  [360, 640, 'the star at the edge'],
  [PHONE.width, PHONE.height, 'the star at the edge'],
  [SMALL_PHONE.width, SMALL_PHONE.height, 'the star at the edge'],
  [844, 390, 'the star at the edge'],
])('brings a chosen star out from under its card at %d×%d: %s', async (width, height, which) => {
  await page.setViewportSize({ width, height });
  // A tall window takes the star with the smallest y, a wide one that with the smallest x: 360×640
  // looks for y, 844×390 for x.
  const id = which === 'the capital' ? await homeId(page) : await edgeStar(width < height ? 'y' : 'x');
  await showStar(id);
  const { x, y } = await starPlace(page, id);
  await page.touchscreen.tap(x, y);
  await page.waitForSelector(CARD);
  const map = (await page.locator('#map-wrap').boundingBox())!;
  // Star and card are both measured again at each try, since either may still be moving.
  const isFree = async () => {
    const star = await starPlace(page, id);
    const card = (await page.locator(CARD).boundingBox())!;
    // Being clear on one side is enough. With a card from x 10 that is 200 wide, the star must lie
    // beyond x 245, or as far below the card's lower edge.
    const isBeside = star.x > card.x + card.width + STAR || star.y > card.y + card.height + STAR;
    // The star must also keep its 35 pixels to the right edge of the window and the lower edge of
    // the map: in a window 360 wide, x has to be under 325.
    return isBeside && star.x < width - STAR && star.y < map.y + map.height - STAR;
  };
  await expect.poll(isFree).toBe(true);
});

function showForeignStar(): void {
  ЗВ.playerShips(0)[0].hp = 1;
  // A star without an owner will do as well, since null is not 0 either.
  ЗВ.neighbours.showStarTooltip?.(ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId !== 0)!);
}

// Each row gives what opens the window, the button to tap and the part that must then be in view.
it.each([
  ['the way out of the party', () => {}, '#btn-menu', '#m-exit'],
  [
    'what a colony builds',
    () => ЗВ.neighbours.openColonyDetail?.(ЗВ.playerColonies(0)[0].id),
    '.panel-tabs [data-tab="стройка"]',
    '.job-card',
  ],
  ['the ships to be sent', showForeignStar, '#tip-sendhere', '.stack'],
])('shows at once on a small phone what a tap asks for: %s', async (_, open, button, asked) => {
  await page.setViewportSize(SMALL_PHONE);
  await page.evaluate(open);
  // tap measures the button a single time, so the button must have stopped moving first.
  await atRest(page, () => page.locator(button).boundingBox());
  await tap(button);
  const seen = async () => {
    const [part, panel] = await Promise.all(
      [asked, '#panel-body'].map((each) => page.locator(each).first().boundingBox()),
    );
    // The top of the part must be inside the panel's body, with 44 pixels of it showing, or the
    // whole part if it is lower. A part at 400 that is 120 high fits a body ending at 450, because
    // 444 is enough.
    return part!.y >= panel!.y && part!.y + Math.min(part!.height, FINGER) <= panel!.y + panel!.height;
  };
  await expect.poll(seen).toBe(true);
});

/** All fingers that are down, moment by moment. Those that are still down at the end are lifted. */
async function gesture(...moments: readonly (readonly Finger[])[]): Promise<void> {
  let down = 0;
  for (const fingers of moments) {
    // More fingers than a moment ago make a touchStart, the same number a touchMove. One finger,
    // then two, then two give start, start, move. A finger lifted halfway cannot be told this way,
    // as fewer fingers also count as a move.
    await party.touch(fingers.length > down ? 'touchStart' : 'touchMove', ...fingers);
    down = fingers.length;
  }
  await party.touch('touchEnd');
}

const at = (x: number, y: number): Finger => ({ x, y });

// The pulls mark out the limit: 100 pixels down closes the panel, 75 do not. The scrolled list
// ends 120 below its start and the arc 100 below, yet both must leave it open, because their first
// move went up or sideways.
it.each([
  ['closes by a pull', [[at(200, 400)], [at(200, 430)], [at(205, 500)]], false],
  ['stays for a short pull', [[at(200, 400)], [at(200, 430)], [at(205, 475)]], true],
  ['stays for a list scrolled down and back up', [[at(200, 400)], [at(200, 330)], [at(200, 520)]], true],
  ['stays for an arc that begins sideways', [[at(300, 400)], [at(250, 410)], [at(200, 500)]], true],
  [
    'stays for two fingers that spread',
    [[at(200, 400)], [at(200, 400), at(250, 390)], [at(190, 500), at(260, 300)]],
    true,
  ],
])('a panel %s', async (_, moments, staysOpen) => {
  await page.evaluate(() => ЗВ.openSciencePanel('dev'));
  // The panel must have stopped sliding, or the fixed points of the gesture might miss it.
  await atRest(page, () => page.locator('#panel').boundingBox());
  await gesture(...moments);
  expect(await page.evaluate(() => ЗВ.UI.activePanel !== null)).toBe(staysOpen);
});

it('takes the arcs of a thumb for what they are: a pull on the head, a turned page on the body', async () => {
  await page.evaluate(() => ЗВ.openSciencePanel('dev'));
  await atRest(page, () => page.locator('#panel').boundingBox());
  // The first move goes 18 left and 22 up, steeper than it is wide; the whole way is 130 left and
  // 80 up, and must count as a turned page, from dev to theory.
  await gesture([at(190, 490)], [at(172, 468)], [at(60, 410)]);
  expect(await page.evaluate(() => ЗВ.UI.sciPage)).toBe('theory');
  const { y } = (await page.locator('.panel-head').boundingBox())!;
  // The other way round: it starts 30 left and 20 down, and ends 100 left and 120 down. On the
  // head this must still close the panel.
  await gesture([at(250, y + 20)], [at(220, y + 40)], [at(150, y + 140)]);
  expect(await page.evaluate(() => ЗВ.UI.activePanel)).toBe(null);
});

it('presses nothing that a window closing under the finger has uncovered', async () => {
  // The loading window covers the navigation, so the finger comes down on the window although it
  // is aimed at the button beneath.
  await page.evaluate(() => ЗВ.openLoadingWindow('', ''));
  const { x, y, width, height } = (await page.locator('.nav-btn[data-panel=fleet]').boundingBox())!;
  await party.touch('touchStart', at(x + width / 2, y + height / 2));
  await page.evaluate(() => ЗВ.closeLoadingWindow());
  await party.touch('touchEnd');
  // Gives a late click time to arrive; checked at once, the panel would still be closed even if
  // the button had been pressed.
  await page.waitForTimeout(BETWEEN_GESTURES);
  expect(await page.evaluate(() => ЗВ.UI.activePanel)).toBe(null);
});

it('scrolls the parts of a design by a swipe that slants', async () => {
  await page.evaluate(openEditor);
  const row = page.locator('.pick-list >> nth=0');
  await row.scrollIntoViewIfNeeded();
  const { y } = (await atRest(page, () => row.boundingBox()))!;
  // After 40 left and 4 down the finger slants away, to 180 left and 90 down in all; the row must
  // keep following it sideways.
  await gesture([at(330, y + 10)], [at(290, y + 14)], [at(150, y + 100)]);
  await expect.poll(() => row.evaluate(({ scrollLeft }) => scrollLeft)).toBeGreaterThan(50);
});

// Finger 9 is the palm, 1 and 2 make the pinch; the order is that in which they come down.
it.each([
  ['comes down during it', [1, 2, 9], 1.5],
  ['was there before', [9, 1, 2], undefined],
])('goes on with a pinch when a palm lifts that %s', async (_, order, withPalm) => {
  const zoom = () => page.evaluate(() => ЗВ.UI.camera.scale);
  const fingers: Record<number, Finger> = { 1: at(150, 300), 2: at(250, 300), 9: at(370, 480) };
  // Looks the places up at each call, so the new ones assigned to fingers below are used by the
  // next event.
  const touching = (...ids: readonly number[]) => ids.map((id) => ({ ...fingers[id], id }));
  await page.evaluate(() => ЗВ.animateCameraTo(1, ЗВ.G.galaxy.w / 2, ЗВ.G.galaxy.h / 2, 100));
  await expect.poll(zoom).toBe(1);
  // One finger more in each round, with those already down listed again.
  for (let down = 1; down <= 3; down++) await party.touch('touchStart', ...touching(...order.slice(0, down)));
  // The pinching fingers go from 100 to 150 pixels apart, which makes zoom 1.5 out of 1.
  Object.assign(fingers, { 1: at(125, 300), 2: at(275, 300) });
  await party.touch('touchMove', ...touching(...order));
  const before = await zoom();
  // With the palm down first, no zoom is laid down for this stretch; what matters then is the
  // ratio after the palm has gone.
  if (withPalm) expect(before).toBeCloseTo(withPalm);
  // Names the finger that is lifted; 1 and 2 stay down and go on below.
  await party.touch('touchEnd', ...touching(9));
  Object.assign(fingers, { 1: at(110, 300), 2: at(290, 300) });
  await party.touch('touchMove', ...touching(1, 2));
  // From 150 to 180 pixels apart is a factor of 1.2, measured from the zoom at which the palm
  // left, so a jump at its lifting would show here.
  expect((await zoom()) / before).toBeCloseTo(1.2);
  await party.touch('touchEnd');
});

it('lets go of the map and the panel when the button of the mouse was let go elsewhere', async () => {
  // Raw mouse events allow a press whose release the page is never told of.
  const mouse = await page.context().newCDPSession(page);
  const press = async (selector: string) => {
    const { x, y, width, height } = (await atRest(page, () => page.locator(selector).boundingBox()))!;
    const place = { x: x + width / 2, y: y + height / 2 };
    await mouse.send('Input.dispatchMouseEvent', {
      type: 'mousePressed',
      button: 'left',
      clickCount: 1,
      ...place,
    });
    // The move names no button, so the page sees a mouse with nothing held although it has heard
    // no release. A control that still believed in the press would follow these 30 pixels.
    return () => mouse.send('Input.dispatchMouseEvent', { type: 'mouseMoved', x: place.x + 30, y: place.y });
  };
  await page.tap('.nav-btn[data-panel=map]');
  const scrolled = () => page.locator('#map-wrap').evaluate(({ scrollLeft }) => scrollLeft);
  const before = await scrolled();
  // The inner await presses and hands back the move, which is then carried out.
  await (await press('#minimap-canvas'))();
  expect(await scrolled()).toBe(before);

  await page.evaluate(() => ЗВ.neighbours.openColonyDetail?.(ЗВ.playerColonies(0)[0].id));
  await page.tap('[data-tab="обзор"]');
  await page.locator('#tax-slider').scrollIntoViewIfNeeded();
  const move = await press('#tax-slider');
  // Renames the colony and asks for a redraw while the slider counts as held; the title can show
  // the new name only after the panel has been drawn again.
  await page.evaluate(() => {
    ЗВ.playerColonies(0)[0].name = 'renamed';
    ЗВ.neighbours.redrawPanel?.();
  });
  await move();
  await expect.poll(() => page.textContent('#panel-title')).toBe('renamed');
});

it('gives the second tap of a double tap to nothing that has come under the finger', async () => {
  await openCard();
  await tap('#tip-sendfrom', 2);
  await page.waitForSelector('#panel.open .marked-bar:not([hidden])');
  const ships = await page.evaluate(() => ЗВ.G.ships.filter(({ ownerId }) => ownerId === 0).length);
  // All own ships must still be marked. Had the second tap reached a mark in the list that has
  // just opened, the number would differ.
  expect(await page.textContent('[data-marked]')).toBe(String(ships));
});

it('frees the map for ships that wait for a star to be tapped', async () => {
  await openCard();
  await page.tap('.nav-btn[data-panel=fleet]');
  await page.tap('#panel [data-mark] >> nth=0');
  await page.tap('#panel [data-send]');
  await page.waitForSelector('#mode-bar.show');
  expect(await page.locator(CARD).count()).toBe(0);
});

it('opens the radar above the card of a star, and goes back from one to the other', async () => {
  await openCard();
  await page.tap('.nav-btn[data-panel=map]');
  // Asks which element is on top at a point a third across and halfway down the radar; the card
  // lying over it would be named instead.
  const hit = () =>
    page.evaluate(() => {
      const { left, top, width, height } = document
        .getElementById('minimap-overlay')!
        .getBoundingClientRect();
      return document.elementFromPoint(left + width / 3, top + height / 2)?.id;
    });
  await expect.poll(hit).toBe('minimap-canvas');
  // Lists which of the two are open, so each step back must close exactly one: first the radar,
  // then the card.
  const open = () =>
    page.locator(`#minimap-overlay.open, ${CARD}`).evaluateAll((all) => all.map(({ id }) => id));
  await page.goBack();
  await expect.poll(open).toEqual(['star-tooltip']);
  await page.goBack();
  await expect.poll(open).toEqual([]);
});

it('closes the radar by a press beside it, but not by one that the system takes for its way back', async () => {
  await page.tap('.nav-btn[data-panel=map]');
  const isOpen = () => page.locator('#minimap-overlay.open').count();
  // A finger that starts 3 pixels from the edge and ends in touchCancel is how a page sees the
  // system take a swipe for itself.
  await party.touch('touchStart', at(3, 420));
  await party.touch('touchMove', at(25, 420));
  await party.touch('touchCancel');
  // A click of the middle button at the same place must not close the radar either.
  await page.mouse.click(25, 420, { button: 'middle' });
  expect(await isOpen()).toBe(1);
  // The same point as before, now with a plain tap: this shows that the place was right and only
  // the kind of press made the difference.
  await page.touchscreen.tap(25, 420);
  await expect.poll(isOpen).toBe(0);
});

it('hears the thumb that holds the tablet let go, whatever a pen has done meanwhile', async () => {
  await showStar(await homeId(page));
  await openCard();
  const cross = (await atRest(page, () => page.locator('#tip-close').boundingBox()))!;
  const pen = await page.context().newCDPSession(page);
  const place = { x: cross.x + cross.width / 2, y: cross.y + cross.height / 2 };
  // This finger stays down through all that the pen does, until the touchEnd below.
  await party.touch('touchStart', at(370, 480));
  // The second tap hits what lay under the card.
  const taps = ['mousePressed', 'mouseReleased', 'mousePressed', 'mouseReleased'] as const;
  // Sent together without waiting for answers, so the second press can come right after the first
  // has closed the card.
  await Promise.all(
    taps.map((type) =>
      pen.send('Input.dispatchMouseEvent', {
        type,
        ...place,
        button: 'left',
        clickCount: 1,
        pointerType: 'pen',
      }),
    ),
  );
  await page.waitForSelector(CARD, { state: 'detached' });
  // Or it would tap on whatever lies under it.
  await party.touch('touchMove', at(350, 460));
  await party.touch('touchEnd');
  await party.rest();
  // If the thumb still counted as down, this tap would be a second finger on the map and would not
  // open the card.
  const { x, y } = await capital();
  await page.touchscreen.tap(x, y);
  await page.waitForSelector(CARD);
});

it('closes a hint and nothing under it', async () => {
  await openCard();
  await page.evaluate(() => {
    ЗВ.neighbours.showHintNear?.(document.querySelector('#endturn-fab')!, 'a hint', '');
  });
  await page.waitForSelector('.hint-bubble.show');
  await tap('.hint-bubble.show');
  await page.waitForSelector('.hint-bubble', { state: 'detached' });
  // The tap fell on the hint, and the card must have outlived it.
  expect(await page.locator(CARD).count()).toBe(1);
});

it('leaves the cross of a star card free when an achievement comes', async () => {
  await openCard();
  await page.evaluate(MAP_OVERLAYS.achievement);
  const note = page.locator('.ach-toast');
  // The note is judged at its final place, so its animations have to end before the cross is
  // tapped.
  await note.evaluate((card) => Promise.all(card.getAnimations().map(({ finished }) => finished)));
  await tap('#tip-close');
  await page.waitForSelector(CARD, { state: 'detached' });
  // The click waits until the note can really be hit, which shows that it is still there and lies
  // free.
  await note.click();
});

it('leaves the speed of the years under the finger when the card of a star opens', async () => {
  await page.setViewportSize(SMALL_PHONE);
  const place = () => atRest(page, () => page.locator('#btn-speed').boundingBox());
  const before = await place();
  await openCard();
  expect(await place()).toEqual(before);
});

it('keeps the tabs of a panel where they are, however much a page holds', async () => {
  await page.tap('.nav-btn[data-panel=science]');
  const tabs = () => page.locator('.panel-tabs').evaluate((row: HTMLElement) => row.offsetTop);
  const first = await tabs();
  const panel = () => page.locator('#panel').evaluate((window: HTMLElement) => window.offsetTop);
  const top = await panel();
  for (const key of ['theory', 'doct', 'art']) {
    await page.tap(`#panel [data-page="${key}"]`);
    // The key is compared along with the places so that a failure names the page that moved them.
    expect([key, await panel(), await tabs()]).toEqual([key, top, first]);
  }
});

it('takes the mark off the science tab as soon as a research is chosen', async () => {
  const mark = () => page.textContent('#nav-science-badge');
  await page.evaluate(() => {
    // With no research running the badge shows 1; choosing one below must empty it.
    Object.assign(ЗВ.G.players[0], { theoryLevel: 2, sciActive: null });
    ЗВ.neighbours.updateTopbar?.();
  });
  expect(await mark()).toBe('1');
  await page.tap('.nav-btn[data-panel=science]');
  await page.tap('#panel [data-page="dev"]');
  await page.tap('#panel [data-research] >> nth=0');
  await expect.poll(mark).toBe('');
});

/** These run in the page: each opens a panel with things of which one may follow another under the finger. */
function openTwoStacks(): void {
  const { id, blueprints } = ЗВ.humanPlayer();
  const home = ЗВ.playerColonies(id)[0].id;
  // Ships of the same design lie in one stack, so engine counts 1, 1, 1, 2, 2, 2 make two stacks
  // of three.
  ЗВ.G.ships = [1, 1, 1, 2, 2, 2].map((engineCount) =>
    ЗВ.makeShip(id, { ...blueprints[0], engineCount }, home),
  );
  ЗВ.neighbours.openFleetPanel?.();
}

function openTwoOffers(): void {
  ЗВ.G.diploOffers = [1, 2].map((fromId) => ({ fromId, kind: 'tribute', sum: 50, year: ЗВ.currentYear() }));
  for (const { fromId } of ЗВ.G.diploOffers) ЗВ.markContact(0, fromId);
  ЗВ.neighbours.openDiploPanel?.();
}

function openTwoTiers(): void {
  // No doctrine is held at the start, so the number held afterwards is the number of taps that
  // took effect.
  Object.assign(ЗВ.humanPlayer(), { theoryLevel: 30, doctrines: [] });
  ЗВ.openSciencePanel('doct');
}

function openWaitingResearch(): void {
  // The first of four entries is running and the other three wait.
  const [sciActive, ...sciQueued] = ЗВ.PRACTICAL_POOL.slice(0, 4).map(({ type, id }) => ({ type, id }));
  Object.assign(ЗВ.humanPlayer(), { sciActive, sciQueued });
  ЗВ.openSciencePanel('dev');
}

function openJobsAlike(): void {
  const [home] = ЗВ.playerColonies(0);
  ЗВ.humanPlayer().money = 9000;
  Object.assign(home.colony!, { queue: null, queued: [] });
  // The first order becomes the running job and the other two wait behind it; the money set above
  // has to pay for all three.
  for (let i = 0; i < 3; i++) ЗВ.startQueue(home.colony!, 'ship', undefined, 'bp_scout');
  home.colony!.queue!.elapsed = 2;
  Object.assign(ЗВ.UI, { colonyTab: 'стройка', buildTab: 'build' });
  ЗВ.neighbours.openColonyDetail?.(home.id);
}

function openFiveColonies(): void {
  // Four stars without an owner get colonies of the player, so the panel has others to step to
  // from the first.
  for (const star of ЗВ.G.galaxy.stars.filter(({ ownerId }) => ownerId === null).slice(0, 4)) {
    Object.assign(star, { ownerId: 0, colony: ЗВ.makeColony(star, 0) });
  }
  ЗВ.neighbours.openColonyDetail?.(ЗВ.playerColonies(0)[0].id);
}

const openEditor = () => ЗВ.openBlueprintEditor('bp_frigate');

/**
 * Runs in the page, and brings the end of a year at which both the running job and the research
 * are due. Without a running job the first assignment goes to a throwaway object.
 */
function finishWork(): void {
  const { queue } = ЗВ.playerColonies(0)[0].colony!;
  Object.assign(queue ?? {}, { work: 0, minYears: 0 });
  Object.assign(ЗВ.humanPlayer(), { sciProgress: 1e9, sciElapsed: 1e9 });
  ЗВ.endTurn();
  ЗВ.neighbours.redrawPanel?.();
}

/**
 * Taps the first matching control twice at one point; whether the second tap counts is for the
 * caller to check.
 */
async function tapTwice(control: string): Promise<void> {
  const first = `#panel ${control} >> nth=0`;
  await page.waitForTimeout(BETWEEN_GESTURES);
  // Clear of the buttons that stay over the panel's lower edge.
  await page.locator(first).evaluate((button) => button.scrollIntoView({ block: 'center' }));
  await tap(first, 2);
}

// The numbers follow from one accepted tap: selling one stack of three leaves 3 of 6 ships, 2
// offers become 1, no doctrine becomes 1, 3 waiting researches become 2, and 2 waiting jobs become
// 1.
it.each([
  ['a stack', openTwoStacks, '[data-sell]', () => ЗВ.G.ships.length, 3],
  ['an offer', openTwoOffers, '[data-refuse]', () => ЗВ.G.diploOffers!.length, 1],
  ['a doctrine', openTwoTiers, '[data-doctrine]', () => ЗВ.humanPlayer().doctrines!.length, 1],
  ['waiting research', openWaitingResearch, '[data-unqueue]', () => ЗВ.humanPlayer().sciQueued!.length, 2],
  [
    'one of jobs alike',
    openJobsAlike,
    '[data-unqueue]',
    () => ЗВ.playerColonies(0)[0].colony!.queued.length,
    1,
  ],
])('takes one thing by a double tap: %s', async (_, open, control, count, expected) => {
  await page.evaluate(open);
  await tapTwice(control);
  expect(await page.evaluate(count)).toBe(expected);
});

/** More things than can be pressed before the first press has moved them. */
function openFourStacks(): void {
  const { id, blueprints } = ЗВ.humanPlayer();
  const home = ЗВ.playerColonies(id)[0].id;
  // Four designs give four stacks of one ship, and the engine count tells afterwards which of them
  // are left.
  ЗВ.G.ships = [1, 2, 3, 4].map((engineCount) => ЗВ.makeShip(id, { ...blueprints[0], engineCount }, home));
  ЗВ.neighbours.openFleetPanel?.();
}

function openPeaceAndTribute(): void {
  const [peace, tribute] = ['peace', 'tribute'] as const;
  ЗВ.humanPlayer().money = 9000;
  // The senders are 1, 2 and 3, as seat 0 is the player. The two offers of peace come first, so
  // accepting both must leave the tribute.
  ЗВ.G.diploOffers = [peace, peace, tribute].map((kind, i) => ({
    fromId: i + 1,
    kind,
    sum: 252,
    year: ЗВ.currentYear(),
  }));
  for (const { fromId } of ЗВ.G.diploOffers) ЗВ.markContact(0, fromId);
  ЗВ.neighbours.openDiploPanel?.();
}

function openThreeJobs(): void {
  const [home] = ЗВ.playerColonies(0);
  ЗВ.humanPlayer().money = 9000;
  Object.assign(home.colony!, { queue: null, queued: [] });
  // The first ship is started at once; houses, ship and trade wait in that order.
  for (const kind of ['ship', 'houses', 'ship', 'trade'] as const)
    ЗВ.startQueue(home.colony!, kind, undefined, kind === 'ship' ? 'bp_scout' : undefined);
  Object.assign(ЗВ.UI, { colonyTab: 'стройка', buildTab: 'build' });
  ЗВ.neighbours.openColonyDetail?.(home.id);
}

// Two presses hit the first two places at once, and both must mean what stood there. Of stacks 1,
// 2, 3, 4 that leaves 3 and 4. If the second press went by the list as it had moved up, it would
// sell 3 and leave 2 and 4. Of the doctrines, two presses may take only one.
it.each([
  [
    'ships',
    openFourStacks,
    '[data-sell]',
    () => ЗВ.G.ships.map((ship) => ship.blueprintSnapshot.engineCount),
    [3, 4],
  ],
  [
    'offers',
    openPeaceAndTribute,
    '[data-accept]',
    () => ЗВ.G.diploOffers!.map(({ kind }) => kind),
    ['tribute'],
  ],
  [
    'jobs',
    openThreeJobs,
    '[data-unqueue]',
    () => ЗВ.playerColonies(0)[0].colony!.queued.map(({ kind }) => kind),
    ['trade'],
  ],
  ['doctrines', openTwoTiers, '[data-doctrine]', () => ЗВ.humanPlayer().doctrines!.length, 1],
])(
  'means by a quick press what stood there before the list moved: %s',
  async (_, open, control, left, expected) => {
    await page.evaluate(open);
    await page.waitForTimeout(BETWEEN_GESTURES);
    const controls = page.locator(`#panel ${control}`);
    await controls.nth(1).evaluate((button) => button.scrollIntoView({ block: 'center' }));
    // Both places are taken before the first tap, for afterwards the list would have moved.
    const places = await controls.evaluateAll((all) =>
      all.slice(0, 2).map((button) => {
        const { x, y, width, height } = button.getBoundingClientRect();
        return [x + width / 2, y + height / 2] as const;
      }),
    );
    await Promise.all(places.map(([x, y]) => page.touchscreen.tap(x, y)));
    expect(await page.evaluate<unknown>(left)).toEqual(expected);
  },
);

/** These run in the page too. */
function drawOnBusyDevice(): void {
  ЗВ.neighbours.openFleetPanel?.();
  const end = performance.now() + 300;
  // Keeps the page busy for 300 milliseconds, so that the taps are already waiting when the new
  // drawing is finished.
  while (performance.now() < end);
}

function drawWhileItSlidesIn(): void {
  ЗВ.neighbours.openFleetPanel?.();
  // Reading the box forces a layout between the two drawings, so the second one replaces the
  // buttons of a panel that has already begun to open.
  document.getElementById('panel')!.getBoundingClientRect();
  ЗВ.neighbours.openFleetPanel?.();
}

/**
 * The calls are made in this order without waiting for one another: pressed on the first place,
 * let go on the second. Neither button has had a whole click, hence the expected zeros.
 */
const drag = ([from, to]: readonly Point[]) => [
  page.mouse.move(from.x, from.y),
  page.mouse.down(),
  page.mouse.move(to.x, to.y),
  page.mouse.up(),
];
const tapEach = (places: readonly Point[]) => places.map(({ x, y }) => page.touchscreen.tap(x, y));

it.each([
  ['two taps on a busy device', drawOnBusyDevice, tapEach, ['1', '1']],
  ['two taps as the panel opens', drawWhileItSlidesIn, tapEach, ['1', '1']],
  ['a click that is let go elsewhere', () => ЗВ.neighbours.openFleetPanel?.(), drag, ['0', '0']],
])('hears right after a drawing what is meant, and no more: %s', async (_, draw, gesture, expected) => {
  await page.setViewportSize({ width: PHONE.width, height: 900 });
  await page.evaluate(openTwoStacks);
  await page.waitForTimeout(BETWEEN_GESTURES);
  // Measured while the panel is open and at rest, for during the drawings under test there is no
  // time to do so.
  const places = await page.locator('#panel [data-more]').evaluateAll((all) =>
    all.map((button) => {
      const { x, y, width, height } = button.getBoundingClientRect();
      return { x: x + width / 2, y: y + height / 2 };
    }),
  );
  // This case needs a panel that has yet to slide in, so it is closed again; the places measured
  // before remain good.
  if (draw === drawWhileItSlidesIn) await page.evaluate(() => ЗВ.neighbours.closePanel?.());
  await page.waitForTimeout(BETWEEN_GESTURES);
  // The drawing is sent first and the presses follow while it still runs. Here gesture is the
  // function from the row and hides the one declared above.
  await Promise.all([page.evaluate(draw), ...gesture(places)]);
  await expect.poll(() => page.locator('#panel [data-taken]').allTextContents()).toEqual(expected);
});

it.each([
  ['ships of a stack', openTwoStacks, '[data-more]', '[data-taken]'],
  ['parts of a design', openEditor, '[data-more]', '[data-count]'],
  ['housing, whose price rises', openJobsAlike, '[data-houses]', '.waiting-list li:last-child'],
  ['the next colony', openFiveColonies, '[data-go]:last-child', '.colony-switch > span'],
])('counts each of the quick taps that repeat one deed: %s', async (_, open, control, figure) => {
  // Reads the number at the start of the text and ignores what follows, so "3 of 5" gives 3.
  const shown = async () => Number.parseInt((await page.textContent(`#panel ${figure}`))!, 10);
  await page.evaluate(open);
  const before = await shown();
  await tapTwice(control);
  // The opposite of the lists above: here the second tap repeats the same deed on purpose and has
  // to count.
  expect(await shown()).toBe(before + 2);
});

/** From the party's menu to a section of the settings page. */
async function openSettings(section: string): Promise<void> {
  await page.evaluate((name) => {
    // Clicks from code, not from a finger; a button that is not in the page at that moment is
    // passed over.
    for (const id of ['btn-menu', 'm-settings', 'set-back']) document.getElementById(id)?.click();
    document.querySelector<HTMLElement>(`[data-section="${name}"]`)!.click();
  }, section);
  await page.waitForTimeout(BETWEEN_GESTURES);
}

const leaveSettings = () => page.evaluate(() => document.getElementById('btn-page-back')!.click());

it('turns a switch there and back by two quick presses, of a finger and of a mouse', async () => {
  await openSettings('ui');
  const control = '#set-names';
  await page.locator(control).scrollIntoViewIfNeeded();
  const isOn = () => page.getAttribute(control, 'aria-checked');
  const before = await isOn();
  await tap(control, 2);
  expect(await isOn()).toBe(before);
  await page.dblclick(control);
  expect(await isOn()).toBe(before);
  // A single tap must change the switch, otherwise one that does nothing would have passed both
  // checks above.
  await tap(control);
  expect(await isOn()).not.toBe(before);
  await leaveSettings();
});

it('changes no setting when a finger scrolls from a slider, and does when it is pressed', async () => {
  await openSettings('graphics');
  const chosen = () => page.evaluate(() => [ЗВ.settings.preset, ЗВ.settings.particles]);
  const before = await chosen();
  const slider = page.locator('#particles');
  // At the lower end of the view the slider leaves the finger room for its 100 pixels upwards.
  await slider.evaluate((control) => control.scrollIntoView({ block: 'end' }));
  const box = (await slider.boundingBox())!;
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  await party.touch('touchStart', { x, y });
  for (let way = 10; way <= 100; way += 10) await party.touch('touchMove', { x, y: y - way });
  await party.touch('touchEnd');
  // The slider has gone up, so the page really scrolled and the finger was not simply ignored.
  await expect.poll(async () => (await slider.boundingBox())!.y).toBeLessThan(box.y);
  // A tap on a page that still glides only stops it.
  await atRest(page, () => slider.boundingBox());
  expect(await chosen()).toEqual(before);
  // Whoever scrolls on at once means it all the same.
  const { x: left, y: top, width, height } = (await slider.boundingBox())!;
  const under = (way: number) => at(left + width / 2, top + height / 2 + way);
  // A tap on the middle of the slider, with the next touch 29 pixels lower sent right after it.
  await Promise.all([
    party.touch('touchStart', under(0)),
    party.touch('touchEnd'),
    party.touch('touchStart', under(29)),
  ]);
  // The second finger goes from 14 below the middle to 61 above it in six moves. This scroll must
  // not swallow the tap before it.
  for (let way = 0; way < 90; way += 15) await party.touch('touchMove', under(14 - way));
  await party.touch('touchEnd');
  // The tap on the middle sets 50, and changing a single value makes the preset custom.
  expect(await chosen()).toEqual(['custom', 50]);
  await leaveSettings();
});

it('carries no target over into another party', async () => {
  await page.evaluate(() => {
    const { stars } = ЗВ.G.galaxy;
    ЗВ.neighbours.showStarTooltip?.(stars.find(({ ownerId }) => ownerId !== 0)!);
  });
  await page.tap('#tip-sendhere');
  // Makes sure that a target was set at all, or the check at the end would prove nothing.
  expect(await page.locator('#panel .call-row').count()).toBe(1);
  await page.evaluate(() => {
    for (const id of ['btn-menu', 'm-exit']) document.getElementById(id)!.click();
  });
  await continueParty(page);
  await page.evaluate(() => ЗВ.neighbours.openFleetPanel?.());
  expect(await page.locator('#panel .call-row, #mode-bar.show').count()).toBe(0);
});

// With A running and B, C, D waiting, the finger presses C. The year ends A and starts B, so C and
// D wait and C has moved up to first place. Only D may be left; going by the place would remove D
// instead.
it.each([
  [
    'waiting research',
    openWaitingResearch,
    '[data-unqueue] >> nth=1',
    () => ЗВ.humanPlayer().sciQueued!.map(({ type, id }) => `${type}:${id}`),
    PRACTICAL_POOL.slice(3, 4).map(({ type, id }) => `${type}:${id}`),
  ],
  [
    'the running job',
    openJobsAlike,
    '[data-cancel]',
    () => ЗВ.playerColonies(0)[0].colony!.queue?.blueprintId,
    'bp_scout',
  ],
])('never hits what a year brings under the finger: %s', async (_, open, control, left, expected) => {
  await page.evaluate(open);
  await page.locator(`#panel ${control}`).scrollIntoViewIfNeeded();
  // A function cannot be handed to the page as an argument, so its source text is sent and built
  // anew there. The year then passes once, at the next pointerdown, between the press and the
  // lifting of the finger.
  await page.evaluate(
    (year) => addEventListener('pointerdown', new Function(`(${year})()`) as () => void, { once: true }),
    String(finishWork),
  );
  await page.waitForTimeout(BETWEEN_GESTURES);
  await tap(`#panel ${control}`);
  expect(await page.evaluate<unknown>(left)).toEqual(expected);
});

it('closes a panel by its cross, though an offer has just made it higher', async () => {
  await page.setViewportSize({ width: PHONE.width, height: 900 });
  // Draws the panel with one offer of peace for each sender given; an empty list gives the lower
  // panel.
  const open = (offers: readonly number[]) =>
    page.evaluate((from) => {
      for (const seat of [1, 2]) ЗВ.markContact(0, seat);
      ЗВ.G.diploOffers = from.map((fromId) => ({ fromId, kind: 'peace', sum: 0, year: ЗВ.currentYear() }));
      ЗВ.neighbours.openDiploPanel?.();
    }, offers);
  await open([]);
  const cross = await atRest(page, () => page.locator('#panel-close').boundingBox());
  // So the press comes before anybody could see the higher panel, however late a busy device hears it.
  await keepStill(page, true);
  await open([1, 2]);
  // Aimed 22 pixels into the cross as it lay in the lower panel, where the player last saw it.
  await page.touchscreen.tap(cross!.x + FINGER / 2, cross!.y + FINGER / 2);
  await keepStill(page, false);
  // The panel is closed and both offers are still there, so the tap neither missed the cross nor
  // answered an offer.
  expect(await page.evaluate(() => [ЗВ.UI.activePanel, ЗВ.G.diploOffers!.length])).toEqual([null, 2]);
});

it('presses nothing that has been scrolled behind the head of its panel', async () => {
  await page.evaluate(openFourStacks);
  const title = (await atRest(page, () => page.locator('#panel-title').boundingBox()))!;
  const x = await page.locator('#panel [data-sell] >> nth=0').evaluate((button, top) => {
    const place = button.getBoundingClientRect();
    // Scrolls by the distance between button and title: a button at 300 and a title at 100 make
    // 200, which puts the button right behind the title. Its x is not changed by this and can be
    // returned for the tap.
    document.getElementById('panel-body')!.scrollTop += place.top - top;
    return place.x + place.width / 2;
  }, title.y);
  await page.waitForTimeout(BETWEEN_GESTURES);
  // Drawing and tap go off together, so that the press falls right after the list has been
  // replaced.
  await Promise.all([
    page.evaluate(() => ЗВ.neighbours.openFleetPanel?.()),
    page.touchscreen.tap(x, title.y + title.height / 2),
  ]);
  // The first sell button lies under this point but out of sight, so no ship may be gone.
  expect(await page.evaluate(() => ЗВ.G.ships.length)).toBe(4);
});
