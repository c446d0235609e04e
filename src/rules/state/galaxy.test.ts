import { expect, test } from 'vitest';
import { traitById } from '../content';
import { genGalaxy, SIZE_CFG, SIZE_ORDER, разброситьСтолицы } from './galaxy';
import { mulberry32 } from './numbers';
import { withRandom } from './random';
import { generatePlanetVisual, PLANET_KINDS } from './star-looks';
import { STAR_SURFACE_CODES, starDrawRadius, starSpriteRadius, starSurfaceCode } from './star-surfaces';

const galaxyOf = (seed: number, size = 'medium') =>
  withRandom(mulberry32(seed), () => {
    const galaxy = genGalaxy(size);
    return { galaxy, capitals: разброситьСтолицы(galaxy.stars, 4).map(({ id }) => id) };
  });

test('a seed gives one galaxy with its capitals', () => {
  expect(galaxyOf(7)).toEqual(galaxyOf(7));
  expect(galaxyOf(7)).not.toEqual(galaxyOf(8));
});

test.each(SIZE_ORDER)('a %s galaxy keeps its stars on the map, and joins every one', (size) => {
  const { galaxy } = galaxyOf(3, size);
  const { stars, w, h } = SIZE_CFG[size];
  expect(galaxy.stars).toHaveLength(stars);
  expect(new Set(galaxy.stars.map(({ name }) => name)).size).toBe(stars);
  for (const { x, y } of galaxy.stars) {
    expect(Math.min(x, y, w - x, h - y)).toBeGreaterThanOrEqual(70);
  }
  const pairs = galaxy.links.map(({ a, b }) => [a, b].sort().join('|'));
  expect(new Set(pairs).size).toBe(pairs.length);
  for (const { id } of galaxy.stars) {
    expect(galaxy.links.filter(({ a, b }) => a === id || b === id).length).toBeGreaterThanOrEqual(2);
  }
});

test('a medium galaxy shows every kind of world, class of star and surface', () => {
  for (const seed of [1, 2, 3, 4, 5]) {
    const { stars } = galaxyOf(seed).galaxy;
    const kinds = new Set(stars.flatMap(({ visual }) => visual.planets.map(({ kind }) => kind)));
    expect(kinds.size).toBe(PLANET_KINDS.length);
    expect(new Set(stars.map(({ visual }) => visual.tempCode)).size).toBe(7);
    expect(new Set(stars.map(({ visual }) => starSurfaceCode(visual))).size).toBe(STAR_SURFACE_CODES.length);
  }
});

test('no world has a trait that its kind rules out', () => {
  const stars = [1, 2, 3, 4, 5].flatMap((seed) => galaxyOf(seed, 'huge').galaxy.stars);
  const odd = stars.filter(({ visual: { kind, trait } }) => {
    const kinds = traitById(trait)?.kinds;
    return kinds && !kinds.includes(kind);
  });
  expect(stars.filter(({ visual }) => visual.trait).length).toBeGreaterThan(50);
  expect(odd).toEqual([]);
});

test('a star looks the same in every party', () => {
  const { visual } = galaxyOf(1).galaxy.stars[5];
  const other = galaxyOf(2).galaxy.stars[5].visual;
  expect(other.radius).toBe(visual.radius);
  expect(other.moons).toEqual(visual.moons);
  expect(generatePlanetVisual('star_0', 0)).toEqual(generatePlanetVisual('star_0', 0));
});

test('the drawn disc and glow of a star follow from its radius', () => {
  expect([starDrawRadius({ radius: 6 }), starSpriteRadius({ radius: 6 })]).toEqual([9, expect.closeTo(23.4)]);
  expect([starDrawRadius(null), starSpriteRadius(null)]).toEqual([12, expect.closeTo(31.2)]);
  expect(starSurfaceCode({ tempCode: 'a', lum: 'V', surfaceRoll: 0.75 })).toBe('ice');
  expect(starSurfaceCode({ tempCode: 'k', lum: 'IV', surfaceRoll: 0 })).toBe('lava');
  expect(starSurfaceCode({ tempCode: 'x', lum: 'V' })).toBe('g');
});
