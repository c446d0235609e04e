/**
 * The zones a galaxy is born with. They follow from the galaxy, its capitals and a seed alone: the order of the
 * draws and the moments of rounding are the same for ever, or old parties would get other zones.
 */
import { SPACE_BASE, ПОЯС_ДРЕЙФ_МАКС, ПОЯС_ДРЕЙФ_МИН } from '../content';
import type { Point } from '../state';
import { clamp, dist, type Galaxy, lengthOf, mulberry32, type Star } from '../state';
import type { GameState } from '../state/party-records';
import type { Blob, Circle, IonBelt, Nebula, Zone } from './threat-records';
import { beltCircles, nebulaCircles, кругиЗоны } from './zones';

/** A zone that finds no place tries again smaller, and is left out in the end. */
const УЖИМКИ = [1, 0.85, 0.7, 0.55] as const;
const NEBULA_TRIES = 80;
const BELT_TRIES = 100;
const HUES = ['violet', 'teal', 'ochre'] as const;
const BETWEEN_ZONES = 1.08;
const AROUND_CAPITALS = 90;
const STARS_PER_NEBULA = 11;
const STARS_FOR_SECOND_BELT = 32;

/** What the search for a place knows. */
interface Birth {
  readonly galaxy: Pick<Galaxy, 'w' | 'h'>;
  readonly capitals: readonly Point[];
  readonly zones: Zone[];
  /** The circles of the placed zones. */
  readonly taken: Circle[];
  readonly draw: () => number;
  readonly between: (p: number, q: number) => number;
}

export function породитьЗоны(
  galaxy: Pick<Galaxy, 'w' | 'h' | 'stars'>,
  capitals: readonly Point[],
  seed: number,
): Zone[] {
  const draw = mulberry32(seed >>> 0 || 1);
  const birth: Birth = {
    galaxy,
    capitals,
    zones: [],
    taken: [],
    draw,
    between: (p, q) => p + draw() * (q - p),
  };
  const nebulae = clamp(Math.round(galaxy.stars.length / STARS_PER_NEBULA), 2, 4);
  const belts = galaxy.stars.length >= STARS_FOR_SECOND_BELT ? 2 : 1;

  const hueShift = Math.floor(draw() * HUES.length);
  for (let i = 0; i < nebulae; i++) add(birth, bearNebula(birth, HUES[(i + hueShift) % HUES.length]));
  for (let i = 0; i < belts; i++) add(birth, bearBelt(birth));
  return birth.zones;
}

/** The stars whose colony has the base that only capitals are born with. */
export function столицыДляЗон(state: GameState): Star[] {
  return state.galaxy.stars.filter(({ colony }) => colony?.buildings?.includes(SPACE_BASE));
}

function add({ zones, taken }: Birth, zone: Zone | null): void {
  if (!zone) return;
  zones.push(zone);
  taken.push(...кругиЗоны(zone));
}

function bearNebula(birth: Birth, hue: Nebula['hue']): Nebula | null {
  const { galaxy, draw, between } = birth;
  for (const shrink of УЖИМКИ) {
    const size = Math.min(galaxy.w, galaxy.h) * between(0.13, 0.19) * shrink;
    for (let attempt = 0; attempt < NEBULA_TRIES; attempt++) {
      const x = between(0.6 * size, galaxy.w - 0.6 * size);
      const y = between(0.6 * size, galaxy.h - 0.6 * size);
      const blobs = drawBlobs(birth, size);
      if (!fits(birth, nebulaCircles({ x, y, blobs }))) continue;
      const reach = Math.max(...blobs.map(({ dx, dy, r }) => lengthOf(dx, dy) + r));
      return {
        id: nextId(birth),
        kind: 'nebula',
        x: Math.round(x),
        y: Math.round(y),
        r: Math.round(reach),
        hue,
        seed: Math.floor(draw() * 1_000_000),
        blobs: blobs.map(({ dx, dy, r }) => ({ dx: whole(dx), dy: whole(dy), r: whole(r) })),
      };
    }
  }
  return null;
}

function drawBlobs({ draw, between }: Birth, size: number): Blob[] {
  const blobs: Blob[] = [{ dx: 0, dy: 0, r: 0.62 * size }];
  const extra = 2 + Math.floor(draw() * 2);
  for (let i = 0; i < extra; i++) {
    const angle = between(0, 2 * Math.PI);
    const distance = size * between(0.25, 0.45);
    const r = size * between(0.38, 0.55);
    blobs.push({ dx: Math.cos(angle) * distance, dy: Math.sin(angle) * distance, r });
  }
  return blobs;
}

function bearBelt(birth: Birth): IonBelt | null {
  const { galaxy, draw, between } = birth;
  for (const shrink of УЖИМКИ) {
    const a = Math.min(galaxy.w, galaxy.h) * between(0.3, 0.38) * shrink;
    const b = a * between(0.17, 0.24);
    for (let attempt = 0; attempt < BELT_TRIES; attempt++) {
      const x = between(0.5 * a, galaxy.w - 0.5 * a);
      const y = between(0.5 * a, galaxy.h - 0.5 * a);
      const rot = between(0, Math.PI);
      if (!fits(birth, beltCircles({ x, y, a, b, rot }))) continue;
      const speed = between(ПОЯС_ДРЕЙФ_МИН, ПОЯС_ДРЕЙФ_МАКС);
      const heading = between(0, 2 * Math.PI);
      return {
        id: nextId(birth),
        kind: 'ionbelt',
        x: Math.round(x),
        y: Math.round(y),
        a: Math.round(a),
        b: Math.round(b),
        rot: toDecimals(rot, 3),
        vx: toDecimals(Math.cos(heading) * speed, 2),
        vy: toDecimals(Math.sin(heading) * speed, 2),
        seed: Math.floor(draw() * 1_000_000),
      };
    }
  }
  return null;
}

/** A candidate keeps clear of the placed zones and leaves the capitals outside. */
function fits({ taken, capitals }: Birth, candidate: readonly Circle[]): boolean {
  return candidate.every(
    (circle) =>
      taken.every((other) => dist(circle, other) >= (other.r + circle.r) * BETWEEN_ZONES) &&
      capitals.every((capital) => dist(circle, capital) > circle.r + AROUND_CAPITALS),
  );
}

function nextId({ zones }: Birth): string {
  return `zone_${zones.length}`;
}

/** Never the minus zero, which a saved party would not bring back. */
function whole(value: number): number {
  return Math.round(value) || 0;
}

export function toDecimals(value: number, digits: number): number {
  const scale = 10 ** digits;
  return Math.round(value * scale) / scale || 0;
}
