/** What the fleet panel does with the ships: send them, recall them to the yards, sell and refit them. */
import { действия } from '../../client/actions';
import { UI } from '../../client/interface-state';
import { isLinkLost } from '../../client/lost-link';
import { neighbours } from '../../client/rooms';
import { showModeBar, switchTab } from '../../hud/tabs';
import { showToast } from '../../hud/toasts';
import { html, msg, t } from '../../lang';
import { sendWaitingShips } from '../../map/send-ships';
import { hasRepairYard, type Ship, type ShipId, прыжокВозможен } from '../../rules/fleet';
import {
  dist,
  getStar,
  humanPlayer,
  playerColonies,
  playerShips,
  type Star,
  моёМесто,
} from '../../rules/state';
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
  if (target) sendWaitingShips(target, { sent: 'fleet.sentToSystem', tooFar: 'fleet.tooFarPick' });
  else showModeBar(html`${t('fleet.selected')} <b>${ids.length}</b>. ${t('fleet.tapStar')}`);
  neighbours.renderMap?.();
  switchTab('map');
}

/** Answers false when the ships can be told nothing now. */
export function recallToRepair(): boolean {
  if (isLinkLost()) return false;
  const { flights, stranded } = planRepairs();
  for (const { ship, yard } of flights) действия.sendFleet([ship.id], yard.id);
  neighbours.renderMap?.();
  showToast(recallAnswer(flights.length, stranded));
  return true;
}

export interface RepairPlan {
  readonly yards: readonly Star[];
  /** Of each damaged ship to the nearest yard within its reach. */
  readonly flights: readonly { readonly ship: Ship; readonly yard: Star }[];
  /** Ships that have none. */
  readonly stranded: number;
}

export function planRepairs(): RepairPlan {
  const yards = playerColonies(моёМесто()).filter(({ colony }) => colony && hasRepairYard(colony));
  const flights: { ship: Ship; yard: Star }[] = [];
  let stranded = 0;
  for (const ship of playerShips(моёМесто()).filter(isHurt)) {
    const from = ship.travel ? undefined : getStar(ship.locationStarId);
    if (!from || yards.includes(from)) continue;
    const inReach = yards.filter((yard) => прыжокВозможен(from, yard, ship));
    if (!inReach.length) stranded++;
    else {
      const yard = inReach.reduce((best, each) => (dist(from, each) < dist(from, best) ? each : best));
      flights.push({ ship, yard });
    }
  }
  return { yards, flights, stranded };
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

function recallAnswer(sent: number, refused: number): string {
  if (!sent) return t('fleet.allNearBase');
  return msg(refused ? 'fleet.recalledSome' : 'fleet.recalled', { сколько: sent, осталось: refused });
}
