/** Where ships are not drawn live, a tap shows one large and turning, or at least a short card. */
import { releaseOverlayHistory, syncOverlayHistory } from '../hud/overlay-stack';
import { html, markupText, t } from '../lang';
import { type HandPace, type ModelHandle, type ModelPose, paintPose, turnByHand } from '../render3d';
import { afterBattleTime, type Battle } from './battle';
import { fieldSize } from './field-size';
import type { BattleUnit } from './records';
import { cardLines } from './ship-card';

/**
 * Answers a tap on a ship by its model: with one, a layer over the field turns the ship frame by
 * frame until closed; without one, a small card stands by the ship for a while. Whatever was open
 * is closed first, so at most one is shown. `battle.inspection` holds the open layer together with
 * the controller that stops its drawing.
 */
const CARD_STAYS = 2600;
const SPIN_PER_FRAME = 0.007;
const FIELD_SHARE = 0.72;
const SHARPEST = 2;
const HAND_PACE: HandPace = { turn: 0.012, tilt: 0.009 };

export function showShipInfo(battle: Battle, unit: BattleUnit): void {
  // Read before closing, which clears it: a second tap on the ship shown large only closes it. A
  // small card is not remembered, so a second tap puts up a fresh one.
  const shown = battle.inspection?.unit;
  closeInspection(battle);
  if (shown === unit) return;
  if (unit.модель) открытьОсмотрБоя(battle, unit, unit.модель);
  else popUpCard(battle, unit);
}

/** Also takes away a card that popped up. Answers whether a ship was shown large. */
export function closeInspection(battle: Battle): boolean {
  // The card of a ship in focus has the same class and lies in the same field, but `ship-focus`
  // removes that one.
  battle.page.field.querySelector('.bship-info:not(.focus)')?.remove();
  const { inspection } = battle;
  if (!inspection) return false;
  // Ends the drawing loop and also drops the listener on `battle.life`, which is bound to this
  // signal.
  inspection.end.abort();
  inspection.layer.remove();
  battle.inspection = null;
  releaseOverlayHistory();
  return true;
}

function popUpCard(battle: Battle, unit: BattleUnit): void {
  const { page, field } = battle;
  const card = document.createElement('div');
  card.className = 'bship-info';
  card.innerHTML = markupText(cardLines(unit));
  page.field.append(card);
  // The size can be measured only once the card is in the page.
  const { offsetWidth, offsetHeight } = card;
  // With a field 360 wide and a card of 200, `most` is 160 and the left edge stays within 4 to
  // 156. If the card is too big, the 4 wins and its start stays in view.
  const inside = (place: number, most: number) => Math.max(4, Math.min(most - 4, place));
  card.style.left = `${inside(unit.cx - offsetWidth / 2, field.FW - offsetWidth)}px`;
  card.style.top = `${inside(unit.cy - offsetHeight - 12, field.FH - offsetHeight)}px`;
  afterBattleTime(battle, CARD_STAYS, () => card.remove());
}

function открытьОсмотрБоя(battle: Battle, unit: BattleUnit, model: ModelHandle): void {
  const { field } = battle.page;
  const layer = document.createElement('div');
  layer.className = 'battle-inspect';
  layer.innerHTML = markupText(html`
    <canvas class="bi-canvas"></canvas>
    <div class="bi-card">${cardLines(unit)}</div>
    <button class="bi-close" type="button" aria-label="${t('battle.close')}">✕</button>`);
  layer.querySelector('button')?.addEventListener('click', (event) => {
    event.stopPropagation();
    closeInspection(battle);
  });
  field.append(layer);
  const end = new AbortController();
  // The end of the battle stops the drawing too.
  battle.life.addEventListener('abort', () => end.abort(), { signal: end.signal });
  battle.inspection = { unit, layer, end };
  showTurning(layer.querySelector('canvas')!, field, model, end.signal);
  syncOverlayHistory();
}

function showTurning(
  canvas: HTMLCanvasElement,
  field: Element,
  model: ModelHandle,
  signal: AbortSignal,
): void {
  const pose: ModelPose = { turn: 0.8, tilt: 0.42, zoom: 1, isSpinning: true };
  turnByHand(canvas, pose, HAND_PACE);
  const draw = () => {
    // A frame already requested when the layer closes ends here and requests no other.
    if (signal.aborted) return;
    if (pose.isSpinning) pose.turn += SPIN_PER_FRAME;
    fitTo(field, canvas);
    paintPose(canvas, model, pose);
    requestAnimationFrame(draw);
  };
  draw();
}

/** A phone may be turned meanwhile. */
function fitTo(field: Element, canvas: HTMLCanvasElement): void {
  const { width, height } = fieldSize(field);
  const side = Math.round(Math.min(width, height) * FIELD_SHARE);
  // A field of 400 by 700 gives a side of 288; at a pixel ratio of 3 the cap makes that 576 canvas
  // pixels.
  const pixels = Math.round(side * Math.min(SHARPEST, devicePixelRatio || 1));
  // Setting a canvas size wipes it, even to the same value, so this is done only on a change.
  if (canvas.width === pixels) return;
  canvas.width = canvas.height = pixels;
  canvas.style.width = canvas.style.height = `${side}px`;
}
