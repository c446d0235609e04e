/** Frame times, memory and the model engine's state: what the client can measure about itself. */
import type { EngineStats } from '../../render3d';
import { engineSummary, памятьМБ } from './run-facts';

export interface Metrics {
  /** The median of the last frame intervals, with one decimal. */
  readonly мсНаКадр: number;
  readonly кадровВсекунду: number;
  readonly памятьМБ: number | null;
  readonly ядро: EngineStats | null;
}

const SAMPLES = 60;
/** A longer pause is a hidden page and not a slow frame. */
const LONGEST_FRAME = 1000;

const _замеры: number[] = [];
let previousFrame: number | null = null;

export function recordFrame(time: number): void {
  const interval = previousFrame === null ? 0 : time - previousFrame;
  previousFrame = time;
  if (interval <= 0 || interval >= LONGEST_FRAME) return;
  _замеры.push(interval);
  if (_замеры.length > SAMPLES) _замеры.shift();
}

export function метрики(): Metrics {
  const median = [..._замеры].sort((a, b) => a - b)[Math.floor(_замеры.length / 2)] ?? 0;
  return {
    мсНаКадр: Math.round(median * 10) / 10,
    кадровВсекунду: median ? Math.round(1000 / median) : 0,
    памятьМБ: памятьМБ(),
    ядро: engineSummary(),
  };
}
