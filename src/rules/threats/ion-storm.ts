/** A cloud of charged plasma that drifts over the map and wears down the ships parked under it. */
import { caps, msg } from '../../lang';
import { GALACTIC_EVENTS } from '../content';
import { yearsText } from '../economy';
import { addMessage, clamp, dist, G, getStar, lengthOf, notify, random, type Star } from '../state';
import type { EventBirth } from './galactic-events';
import type { Circle, GalacticEvent, IonStorm } from './threat-records';
import { зоныГалактики, кругЯвления, кругиЗоны, местоСвободно } from './zones';

const PLACING_TRIES = 20;
/**
 * Keeps the centre off the border, not the whole cloud: the radius is larger than this, so a storm
 * may overhang the map.
 */
const EDGE = 150;
const TOP_SPEED = 7;
const STEERING_MARGIN = 1.1;
const STEERING_FORCE = 3;
/** Share of full hull lost in a year under the storm. */
const WEAR = 0.06;

/**
 * The place is sought before anything is announced. When none is found the answer is null and the
 * player hears nothing.
 */
export function placeStorm(birth: EventBirth): IonStorm | null {
  const r = 260 + random() * 200;
  const place = findPlace(r);
  if (!place) return null;
  // Each part lies between -3.5 and 3.5, so a new storm starts below the top speed.
  const vx = (random() - 0.5) * TOP_SPEED;
  const vy = (random() - 0.5) * TOP_SPEED;
  const term = yearsText(birth.total);
  addMessage(msg('log.storm', { что: GALACTIC_EVENTS.ionstorm.warn, сколько: term }));
  notify(msg('log.ionStorm', { лет: caps(term) }), 'battle', { sign: 'storm' });
  return { kind: 'ionstorm', ...birth, ...place, vx, vy };
}

/** A year of drift, round other events and zones, and of wear. */
export function blowStorm(storm: IonStorm, running: readonly GalacticEvent[]): void {
  drift(storm);
  const own = кругЯвления(storm);
  if (own) for (const obstacle of obstaclesOf(storm, running)) steerFrom(storm, own, obstacle);
  wearShips(storm);
}

/**
 * Gives up after a fixed number of random tries, so a crowded map yields null instead of an
 * endless search.
 */
function findPlace(r: number): Circle | null {
  for (let attempt = 0; attempt < PLACING_TRIES; attempt++) {
    const x = EDGE + random() * (G.galaxy.w - 2 * EDGE);
    const y = EDGE + random() * (G.galaxy.h - 2 * EDGE);
    if (местоСвободно({ x, y, r })) return { x, y, r };
  }
  return null;
}

function drift(storm: IonStorm): void {
  storm.x = clamp(storm.x + storm.vx, 0, G.galaxy.w);
  storm.y = clamp(storm.y + storm.vy, 0, G.galaxy.h);
}

/**
 * The running list includes the storm itself, which must not push itself away.
 */
function obstaclesOf(storm: IonStorm, running: readonly GalacticEvent[]): Circle[] {
  const events = running.filter((event) => event !== storm).map(кругЯвления);
  return [...events.filter((circle) => circle !== null), ...зоныГалактики().flatMap(кругиЗоны)];
}

/** Each obstacle the storm overlaps pushes it on once more this year. */
function steerFrom(storm: IonStorm, own: Circle, obstacle: Circle): void {
  // Centres that coincide would divide by zero; with 1 the differences are 0 and there is no push.
  const distance = dist(own, obstacle) || 1;
  const need = (own.r + obstacle.r) * STEERING_MARGIN;
  if (distance >= need) return;
  // Radii of 300 and 100 need 440. At a distance of 220 the push is 0.5 * 3 = 1.5.
  const push = ((need - distance) / need) * STEERING_FORCE;
  storm.vx += ((own.x - obstacle.x) / distance) * push;
  storm.vy += ((own.y - obstacle.y) / distance) * push;
  const speed = lengthOf(storm.vx, storm.vy);
  // Both parts shrink by the same factor, which keeps the direction: a speed of 14 is halved to 7.
  if (speed > TOP_SPEED) {
    storm.vx *= TOP_SPEED / speed;
    storm.vy *= TOP_SPEED / speed;
  }
  // This comes on top of the yearly drift, so a storm that overlaps two obstacles moves three
  // times in that year.
  drift(storm);
}

export function isUnderStorm(star: Star, storm: IonStorm): boolean {
  return dist(star, storm) <= storm.r;
}

/**
 * Ships in flight are spared, as they have no star. A full hull of 100 loses 6 a year; one of 5
 * would round to 0 but still loses 1. The last point of hull stays.
 */
function wearShips(storm: IonStorm): void {
  for (const ship of G.ships) {
    const star = ship.travel ? undefined : getStar(ship.locationStarId);
    if (star && isUnderStorm(star, storm)) {
      ship.hp = Math.max(1, ship.hp - Math.max(1, Math.round(ship.maxHp * WEAR)));
    }
  }
}
