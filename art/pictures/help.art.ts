/*
 * Paints a tilted spiral galaxy as light added over a star field, then blooms and develops it. Gas
 * and single suns are laid in separate passes, but both ask `arm` where the spiral runs, so a
 * change there moves them together. `inDisc` takes a picture point into the flat plane of the
 * disc, and `scatterSuns` carries out the same steps backwards; the two must stay mirror images,
 * or the suns drift off the gas.
 */
import { type Asset, randomFrom } from '../asset';
import { clamp01, smooth } from '../worlds/colour';
import { createNoise, layered } from '../worlds/noise';
import { bloom, type Canvas, develop, emptyCanvas, lightOf } from './canvas';
import { PICTURE_HEIGHT, PICTURE_WIDTH } from './frame';
import { addSpot, addStars } from './sky';

/** The manual, "how the galaxy works": the galaxy itself, seen whole from above its edge. */
const CENTRE = { x: 0.76, y: 0.15 };
/**
 * One unit is the picture's height, as for CENTRE, so the long half-axis is 0.62 * 1536, about 952
 * pixels.
 */
const RADIUS = 0.62;
/** How flat the disc appears, and its turn in the picture. */
const TILT = 0.5;
const TURN = -0.42;
/**
 * Radians an arm turns while log(out + 0.06) grows by one.
 */
const WIND = 4.4;

interface DiscPlace {
  readonly out: number;
  readonly turn: number;
  readonly x: number;
  readonly y: number;
}

/**
 * Turns the point back by TURN, then stretches the short axis by 1 / TILT, which makes the ellipse
 * a circle with `out` = 1 at RADIUS. A point 0.31 from the centre along the short axis gives 0.31
 * / 0.62 / 0.5 = 1.
 */
function inDisc(x: number, y: number): DiscPlace {
  const dx = x - CENTRE.x;
  const dy = y - CENTRE.y;
  const flat = (dx * Math.cos(TURN) + dy * Math.sin(TURN)) / RADIUS;
  const deep = (dy * Math.cos(TURN) - dx * Math.sin(TURN)) / RADIUS / TILT;
  return { out: Math.hypot(flat, deep), turn: Math.atan2(deep, flat), x: flat, y: deep };
}

/** Closeness to the crest of one of the arms, 0..1; `shift` moves along the arm's width. */
function arm({ out, turn }: DiscPlace, shift: number, ragged: number): number {
  // The factor 2 makes two arms, half a turn apart; 0.06 keeps the logarithm finite at the centre.
  const wave = Math.cos(2 * (turn - WIND * Math.log(out + 0.06) + shift) + ragged);
  // The power narrows the crest: a middling 0.5 falls to about 0.14.
  return (0.5 + 0.5 * wave) ** 2.8;
}

async function helpPicture(): Promise<Uint8Array> {
  const canvas = emptyCanvas(PICTURE_WIDTH, PICTURE_HEIGHT);
  addStars(canvas, { seed: 41, count: 3800 });
  paintDisc(canvas);
  scatterSuns(canvas);
  bloom(canvas, 0.14, 0.6);
  return develop(canvas, { exposure: 0.8, vignette: 0.5 });
}

function paintDisc(canvas: Canvas): void {
  const { width, height, light } = canvas;
  const gas = createNoise(5);
  const old = lightOf('#ffcf90');
  const young = lightOf('#7fb0ff');
  const birth = lightOf('#ff6f9c');
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const place = inDisc((column + 0.5) / height, (row + 0.5) / height);
      if (place.out > 1.5) continue;
      const { x, y, out } = place;
      const clouds = layered(gas, x * 5, y * 5, 1, 7, 0.58);
      const fine = layered(gas, x * 22, y * 22, 2, 5, 0.62);
      const ragged = clouds * 1.5;
      const disc = Math.exp(-out * 2.0) * smooth(1.25, 0.55, out);
      const arms = arm(place, 0, ragged);
      // Dust lies on the inner edge of each arm and eats the light behind it.
      const dust = arm(place, 0.36, ragged * 1.4) * smooth(0.05, 0.25, out) * clamp01(0.55 + fine * 1.2);
      // Full dust lets through exp(-2.3), a tenth of the stars and core; the `birth` glow is added
      // undimmed.
      const thin = Math.exp(-dust * 2.3);
      const core = 1.5 * Math.exp(-((out / 0.11) ** 1.2)) + 0.2 * Math.exp(-((out / 0.26) ** 2));
      const nursery = smooth(0.42, 0.75, fine + clouds * 0.4) * arms * smooth(0.12, 0.35, out) * disc;
      const stars = disc * (0.1 + arms * (1.35 + clouds * 1.5 + fine * 0.7)) * 1.35;
      const youth = smooth(0.08, 0.5, out);
      const at = (row * width + column) * 3;
      for (let channel = 0; channel < 3; channel++) {
        const tint = old[channel] + (young[channel] - old[channel]) * youth;
        light[at + channel] += (tint * stars + old[channel] * core) * thin + birth[channel] * nursery * 1.1;
      }
    }
  }
}

/** Single bright suns along the arms give the disc its grain. */
function scatterSuns(canvas: Canvas): void {
  const random = randomFrom(9);
  const blue = lightOf('#b8d4ff');
  const gold = lightOf('#ffe0b0');
  for (let star = 0; star < 42000; star++) {
    const out = random() ** 0.7 * 1.15;
    const angle = random() * 2 * Math.PI;
    const place = { out, turn: angle, x: out * Math.cos(angle), y: out * Math.sin(angle) };
    // On a crest every sun stays, between the arms about 8 in 100.
    if (random() > 0.08 + arm(place, -0.05, 0)) continue;
    // The scatter comes after the flattening, so it gives the disc thickness.
    const deep = place.y * TILT + (random() - 0.5) * 0.02;
    const x = CENTRE.x + (place.x * Math.cos(TURN) - deep * Math.sin(TURN)) * RADIUS;
    const y = CENTRE.y + (place.x * Math.sin(TURN) + deep * Math.cos(TURN)) * RADIUS;
    // The twelfth power leaves nearly all suns faint and a few bright.
    const power = (0.05 + 0.9 * random() ** 12) * Math.exp(-out * 0.9);
    addSpot(canvas, x * canvas.height, y * canvas.height, 0.7, random() < out ? blue : gold, power);
  }
}

export const assets: readonly Asset[] = [{ out: 'help-bg.jpg', weight: 20, make: helpPicture }];
