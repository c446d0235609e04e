/** Repair of ships at a colony's yard. */
import { REPAIR_BASE, REPAIR_EFFICIENCY } from '../content';
import { buildingEff, colonySpecEff, SHIP_PRICE_MARKUP } from '../economy';
import { shipsAt } from '../state';
import type { Colony, Star } from '../state/party-records';
import { measureBlueprint } from './blueprint-figures';
import type { Ship } from './fleet-records';

const REPAIR_PER_INDUSTRY = 0.9;

export function hasRepairYard(colony: Colony): boolean {
  return buildingEff(colony, 'repairMult') > 0;
}

/** Repair points a year; they are hit points only after `shipRepairHpPerPoint`. */
export function colonyRepairRate(colony: Colony): number {
  if (!hasRepairYard(colony)) return 0;
  const bonus = buildingEff(colony, 'repairMult') + colonySpecEff(colony, 'repair');
  return (REPAIR_BASE + REPAIR_PER_INDUSTRY * (colony.lastInd ?? 0)) * (1 + bonus);
}

/** So a large ship takes as long as a small one for the same share of its hull. */
export function shipRepairHpPerPoint(ship: Ship): number {
  const cost = measureBlueprint(ship.blueprintSnapshot)?.cost ?? 0;
  const price = Math.max(1, Math.round(cost * SHIP_PRICE_MARKUP));
  return (ship.maxHp / price) * REPAIR_EFFICIENCY;
}

export function shipsRepairingAt(star: Star): Ship[] {
  if (!star.colony || star.ownerId === null) return [];
  return shipsAt(star.id).filter((ship) => ship.ownerId === star.ownerId && ship.hp < ship.maxHp);
}
