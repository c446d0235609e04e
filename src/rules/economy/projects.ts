/** What a colony may build, for how much money and work, and why an order would be refused. Nothing here writes. */
import { msg, t } from '../../lang';
import { ECONOMY_V2 } from '../content';
import { measureBlueprint, shipResourceCost } from '../fleet';
import type { Blueprint } from '../fleet/fleet-records';
import type { Colony, Player, ResearchRef } from '../state';
import { buildingOf, getPlayer, hullOf } from '../state';
import { economyDiscountV2, SHIP_PRICE_MARKUP } from './colony-output';
import type { DevelopmentKind, ProjectKind, ProjectWork } from './colony-records';
import {
  canClone,
  canTerraform,
  developmentLevel,
  isDevelopment,
  terraformBlockReason,
  можноЕщёРазвитие,
  пределРазвития,
  ценаЗакладки,
} from './development';
import { isResearched } from './research-queue';
import { сметаСнабжения } from './supply';

const DEVELOPMENT_YEARS: Readonly<Record<DevelopmentKind, number>> = {
  houses: 4,
  trade: 5,
  clone: 6,
  terra: 14,
};
const WORK_PER_CREDIT = 1.5;

/** What a project is about: a building's id or a design's id, as its kind asks. */
export type ProjectRef = number | null | undefined;
export type DesignRef = string | null | undefined;

/** The price of a project in credits; what does not exist cannot be paid for. */
export function стоимостьПроекта(
  colony: Colony,
  kind: ProjectKind,
  refId?: ProjectRef,
  blueprintId?: DesignRef,
  shift?: number,
): number {
  if (isDevelopment(kind)) return ценаЗакладки(colony, kind, shift)!;
  if (kind === 'building') return buildingOf(refId)?.cost ?? Number.POSITIVE_INFINITY;
  const owner = getPlayer(colony.ownerId);
  const stats = measureBlueprint(findDesign(owner, blueprintId));
  if (!stats) return Number.POSITIVE_INFINITY;
  return Math.max(1, Math.round(stats.cost * SHIP_PRICE_MARKUP * economyDiscountV2(owner, colony)));
}

/** The work a project takes, or null for a building or design that does not exist. `shift` counts as for the price. */
export function economyProjectV2(
  colony: Colony,
  kind: ProjectKind,
  refId?: ProjectRef,
  blueprintId?: DesignRef,
  shift?: number,
): ProjectWork | null {
  if (isDevelopment(kind)) {
    return {
      work: Math.ceil(WORK_PER_CREDIT * ценаЗакладки(colony, kind, shift)!),
      minYears: DEVELOPMENT_YEARS[kind],
    };
  }
  if (kind === 'building') {
    const building = buildingOf(refId);
    return building ? { work: building.work, minYears: building.minYears } : null;
  }
  const blueprint = findDesign(getPlayer(colony.ownerId), blueprintId);
  const stats = measureBlueprint(blueprint);
  const size = hullOf(blueprint?.hullId)?.size;
  if (!stats || size === undefined) return null;
  return {
    work: Math.ceil(2 * stats.cost + (kind === 'colonizer' ? 0.2 : 0.8) * size),
    minYears: ECONOMY_V2.shipsMinimumYears[size as keyof typeof ECONOMY_V2.shipsMinimumYears],
  };
}

/**
 * Whether the colony may build this now. A new order counts what is already ordered; a project that waits itself is
 * judged by the present state alone.
 */
export function допустимыйПроект(
  colony: Colony | null | undefined,
  kind: ProjectKind,
  refId?: ProjectRef,
  blueprintId?: DesignRef,
  countQueued = false,
): boolean {
  const owner = colony ? getPlayer(colony.ownerId) : null;
  if (!colony || !owner) return false;
  switch (kind) {
    case 'houses':
    case 'trade':
      return hasLevelLeft(colony, kind, countQueued);
    case 'clone':
      return hasLevelLeft(colony, kind, countQueued) && canClone(colony);
    case 'terra':
      return hasLevelLeft(colony, kind, countQueued) && canTerraform(colony);
    case 'building':
      return (
        refId != null &&
        buildingOf(refId) !== undefined &&
        isResearched(owner, 'building', refId) &&
        !colony.buildings.includes(refId) &&
        !(countQueued && isBuildingOrdered(colony, refId))
      );
    case 'ship':
    case 'colonizer':
      return canBuildDesign(owner, findDesign(owner, blueprintId), kind === 'colonizer');
    default:
      return false;
  }
}

/** Why an order would be refused, or null. A full waiting list and a price beyond the treasury have texts of the screen. */
export function queueBlockReason(
  colony: Colony,
  kind: ProjectKind,
  refId?: ProjectRef,
  blueprintId?: DesignRef,
): string | null {
  const owner = getPlayer(colony.ownerId);
  if (!owner) return null;
  if (!(colony.alloc.ind > 0)) return t('err.noWorkers');
  if (!можноЕщёРазвитие(colony, kind)) return t('err.levelMax');
  if (kind === 'terra' && !canTerraform(colony)) return terraformBlockReason(colony);
  if (!допустимыйПроект(colony, kind, refId, blueprintId, true)) return t('err.projectUnavailable');
  const blueprint = kind === 'ship' || kind === 'colonizer' ? findDesign(owner, blueprintId) : null;
  if (!blueprint) return null;

  const build = стоимостьПроекта(colony, kind, refId, blueprintId);
  const supply = сметаСнабжения(colony, shipResourceCost(blueprint)).цена;
  const total = build + supply;
  return owner.money < total ? msg('err.buildAndSupply', { build, supply, total }) : null;
}

export function findDesign(owner: Player | null, blueprintId: DesignRef): Blueprint | null {
  return owner?.blueprints.find(({ id }) => id === blueprintId) ?? null;
}

function hasLevelLeft(colony: Colony, kind: DevelopmentKind, countQueued: boolean): boolean {
  return countQueued ? можноЕщёРазвитие(colony, kind) : developmentLevel(colony, kind) < пределРазвития(kind);
}

function isBuildingOrdered(colony: Colony, refId: number): boolean {
  if (colony.queue?.kind === 'building' && colony.queue.refId === refId) return true;
  return (colony.queued ?? []).some((waiting) => waiting?.kind === 'building' && waiting.refId === refId);
}

/** Whether the power knows every part of a design that fits together. */
export function canBuildDesign(owner: Player, blueprint: Blueprint | null, colonizer: boolean): boolean {
  if (!blueprint || Boolean(blueprint.colonizer) !== colonizer) return false;
  const hasPart = (type: ResearchRef['type'], id: number | null | undefined) =>
    id == null || isResearched(owner, type, id);
  return (
    hasPart('hull', blueprint.hullId) &&
    hasPart('weapon', blueprint.weaponId) &&
    hasPart('engine', blueprint.engineId) &&
    hasPart('armor', blueprint.armorId) &&
    measureBlueprint(blueprint)?.valid === true
  );
}
