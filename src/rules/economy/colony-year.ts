/** One colony's year, in the order in which it happens. */
import { caps, msg, small } from '../../lang';
import { type ResourceType, resourceById, starHasOre, starResource, traitById } from '../content';
import type { Colony, Player, Seat } from '../state';
import {
  addMessage,
  changeMorale,
  colonyStar,
  G,
  hasArtefactEff,
  random,
  trimAllocToPop,
  вестьИгроку,
  человекНаМесте,
} from '../state';
import { completeQueue } from './build-completion';
import { подтянутьОчередь } from './build-queue';
import {
  buildingEff,
  colonyAppetite,
  colonyFoodCap,
  colonyGrowthThreshold,
  colonyMining,
  colonyMoraleDelta,
  colonyName,
  colonyPopCap,
  homelessPeople,
  isOccupied,
  STARVATION_STORE,
} from './colony-figures';
import { economyCashV2, economyOutputV2 } from './colony-output';
import type { ColonyYearResult } from './colony-records';
import { MINERS_SHARE } from './labour-plan';
import {
  colonyMiningLocked,
  colonyResCap,
  colonySurveyLeft,
  автонаймВключён,
  срокРостаКолонии,
} from './shown-figures';

/**
 * Unrest needs morale strictly below this; a colony at exactly 15 stays quiet.
 */
export const RIOT_MORALE = 15;
export const RIOT_CHANCE = 0.1;
/**
 * Lost per homeless person, up to the maximum below: three cost 2.4, while four would cost 3.2 and
 * are held at 3.
 */
const CROWDING_MORALE = 0.8;
const CROWDING_MORALE_MAX = 3;
const STARVATION_MORALE = 8;

/**
 * Changes both colony and player in place, and the order of the steps is part of the rules. Output
 * is fixed before survey, occupation, growth and strike are updated, so their changes first affect
 * next year's output. Morale comes after the population has changed, the riot after morale, and
 * the cash after the riot.
 */
export function processColonyTurn(colony: Colony, player: Player): ColonyYearResult {
  // Any change this makes to the queue has to precede the output, because a running job stops the
  // sale of industry.
  подтянутьОчередь(colony, player);
  const output = economyOutputV2(colony);
  surveyCrust(colony);
  endOccupation(colony);

  // This balance may be negative. The same figure moves the store, decides where a newcomer works,
  // weighs on morale and is reported as the year's food.
  const food = output.food - colonyAppetite(colony);
  sufferCrowding(colony);
  mine(colony);
  // Capped from above only: a store below zero is carried over as hunger until it passes
  // STARVATION_STORE.
  colony.foodStock = Math.min(colonyFoodCap(colony), (colony.foodStock || 0) + food);
  changePopulation(colony, food);

  changeMorale(colony, colonyMoraleDelta(colony, player, food));
  // Set before the riot check, so a colony with this effect cannot riot.
  if (hasArtefactEff(colony, 'maxMorale')) colony.morale = 100;
  const riots = riot(colony, player);
  // Counted down after the output was read, so the last strike year still yields no industry.
  if (colony.strikeYears > 0) colony.strikeYears--;
  const ind = riots ? 0 : output.ind;
  const sci = riots ? 0 : output.sci;

  // Takes the industry left after a riot rather than output.ind, so a rioting colony has none to
  // sell while its people are still taxed.
  const cash = economyCashV2(colony, output, ind, sci);
  player.money += cash.net;
  player.research = (player.research || 0) + sci;
  colony.lastEconomy = { ...cash, turn: G.turn };
  colony.lastInd = ind;
  colony.lastFood = food;

  // Comes after the cash, so whatever is completed now does not alter this year's income or
  // upkeep.
  if (!riots) advanceJob(colony, player, ind);
  return { food, ind, sci, money: cash.net, gross: cash.gross, maintenance: cash.maintenance };
}

/** Nothing can be mined before the crust is known, so until then the miners work in industry. */
function surveyCrust(colony: Colony): void {
  if (!colonyMiningLocked(colony)) return;
  if (colony.alloc.mine > 0) {
    colony.alloc.ind += colony.alloc.mine;
    colony.alloc.mine = 0;
  }
  // Counts the year just spent: a survey entering with 5 years leaves with 6, and the crust
  // becomes known once none are left.
  colony.surveyYears = (colony.surveyYears ?? 0) + 1;
  if (colonySurveyLeft(colony) > 0) return;
  colony.traitKnown = true;
  const star = colonyStar(colony);
  if (star) star.traitKnown = true;
  announceCrust(colony);
}

function announceCrust(colony: Colony): void {
  const star = colonyStar(colony);
  const где = colonyName(colony);
  const context = { pid: colony.ownerId, starId: colony.starId };
  const trait = traitById(colony.trait);
  // A trait is added to the report only if it was hidden.
  const found = trait?.hidden
    ? ` ${msg('log.alsoFound', { что: `${small(trait.name)} — ${trait.desc}` })}`
    : '';
  const resource = resourceById(star && starResource(star));
  const line = resource
    ? msg('log.survey.rich', { значок: resource.icon, где, что: small(resource.name) })
    : msg('log.survey.empty', { где });
  addMessage(line + found, context);
  tellOfCrust(colony.ownerId, где, resource);
}

/** The news of a survey, whoever has made it. */
export function tellOfCrust(seat: Seat, где: string, ore: ResourceType | undefined): void {
  if (ore) вестьИгроку(seat, msg('log.oreFound', { знак: ore.icon, где, руда: caps(ore.name) }), 'artifact');
  else вестьИгроку(seat, msg('log.oreEmpty', { где }), 'battle', { sign: 'crust' });
}

function endOccupation(colony: Colony): void {
  // Without this guard a free colony would count down below zero. An occupation of 3 goes 2, 1, 0,
  // and only a human owner is told when it ends.
  if (!isOccupied(colony)) return;
  colony.occupied = (colony.occupied ?? 0) - 1;
  if (colony.occupied > 0 || !человекНаМесте(colony.ownerId)) return;
  addMessage(msg('log.occupationEnd', { где: colonyName(colony) }), {
    pid: colony.ownerId,
    starId: colony.starId,
  });
}

function sufferCrowding(colony: Colony): void {
  const excess = homelessPeople(colony);
  if (excess > 0) {
    changeMorale(colony, -Math.min(CROWDING_MORALE_MAX, CROWDING_MORALE * excess));
  }
}

/** A store that a delivery has overfilled is cut down to its capacity here. */
function mine(colony: Colony): void {
  colony.res ??= { metal: 0, crystal: 0, gas: 0 };
  // Reads the workers as surveyCrust has just left them, so the year that ends the survey mines
  // nothing.
  const mined = colonyMining(colony);
  const capacity = colonyResCap(colony);
  colony.res.metal = Math.min(capacity, (colony.res.metal || 0) + mined.metal);
  colony.res.crystal = Math.min(capacity, (colony.res.crystal || 0) + mined.crystal);
  colony.res.gas = Math.min(capacity, (colony.res.gas || 0) + mined.gas);
}

/**
 * Food adds or removes at most one person a year, and growth and starvation exclude each other.
 * Settlers from buildings come afterwards, independent of the food store.
 */
function changePopulation(colony: Colony, food: number): void {
  const cap = colonyPopCap(colony);
  const threshold = colonyGrowthThreshold(colony);
  const rested = G.turn - (colony.последнийРост ?? 0) >= срокРостаКолонии(colony);
  if (colony.foodStock >= threshold && rested && colony.pop < cap) {
    colony.последнийРост = G.turn;
    // The threshold was read before the population rises, so the colony pays the price for its old
    // size.
    colony.foodStock -= threshold;
    colony.pop++;
    // For a human who hires for himself the newcomer is counted in pop but in no job, so pop may
    // exceed the sum of alloc.
    if (!человекНаМесте(colony.ownerId) || автонаймВключён(colony.ownerId)) hireNewcomer(colony, food);
    вестьИгроку(colony.ownerId, msg('log.popGrew', { где: colonyName(colony) }), 'pop_up');
  } else if (colony.foodStock < STARVATION_STORE) {
    loseInhabitant(colony);
    // Clears the hunger, so the next death needs the store to sink below the limit all over again.
    colony.foodStock = 0;
    changeMorale(colony, -STARVATION_MORALE);
    вестьИгроку(colony.ownerId, msg('log.starving', { где: colonyName(colony) }), 'pop_down');
  }
  // Negative when the colony is over its cap: at 16 people and a cap of 11 it gives −5, and the
  // check below keeps that from removing anyone.
  const settlers = Math.min(buildingEff(colony, 'flatPop'), cap - colony.pop);
  if (settlers > 0) colony.pop += settlers;
}

/** The newcomer farms if the colony cannot feed one more mouth, else joins the shortest-handed work. */
function hireNewcomer(colony: Colony, food: number): void {
  const { alloc } = colony;
  // Judged by the year's balance, not by the store: a surplus of exactly 1 still feeds the
  // newcomer, while 0.9 sends him to the farms.
  if (food - 1 < 0) {
    alloc.farm++;
    return;
  }
  // A tie between science and industry goes to industry.
  let job: 'ind' | 'sci' | 'mine' = alloc.sci < alloc.ind ? 'sci' : 'ind';
  const star = colonyStar(colony);
  const minesOpen = colony.traitKnown && star && starHasOre(star);
  // Mining must be strictly shorter of hands than the job already picked and below its share of
  // the population, which includes the newcomer by now. With ind 3, sci 2 and mine 1, science is
  // picked first and then gives way to mining.
  if (minesOpen && alloc.mine < Math.ceil(MINERS_SHARE * colony.pop) && alloc.mine < alloc[job]) job = 'mine';
  alloc[job]++;
}

function riot(colony: Colony, player: Player): boolean {
  // Morale is tested first, so a contented colony draws no random number; swapping the two tests
  // would shift the draws that follow.
  if (colony.morale >= RIOT_MORALE || random() >= RIOT_CHANCE) return false;
  loseInhabitant(colony);
  addMessage(msg('log.unrest', { кто: player.name, где: colonyName(colony) }), {
    pid: colony.ownerId,
    starId: colony.starId,
    internal: true,
  });
  return true;
}

function loseInhabitant(colony: Colony): void {
  // The last inhabitant is never lost, so neither hunger nor riots empty a colony.
  colony.pop = Math.max(1, colony.pop - 1);
  trimAllocToPop(colony);
}

function advanceJob(colony: Colony, player: Player, ind: number): void {
  const job = colony.queue;
  if (!job) return;
  // Elapsed grows even when ind is 0, which lets a strike year count toward the term.
  job.elapsed = (job.elapsed || 0) + 1;
  // Work beyond the job's need is dropped, not saved: with 80 in stock, 20 added and 90 needed,
  // the stock stops at 90 while the term runs out.
  colony.stock = Math.min(job.work, (colony.stock || 0) + ind);
  if (colony.stock >= job.work && job.elapsed >= job.minYears) completeQueue(colony, player);
}
