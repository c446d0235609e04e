/** The hands and eyes of a scripted player: they press only what shows, and note whatever is wrong with it. */
import type { Page } from 'playwright-core';
import { MANIFEST_FILE } from '../../build/manifest';
import { G, type GameState, type Star, setG } from '../../src/rules';
import { atRest, passFrames } from '../at-rest';
import { PATIENCE } from '../patience';
import type { BattleEnd } from './deeds';
import { unreadableTexts } from './readable';

const STEP = 40;
const BETWEEN_CLICKS = 300;
/** In frames. */
const PAINTED_AFTER = 2;
const SLOW_PANEL = 50;
const PANEL_TRIES = 100;
const PANEL_RESTS = 150;
const OPENING_WORK = ['ScriptDuration', 'RecalcStyleDuration', 'LayoutDuration'];

export interface Hands {
  readonly page: Page;
  readonly faults: ReadonlySet<string>;
  /** With a picture of the screen as it was. */
  fault(text: string): void;
  picture(name: string): Promise<void>;
  /** Presses the first such control that can be pressed; answers whether there was one. */
  press(selector: string): Promise<boolean>;
  /** The same for a control that can't be missing. */
  mustPress(selector: string): Promise<void>;
  isThere(selector: string): Promise<boolean>;
  /** A window will open by itself, or has just done so. */
  isAnythingAwaited(): Promise<boolean>;
  /** Drags the knob of a slider to the value. */
  slide(selector: string, value: number): Promise<void>;
  tapStar(starId: string): Promise<boolean>;
  /** Presses a star of the map without waiting for its card. */
  pointAt(starId: string): Promise<void>;
  /** The party as the player knows it, opened for the rules. */
  look(): Promise<GameState>;
  /** How the battles have ended that were shown since `watchBattles`. */
  battles(): Promise<readonly BattleEnd[]>;
  watchBattles(): Promise<void>;
  /** Notes all texts on screen that a player could not read. */
  read(): Promise<void>;
}

/** The game's own name space, read where a person would look at the map. */
interface Game {
  readonly G: GameState;
  starScreenPos(star: Star): { x: number; y: number };
  centreMapOn(x: number, y: number): void;
  partyText(party: GameState): string;
  readonly neighbours: { showBattleReport(report: object, ...rest: unknown[]): void };
  ownVictory(report: object): BattleEnd;
  isAnythingAwaited(): boolean;
}
declare const ЗВ: Game;

export function handsOn(page: Page, language: string, album: string): Hands {
  const faults = new Set<string>();
  // The browser may be closed meanwhile.
  const picture = async (name: string) => {
    // The page's canvases are otherwise left empty.
    await page
      .evaluate(() => document.documentElement.setAttribute('data-painted', ''))
      .then(() => page.evaluate(passFrames, PAINTED_AFTER))
      .then(() => page.screenshot({ path: `${album}/${name}.png` }))
      .then(() => page.evaluate(() => delete document.documentElement.dataset.painted))
      .catch(() => {});
  };
  let pictureOfFault = Promise.resolve();
  const fault = (text: string) => {
    if (faults.has(text)) return;
    faults.add(text);
    console.log(`  ✗ ${faults.size}: ${text}`);
    pictureOfFault = picture(`fault-${faults.size}`);
  };
  page.on('pageerror', (error) => fault(`error: ${error.stack}`));
  page.on('console', (message) => {
    // Each start asks the server for its version, also one that is stopped.
    const isForVersion = decodeURI(message.location().url).includes(MANIFEST_FILE);
    if (message.type() === 'error' && !isForVersion) fault(`console: ${message.text()}`);
  });

  const isThere = (selector: string) =>
    page.evaluate(
      (wanted) => [...document.querySelectorAll(wanted)].some((each) => each.checkVisibility()),
      selector,
    );
  const changesBefore = async (deadline: number) => {
    while (!(await page.evaluate(hasChanged))) {
      if (Date.now() > deadline) return false;
      await page.waitForTimeout(STEP);
    }
    return true;
  };
  const bringIntoView = async (starId: string) => {
    await hands.press('#star-tooltip:not(.hidden) #tip-close');
    for (;;) {
      const star = await atRest(page, () => page.evaluate(lookAt, starId));
      // The camera may still have been flying back from the star before, and have undone each move.
      if (star.isCentred) return star;
    }
  };
  const hands: Hands = {
    page,
    faults,
    fault,
    picture,
    isThere,
    isAnythingAwaited: () => page.evaluate(() => ЗВ.isAnythingAwaited() || ЗВ.G.over),
    async press(selector) {
      await pictureOfFault;
      const deadline = Date.now() + PATIENCE;
      for (;;) {
        const place = await page.evaluate(reach, selector);
        if (!place) return false;
        if (place.free) {
          await page.mouse.click(place.x, place.y);
          // It may have moved on, or been drawn anew, in the same moment.
          if (
            (await page.evaluate(wasHit)) ||
            ((await page.evaluate(hasChanged)) && !(await isThere(selector)))
          ) {
            if (!(await changesBefore(deadline))) fault(`does nothing: ${place.name}`);
            return true;
          }
          // The game takes a click that follows at once for the second one of a double click, and may not hear it.
          await page.waitForTimeout(BETWEEN_CLICKS);
        }
        if (Date.now() > deadline) {
          fault(`covered by ${place.under}: ${place.name}`);
          return false;
        }
        await page.waitForTimeout(STEP);
      }
    },
    async mustPress(selector) {
      const deadline = Date.now() + PATIENCE;
      while (!(await this.press(selector))) {
        if (Date.now() > deadline) return fault(`missing: ${selector}`);
        await page.waitForTimeout(STEP);
      }
    },
    async slide(selector, value) {
      const knob = await page.evaluate(findKnob, selector);
      if (!knob) return fault(`missing: ${selector}`);
      const valueNow = () => page.$eval(selector, (slider) => Number((slider as HTMLInputElement).value));
      await page.mouse.move(knob.x, knob.y);
      await page.mouse.down();
      let now = await valueNow();
      for (let tries = 0; now !== value && tries < 6; tries++) {
        knob.x += (value - now) * knob.pace;
        await page.mouse.move(knob.x, knob.y);
        now = await valueNow();
      }
      await page.mouse.up();
    },
    async tapStar(starId) {
      const deadline = Date.now() + PATIENCE;
      for (;;) {
        const star = await bringIntoView(starId);
        await page.mouse.click(star.x, star.y);
        const answer = await page
          .waitForFunction(answerToTap, { ...star, id: starId }, { polling: STEP })
          .then((found) => found.jsonValue())
          .catch(() => null);
        if (answer === 'opened') return true;
        // The map was still on its way to where the player looked: he taps where the star is now.
        if (answer === 'moved' && Date.now() < deadline) continue;
        fault(`the star ${star.name} does not answer a tap`);
        return false;
      }
    },
    async pointAt(starId) {
      const { x, y } = await bringIntoView(starId);
      await page.mouse.click(x, y);
    },
    async look() {
      setG(JSON.parse(await page.evaluate(() => ЗВ.partyText(ЗВ.G))));
      return G;
    },
    battles: () => page.evaluate(() => (window as unknown as Witness).battles),
    watchBattles: () => page.evaluate(witnessBattles),
    async read() {
      await page.evaluate(settle);
      for (const text of await page.evaluate(unreadableTexts, language)) fault(text);
    },
  };
  return hands;
}

/**
 * Opens each panel by its own button, and notes those that never open fast. What counts is how long the page's own
 * thread works on it: other programs change that less, and not at every try.
 */
export async function timePanels(hands: Hands, buttons: readonly string[]): Promise<void> {
  const { page } = hands;
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const worked = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    const parts = metrics.filter(({ name }) => OPENING_WORK.includes(name));
    return parts.reduce((sum, { value }) => sum + 1000 * value, 0);
  };
  for (const button of buttons) {
    let best = Number.POSITIVE_INFINITY;
    for (let i = 0; i < PANEL_TRIES && best > SLOW_PANEL; i++) {
      const before = await worked();
      await page.evaluate(pressAndPlace, button);
      best = Math.min(best, Math.round((await worked()) - before));
      await page.waitForTimeout(PANEL_RESTS);
    }
    if (best > SLOW_PANEL) hands.fault(`${button} takes ${best} ms to open its panel`);
  }
}

function pressAndPlace(selector: string): void {
  document.querySelector<HTMLElement>(selector)!.click();
  document.querySelector('#panel')!.getBoundingClientRect();
}

interface Witness {
  battles: BattleEnd[];
}

/** A report leaves the party in the moment in which its battle is shown. */
function witnessBattles(): void {
  const battles: BattleEnd[] = [];
  Object.assign(window, { battles });
  const { neighbours } = ЗВ;
  const show = neighbours.showBattleReport;
  neighbours.showBattleReport = (report, ...rest) => {
    battles.push(ЗВ.ownVictory(report));
    show(report, ...rest);
  };
}

/** Waits for windows that are still sliding in. */
async function settle(): Promise<void> {
  const moves = document.getAnimations().filter(({ effect, playState }) => {
    return playState === 'running' && effect?.getComputedTiming().iterations !== Number.POSITIVE_INFINITY;
  });
  const late = new Promise((next) => setTimeout(next, 8000));
  await Promise.race([Promise.allSettled(moves.map(({ finished }) => finished)), late]);
}

/** Where the knob of a slider is, and how far it moves for one unit. */
function findKnob(selector: string): { x: number; y: number; pace: number } | null {
  const slider = document.querySelector<HTMLInputElement>(selector);
  if (!slider) return null;
  slider.scrollIntoView({ block: 'center', behavior: 'instant' });
  const { left, top, width, height } = slider.getBoundingClientRect();
  const [min, max] = [Number(slider.min), Number(slider.max)];
  // The knob is about as wide as the slider is high, and stays within it.
  const pace = (width - height) / (max - min);
  return { x: left + height / 2 + (Number(slider.value) - min) * pace, y: top + height / 2, pace };
}

/** Moves the map to the star, as a player would drag it, and tells where it is seen. */
function lookAt(starId: string): { x: number; y: number; name: string; isCentred: boolean } {
  const star = ЗВ.G.galaxy.stars.find(({ id }) => id === starId)!;
  // Where it was drawn last: read after the centring, the place would hide a flight that carries the map off again.
  const seen = ЗВ.starScreenPos(star);
  ЗВ.centreMapOn(star.x, star.y);
  const { x, y } = ЗВ.starScreenPos(star);
  return { ...seen, name: star.name, isCentred: Math.hypot(x - seen.x, y - seen.y) < 1 };
}

function answerToTap(seen: { id: string; x: number; y: number; name: string }): 'opened' | 'moved' | false {
  if (document.querySelector('#st-name')?.textContent === seen.name) return 'opened';
  const { x, y } = ЗВ.starScreenPos(ЗВ.G.galaxy.stars.find(({ id }) => id === seen.id)!);
  return Math.hypot(x - seen.x, y - seen.y) > 1 && 'moved';
}

interface Place {
  readonly x: number;
  readonly y: number;
  readonly name: string;
  /** Whether it stands still and a press there reaches it, and what is in the way if not. */
  readonly free: boolean;
  readonly under: string;
}

/** Brings the first such control into view, and begins to count what changes, but for the clocks that always run. */
function reach(selector: string): Place | null {
  const clocks = '#endturn-fab, #fps-meter, #stage-dust, .diagnostics';
  const page = window as unknown as { changes: number; hit: boolean; observer?: MutationObserver };
  const controls = [...document.querySelectorAll<HTMLElement>(`:is(${selector}):not(:disabled)`)];
  const control = controls.find((each) => each.checkVisibility({ visibilityProperty: true }));
  if (!control) return null;
  control.scrollIntoView({ block: 'center', inline: 'nearest', behavior: 'instant' });
  const { left, top, width, height } = control.getBoundingClientRect();
  const x = left + width / 2;
  const y = top + height / 2;
  const hit = document.elementFromPoint(x, y);
  page.changes = 0;
  page.hit = false;
  control.addEventListener('click', () => Object.assign(page, { hit: true }), { once: true, capture: true });
  page.observer?.disconnect();
  page.observer = new MutationObserver((changes) => {
    page.changes += changes.filter(({ target }) => !(target as Element).closest?.(clocks)).length;
  });
  page.observer.observe(document, { subtree: true, childList: true, attributes: true, characterData: true });
  let isStill = true;
  for (let part: HTMLElement | null = control; part && isStill; part = part.parentElement) {
    isStill = !part
      .getAnimations()
      .some((each) => each instanceof CSSTransition && each.playState === 'running');
  }
  const nameOf = (element: Element | null) => element?.id || element?.outerHTML.split('>')[0] || 'nothing';
  return { x, y, name: nameOf(control), free: isStill && control.contains(hit), under: nameOf(hit) };
}

function wasHit(): boolean {
  return (window as unknown as { hit: boolean }).hit;
}

function hasChanged(): boolean {
  return (window as unknown as { changes: number }).changes > 0;
}
