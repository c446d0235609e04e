/*
 * Checks what befalls ships that stand at a star: clashes after a change of relations, the
 * departure of idle computer fleets, repair, survey and training. A test opens a small galaxy,
 * parks ships in it and calls the yearly step directly, so one call stands for one year.
 * Relations, ships, battle reports and toasts live in the shared state G, and the parked ship
 * objects are changed in place, which lets the tests read them afterwards.
 */
import { expect, test } from 'vitest';
import { SPACE_BASE } from '../content';
import { G } from '../state';
import { setDiploState } from './diplomacy';
import { FRIGATE, openGalaxy, PIRATES, park, SETTLERS } from './galaxy.fixture';
import { столкновенияНаОрбитах, чужиеУходятСОрбит } from './orbit-clashes';
import { repairFleets, surveyStarsByShips, trainCrewsAtAcademies } from './orbit-services';

const ACADEMY = 22;

test('fleets that share a free star fight in the year war breaks out, unless they fought already', () => {
  const [star] = openGalaxy([{ x: 0 }]);
  park(1, star, 3);
  park(2, star, 3);
  столкновенияНаОрбитах();
  expect(G.ships).toHaveLength(6);
  setDiploState(1, 2, 'war');
  // Marks the star as one where a battle was fought this year, which must hold back a second one
  // in spite of the war.
  G.__боиХода = new Set([star.id]);
  столкновенияНаОрбитах();
  expect(G.ships).toHaveLength(6);
  // A loaded party holds a plain record here.
  G.__боиХода = {} as Set<string>;
  столкновенияНаОрбитах();
  expect(G.ships.length).toBeLessThan(6);
});

test('fleets without guns stand at a free star side by side, until one with guns is there', () => {
  const [star] = openGalaxy([{ x: 0 }]);
  const unarmed = { ...FRIGATE, weaponCount: 0 };
  park(0, star, 1, unarmed);
  park(1, star, 1, unarmed);
  setDiploState(0, 1, 'war');
  столкновенияНаОрбитах();
  // With no gun on either side and both fleets of the same kind, the battle could not be decided
  // and would come again every year, so not even a report is written.
  expect([G.ships.length, G.battleReports]).toEqual([2, []]);
  const [guard] = park(1, star);
  столкновенияНаОрбитах();
  expect(G.ships).not.toContainEqual(expect.objectContaining({ ownerId: 0 }));
  expect(G.ships).toContain(guard);

  const [free] = openGalaxy([{ x: 0 }]);
  // Settlers against a warship without guns are unlike fleets, so the clash goes ahead and the
  // same ship object changes its owner.
  const [settlers] = park(0, free, 1, SETTLERS);
  park(1, free, 1, unarmed);
  setDiploState(0, 1, 'war');
  столкновенияНаОрбитах();
  expect(settlers.ownerId, 'settlers need no gun to give themselves up').toBe(1);
});

test('guests attack a colony once they are at war with it; other guests go home', () => {
  const [star, home] = openGalaxy([
    { x: 0, owner: 3, pop: 1 },
    { x: 60, owner: 2 },
    { x: 900, owner: 3 },
  ]);
  park(3, star);
  const enemies = park(1, star, 30);
  const guests = park(2, star, 2);
  const pirates = park(PIRATES, home);
  setDiploState(1, 3, 'war');
  столкновенияНаОрбитах();
  expect(star.ownerId).toBe(1);
  // The star belongs to power 1 by now, so its fleet is at home there. The guests of power 2 are
  // at peace with the new owner and leave for their own colony 60 away; pirates are exempt.
  чужиеУходятСОрбит();
  expect(guests.map(({ travel }) => travel?.toId)).toEqual([home.id, home.id]);
  expect([...enemies, ...pirates].every(({ travel }) => travel === null)).toBe(true);
});

test('a power that fell at its last colony fights nowhere else that year', () => {
  const [home, free] = openGalaxy([{ x: 0, owner: 3, pop: 1 }, { x: 900 }]);
  park(3, home);
  park(1, home, 30);
  // These ships are grouped by star before the first battle begins. When their power falls with
  // its colony, they must be dropped from the group, or 30 ships would still fall upon the lonely
  // one.
  park(3, free, 30);
  const lonely = park(2, free);
  for (const seat of [1, 2]) setDiploState(seat, 3, 'war');
  столкновенияНаОрбитах();
  expect(home.ownerId).toBe(1);
  expect(G.ships).toContain(lonely[0]);
});

test('besiegers alone at a colony start no battle', () => {
  const [star] = openGalaxy([{ x: 0, owner: 3 }]);
  // Ships of a single owner are passed over before the war with the colony's owner is even looked
  // at.
  park(1, star, 30);
  setDiploState(1, 3, 'war');
  столкновенияНаОрбитах();
  expect(star.ownerId).toBe(3);
});

test('a homeless fleet leaves for the nearest star it can reach, or stays', () => {
  const [star, near] = openGalaxy([{ x: 0, owner: 3 }, { x: 100 }]);
  const [guest] = park(1, star);
  const [human] = park(0, star);
  чужиеУходятСОрбит();
  expect([guest.travel?.toId, human.travel]).toEqual([near.id, null]);
  // The other star is now out of reach, so no order sends a ship and the new guest stays. The
  // first guest is already under way and no longer counts as idle.
  near.x = 5000;
  const [stuck] = park(2, star);
  чужиеУходятСОрбит();
  expect(stuck.travel).toBeNull();
});

test('a yard mends the most damaged ship first', () => {
  const [star] = openGalaxy([{ x: 0, owner: 0 }]);
  const [half, worst, flying] = park(0, star, 3);
  half.hp = 40;
  worst.hp = 8;
  flying.hp = 1;
  flying.travel = { fromId: star.id, toId: star.id, progress: 0, dist: 9 };
  repairFleets();
  // Without a yard the repair rate is 0 and the hulls stay as they were.
  expect([half.hp, worst.hp]).toEqual([40, 8]);
  star.colony!.buildings = [SPACE_BASE];
  star.colony!.lastInd = 20;
  repairFleets();
  // 44 points at 80 / 91 × 1.5 hit points each.
  expect(worst.hp + half.hp).toBeCloseTo(48 + (44 * 80 * 1.5) / 91);
  // The 44 points give about 58 hit points. The worst ship lacks 72, so it takes them all and
  // rises from 8 to about 66, while the other stays at 40.
  expect(worst.hp).toBeGreaterThan(half.hp);
  repairFleets();
  expect([half.hp, worst.hp, flying.hp]).toEqual([80, 80, 1]);
  // The first year made no ship whole and is no news; the second completes both ships and tells of
  // them in one toast.
  expect(G.toastQueue.map(({ kind }) => kind)).toEqual(['ship']);
});

test('four years in a row reveal what lies under the crust', () => {
  const [star] = openGalaxy([{ x: 0, owner: 1 }]);
  star.colony!.traitKnown = false;
  park(1, star);
  const [scout] = park(0, star);
  for (let year = 0; year < 3; year++) surveyStarsByShips();
  // One year away puts the count back to 0, so the three years before it are lost and four new
  // ones are needed. The ship of power 1 that stays behind is no human seat's and does not keep
  // the count going.
  scout.locationStarId = null;
  surveyStarsByShips();
  scout.locationStarId = star.id;
  for (let year = 0; year < 3; year++) surveyStarsByShips();
  expect(star.traitKnown).toBeFalsy();
  surveyStarsByShips();
  expect([star.traitKnown, star.colony!.traitKnown]).toEqual([true, true]);
});

test('an academy trains the warships of its owner', () => {
  const [star] = openGalaxy([{ x: 0, owner: 0 }]);
  star.colony!.buildings = [ACADEMY];
  const [crew, veteran] = park(0, star, 2);
  veteran.exp = 19.9;
  const [settlers] = park(0, star, 1, SETTLERS);
  const [guest] = park(1, star);
  trainCrewsAtAcademies();
  // A year adds 0.25, but 19.9 stops at 20 instead of reaching 20.15. The settlers belong to the
  // owner and still learn nothing; the guest is left out for its foreign owner.
  expect([crew, veteran, settlers, guest].map(({ exp }) => exp)).toEqual([0.25, 20, 0, 0]);
});
