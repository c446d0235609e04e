/*
 * Paints the surface maps of four dry or frozen planets. Each maker works in two passes that share
 * one index per place: the first fills a height layer, with extra layers where the colours need
 * them, and the second mixes the colours. The light on the slopes is worked out between the two,
 * so the heights must be complete by then. Generators get the planet's seed plus different
 * offsets, which keeps their patterns apart.
 */
import { type Asset, randomFrom } from '../asset';
import { makeClouds } from './clouds';
import { blend, clamp01, colourScale, rgb, slope, smooth } from './colour';
import { makeCraters } from './craters';
import { emptyLayer, everyPlace, MAP_WIDTH, paintGlobe, slopeLight, surface } from './globe';
import { createCells, createNoise, emptyHit, layered, type Noise, ridged } from './noise';
import { makeTerrain } from './terrain';

/** Dry and frozen worlds: rock with craters, bare metal, sand, ice. */

function makeRocky(seed: number): Promise<Uint8Array> {
  const terrain = makeTerrain({ seed, sea: 0.34, pieces: 1.2, ragged: 0.4, mountains: 0.42 });
  const craters = makeCraters(MAP_WIDTH, {
    seed: seed + 9,
    count: 2600,
    smallest: 0.009,
    largest: 0.24,
    rayed: 7,
  });
  const noise = createNoise(seed + 10);
  const ground = emptyLayer(MAP_WIDTH);
  everyPlace(MAP_WIDTH, (x, y, z, index) => {
    const rough = layered(noise, x * 24, y * 24, z * 24, 5, 0.6) * 0.035;
    ground.data[index] = terrain.height.data[index] * 0.6 + craters.height.data[index] * 0.3 + rough;
  });
  const light = slopeLight(ground, 0.13);
  const stone = colourScale([0, '#5a4232'], [0.35, '#8a6a52'], [0.65, '#b08d6f'], [1, '#dcc0a0']);
  const basalt = rgb('#4b3a31');
  const dust = rgb('#e6d2b8');
  const rust = rgb('#94573a');
  return paintGlobe((into, x, y, z, index) => {
    const patches = layered(noise, x * 2.6, y * 2.6, z * 2.6, 7, 0.55);
    // The sum can leave 0..1, hence the clamp. Height 0.4 with patches at -0.2 gives 0.42 + 0.2 -
    // 0.084 = 0.536, between the second and third colours.
    stone(clamp01(0.42 + terrain.height.data[index] * 0.5 + patches * 0.42), into);
    blend(into, rust, smooth(0.08, 0.5, layered(noise, x * 4 + 8, y * 4, z * 4, 5)) * 0.6);
    blend(into, basalt, smooth(0.03, -0.05, terrain.land.data[index]) * (0.62 + patches * 0.3));
    slope(into, light.data[index], 0.85);
    // The rays come after the shading, so the relief does not darken their dust.
    blend(into, dust, craters.rays.data[index] * 0.5);
  });
}

function makeMetal(seed: number): Promise<Uint8Array> {
  const craters = makeCraters(MAP_WIDTH, {
    seed: seed + 1,
    count: 300,
    smallest: 0.01,
    largest: 0.26,
    rayed: 5,
  });
  const noise = createNoise(seed + 2);
  const cells = createCells(seed + 3);
  // One object is refilled for every place, so its values hold only until the next call of
  // `cells`.
  const hit = emptyHit();
  const ground = emptyLayer(MAP_WIDTH);
  const grain = emptyLayer(MAP_WIDTH);
  everyPlace(MAP_WIDTH, (x, y, z, index) => {
    const bend = 0.18 * layered(noise, x * 2.4, y * 2.4, z * 2.4, 4);
    cells((x + bend) * 1.9, (y - bend) * 1.9, (z + bend) * 1.9, hit);
    // Iron that cooled for ages grows in blades; each grain has its own directions for them.
    const turn = hit.id * 9;
    // Two directions for blades, turned by the grain. With `turn` at 0 the first follows x and the
    // second y + z, each bent a little by the noise.
    const along = x * Math.cos(turn) + y * Math.sin(turn) + z * Math.sin(turn * 1.7) * 0.6 + bend * 0.2;
    const across = y * Math.cos(turn) - x * Math.sin(turn) * 0.5 + z * Math.cos(turn * 1.7) + bend * 0.2;
    const blades = Math.max(blade(noise, along, turn), blade(noise, across, turn + 5));
    // Both distances are equal on the line between two grains, so the border is strongest at a
    // difference of 0 and gone at 0.03.
    const border = smooth(0.03, 0, hit.next - hit.near);
    grain.data[index] = blades * 0.3 + hit.id * 0.4 - border * 0.5;
    const hills = layered(noise, x * 3, y * 3 + 8, z * 3, 6, 0.5);
    // Blades show by colour more than by relief: a full one moves the steel scale by 0.3 * 0.5 =
    // 0.15 but lifts the ground by only 0.012.
    ground.data[index] = craters.height.data[index] * 0.3 + blades * 0.012 + hills * 0.16 - border * 0.05;
  });
  const light = slopeLight(ground, 0.14);
  const steel = colourScale(
    [0, '#3f4a57'],
    [0.3, '#76838f'],
    [0.6, '#aab5c0'],
    [0.85, '#d6dde4'],
    [1, '#fbfdff'],
  );
  const copper = rgb('#a8653c');
  const verdigris = rgb('#4f8c86');
  const white = rgb('#f7fafc');
  return paintGlobe((into, x, y, z, index) => {
    const patches = layered(noise, x * 1.8, y * 1.8 + 5, z * 1.8, 7, 0.55);
    steel(clamp01(0.2 + grain.data[index] * 0.5 + patches * 0.45), into);
    blend(into, copper, smooth(0.1, 0.45, patches) * 0.6);
    blend(into, verdigris, smooth(0.2, 0.5, layered(noise, x * 3 + 30, y * 3, z * 3, 6)) * 0.55);
    slope(into, light.data[index], 0.9);
    // Polished slopes flash where they face the light.
    blend(into, white, smooth(0.4, 0.9, light.data[index]) * 0.6);
    blend(into, white, craters.rays.data[index] * 0.5);
  });
}

/** One set of parallel metal blades, of uneven width and broken here and there. */
function blade(noise: Noise, at: number, turn: number): number {
  // Within a grain `turn` is constant, so the noise changes only with `at`; places with the same
  // `at` get the same value, which makes the bands parallel.
  return smooth(0.1, 0.3, noise(at * 44, turn, turn * 3));
}

function makeDesert(seed: number): Promise<Uint8Array> {
  const terrain = makeTerrain({ seed, sea: 0.3, pieces: 1.25, ragged: 0.45, mountains: 0.4 });
  const noise = createNoise(seed + 3);
  const dust = makeClouds({ seed: seed + 4, cover: 0.1, storms: 2 });
  const ground = emptyLayer(MAP_WIDTH);
  everyPlace(MAP_WIDTH, (x, y, z, index) => {
    const height = terrain.height.data[index];
    // Table mountains: the slopes between flat steps are steep.
    const steps = height * 7;
    // Height 0.3 gives 2.1 steps; the rest of 0.1 lies below 0.35, so the ground stays flat at
    // 2/7. Height 0.4 gives 2.8, whose rest is past 0.75, so it already stands on the next table
    // at 3/7.
    const tables = (Math.floor(steps) + smooth(0.35, 0.75, steps - Math.floor(steps))) / 7;
    const bend = layered(noise, x * 5, y * 5, z * 5, 4);
    // Crests lie where the noise crosses zero. Its much higher frequency along y makes the dunes
    // narrow that way and long in the others.
    const dunes = 1 - Math.abs(noise(x * 16 + bend * 5, y * 95 + bend * 16, z * 16 + bend * 5));
    const open = smooth(0.3, 0.05, height) * smooth(-0.15, 0.25, bend);
    ground.data[index] = height * 0.45 + tables * 0.55 + dunes * 0.02 * open;
  });
  const light = slopeLight(ground, 0.17);
  const sand = colourScale(
    [0, '#8f5a30'],
    [0.3, '#bf8446'],
    [0.6, '#dcae6c'],
    [0.85, '#f0d198'],
    [1, '#faeac8'],
  );
  const canyon = rgb('#7a3d22');
  const salt = rgb('#f4ead8');
  const frost = rgb('#f3f4f2');
  return paintGlobe((into, x, y, z, index, latitude) => {
    const patches = layered(noise, x * 2.1, y * 2.1, z * 2.1 + 3, 7, 0.56);
    const height = terrain.height.data[index];
    // The sine repeats every 0.1 or so of height, which draws about ten bands of rock from bottom
    // to top.
    const layers = 0.08 * Math.sin(height * 62 + patches * 5);
    sand(clamp01(0.56 + patches * 0.6 - height * 0.35 + layers), into);
    blend(
      into,
      canyon,
      clamp01(smooth(3.2, 5.6, terrain.flow.data[index]) * 0.75 + smooth(0.35, 0.8, height) * 0.4),
    );
    blend(into, salt, smooth(-0.08, -0.2, terrain.land.data[index] + patches * 0.08) * 0.8);
    slope(into, light.data[index], 0.8);
    // Frost keeps to the heights and the shaded walls long before it closes over the pole.
    const cold = Math.abs(latitude) + patches * 0.3 + height * 0.2 - light.data[index] * 0.1;
    blend(into, frost, smooth(1.2, 1.46, cold) * 0.92);
    // Dust comes last, so it veils the frost too and takes no shading from the ground below.
    blend(into, salt, clamp01(dust.data[index]) * 0.5);
  });
}

/**
 * A circle cut from the unit ball by a plane: `axis` is the plane's direction and `off` its
 * distance from the centre. `from` shifts the noise, so that each arc fades and widens in places
 * of its own.
 */
interface IceArc {
  readonly axis: readonly [number, number, number];
  readonly off: number;
  readonly width: number;
  readonly from: number;
}

/** The tides of a giant nearby break the shell along long arcs that cross each other: a few wide, many hairlines. */
function iceArcs(seed: number): IceArc[] {
  const random = randomFrom(seed);
  // The first nine arcs are the wide ones. `off` stays within ±0.75, so every plane really cuts
  // the ball. All values come from one random sequence, so another order of draws changes the
  // arcs.
  return Array.from({ length: 70 }, (_, i) => {
    // An even spread of `up` together with an even turn scatters the axes evenly over the ball,
    // without crowding at the poles; `ring` makes their length 1.
    const up = random() * 2 - 1;
    const turn = random() * 2 * Math.PI;
    const ring = Math.sqrt(1 - up * up);
    return {
      axis: [ring * Math.cos(turn), up, ring * Math.sin(turn)],
      off: (random() - 0.5) * 1.5,
      width: i < 9 ? 0.008 + 0.005 * random() : 0.002 + 0.003 * random(),
      from: random() * 50,
    };
  });
}

function makeIce(seed: number): Promise<Uint8Array> {
  const noise = createNoise(seed);
  const other = createNoise(seed + 1);
  const craters = makeCraters(MAP_WIDTH, {
    seed: seed + 2,
    count: 90,
    smallest: 0.008,
    largest: 0.09,
    rayed: 4,
  });
  const ground = emptyLayer(MAP_WIDTH);
  const cracks = emptyLayer(MAP_WIDTH);
  const arcs = iceArcs(seed + 3);
  everyPlace(MAP_WIDTH, (x, y, z, index) => {
    const bend = 0.2 * layered(noise, x * 1.7, y * 1.7, z * 1.7, 3);
    let lines = 0;
    let walls = 0;
    for (const { axis, off, width, from } of arcs) {
      const away = Math.abs(x * axis[0] + y * axis[1] + z * axis[2] - off + bend * 0.3);
      // Farther out an arc adds next to nothing: even with `wide` at 1.3 times `width`, the wall
      // has sunk to about 0.003 here.
      if (away > width * 6) continue;
      // An arc fades where the ice has healed.
      const fresh = smooth(-0.25, 0.15, other(x * 1.6 + from, y * 1.6, z * 1.6 - from));
      const wide = width * (0.8 + 0.5 * noise(x * 6 + from, y * 6, z * 6));
      // The strongest arc counts, not the sum, so crossings are cut no deeper than a single crack.
      lines = Math.max(lines, smooth(wide * 1.7, wide * 0.3, away) * fresh);
      // `away` has no sign, so this one bump raises a ridge on both sides of the crack, 2.2 times
      // `wide` from its middle.
      walls = Math.max(walls, Math.exp(-(((away - wide * 2.2) / wide) ** 2)) * fresh);
    }
    const fine = ridged(noise, (x + bend) * 7, (y - bend) * 7, (z + bend) * 7, 5, 0.55);
    cracks.data[index] = clamp01(lines + smooth(0.78, 0.95, fine) * 0.14);
    ground.data[index] = fine * 0.03 + walls * 0.03 - lines * 0.03 + craters.height.data[index] * 0.1;
  });
  const light = slopeLight(ground, 0.15);
  const ice = colourScale([0, '#6da7c4'], [0.3, '#9fcbdd'], [0.6, '#cfe7f0'], [1, '#fbfeff']);
  const rust = rgb('#8a5f4c');
  const deep = rgb('#2f7096');
  const white = rgb('#ffffff');
  return paintGlobe((into, x, y, z, index, latitude) => {
    const patches = layered(noise, x * 2, y * 2, z * 2 + 7, 7, 0.55);
    ice(clamp01(0.6 + patches * 0.6 + Math.abs(latitude) * 0.16), into);
    blend(into, deep, smooth(0.12, 0.5, layered(other, x * 2.6, y * 2.6 + 4, z * 2.6, 6, 0.5)) * 0.5);
    // The tint changes from rust to deep blue where `patches` crosses 0, which is also where it is
    // faintest: 0.35 there, against 0.75 at ±0.5, for a full crack.
    blend(into, patches > 0 ? rust : deep, cracks.data[index] * (0.35 + 0.4 * Math.abs(patches) * 2));
    slope(into, light.data[index], 0.55);
    blend(into, white, craters.rays.data[index] * 0.7);
  });
}

/**
 * The worker thread imports a program and searches the export of this name for the ordered path,
 * so the name has to stay.
 */
export const assets: readonly Asset[] = [
  surface('planets/rocky.jpg', 18, makeRocky),
  surface('planets/metal.jpg', 12, makeMetal),
  surface('planets/desert.jpg', 22, makeDesert),
  surface('planets/ice.jpg', 12, makeIce),
];
