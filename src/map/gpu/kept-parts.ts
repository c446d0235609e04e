/** A batch is uploaded in whole blocks of so many floats. */
const BLOCK = 1024;

/** Answers the start of an array that holds so many floats: a new view for every upload would cost memory. */
export function keptParts(data: Float32Array<ArrayBuffer>): (floats: number) => Float32Array<ArrayBuffer> {
  const parts: Float32Array<ArrayBuffer>[] = [];
  return (floats) => {
    const blocks = Math.ceil(floats / BLOCK);
    parts[blocks] ??= data.subarray(0, blocks * BLOCK);
    return parts[blocks];
  };
}
