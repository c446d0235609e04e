/** What moves on a page is looked at once it stands still: how long that takes is another matter on every machine. */
import { isDeepStrictEqual } from 'node:util';
import type { Page } from 'playwright-core';

/** In frames, which may be far apart: whatever moves has moved on within so many. */
const STANDS_FOR = 4;

/** Reads until nothing changes any more, and answers that. */
export async function atRest<T>(page: Page, read: () => Promise<T>): Promise<T> {
  let seen = await read();
  for (;;) {
    await page.evaluate(passFrames, STANDS_FOR);
    const now = await read();
    if (isDeepStrictEqual(now, seen)) return now;
    seen = now;
  }
}

/** Runs in the page. */
export async function passFrames(count: number): Promise<void> {
  for (let frame = 0; frame < count; frame++) await new Promise((next) => requestAnimationFrame(next));
}
