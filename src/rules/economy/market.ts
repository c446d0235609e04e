/**
 * The free traders: one market for the whole galaxy. Its prices and stocks depend on the asking power's bloc, and it
 * restocks when somebody looks at it.
 */
import { msg, t } from '../../lang';
import {
  RESOURCES,
  type ResourceId,
  TRADE_BUY_STRONG,
  TRADE_BUY_WEAK,
  TRADE_DRIFT_YEARS,
  TRADE_GLUT_LIMIT,
  TRADE_RESTOCK_YEARS,
  TRADE_SELL_STRONG,
  TRADE_SELL_WEAK,
  TRADE_STOCK_BASE,
  TRADE_STOCK_STRONG,
  TRADE_SWING,
} from '../content';
import { diploState, haveMet } from '../fleet';
import type { Player } from '../state';
import { clamp, G } from '../state';
import type { Market, MarketView, TradePartner, TrendLabel } from './colony-records';
import { buyPriceFor } from './shown-figures';

/** The only trade partner's id. */
export const FREE_TRADERS = 'free';

/** Share of a full store that returns in `TRADE_RESTOCK_YEARS`. */
const RESTOCK_SHARE = 0.25;
const GLUT_DECAY = 0.5;
/** A glut never lowers a price by more than this share. */
const MAX_GLUT = 0.65;
/** Nothing is bought back for more than this share of today's selling price. */
const BUYBACK_SHARE = 0.6;

/** Share of all colonies held by the power and by those it has met and is at peace with. */
export function blocPower(player: Player): number {
  const inBloc = G.players.map(
    ({ id, isPirate }) =>
      id === player.id || (!isPirate && haveMet(player.id, id) && diploState(player.id, id) === 'peace'),
  );
  let all = 0;
  let own = 0;
  for (const { colony, ownerId } of G.galaxy.stars) {
    if (!colony || ownerId == null) continue;
    all++;
    if (inBloc[ownerId]) own++;
  }
  return clamp(own / Math.max(1, all), 0, 1);
}

export function marketState(player: Player): MarketView {
  G.market ??= { stock: {}, lastTurn: G.turn, glut: {} };
  const { market } = G;
  const сила = blocPower(player);
  const предел = Math.round(TRADE_STOCK_BASE + (TRADE_STOCK_STRONG - TRADE_STOCK_BASE) * сила);
  restock(market, предел);
  return {
    сила,
    предел,
    купить: Math.round(TRADE_BUY_WEAK + (TRADE_BUY_STRONG - TRADE_BUY_WEAK) * сила),
    продать: Math.round(TRADE_SELL_WEAK + (TRADE_SELL_STRONG - TRADE_SELL_WEAK) * сила),
    запас: market.stock,
    затоваривание: market.glut,
  };
}

/** This year's price wave of a raw material, from −1 (cheap) to 1 (dear). */
export function resourceTrend(resId: ResourceId): number {
  const phase = (RESOURCES.findIndex(({ id }) => id === resId) * 2 * Math.PI) / 3;
  const years = (G.turn * 2 * Math.PI) / TRADE_DRIFT_YEARS;
  const slow = Math.sin(years + phase);
  const fast = 0.35 * Math.sin(years / 0.37 + 1.7 * phase);
  return clamp((slow + fast) / 1.35, -1, 1);
}

export function trendLabel(v: number): TrendLabel {
  if (v > 0.45) return { знак: '▲▲', текст: t('trend.pricey'), цвет: '#ff7b7b' };
  if (v > 0.15) return { знак: '▲', текст: t('trend.rising'), цвет: '#e8a24d' };
  if (v < -0.45) return { знак: '▼▼', текст: t('trend.cheap'), цвет: '#6fe08a' };
  if (v < -0.15) return { знак: '▼', текст: t('trend.falling'), цвет: '#a5e88a' };
  return { знак: '—', текст: t('trend.steady'), цвет: '#8fa0bd' };
}

/** Credits the traders pay for one unit now. */
export function sellPriceFor(player: Player, resId: ResourceId): number {
  return sellPriceIn(marketState(player), resId, resourceTrend(resId), buyPriceFor(player, resId));
}

/** The same in a market already looked at, for callers that sell unit by unit. */
export function sellPriceIn(view: MarketView, resId: ResourceId, trend: number, buyPrice: number): number {
  const glut = (view.затоваривание[resId] ?? 0) / Math.max(1, view.предел * TRADE_GLUT_LIMIT);
  const price = view.продать * (1 + trend * TRADE_SWING) * (1 - clamp(glut, 0, MAX_GLUT));
  return Math.max(1, Math.min(Math.floor(buyPrice * BUYBACK_SHARE), Math.round(price)));
}

/** Always one partner: the free traders. */
export function tradePartners(player: Player): TradePartner[] {
  const { сила, купить, продать, запас } = marketState(player);
  const strength = сила > 0.55 ? 'blocStrong' : сила > 0.3 ? 'blocMid' : 'blocWeak';
  return [
    {
      id: FREE_TRADERS,
      имя: t('trade.freeTradersName'),
      цвет: '#9aa4b8',
      свои: false,
      купить,
      продать,
      запас: {
        metal: Math.floor(запас.metal ?? 0),
        crystal: Math.floor(запас.crystal ?? 0),
        gas: Math.floor(запас.gas ?? 0),
      },
      примечание: msg(`trade.${strength}`, { n: Math.round(сила * 100) }),
    },
  ];
}

function restock(market: Market, limit: number): void {
  const years = Math.max(0, G.turn - (market.lastTurn || G.turn));
  const refill = (limit * RESTOCK_SHARE * years) / TRADE_RESTOCK_YEARS;
  for (const { id } of RESOURCES) {
    const stock = market.stock[id] ?? limit;
    market.stock[id] = years > 0 ? Math.min(limit, stock + refill) : stock;
    if (years > 0) market.glut[id] = Math.max(0, (market.glut[id] ?? 0) - GLUT_DECAY * refill);
  }
  if (years > 0) market.lastTurn = G.turn;
}
