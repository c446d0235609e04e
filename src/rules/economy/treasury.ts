/** What a power pays each year for its fleet and the size of its realm, and how long its crews bear a debt. */
import { admiralEff, DEBT_GRACE_YEARS, DEBT_HARD_LIMIT, АДМИН_ЗА_КОЛОНИЮ, АДМИН_ПРЕДЕЛ } from '../content';
import type { Player } from '../state';
import { G, playerColonies } from '../state';
import { economyOutputV2, economyTransitionV2, валовойДоход } from './colony-output';
import { reliefAhead } from './food-relief';
import { empireMorale } from './shown-figures';

const CHEAP_FLEET = 12;
const SURCHARGE_PER_SHIP = 0.025;
const LEAST_UPKEEP_SHARE = 0.5;

/** Fleets beyond twelve ships are dearer as a whole. */
export function fleetLogisticsMult(ships: number): number {
  return 1 + Math.max(0, ships - CHEAP_FLEET) * SURCHARGE_PER_SHIP;
}

export function playerUpkeep(player: Player): number {
  let count = 0;
  let sum = 0;
  for (const ship of G.ships) {
    if (ship.ownerId !== player.id || ship.кулак) continue;
    count++;
    sum += ship.stats.upkeep * Math.max(LEAST_UPKEEP_SHARE, 1 + admiralEff(ship, 'upkeep'));
  }
  return Math.round(sum * fleetLogisticsMult(count) * economyTransitionV2() * 1000) / 1000;
}

/** The share of its gross income that administration takes. */
export function долиАдминистрации(player: Player): number {
  return administrationShare(playerColonies(player.id).length);
}

/** What administration will cost by the colonies' forecasts. */
export function администрацияДержавы(player: Player): number {
  const share = долиАдминистрации(player);
  return share > 0 ? share * валовойДоход(player) : 0;
}

/** What administration costs this year, from what the colonies have really earned. */
export function администрацияЗаХодV2(player: Player): number {
  const colonies = playerColonies(player.id);
  let gross = 0;
  for (const { colony } of colonies) {
    if (colony?.lastEconomy?.turn === G.turn) gross += colony.lastEconomy.gross;
  }
  return administrationShare(colonies.length) * gross;
}

/** The colonies' own maintenance, by their forecasts. */
export function содержаниеКолонийV2(player: Player): number {
  let sum = 0;
  for (const { colony } of playerColonies(player.id)) if (colony) sum += economyOutputV2(colony).maintenance;
  return sum;
}

/** Years of debt before crews desert. */
export function debtGraceYears(player: Player): number {
  const morale = empireMorale(player);
  if (morale >= 70) return DEBT_GRACE_YEARS * 2;
  if (morale >= 45) return DEBT_GRACE_YEARS;
  return Math.round(DEBT_GRACE_YEARS * (morale >= 25 ? 0.5 : 0.22));
}

/** In how many years the crews of a power in debt will mutiny; 0 when their patience is already spent. */
export function debtYearsLeft(player: Player, profit: number): number {
  const left = Math.max(0, debtGraceYears(player) - (player.debtYears ?? 0) + 1);
  const isTooDeep = player.money + profit < DEBT_HARD_LIMIT;
  return isTooDeep ? Math.min(1, left) : left;
}

/** The yearly profit in the top bar, which is redrawn all the time: one forecast per colony serves all its parts. */
export function прибыльЗаГод(player: Player): number {
  const colonies = playerColonies(player.id);
  let gross = 0;
  let maintenance = 0;
  for (const { colony } of colonies) {
    if (!colony) continue;
    const output = economyOutputV2(colony);
    gross += output.gross;
    maintenance += output.maintenance;
  }
  const earned = gross - maintenance;
  const relief = reliefAhead(player, player.money + earned);
  return earned - gross * administrationShare(colonies.length) - playerUpkeep(player) - relief;
}

function administrationShare(colonies: number): number {
  return Math.min(АДМИН_ПРЕДЕЛ, Math.max(0, colonies - 1) * АДМИН_ЗА_КОЛОНИЮ);
}
