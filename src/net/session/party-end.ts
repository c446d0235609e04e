/**
 * Of a party that is over only its signed score is still to come: nothing leads back to it but its player's own wish, and
 * only until he has seen the end.
 */
import { neighbours } from '../../client/rooms';
import { G } from '../../rules/state';
import { forgetRoom, playedRoom } from '../kept/last-room';
import { closeLink, roomAddress } from '../link';
import { claimScore, collectScores, SCORE_COMES_WITHIN } from '../party/score-relay';
import { newestParty, showHeldState } from '../party/server-states';
import { СЕТЬ } from '../session-record';
import { stopReturn, сетьВыйти } from './wanted-room';

export function endParty(): void {
  const { сокет } = СЕТЬ;
  const address = roomAddress();
  СЕТЬ.ушёлСам = true;
  stopReturn();
  showHeldState();
  const party = newestParty();
  if (!party?.сетеваяИгра) return;
  void claimScore(party, address);
  const leave = () => {
    // The seat is not left: by it the player finds what he has yet to read and to watch.
    if (сокет && СЕТЬ.сокет === сокет) closeLink();
    void collectScores();
  };
  setTimeout(leave, SCORE_COMES_WITHIN);
  // One that is being loaded tells its end itself, and one that has been left is not to come back for that.
  if (party !== G || !neighbours.isInParty?.()) return;
  G.over = true;
}

/** The last card has been closed. */
export function leaveEndedParty(): void {
  forgetRoom(playedRoom);
  сетьВыйти();
}
