/** Quads that face the camera: soft halos, the bright rims of bubbles, honeycomb shells. */
import { _к3 } from './map-gpu-state';
import type { SceneCamera } from './scene-camera';

type Triple = Readonly<ArrayLike<number>>;

/** Binds the glow program for soft halos that add their light. */
export function bindGlows({ vp, s, u }: SceneCamera): void {
  const gl = _к3.gl!;
  const { п, а, ф } = _к3.пр.свет;
  gl.useProgram(п);
  gl.blendFunc(gl.ONE, gl.ONE);
  gl.uniformMatrix4fv(ф.uVP, false, vp);
  gl.uniform3f(ф.uRt, s[0], s[1], s[2]);
  gl.uniform3f(ф.uUp, u[0], u[1], u[2]);
  gl.uniform1f(ф.uRing, 0);
  gl.uniform1f(ф.uHex, 0);
  gl.bindBuffer(gl.ARRAY_BUFFER, _к3.квадрат);
  gl.enableVertexAttribArray(а.aQ);
  gl.vertexAttribPointer(а.aQ, 2, gl.FLOAT, false, 0, 0);
}

export function drawGlow(
  x: number,
  y: number,
  z: number,
  halfSize: number,
  colour: Triple,
  strength: number,
): void {
  const gl = _к3.gl!;
  const { ф } = _к3.пр.свет;
  gl.uniform3f(ф.uC, x, y, z);
  gl.uniform1f(ф.uS, halfSize);
  gl.uniform3f(ф.uCol, colour[0], colour[1], colour[2]);
  gl.uniform1f(ф.uK, strength);
  gl.drawArrays(gl.TRIANGLE_STRIP, 0, 4);
}

/** A shell of cells with a bright rim. */
export function drawHoneycomb(
  x: number,
  y: number,
  z: number,
  halfSize: number,
  colour: Triple,
  strength: number,
): void {
  const gl = _к3.gl!;
  const { ф } = _к3.пр.свет;
  gl.uniform1f(ф.uRing, 1);
  gl.uniform1f(ф.uHex, 1);
  drawGlow(x, y, z, halfSize, colour, strength);
  gl.uniform1f(ф.uRing, 0);
  gl.uniform1f(ф.uHex, 0);
}

/** A hollow disc with a bright edge. */
export function drawRim(
  x: number,
  y: number,
  z: number,
  halfSize: number,
  colour: Triple,
  strength: number,
): void {
  const gl = _к3.gl!;
  const { ф } = _к3.пр.свет;
  gl.uniform1f(ф.uRing, 1);
  drawGlow(x, y, z, halfSize, colour, strength);
  gl.uniform1f(ф.uRing, 0);
}
