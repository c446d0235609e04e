/** When the open party goes to the disk, besides the end of every year, with which the rules store it themselves. */

import { neighbours } from '../../client/rooms';
import { autosave } from '../../rules/party';
import { G, settings } from '../../rules/state';
import { isInParty } from '../screens/screens';

/** Orders given within so many milliseconds are stored together. */
const TOGETHER = 400;
/** Every order ends with one of these. */
const DEEDS = ['click', 'pointerup', 'change', 'keyup'] as const;

let waits = false;
let lastStoredYear = 0;

/** An order is as safe as a finished year, also while the years stand. */
export function watchOrders(): void {
  for (const deed of DEEDS) document.addEventListener(deed, keepSoon, true);
}

export function keepParty(): void {
  if (!isInParty()) return;
  if (!G.over) autosave();
  neighbours.keepUnreadNews?.();
}

/** The year step has saved the party already; this also keeps which news and battles have been shown. */
export function проверитьСамосохранение(): void {
  const step = settings.autoSaveYears ?? 0;
  // A younger party than the last one saved is another party.
  if (!step || (G.turn >= lastStoredYear && G.turn - lastStoredYear < step)) return;
  lastStoredYear = G.turn;
  keepParty();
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
