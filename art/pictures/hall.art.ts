import type { Asset } from '../asset';
import { smooth } from '../worlds/colour';
import { bloom, develop, emptyCanvas, lightOf } from './canvas';
import { PICTURE_HEIGHT, PICTURE_WIDTH } from './frame';
import { addNebula, addStars, addSun } from './sky';
import { addSolid, box, chance, hoop } from './solid';

/**
 * The hall of fame: an avenue of steles under open ribs, its far end full of light. Every stele
 * carries glowing lines, one for each finished party that nobody will forget.
 */
const SPACING = 2.1;
const AISLE = 1.55;

function distance(x: number, y: number, z: number): number {
  const cell = z - SPACING * Math.round(z / SPACING);
  const side = Math.abs(x) - AISLE;
  const lean = 0.3 - y * 0.03;
  const stele = box(side, y - 1.5, cell, lean, 1.75, 0.2, 0.02);
  const niche = box(side + lean, y - 1.45, cell, 0.05, 1.3, 0.13);
  const foot = box(side, y - 0.07, cell, 0.48, 0.1, 0.42, 0.02);
  const rib = hoop(x, y - 3.1, cell, 1.62, 0.07, 0.07, 0.015);
  const spine = box(x, y - 4.72, 0, 0.12, 0.06, 99, 0.02);
  const outer = box(Math.abs(x) - 3.4, y - 2.2, cell - SPACING / 2, 0.16, 2.9, 0.16, 0.03);
  return Math.min(y, Math.max(stele, -niche), foot, Math.max(rib, 2.9 - y), spine, outer);
}

/** On each stele a crest in a ring, and under it a few lines of a name and its deeds. */
function inscription(x: number, y: number, stele: number): number {
  const dx = x;
  const dy = y - 2.42;
  const out = Math.hypot(dx, dy);
  if (Math.abs(out - 0.17) < 0.008) return 1.6;
  const corners = 3 + Math.floor(chance(stele, 1) * 4);
  const turn = Math.atan2(dx, dy);
  const side = (2 * Math.PI) / corners;
  const across = out * Math.cos(turn - side * Math.round(turn / side));
  if (Math.abs(across - 0.075) < 0.009 || out < 0.02) return 2.2;
  const row = Math.floor(y * 9);
  if (y < 1.1 || y > 2.1 || Math.abs(y * 9 - row - 0.5) > 0.07) return 0;
  const start = -0.2;
  const word = chance(Math.floor((x - start) * 22), row, stele) < 0.8;
  return word && x > start && x < start + 0.18 + 0.22 * chance(row, stele, 4) ? 0.55 : 0;
}

async function hallPicture(): Promise<Uint8Array> {
  const canvas = emptyCanvas(PICTURE_WIDTH, PICTURE_HEIGHT);
  addStars(canvas, { seed: 8, count: 4200 });
  addNebula(canvas, {
    seed: 44,
    scale: 2.4,
    sun: { x: 0.667, y: 0.42, z: 0.5 },
    near: '#ffce8a',
    far: '#7a4fb8',
    own: '#2a1c4e',
    power: 0.3,
    shape: (x, y) => 0.05 - Math.abs(x - 0.667) * 0.2 - smooth(0.4, 0.9, y) * 0.3,
  });
  addSun(canvas, 0.667, 0.445, 0.026, '#ffd79a', 0.8);
  const gold = lightOf('#ffbe5c');
  const blue = lightOf('#6fb8ff');
  const stone = lightOf('#8b8494');
  addSolid(canvas, {
    distance,
    finish: (x, y, z, normal, into) => {
      const floor = y < 0.004 && normal.y > 0.9;
      const plate = chance(Math.floor(x * 2.5), Math.floor(z * 1.6), 3);
      const tone = floor
        ? 0.1 + 0.05 * plate
        : 0.7 + 0.25 * chance(Math.floor(y * 3), Math.round(z / SPACING), 1);
      into.colour.splice(0, 3, stone[0] * tone, stone[1] * tone, stone[2] * tone);
      into.shine = floor ? 0.12 : 0.35;
      into.mirror = floor ? 0.5 - 0.2 * plate : 0;
      const front = normal.z < -0.8 && Math.abs(Math.abs(x) - AISLE) < 0.32;
      const power =
        front && !floor ? inscription(Math.abs(x) - AISLE, y, Math.round(z / SPACING) * 2 + Math.sign(x)) : 0;
      if (power > 0) into.own.splice(0, 3, gold[0] * power, gold[1] * power, gold[2] * power);
      if (floor) {
        const lane = smooth(0.03, 0.012, Math.abs(Math.abs(x) - 0.62));
        into.own.splice(0, 3, blue[0] * lane, blue[1] * lane, blue[2] * lane);
      }
    },
    eye: { x: 0, y: 1.15, z: -0.95 },
    target: { x: 0, y: 1.45, z: 9 },
    view: 1.5,
    centre: { x: 0.667, y: 0.45 },
    sun: { x: 0.05, y: 0.2, z: 1 },
    sunlight: lightOf('#ffd6a0', 2),
    sky: lightOf('#3c4a8c', 0.42),
    ground: lightOf('#4a3040', 0.2),
    reach: 130,
    haze: 0.042,
    hazeLight: lightOf('#d8935a', 0.5),
  });
  addSun(canvas, 0.667, 0.445, 0.024, '#ffcf90', 0.22);
  bloom(canvas, 0.12);
  return develop(canvas, { exposure: 0.95, vignette: 0.5 });
}

export const assets: readonly Asset[] = [{ out: 'hall-bg.jpg', weight: 50, make: hallPicture }];
