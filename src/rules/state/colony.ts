/** A colony's founding record and its workers. */
import { FARM_BASE, PLANET_SPEC_AFFINITY, type PlanetAffinity, POOR_YIELD, traitById } from '../content';
import { clamp, hashStr, mulberry32 } from './numbers';
import type { Alloc, Colony, Richness, Seat, Star } from './party-records';

const FIRST_SETTLERS = 4;
const BASE_CAP: Readonly<Record<Richness, number>> = { БОГАТ: 13, СТАНД: 11, БЕДНАЯ: 9 };
const LEAST_CAP = 8;
const GREATEST_CAP = 14;
/** Makes the draw of a star's cap independent of all its other draws. */
const CAP_SEED = 0x9e3779b9;
const LEAST_FOOD_PER_FARMER = 0.5;
/** Workers leave in this order when people are fewer: scientists first, farmers last. */
const CUT_ORDER = ['sci', 'mine', 'ind', 'farm'] as const satisfies readonly (keyof Alloc)[];

/** A new colony's record. The caller puts it on the star and makes the seat its owner. */
export function makeColony(star: Star, ownerId: Seat): Colony {
  return {
    starId: star.id,
    ownerId,
    pop: FIRST_SETTLERS,
    popMax: populationCapOf(star),
    alloc: стартовоеРасселение(star, FIRST_SETTLERS),
    res: { metal: 12, crystal: 5, gas: 4 },
    buildings: [],
    trait: star.visual?.trait ?? null,
    traitKnown: Boolean(star.traitKnown),
    queue: null,
    tax: 20,
    morale: 55,
    foodStock: 0,
    stock: 0,
    housesLevel: 0,
    tradeLevel: 0,
    spec: null,
    queued: [],
    terraLevel: 0,
    oreBonus: 0,
    strikeYears: 0,
  };
}

/** Where the first people of a world work: enough farmers, the rest where the world is strong. */
export function стартовоеРасселение(star: Star, population: number): Alloc {
  const affinity: PlanetAffinity | undefined = PLANET_SPEC_AFFINITY[star.visual?.kind ?? 'rocky'];
  const farm = Math.min(population, farmersFor(star, population));
  const left = population - farm;
  let sci = 0;
  if (affinity?.native === 'lab') sci = Math.min(2, left);
  else if (affinity?.native === 'fort' && left > 1) sci = 1;
  return { farm, ind: left - sci, sci, mine: 0 };
}

function farmersFor(star: Star, mouths: number): number {
  const foodTrait = traitById(star.visual?.trait)?.eff.food ?? 0;
  const soil = star.resource === 'БЕДНАЯ' ? POOR_YIELD : 1;
  const foodPerFarmer = Math.max(LEAST_FOOD_PER_FARMER, FARM_BASE * (1 + foodTrait) * soil);
  return Math.max(1, Math.ceil(mouths / foodPerFarmer));
}

/** Cuts the workers down to the people there are. Called wherever people may have become fewer. */
export function trimAllocToPop(colony: Colony | null | undefined): void {
  const alloc = colony?.alloc;
  if (!alloc) return;
  let working = 0;
  for (const job of CUT_ORDER) {
    const workers = Number(alloc[job]);
    alloc[job] = Number.isFinite(workers) ? Math.max(0, Math.floor(workers)) : 0;
    working += alloc[job];
  }
  let excess = working - Math.max(0, Math.floor(colony.pop) || 0);
  for (const job of CUT_ORDER) {
    if (excess <= 0) return;
    const leaving = Math.min(excess, alloc[job]);
    alloc[job] -= leaving;
    excess -= leaving;
  }
}

/** Morale stays within 0 and 100. */
export function changeMorale(colony: Colony, by: number): void {
  colony.morale = clamp((colony.morale || 0) + by, 0, 100);
}

/** The same star always has the same cap, whoever settles it and whenever. */
function populationCapOf(star: Star): number {
  const base = BASE_CAP[star.resource] ?? BASE_CAP.СТАНД;
  const draw = mulberry32(hashStr(star.id) ^ CAP_SEED)();
  const luck = draw < 0.25 ? -1 : draw >= 0.75 ? 1 : 0;
  return clamp(base + luck, LEAST_CAP, GREATEST_CAP);
}
