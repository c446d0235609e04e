/** Theory: the five science fields and the ladder of levels, which the calendar holds back. */
import { TECH_CATS, TECH_LEVELS, TECH_PACE_SCALE, type TheoryLevel } from '../content';
import type { Player } from '../state';
import { catLevelFromPoints, currentYear, theoryUnlockYear } from '../state';

/** In prices of the level. */
const LONG_WAIT = 1.5;
const HIGHEST_PRIORITY = 2;

/** Spreads points over the fields and tries one level; returns the number of levels gained. */
export function applyTheoryPoints(player: Player, points: number): number {
  const sum = (player.catAlloc ?? []).reduce((total, weight) => total + weight, 0);
  // With every field switched off science goes on, spread evenly.
  const weight = (field: number) => (sum > 0 ? player.catAlloc[field] : 1);
  const whole = sum > 0 ? sum : player.catPoints.length;
  player.catPoints = player.catPoints.map((held, field) => held + (points * weight(field)) / whole);
  player.theoryProgress = (player.theoryProgress || 0) + points;
  return tryAdvanceTheoryLevel(player) ? 1 : 0;
}

/**
 * The fields that hold the next level back: those that get no points, without which it will never come, and once it
 * is long overdue, the slow ones too, if they can be given more.
 */
export function fieldsForgotten(player: Player): string[] {
  const next = TECH_LEVELS[player.theoryLevel + 1];
  const cost = next && next.cost * TECH_PACE_SCALE;
  if (!next || player.theoryProgress < cost) return [];
  const isSpread = player.catAlloc.every((weight) => weight <= 0);
  const isLate = player.theoryProgress >= LONG_WAIT * cost;
  const enough = isLate ? HIGHEST_PRIORITY : isSpread ? 0 : 1;
  const forgotten = fieldsMissing(player, next).filter((field) => player.catAlloc[field] < enough);
  return forgotten.map((field) => TECH_CATS[field]);
}

/** At most one level; points beyond its cost are lost while it waits for its year. */
export function tryAdvanceTheoryLevel(player: Player): boolean {
  const level = player.theoryLevel + 1;
  const next = TECH_LEVELS[level];
  if (!next || fieldsMissing(player, next).length) return false;
  const cost = next.cost * TECH_PACE_SCALE;
  if (player.theoryProgress < cost) return false;
  if (currentYear() < theoryUnlockYear(level)) {
    player.theoryProgress = cost;
    return false;
  }
  player.theoryProgress -= cost;
  player.theoryLevel = level;
  return true;
}

function fieldsMissing({ catPoints }: Player, { req }: TheoryLevel): number[] {
  return [...req.keys()].filter((field) => catLevelFromPoints(catPoints[field]) < req[field]);
}
