import { _байтыИзBase64 } from '../../src/render3d/base64';
import { readMeshBlob } from '../../src/render3d/mesh-blob';
import type { ModelRow } from '../../src/render3d/model-list';
import { type Asset, seedOf } from '../asset';
import { type RayTree, rayTree } from '../ships/kit/occlusion';
import type { V3 } from '../ships/kit/vector';

/** A ship of the game as its shipyard delivers it, for use in pictures: nose at −x, deck up, radius 1. */
export interface ShipMesh {
  /** Three numbers a corner, three corners a triangle. */
  readonly places: Float32Array;
  readonly normals: Float32Array;
  readonly colours: Float32Array;
  /** One number a corner: above 0 it shines by itself. */
  readonly glow: Uint8Array;
  readonly tree: RayTree;
  readonly nozzles: readonly Nozzle[];
}

export interface Nozzle {
  readonly at: V3;
  readonly radius: number;
}

/** Marks the middle of a flame. */
const CORE_GLOW = 255;

export async function shipMesh(yard: readonly Asset[], row: ModelRow): Promise<ShipMesh> {
  const asset = yard.find(({ out }) => out === row.файл);
  if (!asset) throw new Error(`no shipyard makes ${row.файл}`);
  const text = String(await asset.make(seedOf(row.файл)));
  const model = readMeshBlob(_байтыИзBase64(text.slice(text.indexOf("'") + 1, text.lastIndexOf("'"))));
  if (!model) throw new Error(`${row.файл} is cut short`);
  const { count, positions, glow } = model;
  const corner = (values: ArrayLike<number>, i: number): V3 => {
    const [x, y, z] = [values[3 * i], values[3 * i + 1], values[3 * i + 2]];
    return row.крен ? [x, z, -y] : [x, y, z];
  };
  const corners = Array.from({ length: count }, (_, i) => corner(positions, i));
  const radius = Math.max(...corners.map((place) => Math.hypot(...place)));
  const scaled = corners.map(([x, y, z]): V3 => [x / radius, y / radius, z / radius]);
  const normals = Float64Array.from(model.normals, (value) => value / 127.5 - 1);
  return {
    places: Float32Array.from(scaled.flat()),
    normals: Float32Array.from(scaled.flatMap((_, i) => corner(normals, i))),
    colours: Float32Array.from(model.colours, (value) => (value / 255) ** 2.2),
    glow,
    tree: rayTree(scaled),
    nozzles: nozzlesOf(scaled, glow),
  };
}

/** Every flame is a fan of triangles about one bright tip. */
function nozzlesOf(corners: readonly V3[], glow: Uint8Array): Nozzle[] {
  const nozzles = new Map<string, Nozzle>();
  corners.forEach((tip, i) => {
    if (glow[i] !== CORE_GLOW) return;
    const key = tip.map((value) => value.toFixed(3)).join();
    const first = i - (i % 3);
    const wide = [first, first + 1, first + 2].map((other) =>
      Math.hypot(corners[other][1] - tip[1], corners[other][2] - tip[2]),
    );
    nozzles.set(key, { at: tip, radius: Math.max(nozzles.get(key)?.radius ?? 0, ...wide) });
  });
  return [...nozzles.values()];
}
