/*
 * Checks the arithmetic behind the 3D map: projecting points and finding them again, star heights,
 * rocks, ship matrices and the batch of flat shapes. _к3КамераПо sets a camera that the other
 * camera functions read without being handed it, so each camera test places its own first. Heights
 * and rocks are held to fixed numbers, so they can't drift unnoticed. The batch lives in the
 * shared _к3, and its test empties it before and after.
 */
import { expect, it, test } from 'vitest';
import type { GameState } from '../../rules/state';
import { setG } from '../../rules/state';
import { mapRocks } from './dust-and-rocks';
import { addQuad, setCorner } from './flat-batch';
import { _к3 } from './map-gpu-state';
import type { MapMesh } from './map-records';
import { _к3КамераПо, _к3Плоскость, _к3РадиусНаЭкране, _к3Экран } from './scene-camera';
import { _к3МатрицаКорабля } from './ship-meshes';
import { _к3Высота } from './star-heights';

const WIDE = 1000;
const HIGH = 800;

it('shows as much of the galaxy as a flat map would, and finds the place under a point of the screen', () => {
  const camera = _к3КамераПо(700, 300, 1, 0, 0, WIDE, HIGH);
  expect(camera.D).toBeCloseTo(1099, 0);
  // At zoom 1 a unit is a pixel: 400 units up the map from the middle is the top edge.
  expect(_к3Экран(700, 0, 300 - HIGH / 2)!.y).toBeCloseTo(0, 2);
  expect(_к3Экран(700 + WIDE / 2, 0, 300)!.x).toBeCloseTo(WIDE, 2);

  _к3КамераПо(700, 300, 1.7, 1.2, 2.4, WIDE, HIGH);
  for (const [x, y] of [
    [650, 420],
    [800, 250],
    [705, 180],
  ]) {
    const shown = _к3Экран(x, 0, y)!;
    const found = _к3Плоскость(shown.x, shown.y)!;
    expect(Math.hypot(found.x - x, found.y - y)).toBeLessThan(0.01);
  }
});

it('measures a raised star at its own height', () => {
  _к3КамераПо(0, 0, 2, 0.8, 0.5, WIDE, HIGH);
  // Ten units at zoom 2 show as about 20 pixels; a raised star is nearer the camera and looks
  // larger.
  const radius = (height: number) => _к3РадиусНаЭкране(0, 0, 10, _к3Экран(0, height, 0), height);
  expect(radius(0)).toBeCloseTo(20, 0);
  expect(radius(60)).toBeGreaterThan(radius(0));
  expect(radius(60)).toBeLessThan(1.3 * radius(0));
});

test.each([
  ['star_0', 'ВЕГА', 20.8594],
  ['star_0', '', -14.6717],
  ['star_3', 'VEGA', -8.628],
])('%s named %s stands at %f', (id, name, height) => {
  expect(_к3Высота({ id, name })).toBeCloseTo(height, 4);
});

it('sends the same rocks through every galaxy of a size', () => {
  setG({ galaxy: { w: 1500, h: 1200 } } as GameState);
  const [first] = mapRocks();
  const known = { ang: 3.7977, speed: 17.402, size: 6.6992, spin: -0.2184, phase: 2971.67, lane: 0.944 };
  for (const [key, value] of Object.entries(known)) {
    // A ratio, because the values run from 0.2 to 2971: each may be off by 0.05% of itself.
    expect(first[key as keyof typeof known] / value).toBeCloseTo(1, 3);
  }
  expect(mapRocks()).toHaveLength(9);
});

const plainShip = { масштаб: 1, крен: 0, осьZ: false, доворот: 0, переворот: false };
/**
 * Models point their bow along -X; at heading 0 the half turn in the matrix brings it to +X.
 */
const NOSE = [-1, 0, 0];
const TOP = [0, 1, 0];
const MAST = [0, 0, 1];

test.each([
  { name: 'flies along +x', of: NOSE, heading: 0, points: [1, 0, 0] },
  { name: 'flies along the map’s y', of: NOSE, heading: Math.PI / 2, points: [0, 0, 1] },
  { name: 'raises its nose', of: NOSE, heading: 0, pitch: 0.5, points: [Math.cos(0.5), Math.sin(0.5), 0] },
  {
    name: 'banks to the right',
    of: TOP,
    heading: 0,
    bank: 0.45,
    points: [0, Math.cos(0.45), Math.sin(0.45)],
  },
  { name: 'stands on its Z axis as a base', of: MAST, heading: 1, ship: { осьZ: true }, points: [0, 1, 0] },
  {
    name: 'hangs head down as a turned base',
    of: MAST,
    heading: 1,
    ship: { осьZ: true, переворот: true, крен: 2 },
    points: [0, -1, 0],
  },
])('a model $name', ({ of, heading, points, pitch = 0, bank = 0, ship = {} }) => {
  const mesh = { п: { ...plainShip, ...ship }, центр: [3, 4, 5] } as unknown as MapMesh;
  const { м, р } = _к3МатрицаКорабля(mesh, 70, 80, 90, heading, bank, 2, pitch);
  // The rotation is stored by columns, so one row's numbers lie three apart.
  const turned = [0, 1, 2].map((row) => р[row] * of[0] + р[3 + row] * of[1] + р[6 + row] * of[2]);
  turned.forEach((value, axis) => {
    expect(value).toBeCloseTo(points[axis], 5);
  });
  const centre = [0, 1, 2].map((row) => м[row] * 3 + м[4 + row] * 4 + м[8 + row] * 5 + м[12 + row]);
  expect(centre.map(Math.round)).toEqual([70, 80, 90]);
});

it('keeps the batch of flat shapes when it grows', () => {
  _к3.дл = 0;
  // 1560 quads of 42 numbers take 65,520; the last one crosses 65,536 and forces the growth. Each
  // quad's first number is its index, which shows whether old quads survived.
  for (let quad = 0; quad < 1561; quad++) {
    setCorner(0, quad, 0, 0, 1);
    addQuad([1, 1, 1]);
  }
  expect(_к3.буф).toHaveLength(131_072);
  expect([_к3.буф[0], _к3.буф[42 * 1559], _к3.буф[42 * 1560], _к3.дл]).toEqual([0, 1559, 1560, 42 * 1561]);
  _к3.дл = 0;
});
