/** Which panels are drawn anew, and when. The others keep what the player reads or changes there. */
import { type PanelKey, UI } from '../client/interface-state';
import { byId } from '../client/page-elements';
import { openLogPanel } from './chronicle/log-panel';
import { openColoniesList } from './colony/colonies-list';
import { openColonyDetail } from './colony/colony-panel';
import { openTaxPanel } from './economy/tax-panel';
import { openFleetPanel } from './fleet/fleet-panel';
import { openDiploPanel } from './powers/diplomacy-panel';
import { openTradePanel } from './powers/trade-panel';
import { openSciencePanel } from './science/science-panel';

const DRAWN_YEARLY: Partial<Record<PanelKey, () => void>> = {
  colonies: openColoniesList,
  fleet: openFleetPanel,
  science: openSciencePanel,
  log: openLogPanel,
};

/** They show what their own orders have changed. In a network party that is known a moment after the press. */
const DRAWN_AFTER_ORDERS: Partial<Record<PanelKey, () => void>> = {
  colonydetail: () => openColonyDetail(byId('panel')?.dataset.star ?? ''),
  diplo: openDiploPanel,
  globaltax: openTaxPanel,
  trade: openTradePanel,
};

export function redrawPanelAfterYear(): void {
  if (UI.activePanel) DRAWN_YEARLY[UI.activePanel]?.();
}

export function redrawPanelAfterOrder(): void {
  if (UI.activePanel) DRAWN_AFTER_ORDERS[UI.activePanel]?.();
}
