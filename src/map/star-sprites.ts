/** Turning stars for 2D canvases. */
import { контекст2D } from '../render3d';
import { clamp, type StarVisual, отпуститьПоверхностьЗвезды } from '../rules/state';
import {
  buildSpinSet,
  followSpinQuality,
  frameOf,
  hasArrived,
  SPIN_FRAMES,
  SPIN_SIZE,
  starSpinFrames,
} from './spin-sets';
import { ТЕМП_ЗВЕЗДЫ } from './star-look';
import { датьПоверхностьЗвезды } from './surface-pictures';

/** Over a star's main flow a second one runs the other way, slower and faint. */
const ВСТРЕЧНЫЙ_ТЕМП = 0.3;
export const ВСТРЕЧНЫЙ_ВЕС = 0.14;

const ПРЕДЕЛ_НАБОРОВ_ЗВЁЗД = 20;

const USUAL_SPIN = 0.05;
const PROBE = { width: 64, height: 32 };

/** Codes in the order in which their sets were built. */
const _порядокНаборов: string[] = [];
/** How much brightness a picture has to spare for a glowing core. */
const _жарНабора = new Map<string, number>();

/** Nothing until the star's picture has arrived. The first call after that builds the set. */
export function starSpinFrame(code: string, i: number): HTMLCanvasElement | null {
  followSpinQuality();
  const ready = starSpinFrames.get(code);
  if (ready) return frameOf(ready, i);
  const picture = датьПоверхностьЗвезды(code);
  if (!hasArrived(picture)) return null;
  if (!_жарНабора.has(code)) _жарНабора.set(code, _посчитатьЖар(picture));
  const set = buildSpinSet(picture, {
    frames: SPIN_FRAMES,
    size: SPIN_SIZE,
    shade: (pen, radius) => starShade(pen, radius, долиЖара(code)),
  });
  starSpinFrames.set(code, set);
  _отметитьНаборЗвезды(code);
  отпуститьПоверхностьЗвезды(code);
  return frameOf(set, i);
}

export function долиЖара(код: string): number {
  return _жарНабора.get(код) ?? 1;
}

/** A picture that is bright already would burn out under a full glow. */
function _посчитатьЖар(тек: CanvasImageSource): number {
  try {
    const probe = document.createElement('canvas');
    Object.assign(probe, PROBE);
    const pen = контекст2D(probe);
    pen.drawImage(тек, 0, 0, PROBE.width, PROBE.height);
    const { data } = pen.getImageData(0, 0, PROBE.width, PROBE.height);
    let sum = 0;
    for (let i = 0; i < data.length; i += 4) {
      sum += 0.299 * data[i] + 0.587 * data[i + 1] + 0.114 * data[i + 2];
    }
    return clamp((252 - sum / (data.length / 4)) / 70, 0.3, 1);
  } catch {
    return 1;
  }
}

function _отметитьНаборЗвезды(code: string): void {
  const place = _порядокНаборов.indexOf(code);
  if (place >= 0) _порядокНаборов.splice(place, 1);
  _порядокНаборов.push(code);
  while (_порядокНаборов.length > ПРЕДЕЛ_НАБОРОВ_ЗВЁЗД) starSpinFrames.delete(_порядокНаборов.shift()!);
}

/** The place of the faint second flow in the star's frames, at a time in seconds. */
export function встречныйПоток(v: Partial<StarVisual> | null | undefined, t: number): number {
  const speed = (v?.spinSpeed || USUAL_SPIN) * ТЕМП_ЗВЕЗДЫ * ВСТРЕЧНЫЙ_ТЕМП;
  return -t * speed * SPIN_FRAMES + (v?.twinklePhase || 0) * 7;
}

/** Opacities for two frames, one over the other, that together always cover the same: no swelling in between. */
export function долиПерелива(доля: number, вес: number): { а1: number; а2: number } {
  const а1 = вес * (1 - доля);
  return { а1, а2: (вес - а1) / Math.max(0.001, 1 - а1) };
}

/** The core glows and the limb darkens, for a star has no night side. */
function starShade(pen: CanvasRenderingContext2D, radius: number, heat: number): CanvasGradient {
  const shade = pen.createRadialGradient(radius, radius, 0, radius, radius, radius);
  shade.addColorStop(0, `rgba(255,255,245,${(0.26 * heat).toFixed(3)})`);
  shade.addColorStop(0.32, `rgba(255,245,200,${(0.1 * heat).toFixed(3)})`);
  shade.addColorStop(0.75, 'rgba(255,255,255,0)');
  shade.addColorStop(1, 'rgba(60,12,0,0.38)');
  return shade;
}
