/*
 * Checks what happens when hostile fleets meet on one route: where they fight, who stays, who sets
 * out again, and when those already at their target count as arrived. The helpers open a galaxy of
 * two stars 100 apart, send fleets towards each other and then overwrite their progress, so a
 * meeting needs no years of flight before it. The results are read from the shared state G and
 * from the ship objects, which the rules change in place.
 */
import { expect, test } from 'vitest';
import { tИмя } from '../../lang';
import { G, type Star } from '../state';
import { resolveArrivals } from './arrivals';
import { setDiploState } from './diplomacy';
import { processFleetMovement } from './fleet-movement';
import { sendFleet } from './fleet-orders';
import type { Ship } from './fleet-records';
import { idsOf, openGalaxy, PIRATES, park, SETTLERS } from './galaxy.fixture';
import { встречныеБои } from './head-on-interception';

/** Two fleets on the way to each other's star, 100 apart, having covered so much. */
function oncoming(there: { owner: number; count: number; progress: number }, back: typeof there) {
  const stars = openGalaxy([{ x: 0 }, { x: 100 }]);
  const groups = [there, back].map(({ owner, count, progress }, i) => {
    const ships = park(owner, stars[i], count);
    sendFleet(idsOf(ships), stars[1 - i].id);
    // The order to fly has to come first, since it gives the ship the travel record whose progress
    // is set here.
    for (const ship of ships) ship.travel!.progress = progress;
    return ships;
  });
  return { stars, groups };
}

/**
 * The arrays made by the helpers still hold ships lost in battle; only G.ships tells who is left.
 */
const alive = (ships: readonly Ship[]) => ships.filter((ship) => G.ships.includes(ship));

test('enemies meet half-way: those who came farther stay, the others start again', () => {
  // 60 + 45 = 105 covers the route of 100, so the fleets have met. 60 is the longer way, which
  // puts the fight at the second star, the target of owner 1.
  const { stars, groups } = oncoming(
    { owner: 1, count: 6, progress: 60 },
    { owner: 2, count: 6, progress: 45 },
  );
  setDiploState(1, 2, 'war');
  встречныеБои();
  const [there, back] = groups.map(alive);
  expect(there.length + back.length).toBeLessThan(12);
  for (const ship of there) expect(ship).toMatchObject({ travel: null, locationStarId: stars[1].id });
  for (const ship of back) {
    expect(ship.travel).toMatchObject({ fromId: stars[1].id, toId: stars[0].id, progress: 0, dist: 100 });
  }
  expect(G.__встречныйБой).toBe(false);
});

// 60 + 39 = 99 falls one short of the route, while 60 + 45 would be enough but for the peace. A
// fight would have left one side without a travel record and put the other back to progress 0.
test.each([
  ['still apart', 39, true],
  ['at peace', 45, false],
])('fleets %s pass on', (_, progress, isWar) => {
  const { groups } = oncoming({ owner: 1, count: 1, progress: 60 }, { owner: 2, count: 1, progress });
  if (isWar) setDiploState(1, 2, 'war');
  встречныеБои();
  expect(groups.flat().every(({ travel }) => travel!.progress > 0)).toBe(true);
});

test.each([
  [9, 1],
  [1, 9],
])('a meeting between the stars is told as won in the void: %i against %i', (own, others) => {
  oncoming({ owner: 0, count: own, progress: 60 }, { owner: PIRATES, count: others, progress: 45 });
  встречныеБои();
  const [{ resultText, destroyedAtt, destroyedDef }] = G.battleReports;
  const [winner, loser] = own > others ? [0, PIRATES] : [PIRATES, 0];
  // The text names the winner first, but the report counts by side: in both rows destroyedDef
  // holds the losses of seat 0 and destroyedAtt those of the pirates.
  const lost = own > others ? [destroyedDef, destroyedAtt] : [destroyedAtt, destroyedDef];
  const [first, second] = [winner, loser].map((seat, i) => `${tИмя(G.players[seat].name)} — ${lost[i]}`);
  expect(resultText).toContain('в пустоте');
  expect(resultText).toContain(`(потери: ${first}, ${second})`);
});

test('pirates always fight, and companions at peace with everybody only lose time', () => {
  const { stars, groups } = oncoming(
    { owner: 1, count: 1, progress: 50 },
    { owner: PIRATES, count: 9, progress: 50 },
  );
  // The companion takes the same route and so joins the same group. The farthest ship of a group
  // decides, so 50 + 50 still makes up the 100.
  const [companion] = park(1, stars[0]);
  sendFleet([companion.id], stars[1].id);
  встречныеБои();
  expect(alive(groups[0])).toEqual([]);
  for (const pirate of alive(groups[1]))
    expect(pirate.travel).toMatchObject({ toId: stars[0].id, progress: 0 });
});

/** Nine warships and a colony ship that have met a pirate on their way to the star, having covered so much of 100. */
function fightTheirWay(place: Partial<Star>, progress = 60) {
  const stars = openGalaxy([{ x: 0 }, { x: 100, owner: place.ownerId ?? undefined }]);
  Object.assign(stars[1], place);
  const convoy = [...park(0, stars[0], 9), ...park(0, stars[0], 1, SETTLERS)];
  const enemies = park(PIRATES, stars[1]);
  sendFleet(idsOf(convoy), stars[1].id);
  sendFleet(idsOf(enemies), stars[0].id);
  for (const ship of convoy) ship.travel!.progress = progress;
  // Both ways add up to 101, just enough to meet. At 60 against 41 the fight is at the target
  // star; at 40 against 61 it is at the home star, and the convoy starts again from there.
  for (const ship of enemies) ship.travel!.progress = 101 - progress;
  встречныеБои();
  return { home: stars[0], star: stars[1], convoy };
}

const liveYear = () => resolveArrivals(processFleetMovement());

test.each([
  ['their free target', 60, null, 1],
  ['a star they only pass', 40, null, 0],
  ['a colony', 60, 0, 0],
])('settlers who fought their way to %s are told of it if they can settle', (_, progress, ownerId, told) => {
  fightTheirWay({ ownerId }, progress);
  for (let year = 0; year < 3; year++) liveYear();
  expect(G.toastQueue.filter(({ kind }) => kind === 'colony')).toHaveLength(told);
});

test('who fought their way to a star arrive there a year later, unless they have left', () => {
  const { star } = fightTheirWay({ artefact: 0, ownerId: 1 });
  setDiploState(0, 1, 'war');
  // The convoy already stands at the star after the fight, yet it takes nothing before the next
  // year's arrivals are resolved.
  expect(star).toMatchObject({ artefactClaimedBy: null, ownerId: 1 });
  liveYear();
  expect(star).toMatchObject({ artefactClaimedBy: 0, ownerId: 0 });

  const { home, star: passed, convoy } = fightTheirWay({ artefact: 0 });
  // Leaving must end the pending arrival. Otherwise the ships, once ordered back, could count as
  // arrived at a star they are still flying to.
  sendFleet(idsOf(alive(convoy)), home.id);
  liveYear();
  sendFleet(idsOf(alive(convoy)), passed.id);
  expect(passed.artefactClaimedBy).toBeNull();
  expect(processFleetMovement()).toEqual({});
});
