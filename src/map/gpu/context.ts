/**
 * The map's GPU canvas and context: made at the first need, lent to the battle and the fleet view, and made
 * anew when the platform takes the context away. The map, both of them and the spheres of the panels all draw here.
 */
import { canvasIsLent, tellCanvasLost, tellCanvasRebuilt } from '../../client/gpu-canvas';
import { t } from '../../lang';
import { host } from '../../rules/host';
import { mapCanvas, mapView, mapWrap, mctx, stageEl } from '../map-elements';
import { mapDpr, sceneDpr } from '../map-size';
import { makeCloudNoise } from './cloud-noise';
import { _к3, JOURNAL_SOURCE } from './map-gpu-state';
import { _к3Сфера, makeQuad, makeScenePrograms } from './programs';
import { whiteCube } from './surface-cube';

const SEGMENTS = 36;
const RINGS = 18;
/** Some platforms never report that a context is back. */
const REBUILD_AFTER = 1500;
/** While the canvas is lent, no map frame looks after the lost context. */
const LENT_CHECK = 250;
const MESSAGE_MARGIN = 24;
const LINE_HEIGHT = 1.4;
const HOME_STYLE = 'position:absolute;left:0;top:0;pointer-events:none';

/** A browser gives no context for a while after its graphics have crashed. */
let refusedUntil = 0;
/** The context on which nothing could be set up. */
let failed: WebGLRenderingContext | null = null;

/** Makes canvas, context and programs the first time; afterwards only tells whether there are any. */
export function _к3Завести(): boolean {
  if (_к3.годна || (_к3.годна === false && !mayTryAgain())) return _к3.годна;
  const canvas = document.createElement('canvas');
  let gl: WebGLRenderingContext | null = null;
  canvas.id = 'map3d-canvas';
  canvas.style.cssText = HOME_STYLE;
  try {
    mapView.insertBefore(canvas, mapCanvas);
    gl = canvas.getContext('webgl', { alpha: true, antialias: true, premultipliedAlpha: true });
    if (gl) {
      furnish(canvas, gl);
      watch(canvas, gl);
    }
    _к3.годна = gl !== null;
  } catch (error) {
    host.зап?.(JOURNAL_SOURCE, `не завелась: ${(error as Error).message}`);
    console.warn('карта3D не завелась', error);
    _к3.годна = false;
  }
  if (!_к3.годна) {
    refusedUntil = performance.now() + REBUILD_AFTER;
    failed = gl;
    canvas.remove();
    _к3.холст = _к3.gl = null;
  }
  return _к3.годна;
}

/** What a browser can't draw with a living context, it never can. Of a crash the page hears only some time later. */
function mayTryAgain(): boolean {
  return performance.now() >= refusedUntil && (!failed || failed.isContextLost());
}

/** Seats the canvas in the map again, whatever a borrower did to its style. */
export function _к3ХолстВернуть(): boolean {
  const canvas = _к3.холст;
  if (!canvas) return false;
  canvas.style.cssText = HOME_STYLE;
  mapView.insertBefore(canvas, mapCanvas);
  _к3РазмерНаЭкране();
  return true;
}

function _к3РазмерНаЭкране(): void {
  const canvas = _к3.холст;
  if (!canvas || !mapWrap) return;
  const { clientWidth, clientHeight } = mapWrap;
  if (clientWidth < 2 || clientHeight < 2) return;
  const width = `${clientWidth}px`;
  const height = `${clientHeight}px`;
  if (canvas.style.width !== width) canvas.style.width = width;
  if (canvas.style.height !== height) canvas.style.height = height;
}

/** Fits the canvas to the map window; false when there is nothing to draw on. */
export function _к3Размер(): boolean {
  const canvas = _к3.холст;
  if (!canvas || !mapWrap) return false;
  const { clientWidth, clientHeight } = mapWrap;
  _к3.ширина = clientWidth;
  _к3.высота = clientHeight;
  if (clientWidth <= 1 || clientHeight <= 1) return false;
  const width = Math.round(clientWidth * sceneDpr);
  const height = Math.round(clientHeight * sceneDpr);
  // Writing a size wipes the canvas, even the same one.
  if (canvas.width !== width) canvas.width = width;
  if (canvas.height !== height) canvas.height = height;
  _к3РазмерНаЭкране();
  return true;
}

export function _к3КонтекстПотерян(): boolean {
  return _к3.gl?.isContextLost() ?? false;
}

/** Once its graphics have crashed again, a browser gives neither the lost context nor another for up to two minutes. */
export function isContextRefused(): boolean {
  if (!_к3КонтекстПотерян() || !refusedUntil) return false;
  // While battles cover the map, nobody else asks.
  if (performance.now() >= refusedUntil) _к3Пересобрать();
  return _к3КонтекстПотерян();
}

/** False while the map only says that it is restarting, or that it can't be shown. */
export function canDrawMap(): boolean {
  return _к3Завести() && !_к3КонтекстПотерян();
}

/** What a map frame does while the context is lost. */
export function _к3ЖдёмКонтекст(): void {
  writeInstead(t('map.reloading'), 14, 0.85);
  _к3ПроситьКонтекст();
}

/** Asks for the context back, and makes a new one when the platform stays silent. */
function _к3ПроситьКонтекст(): void {
  const now = performance.now();
  _к3.потерянС ||= now;
  if (!_к3.проситьВ || now - _к3.проситьВ >= REBUILD_AFTER) {
    _к3.проситьВ = now;
    try {
      _к3.gl?.getExtension('WEBGL_lose_context')?.restoreContext();
    } catch {
      // The rebuild below helps then.
    }
  }
  if (now - _к3.потерянС < REBUILD_AFTER) return;
  _к3Пересобрать();
}

/** The context is back on its canvas, wherever that is: another one might be refused. */
function revive(canvas: HTMLCanvasElement, gl: WebGLRenderingContext): void {
  forgetResources();
  try {
    furnish(canvas, gl);
  } catch {
    // Lost again already, it may come back once more.
    if (!gl.isContextLost()) _к3Пересобрать();
    return;
  }
  canvas.classList.remove('hidden');
  _к3.потерянС = _к3.проситьВ = 0;
  tellCanvasRebuilt();
}

/** Throws the canvas and all that was made on it away, and makes them anew. */
function _к3Пересобрать(): void {
  const { холст, gl } = _к3;
  _к3.холст = _к3.gl = _к3.годна = null;
  _к3.потерянС = _к3.проситьВ = 0;
  forgetResources();
  if (!_к3Завести() && gl?.isContextLost()) {
    // After several losses a browser refuses a new context for a while: the lost one stays, and is asked for again.
    Object.assign(_к3, { холст, gl, годна: true });
    return;
  }
  холст?.remove();
  _к3РазмерНаЭкране();
  tellCanvasRebuilt();
}

export function _к3НетWebGL(): void {
  writeInstead(t('map.noWebgl'), 15, 0.9);
}

/** Where the GPU canvas starts on the label canvas, in layout pixels, wherever either was moved. */
export function _к3СдвигПлоского(): { dx: number; dy: number } {
  const above = mapCanvas?.getBoundingClientRect();
  const below = _к3.холст?.getBoundingClientRect();
  if (!above?.width || !below?.width) return { dx: 0, dy: 0 };
  return { dx: below.left - above.left, dy: below.top - above.top };
}

export function _к3Спрятать(): void {
  if (_к3.холст) _к3.холст.style.display = 'none';
  stageEl?.classList.remove('karta3d');
}

function furnish(canvas: HTMLCanvasElement, gl: WebGLRenderingContext): void {
  _к3.холст = canvas;
  _к3.gl = gl;
  _к3.пр = makeScenePrograms(gl);
  _к3.сфера = _к3Сфера(gl, SEGMENTS, RINGS);
  _к3.квадрат = makeQuad(gl);
  _к3.плоск = gl.createBuffer();
  _к3.белая = whiteCube(gl);
  _к3.noise = makeCloudNoise(gl);
  refusedUntil = 0;
}

function watch(canvas: HTMLCanvasElement, gl: WebGLRenderingContext): void {
  canvas.addEventListener('webglcontextlost', (event) => {
    // Else the platform never restores it.
    event.preventDefault();
    if (canvas !== _к3.холст) return;
    forgetResources();
    // Chromium shows it as a white sheet. Whoever borrows it sets its style, but not its class.
    canvas.classList.add('hidden');
    tellCanvasLost();
    // The platform restores nothing before this event is over.
    setTimeout(askWhileLent);
  });
  canvas.addEventListener('webglcontextrestored', () => {
    if (canvas === _к3.холст) revive(canvas, gl);
  });
}

/** Who borrows the canvas may also come while the browser refuses the context. */
function askWhileLent(): void {
  if (!_к3КонтекстПотерян()) return;
  if (canvasIsLent()) _к3ПроситьКонтекст();
  setTimeout(askWhileLent, LENT_CHECK);
}

/** They died with their context. */
function forgetResources(): void {
  _к3.текстуры = {};
  _к3.сетки = new Map();
  _к3.буферШара = null;
}

/** In the middle of the map window, in place of all labels. */
function writeInstead(text: string, size: number, alpha: number): void {
  if (!mctx) return;
  mctx.setTransform(1, 0, 0, 1, 0, 0);
  mctx.clearRect(0, 0, mapCanvas.width, mapCanvas.height);
  mctx.setTransform(mapDpr, 0, 0, mapDpr, 0, 0);
  mctx.textAlign = 'center';
  mctx.fillStyle = `rgba(231,237,251,${alpha})`;
  mctx.font = `600 ${size}px "Exo 2", "Segoe UI", sans-serif`;
  const lines = brokenLines(text, mapWrap.clientWidth - 2 * MESSAGE_MARGIN);
  const top = mapWrap.clientHeight / 2 - ((lines.length - 1) * size * LINE_HEIGHT) / 2;
  for (const [i, line] of lines.entries()) {
    mctx.fillText(line, mapWrap.clientWidth / 2, top + i * size * LINE_HEIGHT);
  }
}

function brokenLines(text: string, width: number): string[] {
  const lines = [''];
  for (const word of text.split(' ')) {
    const longer = `${lines.at(-1)} ${word}`.trim();
    if (mctx.measureText(longer).width <= width) lines[lines.length - 1] = longer;
    else lines.push(word);
  }
  return lines;
}
