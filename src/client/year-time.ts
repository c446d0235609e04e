/** The clocks by which the client moves: seconds for what turns and pulses, and the share of the year for ships. */
import { clamp, G, settings } from '../rules/state';
import { UI } from './interface-state';
import { neighbours } from './rooms';

/** A year at speed ×1, in milliseconds. */
const AUTO_PLAY_INTERVAL = 3000;
export const SPEED_STEPS: readonly number[] = [1, 1.5, 2, 3];

/** The year of a network party before one has been measured. */
export const USUAL_NETWORK_YEAR = 4000;
/** A fleet whose server has fallen silent must not be carried off the map. */
const LONGEST_GLIDE = 6;

/** Seconds. It stands still while the map can't be seen. */
export let ANIM_T = 0;
/** Wall-clock time at which the current year of a party played alone began. */
let autoPlayTickStartTime: number | null = null;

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

/** How many years the world has moved on since the state in hand; a network party gets a new one every few years. */
export function летСоСнимка(): number {
  if (!G?.сетеваяИгра) return turnFraction();
  const { времяСнимка, пауза, отсчёт, шагГода } = neighbours.СЕТЬ ?? {};
  if (!времяСнимка || пауза || отсчёт) return 0;
  return clamp((Date.now() - времяСнимка) / (шагГода || USUAL_NETWORK_YEAR), 0, LONGEST_GLIDE);
}
