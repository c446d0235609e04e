/** How much memory the game's own code throws away in a frame, as the browser's sampling counts it. */
import type { Page } from 'playwright-core';

interface SampledCall {
  readonly callFrame: { readonly url: string };
  readonly selfSize: number;
  readonly children: readonly SampledCall[];
}

/** Bytes between two samples: small enough for a few thousand of them in some seconds. */
const SAMPLED_EVERY = 1024;

/** In kilobytes a frame, of which `run` answers as many as it made. Code of the test's own doesn't count. */
export async function measureGarbage(page: Page, run: () => Promise<readonly unknown[]>): Promise<number> {
  const tools = await page.context().newCDPSession(page);
  await tools.send('HeapProfiler.startSampling', {
    samplingInterval: SAMPLED_EVERY,
    includeObjectsCollectedByMajorGC: true,
    includeObjectsCollectedByMinorGC: true,
  });
  const frames = await run();
  const { profile } = await tools.send('HeapProfiler.stopSampling');
  await tools.detach();
  return madeByGame(profile.head, false) / 1024 / frames.length;
}

/** What the browser's functions make counts for who calls them. */
function madeByGame({ callFrame, selfSize, children }: SampledCall, isGame: boolean): number {
  const isOurs = callFrame.url ? callFrame.url.startsWith('http') : isGame;
  return children.reduce((sum, call) => sum + madeByGame(call, isOurs), isOurs ? selfSize : 0);
}
