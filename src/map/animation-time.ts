/** The two clocks by which the map moves: seconds for what turns and pulses, and the share of the year for ships. */
import { clamp } from '../rules/state';
import { autoPlayTickStartTime, turnInterval } from '../shell/year-clock';
import { UI } from './interface-state';

/** Seconds. It stands still while the map can't be seen. */
export let ANIM_T = 0;

export function setAnimationTime(seconds: number): void {
  ANIM_T = seconds;
}

/** How much of the current year has passed in a party played alone; ships stand still while the clock is off. */
export function turnFraction(): number {
  if (!UI.autoPlay || autoPlayTickStartTime === null) return 0;
  return clamp((Date.now() - autoPlayTickStartTime) / turnInterval(), 0, 1);
}
