/** Gives the shell what the heads-up display offers it. */
import { neighbours } from '../shell/neighbours';
import { openAboutPanel } from './about-page';
import { trophyIcon } from './drawn-icons';
import { свежиеФоны } from './fresh-backgrounds';
import { wireModelIcons, подогретьЗначкиКораблей } from './model-icons';
import { closeTopOverlay, syncOverlayHistory, wireOverlayStack } from './overlay-stack';
import { применитьОбликРасы } from './race-look';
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
    trophyIcon,
    updateTopbar,
    подогретьЗначкиКораблей,
    применитьОбликРасы,
    собратьСнаряд,
  } satisfies Partial<typeof neighbours>);
  wireOverlayStack();
  wireModelIcons();
  свежиеФоны();
}
