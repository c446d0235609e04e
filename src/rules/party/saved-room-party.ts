/**
 * Earlier versions also saved a network party, as its server had last told it. It goes on as a party played alone: from
 * the same seat, and with the computer in those of the other people.
 */
import { сетьПеревести } from '../../lang';
import type { GameState } from '../state/party-records';
import { translateMadeNames } from './made-names';

export function playOnAlone(party: GameState): void {
  if (!party.сетеваяИгра) return;
  const own = party.сетьМоёМесто ?? 0;
  for (const player of party.players) player.isAI ||= player.id !== own && !player.isPirate;
  // Nobody is left to answer what waited for the others.
  party.diploOffers = party.diploOffers?.filter(({ toId = 0 }) => toId === own);
  party.встречиЖдут = party.встречиЖдут.filter(({ место }) => место === own);
  translateMadeNames(party);
  сетьРасшифровать(party);
  for (const name of ['сетеваяИгра', 'ordersDone', 'refusedOrders', 'lastNews'] as const) delete party[name];
}

/** Puts every text that a room's server has made into the player's language, wherever it stands. */
export function сетьРасшифровать(party: object | null | undefined): void {
  const fields = (party ?? {}) as Record<string, unknown>;
  for (const [name, value] of Object.entries(fields)) {
    // The way back from a colony to its star would lead round and round.
    if (name === 'starRef') continue;
    if (typeof value === 'string') {
      if (value.includes('§')) fields[name] = сетьПеревести(value);
    } else if (value !== null && typeof value === 'object') сетьРасшифровать(value);
  }
}
