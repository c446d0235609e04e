/** New inhabitants of a colony, whether born, grown, invited or fled from elsewhere, and the work they find. */
import { starResource } from '../content';
import { type Colony, colonyStar, человекНаМесте } from '../state';
import { colonyAppetite } from './colony-figures';
import { economyOutputV2 } from './colony-output';
import { colonyResCap, автонаймВключён } from './shown-figures';

const MINERS_SHARE = 0.25;

export function welcome(colony: Colony, newcomers = 1): void {
  const areHired = !человекНаМесте(colony.ownerId) || автонаймВключён(colony.ownerId);
  for (let i = 0; i < newcomers; i++) {
    const food = economyOutputV2(colony).food - colonyAppetite(colony);
    colony.pop++;
    if (areHired) hire(colony, food);
  }
}

/** The newcomer farms if the colony cannot feed one more mouth, else joins the shortest-handed work. */
function hire(colony: Colony, food: number): void {
  const { alloc } = colony;
  if (food - 1 < 0) {
    alloc.farm++;
    return;
  }
  let job: 'ind' | 'sci' | 'mine' = alloc.sci < alloc.ind ? 'sci' : 'ind';
  if (alloc.mine < alloc[job] && needsMiners(colony)) job = 'mine';
  alloc[job]++;
}

/** Not where the crust is unknown or bare, nor where the store has no room for more. */
function needsMiners(colony: Colony): boolean {
  const star = colonyStar(colony);
  const resource = starResource(star);
  if (!colony.traitKnown || !resource) return false;
  const isStoreFull = (colony.res?.[resource] ?? 0) >= colonyResCap(colony);
  return !isStoreFull && colony.alloc.mine < Math.ceil(MINERS_SHARE * colony.pop);
}
