/** Small figures of colonies and powers: a panel that shows one promises what the year step does. */

import { fixedNumber, t } from '../../lang';
import {
  ECONOMY_V2,
  FOOD_RELIEF_PRICE,
  RES_STORE_BASE,
  RESOURCES,
  type ResourceId,
  TRADE_SWING,
  ПРИБАВКА_ТЕРРАФОРМА,
} from '../content';
import { dist, G, playerColonies } from '../state';
import type { Colony, Player, Seat, Star } from '../state/party-records';
import { colonySpecEff } from './colony-calling';
import {
  buildingEff,
  type ColonyOutput,
  colonyPopCap,
  economyOutputV2,
  marketState,
  type Resources,
  resourceTrend,
} from './index';

const CONVOY_LIMIT = 3;
const SURVEY_YEARS_COLONY = 6;
const LEAST_GROWTH_YEARS = 6;
const LEAST_TRADER_PRICE = 3;
/** Map units that make one unit of food relief dearer by a credit. */
const RELIEF_DISTANCE = 22;

/** Whether new people of this seat's colonies are put to work by themselves. */
export function автонаймВключён(seat: Seat): boolean {
  return G.autoStaffМеста?.[seat] ?? G.autoStaff !== false;
}

/** Whether this seat's well-fed colonies send food to its hungry ones. */
export function areConvoysOn(seat: Seat): boolean {
  return G.convoysBySeat?.[seat] ?? G.convoys !== false;
}

/** How many convoys food relief may keep under way for this seat; 0 means no limit. */
export function пределКонвоев(seat: Seat): number {
  return G.convoyLimitМеста?.[seat] ?? G.convoyLimit ?? CONVOY_LIMIT;
}

export function moraleEfficiency(morale: number): number {
  return 0.7 + (morale / 100) * 0.6;
}

/** Only the raw materials the colony is short of, with the amounts it lacks. */
export function missingResources(colony: Colony, need: Partial<Resources>): Partial<Resources> {
  const missing: Partial<Resources> = {};
  for (const { id } of RESOURCES) {
    const short = (need[id] ?? 0) - (colony.res?.[id] ?? 0);
    if (short > 0) missing[id] = short;
  }
  return missing;
}

/** The raw materials in all stores of the power. */
export function empireStock(player: Player): Resources {
  const sum: Resources = { metal: 0, crystal: 0, gas: 0 };
  for (const { colony } of playerColonies(player.id)) {
    for (const { id } of RESOURCES) sum[id] += colony!.res?.[id] ?? 0;
  }
  for (const { id } of RESOURCES) sum[id] = Math.floor(sum[id]);
  return sum;
}

/** What the free traders ask from this power for one unit today. */
export function buyPriceFor(player: Player, resourceId: ResourceId): number {
  const price = marketState(player).купить * (1 + resourceTrend(resourceId) * TRADE_SWING);
  return Math.max(LEAST_TRADER_PRICE, Math.round(price));
}

export function colonyResCap(colony: Colony): number {
  return Math.round(
    RES_STORE_BASE * (1 + buildingEff(colony, 'resStore') + colonySpecEff(colony, 'resStore')),
  );
}

/** Nothing can be mined while the world's depths are unknown. */
export function colonyMiningLocked(colony: Colony): boolean {
  return !colony.traitKnown;
}

export function colonySurveyLeft(colony: Colony): number {
  return Math.max(0, SURVEY_YEARS_COLONY - (colony.surveyYears ?? 0));
}

/** The population cap the colony would have after so many terraforming levels. */
export function прогнозТерраформа(colony: Colony, steps?: number): number {
  const forecast: Colony = { ...colony };
  for (let step = 0; step < (steps || 1); step++) {
    forecast.popMax = Math.round(forecast.popMax * ПРИБАВКА_ТЕРРАФОРМА);
  }
  return colonyPopCap(forecast);
}

/** Years between two new inhabitants. */
export function срокРостаКолонии(colony: Colony): number {
  const years =
    (ECONOMY_V2.growthBase + ECONOMY_V2.growthPopStep * colony.pop) /
    (1 + buildingEff(colony, 'growthBoost'));
  return Math.max(LEAST_GROWTH_YEARS, Math.ceil(years));
}

export function estimateColonyOutputs(colony: Colony): ColonyOutput {
  return economyOutputV2(colony);
}

/** Work still to do on the running job. */
export function queueCostRemaining(colony: Colony): number {
  if (!colony.queue) return 0;
  return Math.max(0, (colony.queue.work ?? colony.queue.cost) - (colony.stock || 0));
}

/** The average morale of the power's people. */
export function empireMorale(player: Player): number {
  let people = 0;
  let sum = 0;
  for (const { colony } of playerColonies(player.id)) {
    people += colony!.pop;
    sum += colony!.morale * colony!.pop;
  }
  return people > 0 ? sum / people : 100;
}

/** The price of bringing one unit of food from star to star. */
export function foodReliefPrice(from: Star, to: Star): number {
  return FOOD_RELIEF_PRICE + dist(from, to) / RELIEF_DISTANCE;
}

export function popUnit(): string {
  return t('unit.mlnShort');
}

/** With its sign and one digit, as balances are shown in every place. */
export function signed(balance: number): { readonly знак: string; readonly n: string } {
  const n = Math.round(balance * 10) / 10;
  return { знак: n < 0 ? '−' : '+', n: fixedNumber(Math.abs(n)) };
}
