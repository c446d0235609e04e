/** Closer to the star that the player chose, and back to where the map was when its card closes. */
import { interfaceScale } from '../client/interface-scale';
import { UI } from '../client/interface-state';
import { byId } from '../client/page-elements';
import { clamp, G, getStar, type Point, type Star, starSpriteRadius } from '../rules/state';
import { animateCameraTo } from './flights';
import { galaxyMiddle, middleFor, starScreenPos } from './galaxy-view';
import { showMapEffect } from './map-effects';
import { mapWrap } from './map-elements';
import { isStillOpen } from './open-party';

export interface FocusOptions {
  /** A shorter flight. */
  readonly fast?: boolean;
  /** False: no ring marks the star on arrival. */
  readonly pulse?: boolean;
}

export const FOCUS_FLIGHT = 620;
const FAST_FLIGHT = 380;
const FLIGHT_BACK = 480;
const CLOSER = 1.55;
const CLOSE_ENOUGH = 1.3;
/** The camera has come to rest. */
const REST = 40;
const PANEL_GAP = 20;

let focusPulseId = 0;

export function focusOnStar(star: Star, { fast = false, pulse = true }: FocusOptions = {}): void {
  UI.focusSavedScale ??= UI.camera.scale;
  const duration = fast ? FAST_FLIGHT : FOCUS_FLIGHT;
  const zoom = Math.max(UI.focusSavedScale * CLOSER, CLOSE_ENOUGH);
  const { x, y } = middleFor(star, freeMiddle(), zoom);
  // Else a star at the galaxy's edge would stay under its card.
  animateCameraTo(zoom, x, y, duration, true);
  if (pulse) focusPulse(star, duration);
}

export function unfocusCamera(): void {
  if (UI.focusSavedScale === null) return;
  const { x, y } = getStar(G.selectedStarId) ?? galaxyMiddle();
  animateCameraTo(UI.focusSavedScale, x, y, FLIGHT_BACK);
  UI.focusSavedScale = null;
}

/** The next focus starts from the zoom that the map then has. */
export function forgetFocus(): void {
  UI.focusSavedScale = null;
}

/** The middle of what the panel and the star's card leave free of the map area, in pixels from its corner. */
function freeMiddle(): Point {
  const { clientWidth: width, clientHeight: height } = mapWrap;
  const { top } = mapWrap.getBoundingClientRect();
  const bottom = clamp((openPanelTop() ?? Number.POSITIVE_INFINITY) - top, 0, height);
  const card = UI.tooltipOpen ? byId('star-tooltip') : null;
  if (!card) return { x: width / 2, y: bottom / 2 };
  // It stands in the upper left corner: there is room beside it or, on a phone held upright, under it.
  const right = (card.offsetLeft + card.offsetWidth) * interfaceScale();
  const under = (card.offsetTop + card.offsetHeight) * interfaceScale();
  return (width - right) * bottom > width * (bottom - under)
    ? { x: (right + width) / 2, y: bottom / 2 }
    : { x: width / 2, y: (under + bottom) / 2 };
}

/** A ring round the star, once the camera is there. */
function focusPulse(star: Star, delay = FOCUS_FLIGHT): void {
  const mine = ++focusPulseId;
  const party = G;
  setTimeout(() => {
    if (mine !== focusPulseId || !isStillOpen(party)) return;
    const place = starScreenPos(star);
    const panel = openPanelTop();
    if (panel !== null && place.y > panel - PANEL_GAP) return;
    showMapEffect(
      'focus-pulse',
      place,
      clamp(starSpriteRadius(star.visual) * UI.camera.scale * 2.4, 54, 360),
    );
  }, delay + REST);
}

function openPanelTop(): number | null {
  const panel = byId('panel');
  return panel?.classList.contains('open') ? panel.getBoundingClientRect().top : null;
}
