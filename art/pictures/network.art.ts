/*
 * Paints a planet with a net of relays about it, split by depth. The relays are placed once and
 * the same list is drawn twice: the pass before the planet takes points with z at or below 0, the
 * pass after it those above 0, so the planet can cover the far half. Places count from the
 * planet's centre in its radii, and z grows towards the viewer here.
 */
import { type Asset, randomFrom } from '../asset';
import { smooth } from '../worlds/colour';
import { assets as livingWorlds } from '../worlds/living.art';
import { addBall, surfaceFrom, type Vector } from './ball';
import { bloom, type Canvas, develop, emptyCanvas, lightOf } from './canvas';
import { PICTURE_HEIGHT, PICTURE_WIDTH } from './frame';
import { addNebula, addSpot, addStars } from './sky';

/** Network play: relays around a world at night, joined by lines of light. */
const WORLD = { x: 0.785, y: 0.15, radius: 0.105 };

async function networkPicture(): Promise<Uint8Array> {
  const canvas = emptyCanvas(PICTURE_WIDTH, PICTURE_HEIGHT);
  addStars(canvas, { seed: 51, count: 5200 });
  addNebula(canvas, {
    seed: 52,
    scale: 2,
    sun: { x: 0.3, y: 0.2, z: 0.5 },
    near: '#5fb0e0',
    far: '#2a4c9c',
    own: '#10244c',
    power: 0.14,
    shape: (x, y) => 0.02 + 0.12 * Math.sin((x + y) * 4.5) - smooth(0.6, 1, y) * 0.12,
  });
  const relays = placeRelays();
  drawLinks(canvas, relays, false);
  addBall(canvas, {
    ...WORLD,
    surface: await surfaceFrom(livingWorlds, 'planets/terran.jpg'),
    sun: { x: -0.72, y: 0.5, z: -0.5 },
    sunlight: '#e0f0ff',
    power: 2.6,
    spin: 0.2,
    nod: 0.3,
    roll: -0.2,
    air: '#5ab0ff',
    airDepth: 1,
    cities: 1.6,
  });
  drawLinks(canvas, relays, true);
  bloom(canvas, 0.14, 0.6);
  return develop(canvas, { exposure: 0.95, vignette: 0.45 });
}

/** Relays on three shells about the world, as points in radii of the world. */
function placeRelays(): Vector[] {
  const random = randomFrom(4);
  return Array.from({ length: 20 }, (_, index) => {
    const angle = index * 2.4;
    // Takes the middles of 20 equal slices of a sphere's height, from 0.95 at index 0 to -0.95 at
    // index 19. Turning 2.4 radians a step, about the golden angle, keeps the points from lining
    // up.
    const high = 1 - (2 * index + 1) / 20;
    const ring = Math.sqrt(1 - high * high);
    // The tightest case is index 0: 1.35 * 0.92 = 1.242, and flattening y by 0.8 below leaves a
    // length of about 1.02, still just outside the planet.
    const shell = [1.35, 1.75, 2.5][index % 3] * (0.92 + 0.16 * random());
    return { x: ring * Math.cos(angle) * shell, y: high * shell * 0.8, z: ring * Math.sin(angle) * shell };
  });
}

function drawLinks(canvas: Canvas, relays: readonly Vector[], front: boolean): void {
  const line = lightOf('#5fd8ff');
  const node = lightOf('#c8f4ff');
  const gold = lightOf('#ffc66a');
  relays.forEach((relay, index) => {
    // Looking at later indexes alone draws a pair once; the last relay therefore starts no link.
    const others = relays
      .map((other, at) => ({
        other,
        at,
        apart: Math.hypot(other.x - relay.x, other.y - relay.y, other.z - relay.z),
      }))
      .filter(({ at }) => at > index)
      .sort((a, b) => a.apart - b.apart)
      .slice(0, 2);
    for (const { other } of others) drawArc(canvas, relay, other, front, line, index % 4 === 0 ? gold : node);
    // Has to stay below the arcs: a link can cross z = 0, so drawArc sorts its points by itself,
    // whichever side this relay is on.
    if (relay.z > 0 !== front) return;
    dot(canvas, relay, 2.6 + relay.z * 0.5, node, 3.4);
    dot(canvas, relay, 9 + relay.z * 2, line, 0.3);
  });
}

/** A link bends outwards, clear of the world, and carries a few bright packets. */
function drawArc(
  canvas: Canvas,
  from: Vector,
  to: Vector,
  front: boolean,
  line: readonly number[],
  packet: readonly number[],
): void {
  const start = Math.hypot(from.x, from.y, from.z);
  const end = Math.hypot(to.x, to.y, to.z);
  // Neither end may lie at the centre, nor both on one line through it, since the lengths and
  // sin(turn) are divisors.
  const turn = Math.acos((from.x * to.x + from.y * to.y + from.z * to.z) / start / end);
  const steps = 260;
  for (let step = 0; step <= steps; step++) {
    const share = step / steps;
    // Even steps along the great circle between them.
    const back = Math.sin((1 - share) * turn) / Math.sin(turn) / start;
    const on = Math.sin(share * turn) / Math.sin(turn) / end;
    const way = { x: from.x * back + to.x * on, y: from.y * back + to.y * on, z: from.z * back + to.z * on };
    // The bulge is 0 at both ends, so the arc meets its relays; for a turn of 1 radian the middle
    // rises by 0.07.
    const out = start + (end - start) * share + 0.07 * turn * Math.sin(share * Math.PI);
    const point = { x: way.x * out, y: way.y * out, z: way.z * out };
    if (point.z > 0 !== front) continue;
    const near = 0.5 + 0.5 * smooth(-2.5, 2.5, point.z);
    dot(canvas, point, 0.9, line, 0.16 * near);
    // Steps 40, 123 and 206 match, which gives a link three packets.
    if (step % 83 === 40) dot(canvas, point, 1.7, packet, 1.6 * near);
  }
}

function dot(canvas: Canvas, point: Vector, radius: number, tint: readonly number[], power: number): void {
  // Perspective: z = 2.5 spreads a point by 1.21, z = -2.5 draws it in to 0.85.
  const near = 1 / (1 - point.z * 0.07);
  const x = (WORLD.x + point.x * near * WORLD.radius) * canvas.height;
  const y = (WORLD.y - point.y * near * WORLD.radius) * canvas.height;
  addSpot(canvas, x, y, radius, tint, power);
}

export const assets: readonly Asset[] = [{ out: 'net-bg.jpg', weight: 35, make: networkPicture }];
