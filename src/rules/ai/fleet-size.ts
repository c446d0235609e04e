/** How many warships a computer power wants, which design it builds, and how it sheds, replaces and refits ships. */
import { корпусаДержавы } from '../content';
import { fleetLogisticsMult, isResearched, playerUpkeep, SHIP_PRICE_MARKUP } from '../economy';
import {
  type Blueprint,
  bestBlueprintOfRole,
  blueprintStats,
  canModernize,
  designWorth,
  measureBlueprint,
  modernizeCost,
  modernizeShips,
  partsResearched,
  type Ship,
  type ShipId,
  sellShips,
} from '../fleet';
import { clamp, G, getStar, hullOf, playerColonies, playerShips } from '../state';
import type { Player } from '../state/party-records';
import { aiBudgetShares } from './budget';
import { grossEstimate, чистыйДоходДержавы } from './income';
import { ииПоложение } from './situation';

/** Designs with less are scouts, not warships. */
const LEAST_WARSHIP_ATTACK = 3;
const MOST_WARSHIPS = 150;
const DEFEAT_MEMORY = 220;
/** Warships wanted at least, by situation. */
const FLOOR = { мир: 2, угроза: 5, оборона: 7, поход: 6 } as const;
const RENEW_FROM = 8;
const MOST_REFITS = 3;

/** The power's worthiest design of the role that it can build, within the budget if one is given. */
export function bestBlueprintFor(player: Player, colonizer: boolean, budget?: number): Blueprint | null {
  let best: Blueprint | null = null;
  let bestWorth = Number.NEGATIVE_INFINITY;
  for (const design of player.blueprints) {
    if (Boolean(design.colonizer) !== colonizer || (!colonizer && design.id === 'bp_scout')) continue;
    const stats = measureBlueprint(design);
    if (!stats?.valid || (!colonizer && stats.attack <= LEAST_WARSHIP_ATTACK)) continue;
    if (designWorth(stats) <= bestWorth || (budget !== undefined && shipPrice(stats.cost) > budget)) continue;
    if (!partsResearched(player, design)) continue;
    best = design;
    bestWorth = designWorth(stats);
  }
  return best;
}

/** What a ship of a design with this cost takes from the treasury. */
export function shipPrice(cost: number): number {
  return Math.round(SHIP_PRICE_MARKUP * cost);
}

/** The money the power is ready to spend on one warship. */
export function aiShipBudget(player: Player): number {
  const byIncome = чистыйДоходДержавы(player) * aiBudgetShares(player).стройкаФлота * 12;
  return Math.round(Math.max(60, Math.min(0.8 * player.money, Math.max(byIncome, 0.35 * player.money))));
}

export function aiWantWarships(player: Player): number {
  const colonies = playerColonies(player.id).length;
  if (!colonies) return 0;
  const income = grossEstimate(player);
  let wanted = Math.floor((income * aiBudgetShares(player).содержание) / upkeepPerShip(player));
  wanted = Math.floor(wanted / fleetLogisticsMult(wanted));
  wanted = Math.round(wanted * (1 + lessonsOfDefeat(player)));
  const surplus = (player.money - Math.max(1500, 3 * income)) / Math.max(1, 6 * income);
  wanted = Math.round(wanted * (1 + 0.9 * clamp(surplus, 0, 1)));
  const floor = Math.min(FLOOR[ииПоложение(player).вид], colonies + 3);
  return clamp(wanted, floor, MOST_WARSHIPS);
}

/** Whether the power should wait for its best design instead of building what the budget allows. */
export function aiShouldSaveForBetterShip(player: Player, budget: number): boolean {
  const current = bestBlueprintFor(player, false, budget);
  const dream = bestBlueprintFor(player, false);
  if (!dream || dream === current) return false;
  const dreamStats = blueprintStats(dream);
  const price = shipPrice(dreamStats.cost);
  if (player.money >= price) return false;

  const net = чистыйДоходДержавы(player);
  if (current && isSmallFry(player, current) && net > 40) return true;
  const spare = net - playerUpkeep(player);
  if (spare <= 0) return false;
  const currentWorth = current ? designWorth(blueprintStats(current)) : 0;
  const isFarWorse = currentWorth < 0.35 * designWorth(dreamStats);
  if ((price - player.money) / spare > (isFarWorse ? 120 : 40)) return false;
  return !isVisitedByStrangers(player);
}

/** Sells surplus warships, the weakest first, when the treasury cannot carry the fleet. */
export function aiTrimFleet(player: Player): void {
  const upkeep = playerUpkeep(player);
  const net = чистыйДоходДержавы(player);
  if (upkeep <= 0.75 * net && player.money >= 0) return;
  const fleet = playerShips(player.id).filter((ship) => !ship.colonizer && !ship.admiral && !ship.кулак);
  const surplus = fleet.length - aiWantWarships(player);
  if (surplus <= 0) return;
  const most = upkeep > net ? 8 : 3;
  const weakest = fleet.filter(({ travel }) => !travel).sort(byWorth);
  sellShips(
    player,
    weakest.slice(0, Math.min(surplus, most)).map(({ id }) => id),
  );
}

/** A rich power whose fleet is at its ceiling sells its weakest ship to make room for a better one. */
export function aiRenewFleet(player: Player): void {
  const parked = playerShips(player.id).filter((ship) => !ship.travel && !ship.colonizer && !ship.admiral);
  if (parked.length < RENEW_FROM) return;
  const net = чистыйДоходДержавы(player);
  if (net <= 0 || player.money < 20 * net) return;
  if (playerUpkeep(player) < 0.9 * net * aiBudgetShares(player).содержание) return;
  const dream = bestBlueprintFor(player, false);
  if (!dream) return;
  const weakest = parked.sort(byWorth)[0];
  if (weakest.stats.attack < 0.75 * blueprintStats(dream).attack) sellShips(player, [weakest.id]);
}

/** Refits the weakest parked ships with money beyond the reserve. */
export function aiModernizeFleet(player: Player): void {
  const purse = player.money - Math.max(300, чистыйДоходДержавы(player));
  if (purse <= 0) return;
  const best = { warship: bestBlueprintOfRole(player, false), colonizer: bestBlueprintOfRole(player, true) };
  const chosen: ShipId[] = [];
  let total = 0;
  for (const ship of playerShips(player.id).sort(byWorth)) {
    if (chosen.length >= MOST_REFITS) break;
    const target = canModernize(ship, player, ship.colonizer ? best.colonizer : best.warship);
    const price = target ? modernizeCost(player, target) : 0;
    if (price <= 0 || total + price > purse) continue;
    chosen.push(ship.id);
    total += price;
  }
  if (chosen.length) modernizeShips(player, chosen);
}

/** A damaged ship is worth less. */
function shipWorth(ship: Ship): number {
  return designWorth({ attack: ship.stats.attack, hp: ship.hp });
}

function byWorth(a: Ship, b: Ship): number {
  return shipWorth(a) - shipWorth(b);
}

function upkeepPerShip(player: Player): number {
  const design = bestBlueprintFor(player, false) ?? player.blueprints.find(({ id }) => id === 'bp_frigate');
  const upkeep = measureBlueprint(design)?.upkeep;
  return upkeep === undefined ? 3 : Math.max(1, upkeep);
}

function lessonsOfDefeat(player: Player): number {
  const defeats = player.defeats ?? 0;
  if (!defeats) return 0;
  const freshness = Math.max(0, 1 - (G.turn - (player.lastDefeatTurn ?? 0)) / DEFEAT_MEMORY);
  return Math.min(0.35, 0.08 * defeats) * freshness;
}

/** The power could build far larger hulls than that of the design. */
function isSmallFry(player: Player, design: Blueprint): boolean {
  const sizes = корпусаДержавы(player)
    .filter((hull) => !hull.colonizer && isResearched(player, 'hull', hull.id))
    .map(({ size }) => size);
  return Math.max(0, ...sizes) > 3.5 * (hullOf(design.hullId)?.size ?? 1);
}

function isVisitedByStrangers(player: Player): boolean {
  return G.ships.some(
    ({ ownerId, colonizer, travel }) =>
      travel && !colonizer && ownerId !== player.id && getStar(travel.toId)?.ownerId === player.id,
  );
}
