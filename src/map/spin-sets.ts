/**
 * Turning stars and worlds for 2D canvases: a set of frames made from a surface picture, each showing the ball turned
 * a little further. Most devices show none of them, so that each is drawn when it is first asked for.
 */
import { контекст2D } from '../render3d';
import { clamp, settings } from '../rules/state';

export interface SpinSet {
  /** With gaps where nobody has looked yet. */
  readonly frames: (HTMLCanvasElement | undefined)[];
  readonly draw: (frame: number) => HTMLCanvasElement;
}

export interface SpinLook {
  readonly frames: number;
  readonly size: number;
  /** Light and shade over the whole ball. */
  readonly shade: (pen: CanvasRenderingContext2D, radius: number) => CanvasGradient;
}

/** A surface picture with one row for every row of the ball. */
interface LatitudeStrip {
  readonly width: number;
  readonly pixels: Uint8ClampedArray;
}

/** How many frames a star has for a full turn, and how large they are. */
const QUALITY = {
  low: { frames: 12, size: 112 },
  mid: { frames: 24, size: 160 },
  high: { frames: 48, size: 192 },
} as const;

/** A full turn of the surface in diameters of the ball, so that a pixel of one is about a pixel of the other. */
const AROUND = Math.PI;

export let SPIN_FRAMES: number = QUALITY.high.frames;
export let SPIN_SIZE: number = QUALITY.high.size;

/** By surface code. */
export const starSpinFrames = new Map<string, SpinSet>();
/** By world kind. */
export const planetSpinFrames = new Map<string, SpinSet>();

export function spinFrameCount(): number {
  return quality().frames;
}

function spinSizeByQuality(): number {
  return quality().size;
}

/** Sets of another quality are of no use any more. */
export function followSpinQuality(): void {
  if (spinFrameCount() === SPIN_FRAMES && spinSizeByQuality() === SPIN_SIZE) return;
  SPIN_FRAMES = spinFrameCount();
  SPIN_SIZE = spinSizeByQuality();
  starSpinFrames.clear();
  planetSpinFrames.clear();
}

/** Any whole number names a frame. */
export function frameOf({ frames, draw }: SpinSet, i: number): HTMLCanvasElement {
  const frame = ((i % frames.length) + frames.length) % frames.length;
  frames[frame] ??= draw(frame);
  return frames[frame];
}

export function hasArrived(picture: HTMLImageElement): boolean {
  return picture.complete && picture.naturalWidth > 0;
}

export function buildSpinSet(picture: HTMLImageElement, look: SpinLook): SpinSet {
  const strip = лентаПоШироте(picture, look.size);
  return {
    frames: Array.from({ length: look.frames }),
    draw: (frame) => drawFrame(strip, visibleColumns(look.size), frame / look.frames, look),
  };
}

/** A ball shows its latitudes closer together toward the poles than the flat picture has them. */
function лентаПоШироте(тек: HTMLImageElement, size: number): LatitudeStrip {
  const flat = document.createElement('canvas');
  const width = Math.round(size * AROUND);
  const height = 2 * size;
  Object.assign(flat, { width, height });
  const pen = контекст2D(flat);
  pen.imageSmoothingQuality = 'high';
  pen.drawImage(тек, 0, 0, width, height);
  const source = pen.getImageData(0, 0, width, height).data;
  const pixels = new Uint8ClampedArray(4 * width * size);
  for (let y = 0; y < size; y++) {
    const latitude = 0.5 + Math.asin((2 * (y + 0.5)) / size - 1) / Math.PI;
    const row = clamp(latitude * height - 0.5, 0, height - 1.001);
    const above = 4 * width * Math.floor(row);
    const share = row % 1;
    for (let i = 0; i < 4 * width; i++) {
      pixels[4 * width * y + i] = source[above + i] * (1 - share) + source[above + 4 * width + i] * share;
    }
  }
  return { width, pixels };
}

const columnsBySize = new Map<number, Float32Array>();

/** For every pixel of the ball how far round the surface it lies, in turns: the half that faces us. */
function visibleColumns(size: number): Float32Array {
  const known = columnsBySize.get(size);
  if (known) return known;
  const radius = size / 2;
  const columns = new Float32Array(size * size);
  columnsBySize.set(size, columns);
  for (let y = 0; y < size; y++) {
    const half = Math.sqrt(1 - ((y + 0.5) / radius - 1) ** 2);
    for (let x = 0; x < size; x++) {
      const across = clamp(((x + 0.5) / radius - 1) / half, -1, 1);
      columns[y * size + x] = Math.asin(across) / (2 * Math.PI) + 0.25;
    }
  }
  return columns;
}

function drawFrame(
  { width, pixels }: LatitudeStrip,
  columns: Float32Array,
  turn: number,
  { size, shade }: SpinLook,
): HTMLCanvasElement {
  const frame = document.createElement('canvas');
  frame.width = frame.height = size;
  const pen = контекст2D(frame);
  const image = pen.createImageData(size, size);
  const { data } = image;
  for (let i = 0; i < columns.length; i++) {
    const column = ((columns[i] + turn) % 1) * width;
    const left = Math.floor(column);
    const share = column - left;
    const row = 4 * width * Math.floor(i / size);
    const a = row + 4 * left;
    const b = row + 4 * ((left + 1) % width);
    for (let channel = 0; channel < 3; channel++) {
      data[4 * i + channel] = pixels[a + channel] * (1 - share) + pixels[b + channel] * share;
    }
    data[4 * i + 3] = 255;
  }
  pen.putImageData(image, 0, 0);
  const radius = size / 2;
  pen.globalCompositeOperation = 'destination-in';
  pen.beginPath();
  pen.arc(radius, radius, radius, 0, 2 * Math.PI);
  pen.fill();
  pen.globalCompositeOperation = 'source-atop';
  pen.fillStyle = shade(pen, radius);
  pen.fillRect(0, 0, size, size);
  return frame;
}

function quality(): { readonly frames: number; readonly size: number } {
  return QUALITY[settings.spinQuality] ?? QUALITY.high;
}
