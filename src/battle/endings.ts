/**
 * The end of a battle: its clock stops, the dead blow up one after another, the winners close ranks, and the card
 * tells the rest. It all runs in real time and happens once.
 */

import { t } from '../lang';
import { COLONIZER_HULL, модельКорабля } from '../render3d';
import { host } from '../rules/host';
import { degreesTo } from './angles';
import { afterRealTime, type Battle, part, setPhase, updateCounters } from './battle';
import { between } from './chance';
import { stopForGood } from './clock';
import { killOne } from './damage';
import { addEffect } from './effect-nodes';
import { addCaption } from './field-labels';
import { погаситьВсеЛучи } from './flying-shots';
import { afterDash, ring, ringCentre, wedge } from './formations';
import { DASHING, FALLING, glideTo, SETTLING } from './glide';
import { battleIconSize } from './hulls';
import { ownVictory, systemFell } from './own-side';
import type { BattleSide, BattleUnit, FormationSlot } from './records';
import { lossesOf } from './scripted-battle';
import { снятьФокус } from './ship-focus';
import { closeInspection } from './ship-inspection';
import { showSummary } from './summary';
import { reveal, share, showHp } from './units';
import type { SceneShip } from './view-api';

const DEATH_EVERY = 130;
const CLEARED_AFTER = 400;
const CARD_AFTER_SKIP = 60;
const LONGEST_SCENE = 1500;
const PLAIN_SCENE = 1000;
const LANDING_LASTS = 2100;
const TOUCHES_DOWN = 1180;
const DASH_AFTER = 950;
/** Of the world's radius, down to where it is touched. */
const SINKS_BY = 0.6;

/** `instant` is a skip: the outcome without the closing scene. */
export function finish(battle: Battle, instant = false): void {
  const { clock, page, report, att, def } = battle;
  if (clock.finished) return;
  stopForGood(clock);
  page.root.classList.remove('battle-paused');
  const victory = ownVictory(report);
  if (victory !== null) host.звук?.(victory ? 'win' : 'lose');
  погаситьВсеЛучи(battle);

  const [winner, loser] = report.outcome === 'attacker' ? [att, def] : [def, att];
  const dying = settleFates(battle, loser);
  dying.forEach(({ side, slot }, i) => {
    const isLast = i === dying.length - 1;
    const die = () => killOne(battle, side, isLast && !instant, slot);
    if (instant) die();
    else afterRealTime(battle, i * DEATH_EVERY, die);
  });
  const deathsLast = instant ? 0 : dying.length * DEATH_EVERY;
  afterRealTime(battle, deathsLast + 30, () => {
    const { lostAtt, lostDef } = lossesOf(report);
    att.losses = lostAtt;
    def.losses = lostDef;
    updateCounters(battle);
  });
  const landing = systemFell(report) ? landingScene(battle, winner) : 0;
  if (instant) {
    afterRealTime(battle, CARD_AFTER_SKIP, () => showEnding(battle));
    return;
  }
  const cleared = Math.max(CLEARED_AFTER, deathsLast + landing);
  const isBreakthrough = systemFell(report);
  const isPrizeTaken = (report.capturedColonizers ?? 0) > 0;
  afterRealTime(battle, cleared, () => {
    if (!hasWinner(battle)) return;
    if (isPrizeTaken) encircleScene(battle, winner, loser);
    else victoryFormation(battle, winner, isBreakthrough);
  });
  const scene = isPrizeTaken || isBreakthrough ? LONGEST_SCENE : PLAIN_SCENE;
  afterRealTime(battle, cleared + scene, () => showEnding(battle));
}

function hasWinner({ report: { outcome } }: Battle): boolean {
  return outcome === 'attacker' || outcome === 'defender';
}

interface Fate {
  readonly side: BattleSide;
  readonly slot: FormationSlot;
}

/** Who dies now; all others stand with what the report has left of them. */
function settleFates(battle: Battle, loser: BattleSide): Fate[] {
  const { att, def, report } = battle;
  const ships = [...report.attackerShips, ...report.defenderShips];
  const isExact = ships.some(({ destroyed }) => typeof destroyed === 'boolean');
  const dying: Fate[] = [];
  for (const side of [att, def]) {
    for (const slot of side.slots) {
      const { unit } = slot;
      if (!unit) continue;
      reveal(unit);
      const { destroyed, hpAfter, maxHp } = unit.snap;
      if (destroyed ?? (side === loser && hasWinner(battle))) {
        dying.push({ side, slot });
      } else if (hpAfter !== undefined) {
        unit.hp = share(hpAfter, maxHp);
        showHp(unit);
      }
    }
    if (battle.точныйПовтор) side.reserve = side.reserve.filter(({ destroyed }) => !destroyed);
    else if (!isExact && side === loser) side.reserve = [];
  }
  return dying;
}

/** A colonizer of the winner comes down on the fallen world; answers how long that takes. */
function landingScene(battle: Battle, winner: BattleSide): number {
  const { field, report } = battle;
  const planet = field.planetGeo;
  const [settler] = winner.civil;
  if (!settler || !planet) return 0;
  const way = -Math.PI / 2 + between(-0.25, 0.25);
  const x = planet.cx + 0.92 * planet.r * Math.cos(way);
  const y = planet.cy + 0.92 * planet.r * Math.sin(way);
  descend(battle, winner, settler, x, y);
  afterRealTime(battle, TOUCHES_DOWN, () => {
    addEffect(battle, 'landing-flash', x, y);
    addEffect(battle, 'colony-light', x, y);
    addEffect(battle, 'landing-ring', x, y).node.style.borderColor = planet.colors[2] ?? '';
    const text = t(report.scene?.hasColony ? 'battle.colonyTaken' : 'battle.systemFree');
    addCaption(battle, planet.cx, Math.max(24, y - 62), text);
  });
  return LANDING_LASTS;
}

function descend(
  battle: Battle,
  { side, scale, raceId, pirate, рой }: BattleSide,
  settler: BattleUnit['snap'],
  x: number,
  y: number,
): void {
  const модель = модельКорабля(raceId, COLONIZER_HULL, pirate, рой);
  if (!модель) return;
  const { АРЕНА, АРЕНА_ЛЕВО, FH } = battle.field;
  const cx = АРЕНА_ЛЕВО + АРЕНА * (side === 'left' ? 0.16 : 0.84);
  const cy = FH * 0.42;
  const ship: SceneShip = {
    модель,
    cx,
    cy,
    h: 0,
    курс: degreesTo(cx, cy, x, y),
    size: battleIconSize(settler, scale),
  };
  battle.sceneShips.push(ship);
  const far = { cx: x, cy: y, h: -SINKS_BY * (battle.field.planetGeo?.r ?? 0), size: ship.size * 0.3 };
  glideTo(battle, ship, far, TOUCHES_DOWN, FALLING);
  afterRealTime(battle, TOUCHES_DOWN, () => battle.sceneShips.splice(battle.sceneShips.indexOf(ship), 1));
}

/** The winners close a ring around the settlers they have taken. */
function encircleScene(battle: Battle, winner: BattleSide, loser: BattleSide): void {
  const ships = unitsOf(winner);
  if (!ships.length) return;
  const centre = ringCentre(battle.field);
  addEffect(battle, 'prize-ring', centre.x, centre.y);
  showPrizes(battle, loser, centre.x, centre.y);
  ring(ships.length, centre).forEach((place, i) => {
    const курс = degreesTo(place.x, place.y, centre.x, centre.y);
    glideTo(battle, ships[i], { cx: place.x, cy: place.y, курс }, 1000, SETTLING);
  });
  afterRealTime(battle, 1000, () => {
    addCaption(battle, centre.x, centre.y - 74, t('battle.coloniserTaken'));
  });
}

const PRIZE_GAP = 46;

function showPrizes(battle: Battle, { civil, raceId, pirate, рой }: BattleSide, x: number, y: number): void {
  const taken = civil.slice(0, battle.report.capturedColonizers ?? 0);
  taken.forEach((settler, i) => {
    const модель = модельКорабля(raceId, COLONIZER_HULL, pirate, рой);
    if (!модель) return;
    const cx = x + (i - (taken.length - 1) / 2) * PRIZE_GAP;
    battle.sceneShips.push({ модель, cx, cy: y, h: 0, курс: 90, size: battleIconSize(settler, 1) });
  });
}

/** A wedge, which leaps ahead when it has broken through. */
function victoryFormation(battle: Battle, winner: BattleSide, isBreakthrough: boolean): void {
  const ships = unitsOf(winner);
  const isHeadingRight = winner.side === 'left';
  const курс = isHeadingRight ? 0 : 180;
  const places = wedge(ships, isHeadingRight, battle.field);
  places.forEach((place, i) => {
    glideTo(battle, ships[i], { cx: place.x, cy: place.y, курс }, 900, SETTLING);
    if (!isBreakthrough) return;
    afterRealTime(battle, DASH_AFTER + i * 70, () => {
      const cx = afterDash(place.x, isHeadingRight, battle.field);
      glideTo(battle, ships[i], { cx }, 1050, DASHING);
    });
  });
}

function unitsOf({ slots }: BattleSide): BattleUnit[] {
  return slots.flatMap(({ unit }) => unit ?? []);
}

function showEnding(battle: Battle): void {
  setPhase(battle, t(systemFell(battle.report) ? 'battle.systemFell' : 'battle.attackRepelled'));
  // Their cards would lie on this one.
  снятьФокус(battle);
  closeInspection(battle);
  showSummary(battle);
  part(battle, 'battle-close')?.classList.remove('hidden');
  for (const id of ['battle-skip', 'battle-pause']) part(battle, id)?.classList.add('hidden');
  battle.page.root.classList.add('бой-итог');
}
