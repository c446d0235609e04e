import { expect, it } from 'vitest';
import { _байтыИзBase64 } from '../../src/render3d/base64';
import { readMeshBlob } from '../../src/render3d/mesh-blob';
import { COMMON_FLEET, FLEET_LIST } from '../../src/render3d/model-list';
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
    const text = String(await asset.make(seedOf(asset.out)));
    const [, name, data] = /(\S+) = '(.*)'/.exec(text)!;
    expect(name).toBe(`globalThis.${row.данные}`);
    const mesh = readMeshBlob(_байтыИзBase64(data!))!;
    expect(mesh.count).toBeLessThanOrEqual(VERTICES.escort);

    const { размах, сопла, кормаX } = measureModel(mesh.positions, mesh.glow, row.крен ?? 0, 0);
    expect(размах * row.масштаб).toBeCloseTo(0.9, 2);
    expect(сопла).toHaveLength(nozzles);
    expect(кормаX).toBeGreaterThan(0.5);

    const across = row.крен ? 1 : 2;
    const sides = mesh.positions.filter((_, i) => i % 3 === across);
    expect(Math.max(...sides)).toBeCloseTo(-Math.min(...sides), 3);
  },
);
