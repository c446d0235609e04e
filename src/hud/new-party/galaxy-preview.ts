/** Draws the very galaxy that a seed gives, before the party exists. */

import { translatedText } from '../../client/translated-text';
import { whenResized } from '../../client/when-resized';
import { makeGalaxy, PLAYER_COLORS, type UnsettledGalaxy } from '../../rules/party';
import type { Point } from '../../rules/state';
import { hashStr, mulberry32, SIZE_CFG, type SizeKey, withRandom } from '../../rules/state';

export interface PreviewOptions {
  readonly size: string;
  readonly seed: number;
  /** The player included. */
  readonly держав: number;
}

export interface PreviewCounts {
  readonly звёзд: number;
  /** Relics outside the capitals, with those that the picture keeps hidden in nebulae. */
  readonly реликвий: number;
}

interface PreviewPoint extends Point {
  readonly r: number;
  readonly relic: boolean;
  /** The seat whose capital it is, or −1. */
  readonly capital: number;
}

interface Frame {
  readonly w: number;
  readonly h: number;
}

const MARGIN_X = 14;
const MARGIN_Y = 12;
const LANE_REACH = 1.9;
const STAR_COLOUR = '#cfe0ff';
const RELIC_COLOUR = '#ffd166';
const ROUGH_TRIES = 4000;

/** Nothing without a canvas, and when the galaxy could not be made and only a rough layout is shown. */
export function рисоватьГалактику(
  prevCanvas: HTMLCanvasElement | null,
  о: PreviewOptions,
): PreviewCounts | null {
  const pen = prevCanvas?.getContext('2d');
  if (!prevCanvas || !pen) return null;
  whenResized(prevCanvas, () => {
    if (!isFitted(prevCanvas)) рисоватьГалактику(prevCanvas, о);
  });
  prevCanvas.oncontextrestored = () => рисоватьГалактику(prevCanvas, о);
  const size = SIZE_CFG[о.size as SizeKey] ?? SIZE_CFG.medium;
  const frame = fitCanvas(prevCanvas, pen);
  const minDist = Math.min(frame.w, frame.h) / (Math.sqrt(size.stars) * 1.15);
  const radii = mulberry32(hashStr(`preview_${о.size}`));

  let points: PreviewPoint[];
  let counts: PreviewCounts | null = null;
  try {
    const made = galaxyOfSeed(о);
    points = realGalaxy(made, frame, radii);
    counts = countsOf(made);
  } catch {
    points = roughLayout(size.stars, о.держав, frame, minDist, radii);
  }

  drawLanes(pen, points, LANE_REACH * minDist);
  for (const point of points) drawStar(pen, point);
  drawCaption(pen, frame, translatedText(`ЗВЁЗД: ${size.stars} · ${size.w}×${size.h}`));
  return counts;
}

function isFitted({ width, height, clientWidth, clientHeight }: HTMLCanvasElement): boolean {
  const density = devicePixelRatio || 1;
  return width === Math.round(clientWidth * density) && height === Math.round(clientHeight * density);
}

function fitCanvas(canvas: HTMLCanvasElement, pen: CanvasRenderingContext2D): Frame {
  const { clientWidth: w, clientHeight: h } = canvas;
  const density = devicePixelRatio || 1;
  canvas.width = Math.round(w * density);
  canvas.height = Math.round(h * density);
  pen.setTransform(density, 0, 0, density, 0, 0);
  return { w, h };
}

/** The same draws in the same order as the party's creation, so these are its stars and its capitals. */
export function galaxyOfSeed({ size, seed, держав }: PreviewOptions): UnsettledGalaxy {
  return withRandom(mulberry32(seed >>> 0), () => makeGalaxy(size, держав));
}

export function countsOf({ galaxy: { stars }, capitals }: UnsettledGalaxy): PreviewCounts {
  const relics = stars.filter((star) => star.artefact !== null && !capitals.includes(star));
  return { звёзд: stars.length, реликвий: relics.length };
}

function realGalaxy(
  { galaxy, capitals, hidden }: UnsettledGalaxy,
  { w, h }: Frame,
  radii: () => number,
): PreviewPoint[] {
  return galaxy.stars.map((star) => ({
    x: MARGIN_X + (star.x * (w - 2 * MARGIN_X)) / galaxy.w,
    y: MARGIN_Y + (star.y * (h - 2 * MARGIN_Y)) / galaxy.h,
    r: starRadius(radii),
    relic: star.artefact !== null && !hidden.includes(star),
    capital: capitals.indexOf(star),
  }));
}

function roughLayout(
  stars: number,
  powers: number,
  { w, h }: Frame,
  minDist: number,
  draw: () => number,
): PreviewPoint[] {
  const points: PreviewPoint[] = [];
  for (let i = 0; i < ROUGH_TRIES && points.length < stars; i++) {
    const x = MARGIN_X + draw() * (w - 2 * MARGIN_X);
    const y = MARGIN_Y + draw() * (h - 2 * MARGIN_Y);
    if (points.some((other) => Math.hypot(other.x - x, other.y - y) <= minDist)) continue;
    const capital = points.length < powers ? points.length : -1;
    points.push({ x, y, r: starRadius(draw), relic: false, capital });
  }
  return points;
}

function starRadius(draw: () => number): number {
  return 1.6 + draw() * 2.4;
}

/** They suggest the web of lanes; the galaxy's own lanes are others. */
function drawLanes(pen: CanvasRenderingContext2D, points: readonly PreviewPoint[], reach: number): void {
  pen.strokeStyle = 'rgba(120,170,255,0.16)';
  pen.lineWidth = 0.7;
  pen.beginPath();
  points.forEach((a, i) => {
    for (const b of points.slice(i + 1)) {
      if (Math.hypot(a.x - b.x, a.y - b.y) >= reach) continue;
      pen.moveTo(a.x, a.y);
      pen.lineTo(b.x, b.y);
    }
  });
  pen.stroke();
}

function drawStar(pen: CanvasRenderingContext2D, { x, y, r, relic, capital }: PreviewPoint): void {
  const isCapital = capital >= 0;
  const ownColour = relic ? RELIC_COLOUR : STAR_COLOUR;
  const colour = isCapital ? PLAYER_COLORS[capital % PLAYER_COLORS.length] : ownColour;
  pen.fillStyle = colour;
  pen.shadowColor = colour;
  pen.shadowBlur = isCapital ? 9 : 4;
  pen.beginPath();
  pen.arc(x, y, isCapital ? r + 1.6 : r, 0, 2 * Math.PI);
  pen.fill();
  pen.shadowBlur = 0;
  if (!isCapital) return;
  pen.strokeStyle = `${colour}88`;
  pen.lineWidth = 1;
  pen.beginPath();
  pen.arc(x, y, r + 5.5, 0, 2 * Math.PI);
  pen.stroke();
}

function drawCaption(pen: CanvasRenderingContext2D, { w, h }: Frame, text: string): void {
  const mono = getComputedStyle(document.documentElement).getPropertyValue('--font-mono') || 'monospace';
  pen.font = `bold 9px ${mono}`;
  pen.fillStyle = 'rgba(190,210,255,0.55)';
  pen.textAlign = 'right';
  pen.textBaseline = 'alphabetic';
  pen.fillText(text, w - 8, h - 8);
}
