/*
 * Paints the surface maps of stars, at full size for the game's balls or smaller for the flat
 * sprites. `makeStar` first prepares whole-ball maps: where the wind blew each place from, and the
 * spots, glowing grounds and flares that `activeRegions` scatters. Then each pixel sums granules,
 * streams and glow into one heat value, which picks its colour from the look's scale; flares are
 * added over it and spots darken it last. The maps share one pixel index, so they must all have
 * the same width.
 */
import { type Asset, randomFrom } from '../asset';
import { blend, clamp01, colourScale, glow, type Rgb, rgb, smooth } from './colour';
import { everyPlaceNear } from './craters';
import { emptyLayer, everyPlace, type Layer, MAP_WIDTH, paintGlobe, surface } from './globe';
import { createCells, createNoise, emptyHit, layered, ridged } from './noise';
import { blownFrom } from './wind';

/**
 * Star surfaces: boiling granules, streams of plasma, spots and flares. The map multiplies them by
 * up to 1.3 in the middle of the disc, so their ordinary brightness stays well below white.
 */
interface StarLook {
  /** From the coolest lanes to the hottest granules. */
  readonly scale: readonly (readonly [number, string])[];
  /** Granules across the ball: dwarfs have many small ones, giants few huge ones. */
  readonly granules: number;
  /**
   * How far granules push the heat down and up: 0.24 gives about −0.11 to +0.09, 0.7 about −0.32
   * to +0.26.
   */
  readonly boil: number;
  /** Share of the pattern that streams of plasma make. */
  readonly streams: number;
  readonly stir: number;
  /**
   * Number of spot pairs, each with four pores; 0 leaves the star without spots and without their
   * bright grounds.
   */
  readonly spots: number;
  readonly spotSize: number;
  /** Bright arcs of flares. */
  readonly flares: number;
  readonly flare: string;
}

/**
 * The keys are also the file names of the maps, and the sprites ask for seven of them by name.
 */
const LOOKS: Record<string, StarLook> = {
  o: {
    scale: [
      [0, '#2f5fb8'],
      [0.35, '#5f95dd'],
      [0.65, '#9cc4f2'],
      [1, '#e9f6ff'],
    ],
    granules: 70,
    boil: 0.34,
    streams: 0.5,
    stir: 0.04,
    spots: 0,
    spotSize: 0,
    flares: 9,
    flare: '#eef8ff',
  },
  violet: {
    scale: [
      [0, '#2a1c7c'],
      [0.35, '#5847c4'],
      [0.65, '#937fe8'],
      [1, '#e4d8ff'],
    ],
    granules: 54,
    boil: 0.4,
    streams: 0.75,
    stir: 0.05,
    spots: 3,
    spotSize: 0.12,
    flares: 12,
    flare: '#ffd8ff',
  },
  b: {
    scale: [
      [0, '#5a7fbc'],
      [0.35, '#7fa2d6'],
      [0.65, '#a6c2ea'],
      [1, '#f4f9ff'],
    ],
    granules: 64,
    boil: 0.3,
    streams: 0.26,
    stir: 0.08,
    spots: 0,
    spotSize: 0,
    flares: 4,
    flare: '#ffffff',
  },
  a: {
    scale: [
      [0, '#98a7c8'],
      [0.35, '#b8c5dd'],
      [0.65, '#d2dcec'],
      [1, '#ffffff'],
    ],
    granules: 76,
    boil: 0.3,
    streams: 0.26,
    stir: 0.07,
    spots: 2,
    spotSize: 0.035,
    flares: 4,
    flare: '#ffffff',
  },
  ice: {
    scale: [
      [0, '#3f86a0'],
      [0.35, '#73b4c8'],
      [0.65, '#aadbe6'],
      [1, '#f1ffff'],
    ],
    granules: 58,
    boil: 0.36,
    streams: 0.62,
    stir: 0.05,
    spots: 3,
    spotSize: 0.09,
    flares: 7,
    flare: '#ffffff',
  },
  f: {
    scale: [
      [0, '#b8a486'],
      [0.35, '#d4c6aa'],
      [0.65, '#e8ddc8'],
      [1, '#fffdf6'],
    ],
    granules: 80,
    boil: 0.3,
    streams: 0.26,
    stir: 0.07,
    spots: 5,
    spotSize: 0.04,
    flares: 4,
    flare: '#fffdf8',
  },
  flare: {
    scale: [
      [0, '#8a3208'],
      [0.3, '#d2700f'],
      [0.6, '#f5ab34'],
      [1, '#fff0b4'],
    ],
    granules: 48,
    boil: 0.42,
    streams: 0.85,
    stir: 0.06,
    spots: 12,
    spotSize: 0.1,
    flares: 24,
    flare: '#fff6cc',
  },
  g: {
    scale: [
      [0, '#b06c1c'],
      [0.32, '#dd9c34'],
      [0.62, '#f3c05a'],
      [1, '#fff2c8'],
    ],
    granules: 80,
    boil: 0.24,
    streams: 0.2,
    stir: 0.07,
    spots: 9,
    spotSize: 0.05,
    flares: 7,
    flare: '#fff6d2',
  },
  k: {
    scale: [
      [0, '#8a3a0e'],
      [0.32, '#c2601c'],
      [0.62, '#e68e3c'],
      [1, '#ffd8a2'],
    ],
    granules: 66,
    boil: 0.3,
    streams: 0.28,
    stir: 0.08,
    spots: 13,
    spotSize: 0.065,
    flares: 8,
    flare: '#ffe6b8',
  },
  lava: {
    scale: [
      [0, '#340804'],
      [0.3, '#8c1c08'],
      [0.6, '#dd4e14'],
      [0.85, '#ff9a3a'],
      [1, '#ffdf9a'],
    ],
    granules: 7,
    boil: 0.7,
    streams: 0.7,
    stir: 0.13,
    spots: 8,
    spotSize: 0.16,
    flares: 12,
    flare: '#ffcf82',
  },
  m: {
    scale: [
      [0, '#52100a'],
      [0.32, '#982c16'],
      [0.62, '#cf5630'],
      [1, '#ffae7c'],
    ],
    granules: 52,
    boil: 0.36,
    streams: 0.5,
    stir: 0.11,
    spots: 20,
    spotSize: 0.1,
    flares: 10,
    flare: '#ffd0a0',
  },
  deep: {
    scale: [
      [0, '#220407'],
      [0.3, '#5c0d10'],
      [0.6, '#a02418'],
      [0.85, '#d8542c'],
      [1, '#ff9c62'],
    ],
    granules: 10,
    boil: 0.55,
    streams: 0.8,
    stir: 0.14,
    spots: 14,
    spotSize: 0.16,
    flares: 8,
    flare: '#ffb27c',
  },
};

/** `width` is that of the finished map; small pictures need only a small one. */
export function makeStar(code: string, seed: number, width = MAP_WIDTH): Promise<Uint8Array> {
  const look = LOOKS[code];
  const from = blownFrom(width, { seed: seed + 1, stir: look.stir, scale: 4.5, steps: 34 });
  const noise = createNoise(seed + 2);
  const cells = createCells(seed + 3);
  const active = activeRegions(seed + 4, look, width);
  const hit = emptyHit();
  const colours = colourScale(...look.scale);
  const flare = rgb(look.flare);
  const dark: Rgb = [0, 0, 0];
  return paintGlobe((into, x, y, z, index) => {
    // The place this plasma was blown from. Streams, regions and flare threads are sampled there
    // and so are drawn out by the wind, while granules use the pixel's own place and stay compact.
    const ox = from.x.data[index];
    const oy = from.y.data[index];
    const oz = from.z.data[index];
    const bend = 0.35 * layered(noise, x * 9, y * 9, z * 9, 3);
    // Cells measure about 1/g of the ball's radius: 80 makes 0.0125, some four pixels at the
    // equator of a map 2048 wide.
    const g = look.granules;
    cells(x * g + bend, y * g - bend, z * g + bend, hit);
    // Falls to 0 in the lanes between cells, where both distances are equal. It must be worked out
    // before the second `cells` call overwrites `hit`.
    const granule = smooth(0, 0.42, hit.next - hit.near) * (0.72 + 0.28 * hit.id);
    cells(x * g * 2.6 - bend, y * g * 2.6, z * g * 2.6, hit);
    const fine = smooth(0, 0.5, hit.next - hit.near);
    const stream = ridged(noise, ox * 2.3, oy * 2.3, oz * 2.3, 7, 0.56);
    const regions = layered(noise, ox * 1.5, oy * 1.5, oz * 1.5 + 4, 5, 0.5);
    const boil = look.boil * (granule * 0.62 + fine * 0.2 - 0.45);
    // 0.46 is the resting heat. A stream of 0.46 changes nothing; stronger ones heat the place and
    // weaker ones cool it.
    const heat =
      0.46 + boil + look.streams * (stream - 0.46) * 0.85 + regions * 0.28 + active.glow.data[index] * 0.3;
    colours(clamp01(heat), into);
    // Highest where the noise crosses zero, which gives thin lines; between them flares keep a
    // quarter of their strength.
    const thread = 1 - Math.abs(layered(noise, ox * 3.4 + 9, oy * 3.4, oz * 3.4, 4, 0.45));
    glow(into, flare, active.flares.data[index] * (0.25 + 0.75 * smooth(0.8, 0.98, thread)) * 0.8);
    const shade = active.spots.data[index];
    if (shade > 0) {
      colours(0, dark);
      // The rim of a spot is combed outwards; the core is nearly black.
      const combed = shade < 0.75 ? shade * (0.8 + 0.5 * stream) : shade;
      // A rim shade of 0.55 becomes 0.44 to 0.72, depending on the stream. At most 0.84 is
      // covered, so the plasma still shows faintly in the core.
      blend(into, [dark[0] * 0.35, dark[1] * 0.3, dark[2] * 0.3], clamp01(combed) * 0.84);
    }
  }, width);
}

interface ActiveRegions {
  readonly spots: Layer;
  /** The bright grounds that spots stand in. */
  readonly glow: Layer;
  readonly flares: Layer;
}

/** Spots come in pairs in two belts beside the equator; flares arch between them. */
function activeRegions(seed: number, look: StarLook, width: number): ActiveRegions {
  // One random sequence feeds places and sizes in order, so an added or moved draw changes the
  // spots and flares after it.
  const random = randomFrom(seed);
  const ragged = createNoise(seed + 1);
  const spots = emptyLayer(width);
  const glowing = emptyLayer(width);
  const flares = emptyLayer(width);
  // The height drawn is 0.1 to 0.6 on either side of the equator, about 6° to 37° of latitude.
  const place = () => {
    const y = (random() < 0.5 ? 1 : -1) * (0.1 + 0.5 * random());
    return { y, angle: random() * 2 * Math.PI };
  };
  // `y` must stay within ±1, or the root gives NaN. With the largest `spotSize`, the farthest pore
  // lies at 0.6 + 1.2 × 0.16 = 0.79.
  const point = (y: number, angle: number) => {
    const ring = Math.sqrt(1 - y * y);
    return { x: ring * Math.cos(angle), y, z: ring * Math.sin(angle) };
  };
  const stain = (
    layer: Layer,
    y: number,
    angle: number,
    size: number,
    value: (distance: number) => number,
  ) => {
    everyPlaceNear(width, point(y, angle), size * 1.3, (x, py, z, apart, index) => {
      // Noise stretches the distance by about 0.58 to 1.42, so the outline is frayed instead of
      // round.
      const edge = 1 + 0.3 * ragged(x * 22, py * 22, z * 22) + 0.12 * ragged(x * 70, py * 70, z * 70);
      // The larger value wins, so overlapping stains merge without growing stronger and their
      // order does not matter.
      layer.data[index] = Math.max(layer.data[index], value((apart / size) * edge));
    });
  };
  for (let pair = 0; pair < look.spots; pair++) {
    const { y, angle } = place();
    // Squaring favours small spots: a draw of 0.5 gives 0.51 of the full size, where a plain draw
    // would give 0.68.
    const size = look.spotSize * (0.35 + 0.65 * random() ** 2);
    // Two steps: 0.55 for the rim, reached at 0.82, then 1 for the core inside 0.4. `makeStar`
    // tells them apart at 0.75.
    const spot = (distance: number) => 0.55 * smooth(1, 0.82, distance) + 0.45 * smooth(0.55, 0.4, distance);
    stain(spots, y, angle, size, spot);
    // The partner lies slightly nearer the equator, 1.8 to 3.4 sizes farther round, and is smaller
    // than the first spot.
    stain(spots, y * 0.94, angle + size * (1.8 + 1.6 * random()), size * (0.35 + 0.5 * random()), spot);
    for (let pore = 0; pore < 4; pore++) {
      stain(
        spots,
        y + size * (random() - 0.5) * 2.4,
        angle + size * 4 * random(),
        size * 0.2 * random(),
        spot,
      );
    }
    // Centred beside the first spot on its partner's side and four times as wide, so the bright
    // ground takes in the pair.
    stain(glowing, y, angle + size, size * 4, (distance) => smooth(1, 0.1, distance));
    stain(flares, y, angle + size * 1.1, size * 2.6, (distance) => smooth(1, 0.1, distance) * 0.22);
  }
  for (let count = 0; count < look.flares; count++) {
    const { y, angle } = place();
    const size = 0.1 + 0.2 * random();
    stain(flares, y, angle, size, (distance) => smooth(1, 0, distance) * 0.9);
  }
  // Runs after the last stain, because a later `Math.max` could undo it. Flares keep about 0.2 to
  // 1 of their strength, unevenly over the ball.
  everyPlace(width, (x, y, z, index) => {
    if (flares.data[index] > 0) flares.data[index] *= 0.6 + 0.4 * ragged(x * 5, y * 5, z * 5);
  });
  return { spots, glow: glowing, flares };
}

export const assets: readonly Asset[] = Object.keys(LOOKS).map((code) =>
  surface(`stars/surface/${code}.jpg`, 12, (seed) => makeStar(code, seed)),
);
