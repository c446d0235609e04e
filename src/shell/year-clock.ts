/** The year clock of a party played alone: years pass by themselves, at the chosen speed, while nothing holds them. */

import { turnFraction } from '../map/animation-time';
import { UI } from '../map/interface-state';
import { clamp, G, saveSettings, settings } from '../rules/state';
import { neighbours } from './neighbours';
import { byId, onClick, setText } from './page-elements';
import { performEndTurn } from './year-tail';

/** A year at speed ×1, in milliseconds. */
export const AUTO_PLAY_INTERVAL = 3000;
export const SPEED_STEPS: readonly number[] = [1, 1.5, 2, 3];
/** The length of the turn button's ring: a circle of radius 19.6. */
export const ET_RING_LEN = 123.15;

const RING_REFRESH = 60;
const FLASH = 520;
/** A started year is never so far gone that it ends at once. */
const LATEST_START = 0.95;
const SHORTEST_REST = 30;
/** The year of a network party before one has been measured. */
const USUAL_NETWORK_YEAR = 4000;

/** Wall-clock time at which the current year began; the map moves ships by it. */
export let autoPlayTickStartTime: number | null = null;

let autoPlayTimer: ReturnType<typeof setInterval> | undefined;
let autoPlayПервыйТик: ReturnType<typeof setTimeout> | undefined;

export function wireYearClock(): void {
  onClick('btn-autoplay', toggleAutoPlay);
  onClick('btn-speed', (event) => {
    event.stopPropagation();
    cycleGameSpeed();
  });
  onClick('mode-bar-cancel', (event) => {
    event.stopPropagation();
    neighbours.cancelSendMode?.();
  });
  updateSpeedButton();
  setInterval(updateAutoPlayButton, RING_REFRESH);
}

export function gameSpeed(): number {
  const chosen = settings.gameSpeed ?? 1;
  return SPEED_STEPS.includes(chosen) ? chosen : 1;
}

export function turnInterval(): number {
  return Math.round(AUTO_PLAY_INTERVAL / gameSpeed());
}

export function formatSpeed(speed: number): string {
  return `×${Number.isInteger(speed) ? speed : speed.toFixed(1).replace('.', ',')}`;
}

/** Starts the clock with this share of the year already gone. A network party's years are the server's. */
export function startAutoPlay(сДоли = 0): void {
  if (G?.сетеваяИгра) return;
  UI.autoPlay = true;
  clearTimers();
  const year = turnInterval();
  const share = clamp(Number(сДоли) || 0, 0, LATEST_START);
  autoPlayTickStartTime = Date.now() - Math.round(share * year);
  autoPlayПервыйТик = setTimeout(
    () => {
      autoPlayПервыйТик = undefined;
      // Before the year itself: a year that fails must not stop the clock.
      autoPlayTimer = setInterval(autoPlayTick, turnInterval());
      autoPlayTick();
    },
    Math.max(SHORTEST_REST, Math.round(year * (1 - share))),
  );
  updateAutoPlayButton();
}

export function stopAutoPlay(): void {
  UI.autoPlay = false;
  clearTimers();
  updateAutoPlayButton();
}

/** The turn button and the pause key. A network party is paused for all, when the server says so. */
export function toggleAutoPlay(): void {
  if (G?.сетеваяИгра) neighbours.сетьПоставитьПаузу?.(!neighbours.СЕТЬ?.пауза);
  else if (UI.autoPlay) stopAutoPlay();
  else startAutoPlay();
}

/** The current year goes on at the new pace from the share it had reached. */
export function cycleGameSpeed(): void {
  const share = turnFraction();
  settings.gameSpeed = SPEED_STEPS[(SPEED_STEPS.indexOf(gameSpeed()) + 1) % SPEED_STEPS.length];
  saveSettings(settings);
  updateSpeedButton();
  if (UI.autoPlay) startAutoPlay(share);
}

/** One tick of the clock. A year that is held back is never made up later. */
export function autoPlayTick(): void {
  if (!UI.autoPlay || !G) return;
  if (G.over || G.сетеваяИгра) {
    stopAutoPlay();
    return;
  }
  if (isBlockedForAutoPlay()) return;
  autoPlayTickStartTime = Date.now();
  performEndTurn();
}

/** Something on screen asks for the player's attention, so no year may pass. */
export function isBlockedForAutoPlay(): boolean {
  if (!G || G.over) return true;
  // One player's open window must not stop the years of all.
  if (G.сетеваяИгра) return Boolean(neighbours.СЕТЬ?.пауза || neighbours.СЕТЬ?.отсчёт);
  if (document.querySelector('.scrim:not(#panel-scrim)')) return true;
  if (document.querySelector('#battle-screen:not(.в-углу)')) return true;
  return UI.activePanel !== null;
}

export function updateSpeedButton(): void {
  const button = byId('btn-speed');
  setText(button, formatSpeed(gameSpeed()));
  button?.classList.toggle('hidden', Boolean(G?.сетеваяИгра));
  button?.classList.toggle('boost', gameSpeed() > 1);
}

/** The ring fills during the year; it is full and still while no year can pass. */
export function updateAutoPlayButton(): void {
  const button = byId('btn-autoplay');
  if (!button || !G) return;
  const paused = (!G.сетеваяИгра && !UI.autoPlay) || isBlockedForAutoPlay();
  button.classList.toggle('paused', paused);
  const ring = button.querySelector<SVGElement>('.et-fg');
  if (!ring) return;
  const offset = paused ? 0 : ET_RING_LEN * (1 - yearShare());
  ring.style.strokeDashoffset = offset.toFixed(2);
}

/** Restarts the button's flash, also when the last one hasn't ended. */
export function flashTurnButton(): void {
  const button = byId('btn-autoplay');
  if (!button) return;
  button.classList.remove('tick');
  void button.offsetWidth;
  button.classList.add('tick');
  setTimeout(() => button.classList.remove('tick'), FLASH);
}

function yearShare(): number {
  if (!G.сетеваяИгра) return turnFraction();
  const { годПришёл, шагГода } = neighbours.СЕТЬ ?? {};
  if (!годПришёл) return 0;
  return clamp((Date.now() - годПришёл) / (шагГода || USUAL_NETWORK_YEAR), 0, 1);
}

function clearTimers(): void {
  clearTimeout(autoPlayПервыйТик);
  clearInterval(autoPlayTimer);
  autoPlayПервыйТик = undefined;
  autoPlayTimer = undefined;
}
