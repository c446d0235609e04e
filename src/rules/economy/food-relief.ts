/** Well-stocked colonies feed the starving ones of their power, for money and with losses on the way. */
import { listTexts, msg } from '../../lang';
import { FOOD_RELIEF_LOSS } from '../content';
import type { Colony, Player, Star } from '../state';
import { addMessage, dist, G, getStar, playerColonies, человекНаМесте } from '../state';
import { colonyFoodCap, colonyFoodInfo, colonyGrowthThreshold, STARVATION_STORE } from './colony-figures';
import { convoySpeedFor, ценаСнабжения } from './convoys';
import { areConvoysOn, foodReliefPrice, пределКонвоев } from './shown-figures';

const MAX_LOSS = 0.6;
const LOSS_DISTANCE = 4000;
/** Donors and deliveries smaller than these are not worth a transport. */
const LEAST_SPARE = 0.5;
const LEAST_DELIVERY = 0.05;
const NOTABLE_RELIEF = 0.5;

interface Delivery {
  readonly from: Star;
  readonly to: Star;
  /** What will arrive, and what leaves the donor for it. */
  readonly delivered: number;
  readonly shipped: number;
  readonly cost: number;
}

export function distributeFood(player: Player): void {
  const isHuman = человекНаМесте(player.id);
  // A year without relief costs nothing.
  if (ценаСнабжения(player)) recordCost(player, 0, isHuman);
  const deliveries = planRelief(player, player.money, ({ foodStock }) => foodStock || 0);
  if (!deliveries.length) return;
  for (const delivery of deliveries) send(player, delivery);
  const paid = sumOf(deliveries, 'cost');
  recordCost(player, Math.round(paid), isHuman);
  const helped = sumOf(deliveries, 'delivered');
  if (isHuman && helped > NOTABLE_RELIEF) reportRelief(player, helped, paid);
}

/** What relief will cost in the coming year, which ends with this treasury before it. */
export function reliefAhead(player: Player, money: number): number {
  return sumOf(planRelief(player, money, storeAhead), 'cost');
}

/** The hungriest are fed first. */
function planRelief(player: Player, money: number, storeOf: (colony: Colony) => number): Delivery[] {
  if (человекНаМесте(player.id) && (!areConvoysOn(player.id) || isLimitReached(player))) return [];
  const stores = new Map(playerColonies(player.id).map((star) => [star, storeOf(star.colony!)]));
  const foodOf = (star: Star) => stores.get(star)!;
  const hungry = [...stores.keys()].filter((star) => foodOf(star) < 0).sort((a, b) => foodOf(a) - foodOf(b));
  if (!hungry.length) return [];
  const spareOf = (star: Star) => foodOf(star) - colonyGrowthThreshold(star.colony!);
  const donors = [...stores.keys()].filter((star) => spareOf(star) > 0);

  const deliveries: Delivery[] = [];
  let left = money;
  for (const to of hungry) {
    let missing = -foodOf(to);
    for (const from of donors) {
      const spare = spareOf(from);
      if (missing <= 0 || spare <= LEAST_SPARE) continue;
      const kept = 1 - Math.min(MAX_LOSS, FOOD_RELIEF_LOSS + dist(from, to) / LOSS_DISTANCE);
      const price = foodReliefPrice(from, to);
      const delivered = Math.min(spare * kept, missing, Math.max(0, left) / price);
      if (delivered <= LEAST_DELIVERY) continue;
      const shipped = delivered / kept;
      const cost = delivered * price;
      deliveries.push({ from, to, delivered, shipped, cost });
      stores.set(from, foodOf(from) - shipped);
      missing -= delivered;
      left -= cost;
    }
  }
  return deliveries;
}

function send(player: Player, { from, to, delivered, shipped, cost }: Delivery): void {
  from.colony!.foodStock -= shipped;
  // Rounding must not leave a spent treasury a hair below zero, which would count as debt.
  player.money = Math.max(0, player.money - cost);
  G.convoyShips ??= [];
  G.convoyShips.push({
    ownerId: player.id,
    fromId: from.id,
    toId: to.id,
    cargo: delivered,
    dist: dist(from, to),
    progress: 0,
    phase: 'out',
    speed: convoySpeedFor(player),
  });
}

/** The store after the coming year: a colony that starves begins anew, one that grows has fed a newcomer. */
function storeAhead(colony: Colony): number {
  const { net, stock, threshold, yearsToGrow } = colonyFoodInfo(colony);
  const store = Math.min(colonyFoodCap(colony), stock + net);
  if (store < STARVATION_STORE) return 0;
  return yearsToGrow === 1 ? store - threshold : store;
}

function isLimitReached(player: Player): boolean {
  const limit = пределКонвоев(player.id);
  if (limit <= 0) return false;
  return (G.convoyShips ?? []).filter((convoy) => convoy.ownerId === player.id).length >= limit;
}

function sumOf(deliveries: readonly Delivery[], figure: 'delivered' | 'cost'): number {
  return deliveries.reduce((sum, delivery) => sum + delivery[figure], 0);
}

function recordCost(player: Player, cost: number, isHuman: boolean): void {
  G.convoyCostПоМестам ??= {};
  G.convoyCostПоМестам[player.id] = cost;
  if (isHuman) G.convoyCost = cost;
}

function reportRelief(player: Player, helped: number, paid: number): void {
  const routes = new Set<string>();
  for (const convoy of G.convoyShips) {
    if (convoy.ownerId !== player.id || convoy.phase !== 'out' || convoy.progress > 0) continue;
    const from = convoy.fromId == null ? undefined : getStar(convoy.fromId);
    const to = getStar(convoy.toId);
    if (from && to) routes.add(msg('log.route', { откуда: from.name, куда: to.name }));
  }
  const куда = routes.size ? ` (${listTexts([...routes])})` : '';
  const slots = { сколько: Math.round(helped), куда, сумма: Math.round(paid) };
  addMessage(msg('log.convoySent', slots), { pid: player.id });
}
