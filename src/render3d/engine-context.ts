import { КОРАБЛЬ_РАЗМЕР } from './engine-limits';
import { ВЕРШ_КОД, ФРАГ_КОД } from './engine-shader';

/** All models share one GPU context, one canvas outside the page and one program. */
export let _общийГЛ: WebGLRenderingContext | null = null;
export let _общийХолст: HTMLCanvasElement | null = null;
export let _общаяПрограмма: WebGLProgram | null = null;

/** Every handle ever made, so that a lost context can reset them. */
export const _всеМодели: { сброс(): void }[] = [];

/** Some platforms never give a lost context back, and refuse a new one for a while. */
const REPLACED_AFTER = 1500;

/** Until then no context is asked for: a browser gives none for a while after its graphics have crashed. */
let refusedUntil = 0;
let _местоUMvp: WebGLUniformLocation | null = null;

/** The engine's context, made at its first use; nothing while it is lost or when there is none. */
export function общийКонтекст(): WebGLRenderingContext | null {
  if (_общийГЛ?.isContextLost()) return null;
  if (_общийГЛ && !_общаяПрограмма) _собратьПрограмму();
  if (_общийГЛ) return _общийГЛ;
  if (performance.now() < refusedUntil) return null;
  try {
    start();
  } catch (failure) {
    console.warn('общий контекст не завёлся', failure);
    refusedUntil = Infinity;
  }
  return _общаяПрограмма && _общийГЛ;
}

/** Asks the graphics themselves: of their crash the page hears only some time later, and all comes out empty until then. */
export function isEngineDrawing(): boolean {
  const gl = _общийГЛ;
  return gl !== null && gl.checkFramebufferStatus(gl.FRAMEBUFFER) === gl.FRAMEBUFFER_COMPLETE;
}

export function _собратьПрограмму(): boolean {
  const gl = _общийГЛ;
  if (!gl) return false;
  const vertex = compile(gl, gl.VERTEX_SHADER, ВЕРШ_КОД);
  const fragment = compile(gl, gl.FRAGMENT_SHADER, ФРАГ_КОД);
  const program = gl.createProgram();
  if (!vertex || !fragment || !program) return false;
  gl.attachShader(program, vertex);
  gl.attachShader(program, fragment);
  gl.linkProgram(program);
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) return false;
  gl.useProgram(program);
  gl.enable(gl.DEPTH_TEST);
  _общаяПрограмма = program;
  return true;
}

export function _сбросВсеМодели(): void {
  for (const model of _всеМодели) model.сброс();
}

export function _уМvp(gl: WebGLRenderingContext): WebGLUniformLocation | null {
  if (!_местоUMvp && _общаяПрограмма) _местоUMvp = gl.getUniformLocation(_общаяПрограмма, 'uMvp');
  return _местоUMvp;
}

export function forgetMatrixPlace(): void {
  _местоUMvp = null;
}

function start(): void {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = КОРАБЛЬ_РАЗМЕР;
  const gl = canvas.getContext('webgl', {
    alpha: true,
    antialias: true,
    depth: true,
    premultipliedAlpha: false,
  });
  if (!gl) {
    refusedUntil = performance.now() + REPLACED_AFTER;
    return;
  }
  _общийГЛ = gl;
  _общийХолст = canvas;
  _собратьПрограмму();
  canvas.addEventListener('webglcontextlost', (event) => {
    event.preventDefault();
    console.warn('ядро3d: контекст потерян');
    forgetProgram();
    setTimeout(replaceLost, REPLACED_AFTER, canvas);
  });
  canvas.addEventListener('webglcontextrestored', () => {
    if (canvas !== _общийХолст) return;
    console.warn('ядро3d: контекст вернулся');
    // Until it is given a size again, Chromium copies only empty pictures from a canvas whose graphics have crashed.
    canvas.width = canvas.height = КОРАБЛЬ_РАЗМЕР;
    forgetProgram();
    _собратьПрограмму();
  });
}

function replaceLost(canvas: HTMLCanvasElement): void {
  if (canvas !== _общийХолст || !_общийГЛ?.isContextLost()) return;
  start();
  if (canvas === _общийХолст) setTimeout(replaceLost, REPLACED_AFTER, canvas);
  else _сбросВсеМодели();
}

function forgetProgram(): void {
  _общаяПрограмма = null;
  _сбросВсеМодели();
}

function compile(gl: WebGLRenderingContext, kind: number, source: string): WebGLShader | null {
  const shader = gl.createShader(kind);
  if (!shader) return null;
  gl.shaderSource(shader, source);
  gl.compileShader(shader);
  if (gl.getShaderParameter(shader, gl.COMPILE_STATUS)) return shader;
  console.warn('общий шейдер:', gl.getShaderInfoLog(shader));
  return null;
}
