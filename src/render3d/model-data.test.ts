/*
 * Pins down how model data is decoded, measured and turned, and which handle the registry gives
 * for a race, hull key and pirate or swarm flags. The geometry cases feed small hand-made inputs
 * straight to the functions. The registry cases look only at names, passports and handle identity,
 * which are known before a model file is loaded.
 */
import { expect, it } from 'vitest';
import { _байтыИзBase64 } from './base64';
import { readMeshBlob } from './mesh-blob';
import { noseDirection, корабльМатрица } from './model-matrix';
import { flamePlaces, measureModel } from './nozzles';
import { ФЛОТЫ_РАС, модельГрузовика, модельКорабля, модельКорпуса, модельСтанции } from './registry';

// Both base64 alphabets must work, even mixed in one text, with or without padding. The fifth
// character of the last text carries only six bits, so it adds no byte.
it.each([
  ['+/8AAQ==', [251, 255, 0, 1]],
  ['-_8AAQ', [251, 255, 0, 1]],
  ['+_8A', [251, 255, 0]],
  ['+/8AA', [251, 255, 0]],
])('decodes %s', (text, bytes) => {
  expect([..._байтыИзBase64(text)]).toEqual(bytes);
});

// Three vertices need 8 + 19 * 3 = 65 bytes, exactly what is there; four would need 84. Byte 0 is
// the low byte of the little-endian count.
it('refuses a mesh shorter than its vertex count promises', () => {
  const bytes = new Uint8Array(8 + 19 * 3);
  bytes[0] = 3;
  expect(readMeshBlob(bytes)?.count).toBe(3);
  bytes[0] = 4;
  expect(readMeshBlob(bytes)).toBeUndefined();
});

// Tilt flattens the vertical part by its sine: at 45° with tilt 0.42 the angle is 180 −
// atan(0.408) ≈ 157.8.
it.each([
  ['ahead', 0, 1.25, 180],
  ['down', Math.PI / 2, 1.25, 90],
  ['aslant', Math.PI / 4, 1.25, 136.5],
  ['aslant and flat', Math.PI / 4, 0.42, 157.8],
])('points the nose %s', (_, turn, tilt, degrees) => {
  expect(noseDirection(корабльМатрица(turn, 1, tilt))).toBeCloseTo(degrees, 1);
  // Roll turns the hull about its nose axis, so it must not move the nose.
  expect(noseDirection(корабльМатрица(turn, 1, tilt, false, false, -1.5))).toBeCloseTo(degrees, 1);
});

it('finds the nozzles at the stern, the biggest first, and no lit windows', () => {
  const ring = (x: number, z: number, points: number, glow: number) =>
    Array.from({ length: points }, (_, i) => ({ p: [x, 0.1 * Math.sin(i), z + 0.1 * Math.cos(i)], glow }));
  const vertices = [
    { p: [-5, 0, 0], glow: 0 },
    ...ring(5, 2, 6, 200),
    ...ring(5, 0, 9, 60),
    ...ring(5, -2, 3, 200),
    ...ring(5, 1, 9, 59),
    ...ring(0, 3, 9, 255),
  ];
  const { сопла, кормаX, размах } = measureModel(
    Float32Array.from(vertices.flatMap(({ p }) => p)),
    Uint8Array.from(vertices.map(({ glow }) => glow)),
    0,
    0,
  );
  // Positions count from the middle of the model, here near z = 0.5, so the rings at 0 and 2 come
  // out as −0.5 and 1.5.
  expect(сопла.map(({ z }) => Math.round(z * размах * 2) / 2)).toEqual([-0.5, 1.5]);
  expect(кормаX * размах).toBeCloseTo(5);
});

it('gives a model that shows no nozzles a flame in the middle of its stern', () => {
  const model = модельКорпуса('terran', 1)!;
  expect(model.сопла()).toEqual([]);
  expect(flamePlaces(model)).toEqual([{ y: 0, z: 0 }]);
});

// The swarm flag matters only together with the pirate flag, and hull 1 still gives the pirate
// ship when both are set.
it.each([
  ['рой-поглотитель', null, 7, true, true],
  ['дредноут', null, 7, true, false],
  ['пират-мститель', null, 1, true, true],
  ['фрегат', null, 1, false, true],
  ['пират-мародёр', 'zevran', 2, true, false],
  ['зев-колонизатор', 'zevran', 5, false, false],
  ['колонизатор', 'terran', 5, false, false],
])('gives %s', (name, race, hull, isPirate, isSwarm) => {
  expect(модельКорабля(race, hull, isPirate, isSwarm)?.состояние().имя).toBe(name);
});

it('falls back to the common fleet for any race, but knows no tenth hull', () => {
  expect(модельКорпуса('zevran', 9)).toBeNull();
  expect(модельКорабля(null, undefined)).toBeNull();
  expect(модельСтанции('constructor')).toBe(модельСтанции());
  expect(модельГрузовика('vex')).toBe(ФЛОТЫ_РАС.vex?.грузовик);
  expect(модельСтанции('aquarid').паспорт()).toMatchObject({
    имя: 'АКВ_СТАНЦИЯ',
    осьZ: true,
    переворот: true,
  });
});
