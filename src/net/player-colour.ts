const USUAL = '#8fa4c8';

/** A colour from another player goes into a style, where only a plain colour is harmless. */
export function playerColour(...wished: readonly (string | null | undefined)[]): string {
  return wished.find((colour) => colour && /^#[\da-f]{6}$/i.test(colour)) ?? USUAL;
}
