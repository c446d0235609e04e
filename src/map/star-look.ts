/** What all drawers of a star share: the colour of its class and the pace at which it turns. */
import type { Star } from '../rules/state';

export const STAR_CLASS_COLOR: Readonly<Record<string, string>> = {
  o: '#bcd8ff',
  b: '#cfe3ff',
  a: '#eef3ff',
  f: '#fff6e0',
  g: '#ffd97a',
  k: '#ffab5e',
  m: '#ff7a52',
};

/** Turns a second for a star whose own speed is 1. */
export const ТЕМП_ЗВЕЗДЫ = 0.22;

export function starTint(star: Pick<Star, 'visual'>): string {
  return STAR_CLASS_COLOR[star.visual?.tempCode ?? 'g'] ?? STAR_CLASS_COLOR.g;
}
