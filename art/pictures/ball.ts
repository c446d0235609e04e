import sharp from 'sharp';
import { type Asset, seedOf } from '../asset';
import { clamp01, smooth } from '../worlds/colour';
import { createNoise, layered, type Noise } from '../worlds/noise';
import { type Canvas, lightOf } from './canvas';

/** A finished surface map of the game, ready to be wrapped round a ball in a picture. */
export interface Surface {
  readonly width: number;
  readonly height: number;
  readonly pixels: Uint8Array;
}

/** Makes a world's surface exactly as the game gets it. */
export async function surfaceFrom(assets: readonly Asset[], out: string): Promise<Surface> {
  const asset = assets.find((one) => one.out === out);
  if (!asset) throw new Error(`no program makes ${out}`);
  const file = (await asset.make(seedOf(out))) as Uint8Array;
  const { data, info } = await sharp(file).removeAlpha().raw().toBuffer({ resolveWithObject: true });
  return { width: info.width, height: info.height, pixels: data };
}

export interface Vector {
  readonly x: number;
  readonly y: number;
  readonly z: number;
}

export interface Ball {
  /** Centre and radius as shares of the picture's height. */
  readonly x: number;
  readonly y: number;
  readonly radius: number;
  readonly surface: Surface;
  /** Direction to its sun: x right, y up, z towards the viewer. */
  readonly sun: Vector;
  readonly sunlight: string;
  readonly power?: number;
  /** Turn about the axis (in turns), and the axis' tilt towards the viewer and to the side, in radians. */
  readonly spin?: number;
  readonly nod?: number;
  readonly roll?: number;
  readonly air?: string;
  /** Thickness of the air, 1 is like at home. */
  readonly airDepth?: number;
  /** Lamps on the night side, 0..1. */
  readonly cities?: number;
  readonly ring?: Ring;
}

export interface Ring {
  /** Radii in radii of the ball. */
  readonly inner: number;
  readonly outer: number;
  /** How far the ring's plane opens towards the viewer, and its turn in the picture, in radians. */
  readonly open: number;
  readonly roll: number;
  readonly colour: string;
  readonly seed: number;
}

export function addBall(canvas: Canvas, ball: Ball): void {
  const { width, height, light } = canvas;
  const sunTint = lightOf(ball.sunlight, ball.power ?? 1.6);
  const air = lightOf(ball.air ?? '#000000');
  const depth = (ball.airDepth ?? 1) * 0.035;
  const sun = unit(ball.sun);
  const lamps = createNoise(91);
  const fine = smooth(0.3, 0.75, (ball.radius * height) / (ball.surface.width / Math.PI));
  const ring = ball.ring && ringShader(ball.ring);
  // Else a small ball would be looked up with what the large one before it left.
  ragged.x = ragged.y = 0;
  const reach = ball.radius * (ball.ring ? ball.ring.outer : 1 + depth * 6) + 2 / height;
  const colour = [0, 0, 0];
  for (
    let row = Math.max(0, Math.floor((ball.y - reach) * height));
    row < Math.min(height, (ball.y + reach) * height);
    row++
  ) {
    for (
      let column = Math.max(0, Math.floor((ball.x - reach) * height));
      column < Math.min(width, (ball.x + reach) * height);
      column++
    ) {
      const x = ((column + 0.5) / height - ball.x) / ball.radius;
      const y = -((row + 0.5) / height - ball.y) / ball.radius;
      const out = Math.hypot(x, y);
      const at = (row * width + column) * 3;
      const band = ring?.(x, y, sun);
      if (band && band.z < 0) paintRing(light, at, band, sunTint);
      const cover = clamp01((1 - out) * ball.radius * height + 0.5);
      if (cover > 0) {
        const z = Math.sqrt(Math.max(0, 1 - out * out));
        if (fine > 0) fray(lamps, x, y, z, fine);
        lookUp(ball, x, y, z, colour);
        if (fine > 0) addDetail(lamps, colour, x, y, z, fine);
        const facing = x * sun.x + y * sun.y + z * sun.z;
        const day = smooth(-0.1, 0.12, facing) * Math.max(0.02, facing + 0.06);
        const shadow = ring ? ring.shadowOn(x, y, z, sun) : 1;
        const rim = (1 - z) ** 3;
        const dawn = towardsDawn(x, y, sun);
        const night = ball.cities ? cityLight(lamps, colour, x, y, z, ball) * smooth(0.04, -0.16, facing) : 0;
        for (let channel = 0; channel < 3; channel++) {
          const ground = colour[channel] * (sunTint[channel] * day * shadow + 0.004);
          const haze =
            air[channel] * sunTint[channel] * smooth(-0.25, 0.5, facing) * (0.05 + 0.95 * rim) * 0.9 * dawn;
          const lamp = night * [1, 0.62, 0.28][channel];
          light[at + channel] = light[at + channel] * (1 - cover) + cover * (ground + haze + lamp);
        }
      }
      if (out > 0.995 && ball.air) {
        // Air beyond the edge is lit a little way round into the night.
        const facing = (x * sun.x + y * sun.y) / out;
        const glow =
          Math.exp(-(out - 1) / depth) * smooth(-0.55, 0.6, facing) * 0.85 * towardsDawn(x, y, sun);
        for (let channel = 0; channel < 3; channel++) {
          light[at + channel] += (1 - cover) * glow * air[channel] * sunTint[channel];
        }
      }
      if (band && band.z >= 0) paintRing(light, at, band, sunTint);
    }
  }
}

/** With the sun behind the ball, its air shines where the sun is about to rise, and little elsewhere. */
function towardsDawn(x: number, y: number, sun: Vector): number {
  const behind = smooth(0, -0.8, sun.z);
  if (behind === 0) return 1;
  const out = Math.hypot(x, y) * Math.hypot(sun.x, sun.y) || 1;
  const near = Math.max(0, (x * sun.x + y * sun.y) / out);
  return 1 - behind * (0.9 - 0.4 * near ** 4 - 0.8 * near ** 60);
}

/** A ball larger than its map was made for would look blurred; rough ground hides that. */
function addDetail(noise: Noise, colour: number[], x: number, y: number, z: number, share: number): void {
  const rough = layered(noise, x * 55, y * 55, z * 55, 5, 0.65);
  const strength = colour[2] > colour[0] * 1.3 ? 0.12 : 0.3 - 0.2 * smooth(0.3, 0.7, colour[2]);
  for (let channel = 0; channel < 3; channel++) colour[channel] *= 1 + rough * share * strength;
}

/** How far from its place a point is looked up, in pixels of the map. */
const ragged = { x: 0, y: 0 };

/** Seen from close by, coasts and clouds get ragged edges instead of blurred ones. */
function fray(noise: Noise, x: number, y: number, z: number, share: number): void {
  ragged.x = share * 1.3 * layered(noise, x * 90, y * 90, z * 90 + 9, 4, 0.6);
  ragged.y = share * 1.3 * layered(noise, x * 90 + 9, y * 90, z * 90, 4, 0.6);
}

/** Surface colour under a point of the visible half, as light. */
function lookUp(ball: Ball, x: number, y: number, z: number, into: number[]): void {
  const roll = ball.roll ?? 0;
  const nod = ball.nod ?? 0;
  const rx = x * Math.cos(roll) + y * Math.sin(roll);
  const ry = y * Math.cos(roll) - x * Math.sin(roll);
  const up = Math.max(-1, Math.min(1, ry * Math.cos(nod) + z * Math.sin(nod)));
  const front = z * Math.cos(nod) - ry * Math.sin(nod);
  const { width, height, pixels } = ball.surface;
  const turn = Math.atan2(rx, front) / (2 * Math.PI) + 1 + (ball.spin ?? 0);
  const column = (turn - Math.floor(turn)) * width - 0.5 + ragged.x;
  const row = Math.max(0, Math.min(height - 1.001, (Math.acos(up) / Math.PI) * height - 0.5 + ragged.y));
  const left = Math.floor(column);
  const top = Math.floor(row);
  const dx = column - left;
  const dy = row - top;
  const west = ((left + width) % width) * 3;
  const east = ((left + 1) % width) * 3;
  const upper = top * width * 3;
  const lower = Math.min(height - 1, top + 1) * width * 3;
  for (let channel = 0; channel < 3; channel++) {
    const value =
      (pixels[upper + west + channel] * (1 - dx) + pixels[upper + east + channel] * dx) * (1 - dy) +
      (pixels[lower + west + channel] * (1 - dx) + pixels[lower + east + channel] * dx) * dy;
    into[channel] = (value / 255) ** 2.2;
  }
}

/** Cities stand on land, in clusters joined by faint roads. */
function cityLight(
  noise: Noise,
  ground: readonly number[],
  x: number,
  y: number,
  z: number,
  ball: Ball,
): number {
  const sea = ground[2] > ground[0] * 1.25 ? 0 : 1;
  const clusters = smooth(0.05, 0.5, layered(noise, x * 4, y * 4, z * 4, 3));
  const towns = smooth(0.1, 0.55, layered(noise, x * 17, y * 17, z * 17 + 3, 4, 0.65));
  const lamps = smooth(0.3, 0.8, noise(x * 190, y * 190, z * 190)) * 2.4 + 0.12;
  const roads = smooth(0.97, 1, 1 - Math.abs(layered(noise, x * 13, y * 13 + 5, z * 13, 4, 0.6)));
  return sea * (ball.cities ?? 0) * clusters * lamps * (towns ** 2 * 1.5 + roads * 0.35);
}

interface RingBand {
  /** Above 0 in front of the ball. */
  readonly z: number;
  readonly opacity: number;
  readonly brightness: number;
  readonly tint: readonly number[];
}

function ringShader(ring: Ring) {
  const noise = createNoise(ring.seed);
  const tint = lightOf(ring.colour);
  const dust = [1.12, 0.92, 0.72];
  const opacityAt = (radius: number): number => {
    if (radius < ring.inner || radius > ring.outer) return 0;
    const share = (radius - ring.inner) / (ring.outer - ring.inner);
    const lanes = 0.55 + 0.5 * layered(noise, share * 9, 1, 1, 6, 0.72);
    const gap = smooth(0.012, 0.03, Math.abs(share - 0.64)) * smooth(0.004, 0.012, Math.abs(share - 0.88));
    return (
      clamp01(lanes) *
      gap *
      smooth(0, 0.1, share) *
      smooth(1, 0.95, share) *
      (0.45 + 0.5 * smooth(0, 0.3, share))
    );
  };
  const normal = {
    x: Math.sin(ring.roll) * -Math.cos(ring.open),
    y: Math.cos(ring.roll) * Math.cos(ring.open),
    z: Math.sin(ring.open),
  };
  const shade = (x: number, y: number, sun: Vector): RingBand | undefined => {
    const z = -(normal.x * x + normal.y * y) / normal.z;
    const opacity = opacityAt(Math.hypot(x, y, z));
    if (opacity <= 0) return undefined;
    const out = (Math.hypot(x, y, z) - ring.inner) / (ring.outer - ring.inner);
    const lane = 0.5 + 0.5 * layered(noise, out * 14, 4, 9, 5, 0.7) + 0.25 * smooth(0.1, 0.5, out);
    const mixed = clamp01(0.5 + layered(noise, out * 5, 8, 2, 3));
    // The ball's shadow falls across the far side of the ring.
    const along = x * sun.x + y * sun.y + z * sun.z;
    const aside = Math.sqrt(Math.max(0, x * x + y * y + z * z - along * along));
    const sunny = along > 0 ? 1 : smooth(0.97, 1.03, aside);
    return {
      z,
      opacity,
      brightness:
        0.012 +
        lane * sunny * (0.45 + 0.55 * Math.abs(normal.x * sun.x + normal.y * sun.y + normal.z * sun.z)),
      tint: tint.map((value, channel) => value * (1 + (dust[channel] - 1) * mixed)),
    };
  };
  const shadowOn = (x: number, y: number, z: number, sun: Vector): number => {
    const towards = normal.x * sun.x + normal.y * sun.y + normal.z * sun.z;
    const way = -(normal.x * x + normal.y * y + normal.z * z) / (towards || 1e-6);
    if (way <= 0) return 1;
    return 1 - 0.85 * opacityAt(Math.hypot(x + sun.x * way, y + sun.y * way, z + sun.z * way));
  };
  return Object.assign(shade, { shadowOn });
}

function paintRing(light: Float32Array, at: number, band: RingBand, sunTint: readonly number[]): void {
  for (let channel = 0; channel < 3; channel++) {
    const lit = band.tint[channel] * sunTint[channel] * band.brightness;
    light[at + channel] = light[at + channel] * (1 - band.opacity) + lit * band.opacity;
  }
}

export function unit({ x, y, z }: Vector): Vector {
  const length = Math.hypot(x, y, z) || 1;
  return { x: x / length, y: y / length, z: z / length };
}
