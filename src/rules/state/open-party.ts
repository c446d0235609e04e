/** The open party `G`, and finding its stars, powers, colonies, ships and seats. */
import type { Ship } from '../fleet/fleet-records';
import { dist } from './numbers';
import type { Colony, GameState, Player, Seat, Star, StarId } from './party-records';

export const GAME_START_YEAR = 2500;

/** How far a colony or a fleet sees, in map units. */
export const SIGHT_RANGE = 260;

/** The open party; null while there is none, which only the few functions that may run then ask. */
export let G: GameState = null as unknown as GameState;

/** Replaces the open party as a whole. */
export function setG(party: GameState | null): void {
  G = party as GameState;
}

/** Does the work with another party open (or none), and puts the previous one back, also on failure. */
export function withG<T>(party: GameState | null, work: () => T): T {
  const previous = G;
  setG(party);
  try {
    return work();
  } finally {
    setG(previous);
  }
}

/** Where a star was last found. Only a hint: the answer is checked against the list each time. */
const starPlaces = new Map<StarId, number>();

export function getStar(id: StarId | null | undefined): Star | undefined {
  if (id == null) return undefined;
  const stars = G.galaxy.stars;
  const hint = starPlaces.get(id);
  if (hint !== undefined && stars[hint]?.id === id) return stars[hint];
  return findStar(id);
}

/** Apart from `getStar`: frames ask that thousands of times, and each call would make room for the function below. */
function findStar(id: StarId): Star | undefined {
  const { stars } = G.galaxy;
  const place = stars.findIndex((star) => star.id === id);
  if (place >= 0) starPlaces.set(id, place);
  return stars[place];
}

/** The star a colony stands on. */
export function colonyStar(colony: Colony): Star | undefined {
  return colony.starRef ?? getStar(colony.starId);
}

export function getPlayer(id: Seat | null | undefined): Player | null {
  const players = G?.players;
  if (!players || id == null) return null;
  const seated = players[id];
  if (seated?.id === id) return seated;
  for (const player of players) if (player.id === id) return player;
  return null;
}

/** The stars that hold a colony of this power, in star order. */
export function playerColonies(pid: Seat): Star[] {
  return G.galaxy.stars.filter((star) => star.colony !== null && star.ownerId === pid);
}

/** All ships of this power, travelling ones included. */
export function playerShips(pid: Seat): Ship[] {
  return G.ships.filter((ship) => ship.ownerId === pid);
}

/** The ships parked at this star. */
export function shipsAt(starId: StarId): Ship[] {
  return G.ships.filter((ship) => ship.locationStarId === starId && !ship.travel);
}

export function removeShip(id: string): void {
  G.ships = G.ships.filter((ship) => ship.id !== id);
}

/** Marks every star in sight of this one as explored by the power, the star itself included. */
export function markNearby(star: Star, pid: Seat): void {
  for (const other of G.galaxy.stars) {
    if (dist(other, star) < SIGHT_RANGE) other.explored[pid] = true;
  }
}

/** The seat this client plays: 0 outside network parties. */
export function моёМесто(): Seat {
  return G?.сетьМоёМесто ?? 0;
}

export function humanPlayer(): Player {
  return G.players[моёМесто()];
}

/** Whether a human plays this seat: neither a computer power nor the pirates or the swarm. */
export function человекНаМесте(id: Seat | null | undefined): boolean {
  const player = id == null ? undefined : G?.players[id];
  return player !== undefined && !player.isAI && !player.isPirate;
}

export function людскиеМеста(): Seat[] {
  return G ? G.players.filter((player) => человекНаМесте(player.id)).map((player) => player.id) : [];
}

/** The shown year of a turn. */
export function gameYear(turn: number): number {
  return GAME_START_YEAR - 1 + turn;
}

export function currentYear(): number {
  return G ? gameYear(G.turn) : GAME_START_YEAR;
}
