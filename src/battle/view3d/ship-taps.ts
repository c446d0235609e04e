/** Ships are drawn, and the elements that stand for them take no taps: a tap is brought to the ship that it shows. */
import { interfaceScale } from '../../client/interface-scale';
import type { ScreenPoint } from '../../map/gpu/scene-camera';
import type { BattleUnit } from '../records';
import { projectBattle, radiusOnScreen } from './battle-camera';
import { type BattleViewState, trackOf } from './view-state';

const FINGER = 22;
const at: ScreenPoint = { x: 0, y: 0, w: 0 };

export function wireShipTaps(view: BattleViewState): void {
  const { поле, api, life } = view;
  поле.addEventListener(
    'click',
    ({ target, clientX, clientY }) => {
      const isField =
        target === поле || target instanceof HTMLCanvasElement || api.мир.contains(target as Node);
      if (!isField) return;
      const { left, top } = поле.getBoundingClientRect();
      const scale = interfaceScale();
      shipAt(view, (clientX - left) / scale, (clientY - top) / scale)?.el.click();
    },
    { signal: life.signal },
  );
}

/** The nearest ship under the point, which counts in pixels of the field element. */
function shipAt(view: BattleViewState, x: number, y: number): BattleUnit | null {
  const { api } = view;
  const { scale } = api.fit();
  let nearest: BattleUnit | null = null;
  let least = Infinity;
  for (const unit of api.юниты()) {
    const { cx, cy, size } = unit;
    const { h } = trackOf(view, unit);
    if (!projectBattle(view, at, cx, h, cy)) continue;
    const far = Math.hypot(at.x * scale - x, at.y * scale - y);
    const reach = radiusOnScreen(view, at, cx, h, cy, 0.6 * size * api.drawnShare) * scale;
    if (far >= least || far >= Math.max(FINGER, reach)) continue;
    least = far;
    nearest = unit;
  }
  return nearest;
}
