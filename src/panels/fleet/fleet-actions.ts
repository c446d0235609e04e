/** What the fleet panel does with the ships: send them, recall them to the yards, sell and refit them. */
import { действия } from '../../client/actions';
import { UI } from '../../client/interface-state';
import { neighbours } from '../../client/rooms';
import { closeStarTooltip } from '../../hud/star-card/star-card';
import { hideModeBar, showModeBar, switchTab } from '../../hud/tabs';
import { showToast } from '../../hud/toasts';
import { html, msg, msgHtml, t } from '../../lang';
import type { ShipId } from '../../rules/fleet';
import { hasRepairYard } from '../../rules/fleet';
import {
  dist,
  getStar,
  humanPlayer,
  playerColonies,
  playerShips,
  recalcVisibility,
  type Star,
  моёМесто,
} from '../../rules/state';
import { isLinkLost } from '../lost-link';
import { closePanel } from '../sliding-panel';
import { isHurt } from './fleet-groups';

/** To the star chosen before, or else the map asks for one. */
export function sendMarked(ids: readonly ShipId[]): void {
  if (!ids.length) {
    showToast(t('fleet.pickFirst'));
    return;
  }
  if (isLinkLost()) return;
  UI.pendingSendShips = [...ids];
  closePanel();
  const target = getStar(UI.sendTargetStarId);
  UI.sendTargetStarId = null;
  if (target) {
    sendTo(target, ids);
  } else {
    // On a phone it would lie over the stars to choose from.
    closeStarTooltip();
    showModeBar(html`${t('fleet.selected')} <b>${ids.length}</b>. ${t('fleet.tapStar')}`);
  }
  neighbours.renderMap?.();
  switchTab('map');
}

/** Sends every damaged ship to the nearest yard. Answers false when none could be told to go. */
export function recallToRepair(): boolean {
  const yards = playerColonies(моёМесто()).filter(({ colony }) => colony && hasRepairYard(colony));
  if (!yards.length) {
    showToast(t('fleet.noBase'));
    return false;
  }
  if (isLinkLost()) return false;
  let sent = 0;
  let refused = 0;
  for (const ship of playerShips(моёМесто()).filter(isHurt)) {
    const star = getStar(ship.locationStarId);
    if (ship.travel || (star && yards.includes(star))) continue;
    const outcome = действия.sendFleet([ship.id], nearest(yards, star).id);
    sent += outcome.sent.length;
    refused += outcome.rejected.length;
  }
  neighbours.renderMap?.();
  showToast(recallAnswer(sent, refused));
  return true;
}

export function sellStack(ids: readonly ShipId[]): void {
  if (isLinkLost()) return;
  const { sold, total } = действия.sellShips(humanPlayer(), ids);
  showToast(msg('toast.shipsSold', { сколько: sold, деньги: total }));
}

export function modernizeStack(ids: readonly ShipId[]): void {
  if (isLinkLost()) return;
  const { done, spent } = действия.modernizeShips(humanPlayer(), ids);
  showToast(done ? msg('fleet.modernised', { сколько: done, сумма: spent }) : t('fleet.noFunds'));
}

/** Ships that can't go so far wait for a nearer star. */
function sendTo(target: Star, ids: readonly ShipId[]): void {
  const { sent, rejected } = действия.sendFleet(ids, target.id);
  recalcVisibility();
  if (!sent.length) {
    showModeBar(msgHtml('fleet.tooFarPick', { где: target.name }));
    return;
  }
  UI.pendingSendShips = null;
  hideModeBar();
  neighbours.refreshStarCard?.();
  const left = { сколько: sent.length, куда: target.name, осталось: rejected.length };
  showToast(rejected.length ? msg('fleet.sentSome', left) : t('fleet.sentToSystem') + target.name);
}

function nearest(yards: readonly Star[], from: Star | undefined): Star {
  if (!from) return yards[0];
  return yards.reduce((best, yard) => (dist(from, yard) < dist(from, best) ? yard : best));
}

function recallAnswer(sent: number, refused: number): string {
  if (!sent) return t('fleet.allNearBase');
  return msg(refused ? 'fleet.recalledSome' : 'fleet.recalled', { сколько: sent, осталось: refused });
}
