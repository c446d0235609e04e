/** What stands behind the flat formation: space, the star above it and the fleet's world below. */
import { путьКартинки } from '../client/picture-path';
import { нарисоватьДискСветила } from '../hud/star-disc';
import { _К3_ВИДЫ_МИРОВ } from '../map/gpu/map-textures';
import { _к3ШарДляСцены, шарОбъёмом } from '../map/gpu/sphere-renders';
import { hexAlpha } from '../map/hex-alpha';
import { цветВоздуха } from '../map/planet-decor';
import { hasArrived } from '../map/spin-sets';
import { starTint, ТЕМП_ЗВЕЗДЫ } from '../map/star-look';
import { type Star, starSurfaceCode } from '../rules/state';
import { планетаКадрДва } from './large-planet';

type Pen = CanvasRenderingContext2D;

const SPACE_COVER = 0.55;
const PLANET_COVER = 0.94;
const PLANET_TURN = 24_000;
const AIRLESS = '#7f93b8';
const USUAL_STAR = '#ffe49a';
const SHARPEST = 2;

let space: HTMLImageElement | undefined;

/** Answers whether the picture has come. */
export function paintSpace(pen: Pen, W: number, H: number): boolean {
  if (!space) {
    space = new Image();
    space.src = путьКартинки('bg/bg1.png');
  }
  if (!hasArrived(space)) return false;
  const scale = Math.max(W / space.naturalWidth, H / space.naturalHeight);
  const [width, height] = [space.naturalWidth * scale, space.naturalHeight * scale];
  pen.globalAlpha = SPACE_COVER;
  pen.drawImage(space, (W - width) / 2, (H - height) / 2, width, height);
  pen.globalAlpha = 1;
  return true;
}

export function фонСистемы(pen: Pen, W: number, H: number, star: Star | null, isAtStar: boolean): void {
  paintSpace(pen, W, H);
  if (!star?.visual) return;
  const least = Math.min(W, H);
  paintStar(pen, star, 0.64 * W, 0.13 * H, least);
  if (isAtStar) paintPlanet(pen, star, 0.84 * W, 1.02 * H, 0.46 * least);
}

function paintStar(pen: Pen, star: Star, x: number, y: number, least: number): void {
  const { visual } = star;
  const colour = visual.tempColor ?? USUAL_STAR;
  const reach = 0.28 * least;
  const glow = pen.createRadialGradient(x, y, 0, x, y, reach);
  glow.addColorStop(0, hexAlpha(colour, 0.5));
  glow.addColorStop(0.2, hexAlpha(colour, 0.14));
  glow.addColorStop(1, hexAlpha(colour, 0));
  disc(pen, x, y, reach, glow);
  const r = 0.06 * least;
  const seconds = performance.now() / 1000;
  if (!star.разлом && шарОбъёмом()) {
    const ball = _к3ШарДляСцены('флот: звезда', 2 * r * density(), {
      развёртка: `stars/surface/${starSurfaceCode(visual)}.jpg`,
      светило: true,
      цвет: starTint(star),
      вращ: seconds * (visual.spinSpeed || 0.05) * ТЕМП_ЗВЕЗДЫ,
      ось: 0.15,
    });
    if (ball) {
      pen.drawImage(ball, x - r, y - r, 2 * r, 2 * r);
      return;
    }
  }
  if (star.разлом || !нарисоватьДискСветила(pen, visual, x, y, r, seconds)) {
    disc(pen, x, y, 0.02 * least, hexAlpha(colour, 0.85));
  }
}

function paintPlanet(pen: Pen, star: Star, x: number, y: number, r: number): void {
  const kind = star.visual.kind || 'rocky';
  const turn = (performance.now() / PLANET_TURN) % 1;
  pen.globalAlpha = PLANET_COVER;
  if (шарОбъёмом()) {
    const ball = _к3ШарДляСцены('флот: мир', 2 * r * density(), {
      развёртка: _К3_ВИДЫ_МИРОВ.has(kind) ? `planets/${kind}.jpg` : null,
      цвет: цветВоздуха(star) ?? AIRLESS,
      вращ: turn,
      ось: 0.35,
      свет: [-2.2, 3.6, 1.6],
    });
    if (ball) pen.drawImage(ball, x - r, y - r, 2 * r, 2 * r);
  } else {
    const frames = планетаКадрДва(kind, Math.round(2 * r), turn);
    if (frames) {
      pen.drawImage(frames.кадр, x - r, y - r, 2 * r, 2 * r);
      pen.globalAlpha = PLANET_COVER * frames.смесь;
      pen.drawImage(frames.след, x - r, y - r, 2 * r, 2 * r);
    }
  }
  pen.globalAlpha = 1;
}

function disc(pen: Pen, x: number, y: number, r: number, fill: string | CanvasGradient): void {
  pen.fillStyle = fill;
  pen.beginPath();
  pen.arc(x, y, r, 0, 2 * Math.PI);
  pen.fill();
}

export function density(): number {
  return Math.min(SHARPEST, devicePixelRatio || 1);
}
