/** What the fleet panel does with the ships: send them, recall them to the yards, sell and refit them. */
import { действия } from '../../client/actions';
import { UI } from '../../client/interface-state';
import { isLinkLost } from '../../client/lost-link';
import { neighbours } from '../../client/rooms';
import { showModeBar, switchTab } from '../../hud/tabs';
import { showToast } from '../../hud/toasts';
import { html, msg, t } from '../../lang';
import { sendWaitingShips } from '../../map/send-ships';
import {
  groupShips,
  groupSpeed,
  hasRepairYard,
  type Ship,
  type ShipId,
  прыжокВозможен,
} from '../../rules/fleet';
import { dist, getStar, humanPlayer, playerColonies, playerShips, моёМесто } from '../../rules/state';
import { closePanel } from '../sliding-panel';
import { idsOf, isHurt } from './fleet-groups';

/** To the star chosen before, or else the map asks for one. */
export function sendMarked(ids: readonly ShipId[]): void {
  if (!ids.length) {
    showToast(t('fleet.pickFirst'));
    return;
  }
  if (isLinkLost()) return;
  UI.pendingSendShips = [...ids];
  closePanel();
  // It would cover the stars among which a target is to be tapped.
  neighbours.closeStarTooltip?.();
  const target = getStar(UI.sendTargetStarId);
  UI.sendTargetStarId = null;
  if (target) sendWaitingShips(target, { sent: 'fleet.sentToSystem', tooFar: 'fleet.tooFarPick' });
  else showModeBar(html`${t('fleet.selected')} <b>${ids.length}</b>. ${t('fleet.tapStar')}`);
  neighbours.renderMap?.();
  switchTab('map');
}

/**
 * Sends each damaged ship to the nearest yard within its reach, in one order with those that fly alike: a room takes only
 * so many at once. Answers false when there is nothing to draw anew.
 */
export function recallToRepair(): boolean {
  if (isLinkLost()) return false;
  const yards = playerColonies(моёМесто()).filter(({ colony }) => colony && hasRepairYard(colony));
  if (!yards.length) {
    showToast(t('fleet.noBase'));
    return false;
  }
  let sent = 0;
  let stranded = 0;
  const hurt = playerShips(моёМесто()).filter((ship) => isHurt(ship) && !ship.travel);
  for (const ships of groupShips(hurt, wayOf).values()) {
    const [ship] = ships;
    const from = getStar(ship.locationStarId);
    if (!from || yards.includes(from)) continue;
    const inReach = yards.filter((yard) => прыжокВозможен(from, yard, ship));
    if (!inReach.length) stranded += ships.length;
    else {
      const yard = inReach.reduce((best, each) => (dist(from, each) < dist(from, best) ? each : best));
      sent += действия.sendFleet(idsOf(ships), yard.id).sent.length;
    }
  }
  neighbours.renderMap?.();
  showToast(recallAnswer(sent, stranded));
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

/** From where it flies, and how fast and far. */
function wayOf(ship: Ship): string {
  return [ship.locationStarId, ship.colonizer, groupSpeed([ship])].join();
}

function recallAnswer(sent: number, refused: number): string {
  if (!sent) return t('fleet.allNearBase');
  return msg(refused ? 'fleet.recalledSome' : 'fleet.recalled', { сколько: sent, осталось: refused });
}
