/** What lies around the field in its own numbers: the rocks, and, for a battle without a place in the galaxy, sun and worlds. */

import { _к3ВывестиПлоское, _к3Овал, type OvalOptions } from '../../map/gpu/flat-batch';
import { bindGlows, drawGlow } from '../../map/gpu/glow-pass';
import { _к3 } from '../../map/gpu/map-gpu-state';
import type { SceneCamera } from '../../map/gpu/map-records';
import { _к3Текстура } from '../../map/gpu/map-textures';
import { surfaceOf } from '../../map/gpu/planet-systems';
import { _к3Ось, bindSpheres, drawSphere, releaseSpheres, squashSphere } from '../../map/gpu/sphere-pass';
import { surfacePath } from '../../map/gpu/star-layers';
import { _к3Цвет } from '../../map/gpu/vectors';
import type { BattleViewApi, PlanetDisc } from '../view-api';
import { LONE_WORLD_DEPTH } from './battle-place';
import type { BattleViewState } from './view-state';

/** Shares of the field at which the system's other worlds stand. */
const FAR_WORLDS = [
  [0.88, 0.5],
  [0.1, 0.58],
  [0.93, 0.8],
  [0.07, 0.82],
  [0.62, 0.12],
] as const;
const SUNLIGHT = '#ffd97a';
const SUN_HEIGHT = 160;
const SUN_RADIUS = 30;
const SUN_GLOW = 110;
const LIGHT_HEIGHT = 220;
const ROCK_TINT = _к3Цвет('#8a7f74');
const ROCK_LIGHT = 0.8;
const RING_ALPHA = [0.45, 0.3, 0.2] as const;
const RING_PLANE: OvalOptions = { e1: [1, 0, 0], e2: [0, Math.sin(0.35), Math.cos(0.35)], N: 96 };

export function drawBackdrop(
  view: BattleViewState,
  camera: SceneCamera,
  hasPlace: boolean,
  now: number,
): void {
  const gl = _к3.gl!;
  const t = now / 1000;
  const { api, камни } = view;
  const share = api.drawnShare;
  const disc = hasPlace ? null : api.планета();
  gl.enable(gl.DEPTH_TEST);
  gl.depthMask(true);
  gl.blendFunc(gl.ONE, gl.ZERO);
  if (!hasPlace) drawSun(api, camera, t);
  bindSpheres(camera.vp, camera.глаз, false);
  const { ф } = _к3.пр.шар;
  const sun = api.светило();
  gl.uniform3f(ф.uLight, sun.x, LIGHT_HEIGHT, sun.y);
  if (disc) drawWorlds(api, disc, t);
  // They lie below the sun, with their dark sides up.
  gl.uniform3f(ф.uLight, camera.глаз[0], camera.глаз[1] + 400, camera.глаз[2]);
  gl.uniform1f(ф.uDim, ROCK_LIGHT);
  const crust = surfaceOf('crust');
  for (const { x, y, z, r, s, вр } of камни) {
    squashSphere(s[0], s[1], s[2]);
    drawSphere(x, y * share, z, r * share, crust, ROCK_TINT, вр + 0.05 * t);
  }
  releaseSpheres();
  if (disc && api.report.scene?.planetRing) drawRings(disc);
}

function drawSun(
  { report: { scene }, светило, drawnShare }: BattleViewApi,
  camera: SceneCamera,
  t: number,
): void {
  const gl = _к3.gl!;
  const { x, y } = светило();
  const code = scene?.starSurface;
  const colour = _к3Цвет(scene?.sunColor || SUNLIGHT);
  gl.depthMask(false);
  bindGlows(camera);
  drawGlow(x, SUN_HEIGHT * drawnShare, y, SUN_GLOW * drawnShare, colour, 0.9);
  gl.depthMask(true);
  gl.blendFunc(gl.ONE, gl.ZERO);
  bindSpheres(camera.vp, camera.глаз, true);
  const surface = code ? _к3Текстура(surfacePath(code)).т : null;
  drawSphere(x, SUN_HEIGHT * drawnShare, y, SUN_RADIUS * drawnShare, surface, colour, 0.01 * t);
}

function drawWorlds({ report: { scene }, FW, FH }: BattleViewApi, disc: PlanetDisc, t: number): void {
  const { шар } = _к3.пр;
  const { cx, cy, r, colors } = disc;
  _к3Ось(шар, 1.25);
  drawSphere(
    cx,
    -LONE_WORLD_DEPTH * r,
    cy,
    r,
    surfaceOf(scene?.planetKind ?? ''),
    _к3Цвет(colors[0] ?? '#7a8a6a'),
    0.004 * t,
  );
  _к3Ось(шар, 1.1);
  FAR_WORLDS.forEach(([x, y], i) => {
    const world = scene?.planets?.[i + 1];
    if (!world) return;
    const radius = 0.055 * Math.min(FW, FH) * (0.7 + (world.size || 2) / 3.4);
    const tint = _к3Цвет(world.colors?.[0] ?? '#8a90a0');
    drawSphere(FW * x, -1.4 * radius, FH * y, radius, surfaceOf(world.kind), tint, 0.01 * t + i);
  });
  _к3Ось(шар, 0);
}

function drawRings({ cx, cy, r, colors }: PlanetDisc): void {
  const gl = _к3.gl!;
  const colour = _к3Цвет(colors[2] ?? '#e8d9b8');
  gl.depthMask(false);
  RING_ALPHA.forEach((alpha, i) => {
    const inner = 1.45 + 0.28 * i;
    _к3Овал(cx, -LONE_WORLD_DEPTH * r, cy, r, r, inner, inner + 0.23, colour, alpha, alpha, RING_PLANE);
  });
  _к3ВывестиПлоское(false);
  gl.depthMask(true);
}
