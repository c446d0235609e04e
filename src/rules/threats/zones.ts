/** Asking the galaxy's zones: which one holds a point, a star or a ship, and what room they take. */

import type { Ship } from '../fleet/fleet-records';
import type { Point } from '../state';
import { clamp, dist, G, getStar, random, type Seat, type Star, shipsAt, starSpriteRadius } from '../state';
import type { GameState } from '../state/party-records';
import type { Circle, GalacticEvent, IonBelt, Nebula, Zone, ZoneKind } from './threat-records';

/** Room kept free between circles, as a factor on the sum of their radii. */
const EVENT_MARGIN = 1.1;
const ZONE_MARGIN = 1.05;

/** A supernova's glow at its brightest, in radii of its star's glow on the map. */
const SUPERNOVA_GLOW = 3;

/** A party without zones behaves as a galaxy without zones. */
export function зоныГалактики(state: GameState | null = G): Zone[] {
  const zones = state?.galaxy?.zones;
  return Array.isArray(zones) ? zones : [];
}

/** The circles that stand for a zone wherever room is measured. */
export function кругиЗоны(zone: Zone | null | undefined): Circle[] {
  if (!zone) return [];
  return zone.kind === 'nebula' ? nebulaCircles(zone) : beltCircles(zone);
}

export function nebulaCircles({ x, y, blobs }: Pick<Nebula, 'x' | 'y' | 'blobs'>): Circle[] {
  return blobs.map(({ dx, dy, r }) => ({ x: x + dx, y: y + dy, r }));
}

/** Seven circles along the longer axis. */
export function beltCircles({ x, y, a, b, rot }: Pick<IonBelt, 'x' | 'y' | 'a' | 'b' | 'rot'>): Circle[] {
  return [-3, -2, -1, 0, 1, 2, 3].map((i) => {
    const along = (a * i) / 3.4;
    return { x: x + along * Math.cos(rot), y: y + along * Math.sin(rot), r: b * 1.05 };
  });
}

/** The room a galactic event takes; refugees take none. */
export function кругЯвления(event: GalacticEvent | null | undefined): Circle | null {
  switch (event?.kind) {
    case 'ionstorm': {
      const { x, y, r } = event;
      return [x, y, r].every(Number.isFinite) ? { x, y, r } : null;
    }
    case 'supernova': {
      const star = getStar(event.starId);
      return star ? glowCircle(star) : null;
    }
    case 'refugees':
    case undefined:
      return null;
  }
}

export function glowCircle({ x, y, visual }: Star): Circle {
  return { x, y, r: SUPERNOVA_GLOW * starSpriteRadius(visual) };
}

/** Whether a circle keeps clear of every running event and every zone. */
export function местоСвободно(circle: Circle | null | undefined): boolean {
  if (!circle) return true;
  const clearOf = (margin: number) => (other: Circle | null) =>
    !other || dist(circle, other) > (circle.r + other.r) * margin;
  return (
    (G.galacticEvents ?? []).map(кругЯвления).every(clearOf(EVENT_MARGIN)) &&
    зоныГалактики().flatMap(кругиЗоны).every(clearOf(ZONE_MARGIN))
  );
}

export function точкаВЗоне(zone: Zone, x: number, y: number): boolean {
  return holds(zone, { x, y });
}

function holds(zone: Zone, { x, y }: Point): boolean {
  if (!Number.isFinite(x) || !Number.isFinite(y)) return false;
  const dx = x - zone.x;
  const dy = y - zone.y;
  if (zone.kind === 'ionbelt') {
    const { a, b, rot } = zone;
    const u = dx * Math.cos(rot) + dy * Math.sin(rot);
    const v = -dx * Math.sin(rot) + dy * Math.cos(rot);
    return (u * u) / (a * a) + (v * v) / (b * b) <= 1;
  }
  if (dx * dx + dy * dy > zone.r * zone.r) return false;
  // The map asks in every frame: no functions are made here.
  for (const blob of zone.blobs) {
    if ((dx - blob.dx) ** 2 + (dy - blob.dy) ** 2 <= blob.r * blob.r) return true;
  }
  return false;
}

/** The first zone of that kind (or of any) that holds the point. */
export function зонаВТочке(
  x: number,
  y: number,
  kind?: ZoneKind | null,
  zones?: readonly Zone[],
): Zone | null {
  return zoneAround({ x, y }, kind, zones);
}

function zoneAround(
  point: Point,
  kind?: ZoneKind | null,
  zones: readonly Zone[] = зоныГалактики(),
): Zone | null {
  for (const zone of zones) if ((!kind || zone.kind === kind) && holds(zone, point)) return zone;
  return null;
}

export function звездаВЗоне(
  star: Star | null | undefined,
  kind?: ZoneKind | null,
  zones?: readonly Zone[],
): Zone | null {
  return star ? zoneAround(star, kind, zones) : null;
}

/** Where a ship is on the map now. */
export function точкаКорабля(ship: Ship): Point | null {
  const { travel } = ship;
  if (!travel) {
    const star = getStar(ship.locationStarId);
    return star ? { x: star.x, y: star.y } : null;
  }
  const from = getStar(travel.fromId);
  const to = getStar(travel.toId);
  if (!from || !to) return null;
  const t = travel.dist ? clamp(travel.progress / travel.dist, 0, 1) : 0;
  return { x: from.x + (to.x - from.x) * t, y: from.y + (to.y - from.y) * t };
}

/** A nebula hides the ships at its stars from powers that have nothing there. */
export function флотыСкрытыОт(star: Star | null | undefined, pid: Seat): boolean {
  if (!star || star.ownerId === pid || !звездаВЗоне(star, 'nebula')) return false;
  return !shipsAt(star.id).some(({ ownerId }) => ownerId === pid);
}

/** Draws one element by its weight; without any weight all are equally likely. */
export function выборПоВесу<T>(list: readonly T[], weights: readonly (number | undefined)[]): T {
  const own = list.map((_, i) => Math.max(0, weights[i] || 0));
  const total = own.reduce((sum, weight) => sum + weight, 0);
  if (total <= 0) return list[Math.floor(random() * list.length)];
  let left = random() * total;
  for (const [i, weight] of own.entries()) {
    left -= weight;
    if (left < 0) return list[i];
  }
  return list[list.length - 1];
}
