/**
 * The camera of a 3D scene. The map's point (x, y) lies at (x, 0, y) and +Y is up. At no yaw the top
 * of the screen is the side that is up on a flat map.
 */

import { UI } from '../../client/interface-state';
import type { Point } from '../../rules/state';
import { mapScrollX, mapScrollY, мирПоПрокрутке } from '../scroll-camera';
import { _к3 } from './map-gpu-state';
import type { SceneCamera } from './map-records';
import { multiplyInto, type Vector } from './vectors';

export interface ScreenPoint extends Point {
  /** Grows with the distance before the eye. */
  w: number;
}

const BEHIND_EYE = 0.0001;
const view = new Float32Array(16);
const projection = new Float32Array(16);
/** The point of the world that is projected next. */
const spot = { x: 0, y: 0, z: 0 };
const scratchPoint: ScreenPoint = { x: 0, y: 0, w: 0 };

/** The map builds this one anew in every frame and before every gesture step. */
const mapCamera = newSceneCamera();

export function _к3Камера(): SceneCamera {
  const { ширина: W, высота: H, наклон, рыскание } = _к3;
  const x = мирПоПрокрутке(mapScrollX() + W / 2);
  const y = мирПоПрокрутке(mapScrollY() + H / 2);
  return _к3КамераПо(x, y, UI.camera.scale || 1, наклон, рыскание, W, H, mapCamera);
}

/** Over a point of the galaxy plane, showing as much of it as a flat map of that scale would. */
export function _к3КамераПо(
  x: number,
  y: number,
  scale: number,
  tilt: number,
  yaw: number,
  W: number,
  H: number,
  into = newSceneCamera(),
): SceneCamera {
  const D = H / 2 / scale / Math.tan(_к3.поле / 2);
  set(into.цель, x, 0, y);
  place(into, D, tilt, yaw, W, H, 0.02 * D, 8 * D);
  into.масштаб = scale;
  return into;
}

/** At any point of space; the far plane reaches across the galaxy, so that neighbouring stars stay in sight. */
export function _к3КамераНа(
  target: Readonly<ArrayLike<number>>,
  D: number,
  tilt: number,
  yaw: number,
  W: number,
  H: number,
  into = newSceneCamera(),
): SceneCamera {
  set(into.цель, target[0], target[1], target[2]);
  place(into, D, tilt, yaw, W, H, Math.max(0.5, 0.02 * D), Math.max(4000, 40 * D));
  into.масштаб = H / 2 / (D * into.тангенс);
  return into;
}

/** Where a point of the world is on the screen; null when it lies behind the eye. */
export function _к3Экран(x: number, y: number, z: number): ScreenPoint | null {
  const point = { x: 0, y: 0, w: 0 };
  return projectInto(point, x, y, z) ? point : null;
}

/** As `_к3Экран`, into a point that the caller keeps; false behind the eye. */
export function projectInto(out: ScreenPoint, x: number, y: number, z: number): boolean {
  spot.x = x;
  spot.y = y;
  spot.z = z;
  return projectSpot(out);
}

function projectSpot(out: ScreenPoint): boolean {
  const { vp: m, W, H } = _к3.кам!;
  const { x, y, z } = spot;
  const w = m[3] * x + m[7] * y + m[11] * z + m[15];
  if (w <= BEHIND_EYE) return false;
  out.x = (((m[0] * x + m[4] * y + m[8] * z + m[12]) / w) * 0.5 + 0.5) * W;
  out.y = (0.5 - ((m[1] * x + m[5] * y + m[9] * z + m[13]) / w) * 0.5) * H;
  out.w = w;
  return true;
}

/** Whether anything at the point, and up to so many pixels around it, is on the screen. */
export function isInView(x: number, y: number, z: number, camera: SceneCamera, margin?: number): boolean {
  spot.x = x;
  spot.y = y;
  spot.z = z;
  return isSpotInView(camera, margin);
}

function isSpotInView({ W, H }: SceneCamera, margin = 100): boolean {
  if (!projectSpot(scratchPoint)) return false;
  const { x: across, y: down } = scratchPoint;
  return across > -margin && across < W + margin && down > -margin && down < H + margin;
}

/**
 * The point of the galaxy plane, or of one at another height, under a point of the screen; null at the horizon and
 * above it.
 */
export function _к3Плоскость(screenX: number, screenY: number, height = 0): Point | null {
  const { W, H, f, s, u, глаз, тангенс, отн } = _к3.кам ?? _к3Камера();
  const right = ((2 * screenX) / W - 1) * тангенс * отн;
  const up = (1 - (2 * screenY) / H) * тангенс;
  const down = f[1] + s[1] * right + u[1] * up;
  // Written so that the numbers of a view without height are refused too.
  if (!(down <= -BEHIND_EYE)) return null;
  const t = (height - глаз[1]) / down;
  return {
    x: глаз[0] + (f[0] + s[0] * right + u[0] * up) * t,
    y: глаз[2] + (f[2] + s[2] * right + u[2] * up) * t,
  };
}

/** Layout pixels for a world unit at the depth of a point. */
export function pixelsAt({ w }: ScreenPoint): number {
  const { H, тангенс } = _к3.кам!;
  return H / (2 * тангенс * w);
}

/** The radius on screen of a sphere at (x, height, z) whose centre shows at `centre`. */
export function _к3РадиусНаЭкране(x: number, z: number, r: number, centre: Point | null, height = 0): number {
  const { u } = _к3.кам!;
  if (!centre || !projectInto(scratchPoint, x + u[0] * r, height + u[1] * r, z + u[2] * r)) return 0;
  return Math.hypot(scratchPoint.x - centre.x, scratchPoint.y - centre.y);
}

/** The camera looks at its target from distance D. */
function place(
  into: SceneCamera,
  D: number,
  tilt: number,
  yaw: number,
  W: number,
  H: number,
  near: number,
  far: number,
): void {
  const { глаз, цель, f, s, u } = into;
  const out = D * Math.sin(tilt);
  set(глаз, цель[0] + out * Math.sin(yaw), цель[1] + D * Math.cos(tilt), цель[2] + out * Math.cos(yaw));
  set(f, -Math.sin(tilt) * Math.sin(yaw), -Math.cos(tilt), -Math.sin(tilt) * Math.cos(yaw));
  // The screen's up laid on the plane is (−sin yaw, 0, −cos yaw), so the right is level at every tilt.
  set(s, Math.cos(yaw), 0, -Math.sin(yaw));
  set(u, s[1] * f[2] - s[2] * f[1], s[2] * f[0] - s[0] * f[2], s[0] * f[1] - s[1] * f[0]);
  into.W = W;
  into.H = H;
  into.D = D;
  into.отн = W / Math.max(1, H);
  into.тангенс = Math.tan(_к3.поле / 2);
  fillView(into);
  projection[0] = 1 / into.тангенс / into.отн;
  projection[5] = 1 / into.тангенс;
  projection[10] = (far + near) / (near - far);
  projection[11] = -1;
  projection[14] = (2 * far * near) / (near - far);
  multiplyInto(into.vp, projection, view);
  _к3.кам = into;
}

function fillView({ глаз, f, s, u }: SceneCamera): void {
  for (let axis = 0; axis < 3; axis++) {
    view[axis * 4] = s[axis];
    view[axis * 4 + 1] = u[axis];
    view[axis * 4 + 2] = -f[axis];
  }
  view[12] = -(s[0] * глаз[0] + s[1] * глаз[1] + s[2] * глаз[2]);
  view[13] = -(u[0] * глаз[0] + u[1] * глаз[1] + u[2] * глаз[2]);
  view[14] = f[0] * глаз[0] + f[1] * глаз[1] + f[2] * глаз[2];
  view[15] = 1;
}

export function newSceneCamera(): SceneCamera {
  return {
    W: 0,
    H: 0,
    D: 0,
    глаз: [0, 0, 0],
    цель: [0, 0, 0],
    f: [0, 0, 0],
    s: [0, 0, 0],
    u: [0, 0, 0],
    отн: 1,
    тангенс: 1,
    vp: new Float32Array(16),
    масштаб: 1,
  };
}

function set(out: Vector, x: number, y: number, z: number): void {
  out[0] = x;
  out[1] = y;
  out[2] = z;
}
