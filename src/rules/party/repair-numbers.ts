/**
 * Puts back numbers that a damaged save holds as something else, before a year spreads them over the party. What
 * can't be guessed, the calendar and the places of the stars, refuses the save.
 */
import { measureBlueprint } from '../fleet';
import type { Ship } from '../fleet/fleet-records';
import type { GameState, Player, Star } from '../state/party-records';

type Defaults = Readonly<Record<string, number>>;

/** What every power, colony and ship has. */
const PLAYER: Defaults = { money: 0, score: 0 };
const COLONY: Defaults = { pop: 1, popMax: 8, tax: 20, morale: 55, foodStock: 0, stock: 0 };
const SHIP: Defaults = { exp: 0 };

/** What some have. */
const PLAYER_MORE: Defaults = {
  research: 0,
  sciProgress: 0,
  theorySplit: 50,
  theoryLevel: 0,
  theoryProgress: 0,
  debtYears: 0,
};
const COLONY_MORE: Defaults = {
  housesLevel: 0,
  tradeLevel: 0,
  terraLevel: 0,
  cloneLevel: 0,
  oreBonus: 0,
  strikeYears: 0,
  surveyYears: 0,
  occupied: 0,
  refugees: 0,
  balanceLegacyPop: 0,
};

export function repairNumbers(party: GameState): void {
  // The newest entry of the log was written this year or shortly before.
  party.turn ??= party.messages?.[0]?.turn ?? 1;
  const { turn, galaxy, market } = party;
  if (!(Number.isInteger(turn) && turn > 0)) throw new Error('A party without a year');
  if (galaxy && !areNumbers(galaxy.w, galaxy.h)) throw new Error('A galaxy without a size');
  // The traders make a new one.
  if (market && !areNumbers(...Object.values({ ...market.stock, ...market.glut }))) party.market = undefined;
  party.players?.forEach(repairPlayer);
  party.galaxy?.stars?.forEach(repairStar);
  party.ships?.forEach(repairShip);
}

function repairPlayer(player: Player): void {
  fill(player, PLAYER);
  mend(player, PLAYER_MORE);
  if (player.кулак) fill(player.кулак, { выдано: 0, год: -99 });
  mendList(player.catPoints, 0);
  mendList(player.catAlloc, 1);
}

function repairStar({ id, x, y, colony }: Star): void {
  if (!areNumbers(x, y)) throw new Error(`A star without a place: ${id}`);
  if (!colony) return;
  fill(colony, COLONY);
  mend(colony, COLONY_MORE);
  if (colony.queue) fill(colony.queue, { cost: 0, work: 1, minYears: 0, elapsed: 0 });
  if (colony.alloc) fill(colony.alloc, { farm: 0, ind: 0, sci: 0, mine: 0 });
  if (colony.res) fill(colony.res, { metal: 0, crystal: 0, gas: 0 });
}

function repairShip(ship: Ship): void {
  fill(ship, SHIP);
  const stats = measureBlueprint(ship.blueprintSnapshot);
  if (stats && ship.stats && !areNumbers(ship.stats.cost, ship.stats.upkeep, ship.stats.speed)) {
    ship.stats = stats;
  }
  fill(ship, { maxHp: stats?.hp ?? 1 });
  fill(ship, { hp: ship.maxHp });
  const { travel } = ship;
  if (travel && !areNumbers(travel.progress, travel.dist)) {
    ship.locationStarId = travel.fromId;
    ship.travel = null;
  }
}

function fill(record: object, defaults: Defaults): void {
  const held = record as Record<string, unknown>;
  for (const [name, number] of Object.entries(defaults))
    if (!Number.isFinite(held[name])) held[name] = number;
}

/** Leaves out what is absent. */
function mend(record: object, defaults: Defaults): void {
  const held = record as Record<string, unknown>;
  for (const [name, number] of Object.entries(defaults)) {
    if (held[name] !== undefined && !Number.isFinite(held[name])) held[name] = number;
  }
}

function mendList(list: unknown, number: number): void {
  if (!Array.isArray(list)) return;
  list.forEach((held, i) => {
    if (!Number.isFinite(held)) list[i] = number;
  });
}

function areNumbers(...values: readonly unknown[]): boolean {
  return values.every(Number.isFinite);
}
