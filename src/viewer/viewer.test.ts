import { expect, it } from 'vitest';
import { pinchStep, readPinch } from '../client/pinch';
import type { Ship } from '../rules/fleet';
import { _фв3, _фв3Направление, fleetOrbit, shiftFleetCamera, turnFleetCamera } from './fleet-camera';
import { zoomFleet } from './fleet-input';
import { fleetView, корабльПоТочкеФлота } from './fleet-state';
import { formFleet, подобратьЗум, строй } from './formation';
import { outlineShare } from './zoom-fit';

const fleet = (...hulls: readonly number[]) =>
  hulls.map((hullId) => ({ stats: { hp: hullId }, blueprintSnapshot: { hullId } })) as unknown as Ship[];
const places = (count: number, perRow = 10) =>
  строй(fleet(...Array(count).fill(0)), perRow).map(({ x, y }) => [x, Math.round(y * 10) / 10]);

it('lines a fleet up as a wedge, and a large one in rows', () => {
  expect(places(1)).toEqual([[0, 0]]);
  expect(places(4)).toEqual([
    [0, -155.8],
    [-95, 0],
    [95, 0],
    [-190, 155.8],
  ]);
  expect(places(12).slice(-2)).toEqual([
    [-380, 311.6],
    [-190, 311.6],
  ]);
  expect(places(13).slice(-3)).toEqual([-190, 0, 190].map((x) => [x, 80.8]));
  expect(places(13, 5).map(([, y]) => y)).toEqual([
    ...Array(5).fill(-161.5),
    ...Array(5).fill(0),
    ...Array(3).fill(161.5),
  ]);
});

it('puts the strongest in front, and keeps equals in their order', () => {
  expect(formFleet(fleet(1, 3, 1, 7), 10).map(({ номер }) => номер)).toEqual([3, 1, 0, 2]);
});

it.each([
  [3, 400, 800, 0.8],
  [3, 2000, 2000, 1.35],
  [120, 360, 780, 0.22],
])('shows the whole of %d ships on %d × %d pixels', (count, width, height, zoom) => {
  expect(подобратьЗум(count, width, height)).toBeCloseTo(zoom, 5);
});

it('takes the upper of two ships under a finger', () => {
  const places = [
    { номер: 4, x: 100, y: 100, радиус: 30 },
    { номер: 2, x: 130, y: 100, радиус: 30 },
  ];
  expect([80, 115, 150, 200].map((x) => корабльПоТочкеФлота(x, 100, places))).toEqual([4, 2, 2, -1]);
});

it('zooms about the pointer', () => {
  const under = () => 60 / fleetView.флотЗум - fleetView.флотСдвигX;
  const before = under();
  zoomFleet(1.11, { x: 60, y: 0 });
  expect(under()).toBeCloseTo(before, 9);
  zoomFleet(100);
  expect(fleetView.флотЗум).toBe(3);
});

it('reads two fingers, also where their angle jumps', () => {
  const at = (degrees: number, length: number) => {
    const [x, y] = [
      Math.cos((degrees * Math.PI) / 180) * length,
      Math.sin((degrees * Math.PI) / 180) * length,
    ];
    return readPinch([
      { x: -x, y: -y },
      { x, y },
    ]);
  };
  const { zoom, turn } = pinchStep(at(175, 50), at(-175, 75));
  expect(zoom).toBeCloseTo(1.5);
  expect(turn).toBeCloseTo(Math.PI / 18);
});

it('looks at a parked fleet with its star behind, and along the lane of a flying one', () => {
  const star = { x: 10, y: 0 };
  const place = { x: 100, y: 0, h: 0, курс: 0, звезда: star, вторая: null, вПути: false } as never;
  expect(_фв3Направление(place)).toBeCloseTo(Math.PI / 2);
  const eye = _фв3Направление({ ...(place as object), вПути: true } as never);
  expect(Math.sin(eye)).toBeLessThan(-0.7);
  expect([12, 9].map(fleetOrbit)).toEqual([168, expect.closeTo(134.4)]);
});

it('moves the galaxy with the finger however the view is turned, and never loses the fleet', () => {
  Object.assign(_фв3, { пси: Math.PI / 2, тета: 0.18, цель: [0, 0, 0], сдвиг: [0, 0] });
  shiftFleetCamera({ x: 10, y: 0 }, 2);
  // At this yaw the right of the screen is toward smaller z.
  expect(_фв3.цель.map((value) => Math.round(value) + 0)).toEqual([0, 0, 5]);
  shiftFleetCamera({ x: 1e5, y: 0 }, 2);
  expect(_фв3.цель[2]).toBeCloseTo(160);
  turnFleetCamera(0, -10);
  expect(_фв3.тета).toBe(1.45);
});

it('measures how much of a picture a model takes', () => {
  const side = 10;
  const pixels = new Uint8ClampedArray(4 * side * side);
  expect(outlineShare(pixels, side)).toBe(0);
  for (const [x, y, alpha] of [
    [2, 3, 255],
    [8, 5, 25],
    [9, 9, 24],
  ])
    pixels[4 * (y * side + x) + 3] = alpha;
  expect(outlineShare(pixels, side)).toBeCloseTo(0.7);
});
