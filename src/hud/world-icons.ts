/** Places for small turning stars and worlds. Whoever shows them has them painted; until then they hold a flat picture. */

import { путьКартинки } from '../client/picture-path';
import { html, type Markup } from '../lang';
import { цветВоздуха } from '../map/planet-decor';
import { clamp, mainWorldColors, STAR_TEMPS, type Star, starSurfaceCode } from '../rules/state';

const STAR_SIZE = 36;
const PLANET_SIZE = 24;
/** Pixels for each pixel shown, so that the pictures stay sharp on dense screens. */
const STAR_DENSITY = 2.5;
const PLANET_DENSITY = 2;
const BACKING_MIN = 48;
const BACKING_MAX = 128;

export function colonyStarIcon({ id, visual }: Star, size = STAR_SIZE): Markup {
  const side = backing(size * STAR_DENSITY);
  const letter = visual?.tempCode ?? 'g';
  const temp = STAR_TEMPS.find(({ code }) => code.toLowerCase() === letter) ?? STAR_TEMPS[4];
  const picture = путьКартинки(`stars/star-${letter}.png`);
  return html`<canvas class="colony-star-cv" width="${side}" height="${side}" style="width:${size}px;height:${size}px;color:${temp.color};background:url('${picture}') center/contain no-repeat" data-live-star="${starSurfaceCode(visual)}" data-star="${id}"></canvas>`;
}

/** One that is `живой` turns; the others are painted once. */
export function значокПланетыХолст(star: Star | undefined, size = PLANET_SIZE, живой = false): Markup {
  const side = backing(size * PLANET_DENSITY);
  const kind = star?.visual?.kind ?? 'rocky';
  const [main, dark, bright] = mainWorldColors(star);
  const mark = живой ? html`data-live-planet="${kind}"` : html`data-planet="${kind}"`;
  return html`<canvas class="planet-cv" width="${side}" height="${side}" style="width:${size}px;height:${size}px;background:radial-gradient(circle at 34% 28%,${bright} 0%,${main} 42%,${dark} 80%,#05070f 100%)" ${mark} data-air="${цветВоздуха(star)}" data-phase="${phaseOf(star?.id ?? '')}"></canvas>`;
}

function backing(pixels: number): number {
  return clamp(Math.round(pixels), BACKING_MIN, BACKING_MAX);
}

/** Where in its turn a world starts, so that those of a list don't turn like one ball. */
function phaseOf(starId: string): string {
  let phase = 0;
  for (let i = 0; i < starId.length; i++) phase = (phase * 31 + starId.charCodeAt(i)) & 0xffff;
  return (phase / 0xffff).toFixed(3);
}
