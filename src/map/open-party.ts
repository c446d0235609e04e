import { G, type GameState } from '../rules/state';

/**
 * Whether the map still shows the party for which something was begun. Loading a save opens another one, but a party
 * of the server's is a new record with every state.
 */
export function isStillOpen(party: GameState): boolean {
  return G === party || Boolean(G?.сетеваяИгра && party.сетеваяИгра && G.seed === party.seed);
}
