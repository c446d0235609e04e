/** A colony's defence that the record has already counted: the dome that its ships share, and the mines. */
import { html, markupText, t } from '../lang';
import { afterBattleTime, afterRealTime, type Battle, setPhase } from './battle';
import { between } from './chance';
import { debris, newEffect, placeEffect, shakeField, взрыв } from './effect-nodes';
import type { BattleSide, BattleUnit } from './records';
import { всеНаПоле } from './steering';

/**
 * The dome's diameter in radii of the planet, so its edge lies at 1.125 radii from the centre: a
 * planet with r = 100 gets a dome 225 pixels wide.
 */
const DOME_OF_PLANET = 2.25;
const DOME_FADES = 700;
const BUBBLE_FADES = 500;
const BAR_WIDTH = 88;
const FIRST_MINE_AFTER = 700;
const MINE_EVERY = 90;

function defendingSide({ att, def }: Pick<Battle, 'att' | 'def'>): BattleSide {
  return att.обороняется ? att : def;
}

/**
 * Needs both a shield in the report and a planet on the field. Otherwise nothing is built, and
 * without a bar обновитьКупол returns at once.
 */
export function shieldScene(battle: Battle): void {
  const { report, field, page, dome } = battle;
  const planet = field.planetGeo;
  if (!((report.shieldMax ?? 0) > 0) || !planet) return;
  const size = DOME_OF_PLANET * planet.r;
  dome.куполЭл = document.createElement('div');
  dome.куполЭл.className = 'planet-dome';
  dome.куполЭл.innerHTML = '<div class="dome-fill"></div>';
  Object.assign(dome.куполЭл.style, {
    left: `${planet.cx - size / 2}px`,
    top: `${planet.cy - size / 2}px`,
    width: `${size}px`,
    height: `${size}px`,
  });
  newEffect(dome.куполЭл, 'planet-dome');
  page.мир.append(dome.куполЭл);
  // Must be set before обновитьКупол below: a record with no shield left breaks the dome in that
  // very call, and сломатьКупол ignores a dome that isn't up.
  dome.куполДержит = true;
  // How many full shields ownShare may still hand out in a staged battle. With shieldShips = 3 and
  // five defenders, the first three asked get one.
  dome.щитовВыдать = Math.max(1, report.shieldShips ?? 0);
  const defender = defendingSide(battle);
  for (const unit of всеНаПоле(battle)) {
    // In an exact replay the record decides for both sides. In a staged battle an attacker must
    // not be asked, for he would use up a defender's shield.
    if (battle.точныйПовтор || unit.side === defender) датьЩит(battle, unit);
  }
  dome.куполБар = document.createElement('div');
  dome.куполБар.className = 'dome-bar';
  dome.куполБар.innerHTML = markupText(html`<span>${t('battle.shieldLabel')}</span><b><i></i></b>`);
  page.field.append(dome.куполБар);
  обновитьКупол(battle);
  if (!battle.точныйПовтор) {
    // A staged dome falls at 90% of the battle at the latest, but not before 1500 ms: a battle of
    // 10000 ms gives 9000, one of 1000 gives 1500. If hits have broken it sooner, the call does
    // nothing.
    afterBattleTime(battle, Math.max(1500, 0.9 * battle.battleDuration), () => сломатьКупол(battle));
  }
}

/** A ship's share of the dome, if it has one. */
export function датьЩит(battle: Battle, unit: BattleUnit): void {
  // A ship that still has its bar is not asked again, so a repeated call neither doubles the nodes
  // nor spends another shield.
  const share = unit.shBar ? 0 : ownShare(battle, unit);
  if (share <= 0) return;
  const bar = document.createElement('div');
  bar.className = 'bship-sh';
  bar.innerHTML = '<i></i>';
  const bubble = document.createElement('div');
  bubble.className = 'bship-bubble';
  unit.el.firstElementChild?.prepend(bubble, bar);
  unit.shBar = bar.firstElementChild as HTMLElement;
  setShield(battle, unit, share);
}

/**
 * The replay divides the recorded shield by the ship's own: 30 of 120 gives 0.25, and a ship
 * without a record gets 0. The staged branch counts down at each call, so call it once per ship.
 */
function ownShare({ точныйПовтор, состоянияБоя, dome }: Battle, { snap }: BattleUnit): number {
  if (точныйПовтор) return (состоянияБоя.get(snap.id)?.shield ?? 0) / Math.max(1, snap.shield ?? 0);
  return dome.щитовВыдать-- > 0 ? 1 : 0;
}

/** A spent shield is gone for good. */
export function setShield(battle: Battle, unit: BattleUnit, share: number): void {
  // The bar is the sign of a shield: without it even unit.shield stays unchanged, so датьЩит sets
  // shBar first.
  if (!unit.shBar) return;
  unit.shield = share;
  unit.shBar.style.width = `${Math.round(Math.max(0, share) * 100)}%`;
  if (share <= 0) снятьЩит(battle, unit);
}

/**
 * Clearing shBar takes the ship out of stagedShare at once, while the bubble stays another 500 ms
 * to fade.
 */
function снятьЩит(battle: Battle, unit: BattleUnit): void {
  unit.shield = 0;
  unit.shBar?.parentElement?.remove();
  unit.shBar = null;
  const bubble = unit.el.querySelector('.bship-bubble');
  bubble?.classList.add('gone');
  afterRealTime(battle, BUBBLE_FADES, () => bubble?.remove());
}

export function обновитьКупол(battle: Battle): void {
  const { dome } = battle;
  if (!dome.куполБар) return;
  const left = battle.точныйПовтор ? recordedShare(battle) : stagedShare(battle);
  const fill = dome.куполБар.querySelector('i');
  if (fill) fill.style.width = `${Math.round(BAR_WIDTH * Math.max(0, Math.min(1, left ?? 0)))}px`;
  // An unknown share (null) empties the bar but leaves the dome standing; only a real zero breaks
  // it.
  if (left !== null && left <= 0) сломатьКупол(battle);
}

/** All shields left in the record, of ships in the reserve too. */
function recordedShare({ состоянияБоя, report }: Battle): number {
  let left = 0;
  for (const { shield } of состоянияБоя.values()) left += shield;
  return left / Math.max(1, report.shieldMax ?? 0);
}

/** Nothing while the side has no ship on the field to tell by. */
function stagedShare(battle: Battle): number | null {
  const units = defendingSide(battle).slots.flatMap(({ unit }) => unit ?? []);
  if (!units.length) return null;
  const shielded = units.filter(({ shBar }) => shBar);
  const left = shielded.reduce((sum, { shield }) => sum + Math.max(0, shield), 0);
  // Dividing by the number of ships first shielded counts lost ones as spent: with shieldShips = 4
  // and two left at 1 and 0.5, the bar shows 0.375. Without that number it is the mean of the
  // ships still shielded.
  return left / Math.max(1, battle.report.shieldShips ?? shielded.length);
}

function сломатьКупол(battle: Battle): void {
  const { dome } = battle;
  // Both the timer and the emptied bar lead here; the flag lets only the first through.
  if (!dome.куполДержит) return;
  dome.куполДержит = false;
  for (const unit of всеНаПоле(battle)) if (unit.shBar) снятьЩит(battle, unit);
  const { куполЭл } = dome;
  куполЭл?.classList.add('broken');
  afterRealTime(battle, DOME_FADES, () => куполЭл?.remove());
  dome.куполБар?.remove();
  dome.куполБар = null;
  setPhase(battle, t('battle.shieldDown'));
}

/** Only where no record tells which ships ran into the mines. They do no damage here. */
export function minesScene(battle: Battle): void {
  const { report, field } = battle;
  const mines = report.mines ?? 0;
  if (!mines) return;
  const centre = field.АРЕНА_ЛЕВО + field.АРЕНА * (report.стороныПереставлены ? 0.7 : 0.3);
  for (let i = 0; i < mines; i++) {
    const x = centre + between(-45, 45);
    const y = field.FH * between(0.18, 0.73);
    const mine = layMine(battle, x, y);
    afterRealTime(battle, FIRST_MINE_AFTER + i * MINE_EVERY, () => {
      mine.remove();
      взрыв(battle, x, y);
      debris(battle, x, y, 4);
    });
  }
  setPhase(battle, t('battle.minefield'));
  // Outlasts the last explosion: ten mines end at 700 + 9 * 90 = 1510 ms, the shaking at 1800.
  shakeField(battle, 900 + mines * MINE_EVERY);
}

/**
 * The caller removes the mine. The position goes into the record first, because placeEffect reads
 * it from there.
 */
export function layMine({ page }: Battle, x: number, y: number): HTMLElement {
  const mine = document.createElement('div');
  mine.className = 'sea-mine';
  const effect = newEffect(mine, 'sea-mine');
  effect.x = x;
  effect.y = y;
  placeEffect(effect);
  page.мир.append(mine);
  return mine;
}
