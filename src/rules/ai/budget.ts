/** How a computer power taxes, what it may spend on its fleet, and when it rushes a job. */
import { msg } from '../../lang';
import { МАКС_УРОВЕНЬ_ТЕРРАФОРМА, ЦЕНА_ТЕРРАФОРМА } from '../content';
import {
  canTerraform,
  empireMorale,
  playerUpkeep,
  queueCostRemaining,
  ускоритьПостройку,
  ценаУскорения,
} from '../economy';
import { atWar, measureBlueprint, type Ship, sellShips } from '../fleet';
import { addMessage, clamp, G, getDifficulty, playerColonies, playerShips } from '../state';
import type { Player } from '../state/party-records';
import { realPlayers } from '../threats';
import { aiWantWarships } from './fleet-size';
import { grossEstimate, чистыйДоходДержавы } from './income';
import { type AiSituation, ииПоложение } from './situation';

/** Years over which surplus money may be eaten up by the fleet. */
export const СРОК_ПРОЕДАНИЯ = 200;
/** Share of the net income the fleet may cost when a colony has nothing else left to build. */
export const ДОЛЯ_ДОХОДА_НА_ФЛОТ_КОГДА_НЕЧЕГО_СТРОИТЬ = 0.8;

const TAX_STEP = 5;
const MOST_SOLD_A_YEAR = 2;
const HULLS_KEPT = 2;
const RUSH_RESERVE = 100;
const SOON = 3;

/** Shares of the net income. */
export interface BudgetShares {
  /** For the upkeep of the fleet. */
  содержание: number;
  /** For building warships. */
  стройкаФлота: number;
}

const BASE_SHARES: BudgetShares = { содержание: 0.28, стройкаФлота: 0.2 };
const WAR_SHARES: BudgetShares = { содержание: 0.09, стройкаФлота: 0.11 };
const SITUATION_SHARES: Readonly<Record<AiSituation['вид'], BudgetShares>> = {
  оборона: { содержание: 0.08, стройкаФлота: 0.15 },
  угроза: { содержание: 0.05, стройкаФлота: 0.1 },
  мир: { содержание: -0.04, стройкаФлота: -0.06 },
  поход: { содержание: 0, стройкаФлота: 0 },
};
const WARLIKE_SHARES: BudgetShares = { содержание: 0.05, стройкаФлота: 0.05 };
const MEEK_SHARES: BudgetShares = { содержание: -0.04, стройкаФлота: -0.03 };
const DIRECTION_SHARES: Readonly<Record<string, BudgetShares>> = {
  VOEN: WARLIKE_SHARES,
  FANAT: WARLIKE_SHARES,
  PACIF: MEEK_SHARES,
  NAUCH: MEEK_SHARES,
};

export function aiBudgetShares(player: Player): BudgetShares {
  const parts = [BASE_SHARES, SITUATION_SHARES[ииПоложение(player).вид]];
  const isFighting = realPlayers().some(({ id, alive }) => alive && id !== player.id && atWar(player.id, id));
  if (isFighting) parts.push(WAR_SHARES);
  if (DIRECTION_SHARES[player.spec]) parts.push(DIRECTION_SHARES[player.spec]);
  const boldness = 0.85 + 0.12 * getDifficulty(player).aggression;
  const total = (key: keyof BudgetShares) => parts.reduce((sum, part) => sum + part[key], 0) * boldness;
  return { содержание: total('содержание'), стройкаФлота: total('стройкаФлота') };
}

/** The upkeep the power lets its fleet cost. */
export function потолокСодержания(player: Player): number {
  const net = чистыйДоходДержавы(player);
  return net * aiBudgetShares(player).содержание + surplusPerYear(player, net);
}

/** What a full treasury adds to the upkeep ceiling; it falls back to 0 as the money is spent. */
export function surplusPerYear(player: Player, net: number): number {
  return Math.max(0, player.money - Math.max(1500, 3 * net)) / СРОК_ПРОЕДАНИЯ;
}

/** Whether the power saves its money for raising a poor world. */
export function aiКопитНаТерраформ(player: Player): boolean {
  if (player.money >= 1.15 * ЦЕНА_ТЕРРАФОРМА) return false;
  const colonies = playerColonies(player.id);
  const hasPoorWorld = colonies.some(
    ({ resource, colony }) =>
      resource === 'БЕДНАЯ' && (colony!.terraLevel || 0) < МАКС_УРОВЕНЬ_ТЕРРАФОРМА && canTerraform(colony!),
  );
  if (!hasPoorWorld) return false;
  const own = new Set(colonies.map(({ id }) => id));
  const isVisited = G.ships.some(
    ({ ownerId, travel }) => ownerId !== player.id && travel && own.has(travel.toId),
  );
  return !isVisited && 20 * grossEstimate(player) > ЦЕНА_ТЕРРАФОРМА;
}

/** The yearly tax step, and the sale of ships that a debt forces. */
export function aiManageEconomy(player: Player): void {
  const colonies = playerColonies(player.id);
  if (!colonies.length) return;
  const target = taxTarget(player);
  for (const { colony } of colonies) colony!.tax += clamp(target - colony!.tax, -TAX_STEP, TAX_STEP);
  if (player.money < 0) sellOutOfDebt(player);
}

/** Rushes running jobs that would take long, as far as a reserve allows. */
export function aiУскорить(player: Player): void {
  const reserve = Math.max(RUSH_RESERVE, 3 * чистыйДоходДержавы(player));
  for (const { colony } of playerColonies(player.id)) {
    if (!colony?.queue) continue;
    const price = ценаУскорения(colony);
    if (price <= 0 || player.money - price < reserve) continue;
    if (queueCostRemaining(colony) > SOON * Math.max(1, colony.lastInd ?? 0)) ускоритьПостройку(colony);
  }
}

function taxTarget(player: Player): number {
  const hulls = playerShips(player.id).filter(({ colonizer }) => !colonizer).length;
  const morale = empireMorale(player);
  let target = 30;
  if (player.money < 0 || grossEstimate(player) < 1.1 * playerUpkeep(player)) target = 45;
  else if (player.money < 900 && hulls < aiWantWarships(player)) target = 40;
  else if (player.money > 600) target = 20;
  if (morale < 30) return Math.min(target, 20);
  return morale < 45 ? Math.min(target, 30) : target;
}

/** The cheapest parked ships go first. The income is not estimated anew between sales. */
function sellOutOfDebt(player: Player): void {
  const income = grossEstimate(player);
  const hulls = playerShips(player.id).filter(({ colonizer }) => !colonizer);
  const price = (ship: Ship) => measureBlueprint(ship.blueprintSnapshot)?.cost ?? 0;
  const candidates = hulls.filter(({ travel }) => !travel).sort((a, b) => price(a) - price(b));
  let sold = 0;
  for (const ship of candidates) {
    if (sold >= MOST_SOLD_A_YEAR || hulls.length - sold <= HULLS_KEPT) return;
    if (playerUpkeep(player) <= income) return;
    if (!sellShips(player, [ship.id]).sold) continue;
    sold++;
    addMessage(msg('log.soldShip', { кто: player.name }), { pid: player.id, internal: true });
  }
}
