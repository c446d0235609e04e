/** The built game in a headless browser, for the tests that drive it and for the screenshots. */
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  chromium,
  type LaunchOptions,
  type Page,
} from 'playwright-core';
import { serveFile } from '../server/static-files';
import { PATIENCE } from './patience';

/** WebGL without a graphics card. The page itself is put together by the processor, which is several times quicker. */
export const BROWSER_SWITCHES: readonly string[] = [
  '--use-gl=angle',
  '--use-angle=swiftshader',
  '--enable-unsafe-swiftshader',
  '--disable-gpu-compositing',
  '--mute-audio',
  // As phones do: a page that lets a pull through is loaded anew.
  '--pull-to-refresh=1',
  // The first two are pages that every window loads for its address bar. This replaces the list that Playwright gives.
  '--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup,HttpsUpgrades,PaintHolding,ThirdPartyStoragePartitioning',
];

export const browserProgram = (): string => process.env.CHROMIUM ?? '/usr/bin/chromium';

const launchOptions = () => ({
  executablePath: browserProgram(),
  args: [...BROWSER_SWITCHES],
  timeout: PATIENCE,
});

export async function openBrowser(options: LaunchOptions = {}): Promise<Browser> {
  const browser = await chromium.launch({ ...launchOptions(), ...options });
  return browser.on('context', (device) => device.setDefaultTimeout(PATIENCE));
}

/** A browser that keeps what its pages store in this folder. */
export async function openProfile(folder: string, options: BrowserContextOptions): Promise<BrowserContext> {
  const device = await chromium.launchPersistentContext(folder, { ...launchOptions(), ...options });
  device.setDefaultTimeout(PATIENCE);
  return device;
}

export interface GameServer {
  readonly address: string;
  close(): void;
}

export async function serveGame(folder = 'dist/game'): Promise<GameServer> {
  const server: Server = createServer((request, response) => serveFile(folder, request, response));
  await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
  const { port } = server.address() as AddressInfo;
  const close = () => {
    server.close();
    server.closeAllConnections();
  };
  return { address: `http://127.0.0.1:${port}/`, close };
}

/** From the loading window past the back-story to the main menu. */
export async function openMenu(page: Page, { address }: GameServer): Promise<void> {
  await page.goto(`${address}?${encodeURIComponent('задержка=0')}`);
  await page.click('#gi-go');
  await page.waitForSelector('#screen-menu:not(.hidden)');
}

/** Opens the menu of a game that the browser has kept whole, with its server stopped. */
export async function openMenuOffline(page: Page, server: GameServer): Promise<void> {
  await openMenu(page, server);
  await wholeGameKept(page);
  server.close();
  await openMenu(page, server);
}

/** The browser keeps it while the player rests. */
export async function wholeGameKept(page: Page): Promise<void> {
  while (!(await page.evaluate(isWholeGameKept))) await page.waitForTimeout(500);
}

async function isWholeGameKept(): Promise<boolean> {
  const list = await caches.match('https://zvd-versions/list?');
  const [version] = list ? await list.json() : [];
  if (!version) return false;
  const cache = await caches.open('zvd-обновление');
  const kept = (await cache.keys()).filter(({ url }) => url.startsWith('https://zvd-copy/'));
  return kept.length >= Object.keys(version.files).length;
}

/** From the menu into the first saved party, as far as its map has been drawn. */
export async function continueParty(page: Page): Promise<void> {
  await page.click('#btn-continue');
  await page.click('.save-open >> nth=0');
  await page.waitForSelector('#screen-game:not(.hidden)');
  await page.waitForSelector('#map3d-canvas', { state: 'attached' });
}

/** Runs in the page before the game: it then draws all that it spares devices without a graphics card. */
export function claimGraphicsCard(): void {
  const rendererName = 0x9246;
  const ask = WebGLRenderingContext.prototype.getParameter;
  WebGLRenderingContext.prototype.getParameter = function (name) {
    return name === rendererName ? 'a graphics card' : ask.call(this, name);
  };
}
