/** The one place of the client that lets a year pass, and the refresh of all that the year has changed. */

import { UI } from '../../client/interface-state';
import { neighbours } from '../../client/rooms';
import { html, t } from '../../lang';
import { endTurn } from '../../rules/party';
import { G, моёМесто } from '../../rules/state';
import { проверитьСамосохранение } from './keep-party';
import { showWhatWaits } from './stage';
import { flashTurnButton } from './year-clock';

/** One year of a party played alone. */
export function performEndTurn(): void {
  flashTurnButton();
  endTurn();
  refreshAfterYear();
  проверитьСамосохранение();
}

/** Shows what the years have changed. */
export function refreshAfterYear(): void {
  keepChosenShips();
  neighbours.updateTopbar?.();
  neighbours.renderMap?.();
  neighbours.updateThreatMusic?.();
  neighbours.refreshStarCard?.();
  neighbours.redrawPanel?.();
  showWhatWaits();
}

/** A year that passes while the player picks a target must not cancel the order. */
function keepChosenShips(): void {
  const chosen = UI.pendingSendShips;
  if (!chosen) return;
  const ready = new Set(
    G.ships.filter((ship) => ship.ownerId === моёМесто() && !ship.travel).map(({ id }) => id),
  );
  const left = chosen.filter((id) => ready.has(id));
  if (!left.length) {
    neighbours.cancelSendMode?.();
    neighbours.showToast?.(t('toast.shipsGone'));
    return;
  }
  // The bar may be telling why the last star was refused.
  if (left.length === chosen.length) return;
  UI.pendingSendShips = left;
  neighbours.showModeBar?.(html`${t('fleet.selected')} <b>${left.length}</b>. ${t('fleet.tapStar')}`);
}
