const LANE_BLUE = '120,150,210';

/** A "#rrggbb" colour with an opacity, for canvases; without a colour the blue of the lanes. Others stay as they are. */
export function hexAlpha(hex: string | null | undefined, a: number): string {
  if (!hex) return `rgba(${LANE_BLUE},${a})`;
  const digits = hex.trim().replace('#', '');
  if (!/^[\da-f]{6}$/i.test(digits)) return hex;
  const value = Number.parseInt(digits, 16);
  return `rgba(${value >> 16},${(value >> 8) & 255},${value & 255},${a})`;
}
