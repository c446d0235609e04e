/** Figures of one colony that its year, the battles, the threats and the screens share. Nothing here writes. */
import type { ArtefactEffectKey, BuildingEffectKey } from '../content';
import {
  colonyTraitEff,
  FOOD_STORE_FACTOR,
  MILITIA_PER_POP,
  MINE_BASE,
  resourceYieldOf,
  starHasOre,
  ДОЛЯ_ДОМА_ЗА_УРОВЕНЬ,
  МАКС_УРОВЕНЬ_ДОМОВ,
  МАКС_УРОВЕНЬ_КЛОНОВ,
  ПОЯС_ОБОРОНА,
} from '../content';
import type { Colony, Player, Star } from '../state';
import { buildingOf, catBonus, colonyRelicEff, colonyStar, doctrineEff, G, getPlayer } from '../state';
import { звездаВЗоне } from '../threats';
import { colonySpecEff } from './colony-calling';
import type { FoodForecast, Resources } from './colony-records';
import { estimateColonyOutputs, срокРостаКолонии } from './shown-figures';

export type ColonyEffectKey = BuildingEffectKey | ArtefactEffectKey | 'flatPop';
type EffectSums = Partial<Record<ColonyEffectKey, number>>;

/** A food store below this starves its colony. */
export const STARVATION_STORE = -10;
/** Food that each inhabitant above the cap eats on top of the usual. */
export const CROWDING_FOOD = 0.6;
/** A food balance this close to zero neither fills nor empties a store within sight. */
const STEADY_FOOD = 0.01;
const OCCUPIED_MILITIA = 0.4;
const TAX_DISCONTENT = 0.04;

/** How news and the log call a colony. */
export function colonyName(colony: Colony): string {
  return colonyStar(colony)?.name ?? '?';
}

/** What the colony's buildings add up to in one effect, and the relic of its star if its owner has claimed it. */
export function buildingEff(colony: Colony, key: ColonyEffectKey): number {
  return (
    (buildingSums(colony.buildings).effects[key] ?? 0) + colonyRelicEff(colony, key as ArtefactEffectKey)
  );
}

/** What the colony's buildings cost in a year. */
export function buildingUpkeep(colony: Colony): number {
  return buildingSums(colony.buildings).upkeep;
}

/** Planetary defence strength. */
export function colonyDefBonus(colony: Colony): number {
  const militia = colony.pop * MILITIA_PER_POP * (isOccupied(colony) ? OCCUPIED_MILITIA : 1);
  const factor =
    1 +
    doctrineEff(getPlayer(colony.ownerId), 'def') +
    colonySpecEff(colony, 'def') +
    colonyTraitEff(colony, 'def');
  const inBelt = звездаВЗоне(colonyStar(colony), 'ionbelt');
  return (buildingEff(colony, 'defBonus') + militia) * factor * (inBelt ? ПОЯС_ОБОРОНА : 1);
}

/** Raw materials mined in a year. A world yields only the one of its kind. */
export function colonyMining(colony: Colony): Resources {
  const mined = { metal: 0, crystal: 0, gas: 0 };
  const star = colonyStar(colony);
  if (!colony.traitKnown || !star || !starHasOre(star)) return mined;
  const bonus = colonySpecEff(colony, 'mine') + colonyTraitEff(colony, 'mine') + buildingEff(colony, 'mine');
  const amount = (colony.alloc.mine || 0) * MINE_BASE * miningRichness(star) * (1 + bonus);
  const kind = star.visual?.kind ?? 'rocky';
  mined.metal = amount * resourceYieldOf(kind, 'metal');
  mined.crystal = amount * resourceYieldOf(kind, 'crystal');
  mined.gas = amount * resourceYieldOf(kind, 'gas');
  return mined;
}

export function colonyPopCap(colony: Colony): number {
  const base = colony.popMax;
  const cap =
    base +
    base * ДОЛЯ_ДОМА_ЗА_УРОВЕНЬ * Math.min(МАКС_УРОВЕНЬ_ДОМОВ, colony.housesLevel || 0) +
    buildingEff(colony, 'popCap') +
    doctrineEff(getPlayer(colony.ownerId), 'popCap') +
    colonySpecEff(colony, 'popCap') +
    Math.min(МАКС_УРОВЕНЬ_КЛОНОВ, colony.cloneLevel || 0) +
    base * buildingEff(colony, 'popCapMult');
  return Math.max(colony.balanceLegacyPop || 0, Math.round(cap));
}

/** Food that one more inhabitant costs. */
export function colonyGrowthThreshold(colony: Colony): number {
  return Math.round(Math.max(4, 10 - (colony.housesLevel || 0)) * (0.9 + (colony.pop || 1) * 0.17));
}

export function colonyFoodCap(colony: Colony): number {
  const stores = buildingEff(colony, 'resStore') + colonySpecEff(colony, 'resStore');
  return Math.round(colonyGrowthThreshold(colony) * FOOD_STORE_FACTOR * (1 + stores * 0.5));
}

export function homelessPeople(colony: Colony): number {
  return Math.max(0, colony.pop - colonyPopCap(colony));
}

/** What the people eat in a year. */
export function colonyAppetite(colony: Colony): number {
  return colony.pop + CROWDING_FOOD * homelessPeople(colony);
}

/** When the colony grows or starves, if nothing changes. */
export function colonyFoodInfo(colony: Colony): FoodForecast {
  const net = estimateColonyOutputs(colony).food - colonyAppetite(colony);
  const stock = colony.foodStock || 0;
  const threshold = colonyGrowthThreshold(colony);
  const atCap = colony.pop >= colonyPopCap(colony);
  return {
    net,
    stock,
    threshold,
    atCap,
    yearsToGrow: atCap ? null : yearsToGrow(colony, net, stock - threshold),
    yearsToStarve: net < -STEADY_FOOD ? Math.max(1, Math.ceil((stock - STARVATION_STORE) / -net)) : null,
  };
}

/** The year's change of morale, before it is held within 0..100. */
export function colonyMoraleDelta(colony: Colony, player: Player, foodDelta: number): number {
  const places = 1 + buildingEff(colony, 'moraleMult') + colonyTraitEff(colony, 'morale');
  const gain = (1 + 4 * catBonus(player, 4)) * places * Math.max(0.2, 1 + doctrineEff(player, 'morale'));
  const hunger = foodDelta < 0 ? Math.min(4, 0.3 * -foodDelta) : 0;
  return gain - colony.tax * TAX_DISCONTENT - hunger - debtDiscontent(player);
}

export function isOccupied(colony: Colony): boolean {
  return (colony.occupied ?? 0) > 0;
}

function debtDiscontent(player: Player): number {
  if (player.money >= 0) return 0;
  return 0.8 + Math.min(3, -player.money / 150) + Math.min(2.5, 0.3 * (player.debtYears ?? 0));
}

/** The store must hold enough in the very year in which the colony has rested long enough. */
function yearsToGrow(colony: Colony, net: number, spare: number): number | null {
  const since = (G?.turn ?? 0) - (colony.последнийРост ?? 0);
  const rested = Math.max(1, срокРостаКолонии(colony) - since + 1);
  if (spare + net * rested >= 0) return rested;
  return net > STEADY_FOOD ? Math.ceil(-spare / net) : null;
}

/** Mining feels a poor world more than the rest of the economy does. */
function miningRichness(star: Star): number {
  if (star.resource === 'БОГАТ') return 1.3;
  return star.resource === 'БЕДНАЯ' ? 0.7 : 1;
}

interface BuildingSums {
  readonly ids: readonly number[];
  readonly effects: EffectSums;
  readonly upkeep: number;
}

/** Every forecast asks a colony's buildings for a dozen sums, so they are kept while the list stays the same. */
const sumsByList = new WeakMap<number[], BuildingSums>();

function buildingSums(ids: number[]): BuildingSums {
  const kept = sumsByList.get(ids);
  if (kept && sameList(kept.ids, ids)) return kept;
  const effects: EffectSums = {};
  let upkeep = 0;
  for (const id of new Set(ids)) {
    const building = buildingOf(id);
    if (!building) continue;
    upkeep += building.upkeep;
    for (const [key, value] of Object.entries(building.eff) as [ColonyEffectKey, number][]) {
      effects[key] = (effects[key] ?? 0) + value;
    }
  }
  const sums = { ids: [...ids], effects, upkeep };
  sumsByList.set(ids, sums);
  return sums;
}

function sameList(a: readonly number[], b: readonly number[]): boolean {
  if (a.length !== b.length) return false;
  for (let i = 0; i < a.length; i++) if (a[i] !== b[i]) return false;
  return true;
}
