/** Sparks above and below the galaxy plane, and rocks that cross it: they give the map its depth. */
import { ANIM_T } from '../../client/year-time';
import { G, hashStr, lengthOf, mulberry32, type RandomSource } from '../../rules/state';
import { addQuad, setCorner } from './flat-batch';
import { _к3 } from './map-gpu-state';
import type { SceneCamera } from './map-records';
import { _к3Текстура } from './map-textures';
import { isInView } from './scene-camera';
import { bindSpheres, drawSphere, lightWorlds, releaseSpheres, squashSphere } from './sphere-pass';
import { rgb } from './vectors';

export interface MapRock {
  /** Direction of travel in radians, and speed in map units a second. */
  readonly ang: number;
  readonly speed: number;
  readonly size: number;
  readonly spin: number;
  /** Where along its path, and how far beside the middle, it runs. */
  readonly phase: number;
  readonly lane: number;
}

const MAP_ROCK_COUNT = 9;

const SPARKS = 160;
const SPARK_COLOUR = rgb(200, 220, 255);
const ROCK_TINT = [0.55, 0.5, 0.46] as const;
const BEYOND_GALAXY = 40;
const BEYOND_VIEW = 60;

/** Made for a galaxy of that size. */
let rocks: readonly MapRock[] = [];
let rocksFor = { w: 0, h: 0 };

/** The same rocks in every galaxy of one size. */
export function mapRocks(): readonly MapRock[] {
  if (!G?.galaxy) return [];
  const { w, h } = G.galaxy;
  if (rocksFor.w !== w || rocksFor.h !== h) {
    const next = mulberry32(hashStr(`rocks_${w}_${h}`));
    rocks = Array.from({ length: MAP_ROCK_COUNT }, () => drawRock(next));
    rocksFor = { w, h };
  }
  return rocks;
}

/** The draws that nobody reads fix the values of the rocks after this one. */
function drawRock(next: RandomSource): MapRock {
  const rock = {
    ang: next() * 2 * Math.PI,
    speed: 7 + next() * 14,
    size: 2.6 + next() * 4.2,
    spin: (next() - 0.5) * 1.2,
    phase: next() * 10_000,
    lane: next(),
  };
  for (let i = 0; i < 9; i++) next();
  const craters = 2 + Math.floor(next() * 3);
  for (let i = 0; i < 3 * craters; i++) next();
  return rock;
}

export function _к3Пыль({ s, u, масштаб }: SceneCamera): void {
  _к3.у = 0;
  const { w, h } = G.galaxy;
  // Without the least width of lines: near by, that would make squares of them.
  const size = 2.2 / масштаб;
  const rx = s[0] * size;
  const rz = s[2] * size;
  const ux = u[0] * size;
  const uy = u[1] * size;
  const uz = u[2] * size;
  for (let i = 0; i < SPARKS; i++) {
    const x = (137.5 * i) % w;
    const y = (((0.618 * i) % 1) - 0.5) * 120;
    const z = (971.3 * i) % h;
    const alpha = Math.max(0, 0.25 + 0.2 * Math.sin(1.4 * ANIM_T + i));
    // Bright in the middle alone, or a spark near by would be a tile.
    setCorner(0, x - rx, y, z - rz, 0);
    setCorner(4, x, y, z, 2 * alpha);
    setCorner(12, x + rx, y, z + rz, 0);
    setCorner(8, x + ux, y + uy, z + uz, 0);
    addQuad(SPARK_COLOUR);
    setCorner(8, x - ux, y - uy, z - uz, 0);
    addQuad(SPARK_COLOUR);
  }
}

export function _к3Камни(camera: SceneCamera): void {
  _к3.у = 0;
  const gl = _к3.gl!;
  const { ф } = _к3.пр.шар;
  gl.enable(gl.DEPTH_TEST);
  gl.depthMask(true);
  gl.blendFunc(gl.ONE, gl.ZERO);
  bindSpheres(camera.vp, camera.глаз, false);
  lightWorlds(camera.глаз[0], camera.глаз[1] + 400, camera.глаз[2]);
  gl.uniform1f(ф.uDim, 0.85);
  const crust = _к3Текстура('planets/crust.jpg').т;
  const all = mapRocks();
  for (let i = 0; i < all.length; i++) drawRockBall(all[i], i, camera, crust);
  releaseSpheres();
}

function drawRockBall(rock: MapRock, i: number, camera: SceneCamera, crust: WebGLTexture | null): void {
  const { w, h } = G.galaxy;
  const { ang, speed, size, spin, phase, lane } = rock;
  const span = lengthOf(w, h) + 200;
  const along = ((ANIM_T * speed + phase) % span) - span / 2;
  const cx = Math.cos(ang);
  const cy = Math.sin(ang);
  const x = w / 2 + cx * along - cy * (lane - 0.5) * 0.9 * h;
  const z = h / 2 + cy * along + cx * (lane - 0.5) * 0.9 * w;
  if (x < -BEYOND_GALAXY || x > w + BEYOND_GALAXY || z < -BEYOND_GALAXY || z > h + BEYOND_GALAXY) return;
  if (!isInView(x, 0, z, camera, BEYOND_VIEW)) return;
  squashSphere(1, 0.62 + 0.1 * (i % 3), 0.8);
  drawSphere(x, (((0.37 * i) % 1) - 0.3) * 60, z, 1.3 * size, crust, ROCK_TINT, ANIM_T * spin * 0.15 + phase);
}
