/** The grain of nebulae, belts and storms: a small picture of soft noise that repeats without a seam. */
import { clamp, mulberry32 } from '../../rules/state';

const SIZE = 256;
/** Cells of the coarsest layer; each further one has twice as many and half the weight. */
const COARSEST = 4;
const LAYERS = 5;
const SEED = 7;

export function makeCloudNoise(gl: WebGLRenderingContext): WebGLTexture {
  const texture = gl.createTexture();
  gl.bindTexture(gl.TEXTURE_2D, texture);
  gl.pixelStorei(gl.UNPACK_ALIGNMENT, 1);
  gl.texImage2D(gl.TEXTURE_2D, 0, gl.LUMINANCE, SIZE, SIZE, 0, gl.LUMINANCE, gl.UNSIGNED_BYTE, paintNoise());
  gl.generateMipmap(gl.TEXTURE_2D);
  return texture;
}

function paintNoise(): Uint8Array<ArrayBuffer> {
  const next = mulberry32(SEED);
  const sum = new Float32Array(SIZE * SIZE);
  for (let layer = 0; layer < LAYERS; layer++) {
    const cells = COARSEST << layer;
    const knots = Float32Array.from({ length: cells * cells }, () => next() - 0.5);
    const knot = (x: number, y: number) => knots[(y % cells) * cells + (x % cells)];
    for (let i = 0; i < sum.length; i++) {
      const x = ((i % SIZE) / SIZE) * cells;
      const y = (Math.floor(i / SIZE) / SIZE) * cells;
      const left = Math.floor(x);
      const top = Math.floor(y);
      const across = ease(x - left);
      const upper = knot(left, top) + (knot(left + 1, top) - knot(left, top)) * across;
      const lower = knot(left, top + 1) + (knot(left + 1, top + 1) - knot(left, top + 1)) * across;
      sum[i] += (upper + (lower - upper) * ease(y - top)) / 2 ** layer;
    }
  }
  return Uint8Array.from(sum, (value) => 255 * clamp(0.5 + value, 0, 1));
}

function ease(t: number): number {
  return t * t * (3 - 2 * t);
}
