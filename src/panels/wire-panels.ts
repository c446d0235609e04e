/** Gives the other rooms the management panels. */
import { neighbours } from '../client/rooms';
import type { PanelRoom } from '../client/rooms/panel-room';
import { openColoniesList } from './colony/colonies-list';
import { openColonyDetail } from './colony/colony-panel';
import { openTaxPanel } from './economy/tax-panel';
import { redrawPanelAfterYear } from './panel-table';
import { closePanel, openPanel } from './sliding-panel';

export function wirePanels(): void {
  Object.assign(neighbours, {
    closePanel,
    openColoniesList,
    openColonyDetail,
    openPanel,
    openTaxPanel,
    redrawPanelAfterYear,
  } satisfies Partial<PanelRoom>);
}
