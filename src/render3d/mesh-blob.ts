/** The decoded content of a model file: an unindexed triangle list, nose toward −X. */
export interface MeshBlob {
  readonly count: number;
  readonly positions: Float32Array<ArrayBuffer>;
  readonly normals: Uint8Array<ArrayBuffer>;
  readonly colours: Uint8Array<ArrayBuffer>;
  readonly glow: Uint8Array<ArrayBuffer>;
}

const HEADER = 8;
const BYTES_PER_VERTEX = 19;

/** Views of the four arrays in place; nothing when the data is shorter than its vertex count promises. */
export function readMeshBlob(bytes: Uint8Array<ArrayBuffer>): MeshBlob | undefined {
  if (bytes.length < HEADER) return undefined;
  const count = new DataView(bytes.buffer).getUint32(0, true);
  if (bytes.length < HEADER + BYTES_PER_VERTEX * count) return undefined;
  const part = (offset: number, length: number) => new Uint8Array(bytes.buffer, HEADER + offset, length);
  return {
    count,
    positions: new Float32Array(bytes.buffer, HEADER, count * 3),
    normals: part(count * 12, count * 3),
    colours: part(count * 15, count * 3),
    glow: part(count * 18, count),
  };
}
