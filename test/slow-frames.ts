import type { Page } from 'playwright-core';

/**
 * Runs in a page before the game does. Without a graphics card every frame is drawn by the processor, so the game is
 * given few of them, and none while the page is marked as still.
 */
export function drawSeldom(pause: number): void {
  const drawNext = window.requestAnimationFrame.bind(window);
  const timers = new Map<number, number>();
  let count = 0;
  window.requestAnimationFrame = (draw) => {
    const id = ++count;
    const wait = () => {
      timers.set(
        id,
        window.setTimeout(() => (isStill() ? wait() : timers.delete(id) && drawNext(draw)), pause),
      );
    };
    wait();
    return id;
  };
  window.cancelAnimationFrame = (id) => {
    clearTimeout(timers.get(id));
    timers.delete(id);
  };
  const isStill = () => document.documentElement.dataset.still !== undefined;
}

/** No frame is drawn meanwhile: neither one of a map as high as a whole panel, nor one that a player could see. */
export async function keepStill(page: Page, still: boolean): Promise<void> {
  await page.evaluate((on) => document.documentElement.toggleAttribute('data-still', on), still);
}
