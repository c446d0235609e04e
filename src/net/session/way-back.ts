/**
 * The way back into a room whose link is lost. Phones lose it often, and the server keeps the seat: within a party the
 * game returns by itself, elsewhere at the player's wish.
 */
import { t } from '../../lang';
import { G } from '../../rules/state';
import { playedRoom } from '../kept/last-room';
import { openLink, roomVisit, сетьИдёт } from '../link';
import { hideLostLink, showLostLink, сетьСообщение } from '../notices';
import { сетьНарисоватьПолосу } from '../party/party-chip';
import { giveUpOrders } from '../party/unanswered-orders';
import { СЕТЬ } from '../session-record';

const RETURN_EVERY = 3000;
const MOST_RETURNS = 60;

/** Within a party only: in a lobby or a room the player decides where to go. */
export function сетьВернутьсяСама(): void {
  const { ушёлСам, возврат, адрес, код } = СЕТЬ;
  if (ушёлСам || возврат || !G?.сетеваяИгра || !адрес || !код) return;
  сетьСообщение(t('net.reconnecting'));
  showLostLink(t('net.reconnecting'));
  let tries = 0;
  let isTrying = false;
  СЕТЬ.возврат = setInterval(() => {
    if (сетьИдёт()) {
      stopReturn();
      сетьСообщение(t('net.backAgain'));
    } else if (++tries > MOST_RETURNS) {
      stopReturn();
      сетьСообщение(t('net.lostForGood'));
      showLostLink(t('net.noLink'), returnByPress);
      giveUpOrders(false);
    } else if (!isTrying) {
      // One at a time: the server would take a second one for another window, which ends the first.
      isTrying = true;
      openLink(адрес, СЕТЬ.имяИгрока || t('net.nameless'), код)
        .catch(() => {
          if (СЕТЬ.возврат) сетьПоказатьСвязь();
        })
        .finally(() => {
          isTrying = false;
        });
    }
  }, RETURN_EVERY);
}

export function stopReturn(): void {
  clearInterval(СЕТЬ.возврат ?? undefined);
  СЕТЬ.возврат = null;
  hideLostLink();
}

/** Tries once to get back into the room, or the party on screen, at the player's wish. */
export async function comeBack(): Promise<boolean> {
  const { адрес, имяИгрока, код } = СЕТЬ;
  const room = код ?? playedRoom;
  if (!адрес || !room) return false;
  const ownVisit = roomVisit;
  try {
    await openLink(адрес, имяИгрока || t('net.nameless'), room);
    hideLostLink();
    сетьСообщение(t('net.backAgain'));
    return true;
  } catch {
    // Whoever has left meanwhile is not to be told.
    return ownVisit !== roomVisit;
  }
}

export async function returnByPress(): Promise<void> {
  showLostLink(t('net.connecting'));
  if (!(await comeBack())) showLostLink(t('net.noLink'), returnByPress);
}

export function сетьПоказатьСвязь(): void {
  if (G?.сетеваяИгра || СЕТЬ.комната) сетьСообщение(t('net.lost'));
  СЕТЬ.наОбновление?.(СЕТЬ.комната);
  сетьНарисоватьПолосу();
}
