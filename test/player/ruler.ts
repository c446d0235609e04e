/** How the scripted player rules: what it presses in a year, and how often it looks into which panel. */
import type { GameState } from '../../src/rules';
import type { Hands } from './hands';

declare const ЗВ: { readonly G: GameState };

/** Years between two visits. */
const EVERY = {
  science: 3,
  colonies: 4,
  colonise: 5,
  ships: 12,
  yard: 30,
  trade: 25,
  taxes: 10,
  reading: 40,
  talks: 8,
};
const WAR_FROM = 70;
const COLONIES_VISITED = 6;
/** Kept back for the next coloniser. */
const RESERVE = 260;

export async function ruleYear(hands: Hands, year: number): Promise<void> {
  const due = (every: number) => year % every === 0;
  if (due(EVERY.science)) await research(hands);
  if (due(EVERY.colonies)) await tendColonies(hands, due(EVERY.ships));
  if (due(EVERY.colonise)) await colonise(hands);
  if (due(EVERY.yard)) await designShip(hands);
  if (due(EVERY.trade)) await trade(hands);
  if (due(EVERY.taxes)) await setTaxes(hands);
  if (due(EVERY.talks)) await talk(hands, year);
  if (year > WAR_FROM && due(EVERY.ships)) await attack(hands);
  if (due(EVERY.reading)) await readAll(hands);
  await hands.press('#panel.open #panel-close');
}

/** Answers every window that the year has brought; false when the party is over. */
export async function clearTheWay(hands: Hands): Promise<boolean> {
  for (let window = 0; window < 40; window++) {
    if (await hands.isThere('#btn-goto-menu')) {
      await hands.read();
      return false;
    }
    let answered = false;
    for (const [selector, answer] of WINDOWS) {
      if (!(await hands.isThere(selector))) continue;
      await hands.read();
      // A battle that is being wound up shows neither of its buttons for a moment.
      if (!(await hands.press(answer))) await hands.page.waitForTimeout(200);
      answered = true;
      break;
    }
    if (!answered) return true;
  }
  hands.fault('windows without end');
  return true;
}

const WINDOWS = [
  ['#battle-screen:not(.в-углу)', '#battle-close, #battle-skip'],
  ['#уг-закрыть', '#уг-закрыть'],
  ['#vs-peace', '#vs-peace'],
  ['.ev-card', '.ev-foot span'],
  ['.ach-toast', '.ach-toast'],
] as const;

async function research(hands: Hands): Promise<void> {
  await hands.mustPress('.nav-btn[data-panel="science"]');
  await hands.mustPress('[data-page="dev"]');
  await hands.press('[data-research]');
  if (!(await hands.isThere('.panel-tabs .ждёт-выбора'))) return;
  await hands.press('.panel-tabs .ждёт-выбора');
  await hands.mustPress('[data-doctrine]');
}

async function tendColonies(hands: Hands, withShips: boolean): Promise<void> {
  await hands.mustPress('.nav-btn[data-panel="colonies"]');
  const ids = await hands.page
    .locator('#panel [data-colony]')
    .evaluateAll((cards) => cards.map((card) => (card as HTMLElement).dataset.colony));
  for (const id of ids.slice(0, COLONIES_VISITED)) {
    await hands.mustPress('.nav-btn[data-panel="colonies"]');
    await hands.mustPress(`#panel [data-colony="${id}"]`);
    await hands.press('[data-tab="обзор"]');
    if (withShips) await hands.mustPress('[data-mix="sci"]');
    await hands.press('#btn-alloc-rest');
    await hands.mustPress('[data-tab="стройка"]');
    const { money, coloniser } = await hands.page.evaluate(ownMeans);
    // New worlds first: what is left over goes into the old ones.
    if (!coloniser) {
      await hands.mustPress('#build-tabs [data-v="colonizer"]');
      await hands.mustPress('[data-colonizer]');
    } else if (money > RESERVE) {
      await hands.mustPress(`#build-tabs [data-v="${withShips ? 'ship' : 'build'}"]`);
      await hands.press(withShips ? '[data-ship]' : '[data-build], [data-houses], [data-trade]');
    }
  }
}

function ownMeans(): { money: number; coloniser: boolean } {
  const { ships, players, galaxy } = ЗВ.G;
  const isOrdered = galaxy.stars.some(
    ({ ownerId, colony }) => ownerId === 0 && colony?.queue?.kind === 'colonizer',
  );
  const coloniser = isOrdered || ships.some((ship) => ship.ownerId === 0 && ship.colonizer);
  return { money: players[0].money, coloniser };
}

/** Sends a waiting coloniser to the nearest free star, or founds the colony it has come for. */
async function colonise(hands: Hands): Promise<void> {
  const plan = await hands.page.evaluate(() => {
    const { ships, galaxy } = ЗВ.G;
    const ship = ships.find((each) => each.ownerId === 0 && each.colonizer && !each.travel);
    const here = galaxy.stars.find(({ id }) => id === ship?.locationStarId);
    if (!ship || !here) return null;
    if (here.ownerId === null) return { from: here.id, to: here.id };
    const far = (star: typeof here) => Math.hypot(star.x - here.x, star.y - here.y);
    const [target] = galaxy.stars.filter(({ ownerId }) => ownerId === null).sort((a, b) => far(a) - far(b));
    return target ? { from: here.id, to: target.id } : null;
  });
  if (!plan) return;
  await hands.press('#panel.open #panel-close');
  if (!(await hands.tapStar(plan.to))) return;
  await hands.read();
  if (plan.from === plan.to) {
    await hands.press('#tip-colonize');
    await hands.press('#tip-close');
    return;
  }
  if (!(await hands.press('#tip-sendhere'))) return;
  await sendShips(hands, true, 1);
}

/** In the fleet panel, marks stacks of one kind and sends them where the star card has said. */
async function sendShips(hands: Hands, colonisers: boolean, most: number): Promise<void> {
  const stacks = await hands.page
    .locator('#panel [data-stack]:not(.in-flight)')
    .evaluateAll(
      (cards, isColoniser) =>
        cards
          .filter((card) => card.querySelector(`[data-look$="|${Number(isColoniser)}"]`))
          .map((card) => (card as HTMLElement).dataset.stack),
      colonisers,
    );
  for (const stack of stacks.slice(0, most)) await hands.mustPress(`[data-mark="${stack}"]`);
  if (!(await hands.press('[data-send]'))) await hands.press('#panel-close');
  await hands.press('#mode-bar-cancel');
}

/** The best known part of every kind, and as many as the hull holds. */
async function designShip(hands: Hands): Promise<void> {
  await hands.mustPress('.nav-btn[data-panel="yard"]');
  await hands.mustPress('[data-new]');
  for (const field of ['hullId', 'engineId', 'armorId', 'weaponId']) {
    const open = await hands.page
      .locator(`[data-part^="${field}"]:not(:disabled)`)
      .evaluateAll((chips) => chips.map((chip) => (chip as HTMLElement).dataset.part));
    await hands.mustPress(`[data-part="${open.at(-1)}"]`);
  }
  for (const field of ['engineCount', 'weaponCount', 'engineCount', 'armorCount', 'weaponCount']) {
    for (let n = 0; n < 12 && !(await hands.isThere('.load.red')); n++) {
      await hands.press(`[data-more="${field}"]`);
    }
    if (await hands.isThere('.load.red')) await hands.press(`[data-fewer="${field}"]`);
  }
  await hands.read();
  await hands.mustPress('[data-save]');
  await hands.read();
}

/** Unhappy people pay less, until they are content again. */
async function setTaxes(hands: Hands): Promise<void> {
  const morale = Number.parseInt((await hands.page.textContent('#tb-morale .tb-main')) ?? '', 10);
  await hands.mustPress('#btn-menu');
  await hands.mustPress('#m-tax');
  await hands.mustPress(`[data-rate="${morale < 50 ? 10 : 30}"]`);
}

async function trade(hands: Hands): Promise<void> {
  await hands.mustPress('#btn-menu');
  await hands.mustPress('#m-trade');
  await hands.mustPress('[data-lot="1"]');
  await hands.press('[data-buy]');
  await hands.press('[data-sell]');
  await hands.read();
}

/** Answers offers, asks enemies for peace, and late in the party breaks with somebody. */
async function talk(hands: Hands, year: number): Promise<void> {
  await hands.mustPress('.nav-btn[data-panel="diplo"]');
  await hands.read();
  if (await hands.press('[data-accept]')) return;
  if (await hands.press('[data-peace]')) return;
  if (year > WAR_FROM && year % 24 === 0) await hands.press('[data-war]');
}

async function attack(hands: Hands): Promise<void> {
  const target = await hands.page.evaluate(() => {
    const { galaxy, diplo, players } = ЗВ.G;
    const home = galaxy.stars.find(({ ownerId }) => ownerId === 0);
    if (!home) return null;
    const isEnemy = (seat: number | null) =>
      seat !== null && seat > 0 && !players[seat].isPirate && diplo?.[`0|${seat}`]?.state === 'war';
    const far = (star: typeof home) => Math.hypot(star.x - home.x, star.y - home.y);
    const [nearest] = galaxy.stars.filter(({ ownerId }) => isEnemy(ownerId)).sort((a, b) => far(a) - far(b));
    return nearest?.id ?? null;
  });
  if (!target) return;
  await hands.press('#panel.open #panel-close');
  if (!(await hands.tapStar(target))) return;
  if (await hands.press('#tip-sendhere')) await sendShips(hands, false, 6);
}

/** Every panel once, with all its pages. */
export async function readAll(hands: Hands): Promise<void> {
  for (const tab of ['colonies', 'fleet', 'yard', 'science', 'diplo']) {
    await hands.mustPress(`.nav-btn[data-panel="${tab}"]`);
    await hands.read();
    if (tab !== 'science') continue;
    for (const page of ['theory', 'doct', 'art']) {
      await hands.mustPress(`[data-page="${page}"]`);
      await hands.read();
    }
  }
  for (const entry of ['m-score', 'm-trade', 'm-tax', 'm-log']) {
    await hands.mustPress('#btn-menu');
    await hands.mustPress(`#${entry}`);
    await hands.read();
  }
}
