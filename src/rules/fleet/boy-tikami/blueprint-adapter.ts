/** Turns a player's blueprint or ship into a fighter of the tick battle. Raises why one can't be. */
import type { Blueprint, Ship } from '../fleet-records';
import type { CombatDesign, CombatSide, Stance } from './combat-design';
import { SpatialCombat } from './spatial-combat';

export interface FighterOrder {
  id: number;
  side: CombatSide;
  stance?: Stance;
}

const MOST_WEAPONS = 512;

export const CombatBlueprintAdapter = { fromBlueprint, fromShip } as const;

/**
 * Swaps the hull id for its size, since combat designs name a hull that way; the engine, armour
 * and weapon ids pass through unchanged.
 */
function fromBlueprint(blueprint: Blueprint, { id, side, stance = 'line' }: FighterOrder): CombatDesign {
  const hull = SpatialCombat.data.hulls.find((row) => row.id === blueprint.hullId);
  const count = blueprint.weaponCount;
  // Must come before new Array, which throws its own RangeError on a negative or fractional
  // length. 512 guns pass, 513 do not.
  if (!hull || !Number.isInteger(count) || count < 0 || count > MOST_WEAPONS)
    throw new Error('Invalid blueprint');
  return SpatialCombat.design({
    id,
    side,
    size: hull.size,
    engineId: blueprint.engineId,
    engineCount: blueprint.engineCount,
    armorId: blueprint.armorId,
    plates: blueprint.armorCount,
    weapons: new Array<number>(count).fill(blueprint.weaponId),
    stance,
  });
}

function fromShip(ship: Pick<Ship, 'hp' | 'maxHp' | 'blueprintSnapshot'>, order: FighterOrder): CombatDesign {
  const { hp, maxHp } = ship;
  if (!Number.isFinite(hp) || !Number.isFinite(maxHp) || maxHp <= 0 || hp <= 0)
    throw new Error('Invalid saved HP');
  const design = fromBlueprint(ship.blueprintSnapshot, order);
  const health = Math.min(1, hp / maxHp);
  // Damage carries over as a share because the two hit point scales differ: 40 of 80 is 0.5, so a
  // design of 800 starts at 400000 thousandths. The floor of 1 keeps a nearly dead ship from
  // starting at 0.
  return { ...design, currentHpMilli: Math.max(1, Math.floor(design.hp * 1000 * health)) };
}
