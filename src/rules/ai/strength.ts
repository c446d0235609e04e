/** How strong ships, stars and powers are, as the computer players judge them, and where warships are needed. */
import { colonyDefBonus } from '../economy';
import { atWar, type Dispatch, EXP_VALUE, SCOUT_ATTACK, type Ship, прыжокВозможен } from '../fleet';
import { G, getPlayer, getStar, playerColonies, playerShips, shipsAt } from '../state';
import type { Player, Seat, Star } from '../state/party-records';

const HP_VALUE = 0.25;
const PLANET_DEFENCE_VALUE = 0.8;
const DISTRUST_PER_BETRAYAL = 0.25;
const LEAST_TRUST = 0.25;

/** Why a computer power sent a ship. */
export type Purpose =
  'колонизация' | 'разведка' | 'починка' | 'оборона' | 'логово' | 'сбор' | 'поход' | 'переток';

/** Unarmed colony ships pass too, so callers leave them out first. */
export function isScoutShip(ship: Ship): boolean {
  return ship.blueprintSnapshot?.id === 'bp_scout' || (ship.stats?.attack ?? 0) <= SCOUT_ATTACK;
}

export function isWarship(ship: Ship): boolean {
  return !ship.colonizer && !isScoutShip(ship);
}

export function warshipsCurrent(player: Player): number {
  return playerShips(player.id).filter(isWarship).length;
}

/** Fighting value of a group of ships. */
export function aiFleetPower(ships: readonly Ship[]): number {
  return ships.reduce((sum, { stats, hp, exp }) => {
    return sum + (stats?.attack ?? 0) * (1 + EXP_VALUE * (exp || 0)) + HP_VALUE * hp;
  }, 0);
}

/** What an attacker must face at a star: its owner's ships and the colony itself. */
export function aiStarDefence(star: Star): number {
  const guards = shipsAt(star.id).filter(({ ownerId }) => ownerId === star.ownerId);
  return aiFleetPower(guards) + (star.colony ? PLANET_DEFENCE_VALUE * colonyDefBonus(star.colony) : 0);
}

/** The strength of a whole power: ships, people and buildings. */
export function playerPower(pid: Seat): number {
  return playerColonies(pid).reduce(
    (sum, { colony }) => sum + 2 * colony!.pop + 3 * colony!.buildings.length,
    aiFleetPower(playerShips(pid)),
  );
}

/** How far others believe a power's promises: less with every treaty it broke. */
export function trustFactor(pid: Seat): number {
  return Math.max(LEAST_TRUST, 1 - DISTRUST_PER_BETRAYAL * (getPlayer(pid)?.betrayals ?? 0));
}

/** How likely a power at war agrees to the peace that another asks for: the weaker it is, the sooner. */
export function peaceChance(asking: Seat, asked: Seat): number {
  const ratio = playerPower(asked) / Math.max(1, playerPower(asking));
  const willing = ratio > 1.3 ? 0.15 : ratio < 0.8 ? 0.75 : 0.45;
  return willing * trustFactor(asking);
}

/** Strength of a ship where need is weighed: its crew does not count. */
export function needStrength(ship: Ship): number {
  return (ship.stats?.attack ?? 0) + HP_VALUE * ship.hp;
}

/** Hostile strength within reach of the power's star, less its own strength there; negative is a surplus. */
export function ииНуждаЗвезды(star: Star, player: Player): number {
  let need = 0;
  for (const ship of G.ships) {
    if (ship.colonizer || ship.hp <= 0) continue;
    const isBoundHere = ship.travel?.toId === star.id;
    if (ship.ownerId === player.id) {
      if (isBoundHere || (!ship.travel && ship.locationStarId === star.id)) need -= needStrength(ship);
    } else if (atWar(player.id, ship.ownerId) && (isBoundHere || canStrike(ship, star, player))) {
      need += needStrength(ship);
    }
  }
  return need;
}

/** Marks the ships of an order with its purpose. */
export function пометитьЗачем(dispatch: Dispatch, purpose: Purpose): Dispatch {
  for (const ship of dispatch?.sent ?? []) ship.зачем = purpose;
  return dispatch;
}

function canStrike(ship: Ship, star: Star, player: Player): boolean {
  if (ship.travel) return false;
  return прыжокВозможен(getStar(ship.locationStarId), star, ship, getPlayer(ship.ownerId) ?? player);
}
