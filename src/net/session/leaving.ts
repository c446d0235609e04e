import { forgetGathering } from '../kept/last-room';
import { forgetNewsSeen } from '../kept/unread-news';
import { closeLink, сетьИдёт } from '../link';
import { stopChip, сетьНарисоватьПолосу } from '../party/party-chip';
import { forgetPause } from '../party/shared-pause';
import { giveUpOrders } from '../party/unanswered-orders';
import { СЕТЬ } from '../session-record';
import { stopReturn } from './way-back';

/** Leaves the room or the party by choice. */
export function сетьВыйти(): void {
  giveUpOrders(сетьИдёт());
  // Whoever has not got in yet may still want to.
  if (СЕТЬ.я) forgetGathering();
  stopReturn();
  closeLink();
  stopChip();
  forgetPause();
  forgetNewsSeen();
  Object.assign(СЕТЬ, { я: null, комната: null, ведущий: false });
  сетьНарисоватьПолосу();
}
