/**
 * The map of a new party: stars, lanes and capitals. All draws come from the global source in a fixed order, so
 * that a seed gives one galaxy; what belongs to one star alone comes from that star's own generators.
 */

import { msg, td } from '../../lang';
import { ANOMALIES, type Anomaly, ARTEFACTS, BARREN_CRUST_CHANCE, STAR_NAMES } from '../content';
import { showEveryPlanetKind, showEveryStarSurface } from './galaxy-variety';
import { dist, type Point } from './numbers';
import type { Galaxy, Richness, Star, StarLane } from './party-records';
import { pick, random, rnd, shuffle } from './random';
import { classGenerator, generateStarLore } from './star-description';
import { generatePlanetVisual, pickStarClass } from './star-looks';

export interface GalaxySize {
  readonly stars: number;
  readonly w: number;
  readonly h: number;
}

export type SizeKey = 'tiny' | 'small' | 'medium' | 'large' | 'huge';

export const SIZE_CFG: Readonly<Record<SizeKey, GalaxySize>> = {
  tiny: { stars: 10, w: 850, h: 700 },
  small: { stars: 14, w: 1100, h: 900 },
  medium: { stars: 22, w: 1500, h: 1200 },
  large: { stars: 32, w: 1900, h: 1500 },
  huge: { stars: 44, w: 2300, h: 1800 },
};

export const SIZE_ORDER: readonly SizeKey[] = ['tiny', 'small', 'medium', 'large', 'huge'];

/** No star lies nearer to an edge of the map. */
const MARGIN = 70;
const SPACING_ATTEMPTS = 4000;
/** Share of stars with a relic before nebulae add theirs. */
export const RELIC_CHANCE = 0.22;
export const ANOMALY_CHANCE = 0.3;
const RICHNESS_DRAW: readonly Richness[] = ['СТАНД', 'БОГАТ', 'СТАНД', 'БЕДНАЯ', 'СТАНД'];
/** Shares of the widest possible spacing tried for the capitals, with so many shuffles each. */
const CAPITAL_SPACINGS = [0.6, 0.5, 0.4, 0.3];
const CAPITAL_SHUFFLES = 300;

/** A galaxy without zones, which party creation adds. Reads no open party. */
export function genGalaxy(size: string): Galaxy {
  const { stars: count, w, h } = Object.hasOwn(SIZE_CFG, size) ? SIZE_CFG[size as SizeKey] : SIZE_CFG.medium;
  const names = shuffle(STAR_NAMES.map((name, i) => td('star', i, 'name', name)));
  const stars = placeStars(count, w, h).map((point, i) =>
    makeStar(point, i, names[i] ?? msg('star.spareName', { n: i + 1 })),
  );
  showEveryPlanetKind(stars);
  showEveryStarSurface(stars);
  return { w, h, stars, links: laneList(stars), zones: [] };
}

/** The lanes of a galaxy: each star's two nearest neighbours, no pair twice. */
export function laneList(stars: readonly Star[]): StarLane[] {
  const known = new Set<string>();
  const lanes: StarLane[] = [];
  for (const star of stars) {
    const others = stars
      .filter((other) => other !== star)
      .map((other) => ({ other, way: dist(star, other) }));
    others.sort((a, b) => a.way - b.way);
    for (const { other } of others.slice(0, 2)) {
      const key = [star.id, other.id].sort().join('|');
      if (known.has(key)) continue;
      known.add(key);
      lanes.push({ a: star.id, b: other.id });
    }
  }
  return lanes;
}

/** The capitals: star k is the home of seat k. Far apart, yet not always in the far corners. */
export function разброситьСтолицы(stars: readonly Star[], n: number): Star[] {
  const widest = farthestSpread(stars, n);
  if (n < 2 || stars.length <= n) return widest;
  const step = smallestDistance(widest);
  for (const share of CAPITAL_SPACINGS) {
    for (let i = 0; i < CAPITAL_SHUFFLES; i++) {
      const layout = shuffle([...stars]).slice(0, n);
      if (smallestDistance(layout) >= step * share) return layout;
    }
  }
  return widest;
}

/** n stars, each next one the farthest from those chosen before. */
export function farthestSpread(stars: readonly Star[], n: number): Star[] {
  const chosen = [stars[Math.floor(random() * stars.length)]];
  while (chosen.length < Math.min(n, stars.length)) {
    let best: Star | null = null;
    let bestWay = -1;
    for (const star of stars) {
      if (chosen.includes(star)) continue;
      const way = Math.min(...chosen.map((other) => dist(star, other)));
      if (way > bestWay) {
        best = star;
        bestWay = way;
      }
    }
    chosen.push(best!);
  }
  return chosen;
}

function placeStars(count: number, w: number, h: number): Point[] {
  const spacing = Math.min(w, h) / (Math.sqrt(count) * 1.15);
  const drawPoint = (): Point => {
    const x = rnd(MARGIN, w - MARGIN);
    return { x, y: rnd(MARGIN, h - MARGIN) };
  };
  const points: Point[] = [];
  for (let attempt = 0; attempt < SPACING_ATTEMPTS && points.length < count; attempt++) {
    const point = drawPoint();
    if (points.every((other) => dist(point, other) >= spacing)) points.push(point);
  }
  while (points.length < count) points.push(drawPoint());
  return points;
}

function makeStar({ x, y }: Point, index: number, name: string): Star {
  const id = `star_${index}`;
  const resource = pick(RICHNESS_DRAW);
  const artefact = random() < RELIC_CHANCE ? pick(ARTEFACTS).id : null;
  const anomaly = random() < ANOMALY_CHANCE ? rollAnomaly() : null;
  const barrenCrust = random() < BARREN_CRUST_CHANCE;
  const starClass = pickStarClass(classGenerator(id, index));
  const star: Omit<Star, 'lore'> = {
    x,
    y,
    id,
    name,
    ownerId: null,
    colony: null,
    resource,
    explored: {},
    artefact,
    artefactClaimedBy: null,
    anomaly,
    barrenCrust,
    visual: generatePlanetVisual(id, index, starClass),
  };
  return Object.assign(star, { lore: generateStarLore(star as Star, index, starClass) });
}

/** Draws an anomaly by weight. */
export function rollAnomaly(): Anomaly['id'] {
  const lots = ANOMALIES.flatMap(({ id, weight }) => Array<Anomaly['id']>(weight).fill(id));
  return lots[Math.floor(random() * lots.length)];
}

function smallestDistance(stars: readonly Star[]): number {
  let smallest = Number.POSITIVE_INFINITY;
  for (let i = 1; i < stars.length; i++) {
    for (let j = 0; j < i; j++) smallest = Math.min(smallest, dist(stars[i], stars[j]));
  }
  return smallest;
}
