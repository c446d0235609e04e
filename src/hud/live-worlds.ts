/**
 * The star and the world that turn on the star card, and the world in the head of the colony panel. Each is a lit
 * ball of the map's own engine where that can draw, and a flat picture of the same surface elsewhere.
 */
import { _к3ПланетаВХолст, _к3СветилоВХолст, шарОбъёмом } from '../map/gpu/sphere-renders';
import { СВЕТ_В_ПОРТРЕТЕ, украситьШар, цветВоздуха } from '../map/planet-decor';
import { PLANET_FRAMES, planetSpinFrame, ТЕМП_ПОРТРЕТА } from '../map/planet-sprites';
import { контекст2D } from '../render3d';
import type { Star } from '../rules/state';
import { нарисоватьДискСветила } from './star-disc';

const LEAST_FRACTION = 0.01;

const heroStar = pictureLoop();
const heroPlanet = pictureLoop();
const colonyPlanet = pictureLoop();

export const stopHeroStar = heroStar.stop;
export const stopHeroPlanet = heroPlanet.stop;
export const stopColonyPlanet = colonyPlanet.stop;

export function animateHeroStar(star: Star): void {
  const canvas = document.querySelector<HTMLCanvasElement>('.st-hero-star3d canvas');
  heroStar.start(canvas, (surface, seconds) => paintStar(surface, star, seconds));
}

export function animateHeroPlanet(star: Star): void {
  const canvas = document.querySelector<HTMLCanvasElement>('.sthw-dot');
  heroPlanet.start(canvas, (surface, seconds) => paintWorld(surface, star, seconds));
}

export function animateColonyPlanet(star: Star): void {
  const canvas = document.querySelector<HTMLCanvasElement>('.colony-planet-cv');
  colonyPlanet.start(canvas, (surface, seconds) => paintWorld(surface, star, seconds));
}

function paintStar(canvas: HTMLCanvasElement, star: Star, seconds: number): void {
  if (шарОбъёмом() && _к3СветилоВХолст(canvas, star, seconds)) return;
  const pen = cleared(canvas);
  const r = canvas.width / 2;
  нарисоватьДискСветила(pen, star.visual, r, r, r, seconds);
}

function paintWorld(canvas: HTMLCanvasElement, star: Star, seconds: number): void {
  const kind = star.visual?.kind ?? 'rocky';
  const air = цветВоздуха(star);
  const turns = seconds * ТЕМП_ПОРТРЕТА;
  if (шарОбъёмом() && _к3ПланетаВХолст(canvas, kind, turns, air)) return;
  const { width, height } = canvas;
  const pen = cleared(canvas);
  const position = turns * PLANET_FRAMES;
  const frame = Math.floor(position);
  const first = planetSpinFrame(kind, frame);
  if (!first) return;
  pen.drawImage(first, 0, 0, width, height);
  const next = planetSpinFrame(kind, frame + 1);
  if (next && position - frame > LEAST_FRACTION) {
    pen.globalAlpha = position - frame;
    pen.drawImage(next, 0, 0, width, height);
    pen.globalAlpha = 1;
  }
  украситьШар(pen, width / 2, height / 2, Math.min(width, height) / 2, СВЕТ_В_ПОРТРЕТЕ, air);
}

function cleared(canvas: HTMLCanvasElement): CanvasRenderingContext2D {
  const pen = контекст2D(canvas);
  pen.clearRect(0, 0, canvas.width, canvas.height);
  return pen;
}

type PaintPicture = (canvas: HTMLCanvasElement, seconds: number) => void;

/** One picture of a kind at a time. It ends by itself when its canvas can't be seen any more. */
function pictureLoop() {
  let pending = 0;
  const stop = () => {
    cancelAnimationFrame(pending);
    pending = 0;
  };
  const start = (canvas: HTMLCanvasElement | null, paint: PaintPicture) => {
    stop();
    if (!canvas) return;
    const frame = () => {
      pending = 0;
      if (!canvas.isConnected || !canvas.offsetParent) return;
      paint(canvas, performance.now() / 1000);
      pending = requestAnimationFrame(frame);
    };
    frame();
  };
  return { start, stop };
}
