/*
 * Guards the fleets in two ways. The first test builds three ships from their art modules and
 * checks size, vertex count, symmetry and nozzles; the second reads the finished files under
 * assets/, which must exist already, and looks only for nozzles. Both hand the generated text to
 * measured, which decodes the mesh.
 */
import { readFileSync } from 'node:fs';
import { gunzipSync } from 'node:zlib';
import { expect, it } from 'vitest';
import { _байтыИзBase64 } from '../../src/render3d/base64';
import { readMeshBlob } from '../../src/render3d/mesh-blob';
import { COMMON_FLEET, FLEET_LIST, type ModelRow, SPECIAL_MODELS } from '../../src/render3d/model-list';
import { measureModel } from '../../src/render3d/nozzles';
import { seedOf } from '../asset';
import { assets as aquarids } from './aquarid.art';
import { assets as commons } from './common.art';
import { VERTICES } from './kit/yard';
import { assets as vex } from './vex.art';

it.each([
  ['two pods', commons, COMMON_FLEET.корпуса[0]!, 2],
  ['a grown body', aquarids, FLEET_LIST.aquarid.корпуса[8]!, 1],
  ['a deck toward +Y', vex, FLEET_LIST.vex.корпуса[0]!, 2],
])(
  'builds a ship with %s to its registered size, symmetric, nozzles astern',
  async (_, assets, row, nozzles) => {
    const asset = assets.find(({ out }) => out === row.файл)!;
    const { mesh, размах, сопла, кормаX } = measured(row, String(await asset.make(seedOf(asset.out))));
    expect(mesh.count).toBeLessThanOrEqual(VERTICES.escort);
    expect(размах * row.масштаб).toBeCloseTo(0.9, 2);
    expect(сопла).toHaveLength(nozzles);
    expect(кормаX).toBeGreaterThan(0.5);

    // With a roll set, the ship's width lies along y instead of z. Positions are flat x, y, z
    // triples, so i % 3 selects that one coordinate.
    const across = row.крен ? 1 : 2;
    const sides = mesh.positions.filter((_, i) => i % 3 === across);
    expect(Math.max(...sides)).toBeCloseTo(-Math.min(...sides), 3);
  },
);

it('gives every finished ship nozzles, where its flames will stand', () => {
  const { гнездо: _nest, оборона: _satellite, ...ships } = SPECIAL_MODELS;
  const fleets = [COMMON_FLEET, ...Object.values(FLEET_LIST)];
  const rows = [
    ...fleets.flatMap(({ корпуса, грузовик }) => [...корпуса, грузовик]),
    ...Object.values(ships),
  ];
  const finished = (row: ModelRow) => String(gunzipSync(readFileSync(`assets/${row.файл}.gz`)));
  // Collects the failures instead of stopping at the first, so the report names each ship without
  // nozzles.
  const without = rows.filter((row) => !measured(row, finished(row)).сопла.length);
  expect(without.map(({ имя }) => имя)).toEqual([]);
});

function measured(row: ModelRow, text: string) {
  // The text is a script assigning a quoted string to a global. The name is checked too, since the
  // row refers to the data by it.
  const [, name, data] = /(\S+) = '(.*)'/.exec(text)!;
  expect(name).toBe(`globalThis.${row.данные}`);
  const mesh = readMeshBlob(_байтыИзBase64(data!))!;
  return { mesh, ...measureModel(mesh.positions, mesh.glow, row.крен ?? 0, 0) };
}
