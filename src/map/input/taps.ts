/** What a tap on the map does: it looks at a fleet, sends waiting ships, or opens a star, or closes its card. */
import { UI } from '../../client/interface-state';
import { neighbours } from '../../client/rooms';
import type { FleetViewRequest } from '../../client/rooms/viewer-room';
import { G, getStar, type Point, type Star, type StarId } from '../../rules/state';
import { наехатьНаФлот } from '../fleet-approach';
import { starPositionsScreen } from '../hit-lists';
import { requestMapRender } from '../render-map';
import { sendWaitingShips } from '../send-ships';
import { focusOnStar } from '../star-focus';
import { mapPointFromEvent, type TapEvent, флотПоТочке } from './picking';

/** What a press has hit. It stays true while the camera moves on and the hit lists are filled anew. */
export interface MapHit {
  readonly fleet: FleetViewRequest | null;
  readonly starId: StarId | undefined;
}

export function mapHitOf(event: TapEvent): MapHit {
  const place = mapPointFromEvent(event);
  return { fleet: флотПоТочке(place.x, place.y), starId: starAt(place)?.id };
}

export function handleMapTap(event: TapEvent, { fleet, starId }: MapHit = mapHitOf(event)): void {
  const star = getStar(starId);
  if (fleet && !UI.pendingSendShips) наехатьНаФлот(fleet);
  else if (!star) neighbours.closeStarTooltip?.();
  else if (UI.pendingSendShips)
    sendWaitingShips(star, { sent: 'toast.fleetSent', tooFar: 'fleet.tooFarHop' });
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
