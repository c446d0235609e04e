/*
 * Paints two hot worlds from cell patterns and noise. The lava world takes its land, height and
 * rivers from `makeTerrain` and goes straight to painting; the crust world first fills its own
 * height and seam maps and derives its light from them. In both, the gap between the nearest and
 * the second nearest cell point marks the cracks. On rock, one heat value picks the colour from
 * `HEAT` and also decides how strongly it covers the ground.
 */
import type { Asset } from '../asset';
import { blend, clamp01, colourScale, glow, rgb, slope, smooth } from './colour';
import { emptyLayer, everyPlace, MAP_WIDTH, paintGlobe, slopeLight, surface } from './globe';
import { createCells, createNoise, emptyHit, layered } from './noise';
import { makeTerrain } from './terrain';

/** Worlds whose heat shows: open lava seas, and a dark crust that glows only in its cracks. */

const HEAT = colourScale(
  [0, '#1a0604'],
  [0.25, '#7a1408'],
  [0.5, '#e2420c'],
  [0.75, '#ff9a2c'],
  [1, '#fff0b0'],
);

function makeLava(seed: number): Promise<Uint8Array> {
  const terrain = makeTerrain({ seed, sea: 0.3, pieces: 1.6, ragged: 0.6, mountains: 0.6 });
  const cells = createCells(seed + 7);
  const noise = createNoise(seed + 8);
  const basalt = colourScale([0, '#1b1514'], [0.4, '#2b2220'], [0.7, '#463834'], [1, '#76665f']);
  const ash = rgb('#5c4a45');
  const melt = rgb('#ff6a1c');
  const floe = rgb('#20100d');
  const hit = emptyHit();
  const heat: [number, number, number] = [0, 0, 0];
  return paintGlobe((into, x, y, z, index) => {
    const land = terrain.land.data[index];
    const height = terrain.height.data[index];
    const patches = layered(noise, x * 4, y * 4, z * 4, 6, 0.55);
    const bend = 0.35 * layered(noise, x * 7, y * 7, z * 7 + 4, 4);
    cells(x * 15 + bend * 2, y * 15 + bend * 2, z * 15 - bend * 2, hit);
    // Zero on the border between two cells and larger towards a cell's middle, so small values
    // draw the cracks.
    const gap = hit.next - hit.near;
    if (land <= 0) {
      const deep = clamp01(-land * 4.5);
      HEAT(clamp01(0.5 + deep * 0.3 + patches * 0.42), into);
      // Cooling slabs drift on the melt and leave bright seams between them.
      blend(into, floe, smooth(0.05, 0.16, gap) * (0.82 - deep * 0.5) * smooth(0.35, -0.1, patches));
      // The sea is finished here: it takes no ash, relief shading or river heat.
      return;
    }
    basalt(clamp01(0.25 + height * 0.8 + patches * 0.25), into);
    blend(into, ash, smooth(0.1, 0.6, patches) * 0.5);
    slope(into, terrain.light.data[index], 0.9);
    const shore = smooth(0.035, 0, land);
    const stream = smooth(3.4, 6, terrain.flow.data[index]) * (0.55 + 0.45 * patches);
    const crack = smooth(0.055, 0, gap) * smooth(-0.05, 0.45, patches + 0.2) * 0.8;
    // The strongest source wins instead of all adding up, so a stream that meets the shore does
    // not burn out. Right at the shore 0.75 becomes 0.675 on the heat scale, an orange, and covers
    // the rock fully.
    const hot = clamp01(Math.max(shore * 0.75, stream, crack));
    HEAT(hot * 0.9, heat);
    blend(into, heat, smooth(0.06, 0.4, hot));
    glow(into, melt, 0.2 * smooth(2.2, 4.5, terrain.damp.data[index]) + 0.22 * smooth(0.1, 0, land));
  });
}

function makeCrust(seed: number): Promise<Uint8Array> {
  const cells = createCells(seed + 1);
  const noise = createNoise(seed + 2);
  const hit = emptyHit();
  const height = emptyLayer(MAP_WIDTH);
  const seam = emptyLayer(MAP_WIDTH);
  everyPlace(MAP_WIDTH, (x, y, z, index) => {
    const wx = 0.3 * layered(noise, x * 3, y * 3, z * 3, 5);
    const wy = 0.3 * layered(noise, x * 3 + 20, y * 3, z * 3, 5);
    const wz = 0.3 * layered(noise, x * 3, y * 3 + 20, z * 3, 5);
    cells((x + wx) * 2.7, (y + wy) * 2.7, (z + wz) * 2.7, hit);
    // The gap and the id must both be taken now: the next `cells` call writes into the same `hit`.
    const plate = hit.next - hit.near;
    const tier = hit.id;
    cells((x + wx) * 11, (y + wy) * 11, (z + wz) * 11, hit);
    const slab = hit.next - hit.near;
    const rough = layered(noise, x * 9, y * 9, z * 9, 6, 0.55);
    // Each plate lies at its own level, up to 0.5 from its cell's number, and drops by 0.7 at its
    // border; slabs are cut only 0.16 deep.
    height.data[index] =
      tier * 0.5 + smooth(0, 0.1, plate) * 0.7 + smooth(0, 0.12, slab) * 0.16 + rough * 0.22;
    // Plate borders can reach full strength, slab borders at most 0.55; where they meet, the
    // larger counts.
    seam.data[index] = Math.max(smooth(0.075, 0.01, plate), 0.55 * smooth(0.05, 0, slab));
  });
  // Needs the finished height map, since each slope is taken from the pixels around it.
  const light = slopeLight(height, 0.05);
  const rock = colourScale([0, '#1c1412'], [0.35, '#332723'], [0.65, '#54443c'], [1, '#857366']);
  const ember = rgb('#ff7a2a');
  const heat: [number, number, number] = [0, 0, 0];
  return paintGlobe((into, x, y, z, index) => {
    const patches = layered(noise, x * 2.4, y * 2.4, z * 2.4, 6, 0.55);
    rock(clamp01(height.data[index] * 0.4 + patches * 0.35), into);
    slope(into, light.data[index], 0.95);
    // Heat comes in broad patches: where the noise is below −0.12 the seams stay dark.
    const alive = smooth(-0.12, 0.4, patches);
    const hot = seam.data[index] * alive;
    HEAT(hot * 0.85, heat);
    blend(into, heat, smooth(0.05, 0.5, hot));
    glow(into, ember, alive * 0.1 * smooth(0.0, 0.9, seam.data[index]));
  });
}

export const assets: readonly Asset[] = [
  surface('planets/lava.jpg', 18, makeLava),
  surface('planets/crust.jpg', 12, makeCrust),
];
