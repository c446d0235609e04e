/** What the journal and the diagnostics panel both tell about the running client. */
import { type EngineStats, ядроСводка } from '../../render3d';

const BYTES_IN_MB = 1_048_576;

/** The script heap in use; only some browsers tell. */
export function памятьМБ(): number | null {
  const { memory } = performance as Performance & { memory?: { usedJSHeapSize: number } };
  return memory ? Math.round(memory.usedJSHeapSize / BYTES_IN_MB) : null;
}

/** Nothing when the model engine didn't load or can't answer. */
export function engineSummary(): EngineStats | null {
  try {
    return ядроСводка();
  } catch {
    return null;
  }
}
