/** How long a frame of the galaxy map takes its script, over a ride of the camera through a late party. */
import type { Page } from 'playwright-core';
import { defaultSettings, host, SETTINGS_KEY, saveGame, setCurrentSlot } from '../src/rules';
import { measureInParty } from './bench-page';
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
const FRAMES_A_STAR = 6;

export async function timeMapFrames(): Promise<number[]> {
  const texts = new Map<string, string>();
  playParty({ size: 'huge', opponents: 7, seed: 2, years: YEARS, playOn: true });
  host.store = memoryStore(texts);
  setCurrentSlot(0);
  saveGame();
  texts.set(SETTINGS_KEY, JSON.stringify({ ...defaultSettings(), lang: 'en' }));

  return measureInParty([...texts], ride);
}

/** Over every star, near and far by turns. The drawing itself is left out: here the processor would do it. */
function ride(page: Page): Promise<number[]> {
  return page.evaluate(
    async ({ warm, rounds, frames }) => {
      const game = (globalThis as unknown as { ЗВ: Game }).ЗВ;
      const context = WebGLRenderingContext.prototype;
      context.drawArrays = context.drawElements = () => {};
      const { stars } = game.G.galaxy;
      const times: number[] = [];
      for (let step = 0; step < (warm + rounds) * stars.length * frames; step++) {
        await new Promise(requestAnimationFrame);
        game.neighbours.stopAutoPlay?.();
        const along = (step / frames) % stars.length;
        const from = stars[Math.floor(along)];
        const to = stars[(Math.floor(along) + 1) % stars.length];
        game.UI.camera.scale = 0.5 * 8 ** (0.5 - 0.5 * Math.cos(step / 40));
        game.sizeMapCanvas();
        game.centreMapOn(from.x + (to.x - from.x) * (along % 1), from.y + (to.y - from.y) * (along % 1));
        game.setAnimationTime(step / 60);
        const start = performance.now();
        game.renderMap();
        if (step >= warm * stars.length * frames) times.push(performance.now() - start);
      }
      return times;
    },
    { warm: WARM_ROUNDS, rounds: ROUNDS, frames: FRAMES_A_STAR },
  );
}
