/** A hand-made galaxy for tests of fleets: a human, three computer powers and the pirates. */
import { openSmallParty } from '../economy/small-party.fixture';
import { G, type Seat, type Star } from '../state';
import type { Blueprint, Ship } from './fleet-records';
import { makeShip } from './ships';

/**
 * Must stay the seat after the two computer powers that openGalaxy adds as 2 and 3.
 */
export const PIRATES = 4;

export const FRIGATE: Blueprint = {
  id: 'bp_frigate',
  name: 'ФРЕГАТ',
  hullId: 1,
  engineId: 0,
  engineCount: 1,
  armorId: 0,
  armorCount: 2,
  weaponId: 0,
  weaponCount: 13,
  colonizer: false,
};
export const SETTLERS: Blueprint = {
  ...FRIGATE,
  id: 'bp_colony',
  name: 'КОЛОНИСТ',
  hullId: 5,
  engineCount: 3,
  armorCount: 0,
  weaponCount: 0,
  colonizer: true,
};

/** Stars on a line at the given places; those without an owner are free. */
export function openGalaxy(places: readonly { x: number; owner?: Seat; pop?: number }[]): Star[] {
  // Free stars are first opened as seat 0's, then stripped of owner and colony below.
  const { stars } = openSmallParty(places.map(({ owner, pop = 10 }) => ({ ownerId: owner ?? 0, pop })));
  places.forEach(({ x, owner }, i) => {
    stars[i].x = x;
    if (owner !== undefined) return;
    stars[i].ownerId = null;
    stars[i].colony = null;
  });
  const computer = G.players[1];
  // Deep copies, so that a record changed on one power does not show up on another.
  for (const id of [2, 3]) G.players.push({ ...structuredClone(computer), id, name: `ДЕРЖАВА ${id}` });
  G.players.push({ ...structuredClone(computer), id: PIRATES, name: 'ПИРАТЫ', isAI: false, isPirate: true });
  G.физикаМассы = true;
  return stars;
}

/**
 * Adds the new ships to G.ships, where orders and movement look for them, and returns them in the
 * same order. They stand at the star with no regard to its owner, so call it after openGalaxy.
 */
export function park(owner: Seat, star: Star, count = 1, design = FRIGATE): Ship[] {
  const ships = Array.from({ length: count }, () => makeShip(owner, design, star.id));
  G.ships.push(...ships);
  return ships;
}

export function idsOf(ships: readonly Ship[]): string[] {
  return ships.map(({ id }) => id);
}
