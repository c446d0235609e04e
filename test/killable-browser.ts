/** A browser with a folder of its own, which can be killed as a phone kills one, and be opened again on what is left. */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { BrowserContext } from 'playwright-core';
import { openProfile } from './browser';
import { LIGHT_CONTEXT, type LightOptions, lighten } from './light-device';

export interface KillableBrowser {
  /** Opens the browser on the folder, as it was left. */
  open(options?: LightOptions): Promise<BrowserContext>;
  /** Ends all its processes at once, without a word to any. */
  kill(): Promise<void>;
  close(): Promise<void>;
}

export async function killableBrowser(): Promise<KillableBrowser> {
  const folder = await mkdtemp(join(tmpdir(), 'browser-'));
  let device: BrowserContext | undefined;
  return {
    async open(options = {}) {
      device = await openProfile(folder, LIGHT_CONTEXT);
      await lighten(device, options);
      return device;
    },
    async kill() {
      const browser = device!.browser()!;
      const session = await browser.newBrowserCDPSession();
      const { processInfo } = await session.send('SystemInfo.getProcessInfo');
      const ended = new Promise((end) => browser.once('disconnected', end));
      for (const { id } of processInfo) process.kill(id, 'SIGKILL');
      await ended;
    },
    async close() {
      await device?.close();
      await rm(folder, { recursive: true, force: true });
    },
  };
}
