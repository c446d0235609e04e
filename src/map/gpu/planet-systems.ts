/** Close in, stars show their planets, moons and rocks; the battle and the fleet view put the same around their scenes. */
import { ANIM_T } from '../../client/year-time';
import { модельОбороны } from '../../render3d';
import { buildingEff } from '../../rules/economy';
import { clamp, G, type OrbitWorld, type Seat, type Star, settings } from '../../rules/state';
import { _к3ВывестиПлоское, _к3Кольцо, _к3Овал, type OvalOptions } from './flat-batch';
import { bindGlows, drawGlow, shapeGlows } from './glow-pass';
import { _к3 } from './map-gpu-state';
import type { SceneCamera } from './map-records';
import { _К3_ВИДЫ_МИРОВ, _к3Текстура } from './map-textures';
import {
  _к3ВключитьСетки,
  _к3ВыключитьСетки,
  _к3МатрицаКорабля,
  _к3НарисоватьСетку,
  _к3Сетка,
} from './ship-meshes';
import { bindSpheres, drawSphere, lightWorlds, releaseSpheres, squashSphere } from './sphere-pass';
import { _к3Высота } from './star-heights';
import { _к3Цвет, type Vector } from './vectors';
import type { VisibleStar } from './visible-stars';

/** What of a colony's defence is drawn with its system: a battle shows by its own means what takes part in it. */
export interface ShownDefence {
  readonly satellites: boolean;
  readonly shield: boolean;
}

const WHOLE_DEFENCE: ShownDefence = { satellites: true, shield: true };

/** At this zoom or below no system is drawn. */
const _К3_ПОРОГ_СИСТЕМ = 0.9;
/** Eight cost a quarter of a frame, sixteen two thirds. */
const _К3_СИСТЕМ_В_КАДРЕ = 6;
/** A system already shown stays within so many places more, so that it doesn't flicker at the limit. */
const _К3_ЗАПАС_СИСТЕМ = 2;

/**
 * Stretches every orbit of a system alike. Body sizes have factors of their own.
 */
const SYSTEM_SCALE = 3.3;
const MOON_TINT = _к3Цвет('#9a948c');
const ROCK_TINT = _к3Цвет('#8a7f74');
const RING_COLOUR = '#c8b89a';
const SHIELD = [1, 0.8, 0.26] as const;
const WHITE = [1, 1, 1] as const;
/** Smaller bodies are not drawn, in pixels. */
const LEAST_RADIUS = 1.5;
const DEFENCE_PER_SATELLITE = 150;
const USUAL_BLOOM = 35;
const RING_BANDS = [0.55, 0.38, 0.25] as const;

/**
 * Picture paths by world kind, so that the string isn't built again for every body in every frame.
 */
const surfaces = new Map<string, string>();
/**
 * `ringPlane` holds this very array, so `addPlanetRings` tilts the plane by writing into it;
 * replacing the array would leave the plane untilted.
 */
const ringAxis: Vector = [0, 0, 1];
const ringPlane: OvalOptions = { e2: ringAxis };
/** The stars nearest to the middle of the view, nearest first, with their squared distances from it. */
const near: VisibleStar[] = [];
const distances = new Float64Array(_К3_СИСТЕМ_В_КАДРЕ + _К3_ЗАПАС_СИСТЕМ);
let nearCount = 0;
/**
 * Handed out by `_к3СистемыВКадре` and filled anew by its next call, so a caller that needs the
 * list longer must copy it.
 */
const chosen: Star[] = [];
let shown = new Set<string>();

function _к3ПределСистем(): number {
  return _К3_СИСТЕМ_В_КАДРЕ;
}

/** The selected star first, then those nearest to the middle of the view. */
export function _к3СистемыВКадре(
  { масштаб, W, H }: SceneCamera,
  stars: readonly VisibleStar[],
  seat: Seat,
): readonly Star[] {
  // The two sets change places: the last answer becomes `before`, and the older one is emptied to
  // take the new. Nothing is allocated, and `before` stays whole until the choice is made.
  const before = _к3.системы;
  shown.clear();
  _к3.системы = shown;
  shown = before;
  let count = 0;
  nearCount = 0;
  // When the view is too far out, the answer and the remembered set both end up empty, so coming
  // close again starts with no system kept from before.
  const isClose = масштаб > _К3_ПОРОГ_СИСТЕМ;
  for (let i = 0; isClose && i < stars.length; i++) {
    const { star, э } = stars[i];
    if (!star.explored[seat] || !star.visual) continue;
    // The selected star skips the ranking, so it is drawn however far it lies from the middle, and
    // even when the setting turns the others off.
    if (star.id === G.selectedStarId) chosen[count++] = star;
    else rank(stars[i], (э.x - W / 2) ** 2 + (э.y - H / 2) ** 2);
  }
  if (settings.планетыУВсех !== false) {
    const free = _к3ПределСистем() - count;
    // With a selected star `free` is 5: places 0 to 4 are taken outright, 5 and 6 only by stars
    // shown last time. Up to eight systems can thus be drawn at once.
    for (let place = 0; place < nearCount && place < free + _К3_ЗАПАС_СИСТЕМ; place++) {
      const { star } = near[place];
      if (place < free || before.has(star.id)) chosen[count++] = star;
    }
  }
  chosen.length = count;
  for (const { id } of chosen) _к3.системы.add(id);
  return chosen;
}

/** Puts a star among the nearest, if it is one of them. */
function rank(visible: VisibleStar, distance: number): void {
  // An insertion sort of fixed length. When full, a star no nearer than the last is refused, and a
  // nearer one pushes the last out. Putting 2 into 1, 4, 9 moves 9 and 4 up one place and gives 1,
  // 2, 4, 9. Equal distances keep their order of arrival.
  const isFull = nearCount === distances.length;
  if (isFull && distance >= distances[nearCount - 1]) return;
  let place = isFull ? nearCount - 1 : nearCount++;
  for (; place > 0 && distances[place - 1] > distance; place--) {
    near[place] = near[place - 1];
    distances[place] = distances[place - 1];
  }
  near[place] = visible;
  distances[place] = distance;
}

export function _к3Система(camera: SceneCamera, star: Star, defence = WHOLE_DEFENCE): void {
  const gl = _к3.gl!;
  const h = _к3Высота(star);
  // Set before the orbits are added, as their circles are given no height in the call.
  _к3.у = h;
  addOrbits(star, camera.масштаб);
  _к3ВывестиПлоское(false);
  drawBodies(camera, star, h);
  drawColonyDefence(camera, star, h, defence);
  // Rings and air are see-through: they are tested against the depth of the bodies drawn before
  // them, but leave none themselves. Writing is switched on again at the end for whatever is drawn
  // next.
  gl.depthMask(false);
  addPlanetRings(star, h);
  _к3ВывестиПлоское(false);
  drawAir(camera, star, h);
  gl.depthMask(true);
}

function addOrbits({ x, y, visual }: Star, scale: number): void {
  if (settings.showOrbits === false) return;
  // Half a line's width in map units, so that it stays 0.7 pixels wide at any zoom: at scale 2 it
  // is 0.175.
  const half = 0.35 / scale;
  for (const { dist } of visual.planets) {
    _к3Кольцо(x, y, SYSTEM_SCALE * dist - half, SYSTEM_SCALE * dist + half, WHITE, 0.1, 0.1);
  }
}

function drawBodies(camera: SceneCamera, star: Star, h: number): void {
  const gl = _к3.gl!;
  const { x, y, visual } = star;
  gl.enable(gl.DEPTH_TEST);
  gl.depthMask(true);
  // Bodies are opaque and replace what is behind them, the orbit lines included.
  gl.blendFunc(gl.ONE, gl.ZERO);
  bindSpheres(camera.vp, camera.глаз, false);
  lightWorlds(x, h, y);
  for (const planet of visual.planets) {
    const tint = _к3Цвет(planet.colors[0]);
    drawSphere(
      planetX(star, planet),
      h,
      planetZ(star, planet),
      planetRadius(planet),
      surfaceOf(planet.kind),
      tint,
      planetSpin(planet),
    );
  }
  // The least radius turned from pixels into map units: at scale 2 it is 0.75, so a moon needs a
  // size of at least 0.5. The floor of 0.01 keeps a scale of zero from dividing.
  const least = LEAST_RADIUS / Math.max(0.01, camera.масштаб);
  const rocky = surfaceOf('rocky');
  for (const { dist, size, speed, phase } of visual.moons) {
    if (1.5 * size < least) continue;
    const angle = ANIM_T * speed + phase;
    const out = SYSTEM_SCALE * dist;
    drawSphere(x + Math.cos(angle) * out, h, y + Math.sin(angle) * out, 1.5 * size, rocky, MOON_TINT, phase);
  }
  drawRocks(star, h, least);
  releaseSpheres();
}

function drawRocks({ x, y, visual }: Star, h: number, least: number): void {
  const crust = surfaceOf('crust');
  // The squash holds for all spheres drawn after it, which is why the rocks come after the round
  // planets and moons.
  squashSphere(1, 0.62, 0.8);
  for (const { angle, dist, size, phase } of visual.asteroids) {
    if (1.7 * size < least) continue;
    const at = angle + ANIM_T * 0.05 * (1 + 0.6 * (phase % 1));
    const out = SYSTEM_SCALE * dist;
    // The height comes from the phase, so a rock keeps it from frame to frame: phase 0.1 gives 0.3
    // − 0.5, times 4, or 0.8 below the plane.
    const up = h + (((13 * phase) % 1) - 0.5) * 4;
    const spin = 2.3 * angle + 0.35 * ANIM_T;
    drawSphere(x + Math.cos(at) * out, up, y + Math.sin(at) * out, 1.7 * size, crust, ROCK_TINT, spin);
  }
  const belt = visual.asteroidBelt;
  // Without a belt the count is 0, so the body of the loop may rely on there being one.
  for (let i = 0; i < (belt?.particles.length ?? 0); i++) {
    const { angle, jitter, size, speed } = belt!.particles[i];
    if (1.6 * size < least) continue;
    const at = angle + ANIM_T * speed;
    const out = SYSTEM_SCALE * belt!.dist + 1.32 * jitter;
    const up = h + (((0.618 * i) % 1) - 0.5) * 3;
    const spin = 3.1 * angle + 7 * speed * ANIM_T;
    squashSphere(1, 0.6 + 0.12 * (i % 3), 0.78);
    drawSphere(x + Math.cos(at) * out, up, y + Math.sin(at) * out, 1.6 * size, crust, ROCK_TINT, spin);
  }
}

/** Satellites and a shield around the colony's world, which is the innermost. */
function drawColonyDefence(camera: SceneCamera, star: Star, h: number, shown: ShownDefence): void {
  const world = star.visual.planets[0];
  if (!star.colony || !world) return;
  const x = planetX(star, world);
  const z = planetZ(star, world);
  const r = planetRadius(world);
  const defence = buildingEff(star.colony, 'defBonus');
  // Also null while the model isn't ready; the shield below doesn't depend on it.
  const mesh = shown.satellites && defence > 0 ? _к3Сетка(модельОбороны()) : null;
  if (mesh) {
    // A defence of 400 gives 3 satellites, 30 still gives one, and 900 stops at 4.
    const count = clamp(Math.round(defence / DEFENCE_PER_SATELLITE), 1, 4);
    _к3ВключитьСетки(camera);
    for (let i = 0; i < count; i++) {
      const angle = ANIM_T * 0.3 + (i * 2 * Math.PI) / count;
      const sx = x + Math.cos(angle) * 2.2 * r;
      const sz = z + Math.sin(angle) * 2.2 * r * 0.6;
      const size = Math.max(2.4, 0.55 * r);
      _к3НарисоватьСетку(mesh, _к3МатрицаКорабля(mesh, sx, h + 0.3 * r, sz, angle + Math.PI / 2, 0, size));
    }
    _к3ВыключитьСетки();
  }
  if (!shown.shield || buildingEff(star.colony, 'shield') <= 0) return;
  const gl = _к3.gl!;
  gl.depthMask(false);
  bindGlows(camera);
  shapeGlows('shell');
  drawGlow(x, h, z, 1.3 * r, SHIELD, 0.85);
  gl.depthMask(true);
}

/** The depth test stays on: a world hides the far side of its ring. */
function addPlanetRings(star: Star, h: number): void {
  // One tilt for all rings of the system: a `ringTilt` of 1.2 leaves 0.2 and gives 0.62 radians.
  // Sine and cosine keep the axis at unit length.
  const tilt = 0.42 + (star.visual.ringTilt % 0.5);
  ringAxis[1] = Math.sin(tilt);
  ringAxis[2] = Math.cos(tilt);
  for (const planet of star.visual.planets) {
    if (!planet.hasRing) continue;
    const colour = _к3Цвет(planet.colors[1] ?? planet.colors[0] ?? RING_COLOUR);
    const x = planetX(star, planet);
    const z = planetZ(star, planet);
    const r = planetRadius(planet);
    for (let band = 0; band < RING_BANDS.length; band++) {
      const alpha = RING_BANDS[band];
      // In radii of the planet the bands run 1.45–1.68, 1.73–1.96 and 2.01–2.24, with gaps of 0.05
      // between them.
      const inner = 1.45 + 0.28 * band;
      _к3Овал(x, h, z, r, r, inner, inner + 0.23, colour, alpha, alpha, ringPlane);
    }
  }
}

function drawAir(camera: SceneCamera, star: Star, h: number): void {
  const strength = (settings.bloom ?? USUAL_BLOOM) / USUAL_BLOOM;
  // Written so that a strength that isn't a number is refused too.
  if (!(strength > 0.01)) return;
  bindGlows(camera);
  for (const planet of star.visual.planets) {
    const colour = _к3Цвет(planet.colors[2] ?? planet.colors[0]);
    const half = 2.2 * planetRadius(planet);
    drawGlow(planetX(star, planet), h, planetZ(star, planet), half, colour, 0.3 * strength);
  }
}

/**
 * Bodies, defence, rings and air all take their places from here and `planetZ`, so they stay
 * together as the world moves.
 */
export function planetX({ x }: Star, { dist, speed, phase }: OrbitWorld): number {
  return x + Math.cos(ANIM_T * speed + phase) * SYSTEM_SCALE * dist;
}

export function planetZ({ y }: Star, { dist, speed, phase }: OrbitWorld): number {
  return y + Math.sin(ANIM_T * speed + phase) * SYSTEM_SCALE * dist;
}

/**
 * The absolute value lets worlds that orbit backwards turn the same way as the others: a speed of
 * −0.1 gives 0.021 radians per unit of `ANIM_T`.
 */
export function planetSpin({ speed, phase }: OrbitWorld): number {
  return ANIM_T * (0.22 + 2 * Math.abs(speed)) * 0.05 + phase;
}

export function planetRadius({ size }: OrbitWorld): number {
  return 2.6 * size;
}

/** Null while the picture is on its way, and for a world without one. */
export function surfaceOf(kind: string): WebGLTexture | null {
  if (!_К3_ВИДЫ_МИРОВ.has(kind)) return null;
  let path = surfaces.get(kind);
  if (!path) {
    path = `planets/${kind}.jpg`;
    surfaces.set(kind, path);
  }
  // The first call for a kind is also what starts loading its picture.
  return _к3Текстура(path).т;
}
