/** Where ships are not drawn live, a tap shows one large and turning, or at least a short card. */
import { html, markupText, t } from '../lang';
import type { ModelHandle } from '../render3d';
import { afterBattleTime, type Battle } from './battle';
import type { BattleUnit } from './records';
import { cardLines } from './ship-card';

const CARD_STAYS = 2600;
const SPIN_PER_FRAME = 0.007;
const FIELD_SHARE = 0.72;

export interface Inspection {
  readonly unit: BattleUnit;
  readonly layer: HTMLElement;
  readonly end: AbortController;
}

export function showShipInfo(battle: Battle, unit: BattleUnit): void {
  const shown = battle.inspection?.unit;
  closeInspection(battle);
  if (shown === unit) return;
  if (unit.модель) открытьОсмотрБоя(battle, unit, unit.модель);
  else popUpCard(battle, unit);
}

/** Also takes away a card that popped up. */
export function closeInspection(battle: Battle): void {
  battle.page.field.querySelector('.bship-info:not(.focus)')?.remove();
  battle.inspection?.end.abort();
  battle.inspection?.layer.remove();
  battle.inspection = null;
}

function popUpCard(battle: Battle, unit: BattleUnit): void {
  const { page, field } = battle;
  const card = document.createElement('div');
  card.className = 'bship-info';
  card.innerHTML = markupText(cardLines(unit));
  page.field.append(card);
  const { offsetWidth, offsetHeight } = card;
  const inside = (place: number, most: number) => Math.max(4, Math.min(most - 4, place));
  card.style.left = `${inside(unit.cx - offsetWidth / 2, field.FW - offsetWidth)}px`;
  card.style.top = `${inside(unit.cy - offsetHeight - 12, field.FH - offsetHeight)}px`;
  afterBattleTime(battle, CARD_STAYS, () => card.remove());
}

function открытьОсмотрБоя(battle: Battle, unit: BattleUnit, model: ModelHandle): void {
  const { field } = battle.page;
  const side = Math.round(Math.min(field.clientWidth, field.clientHeight) * FIELD_SHARE);
  const density = Math.min(2, devicePixelRatio || 1);
  const layer = document.createElement('div');
  layer.className = 'battle-inspect';
  layer.innerHTML = markupText(html`
    <canvas class="bi-canvas" width="${side * density}" height="${side * density}" style="width:${side}px;height:${side}px"></canvas>
    <div class="bi-card">${cardLines(unit)}</div>
    <button class="bi-close" type="button" aria-label="${t('battle.close')}">✕</button>`);
  layer.querySelector('button')?.addEventListener('click', (event) => {
    event.stopPropagation();
    closeInspection(battle);
  });
  field.append(layer);
  const end = new AbortController();
  battle.life.addEventListener('abort', () => end.abort(), { signal: end.signal });
  battle.inspection = { unit, layer, end };
  turnByHand(layer.querySelector('canvas')!, model, end.signal);
}

/** The canvas alone answers: no press on it reaches the view behind. */
function turnByHand(canvas: HTMLCanvasElement, model: ModelHandle, signal: AbortSignal): void {
  const pen = canvas.getContext('2d');
  const view = { turn: 0.8, tilt: 0.42, zoom: 1 };
  const fingers = new Map<number, { x: number; y: number }>();
  let isSpinning = true;
  const zoomBy = (factor: number) => {
    view.zoom = Math.max(0.6, Math.min(3, view.zoom * factor));
    isSpinning = false;
  };
  const spread = () => {
    const [a, b] = [...fingers.values()];
    return Math.hypot(a.x - b.x, a.y - b.y);
  };

  canvas.addEventListener('pointerdown', (event) => {
    event.stopPropagation();
    canvas.setPointerCapture(event.pointerId);
    fingers.set(event.pointerId, { x: event.clientX, y: event.clientY });
    isSpinning = false;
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
      view.turn += (event.clientX - before.x) * 0.012;
      view.tilt += (event.clientY - before.y) * 0.009;
    }
  });
  for (const kind of ['pointerup', 'pointercancel'] as const) {
    canvas.addEventListener(kind, (event) => fingers.delete(event.pointerId));
  }
  canvas.addEventListener('click', (event) => event.stopPropagation());
  canvas.addEventListener(
    'wheel',
    (event) => {
      event.preventDefault();
      event.stopPropagation();
      zoomBy(event.deltaY < 0 ? 1.12 : 0.89);
    },
    { passive: false },
  );
  const draw = () => {
    if (signal.aborted) return;
    if (isSpinning) view.turn += SPIN_PER_FRAME;
    const picture = model.осмотр(view.turn, view.tilt, view.zoom, canvas.width);
    pen?.clearRect(0, 0, canvas.width, canvas.height);
    if (picture) pen?.drawImage(picture, 0, 0, canvas.width, canvas.height);
    requestAnimationFrame(draw);
  };
  draw();
}
