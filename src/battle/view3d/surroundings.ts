/** What the galaxy shows around a battle, at its true places: the stars, the system with its worlds, the base. */

import { ANIM_T } from '../../client/year-time';
import { bindGlows, drawGlow } from '../../map/gpu/glow-pass';
import { keptAt } from '../../map/gpu/kept-records';
import { _к3 } from '../../map/gpu/map-gpu-state';
import { _к3Система, planetSpin, surfaceOf } from '../../map/gpu/planet-systems';
import type { SceneCamera } from '../../map/gpu/scene-camera';
import {
  _к3ВключитьСетки,
  _к3ВыключитьСетки,
  _к3МатрицаКорабля,
  _к3НарисоватьСетку,
  _к3Сетка,
  MODEL_FRAME_WIDTH,
} from '../../map/gpu/ship-meshes';
import { bindSpheres, drawSphere, releaseSpheres } from '../../map/gpu/sphere-pass';
import { _к3Высота } from '../../map/gpu/star-heights';
import { drawStarBalls } from '../../map/gpu/star-layers';
import { _к3Цвет, rgb } from '../../map/gpu/vectors';
import { ballRadius, type VisibleStar } from '../../map/gpu/visible-stars';
import { starTint } from '../../map/star-look';
import { модельСтанции } from '../../render3d';
import { G, getPlayer, type Star, starSpriteRadius } from '../../rules/state';
import type { FramePlace } from './battle-place';

const SIGHT = 1200;
const RIFT_GLOW = rgb(150, 70, 220);
const ORBITAL_BASE = 5;
/** Of the field's width. */
const TALLEST_BASE = 0.3;

const records: VisibleStar[] = [];
const stars: VisibleStar[] = [];

/** `fieldWidth` in units of the galaxy. */
export function _б3Обстановка(camera: SceneCamera, place: FramePlace, fieldWidth: number): void {
  const gl = _к3.gl!;
  const { зв } = place;
  findStars(зв);
  gl.disable(gl.DEPTH_TEST);
  bindGlows(camera);
  for (const { star, h } of stars) {
    const half = starSpriteRadius(star.visual) * (star.разлом ? 1.9 : 1.5);
    drawGlow(star.x, h, star.y, half, star.разлом ? RIFT_GLOW : _к3Цвет(starTint(star)), 0.95);
  }
  drawStarBalls(camera, stars);
  _к3Система(camera, зв);
  lightWorld(camera, place);
  if (зв.colony?.buildings.includes(ORBITAL_BASE)) drawBase(camera, place, fieldWidth);
  gl.depthMask(true);
}

/** The field looks down on the world's night side for half a year: some light comes from over the viewer's shoulder. */
function lightWorld({ vp, глаз, s, u }: SceneCamera, { зв, цПл, rП, hЗв }: FramePlace): void {
  const world = зв.visual.planets[0];
  if (!world) return;
  const gl = _к3.gl!;
  const away = Math.hypot(зв.x - цПл[0], зв.y - цПл[2]) || 1;
  gl.enable(gl.DEPTH_TEST);
  gl.depthMask(true);
  gl.blendFunc(gl.ONE, gl.ZERO);
  bindSpheres(vp, глаз, false);
  const reach = 4 * rП;
  gl.uniform3f(
    _к3.пр.шар.ф.uLight,
    цПл[0] + ((зв.x - цПл[0]) / away + 0.9 * u[0] - 0.7 * s[0]) * reach,
    hЗв + (0.9 * u[1] + 0.5) * reach,
    цПл[2] + ((зв.y - цПл[2]) / away + 0.9 * u[2] - 0.7 * s[2]) * reach,
  );
  drawSphere(
    цПл[0],
    hЗв,
    цПл[2],
    1.003 * rП,
    surfaceOf(world.kind),
    _к3Цвет(world.colors[0]),
    planetSpin(world),
  );
  releaseSpheres();
}

function findStars({ x, y }: Star): void {
  stars.length = 0;
  for (const star of G.galaxy.stars) {
    if (Math.hypot(star.x - x, star.y - y) >= SIGHT) continue;
    const record = keptAt(records, stars.length);
    record.star = star;
    record.h = _к3Высота(star);
    stars.push(record);
  }
}

function drawBase(camera: SceneCamera, { зв, hЗв }: FramePlace, fieldWidth: number): void {
  const mesh = _к3Сетка(модельСтанции(getPlayer(зв.ownerId)?.race));
  if (!mesh) return;
  const r = ballRadius(зв);
  const height = Math.min(2 * r + 20, TALLEST_BASE * fieldWidth);
  const heading = ANIM_T * 0.55 + 0.01 * (зв.x + зв.y);
  _к3ВключитьСетки(camera);
  const [x, y] = [зв.x + 2.9 * r, зв.y - 2.6 * r];
  const base = _к3МатрицаКорабля(mesh, x, hЗв + 0.35 * height, y, heading, 0, height / MODEL_FRAME_WIDTH);
  _к3НарисоватьСетку(mesh, base);
  _к3ВыключитьСетки();
}
