/**
 * How a decent player runs his realm, judged from the party as he sees it: who works at what, what is built and
 * researched, what is sold. Nothing here changes the party.
 */
import {
  type Alloc,
  type Colony,
  colonyGrowthThreshold,
  colonyPopCap,
  empireMorale,
  empireStock,
  estimateColonyOutputs,
  G,
  getStar,
  isResearchable,
  measureBlueprint,
  type Player,
  PRACTICAL_POOL,
  type ProjectKind,
  playerColonies,
  playerShips,
  playerUpkeep,
  queueBlockReason,
  RESOURCES,
  type ResearchItem,
  type ResourceId,
  researchItemKey,
  SPACE_BASE,
  starHasOre,
  допустимыйПроект,
  прибыльЗаГод,
  срокРостаКолонии,
  стоимостьПроекта,
  ценаУскорения,
} from '../../src/rules';
import { designWorth, isFighter } from './mind-fleet';

export interface Project {
  readonly kind: ProjectKind;
  readonly building?: number;
  readonly design?: string;
}

const AUTO_FACTORY = 1;
/** In the order in which they pay. The buildings of a raw material's trade and of defence come by themselves. */
const BUILDINGS_WANTED = [1, 0, 2, 4, 3, 7, 6, 8, 9, 21, 12, 11, 15, 38, SPACE_BASE, 13, 18, 23, 19, 20, 14];
const RESEARCH_WANTED = ['engine:1', 'building:4', 'building:3', 'armor:1', 'hull:6', 'building:6', 'hull:2'];

/** A food store above this may be eaten up instead of farmed. */
const LEAST_STORE = 12;
const STORE_LASTS = 12;
/** From this size on more people are worth less than more work. */
const GROWN_UP = 20;
const SCIENTISTS = 0.25;
const MINERS = 0.25;

const COLONIES_BEFORE_FLEET = 2;
const FIRST_FLEET = 2;
/** The fleet grows with the years, as those of the others do. */
const YEARS_PER_SHIP = 40;
const COLONIES_WANTED = 9;
const MOST_COLONISERS = 3;
const FLEET_SHARE = 0.35;
const BUILDS_ANYTHING_FROM = 310;
const BUILDS_AT_COLONIES_FROM = 160;
const RICH = 610;

const KEPT_FOR_SHIPS = 12;
const LEAST_SALE = 10;
const KEPT_AFTER_RUSH = 250;
const LEAST_RUSH = 40;

export function wantedLabour(colony: Colony): Alloc {
  const { pop, foodStock } = colony;
  const eaten = foodStock > LEAST_STORE ? foodStock / STORE_LASTS : 0;
  const growth = colonyGrowthThreshold(colony) / срокРостаКолонии(colony);
  const surplus = pop >= colonyPopCap(colony) ? -eaten : pop >= GROWN_UP ? -eaten / 2 : growth;
  const alloc: Alloc = { farm: 0, ind: 0, sci: 0, mine: 0 };
  while (alloc.farm < pop && estimateColonyOutputs({ ...colony, alloc }).foodNet < surplus) alloc.farm++;
  const rest = pop - alloc.farm;
  alloc.sci = Math.floor(rest * SCIENTISTS);
  const canMine = colony.traitKnown && starHasOre(getStar(colony.starId));
  alloc.mine = canMine ? Math.min(rest - alloc.sci, Math.round(rest * MINERS)) : 0;
  alloc.ind = rest - alloc.sci - alloc.mine;
  return alloc;
}

/** Content people pay more. */
export function wantedTax(player: Player): number {
  // Debt ruins more than taxes do.
  if (player.money < 0) return 40;
  const morale = empireMorale(player);
  if (morale > 65) return 40;
  return morale > 50 ? 30 : morale > 40 ? 20 : 10;
}

export function nextResearch(player: Player): ResearchItem | undefined {
  const rank = (item: ResearchItem) => {
    const place = RESEARCH_WANTED.indexOf(researchItemKey(item.type, item.id));
    return place < 0 ? RESEARCH_WANTED.length + Number(item.type === 'building') : place;
  };
  const open = PRACTICAL_POOL.filter((item) => isResearchable(player, item));
  return open.sort((a, b) => rank(a) - rank(b) || b.treq - a.treq)[0];
}

/** New worlds come first, a small fleet next, and what is left goes into what there is. */
export function nextProject(colony: Colony, player: Player): Project | null {
  if (colony.queue || !colony.alloc.ind) return null;
  const { money } = player;
  const canPay = (kind: ProjectKind, building?: number, design?: string) =>
    queueBlockReason(colony, kind, building, design) === null &&
    стоимостьПроекта(colony, kind, building, design) <= money;
  const firstOf = (ids: readonly number[]): Project | null => {
    const building = ids.find((id) => !isSecondBase(id, player) && canPay('building', id));
    return building === undefined ? null : { kind: 'building', building };
  };

  const factory = firstOf([AUTO_FACTORY]);
  if (factory) return factory;
  if (colony.pop > colonyPopCap(colony) && canPay('houses')) return { kind: 'houses' };

  const isLeading = money > RICH || strongest(player) === colony;
  if (isLeading) {
    const wish = shipWish(player);
    const design = wish && designFor(colony, player, wish === 'colonizer');
    if (wish && design) return canPay(wish, undefined, design) ? { kind: wish, design } : null;
  }
  if (money > BUILDS_AT_COLONIES_FROM && !isLeading) {
    const basic = firstOf(BUILDINGS_WANTED.slice(0, 5));
    if (basic) return basic;
    if (colony.pop >= colonyPopCap(colony) - 1 && canPay('houses')) return { kind: 'houses' };
  }
  if (money < BUILDS_ANYTHING_FROM) return null;
  return firstOf(BUILDINGS_WANTED) ?? (canPay('trade') ? { kind: 'trade' } : null);
}

/** Money that lies about does what industry is too slow for. */
export function isWorthRushing(colony: Colony, player: Player): boolean {
  const price = ценаУскорения(colony);
  return price > LEAST_RUSH && colony.queue?.kind !== 'trade' && player.money > price + KEPT_AFTER_RUSH;
}

/** Raw materials that no ship will need soon. */
export function goodsToSell(player: Player): { id: ResourceId; count: number }[] {
  const stock = empireStock(player);
  return RESOURCES.map(({ id }) => ({ id, count: stock[id] - KEPT_FOR_SHIPS })).filter(
    ({ count }) => count >= LEAST_SALE,
  );
}

function shipWish(player: Player): 'ship' | 'colonizer' | null {
  const colonies = playerColonies(player.id);
  const ships = playerShips(player.id);
  const fleet = ships.filter(isFighter).length;
  const underway =
    ships.filter(({ colonizer }) => colonizer).length +
    colonies.filter(({ colony }) => colony!.queue?.kind === 'colonizer').length;
  if (colonies.length >= COLONIES_BEFORE_FLEET && fleet < FIRST_FLEET + Math.floor(G.turn / YEARS_PER_SHIP))
    return 'ship';
  const hasRoom = G.galaxy.stars.some(({ ownerId }) => ownerId === null);
  if (hasRoom && colonies.length + underway < COLONIES_WANTED) {
    return underway < MOST_COLONISERS ? 'colonizer' : null;
  }
  const upkeep = playerUpkeep(player);
  return upkeep < FLEET_SHARE * (прибыльЗаГод(player) + upkeep) ? 'ship' : null;
}

function designFor(colony: Colony, player: Player, colonizer: boolean): string | undefined {
  const kind = colonizer ? 'colonizer' : 'ship';
  const worth = (design: (typeof player.blueprints)[number]) => designWorth(measureBlueprint(design)!);
  return player.blueprints
    .filter((design) => Boolean(design.colonizer) === colonizer && (colonizer || design.hullId > 0))
    .filter(({ id }) => допустимыйПроект(colony, kind, null, id))
    .filter(({ id }) => colonizer || queueBlockReason(colony, kind, null, id) === null)
    .sort((a, b) => worth(b) - worth(a))[0]?.id;
}

function strongest(player: Player): Colony {
  const industry = (colony: Colony) => estimateColonyOutputs(colony).ind;
  const colonies = playerColonies(player.id).map(({ colony }) => colony!);
  return colonies.reduce((best, each) => (industry(each) > industry(best) ? each : best));
}

function isSecondBase(building: number, player: Player): boolean {
  if (building !== SPACE_BASE) return false;
  return playerColonies(player.id).some(({ colony }) => colony!.buildings.includes(SPACE_BASE));
}
