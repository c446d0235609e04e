/** What other screens say of a colony in a line: what is wrong with it, what it builds, what a building would change. */
import { msg, shownNumber, t, tИмя } from '../../lang';
import type { BuildingType } from '../../rules/content';
import {
  colonyDefBonus,
  colonyFoodInfo,
  colonyPopCap,
  constructionYearsLeftV2,
  estimateColonyOutputs,
  findDesign,
  idlePeople,
  type QueuedProject,
  RIOT_MORALE,
  yearsText,
} from '../../rules/economy';
import type { Blueprint } from '../../rules/fleet';
import { buildingOf, type Colony, clamp, G, getPlayer, type Star } from '../../rules/state';

/** Red must be seen to now, gold soon; dim is for information. */
export interface ColonyWarning {
  readonly icon: string;
  readonly tone: 'red' | 'gold' | 'dim';
  readonly text: string;
}

const LOW_MORALE = 35;
/** Less industry than this a year builds nothing. */
export const LEAST_INDUSTRY = 0.05;

export function colonyWarnings(star: Star): ColonyWarning[] {
  const { colony } = star;
  if (!colony) return [];
  const warnings: ColonyWarning[] = [];
  const warn = (icon: string, tone: ColonyWarning['tone'], text: string) =>
    warnings.push({ icon, tone, text });
  const food = colonyFoodInfo(colony);
  const idle = idlePeople(colony);
  if (food.yearsToStarve !== null) {
    warn(
      '🍽',
      'red',
      msg(food.stock < 0 ? 'col.hungryShort' : 'col.starveShort', { срок: yearsText(food.yearsToStarve) }),
    );
  }
  if (colony.morale < RIOT_MORALE) warn('✊', 'red', t('col.riskUnrest'));
  else if (colony.morale < LOW_MORALE) warn('😠', 'gold', t('col.lowMorale'));
  if (idle > 0) warn('💤', 'gold', msg('list.idleN', { n: idle }));
  if (!colony.queue) warn('🏗', 'gold', t('list.queueIdle'));
  const isForeign = G.ships.some((ship) => ship.travel?.toId === star.id && ship.ownerId !== star.ownerId);
  if (isForeign) warn('⚠', 'red', t('star.enemyFleet'));
  if (food.atCap && food.net > 0) warn('⛔', 'dim', t('list.popCapMark'));
  return warnings;
}

export function needsActionNow(warnings: readonly ColonyWarning[]): boolean {
  return warnings.some(({ tone }) => tone === 'red');
}

/** The running job with its progress. Plain text: it can hold a design's name that a player typed. */
export function queueLabel(colony: Colony): string {
  const job = colony.queue;
  if (!job) return t('list.queueEmpty');
  const slots = { что: jobName(colony), доля: Math.round(jobShare(colony) * 100) };
  const years = constructionYearsLeftV2(colony);
  if (years === 0) return msg('list.buildingReady', slots);
  if (Number.isFinite(years)) return msg('list.building', { ...slots, лет: yearsText(years) });
  return msg(colony.alloc.ind ? 'list.buildingNoEta' : 'list.buildingNoWorkers', slots);
}

/** How much of the running job's work is done, between 0 and 1. */
export function jobShare({ queue: job, stock }: Colony): number {
  return job ? clamp(stock / Math.max(1, job.work ?? job.cost), 0, 1) : 0;
}

export function queuedLabel(colony: Colony, waiting: QueuedProject): string {
  if (waiting.kind === 'building') return buildingOf(waiting.refId)?.name ?? '';
  const isDesign = waiting.kind === 'ship' || waiting.kind === 'colonizer';
  return isDesign ? designName(colony, waiting, 'job.ship') : t(`job.${waiting.kind}`);
}

/** What a building would change here, by the year and for good, or null when it changes nothing that a player counts. */
export function buildingEffectPreview(colony: Colony, building: BuildingType): string | null {
  const built: Colony = { ...colony, buildings: [...colony.buildings, building.id] };
  const before = estimateColonyOutputs(colony);
  const after = estimateColonyOutputs(built);
  const yearly = [
    changePiece('preview.food', after.food - before.food),
    changePiece('preview.industry', after.ind - before.ind),
    changePiece('preview.science', after.sci - before.sci),
    changePiece('preview.money', after.money - before.money),
  ].filter(Boolean);
  const pieces = yearly.length ? [msg('preview.perYear', { что: yearly.join(' · ') })] : [];
  const room = colonyPopCap(built) - colonyPopCap(colony);
  if (room > 0) pieces.push(msg('preview.popCap', { n: room }));
  const defence = Math.round(colonyDefBonus(built)) - Math.round(colonyDefBonus(colony));
  if (defence > 0) pieces.push(msg('preview.defence', { n: defence }));
  const { moraleMult, repairMult } = building.eff;
  if (moraleMult) pieces.push(msg('preview.morale', { n: Math.round(moraleMult * 100) }));
  if (repairMult) pieces.push(t('col.repairFaster'));
  return pieces.join(' · ') || null;
}

function changePiece(key: string, change: number): string | null {
  if (Math.abs(change) <= 0.05) return null;
  return (change > 0 ? '+' : '') + msg(key, { n: shownNumber(change) });
}

function jobName(colony: Colony): string {
  const job = colony.queue!;
  switch (job.kind) {
    case 'building':
      return buildingOf(job.refId)?.name ?? '';
    case 'houses':
      return msg('list.housing', { ур: (colony.housesLevel || 0) + 1 });
    case 'trade':
      return msg('list.tradeLevel', { ур: (colony.tradeLevel || 0) + 1 });
    case 'clone':
    case 'terra':
      return t(`job.${job.kind}`);
    default:
      return designName(colony, job, 'list.aShip');
  }
}

/** The design may be gone since the order; then the job's own copy still tells its name. */
function designName(
  colony: Colony,
  project: { blueprintId: string | null; blueprintSnapshot?: Blueprint | null },
  fallback: string,
): string {
  const design = findDesign(getPlayer(colony.ownerId), project.blueprintId) ?? project.blueprintSnapshot;
  return design ? tИмя(design.name) : t(fallback);
}
