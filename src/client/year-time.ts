/** The clocks by which the client moves: seconds for what turns and pulses, and the share of the year for ships. */
import { clamp, settings } from '../rules/state';
import { UI } from './interface-state';

/** A year at speed ×1, in milliseconds. */
export const AUTO_PLAY_INTERVAL = 3000;
export const SPEED_STEPS: readonly number[] = [1, 1.5, 2, 3];

/** Seconds. It stands still while the map can't be seen. */
export let ANIM_T = 0;
/** Wall-clock time at which the current year of a party played alone began. */
export let autoPlayTickStartTime: number | null = null;

export function setAnimationTime(seconds: number): void {
  ANIM_T = seconds;
}

export function markYearStart(time: number): void {
  autoPlayTickStartTime = time;
}

/** A stored speed that is no step of the button counts as ×1. */
export function gameSpeed(): number {
  const chosen = settings.gameSpeed ?? 1;
  return SPEED_STEPS.includes(chosen) ? chosen : 1;
}

export function turnInterval(): number {
  return Math.round(AUTO_PLAY_INTERVAL / gameSpeed());
}

/** How much of the current year has passed in a party played alone; ships stand still while the clock is off. */
export function turnFraction(): number {
  if (!UI.autoPlay || autoPlayTickStartTime === null) return 0;
  return clamp((Date.now() - autoPlayTickStartTime) / turnInterval(), 0, 1);
}
