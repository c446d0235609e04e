/*
 * Pins down the rules of a round battle: armour and shields, the choice of targets, special
 * weapons, mines, the order of events within a round, and the looks of weapons and defences. Most
 * tests open a galaxy with one star, park ships there and overwrite their hit points, so that
 * losses can be read off directly. Where an exact course matters the random source is replaced;
 * elsewhere the checks hold for whatever is drawn. The galaxy is shared state, so it must be open
 * before a helper parks ships.
 */
import { expect, test } from 'vitest';
import { G, getPlayer, mulberry32, withRandom } from '../state';
import { applyDamage, damageThroughArmor, догоретьСпорам, нанестиУрон } from './battle-damage';
import { журналБоя, фазаЖурнала } from './battle-journal';
import { dominantWeapon, weaponVisualType, спутникиОбороны } from './battle-looks';
import { duelWithBattery, fightRounds, type RoundBattle, shipsUnderDome } from './battle-rounds';
import { fireVolley, pickVolleyTargets, залпУпреждения } from './battle-volley';
import type { Blueprint, Ship } from './fleet-records';
import { FRIGATE, openGalaxy, park, SETTLERS } from './galaxy.fixture';

/** Draws that always lie in the middle, so that a shot's spread is 1. */
const steady = () => 0.5;
const steadily = <T>(work: () => T) => withRandom(steady, work);

/**
 * The carrier has no armour and a single weapon unless `more`, which is applied last, says
 * otherwise.
 */
function armedWith(weaponId: number, more: Partial<Blueprint> = {}): Blueprint {
  return { ...FRIGATE, armorCount: 0, weaponId, weaponCount: 1, ...more };
}

/**
 * The ships belong to seat 1 even where a test uses them as the enemy; the battle functions go by
 * the lists they are handed. The hit points are set on the ship and no longer follow from its
 * design.
 */
function fleet(design: Blueprint, count = 1, hp = 1000): Ship[] {
  const [star] = G.galaxy.stars;
  return park(1, star, count, design).map((ship) => Object.assign(ship, { hp, maxHp: hp }));
}

/**
 * Gunner and target are new for each call, pressure is 1 and the spread is fixed, so two results
 * differ only through weapon and round.
 */
function damageIn(round: number, weaponId: number): number {
  const [target] = fleet(FRIGATE);
  steadily(() => fireVolley(fleet(armedWith(weaponId)), [target], getPlayer(1)!, 1, 0, round));
  return 1000 - target.hp;
}

test('a shot equal to the armour does less than half, and a beam meets half the armour', () => {
  expect(damageThroughArmor(10, 0)).toBe(10);
  // Armour equal to the shot leaves about 4.5 of 10 points.
  expect(damageThroughArmor(10, 10)).toBeCloseTo(10 * 0.5 ** 1.15, 12);
  expect(damageThroughArmor(10, 20, 'beam')).toBe(damageThroughArmor(10, 10));
});

test('a shield takes the damage first', () => {
  openGalaxy([{ x: 0 }]);
  const [ship] = fleet(FRIGATE, 1, 100);
  ship.shield = 5;
  нанестиУрон(ship, 8);
  expect([ship.hp, ship.shield]).toEqual([97, 0]);
  ship.shield = 5;
  // The first hit of 8 used up the shield of 5 and took 3 from the hull. This one of 4 stays
  // within the renewed shield and leaves 1 of it.
  нанестиУрон(ship, 4);
  expect([ship.hp, ship.shield]).toEqual([97, 1]);
});

test('unarmed ships are targets only when no armed one is left', () => {
  openGalaxy([{ x: 0 }]);
  const [armed] = fleet(FRIGATE);
  const [meek] = fleet(SETTLERS);
  // The unarmed ship is listed first, so the choice cannot come from the order of the list.
  expect(pickVolleyTargets([meek, armed])).toEqual([armed]);
  expect(pickVolleyTargets([meek])).toEqual([meek]);
});

test('adaptive weapons gain with the rounds, up to 60%', () => {
  openGalaxy([{ x: 0 }]);
  const first = damageIn(1, 100);
  expect(first).toBeGreaterThan(0);
  expect(damageIn(3, 100)).toBeGreaterThan(first * 1.24);
  // The gain has reached its limit by round 6, so round 60 adds nothing. Weapon 0, checked next,
  // does not adapt at all.
  expect(damageIn(6, 100)).toBe(damageIn(60, 100));
  expect(damageIn(6, 0)).toBe(damageIn(1, 0));
});

test('a calculating gunner finishes the weakest, the first of equals', () => {
  openGalaxy([{ x: 0 }]);
  const targets = fleet(FRIGATE, 3);
  targets[1].hp = 400;
  targets[2].hp = 400;
  fireVolley(fleet(armedWith(112)), targets, getPlayer(1)!, 1, 0);
  // True marks a ship that was hit: the first still has its full 1000, and the third its preset
  // 400.
  expect(targets.map((ship) => ship.hp < ship.maxHp && ship.hp !== 400)).toEqual([false, true, false]);
});

test('spores burn past everything and end, corrosion stops at 60%', () => {
  openGalaxy([{ x: 0 }]);
  const [ship] = fleet(FRIGATE, 1, 100);
  Object.assign(ship, { споры: 0.08, shield: 50 });
  догоретьСпорам([ship]);
  // Spores of 0.08 cost the hull 0.04 and are then gone, while the shield of 50 is not touched.
  expect(ship).toMatchObject({ hp: 99.96, споры: 0, shield: 50 });
  // The tiny pressure keeps the damage low while nine hits build up the corrosion.
  for (let i = 0; i < 9; i++) fireVolley(fleet(armedWith(114)), [ship], getPlayer(1)!, 0.001, 0);
  expect(ship.разъедено).toBe(0.6);
});

test('only pre-emptive weapons fire before the first round', () => {
  openGalaxy([{ x: 0 }]);
  const targets = fleet(FRIGATE);
  expect(залпУпреждения(fleet(FRIGATE), targets, getPlayer(1)!)).toBe(false);
  expect(targets[0].hp).toBe(1000);
  expect(залпУпреждения(fleet(armedWith(106)), targets, getPlayer(1)!)).toBe(true);
  expect(targets[0].hp).toBeLessThan(1000);
});

test('a mine field goes off in chunks', () => {
  openGalaxy([{ x: 0 }]);
  const journal = журналБоя(true);
  фазаЖурнала(journal, 'opening');
  const targets = fleet(FRIGATE, 2);
  // The list feeds the draws in this order and holds three; a fourth would get undefined. The two
  // losses, 59 and 41, add up to the whole field of 100.
  const draws = [0, 0.9, 0];
  withRandom(
    () => draws.shift()!,
    () => applyDamage(targets, 100, journal),
  );
  expect(targets.map((ship) => 1000 - ship.hp)).toEqual([59, 41]);
  const [small] = fleet(FRIGATE, 1, 30);
  applyDamage([small], 100);
  expect(small.hp).toBe(0);
});

test('whoever falls to the volley of a round still fires, whoever falls to spores does not', () => {
  openGalaxy([{ x: 0 }]);
  // Nine ships of 200 make 1800 hit points, so a lower sum means that the lone defender got a shot
  // off.
  const fight = (defender: Ship) => {
    const battle: RoundBattle = {
      attackers: fleet(FRIGATE, 9, 200),
      defenders: [defender],
      attacker: getPlayer(1)!,
      defender: getPlayer(2)!,
    };
    fightRounds(battle);
    expect(battle.defenders).toEqual([]);
    return battle.attackers.reduce((sum, ship) => sum + ship.hp, 0);
  };
  const [shot] = fleet(FRIGATE, 1, 1);
  const [eaten] = fleet(FRIGATE, 1, 1);
  // Spores burn and the fallen are dropped before the volleys, so this ship is gone before it can
  // fire. The other one falls to a volley, and those are cleared away only after both sides have
  // fired.
  eaten.споры = 10;
  expect(fight(shot)).toBeLessThan(1800);
  expect(fight(eaten)).toBe(1800);
});

test('a battery that falls silent has fired once more', () => {
  openGalaxy([{ x: 0 }]);
  const attackers = fleet(FRIGATE, 2, 1000);
  const battery = { id: 'battery', hp: 0.5 };
  expect(steadily(() => duelWithBattery(attackers, getPlayer(1)!, 100, battery))).toHaveLength(2);
  expect(battery.hp).toBe(0);
  // A defence of 100 gives an attack of 60 in two shots, and both may strike the same ship, so one
  // damaged ship is enough.
  expect(attackers.map((ship) => ship.hp < 1000)).toContain(true);
});

test('the dome goes by hull id, not by size, to seven warships', () => {
  openGalaxy([{ x: 0 }]);
  // Hull 5 is the settler and gets no share. That leaves eight warships for seven places, and hull
  // 0 misses out. The design is copied so that the new hull id stays with this one ship.
  const ships = [4, 6, 7, 8, 0, 1, 2, 3, 5].flatMap((hullId) => {
    const [ship] = fleet(hullId === 5 ? SETTLERS : FRIGATE);
    return Object.assign(ship, { blueprintSnapshot: { ...ship.blueprintSnapshot, hullId } });
  });
  expect(shipsUnderDome(ships).map((ship) => ship.blueprintSnapshot.hullId)).toEqual([8, 7, 6, 4, 3, 2, 1]);
});

// 10 / 40 rounds to 0 and is raised to 1 piece; 100 / 40 is 2.5 and rounds to 3; 500 / 40 gives
// 13, cut to 6. The hit points are three times the defence, shared out: 1500 / 6 = 250.
test.each([
  [10, 1, 30],
  [100, 3, 100],
  [500, 6, 250],
])('a defence of %i shows as %i satellites of %i', (defence, count, maxHp) => {
  openGalaxy([{ x: 0 }]);
  const looks = спутникиОбороны(defence, null, null);
  expect(looks).toHaveLength(count);
  expect(looks[0]).toMatchObject({ maxHp, батарея: true });
});

test('weapons have their looks', () => {
  openGalaxy([{ x: 0 }]);
  expect([13, 104, 14, 999, null].map(weaponVisualType)).toEqual([
    'ultimate',
    'lance',
    'beam',
    'laser',
    'laser',
  ]);
  // Weapons 5 and 0 are carried once each, and the smaller id wins the tie.
  expect(dominantWeapon([...fleet(armedWith(5)), ...fleet(SETTLERS)])).toBe(0);
  expect(dominantWeapon([])).toBeUndefined();
});

test('watching a battle does not change it', () => {
  const play = (watched: boolean) => {
    openGalaxy([{ x: 0 }]);
    const [one, other] = [fleet(FRIGATE, 5, 60), fleet(armedWith(110, { weaponCount: 3 }), 5, 60)];
    const battle: RoundBattle = {
      attackers: one,
      defenders: other,
      attacker: getPlayer(1)!,
      defender: getPlayer(2)!,
      journal: журналБоя(watched),
      defence: 70,
    };
    withRandom(mulberry32(7), () => fightRounds(battle));
    // Read from the original lists, so that the fallen are compared too. Both runs use the same
    // seed, so a journal that drew a random number would shift the later draws.
    return [...one, ...other].map((ship) => ship.hp);
  };
  expect(play(true)).toEqual(play(false));
});
