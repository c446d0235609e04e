/** The flames behind a ship's nozzles, at the places that the model itself tells. */
import { flamePlaces, type ModelHandle } from '../../render3d';
import type { BattleUnit } from '../records';
import { addStreak, FLAME } from './light-batch';
import type { Colour } from './view-records';
import type { BattleViewState } from './view-state';

interface Nozzle {
  /** Field pixels for a ship of size 1: behind its middle, above it, beside it. */
  readonly back: number;
  readonly up: number;
  readonly side: number;
}

const BLUE: Colour = [0.35, 0.66, 1];
const DEGREE = Math.PI / 180;
/** A map frame of the model engine shows so much beyond the model's own size. */
const FRAME = 1.025 / 2.05;
const LENGTH = 0.34;
const WIDTH = 0.13;
const known = new WeakMap<ModelHandle, readonly Nozzle[]>();

export function addFlames(view: BattleViewState): void {
  for (const { unit, h, opacity } of view.living) {
    if (!unit.snap.sat && opacity > 0) addFlamesOf(view, unit, h, unit.фаза);
  }
  for (const ship of view.api.sceneShips()) if (ship.isFlying) addFlamesOf(view, ship, ship.h, 0);
}

function addFlamesOf(
  { api, now }: BattleViewState,
  { модель, cx, cy, size, курс }: Pick<BattleUnit, 'модель' | 'cx' | 'cy' | 'size' | 'курс'>,
  h: number,
  фаза: number,
): void {
  const nozzles = модель && nozzlesOf(модель);
  if (!nozzles) return;
  const s = size * api.drawnShare;
  const cos = Math.cos(курс * DEGREE);
  const sin = Math.sin(курс * DEGREE);
  const long = LENGTH * s * (0.85 + 0.15 * Math.sin(31 * (now / 1000) + 9 * фаза));
  for (let i = 0; i < nozzles.length; i++) {
    const { back, up, side } = nozzles[i];
    const x = cx + (side * sin - back * cos) * s;
    const y = cy - (side * cos + back * sin) * s;
    addStreak(FLAME, x - long * cos, h + up * s, y - long * sin, x, h + up * s, y, WIDTH * s, BLUE, 0.9);
  }
}

function nozzlesOf(model: ModelHandle): readonly Nozzle[] | null {
  return known.get(model) ?? measureNozzles(model);
}

/** Nothing until the model engine has the model. */
function measureNozzles(model: ModelHandle): readonly Nozzle[] | null {
  const { готов, размах } = model.состояние();
  if (!готов) {
    // Asking for a picture makes the engine load it.
    model(0);
    return null;
  }
  const scale = model.паспорт().масштаб * размах * FRAME;
  const back = (model.корма() - 0.02) * scale;
  const nozzles = flamePlaces(model).map(({ y, z }) => ({ back, up: y * scale, side: z * scale }));
  known.set(model, nozzles);
  return nozzles;
}
