/** What a frame of the galaxy map takes over a ride of the camera through a late party. */
import type { Page } from 'playwright-core';
import { defaultSettings, host, SETTINGS_KEY, saveGame, setCurrentSlot } from '../src/rules';
import { type MeasuredFrames, measureInParty } from './bench-page';
import { measureGarbage } from './garbage';
import { memoryStore, playParty } from './headless';

/** What the ride uses of the game's shared name space. */
interface Game {
  readonly G: { readonly galaxy: { readonly stars: readonly { x: number; y: number }[] } };
  readonly UI: { readonly camera: { scale: number } };
  readonly neighbours: { stopAutoPlay?(): void };
  centreMapOn(x: number, y: number): void;
  renderMap(): void;
  setAnimationTime(seconds: number): void;
  sizeMapCanvas(): void;
}

const YEARS = 300;
/** Models and surfaces come while the camera makes its first rounds. */
const WARM_ROUNDS = 2;
const ROUNDS = 5;
/** After so many more the browser has compiled the map's code for good. */
const COMPILED_AFTER = 60;

export async function measureMapFrames(): Promise<MeasuredFrames> {
  const texts = new Map<string, string>();
  playParty({ size: 'huge', opponents: 7, seed: 2, years: YEARS, playOn: true });
  host.store = memoryStore(texts);
  setCurrentSlot(0);
  saveGame();
  texts.set(SETTINGS_KEY, JSON.stringify({ ...defaultSettings(), lang: 'en' }));

  return measureInParty([...texts], async (page) => {
    await ride(page, WARM_ROUNDS);
    const times = await ride(page, ROUNDS);
    await ride(page, COMPILED_AFTER, 50);
    return { times, garbage: await measureGarbage(page, () => ride(page, 4, 50)) };
  });
}

/**
 * Over every star, near and far by turns, with so many map frames for one of the screen. The drawing itself is left
 * out: here the processor would do it.
 */
function ride(page: Page, rounds: number, atOnce = 1): Promise<number[]> {
  return page.evaluate(
    async ([count, together]) => {
      const framesAStar = 6;
      const game = (globalThis as unknown as { ЗВ: Game }).ЗВ;
      const context = WebGLRenderingContext.prototype;
      context.drawArrays = context.drawElements = () => {};
      const { stars } = game.G.galaxy;
      const times: number[] = [];
      for (let step = 0; step < count * stars.length * framesAStar; step++) {
        if (step % together === 0) await new Promise(requestAnimationFrame);
        game.neighbours.stopAutoPlay?.();
        const along = (step / framesAStar) % stars.length;
        const from = stars[Math.floor(along)];
        const to = stars[(Math.floor(along) + 1) % stars.length];
        game.UI.camera.scale = 0.5 * 8 ** (0.5 - 0.5 * Math.cos(step / 40));
        game.sizeMapCanvas();
        game.centreMapOn(from.x + (to.x - from.x) * (along % 1), from.y + (to.y - from.y) * (along % 1));
        game.setAnimationTime(step / 60);
        const start = performance.now();
        game.renderMap();
        times.push(performance.now() - start);
      }
      return times;
    },
    [rounds, atOnce] as const,
  );
}
