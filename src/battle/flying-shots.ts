/**
 * Every shot is a node that flies from its shooter to a fixed point, or, for the beams, one node that stays while
 * the pair fights. Damage comes from the report; only in a battle without a record does a landing shot hurt.
 */
import { собратьСнаряд } from '../hud/shot-markup';
import { host } from '../rules/host';
import { degreesTo, lengthOf } from './angles';
import { afterBattleTime, afterRealTime, type Battle, isRichlyDrawn } from './battle';
import { between } from './chance';
import { applyHit } from './damage';
import { addEffect } from './effect-nodes';
import type { BattleUnit, Point } from './records';
import { shotLook } from './shot-looks';
import type { ShotSource } from './view-api';

const TRAIL_PUFFS = 4;
const TRAIL_EVERY = 90;
const SHORTEST_FLIGHT = 60;
const BEAM_FADES = 220;
/** One kind may sound this often, and all together: a volley of many guns must not rattle. */
const KIND_SOUNDS_EVERY = 140;
const ANY_SOUNDS_EVERY = 55;
const ANY_KIND = 'any';

export interface Shot {
  readonly src: BattleUnit | ShotSource | null | undefined;
  readonly tgt: BattleUnit | null | undefined;
  /** Where it flies; a miss goes past the target. */
  readonly aim: Point;
  readonly isMiss: boolean;
  readonly wtype: string;
  /** Milliseconds, where the record tells them. */
  flight?: number;
}

export function fireAt(battle: Battle, shot: Shot): void {
  const { src, tgt, wtype } = shot;
  if (!src?.active || !tgt?.active) return;
  if (shotLook(wtype).isBeam) завестиЛуч(battle, src, tgt, wtype);
  else launch(battle, shot, src, tgt);
}

/** The place beyond a target where a missing shot goes. */
export function beyond(src: { cx: number; cy: number }, tgt: BattleUnit, far: number): Point {
  const dx = tgt.cx - src.cx;
  const dy = tgt.cy - src.cy;
  const length = lengthOf(dx, dy) || 1;
  return { x: tgt.cx + (dx / length) * far, y: tgt.cy + (dy / length) * far };
}

interface ShotNode {
  readonly wrap: HTMLElement;
  readonly projectile: HTMLElement;
  /** Whose shot it carries now. */
  battle: Battle;
  shot: Shot;
  tgt: BattleUnit;
}

/** Nodes whose shots have landed, by weapon look, for the next ones. */
const spareShots = new Map<string, ShotNode[]>();

export function forgetSpareShots(): void {
  spareShots.clear();
}

function launch(battle: Battle, shot: Shot, src: BattleUnit | ShotSource, tgt: BattleUnit): void {
  const { aim, wtype, isMiss } = shot;
  const path = lengthOf(aim.x - src.cx, aim.y - src.cy);
  const turn = `${degreesTo(src.cx, src.cy, aim.x, aim.y).toFixed(1)}deg`;
  const { colour, leavesTrail } = shotLook(wtype);
  if (isRichlyDrawn()) {
    const style = addEffect(battle, 'battle-muzzle', src.cx, src.cy);
    style.setProperty('--огонь', colour);
    style.setProperty('--угол', turn);
  }
  звукВыстрела(battle, wtype);

  const node = spareShots.get(wtype)?.pop() ?? newShotNode(battle, shot, tgt, colour, path);
  node.battle = battle;
  node.shot = shot;
  node.tgt = tgt;
  const { wrap, projectile } = node;
  wrap.style.left = `${src.cx.toFixed(1)}px`;
  wrap.style.top = `${src.cy.toFixed(1)}px`;
  wrap.style.transform = `rotate(${turn})`;
  wrap.dataset.к = `${aim.x.toFixed(1)},${aim.y.toFixed(1)}`;
  wrap.dataset.цвет = colour;
  if (isMiss) wrap.dataset.промах = '1';
  else delete wrap.dataset.промах;
  projectile.style.setProperty('--dist', `${path.toFixed(1)}px`);
  projectile.style.animationDuration = flightOf(battle, shot);
  battle.page.мир.append(wrap);
  if (leavesTrail) leaveTrail(battle, src, aim);
}

/** Without a time from the record the style's own holds for the weapon. */
function flightOf({ точныйПовтор, шагПовтора }: Battle, { flight }: Shot): string {
  if (flight !== undefined) return `${Math.max(SHORTEST_FLIGHT, flight)}ms`;
  return точныйПовтор ? `${LANDS_WITHIN_STEP * шагПовтора}ms` : '';
}

/** Share of a replay step after which the shots of a frame land and their damage is shown. */
export const LANDS_WITHIN_STEP = 0.65;

function newShotNode(battle: Battle, shot: Shot, tgt: BattleUnit, colour: string, path: number): ShotNode {
  const wrap = document.createElement('div');
  wrap.className = 'battle-shot-wrap';
  const projectile = собратьСнаряд(shot.wtype, colour, path);
  wrap.append(projectile);
  const node: ShotNode = { wrap, projectile, battle, shot, tgt };
  wrap.addEventListener('animationend', ({ target }) => {
    if (target === projectile) land(node);
  });
  return node;
}

function land(node: ShotNode): void {
  const { battle, shot, tgt, wrap, projectile } = node;
  wrap.remove();
  const spare = spareShots.get(shot.wtype);
  if (spare) spare.push(node);
  else spareShots.set(shot.wtype, [node]);
  if (shot.isMiss || !tgt.active) return;
  // The rockets of a salvo strike beside one another.
  for (const _ of projectile.children) {
    const x = shot.aim.x + between(-8, 8);
    const style = addEffect(battle, 'battle-hit-flash', x, shot.aim.y + between(-8, 8), 'искра-залпа');
    style.setProperty('--огонь', shotLook(shot.wtype).colour);
  }
  applyHit(battle, tgt, shot.src, shot.wtype);
}

function leaveTrail(battle: Battle, { cx, cy }: BattleUnit | ShotSource, { x, y }: Point): void {
  let puffs = 0;
  const puff = () => {
    const share = ++puffs / (TRAIL_PUFFS + 1);
    addEffect(battle, 'battle-trail', cx + (x - cx) * share, cy + (y - cy) * share);
  };
  for (let i = 1; i <= TRAIL_PUFFS; i++) afterBattleTime(battle, i * TRAIL_EVERY, puff);
}

/** A pair keeps one beam, however often it fires. */
function завестиЛуч(battle: Battle, src: BattleUnit | ShotSource, tgt: BattleUnit, wtype: string): void {
  const { живыеЛучи, page } = battle;
  const key = `${src.snap?.id ?? ''}>${tgt.snap.id}`;
  if (живыеЛучи.has(key)) return;
  звукВыстрела(battle, wtype);
  const wrap = document.createElement('div');
  wrap.className = 'battle-shot-wrap';
  const луч = document.createElement('div');
  луч.className = `battle-shot shot-beam beam-live луч-${wtype}`;
  луч.style.setProperty('--огонь', shotLook(wtype).colour);
  wrap.append(луч);
  page.мир.append(wrap);
  живыеЛучи.set(key, { src, tgt, луч, wrap });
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

function звукВыстрела({ shotTimes }: Battle, wtype: string): void {
  const now = performance.now();
  if (now - (shotTimes.get(wtype) ?? -Infinity) < KIND_SOUNDS_EVERY) return;
  if (now - (shotTimes.get(ANY_KIND) ?? -Infinity) < ANY_SOUNDS_EVERY) return;
  shotTimes.set(wtype, now);
  shotTimes.set(ANY_KIND, now);
  const { track, rate, loudness } = shotLook(wtype);
  host.звук?.(track, loudness, rate);
}
