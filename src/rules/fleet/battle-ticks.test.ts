/*
 * Checks the bridge between parked ships and the tick engine: when it agrees to fight, what it
 * writes back to the ships, and how a battle cut into passes stays repeatable. Most tests park two
 * sides at one star whose colony belongs to player 2, call the battle once or twice, then compare
 * the summary with the hit points left on the ships. The party state, the settings and the pass
 * length are shared module state, so they are set up before each test and the switch and pass
 * length are put back after it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { BUILDINGS } from '../content';
import { G, type Star, settings } from '../state';
import { журналБоя } from './battle-journal';
import { платформыОбороны } from './battle-platforms';
import type { TapeEvent } from './battle-records';
import { setTickPass, бойТиками, посевБоя, тиковыйБойВключён } from './battle-ticks';
import type { Blueprint, Ship } from './fleet-records';
import { FRIGATE, openGalaxy, park, SETTLERS } from './galaxy.fixture';

const PASS = 600;
const CRUISER: Blueprint = {
  ...FRIGATE,
  hullId: 2,
  engineId: 1,
  engineCount: 3,
  armorId: 1,
  armorCount: 6,
  weaponId: 1,
  weaponCount: 15,
};

let star: Star;
beforeEach(() => {
  [star] = openGalaxy([{ x: 0, owner: 2, pop: 10 }]);
  G.бойТиками = true;
});
// A setting left behind would outrank the party's mark in the next test, and a shortened pass
// would split its battles.
afterEach(() => {
  setTickPass(PASS);
  delete settings.бойТиками;
});

function sides(attackers = 4, defenders = 4): [Ship[], Ship[]] {
  return [park(1, star, attackers, CRUISER), park(2, star, defenders, CRUISER)];
}

const hpOf = (ships: readonly Ship[]) => ships.map((ship) => ship.hp);

test('the manual switch goes before the mark of the party', () => {
  expect(тиковыйБойВключён()).toBe(true);
  settings.бойТиками = false;
  expect(тиковыйБойВключён()).toBe(false);
  // The switch is read before anything else, so neither ships nor mines are touched.
  expect(бойТиками(star, ...sides())).toBeNull();
  delete settings.бойТиками;
  delete G.бойТиками;
  expect(тиковыйБойВключён()).toBe(false);
});

test('every pass has a seed of its own', () => {
  // The seed hashes star id, turn and battle number, so the first two are pinned here; the number
  // grows with each call.
  star.id = 'star_0';
  G.turn = 1;
  // FNV-1a of star_0|1|1 and star_0|1|2
  expect([посевБоя(star), посевБоя(star)]).toMatchInlineSnapshot(`
    [
      1589006430,
      1572228811,
    ]
  `);
  expect(G.__номерБоя).toBe(2);
});

test('one unfit ship keeps the whole battle from the engine', () => {
  const [attackers, defenders] = sides();
  const unfit = park(2, star)[0];
  // Both sides are checked before the mines go off, which is why even the attackers keep their hit
  // points.
  unfit.blueprintSnapshot = { ...FRIGATE, weaponId: 13 };
  const before = hpOf([...attackers, ...defenders]);
  expect(бойТиками(star, attackers, [...defenders, unfit])).toBeNull();
  expect(hpOf([...attackers, ...defenders])).toEqual(before);
});

test('a battle too great for the engine leaves ships and journal as they were', () => {
  const [attackers, defenders] = sides(1, 1);
  // The fitness check builds the bare design without the dome. The dome is added after the hull is
  // clamped, so this shield gets as far as the engine and is refused there.
  defenders[0].shield = 20000;
  const journal = журналБоя(true);
  const before = hpOf([...attackers, ...defenders]);
  // With mines on, they would have hurt the attackers before the refusal.
  expect(бойТиками(star, attackers, defenders, journal, { мины: false })).toBeNull();
  expect(hpOf([...attackers, ...defenders])).toEqual(before);
  expect(journal?.frames).toEqual([]);
});

test('settlers stand aside, and an unarmed fleet loses to armed defenders untouched', () => {
  const settlers = park(1, star, 2, SETTLERS);
  const [, defenders] = sides(0, 2);
  // Settlers are never enlisted, so the engine sees one side only; zero defence also keeps
  // platforms out of the battle.
  const result = бойТиками(star, settlers, defenders, null, { оборона: 0 })!;
  expect(result).toMatchObject({
    outcome: 'win',
    winner: 1,
    заходов: 1,
    участники: defenders.map(({ id }) => id),
  });
  expect(settlers.every((ship) => ship.hp === ship.maxHp)).toBe(true);
});

test('a dome lasts one battle and the hull beneath it keeps its wounds', () => {
  const [, defenders] = sides(0, 1);
  const [ship] = defenders;
  ship.maxHp = 200;
  ship.hp = 100;
  ship.shield = 40;
  const result = бойТиками(star, park(1, star, 1, SETTLERS), defenders, null, { оборона: 0 })!;
  expect(result.щит).toBe(40);
  // The hull enters at 100 of 200 and the 40 of shield lies on top. Untouched, the part above the
  // starting hull counts as shield and the rest gives 200 * 0.5 = 100.
  expect(ship).toMatchObject({ hp: 100, shield: 0 });
});

test('a dome that was shot away does not rise again', () => {
  star.colony!.buildings = [BUILDINGS.find(({ eff }) => eff.shield)!.id];
  const attackers = park(1, star, 1, SETTLERS);
  const [, defenders] = sides(0, 2);
  expect(бойТиками(star, attackers, defenders)!.щит).toBeGreaterThan(0);
  // Zero differs from undefined: a fresh dome is dealt out only while no defender has a shield
  // value.
  for (const ship of defenders) ship.shield = 0;
  expect(бойТиками(star, attackers, defenders)!.щит).toBe(0);
});

test.each([
  [10, 1, 300],
  [100, 3, 1000],
  [500, 6, 2500],
])('a defence of %i stands as %i platforms of %i hit points', (defence, count, hp) => {
  const platforms = платформыОбороны(defence, 900000);
  expect(platforms).toHaveLength(count);
  for (const platform of platforms) expect(platform).toMatchObject({ hp, speed: 0, stance: 'kite' });
  expect(new Set(platforms.flatMap(({ weapons }) => weapons))).toEqual(new Set([4]));
});

test('a battle in many passes is the same unrecorded, and no hit point ever comes back', () => {
  setTickPass(60);
  const play = (recorded: boolean) => {
    // Both plays must draw the same seeds, so the battle number starts over.
    G.__номерБоя = 0;
    const [attackers, defenders] = sides(5, 4);
    for (const ship of defenders) ship.shield = 12;
    const journal = журналБоя(recorded);
    const result = бойТиками(star, attackers, defenders, journal, { мины: false, оборона: 90 })!;
    return { hp: hpOf([...attackers, ...defenders]), result, journal, ships: [...attackers, ...defenders] };
  };
  const seen = play(true);
  expect(play(false).hp).toEqual(seen.hp);
  expect(seen.result.заходов).toBeGreaterThan(2);
  expect(G.__номерБоя).toBe(seen.result.заходов);

  const tape = seen.result.лента!;
  const last = new Map<string, number>();
  const hits = tape.события.filter((event): event is TapeEvent & { тип: 'попал' } => event.тип === 'попал');
  for (const { по, hp, щит } of hits) {
    // Hull and dome are summed because damage eats the dome first; a new pass must start from what
    // the last one left.
    expect(hp + щит).toBeLessThanOrEqual(last.get(по) ?? Infinity);
    last.set(по, hp + щит);
  }
  for (const ship of seen.ships) if (last.has(ship.id)) expect(last.get(ship.id)).toBeCloseTo(ship.hp, 0);

  const ticks = tape.события.map((event) => event.t);
  expect(ticks).toEqual([...ticks].sort((a, b) => a - b));
  // A first pass that ends at tick 60 moves the offset on by 60 + 1, so the second pass opens at
  // 61.
  expect(tape.кадры.some((frame) => frame.t === 61)).toBe(true);
  const rounds = seen.journal!.frames.map((frame) => frame.round);
  expect(rounds).toEqual([...rounds].sort((a, b) => a - b));
});

test('those who can never settle it are told apart by what is left', () => {
  // One tick per pass settles nothing, so all 60 passes run out and the side with less left is set
  // to zero, the attackers if equal.
  setTickPass(1);
  const [attackers, defenders] = sides(2, 2);
  const result = бойТиками(star, attackers, defenders, null, { оборона: 0 })!;
  expect(result).toMatchObject({ последняяЧерта: true, заходов: 60, winner: 1 });
  expect(hpOf(attackers)).toEqual([0, 0]);
  expect(defenders.every((ship) => ship.hp === ship.maxHp)).toBe(true);
});
