/** What a tap on the map does: it looks at a fleet, sends waiting ships, or opens a star, or closes its card. */
import { действия } from '../../client/actions';
import { UI } from '../../client/interface-state';
import { neighbours } from '../../client/rooms';
import { msg, msgHtml, t } from '../../lang';
import { G, type Point, recalcVisibility, type Star } from '../../rules/state';
import { наехатьНаФлот } from '../fleet-approach';
import { starPositionsScreen } from '../hit-lists';
import { requestMapRender } from '../render-map';
import { focusOnStar, showFlight } from '../star-focus';
import { mapPointFromEvent, type TapEvent, флотПоТочке } from './picking';

export function handleMapTap(event: TapEvent, place: Point = mapPointFromEvent(event)): void {
  const fleet = UI.pendingSendShips ? null : флотПоТочке(place.x, place.y);
  if (fleet) {
    наехатьНаФлот(fleet);
    return;
  }
  const star = starAt(place);
  if (!star) neighbours.closeStarTooltip?.();
  else if (UI.pendingSendShips) sendWaitingShips(UI.pendingSendShips, star);
  else openStar(star);
}

function starAt({ x, y }: Point): Star | null {
  let best: Star | null = null;
  let nearest = Number.POSITIVE_INFINITY;
  for (const hit of starPositionsScreen) {
    const distance = Math.hypot(hit.x - x, hit.y - y);
    if (distance >= hit.r || distance >= nearest) continue;
    best = hit.star;
    nearest = distance;
  }
  return best;
}

function openStar(star: Star): void {
  G.selectedStarId = star.id;
  UI.tooltipOpen = true;
  requestMapRender();
  neighbours.showStarTooltip?.(star);
  focusOnStar(star);
}

function sendWaitingShips(ships: readonly string[], star: Star): void {
  const { sent, rejected } = действия.sendFleet(ships, star.id);
  recalcVisibility();
  requestMapRender();
  if (!sent.length && rejected.length) {
    // The ships go on waiting, for a nearer star.
    neighbours.showModeBar?.(msgHtml('fleet.tooFarHop', { где: star.name }));
    return;
  }
  showFlight(ships, star);
  UI.pendingSendShips = null;
  neighbours.hideModeBar?.();
  neighbours.refreshStarCard?.();
  neighbours.showToast?.(outcome(sent.length, rejected.length, star.name));
}

function outcome(sent: number, rejected: number, where: string): string {
  if (!sent) return t('map.noShipsSelected');
  if (!rejected) return t('toast.fleetSent') + where;
  return msg('toast.partialSend', { сколько: sent, куда: where, осталось: rejected });
}
