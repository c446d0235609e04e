/** Everything one colony can put into its construction queue, in three sections. */
import { действия } from '../../client/actions';
import { UI } from '../../client/interface-state';
import { isLinkLost } from '../../client/lost-link';
import { neighbours } from '../../client/rooms';
import { bcatIcon } from '../../hud/drawn-icons';
import { значокПостройки } from '../../hud/icon-choice';
import { shipIcon } from '../../hud/model-icons';
import { html, type Markup, t } from '../../lang';
import { BCAT, BUILDINGS, type BuildingCategory, type BuildingType } from '../../rules/content';
import {
  isDevelopment,
  isResearched,
  MAX_WAITING,
  type ProjectKind,
  type ProjectWork,
  queueBlockReason,
  yearsText,
  можноЕщёРазвитие,
} from '../../rules/economy';
import { host } from '../../rules/host';
import type { Colony, StarId } from '../../rules/state';
import { chip, chipRow, emptyHint, itemCard } from '../cards';
import { wirePresses } from '../controls';
import { buildingEffectPreview, LEAST_INDUSTRY } from './colony-summary';
import { colonizerCards, lockedDesigns, lockTag, shipCards, sortedDesigns } from './design-cards';
import { developmentCards, openDevelopments } from './development-cards';
import { type ColonyControls, type ColonyView, colonyView, type OwnColony, ownColonyAt } from './own-colony';

/**
 * These keys are also what UI.buildTab stores, and two of them double as project kinds when an
 * order is placed.
 */
export type BuildTabKey = 'build' | 'ship' | 'colonizer';

export interface BuildChoiceTab {
  readonly key: BuildTabKey;
  readonly label: string;
  /** What can be ordered there, whether or not it can be paid. */
  readonly count: number;
}

export interface BuildChoice {
  readonly вкладки: readonly BuildChoiceTab[];
  readonly поумолчанию: BuildTabKey;
  readonly тело: (key: BuildTabKey) => Markup;
  readonly обработчики: (controls: ColonyControls) => void;
}

const SOON_SHOWN = 4;
const JOINT = ' · ';

/**
 * The last resort when an order fails and queueBlockReason has nothing to say.
 */
const NO_FUNDS: Readonly<Record<ProjectKind, string>> = {
  building: 'err.noFundsBuild',
  houses: 'err.noFunds',
  trade: 'err.noFunds',
  clone: 'err.noFunds',
  terra: 'err.noFundsTerraform',
  ship: 'err.noFundsShip',
  colonizer: 'err.noFundsColoniser',
};

/** What the colony's construction page shows and wires; nothing for a star without an own colony. */
export function openBuildPicker(starId: StarId): BuildChoice | null {
  const own = ownColonyAt(starId);
  if (!own) return null;
  // The three lists are taken once, when the page is opened, and the tab counts come from them. A
  // changed queue or new research shows after the picker is opened again.
  const buildings = availableBuildings(own);
  const ships = sortedDesigns(own.owner, false);
  const colonizers = sortedDesigns(own.owner, true);
  // The view is handed in on each call, so money and pace are fresh even though the lists are not.
  const bodies: Readonly<Record<BuildTabKey, (view: ColonyView) => Markup>> = {
    build: (view) => buildingsBody(view, buildings),
    ship: (view) => html`${shipCards(view, ships)}${lockedDesigns(own.owner)}`,
    colonizer: (view) => colonizerCards(view, colonizers),
  };
  // The default is the first section with something in it, in the order buildings, ships,
  // colonisers; the last one is taken even when empty.
  return {
    вкладки: [
      { key: 'build', label: t('build.buildings'), count: buildings.length + openDevelopments(own.colony) },
      { key: 'ship', label: t('build.ships'), count: ships.length },
      { key: 'colonizer', label: t('build.colonisers'), count: colonizers.length },
    ],
    поумолчанию: buildings.length ? 'build' : ships.length ? 'ship' : 'colonizer',
    тело: (key) => bodies[key](colonyView(own)),
    обработчики: wireCards,
  };
}

export function значокРазделаСтройки(ключ: BuildTabKey): Markup {
  if (ключ === 'build') return bcatIcon('FARM', 26);
  return ключ === 'ship' ? shipIcon(2, false, 28) : shipIcon(5, true, 28);
}

/** How long a project takes at the colony's present pace. The price alone would promise ships three times as soon. */
export function buildEtaText(
  { year, colony }: Pick<ColonyView, 'year' | 'colony'>,
  project: ProjectWork | null,
): string {
  // A strike is told before a lack of workers, as both may hold at once.
  if (colony.strikeYears > 0) return t('col.onStrike');
  // Also keeps an industry near zero out of the division below.
  if (year.ind < LEAST_INDUSTRY || !project) return t('build.noWorkers');
  // The longest of three counts: one year, the project's minimum, and the work at this pace
  // rounded up. Work of 100 at an industry of 30 takes 4 years, but 6 if the minimum is 6.
  return `~${yearsText(Math.max(1, project.minYears, Math.ceil(project.work / year.ind)))}`;
}

export function timeChip(view: Pick<ColonyView, 'year' | 'colony'>, project: ProjectWork | null): Markup {
  return chip(`⏳ ${buildEtaText(view, project)}`);
}

/**
 * Money equal to the price is enough, the same test that makes a building card pressable.
 */
export function priceTag(price: number, money: number): Markup {
  return html`<span class="tag ${money >= price ? 'gold' : 'red'}">💰 ${price}</span>`;
}

/**
 * Ties presses to orders. Each handler is named after the data attribute on its card, such as
 * data-build, and receives its value as text, so building ids are turned back into numbers while
 * designs keep their text ids.
 */
function wireCards({ root, signal, own, redraw }: ColonyControls): void {
  const order = (kind: ProjectKind, refId?: number, blueprintId?: string) => {
    // The colony is asked for at the press, not when the page was wired, since it may have changed
    // or been lost in between.
    const found = own();
    // A lost link or a refusal leaves the page as it is. If the colony is gone, nothing is ordered
    // but the page is still redrawn.
    if (isLinkLost() || (found && refuse(found.colony, kind, refId, blueprintId))) return;
    // The last thing of a section may be ordered: the next press must not meet another section.
    UI.buildTab = kind === 'ship' || kind === 'colonizer' ? kind : 'build';
    redraw();
  };
  wirePresses(root, signal, {
    v(key) {
      UI.buildTab = key as BuildTabKey;
      redraw();
    },
    build: (id) => order('building', Number(id)),
    ship: (id) => order('ship', undefined, id),
    colonizer: (id) => order('colonizer', undefined, id),
    houses: () => order('houses'),
    trade: () => order('trade'),
    terra: () => order('terra'),
    clone: () => order('clone'),
  });
}

/** Orders a project, or says why not. Answers whether it was refused. */
function refuse(colony: Colony, kind: ProjectKind, refId?: number, blueprintId?: string): boolean {
  // Null means that the project was ordered, any text that it was refused.
  const reason = orderOrReason(colony, kind, refId, blueprintId);
  if (reason) neighbours.showToast?.(reason);
  return reason !== null;
}

/**
 * Not a mere check: it places the order itself, so call it once per press. The level and queue
 * limits come first; only when startQueue then declines is the cause looked up.
 */
function orderOrReason(
  colony: Colony,
  kind: ProjectKind,
  refId?: number,
  blueprintId?: string,
): string | null {
  if (isDevelopment(kind) && !можноЕщёРазвитие(colony, kind)) {
    host.звук?.('denied');
    return t('err.levelMax');
  }
  // The limit counts waiting projects and not the one in work, so MAX_WAITING + 1 can stand in
  // all.
  if (colony.queue && colony.queued.length >= MAX_WAITING) return t('err.queueFull');
  if (действия.startQueue(colony, kind, refId, blueprintId)) return null;
  return queueBlockReason(colony, kind, refId, blueprintId) ?? t(NO_FUNDS[kind]);
}

function availableBuildings({ colony, owner }: OwnColony): BuildingType[] {
  // The job in work and the waiting ones together. Other kinds are dropped first, since their
  // refId doesn't name a building.
  const ordered = [colony.queue, ...(colony.queued ?? [])]
    .filter((project) => project?.kind === 'building')
    .map((project) => project!.refId);
  // Offers what is researched, not yet standing and not already ordered. The filter makes a new
  // array, so the sort leaves the shared table in its order.
  return BUILDINGS.filter(
    ({ id }) =>
      isResearched(owner, 'building', id) && !colony.buildings.includes(id) && !ordered.includes(id),
  ).sort((a, b) => a.treq - b.treq || a.cost - b.cost);
}

function buildingsBody(view: ColonyView, available: readonly BuildingType[]): Markup {
  const { colony, owner } = view;
  // The nearest research comes first, because just the first SOON_SHOWN of these are shown.
  const soon = BUILDINGS.filter(
    ({ id }) => !isResearched(owner, 'building', id) && !colony.buildings.includes(id),
  ).sort((a, b) => a.treq - b.treq);
  // A set keeps the order of first appearance, so the category with the earliest research
  // requirement leads.
  const categories = [...new Set(available.map(({ cat }) => cat))];
  const soonTitle = t(available.length ? 'sci.soonFuture' : 'build.soon');
  return html`${developmentCards(view)}
    ${!available.length && emptyHint(t('col.allBuilt'))}
    ${categories.map((cat) => categoryCards(view, cat, available))}
    ${
      soon.length > 0 &&
      html`<h3 class="section-title dim">${soonTitle}</h3>${soon.slice(0, SOON_SHOWN).map((building) => futureCard(view, building))}`
    }`;
}

function categoryCards(view: ColonyView, cat: BuildingCategory, available: readonly BuildingType[]): Markup {
  const { label, color } = BCAT[cat];
  return html`<h3 class="section-title" style="color:${color}">${label}</h3>
    ${available.filter((building) => building.cat === cat).map((building) => buildingCard(view, building))}`;
}

function buildingCard(view: ColonyView, building: BuildingType): Markup {
  const { id, name, cost, desc } = building;
  const { money } = view.owner;
  const preview = buildingEffectPreview(view.colony, building);
  // Without enough money the card gets no press mark, so its title is plain text and no button.
  return itemCard({
    icon: значокПостройки(building, 24),
    title: name,
    side: priceTag(cost, money),
    press: money >= cost && html`data-build="${id}"`,
    isDimmed: money < cost,
    body: html`<p class="dim">${desc}</p>
      ${preview && html`<p class="green">${priced(preview)}</p>`}
      ${chipRow([timeChip(view, building)])}`,
  });
}

/** What the building costs each year stands among its gains. */
function priced(preview: string): Markup {
  // Looks for the true minus sign, not the hyphen on the keyboard, so the preview must write its
  // costs with that sign. In "+2 · −1" the second piece turns red, and the joint is put back
  // before each piece but the first.
  const pieces = preview
    .split(JOINT)
    .map((piece) => (piece.includes('−') ? html`<span class="red">${piece}</span>` : piece));
  return html`${pieces.map((piece, i) => html`${i > 0 && JOINT}${piece}`)}`;
}

/**
 * Has no press mark, so it can't be ordered; the lock tag stands where the price would be.
 */
function futureCard({ owner }: ColonyView, building: BuildingType): Markup {
  return itemCard({
    icon: значокПостройки(building, 20),
    title: building.name,
    side: lockTag(owner, building.treq),
    isDimmed: true,
    body: html`<p class="dim">${building.desc}</p>`,
  });
}
