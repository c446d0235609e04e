/** What a ship design weighs, costs and can do. A design may be built only when it fits space, frame and lift. */
import {
  ARMOR_HP_MULT,
  ARMOR_K,
  ECONOMY_V2,
  RES_PER_ENGINE,
  RES_PER_HULL_SIZE,
  RES_PER_WEAPON,
  ВЕС_БРОНИ,
  ВЕС_ПЕРЕСЕЛЕНЦЕВ,
  ГРУЗ_КОРПУСА,
  весКорпуса,
} from '../content';
import type { Resources } from '../economy/colony-records';
import { armorOf, engineOf, getPlayer, hullOf, weaponOf, артефактДержавы, весУстановки } from '../state';
import type { BlueprintParts, BlueprintStats, Ship } from './fleet-records';

/** Of one kind in one design. */
export const MOST_PARTS = 10000;
/** Thrust of every engine; its generation enters speed through `power`. */
const ENGINE_THRUST = 170;
const MAX_THRUST_SHARE = 1.1;
/** Plates beyond this add hit points but no armour rating. */
const RATED_PLATES = 12;
const METAL_PER_PLATE = 1.2;
/** Size of a hull that is in no table, for the armour of old ships. */
const UNKNOWN_HULL_SIZE = 100;
const FITTING_STEPS = 400;

/** The figures of a design; raises on a design that cannot be measured. */
export function blueprintStats(blueprint: BlueprintParts): BlueprintStats {
  const stats = measureBlueprint(blueprint);
  if (!stats) throw new Error('Invalid ship component count');
  return stats;
}

/**
 * The figures of a design, or null when its part counts or part ids are no good. For designs that came from a save
 * or over the network, and wherever one bad design must not stop the year.
 */
export function measureBlueprint(blueprint: BlueprintParts | null | undefined): BlueprintStats | null {
  if (!blueprint) return null;
  const { engineCount, armorCount, weaponCount } = blueprint;
  if (!isPartCount(engineCount) || !isPartCount(armorCount) || !isPartCount(weaponCount)) return null;
  const hull = hullOf(blueprint.hullId);
  const engine = engineOf(blueprint.engineId);
  const armor = armorOf(blueprint.armorId);
  const weapon = weaponOf(blueprint.weaponId);
  if (!hull || !engine || !armor || !weapon) return null;

  const spaceUsed = engineCount * engine.size + armorCount * armor.size + weaponCount * weapon.size;
  const spaceMax = Math.round(hull.size * (1 + (engineCount > 0 ? engine.простор : 0)));
  const mountWeight = весУстановки(weapon);
  const cargo = armorCount * armor.size * ВЕС_БРОНИ + weaponCount * mountWeight;
  const cargoMax = Math.round(hull.size * ГРУЗ_КОРПУСА);
  const mass = весКорпуса(hull) + cargo + (hull.colonizer ? ВЕС_ПЕРЕСЕЛЕНЦЕВ : 0);
  const lift = engineCount * engine.подъём;
  const тесно = spaceUsed > spaceMax;
  const каркас = cargo > cargoMax;
  const тяжело = mass > lift;

  const cost = Math.max(
    1,
    Math.round(hull.cost + engineCount * engine.cost + armorCount * armor.cost + weaponCount * weapon.cost),
  );
  const thrust = Math.min(
    MAX_THRUST_SHARE,
    (engineCount * ENGINE_THRUST) / Math.max(1, mass + hull.size * 0.5),
  );
  return {
    spaceUsed,
    spaceMax,
    cargo,
    cargoMax,
    mass,
    lift,
    каркас,
    cost,
    attack: weaponCount * weapon.power,
    hp: Math.round(hull.size * 0.6 + armorCount * armor.protect * ARMOR_HP_MULT),
    speed: Math.max(1, Math.round(12 * engine.power * thrust * (1 + (hull.speedBonus ?? 0)))),
    upkeep: Math.max(1, Math.ceil(cost * ECONOMY_V2.shipUpkeepRate + hull.size * 0.002 + 0.3)),
    armorRating: armorRating(armor.protect, armorCount, hull.size),
    shots: Math.max(1, Math.round((weaponCount * weapon.rate) / 4)),
    shotDamage: weapon.power,
    weaponClass: weapon.cls,
    тесно,
    тяжело,
    перебор: {
      место: Math.max(0, spaceUsed - spaceMax),
      каркас: Math.max(0, Math.round(cargo - cargoMax)),
      подъём: Math.max(0, Math.round(mass - lift)),
    },
    весУстановки: mountWeight,
    valid: !тесно && !тяжело && !каркас,
  };
}

/**
 * Makes a design fly that was laid out by shares of space: more engines while they fit, else fewer plates and guns.
 * The last gun always stays, so a hopeless design comes back still invalid.
 */
export function добратьТяги<B extends BlueprintParts>(blueprint: B): B {
  const engine = engineOf(blueprint.engineId);
  const armor = armorOf(blueprint.armorId);
  for (let step = 0; step < FITTING_STEPS; step++) {
    const stats = measureBlueprint(blueprint);
    if (!stats || !engine || !armor || stats.valid) break;
    if (stats.тяжело && !stats.каркас && hasRoomForEngine(blueprint, stats.spaceUsed)) {
      blueprint.engineCount++;
      continue;
    }
    const platesWeigh = blueprint.armorCount * armor.size * ВЕС_БРОНИ;
    const gunsWeigh = blueprint.weaponCount * stats.весУстановки;
    if (blueprint.armorCount > 0 && (platesWeigh >= gunsWeigh || blueprint.weaponCount <= 1)) {
      blueprint.armorCount--;
    } else if (blueprint.weaponCount > 1) blueprint.weaponCount--;
    else break;
  }
  return blueprint;
}

/** Raw materials a design needs. Colony ships are bought with money alone. */
export function shipResourceCost(blueprint: BlueprintParts): Resources {
  const hull = hullOf(blueprint.hullId) ?? hullOf(0)!;
  if (hull.colonizer) return { metal: 0, crystal: 0, gas: 0 };
  return {
    metal: Math.max(
      1,
      Math.round(hull.size * RES_PER_HULL_SIZE + (blueprint.armorCount || 0) * METAL_PER_PLATE),
    ),
    crystal: Math.round((blueprint.weaponCount || 0) * RES_PER_WEAPON),
    gas: Math.round((blueprint.engineCount || 0) * RES_PER_ENGINE),
  };
}

/** Armour rating of a built ship in battle: its own design, and its owner's armour relic of the moment. */
export function shipArmorRating(ship: Ship): number {
  const design = ship.blueprintSnapshot;
  if (!design?.armorCount) return 0;
  const armor = armorOf(design.armorId ?? 0);
  if (!armor) return 0;
  const size = hullOf(design.hullId)?.size ?? UNKNOWN_HULL_SIZE;
  const relic = артефактДержавы(getPlayer(ship.ownerId), 'fleetDefMult');
  return armorRating(armor.protect, design.armorCount, size) * (1 + relic);
}

function armorRating(protect: number, plates: number, hullSize: number): number {
  if (!plates) return 0;
  return protect * (0.75 + Math.min(RATED_PLATES, plates) * 0.045) * ARMOR_K * (1 + hullSize / 1800);
}

function hasRoomForEngine(blueprint: BlueprintParts, spaceUsed: number): boolean {
  const engine = engineOf(blueprint.engineId)!;
  const hull = hullOf(blueprint.hullId)!;
  return spaceUsed + engine.size <= Math.round(hull.size * (1 + engine.простор));
}

function isPartCount(count: unknown): boolean {
  return Number.isSafeInteger(count) && (count as number) >= 0 && (count as number) <= MOST_PARTS;
}
