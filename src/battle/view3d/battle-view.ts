/**
 * The 3D view of a battle on the map's GPU canvas. In full screen it borrows the canvas and draws by a loop of its own;
 * in the corner the canvas stays with the map, whose frame ends with one of ours.
 */
import { borrowCanvas, hasGpuCanvas } from '../../client/gpu-canvas';
import { isContextRefused } from '../../map/gpu/context';
import { _к3 } from '../../map/gpu/map-gpu-state';
import type { ScreenPoint } from '../../map/gpu/scene-camera';
import { renderMap } from '../../map/render-map';
import { host } from '../../rules/host';
import type { Point } from '../records';
import type { BattleViewApi, LandingPlace } from '../view-api';
import { projectBattle } from './battle-camera';
import { _б3МестоБоя, worldInField } from './battle-place';
import { wireHandover } from './camera-handover';
import { newDirector, showWhole } from './director';
import { watchEffects } from './effect-doubles';
import { _б3Кадр } from './frame';
import { makeRocks } from './rocks';
import { wireShipTaps } from './ship-taps';
import { _б3, type BattleViewState } from './view-state';

const JOURNAL_SOURCE = 'бой3D';
const LAYER_STYLE = 'position:absolute;left:0;top:0;pointer-events:none;z-index:';

const shownAt: ScreenPoint = { x: 0, y: 0, w: 0 };

/** False where there is no GPU drawing. */
export function бой3Dначать(api: BattleViewApi): boolean {
  if (isContextRefused() || !hasGpuCanvas()) return false;
  бой3Dзакончить();
  const { field, report, FW, FH } = api;
  const view: BattleViewState = {
    api,
    поле: field,
    life: new AbortController(),
    loan: null,
    вУглу: api.вУглу,
    слой: null,
    с2: null,
    мир: _б3МестоБоя(api),
    камни: makeRocks(report.starId, FW, FH),
    эффекты: [],
    узлы: new Map(),
    spare: [],
    следим: new Map(),
    living: [],
    остовы: [],
    реж: newDirector(api),
    camera: null,
    frame: 0,
    now: 0,
    step: 0,
    дымВ: 0,
  };
  _б3.бой = view;
  if (!view.вУглу) takeCanvas(view);
  wireHandover(view);
  watchEffects(view);
  wireShipTaps(view);
  return true;
}

/** A corner battle goes on in full screen; there is no way back. */
export function бой3DвПолныйЭкран(): boolean {
  const view = _б3.бой;
  if (!view?.вУглу) return false;
  view.вУглу = false;
  showWhole(view.реж, performance.now());
  takeCanvas(view);
  return true;
}

export function бой3Dзакончить(): void {
  const view = _б3.бой;
  if (!view) return;
  _б3.бой = null;
  view.life.abort();
  view.слой?.remove();
  if (view.loan) view.loan.giveBack();
  else renderMap();
}

/** The map's taps go by the camera that it left. */
export function _б3КадрВУглу(): void {
  const view = _б3.бой;
  if (!view?.вУглу) return;
  if (!view.поле.isConnected) {
    бой3Dзакончить();
    return;
  }
  const { кам, у } = _к3;
  drawSafely(view, 'уголок');
  _к3.кам = кам;
  _к3.у = у;
}

/** Half-way between the side that the field looks down on and the one that the viewer sees. */
export function landingPlace(): LandingPlace | null {
  const view = _б3.бой;
  const world = view && worldInField(view.мир, view.api);
  if (!world) return null;
  const { x, h, y, r } = world;
  const [ex, eh, ey] = view.camera?.глаз ?? [x, h + 1, y];
  const eye = Math.hypot(ex - x, eh - h, ey - y);
  const way = [(ex - x) / eye, (eh - h) / eye + 1, (ey - y) / eye];
  const out = r / Math.hypot(...way);
  return { x: x + way[0] * out, h: h + way[1] * out, y: y + way[2] * out, r };
}

/** Where the last frame showed a field point, in pixels of the field element; nothing behind the eye. */
export function pointOnScreen(x: number, height: number, y: number): Point | null {
  const view = _б3.бой;
  if (!view || !projectBattle(view, shownAt, x, height, y)) return null;
  const { scale } = view.api.fit();
  return { x: shownAt.x * scale, y: shownAt.y * scale };
}

function takeCanvas(view: BattleViewState): void {
  const { поле } = view;
  view.loan = borrowCanvas({
    name: JOURNAL_SOURCE,
    rebuilt: (canvas) => seat(canvas, поле),
  });
  if (!view.loan) return;
  const bars = document.createElement('canvas');
  bars.className = 'battle-hp-layer';
  bars.style.cssText = `${LAYER_STYLE}1`;
  поле.prepend(bars);
  seat(view.loan.canvas, поле);
  view.слой = bars;
  view.с2 = bars.getContext('2d');
  runFrames(view);
}

function seat(canvas: HTMLCanvasElement, поле: HTMLElement): void {
  canvas.style.cssText = `${LAYER_STYLE}0`;
  поле.prepend(canvas);
}

function runFrames(view: BattleViewState): void {
  const frame = () => {
    if (_б3.бой !== view) return;
    if (!view.поле.isConnected) {
      бой3Dзакончить();
      return;
    }
    requestAnimationFrame(frame);
    drawSafely(view, 'кадр');
  };
  requestAnimationFrame(frame);
}

function drawSafely(view: BattleViewState, where: string): void {
  try {
    _б3Кадр(view);
  } catch (error) {
    host.зап?.(JOURNAL_SOURCE, `${where}: ${(error as Error).message}`);
  }
}
