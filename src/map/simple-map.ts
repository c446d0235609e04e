/** A plain drawing of the galaxy, which stands in until the map room draws it: stars, lanes, owners, names, fleets. */

import { UI } from '../client/interface-state';
import { byId } from '../client/page-elements';
import { путьКартинки } from '../client/picture-path';
import { neighbours } from '../client/rooms';
import type { MapRoom } from '../client/rooms/map-room';
import { turnFraction } from '../client/year-time';
import type { Ship } from '../rules/fleet';
import { clamp, G, getPlayer, getStar, playerColonies, type Star, settings, моёМесто } from '../rules/state';

/**
 * The largest scale a zoom may ask for; the smallest is worked out by farthest.
 */
const NEAREST = 4;
/**
 * In galaxy units, on each side. Sizing, scrolling, tapping and drawing must all add the same
 * margin, or taps would miss the stars drawn.
 */
const MARGIN = 60;
const FLIGHT = 1900;
const CLOCK_AFTER_FLIGHT = 1730;

const sprites = new Map<string, HTMLImageElement>();
/**
 * Set while a smooth zoom runs, so that цельЗума answers with its goal and not with the scale of
 * the moment.
 */
let zoomTarget: number | null = null;
/**
 * Number of the newest animation; an older one sees that it differs and stops.
 */
let flight = 0;

export function wireSimpleMap(): void {
  Object.assign(neighbours, {
    fitMap: fitSimpleMap,
    handleMapTap: selectNearestStar,
    introFlyTo: flyToCapital,
    renderMap: drawSimpleMap,
    setZoomAt: zoomAround,
    sizeMapCanvas: sizeSimpleMap,
    карта3Dвключена: () => false,
    плавныйЗум: zoomSmoothly,
    цельЗума: () => zoomTarget ?? UI.camera.scale,
  } satisfies Partial<MapRoom>);
  // The canvas holds just the part in view, so a scroll has to draw it anew.
  byId('map-wrap')?.addEventListener('scroll', drawSimpleMap, { passive: true });
}

/**
 * Must run after each change of scale and before scrolling, because the spacer's size limits how
 * far the area scrolls.
 */
function sizeSimpleMap(): void {
  const area = byId('map-wrap')!;
  const canvas = byId<HTMLCanvasElement>('map-canvas')!;
  const spacer = byId('map-spacer')!;
  const { w, h } = G.galaxy;
  spacer.style.width = `${(w + 2 * MARGIN) * UI.camera.scale}px`;
  spacer.style.height = `${(h + 2 * MARGIN) * UI.camera.scale}px`;
  if (area.clientWidth < 2) return;
  const width = Math.round(area.clientWidth * density());
  const height = Math.round(area.clientHeight * density());
  // Setting a canvas's width or height wipes it, even to the same value.
  if (canvas.width === width && canvas.height === height) return;
  Object.assign(canvas, { width, height });
  Object.assign(canvas.style, { width: `${area.clientWidth}px`, height: `${area.clientHeight}px` });
}

/**
 * Canvas pixels per CSS pixel, at most 3: a ratio of 2 with renderScale 150 gives 3, and a ratio
 * of 4 with 100 also gives 3.
 */
function density(): number {
  return Math.min(3, (devicePixelRatio * settings.renderScale) / 100);
}

function fitSimpleMap(): void {
  const home = getStar(G.selectedStarId) ?? playerColonies(моёМесто())[0];
  // A little closer than the farthest view: 0.6 becomes 0.69, while 0.4 would give 0.46 and is
  // raised to 0.5.
  UI.camera.scale = Math.max(farthest() * 1.15, 0.5);
  sizeSimpleMap();
  centre(home?.x ?? G.galaxy.w / 2, home?.y ?? G.galaxy.h / 2);
  drawSimpleMap();
}

/** The galaxy covers the whole area. */
function farthest(): number {
  const { clientWidth, clientHeight } = byId('map-wrap')!;
  // The larger ratio leaves no empty strip: an area of 1200 by 600 over 1000 by 1000 units with
  // margins gives 1.2, not 0.6.
  return Math.max(clientWidth / (G.galaxy.w + 2 * MARGIN), clientHeight / (G.galaxy.h + 2 * MARGIN));
}

/**
 * The browser stops the scroll at the spacer's ends, so a place near the edge may not reach the
 * middle.
 */
function centre(x: number, y: number): void {
  const area = byId('map-wrap')!;
  const { scale } = UI.camera;
  area.scrollTo((x + MARGIN) * scale - area.clientWidth / 2, (y + MARGIN) * scale - area.clientHeight / 2);
}

/**
 * Keeps the place under the given screen point still. From scale 1 to 2, with scrollLeft 300 and
 * the point 100 pixels into the area, the new offset is 400 * 2 - 100 = 700.
 */
function zoomAround(wanted: number, screenX: number, screenY: number): void {
  const area = byId('map-wrap')!;
  const { left, top } = area.getBoundingClientRect();
  const scale = clamp(wanted, farthest(), NEAREST);
  const ratio = scale / UI.camera.scale;
  const x = (area.scrollLeft + screenX - left) * ratio - (screenX - left);
  const y = (area.scrollTop + screenY - top) * ratio - (screenY - top);
  UI.camera.scale = scale;
  sizeSimpleMap();
  area.scrollTo(x, y);
  drawSimpleMap();
}

function zoomSmoothly(wanted: number, x: number, y: number, duration = 240): void {
  const from = UI.camera.scale;
  const to = clamp(wanted, farthest(), NEAREST);
  zoomTarget = to;
  animate(duration, (share) => {
    // Equal shares multiply the scale by equal factors, so the zoom looks even: halfway from 1 to
    // 4 it is 2.
    zoomAround(from * (to / from) ** share, x, y);
    if (share === 1) zoomTarget = null;
  });
}

/** The clock waits for the flight, unless the player has gone elsewhere meanwhile. */
function flyToCapital(star: Star): void {
  const party = G;
  const { w, h } = party.galaxy;
  const from = farthest();
  neighbours.stopAutoPlay?.();
  // Nothing is drawn here directly: the scrolling done by centre sets off the listener that draws.
  animate(FLIGHT, (share) => {
    UI.camera.scale = from + (Math.max(from * 1.4, 1) - from) * share;
    sizeSimpleMap();
    centre(w / 2 + (star.x - w / 2) * share, h / 2 + (star.y - h / 2) * share);
  });
  // Runs 3630 ms after the start. The party is compared because another may have been opened by
  // then, whose clock is not this flight's to start.
  setTimeout(() => {
    if (G === party && neighbours.isInParty?.()) neighbours.startAutoPlay?.();
  }, FLIGHT + CLOCK_AFTER_FLIGHT);
}

/**
 * Starting one animation ends the one before, so two never pull at the camera together. The draw
 * callback gets an eased share, slow at both ends, that is exactly 1 in the last step.
 */
function animate(duration: number, draw: (share: number) => void): void {
  const mine = ++flight;
  const started = performance.now();
  const step = (now: number) => {
    if (mine !== flight) return;
    // A frame's time may lie slightly before started, which would make the share negative.
    const share = clamp((now - started) / duration, 0, 1);
    draw(0.5 - 0.5 * Math.cos(Math.PI * share));
    if (share < 1) requestAnimationFrame(step);
  };
  requestAnimationFrame(step);
}

/**
 * Takes the first star in the galaxy's order within reach of the tap; a tap on empty space clears
 * the selection.
 */
function selectNearestStar(event: MouseEvent | TouchEvent): void {
  // When a finger is lifted, it is listed in changedTouches and no longer in touches.
  const { clientX, clientY } = 'changedTouches' in event ? event.changedTouches[0] : event;
  const area = byId('map-wrap')!;
  const { left, top } = area.getBoundingClientRect();
  const x = (area.scrollLeft + clientX - left) / UI.camera.scale - MARGIN;
  const y = (area.scrollTop + clientY - top) / UI.camera.scale - MARGIN;
  // Dividing by the scale keeps the reach at 26 pixels on the screen: 13 units at scale 2.
  const hit = G.galaxy.stars.find((star) => Math.hypot(star.x - x, star.y - y) < 26 / UI.camera.scale);
  G.selectedStarId = hit?.id ?? null;
}

function drawSimpleMap(): void {
  const area = byId('map-wrap');
  const pen = byId<HTMLCanvasElement>('map-canvas')?.getContext('2d');
  if (!G || !area || !pen) return;
  const { scale } = UI.camera;
  // Without this reset, the scale and shift of each frame would pile up on those of the last.
  pen.setTransform(1, 0, 0, 1, 0, 0);
  pen.clearRect(0, 0, pen.canvas.width, pen.canvas.height);
  pen.scale(density(), density());
  // From here on units are CSS pixels. The zoom is multiplied into the positions instead, so that
  // lines and letters keep their size.
  pen.translate(MARGIN * scale - area.scrollLeft, MARGIN * scale - area.scrollTop);
  // drawStar leaves a thicker line behind from the previous frame.
  pen.lineWidth = 1;
  pen.strokeStyle = 'rgba(120, 165, 230, 0.28)';
  for (const { a, b } of G.galaxy.links) drawLine(pen, getStar(a), getStar(b));
  for (const star of G.galaxy.stars) drawStar(pen, star);
  for (const ship of G.ships) if (ship.travel) drawFleet(pen, ship);
}

function drawLine(pen: CanvasRenderingContext2D, from?: Star, to?: Star): void {
  if (!from || !to) return;
  const { scale } = UI.camera;
  pen.beginPath();
  pen.moveTo(from.x * scale, from.y * scale);
  pen.lineTo(to.x * scale, to.y * scale);
  pen.stroke();
}

function drawStar(pen: CanvasRenderingContext2D, star: Star): void {
  const { scale } = UI.camera;
  const x = star.x * scale;
  const y = star.y * scale;
  // Grows with the root of the zoom: a radius of 10 gives 44 pixels at scale 1 and 88 at scale 4.
  const size = (20 + star.visual.radius * 2.4) * Math.sqrt(scale);
  const sprite = spriteOf(star.visual.tempCode ?? 'g');
  if (sprite) pen.drawImage(sprite, x - size / 2, y - size / 2, size, size);
  else drawDisc(pen, x, y, size / 6, star.visual.tempColor ?? '#ffe49a');
  const owner = getPlayer(star.ownerId);
  if (owner) {
    pen.strokeStyle = owner.color;
    pen.lineWidth = star.id === G.selectedStarId ? 3 : 1.6;
    pen.beginPath();
    pen.arc(x, y, size * 0.42, 0, Math.PI * 2);
    pen.stroke();
  }
  if (!star.explored[моёМесто()]) return;
  pen.font = '600 12px "Exo 2", sans-serif';
  pen.textAlign = 'center';
  pen.fillStyle = owner?.color ?? '#aab6da';
  pen.fillText(star.name, x, y + size * 0.42 + 16);
}

function drawFleet(pen: CanvasRenderingContext2D, { ownerId, travel }: Ship): void {
  const from = getStar(travel?.fromId);
  const to = getStar(travel?.toId);
  if (!travel || !from || !to) return;
  // Moves the fleet on between turns: progress 40, a step of 20 and half a turn gone make 50,
  // which is halfway along a distance of 100. The clamp below keeps it from passing its target.
  const flown = travel.progress + (travel.шагГода ?? travel.effSpeed ?? 0) * turnFraction();
  const share = clamp(flown / travel.dist, 0, 1);
  const { scale } = UI.camera;
  const x = from.x + (to.x - from.x) * share;
  const y = from.y + (to.y - from.y) * share;
  drawDisc(pen, x * scale, y * scale, 3, getPlayer(ownerId)?.color ?? '#fff');
}

function drawDisc(pen: CanvasRenderingContext2D, x: number, y: number, radius: number, color: string): void {
  pen.fillStyle = color;
  pen.beginPath();
  pen.arc(x, y, radius, 0, Math.PI * 2);
  pen.fill();
}

/**
 * The image is stored before it has loaded, so each letter is requested once. Until it is ready,
 * or if loading fails, null makes drawStar draw a disc.
 */
function spriteOf(letter: string): HTMLImageElement | null {
  let sprite = sprites.get(letter);
  if (!sprite) {
    sprite = new Image();
    sprite.src = путьКартинки(`stars/star-${letter}.png`);
    sprites.set(letter, sprite);
  }
  return sprite.complete && sprite.naturalWidth ? sprite : null;
}
