/** The spatial combat as one record, under the names by which its users know it. */
import { SpaceCombatData } from './combat-data';
import { combatDesign, combatSpeed, combatWeapons, fitDesign } from './combat-design';
import { combatDistance, combatHash } from './integer-math';
import { desiredRange } from './positions';
import { simulateCombat } from './simulation';

export const SpatialCombat = {
  data: SpaceCombatData,
  /** The weapon rows by id. */
  W: combatWeapons,
  design: combatDesign,
  fit: fitDesign,
  simulate: simulateCombat,
  speedFor: combatSpeed,
  desiredRange,
  distance: combatDistance,
  hash: combatHash,
} as const;
