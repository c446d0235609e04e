/** Short flames at the nozzles of a ship that is seen from above with its bow up the screen. */
import { flamePlaces, type ModelHandle } from '../render3d';
import { fleetView, ФЛОТ_НАКЛОН } from './fleet-state';

/** A direct render gives a model's extent this share of the picture's side. */
const EXTENT = 0.35;
/** Flames start a little inside the hull. */
const INSIDE = 0.92;
const COLOURS = [
  [0, 'rgba(170,230,255,0.42)'],
  [0.4, 'rgba(90,170,255,0.16)'],
  [1, 'rgba(60,120,255,0)'],
] as const;

export function факелы(
  pen: CanvasRenderingContext2D,
  x: number,
  y: number,
  size: number,
  phase: number,
  model: ModelHandle,
): void {
  const nozzles = flamePlaces(model);
  const unit = EXTENT * size;
  const line = y + model.корма() * unit * INSIDE;
  const width = nozzles.length > 2 ? 0.6 : nozzles.length === 2 ? 0.8 : 1;
  nozzles.forEach((nozzle, i) => {
    const aside = Math.cos(ФЛОТ_НАКЛОН) * nozzle.y + Math.sin(ФЛОТ_НАКЛОН) * nozzle.z;
    факел(pen, x - aside * unit, line, size, phase + 0.7 * i, width);
  });
}

function факел(
  pen: CanvasRenderingContext2D,
  x: number,
  top: number,
  size: number,
  phase: number,
  width: number,
): void {
  const length = size * (0.13 + 0.03 * Math.sin(3.1 * fleetView.флотФаза + 2.3 * phase));
  const half = size * 0.055 * width;
  const light = pen.createLinearGradient(0, top, 0, top + length);
  for (const [at, colour] of COLOURS) light.addColorStop(at, colour);
  pen.globalCompositeOperation = 'lighter';
  pen.fillStyle = light;
  pen.beginPath();
  pen.moveTo(x - 0.35 * half, top);
  pen.lineTo(x + 0.35 * half, top);
  pen.lineTo(x + 1.15 * half, top + length);
  pen.lineTo(x - 1.15 * half, top + length);
  pen.fill();
  pen.globalCompositeOperation = 'source-over';
}
