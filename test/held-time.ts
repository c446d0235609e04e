/**
 * Takes a page's time into the hand: frames, timers and style animations go on only as far as they are told, so that a
 * picture of a certain moment is the same on every machine, however slowly it draws.
 */
import type { BrowserContext, Page } from 'playwright-core';

export interface HeldTime {
  hold(): void;
  pass(ms: number, step?: number): Promise<void>;
  /** Real milliseconds of script that each frame took. */
  readonly frameTimes: number[];
}

export const LONGEST_STEP = 50;

/** Before the first page is opened. */
export async function giveTimeToHand(context: BrowserContext): Promise<void> {
  await context.addInitScript(takeTime, LONGEST_STEP);
}

export async function holdTime(page: Page): Promise<void> {
  await page.evaluate(() => (window as unknown as { heldTime: HeldTime }).heldTime.hold());
}

/** Only the last frame is drawn. */
export async function passTime(page: Page, ms: number): Promise<void> {
  await page.evaluate((time) => (window as unknown as { heldTime: HeldTime }).heldTime.pass(time), ms);
}

/** The frames come as often as on a usual display; answers how many milliseconds of script each took. */
export function timeFrames(page: Page, ms: number): Promise<number[]> {
  return page.evaluate(async (time) => {
    const { heldTime } = window as unknown as { heldTime: HeldTime };
    heldTime.frameTimes.length = 0;
    await heldTime.pass(time, 1000 / 60);
    return heldTime.frameTimes;
  }, ms);
}

/** Runs in the page. */
export function takeTime(longestStep: number): void {
  const realNow = performance.now.bind(performance);
  const realFrame = requestAnimationFrame.bind(window);
  const realTimeout = setTimeout.bind(window);
  const timers = new Map<number, { readonly due: number; readonly run: () => void }>();
  let frames: FrameRequestCallback[] = [];
  const frameTimes: number[] = [];
  let held: number | null = null;
  let lastTimer = 1_000_000;
  let seed = 1;

  performance.now = () => held ?? realNow();
  Math.random = () => {
    seed = (Math.imul(seed, 48_271) + 11) >>> 0;
    return seed / 2 ** 32;
  };
  window.requestAnimationFrame = (run) => {
    if (held !== null) return frames.push(run);
    return realFrame((now) => {
      if (held === null) run(now);
      else frames.push(run);
    });
  };
  const after = (run: TimerHandler, ms = 0, ...values: unknown[]) => {
    const id = lastTimer++;
    const call = () => {
      if (timers.delete(id) && typeof run === 'function') run(...values);
    };
    timers.set(id, { due: performance.now() + ms, run: call });
    realTimeout(() => held === null && call(), ms);
    return id;
  };
  window.setTimeout = after as unknown as typeof setTimeout;
  window.clearTimeout = (id) => void timers.delete(Number(id));

  // The galaxy alone is left out of the frames between: pictures that are painted once and kept must come out whole.
  let isDrawn = true;
  const gl = WebGLRenderingContext.prototype;
  let isOnScreen = true;
  const aim = gl.bindFramebuffer;
  gl.bindFramebuffer = function (target, picture) {
    isOnScreen = !picture;
    aim.call(this, target, picture);
  };
  for (const name of ['clear', 'drawArrays', 'drawElements'] as const) {
    const draw = gl[name] as (...values: number[]) => void;
    gl[name] = function (this: WebGLRenderingContext, ...values: number[]) {
      if (isDrawn || !isOnScreen || (this.canvas as HTMLCanvasElement).id !== 'map3d-canvas')
        draw.apply(this, values);
    };
  }
  const step = async (ms: number) => {
    held = held! + ms;
    for (const animation of document.getAnimations()) {
      animation.pause();
      animation.currentTime = Number(animation.currentTime ?? 0) + ms;
    }
    for (const { due, run } of [...timers.values()].sort((a, b) => a.due - b.due)) if (due <= held) run();
    const due = frames;
    frames = [];
    const start = realNow();
    for (const run of due) run(held);
    // What they have put off to their end belongs to them.
    await null;
    frameTimes.push(realNow() - start);
    // Ends of animations and changes of the page are told between frames.
    await new Promise(realFrame);
    await new Promise((ready) => realTimeout(ready));
  };
  (window as unknown as { heldTime: HeldTime }).heldTime = {
    hold() {
      held ??= realNow();
    },
    frameTimes,
    async pass(ms, longest = longestStep) {
      const until = held! + ms;
      isDrawn = false;
      while (until - held! > longest) await step(longest);
      isDrawn = true;
      await step(until - held!);
    },
  };
}
