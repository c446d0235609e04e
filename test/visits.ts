/**
 * How soon a phone shows the menu and the map of a new party, and how much it has received by then, on the first visit
 * and on one after the browser has kept the game: `npm run visits`, or `npm run visits -- slow` for one link.
 */
import type { BrowserContext, Page } from 'playwright-core';
import { openBrowser, serveGame, wholeGameKept } from './browser';
import { PHONE } from './phones';
import { type LinkWidth, OPEN_LINK, openSlowLink, type SlowLink } from './slow-link';

const LINKS: Readonly<Record<string, LinkWidth>> = {
  fast: { speed: 9, delay: 170 },
  slow: { speed: 1.6, delay: 150 },
};
const DEVICE = { viewport: PHONE, hasTouch: true, isMobile: true } as const;
/** So many times slower than this machine is a usual phone. */
const PHONE_SLOWNESS = 4;
const PATIENCE = 600_000;

const browser = await openBrowser();
const wanted = process.argv.slice(2);
console.log(`${''.padEnd(22)}${'menu'.padEnd(20)}map of a new party`);
for (const [name, width] of Object.entries(LINKS)) {
  if (wanted.length && !wanted.includes(name)) continue;
  const link = await openSlowLink(await serveGame());
  const device = await browser.newContext({ ...DEVICE, locale: 'en-GB' });
  device.setDefaultTimeout(PATIENCE);
  for (const visit of ['first', 'second']) {
    link.setWidth(width);
    const { menu, map, page } = await visitGame(device, link);
    console.log(`${name}, ${visit} visit`.padEnd(22) + menu.padEnd(20) + map);
    link.setWidth(OPEN_LINK);
    if (visit === 'first') await wholeGameKept(page);
    await page.close();
  }
  await device.close();
  link.close();
}
await browser.close();

async function visitGame(
  device: BrowserContext,
  link: SlowLink,
): Promise<{ menu: string; map: string; page: Page }> {
  const page = await device.newPage();
  await page.addInitScript(keepTouching);
  const processor = await device.newCDPSession(page);
  await processor.send('Emulation.setCPUThrottlingRate', { rate: PHONE_SLOWNESS });
  const began = performance.now();
  const receivedBefore = link.received();
  const soFar = () => {
    const seconds = ((performance.now() - began) / 1000).toFixed(1);
    return `${seconds} s, ${((link.received() - receivedBefore) / 1e6).toFixed(2)} MB`;
  };
  await page.goto(link.address, { waitUntil: 'commit' });
  await page.click('#gi-go');
  await page.waitForSelector('#screen-menu:not(.hidden)');
  const menu = soFar();
  for (const button of ['#btn-newgame', '#btn-launch', '#brief-go']) await page.click(button);
  await page.waitForSelector('#screen-game:not(.hidden)');
  await page.waitForSelector('#map3d-canvas', { state: 'attached' });
  const map = soFar();
  await processor.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  return { menu, map, page };
}

/** However slow this machine is, the game must not take a player on the way to his party for one at rest. */
function keepTouching(): void {
  setInterval(() => {
    if (!document.getElementById('map3d-canvas')) dispatchEvent(new Event('wheel'));
  }, 1000);
}
