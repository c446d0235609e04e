/** Orders that keep house in a colony: workers, tax, specialisation, the running job. */
import { cancelWaiting, colonySpecAvailable, dropJob } from '../economy';
import { abandonColony } from '../fleet';
import { clamp, isPlainRecord } from '../state';
import type { Alloc, Colony, Seat } from '../state/party-records';
import type { OrderEnvironment } from './orders';
import { type OrderData, text, type Unread, wholeNumber } from './orders-reading';

const TOP_TAX = 60;
const SPECIALISED_FROM = 5;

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

/** Stops the running job and pays back all it cost. The waiting ones stay. */
export function cancelJob(seat: Seat, data: OrderData<'снятьОчередь'>, env: OrderEnvironment): undefined {
  const colony = ownColony(seat, data, env);
  const owner = env.getPlayer(seat);
  if (colony?.queue && owner) dropJob(colony, owner);
}

/** Takes a project off the waiting list. It is named by what it is, since its place may have moved on meanwhile. */
export function cancelWaitingJob(
  seat: Seat,
  data: OrderData<'cancelWaiting'>,
  env: OrderEnvironment,
): undefined {
  const colony = ownColony(seat, data, env);
  const owner = env.getPlayer(seat);
  const wish = data.project;
  if (!colony || !owner || !isPlainRecord(wish)) return;
  const fields = ['kind', 'refId', 'blueprintId', 'paid'] as const;
  const project = colony.queued.find((each) =>
    fields.every((field) => (each[field] ?? null) === (wish[field] ?? null)),
  );
  if (project) cancelWaiting(colony, owner, project);
}

export function giveUpColony(seat: Seat, data: OrderData<'abandonColony'>, env: OrderEnvironment): undefined {
  const star = env.getStar(text(data.звезда));
  if (star && ownColony(seat, data, env)) abandonColony(star);
}

export function setTax(colony: Colony | null, rate: unknown): undefined {
  if (colony) colony.tax = clamp(wholeNumber(rate), 0, TOP_TAX);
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
  const colony = data.звезда === undefined ? null : ownColony(seat, data, env);
  if (!colony) return;
  setWorkers(colony, data.alloc, env);
  if (data.налог !== undefined) setTax(colony, data.налог);
  const spec = text(data.spec);
  if (spec && !colony.spec && colony.pop >= SPECIALISED_FROM && colonySpecAvailable(colony, spec)) {
    colony.spec = spec;
  }
}
