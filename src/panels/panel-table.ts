/** Which panels a new year draws anew. The others keep what the player reads or changes there. */
import { type PanelKey, UI } from '../client/interface-state';
import { openColoniesList } from './colony/colonies-list';

const DRAWN_YEARLY: Partial<Record<PanelKey, () => void>> = {
  colonies: openColoniesList,
};

export function redrawPanelAfterYear(): void {
  if (UI.activePanel) DRAWN_YEARLY[UI.activePanel]?.();
}
