/** A small party for tests: one human against two computer powers, with every star explored by the human. */

import { makeShip } from '../fleet';
import type { Ship } from '../fleet/fleet-records';
import { newGame } from '../party';
import { G, mulberry32, type Star, withRandom } from '../state';

export function openTestParty(turn = 100, seed = 11): void {
  withRandom(mulberry32(7), () => newGame({ size: 'small', opponents: 2, race: 'terran', seed }));
  G.turn = turn;
  for (const star of G.galaxy.stars) star.explored[0] = true;
}

export function homeOf(seat: number): Star {
  return G.galaxy.stars.find((star) => star.colony && star.ownerId === seat)!;
}

export function freeStars(): Star[] {
  return G.galaxy.stars.filter(({ colony }) => !colony);
}

/** New ships of the seat's first design at the star. */
export function park(seat: number, star: Star, count: number, hull = 1): Ship[] {
  const design = G.players[seat].blueprints.find(({ hullId }) => hullId === hull)!;
  const ships = Array.from({ length: count }, () => makeShip(seat, design, star.id));
  G.ships.push(...ships);
  return ships;
}
