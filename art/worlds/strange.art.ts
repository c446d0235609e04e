import type { Asset } from '../asset';
import { makeClouds } from './clouds';
import { blend, clamp01, colourScale, dim, glow, type Rgb, rgb, slope, smooth } from './colour';
import { layerOf, MAP_WIDTH, paintGlobe, slopeLight } from './globe';
import { createCells, createNoise, emptyHit, layered, ridged } from './noise';
import { makeTerrain } from './terrain';

/** Worlds unlike any at home: poison swamps, crystal, the anomalous world, one face ever to its sun. */

function makeToxic(seed: number): Promise<Uint8Array> {
  const terrain = makeTerrain({ seed, sea: 0.42, pieces: 1.9, ragged: 0.62, mountains: 0.4 });
  const haze = makeClouds({ seed: seed + 4, cover: 0.34, storms: 14, stormSize: 0.24 });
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

/** Crystals of three sizes stand crowded on the heights; at each place the one that reaches highest is seen. */
const CRYSTAL_SIZES = [
  { scale: 6.5, reach: 1 },
  { scale: 14, reach: 0.86 },
  { scale: 31, reach: 0.74 },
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
  const ground = layerOf(MAP_WIDTH, (x, y, z) => ridged(noise, x * 1.6, y * 1.6, z * 1.6, 8, 0.5));
  const light = slopeLight(ground, 0.06);
  return paintGlobe((into, x, y, z, index, latitude) => {
    const field = layered(noise, x * 1.5 + 5, y * 1.5, z * 1.5, 6, 0.5);
    const forest = smooth(0.4, 0.56, ground.data[index] + 0.12 * layered(noise, x * 12, y * 12, z * 12, 4));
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
    const shine = 0.18 + lit * 0.55 + highest * 0.2 + grain;
    const plain = 0.46 + field * 0.7 + grain + light.data[index] * 0.3;
    const tone = clamp01(plain + (shine - plain) * forest + field * 0.15);
    crystal(tone, into);
    amethyst(tone, other);
    blend(into, other, smooth(0.02, 0.42, layered(noise, x * 1.8, y * 1.8 + 9, z * 1.8, 5)) * 0.8);
    dim(into, 1 - 0.35 * forest * smooth(0.12, 0, step));
    blend(into, abyss, smooth(0.1, -0.35, highest + field * 0.7) * 0.7 * forest);
    blend(into, spark, ridge * lit * 0.5 * forest);
    // The glassy plains have cracked under their own weight.
    const crack = 1 - Math.abs(layered(noise, x * 6, y * 6 + 40, z * 6, 5, 0.45));
    blend(into, spark, smooth(0.97, 0.998, crack) * 0.5 * (1 - forest));
  });
}

/** Violet growth on dark rock, seas that shine where they are shallow, and faults of raw energy. */
function makeViolet(seed: number): Promise<Uint8Array> {
  const terrain = makeTerrain({ seed, sea: 0.45, pieces: 0.9, ragged: 0.56, mountains: 0.6 });
  const sky = makeClouds({ seed: seed + 3, cover: 0.3, storms: 9, stormSize: 0.2 });
  const noise = createNoise(seed + 4);
  const sea = colourScale(
    [0, '#7f8fd0'],
    [0.04, '#4a55a4'],
    [0.25, '#2e2f78'],
    [0.7, '#1d1a50'],
    [1, '#141038'],
  );
  const rock = colourScale([0, '#2a2036'], [0.4, '#4f3d5c'], [0.75, '#8a7494'], [1, '#d8c8dc']);
  const growth = colourScale([0, '#3b1458'], [0.4, '#6b2a8e'], [0.75, '#a04ab4'], [1, '#cf7fc8']);
  const rose = rgb('#b83a72');
  const energy = rgb('#ffb0f4');
  const cloud = rgb('#e8dcf4');
  const grown: Rgb = [0, 0, 0];
  return paintGlobe((into, x, y, z, index, latitude) => {
    const patches = layered(noise, x * 3, y * 3, z * 3, 7, 0.56);
    const height = terrain.height.data[index];
    const shore = terrain.land.data[index];
    if (shore <= 0) sea(clamp01(-shore * 3.2 + patches * 0.06), into);
    else {
      rock(clamp01(0.3 + height * 0.65 + patches * 0.35), into);
      growth(clamp01(0.45 + patches * 0.6 - height * 0.3), grown);
      const damp = 0.5 + patches * 0.9 + 0.25 * Math.cos(latitude * 5) + smooth(0.12, 0, shore) * 0.2;
      blend(into, grown, smooth(0.3, 0.62, damp - height * 0.5));
      blend(into, rose, smooth(0.2, 0.5, layered(noise, x * 5, y * 5 + 8, z * 5, 6, 0.6)) * 0.4);
      slope(into, terrain.light.data[index], 0.75);
    }
    // Faults open in a few regions only, and fade out towards their ends.
    const region = smooth(0.02, 0.4, layered(noise, x * 1.4, y * 1.4 + 21, z * 1.4, 3));
    const fault = 1 - Math.abs(layered(noise, x * 3.4, y * 3.4, z * 3.4 + 33, 6, 0.52));
    glow(into, energy, region * (smooth(0.975, 0.998, fault) * 0.9 + smooth(0.86, 1, fault) * 0.16));
    blend(into, cloud, clamp01(sky.data[index]) * 0.75);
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
