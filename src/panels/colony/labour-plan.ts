/** Who does what in a colony, when the player leaves the sharing out to a ready mix or to the foreman. */
import { colonyTraitEff, FARM_BASE, FARM_BUILDING_WEIGHT, starHasOre } from '../../rules/content';
import {
  buildingEff,
  colonyFoodInfo,
  colonyMiningLocked,
  colonyPopCap,
  colonySpecEff,
  FIELD_FOOD,
  outputRichness,
} from '../../rules/economy';
import {
  type Alloc,
  type Colony,
  catBonus,
  clamp,
  colonyStar,
  doctrineEff,
  getPlayer,
} from '../../rules/state';
import { idlePeople } from './colony-summary';

export const MIXES = {
  ind: { farm: 0.28, ind: 0.45, sci: 0.12, mine: 0.15 },
  sci: { farm: 0.28, ind: 0.17, sci: 0.45, mine: 0.1 },
  farm: { farm: 0.5, ind: 0.25, sci: 0.15, mine: 0.1 },
  mine: { farm: 0.25, ind: 0.2, sci: 0.1, mine: 0.45 },
} satisfies Record<string, Alloc>;
export type MixName = keyof typeof MIXES;

const LEAST_HARVEST = 0.5;
/** A colony with this much food to spare needs no more farmers. */
const ENOUGH_FOOD = 1;
const MINERS_SHARE = 0.25;
const MOST_PLACED = 500;

export function canMine(colony: Colony): boolean {
  return !colonyMiningLocked(colony) && starHasOre(colonyStar(colony));
}

/** Spreads the whole population by shares, after as many farmers as it takes to feed it. */
export function applyAllocTemplate(colony: Colony, mix: Alloc): void {
  const { pop } = colony;
  const needed = Math.ceil((pop - buildingEff(colony, 'flatFood')) / foodPerFarmer(colony));
  const farm = Math.max(clamp(needed, 0, pop), Math.round(pop * mix.farm));
  const rest = pop - farm;
  const mine = canMine(colony) ? Math.min(rest, Math.max(1, Math.round(pop * mix.mine))) : 0;
  const ind = Math.min(rest - mine, Math.round(pop * mix.ind));
  colony.alloc = { farm, ind, sci: rest - mine - ind, mine };
}

/** Gives every idle inhabitant the work the colony needs most, one by one, for each changes what is needed next. */
export function placeIdle(colony: Colony): void {
  colony.alloc = { ...colony.alloc };
  const places = Math.min(MOST_PLACED, idlePeople(colony));
  for (let placed = 0; placed < places; placed++) colony.alloc[neededWork(colony)]++;
}

function neededWork(colony: Colony): keyof Alloc {
  const { alloc, pop } = colony;
  if (pop < colonyPopCap(colony) && colonyFoodInfo(colony).net < ENOUGH_FOOD) return 'farm';
  if (canMine(colony) && alloc.mine < Math.ceil(pop * MINERS_SHARE)) return 'mine';
  return alloc.ind <= alloc.sci ? 'ind' : 'sci';
}

function foodPerFarmer(colony: Colony): number {
  const owner = getPlayer(colony.ownerId);
  const buildings = 1 + buildingEff(colony, 'farmBonus') * FARM_BUILDING_WEIGHT;
  // Dead soil counts too, or every mix would starve the world that has it.
  const soil = Math.min(0, colonyTraitEff(colony, 'food'));
  const bonus =
    catBonus(owner, FIELD_FOOD) + doctrineEff(owner, 'food') + colonySpecEff(colony, 'food') + soil;
  return Math.max(LEAST_HARVEST, FARM_BASE * buildings * outputRichness(colonyStar(colony)) * (1 + bonus));
}
