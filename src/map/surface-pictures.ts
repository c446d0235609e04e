/**
 * The pictures from which turning stars and worlds are made. They are heavy: each is loaded when it is needed and
 * let go as soon as its frames exist, and never more than a dozen are held.
 */
import { fetchAnew } from '../client/fetched-files';
import { путьКартинки } from '../client/picture-path';
import {
  _забытьРазвёртку,
  _порядокРазвёрток,
  G,
  starSurfaceCode,
  starSurfaces,
  ПРЕДЕЛ_РАЗВЁРТОК,
  отпуститьПоверхностьЗвезды,
} from '../rules/state';
import { _к3Текстура } from './gpu/map-textures';
import { шарОбъёмом } from './gpu/sphere-renders';
import { planetSpinFrame } from './planet-sprites';
import { starSpinFrame } from './star-sprites';

const STAR_KEY = 'зв:';
const PLANET_KEY = 'пл:';
/** A picture that a lost link has swallowed is asked for again, but not on every frame. */
const AGAIN_AFTER = 10_000;

/** Loaded surface pictures of worlds by kind; nothing once released. */
export const planetSurfaces: Record<string, HTMLImageElement | null> = {};

export function датьПоверхностьЗвезды(code: string): HTMLImageElement {
  const held = starSurfaces as Record<string, HTMLImageElement | null>;
  held[code] ??= loadSurface(held, code, `stars/surface/${code}.jpg`, () => {
    if (starSpinFrame(code, 0)) отпуститьПоверхностьЗвезды(code);
  });
  _отметитьРазвёртку(STAR_KEY + code);
  return held[code];
}

export function датьПоверхностьПланеты(code: string): HTMLImageElement {
  planetSurfaces[code] ??= loadSurface(planetSurfaces, code, `planets/${code}.jpg`, () => {
    if (planetSpinFrame(code, 0)) отпуститьПоверхностьПланеты(code);
  });
  _отметитьРазвёртку(PLANET_KEY + code);
  return planetSurfaces[code];
}

/** Its key leaves the order too, unless the limit has taken it already. */
export function отпуститьПоверхностьПланеты(code: string, изПотолка = false): void {
  planetSurfaces[code] = null;
  if (!изПотолка) _забытьРазвёртку(PLANET_KEY + code);
}

/** Marks a picture as the one asked for last, and lets the oldest beyond the limit go. */
function _отметитьРазвёртку(key: string): void {
  _забытьРазвёртку(key);
  _порядокРазвёрток.push(key);
  while (_порядокРазвёрток.length > ПРЕДЕЛ_РАЗВЁРТОК) {
    const oldest = _порядокРазвёрток.shift()!;
    const code = oldest.slice(STAR_KEY.length);
    if (oldest.startsWith(STAR_KEY)) отпуститьПоверхностьЗвезды(code, true);
    else отпуститьПоверхностьПланеты(code, true);
  }
}

/** Asks for the stars of the party's galaxy. */
export function прогретьПоверхности(игра = G): void {
  const codes = new Set(игра?.galaxy?.stars.map((star) => starSurfaceCode(star.visual)));
  for (const code of codes) warmStar(code);
}

/** Asks for a surface in the form in which this device will show it. */
export function warmStar(code: string): void {
  if (шарОбъёмом()) _к3Текстура(`stars/surface/${code}.jpg`);
  else starSpinFrame(code, 0);
}

export function warmWorld(kind: string): void {
  if (шарОбъёмом()) _к3Текстура(`planets/${kind}.jpg`);
  else planetSpinFrame(kind, 0);
}

/**
 * The frames are made on arrival: with a dozen kinds in view the limit could otherwise push every picture out
 * again before anybody asked for its frames.
 */
function loadSurface(
  held: Record<string, HTMLImageElement | null>,
  code: string,
  path: string,
  arrived: () => void,
): HTMLImageElement {
  const picture = new Image();
  const onLoad = () => {
    held[code] = picture;
    try {
      arrived();
    } catch {
      // Whoever asks next tries again.
    }
  };
  const forget = () => {
    if (held[code] === picture) held[code] = null;
  };
  picture.addEventListener('load', onLoad, { once: true });
  const onError = () => {
    setTimeout(forget, AGAIN_AFTER);
    void fetchAnew(picture.src);
  };
  picture.addEventListener('error', onError, { once: true });
  picture.src = путьКартинки(path);
  return picture;
}
