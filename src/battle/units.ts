/** Ships come onto the field: each with a marker in the world layer, which the 3D view draws as a ship. */

import { shipIcon } from '../hud/model-icons';
import { markupText } from '../lang';
import { COLONIZER_HULL, модельКорабля, модельОбороны } from '../render3d';
import { afterBattleTime, afterRealTime, type Battle, isRichlyDrawn } from './battle';
import { between } from './chance';
import { датьЩит } from './dome';
import { addEffect } from './effect-nodes';
import { лентаСтанция } from './field';
import { addLabel } from './field-labels';
import { battleClass, battleIconSize, battleTurnRate } from './hulls';
import type { BattleClass, BattleSide, BattleUnit, FormationSlot, Point, Snapshot } from './records';
import { tapShip } from './ship-focus';

/** In widths of the arena a second. */
const SPEED_OF_CLASS: Readonly<Record<BattleClass, number>> = { лёгкий: 0.22, средний: 0.15, тяжёлый: 0.24 };
/** A ship that has not reached its place by then fights all the same, or nothing could hit it. */
const FIGHTS_AFTER = 2200;
/**
 * Milliseconds of battle time. Each ship of the start draws its own delay up to this, so that they
 * do not all set off in the same instant.
 */
const LATEST_START = 260;
const SILHOUETTES = 4;
const SILHOUETTE_GAP = 4;

/** `fly` is for a ship from the reserve: it starts at once. */
export function spawnUnit(
  battle: Battle,
  side: BattleSide,
  slot: FormationSlot,
  snap: Snapshot,
  fly: boolean,
): BattleUnit {
  const size = battleIconSize(snap, side.scale);
  // The slot's x is the outer edge of the ship, while a unit's place is its middle. With a size of
  // 40, a slot at 100 on the left gives 120, and one at 700 on the right gives 680.
  const place = { x: side.side === 'left' ? slot.x + size / 2 : slot.x - size / 2, y: slot.y };
  // Satellites and the defending side stand at their places from the beginning; everyone else
  // flies in from outside the field.
  const start = snap.sat || side.обороняется ? place : { x: beyondEdge(battle, side, size), y: slot.y };
  const класс = battleClass(snap);
  const курс = side.side === 'left' ? 0 : 180;
  const модель = snap.sat
    ? модельОбороны()
    : модельКорабля(side.raceId, snap.colonizer ? COLONIZER_HULL : snap.hullId, side.pirate, side.рой);
  const [el, bar] = makeMarker(side, snap, size);
  // The station comes from the tape where there is one and otherwise from the slot. The written
  // position starts as NaN because every comparison with NaN is false, so the first placeMarker
  // cannot skip its write.
  const unit: BattleUnit = {
    snap,
    side,
    raceId: side.raceId,
    модель,
    живой3D: Boolean(модель) && isRichlyDrawn(),
    cx: start.x,
    cy: start.y,
    size,
    курс,
    курсЦель: курс,
    крен: 0,
    hp: shareLeft(battle, snap),
    shield: 0,
    active: false,
    режим: 'подход',
    burning: false,
    класс,
    скорость: battle.field.АРЕНА * SPEED_OF_CLASS[класс],
    turnRate: battleTurnRate(snap),
    станция: tapePlace(battle, snap) ?? place,
    задержка: battle.clock.clock + (fly ? 0 : between(0, LATEST_START)),
    пересчёт: 0,
    фаза: between(0, 2 * Math.PI),
    заход: null,
    цель: null,
    бок: Math.random() < 0.5 ? 1 : -1,
    точка: null,
    el,
    bar,
    shBar: null,
    писанL: Number.NaN,
    писанT: Number.NaN,
  };
  showHp(unit);
  placeMarker(unit);
  // The click ends at the ship, so handlers on the elements around it do not take it as a click on
  // the field.
  el.addEventListener('click', (event) => {
    event.stopPropagation();
    tapShip(battle, unit);
  });
  battle.page.мир.append(el);
  const wait = unit.задержка - battle.clock.clock;
  // The ships of the start appear with their flash instead.
  if (fly) reveal(unit);
  // Counted from the ship's own start: with a delay of 200 it is active after 2400 at the latest.
  // It may have died by then, and must not be made active again.
  afterBattleTime(battle, wait + FIGHTS_AFTER, () => {
    if (unit.режим !== 'мёртв') unit.active = true;
  });
  // warpIn finds the ship through its slot, so it has to be called after the spawn.
  slot.unit = unit;
  if (battle.dome.куполДержит && (battle.точныйПовтор || side.обороняется)) датьЩит(battle, unit);
  return unit;
}

function beyondEdge({ field }: Battle, { side }: BattleSide, size: number): number {
  // Larger than half the size, so the whole marker lies outside. A ship of 40 on the left starts
  // with its middle between −110 and −60.
  const out = size + between(20, 70);
  return side === 'left' ? -out : field.FW + out;
}

function tapePlace({ tape }: Battle, { id }: Snapshot): Point | null {
  return tape && лентаСтанция(tape.лента, tape.view, id);
}

function shareLeft({ состоянияБоя }: Battle, { id, hp, maxHp }: Snapshot): number {
  // The state of the running battle goes before the report's own figure. A ship for which neither
  // has hit points counts as whole.
  const left = состоянияБоя.get(id)?.hp ?? hp;
  return left === undefined ? 1 : share(left, maxHp);
}

export function share(left: number, whole: number): number {
  // Kept within 0 and 1, and a whole below 1 counts as 1, so a maximum of 0 does not divide by
  // zero: 30 of 120 gives 0.25.
  return Math.max(0, Math.min(1, left / Math.max(1, whole)));
}

function makeMarker({ pirate, рой }: BattleSide, snap: Snapshot, size: number): [HTMLElement, HTMLElement] {
  const el = document.createElement('div');
  el.className = pirate && !рой ? 'battle-ship pirate-hull' : 'battle-ship';
  el.dataset.бой = battleClass(snap);
  el.dataset.shipId = String(snap.id ?? '');
  el.style.width = el.style.height = `${size}px`;
  // Invisible until reveal, which is called at once for the reserve and with the flash for ships
  // that warp in.
  el.style.opacity = '0';
  el.innerHTML = '<div class="bship-stoit"><div class="bship-hp"><i></i></div></div>';
  return [el, el.querySelector('i')!];
}

export function reveal({ el }: BattleUnit): void {
  el.style.opacity = '1';
}

export function showHp({ bar, hp }: BattleUnit): void {
  bar.style.width = `${Math.round(hp * 100)}%`;
}

const LEAST_STEP = 0.3;

/** Only by a translation: a dozen and a half of new layout positions a frame would cost a page layout. */
export function placeMarker(unit: BattleUnit): void {
  // The translation moves the corner of the marker, so half the size is taken off the middle.
  const left = unit.cx - unit.size / 2;
  const top = unit.cy - unit.size / 2;
  // Measured against the last position written, not that of the last frame. Slow drift therefore
  // adds up and is written once it passes the limit on either axis.
  if (Math.abs(left - unit.писанL) <= LEAST_STEP && Math.abs(top - unit.писанT) <= LEAST_STEP) return;
  unit.писанL = left;
  unit.писанT = top;
  unit.el.style.transform = `translate(${left.toFixed(1)}px,${top.toFixed(1)}px)`;
}

/** A streak, then a flash in which the ship appears. */
export function warpIn(battle: Battle, { side }: BattleSide, { unit }: FormationSlot, delay: number): void {
  if (!unit) return;
  afterRealTime(battle, delay, () => {
    if (unit.режим === 'мёртв') return;
    addEffect(battle, 'warp-streak', unit.cx, unit.cy, 0, side === 'left' ? 'from-left' : 'from-right');
    afterRealTime(battle, 260, () => {
      // Asked again because the ship may have fallen during the streak; otherwise a dead one would
      // be shown.
      if (unit.режим === 'мёртв') return;
      addEffect(battle, 'warp-flash', unit.cx, unit.cy);
      reveal(unit);
    });
  });
}

/** The first ships of the reserve, dim beside their side of the field. */
export function drawReserve(battle: Battle, side: BattleSide): void {
  const waiting = side.reserve.slice(0, SILHOUETTES);
  const { FW, FH } = battle.field;
  side.reserveEls = waiting.map((snap, i) => {
    const size = Math.round(battleIconSize(snap, side.scale) * 0.55);
    const step = size + SILHOUETTE_GAP;
    const element = document.createElement('div');
    element.className = 'battle-reserve';
    element.innerHTML = markupText(
      shipIcon(snap.hullId, snap.colonizer, size, side.raceId, false, side.pirate, side.рой),
    );
    const x = side.side === 'left' ? 2 + size / 2 : FW - 2 - size / 2;
    // Centres the column on half the height. Four silhouettes of 20 have a step of 24 and stand at
    // −36, −12, 12 and 36 from the middle.
    addLabel(battle, element, x, FH * 0.5 + (i + 0.5 - waiting.length / 2) * step);
    return element;
  });
}

export function consumeReserveEl(side: BattleSide): void {
  // Takes the last one drawn, the lowest in the column. Nothing happens when none are left or none
  // were drawn.
  side.reserveEls?.pop()?.remove();
}

export function clearReserveEls(side: BattleSide): void {
  // The splice empties the list while handing out its elements, so a later consumeReserveEl finds
  // nothing to remove twice.
  for (const element of side.reserveEls?.splice(0) ?? []) element.remove();
}
