/**
 * The emblem of the loading window: a scanner whose beam finds the stars of a galaxy. It is drawn and moved
 * by markup and style alone, because it has to run before any code has loaded.
 */

type Place = readonly [x: number, y: number];

const CENTRE = 70;
const OUTER = 62;
const TURN_SECONDS = 2.6;
const BEAM_DEGREES = 58;
const TICK_LENGTH = 4;
const COMPASS_TICK_LENGTH = 8;

/** Places from the centre, with the star's radius; the warm ones marked. */
const STARS: readonly (readonly [x: number, y: number, radius: number, warm?: 'warm'])[] = [
  [9, -49, 1.8],
  [25, -34, 2.2],
  [44, -30, 1.6, 'warm'],
  [33, -12, 1.9],
  [52, -4, 2.3],
  [38, 15, 1.6],
  [47, 29, 1.9, 'warm'],
  [21, 27, 2.1],
  [17, 48, 1.7],
  [-4, 36, 1.6],
  [-20, 50, 2.2],
  [-31, 27, 2, 'warm'],
  [-50, 21, 1.7],
  [-35, 3, 2.4],
  [-52, -14, 1.6],
  [-28, -26, 2],
  [-17, -46, 1.8, 'warm'],
];

const LANES: readonly (readonly [from: number, to: number])[] = [
  [0, 1],
  [1, 3],
  [3, 5],
  [7, 9],
  [11, 13],
  [13, 15],
];

export function emblemMarkup(): string {
  return `<svg viewBox="0 0 140 140" width="168" height="168" aria-hidden="true">
<defs>
<radialGradient id="ldCore"><stop offset="0" stop-color="#fff"/><stop offset=".4" stop-color="#bfeeff"/><stop offset="1" stop-color="#3aa9ff"/></radialGradient>
<radialGradient id="ldHalo"><stop offset="0" stop-color="#3aa9ff" stop-opacity=".34"/><stop offset=".6" stop-color="#2b6cff" stop-opacity=".12"/><stop offset="1" stop-color="#2b6cff" stop-opacity="0"/></radialGradient>
<linearGradient id="ldSweep" gradientUnits="userSpaceOnUse" ${line(beamEdge(-BEAM_DEGREES * 0.8), [0, -OUTER])}><stop offset="0" stop-color="#4fd0ff" stop-opacity="0"/><stop offset="1" stop-color="#7fe3ff" stop-opacity=".42"/></linearGradient>
<filter id="ldSoft" x="-100%" y="-100%" width="300%" height="300%"><feGaussianBlur stdDeviation="4"/></filter>
</defs>
<circle class="ldr-halo" cx="70" cy="70" r="66" fill="url(#ldHalo)"/>
<g class="ldr-grid">${[OUTER, 42, 22].map((radius) => `<circle cx="70" cy="70" r="${radius}"/>`).join('')}<path d="${ticks()}"/></g>
<circle class="ldr-rim" cx="70" cy="70" r="${OUTER}"/>
<g class="ldr-lanes">${LANES.map(lane).join('')}</g>
<g class="ldr-beam"><path d="${beam()}" fill="url(#ldSweep)"/><path class="ldr-edge" d="M70 70V${CENTRE - OUTER}"/></g>
<g class="ldr-stars">${STARS.map(star).join('')}</g>
<circle class="ldr-glow" cx="70" cy="70" r="13" filter="url(#ldSoft)"/>
<circle class="ldr-core" cx="70" cy="70" r="6" fill="url(#ldCore)"/>
</svg>`.replace(/\n/g, '');
}

function star([x, y, radius, warm]: (typeof STARS)[number]): string {
  const kind = warm ? ' class="ldr-warm"' : '';
  return `<circle${kind} cx="${CENTRE + x}" cy="${CENTRE + y}" r="${radius}" style="animation-delay:${foundAt([x, y])}s"/>`;
}

/** A lane is drawn once the beam has passed both its stars. */
function lane([from, to]: (typeof LANES)[number]): string {
  const ends = [STARS[from], STARS[to]].map(([x, y]): Place => [x, y]);
  const later = Math.max(...ends.map(foundAt));
  return `<line ${line(ends[0], ends[1])} pathLength="1" style="animation-delay:${later}s"/>`;
}

/** When the beam's edge first passes a place, counted back so that the cycle is under way from the start. */
function foundAt([x, y]: Place): number {
  const degrees = ((Math.atan2(x, -y) * 180) / Math.PI + 360) % 360;
  return round((degrees / 360 - 1) * TURN_SECONDS);
}

function beam(): string {
  const [x, y] = beamEdge(-BEAM_DEGREES);
  return `M70 70L${CENTRE + x} ${CENTRE + y}A${OUTER} ${OUTER} 0 0 1 70 ${CENTRE - OUTER}Z`;
}

/** A point on the outer ring, clockwise from straight up. */
function beamEdge(degrees: number, radius = OUTER): Place {
  const angle = (degrees * Math.PI) / 180;
  return [round(Math.sin(angle) * radius), round(-Math.cos(angle) * radius)];
}

function ticks(): string {
  const marks = Array.from({ length: 12 }, (_, index) => {
    const length = index % 3 === 0 ? COMPASS_TICK_LENGTH : TICK_LENGTH;
    const [x1, y1] = beamEdge(index * 30);
    const [x2, y2] = beamEdge(index * 30, OUTER - length);
    return `M${round(CENTRE + x1)} ${round(CENTRE + y1)}L${round(CENTRE + x2)} ${round(CENTRE + y2)}`;
  });
  return marks.join('');
}

function line([x1, y1]: Place, [x2, y2]: Place): string {
  return `x1="${CENTRE + x1}" y1="${CENTRE + y1}" x2="${CENTRE + x2}" y2="${CENTRE + y2}"`;
}

function round(value: number): number {
  return Math.round(value * 100) / 100;
}
