/** Gives the shell what the heads-up display offers it. */
import { neighbours } from '../shell/neighbours';
import { openAboutPanel } from './about-page';
import { closeTopOverlay, syncOverlayHistory, wireOverlayStack } from './overlay-stack';
import { showToast } from './toasts';

export function wireHud(): void {
  Object.assign(neighbours, { closeTopOverlay, openAboutPanel, showToast, syncOverlayHistory });
  wireOverlayStack();
}
