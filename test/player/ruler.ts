/** How the scripted player rules: what he presses in a year for what he has made up his mind to do. */
import { SEEN_AFTER } from '../../src/client/early-press';
import {
  atWar,
  type BlueprintParts,
  findOffer,
  G,
  getStar,
  humanPlayer,
  pendingDoctrineTier,
  playerColonies,
  realPlayers,
  researchItemKey,
  type StarId,
  переговорыЖдать,
} from '../../src/rules';
import { PATIENCE } from '../patience';
import type { Deeds } from './deeds';
import type { Hands } from './hands';
import { betterDesign, campaigns, type FleetOrder, peaceWanted, scouting, settling } from './mind-fleet';
import {
  goodsToSell,
  isWorthRushing,
  nextProject,
  nextResearch,
  type Project,
  wantedLabour,
  wantedTax,
} from './mind-realm';

/** Years between two visits. */
const EVERY = { labour: 6, trade: 5, taxes: 8, design: 15, talks: 5, reading: 50 };
/** So many people at the wrong work are worth a visit. */
const MISPLACED = 3;
const THEORY_SHARE = 50;
const LOTS = [25, 10];
/** Between two looks at the screen. */
const STEP = 40;

export async function ruleYear(hands: Hands, deeds: Deeds, year: number): Promise<void> {
  const due = (every: number) => year % every === 0;
  await hands.look();
  await research(hands, year);
  if (due(EVERY.taxes)) await setTaxes(hands);
  if (due(EVERY.trade)) await sellGoods(hands, deeds);
  if (due(EVERY.design)) await drawShips(hands, deeds);
  for (const { id } of playerColonies(humanPlayer().id)) await tendColony(hands, id, due(EVERY.labour));
  await hands.press('#panel.open #panel-close');
  await commandFleets(hands);
  if (due(EVERY.talks)) await talk(hands);
  if (due(EVERY.reading)) await readAll(hands);
  await hands.press('#panel.open #panel-close');
}

/** Answers every window that the year has brought; false when the party is over. */
export async function clearTheWay(hands: Hands): Promise<boolean> {
  const deadline = Date.now() + PATIENCE;
  while (Date.now() < deadline) {
    // They open one after another, a moment apart. Asked later, it would miss one that opens meanwhile.
    const isMoreToCome = await hands.isAnythingAwaited();
    if (await hands.isThere('#btn-goto-menu')) {
      await hands.read();
      return false;
    }
    let answered = false;
    for (const [selector, answer] of WINDOWS) {
      if (!(await hands.isThere(selector))) continue;
      await hands.read();
      if (selector === BATTLE) await hands.picture('last-battle');
      await hands.page.waitForTimeout(SEEN_AFTER);
      // A battle that is being wound up shows neither of its buttons for a moment.
      if (!(await hands.press(answer))) await hands.page.waitForTimeout(200);
      answered = true;
      break;
    }
    if (answered) continue;
    if (!isMoreToCome) return true;
    await hands.page.waitForTimeout(STEP);
  }
  hands.fault('windows without end');
  return true;
}

const BATTLE = '#battle-screen:not(.в-углу)';
const WINDOWS = [
  [BATTLE, '#battle-close, #battle-skip'],
  ['#vs-peace', '#vs-peace'],
  ['.ev-card', '.ev-foot span'],
  ['#уг-закрыть', '#уг-закрыть'],
  ['.ach-toast:not(.уходит)', '.ach-toast:not(.уходит)'],
] as const;

async function openTab(hands: Hands, tab: string): Promise<void> {
  if (await hands.isThere(`#panel.open .nav-btn[data-panel="${tab}"].active`)) return;
  await hands.mustPress(`.nav-btn[data-panel="${tab}"]`);
}

async function openMenuEntry(hands: Hands, entry: string): Promise<void> {
  await hands.mustPress('#btn-menu');
  await hands.mustPress(`#m-${entry}`);
}

async function research(hands: Hands, year: number): Promise<void> {
  const player = humanPlayer();
  const item = player.sciActive ? undefined : nextResearch(player);
  const hasChoice = pendingDoctrineTier(player) !== undefined;
  if (!item && !hasChoice && year > 0) return;
  await openTab(hands, 'science');
  if (year === 0) {
    await hands.mustPress('[data-page="theory"]');
    await hands.slide('#theory-split', THEORY_SHARE);
  }
  if (item) {
    await hands.mustPress('[data-page="dev"]');
    await hands.mustPress(`[data-research="${researchItemKey(item.type, item.id)}"]`);
  }
  if (hasChoice) {
    await hands.mustPress('[data-page="doct"]');
    await hands.mustPress('[data-doctrine]');
  }
}

async function setTaxes(hands: Hands): Promise<void> {
  const player = humanPlayer();
  const rate = wantedTax(player);
  if (playerColonies(player.id).every(({ colony }) => colony!.tax === rate)) return;
  await openMenuEntry(hands, 'tax');
  await hands.mustPress(`[data-rate="${rate}"]`);
}

async function sellGoods(hands: Hands, deeds: Deeds): Promise<void> {
  const goods = goodsToSell(humanPlayer());
  if (!goods.length) return;
  await openMenuEntry(hands, 'trade');
  for (const { id, count } of goods) {
    let left = count;
    for (const lot of LOTS) {
      if (left < lot) continue;
      await hands.mustPress(`[data-lot="${lot}"]`);
      for (; left >= lot; left -= lot) {
        await hands.mustPress(`[data-sell="${id}"]`);
        deeds.trades++;
      }
    }
  }
}

async function drawShips(hands: Hands, deeds: Deeds): Promise<void> {
  for (const colonizer of [true, false]) {
    const player = humanPlayer();
    const design = betterDesign(player, colonizer);
    if (!design) continue;
    await openTab(hands, 'yard');
    const old = player.blueprints.find((each) => each.colonizer);
    await hands.mustPress(colonizer ? `[data-edit="${old?.id}"]` : '[data-new]');
    await changeParts(hands, await hands.page.evaluate(partsOnScreen), design);
    await hands.read();
    await hands.mustPress('[data-save]');
    await hands.look();
    deeds.designs++;
  }
}

/** Runs in the page. */
function partsOnScreen(): BlueprintParts {
  const chosen = [...document.querySelectorAll<HTMLElement>('[data-part][aria-pressed="true"]')];
  const counts = [...document.querySelectorAll<HTMLElement>('[data-count]')];
  return Object.fromEntries([
    ...chosen.map(({ dataset }) => dataset.part!.split(':')).map(([field, id]) => [field, Number(id)]),
    ...counts.map(({ dataset, textContent }) => [dataset.count, Number(textContent)]),
  ]);
}

async function changeParts(hands: Hands, draft: BlueprintParts, wanted: BlueprintParts): Promise<void> {
  for (const field of ['hullId', 'engineId', 'armorId', 'weaponId'] as const) {
    // Settlers' ships carry no weapons.
    if (field in draft && draft[field] !== wanted[field])
      await hands.mustPress(`[data-part="${field}:${wanted[field]}"]`);
  }
  for (const field of ['engineCount', 'armorCount', 'weaponCount'] as const) {
    const change = wanted[field] - draft[field];
    for (let n = 0; n < Math.abs(change); n++) {
      await hands.mustPress(`[data-${change > 0 ? 'more' : 'fewer'}="${field}"]`);
    }
  }
}

async function tendColony(hands: Hands, starId: StarId, withLabour: boolean): Promise<void> {
  const player = humanPlayer();
  const colony = getStar(starId)?.colony;
  if (!colony || colony.ownerId !== player.id) return;
  const labour = wantedLabour(colony);
  const jobs = (['farm', 'ind', 'sci', 'mine'] as const).map((job) => ({
    job,
    number: labour[job],
    change: labour[job] - colony.alloc[job],
  }));
  const misplaced = jobs.reduce((sum, { change }) => sum + Math.abs(change), 0) / 2;
  const moves = withLabour && misplaced >= Math.min(MISPLACED, colony.pop / 3);
  const project = nextProject(colony, player);
  const rushes = !project && isWorthRushing(colony, player);
  if (!moves && !project && !rushes) return;

  await openTab(hands, 'colonies');
  await hands.mustPress(`#panel [data-colony="${starId}"]`);
  if (moves) {
    await hands.mustPress('.panel-tabs [data-tab="обзор"], [data-tab="обзор"]');
    // Whoever is to work elsewhere must be free first.
    for (const { job, number, change } of jobs.sort((a, b) => a.change - b.change)) {
      if (change) await hands.slide(`#alloc-${job}`, number);
    }
  }
  if (project || rushes) await hands.mustPress('[data-tab="стройка"]');
  if (project) await order(hands, project);
  if (rushes) await hands.mustPress('#btn-rush-build');
  await hands.look();
}

async function order(hands: Hands, { kind, building, design }: Project): Promise<void> {
  const page = kind === 'ship' || kind === 'colonizer' ? kind : 'build';
  await hands.press(`#build-tabs [data-v="${page}"]:not(.sel)`);
  const id = kind === 'building' ? building : design;
  await hands.mustPress(id === undefined ? `[data-${kind}]` : `[data-${page}="${id}"]`);
}

async function commandFleets(hands: Hands): Promise<void> {
  const player = humanPlayer();
  for (const { from, to, ships } of settling(player)) {
    if (from !== to) await send(hands, { from, to, ships });
    else if (await hands.tapStar(to.id)) {
      await hands.mustPress('#tip-colonize');
      await hands.press('#tip-close');
    }
  }
  for (const order of [...campaigns(player), ...scouting(player)]) {
    const foe = order.prey?.ownerId;
    if (foe != null && !atWar(player.id, foe)) {
      await openTab(hands, 'diplo');
      await hands.mustPress(`[data-war="${foe}"]`);
      await hands.press('#panel.open #panel-close');
    }
    await send(hands, order);
  }
}

/** From the target's card; where own ships wait already, from the fleet panel and then by a tap on the map. */
async function send(hands: Hands, { from, to, ships }: FleetOrder): Promise<void> {
  if (!(await hands.tapStar(to.id))) return;
  const isCalled = await hands.press('#tip-sendhere');
  if (!isCalled) {
    await hands.press('#tip-close');
    await openTab(hands, 'fleet');
  }
  await hands.page.waitForSelector('#panel.open .fleet-group');
  const looks = ships.map(
    ({ blueprintSnapshot, colonizer }) => `${blueprintSnapshot.hullId}|${Number(colonizer)}`,
  );
  let left = ships.length;
  for (const { stack, count } of await hands.page.evaluate(findStacks, [from.id, ...looks])) {
    if (count <= left) await hands.mustPress(`[data-mark="${stack}"]`);
    else for (let n = 0; n < left; n++) await hands.mustPress(`[data-more="${stack}"]`);
    left -= Math.min(left, count);
  }
  await hands.mustPress('[data-send]');
  if (!isCalled) await hands.pointAt(to.id);
  await hands.look();
  const flies = G.ships.some(({ id, travel }) => id === ships[0].id && travel?.toId === to.id);
  if (!flies) hands.fault(`ships at ${from.name} do not fly to ${to.name}`);
  await hands.press('#mode-bar.show #mode-bar-cancel');
}

/** The stacks of such ships that are parked at the star. */
function findStacks([starId, ...looks]: readonly string[]): { stack: string; count: number }[] {
  const group = document.querySelector(`#panel [data-group="${starId}"]`)?.closest('.fleet-group');
  return [...(group?.querySelectorAll<HTMLElement>('[data-stack]') ?? [])]
    .filter((stack) => looks.includes(stack.querySelector<HTMLElement>('[data-look]')?.dataset.look ?? ''))
    .map((stack) => {
      const several = stack.querySelector('.stack-count')?.textContent?.replace('×', '');
      return { stack: stack.dataset.stack!, count: Number(several ?? 1) };
    });
}

/** Takes what is offered, if he can pay it, and asks those for peace whom he does not want to fight. */
async function talk(hands: Hands): Promise<void> {
  const player = humanPlayer();
  const powers = realPlayers().filter(({ id }) => id !== player.id);
  const offers = powers.filter(({ id }) => (findOffer(id, player.id)?.sum ?? Number.NaN) < player.money / 2);
  const asked = peaceWanted(player).filter(({ id }) => !переговорыЖдать(player.id, id));
  if (!offers.length && !asked.length) return;
  await openTab(hands, 'diplo');
  for (const { id } of offers) await hands.press(`[data-accept="${id}"]`);
  for (const { id } of asked) await hands.press(`[data-peace="${id}"]`);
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
  for (const entry of ['score', 'trade', 'tax', 'log']) {
    await openMenuEntry(hands, entry);
    await hands.read();
  }
}
