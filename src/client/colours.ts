/** What screens do to colours written as "#rrggbb". */

/** The blue from which a hull's picture is turned to a power's colour, in degrees. */
export const HULL_BASE_HUE = 215;

/** In degrees. What is grey, or no such colour, leaves a hull as it is. */
export function hueOfHex(hex: string): number {
  const [r, g, b] = channels(hex);
  const max = Math.max(r, g, b);
  const spread = max - Math.min(r, g, b);
  if (!spread) return HULL_BASE_HUE;
  const sixths = max === r ? (g - b) / spread : max === g ? (b - r) / spread + 2 : (r - g) / spread + 4;
  return (60 * sixths + 360) % 360;
}

export function hexA(hex: string, a: number): string {
  return `rgba(${channels(hex).join(',')},${a})`;
}

export function channels(hex: string): [r: number, g: number, b: number] {
  return [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16)) as [number, number, number];
}
