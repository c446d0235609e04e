/**
 * The text of the map: names, ship counts and cargo icons. It is written on the canvas over the scene, so that
 * letters stay sharp at every tilt and turn.
 */
import type { ResourceId } from '../rules/content';
import { _к3СдвигПлоского } from './gpu/context';
import { _к3 } from './gpu/map-gpu-state';
import { projectInto, type ScreenPoint } from './gpu/scene-camera';
import { SHIP_LIFT } from './gpu/ship-meshes';
import type { VisibleStar } from './gpu/visible-stars';
import { mapCanvas, mctx } from './map-elements';
import { mapDpr } from './map-size';
import { touchesName, writeStarNames } from './star-labels';

const BADGE = 8;

/** One for all badges, which are placed one after another. */
const place: ScreenPoint = { x: 0, y: 0, w: 0 };

/** Clears the layer first. The other two write after it. */
export function _к3Подписи(stars: readonly VisibleStar[]): void {
  const { dx, dy } = _к3СдвигПлоского();
  mctx.setTransform(1, 0, 0, 1, 0, 0);
  mctx.clearRect(0, 0, mapCanvas.width, mapCanvas.height);
  mctx.setTransform(mapDpr, 0, 0, mapDpr, dx * mapDpr, dy * mapDpr);
  writeStarNames(mctx, stars);
}

export function _к3ЧислаФлотов(): void {
  mctx.font = '700 10px monospace';
  mctx.textAlign = 'center';
  mctx.textBaseline = 'middle';
  for (const { x, y, h, n, owner } of _к3.значки) {
    if (!projectInto(place, x, h + SHIP_LIFT, y)) continue;
    drawBadge(place.x + 13, place.y - 13, owner.color, 1);
    mctx.fillStyle = '#fff';
    mctx.fillText(String(n), place.x + 13, place.y - 12.5);
  }
  mctx.textBaseline = 'alphabetic';
}

/** Convoys on their way home are empty and carry no sign, and those that pass a name leave it readable. */
export function _к3ЗначкиГрузов(): void {
  for (const { x, y, h, груз, resId, цвет } of _к3.грузы) {
    if (!груз || !projectInto(place, x, h + SHIP_LIFT, y)) continue;
    if (touchesName(place.x, place.y - 16, BADGE)) continue;
    drawBadge(place.x, place.y - 16, цвет, 1.4);
    mctx.fillStyle = цвет;
    mctx.beginPath();
    (CARGO_SIGNS[resId as ResourceId] ?? drawFood)(place.x, place.y - 16);
    mctx.fill();
  }
}

const CARGO_SIGNS: Readonly<Partial<Record<ResourceId, (x: number, y: number) => void>>> = {
  metal: (x, y) => mctx.rect(x - 4, y - 2.5, 8, 5),
  crystal: (x, y) => {
    mctx.moveTo(x, y - 4.5);
    mctx.lineTo(x + 4, y);
    mctx.lineTo(x, y + 4.5);
    mctx.lineTo(x - 4, y);
  },
  gas: (x, y) => {
    addDisc(x - 2.4, y + 1, 2.6);
    addDisc(x + 2.4, y + 1, 2.6);
    addDisc(x, y - 1.4, 3);
  },
};

/** Ears of grain. */
function drawFood(x: number, y: number): void {
  mctx.rect(x - 3.5, y - 3.5, 1.8, 7);
  mctx.rect(x - 0.9, y - 4.5, 1.8, 9);
  mctx.rect(x + 1.7, y - 3.5, 1.8, 7);
}

function drawBadge(x: number, y: number, color: string, width: number): void {
  mctx.beginPath();
  addDisc(x, y, BADGE);
  mctx.fillStyle = 'rgba(6,10,22,.92)';
  mctx.fill();
  mctx.strokeStyle = color;
  mctx.lineWidth = width;
  mctx.stroke();
}

function addDisc(x: number, y: number, radius: number): void {
  mctx.moveTo(x + radius, y);
  mctx.arc(x, y, radius, 0, 2 * Math.PI);
}
