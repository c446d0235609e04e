import type { V3 } from './vector';

const HEADER = 8;
const BYTES_PER_VERTEX = 19;
/** Positions keep this many steps a unit: invisible, and the files pack much smaller. */
const POSITION_STEPS = 1024;

export interface Vertex {
  readonly p: V3;
  readonly n: V3;
  readonly colour: V3;
  readonly glow: number;
}

/** The text of a model file: a statement that leaves the mesh as base64 under the model's data name. */
export function modelFile(dataName: string, vertices: readonly Vertex[]): string {
  const count = vertices.length;
  const bytes = new Uint8Array(HEADER + BYTES_PER_VERTEX * count);
  const view = new DataView(bytes.buffer);
  view.setUint32(0, count, true);
  vertices.forEach(({ p, n, colour, glow }, i) => {
    for (let axis = 0; axis < 3; axis++) {
      const at = 3 * i + axis;
      const position = Math.round(p[axis]! * POSITION_STEPS) / POSITION_STEPS;
      view.setFloat32(HEADER + 4 * at, position, true);
      bytes[HEADER + 12 * count + at] = Math.round(((n[axis]! + 1) / 2) * 255);
      bytes[HEADER + 15 * count + at] = Math.round(Math.min(1, Math.max(0, colour[axis]!)) * 255);
    }
    bytes[HEADER + 18 * count + i] = glow;
  });
  return `globalThis.${dataName} = '${Buffer.from(bytes).toString('base64')}';\n`;
}
