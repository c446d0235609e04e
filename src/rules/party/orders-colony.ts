/** Orders that keep house in a colony: workers, tax, specialisation, the running job. */
import { cancelWaiting, colonySpecAvailable, dropJob, type ProjectKind } from '../economy';
import { abandonColony } from '../fleet';
import { clamp, isPlainRecord } from '../state';
import type { Colony, Seat } from '../state/party-records';
import type { OrderEnvironment } from './orders';
import { type OrderData, text, wholeNumber } from './orders-reading';

export type ProjectKinds = readonly ProjectKind[];

const TOP_TAX = 60;
const SPECIALISED_FROM = 5;

/** The colony an order names, when the seat owns it. */
export function ownColony(seat: Seat, data: OrderData, env: OrderEnvironment): Colony | null {
  const star = env.getStar(text(data.звезда));
  return star?.colony && star.ownerId === Number(seat) ? star.colony : null;
}

/** Stops the running job and pays back all it cost. The waiting ones stay. */
export function cancelJob(seat: Seat, data: OrderData, env: OrderEnvironment): void {
  const colony = ownColony(seat, data, env);
  const owner = env.getPlayer(seat);
  if (colony?.queue && owner) dropJob(colony, owner);
}

/** Takes a project off the waiting list. It is named by what it is, since its place may have moved on meanwhile. */
export function cancelWaitingJob(seat: Seat, data: OrderData, env: OrderEnvironment): void {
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

export function giveUpColony(seat: Seat, data: OrderData, env: OrderEnvironment): void {
  const star = env.getStar(text(data.звезда));
  if (star && ownColony(seat, data, env)) abandonColony(star);
}

export function setTax(colony: Colony | null, rate: unknown): void {
  if (colony) colony.tax = clamp(wholeNumber(rate), 0, TOP_TAX);
}

/** Replaces all four shares at once, unless they ask for more people than there are. */
export function setWorkers(colony: Colony | null, wish: unknown): void {
  if (!colony || !isPlainRecord(wish)) return;
  const farm = wholeNumber(wish.farm);
  const ind = wholeNumber(wish.ind);
  const sci = wholeNumber(wish.sci);
  const mine = wholeNumber(wish.mine);
  if (Math.min(farm, ind, sci, mine) < 0 || farm + ind + sci + mine > colony.pop) return;
  colony.alloc = { farm, ind, sci, mine };
}

/** The seat's habits, which need no star, and then the household of one colony. */
export function keepHouse(seat: Seat, data: OrderData, env: OrderEnvironment): void {
  const { G } = env;
  if (data.автонайм !== undefined) {
    G.autoStaffМеста ??= {};
    G.autoStaffМеста[seat] = Boolean(data.автонайм);
  }
  if (data.пределКонвоев !== undefined) {
    G.convoyLimitМеста ??= {};
    G.convoyLimitМеста[seat] = Math.max(0, wholeNumber(data.пределКонвоев));
  }
  const colony = ownColony(seat, data, env);
  if (!colony) return;
  setWorkers(colony, data.alloc);
  if (data.налог !== undefined) setTax(colony, data.налог);
  const spec = text(data.spec);
  if (spec && !colony.spec && colony.pop >= SPECIALISED_FROM && colonySpecAvailable(colony, spec)) {
    colony.spec = spec;
  }
}
