/** The realm's raw materials as one store, and the free traders' market beside it. */
import { действия } from '../../client/actions';
import { UI } from '../../client/interface-state';
import { showToast } from '../../hud/toasts';
import { countedText, html, type Markup, type MarkupValue, msg, plural, t } from '../../lang';
import { RESOURCES, type ResourceId, type ResourceType } from '../../rules/content';
import {
  buyPriceFor,
  empireStock,
  marketState,
  type Resources,
  resourceTrend,
  saleProceeds,
  sellPriceFor,
  type TradePartner,
  type TradeResult,
  tradePartners,
  trendLabel,
  unitsOnOffer,
} from '../../rules/economy';
import { atWar, haveMet } from '../../rules/fleet';
import { humanPlayer, type Player } from '../../rules/state';
import { realPlayers } from '../../rules/threats';
import { itemCard } from '../cards';
import { wirePresses } from '../controls';
import { choiceRow, meter } from '../panel-parts';
import { openPanel } from '../sliding-panel';

/**
 * Keys are text because the row compares them with the chosen lot turned into text; a press turns
 * the key back into a number.
 */
const LOTS = ['1', '5', '10', '25'].map((key) => ({ key, label: key }));
/** A store that fills its bar, unless it holds more. */
const FULL_STORE = 60;

/**
 * Stock, market and partner are read once per drawing and handed to the cards, so that all of them
 * show the same moment. The first partner is the one shown, and it must exist, as the cards read
 * its fields unchecked.
 */
export function openTradePanel(): void {
  const player = humanPlayer();
  const stock = empireStock(player);
  const { сила } = marketState(player);
  const [partner] = tradePartners(player);
  const body = html`
    <h3 class="section-title">${t('trade.stores')}</h3>
    <p class="panel-note dim">${t('trade.storesSub')}</p>
    <div class="stores">${RESOURCES.map((resource) => storeTile(resource, stock[resource.id]))}</div>
    <h3 class="section-title">${t('trade.market')}</h3>
    ${marketCard(partner, сила)}
    ${RESOURCES.map((resource) => resourceCard(player, partner, resource, stock))}
    ${footnote(player)}`;
  openPanel(t('panel.trade'), body, { key: 'trade', wire: wireTrade, redraw: openTradePanel });
}

function wireTrade(root: HTMLElement, signal: AbortSignal): void {
  // Player and partner are looked up at the moment of the press, not kept from the drawing. The
  // partner must be picked as in openTradePanel, the first of the list, or the deal would go to
  // another one than the card shows.
  const trade = (way: 'buy' | 'sell') => (resource: string) => {
    const player = humanPlayer();
    const [{ id }] = tradePartners(player);
    const act = way === 'buy' ? действия.tradeBuy : действия.tradeSell;
    // The whole chosen lot is asked for, even where the button names fewer units; the toast then
    // reports the count from the result. Redrawing comes after the deal, so that stores and prices
    // on the cards include it.
    showToast(answer(act(player, id, resource as ResourceId, UI.tradeLot)));
    openTradePanel();
  };
  wirePresses(root, signal, {
    lot(size) {
      UI.tradeLot = Number(size);
      openTradePanel();
    },
    buy: trade('buy'),
    sell: trade('sell'),
  });
}

function answer(result: TradeResult): string {
  if (!result.ok) return result.why;
  const { count, цена, выручка } = result;
  // A purchase is told from a sale by whether a cost is present. The test is against undefined, so
  // a purchase at a cost of 0 would still read as bought.
  if (цена !== undefined) return msg('trade.bought', { сколько: count, сумма: цена });
  return msg('trade.sold', { сколько: count, сумма: выручка });
}

function storeTile({ icon, name, color }: ResourceType, held: number): Markup {
  // The bar is measured against 60 units or the store itself, whichever is larger: 30 held fills
  // 50%, 90 held fills 100%. An empty store gives 0 of 60, so nothing is ever divided by zero.
  return html`<div class="tile store" style="--power:${color}">
    <span class="power store-icon">${icon}</span><b>${held}</b><small>${name}</small>
    ${meter(Math.round((held / Math.max(held, FULL_STORE)) * 100), color)}
  </div>`;
}

function marketCard({ имя, купить, продать, примечание }: TradePartner, bloc: number): Markup {
  // The bloc's influence comes as a fraction: 0.35 fills the bar to 35% and is written as 35%
  // below it.
  const share = Math.round(bloc * 100);
  return itemCard({
    title: имя,
    side: html`<span class="small dim">${t('trade.usually')} <b class="gold">₡${купить}</b>
      · ${t('trade.buyIn')} <b class="green">₡${продать}</b></span>`,
    body: html`<p class="small">${примечание}</p>
      <p class="small faint">${t('trade.pricesMove')}</p>
      ${meter(share, 'var(--blue)')}
      <p class="small dim">${t('trade.blocInfluence')} <b>${share}%</b> ${t('trade.blocSub')}</p>
      <div class="lot-row"><span class="small dim">${t('trade.lotShort')}</span>
        ${choiceRow('lot', t('trade.lotShort'), LOTS, String(UI.tradeLot))}</div>`,
  });
}

function resourceCard(
  player: Player,
  partner: TradePartner,
  resource: ResourceType,
  stock: Resources,
): Markup {
  const { id, icon, name, color } = resource;
  const ours = stock[id];
  const theirs = partner.запас[id];
  const price = buyPriceFor(player, id);
  const payment = sellPriceFor(player, id);
  const trend = trendLabel(resourceTrend(id));
  // What can be bought may be less than the chosen lot, and a sale is capped by what the realm
  // holds: a lot of 25 with 10 in store sells 10.
  const bought = unitsOnOffer(player, partner, id, UI.tradeLot);
  const sold = Math.min(UI.tradeLot, ours);
  // The total is rounded up, not the price of a unit: 3 units at 1.5 make 4.5 and cost 5. Buying
  // is open only if the partner holds at least one unit and the player has this much money. Where
  // the count is 0, the label names the chosen lot instead.
  const cost = Math.ceil(bought * price);
  return itemCard({
    title: html`<span style="color:${color}">${icon} ${name}</span>`,
    side: html`<span class="small" style="color:${trend.цвет}">${trend.знак} ${trend.текст}</span>`,
    body: html`<p class="price-line small dim">
        <span>${t('trade.purchaseLine')} <b class="gold">₡${price}</b> ${t('trade.perUnitSuffix')}
          · ${t('trade.buyIn')} <b class="green">₡${payment}</b></span>
        <span>${t('trade.ours')} <b>${ours}</b> · ${t('trade.theirs')} <b class="${theirs < 1 && 'red'}">${theirs}</b></span>
      </p>
      ${
        payment < partner.продать &&
        html`<p class="small gold">${msg('trade.glutLine', { сейчас: payment, обычно: partner.продать })}</p>`
      }
      ${theirs < 1 && html`<p class="small red">${t('trade.empty')}</p>`}
      <div class="card-buttons">
        ${dealButton('buy', id, theirs >= 1 && player.money >= cost, msg('trade.buyLine', { n: bought || UI.tradeLot, сумма: cost }))}
        ${dealButton('sell', id, ours >= 1, msg('trade.sellLine', { n: sold || UI.tradeLot, сумма: saleProceeds(player, id, sold) }))}
      </div>`,
  });
}

/**
 * The way becomes part of the attribute name, data-buy or data-sell, which must match the keys in
 * wireTrade. A closed button loses its colour class as well as being disabled.
 */
function dealButton(way: 'buy' | 'sell', resource: ResourceId, isOpen: boolean, label: string): Markup {
  const look = isOpen && (way === 'buy' ? 'btn-primary' : 'btn-gold');
  return html`<button type="button" class="btn btn-small ${look}" data-${way}="${resource}" ${!isOpen && html`disabled`}>${label}</button>`;
}

/** Who stands outside the bloc that sets the prices. */
function footnote({ id: me }: Player): Markup {
  const others = realPlayers().filter(({ id, alive }) => alive && id !== me);
  // War is counted only among powers already met, and the unmet are counted apart, so no power is
  // in both numbers.
  const enemies = others.filter(({ id }) => haveMet(me, id) && atWar(me, id)).length;
  const unmet = others.filter(({ id }) => !haveMet(me, id)).length;
  const державы = plural(enemies, t('diplo.power1'), t('diplo.power2'), t('diplo.power2'));
  const lines: MarkupValue[] = [
    `${t('trade.powerSets')} ${t('trade.blocNote')}`,
    enemies > 0 &&
      html`<br><b>${msg('trade.withPowers', { n: enemies, державы })}</b> ${t('trade.noTreatyTail')}`,
    unmet > 0 && html`<br>${countedText('trade.notMet', unmet, { n: unmet })}`,
  ];
  return html`<p class="panel-note dim">${lines}</p>`;
}
