/**
 * Every shot is a node that flies from its shooter to a fixed point, or, for the beams, one node that stays while
 * the pair fights. Damage comes from the report; only in a battle without a record does a landing shot hurt.
 */

import { собратьСнаряд } from '../hud/shot-markup';
import type { WeaponLook } from '../rules/content';
import { host } from '../rules/host';
import { lengthOf } from '../rules/state';
import { degreesTo } from './angles';
import { afterBattleTime, afterRealTime, type Battle, isRichlyDrawn } from './battle';
import { between } from './chance';
import { applyHit } from './damage';
import { addEffect, colourEffect, inWhole, keepSpare, newEffect, placeEffect } from './effect-nodes';
import type { BattleUnit, Point } from './records';
import { shotLook } from './shot-looks';
import type { Effect, ShotInFlight, ShotSource } from './view-api';

const TRAIL_PUFFS = 4;
const TRAIL_EVERY = 90;
const BEAM_FADES = 220;
/** One kind may sound this often, and all together: a volley of many guns must not rattle. */
const KIND_SOUNDS_EVERY = 140;
const ANY_SOUNDS_EVERY = 55;
const ANY_KIND = 'any';

/** From the order to fire until it has landed; then its record and its node serve the next one. */
export interface Shot extends ShotInFlight {
  readonly wtype: WeaponLook;
  readonly effect: Effect;
  /** A miss goes past the target. */
  readonly aim: Point;
  battle: Battle;
  src: BattleUnit | ShotSource;
  tgt: BattleUnit;
  isMiss: boolean;
  flight: number;
}

/** By weapon look. */
const spareShots = new Map<WeaponLook, Shot[]>();

/** Shots and trails of a battle that is over would keep it in memory. */
export function forgetSpareShots(): void {
  spareShots.clear();
  spareTrails.length = 0;
}

export function prepareShot(
  battle: Battle,
  src: BattleUnit | ShotSource,
  tgt: BattleUnit,
  wtype: WeaponLook,
): Shot {
  const shot = spareShots.get(wtype)?.pop() ?? newShot(wtype);
  shot.battle = battle;
  shot.src = src;
  shot.tgt = tgt;
  shot.aim.x = tgt.cx;
  shot.aim.y = tgt.cy;
  shot.isMiss = false;
  shot.flight = 0;
  return shot;
}

export function missBy(shot: Shot, far: number): void {
  const { src, tgt, aim } = shot;
  const dx = tgt.cx - src.cx;
  const dy = tgt.cy - src.cy;
  const length = lengthOf(dx, dy) || 1;
  shot.isMiss = true;
  aim.x = tgt.cx + (dx / length) * far;
  aim.y = tgt.cy + (dy / length) * far;
}

export function fireAt(shot: Shot): void {
  const { battle, src, tgt, wtype } = shot;
  const canFire = src.active && tgt.active;
  if (canFire && !shotLook(wtype).isBeam) {
    launch(shot);
    return;
  }
  if (canFire) {
    завестиЛуч(battle, src, tgt, wtype);
    if (!shot.isMiss) applyHit(battle, tgt, src, wtype);
  }
  keepSpare(spareShots, wtype, shot);
}

function newShot(wtype: WeaponLook): Shot {
  const { colour } = shotLook(wtype);
  const wrap = document.createElement('div');
  wrap.className = 'battle-shot-wrap';
  wrap.dataset.цвет = colour;
  const projectile = собратьСнаряд(wtype, colour, 0);
  wrap.append(projectile);
  const effect = newEffect(wrap, 'battle-shot-wrap');
  effect.colour = colour;
  const shot = { wtype, effect, projectile, aim: { x: 0, y: 0 } } as Shot;
  effect.shot = shot;
  wrap.addEventListener('animationend', ({ target }) => {
    if (target === projectile) land(shot);
  });
  return shot;
}

function launch(shot: Shot): void {
  const { battle, src, aim, wtype, effect, projectile } = shot;
  const { colour, leavesTrail } = shotLook(wtype);
  const turn = `${degreesTo(src.cx, src.cy, aim.x, aim.y).toFixed(1)}deg`;
  if (isRichlyDrawn()) {
    const muzzle = addEffect(battle, 'battle-muzzle', src.cx, src.cy);
    colourEffect(muzzle, colour);
    muzzle.node.style.setProperty('--угол', turn);
  }
  звукВыстрела(battle, wtype);

  shot.flight = flightOf(shot);
  effect.x = src.cx;
  effect.y = src.cy;
  placeEffect(effect);
  const { style, dataset } = effect.node;
  style.rotate = turn;
  dataset.к = `${aim.x.toFixed(1)},${aim.y.toFixed(1)}`;
  if (shot.isMiss) dataset.промах = '1';
  else delete dataset.промах;
  projectile.style.setProperty('--dist', inWhole(lengthOf(aim.x - src.cx, aim.y - src.cy), 'px'));
  projectile.style.animationDuration = shot.flight ? inWhole(shot.flight, 'ms') : '';
  battle.page.мир.append(effect.node);
  if (leavesTrail) leaveTrail(shot);
}

/** Without a time from the record the style's own holds for the weapon. */
function flightOf({ battle: { точныйПовтор, шагПовтора }, flight }: Shot): number {
  return flight || (точныйПовтор ? LANDS_WITHIN_STEP * шагПовтора : 0);
}

/** Share of a replay step after which the shots of a frame land and their damage is shown. */
export const LANDS_WITHIN_STEP = 0.65;

function land(shot: Shot): void {
  const { battle, src, tgt, aim, wtype, effect, projectile } = shot;
  effect.node.remove();
  keepSpare(spareShots, wtype, shot);
  if (shot.isMiss || !tgt.active) return;
  // The rockets of a salvo strike beside one another.
  for (let i = 0; i < projectile.childElementCount; i++) {
    const x = aim.x + between(-8, 8);
    const y = aim.y + between(-8, 8);
    colourEffect(addEffect(battle, 'battle-hit-flash', x, y, 0, 'искра-залпа'), effect.colour);
  }
  applyHit(battle, tgt, src, wtype);
}

interface Trail {
  battle: Battle;
  x: number;
  y: number;
  dx: number;
  dy: number;
  puffs: number;
}

const spareTrails: Trail[] = [];

function leaveTrail({ battle, src, aim }: Shot): void {
  const trail = spareTrails.pop() ?? ({} as Trail);
  trail.battle = battle;
  trail.x = src.cx;
  trail.y = src.cy;
  trail.dx = aim.x - src.cx;
  trail.dy = aim.y - src.cy;
  trail.puffs = 0;
  for (let i = 1; i <= TRAIL_PUFFS; i++) afterBattleTime(battle, i * TRAIL_EVERY, puff, trail);
}

function puff(trail: Trail): void {
  const { battle, x, y, dx, dy } = trail;
  const share = ++trail.puffs / (TRAIL_PUFFS + 1);
  addEffect(battle, 'battle-trail', x + dx * share, y + dy * share);
  if (trail.puffs === TRAIL_PUFFS) spareTrails.push(trail);
}

/** A pair keeps one beam, however often it fires. */
function завестиЛуч(battle: Battle, src: BattleUnit | ShotSource, tgt: BattleUnit, wtype: WeaponLook): void {
  const { живыеЛучи, page } = battle;
  const key = `${src.snap?.id ?? ''}>${tgt.snap.id}`;
  if (живыеЛучи.has(key)) return;
  звукВыстрела(battle, wtype);
  const wrap = document.createElement('div');
  wrap.className = 'battle-shot-wrap';
  const луч = document.createElement('div');
  луч.className = `battle-shot shot-beam beam-live луч-${wtype}`;
  const { colour } = shotLook(wtype);
  луч.style.setProperty('--огонь', colour);
  wrap.append(луч);
  page.мир.append(wrap);
  живыеЛучи.set(key, { src, tgt, colour, луч, wrap });
}

/** Puts out the beams of those who fight no more. */
export function обновитьЛучи(battle: Battle): void {
  for (const [key, { src, tgt, луч, wrap }] of battle.живыеЛучи) {
    if (src.active && tgt.active) continue;
    луч.classList.add('beam-off');
    battle.живыеЛучи.delete(key);
    afterRealTime(battle, BEAM_FADES, () => wrap.remove());
  }
}

export function погаситьВсеЛучи({ живыеЛучи }: Battle): void {
  for (const { wrap } of живыеЛучи.values()) wrap.remove();
  живыеЛучи.clear();
}

function звукВыстрела({ shotTimes }: Battle, wtype: WeaponLook): void {
  const now = performance.now();
  if (now - (shotTimes.get(wtype) ?? -Infinity) < KIND_SOUNDS_EVERY) return;
  if (now - (shotTimes.get(ANY_KIND) ?? -Infinity) < ANY_SOUNDS_EVERY) return;
  shotTimes.set(wtype, now);
  shotTimes.set(ANY_KIND, now);
  const { track, rate, loudness } = shotLook(wtype);
  host.звук?.(track, loudness, rate);
}
