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

const HEADER = 8;
/** Marks the middle of a flame. */
const CORE_GLOW = 255;

export async function shipMesh(yard: readonly Asset[], row: ModelRow): Promise<ShipMesh> {
  const asset = yard.find(({ out }) => out === row.файл);
  if (!asset) throw new Error(`no shipyard makes ${row.файл}`);
  const text = String(await asset.make(seedOf(row.файл)));
  const bytes = Buffer.from(text.slice(text.indexOf("'") + 1, text.lastIndexOf("'")), 'base64');
  const count = bytes.readUInt32LE(0);
  const deckUp = !row.крен && !row.осьZ;
  const side = row.переворот ? -1 : 1;
  const upright = (x: number, y: number, z: number): V3 => (deckUp ? [x, y, z] : [x, z * side, -y * side]);
  const corners = Array.from({ length: count }, (_, i): V3 => {
    const at = HEADER + 12 * i;
    return upright(bytes.readFloatLE(at), bytes.readFloatLE(at + 4), bytes.readFloatLE(at + 8));
  });
  const radius = Math.max(...corners.map((corner) => Math.hypot(...corner)));
  const scaled = corners.map(([x, y, z]): V3 => [x / radius, y / radius, z / radius]);
  const normal = (i: number): V3 => {
    const at = HEADER + 12 * count + 3 * i;
    return upright(bytes[at] / 127.5 - 1, bytes[at + 1] / 127.5 - 1, bytes[at + 2] / 127.5 - 1);
  };
  const colours = bytes.subarray(HEADER + 15 * count, HEADER + 18 * count);
  const glow = Uint8Array.from(bytes.subarray(HEADER + 18 * count, HEADER + 19 * count));
  return {
    places: Float32Array.from(scaled.flat()),
    normals: Float32Array.from(scaled.flatMap((_, i) => normal(i))),
    colours: Float32Array.from(colours, (value) => (value / 255) ** 2.2),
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
