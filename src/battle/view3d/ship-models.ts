/** Ships, satellites and wrecks as models. */

import { _к3 } from '../../map/gpu/map-gpu-state';
import type { SceneCamera } from '../../map/gpu/scene-camera';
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
import type { BattleViewState, TrackedUnit } from './view-state';
import { leaveWrecks, WRECK_DRIFTS, type WreckHalf } from './wrecks';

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
  if (класс === 'лёгкий') return 22 * Math.sin(0.9 * t + фаза) + 5 * Math.sin(2.1 * t + 1.7 * фаза);
  if (класс === 'средний') return 10 + 7 * Math.sin(0.5 * t + фаза);
  return -4 + 3 * Math.sin(0.3 * t + фаза);
}

/** Those no longer on the field become wrecks. */
export function trackUnits(view: BattleViewState, units: readonly BattleUnit[], now: number): void {
  const { следим, api } = view;
  view.frame++;
  for (const unit of units) {
    const h = _б3Высота(unit, now / 1000) * api.drawnShare;
    const tracked = следим.get(unit);
    if (tracked) {
      tracked.hBefore = tracked.h;
      tracked.h = h;
      tracked.seen = view.frame;
    } else следим.set(unit, { unit, модель: unit.модель, h, hBefore: null, seen: view.frame });
  }
  leaveWrecks(view, now);
}

export function drawShips(
  view: BattleViewState,
  units: readonly BattleUnit[],
  camera: SceneCamera,
  now: number,
): void {
  const { api, следим, остовы } = view;
  const share = api.drawnShare;
  const step = view.прошлыйКадр ? Math.max(0.001, Math.min(0.1, (now - view.прошлыйКадр) / 1000)) : 0.016;
  const focus = api.focus();
  _к3ВключитьСетки(camera);
  for (const unit of units) {
    if (opacityOf(unit) < LEAST_OPACITY) continue;
    drawUnit(unit, следим.get(unit)!, step, share, focus?.unit === unit ? focus : null, camera);
  }
  for (const { cx, cy, size } of api.спутники()) {
    drawModel(модельОбороны(), cx, 0, cy, 180, 0, size * SATELLITE_SHARE * share);
  }
  for (const { модель, cx, cy, h, курс, size } of api.sceneShips()) {
    drawModel(модель, cx, h, cy, курс, 0, size * share);
  }
  _к3.gl!.uniform1f(_к3.пр.сетка.ф.uDim, WRECK_LIGHT);
  for (const half of остовы) drawWreck(half, (now - half.т0) / WRECK_DRIFTS, share);
  drawWholeMeshes();
  _к3ВыключитьСетки();
}

export function opacityOf({ el }: BattleUnit): number {
  return el.style.opacity === '' ? 1 : Number(el.style.opacity);
}

/** The nose follows the climb. */
function drawUnit(
  unit: BattleUnit,
  { h, hBefore }: TrackedUnit,
  step: number,
  share: number,
  focus: ShipFocus | null,
  { s }: SceneCamera,
): void {
  const { cx, cy, size, скорость, snap } = unit;
  const model = unit.модель ?? (snap.sat ? модельОбороны() : null);
  const climb = hBefore === null ? 0 : Math.atan2((h - hBefore) / step, Math.max(20, скорость || 60));
  let pitch = Math.max(-STEEPEST_PITCH, Math.min(STEEPEST_PITCH, climb));
  let heading = unit.курс;
  let bank = unit.крен;
  if (focus) {
    heading += focus.дПоворот / DEGREE;
    // The hand tilts the ship about the level line across the screen, whichever way it points.
    const tilt = focus.наклон - LEVEL_TILT;
    const nose = heading * DEGREE;
    bank -= ((s[0] * Math.cos(nose) + s[2] * Math.sin(nose)) * tilt) / DEGREE;
    pitch += (s[2] * Math.cos(nose) - s[0] * Math.sin(nose)) * tilt;
  }
  drawModel(model, cx, h, cy, heading, bank, size * share, pitch);
}

/** Thrown apart by the blast, the halves drift on and go dark; the last fifth of the time takes them away. */
function drawWreck(half: WreckHalf, f: number, share: number): void {
  const { модель, x, y, h, курс, крен, size, dx, dy, вр, isBow } = half;
  const mesh = _к3Сетка(модель);
  if (!mesh) return;
  const drift = (1 - (1 - f) ** 3) * share;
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
  cutMesh(mesh, place, heading, isBow, 1.5 * Math.max(0, 1 - 4 * f));
  _к3НарисоватьСетку(mesh, place);
}

/** Heading and bank in degrees. */
function drawModel(
  model: ModelHandle | null,
  x: number,
  h: number,
  y: number,
  heading: number,
  bank: number,
  size: number,
  pitch = 0,
): void {
  const mesh = _к3Сетка(model);
  if (!mesh) return;
  const place = _к3МатрицаКорабля(
    mesh,
    x,
    h,
    y,
    heading * DEGREE,
    -bank * DEGREE,
    size / MODEL_FRAME_WIDTH,
    pitch,
  );
  _к3НарисоватьСетку(mesh, place);
}
