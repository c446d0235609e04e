/*
 * Runs whole battles through the public record and compares results and logged events with fixed
 * figures, so a change in placement, timing, damage or rounding shows up here. Small helpers build
 * the ships, and another replays a battle with the log on and picks out one type of event. Most
 * duels switch off what would blur the figure under test: the damage spread, the target's
 * movement, or its early death. Damage and hit points in events are in thousandths, while a
 * design's hp is in whole points.
 */
import { expect, test } from 'vitest';
import type { CombatDesign } from './combat-design';
import type { CombatEvent, CombatOptions } from './combat-records';
import { hitChance } from './projectiles';
import { SpatialCombat } from './spatial-combat';

const { design, simulate } = SpatialCombat;

function fighter(id: number, side: 0 | 1, weapon: number, more: Partial<CombatDesign> = {}): CombatDesign {
  return { ...SpatialCombat.fit({ id, side, size: 300, weapon, engineId: 2, armorId: 2 }), ...more };
}

function unarmed(id: number, side: 0 | 1): CombatDesign {
  return design({ id, side, size: 50 });
}

/**
 * Turns the log on because events are only recorded with it. The options come after it in the
 * spread, so a test can add to them or override them.
 */
function eventsOf<T extends CombatEvent['type']>(
  designs: CombatDesign[],
  type: T,
  options: CombatOptions = {},
) {
  const { events } = simulate(designs, { log: true, ...options });
  return events.filter((event): event is CombatEvent & { type: T } => event.type === type);
}

// Checked against a second, plain implementation: these figures may never change, or two machines disagree.
test('a battle of all habits ends as it always has', () => {
  const weapons = [4, 7, 9, 100, 102, 104, 106, 108, 110, 112, 114];
  // Makes 22 ships, ids 1 to 11 against 101 to 111. The shift by five pairs each weapon with
  // another one: weapon 4 faces 104, and weapon 110 wraps round to 9.
  const fleet = weapons.flatMap((weapon, i) => [
    fighter(i + 1, 0, weapon),
    fighter(i + 101, 1, weapons[(i + 5) % weapons.length], { atkMilli: 1100, dodgeMilli: 1200 }),
  ]);
  const played = simulate(fleet, { seed: 4000000000, log: true });
  const { survivors, events, frames, ...rest } = played;
  expect(rest).toMatchInlineSnapshot(`
    {
      "firstFire": 0,
      "impacts": 1228,
      "lastTick": 236,
      "outcome": "win",
      "pdKills": 101,
      "seed": 4000000000,
      "shots": 1435,
      "version": "spatial-combat-2.1",
      "winner": 1,
    }
  `);
  // Folds id, hp and position of all listed ships into one number. The factor 31 makes the order
  // count too, and the modulo keeps the sum exact in a double.
  expect(
    survivors.reduce((sum, { id, hp, x, y }) => (sum * 31 + id + hp + x * 7 + y) % 1000000007, 0),
  ).toMatchInlineSnapshot(`361034039`);
  // Frames are taken at every fifth tick from 0, so a last tick of 236 gives 48 of them, the last
  // at 235.
  expect([events.length, frames.length]).toMatchInlineSnapshot(`
    [
      3062,
      48,
    ]
  `);
  // Input order must not matter, since ships are sorted by id before they are placed, nor may
  // logging change the outcome: without it only events and frames are empty.
  expect(simulate([...fleet].reverse(), { seed: 4000000000 })).toEqual({ ...played, events: [], frames: [] });
});

// The loop ends before its first tick, so the outcome follows from who is alive: nobody leaves the
// initial 'mutual', one side alone wins.
test('a battle without a second side is over at once', () => {
  expect(simulate([], {})).toMatchObject({ outcome: 'mutual', winner: null, lastTick: 0, events: [] });
  expect(simulate([fighter(1, 1, 4)])).toMatchObject({ outcome: 'win', winner: 1, lastTick: 0 });
});

test('those who cannot hurt each other wait until time runs out', () => {
  const { outcome, lastTick, survivors } = simulate([unarmed(1, 0), unarmed(2, 1)]);
  // The loop includes the tick equal to maxTicks, so the last tick is 2400 itself.
  expect([outcome, lastTick]).toEqual(['timeout', 2400]);
  expect(survivors.map(({ x }) => x)).toEqual([600, 1800]);
});

test('a long column shares the field, with the rounding of doubles', () => {
  const column = Array.from({ length: 33 }, (_, i) => unarmed(i, 0));
  // With no enemy no tick is played, so this y comes straight from the placement. Ids start at 0,
  // so index 5 is ship 5.
  expect(simulate(column).survivors[5].y).toBe(399);
});

test('mounts open fire in turn, and each keeps its pace', () => {
  const gunship = design({ id: 1, side: 0, size: 50, weapons: [0, 0, 0, 0, 0] });
  // The target has the highest hp a design may have, so it outlives the 200 ticks.
  const shots = eventsOf([gunship, { ...unarmed(2, 1), hp: 100000 }], 'fire', { maxTicks: 200 });
  const first = shots[0].t;
  const timesOf = (mount: number) =>
    shots.filter((shot) => shot.mount === mount).map((shot) => shot.t - first);
  // A mount's phase is its share of the cooldown, rounded down: 42 * 1 / 5 = 8.4 gives 8, and 42 *
  // 3 / 5 = 25.2 gives 25.
  expect([0, 1, 2, 3, 4].map((mount) => timesOf(mount)[0])).toEqual([0, 8, 16, 25, 33]);
  expect(timesOf(0)[1]).toBe(42);
});

test('the first shot under seed 1 rolls 932, and 1000 without spread', () => {
  const duel = [design({ id: 1, side: 0, size: 50, weapons: [0] }), { ...unarmed(2, 1), armor: 0 }];
  expect(eventsOf(duel, 'hit')[0].damage).toBe(8 * 932);
  expect(eventsOf(duel, 'hit', { spread: false })[0].damage).toBe(8 * 1000);
});

// aim, dodge, size, speed, ticks of flight
test.each([
  [1000, 1000, 50, 12, 17, 291],
  [1000, 1000, 1600, 3, 17, 905],
  [1000, 1000, 50, 12, 3, 700],
  [1400, 1000, 50, 12, 17, 366],
  [1000, 1600, 50, 12, 17, 250],
  [1000, 1000, 120, 0, 17, 1000],
])(
  'aim %i against dodge %i, size %i, speed %i after %i ticks hits with %i',
  (aim, dodge, size, speed, ticks, chance) => {
    // Size counts by its whole root, 7 for 50 and 40 for 1600. At speed 0 nothing slips away, so
    // the quotient is exactly 1000 whatever the width.
    expect(hitChance(aim, dodge, size, speed, ticks)).toBe(chance);
  },
);

test('successive shots of an adaptive mount gain up to 15%', () => {
  const gunner = design({ id: 1, side: 0, size: 120, weapons: [100] });
  const target = { ...unarmed(2, 1), hp: 100000 };
  const damages = eventsOf([gunner, target], 'hit', { spread: false, maxTicks: 400 }).map(
    (hit) => hit.damage,
  );
  // Each further shot adds 2000, 5% of the first, until the third step reaches the cap.
  expect(damages.slice(0, 5)).toEqual([40000, 42000, 44000, 46000, 46000]);
});

test('spores burn on past armour in four equal parts', () => {
  const sower = design({ id: 1, side: 0, size: 220, weapons: [108], engineId: 1 });
  const target = { ...unarmed(2, 1), hp: 100000, speed: 0 };
  const log = simulate([sower, target], { log: true, spread: false, maxTicks: 150 }).events;
  const hit = log.find((event) => event.type === 'hit')!;
  const burns = log.filter((event) => event.type === 'dot' && event.seq === 0);
  // The direct hit is short of the 6400 that the burns deliver later, 1600 at a time. The battle
  // must run at least 80 ticks past the hit for the last one to fall due.
  expect(hit).toMatchObject({ damage: 32000 - 4 * 1600 });
  expect(burns).toMatchObject([20, 40, 60, 80].map((later) => ({ t: hit.t + later, damage: 1600 })));
});

test('corrosion weakens armour from the next tick on, by eight stacks at most', () => {
  const spitter = design({ id: 1, side: 0, size: 600, weapons: new Array(9).fill(114), engineId: 3 });
  // A target at speed 0 can't evade, as hitChance then returns 1000.
  const target = { ...unarmed(2, 1), hp: 100000, armor: 100, speed: 0 };
  const damages = eventsOf([spitter, target], 'hit', { spread: false, maxTicks: 300 }).map(
    (hit) => hit.damage,
  );
  expect(damages[0]).toBe(Math.floor(3900000 / 200));
  // The divisor is 100 plus armour. Eight stacks take 24 off the 100, three each, so it falls from
  // 200 to 176 and no further.
  expect(Math.max(...damages)).toBe(Math.floor(3900000 / 176));
});

test('point defence needs two interceptions for a missile of four', () => {
  const sower = design({ id: 1, side: 0, size: 420, weapons: [109], engineId: 2 });
  // The guard stands still, so a missile that gets through can't miss: a missing hit is the work
  // of point defence.
  const guard = (mounts: number) => ({
    ...design({ id: 2, side: 1, size: 300, weapons: new Array(mounts).fill(110), engineId: 2 }),
    speed: 0,
  });
  const alone = simulate([sower, guard(1)], { log: true, maxTicks: 40 });
  const pair = simulate([sower, guard(2)], { log: true, maxTicks: 40 });
  expect([alone.pdKills, pair.pdKills]).toEqual([0, 1]);
  expect(pair.events.filter((event) => event.type === 'hit')).toEqual([]);
});

// Each row breaks one rule of an otherwise valid duel, mostly by a single step past the limit. Id
// 2 is valid in itself but taken by the other ship.
test.each([
  [{ maxTicks: 0 }, {}, 'Bad options'],
  [{ maxTicks: 2401 }, {}, 'Bad options'],
  [{ seed: -1 }, {}, 'Bad options'],
  [{ seed: 2 ** 32 }, {}, 'Bad options'],
  [{ seed: 0.5 }, {}, 'Bad options'],
  [{}, { id: 2 ** 31 }, 'Invalid ship'],
  [{}, { id: 2 }, 'Invalid ship'],
  [{}, { speed: 13 }, 'Invalid ship'],
  [{}, { armor: 501 }, 'Invalid ship'],
  [{}, { atkMilli: 99 }, 'Invalid ship'],
  [{}, { currentHpMilli: 0 }, 'Invalid current HP'],
  [{}, { currentHpMilli: 300001 }, 'Invalid current HP'],
  [{}, { weapons: [99] }, 'Bad gun'],
])('options %j with a ship of %j are refused', (options, wrong, reason) => {
  expect(() => simulate([{ ...unarmed(1, 0), ...wrong }, unarmed(2, 1)], options)).toThrow(reason);
});

test('the greatest battle is 512 ships', () => {
  // The crowd is all on one side, which would be over at once; the count is checked before any
  // ship is read.
  const crowd = Array.from({ length: 513 }, (_, i) => unarmed(i, 0));
  expect(() => simulate(crowd)).toThrow('Max 512 ships');
});
