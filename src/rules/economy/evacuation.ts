/** Saves what can be saved of a doomed colony: its people, and part of what was built there. */
import type { Star } from '../state';
import { buildingOf, clamp, dist, getPlayer, playerColonies } from '../state';
import { colonyPopCap } from './colony-figures';
import type { EvacuationResult } from './colony-records';

/** A colony takes in this many people beyond its cap. */
const CROWDING = 2;
const MORALE_PER_NEWCOMER = 1.5;
const BUILDINGS_REFUND = 0.35;

/** The doomed colony itself is left for the caller to remove. */
export function эвакуироватьМир(star: Star): EvacuationResult | null {
  const { colony } = star;
  if (!colony) return null;
  const people = Math.max(0, Math.floor(colony.pop));
  const left = resettle(star, colony.ownerId, people);

  let built = 0;
  for (const id of new Set(colony.buildings)) built += buildingOf(id)?.cost ?? 0;
  const owner = getPlayer(colony.ownerId);
  const денег = owner ? Math.round(BUILDINGS_REFUND * built) : 0;
  if (owner) owner.money += денег;
  return { людей: people - left, денег, некуда: left };
}

/** Fills the owner's other colonies, nearest first, and returns how many people found no room. */
function resettle(star: Star, ownerId: number, people: number): number {
  const receivers = playerColonies(ownerId)
    .filter((other) => other.id !== star.id)
    .sort((a, b) => dist(a, star) - dist(b, star));
  let left = people;
  for (const { colony } of receivers) {
    if (!colony || left <= 0) break;
    const taken = Math.min(left, Math.max(0, colonyPopCap(colony) + CROWDING - colony.pop));
    if (taken <= 0) continue;
    colony.pop += taken;
    colony.morale = clamp((colony.morale ?? 50) - MORALE_PER_NEWCOMER * taken, 0, 100);
    left -= taken;
  }
  return left;
}
