/**
 * Computer powers design their own warships: every combination of researched hull, weapon and armour is tried with the
 * newest engine. The best that fits the budget is kept, and a half-filled economy variant for each hull.
 */
import { firstLetters, msg, tИмя } from '../../lang';
import {
  ARMORS,
  type ArmorType,
  ENGINES,
  type EngineType,
  type HullType,
  WEAPONS,
  type WeaponType,
  весОружия,
  корпусаДержавы,
} from '../content';
import { isResearched } from '../economy';
import { type Blueprint, type BlueprintParts, measureBlueprint, remember, добратьТяги } from '../fleet';
import { uid, физикаМассыВключена } from '../state';
import type { Player } from '../state/party-records';
import { aiShipBudget, shipPrice } from './fleet-size';
import { чистыйДоходДержавы } from './income';

/**
 * Hull size that calls for one engine, rounded to the nearest count: a hull of 500 gets 2, one of
 * 100 still gets 1.
 */
const HULL_PER_ENGINE = 220;
/**
 * Part of the space left after the engines that goes to armour; guns take the rest.
 */
const ARMOUR_SHARE = 0.3;
/**
 * A design must score above this share of the best one found so far before its half-filled variant
 * is noted.
 */
const ECONOMY_SCORE = 0.55;
/** Ready-made designs that the designer leaves in the list. */
const KEPT_DESIGNS = ['bp_scout', 'bp_frigate'];

interface Candidate {
  readonly parts: Readonly<BlueprintParts>;
  readonly price: number;
  readonly score: number;
  /** The same design half filled, when that can be built. */
  readonly economy: Readonly<BlueprintParts> | null;
}

/** Fitting a design takes many measurements, and its outcome depends on its parts alone. */
const candidates = new Map<string, Candidate | null>();

/** Replaces the power's warship designs; leaves the list alone when nothing fits the budget. */
export function aiUpgradeBlueprint(player: Player): void {
  // Ten years of net income lift the limit when the ship budget alone is lower.
  const budget = Math.round(Math.max(aiShipBudget(player), 10 * чистыйДоходДержавы(player)));
  const hulls = корпусаДержавы(player).filter(
    ({ id, colonizer }) => !colonizer && isResearched(player, 'hull', id),
  );
  const weapons = WEAPONS.filter(({ id }) => isResearched(player, 'weapon', id));
  const armors = ARMORS.filter(({ id }) => isResearched(player, 'armor', id));
  // Takes the researched engine that stands last in the list, so the order of ENGINES decides
  // which one counts as newest.
  const engine = ENGINES.findLast(({ id }) => isResearched(player, 'engine', id));
  if (!engine) return;

  let best: Candidate | null = null;
  const economy = new Map<number, BlueprintParts>();
  for (const hull of hulls) {
    for (const weapon of weapons) {
      for (const armor of armors) {
        const candidate = fittedDesign(hull, engine, weapon, armor);
        if (!candidate || candidate.price > budget) continue;
        if (!best || candidate.score > best.score) best = candidate;
        // The map holds one variant for each hull, so a later match replaces an earlier one of the
        // same hull.
        if (candidate.economy && candidate.score > ECONOMY_SCORE * best.score)
          economy.set(hull.id, candidate.economy);
      }
    }
  }
  // Without a winner the old list stays as it is, because a new list would drop the power's
  // present warships.
  if (best) player.blueprints = renewedList(player, best.parts, economy);
}

function fittedDesign(
  hull: HullType,
  engine: EngineType,
  weapon: WeaponType,
  armor: ArmorType,
): Candidate | null {
  // The mass physics switch belongs to the key, so a design measured under one setting is not
  // reused under the other.
  const key = [физикаМассыВключена(), hull.id, engine.id, weapon.id, armor.id].join();
  return remember(candidates, key, () => {
    const parts = fillHull(hull, engine, weapon, armor);
    const stats = measureBlueprint(parts);
    if (!parts || !stats?.valid) return null;
    const half = halfFilled(parts);
    // The score adds firepower, weighted by weapon, to 0.3 of the hit points. Price plays no part
    // in it; the caller compares that with the budget.
    return {
      parts,
      price: shipPrice(stats.cost),
      score: stats.shots * weapon.power * весОружия(weapon) + 0.3 * stats.hp,
      economy: measureBlueprint(half)?.valid ? half : null,
    };
  });
}

/**
 * Places engines first, then armour, then guns. Example: hull 400, engine size 50 with простор
 * 0.1, armour 20, weapon 50. Two engines leave 440 - 100 = 340; armour takes floor(102 / 20) = 5
 * plates, and the remaining 240 holds 4 guns.
 */
function fillHull(
  hull: HullType,
  engine: EngineType,
  weapon: WeaponType,
  armor: ArmorType,
): BlueprintParts | null {
  const engineCount = Math.max(1, Math.round(hull.size / HULL_PER_ENGINE));
  const space = Math.round(hull.size * (1 + engine.простор)) - engineCount * engine.size;
  if (space < weapon.size) return null;
  const armorCount = Math.max(0, Math.floor((ARMOUR_SHARE * space) / armor.size));
  const spaceForGuns = space - armorCount * armor.size;
  return добратьТяги({
    hullId: hull.id,
    engineId: engine.id,
    engineCount,
    armorId: armor.id,
    armorCount,
    weaponId: weapon.id,
    weaponCount: Math.max(1, Math.floor(spaceForGuns / weapon.size)),
  });
}

/**
 * Hull and engines stay the same. Five plates become 2, but a count of 0 or 1 becomes 1, so a
 * design without armour gains a plate here. That is one reason why the caller measures the result
 * again.
 */
function halfFilled(parts: BlueprintParts): BlueprintParts {
  return {
    ...parts,
    weaponCount: Math.max(1, Math.floor(parts.weaponCount / 2)),
    armorCount: Math.max(1, Math.floor(parts.armorCount / 2)),
  };
}

/**
 * Colony ships and the ready-made designs stay in front; all other old designs go. Economy
 * variants follow by rising hull id, and the war design comes last. A variant's id depends on its
 * hull alone, so it stays the same from one renewal to the next, while the war design gets a new
 * id each time.
 */
function renewedList(
  player: Player,
  war: BlueprintParts,
  economy: ReadonlyMap<number, BlueprintParts>,
): Blueprint[] {
  const kept = player.blueprints.filter(({ id, colonizer }) => colonizer || KEPT_DESIGNS.includes(id));
  const variants = [...economy.entries()]
    .sort(([a], [b]) => a - b)
    .map(([hullId, parts]) => ({ id: `bp_eco_${hullId}`, name: economyName(player, hullId), ...parts }));
  const name = msg('bp.aiWar', { кто: firstLetters(tИмя(player.name), 3) });
  // A kept design wins over a new one with the same id, so the list does not get that id twice.
  const designs = [...variants, { id: uid('bp'), name, ...war }].filter(
    ({ id }) => !kept.some((old) => old.id === id),
  );
  return [...kept, ...designs.map((design) => ({ ...design, colonizer: false }))];
}

function economyName(player: Player, hullId: number): string {
  const hull = корпусаДержавы(player).find(({ id }) => id === hullId);
  return msg('bp.aiEcon', { корпус: tИмя(hull?.name ?? '') });
}
