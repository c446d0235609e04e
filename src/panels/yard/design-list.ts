/** The order of the shipyard's list, and what it says of each design. */
import type { InterfaceState } from '../../client/interface-state';
import { weaponClassOf } from '../../rules/content';
import { isResearched } from '../../rules/economy';
import { type Blueprint, type BlueprintStats, measureBlueprint, SCOUT_ATTACK } from '../../rules/fleet';
import { hullOf, type Player } from '../../rules/state';

export type DesignSort = InterfaceState['bpSort'];
export type DesignFilter = InterfaceState['bpFilter'];

export interface ListedDesign {
  readonly design: Blueprint;
  readonly stats: BlueprintStats;
}

/** Largest first; the cheapest design has the largest figure. */
const FIGURES: Readonly<Record<Exclude<DesignSort, 'order'>, (stats: BlueprintStats) => number>> = {
  attack: ({ attack }) => attack,
  hp: ({ hp }) => hp,
  armor: ({ armorRating }) => armorRating,
  speed: ({ speed }) => speed,
  cost: ({ cost }) => -cost,
};

/**
 * Inclusive: roleKey calls a ship with exactly 300 a line ship.
 */
const LINE_SHIP_HP = 300;

/** Open designs before locked ones, small hulls before large ones. Marks the locked ones as such. */
export function listDesigns(player: Player, sort: DesignSort, filter: DesignFilter): ListedDesign[] {
  // This writes to the player's own blueprints, and must come before the sort, since byHull reads
  // the flag. The shipyard also picks the kind of card by it afterwards.
  for (const design of player.blueprints) design.locked = !isResearched(player, 'hull', design.hullId);
  // Mapping makes a new array, so the sorts below leave the order of player.blueprints alone.
  // Designs that cannot be measured (null stats) drop out of the list.
  const listed = player.blueprints
    .map((design) => ({ design, stats: measureBlueprint(design) }))
    .filter((each): each is ListedDesign => each.stats !== null)
    .filter(({ design }) => filter === 'all' || hasWeaponOf(design, filter))
    .sort(byHull);
  if (sort === 'order') return listed;
  const figure = FIGURES[sort];
  // The sort is stable, so designs with equal figures keep the order byHull gave them. Costs of
  // 120 and 80 arrive as -120 and -80, which puts the 80 first.
  return listed.sort((a, b) => figure(b.stats) - figure(a.stats));
}

export function roleKey({ design, stats }: ListedDesign): string {
  // Tested first, so a colonizer keeps its role whatever its attack or hull.
  if (design.colonizer) return 'yard.roleColoniser';
  if (stats.attack <= SCOUT_ATTACK) return 'yard.roleScout';
  return stats.hp >= LINE_SHIP_HP ? 'yard.roleLine' : 'yard.roleCombat';
}

function hasWeaponOf({ colonizer, weaponId }: Blueprint, school: DesignFilter): boolean {
  // A colonizer matches no weapon class, even though its weaponId still points to a weapon.
  return !colonizer && weaponClassOf(weaponId) === school;
}

function byHull(a: ListedDesign, b: ListedDesign): number {
  // A hull missing from the table counts as size 0 and comes before the larger ones.
  const size = ({ design }: ListedDesign) => hullOf(design.hullId)?.size ?? 0;
  return (
    Number(a.design.locked) - Number(b.design.locked) || size(a) - size(b) || a.stats.cost - b.stats.cost
  );
}
