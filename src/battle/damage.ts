/** What a hit does to a ship, and how a ship dies. */
import type { WeaponLook } from '../rules/content';
import { damageThroughArmor } from '../rules/fleet';
import { host } from '../rules/host';
import { afterBattleTime, afterRealTime, type Battle, isRichlyDrawn, updateCounters } from './battle';
import { between, pickRandom } from './chance';
import { setShield, обновитьКупол } from './dome';
import { addEffect, colourEffect, debris, shakeField, smokePuff, взрыв, вспышка } from './effect-nodes';
import type { BattleSide, BattleUnit, FormationSlot } from './records';
import { shotLook } from './shot-looks';
import { consumeReserveEl, share, showHp, spawnUnit } from './units';
import type { ShotSource } from './view-api';

const USUAL_SHOT = 5;
const SATELLITE_SHOT = 8;
/** A share of the shot below which the armour has stopped it. */
const PIERCED_FROM = 0.35;
/** A hit that no record tells leaves this much of a ship: its death has its own time. */
const LEAST_LEFT = 0.06;
const BIG_SHIP = 42;
const SHAKES_FIELD = 46;
const SHAKE_LASTS = 380;
const MARKER_STAYS = 320;
const RESERVE_COMES_AFTER = 420;
const BURNS_BELOW = 0.45;

/** Every landing shot is seen and heard; it hurts only where the rules left no record of the battle. */
export function applyHit(
  battle: Battle,
  tgt: BattleUnit,
  shooter: BattleUnit | ShotSource | null | undefined,
  wtype: WeaponLook,
): void {
  const shot = shotDamage(shooter);
  const passes = damageThroughArmor(shot, tgt.snap.sat ? 0 : (tgt.snap.armorRating ?? 0)) / shot;
  if (tgt.shield > 0) {
    host.звук?.('shield', 0.5);
    addSparks(battle, 'battle-hit-flash', tgt, wtype);
    if (battle.точныйПовтор) return;
    setShield(battle, tgt, tgt.shield - (0.12 + 0.22 * passes));
    обновитьКупол(battle);
    return;
  }
  if (passes < PIERCED_FROM) {
    host.звук?.('shield', 0.7);
    for (let i = 0; i < 2; i++) addSparks(battle, 'battle-rico', tgt, wtype);
  } else {
    host.звук?.('hit', 0.7);
    addSparks(battle, 'battle-hit-flash', tgt, wtype);
    if (isRichlyDrawn()) debris(battle, tgt.cx, tgt.cy, passes > 0.75 ? 3 : 2);
  }
  if (battle.точныйПовтор) return;
  const { hpAfter, maxHp } = tgt.snap;
  const floor = Math.min(tgt.hp, hpAfter === undefined ? LEAST_LEFT : share(hpAfter, maxHp));
  tgt.hp = Math.max(floor, tgt.hp - (0.08 + 0.2 * passes));
  showHp(tgt);
  checkBurning(battle, tgt);
}

/** In the colour of the shot. */
function addSparks(
  battle: Battle,
  kind: 'battle-hit-flash' | 'battle-rico',
  { cx, cy }: BattleUnit,
  wtype: WeaponLook,
): void {
  colourEffect(addEffect(battle, kind, cx, cy), shotLook(wtype).colour);
}

function shotDamage(shooter: BattleUnit | ShotSource | null | undefined): number {
  if (!shooter?.snap) return SATELLITE_SHOT;
  return (!shooter.snap.sat && shooter.snap.shotDamage) || USUAL_SHOT;
}

/**
 * Blows up one ship of a side: that of the slot, or any. Ships that the report names as survivors never die.
 * Answers whether one did.
 */
export function killOne(
  battle: Battle,
  side: BattleSide,
  isFinalBlow: boolean,
  exactSlot?: FormationSlot,
): boolean {
  const slot = exactSlot?.unit ? exactSlot : anySlot(side);
  const unit = slot?.unit;
  if (!slot || !unit || unit.snap.destroyed === false) return false;
  const { cx, cy, size } = unit;
  const isBig = size > BIG_SHIP;
  взрыв(battle, cx, cy, isFinalBlow);
  debris(battle, cx, cy, isBig ? 8 : 5);
  вспышка(battle, cx, cy, isFinalBlow ? 1.6 : isBig ? 1.15 : 0.8);
  if (size >= SHAKES_FIELD) shakeField(battle, SHAKE_LASTS);
  host.звук?.('explosion', 0.8);

  unit.active = false;
  unit.режим = 'мёртв';
  unit.el.classList.add('dead');
  afterRealTime(battle, MARKER_STAYS, () => unit.el.remove());
  slot.unit = null;
  side.losses++;
  battle.fallen.add(unit.snap);
  updateCounters(battle);
  if (!battle.точныйПовтор) callReserve(battle, side, slot);
  return true;
}

function anySlot({ slots }: BattleSide): FormationSlot | undefined {
  const taken = slots.filter(({ unit }) => unit);
  const active = taken.filter(({ unit }) => unit!.active);
  return pickRandom((active.length ? active : taken).filter(({ unit }) => unit!.snap.destroyed !== false));
}

function callReserve(battle: Battle, side: BattleSide, slot: FormationSlot): void {
  const next = side.reserve.shift();
  if (!next) return;
  consumeReserveEl(side);
  afterBattleTime(battle, RESERVE_COMES_AFTER, () => {
    if (!slot.unit) spawnUnit(battle, side, slot, next, true);
  });
}

/** A ship badly hit trails smoke until it dies. */
export function checkBurning(battle: Battle, unit: BattleUnit): void {
  if (unit.burning || unit.hp >= BURNS_BELOW) return;
  unit.burning = true;
  unit.el.classList.add('burning');
  const burn = () => {
    if (!unit.active) return;
    smokePuff(battle, unit.cx, unit.cy);
    afterBattleTime(battle, between(260, 520), burn);
  };
  burn();
}
