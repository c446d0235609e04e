/**
 * Where the map looks: the zoom of the interface state and the scroll of the map area. Every conversion between
 * a scroll offset and a place in the galaxy is made here, because the scroll starts before the galaxy does.
 */
import { UI } from '../client/interface-state';
import { clamp, type Point } from '../rules/state';
import { mapSpacer, mapWrap } from './map-elements';

/**
 * The offsets as they were wanted, and as the browser was given them. It keeps whole pixels, which would make a slow
 * flight tremble, and ends where the galaxy does, though a star at its edge has to come out from under its card.
 */
const wanted = { x: 0, y: 0 };
const given = { x: 0, y: 0 };

/**
 * The margin around the galaxy, in its own units: the scroll runs along the galaxy's axes, but a turned view lies
 * across them, and without a margin it could not reach every edge.
 */
export function полеКарты(): number {
  if (!mapWrap) return 0;
  const scale = UI.camera.scale || 1;
  const width = mapWrap.clientWidth / scale;
  const height = mapWrap.clientHeight / scale;
  if (width <= 1 || height <= 1) return 0;
  return (Math.hypot(width, height) - Math.min(width, height)) / 2;
}

/** The scroll offset of a place, across and down alike. */
export function прокруткаПоМиру(мир: number): number {
  return (мир + полеКарты()) * UI.camera.scale;
}

export function мирПоПрокрутке(точек: number): number {
  return точек / UI.camera.scale - полеКарты();
}

function пределПрокрутки(): Point {
  return {
    x: Math.max(0, mapSpacer.offsetWidth - mapWrap.clientWidth),
    y: Math.max(0, mapSpacer.offsetHeight - mapWrap.clientHeight),
  };
}

export function mapScrollX(): number {
  return isAsGiven(mapWrap.scrollLeft, given.x) ? wanted.x : mapWrap.scrollLeft;
}

export function mapScrollY(): number {
  return isAsGiven(mapWrap.scrollTop, given.y) ? wanted.y : mapWrap.scrollTop;
}

/** Not past the galaxy's edges, unless asked to: a view that lies there can only come back. */
export function scrollMapTo(x: number, y: number, pastEdges = false): void {
  const limit = пределПрокрутки();
  for (const [axis, offset] of [
    ['x', x],
    ['y', y],
  ] as const) {
    const past = wanted[axis] - given[axis];
    given[axis] = clamp(offset, 0, limit[axis]);
    const over = offset - given[axis];
    wanted[axis] = given[axis] + (pastEdges ? over : clamp(over, Math.min(0, past), Math.max(0, past)));
  }
  mapWrap.scrollLeft = given.x;
  mapWrap.scrollTop = given.y;
}

/** Where the map pans by the browser's own scrolling, a finger takes it from where the camera has put it. */
export function isScrolledByHand(): boolean {
  return !isAsGiven(mapWrap.scrollLeft, given.x) || !isAsGiven(mapWrap.scrollTop, given.y);
}

/** The area can scroll further than the spacer reaches before it is sized for the first time. */
export function clampMapScroll(): void {
  const limit = пределПрокрутки();
  if (mapWrap.scrollLeft > limit.x || mapWrap.scrollTop > limit.y) scrollMapTo(mapScrollX(), mapScrollY());
}

/** Puts a place of the galaxy into the middle of the view, as far as the scroll goes. */
export function centreMapOn(x: number, y: number, pastEdges = false): void {
  const { clientWidth, clientHeight } = mapWrap;
  scrollMapTo(прокруткаПоМиру(x) - clientWidth / 2, прокруткаПоМиру(y) - clientHeight / 2, pastEdges);
}

/** The place in the middle of the view. */
export function mapCentre(): Point {
  return {
    x: мирПоПрокрутке(mapScrollX() + mapWrap.clientWidth / 2),
    y: мирПоПрокрутке(mapScrollY() + mapWrap.clientHeight / 2),
  };
}

function isAsGiven(offset: number, intended: number): boolean {
  return Math.abs(offset - intended) < 1;
}
