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
    mctx.save();
    mctx.translate(place.x + 13, place.y - 13);
    drawBadge(owner.color, 1);
    mctx.fillStyle = '#fff';
    mctx.fillText(String(n), 0, 0.5);
    mctx.restore();
  }
  mctx.textBaseline = 'alphabetic';
}

/** Convoys on their way home are empty and carry no sign, and those that pass a name leave it readable. */
export function _к3ЗначкиГрузов(): void {
  for (const { x, y, h, груз, resId, цвет } of _к3.грузы) {
    if (!груз || !projectInto(place, x, h + SHIP_LIFT, y)) continue;
    place.y -= 16;
    if (touchesName(place, BADGE)) continue;
    mctx.save();
    mctx.translate(place.x, place.y);
    drawBadge(цвет, 1.4);
    mctx.fillStyle = цвет;
    mctx.beginPath();
    (CARGO_SIGNS[resId as ResourceId] ?? drawFood)();
    mctx.fill();
    mctx.restore();
  }
}

/** Around the point where the pen stands. */
const CARGO_SIGNS: Readonly<Partial<Record<ResourceId, () => void>>> = {
  metal: () => mctx.rect(-4, -2.5, 8, 5),
  crystal: () => {
    mctx.moveTo(0, -4.5);
    mctx.lineTo(4, 0);
    mctx.lineTo(0, 4.5);
    mctx.lineTo(-4, 0);
  },
  gas: () => {
    addDisc(-2.4, 1, 2.6);
    addDisc(2.4, 1, 2.6);
    addDisc(0, -1.4, 3);
  },
};

/** Ears of grain. */
function drawFood(): void {
  mctx.rect(-3.5, -3.5, 1.8, 7);
  mctx.rect(-0.9, -4.5, 1.8, 9);
  mctx.rect(1.7, -3.5, 1.8, 7);
}

function drawBadge(color: string, width: number): void {
  mctx.beginPath();
  addDisc(0, 0, BADGE);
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
