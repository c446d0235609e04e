import { type Asset, randomFrom } from '../asset';
import { blend, clamp01, colourScale, glow, rgb, slope, smooth } from './colour';
import { everyPlaceNear, makeCraters } from './craters';
import { emptyLayer, everyPlace, type Layer, MAP_WIDTH, paintGlobe, slopeLight, surface } from './globe';
import { createCells, createNoise, emptyHit, layered } from './noise';
import { makeTerrain } from './terrain';

/** Worlds that somebody built upon: the fallen cities of the ruins, the armour of the bastion. */

function makeRuins(seed: number): Promise<Uint8Array> {
  const terrain = makeTerrain({ seed, sea: 0.34, pieces: 1.25, ragged: 0.5, mountains: 0.22 });
  const cities = fallenCities(seed + 1, terrain.land);
  const noise = createNoise(seed + 2);
  const ground = emptyLayer(MAP_WIDTH);
  for (let index = 0; index < ground.data.length; index++) {
    ground.data[index] = terrain.height.data[index] + cities.walls.data[index] * 0.1;
  }
  const light = slopeLight(ground, 0.1);
  const soil = colourScale([0, '#6f6146'], [0.35, '#a3916c'], [0.65, '#cdbb94'], [1, '#f0e4c4']);
  const seabed = colourScale([0, '#3b4a4a'], [0.5, '#57605a'], [1, '#7d7c68']);
  const stone = rgb('#e6dcc4');
  const paving = rgb('#5e5a55');
  const moss = rgb('#5f6f4c');
  const lamp = rgb('#7ff0dc');
  return paintGlobe((into, x, y, z, index) => {
    const patches = layered(noise, x * 2.4, y * 2.4, z * 2.4, 7, 0.55);
    const land = terrain.land.data[index];
    if (land <= 0) seabed(clamp01(0.75 + land * 3 + patches * 0.4), into);
    else soil(clamp01(0.45 + terrain.height.data[index] * 0.5 + patches * 0.5), into);
    blend(into, moss, smooth(0.05, 0.45, layered(noise, x * 4, y * 4 + 9, z * 4, 6)) * 0.5);
    const walls = cities.walls.data[index];
    blend(into, paving, cities.paved.data[index] * 0.75);
    blend(into, stone, clamp01(walls) * 0.8);
    blend(into, [0.2, 0.18, 0.15], clamp01(-walls) * 0.9);
    slope(into, light.data[index], 0.7);
    glow(into, lamp, cities.lamps.data[index] * 1.6);
  });
}

/** How far apart the streets of a quarter lie, on the unit ball, and how wide they are. */
const STREETS = 0.055;
const STREET_WIDTH = 0.0085;

/**
 * Cities that once grew together over whole coasts: quarters of every size, each with streets in a direction
 * of its own, old roads along their borders, gaps where the weather won; and the few lamps that still burn.
 */
function fallenCities(seed: number, land: Layer): { paved: Layer; walls: Layer; lamps: Layer } {
  const quarters = createCells(seed);
  const wear = createNoise(seed + 1);
  const hit = emptyHit();
  const paved = emptyLayer(MAP_WIDTH);
  const walls = emptyLayer(MAP_WIDTH);
  const lamps = emptyLayer(MAP_WIDTH);
  everyPlace(MAP_WIDTH, (x, y, z, index, latitude) => {
    const shore = land.data[index];
    if (shore < -0.1) return;
    const region = layered(wear, x * 2.1, y * 2.1, z * 2.1, 4, 0.5) + 0.3 * smooth(0.16, 0, Math.abs(shore));
    const built = smooth(-0.08, 0.08, region);
    quarters(x * 5, y * 5, z * 5, hit);
    const border = hit.next - hit.near;
    const road = smooth(0.036, 0.014, border) * smooth(-0.12, 0.06, region + (hit.id - 0.5) * 0.4);
    if (built === 0 && road === 0) return;
    // Streets run along two directions that stand square to each other and, nearly, to the ground.
    const [s, c] = [Math.sin(hit.id * 20), Math.cos(hit.id * 20)];
    const ring = Math.max(0.2, Math.cos(latitude));
    const east = (-z * hit.x + x * hit.z) / (ring * 5);
    const north = hit.y / (ring * 5);
    const size = STREETS * (0.6 + hit.id);
    const [along, across] = [(east * c + north * s) / size, (north * c - east * s) / size];
    const toStreet = Math.min(0.5 - Math.abs(fraction(along) - 0.5), 0.5 - Math.abs(fraction(across) - 0.5));
    const street = smooth(STREET_WIDTH * 1.5, STREET_WIDTH * 0.5, toStreet * size);
    // A block is a court, a tower or a heap of rubble.
    const block = fraction(
      Math.sin(Math.floor(along) * 12.99 + Math.floor(across) * 78.23 + hit.id * 40) * 437.58,
    );
    const kept =
      built * smooth(-0.35, 0.1, layered(wear, x * 11, y * 11, z * 11, 5, 0.6) + (block - 0.5) * 0.5);
    paved.data[index] = built * smooth(-0.5, 0, layered(wear, x * 6 + 9, y * 6, z * 6, 5, 0.6));
    walls.data[index] = Math.max(road * 0.7, kept * (street > 0.4 ? -0.55 : 0.15 + 0.85 * block ** 2));
    const glimmer = wear(x * 150, y * 150, z * 150);
    const isInhabited = smooth(0.25, 0.5, layered(wear, x * 3 + 20, y * 3, z * 3, 3));
    lamps.data[index] = smooth(0.3, 0.7, glimmer) * isInhabited * Math.max(kept * 0.8, road * 0.5);
  });
  return { paved, walls, lamps };
}

const fraction = (value: number): number => value - Math.floor(value);

function makeBastion(seed: number): Promise<Uint8Array> {
  const plates = armourPlates(seed);
  const noise = createNoise(seed + 1);
  const scars = makeCraters(MAP_WIDTH, { seed: seed + 2, count: 70, smallest: 0.01, largest: 0.1, rayed: 0 });
  const ground = emptyLayer(MAP_WIDTH);
  everyPlace(MAP_WIDTH, (x, y, z, index) => {
    ground.data[index] =
      plates.height.data[index] * 0.075 + Math.min(0, scars.height.data[index]) * 0.1 + noise(x, y, z) * 0.01;
  });
  const trench = digTrenches(ground);
  const citadels = raiseCitadels(seed + 3, ground);
  const light = slopeLight(ground, 0.2);
  const steel = colourScale(
    [0, '#2a2833'],
    [0.3, '#504c5c'],
    [0.6, '#7d7787'],
    [0.85, '#aaa4b2'],
    [1, '#d6d1dc'],
  );
  const scorched = rgb('#17141a');
  const amber = rgb('#ffb45c');
  const violet = rgb('#a070ff');
  const furnace = rgb('#ffa640');
  return paintGlobe((into, x, y, z, index) => {
    const patches = layered(noise, x * 2.2, y * 2.2, z * 2.2, 6, 0.55);
    const pipes = layered(noise, x * 90, y * 90, z * 90, 2);
    steel(clamp01(0.4 + plates.height.data[index] * 0.44 + patches * 0.34 + pipes * 0.14), into);
    blend(into, scorched, clamp01(-scars.height.data[index]) * 0.75);
    slope(into, light.data[index], 0.75);
    const lights = plates.lights.data[index] * smooth(-0.25, 0.2, patches);
    glow(into, patches > 0.28 ? violet : amber, lights * 1.7);
    blend(into, furnace, clamp01(trench.data[index] + citadels.data[index]));
  });
}

/** Trenches run round the whole world, lit from below: they tell it from a moon even at a distance. */
const TRENCHES = [
  { x: 0, y: 1, z: 0, wide: 0.03 },
  { x: 0.88, y: 0.3, z: 0.37, wide: 0.014 },
  { x: -0.42, y: 0.36, z: 0.83, wide: 0.014 },
] as const;

/** Gives the light in the trenches. */
function digTrenches(ground: Layer): Layer {
  const lights = emptyLayer(MAP_WIDTH);
  const flicker = createNoise(77);
  everyPlace(MAP_WIDTH, (x, y, z, index) => {
    for (const { wide, ...way } of TRENCHES) {
      const aside = Math.abs(x * way.x + y * way.y + z * way.z) / wide;
      if (aside > 1.6) continue;
      if (aside < 1) ground.data[index] = -0.02 + 0.02 * Math.floor(aside * 3);
      const power = 0.7 + 0.5 * flicker(x * 40, y * 40, z * 40);
      lights.data[index] += power * (smooth(0.3, 0.12, aside) + 0.3 * smooth(1.6, 0.2, aside));
    }
  });
  return lights;
}

/** Great round strongholds: stepped rings about a burning well, cut by eight roads. Gives their lights. */
function raiseCitadels(seed: number, ground: Layer): Layer {
  const random = randomFrom(seed);
  const lights = emptyLayer(MAP_WIDTH);
  const turn = Math.PI * (3 - Math.sqrt(5));
  for (let citadel = 0; citadel < 15; citadel++) {
    const y = 0.88 * (1 - (2 * citadel + 1) / 15);
    const angle = citadel * turn;
    const size = 0.1 + 0.2 * random() ** 1.5;
    const ring = Math.sqrt(1 - y * y);
    const centre = { x: ring * Math.cos(angle), y, z: ring * Math.sin(angle) };
    everyPlaceNear(MAP_WIDTH, centre, size, (x, py, z, apart, index) => {
      const out = apart / size;
      const east = -Math.sin(angle) * x + Math.cos(angle) * z;
      const share = Math.atan2((py - y) / ring, east) / (2 * Math.PI) + 0.5;
      const road = Math.abs(((share * 8) % 1) - 0.5) * out * size * 0.785 < 0.004 && out > 0.3;
      const tier = Math.ceil((1 - out) * 5) / 5;
      const edge = Math.abs((((1 - out) * 5) % 1) - 0.5) > 0.5 - 0.02 / size;
      ground.data[index] = road ? 0.01 : out < 0.2 ? -0.02 : 0.02 + tier * 0.05;
      const well = smooth(0.2, 0, out) * 1.1 + smooth(0.05, 0, Math.abs(out - 0.2));
      lights.data[index] = well + (road ? 0.45 : edge ? 0.22 : 0);
    });
  }
  return lights;
}

/** Armour is laid on the six faces of a cube blown up to a ball, in plates cut again and again. */
function armourPlates(seed: number): { height: Layer; lights: Layer } {
  const height = emptyLayer(MAP_WIDTH);
  const lights = emptyLayer(MAP_WIDTH);
  const sparkle = createNoise(seed + 5);
  everyPlace(MAP_WIDTH, (x, y, z, index) => {
    const ax = Math.abs(x);
    const ay = Math.abs(y);
    const az = Math.abs(z);
    const face = ax >= ay && ax >= az ? (x > 0 ? 1 : 2) : ay >= az ? (y > 0 ? 3 : 4) : z > 0 ? 5 : 6;
    const deep = Math.max(ax, ay, az);
    // The arc tangent keeps plates of one size from the middle of a face to its corners.
    const u = Math.atan((face <= 2 ? z : x) / deep) * (4 / Math.PI);
    const v = Math.atan((face === 3 || face === 4 ? z : y) / deep) * (4 / Math.PI);
    plateAt(seed + face * 977, (u + 1) / 2, (v + 1) / 2);
    height.data[index] = plate.height;
    const windows = smooth(0.45, 0.7, sparkle(x * 150, y * 150, z * 150));
    lights.data[index] = plate.trench * 0.32 + windows * (plate.height < 0.42 ? 1 : 0.2);
  });
  return { height, lights };
}

const plate = { height: 0, trench: 0 };

/** Halves the face at uneven places, ten times or until a plate is left whole, and tells where we are. */
function plateAt(seed: number, u: number, v: number): void {
  let left = 0;
  let right = 1;
  let top = 0;
  let bottom = 1;
  let key = seed;
  let level = 0.5;
  plate.trench = 0;
  for (let cut = 0; cut < 14; cut++) {
    key = Math.imul(key ^ (key >>> 15), 0x2c1b3c6d) ^ (cut * 0x9e3779b9);
    const chance = ((key >>> 8) & 0xffff) / 65536;
    if (cut > 9 && chance < 0.16) break;
    const at = 0.3 + 0.4 * (((key >>> 3) & 0xfff) / 4096);
    const wide = right - left > bottom - top;
    const border = wide ? left + (right - left) * at : top + (bottom - top) * at;
    const distance = Math.abs((wide ? u : v) - border);
    const trench = cut < 4 ? 0.0065 - cut * 0.001 : cut < 9 ? 0.0024 : 0.0013;
    if (distance < trench) {
      plate.height = cut < 4 ? 0 : level * 0.6;
      plate.trench = cut < 3 ? 1 - distance / trench : 0;
      return;
    }
    const beyond = (wide ? u : v) > border;
    if (wide) {
      if (beyond) left = border;
      else right = border;
    } else if (beyond) top = border;
    else bottom = border;
    key += beyond ? 0x51ed27 : 0x1b873;
    level += (((key >>> 5) & 0xff) / 255 - 0.5) * 0.36;
  }
  plate.height = clamp01(level);
}

export const assets: readonly Asset[] = [
  surface('planets/ruins.jpg', 20, makeRuins),
  surface('planets/bastion.jpg', 10, makeBastion),
];
