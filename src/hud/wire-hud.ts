/** Gives the shell what the heads-up display offers it. */
import { neighbours } from '../shell/neighbours';
import { openAboutPanel } from './about-page';
import { closeTopOverlay, syncOverlayHistory, wireOverlayStack } from './overlay-stack';
import { собратьСнаряд } from './shots';
import { cancelSendMode, showModeBar, switchTab } from './tabs';
import { showToast } from './toasts';
import { updateTopbar } from './top-bar';

export function wireHud(): void {
  Object.assign(neighbours, {
    cancelSendMode,
    closeTopOverlay,
    openAboutPanel,
    showModeBar,
    showToast,
    switchTab,
    syncOverlayHistory,
    updateTopbar,
    собратьСнаряд,
  } satisfies Partial<typeof neighbours>);
  wireOverlayStack();
}
