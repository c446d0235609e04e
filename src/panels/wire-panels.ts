/** Gives the other rooms the management panels. */
import { neighbours } from '../client/rooms';
import type { PanelRoom } from '../client/rooms/panel-room';
import { значокХроники, хроникаHtml } from './chronicle/chronicle';
import { openLogPanel } from './chronicle/log-panel';
import { openScorePanel } from './chronicle/score-panel';
import { openColoniesList } from './colony/colonies-list';
import { openColonyDetail } from './colony/colony-panel';
import { queueLabel } from './colony/colony-summary';
import { openTaxPanel } from './economy/tax-panel';
import { openFleetPanel, openFleetPicker } from './fleet/fleet-panel';
import { openDiploPanel } from './powers/diplomacy-panel';
import { openTradePanel } from './powers/trade-panel';
import { openSciencePanel } from './science/science-panel';
import { closePanel, openPanel, redrawPanel } from './sliding-panel';
import { openShipyard } from './yard/shipyard';

/**
 * Puts the panels' functions on the shared `neighbours` object, so that code holding only that
 * object can open, close and redraw panels without importing them. The object is changed in place,
 * so the functions are there for its holders once this has run, not before. `satisfies` has the
 * compiler compare the entries with `PanelRoom`, and since each key is the imported name itself,
 * renaming an import also renames the entry.
 */
export function wirePanels(): void {
  Object.assign(neighbours, {
    closePanel,
    openColoniesList,
    openColonyDetail,
    openTaxPanel,
    redrawPanel,
    openDiploPanel,
    openFleetPanel,
    openFleetPicker,
    openLogPanel,
    openPanel,
    openSciencePanel,
    openScorePanel,
    openShipyard,
    openTradePanel,
    queueLabel,
    значокХроники,
    хроникаHtml,
  } satisfies PanelRoom);
}
