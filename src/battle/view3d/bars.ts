/** Hit points and shields over the ships of a full-screen battle. */
import type { ScreenPoint } from '../../map/gpu/scene-camera';
import type { BattleUnit } from '../records';
import { projectBattle, radiusOnScreen } from './battle-camera';
import { opacityOf } from './ship-models';
import { type BattleViewState, heightOf } from './view-state';

const BACK = 'rgba(6,10,22,.75)';
const SHIELD = '#ffe36b';
const GREEN = '#5fe08a';
const YELLOW = '#ffc94d';
const RED = '#ff5f6b';
const LEAST_OPACITY = 0.3;
const LEAST_WIDTH = 16;

const at: ScreenPoint = { x: 0, y: 0, w: 0 };
const ground: ScreenPoint = { x: 0, y: 0, w: 0 };

export function _б3Полосы(view: BattleViewState, units: readonly BattleUnit[], scale: number): void {
  const { слой, с2, поле, api } = view;
  if (!слой || !с2) return;
  const density = слой.width / Math.max(1, поле.clientWidth);
  с2.setTransform(1, 0, 0, 1, 0, 0);
  с2.clearRect(0, 0, слой.width, слой.height);
  с2.setTransform(density, 0, 0, density, 0, 0);
  for (const unit of units) {
    const { cx, cy, hp, shield } = unit;
    if (opacityOf(unit) < LEAST_OPACITY) continue;
    if (!projectBattle(view, at, cx, heightOf(view, unit), cy)) continue;
    if (!projectBattle(view, ground, cx, 0, cy)) continue;
    const r = radiusOnScreen(view, ground, cx, 0, cy, 0.5 * unit.size * api.drawnShare) * scale;
    const width = Math.max(LEAST_WIDTH, 1.6 * r);
    const x = at.x * scale - width / 2;
    const y = at.y * scale - r - 9;
    // Whole ships keep quiet beside those that need an eye.
    с2.globalAlpha = hp < 1 ? 1 : 0.4;
    с2.fillStyle = BACK;
    с2.fillRect(x - 1, y - 1, width + 2, 5);
    с2.fillStyle = hp > 0.6 ? GREEN : hp > 0.3 ? YELLOW : RED;
    с2.fillRect(x, y, width * Math.max(0, Math.min(1, hp)), 3);
    с2.globalAlpha = 1;
    if (shield <= 0) continue;
    с2.fillStyle = SHIELD;
    с2.fillRect(x, y - 4, width * Math.min(1, shield), 2);
  }
}
