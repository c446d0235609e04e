/** A new galaxy shows every kind of world, every class of star and every surface picture that it has room for. */
import type { PlanetKind } from '../content';
import type { OrbitWorld, Star } from './party-records';
import { shuffle } from './random';
import { PLANET_KINDS, STAR_TEMPS, type StarTemp } from './star-looks';
import { STAR_SURFACE_SETS, starSurfaceCode, starSurfaceVariants, surfaceGroup } from './star-surfaces';

/** Gives missing kinds to orbiting worlds whose own kind is there more than once. Draws only if one is missing. */
export function showEveryPlanetKind(stars: readonly Star[]): void {
  const worlds = stars.flatMap((star) => star.visual.planets);
  const counts = countBy(worlds, (world) => world.kind);
  const missing = PLANET_KINDS.filter(({ kind }) => !counts.has(kind));
  if (!missing.length) return;
  const frequent = (world: OrbitWorld) => (counts.get(world.kind) ?? 0) > 1;
  const spare = shuffle(worlds.filter(frequent));
  for (const { kind, colors } of missing) {
    let world = spare.pop();
    while (world && !frequent(world)) world = spare.pop();
    if (!world) return;
    shift(counts, world.kind, kind);
    world.kind = kind;
    world.colors = colors;
  }
}

/** Draws nothing: the stars' classes and surface draws are dealt out in star order. */
export function showEveryStarSurface(stars: readonly Star[]): void {
  showEveryClass(stars);
  dealSurfaces(stars);
  showEveryVariant(stars);
}

function showEveryClass(stars: readonly Star[]): void {
  const counts = countBy(stars, letterOf);
  const missing = STAR_TEMPS.filter(({ code }) => !counts.has(code.toLowerCase()));
  if (!missing.length || stars.length <= STAR_TEMPS.length) return;
  const count = (star: Star) => counts.get(letterOf(star)) ?? 0;
  const candidates = stars.filter((star) => count(star) > 1).sort((a, b) => count(b) - count(a));
  missing.slice(0, candidates.length).forEach((temp, k) => {
    takeClass(candidates[k], temp);
  });
}

/** Within each class and luminosity the stars take turns through the surface variants. */
function dealSurfaces(stars: readonly Star[]): void {
  const dealt = new Map<string, number>();
  for (const { visual } of stars) {
    const group = `${visual.tempCode}:${surfaceGroup(visual.lum)}`;
    const variants = starSurfaceVariants(visual.tempCode, visual.lum);
    const turn = dealt.get(group) ?? 0;
    visual.surfaceRoll = ((turn % variants) + 0.5) / variants;
    dealt.set(group, turn + 1);
  }
}

function showEveryVariant(stars: readonly Star[]): void {
  const shown = new Set<string>();
  const reserved = new Set<Star>();
  for (const star of stars) {
    const code = starSurfaceCode(star.visual);
    if (!shown.has(code)) reserved.add(star);
    shown.add(code);
  }
  for (const [key, codes] of Object.entries(STAR_SURFACE_SETS)) {
    const [letter, luminosity] = key.split(':');
    codes.forEach((code, i) => {
      if (shown.has(code)) return;
      const star = starForVariant(stars, reserved, letter);
      if (!star) return;
      reserved.add(star);
      shown.add(code);
      star.visual.lum = luminosity === 'III' ? 'III' : 'V';
      star.visual.surfaceRoll = (i + 0.5) / codes.length;
    });
  }
}

/** A free star of the class, or one of the commonest class, which then changes over. */
function starForVariant(
  stars: readonly Star[],
  reserved: ReadonlySet<Star>,
  letter: string,
): Star | undefined {
  const free = stars.filter((star) => !reserved.has(star));
  const own = free.find((star) => letterOf(star) === letter);
  if (own) return own;
  const counts = countBy(stars, letterOf);
  const count = (star: Star) => counts.get(letterOf(star)) ?? 0;
  const [commonest] = free.filter((star) => count(star) > 1).sort((a, b) => count(b) - count(a));
  const temp = STAR_TEMPS.find(({ code }) => code.toLowerCase() === letter);
  if (commonest && temp) takeClass(commonest, temp);
  return commonest;
}

function takeClass({ visual, lore }: Star, temp: StarTemp): void {
  visual.tempCode = temp.code.toLowerCase();
  visual.tempColor = temp.color;
  lore.tempName = temp.name;
}

function letterOf({ visual }: Star): string {
  return visual.tempCode ?? 'g';
}

function countBy<T, K>(list: readonly T[], key: (entry: T) => K): Map<K, number> {
  const counts = new Map<K, number>();
  for (const entry of list) counts.set(key(entry), (counts.get(key(entry)) ?? 0) + 1);
  return counts;
}

function shift(counts: Map<PlanetKind, number>, from: PlanetKind, to: PlanetKind): void {
  counts.set(from, (counts.get(from) ?? 0) - 1);
  counts.set(to, (counts.get(to) ?? 0) + 1);
}
