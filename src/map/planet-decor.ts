/** What makes a disc a world: its night side and the lit rim of its air. */
import { hexA } from '../client/colours';
import type { PlanetKind } from '../rules/content';
import type { Star } from '../rules/state';
import { уровеньУкрашений } from './decor-level';

/** The light's direction where no star stands beside the world: from the upper left. */
export const СВЕТ_В_ПОРТРЕТЕ = -2.25;

const ВОЗДУХ_МИРА: Readonly<Partial<Record<PlanetKind, string>>> = {
  terran: '#9fd8ff',
  ocean: '#8fd0ff',
  jungle: '#a8e6b0',
  tidal: '#9fd8ff',
  toxic: '#c9e08a',
  desert: '#ffcf9a',
  ice: '#cfeaff',
  storm: '#b9c8e8',
  gas: '#ffd9a8',
  gasblue: '#a8c8ff',
  lava: '#ff9a6a',
  ruins: '#bcd0e0',
};
const USUAL_AIR = '#9fd8ff';

/** Smaller discs would not show it. */
const SMALLEST = 6;
const SUNLIT_HALF = 0.62 * Math.PI;

/** The colour of the air of a star's main world; many have none. */
export function цветВоздуха(звезда: Pick<Star, 'visual'> | null | undefined): string | null {
  return ВОЗДУХ_МИРА[звезда?.visual?.kind as PlanetKind] ?? null;
}

/** As much decoration over a disc as the device can afford. */
export function украситьШар(
  ctx: CanvasRenderingContext2D,
  cx: number,
  cy: number,
  r: number,
  кСвету: number,
  цвет?: string | null,
): void {
  const level = уровеньУкрашений();
  if (level < 1 || r < SMALLEST) return;
  теньПланеты(ctx, cx, cy, r, кСвету);
  if (level >= 2) ободокПланеты(ctx, cx, cy, r, кСвету, цвет || USUAL_AIR, 1);
}

/** Light falls off from the point under the sun; the night side is never fully black. */
function теньПланеты(ctx: CanvasRenderingContext2D, px: number, py: number, r: number, кСвету: number): void {
  const x = px + Math.cos(кСвету) * 0.62 * r;
  const y = py + Math.sin(кСвету) * 0.62 * r;
  const shade = ctx.createRadialGradient(x, y, 0.1 * r, x, y, 1.95 * r);
  shade.addColorStop(0, 'rgba(0,0,0,0)');
  shade.addColorStop(0.42, 'rgba(2,4,10,0.05)');
  shade.addColorStop(0.68, 'rgba(2,4,10,0.34)');
  shade.addColorStop(0.86, 'rgba(2,4,10,0.66)');
  shade.addColorStop(1, 'rgba(2,4,10,0.80)');
  ctx.save();
  clipDisc(ctx, px, py, r);
  ctx.fillStyle = shade;
  ctx.fillRect(px - r, py - r, 2 * r, 2 * r);
  ctx.restore();
}

/** The air glows on the sunlit side. */
function ободокПланеты(
  ctx: CanvasRenderingContext2D,
  px: number,
  py: number,
  r: number,
  кСвету: number,
  цвет: string,
  сила: number,
): void {
  const air = ctx.createRadialGradient(px, py, 0.8 * r, px, py, 1.02 * r);
  air.addColorStop(0, hexA(цвет, 0));
  air.addColorStop(0.72, hexA(цвет, 0.1 * сила));
  air.addColorStop(1, hexA(цвет, 0.46 * сила));
  ctx.save();
  clipDisc(ctx, px, py, r);
  ctx.globalCompositeOperation = 'lighter';
  ctx.fillStyle = air;
  ctx.beginPath();
  ctx.arc(px, py, r, кСвету - SUNLIT_HALF, кСвету + SUNLIT_HALF);
  ctx.fill();
  ctx.restore();
}

function clipDisc(ctx: CanvasRenderingContext2D, x: number, y: number, r: number): void {
  ctx.beginPath();
  ctx.arc(x, y, r, 0, 2 * Math.PI);
  ctx.clip();
}
