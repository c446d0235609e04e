/** The stars themselves: the lanes between them, their rings, glows and balls, and what hangs beside them. */

import { ANIM_T } from '../../client/year-time';
import { модельГнезда } from '../../render3d';
import { buildingEff } from '../../rules/economy';
import {
  type Colony,
  clamp,
  dist,
  G,
  getPlayer,
  getStar,
  type Point,
  type Seat,
  type Star,
  type StarVisual,
  starSpriteRadius,
  starSurfaceCode,
} from '../../rules/state';
import { starTint, ТЕМП_ЗВЕЗДЫ } from '../star-look';
import {
  _к3ВывестиПлоское,
  _к3Кольцо,
  _к3Лента,
  _к3Стойка,
  _к3Толщина,
  addRibbon,
  setCorner,
} from './flat-batch';
import { bindGlows, drawGlow } from './glow-pass';
import { _к3 } from './map-gpu-state';
import type { SceneCamera } from './map-records';
import { _к3Текстура } from './map-textures';
import {
  _к3ВключитьСетки,
  _к3ВыключитьСетки,
  _к3МатрицаКорабля,
  _к3НарисоватьСетку,
  _к3Сетка,
  MODEL_FRAME_WIDTH,
} from './ship-meshes';
import { bindSpheres, drawSphere, releaseSpheres } from './sphere-pass';
import { _к3Высота } from './star-heights';
import type { Point3 } from './star-marks';
import { _к3Цвет, rgb, type Vector } from './vectors';
import { ballRadius, type VisibleStar } from './visible-stars';

const LANE = [0.48, 0.62, 0.95] as const;
const GLINT = [1, 0.82, 0.45] as const;
const SELECTED = [1, 1, 1] as const;
const SHIELD = [1, 0.8, 0.26] as const;
const RIFT_STAND = [0.6, 0.35, 0.95] as const;
const RIFT_BALL = [0.05, 0.01, 0.1] as const;
export const RIFT_GLOW = rgb(150, 70, 220);
const SATELLITE = [0.92, 0.97, 1] as const;
const SATELLITE_RADIUS = 2.2;

/** Half the width of a ring's line. */
const EDGE_PIXELS = 0.8;
/** How far into a star's glow its lanes reach. */
const LANE_GAP = 0.55;
/**
 * Half the glint's length as a share of its lane: at phase 0.5 it covers 0.42 to 0.58.
 */
const GLINT_HALF = 0.08;
const DEFENCE_PER_DOT = 150;

/**
 * One string for each surface code, so that frames build no path anew.
 */
const surfacePaths = new Map<string, string>();
/** A star keeps its surface for the whole party. */
const pathsOfStars = new WeakMap<StarVisual, string>();

export function drawLanes(camera: SceneCamera, seat: Seat): void {
  const { links } = G.galaxy;
  // The index also staggers the glints, so the order of the links decides when each lane flashes.
  for (let i = 0; i < (links?.length ?? 0); i++) {
    const a = getStar(links[i].a);
    const b = getStar(links[i].b);
    if (a && b) drawLane(a, b, i, camera, seat);
  }
  _к3ВывестиПлоское(true);
}

/** The lanes near a point, each whole and from star to star, for scenes that stand among them. */
export function drawLanesAround({ x, y }: Point, reach: number, width: number, seat: Seat): void {
  // One near end is enough. A lane that crosses the circle with both ends outside it is left out:
  // with a reach of 100, stars 120 away on opposite sides get none.
  const isNear = (star: Star) => Math.hypot(star.x - x, star.y - y) <= reach;
  for (const link of G.galaxy.links ?? []) {
    const a = getStar(link.a);
    const b = getStar(link.b);
    if (!a || !b || !(isNear(a) || isNear(b))) continue;
    // Each end takes its own alpha, so a lane from explored to unexplored space goes from 0.26 to
    // 0.12.
    const alphaOf = (star: Star) => (star.explored[seat] ? 0.26 : 0.12);
    _к3Лента(a.x, a.y, b.x, b.y, width, LANE, alphaOf(a), alphaOf(b), _к3Высота(a), _к3Высота(b));
  }
  _к3ВывестиПлоское(true);
}

/**
 * Queues one lane, and a glint on it if either end is explored. Nothing shows until the caller
 * puts out the batch.
 */
function drawLane(a: Star, b: Star, i: number, { масштаб }: SceneCamera, seat: Seat): void {
  // Lanes keep about 1.5 pixels when zoomed out but never get thinner than 1.4 units: scale 0.5
  // gives 3, scale 2 would give 0.75 and gets 1.4.
  const width = Math.max(1.4, 1.5 / масштаб);
  // Two stars on one spot would divide by zero; with 1 the direction simply becomes zero.
  const length = dist(a, b) || 1;
  const ux = (b.x - a.x) / length;
  const uy = (b.y - a.y) / length;
  const gapA = LANE_GAP * starSpriteRadius(a.visual);
  const gapB = LANE_GAP * starSpriteRadius(b.visual);
  const x1 = a.x + ux * gapA;
  const y1 = a.y + uy * gapA;
  // From here on, a place on the lane is a share between the two shortened ends: 0 at x1, y1 and 1
  // at x1 + dx, y1 + dy.
  const dx = b.x - ux * gapB - x1;
  const dy = b.y - uy * gapB - y1;
  const h = _к3Высота(a);
  const dh = _к3Высота(b) - h;
  const isKnownA = a.explored[seat];
  const isKnownB = b.explored[seat];
  // The height is the second coordinate, and the galaxy's y comes third. The ribbon takes its ends
  // from these corners, so both must be set before it is added.
  setCorner(0, x1, h, y1, isKnownA ? 0.3 : 0.15);
  setCorner(8, x1 + dx, h + dh, y1 + dy, isKnownB ? 0.3 : 0.15);
  addRibbon(width, LANE);
  if (!isKnownA && !isKnownB) return;
  // A run along the lane takes 1 / 0.12, about 8.3 units of ANIM_T. The shift by index spreads the
  // lanes: at time 0 the first four stand at 0, 0.37, 0.74 and 0.11.
  const phase = (ANIM_T * 0.12 + 0.37 * i) % 1;
  // Cut off at the ends of the lane: phase 0.03 gives 0 to 0.11 instead of starting at -0.05.
  const from = Math.max(0, phase - GLINT_HALF);
  const to = Math.min(1, phase + GLINT_HALF);
  // The tail is clear and the head bright, so the glint seems to fly from a to b.
  setCorner(0, x1 + dx * from, h + dh * from, y1 + dy * from, 0);
  setCorner(8, x1 + dx * to, h + dh * to, y1 + dy * to, 0.35);
  addRibbon(1.6 * width, GLINT);
}

/** Stands, owners, the selection, shields and defence, each at its star's height. */
export function drawStarRings(camera: SceneCamera, stars: readonly VisibleStar[], seat: Seat): void {
  for (const { star, h } of stars) {
    // The ring calls below carry no height of their own, so this shared one must be set before
    // them for each star.
    _к3.у = h;
    _к3Стойка(star, star.разлом ? RIFT_STAND : _к3Цвет(starTint(star)));
    const isKnown = star.explored[seat];
    // The owner of an unexplored star stays hidden, while its stand and the selection still show.
    const owner = isKnown ? getPlayer(star.ownerId) : null;
    if (owner) addOwnerRings(star, _к3Цвет(owner.color), camera);
    if (star.id === G.selectedStarId) addSelection(star, camera);
    if (isKnown && star.colony) addDefenceRings(star, star.colony);
  }
  _к3ВывестиПлоское(false);
}

/**
 * A soft halo that fades from 0.3 to nothing, and a thin line whose width is divided by the scale:
 * at scale 2 it is 0.8 units, still 1.6 pixels.
 */
function addOwnerRings(star: Star, colour: Readonly<Vector>, { масштаб }: SceneCamera): void {
  const half = EDGE_PIXELS / масштаб;
  const { x, y } = star;
  const ball = ballRadius(star);
  const edge = 0.82 * starSpriteRadius(star.visual);
  _к3Кольцо(x, y, 0.7 * ball, 4.2 * ball, colour, 0.3, 0);
  _к3Кольцо(x, y, edge - half, edge + half, colour, 0.9, 0.9);
}

/**
 * At 0.95 of the sprite radius it lies outside the owner's line at 0.82, so both can be seen at
 * once.
 */
function addSelection({ x, y, visual }: Star, { масштаб }: SceneCamera): void {
  const half = EDGE_PIXELS / масштаб;
  const edge = 0.95 * starSpriteRadius(visual);
  _к3Кольцо(x, y, edge - half, edge + half, SELECTED, 0.95, 0.95, true, ANIM_T * 0.4);
}

/**
 * Goes on outwards from the selection: the shield at 1.12 of the sprite radius, the dots at 1.3.
 */
function addDefenceRings(star: Star, colony: Colony): void {
  const glow = starSpriteRadius(star.visual);
  if (buildingEff(colony, 'shield') > 0) {
    const half = _к3Толщина(1.6) / 2;
    _к3Кольцо(star.x, star.y, 1.12 * glow - half, 1.12 * glow + half, SHIELD, 0.85, 0.85);
  }
  drawDefenceDots(star, 1.3 * glow, buildingEff(colony, 'defBonus'));
}

function drawDefenceDots({ x, y }: Star, orbit: number, defence: number): void {
  if (defence <= 0) return;
  // A defence of 400 gives 2.67 and so three dots. Even the smallest bonus shows one, and from 825
  // on there are six.
  const count = clamp(Math.round(defence / DEFENCE_PER_DOT), 1, 6);
  const radius = _к3Толщина(2.4);
  for (let k = 0; k < count; k++) {
    const angle = ANIM_T * 0.25 + (k * 2 * Math.PI) / count;
    // An inner radius of zero makes the ring a filled dot, fainter towards its rim.
    _к3Кольцо(x + Math.cos(angle) * orbit, y + Math.sin(angle) * orbit, 0, radius, SHIELD, 0.95, 0.35);
  }
}

export function drawStarGlows(camera: SceneCamera, stars: readonly VisibleStar[]): void {
  bindGlows(camera);
  for (const { star, h } of stars) {
    const half = starSpriteRadius(star.visual) * (star.разлом ? 1.9 : 1.35);
    drawGlow(star.x, h, star.y, half, star.разлом ? RIFT_GLOW : _к3Цвет(starTint(star)), 0.95);
  }
}

/** The balls, and on the map the small ones of the satellites. Near by, a star without its surface yet would dazzle. */
export function drawStarBalls(
  camera: SceneCamera,
  stars: readonly VisibleStar[],
  brightnessWithoutSurface = 1,
  satellites: readonly Point3[] = [],
): void {
  const gl = _к3.gl!;
  // Balls are opaque and write their depth, so a nearer one hides a farther one whatever their
  // order in the list.
  gl.enable(gl.DEPTH_TEST);
  gl.depthMask(true);
  gl.blendFunc(gl.ONE, gl.ZERO);
  bindSpheres(camera.vp, camera.глаз, true);
  for (const { star, h } of stars) {
    const { x, y, visual } = star;
    if (star.разлом) {
      // A rift has no surface picture and does not spin, so it never asks for a texture.
      drawSphere(x, h, y, ballRadius(star), null, RIFT_BALL, 0);
      continue;
    }
    const surface = _к3Текстура(surfaceOfStar(visual));
    const spin = ANIM_T * (visual.spinSpeed ?? 0.1) * ТЕМП_ЗВЕЗДЫ + (visual.surfaceRoll ?? 0);
    // Only a star still without its picture is dimmed; the uniform is set for each, as it keeps
    // the value of the star before.
    gl.uniform1f(_к3.пр.шар.ф.uDim, surface.т ? 1 : brightnessWithoutSurface);
    drawSphere(x, h, y, ballRadius(star), surface.т, _к3Цвет(starTint(star)), spin);
  }
  // Otherwise the satellites would take over the dimming of the last star.
  gl.uniform1f(_к3.пр.шар.ф.uDim, 1);
  for (const { x, y, z } of satellites) drawSphere(x, y, z, SATELLITE_RADIUS, null, SATELLITE, 0);
  releaseSpheres();
}

/**
 * Works out the code once for each visual object. A visual changed in place keeps its first path;
 * a new object gets a new one.
 */
function surfaceOfStar(visual: StarVisual): string {
  let path = pathsOfStars.get(visual);
  if (!path) {
    path = surfacePath(starSurfaceCode(visual));
    pathsOfStars.set(visual, path);
  }
  return path;
}

export function surfacePath(code: string): string {
  let path = surfacePaths.get(code);
  if (!path) {
    path = `stars/surface/${code}.jpg`;
    surfacePaths.set(code, path);
  }
  return path;
}

export function drawSwarmNest(camera: SceneCamera, stars: readonly VisibleStar[]): void {
  for (const { star, h } of stars) {
    // Only a rift with a nest goes on, so other stars cost nothing and leave the drawing state
    // alone.
    if (!star.разлом || !star.гнездо) continue;
    const mesh = _к3Сетка(модельГнезда());
    // Without a mesh the nest is left out of this frame, and the next one asks again.
    if (!mesh) continue;
    const ball = ballRadius(star);
    // A ball of 10 gives 34; below about 7.6 the floor of 26 holds, so that nests at small stars
    // stay readable.
    const size = Math.max(26, 3.4 * ball);
    // The star's x shifts the angle, so nests at different places do not turn in step.
    const heading = ANIM_T * 0.35 + 0.01 * star.x;
    _к3ВключитьСетки(camera);
    _к3НарисоватьСетку(
      mesh,
      _к3МатрицаКорабля(
        mesh,
        star.x + 2.6 * ball,
        h + 0.3 * size,
        star.y - 2.4 * ball,
        heading,
        0,
        size / MODEL_FRAME_WIDTH,
      ),
    );
    _к3ВыключитьСетки();
  }
}
