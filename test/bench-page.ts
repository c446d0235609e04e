/** Measures something in a saved party of the built game, on a desktop's screen. */
import type { BrowserContext, Page } from 'playwright-core';
import { continueParty, openBrowser, openMenu, serveGame } from './browser';

export interface MeasuredFrames {
  /** Milliseconds of script. */
  readonly times: readonly number[];
  /** Kilobytes a frame. */
  readonly garbage: number;
}

export async function measureInParty<Result>(
  store: readonly (readonly [string, string])[],
  measure: (page: Page) => Promise<Result>,
  prepare?: (context: BrowserContext) => Promise<void>,
): Promise<Result> {
  const browser = await openBrowser();
  const server = await serveGame();
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } });
  await page.addInitScript((entries) => {
    for (const [key, value] of entries) localStorage.setItem(key, value);
  }, store);
  await prepare?.(page.context());
  await openMenu(page, server);
  await continueParty(page);
  const result = await measure(page);
  await browser.close();
  server.close();
  return result;
}
