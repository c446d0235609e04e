/** The built game on a phone with a touch screen, in the first of its saved parties. */
import type { CDPSession, Page } from 'playwright-core';
import type { InterfaceState } from '../src/client/interface-state';
import type { Neighbours } from '../src/client/rooms';
import type { GameState, Point } from '../src/rules/state';
import { atRest } from './at-rest';
import { continueParty, type GameServer, openBrowser, openMenu, serveGame } from './browser';
import { lightDevice } from './light-device';
import { PHONE } from './phones';
import { playedDevice } from './played-device';

/** Without an id, the place among the others tells which finger it is. */
export interface Finger extends Point {
  readonly id?: number;
}

export interface SavedParty {
  readonly page: Page;
  readonly server: GameServer;
  /** Errors that the page has met. */
  readonly failures: readonly string[];
  /** All fingers that are down then, or those that lift; none lifts all. */
  touch(
    type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel',
    ...points: readonly Finger[]
  ): Promise<void>;
  /** Frees the map, as `settleParty` does. */
  settle(): Promise<void>;
  /** The map's camera has come to rest, and the next touch begins a gesture of its own. */
  rest(): Promise<void>;
  close(): Promise<void>;
}

/** What the page's code files share. */
declare const ЗВ: { readonly G: GameState; readonly neighbours: Neighbours; readonly UI: InterfaceState };

export interface PartyOptions {
  /** Run in the page before the game does. */
  readonly inPage?: readonly (() => void)[];
  /** For tests that look at what the GPU has drawn. */
  readonly paints?: boolean;
  /** What the device has stored, in place of two parties a little way on. */
  readonly records?: Readonly<Record<string, string>>;
}

export async function openSavedParty({
  inPage = [],
  paints,
  records = playedDevice(),
}: PartyOptions = {}): Promise<SavedParty> {
  const [browser, server] = await Promise.all([openBrowser(), serveGame()]);
  const device = await lightDevice(browser, {
    viewport: PHONE,
    hasTouch: true,
    records,
    paints,
  });
  for (const run of [haveNoLuck, ...inPage]) await device.addInitScript(run);
  const page = await device.newPage();
  const failures: string[] = [];
  page.on('pageerror', (error) => failures.push(String(error.stack)));
  const fingers: CDPSession = await device.newCDPSession(page);
  await openMenu(page, server);
  await continueParty(page);
  return {
    page,
    server,
    failures,
    async touch(type, ...points) {
      const touchPoints = points.map((point, id) => ({ id, ...point }));
      await fingers.send('Input.dispatchTouchEvent', { type, touchPoints });
    },
    settle: () => settleParty(page),
    rest: () => restMap(page),
    async close() {
      await browser.close();
      server.close();
    },
  };
}

/** Else pirates or a plague would now and then come up in a card over what a test presses. */
function haveNoLuck(): void {
  const { random } = Math;
  Math.random = () => (1 + random()) / 2;
}

/** Runs in the page: no card lies over the map, and none waits that would hold the years. */
export function clearStage(): void {
  Object.assign(ЗВ.G, { forcedEvents: [], toastQueue: [], встречиЖдут: [], battleReports: [] });
  for (const card of document.querySelectorAll('.scrim:not(#panel-scrim), .ach-toast')) card.remove();
}

/** Ends the opening flight with a free map: no year passes, and no window lies over it. */
export async function settleParty(page: Page): Promise<void> {
  await page.waitForSelector('#star-tooltip:not(.hidden)');
  // A year that ends later would bring more.
  await page.evaluate(() => ЗВ.neighbours.stopAutoPlay?.());
  await page.evaluate(clearStage);
  await page.evaluate(() => ЗВ.neighbours.closeStarTooltip?.());
  // The camera flies back when the capital's card closes.
  await restMap(page);
}

async function restMap(page: Page): Promise<void> {
  await atRest(page, () =>
    page.evaluate(() => {
      const { scrollLeft, scrollTop } = document.getElementById('map-wrap')!;
      return [ЗВ.UI.camera.scale, scrollLeft, scrollTop];
    }),
  );
}
