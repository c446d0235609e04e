/**
 * Turning stars and worlds for 2D canvases: a set of frames made from a surface picture, each showing the ball turned
 * a little further. Most devices show none of them, so that each is drawn when it is first asked for.
 */
import { контекст2D } from '../render3d';
import { settings } from '../rules/state';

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

/** How many frames a star has for a full turn, and how large they are. */
const QUALITY = {
  low: { frames: 12, size: 112 },
  mid: { frames: 24, size: 160 },
  high: { frames: 48, size: 192 },
} as const;

/** A full turn of the surface in diameters of the ball, so that a pixel of one is about a pixel of the other. */
const AROUND = Math.PI;
/** Into so many slices of equal longitude the half in view is cut: each bends less than a pixel can show. */
const SLICES = 48;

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
  const half = document.createElement('canvas');
  half.width = half.height = look.size;
  return {
    frames: Array.from({ length: look.frames }),
    draw: (frame) => {
      drawVisibleHalf(strip, half, frame / look.frames);
      return drawBall(half, look);
    },
  };
}

/**
 * The surface once and a half around, so that each half of it lies in one piece. It has one row for every row of the
 * ball, which shows its latitudes closer together toward the poles than the flat picture has them.
 */
function лентаПоШироте(тек: HTMLImageElement, size: number): HTMLCanvasElement {
  const around = Math.round(size * AROUND);
  const flat = document.createElement('canvas');
  flat.width = Math.ceil(1.5 * around);
  flat.height = Math.round(around / 2);
  const flatPen = контекст2D(flat);
  flatPen.imageSmoothingQuality = 'high';
  for (const x of [0, around]) flatPen.drawImage(тек, x, 0, around, flat.height);

  const strip = document.createElement('canvas');
  strip.width = flat.width;
  strip.height = size;
  const pen = контекст2D(strip);
  const latitude = (y: number) => flat.height * angleShare(y, size);
  for (let y = 0; y < size; y++) {
    const top = latitude(y);
    pen.drawImage(flat, 0, top, flat.width, latitude(y + 1) - top, 0, y, flat.width, 1);
  }
  return strip;
}

/** As wide in every latitude as the ball is at its equator. */
function drawVisibleHalf(strip: HTMLCanvasElement, half: HTMLCanvasElement, turn: number): void {
  const size = half.width;
  const around = size * AROUND;
  const pen = контекст2D(half);
  const longitude = (x: number) => around * (turn + angleShare(x, size) / 2);
  let left = 0;
  for (let i = 1; i <= SLICES; i++) {
    const right = Math.round((size * (1 - Math.cos((Math.PI * i) / SLICES))) / 2);
    if (right === left) continue;
    const from = longitude(left);
    pen.drawImage(strip, from, 0, longitude(right) - from, size, left, 0, right - left, size);
    left = right;
  }
}

/** Where a place across a ball's disc lies on the half turn that is in view, from 0 to 1. */
function angleShare(place: number, size: number): number {
  return 0.5 + Math.asin((2 * place) / size - 1) / Math.PI;
}

function drawBall(half: HTMLCanvasElement, { size, shade }: SpinLook): HTMLCanvasElement {
  const frame = document.createElement('canvas');
  frame.width = frame.height = size;
  const pen = контекст2D(frame);
  const radius = size / 2;
  for (let y = 0; y < size; y++) {
    // A little too wide: the disc is cut out below.
    const reach = 1 + radius * Math.sqrt(1 - ((y + 0.5) / radius - 1) ** 2);
    pen.drawImage(half, 0, y, size, 1, radius - reach, y, 2 * reach, 1);
  }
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
