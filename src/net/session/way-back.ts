/**
 * The way back into a room whose link is lost. Phones lose it often, and the server keeps the seat: within a party the
 * game returns by itself, elsewhere at the player's wish.
 */
import { neighbours } from '../../client/rooms';
import { t } from '../../lang';
import { G, type GameState } from '../../rules/state';
import { playedRoom } from '../kept/last-room';
import { isLinkComing, openLink, сетьИдёт } from '../link';
import { showLostLink, сетьСообщение } from '../notices';
import { сетьНарисоватьПолосу } from '../party/party-chip';
import { giveUpOrders } from '../party/unanswered-orders';
import { СЕТЬ } from '../session-record';
import { endParty } from './party-end';
import { stopReturn, wantRoom } from './wanted-room';

const RETURN_EVERY = 3000;
/** While somebody sees the page: else he would find it given up. */
const MOST_RETURNS = 60;
/** A browser keeps the link of a hidden page all night, and the years would run for nobody. */
const LEFT_ALONE_AFTER = 10 * 60_000;

/** Since when the page has been hidden, unless its party began later. */
let aloneSince = Date.now();

/** The party that is open may also be left of an earlier room. */
export function wantedParty(): GameState | null {
  return G?.сетеваяИгра && playedRoom === СЕТЬ.код ? G : null;
}

/** The party of the wanted room is on screen, and goes on. */
export function isPlaying(): boolean {
  const party = wantedParty();
  return Boolean(party && !party.over && neighbours.isInParty?.());
}

/** The page has been hidden, or opens a party: players who gather may wait elsewhere for the others. */
export function countTimeAlone(): void {
  aloneSince = Date.now();
}

/** Also of a party that is still on its way to the screen. */
export function isPartyLeftAlone(): boolean {
  const party = wantedParty();
  const isLong = Date.now() - aloneSince > LEFT_ALONE_AFTER;
  return isHidden() && isLong && party !== null && !party.over;
}

/** Within a party only: in a lobby or a room the player decides where to go. */
export function сетьВернутьсяСама(): void {
  if (СЕТЬ.возврат || СЕТЬ.ушёлСам) return;
  // The last state tells the end too, should the word of it be lost.
  if (wantedParty()?.over) endParty();
  if (!isPlaying()) return;
  сетьСообщение(t('net.reconnecting'));
  showLostLink(t('net.reconnecting'));
  let tries = 0;
  СЕТЬ.возврат = setInterval(() => {
    if (сетьИдёт()) {
      stopReturn();
      сетьСообщение(t('net.backAgain'));
    } else if (!isHidden() && ++tries > MOST_RETURNS) {
      stopReturn();
      сетьСообщение(t('net.lostForGood'));
      showLostLink(t('net.noLink'), returnByPress);
      giveUpOrders(false);
    } else if (!isLinkComing() && !isPartyLeftAlone()) {
      openLink().catch(() => {
        if (СЕТЬ.возврат) сетьПоказатьСвязь();
      });
    }
  }, RETURN_EVERY);
}

/** Tries once to get back into the wanted room, at the player's wish. */
export async function comeBack(): Promise<boolean> {
  try {
    if (await openLink()) сетьСообщение(t('net.backAgain'));
    // Whoever has left meanwhile is not to be told.
    return true;
  } catch {
    return false;
  }
}

/** Into the party on screen, also when its server had turned the player away. */
export async function returnByPress(): Promise<void> {
  const { адрес, имяИгрока } = СЕТЬ;
  wantRoom(адрес!, имяИгрока!, playedRoom);
  showLostLink(t('net.connecting'));
  if (!(await comeBack())) showLostLink(t('net.noLink'), returnByPress);
}

export function сетьПоказатьСвязь(): void {
  if (isPlaying() || СЕТЬ.комната) сетьСообщение(t('net.lost'));
  сетьНарисоватьПолосу();
}

function isHidden(): boolean {
  return Boolean(globalThis.document?.hidden);
}
