/** One picture of a fleet at its true place in the galaxy, on the canvas borrowed from the map. */

import { модельКорабляФлота } from '../map/fleet-approach';
import { drawOrbitalBase } from '../map/gpu/bases-and-convoys';
import { _к3КонтекстПотерян } from '../map/gpu/context';
import { bindGlows, drawGlow } from '../map/gpu/glow-pass';
import { _к3 } from '../map/gpu/map-gpu-state';
import type { SceneCamera } from '../map/gpu/map-records';
import { _к3Система } from '../map/gpu/planet-systems';
import { _к3КамераНа, _к3РадиусНаЭкране, projectInto, type ScreenPoint } from '../map/gpu/scene-camera';
import {
  _к3ВключитьСетки,
  _к3ВыключитьСетки,
  _к3МатрицаКорабля,
  _к3НарисоватьСетку,
  _к3Сетка,
} from '../map/gpu/ship-meshes';
import { drawLanesAround, drawStarBalls, RIFT_GLOW } from '../map/gpu/star-layers';
import { _к3Цвет } from '../map/gpu/vectors';
import { starsAround, type VisibleStar } from '../map/gpu/visible-stars';
import { starTint } from '../map/star-look';
import type { Ship } from '../rules/fleet';
import { type Seat, type Star, starDrawRadius, starSpriteRadius, моёМесто } from '../rules/state';
import { _фв3, _фв3Место, type FleetWorldPlace } from './fleet-camera';
import { снятьФокусФлота } from './fleet-focus';
import { fleetView, formationNow, PHASE_STEP } from './fleet-state';

/** World units for a pixel of the formation, and for a pixel of a ship's size in it. */
const _ФВ3_ШАГ = 0.11;
const _ФВ3_РАЗМЕР = 0.07;
const LANES_WITHIN = 900;
const STARS_WITHIN = 1400;
/** A star near by would dazzle without its surface. */
const BARE_STAR = 0.45;
const TOWARD_STAR = 18;
const OVER_FLEET = 6;
const NEAREST_VIEW = 60;
/** Narrower views stand back, so that a fleet is not cut off on a phone held upright. */
const NARROW_BELOW = 1.06;
const GLIDE_RATE = 5;
const LONGEST_STEP = 0.1;
const USUAL_STEP = 0.016;
const LEAST_HIT = 16;
/** Of the view's smaller side: no glow covers more. */
const WIDEST_GLOW = 0.3;

/** A ship of the fleet as it stands in the world. */
interface StandingShip {
  номер: number;
  ship: Ship;
  x: number;
  h: number;
  z: number;
  size: number;
}

const standing: StandingShip[] = [];
const goal = [0, 0, 0];
const onScreen: ScreenPoint = { x: 0, y: 0, w: 0 };
let camera: SceneCamera | undefined;

/** In layout pixels for a world unit at the point looked at. */
export function sceneScale(): number {
  return camera?.масштаб ?? 1;
}

export function _фв3Кадр(W: number, H: number): void {
  const { флотКорабли, флотЗвезда } = fleetView;
  if (_к3КонтекстПотерян() || !флотКорабли.length) return;
  const place = _фв3Место(флотКорабли[0], флотЗвезда);
  fleetView.флотУзвезды = !place.вПути;
  const span = standInWorld(place, W);
  glide(place, span, Math.max(1, (NARROW_BELOW * H) / W));
  camera = _к3КамераНа(_фв3.цель, _фв3.даль, _фв3.тета, _фв3.пси, W, H, camera);

  clear();
  const seat = моёМесто();
  drawLanesAround(place, LANES_WITHIN, Math.max(0.35, 1.5 / camera.масштаб), seat);
  const stars = starsAround(place, STARS_WITHIN);
  drawGlows(camera, stars);
  drawStarBalls(camera, stars, BARE_STAR);
  if (isSystemKnown(place.звезда, seat)) _к3Система(camera, place.звезда);
  if (place.вторая !== place.звезда && isSystemKnown(place.вторая, seat)) _к3Система(camera, place.вторая);
  _к3ВключитьСетки(camera);
  for (const star of stars) drawOrbitalBase(star, seat, Math.max(12, 1.2 * span));
  drawFleet(place);
  _к3ВыключитьСетки();
  fleetView.флотФаза += PHASE_STEP;
}

/** A fleet may fly to a star of which its viewer knows nothing but that it shines. */
function isSystemKnown(star: Star | null, seat: Seat): star is Star {
  return Boolean(star?.visual && star.explored[seat]);
}

/** Answers how far the fleet reaches from its middle. */
function standInWorld({ x, y, h, курс }: FleetWorldPlace, width: number): number {
  const formation = formationNow(width);
  const c = Math.cos(курс);
  const s = Math.sin(курс);
  let span = 1;
  standing.length = Math.min(standing.length, formation.length);
  for (let i = 0; i < formation.length; i++) {
    const { номер, ship, place } = formation[i];
    const across = _ФВ3_ШАГ * place.x;
    const along = -_ФВ3_ШАГ * place.y;
    standing[i] ??= {} as StandingShip;
    const stand = standing[i];
    stand.номер = номер;
    stand.ship = ship;
    stand.x = x + along * c - across * s;
    stand.z = y + along * s + across * c;
    stand.h = h + 0.4 * Math.sin(0.7 * fleetView.флотФаза + i);
    stand.size = _ФВ3_РАЗМЕР * place.размер;
    span = Math.max(span, Math.hypot(across, along) + stand.size);
  }
  return span;
}

/** The camera goes to the ship in focus, else to the whole fleet, at the same pace at any frame rate. */
function glide(place: FleetWorldPlace, span: number, standBack: number): void {
  const now = performance.now();
  const step = _фв3.прошлое ? Math.min(LONGEST_STEP, (now - _фв3.прошлое) / 1000) : 0;
  _фв3.прошлое = now;
  const share = 1 - Math.exp(-GLIDE_RATE * (step || USUAL_STEP));
  const distance = standBack * (aimAtFocus() ?? aimAtAll(place, span));
  for (let axis = 0; axis < 3; axis++) _фв3.цель[axis] += (goal[axis] - _фв3.цель[axis]) * share;
  _фв3.даль += (distance - _фв3.даль) * share;
}

function aimAtFocus(): number | null {
  const { флотФокус } = fleetView;
  if (!флотФокус) return null;
  const ship = standing.find(({ номер }) => номер === флотФокус.номер);
  if (!ship) {
    снятьФокусФлота();
    return null;
  }
  setGoal(ship.x, ship.h, ship.z);
  return Math.max(9, 3.4 * ship.size) / Math.max(0.5, флотФокус.зумЦель / 2.4);
}

/** At a star the view leans toward it, so that it stays in the picture behind the fleet. */
function aimAtAll({ x, y, h, звезда, вПути }: FleetWorldPlace, span: number): number {
  const [dx, dz] = _фв3.сдвиг;
  const away = звезда && !вПути ? Math.hypot(звезда.x - x, звезда.y - y) || 1 : 0;
  const lean = away ? TOWARD_STAR / away : 0;
  setGoal(x + lean * ((звезда?.x ?? x) - x) + dx, h + OVER_FLEET, y + lean * ((звезда?.y ?? y) - y) + dz);
  return Math.max(NEAREST_VIEW, 2.6 * span) / Math.max(0.25, fleetView.флотЗум);
}

function setGoal(x: number, h: number, z: number): void {
  goal[0] = x;
  goal[1] = h;
  goal[2] = z;
}

/** Where nothing is drawn, the picture of space beneath shows through. */
function clear(): void {
  const gl = _к3.gl!;
  _к3.дл = 0;
  _к3.у = 0;
  gl.viewport(0, 0, _к3.холст!.width, _к3.холст!.height);
  gl.disable(gl.SCISSOR_TEST);
  gl.depthMask(true);
  gl.clearColor(0, 0, 0, 0);
  gl.clear(gl.COLOR_BUFFER_BIT | gl.DEPTH_BUFFER_BIT);
  gl.enable(gl.BLEND);
  gl.disable(gl.DEPTH_TEST);
}

function drawFleet({ курс }: FleetWorldPlace): void {
  const { флотМеста, флотВыбран, флотФаза } = fleetView;
  флотМеста.length = 0;
  for (let i = 0; i < standing.length; i++) {
    const { номер, ship, x, h, z, size } = standing[i];
    const isSelected = номер === флотВыбран;
    const mesh = _к3Сетка(модельКорабляФлота(ship));
    if (mesh) {
      const bank = isSelected ? 0 : 0.04 * Math.sin(0.5 * флотФаза + 1.7 * i);
      _к3НарисоватьСетку(mesh, _к3МатрицаКорабля(mesh, x, h, z, курс, bank, isSelected ? size * 1.1 : size));
    }
    if (!projectInto(onScreen, x, h, z)) continue;
    const радиус = Math.max(LEAST_HIT, _к3РадиусНаЭкране(x, z, 0.8 * size, onScreen, h));
    флотМеста.push({ номер, x: onScreen.x, y: onScreen.y, радиус });
  }
}

/**
 * Far stars glow as on the map; the glow of a near one ends close to its disc. All lie behind the balls and the ships,
 * which they would wash out.
 */
function drawGlows(view: SceneCamera, stars: readonly VisibleStar[]): void {
  const limit = WIDEST_GLOW * Math.min(view.W, view.H);
  bindGlows(view);
  for (const { star, h } of stars) {
    const ball = starDrawRadius(star.visual);
    const glow = starSpriteRadius(star.visual) * 1.5 * (star.разлом ? 1.9 : 1);
    const centre = projectInto(onScreen, star.x, h, star.y) ? onScreen : null;
    const radius = (_к3РадиусНаЭкране(star.x, star.y, ball, centre, h) * glow) / ball;
    const damping = radius > limit ? limit / radius : 1;
    const colour = star.разлом ? RIFT_GLOW : _к3Цвет(starTint(star));
    drawGlow(star.x, h, star.y, glow * Math.max(0.35, damping), colour, 0.95 * Math.max(0.15, damping));
  }
}
