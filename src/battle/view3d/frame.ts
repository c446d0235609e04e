/** One picture of a battle, into the whole canvas or into the corner window's rectangle of the map's. */
import { _к3КонтекстПотерян } from '../../map/gpu/context';
import { _к3 } from '../../map/gpu/map-gpu-state';
import { _б3Слабый } from '../../map/gpu/software-renderer';
import { mapCanvas, mctx } from '../../map/map-elements';
import { fieldSize } from '../field-size';
import { drawBackdrop } from './backdrop';
import { _б3Полосы } from './bars';
import { battleCamera, fieldCamera, worldCamera } from './battle-camera';
import { _б3МирБоя } from './battle-place';
import { ageDoubles, retireDoubles } from './effect-doubles';
import { addFlames } from './engines';
import { addGlows, drawShields } from './glows';
import { drawLights } from './light-batch';
import { addRibbons } from './ribbons';
import { drawShips, trackUnits } from './ship-models';
import { _б3Обстановка } from './surroundings';
import type { BattleViewState } from './view-state';

const SHARPEST = 2;
const WEAK_DENSITY = 0.5;
/** In seconds. */
const FIRST_STEP = 0.016;

export function _б3Кадр(view: BattleViewState): void {
  const { api, поле, вУглу, мир } = view;
  // Models asked for while the context is lost would be read twice.
  const { width, height } = fieldSize(поле);
  // Leaves before `view.now` is touched, so the first picture after a pause sees a long gap, which
  // the step below cuts to a tenth of a second.
  if (_к3КонтекстПотерян() || width < 2 || height < 2) return;
  const gl = _к3.gl!;
  const now = performance.now();
  view.step = view.now ? Math.max(0.001, Math.min(0.1, (now - view.now) / 1000)) : FIRST_STEP;
  view.now = now;
  const fit = api.fit();
  // In the corner the canvas is the map's, and its size is not ours to change.
  if (!вУглу) fitCanvases(view);
  _к3.дл = 0;
  const field = fieldCamera(view, fit, now);
  const place = _б3МирБоя(мир, api.FW);
  const world = place && worldCamera(field, place, view);
  const camera = world ? battleCamera(field, world, place, view) : field;
  view.camera = camera;

  if (вУглу) clearWindow(gl, поле);
  else clearAll(gl);
  gl.enable(gl.BLEND);
  if (world) _б3Обстановка(world, place, api.FW * place.К, мир!.defence);
  // Must be set before any light is gathered: `addLight` and `addStreak` turn their quads towards
  // this camera at once, not when they are drawn.
  _к3.кам = camera;
  _к3.у = 0;
  drawBackdrop(view, camera, place !== null, now);

  trackUnits(view);
  ageDoubles(view);
  drawShips(view, camera);
  addFlames(view);
  addRibbons(view, camera);
  // Draws and empties the batch, so that flames and ribbons can be hidden by hulls. What
  // `addGlows` gathers afterwards goes through the second call, without a depth test, and shines
  // over the ships.
  drawLights(camera, true);
  gl.disable(gl.DEPTH_TEST);
  drawShields(view);
  addGlows(view);
  drawLights(camera, false);
  // Only after everything is drawn: a double handed back earlier could be taken again by
  // `addDamage` in the same picture.
  retireDoubles(view);
  _б3Полосы(view, camera, fit);
}

function fitCanvases({ поле, слой }: BattleViewState): void {
  const { width, height } = fieldSize(поле);
  const density = _б3Слабый() ? WEAK_DENSITY : Math.min(SHARPEST, devicePixelRatio || 1);
  fitCanvas(_к3.холст!, width, height, density);
  if (слой) fitCanvas(слой, width, height, density);
}

/** Writing a size wipes a canvas, even the same one. */
function fitCanvas(canvas: HTMLCanvasElement, W: number, H: number, density: number): void {
  // The drawing size follows the density while the style keeps the field's size: 800 pixels at
  // density 2 are drawn as 1600 and still shown as 800.
  const width = Math.round(W * density);
  const height = Math.round(H * density);
  if (canvas.width !== width) canvas.width = width;
  if (canvas.height !== height) canvas.height = height;
  const { style } = canvas;
  if (style.width !== `${W}px`) style.width = `${W}px`;
  if (style.height !== `${H}px`) style.height = `${H}px`;
}

function clearAll(gl: WebGLRenderingContext): void {
  gl.viewport(0, 0, gl.drawingBufferWidth, gl.drawingBufferHeight);
  // A clear obeys both the scissor and the depth mask. With a scissor left on or the mask off,
  // part of the last picture or its depths would remain.
  gl.disable(gl.SCISSOR_TEST);
  gl.depthMask(true);
  gl.clearColor(0, 0, 0, 0);
  gl.clear(gl.COLOR_BUFFER_BIT | gl.DEPTH_BUFFER_BIT);
}

/** The map around the window stays as it is. */
function clearWindow(gl: WebGLRenderingContext, поле: HTMLElement): void {
  const canvas = _к3.холст!;
  const window = поле.getBoundingClientRect();
  const whole = canvas.getBoundingClientRect();
  const k = canvas.width / Math.max(1, whole.width);
  const x = Math.round((window.left - whole.left) * k);
  // WebGL counts from the lower edge, the page from the upper. With the canvas ending at 900, the
  // window at 880 and `k` = 2, the rectangle starts 40 pixels up.
  const y = Math.round((whole.bottom - window.bottom) * k);
  const width = Math.round(window.width * k);
  const height = Math.round(window.height * k);
  // The viewport doesn't limit a clear, only the scissor does. It is switched off again below,
  // while the viewport stays on the window for the drawing that follows.
  gl.enable(gl.SCISSOR_TEST);
  gl.scissor(x, y, width, height);
  gl.viewport(x, y, width, height);
  gl.depthMask(true);
  gl.clearColor(0.02, 0.03, 0.07, 0.92);
  gl.clear(gl.COLOR_BUFFER_BIT | gl.DEPTH_BUFFER_BIT);
  gl.disable(gl.SCISSOR_TEST);
  clearLabels(window);
}

/** The map's names lie on a canvas above ours. */
function clearLabels({ left, top, width, height }: DOMRect): void {
  const above = mapCanvas.getBoundingClientRect();
  const k = mapCanvas.width / Math.max(1, above.width);
  mctx.save();
  // Moves the origin to the window's corner and counts in page pixels, so the size can be used as
  // it is. `save` and `restore` give the map its own transform back.
  mctx.setTransform(k, 0, 0, k, (left - above.left) * k, (top - above.top) * k);
  mctx.clearRect(0, 0, width, height);
  mctx.restore();
}
