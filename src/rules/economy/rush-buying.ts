/** Money for work: a rushed job lacks no more industry, but still serves its minimum years. */
import { УСКОРЕНИЕ_МИНИМУМ, УСКОРЕНИЕ_ЦЕНА } from '../content';
import type { Colony } from '../state';
import { getPlayer } from '../state';
import { queueCostRemaining } from './shown-figures';

/** What it costs to close all the work the running job still lacks; 0 when there is none. */
export function ценаУскорения(colony: Colony | null | undefined): number {
  const missing = colony ? queueCostRemaining(colony) : 0;
  return missing > 0 ? Math.max(УСКОРЕНИЕ_МИНИМУМ, Math.ceil(missing * УСКОРЕНИЕ_ЦЕНА)) : 0;
}

export function ускоритьПостройку(colony: Colony): boolean {
  const owner = getPlayer(colony?.ownerId);
  const job = colony?.queue;
  const price = ценаУскорения(colony);
  if (!owner || !job || price <= 0 || owner.money < price) return false;
  owner.money -= price;
  colony.stock = job.work ?? job.cost;
  job.ускорено = true;
  job.доплата = (job.доплата ?? 0) + price;
  return true;
}
