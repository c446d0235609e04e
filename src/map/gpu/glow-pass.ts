/** Quads that face the camera: soft halos, the bright rims of bubbles, honeycomb shells. */
import { _к3 } from './map-gpu-state';
import type { SceneCamera } from './map-records';

type Triple = Readonly<ArrayLike<number>>;

/** A soft disc, a shell of cells with a bright rim, or such a rim alone. */
export type GlowShape = 'halo' | 'shell' | 'rim';

/** The next one. */
const glow = { x: 0, y: 0, z: 0, halfSize: 0, strength: 0 };

/** Binds the glow program for soft halos that add their light. */
export function bindGlows({ vp, s, u }: SceneCamera): void {
  const gl = _к3.gl!;
  const { п, а, ф } = _к3.пр.свет;
  gl.useProgram(п);
  gl.blendFunc(gl.ONE, gl.ONE);
  gl.uniformMatrix4fv(ф.uVP, false, vp);
  gl.uniform3f(ф.uRt, s[0], s[1], s[2]);
  gl.uniform3f(ф.uUp, u[0], u[1], u[2]);
  shapeGlows('halo');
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
  glow.x = x;
  glow.y = y;
  glow.z = z;
  glow.halfSize = halfSize;
  glow.strength = strength;
  paintGlow(colour);
}

/** How the next ones look, until others are bound. */
export function shapeGlows(shape: GlowShape): void {
  const gl = _к3.gl!;
  const { ф } = _к3.пр.свет;
  gl.uniform1f(ф.uRing, shape === 'halo' ? 0 : 1);
  gl.uniform1f(ф.uHex, shape === 'shell' ? 1 : 0);
}

function paintGlow(colour: Triple): void {
  const gl = _к3.gl!;
  const { ф } = _к3.пр.свет;
  gl.uniform3f(ф.uC, glow.x, glow.y, glow.z);
  gl.uniform1f(ф.uS, glow.halfSize);
  gl.uniform3f(ф.uCol, colour[0], colour[1], colour[2]);
  gl.uniform1f(ф.uK, glow.strength);
  gl.drawArrays(gl.TRIANGLE_STRIP, 0, 4);
}
