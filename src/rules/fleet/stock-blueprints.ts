/**
 * Once a year every power gets a design for each hull it has researched. A human's designs are his own business: only
 * a missing one is added, from the simplest parts. Computer powers re-arm theirs with the best parts they know.
 */
import { msg, tИмя } from '../../lang';
import {
  ARMORS,
  ENGINES,
  type HullType,
  type WeaponType,
  весОружия,
  корпусаДержавы,
  оружиеДержавы,
} from '../content';
import { isResearched } from '../economy';
import { addMessage, вестьИгроку, физикаМассыВключена, человекНаМесте } from '../state';
import type { Player } from '../state/party-records';
import { blueprintStats, measureBlueprint } from './blueprint-figures';
import { remember } from './design-memory';
import type { Blueprint, BlueprintParts } from './fleet-records';
import { собратьЧертёж } from './starting-designs';

/** Names of stock designs by hull; other hulls lend their own name. */
export const STOCK_HULL_NAMES: Readonly<Record<number, string>> = {
  2: 'КРЕЙСЕР',
  3: 'ЛИНКОР',
  4: 'ЛЕВИАФАН',
  6: 'РЕЙДЕР',
  7: 'ДРЕДНОУТ',
};

const FILLING_STEPS = 400;

interface KnownParts {
  engineId: number;
  armorId: number;
  /** The most effective first. */
  weaponIds: number[];
}

interface FilledHull {
  readonly design: Readonly<BlueprintParts>;
  readonly attack: number;
}

/** Filling a hull takes hundreds of measurements, and its outcome changes only with research. */
const filledHulls = new Map<string, FilledHull | null>();

export function ensureStockBlueprints(player: Player | null | undefined): void {
  if (!player || player.isPirate) return;
  const parts = player.isAI ? knownParts(player) : null;
  for (const hull of корпусаДержавы(player)) {
    if (hull.colonizer || !isResearched(player, 'hull', hull.id)) continue;
    const existing = player.blueprints.find((design) => !design.colonizer && design.hullId === hull.id);
    if (parts) rearm(player, parts, hull, existing);
    else if (!player.isAI && !existing) addSimplest(player, hull);
  }
}

function addSimplest(player: Player, hull: HullType): void {
  const design = stockDesign(player, hull, собратьЧертёж(hull, 'линейный', player.race));
  if (!measureBlueprint(design)?.valid) return;
  player.blueprints.push({ ...design, locked: false });
  if (!человекНаМесте(player.id)) return;
  addMessage(msg('log.blueprint', { что: tИмя(design.name), ещё: hull.name }), { pid: player.id });
  вестьИгроку(player.id, msg('log.newBlueprint', { что: tИмя(design.name) }), 'research');
}

function rearm(player: Player, parts: KnownParts, hull: HullType, existing: Blueprint | undefined): void {
  const strongest = strongestOn(hull, parts);
  if (!strongest) return;
  const { design, attack } = strongest;
  if (!existing) player.blueprints.push(stockDesign(player, hull, design));
  else if (attack > (measureBlueprint(existing)?.attack ?? 0)) Object.assign(existing, design);
}

/** The id itself, or the next one like it: a design keeps its id when its player gives it another hull. */
export function freeDesignId(designs: readonly Blueprint[], id: string): string {
  const isTaken = (each: string) => designs.some((design) => design.id === each);
  let free = id;
  for (let n = 2; isTaken(free); n++) free = `${id}_${n}`;
  return free;
}

function stockDesign(player: Player, hull: HullType, parts: Omit<BlueprintParts, 'hullId'>): Blueprint {
  return {
    id: freeDesignId(player.blueprints, `bp_stock_${hull.id}`),
    name: STOCK_HULL_NAMES[hull.id] ?? hull.name,
    hullId: hull.id,
    ...parts,
    colonizer: false,
  };
}

function knownParts(player: Player): KnownParts | null {
  const engine = strongest(
    ENGINES,
    ({ id }) => isResearched(player, 'engine', id),
    ({ power }) => power,
  );
  const armor = strongest(
    ARMORS,
    ({ id }) => isResearched(player, 'armor', id),
    ({ protect }) => protect,
  );
  if (!engine || !armor) return null;
  const worth = (weapon: WeaponType) => weapon.power * weapon.rate * весОружия(weapon);
  const weapons = оружиеДержавы(player)
    .filter(({ id }) => isResearched(player, 'weapon', id))
    .sort((a, b) => worth(b) - worth(a))
    .map(({ id }) => id);
  return { engineId: engine.id, armorId: armor.id, weaponIds: weapons };
}

/** The hull filled with the best parts that fit it; null when not even one gun flies. */
function strongestOn(hull: HullType, { engineId, armorId, weaponIds }: KnownParts): FilledHull | null {
  const key = [физикаМассыВключена(), hull.id, engineId, armorId, ...weaponIds].join();
  return remember(filledHulls, key, () => {
    const base = { hullId: hull.id, engineId, engineCount: 2, armorId, armorCount: 1, weaponCount: 1 };
    for (const weaponId of weaponIds) {
      const design = { ...base, weaponId };
      if (!measureBlueprint(design)?.valid) continue;
      fillHull(design);
      return { design, attack: blueprintStats(design).attack };
    }
    return null;
  });
}

/** Adds a gun and a plate in turn until one no longer fits. */
function fillHull(design: BlueprintParts): void {
  for (let step = 0; step < FILLING_STEPS; step++) {
    if (!addPart(design, 'weaponCount') || !addPart(design, 'armorCount')) break;
  }
}

/** Adds the part, with one more engine where that makes it fly; else leaves the design as it was. */
function addPart(design: BlueprintParts, part: 'weaponCount' | 'armorCount'): boolean {
  design[part]++;
  const stats = measureBlueprint(design);
  if (stats?.valid) return true;
  if (stats?.тяжело && !stats.тесно) {
    design.engineCount++;
    if (measureBlueprint(design)?.valid) return true;
    design.engineCount--;
  }
  design[part]--;
  return false;
}

function strongest<Row>(
  table: readonly Row[],
  isOpen: (row: Row) => boolean,
  worth: (row: Row) => number,
): Row | undefined {
  let best: Row | undefined;
  for (const row of table) if (isOpen(row) && (!best || worth(row) > worth(best))) best = row;
  return best;
}
