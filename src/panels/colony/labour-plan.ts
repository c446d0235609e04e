/** Who does what in a colony, when the player leaves the sharing out to a ready mix or to the foreman. */
import { starHasOre } from '../../rules/content';
import { colonyFoodInfo, colonyMiningLocked, colonyPopCap } from '../../rules/economy';
import { type Alloc, type Colony, clamp, colonyStar } from '../../rules/state';
import { idlePeople } from './colony-summary';

export const MIXES = {
  ind: { farm: 0.28, ind: 0.45, sci: 0.12, mine: 0.15 },
  sci: { farm: 0.28, ind: 0.17, sci: 0.45, mine: 0.1 },
  farm: { farm: 0.5, ind: 0.25, sci: 0.15, mine: 0.1 },
  mine: { farm: 0.25, ind: 0.2, sci: 0.1, mine: 0.45 },
} satisfies Record<string, Alloc>;
export type MixName = keyof typeof MIXES;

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
  // In a small colony half the people may do no more than feed it, and a mix for food is chosen to have some to spare.
  const isForFood = mix.farm > Math.max(mix.ind, mix.sci, mix.mine);
  const farm = Math.max(farmersNeeded(colony, isForFood ? ENOUGH_FOOD : 0), Math.round(pop * mix.farm));
  let rest = pop - farm;
  const miners = Math.max(rest > 0 ? 1 : 0, Math.round(pop * mix.mine));
  // The first free hands do what the mix is for.
  const free = mix.mine > Math.max(mix.ind, mix.sci) ? rest : rest - 1;
  const mine = canMine(colony) ? clamp(miners, 0, free) : 0;
  rest -= mine;
  // Where few are left over from the fields, they go to what the mix is for.
  const first = mix.sci > mix.ind ? 'sci' : 'ind';
  const chosen = Math.min(rest, Math.round(pop * mix[first]));
  const others = rest - chosen;
  colony.alloc =
    first === 'sci' ? { farm, ind: others, sci: chosen, mine } : { farm, ind: chosen, sci: others, mine };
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

/** As many as leave nobody hungry and so much to spare; everyone, where that is not enough. */
function farmersNeeded(colony: Colony, spare: number): number {
  const { alloc, pop } = colony;
  const isFed = (farm: number) => colonyFoodInfo({ ...colony, alloc: { ...alloc, farm } }).net >= spare;
  let farmers = 0;
  while (farmers < pop && !isFed(farmers)) farmers++;
  return farmers;
}
