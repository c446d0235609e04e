/** The radar's picture: the whole galaxy as the player's power knows it. */

import { UI } from '../client/interface-state';
import { ANIM_T } from '../client/year-time';
import { t } from '../lang';
import type { Ship } from '../rules/fleet';
import { clamp, G, getPlayer, getStar, type Star, моёМесто } from '../rules/state';
import { flownShare } from './flown-share';
import { hexAlpha } from './hex-alpha';
import { mapWrap } from './map-elements';
import { type MinimapGeometry, minimapGeometry } from './radar-geometry';
import { mapScrollX, mapScrollY, мирПоПрокрутке } from './scroll-camera';
import { starTint } from './star-look';

type Pen = CanvasRenderingContext2D;

const USUAL_RADIUS = 10;
const OWN_SHIP = '#7fe3ff';
const DANGER = '#ff5f6b';
const LARGEST_FONT = 1.55;

export function drawMinimap(canvas: HTMLCanvasElement, ctx: Pen): void {
  if (!G?.galaxy) return;
  const geometry = minimapGeometry(canvas);
  const threatened = threatenedStars();
  prepare(canvas, ctx, geometry);
  ctx.globalCompositeOperation = 'lighter';
  drawExploredSpace(ctx, geometry);
  drawOwnerZones(ctx, geometry);
  ctx.globalCompositeOperation = 'source-over';
  drawLanes(ctx, geometry);
  for (const star of G.galaxy.stars) drawStar(ctx, geometry, star);
  drawThreats(ctx, geometry, threatened);
  for (const ship of G.ships) if (ship.travel) drawShip(ctx, geometry, ship);
  drawViewFrame(ctx, geometry);
  drawStatus(ctx, geometry, threatened.size);
}

function prepare(canvas: HTMLCanvasElement, ctx: Pen, { cssW, cssH, mapH }: MinimapGeometry): void {
  const density = devicePixelRatio || 1;
  const width = Math.round(cssW * density);
  const height = Math.round(cssH * density);
  if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height });
  ctx.setTransform(density, 0, 0, density, 0, 0);
  ctx.clearRect(0, 0, cssW, cssH);
  const depth = ctx.createRadialGradient(
    cssW / 2,
    mapH / 2,
    0,
    cssW / 2,
    mapH / 2,
    Math.max(cssW, mapH) * 0.75,
  );
  depth.addColorStop(0, '#0b1226');
  depth.addColorStop(1, '#04060e');
  ctx.fillStyle = depth;
  ctx.fillRect(0, 0, cssW, cssH);
}

/** All else stays dark: that is the fog of war. */
function drawExploredSpace(ctx: Pen, geometry: MinimapGeometry): void {
  const radius = Math.max(10, 150 * geometry.scale);
  for (const star of G.galaxy.stars) {
    if (!star.explored[моёМесто()]) continue;
    glow(ctx, geometry, star, radius, [
      [0, 'rgba(90,120,190,.20)'],
      [1, 'rgba(90,120,190,0)'],
    ]);
  }
}

function drawOwnerZones(ctx: Pen, geometry: MinimapGeometry): void {
  const seat = моёМесто();
  const radius = Math.max(12, 210 * geometry.scale);
  for (const star of G.galaxy.stars) {
    const owner = getPlayer(star.ownerId);
    if (!owner || (owner.id !== seat && !star.explored[seat])) continue;
    glow(ctx, geometry, star, radius, [
      [0, hexAlpha(owner.color, 0.42)],
      [0.55, hexAlpha(owner.color, 0.14)],
      [1, hexAlpha(owner.color, 0)],
    ]);
  }
}

function drawLanes(ctx: Pen, geometry: MinimapGeometry): void {
  ctx.beginPath();
  for (const { a, b } of G.galaxy.links ?? []) {
    const from = getStar(a);
    const to = getStar(b);
    if (!from || !to) continue;
    ctx.moveTo(across(geometry, from.x), down(geometry, from.y));
    ctx.lineTo(across(geometry, to.x), down(geometry, to.y));
  }
  ctx.strokeStyle = hexAlpha(null, 0.13);
  ctx.lineWidth = 0.6 * geometry.k;
  ctx.stroke();
}

/** The fog hides what a system holds, not its light. */
function drawStar(ctx: Pen, geometry: MinimapGeometry, star: Star): void {
  const { k } = geometry;
  const x = across(geometry, star.x);
  const y = down(geometry, star.y);
  const radius = clamp((star.visual?.radius || USUAL_RADIUS) * 0.14, 1.4, 2.8) * k;
  const tint = starTint(star);
  glow(ctx, geometry, star, 3.2 * radius, [
    [0, hexAlpha(tint, 0.55)],
    [1, hexAlpha(tint, 0)],
  ]);
  ctx.fillStyle = tint;
  circle(ctx, x, y, radius);
  ctx.fill();
  const seat = моёМесто();
  if (!star.explored[seat]) return;
  const owner = getPlayer(star.ownerId);
  if (owner) {
    ctx.strokeStyle = owner.color;
    ctx.lineWidth = (owner.id === seat ? 1.6 : 1.2) * k;
    circle(ctx, x, y, radius + 2.4 * k);
    ctx.stroke();
  } else if (star.artefact != null && star.artefactClaimedBy == null) {
    drawRelic(ctx, x, y, k);
  }
}

function drawRelic(ctx: Pen, x: number, y: number, k: number): void {
  const arm = 3.2 * k;
  ctx.strokeStyle = 'rgba(255,201,77,.9)';
  ctx.lineWidth = k;
  ctx.beginPath();
  ctx.moveTo(x - arm, y);
  ctx.lineTo(x + arm, y);
  ctx.moveTo(x, y - arm);
  ctx.lineTo(x, y + arm);
  ctx.stroke();
}

/** Own stars to which a foreign ship is flying, whatever the two powers think of each other. */
function threatenedStars(): Set<Star> {
  const seat = моёМесто();
  const threatened = new Set<Star>();
  for (const { ownerId, travel } of G.ships) {
    if (!travel || ownerId === seat) continue;
    const target = getStar(travel.toId);
    if (target?.ownerId === seat) threatened.add(target);
  }
  return threatened;
}

function drawThreats(ctx: Pen, geometry: MinimapGeometry, threatened: ReadonlySet<Star>): void {
  const pulse = 0.5 + 0.5 * Math.sin(3.4 * (ANIM_T || 0));
  ctx.strokeStyle = hexAlpha(DANGER, 0.35 + 0.5 * pulse);
  ctx.lineWidth = 1.4 * geometry.k;
  for (const star of threatened) {
    circle(ctx, across(geometry, star.x), down(geometry, star.y), (5 + 3.5 * pulse) * geometry.k);
    ctx.stroke();
  }
}

/** An arrow with its nose along the course. */
function drawShip(ctx: Pen, geometry: MinimapGeometry, { ownerId, travel }: Ship): void {
  const from = getStar(travel?.fromId);
  const to = getStar(travel?.toId);
  const seat = моёМесто();
  if (!travel || !from || !to) return;
  if (ownerId !== seat && !from.explored[seat] && !to.explored[seat]) return;
  const share = flownShare(travel);
  const x = across(geometry, from.x + (to.x - from.x) * share);
  const y = down(geometry, from.y + (to.y - from.y) * share);
  const course = Math.atan2(to.y - from.y, to.x - from.x);
  const along = Math.cos(course) * geometry.k;
  const aside = Math.sin(course) * geometry.k;
  const corner = (ahead: number, right: number) =>
    ctx.lineTo(x + ahead * along - right * aside, y + ahead * aside + right * along);
  ctx.fillStyle = ownerId === seat ? OWN_SHIP : (getPlayer(ownerId)?.color ?? DANGER);
  ctx.beginPath();
  corner(3.4, 0);
  corner(-2.4, 2.1);
  corner(-1.2, 0);
  corner(-2.4, -2.1);
  ctx.fill();
}

/** What the map shows now. It follows the scroll and the zoom, not the turn of the scene. */
function drawViewFrame(ctx: Pen, geometry: MinimapGeometry): void {
  const { k, scale } = geometry;
  const left = across(geometry, мирПоПрокрутке(mapScrollX()));
  const top = down(geometry, мирПоПрокрутке(mapScrollY()));
  const width = (mapWrap.clientWidth / UI.camera.scale) * scale;
  const height = (mapWrap.clientHeight / UI.camera.scale) * scale;
  ctx.fillStyle = 'rgba(79,208,255,.07)';
  ctx.fillRect(left, top, width, height);
  const arm = Math.min(7 * k, width / 3, height / 3);
  ctx.strokeStyle = 'rgba(79,208,255,.85)';
  ctx.lineWidth = 1.3 * k;
  ctx.beginPath();
  for (const [x, inX] of [
    [left, arm],
    [left + width, -arm],
  ]) {
    for (const [y, inY] of [
      [top, arm],
      [top + height, -arm],
    ]) {
      ctx.moveTo(x + inX, y);
      ctx.lineTo(x, y);
      ctx.lineTo(x, y + inY);
    }
  }
  ctx.stroke();
}

function drawStatus(ctx: Pen, { cssW, mapH, statusH, k }: MinimapGeometry, threats: number): void {
  const seat = моёМесто();
  const { stars } = G.galaxy;
  const count = <Row>(rows: readonly Row[], test: (row: Row) => unknown) => rows.filter(test).length;
  const y = mapH + statusH / 2 + 0.5;
  ctx.fillStyle = 'rgba(6,10,20,.75)';
  ctx.fillRect(0, mapH, cssW, statusH);
  ctx.fillStyle = hexAlpha(null, 0.25);
  ctx.fillRect(0, mapH, cssW, 0.6);
  ctx.font = `700 ${(8.5 * Math.min(k, LARGEST_FONT)).toFixed(1)}px ${monospace()}`;
  ctx.textBaseline = 'middle';
  ctx.textAlign = 'left';
  let x = 5 * k;
  const write = (text: string, color: string) => {
    ctx.fillStyle = color;
    ctx.fillText(text, x, y);
    x += ctx.measureText(text).width + 8 * k;
  };
  write(`${t('radar.colonies')} ${count(stars, (star) => star.ownerId === seat)}`, '#4fd0ff');
  write(`${t('radar.fleet')} ${count(G.ships, (ship) => ship.ownerId === seat)}`, '#9fb0d8');
  write(`${t('radar.explored')} ${count(stars, (star) => star.explored[seat])}/${stars.length}`, '#9fb0d8');
  if (!threats) return;
  ctx.textAlign = 'right';
  ctx.fillStyle = DANGER;
  ctx.fillText(`⚠${threats}`, cssW - 5 * k, y);
}

let monospaceFont = '';

/** Reading a style on every frame would cost more than the whole strip. */
function monospace(): string {
  monospaceFont ||= getComputedStyle(document.body).getPropertyValue('--font-mono').trim() || 'monospace';
  return monospaceFont;
}

function glow(
  ctx: Pen,
  geometry: MinimapGeometry,
  star: Star,
  radius: number,
  stops: readonly (readonly [share: number, color: string])[],
): void {
  const x = across(geometry, star.x);
  const y = down(geometry, star.y);
  const light = ctx.createRadialGradient(x, y, 0, x, y, radius);
  for (const [share, color] of stops) light.addColorStop(share, color);
  ctx.fillStyle = light;
  circle(ctx, x, y, radius);
  ctx.fill();
}

function circle(ctx: Pen, x: number, y: number, radius: number): void {
  ctx.beginPath();
  ctx.arc(x, y, radius, 0, 2 * Math.PI);
}

function across({ offX, scale }: MinimapGeometry, x: number): number {
  return offX + x * scale;
}

function down({ offY, scale }: MinimapGeometry, y: number): number {
  return offY + y * scale;
}
