/** The tabs below the map, and the strip that says the game is waiting for a pick on it. */

import { UI } from '../client/interface-state';
import { neighbours, openRoom } from '../client/rooms';
import { type Markup, markupText } from '../lang';

const TABS: Readonly<Record<string, () => void>> = {
  map: () => neighbours.closePanel?.(),
  colonies: () => openRoom(neighbours.openColoniesList),
  fleet: () => openRoom(neighbours.openFleetPanel),
  yard: () => openRoom(neighbours.openShipyard),
  science: () => openRoom(neighbours.openSciencePanel),
  diplo: () => openRoom(neighbours.openDiploPanel),
};

export function switchTab(name: string): void {
  if (Object.hasOwn(TABS, name)) TABS[name]();
}

export function showModeBar(text: Markup): void {
  const place = document.getElementById('mode-bar-text');
  if (!place) return;
  place.innerHTML = markupText(text);
  toggleModeBar(true);
}

function hideModeBar(): void {
  toggleModeBar(false);
}

/** The fleet that was to be sent stays where it is. */
export function cancelSendMode(): void {
  UI.pendingSendShips = null;
  UI.sendTargetStarId = null;
  hideModeBar();
  neighbours.renderMap?.();
}

/** The year's buttons make room for the strip. */
function toggleModeBar(open: boolean): void {
  document.getElementById('mode-bar')?.classList.toggle('show', open);
  document.getElementById('endturn-fab')?.classList.toggle('shifted', open);
}
