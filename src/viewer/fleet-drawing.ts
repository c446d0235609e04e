/** One frame of the fleet view: the scene in the galaxy where the map's canvas is at hand, else a flat formation. */
import { byId } from '../client/page-elements';
import { модельКорабляФлота } from '../map/fleet-approach';
import { _к3 } from '../map/gpu/map-gpu-state';
import { факелы } from './engine-flames';
import { _фв3 } from './fleet-camera';
import { снятьФокусФлота } from './fleet-focus';
import { _фв3Кадр } from './fleet-scene';
import { fleetView, formationNow, PHASE_STEP, ФЛОТ_НАКЛОН } from './fleet-state';
import type { FormedShip } from './formation';
import { density, paintSpace, фонСистемы } from './system-backdrop';

const FOCUS_SHARE = 0.14;
const LARGEST_RENDER = 1024;
const SELECTED_SIZE = 1.22;
const BESIDE_SELECTED = 0.55;
const HIT_SHARE = 0.4;

/** The backdrop of the 3D scene stands still: painted once, it stays until the canvas changes. */
let isSpacePainted = false;

export function forgetSpace(): void {
  isSpacePainted = false;
}

export function рисоватьФлот(): void {
  const canvas = byId<HTMLCanvasElement>('fv-canvas');
  const W = canvas?.clientWidth ?? 0;
  const H = canvas?.clientHeight ?? 0;
  if (!canvas || !W || !H || !fleetView.флотКорабли.length) return;
  const pen = canvas.getContext('2d')!;
  const d = density();
  const isResized = fitTo(canvas, W, H, d);
  pen.setTransform(d, 0, 0, d, 0, 0);
  const lent = _фв3.здесь ? _к3.холст : null;
  if (lent) {
    fitTo(lent, W, H, d);
    if (isResized || !isSpacePainted) {
      pen.clearRect(0, 0, W, H);
      isSpacePainted = paintSpace(pen, W, H);
    }
    _фв3Кадр(W, H);
    return;
  }
  isSpacePainted = false;
  pen.clearRect(0, 0, W, H);
  фонСистемы(pen, W, H, fleetView.флотЗвезда, fleetView.флотУзвезды);
  const formation = formationNow(W);
  easeToFocus(formation);
  fleetView.флотМеста.length = 0;
  for (let k = 0; k < formation.length; k++) drawShip(pen, formation[k], k, W, H, d);
  fleetView.флотФаза += PHASE_STEP;
}

/** Writing a size wipes a canvas, even the same one. */
function fitTo(canvas: HTMLCanvasElement, W: number, H: number, d: number): boolean {
  const width = Math.round(W * d);
  const height = Math.round(H * d);
  if (canvas.width === width && canvas.height === height) return false;
  canvas.width = width;
  canvas.height = height;
  return true;
}

function easeToFocus(formation: readonly FormedShip[]): void {
  const { флотФокус } = fleetView;
  if (!флотФокус) return;
  const place = formation.find(({ номер }) => номер === флотФокус.номер)?.place;
  if (!place) {
    снятьФокусФлота();
    return;
  }
  fleetView.флотЗум += (флотФокус.зумЦель - fleetView.флотЗум) * FOCUS_SHARE;
  fleetView.флотСдвигX += (-place.x - fleetView.флотСдвигX) * FOCUS_SHARE;
  fleetView.флотСдвигY += (-place.y - fleetView.флотСдвигY) * FOCUS_SHARE;
}

function drawShip(
  pen: CanvasRenderingContext2D,
  { номер, ship, place }: FormedShip,
  k: number,
  W: number,
  H: number,
  d: number,
): void {
  const { флотЗум, флотСдвигX, флотСдвигY, флотФаза, флотВыбран, флотФокус, флотМеста } = fleetView;
  const x = W / 2 + (place.x + флотСдвигX) * флотЗум;
  const level = H / 2 + (place.y + флотСдвигY) * флотЗум;
  const room = place.размер * флотЗум;
  if (x < -room || x > W + room || level < -room || level > H + room) return;
  const model = модельКорабляФлота(ship);
  const isSelected = номер === флотВыбран;
  const size = isSelected ? room * SELECTED_SIZE : room;
  const focus = флотФокус?.номер === номер ? флотФокус : null;
  const turn = 0.03 * Math.sin(0.7 * флотФаза + k) + (focus?.дПоворот ?? 0);
  const side = Math.min(LARGEST_RENDER, Math.round(size * d));
  const picture = model?.осмотр(turn, focus?.наклон ?? ФЛОТ_НАКЛОН, 1, side);
  if (!model || !picture) return;
  const y = level + 3 * Math.sin(0.9 * флотФаза + 1.7 * k);
  if (!focus) факелы(pen, x, y, size, k, model);
  pen.save();
  pen.translate(x, y);
  // The render's bow points left.
  pen.rotate(Math.PI / 2);
  if (флотВыбран >= 0 && !isSelected) pen.globalAlpha = BESIDE_SELECTED;
  pen.drawImage(picture, -size / 2, -size / 2, size, size);
  pen.restore();
  флотМеста.push({ номер, x, y, радиус: HIT_SHARE * size });
}
