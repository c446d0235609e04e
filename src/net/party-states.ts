/** Reads the party out of a state's text. The server doesn't know its players' languages: texts come as markers. */
import { migrateParty, translateMadeNames, сетьРасшифровать } from '../rules/party';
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
