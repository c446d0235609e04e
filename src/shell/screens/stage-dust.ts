/** Drifting dust under the map: three layers that move apart while it scrolls. It is drawn with each picture of the map. */

import { byId } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { ANIM_T } from '../../client/year-time';
import { clamp, settings } from '../../rules/state';

interface DustLayer {
  /** The random number below which a mote belongs to this layer. */
  readonly below: number;
  readonly size: number;
  readonly speed: number;
  readonly яркость: number;
  /** The share of the map's scrolling by which the layer moves. */
  readonly сдвиг: number;
}

interface DustMote {
  readonly x: number;
  y: number;
  readonly r: number;
  readonly s: number;
  readonly яркость: number;
  readonly сдвиг: number;
  tw: number;
}

/** From far to near. Near motes are few: the depth comes from how differently the layers move. */
const LAYERS: readonly DustLayer[] = [
  { below: 0.55, size: 0.45, speed: 0.5, яркость: 0.42, сдвиг: 0.05 },
  { below: 0.85, size: 0.9, speed: 1, яркость: 0.72, сдвиг: 0.14 },
  { below: 1, size: 1.7, speed: 1.9, яркость: 1, сдвиг: 0.32 },
];

const AREA_PER_MOTE = 9000;
const MAX_DENSITY = 2;
/** The motes' pace is told for so many. */
const FRAMES_A_SECOND = 60;
const LONGEST_STEP = 0.064;
const DEPTH_FROM_DECOR = 2;

let motes: DustMote[] = [];
let width = 0;
let height = 0;
let drawnAt = 0;

export function stageDustBg(): void {
  sizeStageDust();
  addEventListener('resize', sizeStageDust);
  byId('stage-dust')?.addEventListener('contextrestored', sizeStageDust);
}

/** Makes the dust anew for the stage's size and the particle setting; a hidden stage keeps what it has. */
export function sizeStageDust(): void {
  const canvas = byId<HTMLCanvasElement>('stage-dust');
  const stage = byId('stage');
  if (!canvas || !stage || stage.clientWidth <= 0 || stage.clientHeight <= 0) return;
  width = stage.clientWidth;
  height = stage.clientHeight;
  const density = Math.min(MAX_DENSITY, devicePixelRatio || 1);
  canvas.width = width * density;
  canvas.height = height * density;
  canvas.style.width = `${width}px`;
  canvas.style.height = `${height}px`;
  canvas.getContext('2d')?.scale(density, density);
  motes = Array.from({ length: moteCount(width, height, settings.particles) }, newMote);
}

export function moteCount(stageWidth: number, stageHeight: number, particles = 100): number {
  return Math.floor(((stageWidth * stageHeight) / AREA_PER_MOTE) * (particles / 100));
}

function newMote(): DustMote {
  const draw = Math.random();
  const layer = LAYERS.find(({ below }) => draw < below) ?? LAYERS[0];
  return {
    x: Math.random() * width,
    y: Math.random() * height,
    r: (0.5 + 0.7 * Math.random()) * layer.size,
    s: (0.04 + 0.16 * Math.random()) * layer.speed,
    яркость: layer.яркость,
    сдвиг: layer.сдвиг,
    tw: Math.random() * 2 * Math.PI,
  };
}

export function drawStageDust(): void {
  const pen = byId<HTMLCanvasElement>('stage-dust')?.getContext('2d');
  if (!pen) return;
  const frames = clamp(ANIM_T - drawnAt, 0, LONGEST_STEP) * FRAMES_A_SECOND;
  drawnAt = ANIM_T;
  pen.clearRect(0, 0, width, height);
  pen.fillStyle = 'rgb(180, 210, 255)';
  const depth = (neighbours.уровеньУкрашений?.() ?? 3) >= DEPTH_FROM_DECOR && settings.parallax !== false;
  const map = depth ? byId('map-wrap') : null;
  const scrollX = map?.scrollLeft ?? 0;
  const scrollY = map?.scrollTop ?? 0;
  for (const mote of motes) {
    mote.tw += 0.02 * frames;
    pen.globalAlpha = Math.max(0, (0.35 + 0.25 * Math.sin(mote.tw)) * (depth ? mote.яркость : 1));
    pen.beginPath();
    pen.arc(
      wrap(mote.x - scrollX * mote.сдвиг, width),
      wrap(mote.y - scrollY * mote.сдвиг, height),
      mote.r,
      0,
      2 * Math.PI,
    );
    pen.fill();
    mote.y += mote.s * frames;
    if (mote.y > height) mote.y = 0;
  }
  pen.globalAlpha = 1;
}

function wrap(place: number, length: number): number {
  return ((place % length) + length) % length;
}
