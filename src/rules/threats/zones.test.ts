/*
 * Checks the zones in two stages: how they are generated, and how they act in an open party. The
 * first group calls the generator directly with a bare galaxy, capitals and a seed, and needs no
 * party. The second opens a fresh party before each test, puts hand-made zones into the shared
 * state G, runs the weather, drift or visibility rules and reads the result back from G or the
 * ships.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { dist, G, type Star } from '../state';
import { дрейфПоясов, погодаПояса } from './ion-belts';
import { freeStars, homeOf, openTestParty, park } from './party.fixture';
import type { IonBelt, Zone } from './threat-records';
import { породитьЗоны } from './zone-birth';
import { кругиЗоны, точкаВЗоне, флотыСкрытыОт } from './zones';

/**
 * The array has a length but no stars in it, which is enough because the generator reads only
 * stars.length.
 */
const galaxyOf = (count: number, side = 2000) => ({ w: side, h: side, stars: Array<Star>(count) });
const kindsOf = (zones: readonly Zone[]) =>
  ['nebula', 'ionbelt'].map((kind) => zones.filter((z) => z.kind === kind).length);

describe('the birth of zones', () => {
  // Nebulae are stars / 11, rounded and held between 2 and 4: 10 gives 1, raised to 2; 50 gives 5,
  // cut to 4. The rows 31 and 32 stand on both sides of the step to a second belt.
  it.each([
    [10, 2, 1],
    [16, 2, 1],
    [31, 3, 1],
    [32, 3, 2],
    [50, 4, 2],
  ])('gives %i stars %i nebulae and %i belts', (stars, nebulae, belts) => {
    expect(kindsOf(породитьЗоны(galaxyOf(stars), [], 5))).toEqual([nebulae, belts]);
  });

  it('follows from the seed, and leaves the capitals and each other room', () => {
    const capitals = [
      { x: 500, y: 500 },
      { x: 1500, y: 1400 },
    ];
    for (let seed = 1; seed <= 12; seed++) {
      const zones = породитьЗоны(galaxyOf(40), capitals, seed);
      // The trip through JSON also catches a minus zero, which would come back as plain zero and
      // differ under toEqual.
      expect(JSON.parse(JSON.stringify(породитьЗоны(galaxyOf(40), capitals, seed)))).toEqual(zones);
      for (const [i, zone] of zones.entries()) {
        for (const circle of кругиЗоны(zone)) {
          // The generator keeps 90 before it rounds. Rounding can move a nebula circle by about
          // 1.41 and widen it by 0.5, so 88 is what surely remains.
          for (const capital of capitals) expect(dist(circle, capital)).toBeGreaterThan(circle.r + 88);
          for (const other of zones.slice(i + 1).flatMap(кругиЗоны)) {
            expect(dist(circle, other)).toBeGreaterThan(circle.r + other.r);
          }
        }
      }
    }
    // Seed 0 falls back to 1 in the generator.
    expect(породитьЗоны(galaxyOf(40), capitals, 0)).toEqual(породитьЗоны(galaxyOf(40), capitals, 1));
  });

  it('leaves a zone out where there is no room', () => {
    // Capitals every 100 units leave no allowed centre farther than about 71 from one, under the
    // 90 required, so every try fails at every size.
    const everywhere = Array.from({ length: 400 }, (_, i) => ({
      x: (i % 20) * 100,
      y: Math.floor(i / 20) * 100,
    }));
    expect(породитьЗоны(galaxyOf(40), everywhere, 3)).toEqual([]);
  });
});

describe('zones in a party', () => {
  const belt: IonBelt = {
    id: 'zone_0',
    kind: 'ionbelt',
    x: 0,
    y: 0,
    a: 200,
    b: 60,
    rot: 0,
    vx: 1,
    vy: 0,
    seed: 1,
  };

  beforeEach(() => openTestParty());

  it('know what lies inside', () => {
    // The tip of the long axis lies exactly on the edge, where the sum is 1 and still counts as
    // inside; one unit sideways adds 1 / 3600.
    expect(точкаВЗоне(belt, 200, 0)).toBe(true);
    expect(точкаВЗоне(belt, 200, 1)).toBe(false);
    expect(точкаВЗоне(belt, Number.NaN, 0)).toBe(false);
  });

  it('wear parked ships down to a floor, and tell a seat once', () => {
    const star = freeStars()[0];
    const [whole, worn, small] = park(0, star, 3);
    Object.assign(whole, { hp: 100, maxHp: 100 });
    Object.assign(worn, { hp: 15.5, maxHp: 100 });
    Object.assign(small, { hp: 10, maxHp: 10 });
    G.galaxy.zones = [{ ...belt, x: star.x, y: star.y }];
    G.toastQueue = [];
    // Two runs show that the wear goes on while the message comes only once.
    погодаПояса();
    погодаПояса();
    expect([whole.hp, worn.hp, small.hp]).toEqual([96, 15, 8]);
    expect(G.toastQueue.map(({ text }) => text)).toEqual([
      '≋ В ионный пояс вошло кораблей: 3 — прочность падает',
    ]);
  });

  it.each([
    ['turns back at an edge', { x: 10, y: 900, vx: -1.5, vy: 0 }, { vx: 1.5, vy: 0 }],
    ['keeps a least speed', { x: 900, y: 900, vx: 0.3, vy: 0.4 }, { vx: 0.6, vy: 0.8 }],
    ['and a greatest one', { x: 900, y: 900, vx: 3, vy: 0 }, { vx: 2, vy: 0 }],
    ['recovers from a damaged velocity', { x: 900, y: 900, vx: Number.NaN, vy: 0 }, { vx: 1, vy: 0 }],
  ])('a belt %s', (_, start, expected) => {
    Object.assign(G.galaxy, { w: 2000, h: 2000, zones: [{ ...belt, ...start }] });
    G.galacticEvents = [];
    дрейфПоясов();
    expect(G.galaxy.zones[0]).toMatchObject(expected);
  });

  it('hide fleets in a nebula from those who have nothing there', () => {
    const star = freeStars()[0];
    park(1, star, 1);
    expect(флотыСкрытыОт(star, 0)).toBe(false);
    // The blob sits on the star itself, so the star passes both the outer radius and the blob
    // test.
    const cloud = { dx: 0, dy: 0, r: 50 };
    G.galaxy.zones = [
      { id: 'zone_0', kind: 'nebula', x: star.x, y: star.y, r: 50, hue: 'teal', seed: 1, blobs: [cloud] },
    ];
    expect(флотыСкрытыОт(star, 0)).toBe(true);
    expect(флотыСкрытыОт(homeOf(0), 0)).toBe(false);
    // One ship of the asking seat at the star is enough to reveal the fleet there.
    park(0, star, 1);
    expect(флотыСкрытыОт(star, 0)).toBe(false);
  });
});
