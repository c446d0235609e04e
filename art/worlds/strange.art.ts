import type { Asset } from '../asset';
import { makeClouds } from './clouds';
import { blend, clamp01, colourScale, dim, glow, type Rgb, rgb, slope, smooth } from './colour';
import { layerOf, MAP_WIDTH, paintGlobe, slopeLight, surface } from './globe';
import { createCells, createNoise, emptyHit, layered, ridged } from './noise';
import { makeTerrain } from './terrain';

/** Worlds unlike any at home: poison swamps, crystal, the anomalous world, one face ever to its sun. */

function makeToxic(seed: number): Promise<Uint8Array> {
  const terrain = makeTerrain({ seed, sea: 0.42, pieces: 1.1, ragged: 0.55, mountains: 0.5 });
  const smog = makeClouds({ seed: seed + 4, cover: 0.46, storms: 3 });
  const billows = slopeLight(smog, 0.05);
  const noise = createNoise(seed + 5);
  const acid = colourScale([0, '#a9a63c'], [0.5, '#6f7f2c'], [1, '#43591f']);
  const land = colourScale([0, '#3a2f1c'], [0.4, '#5d4a28'], [0.75, '#85703c'], [1, '#b3a062']);
  const fumes = colourScale([0, '#7d8a2e'], [0.4, '#a9b23e'], [0.75, '#d0cf6a'], [1, '#f0eca6']);
  const rust = rgb('#a8642a');
  const air: Rgb = [0, 0, 0];
  return paintGlobe((into, x, y, z, index) => {
    const patches = layered(noise, x * 2.6, y * 2.6, z * 2.6, 7, 0.56);
    const shore = terrain.land.data[index];
    // The swamps have no edge: acid and mud run into each other.
    acid(clamp01(0.45 - shore * 0.8 + patches * 0.9), into);
    land(clamp01(0.25 + terrain.height.data[index] * 0.7 + patches * 0.5), air);
    blend(into, air, smooth(-0.03, 0.09, shore + patches * 0.08));
    blend(into, rust, smooth(0.1, 0.5, layered(noise, x * 5, y * 5, z * 5 + 3, 6, 0.6)) * 0.55);
    slope(into, terrain.light.data[index], 0.8);
    const thick = smog.data[index];
    fumes(clamp01(0.1 + thick * 0.75 + patches * 0.4 + billows.data[index] * 0.25), air);
    blend(into, air, clamp01(thick * 1.1) * 0.92);
  });
}

/** Crystals of three sizes stand crowded on the heights; at each place the one that reaches highest is seen. */
const CRYSTAL_SIZES = [
  { scale: 4.2, reach: 1 },
  { scale: 9, reach: 0.84 },
  { scale: 21, reach: 0.7 },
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
  const rock = colourScale([0, '#11141c'], [0.45, '#2b303c'], [1, '#5c6472']);
  const abyss = rgb('#071626');
  const spark = rgb('#ffffff');
  const vein = rgb('#7fe4f4');
  const other: Rgb = [0, 0, 0];
  const ground = layerOf(MAP_WIDTH, (x, y, z) => ridged(noise, x * 1.6, y * 1.6, z * 1.6, 8, 0.5));
  const light = slopeLight(ground, 0.06);
  return paintGlobe((into, x, y, z, index, latitude) => {
    const field = layered(noise, x * 1.5 + 5, y * 1.5, z * 1.5, 6, 0.5);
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
    // Where none of them stands high, the rock they grow from shows.
    const forest = smooth(0, 0.05, highest + field * 0.8 + 0.16 * light.data[index] - 0.04);
    const grain = 0.1 * layered(noise, x * 30 + id * 40, y * 30, z * 30, 3);
    const shine = 0.18 + lit * 0.55 + highest * 0.2 + grain;
    crystal(clamp01(shine + field * 0.15), into);
    amethyst(clamp01(shine + field * 0.15), other);
    // Whole druses are of one kind, with a stray of the other here and there.
    const kind = layered(noise, x * 1.8, y * 1.8 + 9, z * 1.8, 3) + (id - 0.5) * 0.5;
    blend(into, other, smooth(0.06, 0.14, kind));
    rock(clamp01(0.4 + field * 0.6 + grain * 2 + light.data[index] * 0.5), other);
    blend(into, other, 1 - forest);
    dim(into, 1 - 0.35 * forest * smooth(0.12, 0, step));
    blend(into, abyss, smooth(0.2, 0, highest) * 0.5 * forest);
    blend(into, spark, ridge * lit * 0.5 * forest);
    // In the dark rock between them more is growing.
    const crack = 1 - Math.abs(layered(noise, x * 6, y * 6 + 40, z * 6, 5, 0.45));
    blend(into, vein, smooth(0.95, 0.998, crack) * 0.75 * (1 - forest));
  });
}

/** Violet growth on dark rock, seas that shine where they are shallow, and faults of raw energy. */
function makeViolet(seed: number): Promise<Uint8Array> {
  const terrain = makeTerrain({ seed, sea: 0.45, pieces: 0.9, ragged: 0.56, mountains: 0.6 });
  const sky = makeClouds({ seed: seed + 3, cover: 0.24, storms: 4 });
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
  const sky = makeClouds({ seed: seed + 3, cover: 0.4, storms: 3 });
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
  surface('planets/toxic.jpg', 20, makeToxic),
  surface('planets/crystal.jpg', 12, makeCrystal),
  surface('planets/violet.jpg', 12, makeViolet),
  surface('planets/tidal.jpg', 20, makeTidal),
];
