/** Drawing spheres one after another: what they share is set once, and each changes only what differs. */
import { _к3, type ScenePrograms } from './map-gpu-state';

type Triple = Readonly<ArrayLike<number>>;

/** Of the daylight. */
const FILL_LIGHT = 0.45;
/** A ball that looks larger, by its radius over its distance, would show the edges of the plain one. */
const SMOOTH_FROM = 0.07;

/** Centre, radius and spin of the next sphere: as arguments of a longer function each would cost memory. */
const sphere = new Float64Array(5);
const poleTilt = new Float32Array([1, 0, 0, 0, 1, 0, 0, 0, 1]);
const viewer = new Float64Array(3);
let mixed = -1;
let bound: WebGLTexture | null = null;

/** Binds the sphere program for a scene: solid balls that stand upright, unsquashed and at full brightness. */
export function bindSpheres(vp: Float32Array, eye: Triple, selfLit: boolean): void {
  const gl = _к3.gl!;
  const { шар } = _к3.пр;
  const { п, а, ф } = шар;
  gl.useProgram(п);
  gl.uniformMatrix4fv(ф.uVP, false, vp);
  gl.uniform3f(ф.uEye, eye[0], eye[1], eye[2]);
  for (let axis = 0; axis < 3; axis++) viewer[axis] = eye[axis];
  gl.uniform3f(ф.uS, 1, 1, 1);
  gl.uniform1f(ф.uStar, selfLit ? 1 : 0);
  gl.uniform1f(ф.uDim, 1);
  gl.uniform1f(ф.uFill, 0);
  gl.uniform1i(ф.uTex, 0);
  _к3Ось(шар, 0);
  gl.activeTexture(gl.TEXTURE0);
  gl.bindBuffer(gl.ARRAY_BUFFER, _к3.сфера.вб);
  gl.bindBuffer(gl.ELEMENT_ARRAY_BUFFER, _к3.сфера.иб);
  gl.enableVertexAttribArray(а.aP);
  gl.vertexAttribPointer(а.aP, 3, gl.FLOAT, false, 0, 0);
  mixed = -1;
  bound = null;
}

/** Tilts the poles of spheres toward the viewer. Whoever binds the program sets it: it starts as a point. */
export function _к3Ось(sphere: ScenePrograms['шар'], tilt: number): void {
  const c = Math.cos(tilt);
  const s = Math.sin(tilt);
  poleTilt[4] = poleTilt[8] = c;
  poleTilt[5] = s;
  poleTilt[7] = -s;
  _к3.gl!.uniformMatrix3fv(sphere.ф.uRot, false, poleTilt);
}

/** For small worlds among the stars: a soft light from the viewer, or their night sides would be holes in the map. */
export function lightWorlds(x: number, y: number, z: number): void {
  const gl = _к3.gl!;
  const { ф } = _к3.пр.шар;
  gl.uniform3f(ф.uLight, x, y, z);
  gl.uniform1f(ф.uFill, FILL_LIGHT);
}

/** Without a surface the ball shows its tint alone. */
export function drawSphere(
  x: number,
  y: number,
  z: number,
  radius: number,
  surface: WebGLTexture | null,
  tint: Triple,
  spin: number,
): void {
  sphere[0] = x;
  sphere[1] = y;
  sphere[2] = z;
  sphere[3] = radius;
  sphere[4] = spin;
  paintSphere(surface, tint);
}

function paintSphere(surface: WebGLTexture | null, tint: Triple): void {
  const gl = _к3.gl!;
  const { ф } = _к3.пр.шар;
  const texture = surface ?? _к3.белая;
  if (texture !== bound) gl.bindTexture(gl.TEXTURE_CUBE_MAP, texture);
  bound = texture;
  const mix = surface ? 1 : 0;
  if (mix !== mixed) gl.uniform1f(ф.uTexMix, mix);
  mixed = mix;
  gl.uniform3f(ф.uC, sphere[0], sphere[1], sphere[2]);
  gl.uniform1f(ф.uR, sphere[3]);
  gl.uniform3f(ф.uTint, tint[0], tint[1], tint[2]);
  // Whole turns change nothing, and large numbers would cost the texture its sharpness.
  gl.uniform1f(ф.uSpin, sphere[4] % 1);
  const { n, smooth } = _к3.сфера;
  if (looksLarge())
    gl.drawElements(gl.TRIANGLES, smooth, gl.UNSIGNED_SHORT, n * Uint16Array.BYTES_PER_ELEMENT);
  else gl.drawElements(gl.TRIANGLES, n, gl.UNSIGNED_SHORT, 0);
}

function looksLarge(): boolean {
  const dx = sphere[0] - viewer[0];
  const dy = sphere[1] - viewer[1];
  const dz = sphere[2] - viewer[2];
  const reach = sphere[3] / SMOOTH_FROM;
  return dx * dx + dy * dy + dz * dz < reach * reach;
}

export function squashSphere(x: number, y: number, z: number): void {
  _к3.gl!.uniform3f(_к3.пр.шар.ф.uS, x, y, z);
}

export function releaseSpheres(): void {
  const gl = _к3.gl!;
  gl.uniform3f(_к3.пр.шар.ф.uS, 1, 1, 1);
}
