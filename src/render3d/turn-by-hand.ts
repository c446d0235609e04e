/** A model shown large turns by itself until a finger or the mouse takes it; wheel and pinch bring it nearer. */
import { wheelZoom } from '../client/wheel-zoom';
import type { ModelHandle } from './model-handle';

export interface ModelPose {
  /** Both in radians and without limits: a model can be turned right over. */
  turn: number;
  tilt: number;
  zoom: number;
  isSpinning: boolean;
}

/** Radians for each pixel that a finger travels. */
export interface HandPace {
  readonly turn: number;
  readonly tilt: number;
}

const FARTHEST = 0.6;
const NEAREST = 3;
const WHEEL_IN = 1.12;
const WHEEL_OUT = 0.89;

export function limitPoseZoom(zoom: number): number {
  return Math.max(FARTHEST, Math.min(NEAREST, zoom));
}

/** The canvas alone answers: no press on it reaches what lies behind. */
export function turnByHand(canvas: HTMLCanvasElement, pose: ModelPose, pace: HandPace): void {
  const fingers = new Map<number, { readonly x: number; readonly y: number }>();
  const zoomBy = (factor: number) => {
    pose.zoom = limitPoseZoom(pose.zoom * factor);
    pose.isSpinning = false;
  };
  const spread = () => {
    const [a, b] = [...fingers.values()];
    return Math.hypot(a.x - b.x, a.y - b.y);
  };

  canvas.addEventListener('pointerdown', (event) => {
    event.stopPropagation();
    canvas.setPointerCapture(event.pointerId);
    fingers.set(event.pointerId, { x: event.clientX, y: event.clientY });
    pose.isSpinning = false;
  });
  canvas.addEventListener('pointermove', (event) => {
    event.stopPropagation();
    const before = fingers.get(event.pointerId);
    if (!before) return;
    const wide = fingers.size === 2 ? spread() : 0;
    fingers.set(event.pointerId, { x: event.clientX, y: event.clientY });
    if (wide) {
      zoomBy(spread() / wide);
    } else if (fingers.size === 1) {
      pose.turn += (event.clientX - before.x) * pace.turn;
      pose.tilt += (event.clientY - before.y) * pace.tilt;
    }
  });
  // Of two fingers the one that stays would else turn the model by accident.
  for (const kind of ['pointerup', 'pointercancel'] as const) {
    canvas.addEventListener(kind, () => fingers.clear());
  }
  canvas.addEventListener('click', (event) => event.stopPropagation());
  canvas.addEventListener(
    'wheel',
    (event) => {
      event.preventDefault();
      event.stopPropagation();
      zoomBy(wheelZoom(event, WHEEL_IN, WHEEL_OUT));
    },
    { passive: false },
  );
}

/** Fills the whole canvas, which stays clear while the model is loading; answers whether there was a picture. */
export function paintPose(
  canvas: HTMLCanvasElement,
  model: ModelHandle,
  { turn, tilt, zoom }: ModelPose,
): boolean {
  const pen = canvas.getContext('2d');
  const picture = model.осмотр(turn, tilt, zoom, canvas.width);
  pen?.clearRect(0, 0, canvas.width, canvas.height);
  if (picture) pen?.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return picture !== null;
}
