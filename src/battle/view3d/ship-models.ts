/** Ships, satellites and wrecks as models. */

import { _к3 } from '../../map/gpu/map-gpu-state';
import type { SceneCamera } from '../../map/gpu/map-records';
import {
  _к3ВключитьСетки,
  _к3ВыключитьСетки,
  _к3МатрицаКорабля,
  _к3НарисоватьСетку,
  _к3Сетка,
  cutMesh,
  drawWholeMeshes,
  MODEL_FRAME_WIDTH,
} from '../../map/gpu/ship-meshes';
import { type ModelHandle, модельОбороны } from '../../render3d';
import type { BattleUnit } from '../records';
import type { ShipFocus } from '../view-api';
import type { TrackedUnit, WreckHalf } from './view-records';
import type { BattleViewState } from './view-state';
import { leaveWrecks, WRECK_DRIFTS } from './wrecks';

const DEGREE = Math.PI / 180;
const SATELLITE_HEIGHT = 6;
const SATELLITE_SHARE = 1.8;
const LEAST_OPACITY = 0.05;
const STEEPEST_PITCH = 0.5;
const WRECK_LIGHT = 0.28;
const WRECK_SINKS = 14;
/** Where the hand's tilt of a ship in focus begins. */
const LEVEL_TILT = 0.42;

/** Ships fly at different heights, which the battle itself knows nothing of. */
export function _б3Высота({ snap, класс, фаза }: BattleUnit, t: number): number {
  if (snap.sat) return SATELLITE_HEIGHT;
  // The phase keeps ships of one class from bobbing in step. Light ones stay within 27 of the
  // plane, middle ones between 3 and 17 above it, the rest between 1 and 7 below.
  if (класс === 'лёгкий') return 22 * Math.sin(0.9 * t + фаза) + 5 * Math.sin(2.1 * t + 1.7 * фаза);
  if (класс === 'средний') return 10 + 7 * Math.sin(0.5 * t + фаза);
  return -4 + 3 * Math.sin(0.3 * t + фаза);
}

/** Those no longer on the field become wrecks. */
export function trackUnits(view: BattleViewState): void {
  const { следим, living, api, now } = view;
  const units = api.юниты();
  view.frame++;
  for (let i = 0; i < units.length; i++) {
    const unit = units[i];
    const h = _б3Высота(unit, now / 1000) * api.drawnShare;
    let ship = следим.get(unit);
    if (!ship) {
      // The model is kept here because the wreck is built from this record after the unit has left
      // the list.
      ship = { unit, модель: unit.модель, h, hBefore: h, opacity: 1, seen: 0 };
      следим.set(unit, ship);
    }
    const { opacity } = unit.el.style;
    // The old height has to be saved before the new one replaces it: drawUnit takes the climb from
    // their difference.
    ship.hBefore = ship.h;
    ship.h = h;
    // An empty string means that no inline opacity is set; Number('') would give 0 and hide the
    // ship.
    ship.opacity = opacity === '' ? 1 : Number(opacity);
    ship.seen = view.frame;
    living[i] = ship;
  }
  // Cut to length before leaveWrecks, which looks for departed ships only when more are tracked
  // than live.
  living.length = units.length;
  leaveWrecks(view);
}

export function drawShips(view: BattleViewState, camera: SceneCamera): void {
  const { api, living, остовы } = view;
  const share = api.drawnShare;
  const focus = api.focus();
  _к3ВключитьСетки(camera);
  for (const ship of living) {
    // A ship too faint to draw is still tracked, so fading alone doesn't make a wreck of it.
    if (ship.opacity >= LEAST_OPACITY) drawUnit(view, ship, focus?.unit === ship.unit ? focus : null, camera);
  }
  for (const { cx, cy, size } of api.спутники()) {
    drawModel(модельОбороны(), cx, 0, cy, 180, size * SATELLITE_SHARE * share);
  }
  for (const { модель, cx, cy, h, курс, size } of api.sceneShips()) {
    drawModel(модель, cx, h, cy, курс, size * share);
  }
  // A uniform holds for the draws that follow, so it is set only after the ships and satellites.
  _к3.gl!.uniform1f(_к3.пр.сетка.ф.uDim, WRECK_LIGHT);
  for (const half of остовы) drawWreck(view, half);
  drawWholeMeshes();
  _к3ВыключитьСетки();
}

/** The nose follows the climb. */
function drawUnit(
  { api, step }: BattleViewState,
  { unit, h, hBefore }: TrackedUnit,
  focus: ShipFocus | null,
  { s }: SceneCamera,
): void {
  const { cx, cy, size, скорость, snap } = unit;
  const model = unit.модель ?? (snap.sat ? модельОбороны() : null);
  // Height gained per second against forward speed, in radians. A rise of 0.5 in a step of 0.02 s
  // is 25 a second, which at speed 60 gives about 0.39. A speed of zero counts as 60, and the
  // floor of 20 keeps slow ships from standing on end.
  const climb = Math.atan2((h - hBefore) / step, Math.max(20, скорость || 60));
  let pitch = Math.max(-STEEPEST_PITCH, Math.min(STEEPEST_PITCH, climb));
  let heading = unit.курс;
  let bank = unit.крен;
  if (focus) {
    heading += focus.дПоворот / DEGREE;
    // The hand tilts the ship about the level line across the screen, whichever way it points.
    const tilt = focus.наклон - LEVEL_TILT;
    // Taken after the focus has turned the heading, so the tilt is split by where the nose points
    // now: along `s` it all goes into bank, square to `s` into pitch. Bank is in degrees and pitch
    // in radians, hence the one division. The hand's share comes after the clamp and may exceed
    // STEEPEST_PITCH.
    const nose = heading * DEGREE;
    bank -= ((s[0] * Math.cos(nose) + s[2] * Math.sin(nose)) * tilt) / DEGREE;
    pitch += (s[2] * Math.cos(nose) - s[0] * Math.sin(nose)) * tilt;
  }
  const mesh = _к3Сетка(model);
  if (!mesh) return;
  const share = (size * api.drawnShare) / MODEL_FRAME_WIDTH;
  const place = _к3МатрицаКорабля(mesh, cx, h, cy, heading * DEGREE, -bank * DEGREE, share, pitch);
  _к3НарисоватьСетку(mesh, place);
}

/** Thrown apart by the blast, the halves drift on and go dark; the last fifth of the time takes them away. */
function drawWreck({ api, now }: BattleViewState, half: WreckHalf): void {
  const { модель, x, y, h, курс, крен, size, dx, dy, вр, isBow, т0 } = half;
  const mesh = _к3Сетка(модель);
  if (!mesh) return;
  const share = api.drawnShare;
  const f = (now - т0) / WRECK_DRIFTS;
  // Fast at first, then slowing: halfway through the time the half has covered 0.875 of its way.
  // leaveWrecks drops halves older than WRECK_DRIFTS, which keeps f from passing 1.
  const drift = (1 - (1 - f) ** 3) * share;
  // Full size until f is 0.8, half at 0.9, nothing at 1.
  const left = size * share * (1 - 5 * Math.max(0, f - 0.8));
  const heading = (курс + вр * f) * DEGREE;
  const bank = -(крен + 0.5 * вр * f) * DEGREE;
  const height = h - WRECK_SINKS * f * share;
  const place = _к3МатрицаКорабля(
    mesh,
    x + dx * drift,
    height,
    y + dy * drift,
    heading,
    bank,
    left / MODEL_FRAME_WIDTH,
  );
  // The last argument falls from 1.5 to 0 within the first quarter of the drift. The cut comes
  // before the draw and takes the same place and heading, so it turns with the half.
  cutMesh(mesh, place, heading, isBow, 1.5 * Math.max(0, 1 - 4 * f));
  _к3НарисоватьСетку(mesh, place);
}

/** Level, with the heading in degrees. */
function drawModel(
  model: ModelHandle | null,
  x: number,
  h: number,
  y: number,
  heading: number,
  size: number,
): void {
  const mesh = _к3Сетка(model);
  if (!mesh) return;
  const place = _к3МатрицаКорабля(mesh, x, h, y, heading * DEGREE, 0, size / MODEL_FRAME_WIDTH);
  _к3НарисоватьСетку(mesh, place);
}
