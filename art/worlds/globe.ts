import sharp from 'sharp';
import { type Asset, randomFrom } from '../asset';
import { clamp01, type Rgb, smooth } from './colour';

/**
 * A number for every place of a ball, kept as a map twice as wide as high: the left and the right
 * edge are the same meridian, the first row is the north pole. Points are given on the unit ball
 * with y towards the north, so nothing that is computed from them can have a seam.
 */
export interface Layer {
  readonly width: number;
  readonly height: number;
  readonly data: Float32Array;
}

/** Width of the painted surface maps. The game's own are half as wide: no ball on its screens shows more. */
export const MAP_WIDTH = 2048;
const QUALITY = 84;

export function emptyLayer(width: number): Layer {
  return { width, height: width / 2, data: new Float32Array((width * width) / 2) };
}

export type PlaceWork = (x: number, y: number, z: number, index: number, latitude: number) => void;

/** Visits every pixel of a map of that width with its point on the unit ball. */
export function everyPlace(width: number, work: PlaceWork): void {
  const height = width / 2;
  const cosines = new Float64Array(width);
  const sines = new Float64Array(width);
  for (let column = 0; column < width; column++) {
    const longitude = ((column + 0.5) / width) * 2 * Math.PI;
    cosines[column] = Math.cos(longitude);
    sines[column] = Math.sin(longitude);
  }
  for (let row = 0; row < height; row++) {
    const latitude = Math.PI * (0.5 - (row + 0.5) / height);
    const ring = Math.cos(latitude);
    const y = Math.sin(latitude);
    for (let column = 0; column < width; column++) {
      work(ring * cosines[column], y, ring * sines[column], row * width + column, latitude);
    }
  }
}

export function layerOf(
  width: number,
  value: (x: number, y: number, z: number, latitude: number) => number,
): Layer {
  const layer = emptyLayer(width);
  everyPlace(width, (x, y, z, index, latitude) => {
    layer.data[index] = value(x, y, z, latitude);
  });
  return layer;
}

/** The layer's value at a point of the unit ball, smooth between its pixels. */
export function valueAt(layer: Layer, x: number, y: number, z: number): number {
  const longitude = Math.atan2(z, x) / (2 * Math.PI);
  const column = (longitude < 0 ? longitude + 1 : longitude) * layer.width - 0.5;
  const row = (0.5 - Math.asin(y < -1 ? -1 : Math.min(y, 1)) / Math.PI) * layer.height - 0.5;
  return between(layer, column, row);
}

/** The same layer on a finer or coarser map. */
export function resized(layer: Layer, width: number): Layer {
  const result = emptyLayer(width);
  const ratio = layer.width / width;
  for (let row = 0; row < result.height; row++) {
    for (let column = 0; column < width; column++) {
      result.data[row * width + column] = between(
        layer,
        (column + 0.5) * ratio - 0.5,
        (row + 0.5) * ratio - 0.5,
      );
    }
  }
  return result;
}

function between({ width, height, data }: Layer, column: number, row: number): number {
  const left = Math.floor(column);
  const top = Math.floor(row);
  const right = column - left;
  const down = row - top;
  const x0 = (left + width) % width;
  const x1 = (left + 1 + width) % width;
  const y0 = top < 0 ? 0 : top >= height ? height - 1 : top;
  const y1 = top + 1 >= height ? height - 1 : top + 1;
  const upper = data[y0 * width + x0] * (1 - right) + data[y0 * width + x1] * right;
  const lower = data[y1 * width + x0] * (1 - right) + data[y1 * width + x1] * right;
  return upper * (1 - down) + lower * down;
}

/** How steeply light from the north-west falls on each place: 0 is flat ground, above 0 a lit slope. */
export function slopeLight(height: Layer, strength: number): Layer {
  const light = emptyLayer(height.width);
  const { width, data } = height;
  const rows = height.height;
  const step = (2 * Math.PI) / width;
  for (let row = 0; row < rows; row++) {
    const latitude = Math.PI * (0.5 - (row + 0.5) / rows);
    // Columns crowd towards the poles; past this the slope would turn into stripes.
    const ring = Math.max(0.2, Math.cos(latitude));
    const fade = smooth(0.03, 0.2, Math.cos(latitude));
    const above = Math.max(0, row - 1) * width;
    const below = Math.min(rows - 1, row + 1) * width;
    for (let column = 0; column < width; column++) {
      const west = data[row * width + ((column + width - 1) % width)];
      const east = data[row * width + ((column + 1) % width)];
      const toEast = (east - west) / (2 * step * ring);
      const toSouth = (data[below + column] - data[above + column]) / (2 * step);
      const slope = (toEast * 0.6 + toSouth * 0.8) * strength;
      light.data[row * width + column] = (fade * slope) / Math.sqrt(1 + slope * slope);
    }
  }
  return light;
}

/** A box blur run twice, wider in columns towards the poles so that it stays round on the ball. */
export function blurred(layer: Layer, reach: number): Layer {
  return blurOnce(blurOnce(layer, reach), reach);
}

function blurOnce({ width, height, data }: Layer, reach: number): Layer {
  const across = new Float32Array(data.length);
  for (let row = 0; row < height; row++) {
    const ring = Math.max(0.05, Math.sin((Math.PI * (row + 0.5)) / height));
    const wide = Math.min(width / 2 - 1, Math.round(reach / ring));
    const start = row * width;
    let sum = 0;
    for (let column = -wide; column <= wide; column++) sum += data[start + ((column + width) % width)];
    for (let column = 0; column < width; column++) {
      across[start + column] = sum / (2 * wide + 1);
      sum += data[start + ((column + wide + 1) % width)] - data[start + ((column - wide + width) % width)];
    }
  }
  const result = emptyLayer(width);
  for (let column = 0; column < width; column++) {
    const at = (row: number) => across[Math.min(height - 1, Math.max(0, row)) * width + column];
    let sum = 0;
    for (let row = -reach; row <= reach; row++) sum += at(row);
    for (let row = 0; row < height; row++) {
      result.data[row * width + column] = sum / (2 * reach + 1);
      sum += at(row + reach + 1) - at(row - reach);
    }
  }
  return result;
}

export type PlacePaint = (
  into: Rgb,
  x: number,
  y: number,
  z: number,
  index: number,
  latitude: number,
) => void;

/** Paints a whole surface map, place by place, and packs it as a picture file. */
export function paintGlobe(paint: PlacePaint, width = MAP_WIDTH): Promise<Uint8Array> {
  const pixels = new Uint8Array((width * width * 3) / 2);
  const random = randomFrom(7);
  const colour: Rgb = [0, 0, 0];
  everyPlace(width, (x, y, z, index, latitude) => {
    paint(colour, x, y, z, index, latitude);
    const grain = random() - 0.5;
    for (let channel = 0; channel < 3; channel++) {
      pixels[index * 3 + channel] = clamp01(colour[channel]) * 255 + 0.5 + grain;
    }
  });
  return packJpeg(pixels, width, width / 2);
}

/** The surface of a star or a world, as the game wraps it around its balls. */
export function surface(out: string, weight: number, make: (seed: number) => Promise<Uint8Array>): Asset {
  return { out, weight, make, reduce: halved };
}

/** Each pixel is the mean of four, so that the edges still meet around the ball. */
async function halved(made: Uint8Array): Promise<Uint8Array> {
  const { data, info } = await sharp(made).raw().toBuffer({ resolveWithObject: true });
  const width = info.width / 2;
  const height = info.height / 2;
  const row = 3 * info.width;
  const pixels = new Uint8Array(3 * width * height);
  for (let i = 0; i < pixels.length; i++) {
    const channel = i % 3;
    const place = (i - channel) / 3;
    const column = place % width;
    const at = ((place - column) / width) * 2 * row + column * 6 + channel;
    pixels[i] = (data[at] + data[at + 3] + data[at + row] + data[at + row + 3] + 2) / 4;
  }
  return packJpeg(pixels, width, height);
}

async function packJpeg(pixels: Uint8Array, width: number, height: number): Promise<Uint8Array> {
  const picture = sharp(pixels, { raw: { width, height, channels: 3 } });
  return picture.jpeg({ quality: QUALITY, mozjpeg: true, chromaSubsampling: '4:2:0' }).toBuffer();
}
