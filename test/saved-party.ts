/** The built game on a phone with a touch screen, in the first of its saved parties. */
import type { CDPSession, Page } from 'playwright-core';
import type { Neighbours } from '../src/client/rooms';
import type { Point } from '../src/rules/state';
import { continueParty, openBrowser, openMenu, serveGame } from './browser';
import { playedDevice } from './played-device';

export interface SavedParty {
  readonly page: Page;
  /** Errors that the page has met. */
  readonly failures: readonly string[];
  /** All fingers that are down then; none lifts the last. */
  touch(type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: readonly Point[]): Promise<void>;
  settle(): Promise<void>;
  close(): Promise<void>;
}

/** What the page's code files share. */
declare const ЗВ: { readonly neighbours: Neighbours };

/** The camera flies back when the capital's card closes. */
const REST = 1500;

/** `inPage` run in the page before the game does. */
export async function openSavedParty(...inPage: (() => void)[]): Promise<SavedParty> {
  const [browser, server] = await Promise.all([openBrowser(), serveGame()]);
  const device = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true });
  await device.addInitScript((records) => {
    for (const [key, value] of Object.entries(records)) localStorage.setItem(key, value);
  }, playedDevice());
  for (const run of inPage) await device.addInitScript(run);
  const page = await device.newPage();
  const failures: string[] = [];
  page.on('pageerror', (error) => failures.push(String(error.stack)));
  const fingers: CDPSession = await device.newCDPSession(page);
  await openMenu(page, server);
  await continueParty(page);
  return {
    page,
    failures,
    async touch(type, ...points) {
      const touchPoints = points.map((point, id) => ({ ...point, id }));
      await fingers.send('Input.dispatchTouchEvent', { type, touchPoints });
    },
    settle: () => settleParty(page),
    async close() {
      await browser.close();
      server.close();
    },
  };
}

/** Ends the opening flight with a free map: no year passes, and no window lies over it. */
export async function settleParty(page: Page): Promise<void> {
  await page.waitForSelector('#star-tooltip:not(.hidden)', { timeout: 60_000 });
  await page.evaluate(() => {
    ЗВ.neighbours.stopAutoPlay?.();
    for (const card of document.querySelectorAll('.scrim:not(#panel-scrim), .ach-toast')) card.remove();
    ЗВ.neighbours.closeStarTooltip?.();
  });
  await page.waitForTimeout(REST);
}
