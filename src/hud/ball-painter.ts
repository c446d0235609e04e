/**
 * Paints the small turning stars and worlds of cards and panels: lit balls of the map's own engine where that can
 * draw, and flat pictures of the same surfaces elsewhere. Both answer whether there was anything to paint yet.
 */
import { _к3ПланетаВХолст, _к3СветилоВХолст, шарОбъёмом } from '../map/gpu/sphere-renders';
import { СВЕТ_В_ПОРТРЕТЕ, украситьШар } from '../map/planet-decor';
import { PLANET_FRAMES, planetSpinFrame } from '../map/planet-sprites';
import { контекст2D } from '../render3d';
import type { Star } from '../rules/state';
import { нарисоватьДискСветила } from './star-disc';

const LEAST_FRACTION = 0.01;

export function paintStarBall(canvas: HTMLCanvasElement, star: Star, seconds: number): boolean {
  if (шарОбъёмом() && _к3СветилоВХолст(canvas, star, seconds)) return true;
  const r = canvas.width / 2;
  return нарисоватьДискСветила(cleared(canvas), star.visual, r, r, r, seconds);
}

export function paintWorldBall(
  canvas: HTMLCanvasElement,
  kind: string,
  air: string | null,
  turns: number,
): boolean {
  if (шарОбъёмом() && _к3ПланетаВХолст(canvas, kind, turns, air)) return true;
  const position = turns * PLANET_FRAMES;
  const frame = Math.floor(position);
  const first = planetSpinFrame(kind, frame);
  if (!first) return false;
  const { width, height } = canvas;
  const pen = cleared(canvas);
  pen.drawImage(first, 0, 0, width, height);
  const next = planetSpinFrame(kind, frame + 1);
  if (next && position - frame > LEAST_FRACTION) {
    pen.globalAlpha = position - frame;
    pen.drawImage(next, 0, 0, width, height);
    pen.globalAlpha = 1;
  }
  украситьШар(pen, width / 2, height / 2, Math.min(width, height) / 2, СВЕТ_В_ПОРТРЕТЕ, air);
  return true;
}

function cleared(canvas: HTMLCanvasElement): CanvasRenderingContext2D {
  const pen = контекст2D(canvas);
  pen.clearRect(0, 0, canvas.width, canvas.height);
  return pen;
}
