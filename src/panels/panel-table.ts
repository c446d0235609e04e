/** Which panels a new year draws anew. The others keep what the player reads or changes there. */
import { type PanelKey, UI } from '../client/interface-state';
import { openLogPanel } from './chronicle/log-panel';
import { openColoniesList } from './colony/colonies-list';
import { openFleetPanel } from './fleet/fleet-panel';
import { openSciencePanel } from './science/science-panel';

const DRAWN_YEARLY: Partial<Record<PanelKey, () => void>> = {
  colonies: openColoniesList,
  fleet: openFleetPanel,
  science: openSciencePanel,
  log: openLogPanel,
};

export function redrawPanelAfterYear(): void {
  if (UI.activePanel) DRAWN_YEARLY[UI.activePanel]?.();
}
