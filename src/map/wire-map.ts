/** Starts the map room, and gives the other rooms what it offers them. */
import { neighbours } from '../client/rooms';
import type { MapRoom } from '../client/rooms/map-room';
import { уровеньУкрашений } from './decor-level';
import { leaveMap, returnToMap } from './flights';
import { canDrawMap } from './gpu/context';
import { карта3Dвключена } from './gpu/map-gpu-state';
import { wireCameraDrag } from './input/camera-drag';
import { wireMapInput } from './input/map-input';
import { fitMap, wireMapHost } from './map-host';
import { mapPace } from './map-pace';
import { sizeMapCanvas } from './map-size';
import { introFlyTo } from './opening-flight';
import { двигатьФон } from './parallax';
import { closeMinimapOverlay, renderMinimapIfOpen, setupMinimapOverlay, toggleMinimapOverlay } from './radar';
import { renderMap } from './render-map';
import { focusOnStar, unfocusCamera } from './star-focus';
import { planetSurfaces, warmStar, warmWorld, прогретьПоверхности } from './surface-pictures';
import { setZoomAt, плавныйЗум, цельЗума } from './zoom';

/**
 * Fills the shared `neighbours` object in place, so modules that already imported it see the map's
 * functions without importing the map.
 */
export function wireMap(): void {
  // Shorthand keys make each import's name the name other rooms call, and `satisfies` stops the
  // build if one that `MapRoom` requires is missing or an unknown one is added. `planetSurfaces`
  // goes in by reference, so pictures loaded or released later show through it.
  Object.assign(neighbours, {
    canDrawMap,
    closeMinimapOverlay,
    fitMap,
    focusOnStar,
    introFlyTo,
    leaveMap,
    mapPace,
    planetSurfaces,
    renderMap,
    renderMinimapIfOpen,
    returnToMap,
    setZoomAt,
    sizeMapCanvas,
    toggleMinimapOverlay,
    unfocusCamera,
    warmStar,
    warmWorld,
    двигатьФон,
    карта3Dвключена,
    плавныйЗум,
    прогретьПоверхности,
    уровеньУкрашений,
    цельЗума,
  } satisfies MapRoom);
  // Wiring comes after the assignment, so a handler that fires from here on already finds the
  // map's functions in `neighbours`.
  wireMapHost();
  wireMapInput();
  wireCameraDrag();
  setupMinimapOverlay();
}
