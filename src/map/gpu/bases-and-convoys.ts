/** What a power moves and keeps outside its fleets: convoys on their routes, and orbital bases beside stars. */

import { ANIM_T, летСоСнимка } from '../../client/year-time';
import { модельГрузовика, модельСтанции } from '../../render3d';
import { resourceById, SPACE_BASE } from '../../rules/content';
import type { Convoy } from '../../rules/economy';
import {
  clamp,
  G,
  getPlayer,
  getStar,
  humanPlayer,
  type Seat,
  starDrawRadius,
  моёМесто,
} from '../../rules/state';
import { _к3ВывестиПлоское, _к3Кольцо } from './flat-batch';
import { keptAt } from './kept-records';
import { _к3 } from './map-gpu-state';
import type { FreighterMark, SceneCamera } from './map-records';
import { addRouteDashes, type Dashes, routeBetween } from './route-dashes';
import {
  _к3ВключитьСетки,
  _к3ВыключитьСетки,
  _к3МатрицаКорабля,
  _к3НарисоватьСетку,
  _к3Сетка,
  MODEL_FRAME_WIDTH,
  SHIP_LIFT,
} from './ship-meshes';
import { _к3Высота } from './star-heights';
import { _к3Цвет } from './vectors';
import type { VisibleStar } from './visible-stars';

const FOOD_COLOUR = '#a5e88a';
const HALO = [0.65, 0.91, 0.54] as const;
const DASHES: Dashes = { step: 11, fill: 0.6, alpha: 0.3, pixels: 1.2, leastWidth: 0.8 };
const FREIGHTER_SIZE = 27 / MODEL_FRAME_WIDTH;

let freighterCount = 0;

export function _к3СтанцииИКонвои(camera: SceneCamera, stars: readonly VisibleStar[]): void {
  const seat = моёМесто();
  const freighters = _к3.грузы;
  freighterCount = 0;
  for (const convoy of G.convoyShips ?? []) addConvoy(convoy, seat);
  freighters.length = freighterCount;
  _к3ВывестиПлоское(false);

  _к3ВключитьСетки(camera);
  for (const freighter of freighters) drawFreighter(freighter);
  for (const visible of stars) drawOrbitalBase(visible, seat);
  _к3ВыключитьСетки();
}

function drawFreighter({ x, y, h, угол, хозяин }: FreighterMark): void {
  const mesh = _к3Сетка(модельГрузовика(хозяин?.race));
  if (mesh) _к3НарисоватьСетку(mesh, _к3МатрицаКорабля(mesh, x, h + SHIP_LIFT, y, угол, 0, FREIGHTER_SIZE));
}

function addConvoy(convoy: Convoy, seat: Seat): void {
  const fromStar = getStar(convoy.fromId);
  const start = convoy.fromId ? fromStar : convoy.fromPoint;
  const end = getStar(convoy.toId);
  if (!start || !end || !(fromStar?.explored[seat] || end.explored[seat])) return;
  const flown = convoy.progress + (convoy.speed || 0) * летСоСнимка();
  const t = convoy.dist ? clamp(flown / convoy.dist, 0, 1) : 0;
  const isOut = convoy.phase === 'out';
  const share = isOut ? t : 1 - t;
  const dx = end.x - start.x;
  const dy = end.y - start.y;
  const x = start.x + dx * share;
  const y = start.y + dy * share;
  if (!Number.isFinite(x + y)) return;
  const h = _к3Высота(fromStar);
  const dh = _к3Высота(end) - h;
  const colour = resourceById(convoy.resId)?.color ?? FOOD_COLOUR;
  addRouteDashes(routeBetween(start, h, end, h + dh), DASHES, _к3Цвет(colour));
  _к3.у = h + dh * share;
  _к3Кольцо(x, y, 2, 19, HALO, 0.18, 0);
  const mark = keptAt(_к3.грузы, freighterCount++);
  mark.x = x;
  mark.y = y;
  mark.h = _к3.у;
  mark.угол = isOut ? Math.atan2(dy, dx) : Math.atan2(-dy, -dx);
  mark.хозяин = getPlayer(convoy.ownerId) ?? humanPlayer();
  mark.груз = isOut;
  mark.resId = convoy.resId;
  mark.цвет = colour;
}

/** Every star turns its base at a phase of its own. Scenes seen from near by keep it down to their own measure. */
export function drawOrbitalBase(
  { star, h }: Pick<VisibleStar, 'star' | 'h'>,
  seat: Seat,
  largest = Number.POSITIVE_INFINITY,
): void {
  if (!star.explored[seat] || !star.colony?.buildings.includes(SPACE_BASE)) return;
  const mesh = _к3Сетка(модельСтанции(getPlayer(star.ownerId)?.race));
  if (!mesh) return;
  const ball = starDrawRadius(star.visual) + 2;
  const size = Math.min(largest, 2 * ball + 20);
  const heading = ANIM_T * 0.55 + 0.01 * (star.x + star.y);
  _к3НарисоватьСетку(
    mesh,
    _к3МатрицаКорабля(
      mesh,
      star.x + 2.9 * ball,
      h + 0.35 * size,
      star.y - 2.6 * ball,
      heading,
      0,
      size / MODEL_FRAME_WIDTH,
    ),
  );
}
