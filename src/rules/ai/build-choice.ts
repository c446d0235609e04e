/**
 * What an idle colony of a computer power builds: a fixed chain of wishes, of which the first that the build rules
 * accept is placed.
 */
import {
  BUILDINGS,
  type BuildingType,
  SPACE_BASE,
  МАКС_УРОВЕНЬ_ДОМОВ,
  МАКС_УРОВЕНЬ_КЛОНОВ,
  МАКС_УРОВЕНЬ_ТЕРРАФОРМА,
  МАКС_УРОВЕНЬ_ТОРГОВЛИ,
} from '../content';
import {
  canClone,
  canTerraform,
  colonyPopCap,
  fleetLogisticsMult,
  isResearched,
  playerUpkeep,
  startQueue,
  ценаЗакладки,
} from '../economy';
import { blueprintStats, hasRepairYard } from '../fleet';
import { G, getStar, playerColonies, playerShips, random } from '../state';
import type { Colony, Player } from '../state/party-records';
import {
  aiКопитНаТерраформ,
  surplusPerYear,
  ДОЛЯ_ДОХОДА_НА_ФЛОТ_КОГДА_НЕЧЕГО_СТРОИТЬ,
  потолокСодержания,
} from './budget';
import { aiShipBudget, aiShouldSaveForBetterShip, aiWantWarships, bestBlueprintFor } from './fleet-size';
import { grossEstimate, чистыйДоходДержавы } from './income';
import { isScoutShip, warshipsCurrent } from './strength';

/**
 * Turn 90 already counts as late: the tests on this value use a strict less-than.
 */
const EARLY_YEARS = 90;
/**
 * Must stay equal to the id that bestBlueprintFor skips; otherwise scouts would be weighed as
 * warships.
 */
const SCOUT_DESIGN = 'bp_scout';
const MOST_SCOUTS = 2;

/** Places at most one job. */
export function queueBestForAI(colony: Colony, player: Player): void {
  // Any foreign ship on its way here counts, at war or not. It holds back terraforming and moves
  // defence buildings to the front.
  const threatened = G.ships.some(
    (ship) => ship.ownerId !== player.id && ship.travel?.toId === colony.starId,
  );
  // Saving only blocks what comes after the terraform wish. Colonizers, scouts and the terraform
  // job itself may still be placed, so the saved money can reach its purpose.
  const saving = aiКопитНаТерраформ(player);

  // In each of these lines startQueue runs last, so a wish that fails its own test has changed
  // nothing, and a refused job simply passes control to the next wish.
  if (wantsColonizer(player) && placeDesign(colony, 'colonizer', findColonizerDesign(player))) return;
  if (wantsScout(player) && placeDesign(colony, 'ship', SCOUT_DESIGN)) return;
  if (!threatened && wantsTerraform(colony, player) && startQueue(colony, 'terra')) return;
  if (!saving && placeDesign(colony, 'ship', warshipWithinCeiling(player))) return;
  if (saving) return;

  const { housesLevel, tradeLevel, cloneLevel = 0, pop } = colony;
  const canGrow = pop < colonyPopCap(colony);
  // The random draw comes after the plain conditions and is skipped when they fail. Reordering
  // them would change how many numbers a turn consumes.
  if (canGrow && housesLevel < МАКС_УРОВЕНЬ_ДОМОВ && random() < 0.35 && startQueue(colony, 'houses')) return;
  if (tradeLevel < МАКС_УРОВЕНЬ_ТОРГОВЛИ && pop >= 6 && random() < 0.3 && startQueue(colony, 'trade')) return;
  const wantsClones = canClone(colony) && cloneLevel < МАКС_УРОВЕНЬ_КЛОНОВ && canGrow && random() < 0.4;
  if (wantsClones && startQueue(colony, 'clone')) return;
  const building = nextBuilding(colony, player, threatened);
  if (building && startQueue(colony, 'building', building.id)) return;
  if (placeDesign(colony, 'ship', warshipOfIdleColony(player))) return;
  // Reached without a draw, so a colony whose earlier rolls all failed still tries trade and then
  // houses. If both are refused, it stays idle until the next turn.
  if (!startQueue(colony, 'trade')) startQueue(colony, 'houses');
}

/**
 * An undefined design means the wish is dropped, which lets the finders below report "nothing
 * suitable" without a separate check.
 */
function placeDesign(colony: Colony, kind: 'ship' | 'colonizer', designId: string | undefined): boolean {
  return designId !== undefined && startQueue(colony, kind, null, designId);
}

/** The cheapest affordable building, but defence first under threat, and the power's first space base before others. */
function nextBuilding(colony: Colony, player: Player, threatened: boolean): BuildingType | undefined {
  // Looks at every colony of the power, not just this one: a yard anywhere ends the priority of
  // the space base.
  const hasYard = playerColonies(player.id).some((star) => hasRepairYard(star.colony!));
  // Lower goes first. Under threat a defence building costing 500 (rank 0) beats a space base at
  // 200 (rank 1, if there is no yard yet) and a farm at 50 (rank 2). Cost decides only within a
  // rank.
  const rank = ({ id, cat }: BuildingType) => {
    if (threatened && cat === 'DEF') return 0;
    return !hasYard && id === SPACE_BASE ? 1 : 2;
  };
  // The filter makes a new array, so the sort leaves the order of the shared BUILDINGS table
  // alone. An empty result yields undefined, and the caller moves on.
  return BUILDINGS.filter(
    ({ id, cost }) =>
      cost <= player.money && !colony.buildings.includes(id) && isResearched(player, 'building', id),
  ).sort((a, b) => rank(a) - rank(b) || a.cost - b.cost)[0];
}

/**
 * Early on, two existing colony ships are the limit and warships don't matter. Later the limit is
 * one, and up to two warships must exist first. Ships still in a queue are not counted here.
 */
function wantsColonizer(player: Player): boolean {
  const isEarly = G.turn < EARLY_YEARS;
  const knowsFreeStar = G.galaxy.stars.some((star) => star.ownerId === null && star.explored[player.id]);
  if (!knowsFreeStar) return false;
  const colonizers = playerShips(player.id).filter(({ colonizer }) => colonizer).length;
  if (colonizers >= (isEarly ? 2 : 1)) return false;
  return isEarly || warshipsCurrent(player) >= Math.min(2, wantedWarships(player));
}

/** A power that cannot afford more ships is content with those it has. */
function wantedWarships(player: Player): number {
  // With upkeep 100 the estimate must exceed 130 and the treasury 120. Failing that, more than 400
  // in the treasury is enough. Otherwise the present count is returned, so wantsColonizer does not
  // wait for warships the power can't pay for.
  const pays = grossEstimate(player) > 1.3 * playerUpkeep(player) && player.money > 120;
  return pays || player.money > 400 ? aiWantWarships(player) : warshipsCurrent(player);
}

function findColonizerDesign(player: Player): string | undefined {
  return player.blueprints.find(({ colonizer }) => colonizer)?.id;
}

function wantsScout(player: Player): boolean {
  if (G.galaxy.stars.every((star) => star.explored[player.id])) return false;
  const flying = playerShips(player.id).filter((ship) => !ship.colonizer && isScoutShip(ship)).length;
  // Queued scouts count too. Colonies choose one after another in the same turn, so without this
  // several of them could order a scout at once and overshoot the limit.
  const building = playerColonies(player.id).filter(
    ({ colony }) => colony!.queue?.blueprintId === SCOUT_DESIGN,
  );
  return flying + building.length < MOST_SCOUTS;
}

function wantsTerraform(colony: Colony, player: Player): boolean {
  if ((colony.terraLevel || 0) >= МАКС_УРОВЕНЬ_ТЕРРАФОРМА || !canTerraform(colony)) return false;
  // A job without a price becomes infinitely dear, so both money tests below fail.
  const price = ценаЗакладки(colony, 'terra') ?? Number.POSITIVE_INFINITY;
  const richness = getStar(colony.starId)?.resource;
  if (richness === 'БЕДНАЯ') return player.money >= price;
  // A poor world needs the price once, others three times: at a price of 300 that is 300 against
  // 900. A rich world must also be 80% populated, while a standard one passes whatever its
  // population.
  const isFull = richness !== 'БОГАТ' || colony.pop >= 0.8 * colonyPopCap(colony);
  return player.money >= 3 * price && isFull;
}

function warshipWithinCeiling(player: Player): string | undefined {
  const budget = aiShipBudget(player);
  if (aiShouldSaveForBetterShip(player, budget)) return undefined;
  const design = bestBlueprintFor(player, false, budget);
  if (!design) return undefined;
  const warships = warshipsCurrent(player);
  // Upkeep is taken at the logistics factor of the fleet as it would be with the new ship, not as
  // it is now.
  const added = blueprintStats(design).upkeep * fleetLogisticsMult(warships + 1);
  // The first two warships are allowed regardless of the ceiling, so a power with little income
  // can still get a minimal fleet.
  const isAllowed = warships < 2 || playerUpkeep(player) + added <= потолокСодержания(player);
  return isAllowed ? design.id : undefined;
}

/**
 * Looser than warshipWithinCeiling: it doesn't wait for a better design, and it compares present
 * upkeep without the new ship. With a net income of 100 and a treasury of 1500 the ceiling is 80,
 * as the surplus adds nothing.
 */
function warshipOfIdleColony(player: Player): string | undefined {
  const net = чистыйДоходДержавы(player);
  const ceiling = net * ДОЛЯ_ДОХОДА_НА_ФЛОТ_КОГДА_НЕЧЕГО_СТРОИТЬ + surplusPerYear(player, net);
  if (playerUpkeep(player) > ceiling) return undefined;
  return bestBlueprintFor(player, false, aiShipBudget(player))?.id;
}
