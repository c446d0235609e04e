/** How large the map's canvases are, and how far the map scrolls. */
import { UI } from '../client/interface-state';
import { G, settings, starSpriteRadius } from '../rules/state';
import { mapCanvas, mapSpacer, mapView, mapWrap, mctx } from './map-elements';
import { полеКарты } from './scroll-camera';

const EDGE = 40;
const GLOW_ROOM = 1.6;
/** Letters show more than this; the scene is smoothed besides. */
const DENSEST = 3;
const DENSEST_SCENE = 2;
const SMALLEST_AREA = 2;

/** Canvas pixels for one layout pixel: of the labels, and of the scene under them. */
export let mapDpr = 1;
export let sceneDpr = 1;

/** Fits the canvases to the area and the scroll to the zoom. Cheap unless the window or the density changed. */
export function sizeMapCanvas(): void {
  const { clientWidth, clientHeight } = mapWrap;
  // Behind another screen the area has no size: the scroll would lose its place, and the canvas stay collapsed.
  if (clientWidth < SMALLEST_AREA || clientHeight < SMALLEST_AREA) return;
  const { x1, y1 } = galaxyBounds();
  const margin = 2 * полеКарты();
  mapSpacer.style.width = `${(x1 + margin) * UI.camera.scale}px`;
  mapSpacer.style.height = `${(y1 + margin) * UI.camera.scale}px`;
  setSize(mapView, clientWidth, clientHeight);
  const wanted = (settings.renderScale || 100) / 100;
  mapDpr = Math.min(DENSEST, (devicePixelRatio || 1) * wanted);
  // Whoever asks for more than the usual sharpness gets it.
  sceneDpr = Math.min(mapDpr, DENSEST_SCENE * Math.max(1, wanted));
  sizeLabelCanvas(clientWidth, clientHeight);
}

/** The far edges of the star field, with room for the outermost glow. */
export function galaxyBounds(): { x1: number; y1: number } {
  const { w, h, stars } = G.galaxy;
  if (!stars.length) return { x1: w, y1: h };
  let x1 = Number.NEGATIVE_INFINITY;
  let y1 = Number.NEGATIVE_INFINITY;
  for (const star of stars) {
    const glow = GLOW_ROOM * starSpriteRadius(star.visual);
    x1 = Math.max(x1, star.x + glow);
    y1 = Math.max(y1, star.y + glow);
  }
  return { x1: x1 + EDGE, y1: y1 + EDGE };
}

function sizeLabelCanvas(width: number, height: number): void {
  const bufferWidth = Math.round(width * mapDpr);
  const bufferHeight = Math.round(height * mapDpr);
  // A new size wipes the canvas, so that it would blink on every frame of a flight.
  if (mapCanvas.width !== bufferWidth || mapCanvas.height !== bufferHeight) {
    mapCanvas.width = bufferWidth;
    mapCanvas.height = bufferHeight;
    setSize(mapCanvas, width, height);
  }
  const smoothing = settings.smoothing ?? 'auto';
  mctx.imageSmoothingEnabled = smoothing !== 'off';
  mctx.imageSmoothingQuality = smoothing === 'high' ? 'high' : 'low';
}

function setSize(element: HTMLElement, width: number, height: number): void {
  element.style.width = `${width}px`;
  element.style.height = `${height}px`;
}
