/** Fits out the ship designs that every power starts with. */
import {
  ARMORS,
  type DesignRole,
  ENGINES,
  HULLS,
  type HullType,
  stockDesignName,
  WEAPONS,
  ЗАГОТОВКИ_ЧЕРТЕЖЕЙ,
  весОружия,
  корпусДоступен,
  оружиеДоступно,
} from '../content';
import { добратьТяги } from './blueprint-figures';
import type { Blueprint, BlueprintParts } from './fleet-records';

/** Shares of a hull's space by role. */
const ENGINE_SHARES: Readonly<Partial<Record<DesignRole, number>>> = { разведка: 0.24, налёт: 0.24 };
const ARMOR_SHARES: Readonly<Partial<Record<DesignRole, number>>> = { разведка: 0.06, налёт: 0.16 };
const ENGINE_SHARE = 0.2;
const ARMOR_SHARE = 0.28;
const COLONIZER_ENGINE_SHARE = 0.15;
const LEAST_WEAPON_SPACE = 5;

/** Stock designs are made of parts that need no research. */
const OPEN_LEVEL = 0;

interface PartRow {
  readonly size: number;
  readonly treq?: number;
}

/** The part that gives most in the space, among those up to a theory level; the first row when there is none. */
export function лучшаяДеталь<Part extends PartRow>(
  parts: readonly Part[],
  level: number,
  space: number,
  value: (part: Part) => number,
): Part {
  let best: Part | undefined;
  let bestWorth = Number.NEGATIVE_INFINITY;
  for (const part of parts) {
    if ((part.treq ?? 0) > level) continue;
    const worth = Math.floor(space / part.size) * value(part);
    if (worth > bestWorth) {
      best = part;
      bestWorth = worth;
    }
  }
  return best ?? parts[0];
}

/** The parts of a stock design: shares of space by role, then made to fly. */
export function собратьЧертёж(
  hull: HullType,
  role: DesignRole,
  raceId: string | null | undefined,
): Omit<BlueprintParts, 'hullId'> {
  const engineSpace = hull.size * (ENGINE_SHARES[role] ?? ENGINE_SHARE);
  const armorSpace = hull.size * (ARMOR_SHARES[role] ?? ARMOR_SHARE);
  const engine = лучшаяДеталь(ENGINES, OPEN_LEVEL, engineSpace, ({ power }) => power);
  const armor = лучшаяДеталь(ARMORS, OPEN_LEVEL, armorSpace, ({ protect }) => protect);
  if (role === 'колония') {
    const engineCount = Math.max(1, Math.floor((hull.size * COLONIZER_ENGINE_SHARE) / engine.size));
    return {
      engineId: engine.id,
      engineCount,
      armorId: armor.id,
      armorCount: 0,
      weaponId: 0,
      weaponCount: 0,
    };
  }

  const engineCount = Math.max(1, Math.floor(engineSpace / engine.size));
  const armorCount = Math.max(role === 'разведка' ? 0 : 1, Math.floor(armorSpace / armor.size));
  const taken = engineCount * engine.size + armorCount * armor.size;
  const weaponSpace = Math.max(LEAST_WEAPON_SPACE, hull.size - taken);
  const allowed = WEAPONS.filter(({ id }) => оружиеДоступно(id, raceId));
  const weapon = лучшаяДеталь(
    allowed,
    OPEN_LEVEL,
    weaponSpace,
    (row) => row.power * (row.rate || 1) * весОружия(row),
  );
  const { hullId: _, ...parts } = добратьТяги({
    hullId: hull.id,
    engineId: engine.id,
    engineCount,
    armorId: armor.id,
    armorCount,
    weaponId: weapon.id,
    weaponCount: Math.max(1, Math.floor(weaponSpace / weapon.size)),
  });
  return parts;
}

/** The designs a power of this race, or the pirates, start with. */
export function defaultBlueprints(raceId: string | null | undefined): Blueprint[] {
  return ЗАГОТОВКИ_ЧЕРТЕЖЕЙ.flatMap(({ ключ, hullId, роль }) => {
    const hull = HULLS.find(({ id }) => id === hullId);
    if (!hull || !корпусДоступен(hullId, raceId)) return [];
    return {
      id: `bp_${ключ}`,
      name: stockDesignName(raceId, hull),
      hullId,
      ...собратьЧертёж(hull, роль, raceId),
      colonizer: роль === 'колония',
      locked: false,
    };
  });
}
