/** The yearly life of ion belts: they drift round obstacles and wear down the ships inside. */
import { msg } from '../../lang';
import {
  ПОЯС_ДРЕЙФ_МАКС,
  ПОЯС_ДРЕЙФ_МИН,
  ПОЯС_ПРОЧНОСТЬ_МИН,
  ПОЯС_УРОН_В_ПУТИ,
  ПОЯС_УРОН_НА_ОРБИТЕ,
} from '../content';
import type { Ship } from '../fleet/fleet-records';
import { clamp, dist, G, lengthOf, type Seat, вестьИгроку, людскиеМеста, человекНаМесте } from '../state';
import type { Circle, IonBelt, Zone } from './threat-records';
import { toDecimals } from './zone-birth';
import { зоныГалактики, кругЯвления, кругиЗоны, точкаВЗоне, точкаКорабля } from './zones';

/**
 * Steering begins before two circles touch: radii of 100 and 60 call for 168 between the centres,
 * not 160.
 */
const STEERING_MARGIN = 1.05;
const STEERING_FORCE = 0.6;

/** Belts turn by changing their velocity, never by a jump. */
export function дрейфПоясов(): void {
  for (const belt of зоныГалактики().filter(isBelt)) {
    // A velocity that is missing or not a number would spread into the position, so both parts are
    // reset together.
    if (!Number.isFinite(belt.vx) || !Number.isFinite(belt.vy)) {
      belt.vx = ПОЯС_ДРЕЙФ_МИН;
      belt.vy = 0;
    }
    // Pushes and the turn at the edge only change velocity. The speed is limited after both, so
    // many obstacles at once can't fling a belt across the map.
    steerClear(belt, obstaclesOf(belt));
    turnAtEdges(belt);
    const speed = lengthOf(belt.vx, belt.vy) || 1;
    const kept = clamp(speed, ПОЯС_ДРЕЙФ_МИН, ПОЯС_ДРЕЙФ_МАКС);
    belt.vx = toDecimals((belt.vx / speed) * kept, 3);
    belt.vy = toDecimals((belt.vy / speed) * kept, 3);
    belt.x = clamp(belt.x + belt.vx, 0, G.galaxy.w);
    belt.y = clamp(belt.y + belt.vy, 0, G.galaxy.h);
  }
}

/**
 * Ships inside a belt lose hull, but never the last of it. Human seats hear of the ships that entered. Answers those that
 * were whole before, with the hull they have left.
 */
export function погодаПояса(): Map<Ship, number> {
  const scratched = new Map<Ship, number>();
  const belts = зоныГалактики().filter(isBelt);
  if (!belts.length) return scratched;
  const entered = new Map<Seat, number>();
  for (const ship of G.ships) {
    const point = точкаКорабля(ship);
    const inside = point !== null && belts.some((belt) => точкаВЗоне(belt, point.x, point.y));
    // The flag still holds the state of the last check, so a ship that stays inside is not
    // reported again. It must be read before it is overwritten below.
    if (inside && !ship.вПоясе && человекНаМесте(ship.ownerId)) {
      entered.set(ship.ownerId, (entered.get(ship.ownerId) ?? 0) + 1);
    }
    ship.вПоясе = inside;
    if (!inside) continue;
    // Taken before the wear, which would hide that the hull was full.
    const wasWhole = ship.hp >= ship.maxHp;
    wearHull(ship);
    if (wasWhole) scratched.set(ship, ship.hp);
  }
  for (const seat of людскиеМеста()) {
    const сколько = entered.get(seat);
    if (сколько) вестьИгроку(seat, msg('log.beltEntered', { сколько }), 'battle', { sign: 'storm' });
  }
  return scratched;
}

function isBelt(zone: Zone): zone is IonBelt {
  return zone.kind === 'ionbelt';
}

/**
 * The belt itself is left out, or its own circles would count as obstacles. Events without a
 * circle drop out too.
 */
function obstaclesOf(belt: IonBelt): Circle[] {
  const events = (G.galacticEvents ?? []).map(кругЯвления).filter((circle) => circle !== null);
  const zones = зоныГалактики().filter((zone) => zone !== belt);
  return [...events, ...zones.flatMap(кругиЗоны)];
}

/**
 * Works on each pair of circles, and the push grows with the overlap. Radii of 100 and 100 need
 * 210; at a distance of 105 half is lacking, so the push is 0.5 * 0.6 = 0.3, straight away from
 * the obstacle.
 */
function steerClear(belt: IonBelt, obstacles: readonly Circle[]): void {
  const own = кругиЗоны(belt);
  for (const obstacle of obstacles) {
    for (const part of own) {
      const distance = dist(part, obstacle) || 1;
      const need = (part.r + obstacle.r) * STEERING_MARGIN;
      if (distance >= need) continue;
      const push = ((need - distance) / need) * STEERING_FORCE;
      belt.vx += ((part.x - obstacle.x) / distance) * push;
      belt.vy += ((part.y - obstacle.y) / distance) * push;
    }
  }
}

function turnAtEdges(belt: IonBelt): void {
  // Only a belt still heading outwards is turned. One already on its way back inside the margin
  // keeps its course instead of flipping every year.
  const edge = 0.4 * belt.a;
  const { w, h } = G.galaxy;
  if ((belt.x < edge && belt.vx < 0) || (belt.x > w - edge && belt.vx > 0)) belt.vx = -belt.vx;
  if ((belt.y < edge && belt.vy < 0) || (belt.y > h - edge && belt.vy > 0)) belt.vy = -belt.vy;
}

function wearHull(ship: Ship): void {
  const floor = ship.maxHp * ПОЯС_ПРОЧНОСТЬ_МИН;
  // A hull already below the floor stays as it is; without this the maximum below would repair it.
  if (ship.hp <= floor) return;
  const share = ship.travel ? ПОЯС_УРОН_В_ПУТИ : ПОЯС_УРОН_НА_ОРБИТЕ;
  ship.hp = Math.max(floor, ship.hp - Math.max(1, Math.round(ship.maxHp * share)));
}
