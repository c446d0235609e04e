/** Reads the party out of a state's text. The server doesn't know its players' languages: texts come as markers. */
import { сетьПеревести } from '../lang';
import { migrateParty, translateMadeNames } from '../rules/party';
import type { GameState, Seat } from '../rules/state';

/** Brought up to date, in the player's language and seen from the own seat. */
export function readParty(text: string, seat: Seat): GameState {
  const party = migrateParty(JSON.parse(text));
  translateMadeNames(party);
  if (text.includes('§')) сетьРасшифровать(party);
  party.сетеваяИгра = true;
  party.сетьМоёМесто = seat;
  return party;
}

/** Puts every text of the party into the player's language, wherever it stands. */
function сетьРасшифровать(party: object | null | undefined): void {
  const fields = (party ?? {}) as Record<string, unknown>;
  for (const [name, value] of Object.entries(fields)) {
    if (typeof value === 'string') {
      if (value.includes('§')) fields[name] = сетьПеревести(value);
    } else if (value !== null && typeof value === 'object') сетьРасшифровать(value);
  }
}
