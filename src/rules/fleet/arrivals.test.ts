/*
 * Checks what happens when ships reach a star: battles, settling, relics, anomalies and the
 * capture of colonies. openGalaxy sets up the shared state G, park puts ships at a star and
 * returns them, and arrive passes them to resolveArrivals as one year's arrivals. Several tests
 * list the ships against the order of seats, to tell rules that go by seat from rules that go by
 * the first ship. Seat 0 is the human, whose news is read from the toast queue and the messages.
 */
import { expect, test } from 'vitest';
import { G, type Seat, type Star } from '../state';
import { foughtThisYear, resolveArrivals } from './arrivals';
import { setDiploState } from './diplomacy';
import type { Ship } from './fleet-records';
import { FRIGATE, openGalaxy, PIRATES, park, SETTLERS } from './galaxy.fixture';

/**
 * The order of the groups is kept, which matters where the first ship decides.
 */
function arrive(star: Star, ...ships: Ship[][]): void {
  resolveArrivals({ [star.id]: ships.flat() });
}

const newsOf = (kind: string) => G.toastQueue.filter((item) => item.kind === kind);

// Four ships of one side and two of the other arrive, so fewer than six left means that the battle
// took place and cost ships.
test('enemies who reach a free star together fight, and nobody settles', () => {
  const [star] = openGalaxy([{ x: 0 }]);
  setDiploState(1, 2, 'war');
  arrive(star, park(2, star, 4), park(1, star), park(1, star, 1, SETTLERS));
  expect(foughtThisYear(star.id)).toBe(true);
  expect(G.ships.length).toBeLessThan(6);
});

// Seat 2 is listed first and still loses to seat 1. The founding ship is used up, while the late
// settlers stay at the star unharmed.
test('of several peaceful settlers the lowest seat founds the colony', () => {
  const [star] = openGalaxy([{ x: 0 }]);
  const late = park(2, star, 1, SETTLERS);
  arrive(star, late, park(1, star, 1, SETTLERS));
  expect(star).toMatchObject({ ownerId: 1, colony: { ownerId: 1 } });
  expect(G.ships).toEqual(late);
});

test("a human's settlers wait for the order and hold back the others", () => {
  const [star] = openGalaxy([{ x: 0 }]);
  arrive(star, park(1, star, 1, SETTLERS), park(0, star, 1, SETTLERS));
  expect(star.ownerId).toBeNull();
  expect(newsOf('colony')).toHaveLength(1);
});

// Relic 0 and seat 0 are both falsy, so a plain truth test would overlook the relic or its claim.
// The second arrival puts a rival first and brings the same scouts again: the claim stands, and
// neither the news nor the hint is repeated.
test('the first to come claims a relic, also the one with id 0, and the hint is given once', () => {
  const [star] = openGalaxy([{ x: 0 }]);
  star.artefact = 0;
  const scouts = park(0, star);
  arrive(star, scouts);
  arrive(star, park(1, star), scouts);
  expect(star).toMatchObject({ artefactClaimedBy: 0, explored: { 0: true } });
  expect(newsOf('artifact')).toHaveLength(1);
  expect(G.достиж?.артефактов).toBe(1);
  expect(G.messages.filter(({ text }) => text.includes('колон'))).toHaveLength(1);
});

test('an anomaly acts once, on the first ship, and pirates leave it alone', () => {
  const [star] = openGalaxy([{ x: 0 }]);
  star.anomaly = 'derelict';
  arrive(star, park(PIRATES, star));
  expect(star.anomaly).toBe('derelict');
  G.ships = [];
  const escort = park(1, star);
  // The settlers lead the arrivals although the escort was parked first, so the derelict takes
  // them. With them gone nobody can settle, and the star stays free.
  arrive(star, park(1, star, 1, SETTLERS), escort);
  expect(star).toMatchObject({ anomaly: null, ownerId: null });
  expect(G.ships).toEqual(escort);
});

test('what strangers find at a star we know is not told as ours', () => {
  const [star] = openGalaxy([{ x: 0 }]);
  Object.assign(star, { anomaly: 'cache', explored: { 0: true } });
  arrive(star, park(1, star));
  expect(G.messages).toEqual([]);
  star.anomaly = 'cache';
  // The same find made by the human is told, so the silence before comes from who found it.
  arrive(star, park(0, star));
  expect(G.messages.length).toBeGreaterThan(0);
});

const SCOUT = { ...FRIGATE, id: 'bp_scout' };
const BROKEN = { ...FRIGATE, id: 'broken', weaponCount: Number.NaN };
const OVERLOADED = { ...FRIGATE, id: 'overloaded', weaponCount: 9999 };
const UNKNOWN = { ...FRIGATE, id: 'unknown', hullId: 7 };

// The second design wins if it can be built, even settlers ahead of a warship. In the third row it
// can't, so the search passes over the scout and takes the frigate. When no design can be built
// there is no ship at all.
test.each([
  [[SCOUT, FRIGATE], 'bp_frigate'],
  [[FRIGATE, SETTLERS], 'bp_colony'],
  [[SCOUT, OVERLOADED, UNKNOWN, FRIGATE], 'bp_frigate'],
  [[SCOUT, SETTLERS, BROKEN], 'bp_colony'],
  [[BROKEN, UNKNOWN], undefined],
])('a hulk is a ship that its finder could build: %#', (blueprints, found) => {
  const [star] = openGalaxy([{ x: 0 }]);
  star.anomaly = 'hulk';
  G.players[1].blueprints = blueprints;
  const ships = park(1, star);
  arrive(star, ships);
  // The first ship is the finder's own; a hulk is added behind it.
  expect(G.ships.slice(1).map(({ blueprintSnapshot }) => blueprintSnapshot.id)).toEqual(found ? [found] : []);
});

// Having no guns doesn't make it a prize as settlers are: it keeps its owner and loses a battle,
// even when no guard stands at the colony.
test.each([0, 1])('a warship without guns meets battle at an enemy colony, guards %i', (guards) => {
  const [star] = openGalaxy([{ x: 0, owner: 0 }]);
  setDiploState(0, 1, 'war');
  park(0, star, guards);
  const [hulk] = park(1, star, 1, { ...FRIGATE, weaponCount: 0 });
  arrive(star, [hulk]);
  expect([hulk.ownerId, star.ownerId]).toEqual([1, 0]);
  expect(G.battleReports).toMatchObject([{ outcome: 'defender' }]);
});

// Seat 1 goes first despite the listing and takes the colony. Seat 2 is at war with seat 3 only,
// so it finds no enemy left and keeps its full hit points. The far colony leaves seat 3 a realm
// after the loss.
test('several attackers fight in turn, each against whoever owns the colony then', () => {
  const [star] = openGalaxy([
    { x: 0, owner: 3, pop: 1 },
    { x: 900, owner: 3 },
  ]);
  for (const seat of [1, 2] as Seat[]) setDiploState(seat, 3, 'war');
  const [first, second] = [park(1, star, 30), park(2, star, 30)];
  arrive(star, second, first);
  expect(star).toMatchObject({ ownerId: 1, colony: { ownerId: 1, pop: 1, occupied: 18 } });
  expect(second.every(({ hp, maxHp }) => hp === maxHp)).toBe(true);
});

// The home star is the only colony of seat 3, so losing it ends that power. Its settlers at the
// other star then neither found a colony nor claim the relic there.
test('ships of a power that fell earlier in the year reach nothing', () => {
  const [home, free] = openGalaxy([{ x: 0, owner: 3, pop: 1 }, { x: 900 }]);
  free.artefact = 0;
  setDiploState(1, 3, 'war');
  resolveArrivals({ [home.id]: park(1, home, 30), [free.id]: park(3, free, 1, SETTLERS) });
  expect(G.players[3].alive).toBe(false);
  expect(free).toMatchObject({ ownerId: null, artefactClaimedBy: null });
});

test('unarmed attackers are taken; unarmed guards do not hold a colony', () => {
  const [star] = openGalaxy([
    { x: 0, owner: 3, pop: 1 },
    { x: 900, owner: 3 },
  ]);
  setDiploState(1, 3, 'war');
  // The lone settlers change sides without a battle and become guards of seat 3. When seat 1 comes
  // back with warships, the colony falls and the same ship returns to its first owner.
  const settlers = park(1, star, 1, SETTLERS);
  arrive(star, settlers);
  expect(settlers[0].ownerId).toBe(3);
  expect(foughtThisYear(star.id)).toBe(false);
  arrive(star, park(1, star, 30));
  expect(star.ownerId).toBe(1);
  expect(settlers[0].ownerId).toBe(1);
});
