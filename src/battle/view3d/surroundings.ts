/** What the galaxy shows around a battle, at its true places: the stars, the system with its worlds, the base. */
import { drawOrbitalBase } from '../../map/gpu/bases-and-convoys';
import { bindGlows, drawGlow } from '../../map/gpu/glow-pass';
import { _к3 } from '../../map/gpu/map-gpu-state';
import type { SceneCamera } from '../../map/gpu/map-records';
import { _к3Система, planetSpin, type ShownDefence, surfaceOf } from '../../map/gpu/planet-systems';
import { _к3ВключитьСетки, _к3ВыключитьСетки } from '../../map/gpu/ship-meshes';
import { bindSpheres, drawSphere, releaseSpheres } from '../../map/gpu/sphere-pass';
import { drawStarBalls, RIFT_GLOW } from '../../map/gpu/star-layers';
import { _к3Цвет } from '../../map/gpu/vectors';
import { starsAround } from '../../map/gpu/visible-stars';
import { starTint } from '../../map/star-look';
import { starSpriteRadius, моёМесто } from '../../rules/state';
import type { FramePlace } from './battle-place';

const SIGHT = 1200;
/** Of the field's width. */
const TALLEST_BASE = 0.3;

/** `fieldWidth` in units of the galaxy. */
export function _б3Обстановка(
  camera: SceneCamera,
  place: FramePlace,
  fieldWidth: number,
  defence: ShownDefence,
): void {
  const gl = _к3.gl!;
  const { зв } = place;
  const stars = starsAround(зв, SIGHT);
  gl.disable(gl.DEPTH_TEST);
  bindGlows(camera);
  for (const { star, h } of stars) {
    const half = starSpriteRadius(star.visual) * (star.разлом ? 1.9 : 1.5);
    drawGlow(star.x, h, star.y, half, star.разлом ? RIFT_GLOW : _к3Цвет(starTint(star)), 0.95);
  }
  drawStarBalls(camera, stars);
  _к3Система(camera, зв, defence);
  lightWorld(camera, place);
  _к3ВключитьСетки(camera);
  drawOrbitalBase({ star: зв, h: place.hЗв }, моёМесто(), TALLEST_BASE * fieldWidth);
  _к3ВыключитьСетки();
  gl.depthMask(true);
}

/** The field looks down on the world's night side for half a year: some light comes from over the viewer's shoulder. */
function lightWorld({ vp, глаз, f, s, u }: SceneCamera, { зв, цПл, rП, hЗв }: FramePlace): void {
  const world = зв.visual.planets[0];
  if (!world) return;
  const gl = _к3.gl!;
  const away = Math.hypot(зв.x - цПл[0], зв.y - цПл[2]) || 1;
  gl.enable(gl.DEPTH_TEST);
  gl.depthMask(true);
  gl.blendFunc(gl.ONE, gl.ZERO);
  bindSpheres(vp, глаз, false);
  const reach = 4 * rП;
  const towards = (axis: 0 | 1 | 2) => 0.6 * (u[axis] - f[axis]) - 0.5 * s[axis];
  gl.uniform3f(
    _к3.пр.шар.ф.uLight,
    цПл[0] + ((0.5 * (зв.x - цПл[0])) / away + towards(0)) * reach,
    hЗв + towards(1) * reach,
    цПл[2] + ((0.5 * (зв.y - цПл[2])) / away + towards(2)) * reach,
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
