/** A colony's calling, chosen once, and its rank by population. */

import type { Colony } from '../state/party-records';
import type { ColonyRank, ColonySpecialisation } from './rows';

/** The least population that may choose a calling. */
export const SPEC_FROM_POP = 5;

/**
 * Values are shares, except popCap, which counts inhabitants. Each calling pays for its gains with
 * one loss of 0.15. A minus sign is not always a loss: shipCost of -0.25 makes ships cheaper.
 */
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
    gain: '+60% к обороне, флот чинится в 1,5 раза быстрее',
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

/**
 * Rows must stay sorted by rising min, since colonyRank takes the last one that fits. Bonuses are
 * not summed over ranks: a population of 12 gets 0.15 on money, not 0.05 + 0.15.
 */
export const COLONY_RANKS: readonly ColonyRank[] = [
  { min: 0, name: 'АВАНПОСТ', money: 0, ind: 0 },
  { min: 6, name: 'КОЛОНИЯ', money: 0.05, ind: 0.05 },
  { min: 12, name: 'МЕТРОПОЛИЯ', money: 0.15, ind: 0.1 },
];

export function colonyRank(colony: Colony): ColonyRank {
  // A colony without a population figure counts as empty and gets the lowest rank.
  const pop = colony.pop || 0;
  // Searching from the end finds the highest threshold reached: 11 stops at the row with min 6,
  // and 12 at the last row. The fallback covers a negative population, which fits no row.
  return COLONY_RANKS.findLast(({ min }) => pop >= min) ?? COLONY_RANKS[0];
}
