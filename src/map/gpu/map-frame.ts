/** One picture of the galaxy map: its layers in their fixed order, from the dust to the corner battle. */
import { canvasIsLent } from '../../client/gpu-canvas';
import { neighbours } from '../../client/rooms';
import { host } from '../../rules/host';
import { type Star, моёМесто } from '../../rules/state';
import { type StarHitRecord, setStarPositionsScreen } from '../hit-lists';
import { stageEl } from '../map-elements';
import { _к3ЗначкиГрузов, _к3Подписи, _к3ЧислаФлотов } from '../map-labels';
import { _к3СтанцииИКонвои } from './bases-and-convoys';
import {
  _к3ЖдёмКонтекст,
  _к3Завести,
  _к3КонтекстПотерян,
  _к3НетWebGL,
  _к3Размер,
  _к3Спрятать,
} from './context';
import { _к3Камни, _к3Пыль } from './dust-and-rocks';
import { _к3Явления } from './event-layer';
import { _к3ВывестиПлоское } from './flat-batch';
import { _к3Флоты } from './fleet-layer';
import { keptAt } from './kept-records';
import { _к3, JOURNAL_SOURCE } from './map-gpu-state';
import type { SceneCamera } from './map-records';
import { _к3Система, _к3СистемыВКадре } from './planet-systems';
import { _к3Камера } from './scene-camera';
import { drawLanes, drawStarBalls, drawStarGlows, drawStarRings, drawSwarmNest } from './star-layers';
import { _к3Пометки, defenceSatellites } from './star-marks';
import { ballRadius, starsInView, type VisibleStar } from './visible-stars';
import { _к3Зоны } from './zone-layer';

/** A star takes a tap within so many pixels at least. */
const FINGER = 22;

type Kept = { -readonly [Key in keyof StarHitRecord]: StarHitRecord[Key] };
const hits: Kept[] = [];

export function renderMapInner(): void {
  try {
    if (_к3Кадр()) return;
  } catch (error) {
    host.зап?.(JOURNAL_SOURCE, `кадр: ${(error as Error).message}`);
  }
  _к3Спрятать();
  _к3НетWebGL();
}

/** False when there is no GPU drawing. A frame that nobody could see is left out. */
function _к3Кадр(): boolean {
  if (!_к3Завести()) return false;
  // A lost context is looked after only at home, so that a rebuild never takes the canvas from a borrower.
  if (canvasIsLent()) return true;
  if (_к3КонтекстПотерян()) {
    _к3ЖдёмКонтекст();
    return true;
  }
  _к3.потерянС = 0;
  if (!_к3Размер()) return true;
  stageEl.classList.add('karta3d');
  _к3.холст!.style.display = '';
  drawFrame(_к3Камера());
  return true;
}

function drawFrame(camera: SceneCamera): void {
  const gl = _к3.gl!;
  const seat = моёМесто();
  // A frame that failed may have left shapes behind.
  _к3.дл = 0;
  gl.viewport(0, 0, _к3.холст!.width, _к3.холст!.height);
  gl.disable(gl.SCISSOR_TEST);
  gl.depthMask(true);
  gl.clearColor(0, 0, 0, 0);
  gl.clear(gl.COLOR_BUFFER_BIT | gl.DEPTH_BUFFER_BIT);
  gl.enable(gl.BLEND);
  const stars = starsInView(camera);

  gl.disable(gl.DEPTH_TEST);
  _к3Зоны();
  _к3Пыль(camera);
  _к3ВывестиПлоское(true);
  _к3Явления();
  _к3ВывестиПлоское(false);
  drawLanes(camera, seat);
  drawStarRings(camera, stars, seat);
  _к3Пометки(stars);
  drawStarGlows(camera, stars);

  drawStarBalls(camera, stars, 1, defenceSatellites());
  drawSwarmNest(camera, stars);
  _к3Камни(camera);
  for (const star of _к3СистемыВКадре(camera, stars, seat)) _к3Система(camera, star);
  _к3СтанцииИКонвои(camera, stars);
  _к3Флоты(camera);

  listHits(stars, camera);
  _к3Подписи(stars);
  _к3ЧислаФлотов();
  _к3ЗначкиГрузов();
  neighbours._б3КадрВУглу?.();
}

function listHits(stars: readonly VisibleStar[], { масштаб }: SceneCamera): void {
  for (let i = 0; i < stars.length; i++) {
    const { star } = stars[i];
    const hit = keptAt(hits, i);
    hit.star = star;
    hit.x = star.x;
    hit.y = star.y;
    hit.r = hitRadius(star, масштаб);
  }
  hits.length = stars.length;
  setStarPositionsScreen(hits);
}

function hitRadius(star: Star, scale: number): number {
  return Math.max(2.2 * ballRadius(star), 18, FINGER / Math.max(0.01, scale));
}
