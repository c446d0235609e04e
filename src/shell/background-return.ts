/** The app goes to the background and comes back; and the phone's own back action. */

import { isShown } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import { syncShellMetrics } from '../client/shell-metrics';
import { saveGame } from '../rules/party';
import { G, settings } from '../rules/state';
import { внутриОбёртки } from './phone-wrapper';
import { isInParty, lastScreen } from './screens/screens';

const NETWORK_SCREENS = '.scrim.net-lobby, .scrim.net-room, .scrim.lobby-dialog';

/** Music that the player had switched off must not start again on return. */
let _музыкуУсыпилиМы = false;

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
  document.addEventListener('visibilitychange', () => {
    try {
      if (document.hidden) {
        keepOrders();
        fallAsleep();
      } else wakeUp();
    } catch (error) {
      console.warn('возврат из фона:', (error as Error).message);
    }
  });
}

/** A phone may end a page in the background without a word, and this year's orders with it. */
function keepOrders(): void {
  if (isInParty() && !G.over) saveGame();
}

function fallAsleep(): void {
  if (!внутриОбёртки()) return;
  _музыкуУсыпилиМы = false;
  for (const player of neighbours.musicPlayers?.() ?? []) {
    if (player.paused) continue;
    player.pause();
    _музыкуУсыпилиМы = true;
  }
}

function wakeUp(): void {
  if (_музыкуУсыпилиМы && settings.musicOn) neighbours.playCurrentTrack?.();
  _музыкуУсыпилиМы = false;
  syncShellMetrics();
  if (!G?.galaxy) return;
  if (isShown('screen-game')) neighbours.sizeMapCanvas?.();
  neighbours.renderMap?.();
}
