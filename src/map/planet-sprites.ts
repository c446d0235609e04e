/** Turning worlds for 2D canvases, lit from one side. */

import {
  buildSpinSet,
  followSpinQuality,
  frameOf,
  hasArrived,
  planetSpinFrames,
  spinFrameCount,
} from './spin-sets';
import { датьПоверхностьПланеты, отпуститьПоверхностьПланеты } from './surface-pictures';

export const PLANET_SIZE = 128;
/** Turns a second of the large world on a card. */
export const ТЕМП_ПОРТРЕТА = 0.018;

/** Worlds are shown small, so that they need fewer frames than stars. */
const FRAME_SHARE = 0.67;
const FEWEST_FRAMES = 8;

export let PLANET_FRAMES = 32;

/** Nothing until the kind's picture has arrived. The first call after that builds the set. */
export function planetSpinFrame(code: string, i: number): HTMLCanvasElement | null {
  PLANET_FRAMES = Math.max(FEWEST_FRAMES, Math.round(FRAME_SHARE * spinFrameCount()));
  followSpinQuality();
  const ready = planetSpinFrames.get(code);
  if (ready) return frameOf(ready, i);
  const picture = датьПоверхностьПланеты(code);
  if (!hasArrived(picture)) return null;
  const set = buildSpinSet(picture, {
    frames: PLANET_FRAMES,
    size: PLANET_SIZE,
    shade: planetShade,
  });
  planetSpinFrames.set(code, set);
  отпуститьПоверхностьПланеты(code);
  return frameOf(set, i);
}

function planetShade(pen: CanvasRenderingContext2D, radius: number): CanvasGradient {
  const shade = pen.createRadialGradient(
    0.62 * radius,
    0.55 * radius,
    0.1 * radius,
    radius,
    radius,
    1.15 * radius,
  );
  shade.addColorStop(0, 'rgba(255,250,235,0.30)');
  shade.addColorStop(0.45, 'rgba(255,255,255,0)');
  shade.addColorStop(1, 'rgba(0,2,8,0.72)');
  return shade;
}
