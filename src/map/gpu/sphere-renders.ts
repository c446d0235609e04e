/** Lit spheres for panels and cards: drawn by the map's context beside the scene, and read back into a 2D canvas. */
import { canReadDrawings, контекст2D } from '../../render3d';
import { clamp, type Star, starSurfaceCode } from '../../rules/state';
import { starTint, ТЕМП_ЗВЕЗДЫ } from '../star-look';
import { _к3Завести, _к3КонтекстПотерян } from './context';
import { _к3 } from './map-gpu-state';
import type { SphereTarget } from './map-records';
import { _К3_ВИДЫ_МИРОВ, _к3Текстура } from './map-textures';
import { _к3Ось, bindSpheres, drawSphere, releaseSpheres } from './sphere-pass';
import { _к3Перспектива, _к3Умн, _к3Цвет } from './vectors';

export interface SphereRequest {
  /** The surface picture; none draws a plain ball in its tint. */
  readonly развёртка?: string | null;
  /** A star shines itself; a world is lit. */
  readonly светило?: boolean;
  readonly цвет?: string | null;
  /** In turns. */
  readonly вращ?: number;
  /** Tilt of the pole toward the viewer, in radians. */
  readonly ось?: number;
  /** Where the light stands, with the ball in the middle and the viewer on +Z. */
  readonly свет?: readonly [number, number, number];
}

const LEAST_SIDE = 32;
const MOST_SIDE = 1024;
const LEAST_SCENE_SIDE = 16;
/** The target has no smoothing of its own: smaller pictures are drawn at twice their size. */
const DOUBLED_BELOW = 256;
const PLAIN_TINT = '#9a948c';
const AIRLESS = '#7f93b8';
const USUAL_LIGHT = [-3.5, 2.6, 2.2] as const;

const EYE_DISTANCE = 4.2;
const EYE = [0, 0, EYE_DISTANCE] as const;
const CENTRE = [0, 0, 0] as const;
/** The ball fills the frame but for two hundredths. It is drawn head down: pictures are read back from the bottom up. */
const VIEW = _к3Умн(_к3Перспектива(2 * Math.asin(1 / EYE_DISTANCE) * 1.02, 1, 0.5, 10), [
  1,
  0,
  0,
  0,
  0,
  -1,
  0,
  0,
  0,
  0,
  1,
  0,
  0,
  0,
  -EYE_DISTANCE,
  1,
]);

const _к3ХолстыСцены = new Map<string, HTMLCanvasElement>();

/** Whether panels may draw solid spheres, which are read back; the first call makes the context. */
export function шарОбъёмом(): boolean {
  return _к3Завести() && canReadDrawings();
}

/** False, and the canvas untouched, while the ball can't be drawn: show the flat picture then. */
function _к3ШарВХолст(canvas: HTMLCanvasElement | null | undefined, ball: SphereRequest): boolean {
  if (!canvas || !_к3Завести() || _к3КонтекстПотерян()) return false;
  const texture = ball.развёртка ? _к3Текстура(ball.развёртка) : null;
  if (texture && !texture.готова) return false;
  const wanted = canvas.width < DOUBLED_BELOW ? canvas.width * 2 : canvas.width;
  const side = clamp(wanted, LEAST_SIDE, MOST_SIDE);
  const target = targetFor(side);
  draw(target, side, ball, texture?.т ?? null);
  show(readBack(target, side), canvas);
  return true;
}

export function _к3СветилоВХолст(
  canvas: HTMLCanvasElement | null | undefined,
  star: Star | null | undefined,
  seconds: number,
): boolean {
  const visual = star?.visual;
  if (!visual || star.разлом) return false;
  return _к3ШарВХолст(canvas, {
    развёртка: `stars/surface/${starSurfaceCode(visual)}.jpg`,
    светило: true,
    цвет: starTint(star),
    вращ: seconds * (visual.spinSpeed || 0.05) * ТЕМП_ЗВЕЗДЫ + (visual.twinklePhase || 0) * 0.1,
    ось: 0.15,
  });
}

export function _к3ПланетаВХолст(
  canvas: HTMLCanvasElement | null | undefined,
  kind: string,
  turns: number,
  air?: string | null,
): boolean {
  if (!_К3_ВИДЫ_МИРОВ.has(kind)) return false;
  return _к3ШарВХолст(canvas, {
    развёртка: `planets/${kind}.jpg`,
    цвет: air || AIRLESS,
    вращ: turns,
    ось: 0.3,
  });
}

/** A ball on a canvas kept under the key, for scenes that draw it among other things. */
export function _к3ШарДляСцены(key: string, size: number, ball: SphereRequest): HTMLCanvasElement | null {
  let canvas = _к3ХолстыСцены.get(key);
  if (!canvas) {
    canvas = document.createElement('canvas');
    _к3ХолстыСцены.set(key, canvas);
  }
  const side = clamp(Math.round(size), LEAST_SCENE_SIDE, MOST_SIDE);
  if (canvas.width !== side) canvas.width = canvas.height = side;
  return _к3ШарВХолст(canvas, ball) ? canvas : null;
}

function draw({ fb }: SphereTarget, side: number, ball: SphereRequest, surface: WebGLTexture | null): void {
  const gl = _к3.gl!;
  gl.bindFramebuffer(gl.FRAMEBUFFER, fb);
  gl.viewport(0, 0, side, side);
  gl.clearColor(0, 0, 0, 0);
  gl.enable(gl.DEPTH_TEST);
  gl.depthMask(true);
  gl.clear(gl.COLOR_BUFFER_BIT | gl.DEPTH_BUFFER_BIT);
  gl.disable(gl.BLEND);
  const { шар } = _к3.пр;
  bindSpheres(VIEW, EYE, ball.светило === true);
  _к3Ось(шар, ball.ось ?? 0);
  gl.uniform3fv(шар.ф.uLight, ball.свет ?? USUAL_LIGHT);
  drawSphere(CENTRE[0], CENTRE[1], CENTRE[2], 1, surface, _к3Цвет(ball.цвет ?? PLAIN_TINT), ball.вращ ?? 0);
  releaseSpheres();
}

function readBack({ пиксели }: SphereTarget, side: number): ImageData {
  const gl = _к3.gl!;
  const length = side * side * 4;
  gl.readPixels(0, 0, side, side, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(пиксели, 0, length));
  gl.bindFramebuffer(gl.FRAMEBUFFER, null);
  gl.enable(gl.BLEND);
  return new ImageData(new Uint8ClampedArray(пиксели, 0, length), side, side);
}

function show(ball: ImageData, canvas: HTMLCanvasElement): void {
  const pen = контекст2D(canvas);
  const { width: side } = ball;
  if (canvas.width === side && canvas.height === side) {
    pen.putImageData(ball, 0, 0);
    return;
  }
  _к3.холстШара ??= document.createElement('canvas');
  const whole = _к3.холстШара;
  if (whole.height < side) whole.width = whole.height = side;
  контекст2D(whole).putImageData(ball, 0, 0);
  pen.clearRect(0, 0, canvas.width, canvas.height);
  pen.drawImage(whole, 0, 0, side, side, 0, 0, canvas.width, canvas.height);
}

/** One target serves balls of all sizes; only a larger one replaces it. */
function targetFor(N: number): SphereTarget {
  const gl = _к3.gl!;
  const old = _к3.буферШара;
  if (old && old.N >= N) return old;
  if (old) {
    gl.deleteFramebuffer(old.fb);
    gl.deleteTexture(old.т);
    gl.deleteRenderbuffer(old.rb);
  }
  const т = gl.createTexture();
  gl.bindTexture(gl.TEXTURE_2D, т);
  gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, N, N, 0, gl.RGBA, gl.UNSIGNED_BYTE, null);
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR);
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE);
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE);
  const rb = gl.createRenderbuffer();
  gl.bindRenderbuffer(gl.RENDERBUFFER, rb);
  gl.renderbufferStorage(gl.RENDERBUFFER, gl.DEPTH_COMPONENT16, N, N);
  const fb = gl.createFramebuffer();
  gl.bindFramebuffer(gl.FRAMEBUFFER, fb);
  gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, т, 0);
  gl.framebufferRenderbuffer(gl.FRAMEBUFFER, gl.DEPTH_ATTACHMENT, gl.RENDERBUFFER, rb);
  _к3.буферШара = { N, fb, т, rb, пиксели: new ArrayBuffer(N * N * 4) };
  return _к3.буферШара;
}
