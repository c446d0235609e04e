/** When the open party goes to the disk, besides the end of every year, with which the rules store it themselves. */

import { byId, setText } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { t } from '../../lang';
import { autosave, isPartyPlayedElsewhere, saveFailureText } from '../../rules/party';
import { G, settings } from '../../rules/state';
import { tellWhetherKept } from '../record-copies';
import { isInParty } from '../screens/screens';
import { stopPlayingHere } from './open-elsewhere';

/** Orders given within so many milliseconds are stored together. */
const TOGETHER = 400;
/** Every order ends with one of these. */
const DEEDS = ['click', 'pointerup', 'change', 'keyup'] as const;

let waits = false;
let lastStoredYear = 0;
/** Whether the browser has taken the party when it was last saved. */
let isTaken = true;

/** An order is as safe as a finished year, also while the years stand. */
export function watchOrders(): void {
  for (const deed of DEEDS) document.addEventListener(deed, keepSoon, true);
}

export function keepParty(): void {
  if (!isInParty()) return;
  if (!G.over) autosave();
  neighbours.keepUnreadNews?.();
}

/** A party that can't be stored says so beside the year's button, for as long as it is so, and once also why. */
export function showWhetherSaved(isStored: boolean): void {
  if (!isStored && isPartyPlayedElsewhere()) {
    // The year that has just ended is still being shown.
    setTimeout(stopPlayingHere);
    return;
  }
  isTaken = isStored;
  void tellWhetherKept(true, false, showSafety);
}

/** The year step has saved the party already; this also keeps which news and battles have been shown. */
export function проверитьСамосохранение(): void {
  const step = settings.autoSaveYears ?? 0;
  // A younger party than the last one saved is another party.
  if (!step || (G.turn >= lastStoredYear && G.turn - lastStoredYear < step)) return;
  lastStoredYear = G.turn;
  keepParty();
}

/** An earlier save's answer may come after a later one was refused, or in a network party, where the note is the room's. */
function showSafety(isKept: boolean): void {
  if (G.сетеваяИгра) return;
  const isSafe = isKept && isTaken;
  const note = byId('year-note');
  if (!isSafe && !note?.textContent) neighbours.showToast?.(t(saveFailureText()));
  setText(note, isSafe ? '' : t('saves.notSaved'));
}

function keepSoon(): void {
  if (waits) return;
  waits = true;
  const keep = () => {
    waits = false;
    keepParty();
  };
  // Between two pictures where the browser can tell: a long party takes a few milliseconds.
  setTimeout(() => {
    if ('requestIdleCallback' in globalThis) requestIdleCallback(keep, { timeout: TOGETHER });
    else keep();
  }, TOGETHER);
}
