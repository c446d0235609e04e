/**
 * Planet rings as pictures in two halves, one under the ball and one over it, so that they visibly go round. For
 * the interface's icons only: scenes draw their rings themselves.
 */
import { hexA } from '../client/colours';
import { html, type Markup } from '../lang';
import { контекст2D } from '../render3d';
import { clamp, type StarVisual } from '../rules/state';
import { СВЕТ_В_ПОРТРЕТЕ } from './planet-decor';

export type RingHalf = 'зад' | 'перед';

export interface RingLooks {
  readonly часть?: RingHalf;
  /** Short axis to long axis. */
  readonly сжатие?: number;
  /** In radians, as the light. */
  readonly поворот?: number;
  readonly цвет?: string;
  readonly свет?: number;
}

interface RingBand {
  /** In radii of the planet. */
  readonly from: number;
  readonly to: number;
  readonly opacity: number;
}

/** Between the dense bands lies a gap. */
const КОЛЬЦА_ПОЛОСЫ: readonly RingBand[] = [
  { from: 1.22, to: 1.44, opacity: 0.16 },
  { from: 1.46, to: 1.9, opacity: 0.46 },
  { from: 1.9, to: 1.98, opacity: 0.06 },
  { from: 1.98, to: 2.22, opacity: 0.28 },
  { from: 2.26, to: 2.38, opacity: 0.09 },
];
const КОЛЬЦА_КРАЙ = 2.38;
/** Larger rings are this picture stretched: they are soft, and their own would take megabytes. */
const ПРЕДЕЛ_РАДИУСА_КОЛЕЦ = 160;
const ПРЕДЕЛ_КОЛЕЦ = 48;
/** The ball's share of a ringed icon. */
const ЗНАЧОК_ДОЛЯ_ШАРА = 0.56;

const SMALLEST_RADIUS = 6;
const PICTURE_DATA_LIMIT = 24;
const USUAL = { сжатие: 0.34, поворот: -0.16, цвет: '#e8d9b8' } as const;
const LIGHT_STEP = 0.25;

/** The entry used last stands last. */
const _кольцаСклад = new Map<string, HTMLCanvasElement>();
const _кольцаКартинки = new Map<string, string>();

/** The halves of the rings around an icon's planet, to be written before and after its ball. */
export function кольцаВЗначке(
  visual: Partial<StarVisual> | null | undefined,
  бокс: number,
  свет = СВЕТ_В_ПОРТРЕТЕ,
): Readonly<Record<RingHalf, Markup>> | null {
  const radius = (бокс * ЗНАЧОК_ДОЛЯ_ШАРА) / 2;
  const side = radius * КОЛЬЦА_КРАЙ * 2;
  const half = (часть: RingHalf, layer: number) => {
    const picture = кольцаКартинка(radius, приметыКолец(visual, часть, свет));
    if (!picture) return null;
    const place = `left:50%;top:50%;width:${side}px;height:${side}px;margin:${-side / 2}px 0 0 ${-side / 2}px`;
    const look = `background:url(${picture}) 0 0/100% 100%;pointer-events:none;z-index:${layer}`;
    return html`<i class="planet-ring-half" style="position:absolute;${place};${look}"></i>`;
  };
  const зад = half('зад', 0);
  const перед = half('перед', 2);
  return зад && перед ? { зад, перед } : null;
}

/** How the rings of a star's main world look. */
function приметыКолец(
  visual: Partial<StarVisual> | null | undefined,
  часть: RingHalf,
  свет: number,
): RingLooks {
  const { ringTilt, ringWidth, ringHue } = visual ?? {};
  return {
    часть,
    свет,
    сжатие: ringTilt === undefined ? USUAL.сжатие : clamp(ringTilt, 0.12, 0.62),
    поворот: USUAL.поворот - (ringWidth === undefined ? 0 : (ringWidth - 0.4) * 0.5),
    цвет: ringHue || USUAL.цвет,
  };
}

/** One half as picture data for the page; nothing where the platform refuses to hand it out. */
function кольцаКартинка(r: number, наст: RingLooks = {}): string | null {
  const radius = clamp(Math.round(r), SMALLEST_RADIUS, ПРЕДЕЛ_РАДИУСА_КОЛЕЦ);
  const { часть = 'перед', цвет = '-', сжатие = 0, поворот = 0, свет = 0 } = наст;
  const key = [radius, часть, цвет, ...[сжатие, поворот, свет].map((value) => value.toFixed(2))].join('|');
  return kept(_кольцаКартинки, PICTURE_DATA_LIMIT, key, () => {
    try {
      return кольцаСпрайт(radius, наст).toDataURL();
    } catch {
      return null;
    }
  });
}

/** One half for a planet of this radius. Pictures are made in a few sizes only. */
function кольцаСпрайт(r: number, наст: RingLooks = {}): HTMLCanvasElement {
  const radius = steppedRadius(r);
  const half = наст.часть === 'зад' ? 'зад' : 'перед';
  const color = наст.цвет || USUAL.цвет;
  const squash = clamp(наст.сжатие ?? USUAL.сжатие, 0.06, 0.9);
  const turn = наст.поворот ?? USUAL.поворот;
  const light = наст.свет ?? СВЕТ_В_ПОРТРЕТЕ;
  const lightKey = Math.round(light / LIGHT_STEP) * LIGHT_STEP;
  const key = [radius, half, color, squash.toFixed(2), turn.toFixed(2), lightKey.toFixed(2)].join('|');
  return kept(_кольцаСклад, ПРЕДЕЛ_КОЛЕЦ, key, () => {
    const canvas = document.createElement('canvas');
    canvas.width = canvas.height = Math.ceil(radius * КОЛЬЦА_КРАЙ * 2) + 4;
    const pen = контекст2D(canvas);
    pen.translate(canvas.width / 2, canvas.height / 2);
    pen.rotate(turn);
    clipHalf(pen, half, canvas.width);
    for (const band of КОЛЬЦА_ПОЛОСЫ) drawBand(pen, band, radius, squash, color);
    cutShadow(pen, radius, squash, light + Math.PI - turn);
    return canvas;
  })!;
}

function steppedRadius(r: number): number {
  let radius = SMALLEST_RADIUS;
  while (radius < r && radius < ПРЕДЕЛ_РАДИУСА_КОЛЕЦ) radius *= 2;
  return Math.min(radius, ПРЕДЕЛ_РАДИУСА_КОЛЕЦ);
}

/** The far side of a ring that is seen from above lies over its long axis. */
function clipHalf(pen: CanvasRenderingContext2D, half: RingHalf, side: number): void {
  pen.beginPath();
  // A little of the other side hides the seam between two soft edges.
  pen.rect(-side, half === 'зад' ? 0.25 - side : 0, 2 * side, side);
  pen.clip();
}

function drawBand(
  pen: CanvasRenderingContext2D,
  { from, to, opacity }: RingBand,
  radius: number,
  squash: number,
  color: string,
): void {
  pen.beginPath();
  pen.ellipse(0, 0, radius * to, radius * to * squash, 0, 0, 2 * Math.PI);
  pen.ellipse(0, 0, radius * from, radius * from * squash, 0, 0, 2 * Math.PI);
  pen.fillStyle = hexA(color, opacity);
  pen.fill('evenodd');
}

/** Cut out and not painted: under the rings is sky, and the ball. */
function cutShadow(pen: CanvasRenderingContext2D, radius: number, squash: number, angle: number): void {
  const x = Math.cos(angle) * radius * 1.25;
  const y = Math.sin(angle) * radius * 1.25 * squash;
  const shadow = pen.createRadialGradient(x, y, radius * 0.35, x, y, radius * 1.12);
  shadow.addColorStop(0, 'rgba(0,0,0,0.85)');
  shadow.addColorStop(0.6, 'rgba(0,0,0,0.45)');
  shadow.addColorStop(1, 'rgba(0,0,0,0)');
  pen.globalCompositeOperation = 'destination-out';
  pen.fillStyle = shadow;
  pen.beginPath();
  pen.arc(x, y, radius * 1.12, 0, 2 * Math.PI);
  pen.fill();
}

function kept<Value>(
  store: Map<string, Value>,
  limit: number,
  key: string,
  make: () => Value | null,
): Value | null {
  const value = store.get(key) ?? make();
  if (value === null) return null;
  store.delete(key);
  store.set(key, value);
  for (const oldest of store.keys()) {
    if (store.size <= limit) break;
    store.delete(oldest);
  }
  return value;
}
