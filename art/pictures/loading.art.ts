import type { Asset } from '../asset';
import { clamp01, smooth } from '../worlds/colour';
import { assets as livingWorlds } from '../worlds/living.art';
import { createNoise, layered } from '../worlds/noise';
import { addBall, surfaceFrom } from './ball';
import { bloom, type Canvas, develop, emptyCanvas, lightOf } from './canvas';
import { fleetGap, type Placed, shipFinish } from './fleet';
import { PICTURE_HEIGHT, PICTURE_WIDTH } from './frame';
import { addNebula, addStars, addSun } from './sky';
import { addSolid, box, chance, hoop } from './solid';

/** The awakening: first light over the edge of a sleeping world whose cities still burn. */
async function bootPicture(): Promise<Uint8Array> {
  const canvas = emptyCanvas(PICTURE_WIDTH, PICTURE_HEIGHT);
  addStars(canvas, { seed: 5, count: 6200, crossed: 2 });
  addNebula(canvas, {
    seed: 12,
    scale: 1.7,
    sun: { x: 0.82, y: 0.72, z: 0.5 },
    near: '#7fb4ff',
    far: '#2f4f9c',
    own: '#16204a',
    power: 0.2,
    shape: (x, y) => -0.04 + 0.14 * Math.cos((x * 0.7 + y - 0.75) * 5) - smooth(0.3, 0, y) * 0.1,
  });
  const edge = { x: 0.62, y: 1.63, radius: 0.93 };
  const sun = { x: 0.8, y: 0.722 };
  addSun(canvas, sun.x, sun.y, 0.016, '#fff0d8', 1.1);
  addBall(canvas, {
    ...edge,
    surface: await surfaceFrom(livingWorlds, 'planets/terran.jpg'),
    sun: { x: 0.14, y: 0.3, z: -0.94 },
    sunlight: '#fff2e0',
    power: 4.5,
    spin: 0.55,
    nod: -0.35,
    roll: 0.3,
    air: '#5aa8ff',
    airDepth: 0.42,
    cities: 1.5,
  });
  addSun(canvas, sun.x, sun.y, 0.012, '#ffe9c8', 0.22);
  bloom(canvas, 0.12);
  return develop(canvas, { exposure: 0.95 });
}

const GATE_Z = 11;
const ESCORT: readonly Placed[] = [
  { x: 0.16, y: -0.62, z: 2.5, size: 0.62 },
  { x: -0.95, y: -0.72, z: 4.3, size: 0.5 },
  { x: 1.2, y: -0.5, z: 4.9, size: 0.5 },
  { x: -0.25, y: -0.15, z: 6.3, size: 0.42 },
  { x: 0.75, y: 0.3, z: 8, size: 0.36 },
  { x: -2.4, y: -0.3, z: 6.8, size: 0.5 },
  { x: 2.9, y: -0.6, z: 6.6, size: 0.5 },
  { x: -0.5, y: 0.75, z: 9.4, size: 0.26 },
];

/** The gate: a hoop of plates with eight anchors that hold the light inside it. */
function gateGap(x: number, y: number, z: number): number {
  const deep = z - GATE_Z;
  const ring = hoop(x, y - 1.1, deep, 2.3, 0.16, 0.26, 0.03);
  const inner = hoop(x, y - 1.1, deep, 2.06, 0.05, 0.12, 0.01);
  const turn = Math.atan2(y - 1.1, x);
  const eighth = Math.PI / 4;
  const away = turn - eighth * Math.round(turn / eighth);
  const out = Math.hypot(x, y - 1.1);
  const anchor = box(out * Math.cos(away) - 2.45, out * Math.sin(away), deep, 0.3, 0.13, 0.34, 0.03);
  const groove = box(out * Math.cos(away) - 2.3, Math.abs(out * Math.sin(away)) - 0.45, deep, 0.2, 0.02, 0.3);
  return Math.min(Math.max(ring, -groove), inner, anchor) * 0.9;
}

/** Space folded inside the gate: light wound into a spiral, darkest where the way leads through. */
function addPortal(canvas: Canvas, x: number, y: number, radius: number): void {
  const noise = createNoise(88);
  const deep = lightOf('#1f5fd0');
  const bright = lightOf('#a8f0ff');
  const { width, height, light } = canvas;
  for (let row = Math.floor((y - radius) * height); row < (y + radius) * height; row++) {
    for (let column = Math.floor((x - radius) * height); column < (x + radius) * height; column++) {
      const dx = (column / height - x) / radius;
      const dy = (row / height - y) / radius;
      const out = Math.hypot(dx, dy);
      if (out >= 1) continue;
      const turn = Math.atan2(dy, dx) + 2.6 * Math.log(out + 0.05);
      const arms = layered(noise, Math.cos(turn) * 1.6, Math.sin(turn) * 1.6, out * 2.4, 6, 0.6);
      const heat = clamp01(0.35 + arms * 0.9) * smooth(0.02, 0.75, out) + 1.6 * Math.exp(-out * 16);
      const at = (row * width + column) * 3;
      const kept = smooth(0.97, 1, out);
      for (let channel = 0; channel < 3; channel++) {
        const own = deep[channel] * heat * 1.5 + bright[channel] * heat ** 3 * 1.3;
        light[at + channel] = light[at + channel] * kept + own * (1 - kept);
      }
    }
  }
}

/** Before a party: the fleet warms its engines in front of an open gate. */
async function partyPicture(): Promise<Uint8Array> {
  const canvas = emptyCanvas(PICTURE_WIDTH, PICTURE_HEIGHT);
  addStars(canvas, { seed: 6, count: 5200 });
  addNebula(canvas, {
    seed: 31,
    scale: 2.2,
    sun: { x: 0.667, y: 0.3, z: 0.55 },
    near: '#6fd0ff',
    far: '#4a3aa8',
    own: '#1a1848',
    power: 0.1,
    shape: (x, y) => 0.04 - smooth(0.45, 1, y) * 0.25 + 0.08 * Math.sin(x * 6 + y * 3),
  });
  addPortal(canvas, 0.667, 0.3, 0.094);
  const metal = lightOf('#6c7686');
  const glow = lightOf('#7fdcff', 2.4);
  addSolid(canvas, {
    distance: (x, y, z) => Math.min(gateGap(x, y, z), fleetGap('warship', ESCORT, x, y, z)),
    finish: (x, y, z, normal, into) => {
      if (z < GATE_Z - 1) {
        shipFinish(ESCORT, x, y, z, normal, into);
        return;
      }
      const out = Math.hypot(x, y - 1.1);
      const step = Math.floor((Math.atan2(y - 1.1, x) / Math.PI) * 48);
      const plate = 0.55 + 0.45 * chance(step, Math.floor(out * 9), Math.floor(z * 8));
      into.colour.splice(0, 3, metal[0] * plate, metal[1] * plate, metal[2] * plate);
      if (out < 2.12) into.own.splice(0, 3, ...glow);
      else if (chance(step, Math.floor(out * 16), Math.floor(z * 13)) > 0.93)
        into.own.splice(0, 3, 1.6, 1, 0.5);
    },
    eye: { x: 0, y: 1.05, z: -1.2 },
    target: { x: 0, y: 1.1, z: GATE_Z },
    view: 1.95,
    centre: { x: 0.667, y: 0.3 },
    sun: { x: -0.55, y: 0.5, z: 0.65 },
    sunlight: lightOf('#a8dcff', 2.2),
    sky: lightOf('#5a74b8', 0.4),
    ground: lightOf('#2c2850', 0.35),
    reach: 18,
  });
  bloom(canvas, 0.16);
  return develop(canvas, { exposure: 0.95, vignette: 0.45 });
}

export const assets: readonly Asset[] = [
  { out: 'load-boot.jpg', weight: 45, make: bootPicture },
  { out: 'load-game.jpg', weight: 50, make: partyPicture },
];
