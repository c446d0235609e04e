/**
 * What a colony yields in a year. The colony year and every forecast ask the same function, so a forecast shows exactly
 * what the next year will do. Every output adds its bonuses into one sum and clamps it, so that income cannot run away.
 */
import type { EffectKey } from '../content';
import {
  colonyRank,
  colonyTraitEff,
  ECONOMY_V2,
  FARM_BASE,
  FARM_BUILDING_WEIGHT,
  OCCUPATION_PENALTY,
  POOR_YIELD,
  SPECS,
  ТОРГ_БАЗА,
} from '../content';
import { measureBlueprint } from '../fleet';
import type { Ship } from '../fleet/fleet-records';
import type { Colony, Player, Star } from '../state';
import {
  catBonus,
  clamp,
  colonyStar,
  doctrineEff,
  G,
  getDifficulty,
  getPlayer,
  playerColonies,
} from '../state';
import { colonySpecEff } from './colony-calling';
import { buildingEff, buildingUpkeep, isOccupied } from './colony-figures';
import type { ColonyCash, ColonyOutput } from './colony-records';
import { moraleEfficiency } from './shown-figures';

const FIELD_INDUSTRY = 1;
const FIELD_SCIENCE = 2;
export const FIELD_FOOD = 3;
const FIELD_MONEY = 4;

const INDUSTRY_PER_WORKER = 2.6;
/** The most that buildings add to the price of sold industry. */
const MAX_TRADE_BONUS = 0.08;
const TRANSITION_YEARS = 60;
/** What a shipyard asks over the bare cost of a design. */
export const SHIP_PRICE_MARKUP = 1.1;

export function economyOutputV2(colony: Colony): ColonyOutput {
  const owner = getPlayer(colony.ownerId);
  const star = colonyStar(colony);
  const { farm, ind, sci } = colony.alloc;
  const ai = difficultyFactor(owner);
  const eff = moraleEfficiency(colony.morale);
  const occ = isOccupied(colony) ? OCCUPATION_PENALTY : 1;
  const rich = outputRichness(star);
  const direction = owner ? SPECS[owner.spec as keyof typeof SPECS] : undefined;

  const perFarmer =
    FARM_BASE *
    (1 + Math.min(ECONOMY_V2.maxFarmBonus, buildingEff(colony, 'farmBonus')) * FARM_BUILDING_WEIGHT);
  const food =
    (farm * perFarmer + buildingEff(colony, 'flatFood')) *
    economyBonusV2(bonusSum(colony, owner, FIELD_FOOD, 'food')) *
    rich *
    harvestFactor(owner);

  let industry = 0;
  if (!(colony.strikeYears > 0)) {
    const perWorker =
      INDUSTRY_PER_WORKER + Math.min(ECONOMY_V2.maxWorkerIndustryBonus, buildingEff(colony, 'indBonus'));
    const bonus =
      bonusSum(colony, owner, FIELD_INDUSTRY, 'ind') + colonyRank(colony).ind + (colony.oreBonus || 0);
    industry =
      (ind * perWorker * (direction?.ind ?? 1) +
        Math.min(ECONOMY_V2.maxFlatIndustry, buildingEff(colony, 'flatInd'))) *
      ai *
      eff *
      economyBonusV2(bonus) *
      occ *
      rich;
  }

  const perScientist = 1 + Math.min(ECONOMY_V2.maxWorkerScienceBonus, buildingEff(colony, 'sciBonus'));
  const science =
    (sci * perScientist * (direction?.sci ?? 1) +
      Math.min(ECONOMY_V2.maxFlatScience, buildingEff(colony, 'flatSci'))) *
    ai *
    eff *
    economyBonusV2(bonusSum(colony, owner, FIELD_SCIENCE, 'sci')) *
    occ;

  const output: ColonyOutput = {
    food,
    foodNet: food - colony.pop,
    ind: industry,
    sci: science,
    eff,
    occ,
    pop: colony.pop,
    gross: 0,
    net: 0,
    maintenance: 0,
    tax: 0,
    trade: 0,
    freeInd: 0,
    money: 0,
  };
  fillCash(output, colony, output, industry, science);
  output.money = output.net;
  return output;
}

/** What the difficulty leaves of a computer power's harvest, or adds to it. */
export function harvestFactor(owner: Player | null): number {
  return 0.7 + 0.3 * difficultyFactor(owner);
}

/** The colony's money for a year with this industry and science, which riots may have cut since the output was taken. */
export function economyCashV2(
  colony: Colony,
  output: Pick<ColonyOutput, 'pop' | 'eff' | 'occ'>,
  ind: number,
  sci: number,
): ColonyCash {
  const cash = { gross: 0, net: 0, maintenance: 0, tax: 0, trade: 0, freeInd: 0 };
  fillCash(cash, colony, output, ind, sci);
  return cash;
}

export function economyBonusV2(v: number): number {
  return clamp(1 + v, 0.35, 1 + ECONOMY_V2.maxPositiveOutputBonus);
}

/** Parties from before the present economy pay their upkeep in full only after some years. */
export function economyTransitionV2(): number {
  const until = G?.economyTransitionUntil;
  return until ? clamp(1 - (until - G.turn) / TRANSITION_YEARS, 0.5, 1) : 1;
}

/** Price factor of ships built at this colony. */
export function economyDiscountV2(player: Player | null, colony: Colony): number {
  const change =
    doctrineEff(player, 'shipCost') + colonySpecEff(colony, 'shipCost') + colonyTraitEff(colony, 'shipCost');
  return clamp(1 + change, ECONOMY_V2.shipPriceFloor, ECONOMY_V2.shipPriceCeiling);
}

/** Credits returned for a ship that is sold or lost to debt. */
export function economySalvageV2(ship: Ship): number {
  const price = (measureBlueprint(ship.blueprintSnapshot)?.cost ?? 0) * SHIP_PRICE_MARKUP;
  const whole = clamp(ship.hp / Math.max(1, ship.maxHp), 0, 1);
  return Math.max(0, Math.floor(Math.min(price * 0.35, (ship.paidCredits || 0) * 0.5) * whole));
}

/** Factor on a colony's tax. */
export function множительДохода(colony: Colony): number {
  const trade = (colony.tradeLevel || 0) * ECONOMY_V2.tradePerLevel;
  return Math.min(ECONOMY_V2.maxIncomeMultiplier, 1 + buildingEff(colony, 'incomeMult') + trade);
}

/** Factor on the money made from industry: nothing changes it at present. */
export function множительВыручки(_colony: Colony): number {
  return 1;
}

export function валовойДоход(player: Player): number {
  let gross = 0;
  for (const { colony } of playerColonies(player.id)) if (colony) gross += economyOutputV2(colony).gross;
  return gross;
}

function fillCash(
  cash: ColonyCash,
  colony: Colony,
  output: Pick<ColonyOutput, 'pop' | 'eff' | 'occ'>,
  ind: number,
  sci: number,
): void {
  const owner = getPlayer(colony.ownerId);
  const bonus = economyBonusV2(bonusSum(colony, owner, FIELD_MONEY, 'money') + colonyRank(colony).money);
  cash.tax =
    output.pop *
    (colony.tax / 100) *
    ECONOMY_V2.taxPerPop *
    множительДохода(colony) *
    output.eff *
    bonus *
    difficultyFactor(owner) *
    output.occ;
  cash.freeInd = colony.queue ? 0 : ind;
  cash.trade = cash.freeInd * (ТОРГ_БАЗА + Math.min(MAX_TRADE_BONUS, buildingEff(colony, 'tradeMult')));
  cash.gross = cash.tax + cash.trade + buildingEff(colony, 'flatMoney');
  cash.maintenance =
    (buildingUpkeep(colony) + sci * ECONOMY_V2.researchSalary + output.pop * ECONOMY_V2.servicePerPop) *
    economyTransitionV2();
  cash.net = cash.gross - cash.maintenance;
}

function bonusSum(colony: Colony, owner: Player | null, field: number, key: EffectKey): number {
  return (
    catBonus(owner, field) +
    doctrineEff(owner, key) +
    colonySpecEff(colony, key) +
    colonyTraitEff(colony, key)
  );
}

function difficultyFactor(owner: Player | null): number {
  return owner?.isAI ? getDifficulty(owner).econ : 1;
}

export function outputRichness(star: Star | undefined): number {
  if (star?.resource === 'БОГАТ') return 1.3;
  return star?.resource === 'БЕДНАЯ' ? POOR_YIELD : 1;
}
