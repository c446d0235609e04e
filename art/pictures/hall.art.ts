import type { Asset } from '../asset';
import { smooth } from '../worlds/colour';
import { createNoise, layered } from '../worlds/noise';
import { bloom, develop, emptyCanvas, lightOf } from './canvas';
import { PICTURE_HEIGHT, PICTURE_WIDTH } from './frame';
import { addNebula, addStars, addSun } from './sky';
import { addSolid, box, chance, hoop } from './solid';

/**
 * The hall of fame: an avenue of steles under open ribs, its far end full of light. Every stele
 * carries glowing lines, one for each finished party that nobody will forget.
 */
/** Where in the picture the avenue ends. */
const END = { x: 0.765, y: 0.17 };
const SPACING = 2.1;
const AISLE = 1.55;

function distance(x: number, y: number, z: number): number {
  const row = Math.round(z / SPACING);
  const cell = z - SPACING * row;
  const side = Math.abs(x) - AISLE;
  const lean = 0.3 - y * 0.03;
  const stele = box(side, y - 1.5, cell, lean, 1.75, 0.2, 0.02);
  const niche = box(side + lean, y - 1.45, cell, 0.05, 1.3, 0.13);
  // The front is framed by a groove; a cornice and a cap finish the stone.
  const frame = box(side, y - 1.6, cell + 0.2, lean - 0.045, 1.42, 0.012);
  const field = box(side, y - 1.6, cell + 0.2, lean - 0.06, 1.405, 0.03);
  const cornice = box(side, y - 3.1, cell, 0.27, 0.03, 0.25, 0.012);
  const foot = box(side, y - 0.07, cell, 0.48, 0.1, 0.42, 0.02);
  const step = box(side, y - 0.2, cell, 0.4, 0.05, 0.32, 0.015);
  const rib = hoop(x, y - 3.1, cell, 1.62, 0.07, 0.07, 0.015);
  const rail = hoop(x, y - 3.1, Math.abs(cell) - 0.07, 1.62, 0.025, 0.03);
  const spine = box(x, y - 4.72, 0, 0.12, 0.06, 99, 0.02);
  const outer = box(Math.abs(x) - 3.4, y - 2.2, cell - SPACING / 2, 0.16, 2.9, 0.16, 0.03);
  const stone = Math.max(stele, -niche, -Math.max(frame, -field));
  const walls = Math.min(stone, cornice, foot, step, Math.max(rib, -rail, 2.9 - y), outer);
  // Only close to the surface is it worth knowing how rough it is.
  const rough = walls < 0.03 ? walls + roughness(x, y, z) : walls;
  return Math.min(y, rough, spine);
}

/** Courses of stone blocks with worn joints, and the marks of the chisel. */
function roughness(x: number, y: number, z: number): number {
  const course = Math.floor(y / COURSE);
  const joint = Math.min(y - course * COURSE, (course + 1) * COURSE - y);
  const chisel = weather(x * 9, y * 9, z * 9) + 0.5 * weather(x * 31, y * 31, z * 31);
  return 0.006 * smooth(0.012, 0.002, joint) + 0.0013 * chisel;
}

const COURSE = 0.42;
const weather = createNoise(19);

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
    sun: { ...END, z: 0.5 },
    near: '#ffce8a',
    far: '#7a4fb8',
    own: '#2a1c4e',
    power: 0.3,
    shape: (x, y) => 0.05 - Math.abs(x - END.x) * 0.2 - smooth(0.4, 0.9, y) * 0.3,
  });
  addSun(canvas, END.x, END.y, 0.026, '#ffd79a', 0.8);
  const gold = lightOf('#ffbe5c');
  const blue = lightOf('#6fb8ff');
  const stone = lightOf('#8b8494');
  addSolid(canvas, {
    distance,
    finish: (x, y, z, normal, into) => {
      const veins = layered(weather, x * 2.2, y * 2.2, z * 2.2, 6, 0.62);
      const floor = y < 0.004 && normal.y > 0.9;
      const plate = chance(Math.floor(x * 2.5), Math.floor(z * 1.6), 3);
      const seam = Math.min(
        Math.abs(x * 2.5 - Math.round(x * 2.5)) / 2.5,
        Math.abs(z * 1.6 - Math.round(z * 1.6)) / 1.6,
      );
      const block = chance(Math.floor(y / COURSE), Math.round(z / SPACING), Math.sign(x));
      const tone = floor
        ? (0.1 + 0.06 * plate) * (1 + veins * 0.9) * smooth(0, 0.012, seam)
        : (0.62 + 0.3 * block) * (1 + 0.7 * veins);
      into.colour.splice(0, 3, stone[0] * tone, stone[1] * tone, stone[2] * tone);
      into.shine = floor ? 0.12 : 0.35;
      into.mirror = floor ? (0.46 - 0.2 * plate) * (1 + 0.5 * veins) * smooth(0, 0.012, seam) : 0;
      const front = normal.z < -0.8 && Math.abs(Math.abs(x) - AISLE) < 0.32;
      const power =
        front && !floor ? inscription(Math.abs(x) - AISLE, y, Math.round(z / SPACING) * 2 + Math.sign(x)) : 0;
      if (power > 0) into.own.splice(0, 3, gold[0] * power, gold[1] * power, gold[2] * power);
      if (floor) {
        const lane =
          smooth(0.012, 0.006, Math.abs(Math.abs(x) - 0.62)) +
          0.1 * smooth(0.16, 0, Math.abs(Math.abs(x) - 0.62));
        into.own.splice(0, 3, blue[0] * lane, blue[1] * lane, blue[2] * lane);
      }
    },
    eye: { x: 0, y: 1.15, z: -0.95 },
    target: { x: 0, y: 1.45, z: 9 },
    view: 1.5,
    centre: { x: END.x, y: END.y + 0.005 },
    // A moon behind the viewer brings out the stones; the warm light comes from the end.
    sun: { x: -0.55, y: 0.6, z: -0.5 },
    sunlight: lightOf('#b4c4ff', 1.1),
    sky: lightOf('#3c4a8c', 0.42),
    ground: lightOf('#4a3040', 0.2),
    reach: 130,
    haze: 0.034,
    hazeLight: lightOf('#d8935a', 0.5),
  });
  addSun(canvas, END.x, END.y, 0.024, '#ffcf90', 0.22);
  bloom(canvas, 0.12);
  return develop(canvas, { exposure: 0.95, vignette: 0.5 });
}

export const assets: readonly Asset[] = [{ out: 'hall-bg.jpg', weight: 50, make: hallPicture }];
