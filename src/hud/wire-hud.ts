/** Gives the other rooms what the heads-up display offers them. */
import { neighbours } from '../client/rooms';
import type { HudRoom } from '../client/rooms/hud-room';
import type { Achievement } from '../rules/content';
import { host } from '../rules/host';
import { openAboutPanel } from './about-page';
import { _следующееДостижение, показатьДостижения } from './achievement-popups';
import { trophyIcon } from './drawn-icons';
import { показатьВстречу } from './first-contact';
import { свежиеФоны } from './fresh-backgrounds';
import { renderGalacticBar } from './galactic-bar';
import { openHelpPanel } from './help-page';
import { showHintNear } from './hints';
import { wireModelIcons, подогретьЗначкиКораблей } from './model-icons';
import { flushEventToasts } from './news-card';
import {
  closeTopOverlay,
  releaseOverlayHistory,
  syncOverlayHistory,
  wireOverlayStack,
} from './overlay-stack';
import { применитьОбликРасы } from './race-look';
import { wireSecondTaps } from './second-tap';
import { собратьСнаряд } from './shot-markup';
import { closeStarTooltip, refreshStarCard, showStarTooltip } from './star-card/star-card';
import { offersToMe } from './tab-badges';
import { cancelSendMode, showModeBar, switchTab } from './tabs';
import { showToast, showToastMulti } from './toasts';
import { updateTopbar } from './top-bar';
import { wireWindowFocus } from './window-focus';

export function wireHud(): void {
  Object.assign(neighbours, {
    cancelSendMode,
    closeStarTooltip,
    closeTopOverlay,
    flushEventToasts,
    offersToMe,
    openAboutPanel,
    openHelpPanel,
    refreshStarCard,
    releaseOverlayHistory,
    renderGalacticBar,
    showHintNear,
    showModeBar,
    showStarTooltip,
    showToast,
    showToastMulti,
    switchTab,
    syncOverlayHistory,
    trophyIcon,
    updateTopbar,
    _следующееДостижение,
    подогретьЗначкиКораблей,
    показатьВстречу,
    применитьОбликРасы,
    собратьСнаряд,
  } satisfies HudRoom);
  host.показатьДостижения = (opened) => показатьДостижения(opened as readonly Achievement[]);
  wireSecondTaps();
  wireOverlayStack();
  wireWindowFocus();
  wireModelIcons();
  свежиеФоны();
}
