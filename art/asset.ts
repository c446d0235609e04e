/**
 * What an art program exports. Every file `art/<subject>/<name>.art.ts` is one: it exports
 * `assets`, a list of the files it can make. `build-art.ts` finds it, compiles it with all it
 * imports, and calls `make` in a worker thread when no result of this very program text is cached.
 */
export interface Asset {
  /** Path of the result inside the built game, such as `planets/lava.jpg`. */
  readonly out: string;
  /** A rough share of the work, so that the long ones start first. Absent means 1. */
  readonly weight?: number;
  /** Makes the whole file. The seed follows from `out`, so results are the same on every machine. */
  make(seed: number): Uint8Array | string | Promise<Uint8Array | string>;
  /** Brings the result down to what the game shows of it. Other programs that build on it take it whole. */
  reduce?(made: Uint8Array): Promise<Uint8Array>;
}

/** A small seeded source of numbers in 0..1; art never calls Math.random. */
export function randomFrom(seed: number): () => number {
  let state = seed >>> 0;
  return () => {
    state = (state + 0x6d2b79f5) >>> 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
}

export function seedOf(text: string): number {
  let hash = 2166136261;
  for (const letter of text) hash = Math.imul(hash ^ (letter.codePointAt(0) ?? 0), 16777619);
  return hash >>> 0;
}
