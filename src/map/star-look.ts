/** What all drawers of a star share: the colour of its class and the pace at which it turns. */
import { STAR_CLASS_COLOR_G } from '../rules/fleet';
import type { Star } from '../rules/state';

export const STAR_CLASS_COLOR = STAR_CLASS_COLOR_G;

/** Turns a second for a star whose own speed is 1. */
export const ТЕМП_ЗВЕЗДЫ = 0.22;

export function starTint(star: Pick<Star, 'visual'>): string {
  return STAR_CLASS_COLOR[star.visual?.tempCode ?? 'g'] ?? STAR_CLASS_COLOR.g;
}
