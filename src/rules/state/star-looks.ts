/** How stars and their worlds look. The looks follow from a star's id and index alone. */
import { giveContentTables } from '../../lang';
import { type PlanetKind, traitsForKind } from '../content';
import { clamp, hashStr, mulberry32, type RandomSource } from './numbers';
import type {
  Asteroid,
  AsteroidBelt,
  Luminosity,
  Moon,
  OrbitWorld,
  Star,
  StarId,
  StarVisual,
} from './party-records';

export type ClassLetter = 'O' | 'B' | 'A' | 'F' | 'G' | 'K' | 'M';

export interface StarTemp {
  readonly code: ClassLetter;
  name: string;
  readonly color: string;
  readonly weight: number;
}

/**
 * `sub` runs from 0 to 9. `spectral` repeats the other three fields as text, so a change to one of
 * them has to be made there too.
 */
export interface StarClass {
  temp: StarTemp;
  sub: number;
  lum: Luminosity;
  /** Letter, digit and luminosity, as in G2V. */
  spectral: string;
}

export interface PlanetLook {
  readonly kind: PlanetKind;
  readonly colors: readonly [string, string, string];
}

/**
 * Compared with a single draw in `drawTrait`: 0.54 goes on to choose a trait, 0.55 gives none.
 */
export const TRAIT_CHANCE = 0.55;

/**
 * The weights add up to 1, and `pickStarTemp` walks them in this order. Changing a weight or
 * moving a row therefore changes which class a given draw falls on.
 */
export const STAR_TEMPS: readonly StarTemp[] = [
  { code: 'O', name: 'Голубой гигант', color: '#bfe0ff', weight: 0.02 },
  { code: 'B', name: 'Бело-голубая звезда', color: '#d8e8ff', weight: 0.05 },
  { code: 'A', name: 'Белая звезда', color: '#f3f7ff', weight: 0.08 },
  { code: 'F', name: 'Жёлто-белая звезда', color: '#fff3d6', weight: 0.13 },
  { code: 'G', name: 'Жёлтый карлик', color: '#ffe49a', weight: 0.2 },
  { code: 'K', name: 'Оранжевый карлик', color: '#ffb27a', weight: 0.24 },
  { code: 'M', name: 'Красный карлик', color: '#ff8a70', weight: 0.28 },
];

/** The colours stand in for a world's surface picture while it loads. */
export const PLANET_KINDS: readonly PlanetLook[] = [
  { kind: 'rocky', colors: ['#a9846a', '#5c4634', '#e0c2a0'] },
  { kind: 'ocean', colors: ['#3d86bf', '#173f66', '#8fd6f5'] },
  { kind: 'gas', colors: ['#e0ab68', '#a5703a', '#fbe4b8'] },
  { kind: 'gasblue', colors: ['#7fb8d8', '#3d6a8a', '#d6f0fb'] },
  { kind: 'ice', colors: ['#bfe4f0', '#7fb8cc', '#f2fcff'] },
  { kind: 'lava', colors: ['#c4432b', '#3a1210', '#ff9450'] },
  { kind: 'toxic', colors: ['#8fc25a', '#345c26', '#d4f79a'] },
  { kind: 'desert', colors: ['#d9b774', '#8a5f2e', '#f2ddab'] },
  { kind: 'violet', colors: ['#a276d6', '#4b2a72', '#e4c8ff'] },
  { kind: 'terran', colors: ['#4a9e5c', '#1d5a7a', '#9fe0b0'] },
  { kind: 'jungle', colors: ['#2f7d3a', '#123d1c', '#7fd48a'] },
  { kind: 'crust', colors: ['#2a1a16', '#0d0705', '#ff8a3c'] },
  { kind: 'metal', colors: ['#9aa4b0', '#4a545e', '#d8e0e8'] },
  { kind: 'crystal', colors: ['#8fd6e8', '#3d7f96', '#e0fbff'] },
  { kind: 'ruins', colors: ['#b8a888', '#6b5f48', '#e8dcc0'] },
  { kind: 'bastion', colors: ['#5a5560', '#26232c', '#8f8a98'] },
  { kind: 'storm', colors: ['#7a8494', '#3a424e', '#d0dae6'] },
  { kind: 'tidal', colors: ['#c07850', '#3a5f6b', '#e8c090'] },
];

export const PLANET_TYPE_LABEL: Record<PlanetKind, string> = {
  rocky: 'Каменистая',
  ocean: 'Океаническая',
  gas: 'Газовый гигант',
  gasblue: 'Ледяной гигант',
  ice: 'Ледяная',
  lava: 'Вулканическая',
  toxic: 'Токсичная',
  desert: 'Пустынная',
  violet: 'Аномальная',
  terran: 'Землеподобная',
  jungle: 'Джунгли',
  crust: 'Мир под коркой',
  metal: 'Металлическая',
  crystal: 'Кристаллическая',
  ruins: 'Мир древних руин',
  bastion: 'Мир-бастион',
  storm: 'Мир вечной бури',
  tidal: 'Приливно-запертая',
};

giveContentTables(() => ({ STAR_TEMPS, PLANET_TYPE_LABEL }));

/**
 * Base radii for luminosity V. `starRadius` multiplies them by the luminosity size, varies the
 * result by up to 14 percent either way and caps it at 16. A G star of luminosity V gets 7 to 10,
 * while an O star of luminosity III would start from 33 and ends at 16.
 */
const CLASS_RADIUS: Readonly<Record<ClassLetter, number>> = {
  O: 15.5,
  B: 13.5,
  A: 11.5,
  F: 9.7,
  G: 8.6,
  K: 7.6,
  M: 6.6,
};
const LUMINOSITY_SIZE: Readonly<Record<Luminosity, number>> = { V: 1, IV: 1.4, III: 2.15 };
const FULL_TURN = Math.PI * 2;

/**
 * Adds up the weights until the sum reaches the draw. With 0.3 the sums are 0.02, 0.07, 0.15, 0.28
 * and 0.48, so the answer is G.
 */
export function pickStarTemp(r: RandomSource): StarTemp {
  const draw = r();
  let sum = 0;
  for (const temp of STAR_TEMPS) {
    sum += temp.weight;
    if (sum >= draw) return temp;
  }
  // Rounding can leave the sum of the fractions just below 1, so a draw close to 1 might pass
  // every row; it then counts as the last class.
  return STAR_TEMPS[STAR_TEMPS.length - 1];
}

/**
 * Takes exactly three draws, in the order temperature, digit, luminosity. Draws of 0.3, 0.25 and
 * 0.5 give G2V. Luminosity V covers 72 percent of the range, IV 18 and III 10.
 */
export function pickStarClass(r: RandomSource): StarClass {
  const temp = pickStarTemp(r);
  const sub = Math.floor(r() * 10);
  const draw = r();
  const lum = draw < 0.72 ? 'V' : draw < 0.9 ? 'IV' : 'III';
  return { temp, sub, lum, spectral: `${temp.code}${sub}${lum}` };
}

/** The colours of the star's main world. */
export function mainWorldColors(star: Star | null | undefined): readonly [string, string, string] {
  // A missing star or a star without a visual leaves the kind undefined. No row matches then, and
  // the colours of the first row, rocky, are used.
  const kind = star?.visual?.kind;
  return (PLANET_KINDS.find((look) => look.kind === kind) ?? PLANET_KINDS[0]).colors;
}

/**
 * The looks of a star. Every draw comes from the star's own generator, and their order decides how all stars
 * look: a new draw may only be added at the end. Without a class it dresses stars of old saves.
 */
export function generatePlanetVisual(
  starId: StarId,
  index: number,
  starClass?: StarClass | null,
): StarVisual {
  // The index is mixed into the seed, so the same id at another index starts a different sequence.
  // All the helpers below advance this one generator.
  const r = mulberry32(hashStr(starId) ^ (index * 7919 + 13));
  // The table's length is part of the result: with 18 kinds a draw of 0.5 gives row 9, terran.
  // Adding a kind, even at the end, shifts the choice for existing stars here and in `drawWorlds`.
  const main = PLANET_KINDS[Math.floor(r() * PLANET_KINDS.length)];
  const radius = starRadius(r, starClass);
  const hasRing = r() < 0.32;
  // Drawn before the moons and even without a ring, though it is used further down. Moving it into
  // the returned object would change every later draw.
  const ringDraw = r();
  const moons = drawMoons(r, radius);
  // A ringed star skips this call and its draws, so the sequence from here on depends on
  // `hasRing`.
  const asteroids = hasRing ? [] : drawAsteroids(r, radius);
  const planets = drawWorlds(r, radius);
  // `drawWorlds` returns at least two worlds in order of distance, so the first and last entries
  // exist and the last is the outermost.
  const asteroidBelt = drawBelt(r, planets[planets.length - 1].dist);
  // The innermost world becomes the main one, see `generateStarLore`.
  const trait = drawTrait(r, planets[0].kind);
  // The properties are evaluated from top to bottom and several of them draw, so reordering them
  // changes the looks.
  return {
    kind: main.kind,
    colors: main.colors,
    radius,
    trait,
    hasRing,
    ringTilt: 0.3 + ringDraw * 0.16,
    ringHue: r() < 0.5 ? '#ffc94d' : '#9fd8ff',
    ringWidth: 0.3 + r() * 0.22,
    moons,
    asteroids,
    planets,
    asteroidBelt,
    isGas: main.kind === 'gas' || main.kind === 'gasblue',
    bandPhase: r() * FULL_TURN,
    rotSpeed: eitherWay(r, 0.04 + r() * 0.07),
    twinklePhase: r() * FULL_TURN,
    spinSpeed: 0.1 + r() * 0.1,
    surfaceRoll: r(),
    tempColor: null,
    flareAngle: r() * Math.PI,
  };
}

function starRadius(r: RandomSource, starClass?: StarClass | null): number {
  // Drawn before the class is looked at, so both branches use up one number and the later draws
  // stay in step.
  const draw = r();
  // Squaring favours small stars within the range 6 to 18: a draw of 0.5 gives 9, not 12.
  if (!starClass) return Math.round(6 + draw * draw * 12);
  const size = CLASS_RADIUS[starClass.temp.code] * LUMINOSITY_SIZE[starClass.lum];
  return Math.round(clamp(size * (0.86 + draw * 0.28), 5, 16));
}

function drawMoons(r: RandomSource, radius: number): Moon[] {
  const draw = r();
  const count = draw < 0.35 ? 0 : draw < 0.68 ? 1 : draw < 0.9 ? 2 : 3;
  // Each moon further out starts 0.6 radii beyond the one before. At radius 10 the first lies at
  // 17.5 to 21.5 and the second at 23.5 to 27.5.
  return times(count, (i) => ({
    dist: radius * 1.75 + i * radius * 0.6 + r() * 4,
    size: 1.2 + r() * 1.7,
    speed: eitherWay(r, 0.12 + r() * 0.22),
    phase: r() * FULL_TURN,
  }));
}

function drawAsteroids(r: RandomSource, radius: number): Asteroid[] {
  if (r() >= 0.2) return [];
  return times(4 + Math.floor(r() * 5), () => ({
    angle: r() * FULL_TURN,
    dist: radius * 1.5 + r() * radius * 1.3,
    size: 0.7 + r() * 1.3,
    phase: r() * FULL_TURN,
  }));
}

function drawWorlds(r: RandomSource, radius: number): OrbitWorld[] {
  // The product of two draws leans towards zero, so two worlds are the commonest result and five
  // the most. Draws of 0.5 and 0.5 give three.
  const count = 2 + Math.floor(r() * r() * 4);
  let orbit = radius + 7 + r() * 4;
  return times(count, () => {
    // The running orbit is shared by the callbacks, so every world lies at least 4.5 beyond the
    // one before it.
    orbit += 4.5 + r() * 6.5;
    const { kind, colors } = PLANET_KINDS[Math.floor(r() * PLANET_KINDS.length)];
    const size = 1.1 + r() * 2.3;
    // Dividing by the orbit makes distant worlds slower: a drawn 0.2 becomes 0.1 at distance 28.
    const speed = (eitherWay(r, 0.1 + r() * 0.14) * 14) / orbit;
    const phase = r() * FULL_TURN;
    return { dist: orbit, size, kind, colors, speed, phase, hasRing: r() < 0.15 };
  });
}

function drawBelt(r: RandomSource, lastOrbit: number): AsteroidBelt | null {
  if (r() >= 0.28) return null;
  return {
    dist: lastOrbit + 6 + r() * 5,
    particles: times(10 + Math.floor(r() * 12), () => ({
      angle: r() * FULL_TURN,
      jitter: r() * 2.5 - 1.25,
      size: 0.5 + r() * 0.7,
      speed: eitherWay(r, 0.02 + r() * 0.015),
    })),
  };
}

/** Traits made for this kind of world, and hidden ones, come up more often. */
function drawTrait(r: RandomSource, kind: PlanetKind): string | null {
  if (r() >= TRAIT_CHANCE) return null;
  // Repeating an id weights it: 3 entries for a trait tied to kinds, 2 for a hidden one, 6 for
  // both. Beside one plain trait, a trait that is both wins 6 draws in 7.
  const pool = traitsForKind(kind).flatMap((trait) =>
    times((trait.kinds ? 3 : 1) * (trait.hidden ? 2 : 1), () => trait.id),
  );
  return pool.length ? pool[Math.floor(r() * pool.length)] : null;
}

/** The value is drawn before its sign. */
function eitherWay(r: RandomSource, value: number): number {
  return r() < 0.5 ? value : -value;
}

/**
 * `make` runs in ascending index order, which the callers need because their callbacks draw from
 * the shared generator.
 */
function times<T>(count: number, make: (i: number) => T): T[] {
  return Array.from({ length: count }, (_, i) => make(i));
}
