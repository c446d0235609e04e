/** The host of the map: its elements, its scroll, its first view, and the GPU canvas that it lends. */
import { ownGpuCanvas } from '../client/gpu-canvas';
import { UI } from '../client/interface-state';
import { clamp, G, getStar, playerColonies, моёМесто } from '../rules/state';
import { _к3Завести, _к3ХолстВернуть } from './gpu/context';
import { _к3 } from './gpu/map-gpu-state';
import { findMapElements, mapWrap } from './map-elements';
import { sizeMapCanvas } from './map-size';
import { двигатьФон } from './parallax';
import { renderMap, requestMapRender } from './render-map';
import { centreMapOn, clampMapScroll } from './scroll-camera';
import { zoomMinFor } from './zoom';

const COVER = 1.05;
const CLOSEST_FIRST_VIEW = 2.5;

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
