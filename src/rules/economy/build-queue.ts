/**
 * A colony builds one project and may hold a few more behind it, each paid in full when ordered. What became impossible
 * is paid back, never lost in silence.
 */
import { msg } from '../../lang';
import { RESOURCES } from '../content';
import { shipResourceCost } from '../fleet';
import type { Blueprint } from '../fleet/fleet-records';
import { host } from '../host';
import type { Colony, Player } from '../state';
import { getPlayer, вестьИгроку, моёМесто } from '../state';
import { colonyName } from './colony-figures';
import { economyOutputV2 } from './colony-output';
import type { ProjectKind, ProjectName, QueuedProject } from './colony-records';
import { orderedOfKind } from './development';
import {
  type DesignRef,
  economyProjectV2,
  findDesign,
  type ProjectRef,
  допустимыйПроект,
  стоимостьПроекта,
} from './projects';
import { queueCostRemaining } from './shown-figures';
import { supplyResources } from './supply';

/** Places behind the running job. */
export const MAX_WAITING = 4;

/**
 * Starts a project, or pays for it and lets it wait behind the running one. False when it is refused; then nothing has
 * moved. Only the queue itself passes `paid` and `fromQueue`, for a project that waited.
 */
export function startQueue(
  colony: Colony,
  kind: ProjectKind,
  refId?: ProjectRef,
  blueprintId?: DesignRef,
  paid?: number,
  fromQueue = false,
): boolean {
  const owner = getPlayer(colony?.ownerId);
  if (!owner || !допустимыйПроект(colony, kind, refId, blueprintId, !fromQueue)) return false;
  if (!fromQueue && !colony.queue && colony.queued?.length) подтянутьОчередь(colony, owner);
  if (!(colony.alloc.ind > 0)) return false;
  if (colony.queue) {
    return !fromQueue && paid === undefined && prepay(colony, owner, kind, refId, blueprintId);
  }

  const work = economyProjectV2(colony, kind, refId, blueprintId);
  if (!work) return false;
  const price = стоимостьПроекта(colony, kind, refId, blueprintId);
  const blueprint = kind === 'ship' || kind === 'colonizer' ? findDesign(owner, blueprintId) : null;
  const cost = blueprint
    ? payForShip(colony, owner, blueprint, price, paid)
    : (paid ?? payForWork(owner, price));
  if (cost === null) return false;

  colony.queue = {
    kind,
    refId: refId ?? null,
    blueprintId: blueprintId ?? null,
    cost,
    ...work,
    elapsed: 0,
    blueprintSnapshot: blueprint && { ...blueprint },
  };
  colony.stock = 0;
  playFor(owner, 'build-start');
  return true;
}

/** Puts the queue in order at the start of the colony year: pays back what became impossible, starts what waits. */
export function подтянутьОчередь(colony: Colony, player: Player): void {
  const job = colony.queue;
  if (job && !допустимыйПроект(colony, job.kind, job.refId, job.blueprintId)) {
    reportRefund(colony, dropJob(colony, player));
  }
  if (!colony.queued?.length) return;
  colony.queued = colony.queued.filter((waiting) => {
    if (!waiting) return false;
    if (допустимыйПроект(colony, waiting.kind, waiting.refId, waiting.blueprintId)) return true;
    refundWaiting(colony, player, waiting);
    return false;
  });
  if (!(colony.alloc.ind > 0)) return;
  while (!colony.queue && colony.queued.length) {
    const next = colony.queued.shift()!;
    if (!startWaiting(colony, next)) refundWaiting(colony, player, next);
  }
}

/** Starts a project that has left the waiting list. */
export function startWaiting(
  colony: Colony,
  { kind, refId, blueprintId, paid, order }: QueuedProject,
): boolean {
  const isStarted = startQueue(colony, kind, refId, blueprintId, paid, true);
  if (isStarted && order) colony.queue!.order = order;
  return isStarted;
}

/** Whether both are one project. Without the number of an order, those ordered alike stand for one another. */
export function isSameProject(a: ProjectName, b: ProjectName): boolean {
  const fields = ['kind', 'refId', 'blueprintId', 'order'] as const;
  return fields.every((field) => (a[field] ?? null) === (b[field] ?? null));
}

/** Cancels the running job and returns the credits paid back: its price and what rushing it cost. */
export function dropJob(colony: Colony, player: Player): number {
  const refund = (colony.queue?.cost ?? 0) + (colony.queue?.доплата ?? 0);
  player.money += refund;
  colony.queue = null;
  colony.stock = 0;
  return refund;
}

/** Takes one project off the waiting list and pays it back. */
export function cancelWaiting(colony: Colony, player: Player, project: QueuedProject): void {
  const place = colony.queued.findIndex(
    (each) => isSameProject(each, project) && (each.paid ?? null) === (project.paid ?? null),
  );
  if (place < 0) return;
  colony.queued.splice(place, 1);
  player.money += project.paid ?? 0;
}

/** Years that the minimum term of the running job still holds. */
export function летПоСрокуСтройки(colony: Colony | null | undefined): number {
  const job = colony?.queue;
  return job ? Math.max(0, (job.minYears || 0) - (job.elapsed || 0)) : 0;
}

/** Years left on the running job, infinite without industry. */
export function constructionYearsLeftV2(colony: Colony | null | undefined): number {
  if (!colony?.queue) return 0;
  const work = queueCostRemaining(colony);
  const years = work > 0 ? Math.ceil(work / economyOutputV2(colony).ind) : 0;
  return Math.max(years, летПоСрокуСтройки(colony));
}

/** Sounds are heard only by the seat that this client plays. */
export function playFor(player: Player, sound: string): void {
  if (player.id === моёМесто()) host.звук?.(sound);
}

function prepay(
  colony: Colony,
  owner: Player,
  kind: ProjectKind,
  refId: ProjectRef,
  blueprintId: DesignRef,
): boolean {
  colony.queued ??= [];
  if (colony.queued.length >= MAX_WAITING) return false;
  const price = стоимостьПроекта(colony, kind, refId, blueprintId, orderedOfKind(colony, kind));
  if (owner.money < price) return false;
  owner.money -= price;
  colony.queued.push({ kind, refId: refId ?? null, blueprintId: blueprintId ?? null, paid: price });
  return true;
}

/** Takes a building's or a development's price; null when the treasury cannot pay. */
function payForWork(owner: Player, price: number): number | null {
  if (owner.money < price) return refuse(owner);
  owner.money -= price;
  return price;
}

/**
 * Takes a ship's raw materials and its price of today, which for a ship that waited is settled against what was paid.
 * Money is looked at first, so a refusal has moved no goods.
 */
function payForShip(
  colony: Colony,
  owner: Player,
  blueprint: Blueprint,
  price: number,
  paid = 0,
): number | null {
  const due = Math.max(0, price - paid);
  if (owner.money < due) return refuse(owner);
  const need = shipResourceCost(blueprint);
  if (!supplyResources(colony, need, owner.money - due)) return null;
  for (const { id } of RESOURCES) colony.res[id] = Math.max(0, colony.res[id] - need[id]);
  owner.money -= price - paid;
  return price;
}

function refuse(owner: Player): null {
  playFor(owner, 'denied');
  return null;
}

function refundWaiting(colony: Colony, player: Player, { paid }: QueuedProject): void {
  player.money += paid ?? 0;
  reportRefund(colony, paid ?? 0);
}

function reportRefund(colony: Colony, refund: number): void {
  const text = msg('log.queueRefund', { где: colonyName(colony), сумма: Math.round(refund) });
  вестьИгроку(colony.ownerId, text, 'building');
}
