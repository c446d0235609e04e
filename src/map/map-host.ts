/** The host of the map: its elements, its scroll, its first view, and the GPU canvas that it lends. */
import { ownGpuCanvas } from '../client/gpu-canvas';
import { UI } from '../client/interface-state';
import { clamp, G, getStar, playerColonies, моёМесто } from '../rules/state';
import { type CameraView, lookAt } from './flights';
import { _к3Завести, _к3ХолстВернуть } from './gpu/context';
import { _к3 } from './gpu/map-gpu-state';
import { findMapElements, mapWrap } from './map-elements';
import { sizeMapCanvas } from './map-size';
import { двигатьФон } from './parallax';
import { renderMap, requestMapRender } from './render-map';
import { centreMapOn, clampMapScroll, mapCentre } from './scroll-camera';
import { zoomMinFor } from './zoom';

const COVER = 1.05;
const CLOSEST_FIRST_VIEW = 2.5;

/** What the map showed when another screen took its place. */
let leftAt: CameraView | null = null;

export function wireMapHost(): void {
  findMapElements();
  mapWrap.addEventListener(
    'scroll',
    () => {
      clampMapScroll();
      двигатьФон();
      requestMapRender();
    },
    { passive: true },
  );
  ownGpuCanvas({
    canvas: () => (_к3Завести() ? _к3.холст : null),
    comeHome: () => {
      if (_к3ХолстВернуть()) renderMap();
    },
  });
}

/** The galaxy covers the whole area, with the selected star or the first colony in the middle. */
export function fitMap(): void {
  const { w, h } = G.galaxy;
  const cover = Math.max(mapWrap.clientWidth / w, mapWrap.clientHeight / h) * COVER;
  UI.camera.scale = clamp(cover, zoomMinFor(), CLOSEST_FIRST_VIEW);
  sizeMapCanvas();
  const home = getStar(G.selectedStarId) ?? playerColonies(моёМесто())[0];
  centreMapOn(home?.x ?? w / 2, home?.y ?? h / 2);
  requestMapRender();
}

export function leaveMap(): void {
  leftAt ??= { ...mapCentre(), scale: UI.camera.scale };
}

/** The area may have another size than before, by the player's interface scale. */
export function returnToMap(): void {
  if (!leftAt || !mapWrap.clientWidth) return;
  lookAt(leftAt, true);
  leftAt = null;
  двигатьФон();
}
