/** Theory: the five science fields and the ladder of levels, which the calendar holds back. */
import { TECH_LEVELS, TECH_PACE_SCALE } from '../content';
import type { Player } from '../state';
import { catLevelFromPoints, currentYear, theoryUnlockYear } from '../state';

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

/** At most one level; points beyond its cost are lost while it waits for its year. */
export function tryAdvanceTheoryLevel(player: Player): boolean {
  const level = player.theoryLevel + 1;
  const next = TECH_LEVELS[level];
  if (!next?.req.every((needed, field) => catLevelFromPoints(player.catPoints[field]) >= needed)) {
    return false;
  }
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
