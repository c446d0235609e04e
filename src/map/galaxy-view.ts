/**
 * Between the window and the galaxy: where a star is seen, and what lies under a point. The scene's camera answers
 * once it exists; without it the plain view from above, which the scroll alone describes.
 */
import { G, type Point, type Star } from '../rules/state';
import { _к3, карта3Dвключена } from './gpu/map-gpu-state';
import { _к3Камера, _к3КамераПо, _к3Плоскость, _к3Экран } from './gpu/scene-camera';
import { _к3Высота } from './gpu/star-heights';
import { mapWrap } from './map-elements';
import { mapScrollX, mapScrollY, мирПоПрокрутке, прокруткаПоМиру } from './scroll-camera';

/** Far outside every window: the place of what lies behind the eye. */
const NOWHERE = -9999;

/**
 * Answers whether the scene is drawn, and then builds the map's own camera: the one at hand may be that of a
 * battle, which is drawn after the map.
 */
export function useMapCamera(): boolean {
  if (!карта3Dвключена() || !_к3.кам) return false;
  _к3Камера();
  return true;
}

/** The place on the galaxy plane under a point of the map area; none above the horizon. */
export function planePointAt(x: number, y: number): Point | null {
  if (useMapCamera()) return _к3Плоскость(x, y);
  return { x: мирПоПрокрутке(mapScrollX() + x), y: мирПоПрокрутке(mapScrollY() + y) };
}

/** Where the star is seen, in the window. */
export function starScreenPos(star: Star): Point {
  const area = mapWrap.getBoundingClientRect();
  if (!useMapCamera()) {
    return {
      x: area.left + прокруткаПоМиру(star.x) - mapScrollX(),
      y: area.top + прокруткаПоМиру(star.y) - mapScrollY(),
    };
  }
  const seen = _к3Экран(star.x, _к3Высота(star), star.y);
  return seen ? { x: area.left + seen.x, y: area.top + seen.y } : { x: NOWHERE, y: NOWHERE };
}

/** What must lie in the middle of the map area for the star to be seen at a point of it. */
export function middleFor(star: Star, at: Point, scale: number): Point {
  const { clientWidth: width, clientHeight: height } = mapWrap;
  if (!useMapCamera()) {
    return { x: star.x - (at.x - width / 2) / scale, y: star.y - (at.y - height / 2) / scale };
  }
  _к3КамераПо(star.x, star.y, scale, _к3.наклон, _к3.рыскание, width, height);
  const there = _к3Плоскость(at.x, at.y, _к3Высота(star)) ?? star;
  return { x: 2 * star.x - there.x, y: 2 * star.y - there.y };
}

/** The middle of the galaxy, where nothing better is known to look at. */
export function galaxyMiddle(): Point {
  return { x: G.galaxy.w / 2, y: G.galaxy.h / 2 };
}
