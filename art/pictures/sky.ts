import { randomFrom } from '../asset';
import { clamp01, smooth } from '../worlds/colour';
import { createNoise, layered, ridged } from '../worlds/noise';
import { addCanvas, type Canvas, emptyCanvas, lightOf, scaled, softened } from './canvas';

/** The far sky of every picture. Places are shares of the picture's height; x runs from 0 to its aspect. */

export interface StarField {
  readonly seed: number;
  /** Stars on a picture as high as wide. */
  readonly count: number;
  readonly brightness?: number;
  /** How many of the brightest have a cross of rays. */
  readonly crossed?: number;
}

const STAR_TINTS = ['#9fc0ff', '#cfe0ff', '#ffffff', '#fff1d8', '#ffd2a0', '#ffb080'].map((hex) =>
  lightOf(hex),
);

export function addStars(canvas: Canvas, field: StarField): void {
  const { width, height } = canvas;
  const random = randomFrom(field.seed);
  const clouds = createNoise(field.seed);
  const count = Math.round((2.2 * field.count * width) / height);
  for (let star = 0; star < count; star++) {
    const x = random() * width;
    const y = random() * height;
    const magnitude = random();
    const tint = STAR_TINTS[Math.floor(random() * STAR_TINTS.length)];
    const keep = random();
    // Stars gather in loose clouds; evenly strewn ones would look like dust on the lens.
    const crowd = 0.5 + 1.3 * layered(clouds, (x / height) * 2.6, (y / height) * 2.6, 0, 4, 0.6);
    if (keep > crowd && magnitude < 0.99) continue;
    const power = (0.05 + 0.4 * magnitude ** 5 + 5 * magnitude ** 60) * (field.brightness ?? 1);
    const radius = (0.6 + 1.2 * magnitude ** 90) * (height / 1536);
    addSpot(canvas, x, y, radius, tint, power);
    if (magnitude > 0.9993 && star % 3 < (field.crossed ?? 1))
      addRays(canvas, x, y, tint, power * 0.35, height * 0.02);
  }
}

/** A round soft point of light, `radius` in pixels. */
export function addSpot(
  canvas: Canvas,
  x: number,
  y: number,
  radius: number,
  tint: readonly number[],
  power: number,
): void {
  const reach = Math.ceil(radius * 3.2);
  for (let row = Math.max(0, Math.floor(y - reach)); row <= Math.min(canvas.height - 1, y + reach); row++) {
    for (
      let column = Math.max(0, Math.floor(x - reach));
      column <= Math.min(canvas.width - 1, x + reach);
      column++
    ) {
      const apart = ((column + 0.5 - x) ** 2 + (row + 0.5 - y) ** 2) / (radius * radius);
      const light = power * Math.exp(-apart);
      const at = (row * canvas.width + column) * 3;
      for (let channel = 0; channel < 3; channel++) canvas.light[at + channel] += light * tint[channel];
    }
  }
}

export function addRays(
  canvas: Canvas,
  x: number,
  y: number,
  tint: readonly number[],
  power: number,
  length: number,
): void {
  for (let step = -length; step <= length; step += 0.5) {
    const fade = power * (1 - Math.abs(step) / length) ** 3;
    addSpot(canvas, x + step, y, 0.7, tint, fade * 0.5);
    addSpot(canvas, x, y + step, 0.7, tint, fade * 0.5);
  }
}

/** A sun: a blinding disc with a wide corona and thin streaks. Sizes are shares of the height. */
export function addSun(
  canvas: Canvas,
  x: number,
  y: number,
  size: number,
  colour: string,
  power: number,
  visible: (x: number, y: number) => number = () => 1,
): void {
  const tint = lightOf(colour);
  const streak = createNoise(Math.round(x * 1000));
  const { width, height, light } = canvas;
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const dx = column / height - x;
      const dy = row / height - y;
      const apart = Math.hypot(dx, dy) / size;
      const angle = Math.atan2(dy, dx);
      const rays = 1 + 0.35 * streak(Math.cos(angle) * 5, Math.sin(angle) * 5, 1) * smooth(0.5, 3, apart);
      const disc = 5 * smooth(1.05, 0.55, apart);
      const corona = (0.75 / (1 + apart * apart * 0.9) ** 1.25) * rays + 0.05 / (1 + apart * 0.35);
      const seen = visible(column / height, row / height);
      const strength = power * (disc * seen + corona * (0.35 + 0.65 * seen));
      const at = (row * width + column) * 3;
      for (let channel = 0; channel < 3; channel++) {
        light[at + channel] +=
          strength * (tint[channel] + (disc > 0 ? 0.4 * seen * smooth(1.2, 0.4, apart) : 0));
      }
    }
  }
}

export interface Nebula {
  readonly seed: number;
  /** Size of the clouds: more is finer. */
  readonly scale: number;
  /** The star that lights the gas; z is depth behind the picture's front, about 0..1. */
  readonly sun: { readonly x: number; readonly y: number; readonly z: number };
  /** Colour of gas close to the sun, further away, and of its own faint glow. */
  readonly near: string;
  readonly far: string;
  readonly own: string;
  readonly power?: number;
  /** Adds to (above 0) or takes from the amount of gas at a place, to shape the composition. */
  readonly shape: (x: number, y: number) => number;
}

const NEBULA_HEIGHT = 768;
const DEPTH_STEPS = 20;
const SHADE_STEPS = 3;
const DEPTH_STARTS = [0, 5, 7, 3, 8, 1, 6, 2, 4];

/**
 * Gas in three dimensions, looked through from front to back. Each parcel is lit by the sun through
 * the gas between them, which gives pillars bright edges and dark hearts.
 */
export function addNebula(canvas: Canvas, plan: Nebula): void {
  const height = NEBULA_HEIGHT;
  const width = Math.round((canvas.width / canvas.height) * height);
  const gas = emptyCanvas(width, height);
  const through = emptyCanvas(width, height);
  const noise = createNoise(plan.seed);
  const bend = createNoise(plan.seed + 1);
  const near = lightOf(plan.near);
  const far = lightOf(plan.far);
  const own = lightOf(plan.own);
  const s = plan.scale;
  const density = (x: number, y: number, z: number, bias: number, layers: number): number => {
    const warp = 0.45 * layered(bend, x * s * 0.7, y * s * 0.7, z * s * 0.7, 3);
    const cloud = layered(noise, x * s + warp, y * s - warp, z * s + warp, layers, 0.55);
    const threads =
      layers > 3 ? 0.7 * ridged(bend, x * s * 1.7 + warp * 2, y * s * 1.7, z * s * 1.7, 5, 0.6) - 0.33 : 0;
    return Math.max(0, cloud + threads + bias) * 3.4;
  };
  const sun = plan.sun;
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const x = (column + 0.5) / height;
      const y = (row + 0.5) / height;
      const bias = plan.shape(x, y);
      const at = (row * width + column) * 3;
      let clear = 1;
      // Neighbours start at nine different depths, which the softening below then makes into one.
      const start = (DEPTH_STARTS[(row % 3) * 3 + (column % 3)] + 0.5) / 9;
      const bent = 0.8 * layered(bend, x * s * 1.1, y * s * 1.1, 7, 5, 0.55);
      const threads = ridged(noise, x * s * 2.3 + bent, y * s * 2.9 - bent, 3, 7, 0.66);
      const fine = 0.62 + 0.85 * threads;
      for (let step = 0; step < DEPTH_STEPS && clear > 0.02; step++) {
        const z = (step + start) / DEPTH_STEPS;
        const amount = density(x, y, z, bias, 6);
        if (amount <= 0) continue;
        const dx = sun.x - x;
        const dy = sun.y - y;
        const dz = sun.z - z;
        const apart = dx * dx + dy * dy + dz * dz;
        let shade = 0;
        for (let part = 1; part <= SHADE_STEPS; part++) {
          const share = (part / SHADE_STEPS) ** 1.6 * 0.55;
          shade += density(x + dx * share, y + dy * share, z + dz * share, bias, 3);
        }
        const lit = Math.exp(-shade * 0.75 * Math.sqrt(apart)) / (0.1 + apart * 3.2);
        const warmth = clamp01(1.25 - Math.sqrt(apart) * 1.3);
        const blocked = 1 - Math.exp((-amount * 7) / DEPTH_STEPS);
        for (let channel = 0; channel < 3; channel++) {
          const tint = far[channel] + (near[channel] - far[channel]) * warmth;
          gas.light[at + channel] += fine * clear * blocked * (tint * lit + own[channel] * 0.16);
        }
        clear *= 1 - blocked;
      }
      through.light.fill(clear, at, at + 3);
    }
  }
  // Stars behind thick gas are dimmed by it.
  const veil = scaled(softened(through, 1), canvas.width, canvas.height);
  for (let index = 0; index < canvas.light.length; index++)
    canvas.light[index] *= 0.15 + 0.85 * veil.light[index];
  addCanvas(canvas, scaled(softened(gas, 1), canvas.width, canvas.height), plan.power ?? 1);
}
