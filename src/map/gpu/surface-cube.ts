/**
 * Surface pictures as the six sides of a cube. A flat map has its poles in rows of their own, which the GPU smears into
 * rays when it looks at them from above; a cube shows every place of the ball alike.
 */
import { _к3 } from './map-gpu-state';

/** For each side, in the order of the GPU: where its columns and its rows run, and where its middle lies. */
const SIDES = [
  [0, 0, -1, 0, -1, 0, 1, 0, 0],
  [0, 0, 1, 0, -1, 0, -1, 0, 0],
  [1, 0, 0, 0, 0, 1, 0, 1, 0],
  [1, 0, 0, 0, 0, -1, 0, -1, 0],
  [1, 0, 0, 0, -1, 0, 0, 0, 1],
  [-1, 0, 0, 0, -1, 0, 0, 0, -1],
] as const;

/**
 * The map is twice as wide as high, from the north pole down; both its sides are powers of two. Four sides of the cube
 * lie around it, and show no more than it holds.
 */
export function cubeOfMap(map: HTMLCanvasElement): WebGLTexture {
  const side = map.width / 4;
  const gl = _к3.gl!;
  const flat = uploadMap(gl, map);
  const cube = emptyCube(gl, side);
  const target = gl.createFramebuffer();
  const { п, а, ф } = _к3.пр.cube;
  gl.bindFramebuffer(gl.FRAMEBUFFER, target);
  gl.viewport(0, 0, side, side);
  gl.disable(gl.DEPTH_TEST);
  gl.disable(gl.BLEND);
  gl.useProgram(п);
  gl.uniform1i(ф.uTex, 0);
  // Neighbours share the places of their common edge, or it would show.
  gl.uniform1f(ф.uReach, side / (side - 1));
  gl.bindBuffer(gl.ARRAY_BUFFER, _к3.квадрат);
  gl.enableVertexAttribArray(а.aQ);
  gl.vertexAttribPointer(а.aQ, 2, gl.FLOAT, false, 0, 0);
  SIDES.forEach((axes, i) => {
    const face = gl.TEXTURE_CUBE_MAP_POSITIVE_X + i;
    gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, face, cube, 0);
    gl.uniformMatrix3fv(ф.uSide, false, axes);
    gl.drawArrays(gl.TRIANGLE_STRIP, 0, 4);
  });
  gl.bindFramebuffer(gl.FRAMEBUFFER, null);
  gl.enable(gl.BLEND);
  gl.deleteFramebuffer(target);
  gl.deleteTexture(flat);
  gl.generateMipmap(gl.TEXTURE_CUBE_MAP);
  gl.texParameteri(gl.TEXTURE_CUBE_MAP, gl.TEXTURE_MIN_FILTER, gl.LINEAR_MIPMAP_LINEAR);
  return cube;
}

/** One white pixel a side, for spheres whose surface picture has not come. */
export function whiteCube(gl: WebGLRenderingContext): WebGLTexture {
  return emptyCube(gl, 1, new Uint8Array([255, 255, 255, 255]));
}

function uploadMap(gl: WebGLRenderingContext, map: HTMLCanvasElement): WebGLTexture {
  const texture = gl.createTexture();
  gl.activeTexture(gl.TEXTURE0);
  gl.bindTexture(gl.TEXTURE_2D, texture);
  gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, map);
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR);
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE);
  return texture;
}

/** Bound, and without smaller copies. */
function emptyCube(
  gl: WebGLRenderingContext,
  side: number,
  pixels: Uint8Array<ArrayBuffer> | null = null,
): WebGLTexture {
  const texture = gl.createTexture();
  gl.bindTexture(gl.TEXTURE_CUBE_MAP, texture);
  for (let i = 0; i < SIDES.length; i++) {
    const face = gl.TEXTURE_CUBE_MAP_POSITIVE_X + i;
    gl.texImage2D(face, 0, gl.RGBA, side, side, 0, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
  }
  gl.texParameteri(gl.TEXTURE_CUBE_MAP, gl.TEXTURE_MIN_FILTER, gl.LINEAR);
  gl.texParameteri(gl.TEXTURE_CUBE_MAP, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE);
  gl.texParameteri(gl.TEXTURE_CUBE_MAP, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE);
  return texture;
}
