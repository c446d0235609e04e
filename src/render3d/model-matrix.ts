export const USUAL_TILT = 0.42;

/** View depth is squeezed into the middle of the depth range, so that a whole model fits. */
const DEPTH_SCALE = 0.02;

/**
 * The engine's orthographic view of a model, as a column-major matrix. Ships turn about their Y,
 * bases with `осьZ` about their Z; `крен` first rolls a model about its nose axis.
 */
export function корабльМатрица(
  turn: number,
  scale: number,
  tilt: number = USUAL_TILT,
  осьZ = false,
  переворот = false,
  крен = 0,
): Float32Array {
  const c = Math.cos(turn);
  const s = Math.sin(turn);
  const ct = Math.cos(tilt);
  const st = Math.sin(tilt);
  const up = переворот ? -scale : scale;
  // biome-ignore format: one column of the matrix a line
  const m = new Float32Array(осьZ
    ? [
        c * scale, s * ct * up, s * st * DEPTH_SCALE, 0,
        -s * scale, c * ct * up, c * st * DEPTH_SCALE, 0,
        0, -st * up, ct * DEPTH_SCALE, 0,
        0, 0, 0.5, 1,
      ]
    : [
        c * scale, s * st * scale, s * ct * DEPTH_SCALE, 0,
        0, ct * scale, -st * DEPTH_SCALE, 0,
        -s * scale, c * st * scale, c * ct * DEPTH_SCALE, 0,
        0, 0, 0.5, 1,
      ]);
  if (крен) roll(m, крен);
  return m;
}

/**
 * Where the nose of a model points on screen, in degrees: 0 to the right, growing clockwise.
 * For models without particulars of their own; a handle's `уголНоса` knows its model's.
 */
export function уголНосаВОсмотре(turn: number, tilt = 0): number {
  return noseDirection(корабльМатрица(turn, 1, tilt));
}

export function noseDirection(matrix: Float32Array): number {
  const dx = -matrix[0]!;
  const dy = -matrix[1]!;
  return (Math.atan2(-dy, dx) * 180) / Math.PI;
}

function roll(m: Float32Array, крен: number): void {
  const c = Math.cos(крен);
  const s = Math.sin(крен);
  for (let row = 0; row < 3; row++) {
    const y = m[4 + row]!;
    const z = m[8 + row]!;
    m[4 + row] = c * y + s * z;
    m[8 + row] = c * z - s * y;
  }
}
