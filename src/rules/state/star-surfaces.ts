/**
 * The drawn size of a star and which surface picture it shows. They live with the rules because a supernova's
 * reach follows from the glow, and a server must find the same numbers as every client.
 */
import type { StarVisual } from './party-records';

export const STAR_DRAW_BASE = 3;
export const STAR_DRAW_SPREAD = 1;
export const STAR_SPRITE_K = 2.6;
const USUAL_RADIUS = 9;

/** Surface codes by class letter and luminosity; giants and subgiants share "III". */
export const STAR_SURFACE_SETS: Readonly<Record<string, readonly string[]>> = {
  'o:V': ['o'],
  'o:III': ['violet', 'o'],
  'b:V': ['b'],
  'b:III': ['o', 'violet'],
  'a:V': ['a', 'ice'],
  'a:III': ['ice', 'a'],
  'f:V': ['f', 'a'],
  'f:III': ['flare', 'f'],
  'g:V': ['g', 'f'],
  'g:III': ['flare', 'g'],
  'k:V': ['k'],
  'k:III': ['lava', 'flare'],
  'm:V': ['m', 'deep'],
  'm:III': ['lava', 'deep'],
};

export const STAR_SURFACE_CODES: readonly string[] = [
  'o',
  'violet',
  'b',
  'a',
  'ice',
  'f',
  'flare',
  'g',
  'k',
  'lava',
  'm',
  'deep',
];

/** Fewer would evict pictures of a crowded view before their rotation frames are built. */
export const ПРЕДЕЛ_РАЗВЁРТОК = 12;

/** Loaded surface pictures by code; nothing once released. The map loads them. */
export const starSurfaces: Record<string, CanvasImageSource | null> = {};

/** Keys of loaded star ("зв:") and planet ("пл:") surfaces, the oldest first. */
export const _порядокРазвёрток: string[] = [];

export function starDrawRadius(visual: Pick<StarVisual, 'radius'> | null | undefined): number {
  return Math.round(STAR_DRAW_BASE + (visual?.radius || USUAL_RADIUS) * STAR_DRAW_SPREAD);
}

/** The visible radius of the glow. */
export function starSpriteRadius(visual: Pick<StarVisual, 'radius'> | null | undefined): number {
  return starDrawRadius(visual) * STAR_SPRITE_K;
}

export function starSurfaceVariants(letter: string | null | undefined, luminosity?: string | null): number {
  return surfaceSet(letter, luminosity).length || 1;
}

/** The surface picture a star shows. */
export function starSurfaceCode(visual: Partial<StarVisual> | null | undefined): string {
  const set = surfaceSet(visual?.tempCode, visual?.lum);
  const place = Math.floor((visual?.surfaceRoll ?? 0) * set.length);
  return set[Math.max(0, Math.min(set.length - 1, place))];
}

/** Releases a star's surface picture. Its key leaves the order too, unless the limit has taken it already. */
export function отпуститьПоверхностьЗвезды(code: string, fromLimit = false): void {
  starSurfaces[code] = null;
  if (!fromLimit) _забытьРазвёртку(`зв:${code}`);
}

export function _забытьРазвёртку(key: string): void {
  const place = _порядокРазвёрток.indexOf(key);
  if (place >= 0) _порядокРазвёрток.splice(place, 1);
}

export function surfaceGroup(luminosity: string | null | undefined): 'III' | 'V' {
  return luminosity === 'III' || luminosity === 'IV' ? 'III' : 'V';
}

function surfaceSet(letter: string | null | undefined, luminosity?: string | null): readonly string[] {
  const code = letter || 'g';
  return (
    STAR_SURFACE_SETS[`${code}:${surfaceGroup(luminosity)}`] ??
    STAR_SURFACE_SETS[`${code}:V`] ??
    STAR_SURFACE_SETS['g:V']
  );
}
