/** Who does what in a colony: one job after another, or left to a ready mix or to the foreman. */
import { colonyTraitEff, FARM_BASE, FARM_BUILDING_WEIGHT, starHasOre } from '../content';
import type { Alloc, Colony } from '../state';
import { catBonus, clamp, colonyStar, doctrineEff, getPlayer, playerColonies } from '../state';
import { colonySpecEff } from './colony-calling';
import { buildingEff, colonyFoodInfo, colonyPopCap } from './colony-figures';
import { FIELD_FOOD, outputRichness } from './colony-output';
import { colonyMiningLocked } from './shown-figures';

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
/** A colony with open mines wants so many of its people there. */
export const MINERS_SHARE = 0.25;
const MOST_PLACED = 500;

export function idlePeople({ pop, alloc }: Colony): number {
  return pop - alloc.farm - alloc.ind - alloc.sci - (alloc.mine || 0);
}

export function canMine(colony: Colony): boolean {
  return !colonyMiningLocked(colony) && starHasOre(colonyStar(colony));
}

/** Gives the job so many people, as far as there are idle ones. */
export function assignWorkers(colony: Colony, job: keyof Alloc, number: number): void {
  const working = colony.alloc[job] || 0;
  const most = job === 'mine' && !canMine(colony) ? working : Math.max(0, working + idlePeople(colony));
  colony.alloc = { ...colony.alloc, [job]: clamp(number, 0, most) };
}

/** All other colonies of its power take over how this one shares out its people, and its tax. */
export function followExample(colony: Colony): void {
  const { farm, ind, sci, mine } = colony.alloc;
  const sum = farm + ind + sci + mine || 1;
  const mix = { farm: farm / sum, ind: ind / sum, sci: sci / sum, mine: mine / sum };
  for (const { colony: other } of playerColonies(colony.ownerId)) {
    if (!other || other === colony) continue;
    applyAllocTemplate(other, mix);
    other.tax = colony.tax;
  }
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
