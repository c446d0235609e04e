/**
 * The end of a battle: its clock stops, the dead blow up one after another, the winners close ranks, and the card
 * tells the rest. It all runs in real time and happens once.
 */

import { neighbours } from '../client/rooms';
import { t } from '../lang';
import { COLONIZER_HULL, модельКорабля } from '../render3d';
import { host } from '../rules/host';
import { degreesTo } from './angles';
import { afterRealTime, type Battle, part, setPhase, updateCounters } from './battle';
import { stopForGood } from './clock';
import { killOne } from './damage';
import { addEffect, colourEffect, newEffect } from './effect-nodes';
import { addCaption } from './field-labels';
import { погаситьВсеЛучи } from './flying-shots';
import { afterDash, ring, ringCentre, wedge } from './formations';
import { DASHING, FALLING, glideTo, SETTLING } from './glide';
import { battleIconSize } from './hulls';
import { hasWinner, isForColony, landingCaption, ownVictory, systemFell } from './own-side';
import type { BattleSide, BattleUnit, FormationSlot, Point, Snapshot } from './records';
import { lossesOf } from './scripted-battle';
import { снятьФокус } from './ship-focus';
import { closeInspection } from './ship-inspection';
import { noteSummary, safeColour, showSummary } from './summary';
import { reveal, share, showHp } from './units';
import { battleView, type LandingPlace, type SceneShip } from './view-api';

const DEATH_EVERY = 130;
const CLEARED_AFTER = 400;
const CARD_AFTER_SKIP = 60;
const LONGEST_SCENE = 1500;
const PLAIN_SCENE = 1000;
const LANDING_LASTS = 2100;
const TOUCHES_DOWN = 1180;
/**
 * Later than the 900 ms that the wedge takes to form, so a ship has reached its place before it
 * leaps.
 */
const DASH_AFTER = 950;
/** In the world's radii. */
const CAPTION_ABOVE = 0.4;
const LIT_GROUND = 0.08;
const SHOCKED_GROUND = 0.25;

/** `instant` is a skip: the outcome without the closing scene. */
export function finish(battle: Battle, instant = false): void {
  const { clock, page, report, att, def } = battle;
  // A skip during the closing scene ends here, so deaths, sounds and timers aren't started twice.
  if (clock.finished) return;
  stopForGood(clock);
  page.root.classList.remove('battle-paused');
  const victory = ownVictory(report);
  if (victory !== null) host.звук?.(victory ? 'win' : 'lose');
  погаситьВсеЛучи(battle);

  // Any outcome but 'attacker' puts the defender in the winner's place, a draw too. What needs a
  // real victory must therefore ask hasWinner as well.
  const [winner, loser] = report.outcome === 'attacker' ? [att, def] : [def, att];
  const dying = settleFates(battle, loser);
  dying.forEach(({ side, slot }, i) => {
    const isLast = i === dying.length - 1;
    // Only the last ship gets the final explosion, and in a skip none does. Otherwise the deaths
    // come 130 ms apart, the fourth at 390 ms.
    const die = () => killOne(battle, side, isLast && !instant, slot);
    if (instant) die();
    else afterRealTime(battle, i * DEATH_EVERY, die);
  });
  const deathsLast = instant ? 0 : dying.length * DEATH_EVERY;
  // killOne raises the losses one by one; the report's totals replace them after the last death.
  // Three deaths end at 260 ms and the totals come at 420. In a skip they come at 30 ms, before
  // the card at 60.
  afterRealTime(battle, deathsLast + 30, () => {
    const { lostAtt, lostDef } = lossesOf(report);
    att.losses = lostAtt;
    def.losses = lostDef;
    updateCounters(battle);
  });
  if (isForColony(report)) {
    setPhase(battle, t(systemFell(report) ? 'battle.systemFell' : 'battle.attackRepelled'));
  }
  const landing = systemFell(report) ? landingScene(battle, winner) : 0;
  if (instant) {
    afterRealTime(battle, CARD_AFTER_SKIP, () => showEnding(battle));
    return;
  }
  // The winners wait for both the deaths and the landing: five deaths and a landing give 650 +
  // 2100 = 2750 ms. With neither, the wait is 400.
  const cleared = Math.max(CLEARED_AFTER, deathsLast + landing);
  const isBreakthrough = systemFell(report);
  const isPrizeTaken = (report.capturedColonizers ?? 0) > 0;
  afterRealTime(battle, cleared, () => {
    // Without a winner no formation is flown, but the card still comes after the same wait.
    if (!hasWinner(report)) return;
    if (isPrizeTaken) encircleScene(battle, winner, loser);
    else victoryFormation(battle, winner, isBreakthrough);
  });
  const scene = isPrizeTaken || isBreakthrough ? LONGEST_SCENE : PLAIN_SCENE;
  afterRealTime(battle, cleared + scene, () => showEnding(battle));
}

/**
 * Holds the slot and not just the ship, because killOne takes the ship from its slot and empties
 * it.
 */
interface Fate {
  readonly side: BattleSide;
  readonly slot: FormationSlot;
}

/** Who dies now; all others stand with what the report has left of them. */
function settleFates(battle: Battle, loser: BattleSide): Fate[] {
  const { att, def, report } = battle;
  const ships = [...report.attackerShips, ...report.defenderShips];
  // One ship with a recorded fate is enough for the report to count as exact; it then governs the
  // reserve below.
  const isExact = ships.some(({ destroyed }) => typeof destroyed === 'boolean');
  const dying: Fate[] = [];
  for (const side of [att, def]) {
    for (const slot of side.slots) {
      const { unit } = slot;
      if (!unit) continue;
      reveal(unit);
      const { destroyed, hpAfter, maxHp } = unit.snap;
      // A recorded fate wins, even a false one on the losing side. Only a ship without one falls
      // back to the rule that the loser's ships die.
      if (destroyed ?? (side === loser && hasWinner(report))) {
        dying.push({ side, slot });
      } else if (hpAfter !== undefined) {
        unit.hp = share(hpAfter, maxHp);
        showHp(unit);
      }
    }
    // An exact replay strikes only the destroyed ships from the reserve. Where the report tells no
    // fates, the loser's reserve is emptied, so that killOne finds no ship to call up.
    if (battle.точныйПовтор) side.reserve = side.reserve.filter(({ destroyed }) => !destroyed);
    else if (!isExact && side === loser) side.reserve = [];
  }
  return dying;
}

/** A colonizer of the winner comes down on the fallen world; answers how long that takes. */
function landingScene(battle: Battle, winner: BattleSide): number {
  const settler = winner.civil.find(({ destroyed }) => !destroyed);
  const place = settler && battleView.landingPlace?.();
  // Without a surviving settler or a place to land, the zero adds no waiting time in finish.
  if (!place) return 0;
  battle.landing = place;
  descend(battle, winner, settler, place);
  afterRealTime(battle, TOUCHES_DOWN, () => {
    const { x, h, y, r } = place;
    // addEffect resets the height to null, so it has to be written after each call.
    addEffect(battle, 'landing-flash', x, y, r * SHOCKED_GROUND).h = h;
    addEffect(battle, 'landing-ring', x, y, r * SHOCKED_GROUND).h = h;
    lightColony(battle, place);
    const caption = landingCaption(battle.report);
    if (caption) addCaption(battle, x, h + r * CAPTION_ABOVE, y, t(caption));
  });
  afterRealTime(battle, LANDING_LASTS, () => {
    battle.landing = null;
  });
  return LANDING_LASTS;
}

function descend(
  battle: Battle,
  winner: BattleSide,
  settler: BattleUnit['snap'],
  { x, h, y }: LandingPlace,
): void {
  const { scale, raceId, pirate, рой } = winner;
  const модель = модельКорабля(raceId, COLONIZER_HULL, pirate, рой);
  // Without a model no ship comes down, but the flash, the ring and the colony's light still
  // appear on time.
  if (!модель) return;
  // Out of the midst of its fleet.
  const { cx, cy } = middleOf(unitsOf(winner)) ?? { cx: x, cy: y };
  const size = battleIconSize(settler, scale);
  const ship: SceneShip = { модель, isFlying: true, cx, cy, h: 0, курс: degreesTo(cx, cy, x, y), size };
  battle.sceneShips.push(ship);
  // The ship shrinks to 0.3 of its size as it falls, from 40 to 12, and is taken off the scene
  // when the landing flash is due.
  glideTo(battle, ship, { cx: x, cy: y, h, size: size * 0.3 }, TOUCHES_DOWN, FALLING);
  afterRealTime(battle, TOUCHES_DOWN, () => battle.sceneShips.splice(battle.sceneShips.indexOf(ship), 1));
}

/** It stays until the screen closes. */
function lightColony({ page, report }: Battle, { x, h, y, r }: LandingPlace): void {
  const node = document.createElement('div');
  node.className = 'colony-light';
  const effect = newEffect(node, 'colony-light');
  // These go into the record alone; placeEffect isn't called, so the node's own style gets no
  // position.
  Object.assign(effect, { x, h, y, r: r * LIT_GROUND });
  colourEffect(effect, safeColour(report.scene?.planetColors?.[2]));
  page.мир.append(node);
}

/** The winners close a ring around the settlers they have taken. */
function encircleScene(battle: Battle, winner: BattleSide, loser: BattleSide): void {
  const ships = unitsOf(winner);
  if (!ships.length) return;
  const { field } = battle;
  const { x, y } = ringCentre(field);
  addEffect(battle, 'prize-ring', x, y).h = 0;
  const prizes = loser.civil.slice(0, battle.report.capturedColonizers ?? 0);
  const sizes = ships.map(({ size }) => size);
  // The ring must leave room for the row inside it: three prizes at full drawnShare ask for 138.
  // The share it answers with shrinks ships and prizes alike.
  const { places, share } = ring(sizes, prizes.length * PRIZE_GAP * field.drawnShare, field);
  showPrizes(battle, loser, prizes, { x, y }, share);
  places.forEach((place, i) => {
    const курс = degreesTo(place.x, place.y, x, y);
    const size = sizes[i] * share;
    glideTo(battle, ships[i], { cx: place.x, cy: place.y, size, курс }, 1000, SETTLING);
  });
  afterRealTime(battle, 1000, () => addCaption(battle, x, 0, y - 74, t('battle.coloniserTaken')));
}

/**
 * Also read by encircleScene above, which is safe because that runs from a timer, long after the
 * module has loaded.
 */
const PRIZE_GAP = 46;

function showPrizes(
  battle: Battle,
  { raceId, pirate, рой }: BattleSide,
  prizes: readonly Snapshot[],
  { x, y }: Point,
  share: number,
): void {
  const модель = модельКорабля(raceId, COLONIZER_HULL, pirate, рой);
  if (!модель) return;
  const gap = PRIZE_GAP * battle.field.drawnShare * share;
  prizes.forEach((settler, i) => {
    // Centres the row on x: three prizes with a gap of 46 stand at x - 46, x and x + 46, a single
    // one at x itself. They stay in sceneShips, as no timer here removes them.
    const cx = x + (i - (prizes.length - 1) / 2) * gap;
    const size = battleIconSize(settler, share);
    battle.sceneShips.push({ модель, isFlying: false, cx, cy: y, h: 0, курс: 90, size });
  });
}

/** A wedge, which leaps ahead when it has broken through. */
function victoryFormation(battle: Battle, winner: BattleSide, isBreakthrough: boolean): void {
  const ships = unitsOf(winner);
  if (!ships.length) return;
  const isHeadingRight = winner.side === 'left';
  const курс = isHeadingRight ? 0 : 180;
  const { places, share } = wedge(ships, isHeadingRight, battle.field);
  places.forEach(({ x, y }, i) => {
    const size = ships[i].size * share;
    glideTo(battle, ships[i], { cx: x, cy: y, size, курс }, 900, SETTLING);
    if (!isBreakthrough) return;
    // The ships leap one after another, the fourth at 950 + 3 * 70 = 1160 ms. A dash takes 1050
    // ms, so it is still under way when the card comes, 1500 ms after the wedge began to form.
    afterRealTime(battle, DASH_AFTER + i * 70, () => {
      glideTo(battle, ships[i], { cx: afterDash(x, isHeadingRight, battle.field) }, 1050, DASHING);
    });
  });
}

/**
 * Null for an empty fleet, which would otherwise divide by zero; descend then starts straight over
 * the landing place.
 */
function middleOf(units: readonly BattleUnit[]): Pick<BattleUnit, 'cx' | 'cy'> | null {
  if (!units.length) return null;
  const mean = (key: 'cx' | 'cy') => units.reduce((sum, unit) => sum + unit[key], 0) / units.length;
  return { cx: mean('cx'), cy: mean('cy') };
}

function unitsOf({ slots }: BattleSide): BattleUnit[] {
  return slots.flatMap(({ unit }) => unit ?? []);
}

/**
 * Both the skip and the full scene end here. Page parts that don't exist are passed over.
 */
function showEnding(battle: Battle): void {
  // Their cards would lie on this one.
  снятьФокус(battle);
  closeInspection(battle);
  showSummary(battle);
  part(battle, 'battle-close')?.classList.remove('hidden');
  for (const id of ['battle-skip', 'battle-pause']) part(battle, id)?.classList.add('hidden');
  battle.page.root.classList.add('бой-итог');
  noteSummary(battle);
  neighbours.noteBattleSeen?.();
}
