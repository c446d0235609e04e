/** The world that fills a corner of the flat fleet view, where no GPU can draw it: a few sets of turning frames. */
import { buildSpinSet, frameOf, hasArrived, type SpinSet } from '../map/spin-sets';
import { датьПоверхностьПланеты } from '../map/surface-pictures';

export interface PlanetFrames {
  readonly кадр: HTMLCanvasElement;
  readonly след: HTMLCanvasElement;
  /** The share of the way from one to the next. */
  readonly смесь: number;
}

const КАДРОВ_ПЛАНЕТЫ = 16;
const КАДРОВ_ПЛАНЕТЫ_ПАМЯТЬ = 2;
const SMALL = 256;
const LARGE = 512;
const SMALL_UP_TO = 320;

/** From the least to the most recently used. */
const sets = new Map<string, SpinSet>();

/** Nothing while the surface picture is on the way. */
export function планетаКадрДва(kind: string, side: number, turn: number): PlanetFrames | null {
  const set = крупнаяПланетаНабор(kind, side);
  if (!set) return null;
  const exact = (((turn % 1) + 1) % 1) * set.frames.length;
  const frame = Math.floor(exact);
  return { кадр: frameOf(set, frame), след: frameOf(set, frame + 1), смесь: exact - frame };
}

function крупнаяПланетаНабор(kind: string, side: number): SpinSet | null {
  const size = side > SMALL_UP_TO ? LARGE : SMALL;
  const key = `${kind}|${size}`;
  let set = sets.get(key);
  if (!set) {
    const picture = датьПоверхностьПланеты(kind);
    if (!hasArrived(picture)) return null;
    set = buildSpinSet(picture, { frames: КАДРОВ_ПЛАНЕТЫ, size, shade });
  }
  sets.delete(key);
  sets.set(key, set);
  if (sets.size > КАДРОВ_ПЛАНЕТЫ_ПАМЯТЬ) forgetOldest();
  return set;
}

/** A canvas gives its memory back at once only when it is made small. */
function forgetOldest(): void {
  const [key, { frames }] = sets.entries().next().value!;
  for (const frame of frames) if (frame) frame.width = frame.height = 1;
  sets.delete(key);
}

function shade(pen: CanvasRenderingContext2D, r: number): CanvasGradient {
  const light = pen.createRadialGradient(0.62 * r, 0.55 * r, 0.1 * r, r, r, 1.25 * r);
  light.addColorStop(0, 'rgba(255,246,225,0.20)');
  light.addColorStop(0.45, 'rgba(255,255,255,0)');
  light.addColorStop(1, 'rgba(0,0,10,0.62)');
  return light;
}
