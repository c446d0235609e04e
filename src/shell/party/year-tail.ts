/** The one place of the client that lets a year pass, and the refresh of all that the year has changed. */

import { UI } from '../../client/interface-state';
import { neighbours } from '../../client/rooms';
import { html, t } from '../../lang';
import { endTurn, saveGame } from '../../rules/party';
import { G, settings, моёМесто } from '../../rules/state';
import { playBattleQueue } from './battle-queue';
import { flashTurnButton } from './year-clock';

let последнееСамосохранение = 0;

/** One year of a party played alone. */
export function performEndTurn(): void {
  flashTurnButton();
  endTurn();
  refreshAfterYear();
  проверитьСамосохранение();
}

/** Shows what the years have changed, in the order in which the player should learn of it. */
export function refreshAfterYear(): void {
  keepChosenShips();
  neighbours.updateTopbar?.();
  neighbours.renderMap?.();
  neighbours.updateThreatMusic?.();
  neighbours.refreshStarCard?.();
  neighbours.redrawPanel?.();
  neighbours.flushEventToasts?.();
  // After the news: the player answers a new neighbour knowing what the year has brought.
  neighbours.показатьВстречу?.();
  playBattleQueue();
}

/** The year step has saved the party already; this also keeps which news and battles have been shown. */
export function проверитьСамосохранение(): void {
  const step = settings.autoSaveYears ?? 0;
  if (!step || !G || G.over) return;
  // A younger party than the last one saved is another party.
  if (G.turn < последнееСамосохранение) последнееСамосохранение = 0;
  if (G.turn - последнееСамосохранение < step) return;
  последнееСамосохранение = G.turn;
  saveGame();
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
