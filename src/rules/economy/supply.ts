/**
 * Raw materials for a ship whose colony lacks them: first from the power's other colonies, nearest first, then bought.
 * The estimate and the purchase follow one plan, so a supply that can be paid always completes.
 */
import { listTexts, msg, small, t } from '../../lang';
import { RES_CONVOY_LOSS, RESOURCES, type ResourceId } from '../content';
import type { Colony, Star } from '../state';
import { addMessage, colonyStar, dist, G, getPlayer, playerColonies, человекНаМесте } from '../state';
import type { Resources, SupplyEstimate } from './colony-records';
import { convoySpeedFor } from './convoys';
import { marketState } from './market';
import { missingResources } from './shown-figures';

/** Every giving colony keeps this much of each raw material. */
const DONOR_RESERVE = 5;
/** Purchases below this many credits are not worth a log entry. */
const NOTABLE_PURCHASE = 60;

interface Gift {
  donor: Star;
  resId: ResourceId;
  taken: number;
  arrives: number;
}

interface SupplyPlan extends SupplyEstimate {
  gifts: Gift[];
}

export function сметаСнабжения(colony: Colony, need: Partial<Resources>): SupplyEstimate {
  const { нехватка, цена } = planSupply(colony, need);
  return { нехватка, цена };
}

/** Brings the colony's store up to the need for at most `budget` credits. A refused supply moves nothing. */
export function supplyResources(colony: Colony, need: Partial<Resources>, budget?: number): boolean {
  const owner = getPlayer(colony.ownerId);
  if (!owner) return false;
  const plan = planSupply(colony, need);
  if (plan.цена > (budget ?? owner.money)) return false;

  colony.res ??= { metal: 0, crystal: 0, gas: 0 };
  for (const gift of plan.gifts) {
    gift.donor.colony!.res[gift.resId] -= gift.taken;
    colony.res[gift.resId] += gift.arrives;
    showTransport(colony, gift);
  }
  owner.money -= plan.цена;
  for (const { id } of RESOURCES) colony.res[id] += plan.нехватка[id] ?? 0;
  if (plan.цена >= NOTABLE_PURCHASE && человекНаМесте(owner.id)) reportPurchase(colony, plan);
  return true;
}

function planSupply(colony: Colony, need: Partial<Resources>): SupplyPlan {
  const missing = missingResources(colony, need);
  const gifts: Gift[] = [];
  let short = 0;
  for (const { id } of RESOURCES) {
    if (!missing[id]) continue;
    missing[id] = collectGifts(colony, id, missing[id], gifts);
    if (missing[id] > 0) short += missing[id];
    else delete missing[id];
  }
  const owner = getPlayer(colony.ownerId);
  const цена = short > 0 && owner ? Math.ceil(short * marketState(owner).купить) : 0;
  return { нехватка: missing, цена, gifts };
}

/** Plans what the other colonies give of one raw material, and returns what is still missing. */
function collectGifts(colony: Colony, resId: ResourceId, missing: number, gifts: Gift[]): number {
  const kept = 1 - RES_CONVOY_LOSS;
  for (const donor of donorsByDistance(colony)) {
    const free = (donor.colony?.res?.[resId] ?? 0) - DONOR_RESERVE;
    if (free <= 0) continue;
    const enough = missing / kept;
    if (free >= enough) {
      gifts.push({ donor, resId, taken: enough, arrives: missing });
      return 0;
    }
    gifts.push({ donor, resId, taken: free, arrives: free * kept });
    missing -= free * kept;
  }
  return missing;
}

function donorsByDistance(colony: Colony): Star[] {
  const home = colonyStar(colony);
  const donors = playerColonies(colony.ownerId).filter((star) => star !== home);
  return home ? donors.sort((a, b) => dist(a, home) - dist(b, home)) : donors;
}

/** The goods are in the store already: this transport only shows where they came from. */
function showTransport(colony: Colony, { donor, resId, arrives }: Gift): void {
  const home = colonyStar(colony);
  G.convoyShips ??= [];
  G.convoyShips.push({
    ownerId: colony.ownerId,
    fromId: donor.id,
    toId: colony.starId,
    cargo: 0,
    resId,
    resAmount: Math.round(arrives),
    dist: home ? dist(donor, home) : 0,
    progress: 0,
    phase: 'out',
    speed: convoySpeedFor(getPlayer(colony.ownerId)),
  });
}

function reportPurchase(colony: Colony, { нехватка, цена }: SupplyPlan): void {
  const bought = RESOURCES.filter(({ id }) => нехватка[id]).map(
    ({ id, icon }) => `${icon} ${Math.ceil(нехватка[id]!)}`,
  );
  const кто = small(t('trade.freeTradersName'));
  addMessage(msg('log.buyResources', { что: listTexts(bought), кто, сумма: цена }), {
    pid: colony.ownerId,
    starId: colony.starId,
  });
}
