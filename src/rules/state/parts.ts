/** The rows of ship parts and buildings by id, and what a weapon weighs on a hull. */
import {
  ARMORS,
  type ArmorType,
  BUILDINGS,
  type BuildingType,
  ENGINES,
  type EngineType,
  HULLS,
  type HullType,
  WEAPONS,
  type WeaponType,
  ВЕС_ОРУЖИЯ,
} from '../content';
import { G } from './open-party';

/** Stock designs that a power always keeps: other rules build from them. */
export const KEPT_DESIGNS: readonly string[] = ['bp_scout', 'bp_frigate', 'bp_colony'];

interface Row {
  readonly id: number;
}

const indexes = new WeakMap<readonly Row[], Map<number, Row>>();

export function hullOf(id: number | null | undefined): HullType | undefined {
  return rowOf(HULLS, id);
}

export function engineOf(id: number | null | undefined): EngineType | undefined {
  return rowOf(ENGINES, id);
}

export function armorOf(id: number | null | undefined): ArmorType | undefined {
  return rowOf(ARMORS, id);
}

export function weaponOf(id: number | null | undefined): WeaponType | undefined {
  return rowOf(WEAPONS, id);
}

export function buildingOf(id: number | null | undefined): BuildingType | undefined {
  return rowOf(BUILDINGS, id);
}

/** Whether the open party weighs weapons by their mass. Older parties weigh them by their size. */
export function физикаМассыВключена(): boolean {
  return Boolean(G?.физикаМассы);
}

/** The weight of one weapon mount. */
export function весУстановки(weapon: WeaponType | null | undefined): number {
  if (!weapon) return 0;
  return физикаМассыВключена() ? (weapon.mass ?? weapon.size) : weapon.size * ВЕС_ОРУЖИЯ;
}

/** The first row with this id. Tables never change their rows, so each is indexed once. */
function rowOf<R extends Row>(table: readonly R[], id: number | null | undefined): R | undefined {
  let index = indexes.get(table) as Map<number, R> | undefined;
  if (!index) {
    index = new Map();
    for (const row of table) if (!index.has(row.id)) index.set(row.id, row);
    indexes.set(table, index);
  }
  return index.get(id as number);
}
