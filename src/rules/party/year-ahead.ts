/** What the coming year will do, found out by living it: the rules run on a copy of the party that nobody sees or hears. */
import { type ColonyYearResult, processColonyTurn } from '../economy';
import { withoutHost } from '../host';
import { G, getPlayer, playerColonies, withG, withRandom } from '../state';
import type { Player, Seat, StarId } from '../state/party-records';
import { copyParty } from './party-copy';

export interface ColonyYear extends ColonyYearResult {
  /** How the colony's morale changes. */
  morale: number;
  /** How its population changes. */
  pop: number;
}

/** A draw that starts no riot. */
const QUIET = 0.999;

/** The year of all colonies of a power, in their order: they earn for one treasury and feel its debts. */
export function liveColonies(player: Player): Map<StarId, ColonyYear> {
  const years = new Map<StarId, ColonyYear>();
  for (const star of playerColonies(player.id)) {
    const colony = star.colony!;
    colony.starRef = star;
    const { morale, pop } = colony;
    const result = processColonyTurn(colony, player);
    years.set(star.id, { ...result, morale: colony.morale - morale, pop: colony.pop - pop });
  }
  return years;
}

/** The coming year of all colonies of a seat, if no riot breaks out. Quick enough for a panel that is being drawn. */
export function yearAhead(seat: Seat): Map<StarId, ColonyYear> {
  // In a network party nothing counts for achievements.
  const copy = { ...copyParty(G), сетеваяИгра: true };
  const live = () => liveColonies(getPlayer(seat)!);
  return withoutHost(() => withG(copy, () => withRandom(() => QUIET, live)));
}
