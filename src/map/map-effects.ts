/** Short lights over a star: elements of the page, moved by the style sheet, that take themselves away. */
import { UI } from '../client/interface-state';
import { clamp, type Point, type Star, starSpriteRadius } from '../rules/state';
import { starScreenPos } from './galaxy-view';
import { mapView } from './map-elements';

type MapEffect = 'focus-pulse' | 'gamma-flash' | 'gamma-wave';

/** In milliseconds, a little longer than its animation. */
const LIFE: Readonly<Record<MapEffect, number>> = {
  'focus-pulse': 900,
  'gamma-flash': 900,
  'gamma-wave': 1500,
};

const WAVES = [0, 220, 440];
const WAVE_SIZE = 1.1;

export function showMapEffect(kind: MapEffect, { x, y }: Point, size: number): void {
  const light = document.createElement('div');
  const area = mapView.getBoundingClientRect();
  const side = Math.round(size);
  light.className = `map-effect ${kind}`;
  Object.assign(light.style, {
    left: `${x - area.left - side / 2}px`,
    top: `${y - area.top - side / 2}px`,
    width: `${side}px`,
    height: `${side}px`,
  });
  mapView.append(light);
  setTimeout(() => light.remove(), LIFE[kind]);
}

/** The capital makes itself known. */
export function gammaBurst(star: Star): void {
  const size = clamp(starSpriteRadius(star.visual) * UI.camera.scale * 3, 90, 320);
  showMapEffect('gamma-flash', starScreenPos(star), size);
  for (const delay of WAVES) {
    setTimeout(() => showMapEffect('gamma-wave', starScreenPos(star), size * WAVE_SIZE), delay);
  }
}
