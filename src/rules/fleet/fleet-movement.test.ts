/*
 * Checks flights from the order to the landing: sendFleet decides who may go and at what common
 * speed, and processFleetMovement then carries the ships on one year per call. The expected
 * numbers follow from a frigate's speed of 9 and a settler's of 8 on stars placed along a line.
 * Several tests give a second order to ships already in flight, which starts them over from the
 * star they left.
 */
import { expect, test } from 'vitest';
import { G } from '../state';
import { processFleetMovement } from './fleet-movement';
import { sendFleet, естьТрасса } from './fleet-orders';
import { idsOf, openGalaxy, park, SETTLERS } from './galaxy.fixture';
import { defaultBlueprints } from './starting-designs';
import { срокПрибытия } from './travel-reach';

/**
 * Building ids, put straight into a colony's list to switch on their effects.
 */
const STAR_GATES = 24;
const RETARDER = 25;

test('a group flies at the speed of its slowest ship', () => {
  const [home, , target] = openGalaxy([{ x: 0, owner: 0 }, { x: 50 }, { x: 100 }]);
  const ships = [...park(0, home, 2), ...park(0, home, 1, SETTLERS)];
  expect(sendFleet(idsOf(ships), target.id)).toEqual({ sent: ships, rejected: [] });
  expect(ships.map(({ travel }) => travel?.effSpeed)).toEqual([8, 8, 8]);
  expect(ships.every(({ locationStarId }) => locationStarId === null)).toBe(true);
});

test('distance limits a jump, a lane does not', () => {
  const [home, near, far] = openGalaxy([{ x: 0, owner: 0 }, { x: 162 }, { x: 300 }]);
  const [ship] = park(0, home);
  expect(sendFleet([ship.id], far.id)).toEqual({ sent: [], rejected: [ship] });
  // An order to the star where the ship stands, or to an unknown star, neither sends nor rejects
  // it.
  expect(sendFleet([ship.id], home.id)).toEqual({ sent: [], rejected: [] });
  expect(sendFleet(['nobody', ship.id], 'nowhere')).toEqual({ sent: [], rejected: [] });
  expect(sendFleet([ship.id], near.id).sent).toEqual([ship]);
  // The lane lookup is rebuilt only when the links array itself is replaced, so lanes are assigned
  // as a new array, not pushed.
  G.galaxy.links = [{ a: far.id, b: home.id }];
  expect(естьТрасса(home.id, far.id)).toBe(true);
  // Some way already covered shows that the new order resets progress to 0 and measures 300 from
  // home.
  ship.travel!.progress = 50;
  expect(sendFleet([ship.id], far.id).sent).toEqual([ship]);
  expect(ship.travel).toMatchObject({ fromId: home.id, progress: 0, dist: 300 });
});

test('a first colony ship needs thirty years to a neighbour 240 away, and reaches 360', () => {
  const [home, near, edge, beyond] = openGalaxy([{ x: 0, owner: 0 }, { x: 240 }, { x: 360 }, { x: 361 }]);
  const design = defaultBlueprints('terran').find(({ colonizer }) => colonizer)!;
  const [settlers] = park(0, home, 1, design);
  expect(sendFleet([settlers.id], beyond.id).rejected).toEqual([settlers]);
  expect(sendFleet([settlers.id], edge.id).sent).toEqual([settlers]);
  sendFleet([settlers.id], near.id);
  expect(срокПрибытия(settlers)).toBe(30);
  // At speed 8 the ship has covered 232 of 240 after 29 years, so only the thirtieth brings it in.
  for (let year = 1; year < 30; year++) expect(processFleetMovement()).toEqual({});
  expect(processFleetMovement()).toEqual({ [near.id]: [settlers] });
});

test('star gates speed up an order whose first ship leaves from them', () => {
  const [gates, other, target] = openGalaxy([{ x: 0, owner: 0 }, { x: 20, owner: 0 }, { x: 60 }]);
  gates.colony!.buildings = [STAR_GATES];
  const [boosted] = park(0, gates);
  const [plain] = park(0, other);
  sendFleet(idsOf([boosted, plain]), target.id);
  expect(plain.travel?.effSpeed).toBe(13.5);
  // Both ships are in flight now, where gateBoost gives 0, so the new order falls back from 9 *
  // 1.5 = 13.5 to 9.
  sendFleet(idsOf([plain, boosted]), target.id);
  expect(boosted.travel?.effSpeed).toBe(9);
});

test('ships land when the way is covered; slowing works and nebulae hold them back', () => {
  const [home, target] = openGalaxy([
    { x: 0, owner: 0 },
    { x: 20, owner: 1 },
  ]);
  const ships = park(0, home, 2);
  sendFleet(idsOf(ships), target.id);
  expect(processFleetMovement()).toEqual({});
  expect(ships[0].travel).toMatchObject({ progress: 9, шагГода: 9 });
  processFleetMovement();
  // The way of 20 is covered in the third year, as 9 and 18 fall short; the surplus is dropped on
  // landing.
  expect(processFleetMovement()).toEqual({ [target.id]: ships });
  expect(ships[0]).toMatchObject({ travel: null, locationStarId: target.id });

  // The works slow any foreign ship without a war: 9 * 0.5 = 4.5.
  target.colony!.buildings = [RETARDER];
  const [slowed] = park(0, home);
  sendFleet([slowed.id], target.id);
  processFleetMovement();
  expect(slowed.travel!.progress).toBe(4.5);
  G.galaxy.zones = [
    {
      id: 'z',
      kind: 'nebula',
      x: 0,
      y: 1000,
      r: 100,
      seed: 0,
      hue: 'teal',
      blobs: [{ dx: 0, dy: 0, r: 100 }],
    },
  ];
  processFleetMovement();
  // The ship begins this year inside the nebula, and both factors multiply: 9 * 0.5 * 0.6 = 2.7.
  expect(slowed.travel!.шагГода).toBeCloseTo(2.7);
});
