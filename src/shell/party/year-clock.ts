/** The year clock of a party played alone: years pass by themselves, at the chosen speed, while nothing holds them. */

import { UI } from '../../client/interface-state';
import { byId, onClick, setText } from '../../client/page-elements';
import { neighbours } from '../../client/rooms';
import { anyWindowOpen } from '../../client/windows';
import {
  gameSpeed,
  markYearStart,
  SPEED_STEPS,
  turnFraction,
  turnInterval,
  USUAL_NETWORK_YEAR,
} from '../../client/year-time';
import { shownNumber } from '../../lang';
import { clamp, G, saveSettings, settings } from '../../rules/state';
import { isPutAway } from '../background-return';
import { isAnythingAwaited } from './stage';
import { performEndTurn } from './year-tail';

/** The length of the turn button's ring: a circle of radius 19.6. */
export const ET_RING_LEN = 123.15;

const RING_REFRESH = 60;
const FLASH = 520;
/** A started year is never so far gone that it ends at once. */
const LATEST_START = 0.95;
const SHORTEST_REST = 30;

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

export function formatSpeed(speed: number): string {
  return `×${shownNumber(speed).replace('.', ',')}`;
}

/** Starts the clock with this share of the year already gone. A network party's years are the server's. */
export function startAutoPlay(сДоли = 0): void {
  if (G?.сетеваяИгра) return;
  UI.autoPlay = true;
  clearTimers();
  const year = turnInterval();
  const share = clamp(Number(сДоли) || 0, 0, LATEST_START);
  markYearStart(Date.now() - Math.round(share * year));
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
  markYearStart(Date.now());
  performEndTurn();
}

/** Something on screen asks for the player's attention, or he can give it none, so no year may pass. */
export function isBlockedForAutoPlay(): boolean {
  if (!G || G.over) return true;
  // One player's open window must not stop the years of all.
  if (G.сетеваяИгра) return Boolean(neighbours.СЕТЬ?.пауза || neighbours.СЕТЬ?.отсчёт);
  return isPutAway() || anyWindowOpen(({ holdsYears }) => holdsYears) || isAnythingAwaited();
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
  const isBlocked = isBlockedForAutoPlay();
  const paused = (!G.сетеваяИгра && !UI.autoPlay) || isBlocked;
  button.classList.toggle('paused', paused);
  // The sign says what a press does: a window that holds the years for a while leaves them to be paused.
  button.classList.toggle('runs', G.сетеваяИгра ? !isBlocked : UI.autoPlay);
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
