import type { Asset } from '../asset';
import { makeClouds } from './clouds';
import { blend, clamp01, colourScale, dim, glow, type Rgb, rgb, slope, smooth } from './colour';
import { emptyLayer, everyPlace, MAP_WIDTH, paintGlobe, slopeLight } from './globe';
import { createCells, createNoise, emptyHit, layered, ridged } from './noise';
import { makeTerrain } from './terrain';
import { blownFrom, scatterWhirls } from './wind';

/** Worlds unlike any at home: poison swamps, crystal, the anomalous world, one face ever to its sun. */

function makeToxic(seed: number): Promise<Uint8Array> {
  const terrain = makeTerrain({ seed, sea: 0.42, pieces: 1.9, ragged: 0.62, mountains: 0.4 });
  const haze = makeClouds({ seed: seed + 4, cover: 0.62, storms: 14, stormSize: 0.24 });
  const noise = createNoise(seed + 5);
  const acid = colourScale([0, '#e9e79a'], [0.1, '#b3bf55'], [0.35, '#74893a'], [1, '#3a4f2a']);
  const land = colourScale([0, '#2c3a20'], [0.4, '#4b4f2a'], [0.75, '#7a6f3c'], [1, '#a89a62']);
  const scum = rgb('#d9a93a');
  const vapour = rgb('#d9ec9a');
  return paintGlobe((into, x, y, z, index) => {
    const patches = layered(noise, x * 3, y * 3, z * 3, 7, 0.56);
    const shore = terrain.land.data[index];
    if (shore <= 0) {
      acid(clamp01(-shore * 3.6 + patches * 0.12), into);
      blend(into, scum, smooth(0.18, 0.5, layered(noise, x * 9, y * 9, z * 9 + 3, 5)) * 0.55);
    } else {
      land(clamp01(0.25 + terrain.height.data[index] * 0.7 + patches * 0.4), into);
      blend(into, scum, smooth(0.03, 0, shore) * 0.7);
      slope(into, terrain.light.data[index], 0.8);
      acid(0.12, bright);
      blend(into, bright, smooth(3.6, 5.8, terrain.flow.data[index]) * 0.8);
    }
    blend(into, vapour, clamp01(haze.data[index]) * 0.72);
  });
}

const bright: Rgb = [0, 0, 0];

/** Crystals of three sizes stand crowded; at each place the one that reaches highest is seen. */
const CRYSTAL_SIZES = [
  { scale: 3.4, reach: 1 },
  { scale: 7.5, reach: 0.78 },
  { scale: 17, reach: 0.6 },
] as const;

function makeCrystal(seed: number): Promise<Uint8Array> {
  const cells = createCells(seed);
  const noise = createNoise(seed + 1);
  const hit = emptyHit();
  const crystal = colourScale(
    [0, '#0b3048'],
    [0.25, '#1a6c8e'],
    [0.5, '#48abc9'],
    [0.75, '#a4e4f0'],
    [1, '#fbffff'],
  );
  const amethyst = colourScale([0, '#20164a'], [0.35, '#5a46a8'], [0.7, '#a692ea'], [1, '#fbf4ff']);
  const abyss = rgb('#071626');
  const spark = rgb('#ffffff');
  const other: Rgb = [0, 0, 0];
  return paintGlobe((into, x, y, z, _index, latitude) => {
    const field = layered(noise, x * 1.5, y * 1.5, z * 1.5, 6, 0.5);
    const ring = Math.max(0.01, Math.cos(latitude));
    let highest = -9;
    let lit = 0;
    let ridge = 0;
    let id = 0;
    let step = 0;
    for (const { scale, reach } of CRYSTAL_SIZES) {
      cells(x * scale, y * scale, z * scale, hit);
      const east = (-z * hit.x + x * hit.z) / ring;
      const north = hit.y / ring;
      const sides = 4 + Math.floor(hit.id * 3);
      const turn = Math.atan2(north, east) / (2 * Math.PI) + hit.id * 7;
      const side = (Math.floor(turn * sides) + 0.5) / sides;
      const away = Math.abs(turn - side) * 2 * Math.PI;
      // Measured square to its face, a crystal has straight edges and flat sides.
      const out = hit.near * Math.cos(away);
      const height = reach * (0.55 + 0.6 * hit.id) - out * 1.5;
      if (height <= highest) continue;
      step = height - highest;
      highest = height;
      lit = 0.5 + 0.5 * Math.cos((side - hit.id * 7 - 0.36) * 2 * Math.PI);
      ridge = smooth(0.8, 1, away / (Math.PI / sides));
      id = hit.id;
    }
    const grain = 0.1 * layered(noise, x * 30 + id * 40, y * 30, z * 30, 3);
    const shine = clamp01(0.02 + lit * 0.62 + id * 0.12 + highest * 0.22 + field * 0.24 + grain);
    crystal(shine, into);
    amethyst(shine, other);
    blend(into, other, smooth(0.7, 0.95, id + field * 0.6) * 0.75);
    dim(into, 0.62 + 0.38 * smooth(0, 0.12, step));
    blend(into, abyss, smooth(0.1, -0.35, highest + field * 0.7) * 0.85);
    blend(into, spark, ridge * lit * 0.55);
  });
}

function makeViolet(seed: number): Promise<Uint8Array> {
  const whirls = scatterWhirls(seed, 9, [0.12, 0.4]);
  const from = blownFrom(MAP_WIDTH, { seed: seed + 1, stir: 0.12, scale: 2.6, whirls, steps: 40 });
  const noise = createNoise(seed + 2);
  const ground = emptyLayer(MAP_WIDTH);
  everyPlace(MAP_WIDTH, (_x, _y, _z, index) => {
    const ox = from.x.data[index];
    const oy = from.y.data[index];
    const oz = from.z.data[index];
    ground.data[index] = ridged(noise, ox * 1.7, oy * 1.7, oz * 1.7, 8, 0.54);
  });
  const light = slopeLight(ground, 0.05);
  const soil = colourScale(
    [0, '#1e0f3a'],
    [0.3, '#45256f'],
    [0.55, '#7a4bb5'],
    [0.8, '#b98ae6'],
    [1, '#eed6ff'],
  );
  const rose = rgb('#c8407a');
  const teal = rgb('#2fb7b0');
  const energy = rgb('#ffc8ff');
  return paintGlobe((into, x, y, z, index) => {
    const ox = from.x.data[index];
    const oy = from.y.data[index];
    const oz = from.z.data[index];
    const patches = layered(noise, ox * 1.8 + 7, oy * 1.8, oz * 1.8, 6, 0.55);
    soil(clamp01(ground.data[index] * 0.85 + patches * 0.5), into);
    blend(into, rose, smooth(0.08, 0.5, patches) * 0.55);
    blend(into, teal, smooth(0.1, 0.45, layered(noise, ox * 2.2, oy * 2.2 + 14, oz * 2.2, 5)) * 0.5);
    slope(into, light.data[index], 0.6);
    const vein = 1 - Math.abs(layered(noise, ox * 3, oy * 3, oz * 3 + 21, 4, 0.4));
    glow(into, energy, smooth(0.955, 0.995, vein) * 0.75 + smooth(0.8, 0.99, vein) * 0.12);
    for (const whirl of whirls) {
      const apart = Math.hypot(x - whirl.x, y - whirl.y, z - whirl.z) / whirl.size;
      if (apart < 0.5) glow(into, energy, 0.8 * (1 - smooth(0.0, 0.3, apart)));
    }
  });
}

/** The sun always stands over this point of the tide-locked world. */
const NOON = { x: -0.42, y: 0.12, z: 0.9 };

function makeTidal(seed: number): Promise<Uint8Array> {
  const terrain = makeTerrain({ seed, sea: 0.45, pieces: 1.4, ragged: 0.55, mountains: 0.5 });
  const sky = makeClouds({ seed: seed + 3, cover: 0.44, storms: 8 });
  const noise = createNoise(seed + 4);
  const scorched = colourScale([0, '#3a1710'], [0.4, '#8a4526'], [0.75, '#c9814c'], [1, '#f0c08a']);
  const mild = colourScale([0, '#274f3c'], [0.5, '#4e7a48'], [1, '#8f9a68']);
  const frozen = colourScale([0, '#20323f'], [0.45, '#4f7486'], [0.8, '#a6c4d0'], [1, '#eaf4f8']);
  const saltPan = rgb('#e8c9a0');
  const sea = rgb('#1d5f74');
  const ice = rgb('#bcd7e2');
  const ember = rgb('#ff7a34');
  const cloud = rgb('#f4f1ea');
  const other: Rgb = [0, 0, 0];
  return paintGlobe((into, x, y, z, index) => {
    const patches = layered(noise, x * 2.6, y * 2.6, z * 2.6, 7, 0.55);
    const sun = x * NOON.x + y * NOON.y + z * NOON.z + patches * 0.16;
    const height = terrain.height.data[index];
    const hot = smooth(0.1, 0.5, sun);
    const cold = smooth(-0.12, -0.42, sun);
    const tone = clamp01(0.35 + height * 0.6 + patches * 0.45);
    const wet = terrain.land.data[index] <= 0;
    if (wet) into.splice(0, 3, sea[0], sea[1], sea[2]);
    else mild(tone, into);
    scorched(tone, other);
    if (wet) blend(other, saltPan, 0.5 + patches * 0.5);
    blend(into, other, hot);
    frozen(clamp01(tone + 0.12), other);
    if (wet) blend(other, ice, 0.6);
    blend(into, other, cold);
    slope(into, terrain.light.data[index], 0.75);
    const crack = ridged(noise, x * 6, y * 6, z * 6, 5);
    glow(into, ember, smooth(0.72, 1.02, sun) * smooth(0.62, 0.9, crack) * 0.9);
    // Warm wet air rises into a ring of weather along the line between day and night.
    const weather = smooth(0.62, 0.2, sun) * smooth(-0.6, -0.1, sun);
    blend(into, cloud, clamp01(sky.data[index] * 1.1) * weather * 0.9);
  });
}

export const assets: readonly Asset[] = [
  { out: 'planets/toxic.jpg', weight: 20, make: makeToxic },
  { out: 'planets/crystal.jpg', weight: 12, make: makeCrystal },
  { out: 'planets/violet.jpg', weight: 12, make: makeViolet },
  { out: 'planets/tidal.jpg', weight: 20, make: makeTidal },
];
