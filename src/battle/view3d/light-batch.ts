/**
 * Light, fire and smoke of a battle: quads of a few kinds, gathered and drawn by one call. They add their light and
 * cover what is behind them at once, so that smoke darkens and many blasts in one place don't burn out to white.
 */
import { keptParts } from '../../map/gpu/kept-parts';
import { _к3 } from '../../map/gpu/map-gpu-state';
import type { SceneCamera } from '../../map/gpu/map-records';
import { _к3Программа, type ProgramRecord, type ScenePrograms } from '../../map/gpu/programs';
import { LIGHT_FRAGMENT, LIGHT_VERTEX } from './light-shaders';
import type { Colour } from './view-records';

/** As the shader counts them. */
export const LIGHT = 0;
/** Along a line: thin at its tail, bright at its head. */
export const BOLT = 1;
/** Along a line, the same from end to end. */
export const BEAM = 2;
export const FIRE = 3;
export const SMOKE = 4;
export const RING = 5;
/** Along a line: what a nozzle blows out. */
export const FLAME = 6;

interface LightProgram {
  /** The scene's own programs of that time. */
  readonly beside: ScenePrograms;
  readonly program: ProgramRecord<'aP' | 'aQ' | 'aC' | 'aK', 'uVP'>;
  readonly vertices: WebGLBuffer;
  readonly indices: WebGLBuffer;
}

const FLOATS = 12;
const QUAD = 4 * FLOATS;
const MOST_QUADS = 4096;
const data = new Float32Array(MOST_QUADS * QUAD);
const usedPart = keptParts(data);
let length = 0;
/** The next quad: its middle, half its size and what the shader asks. */
const quad = { x: 0, h: 0, y: 0, half: 0, strength: 0, age: 0, seed: 0 };
/** From its middle to its right edge and to its upper one. */
const right = new Float64Array(3);
const up = new Float64Array(3);
const streak = { x0: 0, h0: 0, y0: 0, x1: 0, h1: 0, y1: 0, width: 0, strength: 0 };
/** It dies with the scene's programs, though a context that comes back is the same. */
let own: LightProgram | null = null;

/** Of the next quad alone: how much of its life is over, from 0 to 1, and what tells it from others of its kind. */
export function setAge(age: number, seed: number): void {
  quad.age = age;
  quad.seed = seed;
}

/** A quad that faces the camera; a ring lies on the field's plane. */
export function addLight(
  kind: number,
  x: number,
  h: number,
  y: number,
  half: number,
  colour: Colour,
  strength: number,
): void {
  quad.x = x;
  quad.h = h;
  quad.y = y;
  quad.half = half;
  quad.strength = strength;
  spread(kind, colour);
}

/** A strip from its tail to its head that turns its width to the camera. */
export function addStreak(
  kind: number,
  x0: number,
  h0: number,
  y0: number,
  x1: number,
  h1: number,
  y1: number,
  width: number,
  colour: Colour,
  strength: number,
): void {
  const next = streak;
  next.x0 = x0;
  next.h0 = h0;
  next.y0 = y0;
  next.x1 = x1;
  next.h1 = h1;
  next.y1 = y1;
  next.width = width;
  next.strength = strength;
  stretch(kind, colour);
}

/** With the camera that the scene is drawn by. Hulls may hide the lights behind them. */
export function drawLights({ vp }: SceneCamera, isHidden: boolean): void {
  if (!length) return;
  const gl = _к3.gl!;
  if (own?.beside !== _к3.пр) own = makeProgram(gl);
  const { program, vertices, indices } = own;
  const { п, а, ф } = program;
  if (isHidden) gl.enable(gl.DEPTH_TEST);
  else gl.disable(gl.DEPTH_TEST);
  gl.depthMask(false);
  gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA);
  gl.useProgram(п);
  gl.uniformMatrix4fv(ф.uVP, false, vp);
  gl.bindBuffer(gl.ARRAY_BUFFER, vertices);
  gl.bufferData(gl.ARRAY_BUFFER, usedPart(length), gl.DYNAMIC_DRAW);
  gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, indices);
  point(gl, а.aP, 3, 0);
  point(gl, а.aQ, 2, 3);
  point(gl, а.aC, 4, 5);
  point(gl, а.aK, 3, 9);
  gl.drawElements(gl.TRIANGLES, (length / QUAD) * 6, gl.UNSIGNED_SHORT, 0);
  gl.disableVertexAttribArray(а.aQ);
  gl.disableVertexAttribArray(а.aC);
  gl.disableVertexAttribArray(а.aK);
  gl.depthMask(true);
  length = 0;
}

function spread(kind: number, colour: Colour): void {
  if (kind === RING) layFlat();
  else faceCamera();
  addQuad(kind, colour);
}

function faceCamera(): void {
  const { s, u } = _к3.кам!;
  for (let axis = 0; axis < 3; axis++) {
    right[axis] = s[axis] * quad.half;
    up[axis] = u[axis] * quad.half;
  }
}

function layFlat(): void {
  right[0] = up[2] = quad.half;
  right[1] = right[2] = up[0] = up[1] = 0;
}

function stretch(kind: number, colour: Colour): void {
  const eye = _к3.кам!.глаз;
  const { x0, h0, y0, x1, h1, y1, width, strength } = streak;
  const dx = (x1 - x0) / 2;
  const dh = (h1 - h0) / 2;
  const dy = (y1 - y0) / 2;
  const x = x0 + dx;
  const h = h0 + dh;
  const y = y0 + dy;
  const sx = dh * (y - eye[2]) - dy * (h - eye[1]);
  const sh = dy * (x - eye[0]) - dx * (y - eye[2]);
  const sy = dx * (h - eye[1]) - dh * (x - eye[0]);
  const half = width / 2 / (Math.sqrt(sx * sx + sh * sh + sy * sy) || 1);
  quad.x = x;
  quad.h = h;
  quad.y = y;
  quad.strength = strength;
  right[0] = sx * half;
  right[1] = sh * half;
  right[2] = sy * half;
  up[0] = dx;
  up[1] = dh;
  up[2] = dy;
  addQuad(kind, colour);
}

function addQuad(kind: number, colour: Colour): void {
  if (length + QUAD > data.length) length -= QUAD;
  const { x, h, y, strength, age, seed } = quad;
  for (let corner = 0; corner < 4; corner++) {
    const across = corner & 1 ? 1 : -1;
    const along = corner & 2 ? 1 : -1;
    data[length] = x + right[0] * across + up[0] * along;
    data[length + 1] = h + right[1] * across + up[1] * along;
    data[length + 2] = y + right[2] * across + up[2] * along;
    data[length + 3] = across;
    data[length + 4] = along;
    data[length + 5] = colour[0];
    data[length + 6] = colour[1];
    data[length + 7] = colour[2];
    data[length + 8] = strength;
    data[length + 9] = kind;
    data[length + 10] = age;
    data[length + 11] = seed;
    length += FLOATS;
  }
  quad.age = quad.seed = 0;
}

function makeProgram(gl: WebGLRenderingContext): LightProgram {
  const corners = new Uint16Array(MOST_QUADS * 6);
  for (let quad = 0; quad < MOST_QUADS; quad++) {
    corners.set(
      [0, 1, 2, 2, 1, 3].map((corner) => quad * 4 + corner),
      quad * 6,
    );
  }
  const indices = gl.createBuffer();
  gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, indices);
  gl.bufferData(gl.ELEMENT_ARRAY_BUFFER, corners, gl.STATIC_DRAW);
  const program = _к3Программа(gl, LIGHT_VERTEX, LIGHT_FRAGMENT, ['aP', 'aQ', 'aC', 'aK'], ['uVP']);
  return { beside: _к3.пр, program, vertices: gl.createBuffer(), indices };
}

function point(gl: WebGLRenderingContext, place: number, size: number, at: number): void {
  gl.enableVertexAttribArray(place);
  gl.vertexAttribPointer(place, size, gl.FLOAT, false, FLOATS * 4, at * 4);
}
