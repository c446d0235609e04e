/**
 * The cameras of a frame. All three look the same way; one counts in field pixels, one in units of the galaxy, and
 * the battle's own takes field pixels to where they lie in the galaxy.
 */

import { _к3 } from '../../map/gpu/map-gpu-state';
import type { SceneCamera } from '../../map/gpu/map-records';
import {
  _к3КамераНа,
  _к3КамераПо,
  newSceneCamera,
  projectInto,
  type ScreenPoint,
} from '../../map/gpu/scene-camera';
import { multiplyInto, type Vector } from '../../map/gpu/vectors';
import { lengthOf } from '../../rules/state';
import type { FieldFit } from '../view-api';
import type { FramePlace } from './battle-place';
import { _б3Режиссёр } from './director';
import type { BattleViewState } from './view-state';

/** They are built anew in each frame. */
let field: SceneCamera | undefined;
let world: SceneCamera | undefined;
let battle: SceneCamera | undefined;
const transfer = new Float32Array(16);
const target: Vector = [0, 0, 0];

/** By the director while it drives, else by the player's own view. */
export function fieldCamera(
  view: BattleViewState,
  { width: W, height: H }: FieldFit,
  now: number,
): SceneCamera {
  const { реж, api } = view;
  if (реж.вкл) {
    _б3Режиссёр(реж, api, W, H, now);
    field = _к3КамераПо(реж.x, реж.y, реж.зум, реж.тета, реж.пси, W, H, field);
  } else {
    const { зум, x, y, тета, пси } = api.вид();
    field = _к3КамераПо((W / 2 - x) / зум, (H / 2 - y) / зум, зум, тета, пси, W, H, field);
  }
  return field;
}

/** What the field's camera sees, from within the galaxy. */
export function worldCamera(
  { цель, D, W, H }: SceneCamera,
  place: FramePlace,
  view: BattleViewState,
): SceneCamera {
  const { FW, FH } = view.api;
  const { К, центр } = place;
  target[0] = центр[0] + (цель[0] - FW / 2) * К;
  target[1] = центр[1] + цель[1] * К;
  target[2] = центр[2] + (цель[2] - FH / 2) * К;
  const { тета, пси } = view.реж.вкл ? view.реж : view.api.вид();
  world = _к3КамераНа(target, D * К, тета, пси, W, H, world);
  return world;
}

export function battleCamera(
  from: SceneCamera,
  seen: SceneCamera,
  place: FramePlace,
  view: BattleViewState,
): SceneCamera {
  const { FW, FH } = view.api;
  const { К, центр } = place;
  battle ??= newSceneCamera();
  const { vp, глаз } = battle;
  Object.assign(battle, from);
  battle.vp = vp;
  battle.глаз = глаз;
  transfer[0] = transfer[5] = transfer[10] = К;
  transfer[12] = центр[0] - (FW / 2) * К;
  transfer[13] = центр[1];
  transfer[14] = центр[2] - (FH / 2) * К;
  transfer[15] = 1;
  multiplyInto(vp, seen.vp, transfer);
  for (let axis = 0; axis < 3; axis++) глаз[axis] = (seen.глаз[axis] - transfer[12 + axis]) / К;
  return battle;
}

/** Where the last frame showed a point, in pixels of the field's opening; false behind the eye. */
export function projectBattle(
  { camera }: BattleViewState,
  out: ScreenPoint,
  x: number,
  h: number,
  y: number,
): boolean {
  if (!camera) return false;
  const before = _к3.кам;
  _к3.кам = camera;
  const isShown = projectInto(out, x, h, y);
  _к3.кам = before;
  return isShown;
}

/** On the screen, of a sphere whose middle shows there. */
export function radiusOnScreen(
  view: BattleViewState,
  at: ScreenPoint,
  x: number,
  h: number,
  y: number,
  r: number,
): number {
  const { u } = view.camera!;
  if (!projectBattle(view, edge, x + u[0] * r, h + u[1] * r, y + u[2] * r)) return 0;
  return lengthOf(edge.x - at.x, edge.y - at.y);
}

const edge: ScreenPoint = { x: 0, y: 0, w: 0 };
