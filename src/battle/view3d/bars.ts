/** Hit points and shields over the ships of a full-screen battle. */
import type { SceneCamera } from '../../map/gpu/map-records';
import { projectInto, type ScreenPoint } from '../../map/gpu/scene-camera';
import { lengthOf } from '../../rules/state';
import { fieldSize } from '../field-size';
import type { BattleUnit } from '../records';
import type { FieldFit } from '../view-api';
import type { TrackedUnit } from './view-records';
import type { BattleViewState } from './view-state';

const BACK = 'rgba(6,10,22,.75)';
const SHIELD = '#ffe36b';
const GREEN = '#5fe08a';
const YELLOW = '#ffc94d';
const RED = '#ff5f6b';
const LEAST_OPACITY = 0.3;
const LEAST_WIDTH = 16;

const at: ScreenPoint = { x: 0, y: 0, w: 0 };
const ground: ScreenPoint = { x: 0, y: 0, w: 0 };
const edge: ScreenPoint = { x: 0, y: 0, w: 0 };
const bar = { x: 0, y: 0, width: 0 };

export function _б3Полосы(view: BattleViewState, camera: SceneCamera, fit: FieldFit): void {
  const { слой, с2, поле, living, api } = view;
  // The summary takes them off the screen.
  if (!слой || !с2 || api.freeShare() < 1) return;
  const density = слой.width / Math.max(1, fieldSize(поле).width);
  с2.setTransform(1, 0, 0, 1, 0, 0);
  с2.clearRect(0, 0, слой.width, слой.height);
  с2.setTransform(density, 0, 0, density, 0, 0);
  for (const ship of living) {
    if (ship.opacity >= LEAST_OPACITY && placeBar(ship, view, camera, fit)) drawBar(с2, ship.unit);
  }
}

/** False for a ship behind the eye. */
function placeBar(
  { unit, h }: TrackedUnit,
  { api }: BattleViewState,
  { u }: SceneCamera,
  { scale }: FieldFit,
): boolean {
  const { cx, cy, size } = unit;
  const radius = 0.5 * size * api.drawnShare;
  if (!projectInto(at, cx, h, cy) || !projectInto(ground, cx, 0, cy)) return false;
  const isEdgeSeen = projectInto(edge, cx + u[0] * radius, u[1] * radius, cy + u[2] * radius);
  const r = isEdgeSeen ? lengthOf(edge.x - ground.x, edge.y - ground.y) * scale : 0;
  bar.width = Math.max(LEAST_WIDTH, 1.6 * r);
  bar.x = at.x * scale - bar.width / 2;
  bar.y = at.y * scale - r - 9;
  return true;
}

/** Whole ships keep quiet beside those that need an eye. */
function drawBar(pen: CanvasRenderingContext2D, { hp, shield }: BattleUnit): void {
  const { width } = bar;
  pen.save();
  pen.translate(bar.x, bar.y);
  pen.globalAlpha = hp < 1 ? 1 : 0.4;
  pen.fillStyle = BACK;
  pen.fillRect(-1, -1, width + 2, 5);
  pen.fillStyle = hp > 0.6 ? GREEN : hp > 0.3 ? YELLOW : RED;
  pen.fillRect(0, 0, width * Math.max(0, Math.min(1, hp)), 3);
  if (shield > 0) {
    pen.globalAlpha = 1;
    pen.fillStyle = SHIELD;
    pen.fillRect(0, -4, width * Math.min(1, shield), 2);
  }
  pen.restore();
}
