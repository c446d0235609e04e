/** Ion storms, supernovae and refugees, as they run. */
import { ANIM_T } from '../../client/year-time';
import { G, getStar, mulberry32, type Seat, type Star, starSpriteRadius, моёМесто } from '../../rules/state';
import type { IonStorm, RefugeeWave, Supernova } from '../../rules/threats';
import {
  _к3ВывестиПлоское,
  _к3Кольцо,
  _к3Лента,
  _к3Овал,
  _к3Толщина,
  addQuad,
  type OvalOptions,
  setCorner,
} from './flat-batch';
import { _к3 } from './map-gpu-state';
import { addRouteDashes, routeBetween } from './route-dashes';
import { _к3Высота } from './star-heights';
import { rgb } from './vectors';

/**
 * Turns the galactic events into flat shapes in the shared batch. A storm becomes two ragged
 * clouds with bolts and is drawn whoever is looking, while a supernova needs its star explored and
 * a refugee trek needs one of its two ends explored. Shapes wait in the batch for the caller to
 * draw them, except that each storm empties it twice on the way. Motion comes from ANIM_T alone,
 * so nothing about an event is remembered between frames.
 */
const CLOUD = rgb(127, 216, 255);
const CLOUD_EDGE = rgb(160, 230, 255);
const BOLT = rgb(225, 246, 255);
const NOVA_CORE = rgb(255, 95, 60);
const NOVA_GLOW = rgb(255, 150, 70);
const COUNTDOWN = rgb(255, 190, 110);
const SHOCK = rgb(255, 205, 150);
const REFUGEES = rgb(199, 146, 255);
const WALKER = rgb(230, 205, 255);

const WEDGES = 44;
/** Of a storm's cloud: size, rays, speed and alpha. */
const CLOUD_LAYERS = [
  [1, 7, 0.25, 0.3],
  [0.62, 5, -0.4, 0.38],
] as const;
const BOLTS = 3;
const SHOCKS_FROM_YEAR = 3;
const WALKERS = 3;

const dashes = { step: 11, fill: 0.35, run: 0, alpha: 0.45, pixels: 1.2, leastWidth: 0.5 };
/**
 * One kept record for every countdown: addSupernova rewrites its share just before _к3Овал reads
 * it. The start at -π/2 points towards smaller map y.
 */
const countdownArc: { -readonly [Key in keyof OvalOptions]: OvalOptions[Key] } = { сдвиг: -Math.PI / 2 };

export function _к3Явления(): void {
  const seat = моёМесто();
  for (const event of G.galacticEvents ?? []) {
    _к3.у = 0;
    if (event.kind === 'ionstorm') addStorm(event);
    else if (event.kind === 'supernova') addSupernova(event, seat);
    else addRefugees(event, seat);
  }
  // Supernovae and treks leave their own height behind, and later flat shapes that name none would
  // be drawn at it.
  _к3.у = 0;
}

function addStorm({ x, y, r }: IonStorm): void {
  if (!(r > 0) || !Number.isFinite(x + y + r)) return;
  // The cloud setting holds for a whole draw call, so what was gathered before is drawn plain
  // first. The second call draws just the clouds with noise; the bolts then wait for the caller's
  // plain draw.
  _к3ВывестиПлоское(false);
  for (const layer of CLOUD_LAYERS) addCloud(x, y, r, layer);
  _к3ВывестиПлоское(false, true);
  // The seed changes four times per unit of ANIM_T. Between two changes each bolt is rebuilt from
  // the same random numbers and so stands still.
  const beat = Math.floor(4 * ANIM_T);
  for (let n = 0; n < BOLTS; n++) addBolt(x, y, r, 31 * beat + 977 * n + Math.round(x));
}

function addCloud(
  x: number,
  y: number,
  r: number,
  [k, rays, speed, alpha]: (typeof CLOUD_LAYERS)[number],
): void {
  const width = _к3Толщина(1.1);
  const edgeAlpha = Math.min(1, 0.9 * alpha);
  let px = 0;
  let py = 0;
  for (let i = 0; i <= WEDGES; i++) {
    const angle = (2 * Math.PI * i) / WEDGES;
    const phase = speed * ANIM_T;
    // The two waves together move the rim by at most 15% of the layer's radius either way.
    const wave = 1 + 0.1 * Math.sin(rays * angle + phase) + 0.05 * Math.sin(2.3 * rays * angle - 1.7 * phase);
    const nx = x + Math.cos(angle) * r * k * wave;
    const ny = y + Math.sin(angle) * r * k * wave;
    if (i) {
      // The last two corners coincide, so the quad collapses into one triangle, from full alpha at
      // the centre to none at the rim. All corners are set again for each wedge because the ribbon
      // below overwrites them.
      setCorner(0, x, 0, y, alpha);
      setCorner(4, px, 0, py, 0);
      setCorner(8, nx, 0, ny, 0);
      setCorner(12, nx, 0, ny, 0);
      addQuad(CLOUD);
      _к3Лента(px, py, nx, ny, width, CLOUD_EDGE, edgeAlpha, edgeAlpha);
    }
    px = nx;
    py = ny;
  }
}

function addBolt(x: number, y: number, r: number, seed: number): void {
  const next = mulberry32(seed);
  // Each bolt is left out for about half of the beats, which makes the storm flicker.
  if (next() < 0.5) return;
  const start = 2 * Math.PI * next();
  const out = r * (0.15 + 0.6 * next());
  const way = 2 * Math.PI * next();
  const width = _к3Толщина(1.3);
  let px = x + Math.cos(start) * out;
  let py = y + Math.sin(start) * out;
  for (let segment = 0; segment < 4; segment++) {
    const nx = px + 0.08 * r * Math.cos(way + (next() - 0.5) * 1.8);
    const ny = py + 0.08 * r * Math.sin(way + (next() - 0.5) * 1.8);
    _к3Лента(px, py, nx, ny, width, BOLT, 0.85, 0.85);
    px = nx;
    py = ny;
  }
}

function addSupernova({ starId, yearsLeft, total }: Supernova, seat: Seat): void {
  const star = getStar(starId);
  if (!star?.explored[seat]) return;
  const years = Number.isFinite(yearsLeft) ? yearsLeft : 1;
  const length = total > 0 && Number.isFinite(total) ? total : Math.max(1, years);
  // Runs towards 1 as the time runs out: 2 years left of 8 give 0.75, so the pulse speed is 6.5
  // and the glow reaches 2.65 sprite radii. Without a usable total, a star with a year or more
  // left stays at 0.
  const closeness = 1 - years / Math.max(1, length);
  const pulse = 0.6 + 0.4 * Math.sin(ANIM_T * (2 + 6 * closeness));
  const r = starSpriteRadius(star.visual) * (1.6 + 1.4 * closeness);
  if (!(r > 0) || !Number.isFinite(r)) return;
  const { x, y } = star;
  // A glow on the plane beneath would stand beside its star in a tilted view.
  const h = _к3Высота(star);
  _к3.у = h;
  const swell = closeness * pulse;
  _к3Кольцо(x, y, 0.15 * r, 0.45 * r, NOVA_CORE, 0.35 + 0.4 * swell, 0.2 + 0.25 * swell);
  _к3Кольцо(x, y, 0.45 * r, r, NOVA_GLOW, 0.2 + 0.25 * swell, 0);
  const half = _к3Толщина(2) / 2;
  const alpha = 0.5 + 0.4 * pulse;
  countdownArc.доля = closeness;
  // The arc grows with closeness: 0.75 draws 48 of the 64 segments. At 0 one segment still shows,
  // since addBand draws at least one.
  _к3Овал(x, h, y, 1, 1, 0.75 * r - half, 0.75 * r + half, COUNTDOWN, alpha, alpha, countdownArc);
  if (years > SHOCKS_FROM_YEAR) return;
  for (let n = 0; n < 2; n++) {
    // The two rings run half a cycle apart. Halfway, at 0.5, a ring has a radius of 1.7 r and an
    // alpha of 0.375; it has faded out by the time it starts again.
    const run = (0.45 * ANIM_T + 0.5 * n + 0.001 * x) % 1;
    const radius = r * (0.5 + 2.4 * run);
    const edge = _к3Толщина(0.6 + 2.4 * (1 - run)) / 2;
    _к3Кольцо(x, y, radius - edge, radius + edge, SHOCK, 0.75 * (1 - run), 0.75 * (1 - run));
  }
}

function addRefugees({ srcId, targetIds }: RefugeeWave, seat: Seat): void {
  const from = getStar(srcId);
  if (!from) return;
  for (let k = 0; k < targetIds.length; k++) {
    const to = getStar(targetIds[k]);
    if (to && (from.explored[seat] || to.explored[seat])) addTrek(from, to, k);
  }
}

function addTrek(from: Star, to: Star, k: number): void {
  const dx = to.x - from.x;
  const dy = to.y - from.y;
  const h = _к3Высота(from);
  const dh = _к3Высота(to) - h;
  dashes.run = ((ANIM_T * 10) / dashes.step) % 2;
  addRouteDashes(routeBetween(from, h, to, h + dh), dashes, REFUGEES);
  for (let n = 0; n < WALKERS; n++) {
    // Walkers are a third of the way apart, and k shifts each trek so that those from one source
    // don't move in step.
    const t = (0.06 * ANIM_T + n / WALKERS + 0.17 * k) % 1;
    const s = Math.sin(Math.PI * t);
    const x = from.x + dx * t;
    const y = from.y + dy * t;
    // Rings lie at the current height, so it has to follow the slope between the two stars for
    // every walker.
    _к3.у = h + dh * t;
    _к3Кольцо(x, y, 0, 6, REFUGEES, 0.18 + 0.18 * s, 0);
    _к3Кольцо(x, y, 0, 2.8, WALKER, 0.55 + 0.4 * s, 0.55 + 0.4 * s);
  }
}
