import sharp from 'sharp';
import { randomFrom } from '../asset';
import { clamp01 } from '../worlds/colour';

/**
 * A picture in light, not in colours of a screen: values may be far above 1 until `develop` brings
 * them down, so that a sun can be a thousand times brighter than a hull and still glow like one.
 */
export interface Canvas {
  readonly width: number;
  readonly height: number;
  /** Red, green and blue of every pixel, linear light. */
  readonly light: Float32Array;
}

export function emptyCanvas(width: number, height: number): Canvas {
  return { width, height, light: new Float32Array(width * height * 3) };
}

/** The same picture at another size, smooth. */
export function scaled(from: Canvas, width: number, height: number): Canvas {
  const to = emptyCanvas(width, height);
  const across = from.width / width;
  const down = from.height / height;
  for (let row = 0; row < height; row++) {
    const y = Math.max(0, Math.min(from.height - 1.001, (row + 0.5) * down - 0.5));
    const top = Math.floor(y);
    const below = Math.min(from.height - 1, top + 1);
    const dy = y - top;
    for (let column = 0; column < width; column++) {
      const x = Math.max(0, Math.min(from.width - 1.001, (column + 0.5) * across - 0.5));
      const left = Math.floor(x);
      const right = Math.min(from.width - 1, left + 1);
      const dx = x - left;
      const at = (row * width + column) * 3;
      for (let channel = 0; channel < 3; channel++) {
        const upper =
          from.light[(top * from.width + left) * 3 + channel] * (1 - dx) +
          from.light[(top * from.width + right) * 3 + channel] * dx;
        const lower =
          from.light[(below * from.width + left) * 3 + channel] * (1 - dx) +
          from.light[(below * from.width + right) * 3 + channel] * dx;
        to.light[at + channel] = upper * (1 - dy) + lower * dy;
      }
    }
  }
  return to;
}

/** The same picture made smaller, every pixel the mean of what it covers. */
export function shrunk(from: Canvas, width: number, height: number): Canvas {
  const narrow = emptyCanvas(width, from.height);
  const to = emptyCanvas(width, height);
  shrinkLines(from.light, narrow.light, from.height, from.width, width, [from.width * 3, width * 3], [3, 3]);
  shrinkLines(narrow.light, to.light, width, from.height, height, [3, 3], [width * 3, width * 3]);
  return to;
}

/** `steps` lead from one line to the next, `strides` along it, each in `from` and in `to`. */
function shrinkLines(
  from: Float32Array,
  to: Float32Array,
  lines: number,
  length: number,
  shorter: number,
  steps: readonly [number, number],
  strides: readonly [number, number],
): void {
  const covers = length / shorter;
  for (let place = 0; place < shorter; place++) {
    const [begin, end] = [place * covers, (place + 1) * covers];
    for (let source = Math.floor(begin); source < Math.min(length, Math.ceil(end)); source++) {
      const share = (Math.min(end, source + 1) - Math.max(begin, source)) / covers;
      for (let line = 0; line < lines; line++) {
        for (let channel = 0; channel < 3; channel++) {
          to[line * steps[1] + place * strides[1] + channel] +=
            from[line * steps[0] + source * strides[0] + channel] * share;
        }
      }
    }
  }
}

export function addCanvas(base: Canvas, over: Canvas, strength = 1): void {
  for (let index = 0; index < base.light.length; index++) base.light[index] += over.light[index] * strength;
}

/** Lets bright places shine over their surroundings, as in a lens: several glows, each twice as wide. */
export function bloom(canvas: Canvas, strength: number, threshold = 0.8): void {
  let level = scaled(canvas, canvas.width >> 2, canvas.height >> 2);
  for (let index = 0; index < level.light.length; index++) {
    level.light[index] = Math.min(30, Math.max(0, level.light[index] - threshold));
  }
  for (let round = 0; round < 5; round++) {
    level = softened(softened(level, 3), 3);
    addCanvas(canvas, scaled(level, canvas.width, canvas.height), strength / (round + 1.5));
    level = scaled(level, Math.max(8, level.width >> 1), Math.max(8, level.height >> 1));
  }
}

export function softened(from: Canvas, reach: number): Canvas {
  const { width, height } = from;
  const across = emptyCanvas(width, height);
  const to = emptyCanvas(width, height);
  blurLines(from.light, across.light, height, width, width * 3, 3, reach);
  blurLines(across.light, to.light, width, height, 3, width * 3, reach);
  return to;
}

function blurLines(
  from: Float32Array,
  to: Float32Array,
  lines: number,
  length: number,
  lineStep: number,
  step: number,
  reach: number,
): void {
  const share = 1 / (2 * reach + 1);
  for (let line = 0; line < lines; line++) {
    for (let channel = 0; channel < 3; channel++) {
      const start = line * lineStep + channel;
      const at = (place: number) => from[start + Math.max(0, Math.min(length - 1, place)) * step];
      let sum = 0;
      for (let place = -reach; place <= reach; place++) sum += at(place);
      for (let place = 0; place < length; place++) {
        to[start + place * step] = sum * share;
        sum += at(place + reach + 1) - at(place - reach);
      }
    }
  }
}

export interface Development {
  readonly exposure?: number;
  /** Darkens the corners, 0..1. */
  readonly vignette?: number;
  readonly quality?: number;
}

/** Turns light into a finished jpeg: film-like highlights, darker corners, a trace of grain against banding. */
export async function develop(canvas: Canvas, options: Development = {}): Promise<Uint8Array> {
  const { width, height } = canvas;
  const pixels = screenPixels(canvas, options);
  const picture = sharp(pixels, { raw: { width, height, channels: 3 } });
  return picture.jpeg({ quality: options.quality ?? 82, mozjpeg: true }).toBuffer();
}

export function screenPixels(canvas: Canvas, { exposure = 1, vignette = 0.35 }: Development): Uint8Array {
  const { width, height, light } = canvas;
  const random = randomFrom(11);
  const pixels = new Uint8Array(light.length);
  for (let row = 0; row < height; row++) {
    const y = (row / height) * 2 - 1;
    for (let column = 0; column < width; column++) {
      const x = (column / width) * 2 - 1;
      const corner = 1 - vignette * clamp01((x * x + y * y) * 0.5) ** 1.5;
      const grain = (random() + random() - 1) * 1.3;
      const at = (row * width + column) * 3;
      const red = light[at] * exposure * corner;
      const green = light[at + 1] * exposure * corner;
      const blue = light[at + 2] * exposure * corner;
      // Very bright light loses its colour instead of clipping to a pure one.
      const spill = Math.max(0, (red + green + blue) / 3 - 0.8) * 0.25;
      pixels[at] = tone(red + spill) + grain;
      pixels[at + 1] = tone(green + spill) + grain;
      pixels[at + 2] = tone(blue + spill) + grain;
    }
  }
  return pixels;
}

/** Film response, then the screen's own curve. */
function tone(light: number): number {
  const value = Math.max(0, light);
  const film = (value * (2.51 * value + 0.03)) / (value * (2.43 * value + 0.59) + 0.14);
  return 2 + 251 * clamp01(film) ** (1 / 2.2);
}

/** A screen colour such as "#4fd0ff" as light. */
export function lightOf(hex: string, strength = 1): [number, number, number] {
  const whole = Number.parseInt(hex.slice(1), 16);
  const channel = (shift: number) => (((whole >> shift) & 255) / 255) ** 2.2 * strength;
  return [channel(16), channel(8), channel(0)];
}
