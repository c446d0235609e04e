/** The hands and eyes of a scripted player: they press only what shows, and note whatever is wrong with it. */
import type { Page } from 'playwright-core';
import type { GameState, Star } from '../../src/rules';
import { unreadableTexts } from './readable';

/** A press must change something on the page in this time. */
const ANSWER = 400;
const SLOW_PANEL = 50;

export interface Hands {
  readonly page: Page;
  readonly faults: ReadonlySet<string>;
  fault(text: string): void;
  /** Presses the first such control that can be pressed; answers whether there was one. */
  press(selector: string): Promise<boolean>;
  isThere(selector: string): Promise<boolean>;
  tapStar(starId: string): Promise<boolean>;
  /** Notes all texts on screen that a player could not read. */
  read(): Promise<void>;
}

/** The game's own name space, read where a person would look at the map. */
interface Game {
  readonly G: GameState;
  starScreenPos(star: Star): { x: number; y: number };
  centreMapOn(x: number, y: number): void;
}
declare const ЗВ: Game;

export function handsOn(page: Page, language: string): Hands {
  const faults = new Set<string>();
  const fault = (text: string) => {
    if (!faults.has(text)) console.log(`  ✗ ${text}`);
    faults.add(text);
  };
  page.on('pageerror', (error) => fault(`error: ${error.stack}`));
  page.on('console', (message) => {
    if (message.type() === 'error') fault(`console: ${message.text()}`);
  });

  const isThere = (selector: string) => page.locator(selector).first().isVisible();
  return {
    page,
    faults,
    fault,
    isThere,
    async press(selector) {
      const control = page.locator(`${selector}:not(:disabled)`).filter({ visible: true }).first();
      if (!(await control.count())) return false;
      const name = await control.evaluate((element) => element.id || element.outerHTML.split('>')[0]);
      await page.evaluate(watchChanges);
      try {
        await control.click({ timeout: 4000 });
      } catch {
        fault(`cannot be pressed: ${name}`);
        return false;
      }
      const answered = await page
        .waitForFunction(() => (window as unknown as { changes: number }).changes > 0, null, {
          timeout: ANSWER,
        })
        .catch(() => null);
      if (!answered) fault(`does nothing: ${name}`);
      return true;
    },
    async tapStar(starId) {
      const place = await page.evaluate((id) => {
        const star = ЗВ.G.galaxy.stars.find((each) => each.id === id);
        if (!star) return null;
        ЗВ.centreMapOn(star.x, star.y);
        return ЗВ.starScreenPos(star);
      }, starId);
      if (!place) return false;
      await page.mouse.click(place.x, place.y);
      return page
        .waitForSelector('#star-tooltip:not(.hidden)', { timeout: 1500 })
        .then(() => true)
        .catch(() => false);
    },
    async read() {
      for (const text of await page.evaluate(unreadableTexts, language)) fault(text);
    },
  };
}

/** Opens each panel several times by its own button, and notes those that never open fast. */
export async function timePanels(hands: Hands, buttons: readonly string[], tries = 5): Promise<void> {
  for (const button of buttons) {
    const times = await hands.page.evaluate(
      async ([selector, count]) => {
        const found: number[] = [];
        for (let i = 0; i < Number(count); i++) {
          const started = performance.now();
          document.querySelector<HTMLElement>(String(selector))?.click();
          found.push(performance.now() - started);
          await new Promise((next) => setTimeout(next, 60));
        }
        return found;
      },
      [button, tries] as const,
    );
    const best = Math.round(Math.min(...times));
    if (best > SLOW_PANEL) hands.fault(`${button} takes ${best} ms to open its panel`);
  }
}

/** Counts what changes on the page, but for the clocks that always run. */
function watchChanges(): void {
  const clocks = '#endturn-fab, #fps-meter, #stage-dust, .diagnostics';
  const page = window as unknown as { changes: number; observer?: MutationObserver };
  page.changes = 0;
  page.observer?.disconnect();
  page.observer = new MutationObserver((changes) => {
    page.changes += changes.filter(({ target }) => !(target as Element).closest?.(clocks)).length;
  });
  page.observer.observe(document, { subtree: true, childList: true, attributes: true, characterData: true });
}
