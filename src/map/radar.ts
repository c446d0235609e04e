/** The radar window: it opens over the map, steers it by a drag, and by a tap sends the camera there and closes. */
import { UI } from '../client/interface-state';
import { syncNavActive } from '../client/nav-highlight';
import { byId, setText } from '../client/page-elements';
import { neighbours } from '../client/rooms';
import { animateCameraTo } from './flights';
import { drawMinimap } from './radar-drawing';
import { galaxyPointOnRadar } from './radar-geometry';
import { requestMapRender } from './render-map';
import { centreMapOn } from './scroll-camera';

const DRAG_THRESHOLD = 6;
const CLOSE_ENOUGH = 0.7;
const FLIGHT = 420;

let minimapOpen = false;

export function setupMinimapOverlay(): void {
  const canvas = byId<HTMLCanvasElement>('minimap-canvas');
  if (!canvas) return;
  wireSteering(canvas);
  byId('minimap-expand')?.addEventListener('click', (event) => {
    event.stopPropagation();
    const big = byId('minimap-overlay')?.classList.toggle('big');
    setText(byId('minimap-expand'), big ? '⤡' : '⤢');
    renderMinimapIfOpen();
  });
  document.addEventListener('click', ({ target }) => {
    if (!minimapOpen || !(target instanceof Element)) return;
    // A card over the map has the press for itself.
    if (!target.closest('#minimap-overlay, .nav-btn[data-panel="map"], .scrim')) closeMinimapOverlay();
  });
}

export function toggleMinimapOverlay(): void {
  if (minimapOpen) {
    closeMinimapOverlay();
    return;
  }
  showMinimap(true);
  renderMinimapIfOpen();
  neighbours.syncOverlayHistory?.();
}

export function closeMinimapOverlay(): void {
  if (!minimapOpen) return;
  showMinimap(false);
  neighbours.releaseOverlayHistory?.();
}

export function renderMinimapIfOpen(): void {
  const canvas = minimapOpen ? byId<HTMLCanvasElement>('minimap-canvas') : null;
  const pen = canvas?.getContext('2d');
  if (canvas && pen) drawMinimap(canvas, pen);
}

/** The event chips share the radar's corner and make room for it. */
function showMinimap(open: boolean): void {
  minimapOpen = open;
  byId('minimap-overlay')?.classList.toggle('open', open);
  neighbours.renderGalacticBar?.();
  syncNavActive();
}

function wireSteering(canvas: HTMLCanvasElement): void {
  let start: { readonly x: number; readonly y: number } | null = null;
  let moved = false;
  canvas.addEventListener('pointerdown', (event) => {
    // Another button opens a menu of the browser's.
    if (event.button) return;
    start = { x: event.clientX, y: event.clientY };
    moved = false;
    canvas.setPointerCapture(event.pointerId);
  });
  canvas.addEventListener('pointermove', (event) => {
    if (!start) return;
    moved ||= Math.hypot(event.clientX - start.x, event.clientY - start.y) >= DRAG_THRESHOLD;
    if (!moved) return;
    const { x, y } = galaxyPointOnRadar(canvas, event);
    centreMapOn(x, y);
    requestMapRender();
  });
  canvas.addEventListener('pointerup', (event) => {
    const tapped = start !== null && !moved;
    start = null;
    if (!tapped) return;
    const { x, y } = galaxyPointOnRadar(canvas, event);
    closeMinimapOverlay();
    animateCameraTo(Math.max(UI.camera.scale, CLOSE_ENOUGH), x, y, FLIGHT);
  });
  canvas.addEventListener('pointercancel', () => {
    start = null;
  });
}
