/** Gives the shell what the heads-up display offers it. */
import { neighbours } from '../client/rooms';
import type { HudRoom } from '../client/rooms/hud-room';
import { openAboutPanel } from './about-page';
import { trophyIcon } from './drawn-icons';
import { свежиеФоны } from './fresh-backgrounds';
import { wireModelIcons, подогретьЗначкиКораблей } from './model-icons';
import {
  closeTopOverlay,
  releaseOverlayHistory,
  syncOverlayHistory,
  wireOverlayStack,
} from './overlay-stack';
import { применитьОбликРасы } from './race-look';
import { собратьСнаряд } from './shots';
import { offersToMe } from './tab-badges';
import { cancelSendMode, hideModeBar, showModeBar, switchTab } from './tabs';
import { showToast, showToastMulti } from './toasts';
import { updateTopbar } from './top-bar';

export function wireHud(): void {
  Object.assign(neighbours, {
    cancelSendMode,
    hideModeBar,
    closeTopOverlay,
    offersToMe,
    openAboutPanel,
    releaseOverlayHistory,
    showModeBar,
    showToast,
    showToastMulti,
    switchTab,
    syncOverlayHistory,
    trophyIcon,
    updateTopbar,
    подогретьЗначкиКораблей,
    применитьОбликРасы,
    собратьСнаряд,
  } satisfies Partial<HudRoom>);
  wireOverlayStack();
  wireModelIcons();
  свежиеФоны();
}
