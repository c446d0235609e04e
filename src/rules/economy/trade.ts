/** Buying from and selling to the free traders. Money moves at once; bought goods come by transport. */
import { msg, t } from '../../lang';
import { RESOURCES, type ResourceId } from '../content';
import type { Player, Star } from '../state';
import { clamp, dist, G, playerColonies, rnd } from '../state';
import type { MapPoint, MarketView, TradePartner, TradeResult } from './colony-records';
import { addToStore, convoySpeedFor } from './convoys';
import { FREE_TRADERS, marketState, resourceTrend, sellPriceIn, tradePartners } from './market';
import { buyPriceFor, colonyResCap, empireStock } from './shown-figures';

const MAX_ORDER = 1_000_000;
/** Goods appear this far from their colony, and never closer to the edge of the map than the margin. */
const SPAWN_RANGE_MIN = 420;
const SPAWN_RANGE_MAX = 680;
const MAP_MARGIN = 40;

export function tradeBuy(player: Player, partnerId: string, resId: ResourceId, count: number): TradeResult {
  if (!isOrder(resId, count)) return refusal('refuse.tradeCount');
  const partner = findPartner(player, partnerId);
  if (!partner) return refusal('refuse.traderGone');
  const units = unitsOnOffer(player, partner, resId, count);
  if (units <= 0) return refusal('refuse.traderEmpty');
  const цена = Math.ceil(units * buyPriceFor(player, resId));
  if (player.money < цена) {
    return { ok: false, why: msg('refuse.fundsShort', { сумма: цена - Math.floor(player.money) }) };
  }
  const receiver = bestColonyFor(player, resId, true, units);
  if (!receiver) return refusal('refuse.noReceiver');

  player.money -= цена;
  const { запас } = marketState(player);
  запас[resId] = Math.max(0, (запас[resId] ?? 0) - units);
  spawnTradeConvoy(player, null, receiver, resId, units);
  return { ok: true, count: units, цена, партнёр: partner.имя };
}

/** As many as the trader has and one colony can store. Where no colony can, the purchase will be refused. */
export function unitsOnOffer(
  player: Player,
  partner: TradePartner,
  resId: ResourceId,
  count: number,
): number {
  const rooms = playerColonies(player.id).map((star) => roomFor(star, resId));
  return Math.min(count, partner.запас[resId], Math.max(0, ...rooms) || count);
}

export function tradeSell(player: Player, partnerId: string, resId: ResourceId, count: number): TradeResult {
  if (!isOrder(resId, count)) return refusal('refuse.tradeCount');
  const partner = findPartner(player, partnerId);
  if (!partner) return refusal('refuse.traderGone');
  const units = Math.min(count, empireStock(player)[resId]);
  if (units <= 0) return refusal('refuse.nothingToSell');

  takeFromStores(player, resId, units);
  const выручка = sellUnits(marketState(player), player, resId, units);
  player.money += выручка;
  return { ok: true, count: units, выручка, партнёр: partner.имя };
}

/** What the free traders will pay for so many units today. */
export function saleProceeds(player: Player, resId: ResourceId, units: number): number {
  const market = marketState(player);
  const copy = { ...market, запас: { ...market.запас }, затоваривание: { ...market.затоваривание } };
  return sellUnits(copy, player, resId, units);
}

/** A trade as an order brings it. There is only one trader, so an order names none. */
export function tradeResource(
  player: Player,
  resource: string,
  amount: number,
  way: 'buy' | 'sell',
): TradeResult {
  const trade = way === 'buy' ? tradeBuy : tradeSell;
  return trade(player, FREE_TRADERS, resource as ResourceId, amount);
}

/**
 * The power's colony with the most of a raw material, to give some, or with the least, to receive some: what is on its
 * way there counts, and it has room for so many units more.
 */
export function bestColonyFor(
  player: Player,
  resId: ResourceId,
  receive: boolean,
  units = 0,
): Star | undefined {
  if (!receive) return fullestFirst(player, resId)[0];
  return playerColonies(player.id)
    .filter((star) => roomFor(star, resId) >= units)
    .sort((a, b) => heldAndDue(a, resId) - heldAndDue(b, resId))[0];
}

/** Sends bought goods to a colony: from a star, or out of empty space when `from` is none. */
export function spawnTradeConvoy(
  player: Player,
  from: Star | null | undefined,
  to: Star | null | undefined,
  resId: ResourceId,
  count: number,
): void {
  if (!to) return;
  const fromPoint = from ? null : emptySpaceNear(to);
  const length = dist(from ?? fromPoint!, to);
  if (!(length > 0 && Number.isFinite(length))) {
    // At a colony in the corner of the map the margin can put the start on the colony itself: no trip, but paid goods.
    if (to.colony) addToStore(to.colony, resId, count);
    return;
  }
  G.convoyShips ??= [];
  G.convoyShips.push({
    ownerId: player.id,
    fromId: from?.id ?? null,
    fromPoint,
    toId: to.id,
    cargo: 0,
    resId,
    resAmount: count,
    trade: true,
    dist: length,
    progress: 0,
    phase: 'out',
    speed: convoySpeedFor(player),
  });
}

function isOrder(resId: ResourceId, count: number): boolean {
  return (
    Number.isSafeInteger(count) &&
    count >= 1 &&
    count <= MAX_ORDER &&
    RESOURCES.some(({ id }) => id === resId)
  );
}

function refusal(key: string): TradeResult {
  return { ok: false, why: t(key) };
}

function findPartner(player: Player, partnerId: string): TradePartner | undefined {
  return tradePartners(player).find(({ id }) => id === String(partnerId));
}

/** Whole units that the colony's store can still take in. */
function roomFor(star: Star, resId: ResourceId): number {
  return Math.max(0, Math.floor(colonyResCap(star.colony!) - heldAndDue(star, resId)));
}

function heldAndDue(star: Star, resId: ResourceId): number {
  const goods = (G.convoyShips ?? []).filter(
    (convoy) => convoy.trade && convoy.resId === resId && convoy.toId === star.id,
  );
  return goods.reduce((sum, { resAmount = 0 }) => sum + resAmount, held(star, resId));
}

function held({ colony }: Star, resId: ResourceId): number {
  return colony?.res?.[resId] ?? 0;
}

/** Equal stores keep the galaxy's order. */
function fullestFirst(player: Player, resId: ResourceId): Star[] {
  return playerColonies(player.id).sort((a, b) => held(b, resId) - held(a, resId));
}

function takeFromStores(player: Player, resId: ResourceId, units: number): void {
  let left = units;
  for (const { colony } of fullestFirst(player, resId)) {
    const taken = Math.min(colony?.res?.[resId] ?? 0, left);
    if (!colony || taken <= 0) return;
    colony.res[resId] -= taken;
    left -= taken;
  }
}

/** Each unit sold fills the market and lowers the price of the next. */
function sellUnits(view: MarketView, player: Player, resId: ResourceId, units: number): number {
  const trend = resourceTrend(resId);
  const buyPrice = buyPriceFor(player, resId);
  let takings = 0;
  for (let sold = 0; sold < units; sold++) {
    takings += sellPriceIn(view, resId, trend, buyPrice);
    view.затоваривание[resId] = (view.затоваривание[resId] ?? 0) + 1;
    view.запас[resId] = Math.min(view.предел, (view.запас[resId] ?? 0) + 1);
  }
  return Math.floor(takings);
}

function emptySpaceNear(star: Star): MapPoint {
  const angle = rnd(0, 2 * Math.PI);
  const range = rnd(SPAWN_RANGE_MIN, SPAWN_RANGE_MAX);
  const { w, h } = G.galaxy;
  return {
    x: clamp(star.x + Math.cos(angle) * range, MAP_MARGIN, w - MAP_MARGIN),
    y: clamp(star.y + Math.sin(angle) * range, MAP_MARGIN, h - MAP_MARGIN),
  };
}
