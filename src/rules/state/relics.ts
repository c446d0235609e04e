/** The relics of the relic victory: one belongs to whoever owns the colony on its star. */
import type { VictoryMode } from '../content';
import { G } from './open-party';
import type { Seat } from './party-records';

/** With fewer the race would be decided by a scarce draw. */
const FEWEST_RELICS = 5;

export function реликвийВГалактике(): number {
  return G.galaxy.stars.filter(({ artefact }) => artefact !== null).length;
}

export function реликвийУ(power: Seat): number {
  return G.galaxy.stars.filter((star) => star.artefact !== null && star.colony && star.ownerId === power)
    .length;
}

export function реликвийНужно(mode: VictoryMode | null | undefined): number {
  return relicsNeededOf(реликвийВГалактике(), mode);
}

/** The same for a galaxy with so many relics, also before the party exists. */
export function relicsNeededOf(relics: number, mode: VictoryMode | null | undefined): number {
  const ofShare = Math.floor(relics * (mode?.share ?? 0.5)) + 1;
  return Math.min(relics, Math.max(FEWEST_RELICS, ofShare));
}
