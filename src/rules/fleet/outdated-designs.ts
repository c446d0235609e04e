/** Designs that the power's research has left behind. */
import { ARMORS, WEAPONS, type WeaponType } from '../content';
import { isResearched } from '../economy';
import { armorOf, type Player, weaponOf, весУстановки } from '../state';
import { measureBlueprint } from './blueprint-figures';
import type { Blueprint } from './fleet-records';

export type OutdatedPart = 'weapon' | 'armour';

/** A part is outdated when a known one is so many times better. */
const OUTDONE = 1.5;
/** The scout of the start is not meant to fight. */
const STOCK_SCOUT = 'bp_scout';

/** Warships that the player could build better today. One whose hull is yet to come misses nothing. */
export function outdatedDesigns(player: Player): Blueprint[] {
  return player.blueprints.filter(
    (design) =>
      design.id !== STOCK_SCOUT &&
      isResearched(player, 'hull', design.hullId) &&
      measureBlueprint(design)?.valid &&
      outdatedParts(player, design).length > 0,
  );
}

export function outdatedParts(player: Player, design: Blueprint): OutdatedPart[] {
  if (design.colonizer) return [];
  const protect = armorOf(design.armorId)?.protect ?? Number.POSITIVE_INFINITY;
  const parts: OutdatedPart[] = [];
  if (WEAPONS.some((weapon) => isResearched(player, 'weapon', weapon.id) && outguns(weapon, design))) {
    parts.push('weapon');
  }
  if (ARMORS.some((armor) => armor.protect > OUTDONE * protect && isResearched(player, 'armor', armor.id))) {
    parts.push('armour');
  }
  return parts;
}

/**
 * Hits much harder, and as many as the ship can carry do more damage than its present guns. Each class of weapons is a
 * school of its own and never outdates another.
 */
function outguns(weapon: WeaponType, design: Blueprint): boolean {
  const own = weaponOf(design.weaponId);
  const stats = measureBlueprint(design);
  if (!own || !stats || weapon.cls !== own.cls || weapon.power <= OUTDONE * own.power) return false;
  const guns = design.weaponCount;
  const room = stats.spaceMax - stats.spaceUsed + guns * own.size;
  const load = Math.min(stats.cargoMax - stats.cargo, stats.lift - stats.mass) + guns * stats.весУстановки;
  const carried = Math.floor(Math.min(room / weapon.size, load / весУстановки(weapon)));
  return carried * weapon.power * weapon.rate > guns * own.power * own.rate;
}
