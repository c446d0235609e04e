/** Vectors and matrices of the 3D scenes. Matrices are column-major, as the GPU takes them. */

export type Vector = [number, number, number];
type Vec = Readonly<ArrayLike<number>>;

export function _к3Умн(a: Vec, b: Vec): Float32Array {
  return multiplyInto(new Float32Array(16), a, b);
}

/** The product a·b, written into `out`, which may be neither of the two. */
export function multiplyInto(out: Float32Array, a: Vec, b: Vec): Float32Array {
  for (let column = 0; column < 16; column += 4) {
    const b0 = b[column];
    const b1 = b[column + 1];
    const b2 = b[column + 2];
    const b3 = b[column + 3];
    for (let row = 0; row < 4; row++) {
      out[column + row] = a[row] * b0 + a[4 + row] * b1 + a[8 + row] * b2 + a[12 + row] * b3;
    }
  }
  return out;
}

export function _к3Перспектива(field: number, aspect: number, near: number, far: number): Float32Array {
  const projection = new Float32Array(16);
  const t = 1 / Math.tan(field / 2);
  projection[0] = t / aspect;
  projection[5] = t;
  projection[10] = (far + near) / (near - far);
  projection[11] = -1;
  projection[14] = (2 * far * near) / (near - far);
  return projection;
}

const colours = new Map<string, Readonly<Vector>>();

/** A colour text of three or six hexadecimal digits as three channels of 0..1; white without one. */
export function _к3Цвет(hex?: string | null): Readonly<Vector> {
  const text = hex || '#ffffff';
  let colour = colours.get(text);
  if (!colour) {
    const digits = text.replace('#', '');
    const value = Number.parseInt(digits.length === 3 ? digits.replace(/./g, '$&$&') : digits, 16);
    colour = rgb((value >> 16) & 255, (value >> 8) & 255, value & 255);
    colours.set(text, colour);
  }
  return colour;
}

/** From channels of 0..255. */
export function rgb(red: number, green: number, blue: number): Readonly<Vector> {
  return [red / 255, green / 255, blue / 255];
}
