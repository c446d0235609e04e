/** Orders that keep house in a colony: workers, tax, specialisation, the running job. */
import {
  cancelWaiting,
  changeHousehold,
  dropJob,
  type HouseholdChange,
  isSameProject,
  MIXES,
  type MixName,
  type ProjectName,
  type QueuedProject,
  TOP_TAX,
  taxEverywhere,
} from '../economy';
import { abandonColony } from '../fleet';
import { clamp, isPlainRecord } from '../state';
import type { Alloc, Colony, Seat } from '../state/party-records';
import type { OrderEnvironment } from './orders';
import { type OrderData, text, type Unread, wholeNumber } from './orders-reading';

const JOBS = ['farm', 'ind', 'sci', 'mine'] as const satisfies readonly (keyof Alloc)[];

/** The colony an order names, when the seat owns it. It may have been lost meanwhile. */
export function ownColony(
  seat: Seat,
  { звезда }: { readonly звезда?: unknown },
  env: OrderEnvironment,
): Colony | null {
  const star = env.getStar(text(звезда));
  if (star?.colony && star.ownerId === Number(seat)) return star.colony;
  env.leaveOut?.('сейчас это невозможно');
  return null;
}

/** The colony whose running job an order is about. Another job that runs there by now is not meant. */
export function colonyWithJob(
  seat: Seat,
  data: OrderData<'снятьОчередь' | 'ускорить'>,
  env: OrderEnvironment,
): Colony | null {
  const colony = ownColony(seat, data, env);
  const { job } = data;
  if (!colony?.queue || (isPlainRecord(job) && !isSameProject(colony.queue, job as ProjectName))) return null;
  return colony;
}

/** Stops the running job and pays back all it cost. The waiting ones stay. */
export function cancelJob(seat: Seat, data: OrderData<'снятьОчередь'>, env: OrderEnvironment): undefined {
  const colony = colonyWithJob(seat, data, env);
  const owner = env.getPlayer(seat);
  if (colony && owner) dropJob(colony, owner);
}

/** Takes a project off the waiting list. It is named by what it is, since its place may have moved on meanwhile. */
export function cancelWaitingJob(
  seat: Seat,
  data: OrderData<'cancelWaiting'>,
  env: OrderEnvironment,
): undefined {
  const colony = ownColony(seat, data, env);
  const owner = env.getPlayer(seat);
  if (colony && owner && isPlainRecord(data.project)) {
    cancelWaiting(colony, owner, data.project as unknown as QueuedProject);
  }
}

export function giveUpColony(seat: Seat, data: OrderData<'abandonColony'>, env: OrderEnvironment): undefined {
  const star = env.getStar(text(data.звезда));
  if (star && ownColony(seat, data, env)) abandonColony(star);
}

export function setTax(colony: Colony | null, rate: unknown): undefined {
  if (colony) colony.tax = readTax(rate);
}

/** Replaces all four shares at once, unless they ask for more people than there are. */
export function setWorkers(colony: Colony | null, wish: unknown, env: OrderEnvironment): undefined {
  if (!colony || !isPlainRecord(wish)) return;
  const shares: Unread<Alloc> = wish;
  const farm = wholeNumber(shares.farm);
  const ind = wholeNumber(shares.ind);
  const sci = wholeNumber(shares.sci);
  const mine = wholeNumber(shares.mine);
  if (Math.min(farm, ind, sci, mine) >= 0 && farm + ind + sci + mine <= colony.pop) {
    colony.alloc = { farm, ind, sci, mine };
  } else env.leaveOut?.('на эти работы не хватает жителей');
}

/** The seat's habits, which need no star, and then the household of one colony. */
export function keepHouse(seat: Seat, data: OrderData<'хозяйство'>, env: OrderEnvironment): undefined {
  const { G } = env;
  if (data.автонайм !== undefined) {
    G.autoStaffМеста ??= {};
    G.autoStaffМеста[seat] = Boolean(data.автонайм);
  }
  if (data.пределКонвоев !== undefined) {
    G.convoyLimitМеста ??= {};
    G.convoyLimitМеста[seat] = Math.max(0, wholeNumber(data.пределКонвоев));
  }
  if (data.taxEverywhere !== undefined) taxEverywhere(seat, readTax(data.taxEverywhere));
  const colony = data.звезда === undefined ? null : ownColony(seat, data, env);
  if (!colony) return;
  setWorkers(colony, data.alloc, env);
  changeHousehold(colony, readChange(data));
}

function readChange(data: OrderData<'хозяйство'>): HouseholdChange {
  const workers = isPlainRecord(data.workers) ? data.workers : {};
  const named = JOBS.filter((job) => workers[job] !== undefined);
  return {
    workers: Object.fromEntries(named.map((job) => [job, wholeNumber(workers[job])])),
    mix: (Object.keys(MIXES) as MixName[]).find((mix) => mix === data.mix),
    placeIdle: data.placeIdle === true,
    налог: data.налог === undefined ? undefined : readTax(data.налог),
    isExample: data.isExample === true,
    spec: text(data.spec),
  };
}

function readTax(rate: unknown): number {
  return clamp(wholeNumber(rate), 0, TOP_TAX);
}
