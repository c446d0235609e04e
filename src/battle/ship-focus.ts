/** A tap takes a ship into focus: the camera goes to it and stays with it, and a card tells what it is. */
import { neighbours } from '../client/rooms';
import { releaseOverlayHistory, syncOverlayHistory } from '../hud/overlay-stack';
import { html, markupText, t } from '../lang';
import type { Battle } from './battle';
import { currentLook, flyView } from './camera';
import type { BattleUnit } from './records';
import { cardLines, hpLine, выучкаСтрокой } from './ship-card';
import { closeInspection, showShipInfo } from './ship-inspection';

const NARROW = 600;
const CARD_REFRESHED_EVERY = 300;
const COMES_WITHIN = 550;
const LEAVES_WITHIN = 450;
const FIRST_TILT = 0.42;

export function tapShip(battle: Battle, unit: BattleUnit): void {
  if (battle.focus?.unit === unit) снятьФокус(battle);
  else if (unit.живой3D) фокусНаКорабле(battle, unit);
  else showShipInfo(battle, unit);
}

function фокусНаКорабле(battle: Battle, unit: BattleUnit): void {
  const { page, field } = battle;
  const before = battle.focus?.before ?? battle.viewFlight?.to() ?? currentLook(battle);
  forget(battle);
  closeInspection(battle);
  const карточка = document.createElement('div');
  карточка.className = 'bship-info focus';
  карточка.innerHTML = markupText(html`
    ${cardLines(unit)}${выучкаСтрокой(unit.snap)}
    <small>${t('battle.focusHint')}</small>
    <button class="bi-close" type="button" aria-label="${t('battle.close')}">✕</button>`);
  карточка.querySelector('button')?.addEventListener('click', (event) => {
    event.stopPropagation();
    снятьФокус(battle);
  });
  page.field.append(карточка);
  battle.focus = { unit, дПоворот: 0, наклон: FIRST_TILT, before, карточка };
  unit.el.classList.add('в-фокусе');
  const зум = field.FW < NARROW ? 2.2 : 2.6;
  flyView(battle, () => ({ cx: unit.cx, cy: unit.cy, зум }), COMES_WITHIN);
  syncOverlayHistory();
}

/** Ends the close look at a ship, in whichever way the device shows it; answers whether there was one. */
export function leaveShip(battle: Battle): boolean {
  return снятьФокус(battle) || closeInspection(battle);
}

/** Back to the view from before the first ship. Answers whether a ship was in focus. */
export function снятьФокус(battle: Battle): boolean {
  const { focus } = battle;
  if (!focus) return false;
  neighbours.noteLostFocus?.();
  forget(battle);
  flyView(battle, () => focus.before, LEAVES_WITHIN);
  releaseOverlayHistory();
  return true;
}

function forget(battle: Battle): void {
  battle.focus?.карточка.remove();
  battle.focus?.unit.el.classList.remove('в-фокусе');
  battle.focus = null;
}

/** One frame, also in a pause; `step` is its battle time. */
export function вестиФокус(battle: Battle, step: number): void {
  const { focus, clock } = battle;
  if (!focus) return;
  const { unit, карточка } = focus;
  if (unit.режим === 'мёртв') {
    снятьФокус(battle);
    return;
  }
  const isDue =
    Math.floor(clock.clock / CARD_REFRESHED_EVERY) !==
    Math.floor((clock.clock - step) / CARD_REFRESHED_EVERY);
  const line = isDue && карточка.querySelector('.hp');
  if (line) line.textContent = hpLine(unit.hp);
}
