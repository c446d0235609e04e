/**
 * Brings the pictures of a panel's drawing to life: stations turn, worlds and stars spin, balls and station icons
 * whose models or surfaces come late are filled in, and a press on a ship or a station opens the viewer. Panels
 * only mark the elements. All ends with the drawing.
 */
import { BALLS_A_SECOND, isFrameDue } from '../client/frame-pace';
import { neighbours } from '../client/rooms';
import { isGameOutOfReach } from '../client/windows';
import { paintStarBall, paintWorldBall } from '../hud/ball-painter';
import { значокСтанции } from '../hud/model-icons';
import { markupText } from '../lang';
import { ТЕМП_ПОРТРЕТА } from '../map/planet-sprites';
import { контекст2D, модельСтанции } from '../render3d';
import type { RaceId } from '../rules/content';
import { getStar } from '../rules/state';
import { wirePresses } from './controls';

/** Milliseconds in which a station turns by one radian. */
const STATION_PACE = 1600;
const STATION_TILT = 0.45;
/** Worlds turn so slowly that a few of a long list a frame are enough, each in its turn. */
const BALLS_A_FRAME = 4;
const RETRIES = 20;
const RETRY_AFTER = 500;

type Paint = (canvas: HTMLCanvasElement, seconds: number) => boolean;

export function enliven(root: HTMLElement, signal: AbortSignal): void {
  навеситьОсмотрЗначков(root, signal);
  завестиЖивыеСтанции(root, signal);
  завестиЖивыеШары(root, signal);
}

function навеситьОсмотрЗначков(root: HTMLElement, signal: AbortSignal): void {
  wirePresses(root, signal, {
    'view-station': (starId) => neighbours.открытьОсмотрСтанции?.(starId),
    look(look) {
      const [hullId, colonizer] = look.split('|');
      neighbours.открытьОсмотрКорпуса?.(Number(hullId), colonizer === '1');
    },
  });
}

function завестиЖивыеСтанции(root: HTMLElement, signal: AbortSignal): void {
  const stations = marked<HTMLCanvasElement>(root, 'canvas[data-live-station]');
  if (!stations.length) return;
  eachFrame(signal, (now) => {
    for (const canvas of stations) {
      const model = модельСтанции(canvas.dataset.liveStation as RaceId);
      const frame = model.осмотр(now / STATION_PACE, STATION_TILT, 1);
      if (frame) drawOver(canvas, frame);
    }
  });
}

function завестиЖивыеШары(root: HTMLElement, signal: AbortSignal): void {
  нарисоватьСтатичныеШары(root, signal);
  const balls = marked<HTMLCanvasElement>(root, 'canvas[data-live-planet], canvas[data-live-star]');
  if (!balls.length) return;
  const inSight = watchSight(balls, signal);
  let next = 0;
  let paintedAt = 0;
  eachFrame(signal, (now) => {
    if (!isFrameDue(now, paintedAt, BALLS_A_SECOND) && !anyVeiled(inSight)) return;
    paintedAt = now;
    for (let painted = 0, looked = 0; looked < balls.length && painted < BALLS_A_FRAME; looked++) {
      const canvas = balls[next];
      next = (next + 1) % balls.length;
      if (!inSight.has(canvas)) continue;
      const paint = canvas.dataset.livePlanet ? paintTurningPlanet : _пНарисоватьСветило;
      paint(canvas, now / 1000);
      painted++;
    }
  });
}

/** Paints what is painted once, a few a frame, and asks again for a while for pictures that have not arrived. */
function нарисоватьСтатичныеШары(root: HTMLElement, signal: AbortSignal, попытка = 0): void {
  const waiting = marked(root, '[data-planet]:not([data-ready]), .station-slot:not([data-ready])');
  let next = 0;
  let missing = 0;
  eachFrame(signal, () => {
    for (const end = next + BALLS_A_FRAME; next < end && next < waiting.length; next++) {
      const place = waiting[next];
      const paint = place instanceof HTMLCanvasElement ? paintStillPlanet : fillSlot;
      if (paint(place as HTMLCanvasElement)) place.dataset.ready = '1';
      else missing++;
    }
    if (next < waiting.length) return true;
    if (missing && попытка < RETRIES) {
      const retry = setTimeout(() => нарисоватьСтатичныеШары(root, signal, попытка + 1), RETRY_AFTER);
      signal.addEventListener('abort', () => clearTimeout(retry), { once: true });
    }
    return false;
  });
}

/** Where in its turn this world is ahead of the others. */
function ownPhase({ dataset }: HTMLElement): number {
  return Number(dataset.phase) || 0;
}

function fillSlot(slot: HTMLElement): boolean {
  const icon = markupText(
    значокСтанции(slot.dataset.stationSlot || null, Number(slot.dataset.size) || undefined),
  );
  if (icon) slot.innerHTML = icon;
  return icon !== '';
}

function paintStillPlanet(canvas: HTMLCanvasElement): boolean {
  return _пНарисоватьПланету(canvas, ownPhase(canvas));
}

const paintTurningPlanet: Paint = (canvas, seconds) =>
  _пНарисоватьПланету(canvas, seconds * ТЕМП_ПОРТРЕТА + ownPhase(canvas));

/** At a share of its turn. False, and the placeholder left alone, while its surface is on the way. */
function _пНарисоватьПланету(canvas: HTMLCanvasElement, turns: number): boolean {
  const kind = canvas.dataset.livePlanet || canvas.dataset.planet || 'rocky';
  return unveil(canvas, paintWorldBall(canvas, kind, canvas.dataset.air || null, turns));
}

const _пНарисоватьСветило: Paint = (canvas, seconds) => {
  const star = getStar(canvas.dataset.star);
  return unveil(canvas, Boolean(star) && paintStarBall(canvas, star!, seconds));
};

/** The placeholder lies behind the canvas. */
function unveil(canvas: HTMLCanvasElement, isPainted: boolean): boolean {
  if (isPainted) canvas.style.background = 'none';
  return isPainted;
}

/** What has just come into view doesn't wait. */
function anyVeiled(balls: ReadonlySet<HTMLElement>): boolean {
  for (const { style } of balls) if (style.background !== 'none') return true;
  return false;
}

/** Which of the pictures are scrolled into view. */
function watchSight(balls: readonly HTMLElement[], signal: AbortSignal): ReadonlySet<HTMLElement> {
  const inSight = new Set<HTMLElement>();
  const watcher = new IntersectionObserver((changes) => {
    for (const { target, isIntersecting } of changes) {
      if (isIntersecting) inSight.add(target as HTMLElement);
      else inSight.delete(target as HTMLElement);
    }
  });
  for (const ball of balls) watcher.observe(ball);
  signal.addEventListener('abort', () => watcher.disconnect(), { once: true });
  return inSight;
}

/** Until the drawing ends, or `paint` answers false. */
function eachFrame(signal: AbortSignal, paint: (now: number) => unknown): void {
  const frame = (now: number) => {
    if (!signal.aborted && (isGameOutOfReach() || paint(now) !== false)) requestAnimationFrame(frame);
  };
  requestAnimationFrame(frame);
}

function marked<Kind extends HTMLElement = HTMLElement>(root: HTMLElement, selector: string): Kind[] {
  return [...root.querySelectorAll<Kind>(selector)];
}

/** At once: the frame is the model engine's own canvas, which its next picture overwrites. */
function drawOver(canvas: HTMLCanvasElement, frame: HTMLCanvasElement): void {
  const pen = контекст2D(canvas);
  pen.clearRect(0, 0, canvas.width, canvas.height);
  pen.drawImage(frame, 0, 0, canvas.width, canvas.height);
}
