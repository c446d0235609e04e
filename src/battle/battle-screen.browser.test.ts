import type { Browser, Page } from 'playwright-core';
import { rolldown } from 'rolldown';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { joinStyles } from '../../build/join-styles';
import { openBrowser } from '../../test/browser';
import { PHONE, SMALL_PHONE } from '../../test/phones';
import { recordBattles } from '../../test/recorded-battles';
import type { BattleReport, BattleSide } from '../rules/fleet';
import type * as Battle from './battle-page.fixture';
import type { BattleViewApi } from './view-api';

declare const battle: typeof Battle;
declare let api: BattleViewApi | null;
declare const log: string[];
/** Timers, frames and page-wide listeners that have been asked for and not been dropped. */
declare const pending: () => string[];

const reports = recordBattles();
const LONGEST_BATTLE = 120_000;
const STEP = 2000;

let browser: Browser;
let script: string;
let page: Page;
let failures: string[];

beforeAll(async () => {
  const bundle = await rolldown({ input: 'src/battle/battle-page.fixture.ts', logLevel: 'silent' });
  script = (await bundle.generate({ format: 'iife', name: 'battle' })).output[0].code;
  await bundle.close();
  browser = await openBrowser();
  page = await browser.newPage({ viewport: PHONE });
  page.on('pageerror', (error) => failures.push(String(error.stack)));
  // Time passes only as far as the tests let it.
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(1000);
});
afterAll(() => browser?.close());

beforeEach(async () => {
  failures = [];
  await page.goto('about:blank');
  await page.setContent(
    `<!doctype html><style>${joinStyles()}.battle-shot { animation: none !important }</style><body class="reduce-motion"><div id="app"></div><div id="toast">`,
  );
  await page.evaluate(landShotsByClock);
  await page.evaluate(countPending);
  await page.addScriptTag({ content: `${script};globalThis.battle=battle;` });
  await page.evaluate(() => {
    Object.assign(globalThis, { api: null, log: [] });
    battle.setSettings({ device: 'phone' } as never);
    battle.setG({ battleReports: [], players: [], galaxy: { stars: [] } } as never);
    battle.host.звук = (name) => log.push(name);
    battle.neighbours.бойНачался = () => log.push('music on');
    battle.neighbours.бойКончился = () => log.push('music off');
    Object.assign(battle.battleView, {
      бой3Dначать(shown: BattleViewApi) {
        api = shown;
        return true;
      },
      бой3DвПолныйЭкран: () => true,
      бой3Dзакончить() {
        api = null;
      },
    } satisfies Partial<typeof battle.battleView>);
  });
});

/** Else shots land when their animations end, which follow no clock of ours: now and then only after the battle. */
function landShotsByClock(): void {
  const later = window.setTimeout;
  const land = (shot: Element) =>
    shot.isConnected && shot.dispatchEvent(new AnimationEvent('animationend', { bubbles: true }));
  const launched = (changes: readonly MutationRecord[]) => {
    for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes])) {
      const shot = (node as Element).querySelector?.<HTMLElement>(':scope > .battle-shot:not(.beam-live)');
      if (shot) later(land, Number.parseFloat(shot.style.animationDuration), shot);
    }
  };
  new MutationObserver(launched).observe(document, { childList: true, subtree: true });
}

function countPending(): void {
  const waiting = new Map<unknown, string>();
  const once = (
    start: 'setTimeout' | 'requestAnimationFrame',
    stop: 'clearTimeout' | 'cancelAnimationFrame',
  ) => {
    const [begin, end] = [window[start] as (fn: (now: number) => void, ms?: number) => number, window[stop]];
    Object.assign(window, {
      [start](fn: (now: number) => void, ms?: number) {
        const id = begin((now) => {
          waiting.delete(`${start} ${id}`);
          fn(now);
        }, ms);
        waiting.set(`${start} ${id}`, start);
        return id;
      },
      [stop](id: number) {
        waiting.delete(`${start} ${id}`);
        end(id);
      },
    });
  };
  once('setTimeout', 'clearTimeout');
  once('requestAnimationFrame', 'cancelAnimationFrame');
  const listen = window.addEventListener.bind(window) as (...args: unknown[]) => void;
  window.addEventListener = (kind: string, fn: unknown, options?: AddEventListenerOptions) => {
    waiting.set(fn, `${kind} listener`);
    options?.signal?.addEventListener('abort', () => waiting.delete(fn));
    listen(kind, fn, options);
  };
  Object.assign(window, { pending: () => [...waiting.values()] });
}

async function show(report: BattleReport, вУглу = false): Promise<void> {
  await page.evaluate(
    ([shown, corner]) => {
      const own = battle.отчётСоСвоейСтороны(shown);
      battle.showBattleReport(own, () => log.push('closed'), { вУглу: corner });
    },
    [report, вУглу] as const,
  );
}

/** In steps, so that animations of the page end between them. */
async function play(until: () => boolean): Promise<void> {
  for (let time = 0; time < LONGEST_BATTLE; time += STEP) {
    await page.clock.runFor(STEP);
    if (await page.evaluate(until)) return;
  }
  throw new Error('the battle has no end');
}

const cardIsShown = () => document.querySelector('#battle-screen')!.classList.contains('бой-итог');

it.each(Object.entries(reports))('ends "%s" as the report says', async (_, report) => {
  await show(report);
  await play(cardIsShown);
  const shown = await page.evaluate(() => ({
    units: api!.юниты().map(({ snap, hp, bar }) => ({ id: snap.id, hp, bar: bar.style.width })),
    counts: [...document.querySelectorAll('.bsum-counts b')].map((figure) => Number(figure.textContent)),
    heads: ['bs-att', 'bs-def'].map((id) =>
      Number(/\d+(?=\)$)/.exec(document.getElementById(id)!.textContent)![0]),
    ),
  }));
  const sides: BattleSide[] = ['attacker', 'defender'];
  if (report.defenderId === 0) sides.reverse();
  const ships = [...report.attackerShips, ...report.defenderShips];
  const isExact = ships.every(({ destroyed }) => destroyed !== undefined);
  for (const { id, hp, bar } of shown.units) {
    const { hpAfter, maxHp, destroyed } = ships.find((ship) => ship.id === id)!;
    if (!isExact) continue;
    expect(destroyed, id).toBe(false);
    expect(hp, id).toBeCloseTo(Math.min(1, hpAfter! / maxHp), 6);
    expect(bar).toBe(`${Math.round(hp * 100)}%`);
  }
  const warships = (side: BattleSide) => report[`${side}Ships`].filter(({ colonizer }) => !colonizer);
  const alive = (side: BattleSide) => warships(side).filter(({ destroyed }) => !destroyed).length;
  const [left, right] = sides.map((side) => Math.min(10, alive(side)));
  if (isExact) expect(shown.units).toHaveLength(left + right);
  const lost = { attacker: report.destroyedAtt, defender: report.destroyedDef };
  const taken = (side: BattleSide) => (report.outcome === side ? 0 : (report.capturedColonizers ?? 0));
  expect(shown.counts).toEqual(
    sides.flatMap((side) => [lost[side], report[`${side}Ships`].length - lost[side] - taken(side)]),
  );
  expect(shown.heads).toEqual(sides.map((side) => report[`${side}Ships`].length - lost[side]));
  expect(await page.evaluate(() => log)).toEqual(
    expect.arrayContaining([expect.stringMatching(/^(hit|shield)$/)]),
  );
  expect(failures).toEqual([]);
});

/** Each ends with a press that closes the battle. */
const LEAVINGS: Readonly<Record<string, () => Promise<void>>> = {
  'the corner at once': async () => {
    await show(reports.siege, true);
    await page.click('#уг-закрыть');
  },
  'the corner in its last scenes': async () => {
    await show(reports['settlers taken'], true);
    await play(() => log.includes('win'));
    await page.click('#уг-закрыть');
  },
  'the expanded corner after its end': async () => {
    await show(reports.siege, true);
    await page.clock.runFor(9000);
    await page.click('#battle-screen', { position: { x: 90, y: 80 } });
    await page.click('#battle-skip');
    await page.clock.runFor(100);
    await page.click('#battle-close');
  },
  'a paused battle with a ship in focus': async () => {
    await show(reports['lost colony']);
    await page.clock.runFor(5000);
    await page.evaluate(() => api!.юниты()[0].el.click());
    await page.keyboard.press('Space');
    await page.clock.runFor(5000);
    await page.click('#battle-skip');
    await page.clock.runFor(100);
    await page.click('#battle-close');
  },
  'by another screen': async () => {
    await show(reports.siege);
    await page.clock.runFor(5000);
    await page.evaluate(() => {
      battle.keepBattleOn('menu');
      log.push('closed');
    });
  },
};

it.each(Object.entries(LEAVINGS))('leaves nothing behind: %s', async (_, leave) => {
  const before = await page.evaluate(() => pending());
  await leave();
  const after = await page.evaluate(() => ({
    log: [...log],
    isGone: !document.getElementById('battle-screen') && !api,
  }));
  expect(after.isGone).toBe(true);
  expect(after.log.filter((entry) => /music|closed/.test(entry))).toEqual([
    'music on',
    'music off',
    'closed',
  ]);
  // Pictures of ships that the card has asked for may still come, or be missed by a word that goes again.
  const pendingLater = async () => {
    await page.clock.runFor(5000);
    return page.evaluate(() => pending());
  };
  await expect.poll(pendingLater).toEqual(before);
  expect(await page.evaluate(() => log.length)).toBe(after.log.length);
  expect(failures).toEqual([]);
});

const places = () => page.evaluate(() => api!.юниты().map(({ cx, cy, hp }) => [cx, cy, hp]));

it('stands still in a pause and goes on from there', async () => {
  await show(reports.siege);
  await page.clock.runFor(8000);
  expect(await page.evaluate(() => pending())).toContain('requestAnimationFrame');
  await page.keyboard.press('Space');
  const before = await places();
  await page.clock.runFor(10_000);
  // A page opened over the game meanwhile ends no pause.
  await page.evaluate(() => battle.keepBattleOn('page'));
  await page.clock.runFor(1000);
  await page.evaluate(() => battle.keepBattleOn('game'));
  await page.clock.runFor(1000);
  expect(await places()).toEqual(before);
  await page.keyboard.press('Space');
  await page.clock.runFor(1000);
  expect(await places()).not.toEqual(before);
});

interface Press {
  readonly corner?: boolean;
  readonly before: () => Promise<unknown>;
  readonly does: 'pauses' | 'nothing' | 'closes' | 'closes and tells' | "the shell's";
}

const lastScenes = () => play(() => log.some((sound) => sound === 'win' || sound === 'lose'));
const PRESSES: Readonly<Record<string, Press>> = {
  'a running battle': { before: () => page.clock.runFor(5000), does: 'pauses' },
  'its last scenes': { before: lastScenes, does: 'nothing' },
  'its last scenes, with the mouse last on a button': {
    before: async () => {
      await page.dblclick('#battle-pause');
      await lastScenes();
    },
    does: 'nothing',
  },
  'a summary that has only just come': {
    before: async () => {
      await page.click('#battle-skip');
      await page.clock.runFor(200);
    },
    does: 'nothing',
  },
  'a summary that was seen': {
    before: () => play(cardIsShown).then(() => page.clock.runFor(2000)),
    does: 'closes',
  },
  'a corner battle': { corner: true, before: () => page.clock.runFor(5000), does: 'pauses' },
  'a corner battle in its last scenes': { corner: true, before: lastScenes, does: "the shell's" },
  'a finished corner battle': { corner: true, before: () => play(cardIsShown), does: 'closes and tells' },
  'a panel beside a finished corner battle': {
    corner: true,
    before: async () => {
      await play(cardIsShown);
      await page.evaluate(() => {
        battle.watchKeyWalks();
        document.getElementById('app')!.insertAdjacentHTML('afterbegin', '<button>');
      });
      await page.keyboard.press('Tab');
    },
    does: "the shell's",
  },
};

it.each(Object.entries(PRESSES))(
  'knows what the space bar does in %s',
  async (_, { corner, before, does }) => {
    await show(reports.siege, corner);
    await before();
    await page.evaluate(() =>
      document.addEventListener('keydown', () => log.push("the shell's"), { once: true }),
    );
    await page.keyboard.press('Space');
    const done = await page.evaluate((result) => {
      const screen = document.getElementById('battle-screen');
      const isTold = document.getElementById('toast')!.textContent!.includes(result);
      return [
        screen?.classList.contains('battle-paused') && 'pauses',
        !screen && (isTold ? 'closes and tells' : 'closes'),
        log.at(-1) === "the shell's" && "the shell's",
      ].filter(Boolean);
    }, reports.siege.resultText.slice(3));
    expect(done).toEqual(does === 'nothing' ? [] : [does]);
  },
);

it('plays to its end in the corner also under a card, and then makes room and tells who has won', async () => {
  await page.evaluate(() => document.body.insertAdjacentHTML('beforeend', '<div class="scrim"></div>'));
  await show(reports.siege, true);
  await play(() => !document.getElementById('battle-screen'));
  const toast = await page.evaluate(() => document.getElementById('toast')!.textContent);
  expect(toast).toContain(reports.siege.resultText.slice(3));
  expect(await page.evaluate(() => log.at(-1))).toBe('closed');
});

it('shows who has won, and the way out, on a small phone with large texts', async () => {
  await page.setViewportSize(SMALL_PHONE);
  await page.evaluate(() => document.documentElement.style.setProperty('--text-scale', '1.4'));
  await show(reports.siege);
  await play(() => document.querySelector('.бой-итог') !== null);
  const [outcome, button] = await Promise.all(
    ['.bsum-outcome', '#battle-close'].map((part) => page.locator(part).boundingBox()),
  );
  expect(outcome!.y).toBeGreaterThanOrEqual(0);
  expect(button!.y).toBeGreaterThan(outcome!.y + outcome!.height);
  expect(button!.y + button!.height).toBeLessThanOrEqual(SMALL_PHONE.height);
  await show(reports['lost colony']);
  await play(() => document.querySelector('.бой-итог') !== null);
  await page.clock.runFor(STEP);
  // It would lie behind the card.
  expect(await page.locator('.landing-caption').isVisible()).toBe(false);
  await page.setViewportSize(PHONE);
});

/** Runs in the page: it hears of its new size only with a frame of the browser's own, which no clock of ours makes. */
function widthIs(width: number): Promise<void> {
  return new Promise((done) => {
    const sizes = new ResizeObserver(() => {
      if (innerWidth !== width) return;
      sizes.disconnect();
      done();
    });
    sizes.observe(document.documentElement);
  });
}

it('takes its last caption from behind the summary when a tall phone is turned', async () => {
  await page.setViewportSize({ width: 390, height: 844 });
  await show(reports['lost colony']);
  await play(() => document.querySelector('.бой-итог') !== null);
  await page.clock.runFor(STEP);
  const caption = page.locator('.landing-caption');
  expect(await caption.isVisible()).toBe(true);
  await page.setViewportSize({ width: 844, height: 390 });
  await page.evaluate(widthIs, 844);
  await page.clock.runFor(STEP);
  expect(await caption.isVisible()).toBe(false);
  await page.setViewportSize(PHONE);
});

it('turns an enlarged corner battle as fast as the finger moves, and takes a short way for a drag', async () => {
  const turnBy = async (isCorner: boolean) => {
    await show(reports.siege, isCorner);
    await page.clock.runFor(1000);
    if (isCorner) await page.click('#battle-screen', { position: { x: 90, y: 80 } });
    const before = await page.evaluate(() => api!.вид().пси);
    await page.evaluate(() => {
      document.querySelector('.battle-field')!.addEventListener('click', () => log.push('tap'));
    });
    await page.mouse.move(150, 400);
    await page.mouse.down({ button: 'right' });
    await page.mouse.move(250, 400);
    await page.mouse.up({ button: 'right' });
    await page.mouse.down();
    await page.mouse.move(262, 400);
    await page.mouse.up();
    return (await page.evaluate(() => api!.вид().пси)) - before;
  };
  expect(await turnBy(false)).toBeCloseTo(0.8, 3);
  expect(await turnBy(true)).toBeCloseTo(0.8, 3);
  expect(await page.evaluate(() => log)).not.toContain('tap');
});

it('hears the button of the camera after the view was dragged', async () => {
  await show(reports.siege);
  await page.clock.runFor(1000);
  await page.evaluate(() => {
    const поле = document.querySelector<HTMLElement>('.battle-field')!;
    const реж = battle.newDirector(api!);
    battle.wireHandover({ api: api!, поле, реж, life: new AbortController() } as never);
  });
  const button = page.locator('.b3-rezh');
  const isLed = () => button.evaluate(({ classList }) => classList.contains('on'));
  for (const press of [() => button.click(), () => button.press('Enter')]) {
    await page.mouse.move(150, 400);
    await page.mouse.down();
    await page.mouse.move(250, 400);
    await page.mouse.up();
    expect(await isLed()).toBe(false);
    await press();
    expect(await isLed()).toBe(true);
  }
});

it('waits in the corner when it begins behind a page', async () => {
  await page.evaluate(() => document.body.insertAdjacentHTML('beforeend', '<div id="screen-page"></div>'));
  await show(reports.siege, true);
  const before = await places();
  await page.clock.runFor(30_000);
  expect([await places(), await page.isVisible('#battle-screen')]).toEqual([before, false]);
  await page.evaluate(() => battle.keepBattleOn('game'));
  await page.clock.runFor(8000);
  expect(await places()).not.toEqual(before);
});
