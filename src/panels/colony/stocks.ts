/** What a colony eats and what it digs up. */
import { html, type Markup, msg, msgHtml, shownNumber, small, t } from '../../lang';
import { BUILDINGS, RESOURCES, resourceById, starHasOre, starResource } from '../../rules/content';
import {
  canClone,
  canTerraform,
  colonyFoodCap,
  colonyFoodInfo,
  colonyGrowthThreshold,
  colonyMiningLocked,
  colonyResCap,
  colonySurveyLeft,
  type FoodForecast,
  isResearched,
  signed,
  yearsText,
  можноЕщёРазвитие,
} from '../../rules/economy';
import { playerColonies } from '../../rules/state';
import { chip, chipRow } from '../cards';
import { meter, type Tone } from '../panel-parts';
import type { ColonyView } from './own-colony';

/**
 * Keeps the advice short; housing, cloning and terraforming are not counted against it.
 */
const MOST_BUILDINGS_NAMED = 2;

export function stockCards(view: ColonyView): Markup {
  return html`<div class="colony-stocks">${foodCard(view)}${oreCard(view)}</div>`;
}

function foodCard(view: ColonyView): Markup {
  const { colony } = view;
  const food = colonyFoodInfo(colony);
  const cap = colonyFoodCap(colony);
  const isHungry = food.net < 0;
  // Hunger outranks a full population: a colony at its cap that loses food is still red.
  const tone: Tone = isHungry ? 'red' : food.atCap ? 'dim' : 'green';
  return html`<section class="stock-card">
    <header><h4>${t('col.foodHdr')}</h4><span class="tag ${tone}">${msg('col.perYear', signed(food.net))}</span></header>
    ${meter((food.stock / cap) * 100, isHungry ? 'var(--red)' : 'var(--green)')}
    ${chipRow([
      chip(
        html`${t('col.stockFood')} <b>${shownNumber(food.stock, 0)}/${cap}</b>`,
        food.stock >= cap ? 'gold' : undefined,
      ),
      chip(html`${t('col.eatersHdr')} <b>${colony.pop}</b>`),
    ])}
    <p class="${food.yearsToStarve === null ? 'dim' : 'red'}">${foodNote(view, food)}</p>
    ${relief(view, food)}
  </section>`;
}

function foodNote(
  view: ColonyView,
  { yearsToStarve, yearsToGrow, atCap, stock, threshold, net }: FoodForecast,
): string {
  // The worst news comes first: starvation hides the cap, and the cap hides growth. A stock at or
  // below 0 gets the wording for a colony already hungry.
  if (yearsToStarve !== null) {
    return msg(stock <= 0 ? 'col.hungryIn' : 'col.starveIn', { срок: yearsText(yearsToStarve) });
  }
  if (atCap) {
    // With no way left to raise the cap the joined text is empty, and the note ends after the cap.
    const ways = waysToRaiseCap(view).join(', ');
    return t('col.popCap') + (ways && ` ${msg('col.raiseCapWays', { способы: ways })}`);
  }
  if (yearsToGrow === null) return t('col.noGrowth');
  // Plenty of food makes nobody grow up sooner.
  const isPlenty = stock + net * (yearsToGrow - 1) >= threshold;
  // Asks if the food would do a year before growth comes. With stock 40, net 5 and 3 years, 40 + 5
  // * 2 = 50: a threshold of 45 is met, so growth is not waiting for food; at 55 it is.
  return msg(isPlenty ? 'col.fedGrowIn' : 'col.growIn', { срок: yearsText(yearsToGrow) });
}

function waysToRaiseCap({ colony, owner }: ColonyView): string[] {
  const buildings = BUILDINGS.filter(
    ({ id, eff }) => eff.popCap && isResearched(owner, 'building', id) && !colony.buildings.includes(id),
  );
  // Only buildings are cut to two. Housing is then put in front and the other projects behind, so
  // at most five ways are named.
  const ways = buildings.slice(0, MOST_BUILDINGS_NAMED).map(({ name }) => name);
  if (можноЕщёРазвитие(colony, 'houses')) ways.unshift(t('col.housingOption'));
  if (canClone(colony) && можноЕщёРазвитие(colony, 'clone')) ways.push(t('col.cloningOption'));
  if (canTerraform(colony) && можноЕщёРазвитие(colony, 'terra')) ways.push(t('col.terraforming'));
  return ways;
}

/** Whether this colony could feed another one, or be fed. */
function relief({ star, colony }: ColonyView, { net, stock, threshold }: FoodForecast): Markup | false {
  const others = playerColonies(colony.ownerId).filter((other) => other !== star);
  // A surplus means more than growth takes here and a stock below 0 elsewhere; this note wins over
  // the one on imports.
  if (stock > threshold && others.some((other) => other.colony!.foodStock < 0)) {
    return html`<p class="green">${t('col.surplus')}</p>`;
  }
  const isWellFed = (other: (typeof others)[number]) =>
    other.colony!.foodStock > colonyGrowthThreshold(other.colony!);
  // Needs a loss of food here and a colony elsewhere with more than its own growth takes;
  // otherwise the result is false and nothing is drawn.
  return net < 0 && others.some(isWellFed) && html`<p class="blue">${t('col.imported')}</p>`;
}

function oreCard({ star, colony }: ColonyView): Markup {
  const cap = colonyResCap(colony);
  const stores = RESOURCES.map(({ id, icon, name }) => {
    // Rounded down, so 19.9 of 20 reads 19 and is not yet gold. A colony without a record of
    // stores counts as 0.
    const amount = Math.floor(colony.res?.[id] ?? 0);
    return chip(html`${icon} ${name}: <b>${amount}</b>/${cap}`, amount >= cap ? 'gold' : undefined);
  });
  return html`<section class="stock-card">
    <header><h4>${t('col.oreHdr')}</h4>${oreTag({ star, colony })}</header>
    ${chipRow(stores)}
    ${!colonyMiningLocked(colony) && !starHasOre(star) && html`<p class="gold">${t('col.crustEmptyLong')}</p>`}
    <p class="dim">${worldGives()}</p>
  </section>`;
}

function oreTag({ star, colony }: Pick<ColonyView, 'star' | 'colony'>): Markup {
  // The survey is asked first, or the tag would name the ore before it is known.
  if (colonyMiningLocked(colony)) {
    const срок = yearsText(colonySurveyLeft(colony));
    return html`<span class="tag dim">${msg('col.oreUnknown', { срок })}</span>`;
  }
  const ore = resourceById(starResource(star));
  if (!ore) return html`<span class="tag dim">${t('col.oreEmpty')}</span>`;
  const text = msg('col.richIn', { значок: ore.icon, что: small(ore.name) });
  return html`<span class="tag" style="color:${ore.color}">${text}</span>`;
}

function worldGives(): Markup {
  return html`${msgHtml('col.worldGives', { что: html`<b>${t('col.ownOnly')}</b>` })} ${t('yard.resourceNote')}`;
}
