/**
 * Rings, ribbons, discs and everything else that is flat: coloured triangles are gathered here and
 * drawn by one call. A vertex is its point and its colour with alpha.
 */
import { ANIM_T } from '../../client/year-time';
import { lengthOf, type Point } from '../../rules/state';
import { keptParts } from './kept-parts';
import { _к3 } from './map-gpu-state';

type Triple = Readonly<ArrayLike<number>>;

export interface OvalOptions {
  /** The two axes, unit vectors; the galaxy plane by default. */
  readonly e1?: Triple;
  readonly e2?: Triple;
  /** Segments of a full turn. */
  readonly N?: number;
  /** Where the first segment starts, in radians. */
  readonly сдвиг?: number;
  /** The share of the full turn that is drawn. */
  readonly доля?: number;
  /** Leaves out every other segment. */
  readonly штрих?: boolean;
}

const FLOATS = 7;
const BYTES = FLOATS * 4;
const COLOUR_AT = 12;
const SEGMENTS = 64;
const ACROSS: Triple = [1, 0, 0];
const DOWN: Triple = [0, 0, 1];
const LEAST_WIDTH = 0.5;
const LEAST_STAND = 5;
const STAND_WIDTH = 0.7;
const STAND_ALPHA = 0.3;
/** Widths of the noise a second. */
const CLOUD_DRIFT = 0.002;

/** The next shapes. */
const ribbon = { width: 0 };
const band = { x: 0, y: 0, z: 0, a: 1, b: 1, inner: 0, outer: 0, innerAlpha: 0, outerAlpha: 0, start: 0 };
let usedPart = keptParts(_к3.буф);
/** Places in the corners. */
const QUAD_ORDER = [0, 4, 8, 8, 4, 12];

/** A band around (x, y, z) between two shares of the half-axes a and b, each edge with its own alpha. */
export function _к3Овал(
  x: number,
  y: number,
  z: number,
  a: number,
  b: number,
  inner: number,
  outer: number,
  colour: Triple,
  innerAlpha: number,
  outerAlpha: number,
  options: OvalOptions,
): void {
  const next = band;
  next.x = x;
  next.y = y;
  next.z = z;
  next.a = a;
  next.b = b;
  next.inner = inner;
  next.outer = outer;
  next.innerAlpha = innerAlpha;
  next.outerAlpha = outerAlpha;
  addOval(colour, options);
}

/** A band between two radii, level at the current height. */
export function _к3Кольцо(
  x: number,
  z: number,
  inner: number,
  outer: number,
  colour: Triple,
  innerAlpha: number,
  outerAlpha: number,
  dashed?: boolean,
  start?: number,
): void {
  band.x = x;
  band.z = z;
  band.inner = inner;
  band.outer = outer;
  band.innerAlpha = innerAlpha;
  band.outerAlpha = outerAlpha;
  addRing(colour, dashed, start);
}

function addOval(
  colour: Triple,
  { e1 = ACROSS, e2 = DOWN, N = SEGMENTS, сдвиг = 0, доля = 1, штрих = false }: OvalOptions,
): void {
  band.start = сдвиг;
  addBand(colour, e1, e2, N, доля, штрих);
}

function addRing(colour: Triple, dashed = false, start = 0): void {
  band.y = _к3.у;
  band.a = band.b = 1;
  band.start = start;
  addBand(colour, ACROSS, DOWN, dashed ? SEGMENTS : smoothSegments(), 1, dashed);
}

/** Fewer where the screen can't show the difference: a full map has hundreds of small rings. */
function smoothSegments(): number {
  const pixels = _к3.кам ? band.outer * _к3.кам.масштаб : band.outer;
  return pixels < 14 ? 24 : pixels < 28 ? 32 : SEGMENTS;
}

function addBand(
  colour: Triple,
  e1: Triple,
  e2: Triple,
  segments: number,
  share: number,
  dashed: boolean,
): void {
  const { x, y, z, a, b, inner, outer, start } = band;
  const ux = e1[0] * a;
  const uy = e1[1] * a;
  const uz = e1[2] * a;
  const vx = e2[0] * b;
  const vy = e2[1] * b;
  const vz = e2[2] * b;
  const count = Math.max(1, Math.round(segments * share));
  const stepCos = Math.cos((2 * Math.PI) / segments);
  const stepSin = Math.sin((2 * Math.PI) / segments);
  let c = Math.cos(start);
  let s = Math.sin(start);
  corners[3] = corners[11] = band.innerAlpha;
  corners[7] = corners[15] = band.outerAlpha;
  for (let i = 0; i <= count; i++) {
    const px = ux * c + vx * s;
    const py = uy * c + vy * s;
    const pz = uz * c + vz * s;
    corners[8] = x + px * inner;
    corners[9] = y + py * inner;
    corners[10] = z + pz * inner;
    corners[12] = x + px * outer;
    corners[13] = y + py * outer;
    corners[14] = z + pz * outer;
    if (i && !(dashed && i % 2 === 0)) addQuad(colour);
    corners.copyWithin(0, 8, 16);
    const turned = c * stepCos - s * stepSin;
    s = s * stepCos + c * stepSin;
    c = turned;
  }
}

/** A ribbon whose width lies level, from one height to another. */
export function _к3Лента(
  x1: number,
  z1: number,
  x2: number,
  z2: number,
  width: number,
  colour: Triple,
  alpha1: number,
  alpha2: number,
  height1 = _к3.у,
  height2 = height1,
): void {
  setCorner(0, x1, height1, z1, alpha1);
  setCorner(8, x2, height2, z2, alpha2);
  addRibbon(width, colour);
}

/** From the first corner to the third, each with the alpha that it was given: brightest along its middle. */
export function addRibbon(width: number, colour: Triple): void {
  ribbon.width = width;
  addWideRibbon(colour);
}

function addWideRibbon(colour: Triple): void {
  const x1 = corners[0];
  const y1 = corners[1];
  const z1 = corners[2];
  const alpha1 = corners[3];
  const x2 = corners[8];
  const y2 = corners[9];
  const z2 = corners[10];
  const alpha2 = corners[11];
  const dx = x2 - x1;
  const dz = z2 - z1;
  const reach = ribbon.width / (lengthOf(dx, dz) || 1);
  for (let side = -reach; side <= reach; side += 2 * reach) {
    setCorner(0, x1 - dz * side, y1, z1 + dx * side, 0);
    setCorner(4, x1, y1, z1, alpha1);
    setCorner(8, x2 - dz * side, y2, z2 + dx * side, 0);
    setCorner(12, x2, y2, z2, alpha2);
    addQuad(colour);
  }
}

/** The stand from the galaxy plane to a star: without it, height would read as distance. */
export function _к3Стойка({ x, y: z }: Point, colour: Triple): void {
  const height = _к3.у;
  if (Math.abs(height) < LEAST_STAND || !_к3.кам) return;
  const half = _к3Толщина(STAND_WIDTH) / 2;
  const nx = _к3.кам.s[0] * half;
  const nz = _к3.кам.s[2] * half;
  setCorner(0, x + nx, 0, z + nz, 0);
  setCorner(4, x - nx, 0, z - nz, 0);
  setCorner(8, x + nx, height, z + nz, STAND_ALPHA);
  setCorner(12, x - nx, height, z - nz, STAND_ALPHA);
  addQuad(colour);
}

/** World width of a line so many layout pixels wide at the camera's target. */
export function _к3Толщина(pixels: number): number {
  return Math.max(LEAST_WIDTH, pixels / Math.max(0.01, _к3.кам!.масштаб));
}

/** Draws what was gathered, either added to the light beneath or laid over it, and evenly or as clouds. */
export function _к3ВывестиПлоское(additive: boolean, asClouds = false): void {
  if (!_к3.дл) return;
  const gl = _к3.gl!;
  const { п, а, ф } = _к3.пр.плоск;
  gl.useProgram(п);
  gl.uniformMatrix4fv(ф.uVP, false, _к3.кам!.vp);
  gl.uniform1i(ф.uCloud, asClouds ? 1 : 0);
  if (asClouds) {
    gl.uniform1i(ф.uTex, 0);
    gl.uniform1f(ф.uDrift, (ANIM_T * CLOUD_DRIFT) % 1);
    gl.activeTexture(gl.TEXTURE0);
    gl.bindTexture(gl.TEXTURE_2D, _к3.noise);
  }
  gl.bindBuffer(gl.ARRAY_BUFFER, _к3.плоск);
  gl.bufferData(gl.ARRAY_BUFFER, usedPart(_к3.дл), gl.DYNAMIC_DRAW);
  gl.enableVertexAttribArray(а.aP);
  gl.vertexAttribPointer(а.aP, 3, gl.FLOAT, false, BYTES, 0);
  gl.enableVertexAttribArray(а.aC);
  gl.vertexAttribPointer(а.aC, 4, gl.FLOAT, false, BYTES, COLOUR_AT);
  gl.blendFunc(gl.ONE, additive ? gl.ONE : gl.ONE_MINUS_SRC_ALPHA);
  gl.drawArrays(gl.TRIANGLES, 0, _к3.дл / FLOATS);
  gl.disableVertexAttribArray(а.aC);
  _к3.дл = 0;
}

/**
 * Four corners of x, y, z and alpha. Thousands of them a frame go through here: as arguments of a call each of
 * these numbers would cost memory.
 */
export const corners = new Float64Array(16);

export function setCorner(at: number, x: number, y: number, z: number, alpha: number): void {
  corners[at] = x;
  corners[at + 1] = y;
  corners[at + 2] = z;
  corners[at + 3] = alpha;
}

/** Appends the corners as two triangles that share the second and the third. */
export function addQuad(colour: Triple): void {
  if (_к3.дл + QUAD_ORDER.length * FLOATS > _к3.буф.length) grow();
  const data = _к3.буф;
  let at = _к3.дл;
  for (let vertex = 0; vertex < QUAD_ORDER.length; vertex++) {
    const from = QUAD_ORDER[vertex];
    data[at] = corners[from];
    data[at + 1] = corners[from + 1];
    data[at + 2] = corners[from + 2];
    data[at + 3] = colour[0];
    data[at + 4] = colour[1];
    data[at + 5] = colour[2];
    data[at + 6] = corners[from + 3];
    at += FLOATS;
  }
  _к3.дл = at;
}

function grow(): void {
  const larger = new Float32Array(_к3.буф.length * 2);
  larger.set(_к3.буф);
  _к3.буф = larger;
  usedPart = keptParts(larger);
}
