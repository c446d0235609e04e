/** The buttons that lead from one screen to another. */

import { byId, onClick } from '../../client/page-elements';
import { neighbours, openRoom } from '../../client/rooms';
import { openSettingsScreen } from '../settings/settings-page';
import { initSetupScreen } from '../setup/setup-screen';
import { openGameMenu } from './game-menu';
import { openHallPage } from './hall-page';
import { openSavesScreen } from './saves-page';
import { leavePage, showScreen } from './screens';

export function wireNavigation(): void {
  wireMainMenu();
  wireGameScreen();
  // Leads back to the screen from which the page was opened, which may be the menu or the running
  // game.
  onClick('btn-page-back', leavePage);
  onClick('btn-setup-back', () => showScreen('menu'));
}

function wireMainMenu(): void {
  onClick('btn-newgame', () => {
    // showScreen puts off the translation of the setup texts by a timer, so it runs after
    // initSetupScreen has been called. The timer below is set later and so fires after that
    // translation.
    showScreen('setup');
    initSetupScreen();
    setTimeout(() => neighbours.syncOverlayHistory?.());
  });
  onClick('btn-continue', openSavesScreen);
  // Wrapped in a function so that the neighbour is looked up at the press and not during wiring.
  onClick('btn-network', () => openRoom(neighbours.открытьСетевоеЛобби));
  onClick('btn-howto', () => openRoom(neighbours.openHelpPanel));
  onClick('btn-halloffame', openHallPage);
  onClick('btn-settings', openSettingsScreen);
  onClick('btn-about', () => openRoom(neighbours.openAboutPanel));
}

function wireGameScreen(): void {
  onClick('btn-menu', openGameMenu);
  // Without the bar the loop has nothing to run over. A tab that names no panel passes an empty
  // string on.
  for (const tab of byId('bottomnav')?.querySelectorAll<HTMLElement>('.nav-btn') ?? []) {
    tab.addEventListener('click', (event) => pressTab(tab.dataset.panel ?? '', event));
  }
  onClick('panel-close', closePanelLayer);
  onClick('panel-scrim', closePanelLayer);
}

/** The press must not reach the page-wide rule that closes the minimap on any press outside it. */
function pressTab(panel: string, event: Event): void {
  // Runs for every tab, the map included; only the map tab goes on to toggle the minimap.
  neighbours.switchTab?.(panel);
  if (panel !== 'map') return;
  event.stopPropagation();
  neighbours.toggleMinimapOverlay?.();
}

function closePanelLayer(): void {
  neighbours.closePanel?.();
  // Takes away an inline z-index left on the wrapper, so the next panel starts from the
  // stylesheet's value, as openPage also ensures.
  byId('panel-wrap')?.style.removeProperty('z-index');
}
