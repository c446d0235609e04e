/** How long a frame of the battle screen takes its script, with as many ships in full fire as it shows. */
import type { Page } from 'playwright-core';
import { measureInParty } from './bench-page';
import { battleWaits } from './recorded-battles';

const BATTLE = 'sixty ships at a colony';
/** Models come and the fleets meet before. */
const FROM = 6000;
const LASTS = 12_000;

export function timeBattleFrames(): Promise<number[]> {
  return measureInParty(Object.entries(battleWaits(BATTLE)), async (page) => {
    // On a slow machine a year may have passed already, and its end shows the battle.
    if (!(await page.$('#battle-screen'))) await page.keyboard.press('Space');
    await page.waitForSelector('#battle-screen');
    return watchFrames(page);
  });
}

/** All that the game does in a frame. The drawing itself is left out: here the processor would do it. */
function watchFrames(page: Page): Promise<number[]> {
  return page.evaluate(
    async ({ from, lasts }) => {
      const context = WebGLRenderingContext.prototype;
      context.drawArrays = context.drawElements = () => {};
      const request = window.requestAnimationFrame.bind(window);
      const times: number[] = [];
      let waiting: FrameRequestCallback[] = [];
      const runAll = (now: number) => {
        const due = waiting;
        waiting = [];
        const start = performance.now();
        for (const run of due) run(now);
        // After what the frame has put off to its end.
        queueMicrotask(() => times.push(performance.now() - start));
      };
      window.requestAnimationFrame = (run) => {
        if (!waiting.length) request(runAll);
        return waiting.push(run);
      };
      await new Promise((ready) => setTimeout(ready, from));
      times.length = 0;
      await new Promise((ready) => setTimeout(ready, lasts));
      return times;
    },
    { from: FROM, lasts: LASTS },
  );
}
