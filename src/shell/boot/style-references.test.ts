/*
 * Checks how addresses in a style sheet are rewritten: a fresh copy wins, other relative paths get
 * the folder, and absolute, data, blob and fragment references stay as written.
 */
import { expect, it } from 'vitest';
import { переписатьАдресаВСтиле } from './style-references';

/**
 * Keyed by the bare path, so `menu-bg.jpg?v=2#top` finds it too.
 */
const FRESH = { 'menu-bg.jpg': 'blob:fresh' };

it.each([
  ['url(menu-bg.jpg)', 'url(blob:fresh)'],
  ['url("menu-bg.jpg?v=2#top")', 'url("blob:fresh")'],
  ["url( 'fonts/letters.woff2' )", "url( 'https://localhost/game/fonts/letters.woff2' )"],
  ['url("data:image/svg+xml,<i fill=\'url(#a)\'/>")', 'url("data:image/svg+xml,<i fill=\'url(#a)\'/>")'],
  ['url(/icons/a.png) url(#glow) url(blob:x)', 'url(/icons/a.png) url(#glow) url(blob:x)'],
])('points %s to %s', (written, expected) => {
  expect(переписатьАдресаВСтиле(written, FRESH, 'https://localhost/game/')).toBe(expected);
});
