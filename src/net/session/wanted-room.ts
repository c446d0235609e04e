/**
 * Where this client wants to be: in one room, or in none. Whoever leads into a room says so here first, and what was
 * wanted before is left. So no two parts of the game ever ask for different rooms, and the link has one place to lead to.
 */
import { forgetGathering } from '../kept/last-room';
import { forgetNewsSeen } from '../kept/unread-news';
import { closeLink, сетьИдёт } from '../link';
import { hideLostLink } from '../notices';
import { stopChip, сетьНарисоватьПолосу } from '../party/party-chip';
import { forgetPause } from '../party/shared-pause';
import { giveUpOrders } from '../party/unanswered-orders';
import { СЕТЬ } from '../session-record';

/** Without a code a new room is wanted. */
export function wantRoom(адрес: string, имя: string, код: string | null): void {
  const isWanted = СЕТЬ.ушёлСам === false && СЕТЬ.адрес === адрес && СЕТЬ.код === код;
  if (!isWanted) сетьВыйти();
  Object.assign(СЕТЬ, { ушёлСам: false, адрес, имяИгрока: имя, код });
}

/** Leaves the room or the party by choice: nothing leads back. */
export function сетьВыйти(): void {
  // Whoever has not got in yet may still want to.
  if (СЕТЬ.я) forgetGathering(СЕТЬ.код);
  wantNoRoom();
}

/** Also for whom the server has turned away, who may still find back. */
export function wantNoRoom(): void {
  giveUpOrders(сетьИдёт());
  stopReturn();
  closeLink();
  stopChip();
  forgetPause();
  forgetNewsSeen();
  Object.assign(СЕТЬ, { ушёлСам: true, код: null, я: null, комната: null, ведущий: false });
  сетьНарисоватьПолосу();
}

export function stopReturn(): void {
  clearInterval(СЕТЬ.возврат ?? undefined);
  СЕТЬ.возврат = null;
  hideLostLink();
}
