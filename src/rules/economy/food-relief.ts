/** Well-stocked colonies feed the starving ones of their power, for money and with losses on the way. */
import { listTexts, msg } from '../../lang';
import { FOOD_RELIEF_LOSS } from '../content';
import type { Player, Star } from '../state';
import { addMessage, dist, G, getStar, playerColonies, человекНаМесте } from '../state';
import { colonyGrowthThreshold } from './colony-figures';
import { convoySpeedFor, ценаСнабжения } from './convoys';
import { areConvoysOn, foodReliefPrice, пределКонвоев } from './shown-figures';

const MAX_LOSS = 0.6;
const LOSS_DISTANCE = 4000;
/** Donors and deliveries smaller than these are not worth a transport. */
const LEAST_SPARE = 0.5;
const LEAST_DELIVERY = 0.05;
const NOTABLE_RELIEF = 0.5;

export function distributeFood(player: Player): void {
  const isHuman = человекНаМесте(player.id);
  // A year without relief costs nothing, or the forecast profit would bear the last one for ever.
  if (ценаСнабжения(player)) recordCost(player, 0, isHuman);
  if (isHuman && (!areConvoysOn(player.id) || isLimitReached(player))) return;
  const colonies = playerColonies(player.id);
  if (colonies.length < 2) return;
  const hungry = colonies.filter((star) => foodOf(star) < 0).sort((a, b) => foodOf(a) - foodOf(b));
  if (!hungry.length) return;
  const donors = colonies.filter((star) => spareFood(star) > 0);
  if (!donors.length) return;

  let helped = 0;
  let paid = 0;
  for (const target of hungry) {
    let missing = -foodOf(target);
    for (const donor of donors) {
      if (missing <= 0) break;
      const delivered = sendFood(player, donor, target, missing);
      missing -= delivered;
      helped += delivered;
      paid += delivered * foodReliefPrice(donor, target);
    }
  }
  recordCost(player, Math.round(paid), isHuman);
  if (isHuman && helped > NOTABLE_RELIEF) reportRelief(player, helped, paid);
}

/** Sends what the donor can spare and the power can pay, and returns how much food will arrive. */
function sendFood(player: Player, donor: Star, target: Star, missing: number): number {
  const spare = spareFood(donor);
  if (spare <= LEAST_SPARE) return 0;
  const length = dist(donor, target);
  const kept = 1 - Math.min(MAX_LOSS, FOOD_RELIEF_LOSS + length / LOSS_DISTANCE);
  const price = foodReliefPrice(donor, target);
  const affordable = Math.max(0, player.money) / price;
  const delivered = Math.min(spare * kept, missing, affordable);
  if (delivered <= LEAST_DELIVERY) return 0;

  donor.colony!.foodStock -= delivered / kept;
  // Rounding must not leave a spent treasury a hair below zero, which would count as debt.
  player.money = Math.max(0, player.money - delivered * price);
  G.convoyShips ??= [];
  G.convoyShips.push({
    ownerId: player.id,
    fromId: donor.id,
    toId: target.id,
    cargo: delivered,
    dist: length,
    progress: 0,
    phase: 'out',
    speed: convoySpeedFor(player),
  });
  return delivered;
}

function isLimitReached(player: Player): boolean {
  const limit = пределКонвоев(player.id);
  if (limit <= 0) return false;
  return (G.convoyShips ?? []).filter((convoy) => convoy.ownerId === player.id).length >= limit;
}

function foodOf({ colony }: Star): number {
  return colony?.foodStock ?? 0;
}

function spareFood({ colony }: Star): number {
  return colony ? (colony.foodStock || 0) - colonyGrowthThreshold(colony) : 0;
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
    if (from && to) routes.add(`${from.name} → ${to.name}`);
  }
  const куда = routes.size ? ` (${listTexts([...routes])})` : '';
  const slots = { сколько: Math.round(helped), куда, сумма: Math.round(paid) };
  addMessage(msg('log.convoySent', slots), { pid: player.id });
}
