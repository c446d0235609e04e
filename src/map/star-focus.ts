/** Closer to the star that the player chose, and back to where the map was when its card closes. */
import { UI } from '../client/interface-state';
import { byId } from '../client/page-elements';
import { clamp, G, getStar, type Star, starSpriteRadius } from '../rules/state';
import { animateCameraTo } from './flights';
import { galaxyMiddle, starScreenPos } from './galaxy-view';
import { showMapEffect } from './map-effects';
import { mapWrap } from './map-elements';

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
/** A lower strip under the card shows no star whole. */
const LEAST_STRIP = 120;

/** The zoom before the first star was focused; further stars keep it until the card closes. */
let focusSavedScale: number | null = null;
let focusPulseId = 0;

export function focusOnStar(star: Star, { fast = false, pulse = true }: FocusOptions = {}): void {
  focusSavedScale ??= UI.camera.scale;
  const duration = fast ? FAST_FLIGHT : FOCUS_FLIGHT;
  const zoom = Math.max(focusSavedScale * CLOSER, CLOSE_ENOUGH);
  animateCameraTo(zoom, star.x, star.y, duration, visibleMapOffsetY());
  if (pulse) focusPulse(star, duration);
}

export function unfocusCamera(): void {
  if (focusSavedScale === null) return;
  const { x, y } = getStar(G.selectedStarId) ?? galaxyMiddle();
  animateCameraTo(focusSavedScale, x, y, FLIGHT_BACK);
  focusSavedScale = null;
}

/** The next focus starts from the zoom that the map then has. */
export function forgetFocus(): void {
  focusSavedScale = null;
}

/** From the middle of the map area to the middle of what the open windows leave of it; negative upward. */
function visibleMapOffsetY(): number {
  const area = mapWrap.getBoundingClientRect();
  const bottom = clamp(openPanelTop() ?? area.bottom, area.top, area.bottom);
  return (topUnderCard(area, bottom) + bottom) / 2 - (area.top + area.height / 2);
}

/** On a phone the star's own card would cover it; on a wide screen there is room beside the card. */
function topUnderCard({ top, left, width }: DOMRect, bottom: number): number {
  const card = UI.tooltipOpen ? byId('star-tooltip')?.getBoundingClientRect() : undefined;
  const covers = card !== undefined && card.right > left + width / 2;
  return covers && bottom - card.bottom >= LEAST_STRIP ? card.bottom : top;
}

/** A ring round the star, once the camera is there. */
function focusPulse(star: Star, delay = FOCUS_FLIGHT): void {
  const mine = ++focusPulseId;
  const party = G;
  setTimeout(() => {
    if (mine !== focusPulseId || party !== G) return;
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
