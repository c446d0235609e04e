import { hexA } from '../client/colours';

const LANE_BLUE = '120,150,210';

/** A "#rrggbb" colour with an opacity, for canvases; without a colour the blue of the lanes. Others stay as they are. */
export function hexAlpha(hex: string | null | undefined, a: number): string {
  if (!hex) return `rgba(${LANE_BLUE},${a})`;
  const digits = hex.trim().replace('#', '');
  if (!/^[\da-f]{6}$/i.test(digits)) return hex;
  return hexA(`#${digits}`, a);
}
