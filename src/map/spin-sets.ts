/**
 * Turning stars and worlds for 2D canvases: a set of frames made once from a surface picture, each showing the
 * ball turned a little further.
 */
import { контекст2D } from '../render3d';
import { clamp, settings } from '../rules/state';

export type SpinSet = readonly HTMLCanvasElement[];

export interface SpinLook {
  readonly frames: number;
  readonly size: number;
  /** Under the picture, so that thin gaps between its columns never let the page show through. */
  readonly base: string;
  /** Light and shade over the whole ball. */
  readonly shade: (pen: CanvasRenderingContext2D, radius: number) => CanvasGradient;
}

/** How many frames a star has for a full turn, and how large they are. */
const QUALITY = {
  low: { frames: 12, size: 112 },
  mid: { frames: 24, size: 160 },
  high: { frames: 48, size: 192 },
} as const;

/** Neighbouring rows and columns overlap, or seams would show. */
const ROW_HEIGHT = 1.2;
const COLUMN_WIDTH = 1.5;

export let SPIN_FRAMES: number = QUALITY.high.frames;
export let SPIN_SIZE: number = QUALITY.high.size;

/** By surface code. */
export const starSpinFrames = new Map<string, SpinSet>();
/** By world kind. */
export const planetSpinFrames = new Map<string, SpinSet>();

export function spinFrameCount(): number {
  return quality().frames;
}

export function spinSizeByQuality(): number {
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
export function frameOf(set: SpinSet, i: number): HTMLCanvasElement {
  return set[((i % set.length) + set.length) % set.length];
}

export function hasArrived(picture: HTMLImageElement): boolean {
  return picture.complete && picture.naturalWidth > 0;
}

export function buildSpinSet(picture: HTMLImageElement, look: SpinLook): SpinSet {
  const strip = лентаПоШироте(picture);
  return Array.from({ length: look.frames }, (_, frame) => buildFrame(strip, frame / look.frames, look));
}

/**
 * The picture with its rows spread as a ball shows its latitudes, twice side by side, so that a view which
 * begins near the right edge runs on without a seam.
 */
export function лентаПоШироте(тек: HTMLImageElement): HTMLCanvasElement {
  const width = тек.naturalWidth;
  const height = тек.naturalHeight;
  const strip = document.createElement('canvas');
  strip.width = 2 * width;
  strip.height = height;
  const pen = контекст2D(strip);
  for (let y = 0; y < height; y++) {
    const latitude = 0.5 + Math.asin(clamp((2 * (y + 0.5)) / height - 1, -1, 1)) / Math.PI;
    const row = clamp(latitude * height - 0.5, 0, height - 1);
    pen.drawImage(тек, 0, row, width, ROW_HEIGHT, 0, y, width, ROW_HEIGHT);
    pen.drawImage(тек, 0, row, width, ROW_HEIGHT, width, y, width, ROW_HEIGHT);
  }
  return strip;
}

function buildFrame(
  strip: HTMLCanvasElement,
  turn: number,
  { size, base, shade }: SpinLook,
): HTMLCanvasElement {
  const frame = document.createElement('canvas');
  frame.width = frame.height = size;
  const pen = контекст2D(frame);
  const radius = size / 2;
  pen.save();
  pen.beginPath();
  pen.arc(radius, radius, radius, 0, 2 * Math.PI);
  pen.clip();
  pen.fillStyle = base;
  pen.fillRect(0, 0, size, size);
  for (let x = 0; x < size; x++) drawColumn(pen, strip, x, radius, turn);
  pen.restore();
  pen.globalCompositeOperation = 'source-atop';
  pen.fillStyle = shade(pen, radius);
  pen.fillRect(0, 0, size, size);
  return frame;
}

/** The side turned to us shows half of the picture's width; toward the edge fewer latitudes fit into a column. */
function drawColumn(
  pen: CanvasRenderingContext2D,
  strip: HTMLCanvasElement,
  x: number,
  radius: number,
  turn: number,
): void {
  const across = (x - radius + 0.5) / radius;
  const longitude = Math.asin(across) / Math.PI + 0.5;
  const u = (longitude / 2 + turn) % 1;
  const half = Math.sqrt(1 - across ** 2);
  const height = Math.max(1, strip.height * half);
  pen.drawImage(
    strip,
    (u * strip.width) / 2,
    (strip.height - height) / 2,
    COLUMN_WIDTH,
    height,
    x - 0.25,
    radius - half * radius - 0.5,
    COLUMN_WIDTH,
    2 * half * radius + 1,
  );
}

function quality(): { readonly frames: number; readonly size: number } {
  return QUALITY[settings.spinQuality] ?? QUALITY.high;
}
