/** A race's dreadnought on its card: the player turns it by dragging, and it fires the race's own weapon. */

import { neighbours } from '../../client/rooms';
import { whenResized } from '../../client/when-resized';
import type { ModelHandle } from '../../render3d';
import { модельКорпуса, уголНосаВОсмотре } from '../../render3d';
import { clamp, settings } from '../../rules/state';

interface FlagshipView {
  readonly handle: ModelHandle;
  угол: number;
  наклон: number;
}

/** What a canvas remembers of its ship, for as long as the canvas exists. */
interface FlagshipCanvas extends HTMLCanvasElement {
  _уголФлагмана?: number;
  _наклонФлагмана?: number;
  _флагманНарисован?: boolean;
  _флагман?: FlagshipView;
}

const DREADNOUGHT = 7;
const START_ANGLE = 0.75;
/** Steep enough that tall hulls show their decks, not their sides. */
export const ФЛАГМАН_НАКЛОН = 0.95;
const TURN_PER_PIXEL = 0.012;
const TILT_PER_PIXEL = 0.006;
const TILT_MIN = 0.1;
const TILT_MAX = 1.35;
const FRAME_SIDE = 320;
const DRAWN_SIDE = 1.35;
const MAX_DENSITY = 2;

/** The model file may still be arriving, and nothing else redraws a card that nobody touches. */
const CATCH_UP_MS = 120;
const CATCH_UP_ROUNDS = 41;
/** After a crash a browser gives pictures back at once, and what draws ships up to a minute later. */
const ROUNDS_AFTER_CRASH = 500;

const SHOT_INTERVAL = 620;
const SHOT_LIFE = 1600;
const NOSE_OFFSET = 0.3;
const SIDE_SPREAD = 5;
const FLIGHT_MIN = 46;
const FLIGHT_MAX = 260;

const _выстрелыКарточки = new WeakMap<HTMLElement, ReturnType<typeof setInterval>>();

export function крутитьФлагман(cv: FlagshipCanvas | null, raceId: string): void {
  if (!cv) return;
  const handle = модельКорпуса(raceId as Parameters<typeof модельКорпуса>[0], DREADNOUGHT);
  if (!handle?.осмотр) return;
  const sameRace = cv.dataset.раса === raceId;
  cv.dataset.раса = raceId;
  cv._флагман = {
    handle,
    угол: (sameRace ? cv._уголФлагмана : undefined) ?? START_ANGLE,
    наклон: (sameRace ? cv._наклонФлагмана : undefined) ?? ФЛАГМАН_НАКЛОН,
  };
  if (!cv.dataset.тянется) letTurn(cv);
  drawOnceLoaded(cv, CATCH_UP_ROUNDS);
}

function drawOnceLoaded(cv: FlagshipCanvas, most: number): void {
  if (drawFlagship(cv)) return;
  let rounds = 0;
  const catchUp = setInterval(() => {
    // A card that was left is drawn anew when it is shown again.
    const enough = cv.clientWidth ? most : CATCH_UP_ROUNDS;
    const isDone = drawFlagship(cv) || ++rounds >= enough || !cv.isConnected;
    if (isDone) clearInterval(catchUp);
  }, CATCH_UP_MS);
}

export function пуститьВыстрелы(ящик: HTMLElement | null): void {
  if (!ящик) return;
  clearInterval(_выстрелыКарточки.get(ящик));
  _выстрелыКарточки.delete(ящик);
  if (settings.reduceMotion || !ящик.dataset.вид) return;
  fireShot(ящик);
  const timer = setInterval(() => {
    // It has a width as long as its screen is shown, which draws a new one when it is opened again.
    if (ящик.clientWidth) return fireShot(ящик);
    clearInterval(timer);
    _выстрелыКарточки.delete(ящик);
  }, SHOT_INTERVAL);
  _выстрелыКарточки.set(ящик, timer);
}

/** Answers whether the ship is to be seen now. */
function drawFlagship(cv: FlagshipCanvas): boolean {
  const view = cv._флагман;
  const pen = cv.getContext('2d');
  if (!view || !pen || !cv.isConnected) return false;
  fitToScreen(cv);
  const frame = inspectionFrame(view, Math.max(FRAME_SIDE, cv.height * DRAWN_SIDE));
  pen.clearRect(0, 0, cv.width, cv.height);
  if (frame?.width) {
    const side = cv.height * DRAWN_SIDE;
    pen.drawImage(frame, (cv.width - side) / 2, (cv.height - side) / 2, side, side);
    cv._флагманНарисован = true;
  }
  cv._уголФлагмана = view.угол;
  cv._наклонФлагмана = view.наклон;
  return Boolean(frame?.width && cv.clientWidth);
}

/** As many pixels as the card shows, so that the ship stays sharp on a large card and a dense screen. */
function fitToScreen(cv: HTMLCanvasElement): void {
  const density = Math.min(MAX_DENSITY, devicePixelRatio || 1);
  const width = Math.round(cv.clientWidth * density);
  const height = Math.round(cv.clientHeight * density);
  if (!width || !height || (cv.width === width && cv.height === height)) return;
  cv.width = width;
  cv.height = height;
}

function inspectionFrame({ handle, угол, наклон }: FlagshipView, side: number): HTMLCanvasElement | null {
  try {
    return handle.осмотр(угол, наклон, 1, Math.round(side));
  } catch {
    return null;
  }
}

/** The handlers act on the canvas's present ship, so they outlive a change of race. */
function letTurn(cv: FlagshipCanvas): void {
  cv.dataset.тянется = '1';
  whenResized(cv, () => drawFlagship(cv));
  cv.oncontextrestored = () => {
    if (cv.clientWidth) drawOnceLoaded(cv, ROUNDS_AFTER_CRASH);
  };
  let from: { x: number; y: number } | null = null;
  cv.addEventListener('pointerdown', (event) => {
    from = { x: event.clientX, y: event.clientY };
    cv.classList.add('held');
    cv.parentElement?.classList.add('тронут');
    try {
      cv.setPointerCapture(event.pointerId);
    } catch {}
  });
  cv.addEventListener('pointermove', (event) => {
    const view = cv._флагман;
    if (!from || !view) return;
    view.угол += (event.clientX - from.x) * TURN_PER_PIXEL;
    const tilt = view.наклон + (event.clientY - from.y) * TILT_PER_PIXEL;
    view.наклон = clamp(tilt, TILT_MIN, TILT_MAX);
    from = { x: event.clientX, y: event.clientY };
    drawFlagship(cv);
    event.preventDefault();
  });
  for (const end of ['pointerup', 'pointercancel', 'pointerleave']) {
    cv.addEventListener(end, () => {
      from = null;
      cv.classList.remove('held');
    });
  }
}

/** The shot leaves the nose, wherever the player has turned it. */
function fireShot(box: HTMLElement): void {
  const cv = box.querySelector<FlagshipCanvas>('canvas');
  const { clientWidth: width, clientHeight: height } = box;
  if (!cv?._флагманНарисован || !width || !height || !neighbours.собратьСнаряд) return;
  const direction = noseDirection(cv._флагман);
  const turn = (direction * Math.PI) / 180;
  const dx = Math.cos(turn);
  const dy = Math.sin(turn);
  const forward = NOSE_OFFSET * Math.min(cv.clientWidth, cv.clientHeight);
  const aside = (Math.random() * 2 - 1) * SIDE_SPREAD;
  const x = cv.offsetLeft + cv.clientWidth / 2 + dx * forward - dy * aside;
  const y = cv.offsetTop + cv.clientHeight / 2 + dy * forward + dx * aside;

  const path = Math.min(wayToEdge(x, dx, width), wayToEdge(y, dy, height)) - 4;
  const flight = Math.round(clamp(path, FLIGHT_MIN, FLIGHT_MAX));
  const wrap = document.createElement('div');
  wrap.className = 'battle-shot-wrap rd-shot-wrap';
  wrap.style.left = `${Math.round(x)}px`;
  wrap.style.top = `${Math.round(y)}px`;
  wrap.style.transform = `rotate(${direction.toFixed(1)}deg)`;
  wrap.append(neighbours.собратьСнаряд(box.dataset.вид ?? '', box.dataset.цвет || 'var(--gold)', flight));
  box.append(wrap);
  setTimeout(() => wrap.remove(), SHOT_LIFE);
}

function noseDirection(view: FlagshipView | undefined): number {
  if (!view) return 0;
  const { handle, угол, наклон } = view;
  return handle.уголНоса?.(угол, наклон) ?? уголНосаВОсмотре(угол, наклон);
}

function wayToEdge(place: number, step: number, length: number): number {
  if (Math.abs(step) <= 0.001) return Number.POSITIVE_INFINITY;
  return step > 0 ? (length - place) / step : -place / step;
}
