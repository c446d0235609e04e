/** A colony's calling, chosen once, and its rank by population. */

import { colonyStar } from '../economy';
import type { Colony } from '../state/records';
import { planetAffinity, specBannedOn } from './planets';
import type { ColonyRank, ColonySpecialisation, EffectKey } from './rows';

export const COLONY_SPECS: readonly ColonySpecialisation[] = [
  {
    id: 'yard',
    name: 'ВЕРФЬ',
    icon: '🛠',
    eff: { shipCost: -0.25, sci: -0.15 },
    gain: 'Корабли строятся здесь на 25% дешевле',
    cost: '−15% к науке колонии',
  },
  {
    id: 'farm',
    name: 'ЖИТНИЦА',
    icon: '🌾',
    eff: { food: 0.3, popCap: 2, ind: -0.15 },
    gain: '+30% к пище, +2 к пределу населения',
    cost: '−15% к производству',
  },
  {
    id: 'fort',
    name: 'КРЕПОСТЬ',
    icon: '🛡',
    eff: { def: 0.6, repair: 1, money: -0.15 },
    gain: '+60% к обороне, флот чинится вдвое быстрее',
    cost: '−15% к доходу',
  },
  {
    id: 'lab',
    name: 'НАУЧНЫЙ ЦЕНТР',
    icon: '🔬',
    eff: { sci: 0.3, ind: -0.15 },
    gain: '+30% к науке колонии',
    cost: '−15% к производству',
  },
  {
    id: 'forge',
    name: 'КУЗНИЦА',
    icon: '⚙',
    eff: { ind: 0.3, food: -0.15 },
    gain: '+30% к производству',
    cost: '−15% к пище',
  },
  {
    id: 'mine',
    name: 'ШАХТЁРСКИЙ МИР',
    icon: '⛏',
    eff: { mine: 0.4, resStore: 1, sci: -0.15 },
    gain: '+40% к добыче сырья, склад вдвое вместительнее',
    cost: '−15% к науке колонии',
  },
];

export const COLONY_RANKS: readonly ColonyRank[] = [
  { min: 0, name: 'АВАНПОСТ', money: 0, ind: 0 },
  { min: 6, name: 'КОЛОНИЯ', money: 0.05, ind: 0.05 },
  { min: 12, name: 'МЕТРОПОЛИЯ', money: 0.15, ind: 0.1 },
];

const NATIVE_FACTOR = 1.5;
const RICHNESS_FACTOR = { БОГАТ: 1.25, СТАНД: 1, БЕДНАЯ: 0.6 } as const;

export function colonySpecAvailable(colony: Colony | null | undefined, specId: string): boolean {
  if (!colony || !specById(specId)) return false;
  return planetAffinity(colony).banned !== specId && !specBannedOn(colony, specId);
}

export function colonySpecOf(colony: Colony): ColonySpecialisation | undefined {
  return colony.spec ? specById(colony.spec) : undefined;
}

/** An effect of the colony's specialisation. The world helps its gains; its costs are the same everywhere. */
export function colonySpecEff(colony: Colony, key: EffectKey): number {
  const spec = colonySpecOf(colony);
  const value = spec?.eff[key] || 0;
  if (!spec || value <= 0) return value;
  const growsWithRichness = key === 'food' || key === 'ind';
  const richness = growsWithRichness ? (RICHNESS_FACTOR[colonyStar(colony)?.resource ?? 'СТАНД'] ?? 1) : 1;
  return value * richness * (planetAffinity(colony).native === spec.id ? NATIVE_FACTOR : 1);
}

export function colonyRank(colony: Colony): ColonyRank {
  const pop = colony.pop || 0;
  return COLONY_RANKS.findLast(({ min }) => pop >= min) ?? COLONY_RANKS[0];
}

function specById(id: string): ColonySpecialisation | undefined {
  return COLONY_SPECS.find((spec) => spec.id === id);
}
