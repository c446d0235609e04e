/** What screens do to colours written as "#rrggbb". */

/** In degrees: the blue in which hulls are drawn. A power's colour turns them away from it. */
export const HULL_BASE_HUE = 215;

/** Hulls drawn in another colour: the raider is orange. */
const ОТТЕНОК_КОРПУСА: Readonly<Record<number, number>> = { 6: 15 };

export function spriteBaseHue(hullId: number): number {
  return ОТТЕНОК_КОРПУСА[hullId] ?? HULL_BASE_HUE;
}

/** The hue in degrees; greys and unreadable colours have that of the hulls, so that they turn nothing. */
export function hueOfHex(hex: string): number {
  const digits = /^#?([\da-f]{6})$/i.exec(hex)?.[1];
  if (!digits) return HULL_BASE_HUE;
  const [r, g, b] = channels(`#${digits}`).map((value) => value / 255);
  const max = Math.max(r, g, b);
  const range = max - Math.min(r, g, b);
  if (!range) return HULL_BASE_HUE;
  const sixths = max === r ? ((g - b) / range) % 6 : max === g ? (b - r) / range + 2 : (r - g) / range + 4;
  return sixths < 0 ? sixths * 60 + 360 : sixths * 60;
}

export function hexA(hex: string, a: number): string {
  return `rgba(${channels(hex).join(',')},${a})`;
}

export function channels(hex: string): [r: number, g: number, b: number] {
  return [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16)) as [number, number, number];
}
