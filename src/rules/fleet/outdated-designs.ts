/** Designs that the power's research has left behind. */
import { ARMORS, WEAPONS } from '../content';
import { isResearched } from '../economy';
import { armorOf, type Player, weaponOf } from '../state';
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
  const own = weaponOf(design.weaponId);
  // Each class of weapons is a school of its own and never outdates another.
  const stronger = WEAPONS.filter(({ cls, power }) => cls === own?.cls && power > OUTDONE * own.power);
  const parts: OutdatedPart[] = [];
  if (stronger.some(({ id }) => isResearched(player, 'weapon', id))) parts.push('weapon');
  if (ARMORS.some((armor) => armor.protect > OUTDONE * protect && isResearched(player, 'armor', armor.id))) {
    parts.push('armour');
  }
  return parts;
}
