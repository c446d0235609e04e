/** One frame of a star as a flat disc, with the layers that it has on the map: for cards, panels and backgrounds. */
import { hexA } from '../client/colours';
import { SPIN_FRAMES } from '../map/spin-sets';
import { starTint, ТЕМП_ЗВЕЗДЫ } from '../map/star-look';
import { starSpinFrame, ВСТРЕЧНЫЙ_ВЕС, встречныйПоток, долиЖара, долиПерелива } from '../map/star-sprites';
import { clamp, type StarVisual, starSurfaceCode } from '../rules/state';

const CALM_SPIN = 0.05;
/** A fainter layer can't be seen. */
const LEAST_COVER = 0.005;
const LEAST_FRACTION = 0.01;
const FULL_TURN = Math.PI * 2;

/** At a time in seconds. False, and nothing painted, while the star's frames are being made. */
export function нарисоватьДискСветила(
  ctx: CanvasRenderingContext2D,
  v: StarVisual | null | undefined,
  cx: number,
  cy: number,
  r: number,
  t: number,
): boolean {
  if (!v) return false;
  const code = starSurfaceCode(v);
  const position = t * (v.spinSpeed || CALM_SPIN) * ТЕМП_ЗВЕЗДЫ * SPIN_FRAMES + (v.twinklePhase || 0) * 4;
  const frame = Math.floor(position);
  const first = starSpinFrame(code, frame);
  if (!first) return false;
  ctx.save();
  ctx.translate(cx, cy);
  ctx.beginPath();
  ctx.arc(0, 0, r, 0, FULL_TURN);
  ctx.clip();
  paint(ctx, first, r, 1);
  const fraction = position - frame;
  if (fraction > LEAST_FRACTION) paint(ctx, starSpinFrame(code, frame + 1), r, fraction);
  paintCounterFlow(ctx, code, встречныйПоток(v, t), r);
  ctx.globalAlpha = 1;
  ctx.globalCompositeOperation = 'lighter';
  const tint = starTint({ visual: v });
  paintHotZone(ctx, tint, t * 0.11 + (v.twinklePhase || 0), r);
  const size = clamp(((v.radius || 8) - 5) / 11, 0, 1);
  paintCoreGlow(ctx, tint, clamp(0.45 + 0.55 * size, 0.35, 1) * долиЖара(code), r);
  ctx.restore();
  return true;
}

/** Plasma that runs the other way, so that the surface boils instead of only turning. */
function paintCounterFlow(ctx: CanvasRenderingContext2D, code: string, position: number, r: number): void {
  const frame = Math.floor(position);
  const first = starSpinFrame(code, frame);
  if (!first) return;
  const { а1, а2 } = долиПерелива(position - frame, ВСТРЕЧНЫЙ_ВЕС);
  paint(ctx, first, r, а1);
  if (а2 > LEAST_COVER) paint(ctx, starSpinFrame(code, frame + 1), r, а2);
}

function paintHotZone(ctx: CanvasRenderingContext2D, tint: string, angle: number, r: number): void {
  const x = Math.cos(angle) * 0.3 * r;
  const y = Math.sin(0.7 * angle) * 0.26 * r - 0.1 * r;
  const heat = ctx.createRadialGradient(x, y, 0, x, y, 0.85 * r);
  heat.addColorStop(0, 'rgba(255,252,238,0.07)');
  heat.addColorStop(0.5, hexA(tint, 0.03));
  heat.addColorStop(1, hexA(tint, 0));
  ctx.fillStyle = heat;
  ctx.fillRect(-r, -r, 2 * r, 2 * r);
}

function paintCoreGlow(ctx: CanvasRenderingContext2D, tint: string, heat: number, r: number): void {
  const glow = ctx.createRadialGradient(0, 0, 0, 0, 0, 0.92 * r);
  glow.addColorStop(0, `rgba(255,255,255,${0.16 * heat})`);
  glow.addColorStop(0.45, hexA(tint, 0.1 * heat));
  glow.addColorStop(1, hexA(tint, 0));
  ctx.fillStyle = glow;
  ctx.beginPath();
  ctx.arc(0, 0, 0.92 * r, 0, FULL_TURN);
  ctx.fill();
}

function paint(
  ctx: CanvasRenderingContext2D,
  frame: CanvasImageSource | null,
  r: number,
  cover: number,
): void {
  if (!frame) return;
  ctx.globalAlpha = cover;
  ctx.drawImage(frame, -r, -r, 2 * r, 2 * r);
}
