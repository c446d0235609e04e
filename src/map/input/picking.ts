/** What the player means by a point of the window: the nearest star or fleet as it is seen, else the bare galaxy. */

import { type Point, starSpriteRadius } from '../../rules/state';
import { planePointAt, useMapCamera } from '../galaxy-view';
import { _к3РадиусНаЭкране, _к3Экран } from '../gpu/scene-camera';
import { SHIP_LIFT } from '../gpu/ship-meshes';
import { _к3Высота } from '../gpu/star-heights';
import { type FleetHitRecord, starPositionsScreen, ФЛОТЫ_НА_КАРТЕ } from '../hit-lists';
import { mapWrap } from '../map-elements';

export type TapEvent = PointerEvent | TouchEvent | MouseEvent;

/** In layout pixels: what a fingertip hits. */
const STAR_REACH = 22;
const FLEET_REACH = 24;
/** The sky over the horizon: no star and no fleet is there. */
const NOWHERE: Point = { x: -1e6, y: -1e6 };

/** The place of what was hit on the galaxy plane. */
export function mapPointFromEvent(event: TapEvent): Point {
  const { clientX, clientY } =
    'changedTouches' in event ? (event.changedTouches[0] ?? event.touches[0]) : event;
  const area = mapWrap.getBoundingClientRect();
  const x = clientX - area.left;
  const y = clientY - area.top;
  return (useMapCamera() && nearestSeen(x, y)) || (planePointAt(x, y) ?? NOWHERE);
}

/** Of overlapping stacks the one drawn last, which lies on top. */
export function флотПоТочке(x: number, y: number): FleetHitRecord | null {
  return ФЛОТЫ_НА_КАРТЕ.findLast((fleet) => Math.hypot(fleet.x - x, fleet.y - y) <= fleet.радиус) ?? null;
}

/** Distances count on the screen: a star stands over or under its place on the plane. */
function nearestSeen(x: number, y: number): Point | null {
  let best: Point | null = null;
  let nearest = Number.POSITIVE_INFINITY;
  for (const hit of starPositionsScreen) {
    const height = _к3Высота(hit.star);
    const seen = _к3Экран(hit.x, height, hit.y);
    if (!seen) continue;
    const distance = Math.hypot(seen.x - x, seen.y - y);
    if (distance >= nearest) continue;
    const glow = _к3РадиусНаЭкране(hit.x, hit.y, starSpriteRadius(hit.star.visual), seen, height);
    if (distance >= Math.max(STAR_REACH, glow)) continue;
    best = hit;
    nearest = distance;
  }
  for (const fleet of ФЛОТЫ_НА_КАРТЕ) {
    const seen = _к3Экран(fleet.x, fleet.h + SHIP_LIFT, fleet.y);
    if (!seen) continue;
    const distance = Math.hypot(seen.x - x, seen.y - y);
    if (distance >= Math.min(nearest, FLEET_REACH)) continue;
    best = fleet;
    nearest = distance;
  }
  // Not the record itself: the next frame writes another place into it.
  return best && { x: best.x, y: best.y };
}
