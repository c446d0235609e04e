/** The camera of the fleet in 3D, and where the fleet stands in the galaxy. */
import { ANIM_T } from '../client/year-time';
import { flownShare } from '../map/flown-share';
import { _к3Высота } from '../map/gpu/star-heights';
import type { Vector } from '../map/gpu/vectors';
import { ballRadius } from '../map/gpu/visible-stars';
import type { Ship } from '../rules/fleet';
import { clamp, getStar, type Point, type Star } from '../rules/state';

export interface FleetWorldPlace extends Point {
  /** Over the galaxy plane. */
  readonly h: number;
  readonly курс: number;
  /** Where the fleet stands, or where it flies. */
  readonly звезда: Star | null;
  /** The star that a flying fleet has left. */
  readonly вторая: Star | null;
  readonly вПути: boolean;
}

interface FleetCamera {
  /** The map's canvas is lent to the fleet view. */
  здесь: boolean;
  пси: number;
  тета: number;
  цель: Vector;
  даль: number;
  /** The time of the last frame; 0 before the first. */
  прошлое: number;
  /** Fixed when the fleet is first seen at its star, so that it holds still on its orbit. */
  уголОрбиты: number | null;
  /** How far the player has moved the view off the fleet, in the galaxy plane. */
  сдвиг: [x: number, z: number];
}

const OPENING_DISTANCE = 90;
const OPENING_TILT = 1.24;
const TURN_PER_PIXEL = 0.006;
const TILT_PER_PIXEL = 0.005;
const STEEPEST = 0.18;
const FLATTEST = 1.45;
const _ФВ3_УВОД_В_ПУТИ = 0.7;
/** Moved farther, the fleet would be lost from sight. */
const FARTHEST_SHIFT = 160;
/** A plane seen at a slant is moved no faster than this share of the slant asks for. */
const LEAST_SLANT = 0.4;

export const _фв3: FleetCamera = {
  здесь: false,
  пси: 0,
  тета: 1.02,
  цель: [0, 0, 0],
  даль: OPENING_DISTANCE,
  прошлое: 0,
  уголОрбиты: null,
  сдвиг: [0, 0],
};

export function aimAtFleet(lead: Ship, star: Star | null): void {
  _фв3.уголОрбиты = null;
  const place = _фв3Место(lead, star);
  _фв3.цель = [place.x, place.h, place.y];
  _фв3.даль = OPENING_DISTANCE;
  _фв3.пси = _фв3Направление(place);
  _фв3.тета = OPENING_TILT;
  _фв3.прошлое = 0;
  _фв3.сдвиг = [0, 0];
}

export function turnFleetCamera(yaw: number, tilt: number): void {
  _фв3.пси += yaw;
  _фв3.тета = clamp(_фв3.тета - tilt, STEEPEST, FLATTEST);
}

export function orbitFleet({ x, y }: Point): void {
  turnFleetCamera(x * TURN_PER_PIXEL, y * TILT_PER_PIXEL);
}

/** Two fingers turn the view themselves; moved together they tilt it. */
export function pinchFleetCamera(turn: number, down: number): void {
  turnFleetCamera(turn, down * TILT_PER_PIXEL);
}

/** The galaxy goes with the finger; `scale` is in pixels for a world unit. */
export function shiftFleetCamera({ x, y }: Point, scale: number): void {
  const { пси, тета, сдвиг, цель } = _фв3;
  const right = -x / scale;
  const near = -y / scale / Math.max(LEAST_SLANT, Math.cos(тета));
  const to = [
    сдвиг[0] + right * Math.cos(пси) + near * Math.sin(пси),
    сдвиг[1] - right * Math.sin(пси) + near * Math.cos(пси),
  ];
  const back = Math.min(1, FARTHEST_SHIFT / (Math.hypot(to[0], to[1]) || 1));
  const dx = to[0] * back - сдвиг[0];
  const dz = to[1] * back - сдвиг[1];
  сдвиг[0] += dx;
  сдвиг[1] += dz;
  цель[0] += dx;
  цель[2] += dz;
}

export function _фв3Место({ travel }: Ship, star: Star | null): FleetWorldPlace {
  const from = getStar(travel?.fromId);
  const to = getStar(travel?.toId);
  if (travel && from && to) {
    const share = flownShare(travel);
    const h = _к3Высота(from);
    return {
      x: from.x + (to.x - from.x) * share,
      y: from.y + (to.y - from.y) * share,
      h: h + (_к3Высота(to) - h) * share,
      курс: Math.atan2(to.y - from.y, to.x - from.x),
      звезда: to,
      вторая: from,
      вПути: true,
    };
  }
  if (!star) return { x: 0, y: 0, h: 0, курс: 0, звезда: null, вторая: null, вПути: false };
  _фв3.уголОрбиты ??= ANIM_T * 0.5 + 0.01 * star.x;
  const angle = _фв3.уголОрбиты;
  const R = fleetOrbit(ballRadius(star));
  return {
    x: star.x + R * Math.cos(angle),
    y: star.y + R * Math.sin(angle),
    h: _к3Высота(star),
    курс: angle + Math.PI / 2,
    звезда: star,
    вторая: null,
    вПути: false,
  };
}

/** Far enough out that dwarfs and giants look alike in size. */
export function fleetOrbit(starRadius: number): number {
  return Math.max(3 * (3.2 * starRadius + 16), 14 * starRadius);
}

/** The yaw from which the star stands behind the fleet, or the lane runs ahead past the ships. */
export function _фв3Направление({ x, y, курс, звезда, вПути }: FleetWorldPlace): number {
  if (вПути) {
    const behind = курс + Math.PI + _ФВ3_УВОД_В_ПУТИ;
    return Math.atan2(Math.cos(behind), Math.sin(behind));
  }
  return звезда ? Math.atan2(x - звезда.x, y - звезда.y) : 0;
}
