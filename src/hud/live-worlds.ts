/** The star and the world that turn on the star card. */
import { BALLS_A_SECOND, isFrameDue } from '../client/frame-pace';
import { isGameOutOfReach } from '../client/windows';
import { цветВоздуха } from '../map/planet-decor';
import { ТЕМП_ПОРТРЕТА } from '../map/planet-sprites';
import type { Star } from '../rules/state';
import { paintStarBall, paintWorldBall } from './ball-painter';

const heroStar = pictureLoop();
const heroPlanet = pictureLoop();

export const stopHeroStar = heroStar.stop;
export const stopHeroPlanet = heroPlanet.stop;

export function animateHeroStar(star: Star): void {
  const canvas = document.querySelector<HTMLCanvasElement>('.st-hero-star3d canvas');
  heroStar.start(canvas, (surface, seconds) => paintStarBall(surface, star, seconds));
}

export function animateHeroPlanet(star: Star): void {
  const canvas = document.querySelector<HTMLCanvasElement>('.sthw-dot');
  const kind = star.visual?.kind ?? 'rocky';
  const air = цветВоздуха(star);
  heroPlanet.start(canvas, (surface, seconds) => paintWorldBall(surface, kind, air, seconds * ТЕМП_ПОРТРЕТА));
}

type PaintPicture = (canvas: HTMLCanvasElement, seconds: number) => unknown;

/** One picture of a kind at a time. It ends by itself when its canvas can't be seen any more. */
function pictureLoop() {
  let pending = 0;
  let paintedAt = 0;
  const stop = () => {
    cancelAnimationFrame(pending);
    pending = 0;
  };
  const start = (canvas: HTMLCanvasElement | null, paint: PaintPicture) => {
    stop();
    if (!canvas) return;
    const frame = (now: number) => {
      pending = 0;
      if (!canvas.isConnected) return;
      // Asking whether it is laid out costs a layout, which a battle above must not pay for in every frame.
      if (!isGameOutOfReach()) {
        if (!canvas.offsetParent) return;
        if (isFrameDue(now, paintedAt, BALLS_A_SECOND)) {
          paintedAt = now;
          paint(canvas, now / 1000);
        }
      }
      pending = requestAnimationFrame(frame);
    };
    paintedAt = 0;
    frame(performance.now());
  };
  return { start, stop };
}
