/** Rings that tell what goes on at a star: events, relics, colony defence, rifts and colonizers that wait. */
import { ANIM_T } from '../../client/year-time';
import { buildingEff } from '../../rules/economy';
import { G, getStar, type Seat, type Star, type StarId, starSpriteRadius, моёМесто } from '../../rules/state';
import { isUnderStorm } from '../../rules/threats';
import { _к3ВывестиПлоское, _к3Кольцо, _к3Овал, _к3Толщина, type OvalOptions } from './flat-batch';
import { keptAt } from './kept-records';
import { _к3 } from './map-gpu-state';
import { _к3Цвет, rgb, type Vector } from './vectors';
import { ballRadius, type VisibleStar } from './visible-stars';

/**
 * In the axes of the scene: y is the height, and z is the galaxy's y.
 */
export interface Point3 {
  x: number;
  y: number;
  z: number;
}

const EVENT_COLOURS = {
  supernova: _к3Цвет('#ffb04d'),
  storm: _к3Цвет('#7fd8ff'),
  refugeesFrom: _к3Цвет('#c792ff'),
  refugeesTo: _к3Цвет('#a5e88a'),
} as const;
const RELIC = _к3Цвет('#ffc94d');
const EQUATOR = rgb(150, 215, 255);
const POLAR = rgb(190, 180, 255);
const RIFT = rgb(180, 92, 255);
const COLONIZER = rgb(255, 205, 90);
/** Share of the radius, width, turning speed, colour and alpha. */
const TORN_RINGS = [
  [1, 2.2, 0.55, rgb(198, 120, 255), 0.95],
  [0.74, 1.6, -0.85, rgb(150, 80, 235), 0.75],
  [0.46, 1.2, 1.3, rgb(235, 190, 255), 0.65],
] as const;

/**
 * Filled anew for every call, before the stars are walked, so a past event leaves no colour
 * behind.
 */
const touched = new Map<StarId, Readonly<Vector>>();
const awaited = new Set<StarId>();
/**
 * The orbit below holds this very array, so writing the axis turns the orbit without a new object
 * for each star.
 */
const polarAxis: Vector = [1, 0, 0];
const polarOrbit: OvalOptions = { e1: polarAxis, e2: [0, 1, 0] };
/**
 * Records that outlive the frame. The list handed out holds only the first satelliteCount of them,
 * as there may be fewer satellites than before.
 */
const satellitePool: Point3[] = [];
let satelliteCount = 0;
const satellites: Point3[] = [];

/**
 * Gathers the events and waiting colonizers first, since the loop over the stars only looks them
 * up. The satellites are a by-product: their list is right for this frame only after this has run.
 */
export function _к3Пометки(stars: readonly VisibleStar[]): void {
  const seat = моёМесто();
  markTouchedStars();
  findWaitingColonizers(seat);
  satelliteCount = 0;
  // Rifts and colonizers pulse by real seconds, apart from ANIM_T.
  const clock = performance.now() / 1000;
  for (const { star, h } of stars) {
    _к3.у = h;
    // Events, relics and defence show only at explored stars; rifts and waiting colonizers show in
    // any case.
    if (star.explored[seat]) {
      markEvent(star);
      markRelic(star);
      addDefenceOrbits(star);
    }
    if (star.разлом) markRift(star, clock);
    if (awaited.has(star.id)) markColonizer(star, clock);
  }
  _к3ВывестиПлоское(false);
  satellites.length = satelliteCount;
  for (let i = 0; i < satelliteCount; i++) satellites[i] = satellitePool[i];
}

/** Where the satellites on those orbits stand in this frame. */
export function defenceSatellites(): readonly Point3[] {
  return satellites;
}

/**
 * A star gets one colour. Supernovas and the source of refugees overwrite what is there, while
 * refugee targets and storms only take free stars: a storm never hides a supernova, whichever
 * comes first in the list.
 */
function markTouchedStars(): void {
  touched.clear();
  for (const event of G.galacticEvents ?? []) {
    if (event.kind === 'supernova') touched.set(event.starId, EVENT_COLOURS.supernova);
    else if (event.kind === 'refugees') {
      touched.set(event.srcId, EVENT_COLOURS.refugeesFrom);
      for (const id of event.targetIds) if (!touched.has(id)) touched.set(id, EVENT_COLOURS.refugeesTo);
    } else {
      for (const star of G.galaxy.stars) {
        if (isUnderStorm(star, event) && !touched.has(star.id)) touched.set(star.id, EVENT_COLOURS.storm);
      }
    }
  }
}

/**
 * Counts the seat's own colonizers that rest at a star nobody owns. The strict null also drops an
 * id without a star, which gives undefined.
 */
function findWaitingColonizers(seat: Seat): void {
  awaited.clear();
  for (const { colonizer, ownerId, locationStarId, travel } of G.ships) {
    if (!colonizer || ownerId !== seat || travel || !locationStarId) continue;
    if (getStar(locationStarId)?.ownerId === null) awaited.add(locationStarId);
  }
}

function markEvent(star: Star): void {
  const colour = touched.get(star.id);
  if (!colour) return;
  // Swings between 0.395 and 0.8, so the ring never vanishes; the star's x shifts the beat.
  const alpha = 0.35 + 0.45 * (0.55 + 0.45 * Math.sin(2.2 * ANIM_T + 0.01 * star.x));
  addLine(star, 1.25 * starSpriteRadius(star.visual), 2, colour, alpha, true, 0.5 * ANIM_T);
}

function markRelic(star: Star): void {
  // Zero would count as a relic and as a claimant: only null and undefined mean none.
  if (star.artefact === null || star.artefact === undefined || star.artefactClaimedBy != null) return;
  addLine(star, 2.1 * ballRadius(star) + 6, 2, RELIC, 1);
}

/** One in the galaxy plane and one upright, with a satellite on each. */
function addDefenceOrbits(star: Star): void {
  // The height that the loop has set for this star; the upright orbit and the satellites need it
  // as a number.
  const h = _к3.у;
  const { x, y, colony } = star;
  if (!colony || buildingEff(colony, 'defBonus') <= 0) return;
  const orbit = 3.6 * ballRadius(star);
  // Depends on the place alone, so each upright orbit keeps its direction from frame to frame.
  const turn = 0.019 * x + 0.011 * y + 2.1;
  // A level unit vector. With the fixed upward axis it spans the plane of the upright orbit.
  polarAxis[0] = Math.cos(turn);
  polarAxis[2] = Math.sin(turn);
  const half = _к3Толщина(1);
  _к3Кольцо(x, y, orbit - half, orbit + half, EQUATOR, 0.3, 0.3);
  // With half-axes of 1 the shares are plain lengths, so this ring is as large as the level one.
  _к3Овал(x, h, y, 1, 1, orbit - half, orbit + half, POLAR, 0.28, 0.28, polarOrbit);
  const level = 0.55 * ANIM_T + 0.013 * x + 0.017 * y;
  addSatellite(x + orbit * Math.cos(level), h, y + orbit * Math.sin(level));
  // At a rise of 0 the satellite is level with the star; a quarter turn later it stands one orbit
  // radius above it.
  const rise = 0.7 * ANIM_T + turn;
  const out = orbit * Math.cos(rise);
  addSatellite(x + polarAxis[0] * out, h + orbit * Math.sin(rise), y + polarAxis[2] * out);
}

function addSatellite(x: number, y: number, z: number): void {
  const satellite = keptAt(satellitePool, satelliteCount++);
  satellite.x = x;
  satellite.y = y;
  satellite.z = z;
}

function markRift(star: Star, clock: number): void {
  const ball = ballRadius(star);
  // Breathes by 8 percent: a ball of 10 gives 23.9 to 28.1. The wide faint line follows at 1.18
  // times that.
  const radius = 2.6 * ball * (1 + 0.08 * Math.sin(1.7 * clock));
  addLine(star, radius, 2, RIFT, 0.85, true, 0.6 * clock);
  addLine(star, 1.18 * radius, 6, RIFT, 0.2);
  for (const [share, width, speed, colour, alpha] of TORN_RINGS) {
    // For a ball of 10 the radii are 15, 11.1 and 6.9. The negative speed turns the middle ring
    // against the other two.
    addLine(star, 1.5 * ball * share, width, colour, alpha, true, speed * ANIM_T);
  }
}

function markColonizer(star: Star, clock: number): void {
  // A ball of 10 gives 21.4 to 24.6, a slightly smaller breath than a rift's.
  const radius = 2.3 * ballRadius(star) * (1 + 0.07 * Math.sin(2.2 * clock));
  addLine(star, radius, 3, COLONIZER, 0.95, true, 0.5 * clock);
  addLine(star, 1.2 * radius, 6, COLONIZER, 0.3);
}

/** A ring so many pixels wide. */
function addLine(
  { x, y }: Star,
  radius: number,
  width: number,
  colour: Readonly<Vector>,
  alpha: number,
  dashed?: boolean,
  turn?: number,
): void {
  const half = _к3Толщина(width) / 2;
  _к3Кольцо(x, y, radius - half, radius + half, colour, alpha, alpha, dashed, turn);
}
