/** The app goes to the background and comes back; and the phone's own back action. */

import { естьМышь } from '../client/device';
import { isShown } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import { syncShellMetrics } from '../client/shell-metrics';
import { G } from '../rules/state';
import { keepParty } from './party/keep-party';
import { внутриОбёртки } from './phone-wrapper';
import { lastScreen } from './screens/screens';

const NETWORK_SCREENS = '.scrim.net-lobby, .scrim.net-room, .scrim.lobby-dialog';

/** Answers whether something was closed; if not, the wrapper puts the app away. */
export function закрытьПоНазад(): boolean {
  if (!neighbours.closeTopOverlay) return false;
  const somethingOverMenu =
    isShown('screen-page') || isShown('screen-setup') || document.querySelector(NETWORK_SCREENS) !== null;
  // The main menu is the root, even with remains of the last party still open below it.
  if (!somethingOverMenu && lastScreen === 'menu') return false;
  return neighbours.closeTopOverlay();
}

export function watchBackground(): void {
  Object.assign(globalThis, { закрытьПоНазад });
  hush();
  document.addEventListener('visibilitychange', () => {
    try {
      if (document.hidden) {
        // A phone may end a page in the background without a word.
        keepParty();
        hush();
      } else wakeUp();
    } catch (error) {
      console.warn('возврат из фона:', (error as Error).message);
    }
  });
}

/** A phone may also be put away before any of this has run. */
function hush(): void {
  if (isPutAway()) neighbours.putSpeakersToSleep?.(true);
}

/** At a computer the game goes on behind another window; a phone that was put away is silent and lives no years. */
export function isPutAway(): boolean {
  return document.hidden && (внутриОбёртки() || !естьМышь());
}

function wakeUp(): void {
  neighbours.putSpeakersToSleep?.(false);
  syncShellMetrics();
  if (!G?.galaxy) return;
  // Another window may have gone on with the party meanwhile: then this one stops.
  keepParty();
  if (isShown('screen-game')) neighbours.sizeMapCanvas?.();
  neighbours.renderMap?.();
}
