/** Repair of ships at a colony's yard, and what a ship fires in a round battle. */

import { REPAIR_BASE, REPAIR_EFFICIENCY, type WeaponClass } from '../content';
import { buildingEff, colonySpecEff, SHIP_PRICE_MARKUP } from '../economy';
import { measureBlueprint, type Ship } from '../fleet';
import { shipsAt } from './open-party';
import { weaponOf } from './parts';
import type { Colony, Star } from './party-records';

const REPAIR_PER_INDUSTRY = 0.9;
/** Fire rate at which every weapon of a ship fires once a round. */
const ONE_SHOT_RATE = 4;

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

export interface Volley {
  shots: number;
  dmg: number;
  cls: WeaponClass;
}

/** A ship's volley in one round of the round battle. */
export function shipVolley(ship: Ship): Volley {
  const { weaponId, weaponCount } = ship.blueprintSnapshot;
  const weapon = weaponOf(weaponId ?? 0);
  const cls = weapon?.cls ?? 'laser';
  if (!weaponCount) return { shots: 0, dmg: 0, cls };
  const shots = Math.round((weaponCount * (weapon?.rate ?? ONE_SHOT_RATE)) / ONE_SHOT_RATE);
  return { shots: Math.max(1, shots), dmg: Math.max(0.1, weapon?.power ?? 0), cls };
}
