/** Single ships: building, refitting and selling them, and what crew and owner add to their guns. */
import { admiralEff, MODERNIZE_COST_SHARE, SPECS } from '../content';
import { economySalvageV2, isResearched, SHIP_PRICE_MARKUP } from '../economy';
import { doctrineEff, G, getDifficulty, getPlayer, getStar, uid, weaponOf, артефактДержавы } from '../state';
import type { Player, Seat, StarId } from '../state/party-records';
import { applyAdmiralToShip } from './admirals';
import { blueprintStats, measureBlueprint } from './blueprint-figures';
import type { Blueprint, BlueprintParts, BlueprintStats, Ship, ShipId } from './fleet-records';
import { hasRepairYard } from './repair';

/** Hit points against attack in the worth of a design. */
const HP_WORTH = 0.3;

/** A ship with no more attack than this is a scout. */
export const SCOUT_ATTACK = 3;
/** What a point of experience adds to the worth of a ship's attack. */
export const EXP_VALUE = 0.05;

/** A new ship parked at the star; the caller adds it to the party. */
export function makeShip(ownerId: Seat, blueprint: Blueprint, starId: StarId): Ship {
  const stats = blueprintStats(blueprint);
  const hp = shipHp(stats, getPlayer(ownerId));
  return {
    id: uid('ship'),
    ownerId,
    name: blueprint.name,
    blueprintSnapshot: { ...blueprint },
    stats,
    paidCredits: Math.max(0, Math.round(stats.cost)),
    hp,
    maxHp: hp,
    exp: 0,
    locationStarId: starId,
    travel: null,
    colonizer: Boolean(blueprint.colonizer),
  };
}

/** Fighting worth of a design, or of a ship when its present hit points are given. */
export function designWorth(stats: Pick<BlueprintStats, 'attack' | 'hp'>): number {
  return stats.attack + HP_WORTH * stats.hp;
}

/** The power's best design that it can build, colony ships or all others; the earlier of equals. */
export function bestBlueprintOfRole(player: Player, colonizer: boolean): Blueprint | null {
  let best: Blueprint | null = null;
  let bestWorth = Number.NEGATIVE_INFINITY;
  for (const blueprint of player.blueprints) {
    if (Boolean(blueprint.colonizer) !== colonizer || !partsResearched(player, blueprint)) continue;
    const stats = measureBlueprint(blueprint);
    if (!stats?.valid || designWorth(stats) <= bestWorth) continue;
    best = blueprint;
    bestWorth = designWorth(stats);
  }
  return best;
}

export function partsResearched(player: Player, blueprint: Blueprint): boolean {
  return (
    isResearched(player, 'hull', blueprint.hullId) &&
    isResearched(player, 'weapon', blueprint.weaponId) &&
    isResearched(player, 'armor', blueprint.armorId) &&
    isResearched(player, 'engine', blueprint.engineId)
  );
}

/**
 * The design a ship may be refitted to now, at a repair yard of its own power; never its own or a worse one.
 * Whoever asks for a whole fleet looks up the power's best design of the ship's role once and passes it.
 */
export function canModernize(ship: Ship, player: Player, best?: Blueprint | null): Blueprint | null {
  if (ship.travel) return null;
  const star = getStar(ship.locationStarId);
  if (!star?.colony || star.ownerId !== player.id || !hasRepairYard(star.colony)) return null;
  const target = best === undefined ? bestBlueprintOfRole(player, ship.colonizer) : best;
  if (!target || target.id === ship.blueprintSnapshot.id) return null;
  const present = measureBlueprint(ship.blueprintSnapshot);
  if (present && designWorth(blueprintStats(target)) <= designWorth(present)) return null;
  return target;
}

/** The price of refitting one ship to a design. */
export function modernizeCost(_player: Player | null | undefined, blueprint: BlueprintParts): number {
  return Math.round(blueprintStats(blueprint).cost * SHIP_PRICE_MARKUP * MODERNIZE_COST_SHARE);
}

/** Refits the ships that qualify, in the order given, as far as the money reaches. */
export function modernizeShips(player: Player, shipIds: readonly ShipId[]): { done: number; spent: number } {
  let done = 0;
  let spent = 0;
  for (const id of shipIds) {
    const ship = G.ships.find((candidate) => candidate.id === id);
    if (ship?.ownerId !== player.id) continue;
    const target = canModernize(ship, player);
    if (!target) continue;
    const price = modernizeCost(player, target);
    if (player.money < price) continue;
    refit(ship, target, player);
    ship.paidCredits = (ship.paidCredits || 0) + price;
    player.money -= price;
    spent += price;
    done++;
  }
  return { done, spent };
}

/** Sells the power's parked ships among those named. */
export function sellShips(player: Player, shipIds: readonly ShipId[]): { total: number; sold: number } {
  const wanted = new Set(shipIds);
  const isSold = (ship: Ship) => wanted.has(ship.id) && ship.ownerId === player.id && !ship.travel;
  const leaving = G.ships.filter(isSold);
  const total = salvageOf(leaving);
  if (leaving.length) G.ships = G.ships.filter((ship) => !isSold(ship));
  player.money += total;
  return { total, sold: leaving.length };
}

/** What the sale of these ships brings. */
export function salvageOf(ships: readonly Ship[]): number {
  return ships.reduce((sum, ship) => sum + economySalvageV2(ship), 0);
}

/** Factor on every shot of the ship: its crew, its admiral and all that its owner brings. */
export function shipAttackMult(ship: Ship, player: Player | null | undefined): number {
  const weaponClass = weaponOf(ship.blueprintSnapshot?.weaponId)?.cls ?? 'laser';
  const crew = 1 + (ship.exp || 0) * 0.05 + admiralEff(ship, 'attack');
  return crew * Math.max(0.1, 1 + doctrineEff(player, `w_${weaponClass}`)) * powerAttackMult(player);
}

/** The part of it that all ships of the power share. */
function powerAttackMult(player: Player | null | undefined): number {
  const direction = SPECS[player?.spec as keyof typeof SPECS]?.combat ?? 1;
  return (
    direction *
    (1 + doctrineEff(player, 'atk')) *
    (1 + артефактДержавы(player, 'fleetAtkMult')) *
    (player?.isAI ? getDifficulty(player).combat : 1)
  );
}

function refit(ship: Ship, target: Blueprint, player: Player): void {
  const health = ship.maxHp ? ship.hp / ship.maxHp : 1;
  ship.blueprintSnapshot = { ...target };
  ship.stats = blueprintStats(target);
  ship.name = target.name;
  ship.maxHp = shipHp(ship.stats, player);
  ship.hp = ship.maxHp;
  applyAdmiralToShip(ship);
  ship.hp = Math.max(1, Math.round(ship.maxHp * health));
}

/** The owner's doctrines count at the moment of building. */
function shipHp(stats: Pick<BlueprintStats, 'hp'>, owner: Player | null): number {
  return Math.max(1, Math.round(stats.hp * (1 + doctrineEff(owner, 'hp'))));
}
