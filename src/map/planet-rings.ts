/** Planet rings in two halves, one under the ball and one over it. For icons only: scenes draw their rings themselves. */
import { html, type Markup } from '../lang';
import { clamp, type StarVisual } from '../rules/state';
import { СВЕТ_В_ПОРТРЕТЕ } from './planet-decor';

export type RingHalf = 'зад' | 'перед';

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
/** The ball's share of a ringed icon. */
const ЗНАЧОК_ДОЛЯ_ШАРА = 0.56;

const USUAL = { squash: 0.34, turn: -0.16, colour: '#e8d9b8' } as const;
const SHADOW_DISTANCE = 1.25;
const SHADOW_RADIUS = 1.12;
/** What the planet's shadow leaves of the rings, from its middle outwards. */
const SHADOW = 'rgba(0,0,0,.15) 31%,rgba(0,0,0,.55) 72%,#000';

/** The halves of the rings around an icon's planet, to be written before and after its ball. */
export function кольцаВЗначке(
  visual: Partial<StarVisual> | null | undefined,
  бокс: number,
  свет = СВЕТ_В_ПОРТРЕТЕ,
): Readonly<Record<RingHalf, Markup>> {
  const { ringTilt, ringWidth, ringHue } = visual ?? {};
  /** Short axis to long axis. */
  const squash = ringTilt === undefined ? USUAL.squash : clamp(ringTilt, 0.12, 0.62);
  const turn = USUAL.turn - (ringWidth === undefined ? 0 : (ringWidth - 0.4) * 0.5);
  const radius = (бокс * ЗНАЧОК_ДОЛЯ_ШАРА) / 2;
  const side = radius * КОЛЬЦА_КРАЙ * 2;
  const place = `position:absolute;left:50%;top:50%;width:${side}px;height:${side}px;margin:${-side / 2}px 0 0 ${-side / 2}px`;
  const away = свет + Math.PI - turn;
  const x = side / 2 + Math.cos(away) * SHADOW_DISTANCE * radius;
  const y = side / 2 + Math.sin(away) * SHADOW_DISTANCE * radius * squash;
  // Every supported browser knows this name, and some no other.
  const shadow = `-webkit-mask-image:radial-gradient(circle ${SHADOW_RADIUS * radius}px at ${x}px ${y}px,${SHADOW})`;
  const look = `${place};transform:rotate(${turn}rad);${shadow};pointer-events:none`;
  const half = (sweep: 0 | 1, layer: number) =>
    html`<svg class="planet-ring-half" style="${look};z-index:${layer}" viewBox="${-КОЛЬЦА_КРАЙ} ${-КОЛЬЦА_КРАЙ} ${2 * КОЛЬЦА_КРАЙ} ${2 * КОЛЬЦА_КРАЙ}" fill="${ringHue || USUAL.colour}" aria-hidden="true">${КОЛЬЦА_ПОЛОСЫ.map(
      (band) => html`<path fill-opacity="${band.opacity}" d="${halfBand(band, squash, sweep)}"/>`,
    )}</svg>`;
  // The far side of a ring that is seen from above lies over its long axis.
  return { зад: half(1, 0), перед: half(0, 2) };
}

/** Along the outer edge from left to right, and back along the inner one. */
function halfBand({ from, to }: RingBand, squash: number, sweep: 0 | 1): string {
  const arc = (r: number, way: 0 | 1, x: number) => `A${r} ${r * squash} 0 0 ${way} ${x} 0`;
  return `M${-to} 0${arc(to, sweep, to)}H${from}${arc(from, sweep ? 0 : 1, -from)}Z`;
}
