/** In a network party states arrive while a window is open: it follows them, and nothing slips from the player's hands. */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import type { PlayerActions } from '../src/client/actions';
import type { Neighbours } from '../src/client/rooms';
import type { сетьПринятьСостояние } from '../src/net/party/server-states';
import type { GameState } from '../src/rules';
import { atRest } from './at-rest';
import { clearStage, openSavedParty, type SavedParty } from './saved-party';

/** What the page's code files share. */
declare const ЗВ: typeof import('../src/rules') & {
  readonly neighbours: Neighbours;
  openBlueprintEditor(id: string): void;
  readonly действия: PlayerActions;
  readonly сетьПринятьСостояние: typeof сетьПринятьСостояние;
};

let party: SavedParty;

beforeAll(async () => {
  party = await openSavedParty();
  await party.settle();
  await party.page.evaluate(() => {
    for (const { id } of ЗВ.G.players.slice(1)) ЗВ.markContact(0, id);
  });
});
beforeEach(async () => {
  await party.page.evaluate(clearStage);
  await party.page.evaluate(() => ЗВ.neighbours.closePanel?.());
});
afterAll(async () => {
  await party.close();
  expect(party.failures).toEqual([]);
});

/** Another record of the same party, as a server sends it, changed by what has happened since. */
function receiveState(happen: () => void): Promise<void> {
  return party.page.evaluate((code) => {
    ЗВ.setG(structuredClone(ЗВ.G));
    new Function(`(${code})()`)();
    // Filled in again by the next drawing.
    document.getElementById('panel-title')!.textContent = '';
    ЗВ.neighbours.refreshStarCard?.();
    ЗВ.neighbours.redrawPanel?.();
  }, String(happen));
}

const drawn = () => expect.poll(() => party.page.textContent('#panel-title')).not.toBe('');

const OPENERS: Readonly<Record<string, () => void>> = {
  colonies: () => ЗВ.neighbours.openColoniesList?.(),
  colony: () => ЗВ.neighbours.openColonyDetail?.(ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId === 0)!.id),
  fleet: () => ЗВ.neighbours.openFleetPanel?.(),
  yard: () => ЗВ.neighbours.openShipyard?.(),
  design: () => ЗВ.openBlueprintEditor(ЗВ.G.players[0].blueprints[0].id),
  science: () => ЗВ.neighbours.openSciencePanel?.(),
  diplomacy: () => ЗВ.neighbours.openDiploPanel?.(),
  trade: () => ЗВ.neighbours.openTradePanel?.(),
  taxes: () => ЗВ.neighbours.openTaxPanel?.(),
  log: () => ЗВ.neighbours.openLogPanel?.(),
  score: () => ЗВ.neighbours.openScorePanel?.(),
  menu: () => document.getElementById('btn-menu')!.click(),
};

it.each(Object.entries(OPENERS))(
  '%s: follows the party, and replaces nothing without need',
  async (_, open) => {
    const { page } = party;
    const text = async () => (await page.textContent('#panel-body'))?.replace(/\s+/g, ' ');
    await page.evaluate(open);
    await page.evaluate(() => {
      const replaced: string[] = [];
      const watcher = new MutationObserver((changes) => {
        const nodes = changes.flatMap(({ addedNodes }) => [...addedNodes]);
        replaced.push(...nodes.filter((node) => node instanceof Element).map((node) => node.outerHTML));
      });
      watcher.observe(document.getElementById('panel-body')!, { childList: true, subtree: true });
      Object.assign(window, { replaced });
    });
    await receiveState(() => {});
    await drawn();
    expect(await page.evaluate(() => (window as unknown as { replaced: string[] }).replaced)).toEqual([]);
    await receiveState(() => {
      for (let years = 0; years < 6; years++) ЗВ.endTurn();
    });
    await drawn();
    const followed = await text();
    await page.evaluate(() => ЗВ.neighbours.closePanel?.());
    await page.evaluate(open);
    expect(followed).toBe(await text());
  },
);

it('keeps a name that is being typed', async () => {
  const { page } = party;
  await page.evaluate(OPENERS.design);
  await page.fill('#design-name', 'Half a na');
  await receiveState(() => {
    ЗВ.G.players[0].blueprints[0].weaponCount++;
  });
  await drawn();
  await page.keyboard.type('me');
  expect(await page.inputValue('#design-name')).toBe('Half a name');
});

it('keeps the changes of a design however its editor is closed', async () => {
  const { page } = party;
  const designs = () => page.evaluate(() => ЗВ.G.players[0].blueprints.map(({ engineCount }) => engineCount));
  const before = await designs();
  await page.evaluate(OPENERS.design);
  await page.tap('[data-more="engineCount"]');
  await page.keyboard.press('Escape');
  await page.evaluate(OPENERS.yard);
  await page.tap('[data-new]');
  await page.tap('[data-more="engineCount"]');
  await page.tap('#panel-close');
  expect(await designs()).toEqual([before[0] + 1, ...before.slice(1), 2]);
});

it('loses no press in the editor to a state that has not heard of it yet', async () => {
  const { page } = party;
  const engines = () => page.evaluate(() => ЗВ.G.players[0].blueprints[0].engineCount);
  const before = await engines();
  await page.evaluate(OPENERS.design);
  await page.tap('[data-more="engineCount"]');
  await receiveState(() => {
    ЗВ.G.players[0].blueprints[0].engineCount--;
  });
  await drawn();
  await page.tap('[data-more="engineCount"]');
  expect(await engines()).toBe(before + 2);
});

it('adopts the doctrine that is pressed', async () => {
  const { page } = party;
  await page.evaluate(() => {
    ЗВ.G.players[0].theoryLevel = 5;
    ЗВ.neighbours.openSciencePanel?.();
  });
  await page.tap('[data-page="doct"]');
  const id = await page.getAttribute('[data-doctrine] >> nth=0', 'data-doctrine');
  await page.tap(`[data-doctrine="${id}"]`);
  expect(await page.evaluate(() => ЗВ.G.players[0].doctrines)).toEqual([id]);
});

it('keeps the lines being read in their place, whatever grows above them', async () => {
  const { page } = party;
  await receiveState(() => {
    ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId === 0)!.colony!.pop = 5;
  });
  await page.evaluate(OPENERS.colony);
  await page.tap('[data-tab="обзор"]');
  const slider = page.locator('#tax-slider');
  await slider.evaluate((element) => element.scrollIntoView({ block: 'start' }));
  const above = () =>
    slider.evaluate((element) => {
      const { scrollTop } = document.getElementById('panel-body')!;
      return scrollTop + element.getBoundingClientRect().top;
    });
  const [before, aboveBefore] = [await atRest(page, () => slider.boundingBox()), await above()];
  await receiveState(() => {
    ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId === 0)!.colony!.pop = 99;
  });
  await drawn();
  expect(await above()).toBeGreaterThan(aboveBefore);
  expect((await slider.boundingBox())!.y).toBeCloseTo(before!.y, 0);
});

it.each([
  ['before the finger is lifted', 'pointerdown'],
  ['between its lifting and the click, on a busy device', 'pointerup'],
])('sells what was pressed, though ships arrive %s', async (_, moment) => {
  const { page } = party;
  await page.evaluate((busyAt) => {
    const [{ id, blueprints }] = ЗВ.G.players;
    const home = ЗВ.playerColonies(id)[0].id;
    const build = (engineCount: number) => ЗВ.makeShip(id, { ...blueprints[0], engineCount }, home);
    ЗВ.G.ships = [1, 2].map(build);
    ЗВ.neighbours.openFleetPanel?.();
    const arrive = () => {
      const until = performance.now() + 500;
      while (performance.now() < until);
      ЗВ.setG({ ...ЗВ.G, ships: [...[3, 4].map(build), ...ЗВ.G.ships] });
      ЗВ.neighbours.redrawPanel?.();
    };
    addEventListener(busyAt, arrive, { capture: true, once: true });
  }, moment);
  const sell = page.locator('[data-sell] >> nth=1');
  await sell.scrollIntoViewIfNeeded();
  const { x, y, width, height } = (await atRest(page, () => sell.boundingBox()))!;
  await party.touch('touchStart', { x: x + width / 2, y: y + height / 2 });
  await party.touch('touchEnd');
  await expect.poll(() => page.locator('.stack').count()).toBe(3);
  const left = await page.evaluate(() => ЗВ.G.ships.map((ship) => ship.blueprintSnapshot.engineCount));
  expect(left).toEqual([3, 4, 1]);
});

it('keeps the place, the scrolling finger and the press on the card of a star', async () => {
  const { page } = party;
  await page.evaluate(() => {
    const [home] = ЗВ.playerColonies(0);
    ЗВ.G.selectedStarId = home.id;
    ЗВ.neighbours.showStarTooltip?.(home);
    document.getElementById('star-tooltip')!.style.maxHeight = '240px';
  });
  const text = page.locator('.st-body');
  const scrolled = () => text.evaluate(({ scrollTop }) => scrollTop);
  const { x, y, height } = (await atRest(page, () => text.boundingBox()))!;
  const finger = (up: number) => ({ x: x + 20, y: y + height - 5 - up });
  await party.touch('touchStart', finger(0));
  for (const up of [20, 40]) await party.touch('touchMove', finger(up));
  const place = await atRest(page, scrolled);
  expect(place).toBeGreaterThan(0);
  await receiveState(() => {});
  expect(await scrolled()).toBe(place);
  await party.touch('touchMove', finger(60));
  await expect.poll(scrolled).toBeGreaterThan(place);
  await party.touch('touchEnd');
  await page.hover('#tip-opencolony');
  await page.mouse.down();
  await receiveState(() => {
    ЗВ.G.ships = [];
  });
  await page.mouse.up();
  await page.waitForSelector('[data-panel="colonydetail"]');
});

it.each([
  ['a finger', []],
  ['a finger beside a resting thumb', [{ x: 20, y: 20 }]],
])('orders what %s has pulled, though a state comes before it is lifted', async (_, thumb) => {
  const { page, touch } = party;
  await page.evaluate(OPENERS.colony);
  await page.tap('[data-tab="обзор"]');
  const slider = page.locator('#tax-slider');
  await slider.evaluate((element) => element.scrollIntoView({ block: 'center' }));
  const { x, y, width, height } = (await atRest(page, () => slider.boundingBox()))!;
  const across = y + height / 2;
  if (thumb.length) await touch('touchStart', ...thumb);
  await touch('touchStart', ...thumb, { x: x + width / 2, y: across });
  await touch('touchMove', ...thumb, { x: x + width - 1, y: across });
  await page.waitForFunction(() => document.getElementById('tax-value')!.textContent === '60%');
  await page.evaluate(() => {
    const ordered: number[] = [];
    Object.assign(window, { ordered });
    ЗВ.действия.keepHouse = (_, { налог }) => ordered.push(налог!) > 0;
    ЗВ.G.сетеваяИгра = true;
    const state = JSON.parse(ЗВ.partyText(ЗВ.G)) as GameState;
    for (const { colony } of state.galaxy.stars) if (colony) colony.tax = 10;
    ЗВ.сетьПринятьСостояние({ данные: JSON.stringify(state) });
  });
  if (thumb.length) await touch('touchEnd', ...thumb);
  await touch('touchEnd');
  await page.waitForFunction(
    () => ЗВ.G.galaxy.stars.find(({ ownerId }) => ownerId === 0)!.colony!.tax === 10,
  );
  expect(await page.evaluate(() => (window as unknown as { ordered: number[] }).ordered)).toEqual([60]);
});
