/** Of a party that is over only its signed score is still to come: nothing else leads back to it. */
import { neighbours } from '../../client/rooms';
import { G } from '../../rules/state';
import { forgetRoom } from '../kept/last-room';
import { roomAddress } from '../link';
import { claimScore, fetchScore, SCORE_COMES_WITHIN } from '../party/score-relay';
import { newestParty, showHeldState } from '../party/server-states';
import { СЕТЬ } from '../session-record';
import { stopReturn, сетьВыйти } from './wanted-room';

export function endParty(): void {
  const { сокет, код } = СЕТЬ;
  const address = roomAddress();
  СЕТЬ.ушёлСам = true;
  stopReturn();
  forgetRoom(код);
  showHeldState();
  const party = newestParty();
  if (!party?.сетеваяИгра) return;
  void claimScore(party);
  const leave = () => {
    // What its player has yet to read is found by the seat.
    if (СЕТЬ.грузимся) return void setTimeout(leave, SCORE_COMES_WITHIN);
    if (сокет && СЕТЬ.сокет === сокет) сетьВыйти();
    void fetchScore(address);
  };
  setTimeout(leave, SCORE_COMES_WITHIN);
  // One that is being loaded tells its end itself, and one that has been left is not to come back for that.
  if (party !== G || !neighbours.isInParty?.()) return;
  G.over = true;
  neighbours.playBattleQueue?.();
}
