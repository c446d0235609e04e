/** Fleets: a course of dashes, a ring in the owner's colour and the model of the largest ship. */

import { COLONIZER_HULL, модельКорабля } from '../../render3d';
import { settings } from '../../rules/state';
import { type FleetHitRecord, ФЛОТЫ_НА_КАРТЕ } from '../hit-lists';
import { _к3ВывестиПлоское, _к3Кольцо } from './flat-batch';
import { _к3СобратьФлоты } from './fleet-stacks';
import { _к3 } from './map-gpu-state';
import type { FleetStack, SceneCamera } from './map-records';
import { addRouteDashes, type Dashes } from './route-dashes';
import { isInView } from './scene-camera';
import {
  _к3ВключитьСетки,
  _к3ВыключитьСетки,
  _к3МатрицаКорабля,
  _к3НарисоватьСетку,
  _к3Сетка,
  SHIP_LIFT,
} from './ship-meshes';
import { _к3Цвет } from './vectors';

/**
 * Draws the fleets in two passes over the same stacks, because flat shapes and ship models need
 * different GPU programs. The first gathers courses and rings and draws them in one call, the
 * second draws the models over them. Along the way it leaves tap records, the stacks that need a
 * number and the flag for a visible moving fleet to other code.
 */
const DASHES: Dashes = { step: 10, fill: 1, alpha: 0.35, pixels: 1.3, leastWidth: 0.9 };
const HIT_RADIUS = 18;

type Kept = { -readonly [Key in keyof FleetHitRecord]: FleetHitRecord[Key] };

const hits: Kept[] = [];
const requests: unknown[] = [];

export function _к3Флоты(camera: SceneCamera): void {
  const gl = _к3.gl!;
  const { значки } = _к3;
  const stacks = _к3СобратьФлоты();
  _к3.isFleetFlying = false;
  gl.disable(gl.DEPTH_TEST);
  for (const stack of stacks) {
    const { путь, owner } = stack;
    // Comes before the view test, since a course can cross the window while its fleet is outside.
    // A setting that was never made counts as on.
    if (путь && settings.showFleetLines !== false) {
      addRouteDashes(путь, DASHES, _к3Цвет(owner.color));
    }
    stack.isInView = isInView(stack.x, stack.h, stack.y, camera);
    if (!stack.isInView) continue;
    addRing(stack);
    if (путь) _к3.isFleetFlying = true;
  }
  // Must come before the mesh program is bound, or the rings would land on top of the models.
  _к3ВывестиПлоское(false);

  let badges = 0;
  _к3ВключитьСетки(camera);
  for (let i = 0; i < stacks.length; i++) {
    const stack = stacks[i];
    ФЛОТЫ_НА_КАРТЕ.push(hitRecord(stack, i));
    // Only stacks of several ships get a number. Old entries are overwritten in place and the rest
    // is cut off after the loop.
    if (stack.n > 1) значки[badges++] = stack;
    if (stack.isInView) drawModel(stack);
  }
  _к3ВыключитьСетки();
  значки.length = badges;
}

function addRing({ x, y, h, размер, owner }: FleetStack): void {
  _к3.у = h;
  _к3Кольцо(x, y, 0.95 * размер, 1.25 * размер, _к3Цвет(owner.color), 0, 0.55);
}

/** A tap may keep the record: only its place changes, and another fleet gets another record. */
function hitRecord({ x, y, h, запись }: FleetStack, i: number): FleetHitRecord {
  // Comparing identity is enough, because take() in the stacks code makes a new request object
  // whenever the owner, star or route changes.
  if (requests[i] !== запись) {
    requests[i] = запись;
    hits[i] = { ...запись, x, y, h, радиус: HIT_RADIUS };
  }
  const hit = hits[i];
  hit.x = x;
  hit.y = y;
  hit.h = h;
  return hit;
}

function drawModel({ x, y, h, угол, вираж, размер, colonizer, hullId, owner }: FleetStack): void {
  // A pirate's colonizer keeps the model of its own hull.
  const key = colonizer && !owner.isPirate ? COLONIZER_HULL : hullId;
  const mesh = _к3Сетка(модельКорабля(owner.race, key, owner.isPirate, owner.isSwarm));
  // Without a mesh only the model is left out; the ring and the tap record remain.
  if (mesh) _к3НарисоватьСетку(mesh, _к3МатрицаКорабля(mesh, x, h + SHIP_LIFT, y, угол, вираж, размер));
}
